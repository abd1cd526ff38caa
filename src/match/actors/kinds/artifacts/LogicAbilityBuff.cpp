/*
 * Keeps the buffs of one ability on the owner's matching actors. Each step looks the ability up
 * until it is found, forgets actors that are gone and strengthens those not yet in the map. The
 * map is what prevents a second round of buffs for the same revision.
 */
#include "match/actors/kinds/artifacts/LogicAbilityBuff.h"

#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

bool LogicAbilityBuff::doStepLogic() {
    const bool is_active = LogicUpgradeTypeActor::doStepLogic();
    const Ptr<LogicMatchAbilityManager> abilities = _owner_brain->getPlayerAbility();
    if (!_logic_ability && abilities) _logic_ability = abilities->findAbility(_ref_base_power->param1.toInt());
    if (!_logic_ability) return is_active;

    // Emptying the map makes every matching actor count as new, so the loop below applies the
    // grown values under the same buff ids.
    if (_ability_revision != _logic_ability->getRevision()) _dic_target_actor.clear();
    _ability_revision = _logic_ability->getRevision();
    // Walks by slot, since entries are removed on the way. The key is copied because it lives in
    // the entry that goes.
    for (std::size_t at = 0; at < _dic_target_actor.slots(); ++at)
        if (const auto* entry = _dic_target_actor.slot(at); entry && !entry->value.getActor(*_field))
            _dic_target_actor.remove(int{entry->key});
    for (LogicActor* actor : _field->getActorList(_team_type)) {
        // Actors of teammates and the town hall are passed over even if their type matches.
        if (actor->getRefId() == Const::ActorID_TownHall || actor->getOwnerBrain() != _owner_brain ||
            actor->getActorType() != _ref_base_power->param2.toInt() || _dic_target_actor.contains(actor->getID()))
            continue;
        strengthen(*actor);
        _dic_target_actor.add(actor->getID(), LogicActorSoftLink(actor));
    }
    return is_active;
}

void LogicAbilityBuff::strengthen(LogicActor& actor) const {
    // An hour; no step renews the buffs, only a new revision does.
    const int duration = timer().timeToFrame(3600.0f);
    const auto add = [&](Const::BuffID id, Const::BuffType type, IntFloat param) {
        actor.AddBuffEffect(actor.getTeamType(), _id, id, type, duration, param, {});
    };
    if (actor.isBuilding())
        add(artifact_buff_ability_attack_range, Const::BuffType_Ability_AttackRange, _logic_ability->getParam2());
    add(artifact_buff_ability_attack, Const::BuffType_Ability_AttackPower, _logic_ability->getParam1());
    // Heroes get the attack but no extra maximum; both use the same param.
    if (!actor.isHero()) add(artifact_buff_ability_hp, Const::BuffType_Ability_Hp_Max, _logic_ability->getParam1());
    actor.ForceStartBuffUpdate();
}

void LogicAbilityBuff::hashState(StateHash& hash) const {
    LogicUpgradeTypeActor::hashState(hash);
    hash.add(_ability_revision, _dic_target_actor.size());
}

}  // namespace tarnhold
