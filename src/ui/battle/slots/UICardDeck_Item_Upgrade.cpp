/*
 * Keeps the castle upgrade button in step with the match. Init binds the brain and reads the
 * prices; from then on onFrame derives a state from the brain, calls ChangeState when it differs
 * from the last one, and refreshes the visible gauge or count each time. ChangeState handles what
 * is fixed for a state, UpdateGauge what moves within it. Two separate tutorial locks can hold the
 * button back: _lock_event bars the tooltip and shades the icon, while _tutorial_lock stops the
 * state updates.
 */
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/battle/boards/UIUnlockBoard.h"

#include "core/constants/Const.h"
#include "engine/animation/Particles.h"
#include "engine/picture/PresentationHandles.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/framework/Kit.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

void UICardDeck_Item_Upgrade::Init(LogicMatchBrain& match_brain) {
    _match_client = UICardDeck2::instance()->getMatchClient();
    _brain = &match_brain;
    _tier2_cost = RefMatchConfig::GetValueInt(Const::MatchConfig_Upgrade_Tier2_Cost);
    _tier3_cost = RefMatchConfig::GetValueInt(Const::MatchConfig_Upgrade_Tier3_Cost);
    setShown(txt_upgrade_remain_time, false);
    setShown(root_cards, false);
    setShown(node(), true);
    setShown(ps_available, false);
    setShown(ps_select, false);
    button()->setEnabled(true);
    // Must be known before the price is written, since highestTier is 2 in the tutorial and 3
    // otherwise.
    _is_tutorial = UITutorial_TEST::instance()->is_start_step();
    RefreshUpgradeCost(false);
    _lock_event = false;
    // Zero is none of the states, so the first frame that gets as far as CheckState is sure to
    // call ChangeState.
    _cur_state = 0;
}

// Of the next upgrade, after one that is under way.
void UICardDeck_Item_Upgrade::RefreshUpgradeCost(bool start) {
    // At tier 1 with an upgrade under way this gives 2, so the price of tier 3 is shown, or a dash
    // in the tutorial. Without a match it gives 0, which also ends in a dash.
    const int tier = _match_client ? _brain->getTier() + (isUpgrading() ? 1 : 0) : 0;
    txt_cost->text = tier > 0 && tier < highestTier() ? numberText(costAbove(tier)) : "-";
    setShown(ps_start, start);
}

Ref<Button> UICardDeck_Item_Upgrade::button() const {
    return node()->get<Button>();
}

void UICardDeck_Item_Upgrade::onFrame() {
    // The sparks are drawn over all screens, and the board covers this button.
    for (const auto& sparks : {ps_available, ps_start})
        sparks->node()->get<engine::ParticleRenderer>()->setEnabled(!UIUnlockBoard::isShown());
    // The sparks above are handled first, so they still give way to the board while the tutorial
    // holds the button.
    if (_tutorial_lock || !_match_client) return;
    image_icon->shade = _lock_event || UITargetLock::isScreenLocked() ? UICardDeck_ItemBase::color_barred : Color();
    // Compared first, because ChangeState restarts the sparks and resets materials, which should
    // not happen on every frame.
    if (const int state = CheckState(); state != _cur_state) ChangeState(_cur_state = state);
    UpdateGauge(false);
}

// The first match wins. The highest tier is ruled out before any price is compared, as costAbove
// would return the tier 3 price there too. Cards come before mana, and mana equal to the price is
// enough.
int UICardDeck_Item_Upgrade::CheckState() const {
    if (isUpgrading()) return State_WaitUpgradeTime_;
    if (_brain->getTier() == highestTier()) return State_Upgrade_Max_;
    if (!_brain->checkUpgradeTownHall_UnlockCondition()) return State_NotEnoughCards_;
    return _brain->getMana().toInt() < costAbove(_brain->getTier()) ? State_NotEnoughMana_ : State_Available_;
}

int UICardDeck_Item_Upgrade::neededCards() const {
    // Any tier but 1 gets the condition for tier 3.
    return RefMatchConfig::GetValueInt(_brain->getTier() == 1 ? Const::MatchConfig_Upgrade_Tier2_Unlock_Condition
                                                              : Const::MatchConfig_Upgrade_Tier3_Unlock_Condition);
}

bool UICardDeck_Item_Upgrade::isUpgrading() const {
    const auto castle = _brain->getTownHallActor();
    return castle && castle->isUpgrading();
}

void UICardDeck_Item_Upgrade::ChangeState(int state) {
    const bool lacks_cards = state == State_NotEnoughCards_;
    setShown(root_cards, lacks_cards);
    node()->get<Image>()->material = lacks_cards || state == State_Upgrade_Max_ ? Const::Material_Grayscale : nullptr;
    // Leaves before the gauges are switched, so they stay shown or hidden as the previous state
    // had them.
    if (state == State_Upgrade_Max_) return showHighestTier();
    using Slot = UICardDeck_ItemBase;
    const bool available = state == State_Available_, saving = state == State_NotEnoughMana_;
    const bool building = state == State_WaitUpgradeTime_;
    image_icon->material = gauge_mana->target->material =
        saving || lacks_cards ? Const::Material_Grayscale_Bright : nullptr;
    image_icon->color = available ? Slot::color_white : Slot::color_under_gauge;
    // During building the price keeps its last colour, as it already belongs to the upgrade after
    // this one.
    if (!building) txt_cost->color = saving ? Slot::color_red : Slot::color_white;
    setShown(gauge_mana, saving);
    setShown(gauge_upgrade_time, building);
    setShown(txt_upgrade_remain_time, building);
    gauge_upgrade_time->target->material = nullptr;

    if (!available) return ps_available->stop();
    // In the tutorial the sparks are played without being switched on here.
    if (!_is_tutorial) setShown(ps_available, true);
    ps_available->play();
    setShown(ps_start, false);
}

void UICardDeck_Item_Upgrade::showHighestTier() {
    for (const Ref<Image>& image : {image_icon, gauge_mana->target, gauge_upgrade_time->target})
        image->material = Const::Material_Grayscale_Bright;
    gauge_upgrade_time->SetGauge(1, true);
    setShown(txt_upgrade_remain_time, false);
    setShown(ps_available, false);
    // ChangeState never enables it again; Init does so for the next match.
    button()->setEnabled(false);
}

void UICardDeck_Item_Upgrade::UpdateGauge(bool update_now) {
    if (_cur_state == State_WaitUpgradeTime_) {
        // Needs no null check: this state was chosen only after isUpgrading had found a castle.
        const auto castle = _brain->getTownHallActor();
        gauge_upgrade_time->SetGauge(castle->getUpgradeRatio(), update_now);
        txt_upgrade_remain_time->text = numberText(secondsLeft(castle->getUpgradeRemainFrame()));
    } else if (_cur_state == State_NotEnoughMana_) {
        // 4 mana towards a price of 8 fills half. The state ends once the price is reached.
        gauge_mana->SetGauge(_brain->getMana().toFloat() / static_cast<float>(costAbove(_brain->getTier())),
                             update_now);
    } else if (_cur_state == State_NotEnoughCards_) {
        txt_cards->text = formatText("{0}/{1}", _brain->getCardDeck().getUnlockedCount(), neededCards());
    }
}

void UICardDeck_Item_Upgrade::OnPointerDown() {
    if (!_lock_event) UICardDeck_Item_Tooltip::instance()->SetupUpgradeInfo(this);
}

void UICardDeck_Item_Upgrade::OnPointerUp() {
    if (!_lock_event) UICardDeck_Item_Tooltip::instance()->StartHide();
}

void UICardDeck_Item_Upgrade::SetLockForTutorial() {
    // Unlike SetTutorialLock, this lets onFrame go on, so a change of state can still replace the
    // material set here.
    _lock_event = true;
    image_icon->material = Const::Material_Grayscale;
}

void UICardDeck_Item_Upgrade::UnlockForTutorial() {
    _lock_event = false;
    image_icon->material = nullptr;
}

void UICardDeck_Item_Upgrade::SetTutorialLock(bool lock) {
    // Freezes state and gauges as they are, since onFrame returns early while this is set.
    _tutorial_lock = lock;
    if (lock) setShown(ps_available, false);
    button()->setEnabled(!lock);
}

}  // namespace tarnhold
