/*
 * Keeps the player's wins and losses by hero and match type, one row for a pair. The constructor
 * ties the row map to its sync path, and the lookups build their key with the same makeSlotId that
 * the rows report, so both sides agree on it. UserMatchLogWins is a plain record for profiles and
 * isn't held by the manager.
 */
#pragma once

#include "core/constants/MatchConst.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserMatchLogHero : MultiRowDataBase {
    int hero_id = 0;
    int match_type = 0;
    int wins = 0;
    int lose = 0;
    COLUMNS(UserMatchLogHero, hero_id, match_type, wins, lose)

    static constexpr int makeSlotId(int hero_id, int match_type) { return hero_id * 1000 + match_type; }
    // Hero 12 in match type 3 gives 12003. Pairs stay apart as long as match types lie between 0
    // and 999.
    int GetSlotId() const override { return makeSlotId(hero_id, match_type); }
};

// In a profile: a player's record in one type of match.
struct UserMatchLogWins {
    int match_type = 0;
    int wins = 0;
    int lose = 0;
    int ko = 0;
    int streak = 0;
    int max_streak = 0;
    FIELDS(UserMatchLogWins, match_type, wins, lose, ko, streak, max_streak)
};

// The player's wins and losses with each hero.
class MatchLogManager : public SyncHandler {
public:
    MatchLogManager() { hold("/user/match/log/hero", user_match_log_hero_map); }

    // In ranked matches.
    Shared<UserMatchLogHero> GetHeroMatchLog(int hero_id) const {
        return user_match_log_hero_map.get(UserMatchLogHero::makeSlotId(hero_id, GameConst::MatchType::ranked));
    }
    int GetHeroWinCount(int hero_id) const {
        const auto log = GetHeroMatchLog(hero_id);
        // A hero without a ranked row counts as 0 wins, so callers need no null test.
        return log ? log->wins : 0;
    }
    const RowMap<UserMatchLogHero>& MatchLogHero() const { return user_match_log_hero_map; }

    RowMap<UserMatchLogHero> user_match_log_hero_map;
};

}  // namespace tarnhold
