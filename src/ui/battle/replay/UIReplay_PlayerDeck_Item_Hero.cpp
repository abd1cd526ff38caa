/*
 * Shows the hero, the hero's skill and the call home of a recorded match as three items, each
 * filling in steps that the base item declares. CheckState turns the brain's present condition
 * into a number, ChangeState sets the look that belongs to that number, and UpdateGauge writes the
 * ratios and countdowns that go with _cur_state. CheckNeedUpdate compares kept revisions with the
 * current ones and adds those of tier, skills or army to the base's own answer. The skill and the
 * call home share an order class, which holds the skill to give and the one that takes it back.
 */
#include "ui/battle/replay/UIReplay_PlayerDeck_Item_Hero.h"

#include "match/actors/kinds/LogicHero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/slots/UICardDeck_ItemBase.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/framework/views/UICardHeroEdge.h"

namespace tarnhold {

// ---- the hero

void UIReplay_PlayerDeck_Item_Hero::SetupEdge(int edge_level) {
    // The level is kept only if there is an edge; ChangeState reads _edge_level under the same
    // condition, so nothing misses it otherwise.
    if (ui_hero_edge) ui_hero_edge->Setup(_edge_level = edge_level);
}

void UIReplay_PlayerDeck_Item_Hero::OnEdgeAnimation() {
    if (ui_hero_edge) ui_hero_edge->OnEdgeAnimation();
}

void UIReplay_PlayerDeck_Item_Hero::SetupBasic(const Card& card) {
    if (card) cardHelper().getIconSprite(*card, into(image_icon));
    // gauge_grid_source is only the pattern, with its colour, for the grid that UpdateGauge lays,
    // so it is not shown itself.
    hideEach(tr_level_pivot, gauge_grid_source);
}

bool UIReplay_PlayerDeck_Item_Hero::CheckNeedUpdate() {
    // Taken before the base is asked: to the right of || the call would be skipped whenever the
    // base says true, and the new tier would stay unrecorded.
    const bool has_new_tier = takeRevision(_tier, _brain->getTier());
    return UIReplay_PlayerDeck_Item_Base::CheckNeedUpdate() || has_new_tier;
}

// Without a card the result is 0, which ChangeState ignores. A hero in the field who is still
// deploying gives 4 in place of the card's own state.
int UIReplay_PlayerDeck_Item_Hero::CheckState() const {
    if (!_card) return 0;
    const int state = _brain->getHeroCard()->state();
    const Ptr<LogicHero> hero = _brain->getHeroActor();
    return state == Const::HeroState_InField && hero && hero->isDeploying() ? State_HeroInField_Deploy : state;
}

void UIReplay_PlayerDeck_Item_Hero::ChangeState(int state) {
    if (state == 0) return;
    const bool is_dead = state == Const::HeroState_OnDeck_Dead,
               is_home = is_dead || state == Const::HeroState_OnDeck_Alive;
    // The frame tells dead from alive only at home. In the field it keeps what it had, and the
    // whole item is dimmed to 0.35 instead.
    if (ui_hero_edge && is_home) ui_hero_edge->ChangeFrameState(!is_dead, _edge_level);
    image_icon->material = is_dead ? Const::Material_Grayscale_Bright : nullptr;
    setShown(revive_time, is_dead);
    gauge_root->setActive(!is_dead);
    canvas_group->alpha = is_home ? 1 : 0.35f;
}

void UIReplay_PlayerDeck_Item_Hero::UpdateGauge(bool update_now) {
    if (!_brain) return;
    const auto hero = _brain->getHeroCard();
    if (_cur_state == Const::HeroState_OnDeck_Dead)
        revive_time->text = std::to_string(secondsLeft(hero->revive_remain_frame()));
    gauge_hp->SetGauge(hero->hp_ratio(), update_now);
    // The grid is laid again only when hp_grid is not the one it already divides by; without base
    // power the old grid stays.
    const auto power = getRefActorBasePower();
    if (power && !_gauge_grid_list.divides(power->hp_grid))
        _gauge_grid_list.lay(gauge_grid_source, gauge_grid_root, power->hp_grid, gauge_grid_source->color);
}

// ---- an order

void UIReplay_PlayerDeck_Item_Order::takeSkills(const Card& card, int use_type, int cancel_type) {
    // The base goes first, since _brain is read right after it. Without a card both skills are
    // dropped, and UpdateGauge then returns early.
    UIReplay_PlayerDeck_Item_Base::SetupMatchData(card);
    _skill = card ? _brain->getHeroCard()->skills().at(use_type) : nullptr;
    _cancel_skill = card ? _brain->getHeroCard()->skills().at(cancel_type) : nullptr;
}

bool UIReplay_PlayerDeck_Item_Order::CheckNeedUpdate() {
    // Both revisions are taken ahead of the base, so neither is left behind. A missing skill
    // counts as 0, while the kept values start at -1, so even then the first check sees a
    // difference.
    const bool skills_changed =
        takeRevisions({{_skill_revision, _skill ? _skill->getRevision() : 0},
                       {_cancel_skill_revision, _cancel_skill ? _cancel_skill->getRevision() : 0}});
    return UIReplay_PlayerDeck_Item_Base::CheckNeedUpdate() || skills_changed;
}

void UIReplay_PlayerDeck_Item_Order::showCancel(bool cancels) {
    tr_use->setActive(!cancels);
    tr_cancel->setActive(cancels);
}

// ---- the skill

void UIReplay_PlayerDeck_Item_HeroSkill::SetupMatchData(const Card& card) {
    takeSkills(card, Const::HeroSkillType_Active, Const::HeroSkillType_CancelActive);
}

void UIReplay_PlayerDeck_Item_HeroSkill::SetupBasic(const Card& card) {
    if (card) cardHelper().getSkillIconSprite(*card, intoIconAnd({gauge_cooltime_use, gauge_cooltime_cancel}));
}

int UIReplay_PlayerDeck_Item_HeroSkill::CheckState() const {
    if (!_card) return State_Use;
    const Ptr<LogicHero> hero = _brain->getHeroActor();
    // Being in the field is not enough: a hero still deploying or already returning cannot use the
    // skill, so it looks as it does in the deck.
    if (_brain->getHeroCard()->state() != Const::HeroState_InField || !hero || hero->isDeploying() ||
        hero->isReturning())
        return State_Hero_In_Deck;
    // State_Cancel is given only if there is a cancel skill; UpdateGauge dereferences
    // _cancel_skill on the strength of that state.
    return _cancel_skill && hero->canCancelActiveSkill() ? State_Cancel : State_Use;
}

void UIReplay_PlayerDeck_Item_HeroSkill::ChangeState(int state) {
    const bool cancels = state == State_Cancel;
    // The gauge's target shows the same icon, so both must turn grey together.
    image_icon->material = gauge_cooltime_use->target->material =
        state == State_Hero_In_Deck ? Const::Material_Grayscale_Bright : nullptr;
    setShown(image_icon, !cancels);
    setShown(gauge_cooltime_use, !cancels);
    setShown(cancel_icon, cancels);
    setShown(gauge_cooltime_cancel, cancels);
    showCancel(cancels);
}

void UIReplay_PlayerDeck_Item_HeroSkill::UpdateGauge(bool update_now) {
    if (!_skill) return;
    const bool cancels = _cur_state == State_Cancel;
    if (cancels)
        gauge_cooltime_cancel->SetGauge(UICardDeck_ItemBase::getCoolTimeRatio(*_cancel_skill), update_now);
    else
        gauge_cooltime_use->SetGauge(UICardDeck_ItemBase::getSingleStackCoolTimeRatio(*_skill), update_now);
    // What is charged by attacks counts those.
    const LogicMatchHeroSkill& counted = cancels ? *_cancel_skill : *_skill;
    // For these getRemainCoolTime is already the number to show; for the others the remaining time
    // is first turned into seconds.
    const bool counts_attacks = dynamic_cast<const LogicMatchHeroSkill_AttackCount*>(&counted) != nullptr;
    showCountdown(counts_attacks ? counted.getRemainCoolTime() : UICardDeck_ItemBase::getCoolTimeSecond(counted));
    if (icon_stack_gauge) showStacks();
}

void UIReplay_PlayerDeck_Item_HeroSkill::showStacks() {
    // A skill with a maximum of 1 never shows stacks, and one with 0 of 3 hides them until the
    // first is ready.
    const bool has_stacks = _skill->getStackCountMax() >= 2 && _skill->getStackCount() >= 1;
    setShown(icon_stack_gauge, has_stacks);
    setShown(eff_able_skill, has_stacks);
    txt_stack_count->text = std::to_string(_skill->getStackCount());
    icon_stack_gauge->fill_amount = UICardDeck_ItemBase::getCoolTimeRatio(*_skill);
}

// ---- the call home

void UIReplay_PlayerDeck_Return::SetupMatchData(const Card& card) {
    takeSkills(card, Const::HeroSkillType_Return, Const::HeroSkillType_CancelReturn);
}

bool UIReplay_PlayerDeck_Return::CheckNeedUpdate() {
    // Taken first for the same reason as the hero's tier: a true answer from the order class must
    // not skip it.
    const bool army_changed = takeRevision(_return_cost_revision, _brain->getReturnCostRevision());
    return UIReplay_PlayerDeck_Item_Order::CheckNeedUpdate() || army_changed;
}

int UIReplay_PlayerDeck_Return::CheckState() const {
    // The order can be taken back as long as doing so would concern at least one unit of cost;
    // without a brain it counts as not given.
    return _brain && _brain->CalcCancelReturnCost().count >= 1 ? State_Cancel : State_Return;
}

void UIReplay_PlayerDeck_Return::UpdateGauge(bool update_now) {
    // Both gauges run on _skill here, unlike those of the hero's skill, where the cancel gauge
    // follows the cancel skill.
    if (!_skill) return;
    (_cur_state == State_Cancel ? gauge_cancel : gauge_use)
        ->SetGauge(UICardDeck_ItemBase::getCoolTimeRatio(*_skill), update_now);
    showCountdown(UICardDeck_ItemBase::getCoolTimeSecond(*_skill));
}

}  // namespace tarnhold
