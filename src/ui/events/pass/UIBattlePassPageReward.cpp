/*
 * Runs the reward page: it feeds the list's rows, aims the two jump buttons, claims all waiting
 * rewards and stages a change of level. refreshRewardData has to precede a refill, because the row
 * count and the choice of source row both come from _list_reward. Rows report when they are filled
 * or released, and each report recomputes the jump targets. A level change runs through Start,
 * RefreshItem and End in that order, with _product_level_up keeping newly filled rows out of sight
 * in between.
 */
#include "ui/events/pass/UIBattlePassPageReward.h"

#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassItemOwner.h"
#include "ui/events/pass/UIBattlePassItemReward.h"
#include "ui/framework/widgets/UITouchManager.h"

namespace tarnhold {

void UIBattlePassPageReward::ininSingleTon() {
    for (const Ref<Component>& source : std::initializer_list<Ref<Component>>{source_owner_normal, source_owner_bonus,
                                                                              source_normal, source_burn, source_bonus})
        setShown(source, false);
}

void UIBattlePassPageReward::initUserData() {
    hidePage();
    setShown(tr_reward_all, false);
    setShown(tooltip_highlight, false);
    showAll(arr_tr_fast_move, false);
    // Has to be in place before the first refill, since it picks the source row for each index.
    lsr_reward->m_check_function = [this](int index) { return LsrItemCheck(index); };
}

void UIBattlePassPageReward::showPage() {
    node()->setActive(true);
    setup();
    if (!UIBattlePass2::instance()->first_show_product()) start(this, playGauges());
}

Routine UIBattlePassPageReward::playGauges() {
    // Rows filled in this frame have just been set to idle by refreshAll, so the active trigger
    // waits until the frame is over.
    co_await EndOfFrame{};
    for (const auto& row : lsr_reward->node()->below<UIBattlePassItemOwner>(Inactive::count)) row->ActiveGaugeAni();
}

void UIBattlePassPageReward::setup() {
    showAll(arr_tr_fast_move, false);
    refreshRewardData();
    setShown(tr_reward_all, false);
    setShown(tr_effect_active_premium, events::hasPremium());

    std::vector<int> highlighted;
    userData().getBattlePassSpecialRewardStep(highlighted);
    // Rebuilt before the refill below, during which rows mark their steps as in view; clearing it
    // afterwards would lose those marks. Until then each highlighted step counts as out of view.
    _dic_reward_show_state.clear();
    for (const int step : highlighted) _dic_reward_show_state[step] = false;

    txt_free_title->text = uiText("BATTLEPASS_REWARD_TITLE_FREE");
    txt_premium_title->text = uiText("BATTLEPASS_REWARD_TITLE_PREMIUM");
    // Starts a little before the player's step: at mission_step 10 the offset is 7, or 9 once the
    // pass is complete. refill brings values outside the list back into range.
    refill(events::pass().mission_step - (events::isPassComplete() ? 1 : 3));
}

void UIBattlePassPageReward::refreshRootCells() {
    start(UIBattlePass2::instance(), refreshCellsSoon());
}

Routine UIBattlePassPageReward::refreshCellsSoon() {
    co_await Seconds{1};
    lsr_reward->RefreshCells();
}

void UIBattlePassPageReward::activeBurnNotiAni() {
    fire(burn_active_ani, "active");
}

// ---- the list

void UIBattlePassPageReward::refreshRewardData() {
    _list_reward.clear();
    userData().getBattlePassUserRewardList(_list_reward);
    lsr_reward->totalCount = count();
}

void UIBattlePassPageReward::refill(int offset) {
    // Stops three rows before the end: with 31 entries an offset of 40 becomes 28. The inner max
    // matters for lists shorter than three, where the upper bound would otherwise fall below the
    // lower one.
    lsr_reward->RefillCellsFromEndBottom(std::clamp(offset, 0, std::max(0, count() - 3)));
}

Ref<Node> UIBattlePassPageReward::LsrItemCheck(int index) const {
    if (index < 0 || index >= count()) return {};
    // Slot 0 marks the bonus entry, which has its own kind of row.
    return _list_reward[index]->slot_id != 0 ? source_owner_normal->node() : source_owner_bonus->node();
}

void UIBattlePassPageReward::setupRewardItem(int index, UIBattlePassItemOwnerBase& item) {
    // An index past the end gives no step, so setup hides the row and the two steps below have no
    // effect.
    const auto step = index < count() ? _list_reward[index] : nullptr;
    item.setup(step);
    // During a level change a refilled row plays out instead of in and waits for
    // productLevelChange_End to show it.
    if (item.node()->active()) _product_level_up ? item.setRewardDisAppear(1) : item.setRewardAppear(1);
    refreshMoveBtn(step, true);
}

// Finds a step only while its row is active in the list; otherwise the result is empty and must be
// checked.
Ref<UIBattlePassItemOwner> UIBattlePassPageReward::getCurrentStepItem(int step) const {
    for (const auto& row : lsr_reward->node()->below<UIBattlePassItemOwner>(Inactive::skip))
        if (row->user_reward() && row->user_reward()->slot_id == step) return row;
    return {};
}

void UIBattlePassPageReward::MoveScroll(int target_step, float move_speed) {
    // Steps count up while cell indexes count down: among 31 entries, step 10 is sought at cell
    // 20, and a step of 40 is clamped to cell 0.
    if (count() > 0) lsr_reward->SrollToCell(std::clamp(count() - 1 - target_step, 0, count() - 1), move_speed);
}

void UIBattlePassPageReward::moveMyStep() {
    MoveScroll(RefBattlePassStep::getStepID(UIBattlePass2::instance()->last_set_point()), scroll_move_speed);
}

// ---- the buttons that jump

void UIBattlePassPageReward::refreshMoveBtn(const Shared<UserBattlePassStepReward>& step_reward, bool item_active) {
    if (!step_reward || !userData().battle_pass_data_manager()->battle_pass) return;
    // Start values that the first row found replaces. If no row counts, lowest stays above
    // highest, which refreshFastMoveBtn allows for.
    int lowest = count(), highest = 0;
    for (const auto& row : lsr_reward->node()->below<UIBattlePassItemOwnerBase>(Inactive::skip)) {
        const auto& shown = row->user_reward();
        // The bonus has no place in the order of steps. A row on its way out may still be active,
        // so it is left out by its slot id.
        if (!shown || shown->slot_id == 0 || (!item_active && shown->slot_id == step_reward->slot_id)) continue;
        lowest = std::min(lowest, shown->slot_id);
        highest = std::max(highest, shown->slot_id);
    }
    // Only highlighted steps are tracked; without this check the assignment would add each step
    // that scrolls by.
    if (_dic_reward_show_state.contains(step_reward->slot_id))
        _dic_reward_show_state[step_reward->slot_id] = item_active;
    refreshFastMoveBtn(lowest, highest);
}

void UIBattlePassPageReward::refreshFastMoveBtn(int lowest_shown, int highest_shown) {
    // Values that lose against a real step: 0 in the max for below, 100 in the min for above. When
    // neither candidate exists on a side, the two are equal and the button is hidden.
    constexpr int none_below = 0, none_above = 100;
    const int mine = events::PassSteps::getCurrentViewStepID(events::pass());
    const int mine_below = mine < lowest_shown ? mine : none_below;
    // The first condition keeps the player's step from counting as both below and above when no
    // row is shown and lowest exceeds highest.
    const int mine_above = mine >= lowest_shown && mine > highest_shown ? mine : none_above;

    // Rounded up, so rows 5 to 8 give 7. Say the player's step is 12, and highlighted steps 2 and
    // 10 are out of view: the bottom button leads to 2, and the top one to 10, which is nearer
    // than 12. Both then carry the condition icon, as neither leads to the player's step.
    const int middle = lowest_shown + (highest_shown - lowest_shown + 1) / 2;
    int special_below = none_below, special_above = none_above;
    for (const auto& [step, is_in_view] : _dic_reward_show_state) {
        if (!is_in_view && step < middle) special_below = std::max(special_below, step);
        if (!is_in_view && step > middle) special_above = std::min(special_above, step);
    }
    showFastMove(bottom, mine_below == special_below ? no_target : std::max(mine_below, special_below),
                 mine_below >= special_below);
    showFastMove(top, mine_above == special_above ? no_target : std::min(mine_above, special_above),
                 mine_above <= special_above);
}

void UIBattlePassPageReward::showFastMove(int button, int step, bool is_my_step) {
    _fast_move_step[button] = step;
    setShown(arr_tr_fast_move[button], step != no_target);
    if (is_my_step)
        Icons::GetPaymentIcon(events::Reward::battle_pass_point, 0, into(arr_img_fast_move[button]));
    else
        Icons::GetConditionIcon(0, into(arr_img_fast_move[button]));
}

void UIBattlePassPageReward::jump(int button) {
    if (_fast_move_step[button] != no_target) MoveScroll(_fast_move_step[button], scroll_move_speed);
}

// ---- rewards

void UIBattlePassPageReward::productGetReward(Ref<UIBattlePassItemReward> item_reward,
                                              const MsgPackMessage& result_ack) {
    // The row may have scrolled away while the reward was flying. If it still holds a step, only
    // that row is rebuilt; otherwise the whole page is set up again, which also moves the scroll
    // position.
    item_reward->letFly(result_ack, whileAlive(this, [this, row = item_reward->owner_item()] {
                            row && row->user_reward() ? row->refreshAll() : setup();
                        }));
}

void UIBattlePassPageReward::OnBtnRewardAll() {
    namespace StepReward = GameConst::BattlePass::StepReward;
    // One call covers everything, as a range of steps and a mask of tracks. If step 3 still has
    // its free reward and step 5 its premium one, the range is 3 to 5 and the mask holds both
    // tracks. With nothing waiting the mask stays 0 and no call is made.
    int first = count(), last = 0, mask = 0;
    for (const auto& step : _list_reward) {
        // Slot 0 is skipped because the bonus is claimed through a call of its own.
        if (step->slot_id == 0 || !events::PassSteps::isOpenStep(*step) || step->state == StepReward::State::locked)
            continue;
        const int waiting =
            (step->normal_reward_received ? 0 : StepReward::BitMask::basic_mission) |
            (step->premium_reward_received || !events::hasPremium() ? 0 : StepReward::BitMask::secret_mission);
        if (waiting == 0) continue;
        first = std::min(first, step->slot_id);
        last = std::max(last, step->slot_id);
        mask |= waiting;
    }
    if (mask != 0) UIBattlePass2::instance()->callGetStepReward(first, last, mask, [this](const auto&) { setup(); });
}

// ---- a change of the pass's level

void UIBattlePassPageReward::productLevelChange_Start() {
    for (const auto& row : lsr_reward->node()->below<UIBattlePassItemOwnerBase>(Inactive::skip))
        row->setRewardDisAppear(0);
    refreshRewardData();
    // From here on setupRewardItem hides the rows it fills, so that the new state isn't seen
    // before the End step.
    _product_level_up = true;
}

void UIBattlePassPageReward::productLevelChange_RefreshItem() {
    // Keeps leftover scroll speed from carrying the list away from the refilled position. Only
    // productLevelChange_End turns inertia on again, so it must follow.
    lsr_reward->inertia = false;
    refill(0);
}

void UIBattlePassPageReward::productLevelChange_End() {
    // Lowered before the rows appear, so that rows filled from now on come in by themselves.
    _product_level_up = false;
    for (const auto& row : lsr_reward->node()->below<UIBattlePassItemOwnerBase>(Inactive::skip))
        row->setRewardAppear(0);
    lsr_reward->inertia = true;
}

// ---- the tooltip

void UIBattlePassPageReward::changeToolTipState(Ref<Node> rt_target) {
    tooltip_highlight->changeShowState(!tooltip_highlight->node()->active(), rt_target);
}

void UIBattlePassRewardToolTip::changeShowState(bool active, Ref<Node> rt_target) {
    node()->setActive(active);
    // Stored before the early return, so closing by touch, which passes no target, also stops
    // onFrame from following the old one.
    _rt_target = rt_target;
    if (!active) return UITouchManager::RemoveObject(UITouchManager::down, node());
    node()->setWorldPosition(rt_target->worldPosition());
    setDirection();
    // Listens for touches only while open; the next touch then closes it through OnTouchEvent.
    UITouchManager::AddObject(UITouchManager::down, node());
}

void UIBattlePassRewardToolTip::OnTouchEvent(int type) {
    if (type == UITouchManager::down) changeShowState(false, {});
}

void UIBattlePassRewardToolTip::onFrame() {
    if (!_rt_target) return;
    // Follows the icon while the list scrolls beneath it. The direction is worked out again only
    // on request, and reading redirection clears that request.
    node()->setWorldPosition(_rt_target->worldPosition());
    if (std::exchange(redirection, false)) setDirection();
}

// The board is mirrored a second time, so that only the tail turns over.
void UIBattlePassRewardToolTip::setDirection() {
    // A target below the centre of the parent opens the tooltip upward: with the centre at 500 and
    // the target at 200, both scales are -1 in y and cancel out on the board, which is then held
    // by its lower edge and placed at pos_y[0]. A target at 800 gives scale 1, the upper edge and
    // pos_y[1].
    const bool opens_upward = node()->parent()->worldRect().center().y > _rt_target->worldRect().center().y;
    const Float3 scale{1, opens_upward ? -1.0f : 1.0f, 1};
    node()->setScale(scale);
    rt_board->setScale(scale);
    rt_board->setPivot({rt_board->pivot().x, opens_upward ? 0.0f : 1.0f});
    rt_board->setAnchoredPosition({rt_board->anchoredPosition().x, pos_y[opens_upward ? 0 : 1]});
}

}  // namespace tarnhold
