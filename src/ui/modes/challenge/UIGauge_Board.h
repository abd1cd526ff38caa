/*
 * Declares the gauge of time played and the reward items that stand on it. The board keeps the
 * items in a pool and hands each its row and the callback that a press on a claimable reward
 * calls. An item derives its state from its row in RefreshState, and SetAniTrigger turns that
 * state into an animation. ProductFillGauge moves only the picture: the board's stored value
 * changes with the next Setup.
 */
#pragma once

#include <functional>

#include "core/base/OrderedMap.h"
#include "engine/animation/Tween.h"
#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {

struct RefChallengeModeAccTimeReward;

// A reward on the gauge of time played.
class UIGauge_RewardItem : public Component {
public:
    using Callback = std::function<void(Ref<UIGauge_RewardItem>)>;

    Ref<Node> received_mark, ready_effect, active_marker;
    Ref<Image> img_grid_line, img_base, img_reward;
    Ref<Text> txt_threshold, txt_amount;
    Ref<Button> btn_get_reward;
    Ref<Animator> animator;

    void Setup(const Row<RefChallengeModeAccTimeReward>& row, Callback callback);
    void RefreshState();
    void SetAniTrigger(bool just_claimed);
    void OnBtnGetReward();
    // Triggers sent while the item couldn't be seen were dropped, so the one for its present state
    // is sent here.
    void onEnabled() override { SetAniTrigger(false); }
    const Row<RefChallengeModeAccTimeReward>& ref_challenge_acc_data() const { return _row; }
    int reward_state() const { return _reward_state; }

    FIELDS(UIGauge_RewardItem, received_mark, ready_effect, active_marker, img_grid_line, img_base, img_reward,
           txt_threshold, txt_amount, btn_get_reward, animator)
    BUTTONS(UIGauge_RewardItem, OnBtnGetReward)

private:
    Row<RefChallengeModeAccTimeReward> _row;
    Callback _reward_callback;
    int _reward_state = -1;
    // True until the item has first been animated as claimable while in view.
    bool _new_product = true;
};

// The time played in a season. Each stretch between two rewards takes an equal share of the gauge, however long it is.
class UIGauge_Board : public Component {
public:
    Ref<Node> gauge_root, flare, arrival_effect, flare_particles;
    Ref<Image> img_gauge_base, img_gauge_fill, img_gauge_icon;
    Ref<UIGauge_RewardItem> source_item;
    float gauge_product_time = 1, gauge_product_complete_delay = 1;
    // Used as a divisor, so it must be 1 or more.
    int div_section = 1;  // the steps in which a stretch is corrected

    void Setup(Rows<RefChallengeModeAccTimeReward> rows, const UIGauge_RewardItem::Callback& callback, int value);
    void ProductFillGauge(int product_value);
    // Compares with the value of the last Setup. At 30 of 100, a check with 45 is true; at 100 of
    // 100 the gauge is full, and 120 gives false.
    bool CheckProcessUpdateFill(int check_value) const {
        return check_value != _current_value && _current_value < _max_value;
    }
    void RemoveItem() { _list_reward_item.clear(); }

    FIELDS(UIGauge_Board, gauge_root, flare, arrival_effect, flare_particles, img_gauge_base, img_gauge_fill,
           img_gauge_icon, source_item, gauge_product_time, gauge_product_complete_delay, div_section)

private:
    void place(Ref<Node> item, int position) const;
    void computeWeights(const Rows<RefChallengeModeAccTimeReward>& rows);
    int WeightValue(int value) const;
    float fillOf(int value) const;
    void setFill(float fill);
    Routine fillUpTo(float fill);
    void OnCmplete_();

    PooledRows<UIGauge_RewardItem> _list_reward_item;
    int _current_value = 0, _max_value = 0, _max_section_count = 1;
    // One step's share of the gauge: four sections of two steps give 1 / 8 = 0.125.
    float _default_section_ratio = 0;
    OrderedMap<int, float> _dic_weight_value;  // a step's end, and its share of the whole time
    // Held so that a new fill can cancel the one before it.
    engine::Tween _ltdesc;
};

}  // namespace tarnhold
