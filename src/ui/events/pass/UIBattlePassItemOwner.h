#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIBattlePassItemReward;
class UIBattlePassRewardBase;
struct BattlePassRewardInfo;
struct UserBattlePassStepReward;

// A row of the battle pass's list, with the cells of its rewards.
class UIBattlePassItemOwnerBase : public Component {
public:
    void ScrollCellIndex(int index);
    // Passing none hides it.
    void setup(const Shared<UserBattlePassStepReward>& s_user_reward);
    virtual void refreshAll() = 0;
    // The index is 1 for a row that has just come into view.
    virtual void setRewardAppear(int index);
    virtual void setRewardDisAppear(int index);
    void OnDeleteBySceneObjectCache();

    const Shared<UserBattlePassStepReward>& user_reward() const { return _user_reward; }
    // The season opens its steps day by day, for players without the premium pass.
    bool is_avaliable_step() const;
    bool is_paied_avaliable_step_up() const;

    CALLS(UIBattlePassItemOwnerBase, ScrollCellIndex, OnDeleteBySceneObjectCache)

protected:
    void addCell(Ref<UIBattlePassRewardBase> source, Ref<Node> parent, const Shared<BattlePassRewardInfo>& reward);

    PooledRows<UIBattlePassRewardBase> _cells;

private:
    Shared<UserBattlePassStepReward> _user_reward;
};

// A step: its number on a gauge between the free and the premium reward. The player's own offers the way to the next.
class UIBattlePassItemOwner : public UIBattlePassItemOwnerBase {
public:
    Ref<Node> tr_normal_parent, tr_premium_parent, tr_reward_empty_normal, tr_reward_empty_premium;
    Ref<Node> tr_buy_root, tr_effect_gauge, tr_step_base, tr_honor_piece, rt_root_gauge;
    Ref<Button> tr_buy_root_btn;
    Ref<Image> img_gauge_base, img_gauge, img_step_back, img_buy_bg, img_buy_point_payment;
    Ref<Text> txt_step, txt_buy_point_payment;
    Ref<Animator> animator_gauge;

    void refreshAll() override;
    void delayRefreshAll(float delay);
    void refreshStepInfo();
    void refreshGauge(float target_value);
    void refreshStateBuyRoot(bool active);
    void setRewardAppear(int index) override;
    void setRewardDisAppear(int index) override;
    void ActiveGaugeAni();
    void IdleGaugeAni();
    void ActiveGaugeEffect();
    void OnBtnBuyPoint();

    FIELDS(UIBattlePassItemOwner, tr_normal_parent, tr_premium_parent, tr_reward_empty_normal, tr_reward_empty_premium,
           tr_buy_root, tr_effect_gauge, tr_step_base, tr_honor_piece, rt_root_gauge, tr_buy_root_btn, img_gauge_base,
           img_gauge, img_step_back, img_buy_bg, img_buy_point_payment, txt_step, txt_buy_point_payment, animator_gauge)
    BUTTONS(UIBattlePassItemOwner, OnBtnBuyPoint)

private:
    void refreshItem();
    Routine refreshAllAfter(float delay);
};

// The reward that points beyond the last step buy again and again.
class UIBattlePassItemOwnerBonus : public UIBattlePassItemOwnerBase {
public:
    Ref<Node> tr_item_parent, tr_root_info, tr_root_desc;
    Ref<Image> img_bonus_payment;
    Ref<Text> txt_bonus_payment, txt_bonus_name;

    void refreshAll() override;
    void setRewardDisAppear(int index) override;

    FIELDS(UIBattlePassItemOwnerBonus, tr_item_parent, tr_root_info, tr_root_desc, img_bonus_payment, txt_bonus_payment,
           txt_bonus_name)
};

}  // namespace tarnhold
