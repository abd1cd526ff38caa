/*
 * Shows the hero's active skill as a button that can be ready, cooling down, on its way to being
 * used, or turned into a cancel button. The skills come from the brain's hero card, and whether
 * they can be used now from the actor in the field. CheckState picks one of five states,
 * ChangeState swaps the use and cancel faces, and UpdateGauge fills in cost, cooldown and charges
 * according to _cur_state.
 */
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"

#include "core/constants/Const.h"
#include "engine/picture/PresentationHandles.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "ui/battle/Hud.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_HeroSkill::SetupMatchData(const Card& card) {
    UICardDeck_ItemBase::SetupMatchData(card);
    _hero_card = std::dynamic_pointer_cast<LogicMatchCard_Hero>(card);
    _skill = _brain->getHeroCard()->skills()[Const::HeroSkillType_Active];
    _cancel_skill = _brain->getHeroCard()->skills()[Const::HeroSkillType_CancelActive];
    // Called for what it takes, not for its answer: the revisions of the new skills become the
    // known ones.
    CheckNeedUpdate();
}

void UICardDeck_Item_HeroSkill::SetupBasic(const Card& card) {
    for (const Ref<Image>& image : {image_icon, gauge_cooltime_use->target, cancel_icon, gauge_cooltime_cancel->target})
        cardHelper().getSkillIconSprite(*card, into(image));
    setShown(eff_able_skill, false);
    gauge_cooltime_use->target->fill = engine::Fill::radial;
}

void UICardDeck_Item_HeroSkill::SetSelected(bool on) {
    setShown(selected, on);
}

// Hands out a reference to a member, which may hold null; refreshCost tests for that.
const Shared<LogicMatchHeroSkill>& UICardDeck_Item_HeroSkill::current_skill() const {
    const auto hero = heroInField();
    return _cancel_skill && hero && hero->canCancelActiveSkill() ? _cancel_skill : _skill;
}

Ptr<LogicHero> UICardDeck_Item_HeroSkill::heroInField() const {
    return card() && _hero_card && _hero_card->state() == Const::HeroState_InField ? _brain->getHeroActor() : nullptr;
}

bool UICardDeck_Item_HeroSkill::CheckNeedUpdate() {
    const bool skills_changed =
        takeRevisions({{_skill_revision, revisionOf(_skill)}, {_cancel_skill_revision, revisionOf(_cancel_skill)}});
    return takeCardRevisions() || skills_changed;
}

// The first match wins. With a cancel skill the charges aren't looked at. Without one, a skill of
// at most 1 charge is State_Use even while it cools down; one of at most 3 with 0 left is
// State_NoStack.
int UICardDeck_Item_HeroSkill::CheckState() {
    if (!_brain) return State_NoStack;
    const auto hero = heroInField();
    if (!hero || hero->isDeploying() || hero->isReturning()) return State_Hero_In_Deck;
    if (hero->isMovingForUseActiveSkill()) return State_WillUse;
    if (_cancel_skill) return hero->canCancelActiveSkill() ? State_Cancel : State_Use;
    const auto& active = hero->getSkillActive();
    return active && (active->getStackCountMax() < 2 || active->getStackCount() != 0) ? State_Use : State_NoStack;
}

void UICardDeck_Item_HeroSkill::ChangeState(int state) {
    // A state outside 1 to 5 leaves the last face standing.
    if (state < State_Hero_In_Deck || state > State_NoStack) return;
    const bool cancels = state == State_Cancel;
    _interactable = cancels || state == State_Use;
    image_icon->material = gauge_cooltime_use->target->material =
        _interactable ? nullptr : Const::Material_Grayscale_Bright;
    setShown(tr_use, !cancels);
    setShown(image_icon, !cancels);
    setShown(gauge_cooltime_use->target, !cancels && state != State_WillUse);
    setShown(tr_cancel, cancels);
    setShown(cancel_icon, cancels);
    setShown(gauge_cooltime_cancel->target, cancels);
}

void UICardDeck_Item_HeroSkill::UpdateGauge(bool update_now) {
    refreshCost();
    if (!_skill) return;
    // CheckState gives State_Cancel only when _cancel_skill is set, so it can be dereferenced
    // here.
    if (_cur_state == State_Cancel) {
        gauge_cooltime_cancel->SetGauge(getCoolTimeRatio(*_cancel_skill), update_now);
        showCountdown(getCoolTimeSecond(*_cancel_skill));
    } else if (_cur_state != State_WillUse) {
        showCoolTime(update_now);
    }
    showCharges();
}

// That of the skill, not of the hero whose card it holds.
void UICardDeck_Item_HeroSkill::refreshCost() {
    const int cost = current_skill() ? current_skill()->getMana() : 0;
    setShown(tr_cost, cost > 0);
    txt_cost->text = numberText(cost);
    txt_cost->color = _brain->getMana().toInt() < cost ? color_red : color_white;
}

void UICardDeck_Item_HeroSkill::showCoolTime(bool update_now) {
    const bool counts_attacks = dynamic_cast<const LogicMatchHeroSkill_AttackCount*>(_skill.get());
    // An attack-count skill shows the plain count from getRemainCoolTime, the others show seconds.
    const int left = counts_attacks ? _skill->getRemainCoolTime() : getCoolTimeSecond(*_skill);
    gauge_cooltime_use->SetGauge(getSingleStackCoolTimeRatio(*_skill), update_now);
    showCountdown(left);
    // With more than one charge, showCharges decides on the effect.
    if (_skill->getStackCountMax() > 1) return;
    if (left >= 1) return setShown(eff_able_skill, false);
    // An effect that is already on stops here, so the sound plays once as the countdown runs out
    // and not on every update.
    if (counts_attacks || eff_able_skill->active()) return;
    setShown(eff_able_skill, true);
    playHudSound("battle_skill_on", node());
}

void UICardDeck_Item_HeroSkill::showCharges() {
    if (_skill->getStackCountMax() < 2) return setShown(icon_stack_gauge, false);
    const int charges = _skill->getStackCount();
    setShown(icon_stack_gauge, charges > 0);
    setShown(eff_able_skill, charges > 0);
    txt_stack_count->text = numberText(charges);
    icon_stack_gauge->fill_amount = getCoolTimeRatio(*_skill);
}

void UICardDeck_Item_HeroSkill::OnPointerDown() {
    // The lock silences the click, but the base still gets the press.
    if (!_lock_event) playHudSound("button_click_03", node());
    UICardDeck_ItemWithTooltip::OnPointerDown();
}

}  // namespace tarnhold
