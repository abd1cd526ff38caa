// The way into matches; the battle server runs them.
#include <random>

#include "core/GameConst.h"
#include "core/constants/NetConst.h"
#include "server/battle/BattleServer.h"
#include "server/game/Rewards.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// A room that others enter by its code.
struct OpenRoom {
    int owner;  // alone may cancel it
    std::int64_t match_id;
    int match_type;
    int map_id;
};
using OpenRooms = std::map<std::string, OpenRoom>;

// A match_id of 0 says that there is no room yet; requestMatch sends it when the match needs more
// players.
void tellServer(GameCall& call, std::int64_t match_id) {
    call.answer.put("server_id", 1);
    call.answer.put("server_addr", "127.0.0.1");
    call.answer.put("server_port", call.server.battle->port());
    call.answer.put("match_id", match_id);
}

// Callers run this before tellServer, so a player whom the room turns away is refused before he is
// told of a server.
void admit(GameCall& call, std::int64_t match_id) {
    BattleRoom* room = call.server.battle->room(match_id);
    if (!room) throw Refusal(INVALID_ROOM_ID);
    if (!room->admit(call.player.user_id)) throw Refusal(ROOM_ENTER_FAIL);
}

// Who plays alone has his match at once; the others are matched once they are connected.
void requestMatch(GameCall& call) {
    const int match_type = call.request.integer("match_type");
    const MsgPackMessage parameters = *call.request.get("dynm_params").record<MsgPackMessage>();
    // The mode's own step runs before a room is opened, so what it throws leaves no room behind.
    if (const auto mode = call.server.on_match_request.find(match_type); mode != call.server.on_match_request.end())
        mode->second(call, parameters);
    std::int64_t match_id = 0;
    if (BattleRoom::playersIn(match_type) == 1) {
        match_id = call.server.battle->openRoom(match_type, 0);
        call.server.battle->room(match_id)->parameters = parameters;
        admit(call, match_id);
    }
    tellServer(call, match_id);
    call.answer.put("estimate_time", 10);
}

void createRoom(GameCall& call, OpenRooms& rooms, int match_type) {
    std::string code;
    // Six digits, from 100000 to 999999: a draw of 1234567 gives 334567 and so the code 434567. A
    // code that is taken is drawn again, since storing under it would replace another player's
    // room.
    do code = std::to_string(100'000 + std::random_device()() % 900'000);
    while (rooms.contains(code));
    const int map_id = call.request.integer("map_id");
    const std::int64_t match_id = call.server.battle->openRoom(match_type, map_id);
    rooms[code] = {call.player.user_id, match_id, match_type, map_id};
    admit(call, match_id);
    tellServer(call, match_id);
    call.answer.put("match_code", code);
}

// The entry stays after someone has joined, so the code remains valid until the owner cancels.
// Whether there is still a place is decided by the battle room in admit().
void joinRoom(GameCall& call, const OpenRooms& rooms) {
    const auto room = rooms.find(call.request.text("match_code"));
    if (room == rooms.end()) throw Refusal(INVALID_MATCH_CODE);
    admit(call, room->second.match_id);
    tellServer(call, room->second.match_id);
    call.answer.put("match_type", room->second.match_type);
    call.answer.put("map_id", room->second.map_id);
}

// Guild rooms are cancelled without their number.
void cancelRoom(GameCall& call, OpenRooms& rooms) {
    // Without a match_id the Value is empty, and then each room of this player matches; with one,
    // just the room of that number.
    const Value match_id = call.request.get("match_id");
    // More than a test: it also ends the battle room of each entry that it selects. A room that
    // the battle server no longer has is merely dropped from the list.
    const auto cancelled = [&](const auto& entry) {
        const OpenRoom& open = entry.second;
        if (open.owner != call.player.user_id || (match_id && open.match_id != match_id.toLong())) return false;
        if (BattleRoom* room = call.server.battle->room(open.match_id))
            room->cancel(GameConst::MatchEndReason::user_cancel);
        return true;
    };
    // Nothing erased means that the number is unknown or the room belongs to another player; both
    // get the same answer.
    if (std::erase_if(rooms, cancelled) == 0) throw Refusal(INVALID_ROOM_ID);
}

// The friend finds the invitation in his next answer.
void inviteFriend(GameCall& call) {
    // Looked up before openRoom(), so an unknown friend costs no room.
    Player* invited = call.server.player(call.request.integer("friend_user_id"));
    if (!invited) throw Refusal(INVALID_PARAM);
    const int map_id = call.request.integer("map_id");
    const std::int64_t match_id = call.server.battle->openRoom(GameConst::MatchType::friendship, map_id);
    admit(call, match_id);
    // This room has no code and is not in OpenRooms, so joinRoom can't lead to it. The friend is
    // admitted in advance and gets the match_id from his row.
    call.server.battle->room(match_id)->admit(invited->user_id);
    tellServer(call, match_id);

    SyncRow& invitation = invited->rows.row("/user/friendshipmatch");
    invitation.set("status", 2);  // an invitation waits
    invitation.set("user_id", invited->user_id);
    // Seen from the friend's side: user_id is his own, and the player who invites is the opponent.
    invitation.set("opponent_id", call.player.user_id);
    invitation.set("opponent_name", call.player.game().text("name"));
    invitation.set("opponent_hero", call.request.number("select_hero"));
    invitation.set("request_msg", call.request.text("request_msg"));
    invitation.set("match_id", match_id);
    invitation.set("map_id", map_id);
    invitation.set("server_id", 1);
    invitation.set("server_ip", "127.0.0.1");
    invitation.set("server_port", call.server.battle->port());
}

}  // namespace

void addMatches(GameServer& server) {
    // The handlers copy this pointer, so the list lives on with them after this function has
    // returned. One list for all kinds of rooms keeps a code unique among them.
    const auto rooms = std::make_shared<OpenRooms>();
    server.on("Match_Request", requestMatch);
    server.on("PrivateMatch_CreateRoom",
              [=](GameCall& call) { createRoom(call, *rooms, call.request.integer("match_type")); });
    server.on("Guild_Guildship_CreateRoom",
              [=](GameCall& call) { createRoom(call, *rooms, call.request.integer("match_type")); });
    server.on("Guild_GuildCoopPvE_CreateRoom",
              [=](GameCall& call) { createRoom(call, *rooms, GameConst::MatchType::guild_coop_pve); });
    server.on({"PrivateMatch_JoinRoom", "Guild_Guildship_JoinRoom", "Guild_GuildCoopPvE_JoinRoom"},
              [=](GameCall& call) { joinRoom(call, *rooms); });
    server.on({"PrivateMatch_CancelRoom", "Guild_Guildship_CancelRoom"},
              [=](GameCall& call) { cancelRoom(call, *rooms); });
    server.on("Friend_InviteFriendshipMatch", inviteFriend);
    server.on("Friend_QueryFriendshipMatch", [](GameCall&) {});

    // Matches are not recorded.
    server.on("MatchLog_Query3", [](GameCall& call) { call.answer.put("log_list", tableText({})); });
    server.on("MatchLog_Query3_byMatchID", [](GameCall& call) { call.answer.put("query_result", false); });
}

}  // namespace tarnhold::server
