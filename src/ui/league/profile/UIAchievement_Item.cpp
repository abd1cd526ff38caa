/*
 * Switches an achievement row between its reward-ready and plain looks, and fills the rank text of
 * a trophy ranking row.
 */
#include "ui/league/profile/UIAchievement_Item.h"

#include "ui/collection/cards/UICard.h"
#include "ui/league/LeagueKit.h"
#include "userdata/matches/TrophyDataManager.h"

namespace tarnhold {

void UIAchievement_Item::onEnabled() {
    // Whether the reward button is active picks the animation, so set that before the row is
    // enabled.
    fire(animator_slot, btn_get_reward->node()->active() ? "complete" : "normal");
}

void UIAchievement_Item::DisableObject() {
    showAll(std::array{icon_league_sub_id, icon_check, img_complete}, false);
    showAll(std::array{btn_get_reward->node(), tr_league_complete, tr_effect_daily_quest}, false);
    setShown(tr_reward_base, true);
    setShown(txt_reward_count, true);
    setShown(reward_card, true);
}

void UIAchievement_Ranking_Item::Setup(const Shared<UserTrophyRank>& trophy_rank) {
    // Rank 0 shows as a dash; rank 5 is put into the TROPHY_RANKING_RANK text.
    txt_rank->text = trophy_rank->rank == 0 ? "-" : uiText("TROPHY_RANKING_RANK", trophy_rank->rank);
}

void UIAchievement_Ranking_Item::OnBtnDetail() {
    SoundControl::PlayUISound(Const::UISound_Default_Touch01);
}

}  // namespace tarnhold
