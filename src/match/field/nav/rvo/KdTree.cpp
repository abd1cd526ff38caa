#include "match/field/nav/rvo/KdTree.h"

#include <algorithm>

#include "match/field/nav/RVOMath.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold::RVO {

void KdTree::Clear() {
    agents_.clear();
    obstacleTree_.clear();
    _agents_changed = true;
}

// Agents

void KdTree::buildAgentTree() {
    // Between changes the agents keep the order that the last build left: it decides who is offered first.
    if (_agents_changed) {
        agents_.resize(owner_.agents_.size());
        for (std::size_t i = 0; i < agents_.size(); ++i) agents_[i].agent = owner_.agents_[i];
        agentTree_.resize(2 * agents_.size());
        _agents_changed = false;
    }
    for (AgentPlace& place : agents_) place.position = place.agent->position_;
    if (!agents_.empty()) buildAgentTreeRecursive(0, static_cast<int>(agents_.size()), 0);
}

void KdTree::buildAgentTreeRecursive(int begin, int end, int node) {
    AgentTreeNode& box = agentTree_[node];
    box.begin_ = begin;
    box.end_ = end;
    Vector2 low = agents_[begin].position, high = low;
    for (int i = begin + 1; i < end; ++i) {
        const Vector2 position = agents_[i].position;
        low = {RVOMath::min(position.x, low.x), RVOMath::min(position.y, low.y)};
        high = {RVOMath::max(position.x, high.x), RVOMath::max(position.y, high.y)};
    }
    box.minX_ = low.x;
    box.minY_ = low.y;
    box.maxX_ = high.x;
    box.maxY_ = high.y;
    if (end - begin <= MAX_LEAF_SIZE) return;

    const bool isVertical = high.x - low.x > high.y - low.y;
    const IntFloat splitValue = IntFloat::half * (isVertical ? high.x + low.x : high.y + low.y);
    const auto isBelow = [&](const AgentPlace& place) {
        return (isVertical ? place.position.x : place.position.y) < splitValue;
    };
    int left = begin, right = end;
    while (left < right) {
        while (left < right && isBelow(agents_[left])) ++left;
        while (right > left && !isBelow(agents_[right - 1])) --right;
        if (left < right) std::swap(agents_[left++], agents_[--right]);
    }
    if (left == begin) ++left;

    box.left_ = node + 1;
    box.right_ = node + 2 * (left - begin);
    buildAgentTreeRecursive(begin, left, box.left_);
    buildAgentTreeRecursive(left, end, box.right_);
}

void KdTree::computeAgentNeighbors(Agent& agent, IntFloat& range) const {
    if (!agents_.empty()) queryAgentTreeRecursive(agent, range, 0);
}

void KdTree::queryAgentTreeRecursive(Agent& agent, IntFloat& range, int node) const {
    const AgentTreeNode& box = agentTree_[node];
    if (box.end_ - box.begin_ <= MAX_LEAF_SIZE) {
        for (int i = box.begin_; i < box.end_; ++i) agent.insertAgentNeighbor(*agents_[i].agent, range);
        return;
    }
    const IntFloat left = agentTree_[box.left_].distanceTo(agent.position_);
    const IntFloat right = agentTree_[box.right_].distanceTo(agent.position_);
    const bool left_first = left < right;
    if ((left_first ? left : right) >= range) return;
    queryAgentTreeRecursive(agent, range, left_first ? box.left_ : box.right_);
    if ((left_first ? right : left) < range) queryAgentTreeRecursive(agent, range, left_first ? box.right_ : box.left_);
}

IntFloat KdTree::AgentTreeNode::distanceTo(Vector2 point) const {
    const auto gap = [](IntFloat a) { return RVOMath::sqr(RVOMath::max(IntFloat::zero, a)); };
    return gap(minX_ - point.x) + gap(point.x - maxX_) + gap(minY_ - point.y) + gap(point.y - maxY_);
}

// Obstacles

struct KdTree::BuildObstacleTreeBuffer {
    std::vector<int> array;  // vertices, in Simulator::obstacles_
    Vector2 sum;

    void add(int vertex, const Simulator& owner) {
        array.push_back(vertex);
        sum += owner.obstacles_[vertex].point_;
    }
};

void KdTree::buildObstacleTree() {
    obstacleTree_.clear();
    BuildObstacleTreeBuffer buffer;
    for (int i = 0; i < owner_.getNumObstacleVertices(); ++i) buffer.add(i, owner_);
    buildObstacleTreeRecursive(buffer);
}

int KdTree::buildObstacleTreeRecursive(const BuildObstacleTreeBuffer& buffer) {
    if (buffer.array.empty()) return -1;

    const int split = nearestToCentroid(buffer);
    const Vector2 begin = owner_.obstacles_[split].point_;
    const Vector2 end = owner_.obstacles_[owner_.obstacles_[split].next_].point_;
    BuildObstacleTreeBuffer left, right;
    for (const int j1 : buffer.array) {
        if (j1 == split) continue;
        const Vector2 point = owner_.obstacles_[j1].point_;
        const Vector2 next = owner_.obstacles_[owner_.obstacles_[j1].next_].point_;
        const IntFloat a = RVOMath::leftOf(begin, end, point), b = RVOMath::leftOf(begin, end, next);
        if (a >= RVOMath::RVO_EPSILON_NEGATIVE && b >= RVOMath::RVO_EPSILON_NEGATIVE) {
            left.add(j1, owner_);
        } else if (a <= RVOMath::RVO_EPSILON && b <= RVOMath::RVO_EPSILON) {
            right.add(j1, owner_);
        } else {
            const IntFloat t = RVOMath::det(end - begin, point - begin) / RVOMath::det(end - begin, point - next);
            const int rest = cutObstacle(j1, point + t * (next - point));
            left.add(a > IntFloat::zero ? j1 : rest, owner_);
            right.add(a > IntFloat::zero ? rest : j1, owner_);
        }
    }

    const int node = static_cast<int>(obstacleTree_.size());
    obstacleTree_.push_back({split, -1, -1, begin, end - begin, RVOMath::absSq(end - begin)});
    const int left_node = buildObstacleTreeRecursive(left);
    const int right_node = buildObstacleTreeRecursive(right);
    obstacleTree_[node].left_ = left_node;
    obstacleTree_[node].right_ = right_node;
    return node;
}

int KdTree::nearestToCentroid(const BuildObstacleTreeBuffer& buffer) const {
    const auto count = static_cast<std::int64_t>(buffer.array.size());
    const Vector2 centroid{IntFloat::fromRaw(buffer.sum.x.value / count),
                           IntFloat::fromRaw(buffer.sum.y.value / count)};
    int nearest = buffer.array.front();
    IntFloat least = RVOMath::absSq(owner_.obstacles_[nearest].point_ - centroid);
    for (const int vertex : buffer.array) {
        const IntFloat distance = RVOMath::absSq(owner_.obstacles_[vertex].point_ - centroid);
        if (distance >= least) continue;
        least = distance;
        nearest = vertex;
    }
    return nearest;
}

// Divides the edge behind a vertex at a point; the new vertex there.
int KdTree::cutObstacle(int vertex, Vector2 point) {
    const int cut = owner_.getNumObstacleVertices();
    Obstacle& added = owner_.createObstacle();
    Obstacle& before = owner_.obstacles_[vertex];
    added.layer_mask = before.layer_mask;
    added.point_ = point;
    added.previous_ = vertex;
    added.next_ = before.next_;
    added.convex_ = true;
    added.direction_ = before.direction_;
    owner_.obstacles_[before.next_].previous_ = cut;
    before.next_ = cut;
    return cut;
}

void KdTree::computeObstacleNeighbors(Agent& agent, IntFloat range) const {
    if (!obstacleTree_.empty()) queryObstacleTreeRecursive(agent, range, 0);
}

void KdTree::queryObstacleTreeRecursive(Agent& agent, IntFloat range, int at) const {
    if (at < 0) return;
    const ObstacleTreeNode& node = obstacleTree_[at];
    const IntFloat side = RVOMath::det(node.begin - agent.position_, node.way);
    const bool is_left = side >= IntFloat::zero;
    queryObstacleTreeRecursive(agent, range, is_left ? node.left_ : node.right_);
    if (RVOMath::sqr(side) / node.sqrLength >= range) return;
    // an edge shows to its right only
    if (!is_left) agent.insertObstacleNeighbor(owner_.obstacles_[node.obstacle_], range);
    queryObstacleTreeRecursive(agent, range, is_left ? node.right_ : node.left_);
}

}  // namespace tarnhold::RVO
