/*
 * Checks what the reporter puts into its events. The fixture hooks into the static record function
 * and keeps the name, the keys and the values of the last event; each new event overwrites the one
 * before. Some reports arrive at once, others only after the world has made a step.
 */
#include "net/config/CustomEventReporter.h"

#include <gtest/gtest.h>

#include "core/text/Text.h"
#include "support/World.h"

namespace tarnhold {
namespace {

class Reports : public testing::Test {
protected:
    Reports() {
        CustomEventReporter::record = [this](std::string_view name, const CustomEventReporter::Parameters& parameters) {
            event = name;
            keys.clear();
            // The keys are joined in the order of the parameters, each with a space behind it, so
            // the tests compare the order too.
            for (const auto& [key, value] : parameters) keys += key + " ";
            last = parameters;
        };
    }
    // The hook holds a pointer to this fixture and must not outlive it.
    ~Reports() { CustomEventReporter::record = nullptr; }

    support::World world;
    std::string event, keys;
    CustomEventReporter::Parameters last;
};

TEST_F(Reports, CarryWhoAndWhere) {
    CustomEventReporter::sendReport_HttpCall_Native("http://cdn/x", "refused", 1.5f);
    EXPECT_EQ(event, "tarnhold.NativeWebCallFailed");
    EXPECT_EQ(keys, "CountryCode UserID UUID ServerID Network ClientVersion Url Error ElapsedTime ");
    EXPECT_EQ(last.at("UserID").get<int>(), 0);
    EXPECT_EQ(last.at("Network").get<std::string>(), "WIFI");

    // The list is read as pairs of key and value: "size" gets "5", and "odd" has no partner and is
    // dropped. A message of 150 characters isn't shortened.
    CustomEventReporter::sendReport_AssetBundleError(std::string(150, 'm'), "heroes", {"size", "5", "odd"});
    EXPECT_TRUE(keys.ends_with("Message AssetBundle size "));
    EXPECT_EQ(last.at("Message").get<std::string>().size(), 150u);

    CustomEventReporter::sendReport_BattleTcpError(1, std::int64_t{1} << 40, "mute");
    EXPECT_EQ(event, "tarnhold.AssetBundleError");  // the next frame's work
    world.step();
    // The id, 2 to the power of 40, is reported as text with all its digits.
    EXPECT_EQ(last.at("MatchID").get<std::string>(), "1099511627776");
}

TEST_F(Reports, NameTheFailedRequest) {
    const auto request = MsgPackMessage::createReq(111);
    // The emoji takes four bytes in UTF-8, so the text has 103 bytes, and a cut after 100 would
    // fall inside the emoji. The whole character goes instead, which leaves 99.
    const auto failure = MsgPackMessage::createFail(70, std::string(99, 'e') + "😀");
    CustomEventReporter::sendReport_HttpCall("http://game", *request, *failure, 0);
    EXPECT_EQ(last.at("MessageID").get<int>(), 0);
    EXPECT_EQ(last.at("Error").get<std::string>(), std::string(99, 'e'));  // never half a character
    // Once the failure has a message_id, the report names the request's 111, not this 5.
    failure->put("message_id", 5);
    CustomEventReporter::sendReport_HttpCall("http://game", *request, *failure, 0);
    EXPECT_EQ(last.at("MessageID").get<int>(), 111);
}

}  // namespace
}  // namespace tarnhold
