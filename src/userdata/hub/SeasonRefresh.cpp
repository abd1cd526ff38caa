/*
 * Compares the season in the player's rows with the running one for six kinds of season, and
 * restarts the countdown of each. A local function does the work for one kind: each call hands it
 * the player's season, the SeasonTimers members to fill and the method that renews the deadline.
 */
#include "core/constants/LobbyConst.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/shop/PremiumShopManager.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {
namespace {

// Serves the rows that name their columns season_year and season_seq; the league's row names them
// differently, so its pair is built at the call.
template <class PlayersRow>
std::pair<int, int> seasonOfRow(const Shared<PlayersRow>& row) {
    return {row->season_year, row->season_seq};
}

}  // namespace

void UserDataManager::refreshSeasonData() {
    using namespace GameConst::Season::Type;
    const auto refresh = [this](int type, std::pair<int, int> players_season, bool& changed, std::int64_t& left,
                                void (SeasonTimers::*renew)()) {
        const Shared<SeasonInfoForClient> running = season_info_manager()->get(type);
        // Must come before renew, which takes no argument and reads the very member that left
        // refers to; in the other order the deadline would come from the old ticks.
        left = running->remain_tick;
        (this->*renew)();
        // Any difference counts, not only a later season: {2, 5} against {2, 6} gives true, and so
        // does {3, 1} against {2, 6}.
        changed = players_season != std::pair(running->season_seq.year, running->season_seq.seq);
    };
    refresh(League, {league()->cur_season_year, league()->cur_season_seq}, IsChangeSeason, RamainTickToChangeSeason,
            &SeasonTimers::NextSeasonTimeRenew);
    refresh(ChallengeMode, seasonOfRow(challenge_mode_data_manager()->user_challenge_mode), IsChangeSeasonChellenge,
            RamainTickToChangeChellengeSeason, &SeasonTimers::NextSeasonTimeRenew_Chellenge);
    refresh(Shop, seasonOfRow(premidum_shop_manager()->user_shop_season), IsChangeSeasonShop, RamainTickToShopSeason,
            &SeasonTimers::NextSeasonTimeRenew_Shop);
    refresh(SkinDiscount, seasonOfRow(skin_manager()->skin_system()), IsChangeSeasonSkin, RamainTickToSkinDiscount,
            &SeasonTimers::NextSeasonTimeRenew_Skin);
    refresh(GameConst::Season::Type::BattlePass, seasonOfRow(battle_pass_data_manager()->battle_pass),
            IsChangeSeasonBattlePass, RamainTickToChangeBattlePassSeason,
            &SeasonTimers::NextSeasonTimeRenew_BattlePass);
    refresh(CoopPvE, seasonOfRow(coop_pve_manager()->user_coop_pve), IsChangeSeasonCoopPve,
            RamainTickToChangeCoopPveSeason, &SeasonTimers::NextSeasonTimeRenew_CoopPve);
}

}  // namespace tarnhold
