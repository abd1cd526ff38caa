#pragma once

#include <vector>

#include "core/math/Vector2.h"

namespace tarnhold::RVO {

class Simulator;
struct Agent;

// Finds the neighbours of agents. The order in which it offers them decides between equal distances, so
// it is part of the result.
class KdTree {
public:
    explicit KdTree(Simulator& owner) : owner_(owner) {}

    void buildAgentTree();
    void buildObstacleTree();
    Agent& agentAt(int place) const { return *agents_[place].agent; }  // leaf by leaf
    void computeAgentNeighbors(const Agent& agent, IntFloat& range) const;
    void computeObstacleNeighbors(const Agent& agent, IntFloat range) const;
    void clearObstacles();
    int getObstacleRevision() const { return _obstacle_revision; }
    void Clear();
    // the agents of the simulator are others than at the last build
    void onAgentsChanged() { _agents_changed = true; }

private:
    static constexpr int MAX_LEAF_SIZE = 10;

    struct Box {
        Vector2 low, high;
        void add(Vector2 point);
        void add(const Box& other);
        Vector2 gapTo(Vector2 point) const;
    };
    struct AgentPlace {
        Vector2 position;
        Agent* agent;
    };
    struct AgentTreeNode {
        int begin_, end_, left_, right_;
        Box box;
    };
    struct ObstacleTreeNode {
        int obstacle_;      // in Simulator::obstacles_
        int left_, right_;  // -1: none
        Vector2 begin, way;
        IntFloat sqrLength;
        Box box;  // of its edge and all below
        IntFloat sqrDistanceTo(Vector2 point) const;
    };
    struct BuildObstacleTreeBuffer;

    void buildAgentTreeRecursive(int begin, int end, int node);
    void queryAgentTreeRecursive(const Agent& agent, IntFloat& range, int node) const;
    int buildObstacleTreeRecursive(const BuildObstacleTreeBuffer& buffer);
    int nearestToCentroid(const BuildObstacleTreeBuffer& buffer) const;
    int cutObstacle(int vertex, Vector2 point);
    void queryObstacleTreeRecursive(const Agent& agent, IntFloat range, int node) const;

    Simulator& owner_;
    bool _agents_changed = true;
    int _obstacle_revision = 0;
    std::vector<AgentPlace> agents_;
    std::vector<AgentTreeNode> agentTree_;
    std::vector<int> _misplaced;  // scratch of a split
    std::vector<ObstacleTreeNode> obstacleTree_;
};

}  // namespace tarnhold::RVO
