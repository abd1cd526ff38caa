/*
 * Reminds the player, at most once a day, of a card still missing while the league points lie
 * between two bounds. Check_N_Show tests the conditions, waits for other windows to close and then
 * shows the notice. Its button leads to the upper bound on the milestone road.
 */
#include "ui/collection/packs/UINotiLegendCard.h"

#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

using namespace collection;

void UINotiLegendCard::InitUserData() {
    cond_min_point = RefCoopPvEConfig::GetIntValue(hash31("coop.pve.common.unlock.league.point"));
}

void UINotiLegendCard::Check_N_Show() {
    if (userData().IsChangeSeason || userData().FindCard(legend_card_id)) return;
    const DateTime now = DateTime::localNow();
    // Without a stored date the default is now, which is not later than now, so the check passes.
    if (LocalPref::getDateTime(Const::PrefID_NotiLegendCard, now) > now) return;
    const int points = userData().league()->cur_point;
    // The lower bound is included, the upper one is not.
    if (points < cond_min_point || points >= cond_max_point) return;

    Setup(legend_card_id);
    // Runs on the main screen, as this window is not shown yet.
    start(UIMain::instance(), [this]() -> Routine {
        co_await Until{[] { return !UISearchOpponent::isShown() && !UIRankUp::isShown(); }, 0.1f};
        Show();
        // Stored after Show, so a wait that is cut short does not use up the day.
        SetLocal();
    });
}

void UINotiLegendCard::Setup(int ref_actor_id) {
    item_target->Setup(displayCard(ref_actor_id, 1, CardState::normal), {});
    txt_desc->text = uiText("EXPEDITION_PROMOTION_GOODS_NEED_CP", cond_max_point);
}

void UINotiLegendCard::SetLocal() {
    LocalPref::setDateTime(Const::PrefID_NotiLegendCard, nextLocalMidnight());
}

void UINotiLegendCard::OnBtnMileStone() {
    Hide();
    UILeagueMilestones::instance()->ShowTargetPoint(cond_max_point);
    UIMainBattle3::instance()->PushTurnOn();
}

}  // namespace tarnhold
