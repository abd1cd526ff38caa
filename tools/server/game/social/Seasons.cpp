// The seasons of the league: what players did in them, their end, and the hall of fame.
#include "server/game/social/Seasons.h"

#include <algorithm>
#include <ranges>

#include "core/constants/GameConst.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "server/game/Rewards.h"
#include "server/game/matches/MatchLogs.h"
#include "server/game/player/League.h"
#include "server/game/player/Loot.h"
#include "server/game/social/Profiles.h"
#include "server/game/social/Residents.h"

namespace tarnhold::server {
namespace {

constexpr int seasons_a_year = 12, hall_size = 100, cards_shown = 6;
constexpr int league_season = GameConst::Season::Type::League, ranked_match = GameConst::MatchType::ranked;

// In a player's notes. All rows have their "season".
constexpr const char *season_games = "/season/game", *season_wins = "/season/win", *season_cards = "/season/card";
// Both tables hold one row, at key 0. A result is written here when its season closes, and moves
// on to the next table when the player asks for it.
constexpr const char* owed_season = "/season/owed";  // the result that the player hasn't been told
constexpr const char* told_season = "/season/told";  // the one that was told last, maybe in vain
// In the server's.
constexpr const char *open_season = "/season/open", *hall_of_fame = "/season/hall", *card_picks = "/season/pick";

// The first season is that of the year in which the server was started. Older servers count from 2026 on.
int firstSeasonYear(const GameServer& server) {
    return std::max(2026, Util::DateTimeFromUnixTimestamp(server.clock.start).year());
}

int seasonAt(const GameServer& server, std::int64_t time) {
    // Divides whole numbers, so a time less than a month before the start still falls into season
    // 0. Season -1 is only ever named by hand.
    return static_cast<int>((time - server.clock.start) / Clock::month);
}

// Later seasons have higher keys.
std::int64_t seasonKey(int season, int id = 0) {
    // Season 2 with id 30045 has the key 200030045. An id must stay below 100 million, or it would
    // reach into the keys of the next season.
    return std::int64_t{season} * 100'000'000 + id;
}

// Finds the row or makes it with its sums at 0, so that callers can add to it at once. The "id"
// column holds the id just as it was passed, even where a caller has packed two numbers into it.
SyncRow& rowOfSeason(SyncRows& rows, const char* path, int season, int id, std::initializer_list<const char*> sums) {
    if (SyncRow* row = rows.find(path, seasonKey(season, id))) return *row;
    SyncRow& row = rows.add(path, seasonKey(season, id), rowOf({{"season", season}, {"id", id}}));
    for (const char* sum : sums) row.set(sum, 0);
    return row;
}

// Makes the row if there is none. Since a row means that the player took part, code that only
// wants to know whether they did must use find instead. League, point and rank stay 0 here until
// writeResult fills them in.
SyncRow& gameOf(Player& player, int season) {
    return rowOfSeason(player.notes, season_games, season, 0,
                       {"matches", "frames", "tier2", "tier2_frames", "tier3", "tier3_frames", "hero_kills",
                        "mine_kills", "league", "point", "rank"});
}

// Ids with their counts, the highest first.
std::vector<std::pair<int, int>> countsOf(Player& player, const char* path, int season) {
    std::vector<std::pair<int, int>> counts;
    // The table holds the rows of other seasons too, hence the filter.
    for (const auto& [key, row] : player.notes.table(path))
        if (row.integer("season") == season) counts.emplace_back(row.integer("id"), row.integer("count"));
    // Equal counts keep the order of the table, so the same notes give the same list.
    std::ranges::stable_sort(counts, std::greater(), &std::pair<int, int>::second);
    return counts;
}

int frameOfHero(Player& player, int hero) {
    const SyncRow* edge = player.rows.find("/user/honor/hero/edge", hero);
    return edge ? edge->integer("level") : 0;
}

// ---- while it runs

void recordResult(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    // The first entry of the deck is read below as the hero, so an empty deck can't be recorded.
    if (match.match_type != ranked_match || match.own.array_deck.empty()) return;
    // Counts the match, its frames and a win. Kills, tiers and cards are left at 0 here, as
    // recordCourse adds them when the room closes.
    recordPlay(dealing, runningSeason(dealing.server),
               {.matches = 1,
                .frames = match.frames,
                .hero = match.own.array_deck.front()->ref_id,
                .wins = match.result == PlayedMatch::won});
}

// What only the room knows.
void recordCourse(GameServer& server, const MatchRecord& match) {
    if (match.match_type != ranked_match || !match.results) return;
    const int season = runningSeason(server);
    for (const MatchRecord::Member& member : match.members) {
        Player* player = server.player(member.client_id);
        // A member without an account on this server is passed over.
        if (!player) continue;
        // matches, frames and wins stay 0: recordResult counts those, and setting them here would
        // count the match twice.
        SeasonPlay play{.hero_kills = reported(member, "kill_hero"),
                        .mine_kills = reported(member, "kill_mine"),
                        .tier2_frame = reported(member, "tier2_upgrade_time"),
                        .tier3_frame = reported(member, "tier3_upgrade_time")};
        for (const MatchLog_UnlockCard& unlock : unlocksOf(member)) play.cards.push_back(unlock.card->ref_id);
        Dealing dealing{server, *player};
        recordPlay(dealing, season, play);

        // The league that the member brought into the match. The player's own may have changed
        // with the result.
        const int league = member.start.user_data->league_id;
        // The hero is picked by being first in the deck. The cards of the next line count only if
        // they were unlocked during the match.
        countPick(server, season, league, member.start.array_deck.at(0)->ref_id, 1);
        for (const int card : play.cards) countPick(server, season, league, card, 1);
    }
}

// ---- its end

void closeSeasonsThatAreOver(Dealing& dealing) {
    // Catches up with seasons that ended while nobody started a new day. If season 4 is open and 7
    // is running, it closes 4, 5 and 6, and the residents play 5, 6 and 7. The number moves on
    // only after both steps, and playAsResidents needs the results that closeSeason has just
    // written.
    GameServer& server = dealing.server;
    if (!server.notes.find(open_season, 0)) server.notes.add(open_season, 0, rowOf({{"season", 0}}));
    SyncRow& open = server.notes.row(open_season);
    for (; open.integer("season") < runningSeason(server); open.add("season", 1)) {
        closeSeason(server, open.integer("season"));
        playAsResidents(server, open.integer("season") + 1);
    }
}

// Must run before resetForSeason, as it copies the league, the points and the season's maxima from
// the live rows. The place is the position in the whole ranking, while the "rank" of the season's
// row comes from the player's own rank row.
void writeResult(Player& player, int season, int place) {
    const SyncRow& league = player.rows.row("/user/league");
    SyncRow& game = gameOf(player, season);
    game.set("league", player.league());
    game.set("point", player.points());
    game.set("rank", player.rows.row("/user/league/rank").integer("rank"));
    player.notes.add(owed_season, 0, rowOf({{"season", season}}));

    SyncRow& record = player.rows.row("/user/league/record");
    record.set("prev_season_league_ref_id", player.league());
    record.set("prev_season_max_point", league.integer("cur_season_max_point"));
    record.set("prev_season_max_league_ref_id", league.integer("cur_season_max_league_ref_id"));
    record.set("prev_season_rank", place);
    // 0 stands for no place yet, and a lower place is better: after a 12th place, a 7th replaces
    // it and a 20th doesn't.
    const int top = record.integer("all_season_top_rank");
    if (top == 0 || place < top) record.set("all_season_top_rank", place);
}

// Reads the league, points and rank that writeResult has stored, not the live ones, which have
// been reset by the time the player asks. Heroes without a win are missing, since only wins make a
// row.
std::string snapshotOf(Player& player, int season) {
    const SyncRow& game = gameOf(player, season);
    JsonObject snapshot = rowOf({{"league.point", game.integer("point")},
                                 {"league.id", game.integer("league")},
                                 {"common.rank", game.integer("rank")}});
    JsonArray heroes, cards;
    for (const auto& [hero, wins] : countsOf(player, season_wins, season))
        heroes.add(rowOf({{"actor", hero}, {"edge", frameOfHero(player, hero)}, {"win", wins}}));
    for (const auto& [card, uses] : countsOf(player, season_cards, season))
        cards.add(rowOf({{"actor", card}, {"use_count", uses}}));
    snapshot.put("league.hero", heroes);
    snapshot.put("league.cardList", cards);
    return snapshot.encode();
}

// The chest of the player's league or rank. Clients know it by the pack that it stands in for.
void openSeasonChest(Dealing& dealing, int league_id, int rank) {
    const auto& league = dealing.server.row<RefLeague>(league_id);
    // A league without a reward gives no chest, whatever the rank.
    if (league.season_reward_id == 0) return;
    int pack = league.season_reward_id;
    // There is no break, so the last band that fits wins. Walking backwards, that is the first one
    // in the table. With bands ending at 1, 10 and 100, rank 7 takes the pack of 100, then that of
    // 10, and passes over 1. Rank 0 means no rank and leaves the pack of the league.
    for (const auto& [id, band] : dealing.server.rows<RefLeagueSeasonRankReward>() | std::views::reverse)
        if (rank > 0 && rank <= band->rank_end) pack = band->reward_ref_id;
    const auto* shown = dealing.server.find<RefCardPackVirtual>(league.season_reward_id);
    openPackAs(dealing, pack, league_id, shown ? shown->original_card_pack_ref_id : league.season_reward_id);
}

// Takes the season as a parameter because tellLostSeasonEnd also uses it to put an old one back.
void nameSeason(Dealing& dealing, int season) {
    const SeasonSequence name = sequenceOf(dealing.server, season);
    SyncRow& league = dealing.player.rows.row("/user/league");
    league.set("cur_season_year", name.year);
    league.set("cur_season_seq", name.seq);
}

void enterLeagueSeason(Dealing& dealing) {
    nameSeason(dealing, runningSeason(dealing.server));
}

// The player's row names the old season until they ask: that is how their client knows to ask. It asks again if the
// answer is lost.
void tellSeasonEnd(GameCall& call) {
    constexpr int last_season_slot = lastSeasonSlot(league_season);
    Player& player = call.player;
    // Done before the early return below, so that a player without a result is moved on to the
    // running season too.
    enterLeagueSeason(call);
    // The answer that first told of it may still be on its way, and the client shows no end of a season without points.
    tellAgain({"/user/league/record"})(call);
    const SyncRow* owed = player.notes.find(owed_season, 0);
    if (!owed) {
        // Repeats the stored answer word for word and grants nothing again.
        if (const SyncRow* told = player.notes.find(told_season, 0))
            call.answer.put("common_output", told->text("result"));
        return;
    }
    const int season = owed->integer("season");
    // Taken away before anything is granted. A repeated request then finds no debt and gets the
    // stored answer instead of a second chest.
    player.notes.table(owed_season).clear();
    const SeasonSequence closed = sequenceOf(call.server, season);
    player.rows.add("/user/season/profile", last_season_slot,
                    rowOf({{"slot_id", last_season_slot},
                           {"user_id", player.user_id},
                           {"type", league_season},
                           {"year", closed.year},
                           {"seq", closed.seq},
                           {"snapshot", snapshotOf(player, season)}}));
    const SyncRow& game = gameOf(player, season);
    const auto& league = call.server.row<RefLeague>(game.integer("league"));
    // League and rank are those of the season's row. The player may have dropped to another league
    // since.
    openSeasonChest(call, league.id, game.integer("rank"));
    grant(call, {GameConst::RewardType::penalty_guard, 0, league.on_season_change_penalty_guard});
    // Comes last, so that the stored result includes both the chest and the penalty guard. The
    // time tells tellLostSeasonEnd how long ago this was.
    player.notes.add(told_season, 0,
                     rowOf({{"season", season}, {"time", call.now()}, {"result", call.rewards.exchangeResult()}}));
}

// A player who logs in again so soon may have lost the answer with the connection, and is told once more.
void tellLostSeasonEnd(GameCall& call) {
    const SyncRow* told = call.player.notes.find(told_season, 0);
    if (!told) return;
    // Naming the old season makes the client ask again, and tellSeasonEnd then finds the stored
    // answer. A login 40 seconds after the answer gets it once more. After 60 seconds or later the
    // answer is dropped.
    if (call.now() - told->number("time") < Clock::minute)
        nameSeason(call, told->integer("season"));
    else
        call.player.notes.table(told_season).clear();
}

// ---- looking back

JsonObject honorsOf(const GameServer& server, int season, const JsonObject& rankers) {
    const SeasonSequence name = sequenceOf(server, season);
    return rowOf({{"season_seq", tableOf({rowOf({{"type", name.type}, {"year", name.year}, {"seq", name.seq}})})},
                  {"array_ranker", rankers}});
}

JsonObject bestOf(GameServer& server, int season, std::size_t most) {
    std::vector<JsonObject> best = leagueRankers(server, season);
    // Players without points aren't honoured, so a podium can have fewer than three places or
    // none.
    std::erase_if(best, [](const JsonObject& ranker) { return ranker.getInteger("point") == 0; });
    // resize would fill a shorter list with empty rankers, hence the minimum.
    best.resize(std::min(best.size(), most));
    return tableOf(best);
}

void showHall(GameCall& call) {
    std::vector<JsonObject> seasons;
    // The podiums were stored as text when their seasons closed, so later changes to a player
    // don't touch them.
    for (const auto& [key, hall] : call.server.notes.table(hall_of_fame))
        seasons.push_back(honorsOf(call.server, hall.integer("season"), JsonObject(hall.text("podium"))));
    call.answer.put("data_array", tableText(seasons));
}

// The running season as it stands.
void showSeasonsBest(GameCall& call) {
    const SeasonSequence wanted = *call.request.get("season_seq").record<SeasonSequence>();
    // Turns sequenceOf around: with 2026 as the first year, the third season of 2027 is 1 * 12 + 3
    // - 1 = 14. The year comes from the client, so the sum is done in 64 bits.
    const std::int64_t season =
        (std::int64_t{wanted.year} - firstSeasonYear(call.server)) * seasons_a_year + wanted.seq - 1;
    const SyncRow* hall = call.server.notes.find(hall_of_fame, season);
    // Only closed seasons, which have a row in the hall, and the running one can be shown.
    if (wanted.type != league_season || (!hall && season != runningSeason(call.server)))
        throw Refusal(NetConst::ErrorCode::INVALID_PARAM);
    // A closed season shows what was stored at its end. The running one is ranked anew for each
    // request.
    const JsonObject best =
        hall ? JsonObject(hall->text("rankers")) : tableOf(leagueRankers(call.server, runningSeason(call.server)));
    call.answer.put("data", tableText({honorsOf(call.server, static_cast<int>(season), best)}));
}

// The latest first, the running one too.
void showSeasonRecords(GameCall& call) {
    Player* player = call.server.player(call.request.integer("user_id"));
    if (!player) throw Refusal(NetConst::ErrorCode::INVALID_PARAM);
    const auto records = makeShared<Profile_PrevSeason>();
    // Keys grow with the season, so the reversed table starts with the latest.
    for (const auto& [key, game] : player->notes.table(season_games) | std::views::reverse) {
        const int season = game.integer("season");
        // The row of the running season still has 0 for league and points, so these are taken from
        // the player.
        const bool runs = season == runningSeason(call.server);
        const SeasonSequence name = sequenceOf(call.server, season);
        records->list_user_season_record_game.push_back(
            {ranked_match, name.year, name.seq, game.integer("matches"), game.integer("tier2"), game.integer("tier3"),
             game.number("frames"), game.number("tier2_frames"), game.number("tier3_frames"), game.number("hero_kills"),
             game.number("mine_kills"), runs ? player->league() : game.integer("league"),
             runs ? player->points() : game.integer("point"), game.integer("rank")});
        for (const auto& [hero, wins] : countsOf(*player, season_wins, season))
            records->list_user_season_record_win.push_back(
                {ranked_match, name.year, name.seq, hero, wins, frameOfHero(*player, hero)});
        // The cards come sorted by use, so this keeps the six used most. The heroes above aren't
        // cut.
        for (const auto& [card, uses] : countsOf(*player, season_cards, season) | std::views::take(cards_shown))
            records->list_user_season_record_card.push_back({ranked_match, name.year, name.seq, card, uses});
    }
    call.answer.put("profile_prevSeason", records);
}

// Of this season and the one before, which the client compares.
void showCardPicks(GameCall& call) {
    std::vector<JsonObject> picks;
    for (const auto& [key, pick] : call.server.notes.table(card_picks)) {
        if (pick.integer("season") < runningSeason(call.server) - 1) continue;
        const SeasonSequence name = sequenceOf(call.server, pick.integer("season"));
        // The fifth season of 2026 becomes 202605.
        picks.push_back(rowOf({{"sequence_id", name.year * 100 + name.seq},
                               {"league_id", pick.integer("league")},
                               {"card_id", pick.integer("card")},
                               {"use_cnt", pick.integer("count")}}));
    }
    call.answer.put("card_stat", tableText({rowOf({{"total_pick_rate", tableOf(picks)}})}));
}

}  // namespace

int runningSeason(const GameServer& server) {
    return seasonAt(server, server.clock.now());
}

std::int64_t timeLeftOfSeason(const GameServer& server) {
    // The end of season n is the start of season n + 1. At the first moment of a season a whole
    // month is left.
    return server.clock.start + (runningSeason(server) + 1) * Clock::month - server.clock.now();
}

SeasonSequence sequenceOf(const GameServer& server, int season) {
    // Counting months from year 0 keeps the division positive for season -1: 2026 * 12 - 1 is
    // 24311, which gives the year 2025 and the sequence number 12.
    const int months = firstSeasonYear(server) * seasons_a_year + season;
    return {league_season, months / seasons_a_year, months % seasons_a_year + 1};
}

bool isOfRunningSeason(const GameServer& server, const SyncRow& row) {
    const SeasonSequence running = sequenceOf(server, runningSeason(server));
    return row.integer("season_year") == running.year && row.integer("season_seq") == running.seq;
}

void enterRunningSeason(const GameServer& server, SyncRow& row) {
    const SeasonSequence running = sequenceOf(server, runningSeason(server));
    row.set("season_year", running.year);
    row.set("season_seq", running.seq);
}

// Adds to what is there, so one match may arrive in several parts. Its first call for a season
// makes the row by which closeSeason knows that the player took part.
void recordPlay(Dealing& dealing, int season, const SeasonPlay& play) {
    SyncRow& game = gameOf(dealing.player, season);
    // A tier that was reached adds 1 to its count and its frame to the sum, from which an average
    // can be had. A frame of 0 adds nothing to either.
    const std::pair<const char*, int> sums[] = {{"matches", play.matches},       {"frames", play.frames},
                                                {"hero_kills", play.hero_kills}, {"mine_kills", play.mine_kills},
                                                {"tier2", play.tier2_frame > 0}, {"tier2_frames", play.tier2_frame},
                                                {"tier3", play.tier3_frame > 0}, {"tier3_frames", play.tier3_frame}};
    for (const auto& [sum, amount] : sums) game.add(sum, amount);
    SyncRows& notes = dealing.player.notes;
    // Without a win no row is made. That also lets recordCourse leave the hero at 0.
    if (play.wins > 0) rowOfSeason(notes, season_wins, season, play.hero, {"count"}).add("count", play.wins);
    for (const int card : play.cards) rowOfSeason(notes, season_cards, season, card, {"count"}).add("count", 1);
}

void countPick(GameServer& server, int season, int league, int card, int uses) {
    // League 3 and card 10045 share the id 310045, so a card's number must stay below 100,000.
    // League and card are also written to columns of their own, which showCardPicks reads.
    SyncRow& pick = rowOfSeason(server.notes, card_picks, season, league * 100'000 + card, {"count"});
    pick.set("league", league);
    pick.set("card", card);
    pick.add("count", uses);
}

std::vector<int> favoritesOf(Player& player, int season) {
    const auto heroes = countsOf(player, season_wins, season);
    // Without a win in that season, the hero that the player has now stands in.
    std::vector<int> favorites{heroes.empty() ? player.game().integer("hero") : heroes.front().first};
    for (const auto& [card, uses] : countsOf(player, season_cards, season)) favorites.push_back(card);
    // Cuts the list to seven entries or fills it up with zeros, so callers can rely on its length.
    favorites.resize(1 + cards_shown);
    return favorites;
}

void closeSeason(GameServer& server, int season) {
    // The hall is written first, while the players still have the points of this season.
    server.notes.add(hall_of_fame, season,
                     rowOf({{"season", season},
                            {"podium", bestOf(server, season, 3).encode()},
                            {"rankers", bestOf(server, season, hall_size).encode()}}));
    // The ranking is a list made before the loop, so the places hold although the loop resets
    // points one player after the other.
    for (const JsonObject& ranker : leagueRankers(server, season)) {
        Dealing dealing{server, *server.player(ranker.getInteger("user_id"))};
        // A player who was away for all of it has no result, and keeps the chest that waits.
        const bool has_played = dealing.player.notes.find(season_games, seasonKey(season)) != nullptr;
        if (has_played)
            writeResult(dealing.player, season, ranker.getInteger("rank"));
        else if (!dealing.player.notes.find(owed_season, 0))
            for (const char* column : {"prev_season_max_point", "prev_season_rank"})
                dealing.player.rows.row("/user/league/record").set(column, 0);
        // An answer about an earlier season must not be repeated once this one is over.
        dealing.player.notes.table(told_season).clear();
        // The flag is also true for a player who didn't fight but was last connected during the
        // season.
        resetForSeason(dealing, has_played || seasonAt(server, dealing.player.last_seen) == season);
    }
    // The points have changed in the loop, so the ranks are made anew before the hooks run.
    rankTopLeague(server);
    for (const auto& field : server.on_season_end) field();
}

int lastResultOf(Player& player) {
    const auto& seasons = player.notes.table(season_games);
    // The last row is that of the latest season. Its points are written at the season's end, so
    // once a player has a row in the running season this gives 0.
    return seasons.empty() ? 0 : seasons.rbegin()->second.integer("point");
}

void addSeasons(GameServer& server) {
    server.on_new_player.push_back(enterLeagueSeason);
    server.on_new_day.push_back(closeSeasonsThatAreOver);  // a season ends with a day
    server.on_login.push_back(tellLostSeasonEnd);
    server.on_match_end.push_back(recordResult);
    // The hook gets no Dealing, so it carries a reference to the server that holds it.
    server.on_room_closed.push_back([&server](const MatchRecord& match) { recordCourse(server, match); });
    server.on_refresh[GameConst::TimeBasedContentType::season_seq] = tellSeasonEnd;
    server.on("SeasonHonorRank_GetOverview", showHall);
    server.on("SeasonHonorRank_GetDetail", showSeasonsBest);
    server.on("Profile_inner_PrevSeasonRecord", showSeasonRecords);
    server.on("CardPickStatInfo", showCardPicks);
}

}  // namespace tarnhold::server
