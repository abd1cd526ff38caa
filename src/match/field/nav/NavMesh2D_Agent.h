#pragma once

#include <memory>

#include "core/math/PrivateRandom.h"
#include "match/field/nav/NavMesh2D_Obstacle.h"

namespace tarnhold {

namespace RVO {
struct Agent;
class Simulator;
}  // namespace RVO

class NavMesh2D;
class NavMesh2D_PathFinder;
class NavMesh2D_PathNode;
class NavMesh2D_Raycaster;
class NavMesh2D_Simulator;
class StateHash;

// The scales of one field.
struct NavMesh2D_Measurement {
    Vector2 grid_size;
    IntFloat axis_aspect;     // cell width / cell height
    IntFloat rvo_max_radius;  // the largest avoidance radius of a ground agent
    IntFloat timer_interval_ifloat;

    // A cell counts as square: x is measured like y.
    Vector2 squared(Vector2 way) const { return {way.x / axis_aspect, way.y}; }
    IntFloat lengthInCells(Vector2 way) const { return squared(way).magnitude() / grid_size.y; }
};

// What navigation knows of an actor: where it is, where it goes and how it moves around others.
class NavMesh2D_Agent {
public:
    NavMesh2D_Agent();
    NavMesh2D_Agent(const NavMesh2D_Agent&) = delete;
    NavMesh2D_Agent& operator=(const NavMesh2D_Agent&) = delete;
    virtual ~NavMesh2D_Agent();

    void setDestination(Vector2 pos);
    void stop();
    bool isStopped() const;

    int getFrame() const;
    Vector2 getCurrentPos() const { return _current_pos; }
    IntFloat getRadius() const { return _radius; }
    Vector2 getDestinationPos() const { return _destination_pos; }
    Ptr<NavMesh2D> getNavMesh() const { return _nav_mesh; }
    Ptr<RVO::Agent> getRVOAgent() const { return _rvo_agent; }
    bool isObstacle() const { return _is_obstacle; }
    bool isNoneRVO() const { return _is_none_rvo; }
    bool isAirUnit() const { return _is_air_unit; }
    Ptr<NavMesh2D_PathNode> getCurrentPathStart() const { return _current_path_start; }
    Ptr<NavMesh2D_PathNode> getCurrentPathEnd() const { return _current_path_end; }
    const NavMesh2D_Measurement& getMeasurement() const { return *_measurement; }
    int getLastSectionID() const { return _last_section_id; }
    Vector2 getPreferredVelocity() const;
    Vector2 getVelocity() const;
    // made on first use; none for what moves
    const Shared<NavMesh2D_Obstacle>& getObstacle();

    // Called by the simulator.
    void registerToRVO(RVO::Simulator& simulator);
    void unregisterFromRVO(RVO::Simulator& simulator);
    void RVO_Preprocess();
    virtual void RVO_PostProcess();

    virtual void hashState(StateHash& hash) const;

protected:
    // Enters the navigation world; the part of an actor's spawn that every kind shares.
    void spawnAgent(NavMesh2D_Simulator& simulator, Vector2 pos);
    virtual void despawn();
    // The one way to change the position: the field must hear of it.
    void placeAt(Vector2 pos);
    virtual Shared<NavMesh2D_Obstacle> createObstacle() { return {}; }
    virtual Vector2 buildPreferredVelocity();

    IntFloat _move_speed = IntFloat::fromInt(5);  // field units a second
    IntFloat _radius = IntFloat::fromInt(5);
    int _agent_mass = 1;
    IntFloat _move_speed_at_stop = IntFloat::fromInt(2);
    Ptr<NavMesh2D_Simulator> _nav_simulator;
    Ptr<NavMesh2D> _nav_mesh;
    int _last_section_id = 0;
    // The path finder's nodes; they live until its next search.
    Ptr<NavMesh2D_PathNode> _current_path_start;
    Ptr<NavMesh2D_PathNode> _current_path_end;
    Vector2 _destination_pos;
    Ptr<RVO::Agent> _rvo_agent;
    std::unique_ptr<NavMesh2D_Raycaster> _nav_mesh_raycaster;
    std::unique_ptr<NavMesh2D_PathFinder> _nav_mesh_pathfinder;
    bool _is_obstacle = false;
    bool _is_air_unit = false;
    bool _is_none_rvo = false;
    Shared<NavMesh2D_Obstacle> _nav_mesh_obstacle;
    Vector2 _none_rvo_preferred_velocity;
    int _wall_mask = 3;
    int _path_expired_frame = 0;  // 0: no path was searched
    PrivateRandom _random;
    int _build_preferred_velocity_step = 0;  // which rule the last preferred velocity followed
    Ptr<const NavMesh2D_Measurement> _measurement;

private:
    void searchPathToDestination();
    void postProcessSearchPath(Ptr<NavMesh2D_PathNode> start, Ptr<NavMesh2D_PathNode> end);
    IntFloat avoidanceRadius() const;
    void updateSection();

    Vector2 _current_pos;
};

}  // namespace tarnhold
