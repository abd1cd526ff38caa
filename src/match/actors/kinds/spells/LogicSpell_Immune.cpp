/*
 * Gives a team's actors a damage immunity that ends with the spell. Each update counts the spell
 * down and then goes through the team's actor list, ignoring distance, and _dic_target_actor
 * remembers who already has the buff so that it is added once.
 */
#include "match/actors/kinds/spells/LogicSpell_Immune.h"

#include "match/actors/kinds/LogicHero.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

void LogicSpell_Immune::init() {
    LogicSpell::init();
    _dic_target_actor.clear();
}

void LogicSpell_Immune::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(getRefBasePowerParam(1) * getBuff_SpellDuration());
}

void LogicSpell_Immune::UpdateCommand_Spell() {
    LogicSpell::UpdateCommand_Spell();
    rangeHitTargets();
}

// param2 names the type of actors, 0 for all; param3 then a single row, 0 for all.
bool LogicSpell_Immune::isProtected(const LogicActor& actor) const {
    const int type = getRefBasePowerParam(2).toInt();
    // Only the caster's own hero qualifies, not the heroes of team mates.
    if (type == Const::ActorType_Hero) return _owner_brain->getHeroActor() == Ptr(&actor);
    if (type != 0) return actor.getActorType() == type;
    const int ref_id = getRefBasePowerParam(3).toInt();
    return !actor.isSpell() && !actor.isArtifact() && (ref_id == 0 || actor.getRefId() == ref_id);
}

void LogicSpell_Immune::rangeHitTargets() {
    // Entries whose actor is gone are dropped first. The key is copied for the removal, since it
    // lives in the entry being removed.
    for (std::size_t at = 0; at < _dic_target_actor.slots(); ++at)
        if (const auto* entry = _dic_target_actor.slot(at); entry && !entry->value.getActor(*_field))
            _dic_target_actor.remove(int{entry->key});
    for (LogicActor* actor : _field->getActorList(_team_type)) {
        if (_dic_target_actor.contains(actor->getID()) || !isProtected(*actor)) continue;
        actor->AddBuffEffect(actor->getTeamType(), _id, artifact_buff_immune, Const::BuffType_Damage_Immune,
                             _spell_remain_frame, IntFloat::one, {});
        _dic_target_actor.add(actor->getID(), LogicActorSoftLink(actor));
    }
}

}  // namespace tarnhold
