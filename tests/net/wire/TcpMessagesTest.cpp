/*
 * Writes messages into frames with TcpBatch, sends their bytes through TcpBuffer in pieces and
 * reads them back with TcpMessageFactory. A frame is a compact length, a byte with the message's
 * number and the body; the length doesn't count itself. Some tests compare exact bytes, others
 * write a message that was read once more and compare the two frames. The factory must be set up
 * before anything is parsed or popped, which the fixture does for each test.
 */
#include <gtest/gtest.h>

#include <random>

#include "core/base/Log.h"
#include "core/util/Util.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/MatchEndSecondAckMember.h"
#include "net/wire/NetUtil.h"
#include "net/wire/TcpBatch.h"
#include "net/wire/TcpBuffer.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"

namespace tarnhold {
namespace {

using namespace std::string_literals;

Shared<SyncFrameMember> someFrames(int member_id) {
    auto frame = makeShared<SyncFrame>();
    frame->frame = 120;
    frame->event_list = {PlayEvent::createReq(SyncConst::Event_SpawnActor, {3, IntVector2(12, -7)}),
                         PlayEvent::createReq(SyncConst::Event_Emotion, {2.5f})};
    auto member = makeShared<SyncFrameMember>(member_id);
    member->frame_list = {frame};
    return member;
}

Shared<TcpMapPacket> matchStart() {
    MatchStartMember member;
    member.client_id = 77;
    member.user_data = makeShared<BattleUserData>();
    member.user_data->name = "Åsa 민수";
    // The first letter of the country lies in the upper 32 bits and the second in the lower ones;
    // cc() makes "KR" of them again.
    member.user_data->cc_long_data = std::int64_t{'K'} << 32 | 'R';
    member.array_deck = {makeShared<BattleCardItem>(1000, 3, 0), makeShared<BattleCardItem>(210, 5, 12)};
    auto packet = TcpMapPacket::create(TcpMessageID::MatchStart);
    packet->put("result", 1);
    packet->put("map_id", 499);
    // The second member is left empty, so that a missing user_data makes the journey too.
    packet->put("array_member", Value::of(std::vector<MatchStartMember>{member, {}}));
    return packet;
}

Shared<TcpMapPacket> matchEnd() {
    MatchEndSecondAckMember member;
    member.match_result.add("score", 1200);
    member.match_result.add("is_season_changed", true);
    member.exchange_result_text = R"([["reward_gold"],[5]])";
    auto packet = TcpMapPacket::create(TcpMessageID::MatchEndSecondAck);
    packet->put("result", 1);
    packet->put("array_member", Value::of(std::vector<MatchEndSecondAckMember>{member}));
    return packet;
}

// One message of each kind of body.
std::vector<Shared<TcpMessage>> samples() {
    auto ping = makeShared<PingReq>();
    ping->member_id = 2;
    ping->time = 1'700'000'000'123;
    auto request = makeShared<SyncReq>();
    request->frame = 118;
    request->event_list = someFrames(0)->frame_list[0]->event_list;
    auto answer = makeShared<SyncAck>();
    answer->frame = 120;
    answer->members = {someFrames(0), someFrames(1)};
    auto record = makeShared<SyncReq_SinglePlay>();
    record->setup(130, {someFrames(1)});
    auto status = makeShared<MatchStatus>();
    status->member_status_list = {{0, 35, true}, {1, 0, false}};
    auto changes = makeShared<SummeryData_Member>();
    changes->data_mask = 0x7f;
    changes->unit_build_count.add(210, 4);
    auto summary = makeShared<SummeryData>();
    summary->members = {changes};
    auto notify = TcpMapPacket::create(TcpMessageID::MatchedNotify);
    notify->put("match_id", std::int64_t{1} << 40);
    notify->put("server_addr", "127.0.0.1");
    notify->put("port", 5100);
    return {
        makeShared<HeartBeatReq>(), ping, request, answer, record, status, summary, notify, matchStart(), matchEnd()};
}

// Gives the bytes of a single message with its length in front, as a peer would get them.
std::string frameOf(const TcpMessage& message) {
    TcpBatch batch;
    batch.add(message);
    return std::string(batch.bytes());
}

class TcpMessages : public testing::Test {
protected:
    TcpMessages() { TcpMessageFactory::Init(); }
    // A test may have set a sink that refers to its own local variables, which are gone once it
    // ends.
    ~TcpMessages() { setLogSink({}); }

    // The messages in these bytes when they arrive in pieces of at most this size.
    std::vector<std::string> received(std::string_view stream, std::size_t largest_piece) {
        TcpBuffer buffer;
        std::vector<std::string> frames;
        while (!stream.empty()) {
            // A piece is also limited by the free space. Were that ever zero, the size would be
            // zero too and this loop would never end, so makeRoom() has to leave some room after
            // each round.
            const std::size_t size = std::min({1 + random() % largest_piece, stream.size(), buffer.freeSpace().size()});
            stream.copy(buffer.freeSpace().data(), size);
            stream.remove_prefix(size);
            buffer.arrived(size);
            while (const auto frame = buffer.nextFrame()) {
                const auto message = TcpMessageFactory::ParseMessage(*frame);
                // A frame that can't be parsed still takes its place in the list, so the
                // comparison shows which one it was.
                frames.push_back(message ? frameOf(*message) : "unreadable");
            }
            buffer.makeRoom();
        }
        EXPECT_EQ(buffer.getRemainBytes(), 0u);
        return frames;
    }

    // The seed is fixed, so a failure comes back in the next run.
    std::mt19937 random{7};
};

TEST_F(TcpMessages, CompactNumbersTakeOneOrTwoBytes) {
    // Numbers up to 127 take one byte. Larger ones take two, the first with its high bit set: 256
    // is 0x80 | 256 >> 8 = 0x81, then 0x00. Where a zero byte occurs, the literal needs its s
    // suffix, or the string would end there.
    const std::pair<int, std::string> cases[] = {{0, "\x00"s},      {127, "\x7f"},      {128, "\x80\x80"},
                                                 {255, "\x80\xff"}, {256, "\x81\x00"s}, {32767, "\xff\xff"}};
    for (const auto& [value, bytes] : cases) {
        std::string written;
        EXPECT_EQ(NetUtil::WriteCompactU16(written, value), static_cast<int>(bytes.size()));
        EXPECT_EQ(written, bytes);
        int read = -1;
        // What follows the number must not change how many bytes are taken for it.
        EXPECT_EQ(NetUtil::ReadCompactU16(bytes + "more", read), static_cast<int>(bytes.size()));
        EXPECT_EQ(read, value);
        // With its last byte missing the number can't be read yet, which the result 0 tells. For
        // the short ones this is the empty input.
        EXPECT_EQ(NetUtil::ReadCompactU16(bytes.substr(0, bytes.size() - 1), read), 0);
    }
    std::string written;
    // Fifteen bits are all that two bytes leave for the value, so 32767 is the largest. Beyond it
    // nothing is written at all, not even a first byte.
    EXPECT_EQ(NetUtil::WriteCompactU16(written, 32768), 0);
    EXPECT_EQ(written, "");
}

TEST_F(TcpMessages, HaveTheBytesThatPeersSpeak) {
    EXPECT_EQ(frameOf(HeartBeatReq()), "\x01\x04");
    EXPECT_EQ(frameOf(HeartBeatAck()), "\x01\x05");
    PingAck ping;
    ping.member_id = 2;
    ping.time = 0x18bcfe56800;
    // The length 0x0b counts 11 bytes: the number 0x0d, the member, the MessagePack mark 0xd3 for
    // a 64-bit integer, and its eight bytes with the highest first.
    EXPECT_EQ(frameOf(ping), "\x0b\x0d\x02\xd3\x00\x00\x01\x8b\xcf\xe5\x68\x00"s);

    SummeryData summary;
    EXPECT_EQ(frameOf(summary), "\x04\x11\x00\x00\x00"s);
    auto member = makeShared<SummeryData_Member>();
    member->member_id = 1;
    // Bits 0 and 5 are set. A field whose bit is missing is not written, even when it has a value,
    // as the build count below shows.
    member->data_mask = 0x21;
    member->mana_gain = 1;
    member->tier2_upgrade_frame = 5;
    member->unit_build_count.add(1, 1);  // not in the mask
    summary.members = {member};
    EXPECT_EQ(frameOf(summary), "\x12\x11\x00\x00\x01\x01\x21\x01\xca\x3f\x80\x00\x00\xca\x00\x00\x00\x00\x05"s);

    const auto map = TcpMapPacket::create(TcpMessageID::LoginAck);
    map->put("result", 1);
    // 0x81 opens a MessagePack map with one pair. Its key is a 32-bit integer (0xd2 and four
    // bytes) and not the text "result", and the value 1 takes a single byte: 1 + 1 + 5 + 1 = 8.
    EXPECT_EQ(frameOf(*map), "\x08\x02\x81\xd2\xc8\x4d\xc8\x1d\x01");
}

TEST_F(TcpMessages, ArriveWholeHoweverTheStreamIsCut) {
    std::vector<std::string> sent;
    std::string stream;
    for (int i = 0; i < 2000; ++i) {
        const auto all = samples();
        sent.push_back(frameOf(*all[random() % all.size()]));
        stream += sent.back();
    }
    // Pieces of one byte cut every length and body wherever that is possible. With the largest
    // size a piece often holds many frames, and the free space or the rest of the stream sets the
    // limit.
    for (const std::size_t largest_piece : {1, 3, 700, 1 << 20}) EXPECT_EQ(received(stream, largest_piece), sent);
}

// A busy peer never lets the buffer run empty, so its pending bytes must move at last.
TEST_F(TcpMessages, LongFramesDontMakeTheBufferGrowForEver) {
    auto packet = TcpMapPacket::create(TcpMessageID::LoginReq);
    packet->put("text", std::string(32000, 'x'));
    const std::string frame = frameOf(*packet);
    TcpBuffer buffer;
    std::string_view rest;
    for (int taken = 0; taken < 1000;) {
        if (rest.empty()) rest = frame;
        const std::size_t size = std::min({rest.size(), buffer.freeSpace().size(), std::size_t{20011}});
        // Without free space nothing could arrive any more, and the loop would spin without an
        // end.
        ASSERT_GT(size, 0u);
        ASSERT_LE(buffer.freeSpace().size(), 819200u);
        rest.copy(buffer.freeSpace().data(), size);
        rest.remove_prefix(size);
        buffer.arrived(size);
        while (const auto got = buffer.nextFrame()) {
            // The frame is longer than 127 bytes, so its length takes two, and nextFrame() hands
            // it out without them.
            ASSERT_EQ(*got, std::string_view(frame).substr(2));
            ++taken;
        }
        buffer.makeRoom();
    }
}

TEST_F(TcpMessages, TooLongOnesAreLeftOutOfTheBatch) {
    std::string logged;
    setLogSink([&](LogLevel, std::string_view line) { logged += line; });
    auto packet = TcpMapPacket::create(TcpMessageID::LoginReq);
    // This text alone is one byte more than the longest length that can be written, 32767.
    packet->put("session", std::string(32768, 's'));
    TcpBatch batch;
    batch.add(HeartBeatReq());
    batch.add(*packet);
    batch.add(HeartBeatAck());
    // The messages before and after the long one go out as if it had never been added.
    EXPECT_EQ(batch.bytes(), "\x01\x04\x01\x05");
    EXPECT_NE(logged.find("message 1 "), std::string::npos);
    // The log tells the number of the message but nothing of its contents, which here is a
    // session.
    EXPECT_EQ(logged.find("sss"), std::string::npos);
}

TEST_F(TcpMessages, MapsReadLikeTheyWereWritten) {
    const std::string frame = frameOf(*matchStart());
    // ParseMessage() wants a frame without its length, which takes two bytes here.
    const auto start = std::dynamic_pointer_cast<TcpMapPacket>(TcpMessageFactory::ParseMessage(frame.substr(2)));
    ASSERT_TRUE(start);
    EXPECT_EQ(start->getResult(), 1);
    const auto members = start->getRecords<MatchStartMember>("array_member");
    ASSERT_EQ(members.size(), 2u);
    EXPECT_EQ(members[0]->user_data->name, "Åsa 민수");
    EXPECT_EQ(members[0]->user_data->cc(), "KR");
    EXPECT_EQ(members[0]->array_deck.at(1)->skin_id, 12);
    EXPECT_FALSE(members[1]->user_data);

    TcpMapPacket packet;
    packet.put("small", std::int32_t{5});  // as a 64-bit 5 arrives
    packet.put("text", "5");
    EXPECT_EQ(packet.get<std::int64_t>("small"), 5);
    // A missing key reads as zero or as an empty text and is no error. A value of the wrong kind
    // is one, as the text "5" shows below: it isn't turned into a number.
    EXPECT_EQ(packet.get<std::int64_t>("missing"), 0);
    EXPECT_EQ(packet.getResult(), 0);
    EXPECT_EQ(packet.get<std::string>("missing"), "");
    EXPECT_THROW(packet.get<int>("text"), InvalidCast);
    // A key can be put only once; a second value is refused and doesn't replace the first.
    EXPECT_THROW(packet.put("small", 6), KeyError);
}

TEST_F(TcpMessages, MatchEndsTellResults) {
    TcpMapPacket first;
    // Without any results there is no winner, which is -1 here. As a result of a member -1 means a
    // draw, and -2 that the member isn't known.
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(first), -1);
    first.put("result_members", Value::of(std::vector<MatchResultMember>{{501, 0}, {502, 1}, {503, -1}}));
    // The member ID is the place in the list: client 502 has won and stands at 1. The functions
    // below take either this place or the client's own ID, so the two must not be mixed up.
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(first), 1);
    EXPECT_TRUE(TcpMapPacketUtil::MatchEndFirstAck_isWin(first, 502));
    EXPECT_TRUE(TcpMapPacketUtil::MatchEndFirstAck_isDraw(first, 503));
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getResult(first, 9), -2);
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getResultByMemberID(first, 2), -1);
    for (const int unknown : {-1, 3})
        EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getResultByMemberID(first, unknown), -2);

    const auto second = matchEnd()->getRecords<MatchEndSecondAckMember>("array_member").at(0);
    EXPECT_EQ(second->score(), 1200);
    EXPECT_EQ(second->point_delta(), 0);
    // The caller's own default comes back for a key that the results lack.
    EXPECT_EQ(second->GetMatchResult_Int("point", -5), -5);
    EXPECT_EQ(second->GetClientSyncData("client_buff_card_pack"), "");
}

TEST_F(TcpMessages, ObjectsAreUsedAgain) {
    auto packet = TcpMessageFactory::Pop<TcpMapPacket>(TcpMessageID::LoginReq);
    packet->put("client_id", 5);
    const TcpMessage* first = packet.get();
    const auto held = TcpMessageFactory::Pop(TcpMessageID::LoginReq);
    EXPECT_NE(held.get(), first);
    // The packet must be let go before the next Pop(). In a single assignment the old object would
    // still be in use while the new one is chosen, and another would be taken.
    packet = {};
    packet = TcpMessageFactory::Pop<TcpMapPacket>(TcpMessageID::LoginReq);
    EXPECT_EQ(packet.get(), first);
    // An object that is used again must not bring along what its last user had put in.
    EXPECT_TRUE(packet->param_map.empty());
    EXPECT_FALSE(TcpMessageFactory::Pop(99));
}

// Whatever a peer sends is read, or refused as a whole.
TEST_F(TcpMessages, DamagedFramesDoNoHarm) {
    setLogSink([](LogLevel, std::string_view) {});
    std::vector<std::string> frames;
    for (const auto& message : samples()) frames.push_back(frameOf(*message));
    int read = 0;
    for (int i = 0; i < 100'000; ++i) {
        std::string frame = frames[random() % frames.size()];
        // Parsing starts behind the length. A set high bit in the first byte tells that the length
        // has two bytes.
        frame.erase(0, frame[0] & 0x80 ? 2 : 1);
        // Cutting at 0 empties the frame, and then there is no place left to change: the remainder
        // by its size would divide by zero.
        for (int changes = 1 + random() % 4; changes > 0 && !frame.empty(); --changes) {
            const std::size_t at = random() % frame.size();
            switch (random() % 5) {
                case 0:
                    frame[at] = static_cast<char>(random());
                    break;
                case 1:
                    frame[at] ^= static_cast<char>(1 << random() % 8);
                    break;
                case 2:
                    frame.resize(at);
                    break;
                case 3:
                    frame.insert(at, std::string(1 + random() % 8, static_cast<char>(random())));
                    break;
                case 4:
                    // Puts a piece of some other message in, so that valid parts turn up in the
                    // wrong place. replace() stops at the end of the frame when fewer bytes are
                    // left than it should remove.
                    frame.replace(at, random() % 16, frames[random() % frames.size()].substr(1, 16));
                    break;
            }
        }
        if (const auto message = TcpMessageFactory::ParseMessage(frame)) {
            ++read;
            // What could be read is written again, so that strange values reach the writing code
            // as well.
            guarded("damaged message", [&] { frameOf(*message); });
        }
    }
    // Both limits watch over the test itself. If nearly all frames were refused, or nearly all
    // were read, the changes would be too rough or too mild to try both ways.
    EXPECT_GT(read, 1000);
    EXPECT_LT(read, 99'000);
}

}  // namespace
}  // namespace tarnhold
