// What others see of a player: their profile, and their place in the rankings.
#include "server/game/social/Profiles.h"

#include <algorithm>
#include <optional>

#include "core/constants/GameConst.h"
#include "refdata/lobby/RefLeague.h"
#include "server/battle/BattleServer.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Ranking = GameConst::Ranking::Type::User;

// ---- wins and losses

SyncRow& tally(SyncRows& rows, const char* path, int key, const JsonObject& start) {
    // The start values are used only for the first result under this key; an existing row keeps
    // its counts.
    SyncRow* row = rows.find(path, key);
    return row ? *row : rows.add(path, key, start);
}

void countResult(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    // Any other result counts as neither a win nor a loss, and so doesn't break a streak either.
    if (match.result != PlayedMatch::won && match.result != PlayedMatch::lost) return;
    const bool won = match.result == PlayedMatch::won;
    // The first card of the deck is taken as the hero. An empty deck gives 0, which makes
    // countResults skip the tally by hero.
    const int hero = match.own.array_deck.empty() ? 0 : match.own.array_deck.front()->ref_id;
    countResults(dealing.player, match.match_type, hero, won, !won);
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

// The row names the season that the player has seen last, but its points are of the running one.
JsonObject leagueOf(GameCall& call, Player& player) {
    // A copy on purpose: the season is replaced in the answer only, and the player's own row keeps
    // the one they have seen last.
    SyncRow league = player.rows.row("/user/league");
    const SeasonSequence running = sequenceOf(call.server, runningSeason(call.server));
    league.set("cur_season_year", running.year);
    league.set("cur_season_seq", running.seq);
    return league.cells(call.now());
}

void showProfile(GameCall& call) {
    // Pairs the name of a column in the answer with the path of the player's table that fills it.
    constexpr std::pair<const char*, const char*> parts[] = {
        {"user_guild", "/user/guild"},
        {"user_game_data", "/user/game"},
        {"user_system", "/user/system"},
        {"user_league_record", "/user/league/record"},
        {"user_vip", "/user/vip"},
        {"list_match_log_hero", "/user/match/log/hero"},
        {"list_hero_edge", "/user/honor/hero/edge"},
        {"list_coop_pve_record", "/user/coop/pve/record"},
        {"list_card_item", "/user/card"},
        {"list_skin_slot", "/user/skin/skin_slot"},
    };
    Player& player = askedPlayer(call);
    // Must be set before the tables are gathered below, because "/user/system" is one of them.
    player.rows.row("/user/system").set("latest_login", lastSeen(call.server, player));
    JsonObject profile = rowOf({{"league_id", player.league()},
                                {"cur_league_rank", player.rows.row("/user/league/rank").integer("rank")},
                                {"player_icon_possessions", player.rows.table("/user/honor/player/icon").size()},
                                {"list_match_log_wins", tableAt(call, player.notes, "/wins")},
                                {"user_league", tableOf({leagueOf(call, player)})}});
    for (const auto& [column, path] : parts) profile.put(column, tableAt(call, player.rows, path));
    const std::vector<int> favorites = favoritesOf(player, runningSeason(call.server));
    // The first favorite is the hero and the others are cards numbered from 0: three favorites
    // become hero_0, card_0 and card_1. The list must have at least one entry.
    JsonObject deck = rowOf({{"hero_0", favorites.front()}});
    for (std::size_t at = 1; at < favorites.size(); ++at)
        deck.put("card_" + std::to_string(at - 1), Cell(favorites[at]).value);
    profile.put("user_season_card", tableOf({deck}));
    call.answer.put("profile", tableText({profile}));
}

// ---- rankings

// By league points, or by the season's longest challenge with its hero. Returns none for players outside that ranking.
std::optional<int> scoreOf(Player& player, int type, int hero) {
    if (type == Ranking::league) return player.points();
    if (type != Ranking::challenge) throw Refusal(INVALID_PARAM);
    const SyncRow* record = player.rows.find("/user/challengemode/record/season", 1);
    // A record made with another hero counts as 0, and so does a missing one; neither puts the
    // player into this hero's ranking.
    const int time = record && record->integer("season_hero") == hero ? record->integer("season_best_match_time") : 0;
    return time > 0 ? std::optional(time) : std::nullopt;
}

// The best first.
std::vector<std::pair<int, Player*>> scoresOf(GameServer& server, int type, int hero) {
    // The entries point at the server's own players, so the list is for immediate use and not for
    // keeping.
    std::vector<std::pair<int, Player*>> scores;
    for (auto& [id, player] : server.players())
        if (const auto score = scoreOf(player, type, hero)) scores.emplace_back(*score, &player);
    // Sorts by the score alone. Without the projection, equal scores would be ordered by the
    // addresses of the players; as it is, they keep the order of the player table.
    std::ranges::stable_sort(scores, std::greater(), [](const auto& entry) { return entry.first; });
    return scores;
}

// Builds the whole ranking, from which the callers take what they need. The hero matters only for
// the challenge and the season only for the league, where it selects the favorites shown.
std::vector<JsonObject> rankers(GameServer& server, int type, int hero, int season) {
    std::vector<JsonObject> rows;
    for (const auto& [score, player] : scoresOf(server, type, hero)) {
        const SyncRow& game = player->game();
        Guild* guild = guildOf(server, *player);
        // The rank is read off the rows already collected, so the first one gets 1. Equal scores
        // get different ranks.
        JsonObject row = rowOf({{"league_id", player->league()},
                                {"rank", rows.size() + 1},
                                {"name", game.text("name")},
                                {"point", score},
                                {"guild_name", guild ? guild->self().text("name") : ""},
                                {"cc", game.text("user_cc")}});
        for (const char* column : {"user_id", "user_grade", "castle_level", "name_font", "name_tag", "player_icon"})
            row.put(column, Cell(game.number(column)).value);
        if (type == Ranking::league) row.put("league_card", Cell(favoritesOf(*player, season)).value);
        rows.push_back(row);
    }
    return rows;
}

// Places begin at 0. A page of the challenge has the place "stop" on it, one of the league ends before it.
void showRanking(GameCall& call) {
    const int type = call.request.integer("type");
    // With a start of 0 and a stop of 10, the challenge returns 11 rows and the league 10.
    const std::int64_t start = call.request.number("start"),
                       stop = call.request.number("stop") + (type == Ranking::challenge ? 1 : 0);
    std::vector<JsonObject> page;
    // Stays 0 if the caller isn't in this ranking.
    call.answer.put("rank", 0);
    // Goes through the entire ranking and not just the page, since the caller's own rank is wanted
    // even when it lies outside the page.
    for (int place = 0; const JsonObject& row :
                        rankers(call.server, type, call.request.integer("ref_id"), runningSeason(call.server))) {
        if (place >= start && place < stop) page.push_back(row);
        ++place;
        // The place has already been advanced, so the rank told here begins at 1, while the
        // comparison with the page above uses places from 0.
        if (row.getInteger("user_id") == call.player.user_id) call.answer.put("rank", place);
    }
    call.answer.put("ranking", tableText(page));
}

}  // namespace

// Looks for the player among the recorded members of the rooms that are still running; a room that
// has ended doesn't count.
bool isInMatch(const GameServer& server, const Player& player) {
    return std::ranges::any_of(server.battle->rooms(), [&](const auto& entry) {
        return entry.second.running() &&
               std::ranges::count(entry.second.record().members, player.user_id, &MatchRecord::Member::client_id);
    });
}

// A player in a running match counts as seen at this moment, even if the stored time is older.
std::int64_t lastSeen(const GameServer& server, const Player& player) {
    return isInMatch(server, player) ? server.clock.now() : player.last_seen;
}

int streakOf(Player& player, int match_type) {
    // Only looks the row up, so asking about a match type never played gives 0 and leaves no empty
    // row behind.
    const SyncRow* results = player.notes.find("/wins", match_type);
    return results ? results->integer("streak") : 0;
}

// Takes several results at once as well as a single one. The totals by match type go into the
// player's notes, those by hero into the player's rows.
void countResults(Player& player, int type, int hero, int wins, int defeats) {
    SyncRow& all = tally(player.notes, "/wins", type,
                         rowOf({{"match_type", type}, {"wins", 0}, {"lose", 0}, {"streak", 0}, {"max_streak", 0}}));
    all.add("wins", wins);
    all.add("lose", defeats);
    // A single defeat among the results ends the streak. From a streak of 4, one win gives 5,
    // while two wins and a defeat together give 0.
    all.set("streak", defeats == 0 ? all.integer("streak") + wins : 0);
    // Has to follow the line above, so that a streak which has just grown is counted in the
    // maximum.
    all.set("max_streak", std::max(all.integer("max_streak"), all.integer("streak")));
    if (hero == 0) return;
    // Packs hero and match type into one key: hero 12 with type 3 gives 12003. The keys stay
    // distinct as long as types are between 0 and 999.
    SyncRow& with_hero = tally(player.rows, "/user/match/log/hero", hero * 1000 + type,
                               rowOf({{"hero_id", hero}, {"match_type", type}, {"wins", 0}, {"lose", 0}}));
    with_hero.add("wins", wins);
    with_hero.add("lose", defeats);
}

std::vector<JsonObject> leagueRankers(GameServer& server, int season) {
    return rankers(server, Ranking::league, 0, season);
}

void rankTopLeague(GameServer& server) {
    // The rows are ordered by key, so the last one is taken as the top league. The table must not
    // be empty.
    const int top_league = server.rows<RefLeague>().rbegin()->first;
    for (int place = 0; const auto& [score, player] : scoresOf(server, Ranking::league, 0)) {
        ++place;
        // Places are counted over all players in order of points, but only those in the top league
        // keep theirs. The others get 0, which also clears the rank of a player who has left that
        // league.
        const int rank = player->league() == top_league ? place : 0;
        SyncRow& row = player->rows.row("/user/league/rank");
        // Writes only when the rank has changed, so the rows of players who kept their place are
        // left untouched.
        if (row.integer("rank") != rank) row.set("rank", rank);
    }
}

void addProfiles(GameServer& server) {
    server.on_match_end.push_back(countResult);
    server.on("Profile_View", showProfile);
    // Both requests return one table of the asked player and differ only in its path. The handler
    // captures the path by value because it outlives this loop.
    for (const auto& [request, path] : {std::pair{"Profile_inner_IconList", "/user/honor/player/icon"},
                                        {"Profile_inner_ChallengeModeRecord", "/user/challengemode/record/hero"}})
        server.on(request, [path](GameCall& call) {
            call.answer.put("data", tableAt(call, askedPlayer(call).rows, path).encode());
        });
    server.on("RankingPoint", showRanking);
}

}  // namespace tarnhold::server
