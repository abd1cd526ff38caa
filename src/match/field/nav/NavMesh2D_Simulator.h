/*
 * Offers a field's navigation to its actors: they register as agents, and one call a frame moves
 * them all. Setup comes before everything else and may be called again to start over, which drops
 * all agents and obstacles. Obstacles may change between steps, but the mesh follows only in the
 * next step, and whoever keeps parts of it can tell by the revision that they are outdated.
 */
#pragma once

#include <memory>
#include <vector>

#include "match/field/nav/NavMesh2D_Agent.h"

namespace tarnhold {

struct NavMesh2D_BuildParam;
class NavMesh2D_Builder;

// What new avoidance agents start with.
struct NavMesh2D_SimulatorParam {
    // Setup hands these values to both worlds alike, so ground and sky agents start the same.
    IntFloat neighborDist = IntFloat::fromInt(30);
    int maxNeighbors = 10;
    IntFloat timeHorizon = IntFloat::fromInt(50);
    IntFloat timeHorizonObst = IntFloat::fromInt(10);
    IntFloat radius = IntFloat::fromInt(15);
    IntFloat radius_for_obstacle = IntFloat::fromInt(10);
    IntFloat maxSpeed = IntFloat::fromInt(200);
};

// The navigation world of one field: the walkable mesh and two avoidance worlds, ground and sky.
class NavMesh2D_Simulator {
public:
    NavMesh2D_Simulator();
    // The mesh holds a pointer back to its simulator, which a copy would leave at the old one.
    NavMesh2D_Simulator(const NavMesh2D_Simulator&) = delete;
    NavMesh2D_Simulator& operator=(const NavMesh2D_Simulator&) = delete;
    virtual ~NavMesh2D_Simulator();

    void Setup(IntFloat interval, const NavMesh2D_BuildParam& build_param, const NavMesh2D_SimulatorParam& param);
    void Clear();
    void AddNaVMeshObstacles(Shared<NavMesh2D_Obstacle> obstacle);
    void AddNaVMeshObstaclesForSky(Shared<NavMesh2D_Obstacle> obstacle);

    // Kept by address: the agent must be unregistered before it is destroyed.
    void registerAgent(NavMesh2D_Agent& agent);
    void unregisterAgent(NavMesh2D_Agent& agent);
    virtual void onAgentMoved() {}

    // Once a logic frame, after every actor has acted.
    void doStep();

    NavMesh2D& getNavMesh() const { return *_nav_mesh; }
    // Rises with each build and is not reset by Setup. Path nodes point at edges and triangles of
    // the mesh, so a path from another revision must not be followed into them.
    int getNavMeshRevision() const { return _nav_mesh_revision; }
    int getFrame() const { return _frame; }
    const NavMesh2D_Measurement& getMeasurement() const { return _measurement; }
    const std::vector<NavMesh2D_Agent*>& getAgents() const { return _agents; }
    const NavMesh2D_ObstacleList& getObstacles() const { return _nav_mesh_obstacles; }
    const NavMesh2D_ObstacleList& getObstaclesForSky() const { return _nav_mesh_obstacles_for_sky; }
    // Its native context belongs to the thread that steps the field.
    NavMesh2D_BuildParam& getNavMeshBuildParam() const { return *_build_param; }

    virtual void hashState(StateHash& hash) const;

protected:
    int _frame = 0;  // the logic frame that is being stepped

private:
    void Preprocess();
    void PostProcess();
    void buildMesh();
    void SetupObstacles();
    void SetupObstacles_For_Sky();
    RVO::Simulator& simulatorOf(const NavMesh2D_Agent& agent) const;

    std::unique_ptr<RVO::Simulator> _simulator;
    std::unique_ptr<RVO::Simulator> _sky_simulator;
    std::unique_ptr<NavMesh2D> _nav_mesh;
    // Empty before Setup and after Clear, when getNavMeshBuildParam must not be called.
    std::unique_ptr<NavMesh2D_BuildParam> _build_param;
    std::unique_ptr<NavMesh2D_Builder> _builder;
    NavMesh2D_Measurement _measurement;
    std::vector<NavMesh2D_Agent*> _agents;
    // Also contained in _agents.
    std::vector<NavMesh2D_Agent*> _obstacle_agents;
    NavMesh2D_ObstacleList _nav_mesh_obstacles;
    NavMesh2D_ObstacleList _nav_mesh_obstacles_for_sky;
    bool _rebuild_navmesh = false;
    bool _rebuild_rvo_obstacles = false;
    bool _rebuild_rvo_obstacles_for_sky = false;
    int _nav_mesh_revision = 0;
};

}  // namespace tarnhold
