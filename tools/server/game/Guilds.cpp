// Guilds: founding, joining, members and their talk.
#include <algorithm>
#include <memory>

#include "core/GameConst.h"
#include "core/constants/NetConst.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Grade = GameConst::Guild::UserGrade;
namespace Recruitment = GameConst::Guild::RecruitmentType;

// Both join and search test against this number, and a new guild gets it as member_max_count, so
// the client is shown the limit that is enforced here.
constexpr int most_members = 30;

// All that is known of a guild lies in rows under paths, so whole tables can be told to a client
// as they are. The member table is keyed by user id, and member() gives null for a user who isn't
// in it.
struct Guild {
    SyncRows rows;

    SyncRow& self() { return rows.row("/guild"); }
    SyncRow* member(int user_id) { return rows.find("/guild/member", user_id); }
};
using Guilds = std::map<int, Guild>;

// That of the player; he must be of this grade or above.
Guild& ownGuild(GameCall& call, Guilds& guilds, int grade = Grade::normal) {
    // A player without a guild has guild_id 0. Ids given out here begin at 1, so the lookup fails
    // for him and he is refused.
    const auto found = guilds.find(call.player.rows.row("/user/guild").integer("guild_id"));
    if (found == guilds.end()) throw Refusal(INVALID_CONDITION);
    // A smaller number is a higher grade, so a greater one than asked for is refused. The member
    // row is used without a null check: this rests on enter and leave changing the player's
    // guild_id and the member table together.
    if (found->second.member(call.player.user_id)->integer("grade") > grade) throw Refusal(INVALID_AUTH);
    return found->second;
}

// ---- members

void enter(Guild& guild, Player& player, int grade) {
    // Nothing is checked here: the callers must have made sure that the player is in no guild and
    // that there is room. The member row copies name, icon, league and points as they are at this
    // moment, and chat messages later take the writer's details from that copy.
    const SyncRow& game = player.game();
    const SyncRow& league = player.rows.row("/user/league");
    guild.rows.add("/guild/member", player.user_id,
                   rowOf({{"slot_id", player.user_id},
                          {"user_id", player.user_id},
                          {"name_font", 0},
                          {"name_tag", game.integer("name_tag")},
                          {"name", game.text("name")},
                          {"player_icon", game.integer("player_icon")},
                          {"grade", grade},
                          {"league_ref_id", league.integer("cur_league_ref_id")},
                          {"point", league.integer("cur_point")},
                          {"firebase_token", ""}}));
    // Counted anew from the table instead of adding one, so the number can't drift away from the
    // rows. A founder brings it from 0 to 1.
    guild.self().set("member_cur_count", guild.rows.table("/guild/member").size());
    player.rows.row("/user/guild").set("guild_id", guild.self().integer("guild_id"));
    player.rows.row("/user/guild").add("join_count", 1);
}

// The last one dissolves the guild; when its head leaves, the next in grade follows.
void leave(Guilds& guilds, Guild& guild, Player& player) {
    auto& members = guild.rows.table("/guild/member");
    // Has to be read before the row is erased in the next step.
    const bool head = guild.member(player.user_id)->integer("grade") == Grade::representation;
    members.erase(player.user_id);
    player.rows.row("/user/guild").set("guild_id", 0);
    if (members.empty()) {
        // This destroys the guild together with the member table, so neither reference may be used
        // afterwards, here or in a caller. The id is read out before the erasing begins.
        guilds.erase(guild.self().integer("guild_id"));
        return;
    }
    guild.self().set("member_cur_count", members.size());
    const auto grade = [](const auto& entry) { return entry.second.integer("grade"); };
    // The smallest number is the highest grade left. Among equals the first in the order of the
    // table becomes the head, so a guild with members isn't left without one.
    if (head) std::ranges::min_element(members, {}, grade)->second.set("grade", Grade::representation);
}

// All refusals come before the first change, so a request that is turned down leaves guild and
// player as they were.
void join(GameCall& call, Guilds& guilds) {
    const auto found = guilds.find(call.request.integer("guild_id"));
    if (found == guilds.end()) throw Refusal(INVALID_PARAM);
    Guild& guild = found->second;
    if (call.player.rows.row("/user/guild").integer("guild_id") != 0) throw Refusal(ALREADY_COMPLETED);
    // With 29 members one more gets in, with 30 nobody does.
    if (guild.self().integer("member_cur_count") >= most_members) throw Refusal(REACH_TO_LIMIT);
    const SyncRow& setting = guild.rows.row("/guild/setting");
    if (setting.integer("recruitment_type") != Recruitment::Free_Opened) throw Refusal(INVALID_CONDITION);
    // Having exactly the points asked for is enough.
    if (call.player.rows.row("/user/league").integer("cur_point") < setting.integer("join_min_cp"))
        throw Refusal(INVALID_CONDITION);
    enter(guild, call.player, Grade::normal);
    // The player's client needs the whole guild, and only after enter do the rows hold the new
    // member and the new count.
    guild.rows.tellAll(call.changes, call.now());
}

// Takes the member out through leave, as if he had quit himself. The one who bans stays a member,
// so the guild can't dissolve on the way and may still be told afterwards.
void ban(GameCall& call, Guilds& guilds) {
    Guild& guild = ownGuild(call, guilds, Grade::vice_representation);
    const int user_id = call.request.integer("target_user_id");
    const SyncRow* member = guild.member(user_id);
    if (!member) throw Refusal(INVALID_PARAM);
    // The target must be strictly lower in grade. This also keeps equals from banning each other
    // and anyone from banning himself.
    if (member->integer("grade") <= guild.member(call.player.user_id)->integer("grade")) throw Refusal(INVALID_AUTH);
    leave(guilds, guild, *call.server.player(user_id));
    guild.rows.tellAll(call.changes, call.now());
}

// One grade up or down. Who is raised to the head takes the place of the one who raised him.
void changeRole(GameCall& call, Guilds& guilds) {
    Guild& guild = ownGuild(call, guilds, Grade::vice_representation);
    SyncRow& self = *guild.member(call.player.user_id);
    SyncRow* member = guild.member(call.request.integer("target_user_id"));
    if (!member) throw Refusal(INVALID_PARAM);
    // From here on the target's number is greater than the caller's, so one step up can at most
    // make them equal, and a step down never does.
    if (member->integer("grade") <= self.integer("grade")) throw Refusal(INVALID_AUTH);
    // The flag means up, which is one less. Going down stops at normal: lowering a normal member
    // leaves him normal and is not refused.
    const int grade = std::min(member->integer("grade") + (call.request.flag("data") ? -1 : 1), Grade::normal);
    // Equal grades mean that the target was raised to the caller's own. Only the head may do that,
    // and he steps down to vice in the same go, so there are never two heads through this request.
    // Anybody else is refused before a grade has changed.
    if (grade == self.integer("grade")) {
        if (grade != Grade::representation) throw Refusal(INVALID_AUTH);
        self.set("grade", Grade::vice_representation);
    }
    member->set("grade", grade);
    guild.rows.tell(call.changes, "/guild/member", call.now());
}

// ---- the guild itself

void checkName(GameCall& call, Guilds& guilds) {
    const std::string name = call.request.text("name");
    const bool taken =
        std::ranges::any_of(guilds, [&](auto& entry) { return entry.second.self().text("name") == name; });
    if (name.empty() || taken) throw Refusal(INVALID_PARAM);
    // Kept with the player because the request that founds the guild takes the name from here and
    // not from its own parameters.
    call.player.rows.row("/user/guild").set("checked_name", name);
}

// Serves founding as well as later changes. It doesn't look at grades, so the caller must have
// checked them, and the guild must already have its own row for icon and background.
void describe(GameCall& call, Guild& guild) {
    guild.self().set("icon", call.request.number("icon"));
    guild.self().set("background", call.request.number("background"));
    // Description and setting are single rows, each under the fixed key 0.
    guild.rows.add("/guild/desc", 0,
                   rowOf({{"cc", call.request.text("cc")},
                          {"tag", ""},
                          {"slogan", call.request.text("slogan")},
                          {"description", call.request.text("description")}}));
    guild.rows.add("/guild/setting", 0,
                   rowOf({{"recruitment_type", call.request.number("recruitment_type")},
                          {"join_min_cp", call.request.number("min_cp")},
                          {"next_cc_change_time", 0}}));
}

// Under the name that the player has checked last.
void found(GameCall& call, Guilds& guilds) {
    const SyncRow& own = call.player.rows.row("/user/guild");
    if (own.integer("guild_id") != 0 || own.text("checked_name").empty()) throw Refusal(INVALID_CONDITION);
    // One above the highest id in the map, which is ordered by id: with guilds 2 and 5 the next is
    // 6. The first guild gets 1, which leaves 0 free to mean no guild.
    const int id = guilds.empty() ? 1 : guilds.rbegin()->first + 1;
    Guild& guild = guilds[id];
    // This row has to be there first: describe sets icon and background in it, and enter reads the
    // guild_id from it and replaces the count of 0.
    guild.rows.add("/guild", 0,
                   rowOf({{"guild_id", id},
                          {"level", 1},
                          {"name_font", 0},
                          {"name", own.text("checked_name")},
                          {"point", 0},
                          {"icon", 0},
                          {"background", 0},
                          {"member_cur_count", 0},
                          {"member_max_count", most_members}}));
    describe(call, guild);
    enter(guild, call.player, Grade::representation);
    guild.rows.tellAll(call.changes, call.now());
}

// As in a list of guilds.
JsonObject entryOf(Guild& guild, int rank) {
    const SyncRow& self = guild.self();
    const SyncRow& desc = guild.rows.row("/guild/desc");
    return rowOf({{"rank", rank},
                  {"guild_id", self.integer("guild_id")},
                  {"point", self.integer("point")},
                  {"name", self.text("name")},
                  {"icon", self.integer("icon")},
                  {"background", self.integer("background")},
                  {"member_cur_count", self.integer("member_cur_count")},
                  {"member_max_count", self.integer("member_max_count")},
                  {"slogan", desc.text("slogan")},
                  {"cc", desc.text("cc")}});
}

void search(GameCall& call, Guilds& guilds) {
    const GameRequest& wanted = call.request;
    // All conditions must hold together. An empty search string is found in every name, both
    // bounds of the member count are inclusive, and an empty cc, ANY or INT lets guilds of any cc
    // through.
    const auto fits = [&](Guild& guild) {
        const int members = guild.self().integer("member_cur_count");
        const SyncRow& setting = guild.rows.row("/guild/setting");
        const std::string cc = wanted.text("cc");
        return guild.self().text("name").find(wanted.text("search_string")) != std::string::npos &&
               members >= wanted.integer("min_member_count") && members <= wanted.integer("max_member_count") &&
               setting.integer("join_min_cp") >= wanted.integer("min_cp") &&
               (cc.empty() || cc == "ANY" || cc == "INT" || cc == guild.rows.row("/guild/desc").text("cc")) &&
               (!wanted.flag("is_able_to_join") ||
                (setting.integer("recruitment_type") == Recruitment::Free_Opened && members < most_members));
    };
    std::vector<JsonObject> rows;
    for (auto& [id, guild] : guilds)
        if (fits(guild)) rows.push_back(entryOf(guild, 0));
    // The list goes into the answer itself as the text of a table, not among the changed rows.
    // When nothing fits, it is made from no rows.
    call.answer.put("data", tableText(rows));
}

// ---- talk

void say(GameCall& call, Guilds& guilds, JsonObject message) {
    // Throws for a player without a guild, before anything is stored.
    Guild& guild = ownGuild(call, guilds);
    const SyncRow& writer = *guild.member(call.player.user_id);
    message.put("common_user_info", rowOf({{"user_id", call.player.user_id},
                                           {"user_name", writer.text("name")},
                                           {"user_icon", writer.integer("player_icon")},
                                           {"user_grade", writer.integer("grade")},
                                           {"user_league", writer.integer("league_ref_id")},
                                           {"user_cp", writer.integer("point")}}));
    // Slots count from 1 without gaps: after four messages the next gets 5. This needs the chat
    // table to keep all its rows, since after a removal the size would lead to a slot that is
    // already taken.
    const auto slot = static_cast<int>(guild.rows.table("/guild/chat").size()) + 1;
    guild.rows.add("/guild/chat", slot,
                   rowOf({{"slot_id", slot},
                          {"event_time", call.now()},
                          {"protocol_date", call.request.number("protocol_date")},
                          {"data", rowOf({{"type", "chat"}, {"data_lv1", message}}).encode()}}));
}

// What was said behind the last that the client has.
void hear(GameCall& call, Guilds& guilds) {
    std::vector<JsonObject> rows;
    // Strictly greater: a client that has slot 3 of 5 gets 4 and 5, and one that sends 0 gets
    // everything.
    for (const auto& [slot, row] : ownGuild(call, guilds).rows.table("/guild/chat"))
        if (slot > call.request.number("slot_id")) rows.push_back(row.cells(call.now()));
    SyncRows::put(call.changes, "/guild/chat", rows);
}

}  // namespace

// The handlers share one map of guilds. Each holds a copy of the shared pointer, so the map lives
// on after this function has returned, for as long as a handler does.
void addGuilds(GameServer& server) {
    const auto guilds = std::make_shared<Guilds>();
    const auto on = [&](std::initializer_list<std::string_view> requests, auto handler) {
        server.on(requests, [=](GameCall& call) { handler(call, *guilds); });
    };
    on({"Guild_Create_CheckName"}, checkName);
    on({"Guild_Create_Establish"}, found);
    on({"Guild_Set_Desc_N_Setting"}, [](GameCall& call, Guilds& guilds) {
        // The grade is checked here because describe doesn't do it.
        Guild& guild = ownGuild(call, guilds, Grade::vice_representation);
        describe(call, guild);
        guild.rows.tellAll(call.changes, call.now());
    });
    on({"Guild_Search"}, search);
    on({"Guild_Info_Ranking"}, [](GameCall& call, Guilds& guilds) {
        std::vector<JsonObject> rows;
        // The size is read before the entry is added, so the ranks run 1, 2, 3.
        for (auto& [id, guild] : guilds) rows.push_back(entryOf(guild, static_cast<int>(rows.size()) + 1));
        call.answer.put("ranking", tableText(rows));
    });
    // The client names the tables it wants by their paths, and only those of its own guild are
    // told.
    on({"Guild_Info_Base"}, [](GameCall& call, Guilds& guilds) {
        for (const std::string& path : call.request.texts("key"))
            ownGuild(call, guilds).rows.tell(call.changes, path, call.now());
    });
    on({"Guild_Info_Profile", "Guild_Info_Statistics"}, [](GameCall& call, Guilds& guilds) {
        // Looked up by the id in the request, not by the player's own guild, so it also works for
        // somebody who is in none.
        const auto guild = guilds.find(call.request.integer("guild_id"));
        if (guild == guilds.end()) throw Refusal(INVALID_PARAM);
        guild->second.rows.tellAll(call.changes, call.now());
    });

    on({"Guild_Join_Req"}, join);
    // Any grade may leave. The guild may be gone after this call, so nothing of it is told; the
    // player's own changed row goes back by itself.
    on({"Guild_Leave_Quit"},
       [](GameCall& call, Guilds& guilds) { leave(guilds, ownGuild(call, guilds), call.player); });
    on({"Guild_Leave_Ban"}, ban);
    on({"Guild_Member_UpdateRole"}, changeRole);

    on({"Guild_Chat_Recv"}, hear);
    on({"Guild_Chat_Send"}, [](GameCall& call, Guilds& guilds) {
        say(call, guilds, rowOf({{"type", "normal"}, {"msg", call.request.text("data")}}));
        // Listening comes after speaking, so the answer brings the player's own message with its
        // slot, along with whatever others have said since the last one he had.
        hear(call, guilds);
    });
    on({"Guild_Chat_Send_Emoticon"}, [](GameCall& call, Guilds& guilds) {
        say(call, guilds, rowOf({{"type", "emoticon"}, {"emoticon_id", call.request.number("emoticon_id")}}));
        hear(call, guilds);
    });
    on({"Guild_Chat_PrevRecv"}, [](GameCall&, Guilds&) {});  // the client has heard all from the first on
}

}  // namespace tarnhold::server
