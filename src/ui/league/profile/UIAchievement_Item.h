/*
 * Declares the rows for achievements and for trophy rankings. The first changes its own look only
 * in onEnabled and DisableObject, where the reward button's state links the two. The second takes
 * its rank text from a trophy rank record.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICard;
struct UserTrophyRank;

// The look of an achievement's row; nothing fills it.
class UIAchievement_Item : public Component {
public:
    Ref<Text> txt_level, txt_title, txt_subtitle, txt_process, txt_reward_count, txt_reward_count2;
    Ref<Image> gauge_progress, icon_trophy_type, icon_league_sub_id, icon_reward, icon_reward2, icon_check,
        img_complete;
    Ref<UICard> reward_card;
    Ref<Button> btn_get_reward, btn_go;
    Ref<Node> tr_reward_base, tr_league_complete, tr_effect_daily_quest;
    Ref<Animator> animator_slot;

    void onEnabled() override;
    // Hides the check mark, the completion marks and the reward button but keeps the reward itself
    // visible. With that button hidden, the next onEnabled fires "normal".
    void DisableObject();
    void Setup() {}
    void SetupIcon() {}
    void SetupText() {}
    void OnBtnGo() {}
    void OnBtnGetReward() {}
    // Waits once for the end of the frame and then finishes, leaving the row as it was.
    Routine GetRewardEffect_(int obtain_count) { co_await EndOfFrame{}; }

    FIELDS(UIAchievement_Item, txt_level, txt_title, txt_subtitle, txt_process, txt_reward_count, txt_reward_count2,
           gauge_progress, icon_trophy_type, icon_league_sub_id, icon_reward, icon_reward2, icon_check, img_complete,
           reward_card, btn_get_reward, btn_go, tr_reward_base, tr_league_complete, tr_effect_daily_quest,
           animator_slot)
    BUTTONS(UIAchievement_Item, OnBtnGo, OnBtnGetReward)
};

class UIAchievement_Ranking_Item : public Component {
public:
    Ref<Text> txt_rank, txt_title, txt_wins;
    Ref<Image> icon_trophy_type;

    // The record must not be null, since its rank is read at once.
    void Setup(const Shared<UserTrophyRank>& trophy_rank);
    void OnBtnDetail();
    void RefreshIcon() {}

    FIELDS(UIAchievement_Ranking_Item, txt_rank, txt_title, txt_wins, icon_trophy_type)
    BUTTONS(UIAchievement_Ranking_Item, OnBtnDetail)
};

}  // namespace tarnhold
