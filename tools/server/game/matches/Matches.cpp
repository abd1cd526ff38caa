// The ways into matches; the battle server runs them.
#include <random>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "net/wire/ApiRecords.h"
#include "refdata/battle/RefMatchMap.h"
#include "server/battle/BattleServer.h"
#include "server/game/matches/MatchLogs.h"
#include "server/game/matches/ModeSetup.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace MatchType = GameConst::MatchType;
namespace EndReason = GameConst::MatchEndReason;
namespace Guildship = GameConst::Guild::GuildshipStatus;
using GameConst::Guild::MemberAuthority::auth_guildship;

// Opens, joins and cancels the rooms in which matches begin, and tells players where to find them
// on the battle server. Rooms that wait for others are kept in one map by match id, which the
// handlers registered by addMatches share. An entry is made by openRoom and taken out by
// onRoomClosed, which runs when the battle server closes the room; cancelling a room leads there
// too. Guild rooms show their state in a banner, friendly matches in a row of both players. The
// map is saved and loaded with the server's state.
constexpr const char* broken_off = "/match/broken";  // a note: the match of which the player has yet to be told

// A room that a player has opened for others, until the battle server closes it.
struct OpenRoom {
    int owner;  // alone may cancel it
    int match_type;
    int map_id;
    // It stays empty in a friendly match, so joinRoom cannot find such a room; the friend gets its
    // address in the invitation.
    std::string code = {};  // by which others enter it
    int guest = 0;          // the only player who may enter; 0: anybody
    // of a guild's room
    int guild_id = 0;
    // Its id is that of the last banner shown and changes with each new status.
    Banner banner = {};
    // The fields are kept from one status to the next, so a later banner still carries what
    // earlier steps have put in.
    JsonObject details = {};
};
using OpenRooms = std::map<std::int64_t, OpenRoom>;  // by match id

// The message is a parameter because tellMatchLeft writes the same fields into a nested message
// instead of the answer itself.
void putPlace(MsgPackMessage& answer, const GameServer& server, std::int64_t match_id) {
    answer.put("server_id", battle_server_id);
    answer.put("server_addr", battle_address);
    answer.put("server_port", server.battle->publicPort());
    answer.put("match_id", match_id);
}

void tellServer(GameCall& call, std::int64_t match_id) {
    putPlace(call.answer, call.server, match_id);
}

void admit(GameCall& call, std::int64_t match_id) {
    // The room is not tested for null, so the id must be that of a room which the battle server
    // still has.
    if (!call.server.battle->room(match_id)->admit(call.player.user_id)) throw Refusal(ROOM_ENTER_FAIL);
}

// A player who plays alone has the match at once; the others are matched once they are connected.
void requestMatch(GameCall& call) {
    const int match_type = call.request.integer("match_type");
    MsgPackMessage parameters = *call.request.get("dynm_params").record<MsgPackMessage>();
    // The mode's own step works on this copy of the parameters and may change them. It comes
    // before a room is opened, so a refusal there leaves none behind.
    if (const auto mode = call.server.on_match_request.find(match_type); mode != call.server.on_match_request.end())
        mode->second(call, parameters);
    // It stays 0 for a match of several players: the answer then holds the server's address but no
    // room yet.
    std::int64_t match_id = 0;
    if (BattleRoom::playersIn(match_type) == 1) {
        // This has to follow the mode's step above, as it is built from the parameters which that
        // step may have changed.
        parameters.put("custom_param", modeSetupOf(call, match_type, parameters));
        match_id = call.server.battle->openRoom(match_type, 0);
        // The room gets its parameters before the player is let in.
        call.server.battle->room(match_id)->parameters = parameters;
        admit(call, match_id);
    }
    tellServer(call, match_id);
    call.answer.put("estimate_time", 10);
}

// ---- rooms

// Those that the test takes and whose match has not begun; false when there is none.
template <class Test>
bool cancelRooms(GameServer& server, const OpenRooms& rooms, int end_reason, Test test) {
    std::vector<BattleRoom*> cancelled;  // each one leaves `rooms` as it closes
    // Each entry must have its room on the battle server, as the pointer is used untested. The
    // closing hook and loadRooms keep it so. A match that has begun is passed over before the test
    // is asked.
    for (const auto& [match_id, open] : rooms)
        if (BattleRoom* room = server.battle->room(match_id); !room->begun() && test(match_id, open))
            cancelled.push_back(room);
    // Cancelling leads to onRoomClosed, which takes the entry out of this same map. Within the
    // loop above, that would remove the entry on which the iteration stands.
    for (BattleRoom* room : cancelled) room->cancel(end_reason);
    return !cancelled.empty();
}

// With only at 0, all the waiting rooms of the player are cancelled, otherwise just the one with
// that match id. A guest cannot cancel this way and uses denyInvitation.
bool cancelRoomsOf(Dealing& dealing, const OpenRooms& rooms, std::int64_t only = 0) {
    return cancelRooms(dealing.server, rooms, EndReason::user_cancel, [&](std::int64_t match_id, const OpenRoom& open) {
        return open.owner == dealing.player.user_id && (only == 0 || match_id == only);
    });
}

// Co-op in a guild has the conditions of all co-op, and its choice of a deck.
void chooseCoopDeck(GameCall& call, int match_type) {
    if (match_type != MatchType::guild_coop_pve) return;
    // The co-op step needs parameters to work on, but these end with this call; a room does not
    // get them.
    MsgPackMessage parameters;
    parameters.put("deck_id", call.request.integer("deck_id"));
    call.server.on_match_request.at(MatchType::co_op_pve)(call, parameters);
}

// A player waits in one room at a time.
OpenRoom& openRoom(GameCall& call, OpenRooms& rooms, int match_type) {
    const int map_id = call.request.integer("map_id");
    // Map 0 is passed on to the battle server without a lookup.
    if (map_id != 0) call.server.row<RefMatchMap>(map_id);
    chooseCoopDeck(call, match_type);
    // This follows the checks above, so a request refused there leaves the old room open. It also
    // has to precede the new entry, which would otherwise be cancelled along with the old ones.
    cancelRoomsOf(call, rooms);
    const std::int64_t match_id = call.server.battle->openRoom(match_type, map_id);
    admit(call, match_id);
    // The match_id put into the answer here is read back by inviteFriend and noteInvitation.
    tellServer(call, match_id);
    // The caller fills in code, guest and guild through this reference. It stays valid while other
    // rooms come and go, since a std::map does not move its entries.
    return rooms[match_id] = {call.player.user_id, match_type, map_id};
}

// The two types may be the same, as for the waiting room, and then just that one is accepted.
int askedType(GameCall& call, int normal, int casual) {
    const int match_type = call.request.integer("match_type");
    if (match_type != normal && match_type != casual) throw Refusal(INVALID_PARAM);
    return match_type;
}

// The newest room with the request's code; one of a guild only while both are its members.
OpenRoom& joinRoom(GameCall& call, OpenRooms& rooms, Guild* guild) {
    const std::string code = call.request.text("match_code");
    // The map is sorted by match id, so going backwards meets the highest id first.
    const auto found = std::find_if(rooms.rbegin(), rooms.rend(), [&](const auto& entry) {
        const OpenRoom& open = entry.second;
        // An empty code finds nothing, which keeps rooms without a code out of reach. A guild's
        // room is found only through its guild, and a private one only outside of guilds, so a
        // private code that equals some owner's id does not lead to the wrong room.
        return !code.empty() && open.code == code &&
               (guild ? open.guild_id == guild->id() && guild->member(open.owner) : open.guild_id == 0);
    });
    if (found == rooms.rend()) throw Refusal(INVALID_MATCH_CODE);
    OpenRoom& open = found->second;
    // The owner is already in the room, and a room kept for one guest turns others away. Both are
    // settled before a deck is chosen or anyone is admitted.
    if (open.owner == call.player.user_id || (open.guest != 0 && open.guest != call.player.user_id))
        throw Refusal(ROOM_ENTER_FAIL);
    chooseCoopDeck(call, open.match_type);
    admit(call, found->first);
    tellServer(call, found->first);
    call.answer.put("match_type", open.match_type);
    call.answer.put("map_id", open.map_id);
    return open;
}

void openPrivateRoom(GameCall& call, OpenRooms& rooms) {
    std::string code;
    // The code has six digits, from 100000 to 999999: a draw of 1234567 leaves 334567 and gives
    // 434567. It is drawn again while an open room has the same one.
    do code = std::to_string(100'000 + std::random_device()() % 900'000);
    while (std::ranges::any_of(rooms, [&](const auto& entry) { return entry.second.code == code; }));
    // The type is checked as an argument, before openRoom runs, so a wrong type neither opens a
    // room nor cancels the old one.
    openRoom(call, rooms, askedType(call, MatchType::private_normal, MatchType::private_casual)).code = code;
    call.answer.put("match_code", code);
}

// ---- the rooms of a guild: a banner in its chat shows how each one stands

void showStatus(GameServer& server, OpenRoom& open, int status) {
    Guild* guild = findGuild(server, open.guild_id);
    // A closing room comes here whether it is a guild's or not. Without a guild, or once the owner
    // has left it, there is no chat to show a banner in.
    if (!guild || !guild->member(open.owner)) return;
    // The banner is put up in the owner's name, even when it is a guest's joining that changed the
    // status.
    Dealing dealing{server, *server.player(open.owner)};
    open.details.put("status", Cell(status).value);
    // The id that comes back is kept, so the next change hands addBanner the banner shown last.
    open.banner.id = addBanner(dealing, *guild, open.banner, open.details);
}

// Its code is its owner's id.
void openGuildRoom(GameCall& call, OpenRooms& rooms, int match_type) {
    Guild& guild = ownGuild(call, auth_guildship);
    const int guest = call.request.integer("target_user_id");
    // The guest is checked before openRoom, which would already have cancelled the owner's former
    // room.
    if (guest != 0 && !guild.member(guest)) throw Refusal(INVALID_PARAM);
    OpenRoom& open = openRoom(call, rooms, match_type);
    // An owner waits in one room at a time, so the id is enough to tell the guild's waiting rooms
    // apart.
    open.code = std::to_string(open.owner);
    open.guest = guest;
    open.guild_id = guild.id();
    open.banner = {.type = GameConst::Guild::Banner::Type::guildship, .text = call.request.text("data")};
    const int hero = call.request.integer("hero_id");
    // Either row may be missing for this hero; the banner then shows 0.
    const SyncRow *edge = call.player.rows.find("/user/honor/hero/edge", hero),
                  *skin = call.player.rows.find("/user/skin/skin_slot", hero);
    open.details = rowOf({{"user_hero", hero},
                          {"user_hero_edge", edge ? edge->integer("level") : 0},
                          {"user_hero_skin", skin ? skin->integer("skin_id") : 0},
                          {"match_type", match_type},
                          {"map_id", open.map_id}});
    // The guild, the banner and the details must be set by now, since showStatus reads all three
    // from the room.
    showStatus(call.server, open, Guildship::create);
    call.answer.put("match_code", open.code);
}

void joinGuildRoom(GameCall& call, OpenRooms& rooms) {
    // A refusal in joinRoom ends the request here, so the banner does not change for a player who
    // could not enter.
    OpenRoom& open = joinRoom(call, rooms, &ownGuild(call, auth_guildship));
    // What is noted of the guest stays in the details, and the banner for the end of the match
    // shows it too.
    open.details.put("join_user_name", call.player.game().text("name"));
    open.details.put("join_user_icon", Cell(call.player.game().number("player_icon")).value);
    open.details.put("join_user_hero", Cell(call.player.game().number("hero")).value);
    showStatus(call.server, open, Guildship::start);
}

// Where a team gathers; the battle server does the rest.
void openWaitingRoom(GameCall& call) {
    Guild& guild = ownGuild(call, auth_guildship);
    const int match_type = askedType(call, MatchType::team_3v3, MatchType::team_3v3);
    // This room is not entered in the map of open rooms, so the cancelling and saving in this code
    // do not reach it.
    const std::int64_t room_id = call.server.battle->openWaitingRoom();
    JsonObject details = rowOf({{"id", std::to_string(room_id)},
                                {"match_type", match_type},
                                {"server_addr", battle_address},
                                {"server_port", call.server.battle->publicPort()},
                                {"client_code_version", call.request.number("client_code_version")},
                                {"refdata_revision", call.request.number("refdata_revision")},
                                {"status", 1}});
    details.put("members", JsonArray());
    addBanner(call, guild, {GameConst::Guild::Banner::Type::waiting_room}, details);
    // The id of the waiting room goes out under match_id here.
    tellServer(call, room_id);
}

// ---- friendly matches

SyncRow& invitationOf(Player& player) {
    // A player has one such row for invitations sent and received alike, so there is one friendly
    // match at a time to keep track of.
    return player.rows.row("/user/friendshipmatch");
}

// Writes the row of player, in which opponent is the other side; inviteFriend calls it twice with
// the two exchanged. The room must have been opened before, because the match id is taken from the
// answer.
UserFriendshipMatch noteInvitation(GameCall& call, Player& player, Player& opponent, int status, int opponent_hero) {
    const UserFriendshipMatch match{.user_id = player.user_id,
                                    .status = status,
                                    .opponent_id = opponent.user_id,
                                    .opponent_name = opponent.game().text("name"),
                                    .match_id = call.answer.getLong("match_id"),
                                    .region = battle_region,
                                    .server_id = battle_server_id,
                                    .server_ip = battle_address,
                                    .server_port = call.server.battle->publicPort(),
                                    .request_msg = call.request.text("request_msg"),
                                    .opponent_hero = opponent_hero,
                                    .map_id = call.request.integer("map_id")};
    player.rows.add("/user/friendshipmatch", 0,
                    rowOf({{"user_id", match.user_id},
                           {"status", match.status},
                           {"opponent_id", match.opponent_id},
                           {"opponent_name", match.opponent_name},
                           {"match_id", match.match_id},
                           {"region", match.region},
                           {"server_id", match.server_id},
                           {"server_ip", match.server_ip},
                           {"server_port", match.server_port},
                           {"request_msg", match.request_msg},
                           {"opponent_hero", match.opponent_hero},
                           {"map_id", match.map_id}}));
    return match;
}

// The friend finds the invitation in their next answer.
void inviteFriend(GameCall& call, OpenRooms& rooms) {
    Player* invited = call.server.player(call.request.integer("friend_user_id"));
    if (!invited || invited == &call.player) throw Refusal(INVALID_PARAM);
    const SyncRow& held = invitationOf(*invited);
    // An invitation from somebody else blocks a new one until its room closes. The same player may
    // invite again, and openRoom then cancels their earlier room.
    if (held.integer("status") != Const::FriendshipMatchStatus_None &&
        held.integer("opponent_id") != call.player.user_id)
        throw Refusal(INVALID_CONDITION);
    // Cancelling the caller's earlier room sets the status of its invitations back to none. The
    // new rows are therefore written after this line, or they would be reset with the old ones.
    openRoom(call, rooms, MatchType::friendship).guest = invited->user_id;
    call.server.battle->room(call.answer.getLong("match_id"))->admit(invited->user_id);
    // The hero is the opponent's in both rows: the friend sees the one selected in the request,
    // the caller the one the friend has now.
    noteInvitation(call, *invited, call.player, Const::FriendshipMatchStatus_WaitConfirm,
                   call.request.integer("select_hero"));
    call.answer.put("friendship_match",
                    Value::of(noteInvitation(call, call.player, *invited, Const::FriendshipMatchStatus_Request,
                                             invited->game().integer("hero"))));
}

void denyInvitation(GameCall& call, OpenRooms& rooms) {
    // Both the id and the guest must fit, so a player can deny only a room that was kept for them.
    const auto is_invited = [&](std::int64_t match_id, const OpenRoom& open) {
        return match_id == call.request.number("match_id") && open.guest == call.player.user_id;
    };
    // A match that has begun is not cancelled, and the request is then refused like one for an
    // unknown room.
    if (!cancelRooms(call.server, rooms, EndReason::user_deny_friendship_match, is_invited))
        throw Refusal(INVALID_ROOM_ID);
}

// ---- the end

// Who was away when the servers broke off the match is told so once.
void noteBrokenOff(GameServer& server, const MatchRecord& match) {
    // A match without a start never began, and one with results has come to its proper end;
    // neither was broken off.
    if (!match.start || match.results || match.match_type == MatchType::tutorial) return;
    for (const MatchRecord::Member& member : match.members)
        if (Player* player = server.player(member.client_id); player && !member.online)
            player->notes.add(broken_off, 0, rowOf({{"match_id", match.match_id}}));
}

// Players whose program was ended in a match find their way back into it, or to its result. A lesson begins anew.
void tellMatchLeft(GameCall& call) {
    // Clearing the notes once they are read makes this a single notice. Several broken matches
    // still give one flag.
    auto& broken = call.player.notes.table(broken_off);
    if (!broken.empty()) call.answer.put("match_broken_off", 1);
    broken.clear();
    // The battle server's own rooms are searched, since a match from Match_Request has no entry
    // among the open rooms.
    for (const auto& [match_id, room] : call.server.battle->rooms()) {
        if (!room.awaits(call.player.user_id) || room.matchType() == MatchType::tutorial) continue;
        const auto left = makeShared<MsgPackMessage>();
        putPlace(*left, call.server, match_id);
        left->put("match_type", room.matchType());
        call.answer.put("match_left", left);
    }
}

// Played, cancelled or deserted: nothing leads into it any more.
void onRoomClosed(GameServer& server, OpenRooms& rooms, std::int64_t match_id) {
    // The entry leaves the map but lives on in closed, so open can be used to the end. A match
    // that was not opened for others has no entry and stops at the next line.
    auto closed = rooms.extract(match_id);
    if (!closed) return;
    OpenRoom& open = closed.mapped();
    // The guest may be 0 and either player may be unknown. The match id is compared because the
    // row may already hold a newer invitation, which must keep its status.
    for (Player* player : {server.player(open.owner), server.player(open.guest)})
        if (player && invitationOf(*player).number("match_id") == match_id)
            invitationOf(*player).set("status", Const::FriendshipMatchStatus_None);
    // Being among the finished matches is what tells a played match from a cancelled one, so it
    // must be stored there before this runs.
    const FinishedMatch* played = findFinished(server, match_id);
    if (played) open.details.put("replay", sharedLogOf(*played, open.owner));
    showStatus(server, open, played ? Guildship::close : Guildship::cancel);
}

// ---- across restarts

void saveRooms(const OpenRooms& rooms, JsonObject& state) {
    // The keys have to agree with those in loadRooms; a new field of OpenRoom that should outlast
    // a restart belongs in both.
    JsonArray saved;
    for (const auto& [match_id, open] : rooms)
        saved.add(rowOf({{"match_id", match_id},
                         {"owner", open.owner},
                         {"match_type", open.match_type},
                         {"map_id", open.map_id},
                         {"code", open.code},
                         {"guest", open.guest},
                         {"guild_id", open.guild_id},
                         {"banner_type", open.banner.type},
                         {"banner_id", open.banner.id},
                         {"banner_text", open.banner.text},
                         {"details", open.details}}));
    state.put("open_rooms", saved);
}

// Nobody waits any more in those whose match had not begun.
void loadRooms(GameServer& server, OpenRooms& rooms, const JsonObject& state) {
    const JsonArray saved = state.getJsonArray("open_rooms");
    for (int i = 0; i < saved.size(); ++i) {
        const JsonObject row = saved.getJsonObject(i);
        const std::int64_t match_id = row.getLong("match_id");
        rooms[match_id] = {.owner = row.getInteger("owner"),
                           .match_type = row.getInteger("match_type"),
                           .map_id = row.getInteger("map_id"),
                           .code = row.getString("code"),
                           .guest = row.getInteger("guest"),
                           .guild_id = row.getInteger("guild_id"),
                           .banner = {.type = row.getInteger("banner_type"),
                                      .id = row.getInteger("banner_id"),
                                      .text = row.getString("banner_text")},
                           .details = row.getJsonObject("details")};
        // The entry is made first, as onRoomClosed needs it to reset the invitations and to show
        // the banner as cancelled. The battle server's rooms, the players and the guilds must be
        // loaded before this.
        if (!server.battle->room(match_id)) onRoomClosed(server, rooms, match_id);
    }
}

}  // namespace

void addMatches(GameServer& server) {
    // The handlers outlive this function, so each one holds a share of the map.
    const auto rooms = std::make_shared<OpenRooms>();
    const auto on = [&](std::initializer_list<std::string_view> requests, auto handler) {
        server.on(requests, [=](GameCall& call) { handler(call, *rooms); });
    };
    server.on("Match_Request", requestMatch);

    on({"PrivateMatch_CreateRoom"}, openPrivateRoom);
    on({"PrivateMatch_JoinRoom"}, [](GameCall& call, OpenRooms& rooms) { joinRoom(call, rooms, nullptr); });
    // Guild rooms are cancelled without their number.
    on({"PrivateMatch_CancelRoom", "Guild_Guildship_CancelRoom", "Friend_CancelFriendshipMatch"},
       [](GameCall& call, OpenRooms& rooms) {
           // A match_id of 0 cancels all waiting rooms of the player. If there was none to cancel,
           // the request is refused.
           if (!cancelRoomsOf(call, rooms, call.request.number("match_id"))) throw Refusal(INVALID_ROOM_ID);
       });

    on({"Guild_Guildship_CreateRoom"}, [](GameCall& call, OpenRooms& rooms) {
        openGuildRoom(call, rooms, askedType(call, MatchType::guildship_normal, MatchType::guildship_casual));
    });
    on({"Guild_GuildCoopPvE_CreateRoom"},
       [](GameCall& call, OpenRooms& rooms) { openGuildRoom(call, rooms, MatchType::guild_coop_pve); });
    on({"Guild_Guildship_JoinRoom", "Guild_GuildCoopPvE_JoinRoom"}, joinGuildRoom);
    server.on("Match_WaitingRoomCreateByGuild", openWaitingRoom);

    on({"Friend_InviteFriendshipMatch"}, inviteFriend);
    on({"Friend_DenyFriendshipMatch"}, denyInvitation);
    server.on("Friend_QueryFriendshipMatch", tellAgain({"/user/friendshipmatch"}));

    server.on_save.push_back([=](JsonObject& state) { saveRooms(*rooms, state); });
    // The server is captured by reference, which holds as long as the hook is run by that same
    // server.
    server.on_load.push_back([=, &server](const JsonObject& state) { loadRooms(server, *rooms, state); });
    server.on_login.push_back(tellMatchLeft);
    // This runs for matches of all kinds; the two functions sort out for themselves which ones
    // concern them.
    server.on_room_closed.push_back([=, &server](const MatchRecord& match) {
        onRoomClosed(server, *rooms, match.match_id);
        noteBrokenOff(server, match);
    });
    // A player who withdraws takes along the rooms they opened and those kept for them as the
    // guest. Matches that have begun go on.
    server.on_withdraw.push_back([=](Dealing& dealing) {
        const int user_id = dealing.player.user_id;
        cancelRooms(dealing.server, *rooms, EndReason::user_cancel,
                    [&](std::int64_t, const OpenRoom& open) { return open.owner == user_id || open.guest == user_id; });
    });
}

}  // namespace tarnhold::server
