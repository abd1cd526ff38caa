#include "server/game/social/Guild.h"

#include "core/constants/NetConst.h"
#include "refdata/lobby/RefGuild.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

SyncRow* Guild::rowOfUser(const std::string& path, int user_id) {
    SyncRow* row = rows.find(path, user_id);
    return row && row->integer("user_id") != 0 ? row : nullptr;
}

std::vector<SyncRow*> Guild::members() {
    std::vector<SyncRow*> found;
    for (auto& [slot, row] : rows.table("/guild/member"))
        if (row.integer("user_id") != 0) found.push_back(&row);
    return found;
}

void Guild::forget(const std::string& path, int user_id) {
    for (auto& [slot, row] : rows.table(path))
        if (row.integer("user_id") == user_id) row.set("user_id", 0);
}

Guild* findGuild(GameServer& server, int guild_id) {
    const auto found = server.guilds.find(guild_id);
    if (found == server.guilds.end()) return nullptr;
    Guild& guild = found->second;
    int points = 0;
    const auto members = guild.members();
    for (SyncRow* member : members) {
        Player& player = *server.player(member->integer("user_id"));
        member->set("name", player.game().text("name"));
        for (const char* look : {"name_font", "name_tag", "player_icon"}) member->set(look, player.game().number(look));
        member->set("league_ref_id", player.league());
        member->set("point", player.points());
        points += player.points();
    }
    guild.self().set("point", points);
    guild.self().set("member_cur_count", members.size());
    return &guild;
}

Guild* guildOf(GameServer& server, Player& player) {
    return findGuild(server, player.rows.row("/user/guild").integer("guild_id"));
}

Guild& polledGuild(Dealing& dealing) {
    Guild* guild = guildOf(dealing.server, dealing.player);
    return guild ? *guild : throw Refusal(INVALID_CONDITION);
}

Guild& ownGuild(Dealing& dealing, int authority) {
    Guild* guild = guildOf(dealing.server, dealing.player);
    if (!guild) throw ToldRefusal("GUILD_ALARM_FAIL_OUT");  // banished meanwhile
    const int grade = guild->member(dealing.player.user_id)->integer("grade");
    const auto* right =
        dealing.server.find<RefGuildMemberAuthority>(RefGuildMemberAuthority::MakeKey(grade, authority));
    if (authority != 0 && !(right && right->authority)) throw ToldRefusal("GUILD_ALARM_PERMISSION");
    return *guild;
}

void tellGuildRows(GameCall& call, const Guild& guild, std::initializer_list<const char*> paths) {
    for (const char* path : paths) guild.rows.tell(call.changes, path, call.now());
}

void tellGuildAgain(GameServer& server, Player& player, SyncData& tree) {
    const Guild* guild = guildOf(server, player);
    if (!guild) tree.map_data.remove("/guild");
    if (guild) guild->rows.tellAll(tree, server.clock.now(), {"/guild/chat", "/guild/banner"});
}

void tellGuildProfile(GameCall& call, const Guild& guild) {
    tellGuildRows(call, guild,
                  {"/guild", "/guild/desc", "/guild/setting", "/guild/member", "/guild/blacklist", "/guild/statistics",
                   "/guild/member/statistics"});
}

}  // namespace tarnhold::server
