// The challenge: a deck chosen card by card, and a siege that is to be stood as long as can be.
#include <algorithm>
#include <functional>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "net/wire/ApiRecords.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeMode.h"
#include "server/game/Rewards.h"
#include "server/game/matches/MatchLogs.h"
#include "server/game/player/Honors.h"
#include "server/game/player/Mail.h"
#include "server/game/social/Residents.h"
#include "server/game/social/Seasons.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

namespace Config = GameConst::ChallengeMode::Configure;
namespace ModeStatus = GameConst::ChallengeMode::ModeStatus;
namespace SlotStatus = GameConst::ChallengeMode::SlotStatus;

constexpr const char *mode_path = "/user/challengemode", *offers = "/user/challengemode/slot",
                     *season_records = "/user/challengemode/record/season",
                     *hero_records = "/user/challengemode/record/hero",
                     *time_rewards = "/user/challengemode/acc/time/reward";
// Notes: the cards of the season's best match, and the last season as the player has yet to be told.
constexpr const char *best_cards = "/challenge/best", *owed_result = "/challenge/owed";
constexpr int offers_per_step = 3, offered_tiers = 3;
constexpr int only_season = 1;  // the slot of its record

int setting(const Dealing& dealing, int key) {
    return dealing.server.setting<RefChallengeModeConfig>(key);
}

// Steps and places both count from 1, which gives each step a block of three slots: step 1 has 1
// to 3, and place 3 of step 2 is (2 - 1) * 3 + 3 = 6. A place outside 1 to 3 would land in another
// step's block.
int slotOf(int step, int place) {
    return (step - 1) * offers_per_step + place;
}

// ---- its seasons

// The heroes take turns.
int heroOfSeason(const GameServer& server) {
    std::vector<int> heroes;
    for (const auto& [id, actor] : server.rows<RefActor>())
        if (server.isHero(id)) heroes.push_back(id);
    // The season's number wraps round the list: with 7 heroes, season 9 takes index 2. At least
    // one hero is needed for the remainder. A changed set of heroes can change the result within a
    // season, so the chosen hero is stored in the player's rows.
    return heroes.at(static_cast<std::size_t>(runningSeason(server)) % heroes.size());
}

// The hero stands both in the mode row and in the season's record, and the two must agree:
// countTime reads the first, tellBestMatch and the snapshot the second. A player without a record
// gets it with their first counted match.
void followSeasonsHero(Dealing& dealing) {
    const int hero = heroOfSeason(dealing.server);
    dealing.player.rows.row(mode_path).set("season_hero", hero);
    if (SyncRow* record = dealing.player.rows.find(season_records, only_season)) record->set("season_hero", hero);
}

// Brings the player's rows to the running season. Free runs are set, not added, so those left over
// from the old season lapse. The record's sums aren't touched here; closeSeasonOfChallenge has
// already put them to 0 for ranked players.
void joinSeason(Dealing& dealing) {
    SyncRow& mode = dealing.player.rows.row(mode_path);
    enterRunningSeason(dealing.server, mode);
    mode.set("season_play_free_count", setting(dealing, Config::challenge_mode_play_season_count_free));
    if (SyncRow* record = dealing.player.rows.find(season_records, only_season))
        enterRunningSeason(dealing.server, *record);
    followSeasonsHero(dealing);
}

// Zero stands for no time yet, both for a missing record and for one that was cleared at the end
// of a season. The ranking and the residents' turn rely on it.
std::int64_t bestTime(const SyncRow* record) {
    return record ? record->number("season_best_match_time") : 0;
}

// Must be taken while the season's record and the best cards are still filled. The deck begins
// with the hero, followed by the cards, whose ids are the keys of the notes.
std::string snapshotOf(Player& player, int rank) {
    const SyncRow& record = player.rows.row(season_records, only_season);
    const int hero = record.integer("season_hero");
    const SyncRow* edge = player.rows.find("/user/honor/hero/edge", hero);
    std::vector<int> deck{hero};
    for (const auto& [card, note] : player.notes.table(best_cards)) deck.push_back(static_cast<int>(card));
    return rowOf({{"challenge.time", bestTime(&record)},
                  {"common.rank", rank},
                  {"challenge.hero", rowOf({{"actor", hero}, {"edge", edge ? edge->integer("level") : 0}})},
                  {"challenge.deckList", deck}})
        .encode();
}

// The prize of a place, or else of its share of all places.
void mailPrize(GameServer& server, Player& player, int rank, std::size_t places) {
    using namespace GameConst::ChallengeMode::RatingType;
    MsgPackMessage body;
    body.put("hero_ref_id", player.rows.row(season_records, only_season).integer("season_hero"));
    for (const auto& [id, prize] : server.rows<RefChallengeModeSeasonRewards>()) {
        // Multiplying by 1.0f first keeps the share from being an integer division: rank 3 of 60
        // gives 0.05 and not 0. Low values are the good ones in both kinds.
        const float place = prize->type == AbsoluteRate ? 1.0f * rank : 1.0f * rank / places;
        // The first row that fits ends the search, so a player gets one prize at most and the
        // order of the rows decides which. If none fits, no mail is sent.
        if (place <= prize->cutline)
            return sendMail(server, player,
                            {Const::MailType_Challenge_SeasonPrize,
                             {{prize->reward_type, prize->reward_ref_id, prize->reward_amount}},
                             "The challenge is over",
                             body});
    }
}

// Those that the player's season pays, by their keys.
std::vector<std::pair<int, const RefChallengeModeAccTimeReward*>> timeRewards(const GameServer& server,
                                                                              Player& player) {
    using Reward = RefChallengeModeAccTimeReward;
    // The season comes from the player's own row, not from the server's running one. At the end of
    // a season that row still names the old season, so the rewards mailed are those of the season
    // that was played.
    const SyncRow& mode = player.rows.row(mode_path);
    std::vector<int> seasons;
    for (const auto& [key, row] : server.rows<Reward>()) seasons.push_back(row->season());
    const int paying =
        Reward::seasonThatPays(seasons, Reward::seasonKey(mode.integer("season_year"), mode.integer("season_seq")));
    std::vector<std::pair<int, const Reward*>> rewards;
    for (const auto& [key, row] : server.rows<Reward>())
        if (row->season() == paying) rewards.emplace_back(key, row.get());
    return rewards;
}

// A row with -1 is as good as no row: tellSeason resets the rows to that value for a new season
// instead of removing them.
bool isTaken(Player& player, int time_reward) {
    const SyncRow* taken = player.rows.find(time_rewards, time_reward);
    return taken && taken->integer("season_acc_play_time") >= 0;
}

std::int64_t timeOfSeason(Player& player) {
    const SyncRow* record = player.rows.find(season_records, only_season);
    return record ? record->number("season_play_time_acc") : 0;
}

Reward rewardOf(const RefChallengeModeAccTimeReward& row) {
    return {row.reward_type_0, row.reward_ref_id_0, row.reward_amount_0};
}

// Nothing is marked as taken here. The caller sets the season's play time to 0 right afterwards,
// so the same rewards no longer count as earned.
void mailTimeRewards(GameServer& server, Player& player) {
    std::vector<Reward> owed;
    for (const auto& [key, row] : timeRewards(server, player))
        if (timeOfSeason(player) >= row->season_acc_play_time && !isTaken(player, key)) owed.push_back(rewardOf(*row));
    mailOwed(server, player, owed, "Rewards of the challenge", "The season is over. These were still waiting for you.");
}

void closeSeasonOfChallenge(GameServer& server) {
    std::vector<Player*> ranked;
    // Only players with a time are ranked. The pointers stay good through the loops below, as
    // these add and remove no players.
    for (auto& [id, player] : server.players())
        if (bestTime(player.rows.find(season_records, only_season)) > 0) ranked.push_back(&player);
    // The longest time comes first. Equal times keep the order of the player table and still get
    // different ranks.
    std::ranges::stable_sort(ranked, std::greater(),
                             [](Player* player) { return bestTime(player->rows.find(season_records, only_season)); });
    for (int rank = 0; Player * player : ranked) {
        ++rank;
        // The order of the steps matters: the snapshot, the time rewards and the prize all read
        // the record and the cards that are cleared at the end of this loop. The note waits until
        // tellSeason hands it to the player.
        player->notes.add(owed_result, 0, rowOf({{"snapshot", snapshotOf(*player, rank)}}));
        // Residents are ranked among the others and so count in the number of places, but they get
        // no mail.
        if (!isResident(*player)) {
            mailTimeRewards(server, *player);
            mailPrize(server, *player, rank, ranked.size());
        }
        player->notes.table(best_cards).clear();
        // Only the sums are cleared. The record goes on naming the old season and hero until the
        // player joins the new one.
        SyncRow& record = player->rows.row(season_records, only_season);
        for (const char* sum :
             {"season_best_match_id", "season_best_match_time", "season_play_count_acc", "season_play_time_acc"})
            record.set(sum, 0);
    }
}

bool isOpenTo(Dealing& dealing) {
    return dealing.player.rows.row("/user/league").integer("total_season_max_league_ref_id") >=
           setting(dealing, GameConst::ChallengeMode::Config::need_league_level);
}

// The player's rows name the old season until they ask: that is how their client knows to ask. It shows the end of the
// season that the answer names.
void tellSeason(GameCall& call) {
    SyncRows &rows = call.player.rows, &notes = call.player.notes;
    SyncRow& mode = rows.row(mode_path);
    tellAgain({mode_path, offers})(call);
    // Copied now, because joinSeason overwrites the year and number in the mode row, and the
    // answer has to name the season that ended.
    const SeasonSequence last{GameConst::Season::Type::ChallengeMode, mode.integer("season_year"),
                              mode.integer("season_seq")};
    // A player who is already in the running season gets no change, so asking again doesn't refill
    // the free runs or reopen the time rewards.
    if (isOfRunningSeason(call.server, mode)) return;
    joinSeason(call);
    // Makes the time rewards claimable again, since isTaken treats a negative value as not taken.
    for (auto& [slot, taken] : rows.table(time_rewards)) taken.set("season_acc_play_time", -1);
    const int slot = lastSeasonSlot(last.type);
    const SyncRow* owed = notes.find(owed_result, 0);
    // The row is written for players without a result too, with an empty object as their snapshot.
    rows.add("/user/season/profile", slot,
             rowOf({{"slot_id", slot},
                    {"user_id", call.player.user_id},
                    {"type", last.type},
                    {"year", last.year},
                    {"seq", last.seq},
                    {"snapshot", owed ? owed->text("snapshot") : "{}"}}));
    // Its end means nothing to a player who hasn't taken part.
    if (owed) call.answer.put("prev_season_seq", makeShared<SeasonSequence>(last));
    // Comes last because owed points into this table. Clearing it also makes sure the result is
    // told once.
    notes.table(owed_result).clear();
}

// ---- a run

// The steps climb through the castle's tiers; no card is offered twice.
void drawOffers(Dealing& dealing) {
    std::vector<int> cards;
    for (const auto& [id, actor] : dealing.server.rows<RefActor>())
        if (ModeDecks::isCollectable(dealing.server, id)) cards.push_back(id);
    const int steps = setting(dealing, Config::challenge_mode_deck_slot_size);
    for (int step = 1; step <= steps; ++step) {
        int place = 0;
        // The integer division spreads the steps evenly over tiers 1 to 3. With nine steps, steps
        // 1 to 3 give tier 1, steps 4 to 6 tier 2 and steps 7 to 9 tier 3. As step - 1 is below
        // the number of steps, the tier can't exceed 3.
        for (const int card :
             ModeDecks::draw(dealing.server, cards, (step - 1) * offered_tiers / steps + 1, offers_per_step)) {
            const int slot = slotOf(step, ++place);
            dealing.player.rows.add(offers, slot,
                                    rowOf({{"slot_id", slot},
                                           {"deck_slot_id", step},
                                           {"deck_slot_sub_id", place},
                                           {"deck_slot_status", SlotStatus::None},
                                           {"card_ref_id", card}}));
        }
    }
}

// Draws the offers of all steps at once, with no choice marked, and starts at step 1. It takes no
// payment, so replaceUnknown can use it to restart a run that has been paid for.
void beginChoice(Dealing& dealing) {
    drawOffers(dealing);
    SyncRow& mode = dealing.player.rows.row(mode_path);
    mode.set("status_mode", ModeStatus::Selecting);
    mode.set("status_deck", 1);
}

void begin(GameCall& call) {
    SyncRow& mode = call.player.rows.row(mode_path);
    if (!isOpenTo(call)) throw Refusal(NOT_YET);
    // A player whose rows still name the old season is turned away and has to go through
    // tellSeason first. Otherwise the run would use up the old season's free count and its time
    // would miss the new record.
    if (!isOfRunningSeason(call.server, mode)) throw Refusal(CHALLENGE_SEASON_CHANGED);
    if (mode.integer("status_mode") != ModeStatus::None) throw Refusal(INVALID_CONDITION);
    // Free runs go first, and a run that uses one doesn't count for the mission of paid
    // challenges.
    if (mode.integer("season_play_free_count") > 0) {
        mode.add("season_play_free_count", -1);
    } else {
        pay(call, setting(call, Config::challenge_mode_play_payment_type),
            setting(call, Config::challenge_mode_play_payment_amount),
            setting(call, Config::challenge_mode_play_payment_ref_id));
        advanceMission(call, IconMission::paid_challenges);
    }
    beginChoice(call);
}

// The season's hero, and the cards of a run, may be another version's.
void replaceUnknown(GameCall& call) {
    SyncRows& rows = call.player.rows;
    const SyncRow& mode = rows.row(mode_path);
    if (!call.server.isHero(mode.integer("season_hero"))) followSeasonsHero(call);
    const auto isUnknown = [&](const auto& offer) {
        return !call.server.find<RefActor>(offer.second.integer("card_ref_id"));
    };
    // One unknown card is enough to draw the whole set anew, including steps already chosen, as
    // the offers are drawn together. Without a run in progress the old offers are left alone.
    if (mode.integer("status_mode") != ModeStatus::None && std::ranges::any_of(rows.table(offers), isUnknown))
        beginChoice(call);
}

void choose(GameCall& call) {
    SyncRow& mode = call.player.rows.row(mode_path);
    // The step comes from the server's row, and the request names only the place within it, 1 to
    // 3, not the slot number in the table.
    const int step = mode.integer("status_deck"), place = call.request.integer("slot_id");
    if (mode.integer("status_mode") != ModeStatus::Selecting) throw Refusal(INVALID_CONDITION);
    if (place < 1 || place > offers_per_step) throw Refusal(INVALID_PARAM);
    call.player.rows.row(offers, slotOf(step, place)).set("deck_slot_status", SlotStatus::Selected);
    mode.set("status_deck", step + 1);
    // After the last step status_deck stands one past the end: with nine steps it becomes 10.
    // reopenLastChoice counts on that when it goes back by one.
    if (step == setting(call, Config::challenge_mode_deck_slot_size))
        mode.set("status_mode", ModeStatus::Selection_Completed);
}

// No screen goes on with a complete deck. A player who has left before the match chooses the last card again.
void reopenLastChoice(GameCall& call) {
    SyncRow& mode = call.player.rows.row(mode_path);
    if (mode.integer("status_mode") != ModeStatus::Selection_Completed) return;
    mode.set("status_mode", ModeStatus::Selecting);
    mode.add("status_deck", -1);
    // The step has already been moved back, so these are the offers of the last one. With nine
    // steps status_deck goes from 10 to 9, and slots 25 to 27 lose their mark, whichever of them
    // was chosen.
    for (int place = 1; place <= offers_per_step; ++place)
        call.player.rows.row(offers, slotOf(mode.integer("status_deck"), place))
            .set("deck_slot_status", SlotStatus::None);
}

// Asked twice, when a match is requested and again when it begins, since the state of the run may
// have changed in between.
void admitToChallenge(Dealing& dealing, const MsgPackMessage&) {
    if (dealing.player.rows.row(mode_path).integer("status_mode") != ModeStatus::Selection_Completed)
        throw Refusal(INVALID_CONDITION);
}

// The run is used up now, so that leaving the match is no way to a second try.
void beginSiege(Dealing& dealing, const MsgPackMessage& parameters) {
    admitToChallenge(dealing, parameters);
    SyncRow& mode = dealing.player.rows.row(mode_path);
    mode.set("status_mode", ModeStatus::None);
    mode.set("status_deck", 0);
}

// When the server has broken off the match, the next run is free.
void giveRunBack(GameServer& server, const MatchRecord& match) {
    Player* player = server.player(match.members.front().client_id);
    // The run is used up in beginSiege, so there is nothing to give back for a match that didn't
    // start. One with results was played to its end and counts.
    const bool is_broken_off = match.start && !match.results;
    if (!player || match.match_type != GameConst::MatchType::challenge || !is_broken_off) return;
    // The run comes back as a free one even if it was paid for; the payment itself isn't returned.
    player->rows.row(mode_path).add("season_play_free_count", 1);
}

// Both kinds of records count the same, in columns that begin with the kind. True for a new best time.
bool keepRecord(SyncRows& rows, const char* path, const JsonObject& head, const std::string& kind,
                const PlayedMatch& match) {
    SyncRow* record = rows.find(path, head.getInteger("slot_id"));
    // Decided before a missing row is added below. A first match is a best one whatever its
    // length; later ones have to be strictly longer, so a tie keeps the older match.
    const bool best = !record || match.frames > record->number(kind + "_best_match_time");
    if (!record) {
        // The head is used for a new row only. An existing record gets its season and hero from
        // joinSeason and followSeasonsHero. Both sums start at 0 so that the additions below have
        // something to add to.
        record = &rows.add(path, head.getInteger("slot_id"), head);
        for (const char* sum : {"_play_count_acc", "_play_time_acc"}) record->set(kind + sum, 0);
    }
    record->add(kind + "_play_count_acc", 1);
    record->add(kind + "_play_time_acc", match.frames);
    if (!best) return false;
    record->set(kind + "_best_match_id", match.match_id);
    record->set(kind + "_best_match_time", match.frames);
    return true;
}

void countTime(Dealing& dealing, const PlayedMatch& match, MatchEndSecondAckMember&) {
    SyncRows &rows = dealing.player.rows, &notes = dealing.player.notes;
    if (match.match_type != GameConst::MatchType::challenge) return;
    // Whole minutes are counted for each match on its own: 119 seconds count as 1, and the rest
    // isn't carried over to the next match.
    advanceMission(dealing, IconMission::challenge_minutes, match.frames / (60 * frames_a_second));
    const SyncRow& mode = rows.row(mode_path);
    const int hero = mode.integer("season_hero");
    const JsonObject season = rowOf({{"slot_id", only_season},
                                     {"season_year", mode.integer("season_year")},
                                     {"season_seq", mode.integer("season_seq")},
                                     {"season_hero", hero}});
    // The hero's record counts every challenge match, whatever season it began in, and its result
    // plays no part in the best cards.
    keepRecord(rows, hero_records, rowOf({{"slot_id", hero}, {"hero", hero}}), "all_season", match);
    // A run that began in the last season counts for none.
    const bool is_best =
        isOfRunningSeason(dealing.server, mode) && keepRecord(rows, season_records, season, "season", match);
    if (!is_best) return;
    // Emptied first, so that no card of the former best match stays behind. The card's id is the
    // key and the note itself is empty; cards that aren't collectable, such as a hero counted
    // apart, are left out by the check below.
    notes.table(best_cards).clear();
    for (const auto& card : match.own.array_deck)
        if (ModeDecks::isCollectable(dealing.server, card->ref_id)) notes.add(best_cards, card->ref_id, {});
}

// A new season's ranking already holds the residents' times.
void letResidentsPlay(Dealing& dealing) {
    GameServer& server = dealing.server;
    // Seeded with the season's number, so the residents' luck belongs to the season and is kept
    // apart from the server's own.
    PrivateRandom luck(runningSeason(server));
    std::vector<int> cards;
    for (const auto& [id, actor] : server.rows<RefActor>())
        if (ModeDecks::isCollectable(server, id)) cards.push_back(id);
    for (auto& [id, player] : server.players()) {
        Dealing resident{server, player};
        // This runs every new day, but a resident who has a time is passed over, so each plays
        // once a season. The end of the season sets the time back to 0 and lets them play again.
        if (!isResident(player) || !isOpenTo(resident) || bestTime(player.rows.find(season_records, only_season)) > 0)
            continue;
        // Has to come before countTime, which keeps a season's record only for a player who has
        // joined the running season.
        joinSeason(resident);
        // Half the resident's points plus a random part, in frames, so stronger residents tend to
        // rank higher: 3000 points give 1500 before the random part.
        PlayedMatch match{.match_type = GameConst::MatchType::challenge,
                          .frames = player.points() / 2 + luck.Next(600, 1800)};
        for (int step = 0; step < setting(resident, Config::challenge_mode_deck_slot_size); ++step)
            match.own.array_deck.push_back(
                makeShared<BattleCardItem>(cards[luck.Next(static_cast<int>(cards.size()))], 1, 0));
        // countTime is written as a listener and needs an answer to fill; nobody is waiting for
        // this one, so it is dropped.
        MatchEndSecondAckMember unheard;
        countTime(resident, match, unheard);
    }
}

void tellBestMatch(GameCall& call) {
    Player* ranked = call.server.player(call.request.integer("user_id"));
    const SyncRow* record = ranked ? ranked->rows.find(season_records, only_season) : nullptr;
    // An unknown player, one without a record and a hero other than the record's are all refused
    // alike. Past this line ranked can't be null, because a record was found through it.
    if (!record || record->integer("season_hero") != call.request.integer("ref_id")) throw Refusal(INVALID_PARAM);
    auto best = makeShared<ChallengeModeBestMatch>();
    for (const auto& [card, note] : ranked->notes.table(best_cards))
        best->array_unlock_card_ref_id.push_back(static_cast<int>(card));
    best->best_match_id = record->number("season_best_match_id");
    best->client_code_version = GameConst::client_code_version;
    best->refdata_revision = call.server.setting<RefMatchConfig>(Const::MatchConfig_ReplayRevision);
    call.answer.put("best_match", std::move(best));
}

void claimTimeReward(GameCall& call) {
    const int frames = call.request.integer("season_acc_play_time");
    // The request names a reward by the frames it asks for, not by its key, and only the rewards
    // of the player's own season are searched.
    for (const auto& [key, row] : timeRewards(call.server, call.player)) {
        if (row->season_acc_play_time != frames) continue;
        if (isTaken(call.player, key)) throw Refusal(ALREADY_COMPLETED);
        if (timeOfSeason(call.player) < frames) throw call.notEarned();
        // Storing the frames, which aren't negative, is what makes isTaken true from now on. The
        // row is written before the grant.
        call.player.rows.add(time_rewards, key, rowOf({{"slot_id", key}, {"season_acc_play_time", frames}}));
        return grant(call, rewardOf(*row));
    }
    // Reached when no reward of the season has exactly the requested number of frames.
    throw Refusal(INVALID_PARAM);
}

}  // namespace

void addChallenge(GameServer& server) {
    server.on_new_player.push_back(joinSeason);
    server.on_season_end.push_back([&server] { closeSeasonOfChallenge(server); });
    server.on_new_day.push_back(letResidentsPlay);
    // Registered before reopenLastChoice: if the offers are drawn anew, the status is back to
    // Selecting and there is no last choice left to reopen.
    server.on_login.push_back(replaceUnknown);
    server.on_login.push_back(reopenLastChoice);
    server.on_match_request[GameConst::MatchType::challenge] = admitToChallenge;
    server.on_match_begin[GameConst::MatchType::challenge] = beginSiege;
    server.on_match_end.push_back(countTime);
    server.on_room_closed.push_back([&server](const MatchRecord& match) { giveRunBack(server, match); });
    server.on_refresh[GameConst::TimeBasedContentType::challenge_season_seq] = tellSeason;
    server.on("ChallengeMode_Begin", begin);
    server.on("ChallengeMode_Selection", choose);
    server.on("ChallengeMode_ScoreList", tellAgain({season_records, hero_records}));
    server.on("ChallengeMode_BestMatch", tellBestMatch);
    server.on("ChallengeMode_GetSeasonAccPlayTimeReward", claimTimeReward);
}

}  // namespace tarnhold::server
