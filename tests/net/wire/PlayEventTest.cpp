/*
 * Checks how play events, sync frames and battle records turn into bytes or text and back. Events
 * are compared with exact bytes and read again, then cut short at each length to see that reading
 * fails properly. Frames go through a JSON clip and through a watched record's base64 payload. The
 * last two tests cover values taken from records: country codes and remote file paths.
 */
#include "net/wire/PlayEvent.h"

#include <gtest/gtest.h>

#include "core/codec/JsonObject.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "core/util/Util.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {
namespace {

// Works for any record with a Pack method and returns just the bytes which that record adds.
template <class T>
std::string packed(const T& record) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    record.Pack(writer);
    return bytes;
}

TEST(PlayEvent, PacksOnlyTheParametersThatItHas) {
    using namespace std::string_literals;
    // Fractions are cut towards zero: 12.9 becomes 12 and -3.7 becomes -3, where rounding down
    // would give -4.
    const Float2 cut{12.9f, -3.7f};
    struct Case {
        Shared<PlayEvent> event;
        std::string bytes;
    };
    for (const Case& c : {
             // The leading number is 16 times the first argument plus flags for the parameters
             // present: createReq(3, {}) gives 48, or 0x30. For 12 and one number it is 193, too
             // large for a single byte. A number that is 0 still counts as present and is written.
             Case{PlayEvent::createReq(0, {110, IntVector2(12, 30)}), "\x05\x6e\x0c\x1e"},
             {PlayEvent::createReq(12, {0}), "\xd1\x00\xc1\x00"s},
             {PlayEvent::createReq(3, {}), "\x30"},
             {PlayEvent::createReq(9, {500, 7}), "\xd1\x00\x91\x07"s},  // the last number counts
             {PlayEvent::createReq(1, {cut, {}, IntVector2(-200, 0)}), "\x1c\x0c\xfd\xd1\xff\x38\x00"s},
         }) {
        EXPECT_EQ(packed(*c.event), c.bytes);
        MsgPackReader reader(c.bytes);
        PlayEvent read;
        read.Unpack(reader);
        EXPECT_EQ(read.makeDebugString(), c.event->makeDebugString());
        // Bytes left over would be read as the start of whatever follows in a stream.
        EXPECT_EQ(reader.left(), 0u);
    }
}

TEST(PlayEvent, AStreamThatEndsEarlyIsAnError) {
    const std::string bytes = packed(*PlayEvent::createReq(0, {110, 1.5f, IntVector2(12, 30)}));
    // Covers each proper beginning, the empty one included. The full length is left out, as that
    // one is valid.
    for (std::size_t length = 0; length < bytes.size(); ++length) {
        MsgPackReader reader(std::string_view(bytes).substr(0, length));
        EXPECT_THROW(PlayEvent().Unpack(reader), FormatError) << length;
    }
}

TEST(SyncFrameMember, AClipSurvivesItsText) {
    // Member 0 in the clip has no frames. It must still come back, or member 1 would move to its
    // place in the list.
    auto member = makeShared<SyncFrameMember>(1);
    for (const int number : {5, 9}) {
        auto frame = makeShared<SyncFrame>();
        frame->frame = number;
        frame->event_list = {PlayEvent::createReq(0, {number, IntVector2(3, -4), 0.5f})};
        member->frame_list.push_back(frame);
    }
    const JsonObject clip = SyncFrameMember::MakeReplayAsJsonObject({makeShared<SyncFrameMember>(0), member}, 12.5f);
    // Encoding and parsing again makes sure that the text alone carries the clip, not the objects
    // it was made from.
    const auto read = SyncFrameMember::MakeSyncFrameMemberFromJson(JsonObject(clip.encode()));
    ASSERT_EQ(read.size(), 2u);
    EXPECT_TRUE(read[0]->frame_list.empty());
    EXPECT_EQ(packed(*read[1]), packed(*member));
}

TEST(BattleRecords, AWatchedFrameIsDecodedOnce) {
    SyncFrame frame;
    frame.frame = 8;
    std::string bytes;
    MsgPackWriter writer(bytes);
    writer.Write(1);
    // This number comes back as the member id of the frame that follows it.
    writer.Write(3);
    frame.Pack(writer);
    BattleWatchRecord record;
    record.payload = Util::toBase64(bytes);
    ASSERT_EQ(record.getSyncFrameList().size(), 1u);
    // With the source gone, the later calls can only answer from the list decoded by the first.
    record.payload.clear();
    EXPECT_EQ(record.getSyncFrameList()[0]->member_id, 3);
    EXPECT_EQ(record.getSyncFrameList()[0]->frame_list.at(0)->frame, 8);
}

TEST(BattleRecords, CountryCodesAreTwoLettersOrDigits) {
    auto code = [](std::int64_t high, std::int64_t low) {
        BattleUserData data;
        // The first letter sits in the upper 32 bits and the second in the lower: 75 and 82 are K
        // and R.
        data.cc_long_data = high << 32 | low;
        return data.cc();
    };
    EXPECT_EQ(code(75, 82), "KR");
    EXPECT_EQ(code(49, 50), "12");
    // One bad half empties the whole code instead of leaving "K". Small letters, as in 107 and
    // 114, are not accepted either.
    EXPECT_EQ(code(75, 0), "");
    EXPECT_EQ(code(107, 114), "");
}

TEST(BattleRecords, FileNamesFromTheServerStayInTheirFolder) {
    BattleAIDataFile file;
    file.file_name = "set 1/a?b";
    // The slash stays a separator, while the blank and the question mark are escaped; a bare
    // question mark would begin a query.
    EXPECT_EQ(file.getRemotePath(), "ai_data/set%201/a%3Fb.json_enc");
    // The two steps up would lead out of ai_data, so the name is refused rather than shortened.
    file.file_name = "a/../../secret";
    EXPECT_THROW(file.getRemotePath(), FormatError);
}

}  // namespace
}  // namespace tarnhold
