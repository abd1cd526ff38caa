#pragma once

#include <memory>
#include <span>
#include <vector>

#include "match/field/nav/rvo/Agent.h"
#include "match/field/nav/rvo/KdTree.h"

namespace tarnhold::RVO {

// One vertex of an obstacle polygon and the edge to the next one.
struct Obstacle {
    int id_ = 0;
    int layer_mask = 0;            // recorded, not consulted
    int next_ = 0, previous_ = 0;  // in Simulator::obstacles_
    Vector2 direction_, point_;    // the unit direction to the next vertex
    bool convex_ = false;
};

// The world in which moving units avoid each other and the buildings: reciprocal velocity obstacles in
// fixed point. A field has one for the ground and one for the sky.
class Simulator {
public:
    Simulator();
    Simulator(const Simulator&) = delete;
    Simulator& operator=(const Simulator&) = delete;
    void Clear();

    void setAgentDefaults(IntFloat neighborDist, int maxNeighbors, IntFloat timeHorizon, IntFloat timeHorizonObst,
                          IntFloat radius, IntFloat radius_for_obstacle, IntFloat maxSpeed, Vector2 velocity);
    // Returns none before the defaults are set. The simulator owns its agents; one is valid until the step after
    // its removal.
    Agent* addAgent(Vector2 position);
    Agent* addAgent(Vector2 position, IntFloat neighborDist, int maxNeighbors, IntFloat timeHorizon,
                    IntFloat timeHorizonObst, IntFloat radius, IntFloat radius_for_obstacle, IntFloat maxSpeed,
                    Vector2 velocity);
    void removeAgent(Agent* agent);  // at the start of the next step

    // Solid ones run counter-clockwise. The place of the first vertex in obstacles_, or -1 for fewer than 2.
    int addObstacle(std::span<const Vector2> vertices, int layerMask);
    void ClearObstacles();
    void processObstacles() { kdTree_.buildObstacleTree(); }

    void doStep();

    IntFloat getGlobalTime() const { return globalTime_; }
    void setGlobalTime(IntFloat time) { globalTime_ = time; }
    IntFloat getTimeStep() const { return timeStep_; }
    void setTimeStep(IntFloat step) { timeStep_ = step; }
    int getNumAgents() const { return static_cast<int>(agents_.size()); }
    int getNumObstacleVertices() const { return static_cast<int>(obstacles_.size()); }
    // The step runs on the caller's thread only.
    int GetNumWorkers() const { return 0; }
    void SetNumWorkers(int) {}

    std::vector<Agent*> agents_;
    std::vector<Obstacle> obstacles_;
    KdTree kdTree_;
    IntFloat timeStep_;

    // The surroundings of the agent whose turn it is.
    NeighborQueue<Agent> agentNeighbors_;
    NeighborQueue<Obstacle> obstacleNeighbors_;
    std::vector<Line> orcaLines_;
    std::vector<Line> projLines;

private:
    friend class KdTree;  // cuts obstacles

    Agent* takeAgent();
    void removeDeletedAgents();
    Obstacle& createObstacle();

    std::vector<Agent*> del_agents_;
    std::unique_ptr<Agent> defaultAgent_;
    IntFloat globalTime_;
    std::vector<std::unique_ptr<Agent>> _all_agents;
    std::vector<Agent*> agent_cache;  // those that are free
};

}  // namespace tarnhold::RVO
