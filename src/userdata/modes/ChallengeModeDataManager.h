/*
 * Keeps the player's challenge state: the current season and run, the slots of the run's deck, the
 * records by season and by hero, and the rewards taken for time played. The constructor ties these
 * tables to their paths. The main row names the current season, and GetSeasonData uses it to pick
 * the matching record, so that row has to be there before the record is asked for.
 */
#pragma once

#include <cstdint>

#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserChallengeMode : UserDataBase {
    // Year and sequence name a season together; GetSeasonData compares both.
    int season_year = 0;
    int season_seq = 0;
    int season_play_free_count = 0;
    int season_hero = 0;
    int status_mode = 0;  // 0: no run is under way
    int status_deck = 0;  // how far its deck is built
    COLUMNS(UserChallengeMode, season_year, season_seq, season_play_free_count, season_hero, status_mode, status_deck)
};

struct UserChallengeModeSlot : SlotRow {
    // 0 makes the row empty whatever the other columns hold. A row with a deck_slot_id but
    // card_ref_id 0 is not empty.
    int deck_slot_id = 0;
    int deck_slot_sub_id = 0;
    int deck_slot_status = 0;
    int card_ref_id = 0;
    COLUMNS(UserChallengeModeSlot, slot_id, deck_slot_id, deck_slot_sub_id, deck_slot_status, card_ref_id)

    bool IsEmpty() const { return deck_slot_id == 0; }
};

// One season's results. The row is told empty by its hero, not by its year or sequence.
struct UserChallengeModeRecordSeason : SlotRow {
    int season_year = 0;
    int season_seq = 0;
    int season_hero = 0;
    std::int64_t season_best_match_id = 0;
    std::int64_t season_best_match_time = 0;
    // Count and time are running totals, so their quotient is the average length of a run; a count
    // of 0 has to be ruled out first.
    std::int64_t season_play_count_acc = 0;
    std::int64_t season_play_time_acc = 0;
    COLUMNS(UserChallengeModeRecordSeason, slot_id, season_year, season_seq, season_hero, season_best_match_id,
            season_best_match_time, season_play_count_acc, season_play_time_acc)

    bool IsEmpty() const { return season_hero == 0; }
};

// The same measures as in the season's record, but for one hero across the seasons.
struct UserChallengeModeRecordHero : SlotRow {
    int hero = 0;
    std::int64_t all_season_best_match_id = 0;
    std::int64_t all_season_best_match_time = 0;
    std::int64_t all_season_play_count_acc = 0;
    std::int64_t all_season_play_time_acc = 0;
    COLUMNS(UserChallengeModeRecordHero, slot_id, hero, all_season_best_match_id, all_season_best_match_time,
            all_season_play_count_acc, all_season_play_time_acc)

    bool IsEmpty() const { return hero == 0; }
};

// The reward for so much time played was taken.
struct UserChallengeModeAccTimeReward : SlotRow {
    // Below 0 means empty, unlike the zero tests of the rows above: -1 is an empty row, while 0
    // and 600 are not. A freshly made row, with its default of 0, therefore doesn't count as
    // empty.
    int season_acc_play_time = 0;
    COLUMNS(UserChallengeModeAccTimeReward, slot_id, season_acc_play_time)

    bool isEmpty() const { return season_acc_play_time < 0; }
};

// The challenge: surviving waves for as long as possible, ranked season by season.
class ChallengeModeDataManager : public SyncHandler {
public:
    ChallengeModeDataManager() {
        hold("/user/challengemode", user_challenge_mode);
        hold("/user/challengemode/slot", dic_user_challenge_mode_slot);
        hold("/user/challengemode/record/season", dic_user_challenge_mode_record_season);
        hold("/user/challengemode/record/hero", dic_user_challenge_mode_record_hero);
        hold("/user/challengemode/acc/time/reward", dic_user_acc_time_reward);
    }

    // This season's record; none before the player has one.
    Shared<UserChallengeModeRecordSeason> GetSeasonData() const {
        // Reads the season from the main row for the records it compares. With the main row at
        // year 2 and sequence 3, a record of year 2 and sequence 2 is passed over.
        return findRow(dic_user_challenge_mode_record_season, [this](const auto& record) {
            return record.season_year == user_challenge_mode->season_year &&
                   record.season_seq == user_challenge_mode->season_seq;
        });
    }

    Shared<UserChallengeMode> user_challenge_mode;
    RowMap<UserChallengeModeSlot> dic_user_challenge_mode_slot;
    // Kept by slot rather than by season, which is why GetSeasonData has to search.
    RowMap<UserChallengeModeRecordSeason> dic_user_challenge_mode_record_season;
    RowMap<UserChallengeModeRecordHero> dic_user_challenge_mode_record_hero;
    RowMap<UserChallengeModeAccTimeReward> dic_user_acc_time_reward;

    const auto& ChallengeMode() const { return user_challenge_mode; }
    const auto& ChallengeModeSlotMap() const { return dic_user_challenge_mode_slot; }
    const auto& ChallengeModeRecordSeasonMap() const { return dic_user_challenge_mode_record_season; }
    const auto& ChallengeModeRecordHeroMap() const { return dic_user_challenge_mode_record_hero; }
    const auto& dic_acc_time_reward() const { return dic_user_acc_time_reward; }
};

}  // namespace tarnhold
