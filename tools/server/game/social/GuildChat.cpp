// The talk of a guild, its banners, and what a player is told of it in private.
#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "core/text/Text.h"
#include "net/api/ProtocolDate.h"
#include "refdata/lobby/RefSkin.h"
#include "refdata/store/RefConfig.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace BannerStatus = GameConst::Guild::Banner::Status;

SyncRow& append(SyncRows& rows, const std::string& path, std::int64_t time, const JsonObject& data) {
    const auto slot = static_cast<int>(rows.table(path).size()) + 1;
    return rows.add(path, slot,
                    rowOf({{"slot_id", slot},
                           {"event_time", time},
                           {"protocol_date", ProtocolDate::GetLastDate()},
                           {"data", data.encode()}}));
}

// Also when there are none: the client reads the tables without asking for them.
template <class Test>
void tellRows(GameCall& call, SyncRows& rows, const std::string& path, Test test) {
    std::vector<JsonObject> told;
    for (const auto& [slot, row] : rows.table(path))
        if (test(row)) told.push_back(row.cells(call.now()));
    SyncRows::putTable(call.changes, path, told);
}

void say(GameCall& call, const JsonObject& message) {
    Guild& guild = ownGuild(call, GameConst::Guild::MemberAuthority::auth_chat);
    addChat(call, guild, "chat", message);
    tellChat(call, guild);
}

void sayText(GameCall& call) {
    const std::string text = call.request.text("data");
    const int longest = call.server.setting<RefGuildConfig>(Const::GuildConfig_Common_Max_Chat_String);
    if (text.empty() || std::cmp_greater(utf16Length(text), longest)) throw Refusal(INVALID_PARAM);
    say(call, rowOf({{"type", "normal"}, {"msg", text}}));
}

void tellOlderChat(GameCall& call) {
    Guild& guild = ownGuild(call);
    for (const auto& [path, field] : {std::pair{"/guild/chat", "chat_time"}, {"/guild/banner", "banner_time"}}) {
        const std::int64_t oldest = call.request.number(field);
        tellRows(call, guild.rows, path, [&](const SyncRow& row) { return row.number("event_time") < oldest; });
    }
}

// The client shows all that it holds after each poll, and holds them until another table comes.
void pollNotifications(GameCall& call) {
    tellRows(call, call.player.notes, "/user/notify", [](const SyncRow&) { return true; });
    call.player.notes.table("/user/notify").clear();
}

}  // namespace

JsonObject userInfoOf(Player& player, Guild& guild) {
    const SyncRow* member = guild.member(player.user_id);
    return rowOf({{"user_id", player.user_id},
                  {"user_name_font", player.game().number("name_font")},
                  {"user_name", player.game().text("name")},
                  {"user_icon", player.game().number("player_icon")},
                  {"user_grade", member ? member->integer("grade") : GameConst::Guild::UserGrade::normal},
                  {"user_league", player.league()},
                  {"user_cp", player.points()}});
}

void addChat(Dealing& dealing, Guild& guild, const char* type, JsonObject message) {
    message.put("common_user_info", userInfoOf(dealing.player, guild));
    append(guild.rows, "/guild/chat", guild.eventTime(dealing.now()), rowOf({{"type", type}, {"data_lv1", message}}));
}

int addBanner(Dealing& dealing, Guild& guild, const Banner& banner, const JsonObject& details) {
    const JsonObject message =
        rowOf({{"common_user_info", userInfoOf(dealing.player, guild)}, {"msg", banner.text}, {"data_lv2", details}});
    const std::int64_t time = guild.eventTime(dealing.now());
    SyncRow& row = append(guild.rows, "/guild/banner", time, rowOf({{"data_lv1", message}}));
    row.set("event_tick", time);
    row.set("banner_id", banner.id != 0 ? banner.id : ++guild.banners);
    row.set("banner_type", banner.type);
    row.set("banner_status", banner.deleted   ? BannerStatus::deleted
                             : banner.id != 0 ? BannerStatus::updated
                                              : BannerStatus::registered);
    row.set("owner_user_id", dealing.player.user_id);
    return row.integer("banner_id");
}

// A client without a place in the chat yet gets its newest lines, and asks for the older ones when it wants them. Its
// place is that of its last chat row, so it may hear a banner again; it reads each one once.
void tellChat(GameCall& call, Guild& guild) {
    constexpr std::int64_t newest_lines = 40;
    const std::int64_t time = call.request.number("req_time"), asked = call.request.number("slot_id"),
                       slot = asked != 0 ? asked : std::ssize(guild.rows.table("/guild/chat")) - newest_lines;
    tellRows(call, guild.rows, "/guild/chat", [&](const SyncRow& row) { return row.number("slot_id") > slot; });
    tellRows(call, guild.rows, "/guild/banner", [&](const SyncRow& row) { return row.number("event_time") > time; });
    tellGuildRows(call, guild, {"/guild/cardsupport/request"});
}

void notifyOfGuild(Dealing& dealing, const JsonObject& event) {
    append(dealing.player.notes, "/user/notify", dealing.now(), rowOf({{"type", "guild"}, {"data_lv1", event}}));
}

void addGuildChat(GameServer& server) {
    server.on("Guild_Chat_Recv", [](GameCall& call) { tellChat(call, polledGuild(call)); });
    server.on("Guild_Chat_PrevRecv", tellOlderChat);
    server.on("Guild_Chat_Send", sayText);
    server.on("Guild_Chat_Send_Emoticon", [](GameCall& call) {
        const int emoticon = call.server.row<RefEmoticon>(call.request.integer("emoticon_id")).GetKey();
        say(call, rowOf({{"type", "emoticon"}, {"emoticon_id", emoticon}}));
    });
    server.on_refresh[GameConst::TimeBasedContentType::private_notify] = pollNotifications;
}

}  // namespace tarnhold::server
