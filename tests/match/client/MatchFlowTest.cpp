/*
 * Plays whole matches through the client's flow and breaks the link, the program or the servers at
 * chosen moments. RankedMatch and TwoOnScreen hold two clients in one program, and become() says
 * whose session is in use when one is created. Their links run over a SlowRoad, which can delay,
 * block or cut them. After each fault a test waits for the states on the way back, then compares
 * hashes, results and points with the server. Training does the same for a player alone, and Rooms
 * for matches that are joined by a code.
 */
#include "OnScreen.h"
#include "match/client/flow/MatchClientFSM.h"
#include "match/client/flow/MatchTcpClient.h"
#include "match/field/LogicField.h"
#include "match/sim/Placement.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefMatchConfig.h"
#include "support/LoopbackServer.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

// Members are set up before the constructor's body runs, so the road stands when goBy sends the
// clients over it.
struct RankedMatch : TwoOnScreen {
    RankedMatch() { goBy(road); }

    // Read from the server's own rows, to be held against the points that the client shows.
    int pointsOnServer() {
        int points = 0;
        arrange(
            [&](server::Dealing& dealing) { points = dealing.player.rows.row("/user/league").integer("cur_point"); });
        return points;
    }
    // To be called once the end is under way. The opponent's hash is kept as their client
    // finishes, so the wait for the empty handle has to come before the comparison. The points
    // must have risen and agree with the server's, and the result must have been shown once,
    // however often the link was lost.
    void expectOneVictory(int points_before) {
        ASSERT_TRUE(reaches(player, StateType::noop));
        ASSERT_TRUE(until([&] { return !opponent; }));
        EXPECT_EQ(hashOf(player), opponents_hash);
        EXPECT_EQ(results, 1);
        EXPECT_GT(hub.league()->cur_point, points_before);
        EXPECT_EQ(hub.league()->cur_point, pointsOnServer());
        EXPECT_EQ(TimeScaleControl::product(), 1);
        EXPECT_TRUE(shown.empty());
    }

    // Holds everything back for three frames, so the two clients do not live on instant answers.
    support::SlowRoad road{servers.battle().port(), 3 * frame_seconds};
};

TEST_F(RankedMatch, TwoClientsOfDifferentLeaguesEndWithOneState) {
    // Only the player climbs, so that the two are in different leagues.
    reachLeague(9);
    const int points = hub.league()->cur_point;
    ASSERT_NO_FATAL_FAILURE(meet());
    // The two must really differ in what they draw. If they were set up alike, equal hashes at the
    // end would say less.
    ASSERT_NE(player->getCreateInfo().getRenderFogBothSight(), opponent->getCreateInfo().getRenderFogBothSight());

    runTo(player, 20);
    // One card is played by hand over the screen before the script takes over, so a real drag is
    // part of the compared state too. The count in the wait below serves as the condition: zero
    // means not yet.
    drag(cardOf(player, Const::ActorID_Camp), onScreen(player, IntVector2(8, 7)));
    ASSERT_TRUE(until([&] {
        return player->getLogicMatchRoom()->getField().getActorCountByRefID(Const::TeamType{0}, Const::ActorID_Camp);
    }));
    script(player);
    runTo(player, 700);
    opponent->getPlayEventMaker()->sendSurrender();
    expectOneVictory(points);
    EXPECT_GT(player->getPlayerBrain().getCardDeck().getUnlockedCount(), 0);
}

TEST_F(RankedMatch, CutLinksAreCaughtUp) {
    const int points = hub.league()->cur_point;
    ASSERT_NO_FATAL_FAILURE(meet());
    script(player);
    // The first link of all is the player's, and so is every later one. The second time they miss more than they see later.
    int link = 0;
    // Cuts the link at frame 2 and lets 30 frames pass without the player, then at frame 250 with
    // 150 frames missed.
    for (const auto& [frame, missed] : {std::pair(2, 30), {250, 150}}) {
        runTo(player, frame);
        road.cut(link);
        // The number of links so far is the index of the next one: after links 0 and 1 the count
        // is 2, and the link that mends this cut will be number 2.
        link = road.connections();
        ASSERT_TRUE(reaches(player, StateType::reconnectToBattleServer));
        EXPECT_TRUE(shown.contains(Screen::UIBattleNetError));
        // The server moves on while the client is away, which gives windup_reconnect something to
        // catch up with.
        letServerRun(player->getLogicMatchRoom()->getMatchID(), missed);
        ASSERT_TRUE(reaches(player, StateType::windup_reconnect));
        EXPECT_TRUE(shown.contains(Screen::UIWaitSync));
        ASSERT_TRUE(reaches(player, StateType::run_battle_tcp_networked));
    }

    // The match ends while the player is away, so no frames come behind those that they have missed. The server waits
    // for them only 100 of its frames.
    battleSettings([](server::BattleSettings& battle) { battle.frame_seconds = 0.1; });
    // At 0.1 seconds a frame, the server's 100 frames give the player ten seconds to return.
    road.cut(link);
    ASSERT_TRUE(reaches(player, StateType::reconnectToBattleServer));
    opponent->getPlayEventMaker()->sendSurrender();
    expectOneVictory(points);
    // Three cuts, and each was mended by the first try.
    EXPECT_EQ(tries, std::vector({1, 1, 1}));
}

// Who enters last loses the answer to that, who enters first the word that the match begins.
struct PlayerWhoEnters : RankedMatch, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(, PlayerWhoEnters, testing::Bool());

TEST_P(PlayerWhoEnters, AsTheLinkIsLostIsLedBackIntoTheMatch) {
    const bool is_last = GetParam();
    // Kept because become(other) changes the session, and the player needs theirs again.
    const Session own = session();
    waitForPlayers();
    player = factory().create1v1(hero);
    ASSERT_TRUE(reaches(player, StateType::wait_match));
    become(other);
    opponent = factory().create1v1(hero);
    ASSERT_TRUE(reaches(opponent, StateType::login));
    become(own);
    // The opponent has been halted on the way in, and either client can now be made the later one.
    const Client first = is_last ? opponent : player, last = is_last ? player : opponent;
    // A disabled client does not go on in its flow, so the first is surely waiting for the start
    // before the last one enters.
    last->setEnabled(false);
    ASSERT_TRUE(reaches(first, StateType::wait_match_start));
    ASSERT_TRUE(until([&] { return road.hasCarried(0, "127.0.0.1"); })) << "where the match is";
    // Must follow the wait above: blocked earlier, the player would not know where the match is.
    // And it must come before the last one goes on, or the lost word would arrive after all.
    road.block(0, "");
    last->setEnabled(true);
    // The opponent has been told that the match is ready, so the server has counted both in, while
    // the player has not heard of it.
    ASSERT_TRUE(reaches(opponent, StateType::ready_match));
    road.cut(0);
    ASSERT_TRUE(reaches(player, StateType::error));
    world.run(0.5);
    // Closing the box asks for a new login. The match still exists, so that login finds it and the
    // player can be led back.
    world.tap(UIPopupRoot::newest()->buttons[2]->node());
    EXPECT_EQ(new_logins, 1);
    destroy(player->node());
    loginAgain();
    player = factory().createMatchLeft(*hub.match_left());
    EXPECT_TRUE(reaches(player, StateType::run_battle_tcp_networked));
}

TEST_F(RankedMatch, ToWhichADeviceWakesTooLateSaysSo) {
    const Session own = session();
    waitForPlayers();
    player = factory().create1v1(hero);
    ASSERT_TRUE(reaches(player, StateType::wait_match));
    // Stands for the device asleep: the search has found its place, but the client takes in
    // nothing until it is enabled again.
    player->setEnabled(false);
    become(other);
    opponent = factory().create1v1(hero);
    ASSERT_TRUE(reaches(opponent, StateType::wait_match_start));
    servers.run([&] {
        // The sleeping client does not know its match, so the id is taken from the server, where
        // the only room is this one.
        const std::int64_t match_id = servers.battle().rooms().begin()->first;
        servers.battle().room(match_id)->cancel(GameConst::MatchEndReason::wait_enter_timeout);
    });
    ASSERT_TRUE(reaches(opponent, StateType::error));
    become(own);
    player->setEnabled(true);
    ASSERT_TRUE(reaches(player, StateType::error));
    EXPECT_EQ(boxText(), StringManager::FindUIString("ERROR_MATCH_TOO_LATE"));
}

TEST_F(RankedMatch, ThatStandsStillSaysSoUntilItGoesOn) {
    ASSERT_NO_FATAL_FAILURE(meet());
    runTo(player, 20);
    // The next frame is so far away that none comes during the test. The link itself stays whole,
    // which is why no try to reconnect may be counted.
    battleSettings([](server::BattleSettings& battle) { battle.frame_seconds = 1000; });
    ASSERT_TRUE(until([&] { return shown.contains(Screen::UIBattleNetError); }));
    EXPECT_TRUE(tries.empty());  // the link still stands
    // Five frames driven by hand are enough to take the notice away again.
    letServerRun(player->getLogicMatchRoom()->getMatchID(), 5);
    EXPECT_TRUE(until([&] { return !shown.contains(Screen::UIBattleNetError); }));
}

// As behind a change of networks: nothing closes the old link.
TEST_F(RankedMatch, ALinkOverWhichNothingComesAnyMoreIsReplaced) {
    ASSERT_NO_FATAL_FAILURE(meet());
    runTo(player, 20);
    // A reference into the table that the whole program reads, so the usual value has to be put
    // back.
    float& patience = linking<RefMatchConfig>(Const::MatchConfig_Net_Timeout)->value;
    const float usual = std::exchange(patience, 0.5F);
    road.block(0, "");
    // Only expected, not asserted: a failed assertion would leave the test here, with the short
    // patience still in the table. It is put back before the new link is judged by it.
    EXPECT_TRUE(reaches(player, StateType::reconnectToBattleServer));
    patience = usual;
    EXPECT_TRUE(reaches(player, StateType::run_battle_tcp_networked));
}

TEST_F(RankedMatch, WhoseSurrenderWasLostWithTheLinkCanGiveUpAgain) {
    ASSERT_NO_FATAL_FAILURE(meet());
    runTo(player, 20);
    // The request is emptied out of its queue before it can be sent, so the client has given up
    // but the server does not know.
    player->getPlayEventMaker()->sendSurrender();
    player->getPlayerBrain().getPlayEventReqContainer().flush();  // as over a link that is dead already
    road.cut(0);
    ASSERT_TRUE(reaches(player, StateType::reconnectToBattleServer));
    ASSERT_TRUE(reaches(player, StateType::run_battle_tcp_networked));
    // If the flow took the first surrender as done, this one would be dropped and the match would
    // not end.
    player->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(player, StateType::request_match_end));
    EXPECT_EQ(player->getLogicMatchRoom()->getMatchEndReason(), GameConst::MatchEndReason::Surrender);
}

TEST_F(RankedMatch, ALinkLostBehindTheReportStillBringsTheResult) {
    ASSERT_NO_FATAL_FAILURE(meet());
    // The opponent is halted after both are under way, so that their report stays out.
    runTo(player, 20);
    // The server waits for the report of the other, who stands still: 50 of its frames.
    opponent->setEnabled(false);
    // 50 frames are now five seconds, and within them the link has to be lost and mended.
    battleSettings([](server::BattleSettings& battle) { battle.frame_seconds = 0.1; });
    player->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(player, StateType::request_match_end));
    // The player is told to wait for the other, which shows that the report has arrived before the
    // link is cut.
    EXPECT_TRUE(until([&] { return waits_for_others; }));
    road.cut(0);
    ASSERT_TRUE(reaches(player, StateType::reconnectToBattleServer));
    ASSERT_TRUE(reaches(player, StateType::noop));
    EXPECT_EQ(results, 1);
    EXPECT_EQ(hub.league()->cur_point, pointsOnServer());
    EXPECT_EQ(tries, std::vector{1});
}

TEST_F(RankedMatch, ALinkLostBetweenTheTwoAnswersStillBringsTheResult) {
    ASSERT_NO_FATAL_FAILURE(meet());
    runTo(player, 20);
    road.block(0, R"({"c":[)");  // only the second answer holds tables
    player->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(player, StateType::wait_match_end_second_ack));
    // Once the opponent has finished, the result is settled on the server, and only the player's
    // second answer is outstanding.
    ASSERT_TRUE(until([&] { return !opponent; }));
    // The count is taken before the cut. The way back passes through the end of the match again,
    // but its finale must not be shown twice.
    const int finales_before = finales;
    road.cut(0);
    ASSERT_TRUE(reaches(player, StateType::reconnectToBattleServer));
    ASSERT_TRUE(reaches(player, StateType::noop));
    EXPECT_EQ(finales, finales_before) << "the finale has played again";
    EXPECT_EQ(results, 1);
    EXPECT_EQ(hub.league()->cur_point, pointsOnServer());
}

// Both are away; the match waits for them only so long.
TEST_F(RankedMatch, IsLostByWhoWasTheFirstToLeave) {
    // Both orders are played, and only when the opponent left first may the points rise.
    for (const bool leaves_first : {true, false}) {
        SCOPED_TRACE(leaves_first);
        const int points = hub.league()->cur_point;
        ASSERT_NO_FATAL_FAILURE(meet());
        const std::int64_t match_id = player->getLogicMatchRoom()->getMatchID();
        runTo(player, 120);
        destroy((leaves_first ? player : opponent)->node());
        ASSERT_TRUE(isAlone(match_id));
        // Puts ten frames between the two departures, so that the server can tell who was first.
        letServerRun(match_id, 10);
        destroy((leaves_first ? opponent : player)->node());
        desert(match_id);
        servers.run([&] {
            for (const auto& member : servers.game().finished_matches.back().members)
                EXPECT_GT(member.summary.mana_gain, 0) << "the log tells how far they were";
        });
        // The points are compared right after the login, before the match is opened, for the
        // server has settled it while nobody was there.
        loginAgain();
        EXPECT_EQ(hub.league()->cur_point > points, !leaves_first);

        player = factory().createMatchLeft(*hub.match_left());
        ASSERT_TRUE(reaches(player, StateType::noop));
        EXPECT_EQ(player->getLogicMatchRoom()->getWinnerTeamType() == player->getPlayerTeamType(), !leaves_first);
        EXPECT_EQ(hub.league()->cur_point, pointsOnServer());
        EXPECT_TRUE(serverKnowsThatHeKnows());
        // Both clients are gone now, so the next round meets afresh.
        player->delete_();
    }
}

// The other client plays on meanwhile, and wins or loses without the player.
TEST_F(RankedMatch, APlayerWhoseProgramWasKilledComesBackOrFindsTheVictory) {
    for (const bool in_time : {true, false}) {
        SCOPED_TRACE(in_time);
        const int points = hub.league()->cur_point;
        ASSERT_NO_FATAL_FAILURE(meet());
        script(player);
        runTo(player, 150);
        destroy(player->node());
        // In the second round the match is over before the player returns. In the first the
        // opponent waits with giving up until the player is back.
        if (!in_time) {
            opponent->getPlayEventMaker()->sendSurrender();
            ASSERT_TRUE(until([&] { return !opponent; }));
        }
        loginAgain();
        EXPECT_EQ(hub.league()->cur_point > points, !in_time);

        player = factory().createMatchLeft(*hub.match_left());
        if (in_time) {
            ASSERT_TRUE(reaches(player, StateType::run_battle_tcp_networked));
            // The match went on without the player, so they come back further on than frame 150,
            // where they were killed.
            EXPECT_GT(frameOf(player), 150);
            script(player);
            runTo(player, frameOf(player) + 150);
            opponent->getPlayEventMaker()->sendSurrender();
        }
        expectOneVictory(points);
        EXPECT_TRUE(serverKnowsThatHeKnows());
        // expectOneVictory asks for exactly one result, so the count has to start again for the
        // next round.
        results = 0;
        player->delete_();

        // Another login must neither add the points a second time nor offer the match again.
        const int won = hub.league()->cur_point;
        loginAgain();
        EXPECT_EQ(hub.league()->cur_point, won);
        EXPECT_FALSE(hub.match_left());
    }
}

// What was played since the last save is gone for both.
TEST_F(TwoOnScreen, AMatchOfTwoGoesOnAfterItsServersWereKilled) {
    keepState();
    const int points = hub.league()->cur_point;
    ASSERT_NO_FATAL_FAILURE(meet());
    script(player);
    runTo(player, 300);
    saveState();
    // These 50 frames lie behind the save and are lost with the servers.
    runTo(player, 350);
    for (const Client& client : {player, opponent}) destroy(client->node());
    restartServers();
    loginAgain();
    // Taken after the login, which may have given the player a new session.
    const Session own = session();
    // Only the player has logged in again. The other's session is written into the restored server
    // by hand, so that their client is let in.
    servers.run([&] { servers.game().player(other.user_id)->session_id = other.session_id; });

    // The player comes last on purpose: their session is then the one in use, and the points read
    // at the end are theirs. What the player's login found as the match left serves for both
    // clients.
    for (Client* client : {&opponent, &player}) {
        become(client == &player ? own : other);
        *client = factory().createMatchLeft(*hub.match_left());
        ASSERT_TRUE(reaches(*client, StateType::run_battle_tcp_networked));
        script(*client);
    }
    runTo(player, 600);
    opponent->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(player, StateType::noop));
    ASSERT_TRUE(until([&] { return !opponent; }));
    EXPECT_EQ(hashOf(player), opponents_hash);
    EXPECT_GT(hub.league()->cur_point, points);
}

// ---- alone

struct Training : OnScreen {
    Training() { goBy(*road); }
    // Asserts within a void helper leave only the helper, so callers wrap it in
    // ASSERT_NO_FATAL_FAILURE to stop as well.
    void begin() {
        client = factory().createTraining(plain_map, hero, hero, 1, 2);
        ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    }
    // Reads the error's box and closes it.
    void expectError(int state, int code) {
        expectError(StringManager::FormatUIString("ERROR_MATCH_COMMON_DESC", state, code));
    }
    // Ends with the box closed and says nothing of where that leads, since one test expects a new
    // login and not the lobby.
    void readError(const std::string& text) {
        ASSERT_TRUE(reaches(client, StateType::error));
        EXPECT_EQ(boxText(), text);
        world.run(0.5);
        world.tap(UIPopupRoot::newest()->buttons[2]->node());
        world.run(0.5);
    }
    void expectError(const std::string& text) {
        ASSERT_NO_FATAL_FAILURE(readError(text));
        EXPECT_TRUE(endsInTheLobby(client));
        // The set is compared as a whole, so a screen of the match that stayed open would be
        // noticed.
        EXPECT_EQ(shown, std::set({Screen::UIMain, Screen::UIAccount}));
    }

    // Optional so that a test can tear the road down or put a slower one in its place.
    std::optional<support::SlowRoad> road{std::in_place, servers.battle().port(), 0};
    Client client;
};

TEST_F(Training, ARefusedRequestEndsInTheLobby) {
    // The refusal is laid ready before the client asks for its match.
    answerNext(NetConst::ErrorCode::INVALID_CONDITION);
    client = factory().createTraining(plain_map, hero, hero, 1, 0);
    expectError(StateType::request_match, NetConst::ErrorCode::INVALID_CONDITION);
}

TEST_F(Training, ARoomThatCannotBeBuiltEndsInTheLobby) {
    support::LogLines log;
    // The request passes with a map that does not exist, and the error shows only when the room is
    // built.
    client = factory().createTraining(4711, hero, hero, 1, 0);
    expectError(StateType::create_logic_match_room, NetConst::ErrorCode::MATCH_INTERNAL_CRASH);
}

TEST_F(Training, AServerThatStaysAwayIsTriedElevenTimesInHalfAMinute) {
    ASSERT_NO_FATAL_FAILURE(begin());
    // With the road gone the link breaks, and every new one finds nobody at its port.
    road.reset();
    ASSERT_TRUE(reaches(client, StateType::reconnectToBattleServer));
    // After 30 seconds the client is still trying. Within the next 80 it must have given up, with
    // the eleventh try as its last.
    world.run(30);
    EXPECT_EQ(client->getStateType(), StateType::reconnectToBattleServer);
    world.run(80);
    ASSERT_NO_FATAL_FAILURE(readError(StringManager::FindUIString("INFO_INTERNET_CONNECTION_ERROR")));
    EXPECT_EQ(tries.back(), 11);
    EXPECT_EQ(new_logins, 1) << "which leads back into the match";
}

TEST_F(Training, AServerThatClosesEveryLinkIsLeftInPeaceForAWhile) {
    // Takes each link, reads from it and lets it go, so connecting succeeds but leads nowhere. The
    // client is sent there by hand below.
    support::LoopbackServer closing([](int link) { support::LoopbackServer::read(link); });
    ASSERT_NO_FATAL_FAILURE(begin());
    client->getTcpClient()->connectToServer("127.0.0.1", closing.port());
    ASSERT_TRUE(reaches(client, StateType::reconnectToMatch));
    ASSERT_TRUE(reaches(client, StateType::reconnectToBattleServer));
    // Two seconds on there is still one try, and two seconds later there are two: a link that was
    // closed right after it was made must not lead to the next one at once.
    world.run(2);
    EXPECT_EQ(tries.size(), 1);
    world.run(2);
    EXPECT_EQ(tries.size(), 2);
}

TEST_F(Training, ALinkLostDuringTheIntroIsMendedBehindIt) {
    // The intro's end is kept in intro_end and comes only when the test calls it.
    holds_intro = true;
    client = factory().createTraining(plain_map, hero, hero, 1, 2);
    ASSERT_TRUE(until([&] { return intro_end != nullptr; }));
    road->cut(0);
    // The socket is gone, yet the state has not changed: the loss is dealt with only when the
    // intro is over.
    ASSERT_TRUE(until([&] { return !client->getTcpClient()->getTcpSocket(); }));
    EXPECT_EQ(client->getStateType(), StateType::show_match_start_ui);
    intro_end();
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    client->getPlayEventMaker()->sendSurrender();
    EXPECT_TRUE(reaches(client, StateType::noop));
    EXPECT_EQ(results, 1);
}

TEST_F(Training, ALinkLostAsTheIntroEndsIsMended) {
    holds_intro = true;
    client = factory().createTraining(plain_map, hero, hero, 1, 2);
    ASSERT_TRUE(until([&] { return intro_end != nullptr; }));
    // The intro ends first, then the link is cut, and no frame runs in between. The loop below
    // only waits for the socket to notice, so the flow meets both in its next frame.
    intro_end();
    road->cut(0);
    while (client->getTcpClient()->isConnected()) std::this_thread::yield();
    EXPECT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
}

TEST_F(Training, ALinkLostOnTheWayBackIntoAMatchIsMended) {
    ASSERT_NO_FATAL_FAILURE(begin());
    destroy(client->node());
    loginAgain();
    client = factory().createMatchLeft(*hub.match_left());
    ASSERT_TRUE(reaches(client, StateType::prepare_ai_config));
    // The last of the links so far is that of the returning client: with two of them, index 1.
    road->cut(road->connections() - 1);
    while (client->getTcpClient()->isConnected()) std::this_thread::yield();
    EXPECT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
}

TEST_F(Training, AServerThatFallsSilentBeforeTheFirstFrameIsNamedAndNoOtherPlayer) {
    holds_intro = true;
    client = factory().createTraining(plain_map, hero, hero, 1, 2);
    ASSERT_TRUE(until([&] { return intro_end != nullptr; }));
    // Blocked before the intro ends, so that the first frame cannot slip through. The notice must
    // then blame the link and not another player, for there is none.
    road->block(0, "");
    intro_end();
    world.run(4);
    EXPECT_TRUE(shown.contains(Screen::UIBattleNetError));
    EXPECT_FALSE(waits_for_others);
}

TEST_F(Training, TheLogLacksNothingThatWasLostWithTheLink) {
    // The new road has a port of its own, so goBy is needed again. Its delay of half a second
    // keeps the latest messages on the way long enough to be lost with the cut.
    road.emplace(servers.battle().port(), 0.5);
    goBy(*road);
    ASSERT_NO_FATAL_FAILURE(begin());
    script(client);
    runTo(client, 301);
    road->cut(0);  // with what was told at 300
    ASSERT_TRUE(reaches(client, StateType::reconnectToBattleServer));
    ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::noop));
    const MatchLog_Summery& own = *client->getLogicMatchRoom()->GetMatchLog_Summery(0);
    servers.run([&] {
        // The match just finished is the last in the list, and the player is its first member.
        const SummeryData_Member& kept = servers.game().finished_matches.back().members.front().summary;
        // With an empty list the loop would compare nothing and pass.
        EXPECT_FALSE(own.unit_build_count.empty());
        for (const auto& [unit, count] : own.unit_build_count) EXPECT_EQ(kept.unit_build_count.get(unit), count);
    });
}

TEST_F(Training, AMatchThatIsOverCannotBeRejoined) {
    ASSERT_NO_FATAL_FAILURE(begin());
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    road->cut(0);
    // Done before the client can come back, so its new link meets a room that is closed.
    servers.run([&] { servers.battle().room(match_id)->cancel(GameConst::MatchEndReason::ServerError); });
    expectError(StringManager::FindUIString("ERROR_MATCH_OVER"));
}

TEST_F(Training, APlayerWhoIsNoLongerLoggedInHearsItInTheLobby) {
    ASSERT_NO_FATAL_FAILURE(begin());
    // The server no longer knows the session, so the way back is refused. The player lands in the
    // lobby, and no box of the match stands over it.
    servers.run([&] { servers.game().player(session().user_id)->session_id = 0; });
    road->cut(0);
    EXPECT_TRUE(endsInTheLobby(client));
    EXPECT_FALSE(UIPopupRoot::newest());
}

TEST_F(Training, AMatchThatTheServersCancelEndsInTheLobby) {
    ASSERT_NO_FATAL_FAILURE(begin());
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    // The link stays whole here. The client hears of the end while it plays, and the error
    // therefore names the state of the running battle.
    servers.run([&] { servers.battle().room(match_id)->cancel(GameConst::MatchEndReason::ServerError); });
    expectError(StateType::run_battle_tcp_networked, NetConst::ErrorCode::MATCH_NOT_STARTED);
}

TEST_F(Training, AMatchThatEndsBeforeThePlayerIsBackIsPassedOverInSilence) {
    ASSERT_NO_FATAL_FAILURE(begin());
    const std::int64_t match_id = client->getLogicMatchRoom()->getMatchID();
    destroy(client->node());
    loginAgain();
    // The login has already told of the match, and only then is it cancelled. So the client sets
    // out for a match that has ended, which must pass without a box.
    servers.run([&] { servers.battle().room(match_id)->cancel(GameConst::MatchEndReason::ServerError); });
    client = factory().createMatchLeft(*hub.match_left());
    EXPECT_TRUE(endsInTheLobby(client));
    EXPECT_EQ(shown, std::set({Screen::UIMain, Screen::UIAccount}));
}

TEST_F(Training, ACloseBehindTheResultIsNoError) {
    ASSERT_NO_FATAL_FAILURE(begin());
    client->getPlayEventMaker()->sendSurrender();
    ASSERT_TRUE(reaches(client, StateType::request_match_end));
    // Both answers and the close arrive between two frames.
    while (!road->hasCarried(0, R"({"c":[)")) std::this_thread::yield();  // only the second answer holds tables
    // The answers are in, so the closed link must not be taken for a loss when the flow next runs.
    road->cut(0);
    while (client->getTcpClient()->getTcpSocket()->connected()) std::this_thread::yield();
    EXPECT_TRUE(reaches(client, StateType::noop));
    EXPECT_EQ(results, 1);
}

TEST_F(Training, ALinkLostInTheLastFrameStillBringsTheResult) {
    ASSERT_NO_FATAL_FAILURE(begin());
    client->getPlayEventMaker()->sendSurrender();
    // The loss is noticed, and the match ends, before the flow runs again.
    client->setEnabled(false);
    road->cut(0);
    // The world runs on so that the loss is noticed, but the disabled client does not act upon it.
    ASSERT_TRUE(world.waitFor([&] { return !client->getTcpClient()->getTcpSocket(); }));
    // The steps of the match are driven by hand until it has ended, so when the client is enabled
    // it finds the end and the loss together and must mend the link to get its result.
    while (client->getLogicMatchRoom()->getMatchStatus() != LogicMatchConst::RoomStatus::end)
        client->getFSM().getCurrentState()->updateFixed();
    client->setEnabled(true);

    EXPECT_TRUE(reaches(client, StateType::noop));
    EXPECT_EQ(tries, std::vector{1});
    EXPECT_EQ(results, 1);
}

TEST_F(Training, TenMatchesLeaveNoMoreBehindThanTwo) {
    std::vector<std::size_t> components;
    for (int round = 0; round < 10; ++round) {
        ASSERT_NO_FATAL_FAILURE(begin());
        // Weak pointers do not keep the parts alive, so they show whether anything else still
        // holds them. On a failure the index of the part is printed.
        const std::weak_ptr<const void> parts[] = {client->getTcpClient(), client->getPlayEventMaker(),
                                                   client->getPlayerBrain().getHeroCard()};
        client->getPlayEventMaker()->sendSurrender();
        ASSERT_TRUE(reaches(client, StateType::noop));
        client->delete_();
        world.run(20, 0.5);  // what was to be given back later
        for (const auto& part : parts) ASSERT_TRUE(until([&] { return part.expired(); })) << &part - parts;
        // Inactive ones are counted too, or something switched off but left behind would escape.
        components.push_back(engine::sceneTop().below<engine::Component>(engine::Inactive::count).size());
    }
    // Measured against the second match and not the first, which may leave things that are made
    // once and then kept.
    EXPECT_EQ(components[9], components[1]);
}

TEST_F(Training, TheTutorialAsksThreeTimes) {
    // Two failures are followed by a third request that succeeds. With three failures there is no
    // further one, and the flow ends in an error.
    answerNext(NetConst::ErrorCode::DB_FAIL, "", 2);
    EXPECT_TRUE(reaches(factory().createTutorialMatch(), StateType::run_battle_tcp_networked));
    answerNext(NetConst::ErrorCode::DB_FAIL, "", 3);
    EXPECT_TRUE(reaches(factory().createTutorialMatch(), StateType::error));
}

TEST_F(Training, ACancelledSearchEndsInTheLobby) {
    waitForPlayers();
    client = factory().create1v1(hero);
    ASSERT_TRUE(reaches(client, StateType::wait_match));
    client->cancelMatch();
    EXPECT_TRUE(endsInTheLobby(client));
    EXPECT_TRUE(shown.contains(Screen::UIMain));
}

TEST_F(Training, AMatchOnAnotherServerIsEnteredThere) {
    // Keeps the bot away, so that the search is still open when the other address is set up.
    battleSettings([](server::BattleSettings& battle) { battle.frames_until_ai = INT32_MAX; });
    client = factory().create1v1(hero);
    ASSERT_TRUE(reaches(client, StateType::wait_match));
    support::SlowRoad other(servers.battle().port(), 0);
    // Matches are now announced at the second road's port, and the bot may come at once. The
    // client has to leave its first link and enter there, with a single new one.
    battleSettings([&](server::BattleSettings& battle) {
        battle.public_port = other.port();
        battle.frames_until_ai = 0;
    });
    EXPECT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
    EXPECT_EQ(other.connections(), 1);
    EXPECT_EQ(client->getCreateInfo().getSyncWorkerType(), LogicMatchConst::SyncWorkerType::singleplay);
    // Deleted while the second road still stands, for that road ends with this test and would cut
    // the link.
    client->delete_();
}

// ---- rooms

struct Rooms : OnScreen {
    // What differs between the kinds of room, so that one test can go through them all. The join
    // call takes the code that the server gave when the room was opened.
    struct Kind {
        std::function<Client()> open;
        std::function<Client(std::string code)> join;
        int cancel_state;
        int match_type;  // of its room
    };

    // Founds the host's guild and brings a second player into it, since two of the kinds are rooms
    // of a guild. Both are raised to the same league.
    Rooms() {
        reachLeague(3);
        give(GameConst::RewardType::gold, 100'000);
        ask(HttpClient::Guild_Create_CheckName, "Owls");
        EXPECT_TRUE(ask(HttpClient::Guild_Create_Establish, 1, 2, "Hoot", "",
                        GameConst::Guild::RecruitmentType::Free_Opened, 0, "US")
                        .succeeded());
        loginAsNewPlayer();
        guest = session();
        reachLeague(3);
        EXPECT_TRUE(ask(HttpClient::Guild_Join_Req, 1).succeeded());
    }

    // When this returns, the room waits for its guest, and opened holds its code and ids, which
    // the tests use to join or cancel it. The session in use is the host's, so a guest needs
    // become() first.
    Client open(const Kind& kind) {
        become(host);
        const Client client = kind.open();
        EXPECT_TRUE(reaches(client, StateType::wait_match_start));
        return client;
    }

    const Kind kinds[3] = {
        {[] { return factory().createPrivateMatch_MakeRoom(GameConst::MatchType::private_casual, plain_map, hero); },
         [](std::string code) { return factory().createPrivateMatch_JoinRoom(code, hero); },
         StateType::privatematch_cancel_createroom, GameConst::MatchType::private_casual},
        {[] {
             return factory().createGuildship_MakeRoom(GameConst::MatchType::guildship_casual, plain_map, hero, "Hi");
         },
         [](std::string code) { return factory().createGuildship_JoinRoom(code, hero); },
         StateType::guildshipmatch_cancel_createroom, GameConst::MatchType::guildship_casual},
        {[] { return factory().createGuildShip_Coop_MakeRoom(hero, 1, "Help"); },
         [](std::string code) { return factory().createGuildShip_Coop_JoinRoom(code, hero, 1); },
         StateType::guildshipcoop_cancel_createroom, GameConst::MatchType::co_op_pve}};
    // Set before the constructor's body logs the second player in, so this is the session of the
    // first.
    const Session host = session();
    Session guest{};
};

TEST_F(Rooms, AreOpenedJoinedAndPlayedToOneState) {
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.match_type);
        const Client first = open(kind);
        become(guest);
        const Client second = kind.join(opened.code);
        for (const Client& client : {first, second}) ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
        EXPECT_EQ(second->getMatchType(), kind.match_type);
        EXPECT_EQ(second->getLogicMatchRoom()->getMatchID(), opened.match_id);

        for (const Client& client : {first, second}) script(client);
        runTo(first, 150);
        // Both give up, so neither client is left waiting for the other.
        first->getPlayEventMaker()->sendSurrender();
        second->getPlayEventMaker()->sendSurrender();
        for (const Client& client : {first, second}) ASSERT_TRUE(reaches(client, StateType::noop));
        EXPECT_EQ(hashOf(first), hashOf(second));
        // Taken away before the next kind is opened by the same two players.
        for (const Client& client : {first, second}) client->delete_();
    }
}

TEST_F(Rooms, AreReturnedToAfterTheProgramWasKilled) {
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.match_type);
        const Client host_client = open(kind);
        become(guest);
        Client client = kind.join(opened.code);
        for (const Client& each : {host_client, client})
            ASSERT_TRUE(reaches(each, StateType::run_battle_tcp_networked));
        for (const Client& each : {host_client, client}) script(each);
        runTo(client, 100);
        destroy(client->node());
        loginAgain();
        // The login has renewed the session, and the next round needs the new one to become the
        // guest again.
        guest = session();
        client = factory().createMatchLeft(*hub.match_left());
        ASSERT_TRUE(reaches(client, StateType::run_battle_tcp_networked));
        script(client);
        // The frame of the return is not known beforehand, so the rest is counted from there.
        runTo(client, frameOf(client) + 100);
        client->getPlayEventMaker()->sendSurrender();
        host_client->getPlayEventMaker()->sendSurrender();
        for (const Client& each : {host_client, client}) ASSERT_TRUE(reaches(each, StateType::noop));
        EXPECT_EQ(hashOf(host_client), hashOf(client));
        for (const Client& each : {host_client, client}) each->delete_();
    }
}

TEST_F(Rooms, SayWhyTheyHaveClosed) {
    namespace Reason = GameConst::MatchEndReason;
    // The reasons lead to different texts: nobody came in time, or the one who was asked said no.
    for (const auto& [reason, text] : {std::pair(Reason::wait_enter_timeout, "ERROR_MATCH_NOBODY_CAME"),
                                       {Reason::user_deny_friendship_match, "ERROR_MATCH_DECLINED"}}) {
        const Client client = open(kinds[0]);
        servers.run([&] { servers.battle().room(opened.match_id)->cancel(reason); });
        ASSERT_TRUE(until([&] { return client->getStateType() == StateType::error; }));
        EXPECT_EQ(boxText(), StringManager::FindUIString(text));
        world.run(0.5);
        world.tap(UIPopupRoot::newest()->buttons[2]->node());
        EXPECT_TRUE(endsInTheLobby(client));
    }
}

TEST_F(Rooms, OneThatIsClosedAsTheGuestComesInIsNoMatch) {
    const Client first = open(kinds[0]);
    become(guest);
    // Holds the guest in the intro, which gives the host time to close the room while the guest
    // believes that a match begins.
    holds_intro = true;
    const Client second = kinds[0].join(opened.code);
    ASSERT_TRUE(until([&] { return second->getStateType() == StateType::privatematch_show_match_start; }));
    // The cancelling has to be asked for in the host's name, not in that of the guest who has just
    // joined.
    become(host);
    first->cancelRoom(kinds[0].cancel_state, opened.server_id, opened.match_id);
    ASSERT_TRUE(until([&] { return second->getStateType() == StateType::error; }));
    EXPECT_EQ(boxText(), StringManager::FindUIString("ERROR_MATCH_ROOM_CLOSED"));
    world.run(0.5);
    world.tap(UIPopupRoot::newest()->buttons[2]->node());
    for (const Client& client : {first, second}) EXPECT_TRUE(endsInTheLobby(client));
}

TEST_F(Rooms, ThatAreCancelledCannotBeJoinedAndBothEndInTheLobby) {
    for (const Kind& kind : kinds) {
        SCOPED_TRACE(kind.match_type);
        const Client first = open(kind);
        // The ids are those of the room that was just opened. The code is kept too, so that the
        // guest can try it on the closed room.
        first->cancelRoom(kind.cancel_state, opened.server_id, opened.match_id);
        EXPECT_TRUE(endsInTheLobby(first));

        become(guest);
        EXPECT_TRUE(endsInTheLobby(kind.join(opened.code)));
        // Reading the refusal also clears it, so the next check cannot be met by an old one.
        EXPECT_EQ(std::exchange(refusal, 0), NetConst::ErrorCode::INVALID_MATCH_CODE);

        answerNext(NetConst::ErrorCode::REACH_TO_LIMIT);
        // Calls the kind's own open, for the fixture's would wait for a room that is refused here.
        EXPECT_TRUE(endsInTheLobby(kind.open()));
        EXPECT_EQ(std::exchange(refusal, 0), NetConst::ErrorCode::REACH_TO_LIMIT);
    }
}

}  // namespace
}  // namespace tarnhold
