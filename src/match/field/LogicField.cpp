/*
 * Steps the battlefield of a match and keeps its actor lists in agreement: one in step order, one
 * for each team, and a map by id for each team. Actors enter at once through spawnActor, while
 * removals and team changes wait in queues that doStep empties after the actors have stepped. Each
 * change of a team's list also outdates the pick grids, which hold indices into these lists. init
 * has to run first, since it creates the managers that doStep and hashState use.
 */
#include "match/field/LogicField.h"

#include <algorithm>

#include "core/constants/ActorConst.h"
#include "match/StateHash.h"
#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicFieldBushManager.h"
#include "match/field/nav/NavMesh2D_Builder.h"
#include "match/field/nav/native/HWNative.h"
#include "match/sim/LogicMatchRoom.h"

namespace tarnhold {

LogicField::LogicField() = default;
// Defined here because the unique_ptr members need the complete manager classes, which the header
// only declares.
LogicField::~LogicField() = default;

std::unique_ptr<LogicField> LogicField::create(LogicMatchRoom& room, const FieldParam& param) {
    auto field = std::make_unique<LogicField>();
    field->init(room, param);
    return field;
}

void LogicField::init(LogicMatchRoom& room, const FieldParam& param) {
    // Set before the managers are created: the bush manager reaches the domination data through
    // getMatchRoom, which dereferences the owner.
    _owner = &room;
    _field_position = param.field_position;
    _field_size = param.field_size;
    _frame = 0;
    _aura_field_manager = LogicAuraFieldManager::create(*this);
    _projectile_manager = LogicProjectileManager::create(*this);
    _bush_manager = LogicFieldBushManager::create(*this);

    NavMesh2D_BuildParam build;
    for (std::size_t at = 0; at < build.field_corners.size(); ++at)
        build.field_corners[at] = param.field_corners.at(at);
    build.field_corner_offset = Const::NavMesh_FieldOffset;
    build.field_begin = param.field_position;
    build.obstacle_offset = (param.grid_size.x / IntFloat::three).toInt();
    build.grid_size = param.grid_size;
    build.grid_count_x = param.grid_count.x;
    build.grid_count_y = param.grid_count.y;
    build.timer_interval_ifloat = room.getTimer().interval_ifloat;
    build.nativeContextID = HWNative::context::main_thread;

    NavMesh2D_SimulatorParam avoidance;
    // Most of these scale with the cell width: at a width of 60, neighborDist is 180, maxSpeed 600
    // and radius_for_obstacle 20, while radius stays 15.
    avoidance.neighborDist = param.grid_size.x * IntFloat::three;
    avoidance.maxNeighbors = 6;
    avoidance.timeHorizon = avoidance.timeHorizonObst = IntFloat::half;
    avoidance.radius = IntFloat::fromInt(15);
    avoidance.maxSpeed = param.grid_size.x * IntFloat::fromInt(10);
    avoidance.radius_for_obstacle = param.grid_size.x / IntFloat::three;

    Setup(param.interval, build, avoidance);
    for (const auto& obstacle : param.static_field_obstacles) AddNaVMeshObstacles(obstacle);
    for (const auto& obstacle : param.static_field_obstacles_for_sky) AddNaVMeshObstaclesForSky(obstacle);
}

// A step. Lists may grow while they are walked.

void LogicField::doStep(int simulated_frame) {
    _frame = simulated_frame;
    _projectile_manager->doStep();
    _aura_field_manager->doStep();
    // Walked by index, because a step may spawn actors and a growing vector invalidates iterators.
    // An actor spawned during this loop still steps in the same frame.
    for (std::size_t at = 0; at < _actors.size(); ++at) _actors[at]->doStep();
    // Entries stay in the queue until the clear, so despawnActor still recognises an actor that
    // this loop has already removed, and one queued by another's removal goes in the same pass.
    for (std::size_t at = 0; at < _removed_actor_list.size(); ++at) despawnActorNow(*_removed_actor_list[at]);
    _removed_actor_list.clear();
    for (std::size_t at = 0; at < _change_team_type_list.size(); ++at) changeTeamNow(_change_team_type_list[at]);
    _change_team_type_list.clear();
    NavMesh2D_Simulator::doStep();
    // The last picks would keep their actors.
    list_pickenemyactors.Reset();
    potential_actor_list.Reset();
    _range_hits.clear();
}

void LogicField::spawnActor(LogicActor& actor, Vector2 position, IntVector2 cell_position) {
    actor.spawn(position, cell_position, *this);
    const auto team = actor.getTeamType();
    _actors.push_back(&actor);
    _team_actors.at(team).push_back(&actor);
    outdateGrids();
    if (actor.getID() != 0) {
        // A new actor with an id already in use takes over its map entry. Actors with id 0 are in
        // the lists but cannot be found by getActor.
        _team_actors_map[team].remove(actor.getID());
        _team_actors_map[team].add(actor.getID(), &actor);
    }
    ++_actor_revision;
    _callback_add_actor(actor);
}

void LogicField::despawnActor(LogicActor& actor) {
    if (std::ranges::find(_removed_actor_list, Ptr(&actor)) == _removed_actor_list.end())
        _removed_actor_list.push_back(&actor);
}

void LogicField::despawnActorNow(LogicActor& actor) {
    actor.despawn();
    const auto team = actor.getTeamType();
    std::erase(_actors, &actor);
    std::erase(_team_actors.at(team), &actor);
    outdateGrids();
    if (actor.getID() != 0) _team_actors_map[team].remove(actor.getID());
    _callback_remove_actor(actor);
    ++_actor_revision;
}

void LogicField::changeActorTeamType(LogicActor& actor, Const::TeamType team_type) {
    // Requests are not merged: two for the same actor are carried out in order, so the later one
    // decides its team.
    _change_team_type_list.push_back({&actor, team_type});
}

void LogicField::changeTeamNow(ChangeTeamType change) {
    LogicActor& actor = *change.actor;
    // Read before changeTeamType below replaces it. Types above the neutral one share its slot
    // here, whereas the new team must itself be a valid slot, or at() throws.
    const std::size_t from = slotOf(actor.getTeamType());
    const std::size_t to = static_cast<std::size_t>(change.team_type);
    if (from == to) return;
    outdateGrids();
    std::erase(_team_actors[from], &actor);
    _team_actors_map[from].remove(actor.getID());
    LogicActorList& team = _team_actors.at(to);
    // The actor joins the end of the new team's list, so circle picks report it after the older
    // members. Its place in _actors, and with it its turn to step, stays the same. Unlike in
    // spawnActor, an id already taken in the new team keeps its holder.
    if (std::ranges::find(team, &actor) == team.end()) team.push_back(&actor);
    if (actor.getID() != 0 && !_team_actors_map[to].contains(actor.getID()))
        _team_actors_map[to].add(actor.getID(), &actor);
    actor.changeTeamType(change.team_type);
}

// Look-ups

Ptr<LogicActor> LogicField::getActor(Const::TeamType team_type, int id) const {
    return _team_actors_map.at(slotOf(team_type)).get(id);
}

bool LogicField::isMadeFrom(const LogicActor& actor, int ref_id) {
    return actor.getRefId() == ref_id;
}

int LogicField::getActorCountByRefID(Const::TeamType team_type, int ref_id) const {
    return static_cast<int>(std::ranges::count(_team_actors.at(team_type), ref_id, &LogicActor::getRefId));
}

Ptr<LogicActor> LogicField::FindActor_ActorRefID(Const::TeamType team_type, int ref_id) const {
    const LogicActorList& actors = _team_actors.at(team_type);
    const auto found = std::ranges::find(actors, ref_id, &LogicActor::getRefId);
    return found == actors.end() ? nullptr : *found;
}

Ptr<LogicActor> LogicField::getActorFromCellPos(IntVector2 cell) const {
    // Covers all teams; if several actors share the cell, the first in step order is returned, and
    // null if there is none.
    const auto found = std::ranges::find(_actors, cell, &LogicActor::getCellPosition);
    return found == _actors.end() ? nullptr : *found;
}

void LogicField::hashState(StateHash& hash) const {
    NavMesh2D_Simulator::hashState(hash);
    for (const LogicActor* actor : _actors) actor->hashState(hash);
    _projectile_manager->hashState(hash);
    _aura_field_manager->hashState(hash);
}

}  // namespace tarnhold
