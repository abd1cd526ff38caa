/*
 * Moves agents on in time steps and keeps the obstacles that they avoid. Obstacles count only once
 * processObstacles has built their tree. A step drops the removed agents, rebuilds the agent tree,
 * lets one agent after the other find its neighbours and compute a velocity, and then updates them
 * all. Agents stay in _all_agents and pass between agents_ and agent_cache, so their addresses do
 * not change.
 */
#include "match/field/nav/rvo/Simulator.h"

#include <algorithm>

#include "match/field/nav/RVOMath.h"

namespace tarnhold::RVO {

Simulator::Simulator() : kdTree_(*this) {
    Clear();
}

void Simulator::Clear() {
    agents_.clear();
    del_agents_.clear();
    obstacles_.clear();
    agent_cache.clear();
    // Agents still in use become free as well, so a pointer handed out earlier may soon stand for
    // another unit.
    for (const auto& agent : _all_agents) agent_cache.push_back(agent.get());
    defaultAgent_ = nullptr;
    kdTree_.Clear();
    globalTime_ = IntFloat::zero;
    timeStep_ = IntFloat::fromRaw(1000);
}

void Simulator::setAgentDefaults(IntFloat neighborDist, int maxNeighbors, IntFloat timeHorizon,
                                 IntFloat timeHorizonObst, IntFloat radius, IntFloat radius_for_obstacle,
                                 IntFloat maxSpeed, Vector2 velocity) {
    // addAgent copies these values, so a later change does not reach agents that were already
    // added.
    if (!defaultAgent_) defaultAgent_ = std::make_unique<Agent>();
    defaultAgent_->neighborDist_ = neighborDist;
    defaultAgent_->maxNeighbors_ = maxNeighbors;
    defaultAgent_->timeHorizon_ = timeHorizon;
    defaultAgent_->timeHorizonObst_ = timeHorizonObst;
    defaultAgent_->radius_ = radius;
    defaultAgent_->radius_for_obstacle_ = radius_for_obstacle;
    defaultAgent_->maxSpeed_ = maxSpeed;
    defaultAgent_->velocity_ = velocity;
    defaultAgent_->owner_ = this;
}

Agent* Simulator::addAgent(Vector2 position) {
    if (!defaultAgent_) return nullptr;
    const Agent& d = *defaultAgent_;
    return addAgent(position, d.neighborDist_, d.maxNeighbors_, d.timeHorizon_, d.timeHorizonObst_, d.radius_,
                    d.radius_for_obstacle_, d.maxSpeed_, d.velocity_);
}

Agent* Simulator::addAgent(Vector2 position, IntFloat neighborDist, int maxNeighbors, IntFloat timeHorizon,
                           IntFloat timeHorizonObst, IntFloat radius, IntFloat radius_for_obstacle, IntFloat maxSpeed,
                           Vector2 velocity) {
    Agent* agent = takeAgent();
    agent->owner_ = this;
    agent->position_ = position;
    agent->neighborDist_ = neighborDist;
    agent->maxNeighbors_ = maxNeighbors;
    agent->timeHorizon_ = timeHorizon;
    agent->timeHorizonObst_ = timeHorizonObst;
    agent->radius_ = radius;
    agent->radius_for_obstacle_ = radius_for_obstacle;
    agent->maxSpeed_ = maxSpeed;
    agent->velocity_ = velocity;
    agents_.push_back(agent);
    // Without this the tree would go on with its old list of agents.
    kdTree_.onAgentsChanged();
    return agent;
}

Agent* Simulator::takeAgent() {
    if (agent_cache.empty()) {
        _all_agents.push_back(std::make_unique<Agent>());
        return _all_agents.back().get();
    }
    // A reused agent is reset in full, because addAgent does not set fields such as prefVelocity_
    // and mass_. Its lastStand_ returns to revision -1, while the tree counts up from 0.
    Agent* agent = agent_cache.back();
    agent_cache.pop_back();
    *agent = {};
    return agent;
}

void Simulator::removeAgent(Agent* agent) {
    // Until the next step it stays in agents_ and is still counted.
    del_agents_.push_back(agent);
}

int Simulator::addObstacle(std::span<const Vector2> vertices, int layerMask) {
    const int n = static_cast<int>(vertices.size());
    if (n < 2) return -1;

    const int first = getNumObstacleVertices();
    for (int i = 0; i < n; ++i) {
        // The places wrap around: for n = 4, vertex 0 follows vertex 3.
        const Vector2 previous = vertices[(i + n - 1) % n], next = vertices[(i + 1) % n];
        Obstacle& vertex = createObstacle();
        vertex.layer_mask = layerMask;
        vertex.point_ = vertices[i];
        vertex.previous_ = first + (i + n - 1) % n;
        vertex.next_ = first + (i + 1) % n;
        vertex.direction_ = RVOMath::normalize(next - vertices[i]);
        // Two vertices make two edges in opposite directions, so such a wall shows to both sides.
        // A straight corner counts as convex.
        vertex.convex_ = n == 2 || RVOMath::leftOf(previous, vertices[i], next) >= IntFloat::zero;
    }
    return first;
}

Obstacle& Simulator::createObstacle() {
    Obstacle& vertex = obstacles_.emplace_back();
    // Counted after the vertex was added, so an id is one more than its place. The reference holds
    // until the next vertex is created.
    vertex.id_ = getNumObstacleVertices();
    return vertex;
}

void Simulator::ClearObstacles() {
    obstacles_.clear();
    // The nodes hold places in obstacles_, so they go with them.
    kdTree_.clearObstacles();
}

void Simulator::doStep() {
    // Comes before the build, since the loop below counts agents_ while agentAt reads the tree's
    // own list, and both must be equally long.
    removeDeletedAgents();
    kdTree_.buildAgentTree();
    // The velocities read here are those of the last step, so any order gives the same. In that of the tree, one agent
    // after the other meets the same neighbours and obstacles, which the processor still knows.
    for (int place = 0; place < getNumAgents(); ++place) {
        Agent& agent = kdTree_.agentAt(place);
        agent.computeNeighbors();
        agent.computeNewVelocity();
    }
    // Has a loop of its own: inside the one above, an agent's turn could change what later ones
    // read.
    for (Agent* agent : agents_) agent->update();
    globalTime_ += timeStep_;
}

void Simulator::removeDeletedAgents() {
    for (Agent* agent : del_agents_) {
        const auto found = std::find(agents_.begin(), agents_.end(), agent);
        // An agent queued twice is no longer found the second time, so it enters the cache once.
        if (found == agents_.end()) continue;
        agents_.erase(found);
        agent_cache.push_back(agent);
        kdTree_.onAgentsChanged();
    }
    del_agents_.clear();
}

}  // namespace tarnhold::RVO
