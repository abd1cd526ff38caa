// Guilds: founding one, its settings, and finding others.
#include <algorithm>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "core/text/LowerCase.h"
#include "core/text/Text.h"
#include "core/text/WhiteSpace.h"
#include "refdata/store/RefConfig.h"
#include "server/game/Rewards.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

using namespace GameConst::Guild;

// Both bounds are included, and both are keys of RefGuildConfig, not the limits themselves.
bool isWithin(GameCall& call, std::int64_t value, int min_key, int max_key) {
    return value >= call.server.setting<RefGuildConfig>(min_key) &&
           value <= call.server.setting<RefGuildConfig>(max_key);
}

// Counts UTF-16 units rather than bytes: an accented letter such as é is 1 although it takes two
// bytes in UTF-8, and a character outside the basic plane is 2.
std::int64_t lengthOf(const std::string& text) {
    return static_cast<std::int64_t>(utf16Length(text));
}

// ---- founding

void checkName(GameCall& call, const std::string& name) {
    // Compares names exactly, so two names that differ only in case count as different here,
    // although the search in isWanted ignores case.
    const bool taken =
        std::ranges::any_of(call.server.guilds, [&](auto& entry) { return entry.second.self().text("name") == name; });
    if (taken) throw ToldRefusal("GUILD_ALARM_NAME_USED");
    if (!isPlainName(name) ||
        !isWithin(call, lengthOf(name), Const::GuildConfig_Min_Name_String, Const::GuildConfig_Max_Name_String))
        throw Refusal(INVALID_PARAM);
}

// Only checks and changes nothing. applySettings takes the values over unchecked, so this has to
// come before it.
void checkSettings(GameCall& call) {
    using namespace Const;
    const GameRequest& wanted = call.request;
    const int recruitment = wanted.integer("recruitment_type");
    const bool right =
        recruitment >= RecruitmentType::Free_Opened && recruitment <= RecruitmentType::Closed &&
        wanted.integer("icon") >= 0 && wanted.integer("background") >= 0 &&
        isWithin(call, wanted.integer("min_cp"), GuildConfig_Min_Cp_Cutline, GuildConfig_Max_Cp_Cutline) &&
        lengthOf(wanted.text("slogan")) <= call.server.setting<RefGuildConfig>(GuildConfig_Max_Slogan_String) &&
        isWithin(call, lengthOf(wanted.text("description")), GuildConfig_Min_Explanation_String,
                 GuildConfig_Max_Explanation_String);
    if (!right) throw Refusal(INVALID_PARAM);
}

// The settings are spread over three rows: the icon and background are in the guild's own row, the
// texts and country in its description, and the conditions for joining in its setting. The
// request's "min_cp" is stored as "join_min_cp".
void applySettings(const GameRequest& wanted, Guild& guild) {
    SyncRow &desc = guild.rows.row("/guild/desc"), &setting = guild.rows.row("/guild/setting");
    for (const char* part : {"icon", "background"}) guild.self().set(part, wanted.number(part));
    for (const char* part : {"cc", "slogan", "description"}) desc.set(part, wanted.text(part));
    setting.set("recruitment_type", wanted.number("recruitment_type"));
    setting.set("join_min_cp", wanted.number("min_cp"));
}

// Under the name that the player has checked last.
void found(GameCall& call) {
    const auto config = [&](int key) { return call.server.setting<RefGuildConfig>(key); };
    // The name comes from the player's row, where Guild_Create_CheckName left it, and not from
    // this request. It is empty if no check has succeeded yet.
    const std::string name = call.player.rows.row("/user/guild").text("checked_name");
    if (guildOf(call.server, call.player) || name.empty()) throw Refusal(INVALID_CONDITION);
    // Checked a second time, because another guild may have taken the name since the player
    // checked it.
    checkName(call, name);
    checkSettings(call);
    // Payment follows the checks and precedes makeGuild, so a refusal up to this point leaves no
    // guild behind.
    pay(call, config(Const::GuildConfig_Foundation_Payment_Type), config(Const::GuildConfig_Foundation_Payment_Amount));

    Guild& guild = makeGuild(call.server, name);
    applySettings(call.request, guild);
    // makeGuild creates a guild without members; the founder enters as its first, with the grade
    // of representation.
    enterGuild(call, guild, UserGrade::representation);
    tellGuildProfile(call, guild);
}

// The country once a month; the refusal says how long it takes until then.
void changeSettings(GameCall& call) {
    Guild& guild = ownGuild(call, MemberAuthority::auth_guild_config);
    checkSettings(call);
    // Must be compared before applySettings overwrites the old country. Only a real change is held
    // to the wait and starts a new one; a request that repeats the present country can change the
    // other settings at any time.
    if (call.request.text("cc") != guild.rows.row("/guild/desc").text("cc")) {
        SyncRow& setting = guild.rows.row("/guild/setting");
        // What is left of the wait: if the next change is allowed at 5000 and it is now 2000, the
        // refusal carries "3000". At 0 or below the change goes through.
        const std::int64_t wait = setting.number("next_cc_change_time") - call.now();
        if (wait > 0) throw Refusal(INVALID_CONDITION, std::to_string(wait));
        setting.set("next_cc_change_time", call.now() + Clock::month);
    }
    applySettings(call.request, guild);
    tellGuildProfile(call, guild);
}

// ---- lists

// The best first.
std::vector<Guild*> rankedGuilds(GameServer& server) {
    std::vector<Guild*> guilds;
    for (const auto& [id, guild] : server.guilds) guilds.push_back(findGuild(server, id));
    // The sort is stable, so guilds with equal points keep the order they have in the server's
    // table, and their places don't change from one call to the next without cause.
    std::ranges::stable_sort(guilds, std::greater(), [](Guild* guild) { return guild->self().integer("point"); });
    return guilds;
}

JsonObject entryOf(GameCall& call, Guild& guild, int rank) {
    JsonObject entry = guild.self().cells(call.now());
    entry.put("rank", Cell(rank).value);
    for (const char* part : {"slogan", "cc"}) entry.put(part, guild.rows.row("/guild/desc").text(part));
    return entry;
}

// All conditions must hold together: name, number of members, points, the chance to join if it is
// asked for, and country.
bool isWanted(GameCall& call, Guild& guild) {
    const GameRequest& wanted = call.request;
    const SyncRow &self = guild.self(), &setting = guild.rows.row("/guild/setting");
    const int members = self.integer("member_cur_count");
    const std::string cc = wanted.text("cc"), own = guild.rows.row("/guild/desc").text("cc");
    // A guild whose own country is one of the area codes matches whichever country is searched
    // for.
    const bool is_of_area = std::ranges::count(Const::RefCountryName_Area_Code, hash31(own)) > 0;
    // Whether this player could join right now: recruitment isn't closed, a place is free, and the
    // player's points reach the guild's minimum. It narrows the search only if "is_able_to_join"
    // is set.
    const bool can_join = setting.integer("recruitment_type") != RecruitmentType::Closed &&
                          members < self.integer("member_max_count") &&
                          call.player.points() >= setting.integer("join_min_cp");
    // An empty search text is found in every name and so filters nothing. Here "min_cp" is
    // compared with the guild's own points, whereas in the settings the same key is what a joining
    // player needs.
    return lowerCase(self.text("name")).find(lowerCase(wanted.text("search_string"))) != std::string::npos &&
           members >= wanted.integer("min_member_count") && members <= wanted.integer("max_member_count") &&
           self.integer("point") >= wanted.integer("min_cp") && (can_join || !wanted.flag("is_able_to_join")) &&
           (cc == CC::cc_any || cc == CC::cc_all || is_of_area || cc == own);
}

// Those that the test takes, by the guild and its place, which begins at 0.
template <class Test>
std::string listOf(GameCall& call, Test test) {
    std::vector<JsonObject> rows;
    // The place advances for skipped guilds too, so the rank shown is the one among all guilds: if
    // only the third guild passes the test, its entry says 3 and not 1.
    for (int place = 0; Guild * guild : rankedGuilds(call.server)) {
        if (test(*guild, place)) rows.push_back(entryOf(call, *guild, place + 1));
        ++place;
    }
    return tableText(rows);
}

}  // namespace

// Sets up the rows that a guild needs from the start, but adds no member and checks no name; both
// are left to the caller.
Guild& makeGuild(GameServer& server, const std::string& name) {
    // The id counts up from the highest one so far, so it can't meet an entry that is already in
    // use.
    Guild& guild = server.guilds[++server.highest_guild_id];
    guild.rows.add(
        "/guild", 0,
        rowOf({{"guild_id", server.highest_guild_id},
               {"level", 1},
               {"name_font", 0},
               {"name", name},
               {"member_max_count", server.setting<RefGuildConfig>(Const::GuildConfig_Max_Member_Default)}}));
    guild.rows.add("/guild/desc", 0, rowOf({{"tag", ""}, {"slogan", ""}}));
    // A time of 0 lies in the past, so the first change of country needs no wait.
    guild.rows.add("/guild/setting", 0, rowOf({{"next_cc_change_time", 0}}));
    guild.rows.add("/guild/statistics", 0,
                   rowOf({{"statistics_type", GameConst::GuildStatisticsType::cardsupport},
                          {"statistics_point", 0},
                          {"statistics_point_acc", 0},
                          {"view_sequence", 1}}));
    return guild;
}

void addGuilds(GameServer& server) {
    server.on("Guild_Create_CheckName", [](GameCall& call) {
        checkName(call, call.request.text("name"));
        // Reached only if checkName hasn't refused. This stored name is what found uses later, and
        // a later successful check replaces it.
        call.player.rows.row("/user/guild").set("checked_name", call.request.text("name"));
    });
    server.on("Guild_Create_Establish", found);
    server.on("Guild_Set_Desc_N_Setting", changeSettings);

    server.on("Guild_Search", [](GameCall& call) {
        call.answer.put("data", listOf(call, [&](Guild& guild, int) { return isWanted(call, guild); }));
    });
    server.on("Guild_Info_Ranking", [](GameCall& call) {
        // Places begin at 0 and "stop" is excluded: a start of 0 and a stop of 10 give ranks 1 to
        // 10.
        const int start = call.request.integer("start"), stop = call.request.integer("stop");
        call.answer.put("ranking", listOf(call, [&](Guild&, int place) { return place >= start && place < stop; }));
    });
    server.on({"Guild_Info_Profile", "Guild_Info_Statistics"}, [](GameCall& call) {
        const Guild* guild = findGuild(call.server, call.request.integer("guild_id"));
        if (!guild) throw Refusal(INVALID_PARAM);
        tellGuildProfile(call, *guild);
    });
    server.on("Guild_Info_Base", [](GameCall& call) {
        Guild& guild = polledGuild(call);
        // Comes before the rows are told, since the client may ask for the pack or the statistics,
        // and both can change when a day or a week begins.
        renewSupportPack(call.server, guild);
        call.player.rows.tellAgain("/user/guild");
        for (const std::string& path : call.request.texts("key")) guild.rows.tell(call.changes, path, call.now());
    });
    server.on_login.push_back([](GameCall& call) {
        if (const Guild* guild = guildOf(call.server, call.player)) tellGuildProfile(call, *guild);
    });

    addGuildMembers(server);
    addGuildChat(server);
    addGuildSupport(server);
    addGuildRaid(server);
}

}  // namespace tarnhold::server
