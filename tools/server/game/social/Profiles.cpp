// What others see of a player: his profile, and his place in the rankings.
#include "server/game/social/Profiles.h"

#include <algorithm>
#include <optional>

#include "core/constants/GameConst.h"
#include "net/wire/ApiRecords.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Ranking = GameConst::Ranking::Type::User;

// ---- wins and losses

SyncRow& tally(SyncRows& rows, const char* path, int key, const JsonObject& start) {
    SyncRow* row = rows.find(path, key);
    return row ? *row : rows.add(path, key, start);
}

// By match type, and by hero.
void countResult(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    if (match.result != PlayedMatch::won && match.result != PlayedMatch::lost) return;
    const bool won = match.result == PlayedMatch::won;
    const int type = match.match_type;
    SyncRow& all = tally(dealing.player.notes, "/wins", type,
                         rowOf({{"match_type", type}, {"wins", 0}, {"lose", 0}, {"streak", 0}, {"max_streak", 0}}));
    all.add(won ? "wins" : "lose", 1);
    all.set("streak", won ? all.integer("streak") + 1 : 0);
    all.set("max_streak", std::max(all.integer("max_streak"), all.integer("streak")));
    if (match.own.array_deck.empty()) return;
    const int hero = match.own.array_deck.front()->ref_id;
    tally(dealing.player.rows, "/user/match/log/hero", hero * 1000 + type,
          rowOf({{"hero_id", hero}, {"match_type", type}, {"wins", 0}, {"lose", 0}}))
        .add(won ? "wins" : "lose", 1);
}

// ---- the profile

Player& askedPlayer(GameCall& call) {
    Player* player = call.server.player(call.request.integer("user_id"));
    if (!player) throw Refusal(INVALID_PARAM);
    return *player;
}

JsonObject tableAt(GameCall& call, SyncRows& rows, const char* path) {
    std::vector<JsonObject> cells;
    for (const auto& [key, row] : rows.table(path)) cells.push_back(row.cells(call.now()));
    return tableOf(cells);
}

void showProfile(GameCall& call) {
    constexpr std::pair<const char*, const char*> parts[] = {
        {"user_guild", "/user/guild"},
        {"user_game_data", "/user/game"},
        {"user_system", "/user/system"},
        {"user_league", "/user/league"},
        {"user_league_record", "/user/league/record"},
        {"user_vip", "/user/vip"},
        {"list_match_log_hero", "/user/match/log/hero"},
        {"list_hero_edge", "/user/honor/hero/edge"},
        {"list_coop_pve_record", "/user/coop/pve/record"},
        {"list_card_item", "/user/card"},
        {"list_skin_slot", "/user/skin/skin_slot"},
    };
    Player& player = askedPlayer(call);
    JsonObject profile = rowOf({{"league_id", player.league()},
                                {"cur_league_rank", player.rows.row("/user/league/rank").integer("rank")},
                                {"player_icon_possessions", player.rows.table("/user/honor/player/icon").size()},
                                {"list_match_log_wins", tableAt(call, player.notes, "/wins")}});
    for (const auto& [column, path] : parts) profile.put(column, tableAt(call, player.rows, path));
    call.answer.put("profile", tableText({profile}));
}

// ---- rankings

// By league points, or by the longest challenge with a hero. None for who isn't in that ranking.
std::optional<int> scoreOf(Player& player, int type, int hero) {
    if (type == Ranking::league) return player.points();
    if (type != Ranking::challenge) throw Refusal(INVALID_PARAM);
    const SyncRow* record = player.rows.find("/user/challengemode/record/hero", hero);
    return record ? std::optional(record->integer("all_season_best_match_time")) : std::nullopt;
}

// The best first.
std::vector<JsonObject> rankers(GameServer& server, int type, int hero) {
    std::vector<std::pair<int, Player*>> scores;
    for (auto& [id, player] : server.players())
        if (const auto score = scoreOf(player, type, hero)) scores.emplace_back(*score, &player);
    std::ranges::stable_sort(scores, std::greater(), [](const auto& entry) { return entry.first; });
    std::vector<JsonObject> rows;
    for (const auto& [score, player] : scores) {
        const SyncRow& game = player->game();
        Guild* guild = guildOf(server, *player);
        JsonObject row = rowOf({{"league_id", player->league()},
                                {"rank", rows.size() + 1},
                                {"name", game.text("name")},
                                {"point", score},
                                {"guild_name", guild ? guild->self().text("name") : ""},
                                {"cc", game.text("user_cc")}});
        for (const char* column : {"user_id", "user_grade", "castle_level", "name_font", "name_tag", "player_icon"})
            row.put(column, Cell(game.number(column)).value);
        rows.push_back(row);
    }
    return rows;
}

// Places begin at 0. A page of the challenge has the place "stop" on it, one of the league ends before it.
void showRanking(GameCall& call) {
    const int type = call.request.integer("type");
    const std::int64_t start = call.request.number("start"),
                       stop = call.request.number("stop") + (type == Ranking::challenge ? 1 : 0);
    std::vector<JsonObject> page;
    call.answer.put("rank", 0);
    for (int place = 0; const JsonObject& row : rankers(call.server, type, call.request.integer("ref_id"))) {
        if (place >= start && place < stop) page.push_back(row);
        ++place;
        if (row.getInteger("user_id") == call.player.user_id) call.answer.put("rank", place);
    }
    call.answer.put("ranking", tableText(page));
}

// The one season, as it stands.
void showSeason(GameCall& call) {
    constexpr std::size_t honored = 100;
    const SeasonSequence season = *call.request.get("season_seq").record<SeasonSequence>();
    const SyncRow& league = call.player.rows.row("/user/league");
    if (season.type != GameConst::Season::Type::League || season.year != league.integer("cur_season_year") ||
        season.seq != league.integer("cur_season_seq"))
        throw Refusal(INVALID_PARAM);
    std::vector<JsonObject> best = rankers(call.server, Ranking::league, 0);
    best.resize(std::min(best.size(), honored));
    const JsonObject name = rowOf({{"type", season.type}, {"year", season.year}, {"seq", season.seq}});
    call.answer.put("data", tableText({rowOf({{"season_seq", tableOf({name})}, {"array_ranker", tableOf(best)}})}));
}

}  // namespace

int streakOf(Player& player, int match_type) {
    const SyncRow* results = player.notes.find("/wins", match_type);
    return results ? results->integer("streak") : 0;
}

void addProfiles(GameServer& server) {
    server.on_match_end.push_back(countResult);
    server.on("Profile_View", showProfile);
    for (const auto& [request, path] : {std::pair{"Profile_inner_IconList", "/user/honor/player/icon"},
                                        {"Profile_inner_ChallengeModeRecord", "/user/challengemode/record/hero"}})
        server.on(request, [path](GameCall& call) {
            call.answer.put("data", tableAt(call, askedPlayer(call).rows, path).encode());
        });
    server.on("RankingPoint", showRanking);
    server.on("SeasonHonorRank_GetDetail", showSeason);

    // No season has ended.
    server.on("SeasonHonorRank_GetOverview", [](GameCall& call) { call.answer.put("data_array", tableText({})); });
    server.on("Profile_inner_PrevSeasonRecord", [](GameCall& call) {
        askedPlayer(call);
        call.answer.put("profile_prevSeason", makeShared<Profile_PrevSeason>());
    });
}

}  // namespace tarnhold::server
