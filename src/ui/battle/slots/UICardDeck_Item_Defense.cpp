/*
 * Runs the return button from two skills of the hero, one that calls units home and one that
 * cancels the call. CheckState asks the brain for both costs, keeps them, and picks the face by
 * whether anything can be cancelled. UpdateGauge and refreshCost then draw from those kept values
 * and _cur_state, so they have to run after it.
 */
#include "ui/battle/slots/UICardDeck_Item_Defense.h"

#include "core/constants/Const.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "ui/battle/Hud.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Defense::Setup(const Card& hero_card) {
    UICardDeck_ItemBase::Setup(hero_card);
    _return_cost_revision = _brain->getReturnCostRevision();
    setShown(tr_cost, !_brain->getMatchRoom().getConfig_ReturnUnitToMana());
    // Inactive images are counted in, because one of the two faces is hidden.
    for (const Ref<Image>& image : node()->below<Image>(Inactive::count)) image->material = nullptr;
}

void UICardDeck_Item_Defense::SetupMatchData(const Card& hero_card) {
    UICardDeck_ItemBase::SetupMatchData(hero_card);
    _skill = _brain->getHeroCard()->skills()[Const::HeroSkillType_Return];
    _cancel_skill = _brain->getHeroCard()->skills()[Const::HeroSkillType_CancelReturn];
    // Called to record the current revisions, with the answer dropped, so that later checks report
    // only newer changes. The skills have to be fetched first.
    CheckNeedUpdate();
}

bool UICardDeck_Item_Defense::CheckNeedUpdate() {
    if (!_card) return false;
    // Kept in a local so that these revisions are taken even when the card's own have changed and
    // || skips its right side.
    const bool orders_changed = takeRevisions({{_skill_revision, revisionOf(_skill)},
                                               {_cancel_revision, revisionOf(_cancel_skill)},
                                               {_return_cost_revision, _brain->getReturnCostRevision()}});
    return takeCardRevisions() || orders_changed;
}

int UICardDeck_Item_Defense::CheckState() {
    const auto home = _brain->CalcReturnCost(), back = _brain->CalcCancelReturnCost();
    _return_cost = home.cost;
    _return_count = home.count;
    _cancel_return_cost = back.cost;
    _cancel_return_count = back.count;
    return _cancel_return_count >= 1 ? State_Cancel : State_Return;
}

void UICardDeck_Item_Defense::ChangeState(int state) {
    setShown(tr_use, state == State_Return);
    setShown(tr_cancel, state == State_Cancel);
    // Both faces accept taps, even during the cool-down.
    _interactable = true;
}

void UICardDeck_Item_Defense::UpdateGauge(bool update_now) {
    refreshCost();
    // Both gauges follow the cool-down of the return skill; the cancel skill is watched only for
    // its revision.
    if (!_skill) return;
    (is_cancel_return() ? gauge_cancel : gauge_use)->SetGauge(getCoolTimeRatio(*_skill), update_now);
    showCountdown(getCoolTimeSecond(*_skill));
}

// That of the order, not of the hero whose card it holds.
void UICardDeck_Item_Defense::refreshCost() {
    // A cancel cost of 30 reads "+30" on the cancel face. On the return face a cost of 40 reads
    // "40", or "?" when the count is 0.
    txt_cost->text = is_cancel_return()   ? formatText("+{0}", _cancel_return_cost)
                     : _return_count != 0 ? numberText(_return_cost)
                                          : "?";
}

void UICardDeck_Item_Defense::OnClick() {
    if (!UICardDeck_Item_Tooltip::instance()->wasRead()) UICardDeck_ItemBase::OnClick();
}

}  // namespace tarnhold
