/*
 * Turns durations into deadlines: a caller writes the ticks that are left, a renew method adds
 * them to the present time, and the matching Remain method measures from now to that deadline. The
 * seven timers share no state, so renewing one leaves the others as they are. The flags are plain
 * storage, set from outside.
 */
#pragma once

#include <cstdint>

#include "core/util/Util.h"

namespace tarnhold {

// For each kind of season: whether the player's row is still of an earlier one, and how long the present one lasts.
// Renew the timer after writing the milliseconds that are left; nothing counts down by itself.
class SeasonTimers {
public:
    // refreshSeasonData works this out anew, and LeagueDataManager raises it as soon as a league
    // table brings another season.
    bool IsChangeSeason = false;
    // Right only at the moment of writing. With 60000 written and renewed at 12:00:00 the deadline
    // is 12:01:00; at 12:00:45 RemainNextSeasonTime gives 15 seconds while this still reads 60000.
    std::int64_t RamainTickToChangeSeason = 0;
    void NextSeasonTimeRenew() { check_event_renew_time = Util::FutureFromNow(RamainTickToChangeSeason); }
    TimeSpan RemainNextSeasonTime() const { return timeUntil(check_event_renew_time); }

    bool IsChangeSeasonChellenge = false;
    std::int64_t RamainTickToChangeChellengeSeason = 0;
    void NextSeasonTimeRenew_Chellenge() {
        check_event_chellenge_renew_time = Util::FutureFromNow(RamainTickToChangeChellengeSeason);
    }
    TimeSpan RemainNextChellengeSeasonTime() const { return timeUntil(check_event_chellenge_renew_time); }

    bool IsChangeSeasonShop = false;
    std::int64_t RamainTickToShopSeason = 0;
    void NextSeasonTimeRenew_Shop() { check_event_shop_renew_time = Util::FutureFromNow(RamainTickToShopSeason); }
    TimeSpan RemainNextShopSeasonTime() const { return timeUntil(check_event_shop_renew_time); }

    bool IsChangeSeasonSkin = false;
    std::int64_t RamainTickToSkinDiscount = 0;
    void NextSeasonTimeRenew_Skin() {
        check_event_skin_discount_renew_time = Util::FutureFromNow(RamainTickToSkinDiscount);
    }
    TimeSpan RemainNextSkinSeasonTime() const { return timeUntil(check_event_skin_discount_renew_time); }

    bool IsChangeSeasonBattlePass = false;
    std::int64_t RamainTickToChangeBattlePassSeason = 0;
    void NextSeasonTimeRenew_BattlePass() {
        check_event_battlepass_renew_time = Util::FutureFromNow(RamainTickToChangeBattlePassSeason);
    }
    TimeSpan RemainNextSeasonTime_BattlePass() const { return timeUntil(check_event_battlepass_renew_time); }

    bool IsChangeSeasonCoopPve = false;
    std::int64_t RamainTickToChangeCoopPveSeason = 0;
    void NextSeasonTimeRenew_CoopPve() {
        check_event_cooppve_renew_time = Util::FutureFromNow(RamainTickToChangeCoopPveSeason);
    }
    TimeSpan RemainNextSeasonTime_CoopPve() const { return timeUntil(check_event_cooppve_renew_time); }

    // Has no flag beside it, and refreshSeasonData does not touch it; whoever writes it has to
    // call RenewMatchSchedule as well.
    std::int64_t remain_tick_to_matchSchedule = 0;
    void RenewMatchSchedule() { check_matchSchedule_renew_time = Util::FutureFromNow(remain_tick_to_matchSchedule); }
    TimeSpan RemainMatchSchedule() const { return timeUntil(check_matchSchedule_renew_time); }

private:
    // Default values until the first renewal, so a Remain method tells nothing useful before that.
    DateTime check_event_renew_time;
    DateTime check_event_chellenge_renew_time;
    DateTime check_event_shop_renew_time;
    DateTime check_event_skin_discount_renew_time;
    DateTime check_event_battlepass_renew_time;
    DateTime check_event_cooppve_renew_time;
    DateTime check_matchSchedule_renew_time;
};

}  // namespace tarnhold
