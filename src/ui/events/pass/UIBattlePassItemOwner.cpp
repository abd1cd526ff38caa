/*
 * Fills the rows of the battle pass list with reward cells. A row asks the reward page for the
 * entry at its index, the page answers through setup, and refreshAll then rebuilds the cells from
 * the page's source cells. The cells live in _cells, which each refreshAll empties before adding,
 * so a row can be filled repeatedly without doubling them. UIBattlePass2 and its page_reward must
 * exist before a row is filled, since both the source cells and the gauge's point are read through
 * them.
 */
#include "ui/events/pass/UIBattlePassItemOwner.h"

#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassItemReward.h"
#include "ui/events/pass/UIBattlePassPageReward.h"

namespace tarnhold {

namespace {

Ref<UIBattlePassPageReward> passPage() {
    return UIBattlePass2::instance()->page_reward;
}

}  // namespace

void UIBattlePassItemOwnerBase::ScrollCellIndex(int index) {
    // The page looks the index up in its list and calls setup back on this row, then plays the
    // row's animation and updates the jump buttons.
    passPage()->setupRewardItem(index, *this);
}

// The reward is stored before refreshAll, which reads it through user_reward(). With none, the row
// is only hidden: its old cells stay in _cells until the next refreshAll or
// OnDeleteBySceneObjectCache.
void UIBattlePassItemOwnerBase::setup(const Shared<UserBattlePassStepReward>& s_user_reward) {
    _user_reward = s_user_reward;
    _user_reward ? refreshAll() : node()->setActive(false);
}

// Needs a row that holds a reward. With available_step at 5 and no premium, step 5 passes and step
// 6 doesn't; premium lets both pass. A step without a design entry is unavailable even with
// premium.
bool UIBattlePassItemOwnerBase::is_avaliable_step() const {
    const auto step = events::PassSteps::getRefStep(*_user_reward);
    return step && (step->step <= events::pass().available_step || events::hasPremium());
}

// The comparison is strict because this decides whether the player may buy past the step, not
// whether the step itself is open. With available_step at 5 and no premium, step 4 passes and step
// 5 doesn't.
bool UIBattlePassItemOwnerBase::is_paied_avaliable_step_up() const {
    const auto step = events::PassSteps::getRefStep(*_user_reward);
    return step && (step->step < events::pass().available_step || events::hasPremium());
}

void UIBattlePassItemOwnerBase::addCell(Ref<UIBattlePassRewardBase> source, Ref<Node> parent,
                                        const Shared<BattlePassRewardInfo>& reward) {
    const Ref<UIBattlePassRewardBase> cell = _cells.add(source, parent);
    cell->setup(reward, this);
    // Puts the cell at its parent's anchor, whatever offset the source cell has.
    cell->node()->setAnchoredPosition({0, 0});
}

void UIBattlePassItemOwnerBase::setRewardAppear(int index) {
    for (const auto& cell : _cells) cell->setTrigger(index == 1 ? "appear2" : "appear");
}

void UIBattlePassItemOwnerBase::setRewardDisAppear(int index) {
    for (const auto& cell : _cells) cell->setTrigger(index == 1 ? "disappear2" : "disappear");
}

void UIBattlePassItemOwnerBase::OnDeleteBySceneObjectCache() {
    // The reward is taken out of the row before refreshMoveBtn runs, so the page no longer counts
    // this row among those in view, yet still learns which step has left.
    passPage()->refreshMoveBtn(std::exchange(_user_reward, nullptr), false);
    _cells.clear();
}

// ---- a step

void UIBattlePassItemOwner::refreshAll() {
    const UserBattlePassStepReward& step = *user_reward();
    _cells.clear();
    // ActiveGaugeEffect switches the effect on and nothing in this class but a refill switches it
    // off again.
    setShown(tr_effect_gauge, false);

    // Type 0 means that the track has no reward at this step: the empty marker takes the place of
    // a cell. The closing reward is -1, so it does get one.
    setShown(tr_reward_empty_normal, step.normal_reward_type == 0);
    if (step.normal_reward_type != 0)
        addCell(passPage()->source_normal, tr_normal_parent,
                BattlePassRewardInfo::makeRewadInfo(step.slot_id, BattlePassRewardInfo::set_type_normal,
                                                    step.normal_reward_highlight, step.normal_reward_type,
                                                    step.normal_reward_ref_id, step.normal_reward_value,
                                                    step.normal_reward_received));
    setShown(tr_reward_empty_premium, step.premium_reward_type == 0);
    if (step.premium_reward_type != 0)
        addCell(passPage()->source_burn, tr_premium_parent,
                BattlePassRewardInfo::makeRewadInfo(step.slot_id, BattlePassRewardInfo::set_type_premium,
                                                    step.premium_reward_highlight, step.premium_reward_type,
                                                    step.premium_reward_ref_id, step.premium_reward_value,
                                                    step.premium_reward_received));
    refreshItem();
    refreshStepInfo();
    IdleGaugeAni();
}

void UIBattlePassItemOwner::delayRefreshAll(float delay) {
    start(this, refreshAllAfter(delay));
}

Routine UIBattlePassItemOwner::refreshAllAfter(float delay) {
    co_await Seconds{delay};
    refreshAll();
}

void UIBattlePassItemOwner::refreshItem() {
    const bool my_step = user_reward()->slot_id == events::PassSteps::getCurrentViewStepID(events::pass());
    refreshStateBuyRoot(my_step && !events::isPassComplete());
    Icons::GetPaymentIcon(events::Reward::cash, 0, into(img_buy_point_payment));
    txt_buy_point_payment->text = std::to_string(events::pass().cost_for_skip_step);
}

// Here active decides whether the offer is seen at all, and can_buy only how it looks. When the
// next step isn't open yet, the offer stays visible with its other base, without the price icon
// and with a button that doesn't react.
void UIBattlePassItemOwner::refreshStateBuyRoot(bool active) {
    const bool can_buy = is_paied_avaliable_step_up();
    setShown(tr_buy_root, active);
    Icons::GetBattlePassStepBuyBase(!can_buy, into(img_buy_bg));
    setShown(img_buy_point_payment, can_buy);
    tr_buy_root_btn->interactable = can_buy;
}

void UIBattlePassItemOwner::refreshStepInfo() {
    const UserBattlePassStepReward& step = *user_reward();
    const bool is_open = events::PassSteps::isOpenStep(step), is_free = events::PassSteps::isFreeStep(step);
    // With the free reward included, slot ids run one ahead of the number on display: slot 5 reads
    // "4".
    txt_step->text = std::to_string(step.slot_id - (userData().isBattlePassIncludeFreeReward() ? 1 : 0));
    setShown(rt_root_gauge, step.slot_id != 0);
    setGray(txt_step->node(), !is_open);
    Icons::GetBattlePassStepBack(is_open ? 0 : 1, into(img_step_back));
    setShown(img_gauge_base, !is_free);
    setShown(tr_step_base, !is_free);
    setShown(tr_honor_piece, is_free);
    if (const auto design = events::PassSteps::getRefStep(step))
        refreshGauge(design->getSectionPoint(UIBattlePass2::instance()->last_set_point()));
}

// Leaves the fill as it is when the row has no reward, the step has no design or its section has
// no points, which also avoids a division by zero. In a section of 200 points, 50 fill a quarter,
// and 300 are clamped to a full gauge.
void UIBattlePassItemOwner::refreshGauge(float target_value) {
    const auto design = user_reward() ? events::PassSteps::getRefStep(*user_reward()) : nullptr;
    if (design && design->getSectionPoint() > 0)
        img_gauge->fill_amount = std::clamp(target_value / design->getSectionPoint(), 0.0f, 1.0f);
}

void UIBattlePassItemOwner::setRewardAppear(int index) {
    // Brings back the gauge that setRewardDisAppear hid, except on slot 0, which has none.
    refreshStepInfo();
    UIBattlePassItemOwnerBase::setRewardAppear(index);
}

void UIBattlePassItemOwner::setRewardDisAppear(int index) {
    setShown(rt_root_gauge, false);
    UIBattlePassItemOwnerBase::setRewardDisAppear(index);
}

void UIBattlePassItemOwner::ActiveGaugeAni() {
    fire(animator_gauge, "active");
}

void UIBattlePassItemOwner::IdleGaugeAni() {
    fire(animator_gauge, "idle");
}

void UIBattlePassItemOwner::ActiveGaugeEffect() {
    setShown(tr_effect_gauge, true);
}

void UIBattlePassItemOwner::OnBtnBuyPoint() {
    // A purchase hides the offer at once without a full refresh; otherwise it stays on screen.
    UIBattlePass2::instance()->OnBtnBuyPoint(whileAlive(this, [this](bool bought) { setShown(tr_buy_root, !bought); }));
}

// ---- beyond the last step

void UIBattlePassItemOwnerBonus::refreshAll() {
    const UserBattlePassStepReward& listed = *user_reward();
    const auto own = events::PassSteps::getUserStepReward(*userData().battle_pass_data_manager(), 0);
    // What the cell gives (type, reference and value) comes from the player's own entry for step 0
    // if there is one. Slot, highlight and received flag stay those of the listed row, and so does
    // the type that picks the title below.
    const UserBattlePassStepReward& reward = own ? *own : listed;
    _cells.clear();
    addCell(passPage()->source_bonus, tr_item_parent,
            BattlePassRewardInfo::makeRewadInfo(listed.slot_id, BattlePassRewardInfo::set_type_bonus,
                                                listed.normal_reward_highlight, reward.normal_reward_type,
                                                reward.normal_reward_ref_id, reward.normal_reward_value,
                                                listed.normal_reward_received));
    txt_bonus_name->text =
        uiText(listed.normal_reward_type == UIBattlePassRewardBase::closing_reward ? "BATTLEPASS_COMMON_TITLE"
                                                                                   : "BATTLEPASS_BONUS_GOLD_TITLE");
    setShown(tr_root_desc, false);
    setShown(tr_root_info, true);
    txt_bonus_payment->text = std::to_string(userData().getBattlePassExtraRewardPaymentAmount());
    Icons::GetPaymentIcon(events::Reward::battle_pass_point, 0, into(img_bonus_payment));
}

void UIBattlePassItemOwnerBonus::setRewardDisAppear(int index) {
    setShown(tr_root_info, false);
    UIBattlePassItemOwnerBase::setRewardDisAppear(index);
}

}  // namespace tarnhold
