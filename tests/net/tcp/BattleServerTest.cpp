/*
 * Plays whole matches against a real battle server on this machine and checks that players share
 * one history of commands, get back in after a lost link and agree on a result. A test takes its
 * players through connect, login, enter and start, then sends commands and reads the server's
 * frames until the end. Frames are much shorter than in a real match, so waits are counted in
 * frames. When a test ends, the fixture compares the server's complaints with those the test has
 * announced.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <random>
#include <thread>

#include "core/constants/GameConst.h"
#include "net/tcp/TcpClientBare.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpBatch.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "server/LocalServers.h"
#include "support/BattlePlayer.h"
#include "support/SlowRoad.h"

namespace tarnhold {
namespace {

using support::Player, support::request;

constexpr double frame_seconds = 0.003;  // in place of 0.1

// The second argument is the length of a frame, so the patience before an AI steps in takes
// frames_until_ai * seconds.
server::LocalServers::Settings quick(int frames_until_ai, double seconds) {
    server::LocalServers::Settings settings;
    settings.battle.frame_seconds = seconds;
    settings.battle.frames_until_ai = frames_until_ai;
    return settings;
}

class BattleServer : public testing::Test {
protected:
    // With endless patience no AI takes a seat while a test is slow to bring its second player.
    explicit BattleServer(int frames_until_ai = support::endless_patience, double seconds = frame_seconds)
        : servers(quick(frames_until_ai, seconds)) {}
    // Text, number and order must all agree, so a complaint that no test announced also fails it.
    ~BattleServer() { EXPECT_EQ(servers.complaints(), complaints); }

    void startMatch(int match_type, std::vector<Player*> players) {
        // All players take each step before anyone takes the next. One who went through alone
        // would wait for an opponent who hasn't logged in yet.
        for (Player* player : players) player->connect(servers.battle().port());
        for (Player* player : players) player->login(match_type);
        for (Player* player : players) player->enter();
        for (Player* player : players) player->start();
        for (Player* player : players) EXPECT_EQ(player->await(TcpMessageID::MatchReadyAck)->getResult(), 1);
    }

    // Declared before the servers and so destroyed after them. The players are locals of the tests
    // and go before both.
    support::World world;
    server::LocalServers servers;
    std::vector<std::string> complaints;  // expected ones
};

// Players who find nobody soon play an AI.
struct LonelyBattleServer : BattleServer {
    // 40 frames of 0.003 s are 0.12 s.
    LonelyBattleServer() : BattleServer(40) {}
};

// Also on a busy machine a lost player is back within some of its frames.
struct SlowBattleServer : BattleServer {
    // 30 frames last 0.6 s here; at 0.003 s they would be over after 0.09 s.
    SlowBattleServer() : BattleServer(support::endless_patience, 0.02) {}
};

// A minute of a match, seen from both sides over connections that delay everything by up to 300 ms.
TEST_F(BattleServer, BothPlayersHearAllCommandsInOneOrder) {
    // 600 frames of 0.1 s are the minute; here they take about 1.8 s.
    constexpr int frames = 600;
    // The delay shrinks along with the frames: 0.3 s are three frames of 0.1 s, so it becomes 3 *
    // 0.003 = 0.009 s.
    support::SlowRoad road(servers.battle().port(), 0.3 / 0.1 * frame_seconds);
    Player first(world, 501), second(world, 502);
    Player* const players[] = {&first, &second};
    // The players connect to the road's port instead of the server's, which is why startMatch
    // can't be used.
    for (Player* player : players) player->connect(road.port());
    for (Player* player : players) player->login(GameConst::MatchType::ranked);
    for (Player* player : players) player->enter();
    for (Player* player : players) player->start();
    for (Player* player : players) player->await(TcpMessageID::MatchReadyAck);

    // A command in each frame. However far a player lags behind the server, they follow until the last is confirmed.
    const auto behind = [](const Player* player) { return player->history.size() < 2 * frames; };
    // The limit of 6000 rounds ends the loop if a command is lost and a history never fills up.
    for (int frame = 0; frame < 10 * frames && std::ranges::any_of(players, behind); ++frame) {
        for (Player* player : players) {
            const auto confirmed = player->await<SyncAck>(TcpMessageID::SyncAck);
            // Frames must come without a gap or a repetition. After a wrong one the histories mean
            // nothing, so the test stops.
            ASSERT_EQ(confirmed->frame, player->frame + 1);
            player->frame = confirmed->frame;
            player->take(confirmed->members);
            // The command carries the number of the round, which the check below counts up again.
            // Later rounds only collect what is still on its way.
            if (frame < frames) player->command(frame, player->member_id);
        }
    }
    EXPECT_EQ(first.history, second.history);
    for (const Player* player : players) {
        // An entry reads member:number@frame. For each member the numbers must run 0, 1, 2 up to
        // 599, so a lost, doubled or swapped command shows. The first history serves for both, as
        // the two have just been compared.
        int next = 0;
        for (const std::string& command : first.history)
            if (command.starts_with(std::to_string(player->member_id) + ":"))
                EXPECT_TRUE(
                    command.starts_with(std::to_string(player->member_id) + ":" + std::to_string(next++) + "@"));
        EXPECT_EQ(next, frames);
    }
}

// As behind the lid of a laptop.
TEST_F(BattleServer, ATimeInWhichItStoodStillIsNotMadeUpFor) {
    using Clock = std::chrono::steady_clock;
    Player first(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::ranked, {&first, &second});
    // The sleep runs inside the servers and holds them up for 1.3 s, some 433 frames. If they were
    // made up for, the frames below would arrive in one rush.
    servers.run([] { std::this_thread::sleep_for(std::chrono::milliseconds(1300)); });
    const Clock::time_point begin = Clock::now();
    constexpr int frames = 100;
    for (int frame = 0; frame < frames; ++frame) first.await<SyncAck>(TcpMessageID::SyncAck);
    // 100 frames should take 0.3 s. Asking for more than half of that leaves room for frames that
    // were already waiting when the clock started.
    EXPECT_GT(std::chrono::duration<double>(Clock::now() - begin).count(), frames * frame_seconds / 2);
}

TEST_F(BattleServer, NobodyWaitsForeverForWhoseDeviceSleeps) {
    Player player(world, 501), sleeper(world, 502);
    for (Player* each : {&player, &sleeper}) each->connect(servers.battle().port());
    for (Player* each : {&player, &sleeper}) each->login(GameConst::MatchType::casual);
    for (Player* each : {&player, &sleeper}) each->enter();
    player.start();
    // The link is lost between the start and the answer to it, and the answer must come over the
    // new link.
    player.link.disconnect();
    player.comeBack(servers.battle().port(), 7, 1);
    EXPECT_EQ(player.await(TcpMessageID::MatchReadyAck)->getResult(), 1);
    player.command(1, player.member_id);
    player.follow(1);
    // The sleeper never called start, so the id is worked out here: the two members are 0 and 1,
    // and 1 - id gives the other one.
    sleeper.member_id = 1 - player.member_id;
    sleeper.comeBack(servers.battle().port(), 7);
    EXPECT_EQ(sleeper.history, player.history);
}

TEST_F(BattleServer, PlayersComeBackAndEndTogether) {
    Player first(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::casual, {&first, &second});
    EXPECT_EQ(first.members.size(), 2u);
    EXPECT_EQ(first.members[1]->user_data->team_type, 1);
    first.command(1, first.member_id);
    first.follow(1);

    // The second command is given while this player is away, so it can only reach them on their
    // return.
    second.link.disconnect();
    first.command(2, first.member_id);
    first.follow(2);
    second.comeBack(servers.battle().port(), 7);
    EXPECT_EQ(second.history, first.history);
    // After catching up, the live frames go on with the very next one.
    EXPECT_EQ(second.await<SyncAck>(TcpMessageID::SyncAck)->frame, second.frame + 1);

    // Both name member 1 as the winner, and the result depends on that agreement.
    first.end(900, 1);
    second.end(900, 1);
    for (Player* player : {&first, &second}) {
        const auto result = player->await(TcpMessageID::MatchEndFirstAck);
        EXPECT_EQ(result->getResult(), 1);
        EXPECT_EQ(result->get<int>("end_reason"), 2);
        EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*result), 1);
        // The rewards come in a message of their own after the result, with an entry for each
        // member.
        const auto rewards = player->await(TcpMessageID::MatchEndSecondAck);
        EXPECT_EQ(rewards->getRecords<MatchEndSecondAckMember>("array_member").size(), 2u);
    }
}

// The reporter's match goes on to the command that ends it.
TEST_F(BattleServer, WhoReportsAnEndToWhichNobodyElseComesHasGivenUp) {
    const support::LogLines log;
    Player liar(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::casual, {&liar, &second});
    liar.end(3, liar.member_id);
    second.command(1, second.member_id);
    // Two commands are awaited: the one just sent and one that the liar never sent. The latter has
    // the number 0 and stands for giving up.
    second.follow(2);
    EXPECT_TRUE(second.history.back().starts_with(std::to_string(liar.member_id) + ":0@"));
    // With the liar out, the word of the remaining player decides.
    second.end(900, second.member_id);
    const auto result = second.await(TcpMessageID::MatchEndFirstAck);
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*result), second.member_id);
    complaints.push_back("battle: MatchEndReq: the members disagree about the end");
}

TEST_F(SlowBattleServer, AFalseEndWaitsForWhoHasLostTheLink) {
    const support::LogLines log;
    Player liar(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::casual, {&liar, &second});
    second.link.disconnect();
    liar.end(3, liar.member_id);
    while (!liar.closed && liar.await<SyncAck>(TcpMessageID::SyncAck)->frame < 30) continue;
    // About 30 frames, or 0.6 s, have passed since the false end, and it must still be open. The
    // loop before also stops when the liar's link is closed, as no more frames would come over it.
    second.comeBack(servers.battle().port(), 7);
    second.end(900, second.member_id);
    const auto result = second.await(TcpMessageID::MatchEndFirstAck);
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*result), second.member_id);
    complaints.push_back("battle: MatchEndReq: the members disagree about the end");
}

// Their own commands never lead to that end, and nobody plays on.
TEST_F(SlowBattleServer, WhoComesBackBehindAFalseEndIsLedOutOfTheMatch) {
    Player liar(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::casual, {&liar, &second});
    second.link.disconnect();
    liar.end(3, liar.member_id);
    // Here the second player stays away until the result is out, unlike in the test before.
    liar.await(TcpMessageID::MatchEndFirstAck);
    for (int link = 0; link < 2; ++link) {  // the first is lost again at that end
        // The return starts from the frame this player has reached, so the second round begins
        // where the first stopped.
        second.comeBack(servers.battle().port(), 7, second.frame);
        // Calling back() on an empty history would be undefined, so the test has to stop here.
        ASSERT_FALSE(second.history.empty());
        // The last command is this player's own giving up, in the frame they have reached.
        EXPECT_EQ(second.history.back(), std::to_string(second.member_id) + ":0@" + std::to_string(second.frame));
    }
    second.end(900, second.member_id);
    const auto result = second.await(TcpMessageID::MatchEndFirstAck);
    // The result stands although the second player has named someone else. No complaint is
    // announced, so the late report must not cause one.
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*result), liar.member_id);
}

TEST_F(SlowBattleServer, ALoserWhoComesAndGoesDoesntPutOffTheResult) {
    Player winner(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::casual, {&winner, &second});
    winner.end(900, winner.member_id);
    bool is_told = false;
    // The result may arrive during any wait for a frame, so a handler notes it instead of an await
    // that would block.
    winner.link.setHandler(TcpMessageID::MatchEndFirstAck, [&](const Shared<TcpMessage>&) { is_told = true; });
    int frame = 0;
    // Each absence lasts until frame 30 * visit, so the tenth ends at frame 300, about 6 s into
    // the match. If every return started the wait anew, the winner wouldn't be told within these
    // visits.
    for (int visit = 1; visit <= 10 && !is_told; ++visit) {
        second.link.disconnect();
        while (!is_told && frame < 30 * visit) frame = winner.await<SyncAck>(TcpMessageID::SyncAck)->frame;
        if (!is_told) second.comeBack(servers.battle().port(), 7);
    }
    EXPECT_TRUE(is_told);
}

// Both clients run the opponent and send its commands, which must not count twice.
TEST_F(BattleServer, TakesTheCommandsOfAnAiFromOnePlayerOnly) {
    Player first(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::co_op_pve, {&first, &second});
    ASSERT_EQ(first.members.size(), 3u);
    // A member with client_id 0 is an AI.
    EXPECT_EQ(first.members[2]->client_id, 0);
    EXPECT_EQ(first.members[2]->bot_difficulty, 2);
    // Both devices send the same 20 commands for member 2, 40 in all, of which 20 may count.
    for (int i = 0; i < 20; ++i) {
        first.command(i, 2);
        second.command(i, 2);
    }
    first.follow(20);
    // A command of a real player marks the end: it must be the 21st. Had the AI's commands counted
    // twice, another one would stand there.
    second.command(99, second.member_id);
    first.follow(21);
    EXPECT_TRUE(first.history.back().starts_with("1:99@"));
}

TEST_F(LonelyBattleServer, OnePlayerPlaysOnTheirOwnDevice) {
    Player player(world, 501);
    startMatch(GameConst::MatchType::ranked, {&player});
    EXPECT_EQ(player.members.at(1)->client_id, 0);
    // The match ran on the player's device, so a record of it is sent in place of commands frame
    // by frame.
    auto record = TcpMessageFactory::Pop<SyncReq_SinglePlay>();
    record->setup(10, {});
    player.link.sendMsg(record);
    // Nobody else could confirm the end, so one report is enough.
    player.end(15, 0);
    EXPECT_EQ(player.await(TcpMessageID::MatchEndFirstAck)->getResult(), 1);
}

TEST_F(BattleServer, AnAiTakesThePlaceOfWhoWasFoundAndStaysAway) {
    // The settings belong to the running server, so they are changed inside it. 300 frames are 0.9
    // s, in place of the fixture's endless patience.
    servers.run([this] { servers.battle().settings().frames_until_ai = 300; });
    Player away(world, 501), player(world, 502);
    for (Player* each : {&away, &player}) each->connect(servers.battle().port());
    for (Player* each : {&away, &player}) each->login(GameConst::MatchType::ranked);
    // The other player has logged in and been found but never enters, so the AI gets their seat.
    player.enter();
    player.start();
    EXPECT_EQ(player.member_id, 0);
    EXPECT_EQ(player.members.at(1)->client_id, 0);
    EXPECT_EQ(player.await(TcpMessageID::MatchReadyAck)->getResult(), 1);
}

// A wrong client is told to the tester and loses its connection.
TEST_F(BattleServer, NoticesWhatARightClientNeverSends) {
    const support::LogLines log;
    // Each case is a message with the complaint it must cause: a missing field, one of the wrong
    // type, one too many, a message that only servers send, and a command without a match.
    const std::pair<Shared<TcpMessage>, std::string> cases[] = {
        {request(TcpMessageID::LoginReq, {{"client_id", 5}}), "LoginReq: session_id is missing"},
        {request(TcpMessageID::MatchReadyReq, {{"member_id", "secret"}}), "MatchReadyReq: member_id is String"},
        {request(TcpMessageID::MatchReadyReq, {{"member_id", 1}, {"more", 1}}),
         "MatchReadyReq: there are fields that nobody knows"},
        {request(TcpMessageID::LoginAck, {{"result", 1}}), "message 2 is none of a client's"},
        {makeShared<SyncReq>(), "message 9 outside a match"},
    };
    // Each case needs a new player, because the one before has lost the connection.
    for (const auto& [message, text] : cases) {
        Player player(world, 501);
        player.connect(servers.battle().port());
        player.link.sendMsg(message);
        EXPECT_TRUE(world.waitFor([&] { return player.closed; }));
        complaints.push_back("battle: " + text);
    }

    // The same server must still run a normal match after all those wrong messages.
    Player first(world, 501), second(world, 502);
    startMatch(GameConst::MatchType::ranked, {&first, &second});
    first.end(900, 0);
    second.end(900, 1);
    // Two reports name different winners while both players are connected. The test leaves open
    // which of them is dropped.
    EXPECT_TRUE(world.waitFor([&] { return second.closed || first.closed; }));
    complaints.push_back("battle: MatchEndReq: the members disagree about the end");
}

TEST_F(LonelyBattleServer, GoesOnWhateverItReceives) {
    const support::LogLines log;
    // The fixed seed gives the same sequence of numbers in every run.
    std::mt19937 random(3);
    TcpBatch batch;
    // Three well-formed messages are the raw material, so that many damaged copies still get past
    // the first checks. No match has the id 2 to the power of 50.
    batch.add(*request(TcpMessageID::LoginReq, {{"client_id", 5}, {"session_id", 7}, {"match_type", 1}}));
    batch.add(HeartBeatReq());
    batch.add(*request(TcpMessageID::ReconnectReq, {{"match_id", std::int64_t{1} << 50}}));
    for (int i = 0; i < 500; ++i) {
        std::string bytes(batch.bytes());
        // Up to three bytes are changed, and in some rounds none.
        for (int changes = random() % 4; changes > 0; --changes) bytes[random() % bytes.size()] = char(random());
        const int socket = support::LoopbackServer::connect(servers.battle().port());
        // Up to two bytes are missing in front and at least one at the end, so messages also start
        // or stop in the middle. The length may be 0, and then only a connection is opened and
        // closed.
        support::LoopbackServer::write(socket, bytes.substr(random() % 3, random() % bytes.size()));
        ::close(socket);
    }
    // After 500 broken connections an ordinary player must still get a match.
    Player player(world, 501);
    startMatch(GameConst::MatchType::training, {&player});
    player.login(GameConst::MatchType::ranked);  // in the middle of a match, and into a second one
    player.enter();
    player.end(5, 0);
    EXPECT_TRUE(world.waitFor([&] { return player.closed; }));
    // The texts depend on the random bytes, so the server's own list is taken over for the
    // comparison at the end, and only its length is checked here.
    complaints = servers.complaints();
    EXPECT_GT(complaints.size(), 100u);
}

}  // namespace
}  // namespace tarnhold
