/*
 * Moves one actor through the navigation world. A destination leads to a path search, the path to
 * a preferred velocity toward its next node, and that velocity either goes through the RVO
 * simulation or moves the agent directly. RVO_Preprocess hands the velocity over and
 * RVO_PostProcess takes the new position back, so they belong before and after the simulation
 * step. Obstacles take no part in the movement; they only contribute their outline. The agent has
 * to be spawned before anything else is asked of it.
 */
#include "match/field/nav/NavMesh2D_Agent.h"

#include "match/StateHash.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/NavMesh2D_PathFinder.h"
#include "match/field/nav/NavMesh2D_Simulator.h"
#include "match/field/nav/RVOMath.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold {

NavMesh2D_Agent::NavMesh2D_Agent()
    : _nav_mesh_raycaster(std::make_unique<NavMesh2D_Raycaster>()),
      _nav_mesh_pathfinder(std::make_unique<NavMesh2D_PathFinder>()) {}

// Defined here because destroying the unique_ptr members needs the complete types, which the
// header only forward-declares.
NavMesh2D_Agent::~NavMesh2D_Agent() = default;

// Life in the navigation world

void NavMesh2D_Agent::spawnAgent(NavMesh2D_Simulator& simulator, Vector2 pos) {
    // Set before placeAt, which reports the move to the simulator.
    _nav_simulator = &simulator;
    _nav_mesh = &simulator.getNavMesh();
    _measurement = &simulator.getMeasurement();
    placeAt(pos);
    // A destination equal to the position makes the agent count as stopped.
    _destination_pos = pos;
    _nav_mesh_obstacle = {};
    _path_expired_frame = 0;
    _build_preferred_velocity_step = 0;
    _current_path_start = _current_path_end = nullptr;
    _last_section_id = -1;
    simulator.registerAgent(*this);
}

void NavMesh2D_Agent::despawn() {
    _nav_simulator->unregisterAgent(*this);
}

// Without an obstacle from createObstacle the result stays empty and the next call tries again.
const Shared<NavMesh2D_Obstacle>& NavMesh2D_Agent::getObstacle() {
    if (_is_obstacle && !_nav_mesh_obstacle) _nav_mesh_obstacle = createObstacle();
    return _nav_mesh_obstacle;
}

void NavMesh2D_Agent::registerToRVO(RVO::Simulator& simulator) {
    if (_is_obstacle) {
        // A wall gets the single bit of its team, so team value 1 gives mask 2; other obstacles
        // get 3, the bits of layers 0 and 1. One that can be crossed is left out of avoidance.
        if (const Shared<NavMesh2D_Obstacle>& obstacle = getObstacle(); obstacle && !obstacle->can_be_crossed)
            simulator.addObstacle(obstacle->paths, obstacle->is_wall ? 1 << (obstacle->team_type & 31) : 3);
        return;
    }
    if (_is_none_rvo) return;
    _rvo_agent = simulator.addAgent(_current_pos);
    _rvo_agent->layer_mask = _wall_mask;
    _rvo_agent->mass_ = _agent_mass;
    _rvo_agent->radius_ = avoidanceRadius();
    updateSection();
}

void NavMesh2D_Agent::unregisterFromRVO(RVO::Simulator& simulator) {
    // Dropped so that the next registration asks createObstacle for a new one.
    _nav_mesh_obstacle = {};
    if (_rvo_agent) simulator.removeAgent(_rvo_agent.get());
    _rvo_agent = nullptr;
}

// With a cap of 3, a ground agent of radius 5 avoids others as if it had 3, while an air unit
// keeps 5.
IntFloat NavMesh2D_Agent::avoidanceRadius() const {
    return _is_air_unit ? _radius : RVO::RVOMath::min(_radius, _measurement->rvo_max_radius);
}

void NavMesh2D_Agent::updateSection() {
    // Off the mesh the last known section is kept.
    if (const Ptr<NavMesh2D_Triangle> triangle = _nav_mesh->PickTriangle(_current_pos))
        _last_section_id = triangle->section_id;
}

// Paths

void NavMesh2D_Agent::setDestination(Vector2 pos) {
    if (!_nav_mesh || !_nav_mesh->isValid()) return;
    // Repeating the same destination is cheap until the path expires; a different one is searched
    // for at once.
    if (pos == _destination_pos && getFrame() < _path_expired_frame) return;
    _destination_pos = pos;
    searchPathToDestination();
}

void NavMesh2D_Agent::searchPathToDestination() {
    NavMesh2D_PathFinder& finder = *_nav_mesh_pathfinder;
    if (_is_air_unit)
        finder.SearchForAirUnit(*_nav_mesh, _current_pos, _destination_pos);
    else
        finder.Search(*_nav_mesh, _current_pos, _destination_pos, _wall_mask);
    postProcessSearchPath(finder.PathStart(), finder.PathEnd());
    // The random lifetime spreads later searches over frames: a path found at frame 100 expires
    // around frames 105 to 115.
    _path_expired_frame = getFrame() + _random.Next(5, 15);
}

void NavMesh2D_Agent::postProcessSearchPath(Ptr<NavMesh2D_PathNode> start, Ptr<NavMesh2D_PathNode> end) {
    if (start && end) {
        _current_path_start = start;
        // The start node is where the agent stands, so the end of the current leg is its child,
        // not the last node of the path.
        _current_path_end = start->child;
        return;
    }
    // Without a path the agent walks straight at its destination.
    _current_path_start = _nav_mesh_pathfinder->createNode(_current_pos);
    _current_path_end = _nav_mesh_pathfinder->createNode(_destination_pos);
}

void NavMesh2D_Agent::stop() {
    _destination_pos = _current_pos;
    _current_path_start = _current_path_end = nullptr;
}

bool NavMesh2D_Agent::isStopped() const {
    return _destination_pos == _current_pos || !_current_path_start || !_current_path_end;
}

int NavMesh2D_Agent::getFrame() const {
    return _nav_simulator->getFrame();
}

// Moving

void NavMesh2D_Agent::placeAt(Vector2 pos) {
    _current_pos = pos;
    _nav_simulator->onAgentMoved();
}

Vector2 NavMesh2D_Agent::buildPreferredVelocity() {
    if (!_current_path_end) {
        _build_preferred_velocity_step = 5;
        return {};
    }
    Vector2 way = _current_path_end->position - _current_pos;
    // A node within one tick's travel counts as reached, since a full step could overshoot it: at
    // speed 5 and an interval of 0.1 that is 0.5 units.
    if (way.magnitude() <= _move_speed * _measurement->timer_interval_ifloat) {
        _current_path_end = _current_path_end->child;
        if (!_current_path_end) {
            _build_preferred_velocity_step = 201;
            stop();
            return {};
        }
        _build_preferred_velocity_step = 101;
        way = _current_path_end->position - _current_pos;
    } else {
        _build_preferred_velocity_step = 301;
    }
    const Vector2 direction = RVO::RVOMath::normalize(way);
    // x is stretched by the aspect so that an agent crosses as many cells a second in either
    // direction: with aspect 2 and speed 5, it moves at 10 along x and 5 along y.
    return {direction.x * (_move_speed * _measurement->axis_aspect), direction.y * _move_speed};
}

void NavMesh2D_Agent::RVO_Preprocess() {
    if (_is_obstacle) return;
    const Vector2 velocity = buildPreferredVelocity();
    if (_is_none_rvo) {
        _none_rvo_preferred_velocity = velocity;
        return;
    }
    _rvo_agent->prefVelocity_ = velocity;
    // Set again on each step so that a changed radius reaches the avoidance.
    _rvo_agent->radius_ = avoidanceRadius();
}

void NavMesh2D_Agent::RVO_PostProcess() {
    if (_is_obstacle) return;
    if (_is_none_rvo) {
        placeAt(_current_pos + _none_rvo_preferred_velocity * _measurement->timer_interval_ifloat);
        return;
    }
    placeAt(_rvo_agent->position_);
    updateSection();
}

Vector2 NavMesh2D_Agent::getPreferredVelocity() const {
    return _rvo_agent ? _rvo_agent->prefVelocity_ : _none_rvo_preferred_velocity;
}

Vector2 NavMesh2D_Agent::getVelocity() const {
    // An agent outside RVO moves exactly as it prefers, so one value serves for both velocities.
    return _rvo_agent ? _rvo_agent->velocity_ : _none_rvo_preferred_velocity;
}

void NavMesh2D_Agent::hashState(StateHash& hash) const {
    hash.add(_current_pos, _destination_pos, _move_speed, _radius, _path_expired_frame, _last_section_id, _random,
             getPreferredVelocity(), getVelocity());
    // The node's position goes in, not its pointer, because addresses differ between runs.
    if (_current_path_end) hash.add(_current_path_end->position);
}

}  // namespace tarnhold
