/*
 * Checks MsgPackMessage as a map from the hash31 of a name to a value, and its reading of the
 * result that decides between success and failure.
 */
#include "core/codec/MsgPackMessage.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

TEST(MsgPackMessage, HoldsOneValueForEachName) {
    MsgPackMessage message;
    EXPECT_EQ(message.ToString(), "{\n}\n");
    message.put("slot_id", 1);
    // Replaces the 1, even though the type differs. A getter finds the same entry by name or by
    // its hash.
    message.put("slot_id", std::int64_t{-5});
    message.put("name", "Ann");
    EXPECT_EQ(message.getLong(hash31("slot_id")), -5);
    // A text read as a long gives 0 and does not throw.
    EXPECT_EQ(message.getLong("name"), 0);
    EXPECT_EQ(message.getWithDefault("other", 7).get<int>(), 7);
    EXPECT_EQ(message.ToString(), "{\n" + std::to_string(hash31("slot_id")) + " : -5,\n" +
                                      std::to_string(hash31("name")) + " : \"Ann\"\n}\n");
}

TEST(MsgPackMessage, SucceedsOnlyWithTheResultOne) {
    EXPECT_TRUE(MsgPackMessage().failed());
    EXPECT_EQ(MsgPackMessage().error_code(), 2);
    const auto failure = MsgPackMessage::createFail(72, "msg_ack is null");
    EXPECT_TRUE(failure->failed());
    EXPECT_EQ(failure->error_code(), 72);
    EXPECT_EQ(failure->error_message(), "msg_ack is null");
    // Overwriting the result with 1 turns this same failure message into a success.
    failure->put("result", 1);
    EXPECT_TRUE(failure->succeeded());
}

}  // namespace
}  // namespace tarnhold
