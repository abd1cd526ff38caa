/*
 * Draws the time played as a gauge with rewards along it, and moves the fill when that time grows.
 * Setup sorts the rewards, spaces them evenly, and computes weights that shift the fill so that it
 * meets each reward at its time, though the stretches differ in length. Its order matters: placing
 * needs the section count, and the weights need the greatest time as well. ProductFillGauge
 * animates towards a new value, and at the end UIChallengeModeInfo refreshes the rewards.
 */
#include "ui/modes/challenge/UIGauge_Board.h"

#include <algorithm>
#include <cmath>

#include "core/base/StableSort.h"
#include "refdata/modes/RefChallengeMode.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/challenge/Challenge_Extention.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"

namespace tarnhold {

void UIGauge_RewardItem::Setup(const Row<RefChallengeModeAccTimeReward>& row, Callback callback) {
    // Without a row the item stays exactly as it was, its callback included.
    if (!row) return;
    _row = row;
    _reward_callback = std::move(callback);
    Icons::GetPaymentIcon(row->reward_type_0, row->reward_ref_id_0, into(img_reward));
    setShown(txt_amount, row->reward_amount_view_option_0 == 0);
    txt_amount->text = grouped(row->reward_amount_0);
    const bool is_pack = row->reward_type_0 == GameConst::RewardType::unpack_card_pack;
    img_reward->node()->setPosition({-0.08f, is_pack ? 1.9f : 7.3f, 0});
    img_reward->node()->setSize(is_pack ? Float2{50, 50} : Float2{33, 33});
    const auto [minutes, seconds] = Challenge_Extention::getAccTime(*row);
    // Whole minutes stand alone: 10 minutes read 10, while 10 minutes and 5 seconds read 10:05.
    txt_threshold->text = seconds == 0 ? numberText(minutes) : formatText("{0}:{1:D2}", minutes, seconds);
    RefreshState();
    node()->setActive(true);
}

// SetAniTrigger and the click both go by the state stored here, so call this first when a reward
// may have changed.
void UIGauge_RewardItem::RefreshState() {
    if (!_row) return;
    _reward_state = Challenge_Extention::getRewardState(*_row);
    btn_get_reward->interactable = _reward_state == Challenge_Extention::claimable;
    setShown(ready_effect, _reward_state == Challenge_Extention::claimable);
    setShown(received_mark, _reward_state == Challenge_Extention::received);
    setShown(active_marker, _reward_state != Challenge_Extention::received);
    img_base->color = _reward_state == Challenge_Extention::not_reached ? ColorList::grey : ColorList::white;
}

void UIGauge_RewardItem::SetAniTrigger(bool just_claimed) {
    if (!node()->activeInScene()) return;  // it plays when it can be seen
    switch (_reward_state) {
        case Challenge_Extention::received:
            return fire(animator, just_claimed ? "get_reward" : "default");
        case Challenge_Extention::not_reached:
            return fire(animator, "default");
        case Challenge_Extention::claimable:
            // The exchange spends the flag at the first call that gets here, and later calls play
            // get_idle. Setup doesn't renew it, and a hidden item keeps it, having returned above.
            return fire(animator, std::exchange(_new_product, false) ? "new_enable" : "get_idle");
    }
}

void UIGauge_RewardItem::OnBtnGetReward() {
    if (_reward_state == Challenge_Extention::claimable) _reward_callback(this);
}

void UIGauge_Board::Setup(Rows<RefChallengeModeAccTimeReward> rows, const UIGauge_RewardItem::Callback& callback,
                          int value) {
    if (rows.empty()) return;
    hideEach(flare, arrival_effect, flare_particles);
    setShown(source_item, false);
    stableSort(rows, [](const auto& a, const auto& b) { return a->season_acc_play_time < b->season_acc_play_time; });
    const int count = static_cast<int>(rows.size());
    // A reward at time 0 stands on the left end; otherwise that end is left free for the start.
    // Times 0, 10, 30 take positions 0 to 2 in two sections, and times 10, 20, 40 take positions 1
    // to 3 in three. The minimum of 1 keeps a lone reward at 0 from causing a division by zero.
    const int first_position = rows.front()->season_acc_play_time == 0 ? 0 : 1;
    _max_section_count = std::max(count - 1 + first_position, 1);
    for (int index = 0; index < count; ++index) {
        const auto item = _list_reward_item.take(index, source_item, gauge_root);
        place(item->node(), index + first_position);
        item->Setup(rows[index], callback);
        item->SetAniTrigger(false);
    }
    _list_reward_item.hideFrom(count);
    _current_value = value;
    // Sorted above, so the last row holds the greatest time.
    _max_value = rows.back()->season_acc_play_time;
    computeWeights(rows);
    setFill(fillOf(value));
    node()->setActive(true);
}

// Those at the ends stay inside the gauge.
void UIGauge_Board::place(Ref<Node> item, int position) const {
    const engine::Rect gauge = img_gauge_base->node()->rect();
    const float inward = position == 0 ? 1 : position == _max_section_count ? -1 : 0;
    // On a gauge 300 wide with three sections, position 1 lies 100 from the low edge, and position
    // 3 at 300 less half an item.
    const float x =
        gauge.low.x + gauge.width() * position / _max_section_count + inward * source_item->node()->size().x / 2;
    item->setPosition({x, item->position().y, item->position().z});
}

void UIGauge_Board::computeWeights(const Rows<RefChallengeModeAccTimeReward>& rows) {
    _dic_weight_value.clear();
    _default_section_ratio = 1.0f / static_cast<float>(_max_section_count * div_section);
    int previous = 0;
    for (const auto& row : rows) {
        // A reward at time 0 ends no stretch, so it gets no weight.
        if (row->season_acc_play_time <= 0) continue;
        const int step = (row->season_acc_play_time - previous) / div_section;
        for (int part = 1; part <= div_section; ++part)
            if (const int point = previous + part * step; !_dic_weight_value.contains(point))
                _dic_weight_value.add(point, static_cast<float>(step) / static_cast<float>(_max_value));
        previous = row->season_acc_play_time;
    }
}

// Gives what must be added to a time to bring the fill to its place on the evenly divided gauge.
// With rewards at 10 and 40 and one step per stretch, the shares of time are 0.25 and 0.75, and
// each section is 0.5. For 10 this yields (0.5 - 0.25) * 40 = 10, and the fill becomes 20 / 40 =
// 0.5, right at the first reward. The loop relies on the points rising.
int UIGauge_Board::WeightValue(int value) const {
    if (value == 0 || value == _max_value) return 0;
    float of_gauge = 0, of_time = 0;
    for (const auto& [point, weight] : _dic_weight_value) {
        of_gauge += _default_section_ratio;
        of_time += weight;
        if (point >= value) break;
    }
    return toInt32(std::ceil((of_gauge - of_time) * static_cast<float>(_max_value)));
}

float UIGauge_Board::fillOf(int value) const {
    if (_max_value == 0 || value == 0) return 0;
    return _max_value <= value ? 1 : static_cast<float>(value + WeightValue(value)) / static_cast<float>(_max_value);
}

void UIGauge_Board::setFill(float fill) {
    img_gauge_fill->fill_amount = fill;
    flare->setPosition({img_gauge_base->node()->rect().at({fill, 0}).x, flare->position().y, 0});
}

void UIGauge_Board::ProductFillGauge(int product_value) {
    // The target is computed now, with the present weights, not after the waits.
    start(UIMain::instance(), fillUpTo(fillOf(product_value)));
}

Routine UIGauge_Board::fillUpTo(float fill) {
    // Nothing moves while the opponent search covers the screen.
    co_await Until{[] { return !UISearchOpponent::isShown(); }};
    co_await Seconds{0.5};
    setShown(flare, true);
    // Stops a fill still under way, or two tweens would write the same gauge.
    _ltdesc.cancel();
    _ltdesc = tween(node(), img_gauge_fill->fill_amount, fill, gauge_product_time, engine::Ease::linear,
                    [this](float now) { setFill(now); });
    co_await Until{[this] { return !_ltdesc.running(); }};
    setShown(flare, false);
    // setFill moved the flare along with the fill, so its position is where the fill ended.
    arrival_effect->setPosition(flare->position());
    setShown(arrival_effect, true);
    co_await Seconds{gauge_product_complete_delay};
    OnCmplete_();
}

// The new set-up also starts each item's animation.
void UIGauge_Board::OnCmplete_() {
    UIChallengeModeInfo::instance()->RefreshRewardInfo();
}

}  // namespace tarnhold
