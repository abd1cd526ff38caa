/*
 * Splits a reward cell into a base that draws the reward and two derived cells that decide when it
 * can be claimed. The base setup calls setDefaultRewardImage, and the derived setups finish by way
 * of refreshRewardState; the bonus cell overrides both hooks to change its gold picture and keep
 * its lock current. _active_reward carries the result from setup to the button handlers.
 */
#pragma once

#include <functional>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
class UIBattlePassItemOwnerBase;
struct BattlePassRewardInfo;

// One reward of the battle pass. A finger that rests on a pack shows what it holds.
class UIBattlePassRewardBase : public Component {
public:
    // Differs from 0 as well, which the rows take for no reward at all.
    static constexpr int closing_reward = -1;  // in place of a reward type

    Ref<Node> tr_many_reward_root, tr_emoticon_pivot, tr_effect_active_reward;
    // The pictures of a pile; each gets the icon of the same pack.
    std::vector<Ref<Image>> arr_img_reward;
    Ref<Image> img_reward;
    Ref<Text> txt_reward_name;
    Ref<Animator> animator_active_reward;
    Ref<DButton> btn_get_reward;

    // Passing no reward hides the cell. The owner must already hold its step, because the step
    // cell asks it whether that step is available.
    virtual void setup(const Shared<BattlePassRewardInfo>& s_reward_info, Ref<UIBattlePassItemOwnerBase> s_owner_item);
    const Shared<BattlePassRewardInfo>& reward_info() const { return _reward_info; }
    Ref<UIBattlePassItemOwnerBase> owner_item() const { return _owner_item; }
    void setTrigger(std::string_view trigger);
    void setTriggerAppear() { setTrigger("appear"); }
    void setTriggerDisAppear() { setTrigger("disappear"); }
    void letFly(const MsgPackMessage& answer, std::function<void()> end) const;

    FIELDS(UIBattlePassRewardBase, tr_many_reward_root, tr_emoticon_pivot, tr_effect_active_reward, arr_img_reward,
           img_reward, txt_reward_name, animator_active_reward, btn_get_reward)
    CALLS(UIBattlePassRewardBase, setTriggerAppear, setTriggerDisAppear, showPackTooltip, forgetPackTooltip)

protected:
    virtual void setDefaultRewardImage(int reward_type);
    // Sets _active_reward, so an override has to call the base version too.
    virtual void refreshRewardState(bool active);

    PooledRows<UIEmoticon> _emoticon_reward;
    bool _active_reward = false;  // it can be claimed
    // True from the opening of the tooltip until 0.2 s after the finger lifts.
    bool _show_cardpack_tooltip = false;

private:
    void setupReward();
    void showEmoticon();
    std::string rewardName() const;
    void onPressed();
    void onReleased();
    void showPackTooltip();
    void forgetPackTooltip() { _show_cardpack_tooltip = false; }

    Shared<BattlePassRewardInfo> _reward_info;
    // Lets the page refresh just this row after a claim.
    Ref<UIBattlePassItemOwnerBase> _owner_item;
};

// The free or the premium reward of a step.
class UIBattlePassItemReward : public UIBattlePassRewardBase {
public:
    Ref<Image> ima_base;
    // tr_lock is state as well as decoration: OnBtnGetReward and claim read its visibility, so
    // hiding it for looks alone changes what a tap does.
    Ref<Node> tr_info, tr_lock, tr_complete, rt_info_icon;

    void setup(const Shared<BattlePassRewardInfo>& s_reward_info, Ref<UIBattlePassItemOwnerBase> s_owner_item) override;
    void OnBtnGetReward();
    void OnBtnToolTip();

    FIELDS(UIBattlePassItemReward, ima_base, tr_info, tr_lock, tr_complete, rt_info_icon)
    BUTTONS(UIBattlePassItemReward, OnBtnGetReward, OnBtnToolTip)

private:
    bool isPremium() const;
    void claim();
    void getRewardComplete(const MsgPackMessage& result_ack);
};

// The reward for points beyond the last step.
class UIBattlePassItemRewardBonus : public UIBattlePassRewardBase {
public:
    Ref<Text> txt_reward_count, txt_reward_limit_count;
    // Here too the visibility of tr_lock decides whether a tap is heard.
    Ref<Node> ps_effect_particles, tr_lock;

    void setup(const Shared<BattlePassRewardInfo>& s_reward_info, Ref<UIBattlePassItemOwnerBase> s_owner_item) override;
    void OnBtnGetExtraReward();

    FIELDS(UIBattlePassItemRewardBonus, txt_reward_count, txt_reward_limit_count, ps_effect_particles, tr_lock)
    BUTTONS(UIBattlePassItemRewardBonus, OnBtnGetExtraReward)

private:
    void setDefaultRewardImage(int reward_type) override;
    void refreshRewardState(bool active) override;
    void refreshCounts();
    void productGetExtraReward(const MsgPackMessage& ack);
};

}  // namespace tarnhold
