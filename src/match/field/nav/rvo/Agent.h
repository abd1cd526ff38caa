#pragma once

#include <array>
#include <climits>
#include <vector>

#include "core/math/Vector2.h"

namespace tarnhold::RVO {

class Simulator;
struct Agent;
struct Obstacle;

// Admits the velocities on its left: det(direction, point - v) <= 0.
struct Line {
    const Agent* agent = nullptr;  // whose neighbourhood asks for it; none for an obstacle
    Vector2 direction, point;
};

// Neighbours by squared distance, the nearest first; equal ones keep the order in which they came.
template <class T>
class NeighborQueue {
public:
    struct Neighbor {
        IntFloat dist;
        const T* neighbor = nullptr;
    };

    void SetMaxCount(int max_count) { _max_count = max_count; }
    int Count() const { return static_cast<int>(_neighbors.size()); }
    const Neighbor& End() const { return _neighbors.back(); }
    auto begin() const { return _neighbors.begin(); }
    auto end() const { return _neighbors.end(); }

    void Clear() { _neighbors.clear(); }
    // When the queue is full, the farthest goes.
    void Add(IntFloat dist, const T* neighbor) {
        if (Count() == _max_count) {
            if (_max_count == 0 || dist >= End().dist) return;
            _neighbors.pop_back();
        }
        std::size_t at = _neighbors.size();
        _neighbors.emplace_back();
        for (; at > 0 && dist < _neighbors[at - 1].dist; --at) _neighbors[at] = _neighbors[at - 1];
        _neighbors[at] = {dist, neighbor};
    }

private:
    int _max_count = INT_MAX;
    std::vector<Neighbor> _neighbors;
};

// All that the lines of obstacles depend on, for an agent at rest.
struct Stand {
    int obstacle_revision = -1;
    Vector2 position;
    IntFloat range, radius, time_horizon;
    friend bool operator==(const Stand&, const Stand&) = default;
};

// One moving unit. Before each step its owner writes the preferred velocity, after it reads the position.
struct Agent {
    Vector2 position_, prefVelocity_, velocity_;
    int maxNeighbors_ = 0;
    IntFloat maxSpeed_, neighborDist_, radius_, radius_for_obstacle_, timeHorizon_, timeHorizonObst_;
    int layer_mask = 3;  // recorded, not consulted
    int agent_id = 0;
    int mass_ = 1;                         // an agent makes way only for those at least as heavy
    bool disable_agent_collision = false;  // neither finds other agents nor is found by them
    Vector2 newVelocity_;
    Simulator* owner_ = nullptr;
    // In a battle half of all agents stand still: obstacles ask of them what they asked in the last step.
    Stand lastStand_;
    int standLineCount_ = 0;
    std::array<Line, 6> standLines_;

    // One agent after the other: its neighbours and lines stand in the simulator until the next one's turn.
    // It looks for no obstacles when it still knows their lines.
    void computeNeighbors();
    void computeNewVelocity();
    void update();

    // Takes what is nearer than range; a full queue shrinks it.
    void insertAgentNeighbor(const Agent& other, IntFloat& range) const;
    void insertObstacleNeighbor(const Obstacle& obstacle, IntFloat distSq) const;

private:
    Stand stand() const;
    bool knowsObstacleLines() const { return velocity_ == Vector2::zero && stand() == lastStand_; }
    void addObstacleLines();
};

}  // namespace tarnhold::RVO
