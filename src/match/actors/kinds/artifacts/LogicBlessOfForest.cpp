/*
 * Keeps a list of buildings on the artifact's side and heals them on a timer. Each refresh first
 * brings the list up to date and then heals from it, and a step that the base reports as inactive
 * empties it. Events carry each change, so that effects can follow the list. The hammer reuses all
 * this with a wider filter and adds buffs once at its spawn.
 */
#include "match/actors/kinds/artifacts/LogicBlessOfForest.h"

#include "match/StateHash.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

constexpr float refresh_interval = 1.0f;  // seconds

bool isComplete(const LogicActor& actor) {
    // Null for an actor of another class, which then counts as not complete.
    const auto* building = dynamic_cast<const LogicBuilding*>(&actor);
    return building && !building->isActivating();
}

}  // namespace

void LogicBlessOfForest::init() {
    LogicUpgradeTypeActor::init();
    _affected_list.clear();
    _next_refresh_frame = timer().timeToFrameRound(refresh_interval);
}

bool LogicBlessOfForest::doStepLogic() {
    if (!LogicUpgradeTypeActor::doStepLogic()) {
        // The countdown stands still meanwhile, so after a pause the rest of the second has to
        // pass before the list fills again.
        removeAffectedActorAll();
        return false;
    }
    if (--_next_refresh_frame > 0) return true;
    _next_refresh_frame = timer().timeToFrameRound(refresh_interval);
    // Has to come before the healing, so that a building finished since the last refresh is healed
    // in this one.
    updateAffectedList();
    healAffectedList();
    return true;
}

bool LogicBlessOfForest::isAffectable(const LogicActor& actor) const {
    return actor.isBuilding() && !actor.isDead() && isComplete(actor);
}

void LogicBlessOfForest::updateAffectedList() {
    // Collected first and removed afterwards, so the map doesn't change while it is being
    // iterated.
    std::vector<int> removed;
    for (const auto& [id, link] : _affected_list) {
        const Ptr<LogicActor> actor = link.getActor(*_field);
        if (!actor || !isAffectable(*actor)) removed.push_back(id);
    }
    for (const int id : removed) _affected_list.remove(id);

    std::vector<LogicActor*> added;
    for (LogicActor* actor : _field->getActorList(_team_type))
        if (isAffectable(*actor) && !_affected_list.contains(actor->getID())) added.push_back(actor);
    for (LogicActor* actor : added) _affected_list.add(actor->getID(), LogicActorSoftLink(actor));

    // New buildings are sent as actors but lost ones as ids, since a lost one may have no actor
    // left to point to.
    _event_bridge->invokeValue(LogicEventConst::Actor::artifact_spawn_effect, std::move(added));
    _event_bridge->invokeValue(LogicEventConst::Actor::artifact_despawn_effect, std::move(removed));
}

void LogicBlessOfForest::healAffectedList() {
    std::vector<int> healed;
    for (const auto& [id, link] : _affected_list) {
        const Ptr<LogicActor> actor = link.getActor(*_field);
        // The completeness check matters for the hammer, whose list also holds buildings under
        // construction. Buildings with full hit points are skipped and stay out of the effect
        // event.
        if (!actor || !isComplete(*actor) || actor->getHp() >= actor->getTeamHpMax()) continue;
        actor->Heal(_ref_base_power->param1, false);
        healed.push_back(id);
    }
    _event_bridge->invokeValue(LogicEventConst::Actor::artifact_dostep_effect, std::move(healed));
}

void LogicBlessOfForest::removeAffectedActorAll() {
    // Called in every inactive step; the early return keeps it from sending an empty event each
    // time.
    if (_affected_list.empty()) return;
    std::vector<int> removed;
    for (const auto& [id, link] : _affected_list) removed.push_back(id);
    _affected_list.clear();
    _event_bridge->invokeValue(LogicEventConst::Actor::artifact_despawn_effect, std::move(removed));
}

void LogicBlessOfForest::hashState(StateHash& hash) const {
    LogicUpgradeTypeActor::hashState(hash);
    hash.add(_next_refresh_frame, _affected_list.size());
}

// The hammer

void LogicMiracleHammer::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicBlessOfForest::spawn(position, cell_position, field);
    // Fills the list now, because the first timed refresh comes only after a second and the buffs
    // below need it.
    updateAffectedList();
    constexpr IntFloat reduction = IntFloat::fromRaw(8000);
    const int duration = timer().timeToFrame(3600.0f);
    for (const auto& [id, link] : affectedList()) {
        // Relies on the update above, which has just dropped links that no longer resolve.
        LogicActor& actor = *link.getActor(field);
        actor.AddBuffEffect(_team_type, _id, decrease_spell, Const::BuffType_Damage_Decrease_Spell, duration, reduction,
                            {});
        actor.AddBuffEffect(_team_type, _id, decrease_ma, Const::BuffType_Damage_Decrease_MA, duration, reduction, {});
        actor.AddBuffEffect(_team_type, _id, decrease_lda, Const::BuffType_Damage_Decrease_LDA, duration, reduction,
                            {});
    }
}

bool LogicMiracleHammer::isAffectable(const LogicActor& actor) const {
    // Leaves out isComplete(), so a building under construction is listed and gets the buffs as
    // well.
    return actor.isBuilding() && !actor.isDead();
}

}  // namespace tarnhold
