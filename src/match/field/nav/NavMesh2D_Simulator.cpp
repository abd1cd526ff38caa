/*
 * Keeps the walkable mesh and the ground and sky avoidance worlds in step with the agents and
 * obstacles of a field. Changes to ground obstacles only set a flag, so several of them in one
 * frame cost a single rebuild at the start of the next step. A step renews the mesh, then the
 * avoidance obstacles, then lets the agents prepare, runs both worlds and hands the agents the
 * outcome. Setup has to come first, as a rebuild needs the builder and the parameters it creates.
 */
#include "match/field/nav/NavMesh2D_Simulator.h"

#include "match/StateHash.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/NavMesh2D_Builder.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold {

NavMesh2D_Simulator::NavMesh2D_Simulator()
    : _simulator(std::make_unique<RVO::Simulator>()),
      _sky_simulator(std::make_unique<RVO::Simulator>()),
      _nav_mesh(std::make_unique<NavMesh2D>()) {}

// Defined here because the unique_ptr members need the complete types to delete them.
NavMesh2D_Simulator::~NavMesh2D_Simulator() = default;

void NavMesh2D_Simulator::Setup(IntFloat interval, const NavMesh2D_BuildParam& build_param,
                                const NavMesh2D_SimulatorParam& param) {
    // Frees the stored parameters before build_param is copied, so the caller must not pass the
    // object that getNavMeshBuildParam returns.
    Clear();
    if (!_builder) _builder = std::make_unique<NavMesh2D_Builder>();
    _build_param = std::make_unique<NavMesh2D_BuildParam>(build_param);
    _nav_mesh->owner = this;
    _measurement.grid_size = build_param.grid_size;
    // Cells of 20 by 10 give a largest radius of 200 and an aspect of 2.
    _measurement.rvo_max_radius = build_param.grid_size.x * IntFloat::fromInt(10);
    _measurement.axis_aspect = build_param.grid_size.x / build_param.grid_size.y;
    _measurement.timer_interval_ifloat = build_param.timer_interval_ifloat;
    for (RVO::Simulator* simulator : {_simulator.get(), _sky_simulator.get()}) {
        simulator->setTimeStep(interval);
        simulator->setAgentDefaults(param.neighborDist, param.maxNeighbors, param.timeHorizon, param.timeHorizonObst,
                                    param.radius, param.radius_for_obstacle, param.maxSpeed, {});
    }
    // The obstacle list was just emptied, so this first mesh is the bare field. Obstacles added
    // later enter it with the next step.
    buildMesh();
    _rebuild_rvo_obstacles = _rebuild_rvo_obstacles_for_sky = true;
    _frame = 0;
}

void NavMesh2D_Simulator::Clear() {
    _build_param.reset();
    _simulator->Clear();
    _sky_simulator->Clear();
    // The agents are not owned, only forgotten. The mesh, the builder and the revision outlive
    // this call.
    _agents.clear();
    _obstacle_agents.clear();
    _nav_mesh_obstacles.clear();
    _nav_mesh_obstacles_for_sky.clear();
}

void NavMesh2D_Simulator::AddNaVMeshObstacles(Shared<NavMesh2D_Obstacle> obstacle) {
    _nav_mesh_obstacles.push_back(std::move(obstacle));
    _rebuild_navmesh = true;
}

void NavMesh2D_Simulator::AddNaVMeshObstaclesForSky(Shared<NavMesh2D_Obstacle> obstacle) {
    _nav_mesh_obstacles_for_sky.push_back(std::move(obstacle));
    _rebuild_navmesh = true;
}

// Agents

RVO::Simulator& NavMesh2D_Simulator::simulatorOf(const NavMesh2D_Agent& agent) const {
    return agent.isAirUnit() ? *_sky_simulator : *_simulator;
}

void NavMesh2D_Simulator::registerAgent(NavMesh2D_Agent& agent) {
    _agents.push_back(&agent);
    if (!agent.isObstacle()) {
        agent.registerToRVO(simulatorOf(agent));
        return;
    }
    // Its avoidance agent is not made here but in SetupObstacles, which the rebuild brings about.
    _obstacle_agents.push_back(&agent);
    if (agent.getObstacle()) _nav_mesh_obstacles.push_back(agent.getObstacle());
    _rebuild_navmesh = true;
}

// The dead leave early, and again when they leave the field: then there is nothing to do.
void NavMesh2D_Simulator::unregisterAgent(NavMesh2D_Agent& agent) {
    std::erase(_agents, &agent);
    if (!agent.isObstacle()) {
        agent.unregisterFromRVO(simulatorOf(agent));
        return;
    }
    // A second call stops here, which spares a needless rebuild.
    if (std::erase(_obstacle_agents, &agent) == 0) return;
    // Found by identity, so the agent must still return the obstacle it was registered with.
    std::erase(_nav_mesh_obstacles, agent.getObstacle());
    _rebuild_navmesh = true;
}

// A step

void NavMesh2D_Simulator::doStep() {
    Preprocess();
    _simulator->doStep();
    _sky_simulator->doStep();
    PostProcess();
}

void NavMesh2D_Simulator::Preprocess() {
    if (_rebuild_navmesh) {
        // The mesh comes before the avoidance obstacles and both before the agents, which thus
        // prepare on the current field. RVO_Preprocess must not register or unregister agents,
        // since that would change the list being walked.
        _rebuild_navmesh = false;
        buildMesh();
        _rebuild_rvo_obstacles = true;
    }
    if (_rebuild_rvo_obstacles) SetupObstacles();
    if (_rebuild_rvo_obstacles_for_sky) SetupObstacles_For_Sky();
    for (NavMesh2D_Agent* agent : _agents)
        if (agent->getRVOAgent() || agent->isNoneRVO()) agent->RVO_Preprocess();
}

void NavMesh2D_Simulator::PostProcess() {
    for (NavMesh2D_Agent* agent : _agents)
        if (agent->getRVOAgent() || agent->isNoneRVO()) agent->RVO_PostProcess();
}

void NavMesh2D_Simulator::buildMesh() {
    // The builder keeps pointers to these three until OnComplete, and all of them are members that
    // stay in place during the call.
    _builder->Setup(*_build_param, _nav_mesh_obstacles, *_nav_mesh);
    _builder->DoAsync();
    _builder->OnComplete();
    ++_nav_mesh_revision;
}

// A building counts twice: once as an agent and once with all outlines.
void NavMesh2D_Simulator::SetupObstacles() {
    _rebuild_rvo_obstacles = false;
    _simulator->ClearObstacles();
    for (NavMesh2D_Agent* agent : _obstacle_agents) agent->registerToRVO(*_simulator);
    for (const auto& obstacle : _nav_mesh_obstacles)
        if (!obstacle->can_be_crossed) _simulator->addObstacle(obstacle->paths, 3);
    // Comes last, so that it covers all outlines just added.
    _simulator->processObstacles();
}

void NavMesh2D_Simulator::SetupObstacles_For_Sky() {
    _rebuild_rvo_obstacles_for_sky = false;
    _sky_simulator->ClearObstacles();
    for (const auto& obstacle : _nav_mesh_obstacles_for_sky) _sky_simulator->addObstacle(obstacle->paths, 3);
    _sky_simulator->processObstacles();
}

void NavMesh2D_Simulator::hashState(StateHash& hash) const {
    // Takes in counters only; positions of agents are not part of it.
    hash.add(_frame, _nav_mesh_revision, _agents.size());
}

}  // namespace tarnhold
