/*
 * Drives a hero's bar from the hero's logic actor, its brain and its two skills, active and
 * cancel. Setup caches the skills with their revisions, updateFixed compares these with the
 * current ones, and only a change leads to a redraw of the tier or the charge. UpdateStatus
 * decides what fog, team and debug mode let the player see, and then refreshes the charge too.
 * showFullLook remembers the last look, so that the animator gets a trigger only when it changes.
 */
#include "ui/battle/field/UIActorStatus_Hero.h"

#include "core/constants/Const.h"
#include "engine/loop/Clocks.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "ui/battle/Hud.h"
#include "ui/battle/field/UIActorStatusRoot.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIActorStatus_Hero::Setup(Ref<UIActorStatusRoot> owner, Actor actor) {
    setShown(root_active_notice, false);
    actor.as<MatchClientHero>()->SetNoticeHandler(Ref(this));
    // The cast is to a reference, so an actor that isn't a LogicHero throws here instead of
    // leaving a null pointer for later.
    _hero_logic_actor = &dynamic_cast<LogicHero&>(*actor->getLogicActor());
    const auto card = _hero_logic_actor->getOwnerBrain()->getHeroCard();
    _tier = _hero_logic_actor->getOwnerBrain()->getTier();
    _skill = card->skills()[Const::HeroSkillType_Active];
    _cancel_skill = card->skills()[Const::HeroSkillType_CancelActive];
    _skill_revision = revisionOf(_skill);
    _cancel_skill_revision = revisionOf(_cancel_skill);
    _full_gauge = false;
    _skill_gauge_grid_list.clear();
    if (txt_new_level) txt_new_level->text = numberText(card->getGrowthLevel());
    // The fields above are filled first, so that an override reached from the base Setup already
    // finds this hero's data.
    UIActorStatus_WithShield::Setup(owner, actor);
    UpdateTier();
}

void UIActorStatus_Hero::updateFixed() {
    UIActorStatus_WithShield::updateFixed();
    if (takeRevision(_tier, logic().getOwnerBrain()->getTier())) UpdateTier();
    if (takeRevisions({{_skill_revision, revisionOf(_skill)}, {_cancel_skill_revision, revisionOf(_cancel_skill)}}))
        refreshSkillGauge();
}

void UIActorStatus_Hero::UpdateTier() {
    // A tier outside 1 to 3 leaves the label's text as it was, while the gauge grid is still
    // updated.
    if (_tier >= 1 && _tier <= 3) level->text = uiText(formatText("DECK_TAB_Tier{0}", _tier));
    UpdateGaugeGrid();
}

void UIActorStatus_Hero::ShowActiveNotice(const std::string& notice) {
    fire(node()->get<Animator>(), "notice");
    txt_active_notice->text = notice;
}

void UIActorStatus_Hero::UpdateStatus() {
    const bool debug = room().getConfig_BattleDebug(), own = _actor->isPlayerTeam();
    // Fog hides only an opponent that isn't revealed; own heroes are never fogged, and debug mode
    // lifts it for both sides.
    _fog_out = !debug && !own && !isRevealed();
    if (const bool shown = debug || (!_fog_out && logic().canPick()); shown != _show_gauge)
        showGauge(_show_gauge = shown);

    const bool provokes = logic().GetBuffCounts(Const::BuffType_Provocation) >= 1;
    // An opponent's label needs only to be out of the fog, while an own hero must also be
    // pickable, unless debug mode is on. Provocation hides the label in each case.
    setShown(level, !provokes && !_fog_out && (debug || !own || logic().canPick()));
    showShield(isShieldTouched());
    level->node()->setAnchoredPosition({level->node()->anchoredPosition().x, isShieldTouched() ? 10.0f : 22.0f});

    if (_show_gauge && fill(hp_gauge, hp_gauge_highlight, _actor->getHPRatio()) < 0) StartHitAnimation();
    followHealth();
    _updated_frame = engine::frameCount();
    refreshSkillGauge();
}

bool UIActorStatus_Hero::isShieldTouched() const {
    const LogicActor& hero = logic();
    // A fallen hero has neither health nor shield left, and an empty shield then doesn't count as
    // touched. With health left, a shield of 30 out of 100 does, and so does one of 0 out of 100.
    const bool fallen = hero.getHp() <= IntFloat::zero && hero.getShield() <= IntFloat::zero;
    return hero.getShield() < hero.getShieldMax() && !fallen && !_fog_out;
}

void UIActorStatus_Hero::refreshSkillGauge() {
    if (!_skill) return;
    const float ratio = _skill->getCoolTimeRatio();
    if (const int most = _skill->getStackCountMax(); most > 1) {
        // Whole charges and the one in progress share the gauge: 2 charges of 3 with the next half
        // done fill (2 + 0.5) / 3, about 0.83. The full look starts with the first charge in hand.
        skill_gauge->fill_amount = (static_cast<float>(_skill->getStackCount()) + ratio) / static_cast<float>(most);
        if (!_skill_gauge_grid_list.divides(most))
            _skill_gauge_grid_list.lay(_owner->gauge_grid_source, skill_gauge_stroke->node(), most,
                                       UIData::getGauge_Grid(2));
        return showFullLook(_skill->getStackCount() > 0);
    }
    // Must be tested before fill_amount is overwritten below, as the old fill is what tells that
    // the count has moved.
    if (dynamic_cast<const LogicMatchHeroSkill_AttackCount*>(_skill.get()) && skill_gauge->fill_amount != ratio)
        fire(skill_gauge_animator, "scale_gauge");
    const bool cancels = _cancel_skill && _hero_logic_actor->canCancelActiveSkill();
    skill_gauge->fill_amount = cancels ? _cancel_skill->getCoolTimeRatio() : ratio;
    showFullLook(skill_gauge->fill_amount == 1);
}

// A hidden animator forgets its state.
void UIActorStatus_Hero::showFullLook(bool full) {
    // Forgetting the look here makes the next call on a visible, full gauge send enable_gauge
    // again.
    if (!skill_gauge_animator->node()->activeInScene()) return void(_full_gauge = false);
    if (std::exchange(_full_gauge, full) == full) return;
    if (full) skill_gauge_animator->resetTrigger("scale_gauge");
    skill_gauge_animator->setTrigger(full ? "enable_gauge" : "disable_gauge");
}

}  // namespace tarnhold
