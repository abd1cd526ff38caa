#include "Together.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/ApiRecords.h"
#include "support/BattlePlayer.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using Client = HttpClient;
using support::Player;
namespace MatchType = GameConst::MatchType;

struct Matches : Together {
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
    int invitationStatus(Session who) {
        return synced(as(who, Client::Friend_QueryFriendshipMatch), "/user/friendshipmatch").at(0).getInteger("status");
    }
    Shared<MatchLog> replayOf(Session who) {
        const Rows rows = listed(as(cat, Client::QueryMatchLogReplay, who.user_id, match_id, 0), "replay_data");
        const std::string bytes = Util::fromBase64(rows.at(0).getString("replay_data"));
        MsgPackReader reader(bytes);
        return MatchLog::Create(reader);
    }
    MsgPackMessage watch(int type, int begin_frame = 0) {
        return as(cat, Client::BattleWatch_GetData, "local", 1, match_id, type, begin_frame);
    }

    Player first{world, ann.user_id}, second{world, bob.user_id};
    std::int64_t match_id = 0;
};

TEST_F(Matches, AGuildMatchIsOfferedWatchedAndReplayed) {
    foundGuildWithBob();
    const auto room = openGuildRoom(ann);
    const std::string code = std::to_string(ann.user_id);
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 1);
    EXPECT_EQ(result(cat, Client::GuildshipMatch_JoinRoom, code, 33), INVALID_CONDITION);
    EXPECT_EQ(result(cat, Client::PrivateMatch_JoinRoom, code, 33), INVALID_MATCH_CODE);
    EXPECT_EQ(as(bob, Client::GuildshipMatch_JoinRoom, code, 33).getLong("match_id"), room.getLong("match_id"));
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 3);
    begin(room, {&first, &second});
    EXPECT_EQ(first.members.at(1)->guild_data->name, "Owls");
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
    const auto recordsOf = [](const MsgPackMessage& answer) {
        TcpMapPacket packet;
        packet.put("records", answer.get("battle_watch_records"));
        return packet.getRecords<BattleWatchRecord>("records");
    };
    const auto so_far = watch(3);
    Player watcher(world, 0);
    for (const auto& record : recordsOf(so_far)) watcher.take(record->getSyncFrameList());
    EXPECT_EQ(watcher.history, first.history);
    EXPECT_EQ(recordsOf(watch(3, static_cast<int>(so_far.getLong("end_frame")))).size(), 0);
    EXPECT_EQ(watch(2).error_code(), NOT_YET);

    end({&first, &second}, 900, 1);
    EXPECT_EQ(watch(3).getLong("status"), 2);
    const auto ends = TcpMapPacketUtil::decodeFromPayload(watch(2).get("data").get<std::string>());
    EXPECT_EQ(TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*ends.at(0)), 1);
    EXPECT_FALSE(ends.at(1)->getRecords<MatchEndSecondAckMember>("array_member").at(0)->sync_data);

    const Rows history = listed(as(cat, Client::QueryMatchLog, bob.user_id, DateTime(), 30), "log_list");
    ASSERT_EQ(column(history, "result"), Numbers{1});
    EXPECT_EQ(history[0].getInteger("elapsed_sec"), 90);
    EXPECT_EQ(JsonObject(history[0].getString("member_0")).getInteger("user_id"), ann.user_id);
    const DateTime known = Util::DateTimeFromUnixTimestamp(history[0].getLong("event_time"));
    EXPECT_EQ(listed(ask(Client::QueryMatchLog, bob.user_id, known, 30), "log_list").size(), 0);
    EXPECT_EQ(column(listed(ask(Client::QueryMatchLogByMatchID, ann.user_id, match_id), "log_result"), "result"),
              Numbers{0});
    EXPECT_FALSE(ask(Client::QueryMatchLogByMatchID, cat.user_id, match_id).get("query_result").get<bool>());
    EXPECT_EQ(replayOf(ann)->members.at(1)->event_list.at(0)->param_i, 8);

    EXPECT_EQ(lastBanner(bob).getInteger("status"), 4);
    as(bob, Client::Guild_Replay_Share, 0, DateTime(), "Look", bob.user_id, match_id);
    EXPECT_EQ(lastBanner(ann).getJsonObject("replay").getString("match_id"), std::to_string(match_id));
    EXPECT_EQ(heard(ann, "/guild/banner").back().getString("msg"), "Look");
}

TEST_F(Matches, AMatchPlayedAloneIsReplayedFromItsRecords) {
    begin(as(ann, Client::RequestMatch, MatchType::training, makeShared<MsgPackMessage>(), 33), {&first});
    const auto commands = makeShared<SyncFrameMember>(0);
    commands->frame_list = {
        makeShared<SyncFrame>(SyncFrame{10, {PlayEvent::createReq(SyncConst::Event_AddDeckItem, {502})}})};
    for (const int frame : {10, 20}) {  // the frame between two records is in both
        auto record = TcpMessageFactory::Pop<SyncReq_SinglePlay>();
        record->setup(frame, {commands});
        first.link.sendMsg(record);
    }
    end({&first}, 20, 0);
    const auto player = replayOf(ann)->members.at(0);
    ASSERT_EQ(player->event_list.size(), 1);
    EXPECT_EQ(player->event_list[0]->frame, 10);
    EXPECT_EQ(player->summery->unit_unlock.at(0).card->ref_id, first.members[0]->array_deck.at(5)->ref_id);
    EXPECT_EQ(result(cat, Client::QueryMatchLogReplay, bob.user_id, match_id, 0), INVALID_MATCH_ID);
}

TEST_F(Matches, RankedReplaysAreFoundByHeroAndResult) {
    MsgPackMessage room;
    servers.run([&] {
        room.put("match_id", servers.battle().openRoom(MatchType::ranked, 0));
        for (const Session& who : {ann, bob}) servers.battle().room(room.getLong("match_id"))->admit(who.user_id);
    });
    begin(room, {&first, &second});
    end({&first, &second}, 50, 1);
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

TEST_F(Matches, AnInvitationEndsForBothWhoeverEndsIt) {
    const auto sent = invite(ann, bob).get("friendship_match").record<UserFriendshipMatch>();
    EXPECT_EQ(sent->opponent_id, bob.user_id);
    EXPECT_EQ(invitationStatus(bob), 2);
    EXPECT_EQ(invite(cat, bob).error_code(), INVALID_CONDITION);
    EXPECT_EQ(result(cat, Client::Friend_DenyFriendshipMatch, sent->match_id, 1), INVALID_ROOM_ID);
    EXPECT_EQ(result(bob, Client::Friend_CancelFriendshipMatch, 1, sent->match_id), INVALID_ROOM_ID);
    EXPECT_EQ(result(bob, Client::Friend_DenyFriendshipMatch, sent->match_id, 1), ok);
    EXPECT_EQ(invitationStatus(ann), 0);

    EXPECT_EQ(result(ann, Client::Friend_CancelFriendshipMatch, 1, invite(ann, bob).getLong("match_id")), ok);
    EXPECT_EQ(invitationStatus(bob), 0);
    invite(cat, bob);
    as(cat, Client::Withdraw);
    EXPECT_EQ(invitationStatus(bob), 0);
}

TEST_F(Matches, RoomsAreOfTheirOwnKindsAndEndTheirBanners) {
    EXPECT_EQ(result(ann, Client::PrivateMatch_CreateRoom, MatchType::ranked, 0, 33), INVALID_PARAM);
    EXPECT_EQ(openGuildRoom(ann).error_code(), INVALID_CONDITION);
    foundGuildWithBob();
    openGuildRoom(ann);
    EXPECT_EQ(result(bob, Client::GuildshipMatch_CancelRoom, 0, DateTime()), INVALID_ROOM_ID);
    EXPECT_EQ(result(ann, Client::GuildshipMatch_CancelRoom, 0, DateTime()), ok);
    EXPECT_EQ(lastBanner(bob).getInteger("status"), 2);

    set(ann, "/user/league", "total_season_max_point", 5000);
    ask([](AnswerCallback c) { Client::GuildCoopPvEMatch_CreateRoom(0, DateTime(), "", 16, 1, 1000, 33, c); });
    EXPECT_EQ(lastBanner(bob).getInteger("match_type"), MatchType::guild_coop_pve);
    EXPECT_EQ(result(bob, Client::GuildCoopPvEMatch_JoinRoom, std::to_string(ann.user_id), 1, 33), NOT_YET);

    const auto waiting = as(ann, Client::RequestCreateRoom, MatchType::team_3v3, 33);
    EXPECT_EQ(lastBanner(bob).getString("id"), std::to_string(waiting.getLong("match_id")));
}

}  // namespace
}  // namespace tarnhold
