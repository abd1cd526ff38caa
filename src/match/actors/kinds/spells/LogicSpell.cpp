/*
 * Runs the life that spells share. Spawning lets the subclass work out its frame counters,
 * uncovers the fog around the spell and then installs the update command, which counts
 * _spell_remain_frame down and starts the disappearing when nothing is left. Subclasses that
 * strike call rangeHitTargets, which picks actors in range and hands them to hitTarget, so most of
 * them change only the timing or the effect of a hit.
 */
#include "match/actors/kinds/spells/LogicSpell.h"

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell::init() {
    LogicActor::init();
    _is_none_rvo = true;
    setNonePopulation(true);
}

std::unique_ptr<LogicMatchActorParam> LogicSpell::CreateBattleParam() {
    return std::make_unique<LogicMatchSpellParam>(_ref_data->role_type);
}

void LogicSpell::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicActor::spawn(position, cell_position, field);
    // Runs before the subclass's own spawn code, so an override can rely on the reference data but
    // not on fields that the subclass sets after calling this spawn.
    _calcFrameValue();
    setFogInstanceData();
    setCommand(LogicActorCommand(Const::CommandType::UpdateSpell), &LogicSpell::UpdateCommand_Spell);
}

void LogicSpell::setFogInstanceData() {
    revealArea(getAttackDuration() + IntFloat::two);
}

void LogicSpell::revealArea(IntFloat seconds) {
    using namespace LogicMatchConst;
    LogicMatchFog_InstanceReveal& reveal = _match_fog->createInstanceReveal(*this, 1, _team_type);
    reveal.setBound(FogBoundType::normal, _match_fog->makeBound(getCurrentPos(), getSightRange()));
    reveal.setBound(FogBoundType::bush, _match_fog->makeBound(getCurrentPos(), _ref_data->bush_sight_range));
    reveal.setEndFrame(timer().futureFrameRound(seconds));
    reveal.setCheckVisible(isCheckVisible());
}

// The result is a factor for the duration, not a time: a param2 of 0.2 gives 1.2, which turns 10
// seconds into 12. Without the ability, or for another role type, it is 1.
IntFloat LogicSpell::getBuff_SpellDuration() const {
    if (_ref_data->role_type != Const::ActorRoleType_Spell_Lasting) return IntFloat::one;
    const Ptr<LogicMatchAbilityManager> abilities = _owner_brain->getPlayerAbility();
    const auto ability = abilities ? abilities->getAbility(GameConst::MatchAbility::Type::spell_buff) : nullptr;
    return ability ? IntFloat::one + ability->getParam2() : IntFloat::one;
}

void LogicSpell::UpdateCommand_Spell() {
    // A count of 3 returns at 2 and at 1 and ends the spell on the third update; a count of 0 ends
    // it on the first.
    if (_spell_remain_frame > 0 && --_spell_remain_frame > 0) return;
    startDisappear();
}

void LogicSpell::startDisappear() {
    LogicActor::startDisappear();
    cancelCommand();
}

void LogicSpell::rangeHitTargets() {
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    _field->pickRangeHitActors(getCurrentPos(), _ref_data->hit_effect_range, _ref_data->range_hit_type,
                               _ref_data->range_hit_mass, hitTargetTeamType(), _ref_data->can_attack_air_unit,
                               _ref_data->can_attack_ground_unit, *hits);
    int remaining = _ref_data->range_hit_max;
    for (const LogicRangeHitData& hit : *hits) {
        // A range_hit_max of 2 lets two entries through and 0 lets none. Entries that hitTarget
        // then skips for their zero ratio use up the limit as well.
        if (--remaining < 0) break;
        hitTarget(hit);
    }
}

void LogicSpell::hitTarget(const LogicRangeHitData& hit_data) {
    if (hit_data.damage_ratio <= IntFloat::zero) return;
    hit_data.actor->AddDamage(*this, getAttackPower() * hit_data.damage_ratio, Const::DamageType_Range, false);
}

void LogicSpell::hashState(StateHash& hash) const {
    LogicActor::hashState(hash);
    hash.add(_hit_remain_frame, _spell_remain_frame);
}

}  // namespace tarnhold
