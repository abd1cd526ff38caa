/*
 * Runs a healing stance made of two parts: the hero, who holds herself in place with buffs, and an
 * aura field, which heals on its own clock. The hero keeps a pointer to the field while it lasts
 * and uses it to cancel or weaken it. OnAuraEnd drops the buffs and the pointer. The card's
 * revision goes up whenever the stance starts, weakens or ends.
 */
#include "match/actors/kinds/heroes/LogicHero_Nastica.h"

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

// The stance

void LogicHero_Nastica::init() {
    LogicHero::init();
    _aura_field = {};
}

void LogicHero_Nastica::UseActiveSkill(Vector2 position) {
    LogicHero::UseActiveSkill(position);
    const int duration = timer().timeToFrameRound(skillParam(idx_skill_param_keep_duration).toFloat());
    aura_end_frame = currentFrame() + duration;
    _hero_card->addRevision();
    _aura_field = _field->getAuraFieldManager().CreateAuraField<SiegeAuraField>(
        *this, LogicAuraField::AuraType::Normal, duration, skillParam(idx_skill_param_effecting_range), _team_type);
    _aura_field->SetCancelable(true);
    // She stuns herself to stay rooted. Her own team is passed as the source, so
    // beforeAddBuffEffect does not take this stun for an enemy's and cancel the skill.
    AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_Stun, duration, IntFloat::one, {});
    AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_Mass, duration, IntFloat::maxValue, {});
}

void LogicHero_Nastica::CancelActiveSkill() {
    if (!_aura_field) return;
    // Cleared first, so that canCancelActiveSkill turns false and a later return command leaves
    // the weakened aura alone.
    _aura_field->SetCancelable(false);
    if (!_rune_option) return _field->getAuraFieldManager().unregister(*_aura_field);
    // The rate applies from the next tick on: with 0.5, a tick of 100 heals 50. The stun goes so
    // that she can walk, while the mass buff stays until it runs out or the aura ends.
    _aura_field->SetPowerPerfomence(_rune_option->AppliableValue1());
    RemoveBuffEffect(buff_id, Const::BuffType_Stun);
    _hero_card->addRevision();
    raise(LogicEventConst::Actor::hero_rune_notice);
}

void LogicHero_Nastica::OnAuraEnd(LogicAuraField&) {
    raise(LogicEventConst::Actor::hero_end_active_skill);
    RemoveBuffEffect(buff_id, Const::BuffType_Stun);
    RemoveBuffEffect(buff_id, Const::BuffType_Mass);
    _aura_field = {};
    _hero_card->addRevision();
}

void LogicHero_Nastica::beforeAddBuffEffect(Const::TeamType attacker_team_type, int attacker_id, Const::BuffType type) {
    if (type == Const::BuffType_Stun && attacker_team_type != _team_type && attacker_id != _id) CancelActiveSkill();
}

void LogicHero_Nastica::StartCommand_Return(int remain_frame) {
    LogicHero::StartCommand_Return(remain_frame);
    if (canCancelActiveSkill()) CancelActiveSkill();
}

bool LogicHero_Nastica::isNotOnlySelfStunned() const {
    // Her own stun alone counts 1 and gives false. A second stun makes 2 and gives true, and so
    // does having no stun of her own.
    return GetBuffCounts(Const::BuffType_Stun) >= 2 || !getBuffManager().hasBuff(buff_id, Const::BuffType_Stun);
}

// The healing

void LogicHero_Nastica::SiegeAuraField::start() {
    LogicAuraField::start();
    const auto owner = dynamic_cast<const LogicHero*>(getOwner().get());
    if (!owner) return;
    _ref_skill = owner->getSkillActive()->getRefSkill();
    // The total is spread over the ticks. With 6 seconds, an interval of 0.5, 2400 health and a
    // ratio of 0.5, there are 12 ticks of 100. Health is read once, so later changes to her
    // maximum don't alter the ticks.
    const IntFloat ticks = _ref_skill->param2 / _ref_skill->param3;
    _single_heal_power = owner->getHpMax() * _ref_skill->param4 / ticks;
}

void LogicHero_Nastica::SiegeAuraField::doStepInternal() {
    const LogicTimer& timer = _field->getMatchRoom().getTimer();
    // The frame starts at 0, so the first step heals at once.
    if (timer.frame < _next_heal_frame) return;
    _next_heal_frame = timer.futureFrameRound(_ref_skill->param3.toFloat());
    RangeHealTargets();
}

void LogicHero_Nastica::SiegeAuraField::RangeHealTargets() {
    constexpr int range_hit_type = 3, range_hit_mass = 99, range_hit_max = 99, marker_frames = 10;
    const Ptr<LogicActor> owner = getOwner();
    if (!owner) return;
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    // The enemies of the other team are the own one.
    _field->pickRangeHitActors(_position, _ref_skill->param1, range_hit_type, range_hit_mass,
                               owner->getOpponentTeamType(), true, true, *hits);
    if (hits->size() > range_hit_max) hits->resize(range_hit_max);
    for (const LogicRangeHitData& hit : *hits) {
        LogicActor& actor = *hit.actor;
        // Skipped actors have already taken a place under the cap above.
        if (actor.GetBuffCounts(Const::BuffType_Provocation) > 0 || hit.damage_ratio <= IntFloat::zero) continue;
        const IntFloat amount = _applyHealPower();
        actor.Heal(amount, false);
        owner->getOwnerBrain()->AddStatistics_HealAmount(amount, *owner, actor);
        actor.AddBuffEffect(owner->getTeamType(), owner->getID(), buff_id, Const::BuffType_Heal, marker_frames, {}, {});
    }
}

void LogicHero_Nastica::SiegeAuraField::hashState(StateHash& hash) const {
    LogicAuraField::hashState(hash);
    hash.add(_next_heal_frame, _single_heal_power, _power_performance_rate, IsCancelable);
}

}  // namespace tarnhold
