/*
 * Plays matches over links to the battle server and checks what the servers make of them: rooms,
 * invitations, rewards, history, replays, watching and saved state. Matches drives bare players
 * that report commands and ends without simulating anything; SimulatedMatches puts the simulation
 * behind the same links and compares hashes of its state. Typically a room is opened, begin()
 * connects the players to it and end() reports the result, and then the api is asked or the
 * servers are read inside servers.run(). begin() also sets match_id, on which the helpers for
 * replays and watching rely. Tests that restart the servers call keepState() before the match.
 */
#include <filesystem>

#include "Together.h"
#include "balance/HeadlessMatch.h"
#include "balance/ScriptedPlayer.h"
#include "engine/storage/Files.h"
#include "match/StateHash.h"
#include "match/sim/BattleWatchFeed.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/ApiRecords.h"
#include "refdata/battle/RefMatchConfig.h"
#include "support/BattlePlayer.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using Client = HttpClient;
using support::Player;
namespace MatchType = GameConst::MatchType;

struct Matches : Together {
    // Takes any answer that carries a match_id. The MatchedNotify is put among the received
    // messages by hand, before enter(). All have entered before the first one starts, and all have
    // started before an answer is awaited, so no wait depends on a player whose turn in the loop
    // is still to come.
    void begin(const MsgPackMessage& room, std::vector<Player*> players) {
        match_id = room.getLong("match_id");
        for (Player* player : players) {
            player->connect(servers.battle().port());
            player->received.push_back(support::request(TcpMessageID::MatchedNotify, {{"match_id", match_id}}));
            player->enter();
        }
        for (Player* player : players) player->start();
        for (Player* player : players) player->await(TcpMessageID::MatchReadyAck);
    }
    // All report before the first one waits. An end that one player alone has reported is doubted,
    // so a wait right after each report could be for an answer that needs the other report.
    void end(std::vector<Player*> players, int frame, int winner) {
        for (Player* player : players) player->end(frame, winner);
        for (Player* player : players) EXPECT_EQ(player->await(TcpMessageID::MatchEndSecondAck)->getResult(), ok);
    }
    MsgPackMessage openGuildRoom(Session who) {
        become(who);
        return ask([](AnswerCallback c) {
            Client::GuildshipMatch_CreateRoom(0, DateTime(), "Anyone?", MatchType::guildship_normal, 0, 1000, 33, c);
        });
    }
    MsgPackMessage invite(Session who, Session whom) {
        return as(who, Client::Friend_InviteFriendshipMatch, 0, whom.user_id, "", 1000, "Play?", "", "", "", "", "",
                  33);
    }
    // Goes round the matchmaking: the room is opened on the battle server itself and both players
    // are admitted by their numbers. The message returned has what begin() reads.
    MsgPackMessage openRankedRoom() {
        MsgPackMessage room;
        servers.run([&] {
            room.put("match_id", servers.battle().openRoom(MatchType::ranked, 0));
            for (const Session& who : {ann, bob}) servers.battle().room(room.getLong("match_id"))->admit(who.user_id);
        });
        return room;
    }
    int invitationStatus(Session who) {
        return synced(as(who, Client::Friend_QueryFriendshipMatch), "/user/friendshipmatch").at(0).getInteger("status");
    }
    // Asked as Cat, who takes no part in these matches, so a replay can be had by others too. It
    // comes as Base64 around MessagePack. Cat is current afterwards.
    Shared<MatchLog> replayOf(Session who) {
        const Rows rows = listed(as(cat, Client::QueryMatchLogReplay, who.user_id, match_id, 0), "replay_data");
        const std::string bytes = Util::fromBase64(rows.at(0).getString("replay_data"));
        MsgPackReader reader(bytes);
        return MatchLog::Create(reader);
    }
    // Type 1 answers with the start and 3 with the records so far and their end_frame. Type 2 has
    // the ends together with the records and is NOT_YET while the match is running.
    MsgPackMessage watch(int type, int begin_frame = 0) {
        return as(cat, Client::BattleWatch_GetData, "local", 1, match_id, type, begin_frame);
    }
    // The records are a raw value in the answer; a packet is borrowed because its getRecords()
    // turns them into objects.
    static std::vector<Shared<BattleWatchRecord>> recordsOf(const MsgPackMessage& answer) {
        TcpMapPacket packet;
        packet.put("records", answer.get("battle_watch_records"));
        return packet.getRecords<BattleWatchRecord>("records");
    }

    // Reads the game server itself and not the api, so it changes nobody's turn as the current
    // player and needs no session.
    int points(Session who) {
        int now = 0;
        servers.run([&] { now = servers.game().player(who.user_id)->points(); });
        return now;
    }
    // The old session ids are put into the new server's players, so that the clients can go on
    // with them. Where a test only reads the servers afterwards, restartServers() alone is enough.
    void restart() {
        restartServers();
        servers.run([&] {  // nobody has to log in again
            for (const Session& who : {ann, bob, cat}) servers.game().player(who.user_id)->session_id = who.session_id;
        });
    }

    // ann and bob belong to the base class, which is complete by the time these are built.
    Player first{world, ann.user_id}, second{world, bob.user_id};
    std::int64_t match_id = 0;
};

TEST_F(Matches, AGuildMatchIsOfferedWatchedAndReplayed) {
    foundGuildWithBob();
    const auto room = openGuildRoom(ann);
    // A guild room is joined with its owner's number as the code. Cat is refused with the right
    // code for being no member, and among private matches the same code leads nowhere.
    const std::string code = std::to_string(ann.user_id);
    // The banner's status follows the room: 1 while it waits, 3 once Bob has joined, 4 after the
    // match. A room that is cancelled goes to 2.
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 1);
    EXPECT_EQ(result(cat, Client::GuildshipMatch_JoinRoom, code, 33), OUTPUT_UI_STRING);
    EXPECT_EQ(result(cat, Client::PrivateMatch_JoinRoom, code, 33), INVALID_MATCH_CODE);
    EXPECT_EQ(as(bob, Client::GuildshipMatch_JoinRoom, code, 33).getLong("match_id"), room.getLong("match_id"));
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 3);
    begin(room, {&first, &second});
    EXPECT_EQ(first.members.at(1)->guild_data->name, "Owls");
    // The match has begun, so there is no waiting room left to cancel.
    EXPECT_EQ(result(ann, Client::GuildshipMatch_CancelRoom, 0, DateTime()), INVALID_ROOM_ID);
    first.command(7, 0);
    second.command(8, 1);
    first.follow(2);

    EXPECT_EQ(*as(cat, Client::BattleWatch_GetAllMatchIDs).get("match_id_list").record<std::vector<std::int64_t>>(),
              std::vector{match_id});
    EXPECT_EQ(JsonObject(ask(Client::BattleWatch_Find, match_id).get("data").get<std::string>()).getInteger("status"),
              1);
    const auto start = TcpMapPacketUtil::decodeFromPayload(watch(1).get("data").get<std::string>());
    EXPECT_EQ(start.at(0)->getRecords<MatchStartMember>("array_member").size(), 2);
    const auto so_far = watch(3);
    // The watcher has no link. Fed with nothing but the records, it has to come to the same
    // history as a player who was there.
    Player watcher(world, 0);
    for (const auto& record : recordsOf(so_far)) watcher.take(record->getSyncFrameList());
    EXPECT_EQ(watcher.history, first.history);
    // Going on from the end_frame of the last answer brings no record twice.
    EXPECT_EQ(recordsOf(watch(3, static_cast<int>(so_far.getLong("end_frame")))).size(), 0);
    EXPECT_EQ(watch(2).error_code(), NOT_YET);

    end({&first, &second}, 900, 1);
    EXPECT_EQ(watch(3).getLong("status"), 2);
    const auto ends = TcpMapPacketUtil::decodeFromPayload(watch(2).get("data").get<std::string>());
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*ends.at(0)), 1);
    // sync_data is for the players themselves and isn't shown to those who watch.
    EXPECT_FALSE(ends.at(1)->getRecords<MatchEndSecondAckMember>("array_member").at(0)->sync_data);

    const Rows history = listed(as(cat, Client::QueryMatchLog, bob.user_id, DateTime(), 30), "log_list");
    ASSERT_EQ(column(history, "result"), Numbers{1});
    // The end was reported at frame 900, and 90 seconds make that ten frames to the second. Member
    // 1 has won, which is Bob, so his result is 1 and Ann's is 0.
    EXPECT_EQ(history[0].getInteger("elapsed_sec"), 90);
    EXPECT_EQ(JsonObject(history[0].getString("member_0")).getInteger("user_id"), ann.user_id);
    const DateTime known = Util::DateTimeFromUnixTimestamp(history[0].getLong("event_time"));
    // Given the time of the newest known entry, the answer holds later ones only, and there are
    // none.
    EXPECT_EQ(listed(ask(Client::QueryMatchLog, bob.user_id, known, 30), "log_list").size(), 0);
    EXPECT_EQ(column(listed(ask(Client::QueryMatchLogByMatchID, ann.user_id, match_id), "log_result"), "result"),
              Numbers{0});
    EXPECT_FALSE(ask(Client::QueryMatchLogByMatchID, cat.user_id, match_id).get("query_result").get<bool>());
    // Member 1 is Bob, whose command carried the 8.
    EXPECT_EQ(replayOf(ann)->members.at(1)->event_list.at(0)->param_i, 8);

    EXPECT_EQ(lastBanner(bob).getInteger("status"), 4);
    as(bob, Client::Guild_Replay_Share, 0, DateTime(), "Look", bob.user_id, match_id);
    EXPECT_EQ(lastBanner(ann).getJsonObject("replay").getString("match_id"), std::to_string(match_id));
    EXPECT_EQ(heard(ann, "/guild/banner").back().getString("msg"), "Look");
}

TEST_F(Matches, AMatchPlayedAloneIsReplayedFromItsRecords) {
    keepState();
    begin(as(ann, Client::RequestMatch, MatchType::training, makeShared<MsgPackMessage>(), 33), {&first});
    const auto commands = makeShared<SyncFrameMember>(0);
    // Both records below carry this one command, and the replay must hold it once.
    commands->frame_list = {
        makeShared<SyncFrame>(SyncFrame{10, {PlayEvent::createReq(SyncConst::Event_AddDeckItem, {502})}})};
    for (const int frame : {10, 20}) {  // the frame between two records is in both
        auto record = TcpMessageFactory::Pop<SyncReq_SinglePlay>();
        record->setup(frame, {commands});
        first.link.sendMsg(record);
    }
    // The server that is started again has newer rules.
    servers.run([&] { servers.game().rows<RefMatchConfig>().at(Const::MatchConfig_ReplayRevision)->value = 1; });
    end({&first}, 20, 0);
    restart();
    const Rows history = listed(as(cat, Client::QueryMatchLog, ann.user_id, DateTime(), 30), "log_list");
    // The 1 was set only in the tables of the servers that played the match. The row keeps the
    // revision of that time and not the one of the servers that answer.
    EXPECT_EQ(column(history, "refdata_revision"), Numbers{1});
    const auto player = replayOf(ann)->members.at(0);
    ASSERT_EQ(player->event_list.size(), 1);
    EXPECT_EQ(player->event_list[0]->frame, 10);
    // The summary shows what the recorded command added: the sixth card of the deck that Ann was
    // dealt.
    EXPECT_EQ(player->summery->unit_unlock.at(0).card->ref_id, first.members[0]->array_deck.at(5)->ref_id);
    // Bob wasn't in this match, so under his number there is no replay of it.
    EXPECT_EQ(result(cat, Client::QueryMatchLogReplay, bob.user_id, match_id, 0), INVALID_MATCH_ID);
}

TEST_F(Matches, RankedReplaysAreFoundByHeroAndResult) {
    begin(openRankedRoom(), {&first, &second});
    end({&first, &second}, 50, 1);
    // -1 leaves a condition open. The third value is the hero and the fourth the result, so 1
    // leaves Bob, the winner. One condition that doesn't fit, such as hero 1001, is enough to find
    // nothing.
    const auto found = [&](ReplaySearchConditions wanted) {
        const auto answer = as(cat, Client::Searchable_Replay_Search, makeShared<ReplaySearchConditions>(wanted));
        return column(listed(answer, "log_list"), "user_id");
    };
    EXPECT_EQ(found({-1, 12, 1000, 1, 0}), Numbers{bob.user_id});
    EXPECT_EQ(found({-1, -1, 1001, -1, 0}), Numbers{});
    EXPECT_EQ(found({-1, -1, -1, -1, 1}), Numbers{});

    const JsonObject profile = listed(ask(Client::ProfileView, bob.user_id), "profile").at(0);
    for (const char* list : {"list_match_log_wins", "list_match_log_hero"})
        EXPECT_EQ(column(rowsOf(profile.getJsonObject(list)), "wins"), Numbers{1}) << list;
}

TEST_F(Matches, WhoWasCutOffReadsHowFarTheOthersCame) {
    begin(openRankedRoom(), {&first, &second});
    end({&first, &second}, 50, 1);
    servers.run([&] {
        // Changes the finished match in memory: the first member's report names the wave and Bob's
        // is gone, as if he had been cut off before the end. His history must then take the wave
        // from the report that is there.
        auto& members = servers.game().finished_matches.back().members;
        members.at(0).end_report->put("coop_pve_wave", 12);
        members.at(1).end_report = nullptr;
    });
    const Rows history = listed(as(bob, Client::QueryMatchLog, bob.user_id, DateTime(), 30), "log_list");
    EXPECT_EQ(JsonObject(history.at(0).getString("team_0")).getInteger("coop_pve_wave"), 12);
}

TEST_F(Matches, AnInvitationEndsForBothWhoeverEndsIt) {
    const auto sent = invite(ann, bob).get("friendship_match").record<UserFriendshipMatch>();
    EXPECT_EQ(sent->opponent_id, bob.user_id);
    EXPECT_EQ(invitationStatus(bob), 2);
    // Bob already has an invitation open, and one from Cat must not push it aside.
    EXPECT_EQ(invite(cat, bob).error_code(), INVALID_CONDITION);
    EXPECT_EQ(result(cat, Client::Friend_DenyFriendshipMatch, sent->match_id, 1), INVALID_ROOM_ID);
    // A stranger can't deny the invitation, and the invited one can't cancel it, which is for the
    // sender.
    EXPECT_EQ(result(bob, Client::Friend_CancelFriendshipMatch, 1, sent->match_id), INVALID_ROOM_ID);
    EXPECT_EQ(result(bob, Client::Friend_DenyFriendshipMatch, sent->match_id, 1), ok);
    EXPECT_EQ(invitationStatus(ann), 0);

    // The inner invite() runs before the outer call is sent, so this opens a new invitation and
    // cancels it at once.
    EXPECT_EQ(result(ann, Client::Friend_CancelFriendshipMatch, 1, invite(ann, bob).getLong("match_id")), ok);
    EXPECT_EQ(invitationStatus(bob), 0);
    invite(cat, bob);
    // The sender's account goes, and the invitation has to go with it.
    as(cat, Client::Withdraw);
    EXPECT_EQ(invitationStatus(bob), 0);
}

// The files change one after the other, so whatever moment the servers are killed at, they find one of these mixtures.
TEST_F(Matches, AMatchIsPaidForOnceWheneverTheServersAreKilled) {
    const std::string running = world.folder + "/running", ended = world.folder + "/ended";
    // Waits until the last save is kept and copies before another can begin, so the copy isn't
    // taken halfway through a save. Files of the same name are overwritten and others stay, which
    // is how two copies on top of each other make a mixture.
    const auto copy = [&](const std::string& from, const std::string& to) {
        using enum std::filesystem::copy_options;
        servers.run([&] {  // which can begin no other save
            while (!servers.game().isKept(servers.game().lastSave())) std::this_thread::yield();
            std::filesystem::copy(from, to, recursive | overwrite_existing);
        });
    };
    // True while the room exists and still expects the player, be it to play on or to hear the
    // result.
    const auto awaits = [&](Session who) {
        bool awaited = false;
        servers.run([&] {
            const server::BattleRoom* room = servers.battle().room(match_id);
            awaited = room && room->awaits(who.user_id);
        });
        return awaited;
    };

    keepState();
    const int before = points(bob);
    begin(openRankedRoom(), {&first, &second});
    second.command(8, 1);
    second.follow(1);
    const auto commands = second.history;
    // The first snapshot has the match running with Bob's command in it. The second is taken when
    // Bob has won and been paid, while Ann, who was cut off, has heard nothing.
    saveState();
    copy(state_folder, running);
    first.link.disconnect();
    end({&second}, 50, 1);
    copy(state_folder, ended);
    const int after = points(bob);
    ASSERT_GT(after, before);

    // The folder copied last wins. In {ended, running} the old state lies over what the end has
    // written, so the points are missing and the match has to be ended again. In {running, ended}
    // the points are in the state and just the file of the running match is left over. is_over
    // tells whether the points must be there before anyone comes back.
    const struct {
        const char* killed;
        std::vector<std::string> copied;
        bool is_over;
    } cases[] = {{"in the match", {running}, false},
                 {"before the rewards are written", {ended, running}, false},
                 {"before the running match is removed", {running, ended}, true},
                 {"before the result is heard", {ended}, true}};
    for (const auto& [killed, copied, is_over] : cases) {
        SCOPED_TRACE(killed);
        // Each case gets a folder of its own, and it has to be filled before the restart, which
        // reads it.
        state_folder = world.folder + "/" + killed;
        for (const std::string& folder : copied) copy(folder, state_folder);
        restart();
        EXPECT_EQ(points(bob), is_over ? after : before);
        // Ann hasn't heard the result in any of the cases, so the room must still be there, even
        // where the match is over.
        EXPECT_TRUE(awaits(ann));

        first.comeBack(servers.battle().port(), ann.session_id);
        // What was played before the kill isn't lost: Ann's last entry is the one that Bob had
        // seen.
        EXPECT_EQ(first.history.back(), commands.back());
        // Where the match is over, Bob has had his result and stays away. Where it is still
        // running, his report is needed again.
        if (!is_over) second.comeBack(servers.battle().port(), bob.session_id);
        first.end(50, 1);
        if (!is_over) second.end(50, 1);
        EXPECT_EQ(first.await(TcpMessageID::MatchEndSecondAck)->getResult(), ok);
        EXPECT_EQ(points(bob), after);

        // The comma keeps Ann's link moving in each round of the wait, while the server is asked
        // whether it still awaits Ann.
        EXPECT_TRUE(world.waitFor([&] { return first.link.update(), !awaits(ann); }));
        // After one more restart nothing may be left that keeps the room or pays a second time.
        restartServers();
        EXPECT_FALSE(awaits(ann));
        EXPECT_EQ(points(bob), after);
    }
}

TEST_F(Matches, AnEndThatOnlyOneHasReportedIsDoubtedBeyondARestart) {
    keepState();
    begin(openRankedRoom(), {&first, &second});
    // Ann claims the win at frame 3, and Bob has reported nothing.
    first.end(3, first.member_id);
    const auto isReported = [&] {
        bool reported = false;
        servers.run([&] {
            reported = servers.battle().room(match_id)->record().members.at(first.member_id).end_report != nullptr;
        });
        return reported;
    };
    // If the state were saved before the report has arrived, the room's file wouldn't hold it and
    // the restart would have nothing to show.
    ASSERT_TRUE(world.waitFor(isReported));
    saveState();
    restart();
    // Bob comes back to the new servers, so what he is told about Ann must come from the saved
    // room.
    second.comeBack(servers.battle().port(), bob.session_id);
    second.follow(1);
    EXPECT_TRUE(second.history.back().starts_with(std::to_string(first.member_id) + ":0@"));
}

TEST_F(Matches, WhatCouldNotBeWrittenSpoilsNothingAndFollowsLater) {
    namespace fs = std::filesystem;
    keepState();
    const int before = points(bob);
    begin(openRankedRoom(), {&first, &second});
    saveState();
    const std::string state = state_folder + "/state.json", running = std::to_string(match_id) + ".running";
    fs::rename(state, state_folder + "/aside");
    // A directory with something in it now stands where state.json was. A file can't be renamed
    // over it, so the state can't be saved, while the rest of the folder can still be written to.
    fs::create_directories(state + "/in the way");
    const support::LogLines log;
    // Both must get their result although it can't be written.
    end({&first, &second}, 50, 1);
    EXPECT_GT(log.count("saving"), 0);
    EXPECT_TRUE(fs::exists(state_folder + "/rooms/" + running)) << "the state that is there names it";

    fs::remove_all(state);
    fs::rename(state_folder + "/aside", state);
    // With the old state back in its place, this save has to bring in the result that couldn't be
    // written before.
    saveState();
    // Two leftovers for the restart: a new state that is half written, which has to be cleared
    // away, and a match that can't be read, which is to be logged once and stop nothing else.
    engine::files::write(state + ".77.1.new", "half of it");
    engine::files::write(state_folder + "/matches/000000000000001.match", "no match");
    restartServers();
    EXPECT_GT(points(bob), before);
    EXPECT_FALSE(fs::exists(state + ".77.1.new"));
    EXPECT_EQ(log.count("000000000000001.match"), 1);
}

TEST_F(Matches, AResultIsToldHoweverOftenOthersAreSaved) {
    keepState();
    begin(openRankedRoom(), {&first, &second});
    for (Player* player : {&first, &second}) player->end(50, 1);
    // Each round begins five more saves before it looks at the link. If the result waited for the
    // newest save and not for the one that holds it, it could be put off again and again. await()
    // isn't used because it would leave no place to begin the saves.
    EXPECT_TRUE(world.waitFor([&] {
        servers.run([&] {
            for (int i = 0; i < 5; ++i) servers.game().beginSaving();
        });
        first.link.update();
        return std::ranges::count(first.received, TcpMessageID::MatchEndSecondAck, &TcpMessage::getID) > 0;
    }));
}

// All that the player owns wouldn't fit into a message.
TEST_F(Matches, ALateResultBringsWhatWasMissedAndNoMore) {
    become(ann);
    arrange([](server::Dealing& dealing) {
        dealing.player.rows.add("/user/treasure", 0, server::rowOf({{"names", std::string(40'000, 'x')}}));
    });
    // Lets Ann take the large row now, so that it isn't among what is missed during the match.
    news();
    begin(openRankedRoom(), {&first, &second});
    first.link.disconnect();
    end({&second}, 50, 0);

    first.comeBack(servers.battle().port(), ann.session_id);
    first.end(50, 0);
    const auto rewards =
        first.await(TcpMessageID::MatchEndSecondAck)->getRecords<MatchEndSecondAckMember>("array_member");
    ASSERT_EQ(rewards.size(), 2);
    const int points = synced(rewards[0]->sync_data, "/user/league").at(0).getInteger("cur_point");
    EXPECT_GT(points, 0);
    servers.run([&] { EXPECT_EQ(points, servers.game().player(ann.user_id)->points()); });
    // The other player's entry is there, but without rows, which aren't for Ann.
    EXPECT_FALSE(rewards[1]->sync_data);
}

TEST_F(Matches, ARoomThatCannotBeReadIsDroppedAlone) {
    keepState();
    begin(openRankedRoom(), {&first, &second});
    // The next begin() overwrites match_id, so the number of the room to be damaged is kept here.
    const std::int64_t cut = match_id;
    Player third(world, cat.user_id);
    begin(as(cat, Client::RequestMatch, MatchType::training, makeShared<MsgPackMessage>(), 33), {&third});
    openGuildRoom(ann);
    const std::int64_t invited = invite(ann, bob).getLong("match_id");
    saveState();
    // Leaves the first 300 bytes, like a write that was broken off.
    std::filesystem::resize_file(state_folder + "/rooms/" + std::to_string(cut) + ".running", 300);

    const support::LogLines log;
    // New rooms need numbers above those already given, even with a clock that is a day behind.
    // openWaitingRoom() is compared with the invitation's number for that.
    pass(-Clock::day);  // the machine's clock was wrong
    restartServers();
    EXPECT_EQ(log.count("the match " + std::to_string(cut) + ".running can't go on"), 1);
    servers.run([&] {
        // Cat's training is the one room that goes on. The damaged match is dropped, and the
        // waiting guild room and the invitation don't outlast the restart, so Bob's invitation
        // must not stay open either.
        EXPECT_EQ(servers.battle().rooms().size(), 1);
        EXPECT_TRUE(servers.battle().room(match_id)->awaits(cat.user_id));
        EXPECT_GT(servers.battle().openWaitingRoom(), invited);
        EXPECT_EQ(servers.game().player(bob.user_id)->rows.row("/user/friendshipmatch").integer("status"), 0);
    });
}

TEST_F(Matches, AChallengeThatNewRulesBreakOffIsGivenBack) {
    keepState();
    set(ann, "/user/league", "total_season_max_league_ref_id", 3);
    const auto freeRuns = [&] {
        int left = 0;
        arrange([&](server::Dealing& dealing) {
            left = dealing.player.rows.row("/user/challengemode").integer("season_play_free_count");
        });
        return left;
    };
    const int before = freeRuns();
    EXPECT_TRUE(ask(Client::ChallengeMode_Begin).succeeded());
    for (int step = 1; step <= 6; ++step) ask(Client::ChallengeMode_Selection, 2);
    const auto room = ask(Client::RequestMatch, MatchType::challenge, makeShared<MsgPackMessage>(), 33);
    // Ann enters but doesn't start, so the steps are written out; begin() would also start and
    // wait for the answer to it.
    first.connect(servers.battle().port());
    first.received.push_back(support::request(TcpMessageID::MatchedNotify, {{"match_id", room.getLong("match_id")}}));
    first.enter();
    EXPECT_EQ(freeRuns(), before - 1);
    saveState();
    JsonObject state(engine::files::read(state_folder + "/state.json").value());
    // Makes the saved state look as if it came from other rules, under which the match can't be
    // played on.
    state.put("rules", server::Cell(0).value);
    engine::files::replace(state_folder + "/state.json", state.encode());

    const support::LogLines log;
    restart();
    EXPECT_EQ(log.count("its rules have changed"), 1);
    EXPECT_EQ(freeRuns(), before);
    // Besides the free run a note is kept for the player that the match was broken off.
    arrange([](server::Dealing& dealing) { EXPECT_FALSE(dealing.player.notes.table("/match/broken").empty()); });
}

TEST_F(Matches, RoomsAreOfTheirOwnKindsAndEndTheirBanners) {
    // Ranked matches aren't to be had as private rooms, and without a guild there is no guild
    // room.
    EXPECT_EQ(result(ann, Client::PrivateMatch_CreateRoom, MatchType::ranked, 0, 33), INVALID_PARAM);
    EXPECT_EQ(openGuildRoom(ann).error_code(), OUTPUT_UI_STRING);
    foundGuildWithBob();
    openGuildRoom(ann);
    // Ann's room isn't Bob's to cancel, even as a member of the same guild.
    EXPECT_EQ(result(bob, Client::GuildshipMatch_CancelRoom, 0, DateTime()), INVALID_ROOM_ID);
    EXPECT_EQ(result(ann, Client::GuildshipMatch_CancelRoom, 0, DateTime()), ok);
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 2);

    set(ann, "/user/league", "total_season_max_point", 5000);
    ask([](AnswerCallback c) { Client::GuildCoopPvEMatch_CreateRoom(0, DateTime(), "", 16, 1, 1000, 33, c); });
    EXPECT_EQ(lastBanner(bob).getInteger("match_type"), MatchType::guild_coop_pve);
    // Only Ann's points were raised, so Bob isn't far enough to join.
    EXPECT_EQ(result(bob, Client::GuildCoopPvEMatch_JoinRoom, std::to_string(ann.user_id), 1, 33), NOT_YET);

    const auto waiting = as(ann, Client::RequestCreateRoom, MatchType::team_3v3, 33);
    EXPECT_EQ(lastBanner(bob).getString("id"), std::to_string(waiting.getLong("match_id")));
}

TEST_F(Matches, ARoomIsClosedWhenItsHostStaysAway) {
    foundGuildWithBob();
    const auto room = openGuildRoom(ann);
    first.connect(servers.battle().port());
    first.received.push_back(support::request(TcpMessageID::MatchedNotify, {{"match_id", room.getLong("match_id")}}));
    first.enter();
    servers.run([&] {
        // The steps are taken by hand, faster than the room's own clock would. As long as the host
        // is connected, they must not close it.
        for (int i = 0; i < 200; ++i) servers.battle().room(room.getLong("match_id"))->step();
    });
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 1);
    first.link.disconnect();
    const auto left = std::chrono::steady_clock::now();
    EXPECT_TRUE(world.waitFor([&] { return lastBanner(bob).getInteger("status") == 2; }));
    EXPECT_LT(std::chrono::steady_clock::now() - left, std::chrono::seconds(20)) << "nobody has come for 5 minutes";
    EXPECT_EQ(result(bob, Client::GuildshipMatch_JoinRoom, std::to_string(ann.user_id), 33), INVALID_MATCH_CODE);
}

TEST_F(Matches, AGuildRoomShowsItsOwnersHeroAndGoesWithTheOwner) {
    foundGuildWithBob();
    // Bob is current after the guild was founded, so the skin is given to him and put on by him.
    // The banner that Ann reads must show it as the skin of the room's owner.
    give(GameConst::RewardType::skin, 1, 100001);
    ask(Client::Skin_EquipSkin, 1000, 100001);
    openGuildRoom(bob);
    EXPECT_EQ(lastBanner(ann).getInteger("user_hero_skin"), 100001);

    as(ann, Client::Guild_Leave_Ban, bob.user_id);
    // A ban takes the owner's room away without anybody cancelling it.
    EXPECT_EQ(result(ann, Client::GuildshipMatch_JoinRoom, std::to_string(bob.user_id), 33), INVALID_MATCH_CODE);
    as(bob, Client::Withdraw);
    // The deleted banner still names its kind and its owner, even after Bob's account has gone,
    // unlike other removed rows, which are blanked.
    const JsonObject banner = synced(as(ann, Client::Guild_Chat_Recv, 0, DateTime()), "/guild/banner").back();
    EXPECT_EQ(banner.getInteger("banner_status"), GameConst::Guild::Banner::Status::deleted);
    EXPECT_EQ(banner.getInteger("banner_type"), GameConst::Guild::Banner::Type::guildship);
    EXPECT_EQ(banner.getInteger("owner_user_id"), bob.user_id);
}

TEST_F(Matches, AFieldThatFailsAtTheEndTakesNothingFromTheOthers) {
    const support::LogLines log;
    servers.run([&] {
        auto& ends = servers.game().on_match_end;
        // Stands in front, so that the handlers behind it show whether its failure stops them. It
        // writes before it refuses: the name has to be undone, while the win is still counted and
        // the invitation still ends.
        ends.insert(ends.begin(), [](server::Dealing& dealing, const auto&, auto&) {
            dealing.player.game().set("name", "Half done");
            throw server::Refusal(INVALID_PARAM);
        });
        auto& closings = servers.game().on_room_closed;
        // Fails at the closing of the room as well, which has to be logged once.
        closings.insert(closings.begin(), [](const auto&) { throw Error("broken"); });
    });
    begin(invite(ann, bob), {&first, &second});
    end({&first, &second}, 50, 0);
    EXPECT_EQ(invitationStatus(bob), 0);
    const JsonObject profile = listed(ask(Client::ProfileView, ann.user_id), "profile").at(0);
    EXPECT_EQ(column(rowsOf(profile.getJsonObject("list_match_log_wins")), "wins"), Numbers{1});
    EXPECT_NE(rowsOf(profile.getJsonObject("user_game_data")).at(0).getString("name"), "Half done");
    EXPECT_EQ(log.count("broken"), 1);
}

TEST_F(Matches, ARoomThatFailsEndsAlone) {
    const support::LogLines log;
    const auto training = [&](Session who) {
        return as(who, Client::RequestMatch, MatchType::training, makeShared<MsgPackMessage>(), 33);
    };
    begin(training(ann), {&first});
    servers.run([&] {
        // Breaks for Ann alone once a new day has begun, so the end of Ann's match turns into a
        // cancellation with ServerError. Bob's room, begun after that on the same servers, has to
        // end as usual.
        servers.game().on_new_day.push_back([&](server::Dealing& dealing) {
            if (dealing.player.user_id == ann.user_id) throw Error("broken");
        });
    });
    pass(Clock::day);
    first.end(50, 0);
    EXPECT_EQ(first.await(TcpMessageID::MatchCancelled)->get<int>("end_reason"),
              GameConst::MatchEndReason::ServerError);
    begin(training(bob), {&second});
    end({&second}, 50, 0);
}

// ---- with the simulation behind the links

struct SimulatedMatches : Matches {
    using Members = std::vector<Shared<MatchStartMember>>;
    using Info = LogicMatchRoomCreateInfo;
    static constexpr int frames = 600;
    static constexpr auto end_reason = GameConst::MatchEndReason::TownHallDestroyed;

    SimulatedMatches() {
        balance::loadTables(support::sourceFile("data"));
        // The rune and the name tag are there to be found again: a replay that lost them would
        // start from other data than the match did.
        give(GameConst::RewardType::rune, 1, 10001);
        EXPECT_TRUE(ask(Client::Equip_Rune, 1, 1000).succeeded());
        set(ann, "/user/game", "name_tag", 2);
    }
    // The tables are installed for the whole process, so empty ones replace them before another
    // test runs.
    ~SimulatedMatches() override { RefDataManager::InstallRefDatas({}); }

    // HeadlessMatch calls prepare while it builds the room, so the worker and the links are set
    // before startGame(). more comes last and can replace what was set, as playedBy() does with
    // the client's id.
    Shared<LogicMatchRoom> started(int map_id, Members members, int worker, const std::function<void(Info&)>& more) {
        const auto prepare = [&](Info& info) {
            info.setClientID(ann.user_id);
            info.setSyncWorkerType(worker);
            more(info);
        };
        const auto room = balance::HeadlessMatch(match_id, map_id, std::move(members), {match_type, prepare}).room;
        room->startGame();
        return room;
    }
    Shared<LogicMatchRoom> playedBy(Player& player, int worker) {
        return started(12, player.members, worker, [&](Info& info) {
            info.setClientID(player.client_id);
            // The link belongs to the Player, so the shared pointer gets a deleter that does
            // nothing. The rooms are locals of the tests and are gone before the fixture's
            // players.
            info.setTcpClient(Shared<MatchLink>(&player.link, [](MatchLink*) {}));
        });
    }
    // The order matters: the room ends, the worker sends what it still holds, and only then the
    // end is reported. If the report went first, the server could close the match without the last
    // frames, and a replay would miss them.
    static void reportEnd(Player& player, LogicMatchRoom& room) {
        room.endMatch(Const::TeamType{0}, end_reason);
        room.getSyncWorker().endMatch();  // reports the frames since the last record
        const auto report = support::request(TcpMessageID::MatchEndReq, {});
        room.buildMatchEndReq(*report, player.member_id);
        player.link.sendMsg(report);
    }
    static std::uint64_t stateOf(const LogicMatchRoom& room) {
        StateHash hash;
        room.hashState(hash);
        return hash.value();
    }
    // Takes 601 steps, one more than the longest match here has frames. A match that ended sooner,
    // such as the training after 395, must keep its state through the steps left over, or the
    // hashes would differ.
    static std::uint64_t stateAtEnd(LogicMatchRoom& room) {
        for (int step = 0; step <= frames; ++step) room.doStep();
        EXPECT_EQ(room.getMatchStatus(), LogicMatchConst::RoomStatus::end);
        return stateOf(room);
    }

    // From nothing but Ann's history row and its replay.
    std::uint64_t replayedState() {
        const JsonObject row = listed(as(cat, Client::QueryMatchLog, ann.user_id, DateTime(), 30), "log_list").at(0);
        EXPECT_EQ(JsonObject(row.getString("member_0")).getInteger("user_name_tag"), 2);
        const Shared<MatchLog> log = replayOf(ann);
        Members members;
        for (const auto& player : log->members) {
            EXPECT_GT(player->event_list.size(), 1);  // everybody has played; how much depends on the network's delays
            // The log's players and the row's member_0, member_1 have the same order, so the count
            // of members so far names the next one. The deck and the player's data come from the
            // log, the id and the runes from the row.
            const JsonObject json(row.getString("member_" + std::to_string(members.size())));
            members.push_back(
                makeShared<MatchStartMember>(MatchStartMember{.client_id = json.getInteger("user_id"),
                                                              .user_data = player->user_data,
                                                              .array_deck = player->deck_list,
                                                              .guild_data = {},
                                                              .ai_config = {},
                                                              .array_rune = BattleRuneData::GetRuneArray(json)}));
        }
        return stateAtEnd(*started(row.getInteger("map_id"), members, LogicMatchConst::SyncWorkerType::replay,
                                   [&](Info& info) { info.setMatchLog(log); }));
    }
    // Rebuilds the match like someone who watches it after its end: the start comes from type 1,
    // the records and both ends from type 2. The records are filed under their frames.
    std::uint64_t watchedState() {
        const auto start = TcpMapPacketUtil::decodeFromPayload(watch(1).get("data").get<std::string>()).at(0);
        const MsgPackMessage rest = watch(2);
        const auto ends = TcpMapPacketUtil::decodeFromPayload(rest.get("data").get<std::string>());
        const auto feed = makeShared<BattleWatchFeed>();
        feed->_status = static_cast<int>(rest.getLong("status"));
        feed->_last_synced_frame = static_cast<int>(rest.getLong("end_frame"));
        feed->_match_end_first_ack = ends.at(0);
        feed->_match_end_second_ack = ends.at(1);
        for (const auto& record : recordsOf(rest)) feed->_records.set(record->frame, record);
        const auto room =
            started(start->get<int>("map_id"), start->getRecords<MatchStartMember>("array_member"),
                    LogicMatchConst::SyncWorkerType::watch, [&](Info& info) { info.setBattleWatchContext(feed); });
        // Hands all records to the worker before the first step. The cast to a reference throws if
        // the room was given another kind of worker.
        dynamic_cast<LogicMatchRoomSyncWorker_Watch&>(room->getSyncWorker()).dispatchBattleWatchRecords();
        return stateAtEnd(*room);
    }

    // started() reads this, so a test of another kind has to set it before its first room.
    int match_type = MatchType::friendship;
};

TEST_F(SimulatedMatches, TwoPlayersAWatcherAndAReplayComeToTheSameState) {
    begin(invite(ann, bob), {&first, &second});
    Player* const players[] = {&first, &second};
    const Shared<LogicMatchRoom> rooms[] = {playedBy(first, LogicMatchConst::SyncWorkerType::pvp),
                                            playedBy(second, LogicMatchConst::SyncWorkerType::pvp)};
    balance::ScriptedPlayer hands[] = {{*rooms[0], 0, 1}, {*rooms[1], 1, 2}};
    // One step of the server's room brings each player one SyncAck, which is applied before the
    // hands act and the player's room moves by a frame. A room that moved without waiting could
    // pass a frame whose commands are still on the way.
    for (int frame = 0; frame < frames; ++frame) {
        servers.run([&] { servers.battle().room(match_id)->step(); });  // sooner than its clock
        for (const int id : {0, 1}) {
            rooms[id]->getSyncWorker().dispatchSyncAck(*players[id]->await<SyncAck>(TcpMessageID::SyncAck));
            hands[id].act();
            rooms[id]->doStep();
        }
    }
    // Both ends are reported before one is awaited. Once the result is there, the match can be
    // found in the history and watched with its ends.
    for (const int id : {0, 1}) reportEnd(*players[id], *rooms[id]);
    first.await(TcpMessageID::MatchEndSecondAck);

    EXPECT_EQ(stateOf(*rooms[1]), stateOf(*rooms[0]));
    EXPECT_EQ(replayedState(), stateOf(*rooms[0]));
    EXPECT_EQ(watchedState(), stateOf(*rooms[0]));
}

TEST_F(SimulatedMatches, AMatchPlayedAloneComesToTheSameStateAgain) {
    match_type = MatchType::training;
    begin(as(ann, Client::RequestMatch, match_type, makeShared<MsgPackMessage>(), 33), {&first});
    const auto room = playedBy(first, LogicMatchConst::SyncWorkerType::singleplay);
    // Both sides are moved in Ann's own room, and no SyncAck is waited for, because the server
    // only records this kind of match.
    balance::ScriptedPlayer hands[] = {{*room, 0, 1}, {*room, 1, 2}};
    // The frames after the last full record reach the server through the worker's endMatch() in
    // reportEnd(), so the hashes below would differ if that part were lost.
    for (int frame = 0; frame < 395; ++frame) {  // ends between two records
        for (auto& hand : hands) hand.act();
        room->doStep();
    }
    reportEnd(first, *room);
    first.await(TcpMessageID::MatchEndSecondAck);

    EXPECT_EQ(replayedState(), stateOf(*room));
    EXPECT_EQ(watchedState(), stateOf(*room));
}

}  // namespace
}  // namespace tarnhold
