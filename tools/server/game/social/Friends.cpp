// Friends: asking, answering and finding them.
#include <algorithm>

#include "core/constants/GameConst.h"
#include "core/text/LowerCase.h"
#include "server/battle/BattleServer.h"
#include "server/game/matches/MatchLogs.h"
#include "server/game/social/Profiles.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// One player's side of a tie to another. Its slot is the other's id; so is its column, until it ends with a 0.
struct Tie {
    const char* path;
    const char* column;

    bool holds(Player& player, int other) const {
        const SyncRow* row = player.rows.find(path, other);
        return row && row->integer(column) != 0;
    }
    SyncRow& begin(Player& player, int other) const {
        return player.rows.add(path, other, rowOf({{"slot_id", other}, {column, other}}));
    }
    void end(Player& player, int other) const {
        if (holds(player, other)) player.rows.add(path, other, rowOf({{"slot_id", other}, {column, 0}}));
    }
};
constexpr Tie friends{"/user/friend/slot", "friend_user_id"}, sent{"/user/friend/req/src", "target_user_id"},
    received{"/user/friend/req/dst", "requested_user_id"};

constexpr std::int64_t online_time = 10 * Clock::minute;

void untie(Player& one, Player& other) {
    for (const Tie& tie : {friends, sent, received}) {
        tie.end(one, other.user_id);
        tie.end(other, one.user_id);
    }
}

// Ends the tie in the request's slot, on both sides.
Player& untieSlot(GameCall& call, const Tie& tie) {
    const int other = call.request.integer("slot_id");
    if (!tie.holds(call.player, other)) throw Refusal(INVALID_PARAM);
    untie(call.player, *call.server.player(other));
    return *call.server.player(other);
}

void ask(GameCall& call) {
    Player* asked = call.server.player(call.request.integer("user_id"));
    if (!asked || asked == &call.player) throw Refusal(INVALID_PARAM);
    for (const Tie& tie : {friends, sent, received})
        if (tie.holds(call.player, asked->user_id)) throw Refusal(ALREADY_COMPLETED);
    sent.begin(call.player, asked->user_id).set("req_time", call.now());
    received.begin(*asked, call.player.user_id).set("req_time", call.now());
}

// 1 is yes, 0 is no.
void answer(GameCall& call) {
    const int value = call.request.integer("value");
    if (value != 0 && value != 1) throw Refusal(INVALID_PARAM);
    Player& asker = untieSlot(call, received);
    if (value == 0) return;
    friends.begin(call.player, asker.user_id).set("state", 1);
    friends.begin(asker, call.player.user_id).set("state", 1);
}

// ---- other players

// The social id is only for clients that know it already.
JsonObject shardOf(const Player& player, const std::string& social_id = "") {
    return rowOf({{"facebook_id", social_id},
                  {"user_id", player.user_id},
                  {"region", battle_region},
                  {"shard_id", 1},
                  {"firebase_token", ""}});
}

JsonObject gameDataOf(GameCall& call, Player& player) {
    Guild* guild = guildOf(call.server, player);
    return rowOf({{"user_id", player.user_id},
                  {"castle_level", player.game().number("castle_level")},
                  {"point", player.points()},
                  {"name_font", player.game().number("name_font")},
                  {"name", player.game().text("name")},
                  {"guild_name", guild ? guild->self().text("name") : ""},
                  {"cc", player.game().text("user_cc")},
                  {"passed_time_from_last_activity", call.now() - lastSeen(call.server, player)},
                  {"shard_data", tableOf({shardOf(player)})}});
}

JsonObject statusOf(GameCall& call, Player& player) {
    namespace Status = GameConst::Status;
    const bool fights = isInMatch(call.server, player);
    const bool online = call.now() - player.last_seen <= online_time;
    return rowOf({{"user_id", player.user_id},
                  {"status", fights   ? Status::in_match
                             : online ? Status::online
                                      : Status::offline}});
}

template <class Test, class Describe>
void listOthers(GameCall& call, Test test, Describe describe) {
    std::vector<JsonObject> rows;
    for (auto& [id, player] : call.server.players())
        if (&player != &call.player && test(player)) rows.push_back(describe(call, player));
    call.answer.put("data", tableText(rows));
}

void tellStatus(GameCall& call) {
    namespace Query = GameConst::Status::QueryType;
    const int query = call.request.integer("data");
    Guild* guild = guildOf(call.server, call.player);
    const auto wanted = [&](const Player& other) {
        return query == Query::ingame_friend ? friends.holds(call.player, other.user_id)
                                             : query == Query::guild_member && guild && guild->member(other.user_id);
    };
    listOthers(call, wanted, statusOf);
}

}  // namespace

void addFriends(GameServer& server) {
    server.on("Friend_RegisterReq", ask);
    server.on("Friend_RegisterAck", answer);
    server.on("Friend_RegisterCancle", [](GameCall& call) { untieSlot(call, sent); });
    server.on("Friend_RegisterRemove", [](GameCall& call) { untieSlot(call, friends); });
    server.on("Friend_LoadTable", [](GameCall& call) {
        for (const std::string& path : call.request.texts("key")) call.player.rows.tellAgain(path);
    });
    server.on_withdraw.push_back([](Dealing& dealing) {
        for (auto& [id, other] : dealing.server.players()) untie(dealing.player, other);
    });

    server.on("Friend_Search", [](GameCall& call) {
        const std::string part = lowerCase(call.request.text("search_string"));
        if (part.empty()) throw Refusal(INVALID_PARAM);
        listOthers(
            call, [&](Player& other) { return lowerCase(other.game().text("name")).find(part) != part.npos; },
            gameDataOf);
    });
    server.on("Friend_Query", [](GameCall& call) {
        const auto ids = call.request.numbers("friends");
        listOthers(call, [&](const Player& other) { return std::ranges::count(ids, other.user_id); }, gameDataOf);
    });
    server.on("Friend_QueryShard", [](GameCall& call) {
        const auto ids = call.request.texts("friends");
        listOthers(
            call,
            [&](const Player& other) { return !other.social_id.empty() && std::ranges::count(ids, other.social_id); },
            [](GameCall&, const Player& other) { return shardOf(other, other.social_id); });
    });
    server.on("GetOtherUserStatus", tellStatus);
}

}  // namespace tarnhold::server
