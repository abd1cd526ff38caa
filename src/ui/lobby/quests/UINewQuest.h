#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UINewQuest_Item;
struct RewardDataSetForClient;
struct UserQuest;

// The player's quests, below the one that counts them. A tap on the reward of a finished one claims it.
class UINewQuest : public UIWindow<UINewQuest> {
public:
    LoopOf<UINewQuest_Item> lsr_mission;
    Ref<Node> txt_empty;

    Ref<Node> summary;
    Ref<Text> txt_summary_desc, txt_summary_count, txt_reset_time, txt_reward_amount;
    Ref<Slider> gauge_summary;
    Ref<Image> img_reward;
    std::array<Ref<Node>, 2> tr_reward_base;  // not ready, ready
    Ref<Node> tr_completed, tr_complete_outline, tr_complete_effect;
    Ref<Animator> animator_summary;

    void InitSingleton() override;
    void InitUserData() override;

    void Show() override;
    void onFrame() override;
    void ShowPage();
    void Refresh();

    // The reward will fly from that icon.
    void callGetQuestReward(const Shared<UserQuest>& quest, Ref<Image> icon);
    void OnBtnGetReward();
    void OnBtnClose() { Hide(); }

    static bool CompareMission(const Shared<UserQuest>& a, const Shared<UserQuest>& b);

    FIELDS(UINewQuest, lsr_mission, txt_empty, summary, txt_summary_desc, txt_summary_count, txt_reset_time,
           txt_reward_amount, gauge_summary, img_reward, tr_reward_base, tr_completed, tr_complete_outline,
           tr_complete_effect, animator_summary)
    BUTTONS(UINewQuest, OnBtnGetReward, OnBtnClose)

private:
    void refreshQuestData();
    void setupItemMission(int index, UINewQuest_Item& row) const;
    void RefreshSummeryRewardState();
    void showResetTime();
    void productGetQuestReward(const UserQuest& quest, Ref<Image> icon, const Shared<RewardDataSetForClient>& rewards);

    Shared<UserQuest> user_quest_summary;
    std::vector<Shared<UserQuest>> list_user_quest;
    ScreenTimer _next_update_time;
    DateTime _renewal;             // of the quests that are shown
    bool call_get_reward = false;  // the summary's claim is under way
};

}  // namespace tarnhold
