#pragma once

#include <array>
#include <functional>
#include <string>

#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

struct UserQuest;

// One quest, in the list or on the banner that tells of its progress.
class UINewQuest_Item : public Component {
public:
    using SetupCallback = std::function<void(int index, UINewQuest_Item& row)>;

    std::array<Ref<Node>, 2> tr_root;         // the row, and what covers it once the reward is taken
    std::array<Ref<Node>, 2> tr_reward_base;  // not ready, ready
    Ref<Node> tr_vip, tr_new, tr_reward_effect;
    Ref<Image> img_quest, img_reward;
    Ref<Text> txt_desc, txt_count, txt_amount;
    Ref<Slider> gauge;
    Ref<Animator> animator;

    std::function<void()> update_func;  // runs once a second, until the next setup

    // How the rows of the list get their quests.
    static void setItemSetupCallBack(SetupCallback callback) { callback_setupItem = std::move(callback); }
    void ScrollCellIndex(int index) { callback_setupItem(index, *this); }

    // Passing none hides it.
    void setup(const Shared<UserQuest>& quest);
    const Shared<UserQuest>& user_quest() const { return _quest; }
    void activeItemAni();

    // For the banner: the gauge stands at an earlier progress, and then runs to the present one.
    void prepareProductGauge(int old_value);
    void startProductGauge();

    void OnBtnComplete();

    static std::string describe(const UserQuest& quest);
    static void showProgress(Ref<Slider> bar, Ref<Text> label, float value, int goal);

    void onFrame() override;

    FIELDS(UINewQuest_Item, tr_root, tr_reward_base, tr_vip, tr_new, tr_reward_effect, img_quest, img_reward, txt_desc,
           txt_count, txt_amount, gauge, animator)
    BUTTONS(UINewQuest_Item, OnBtnComplete)
    CALLS(UINewQuest_Item, ScrollCellIndex)

private:
    void refreshRewardRoot(bool has_reached_goal);

    static inline SetupCallback callback_setupItem;

    Shared<UserQuest> _quest;
    ScreenTimer next_update_time;
    bool call_get_reward = false;  // it sends one claim for each setup
};

}  // namespace tarnhold
