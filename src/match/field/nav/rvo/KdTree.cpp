#include "match/field/nav/rvo/KdTree.h"

#include <algorithm>
#include <array>

#include "match/field/nav/RVOMath.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold::RVO {

namespace {

// Whether the square of a length, truncated once, is below range; without the division.
bool isNearer(Vector2 way, IntFloat range) {
    return way.x.value * way.x.value + way.y.value * way.y.value < range.value * IntFloat::precision;
}

}  // namespace

void KdTree::Box::add(Vector2 point) {
    low = {RVOMath::min(point.x, low.x), RVOMath::min(point.y, low.y)};
    high = {RVOMath::max(point.x, high.x), RVOMath::max(point.y, high.y)};
}

void KdTree::Box::add(const Box& other) {
    add(other.low);
    add(other.high);
}

// how far outside of it a point lies
Vector2 KdTree::Box::gapTo(Vector2 point) const {
    const auto gap = [](IntFloat low, IntFloat high, IntFloat at) {
        return RVOMath::max(IntFloat::zero, RVOMath::max(low - at, at - high));
    };
    return {gap(low.x, high.x, point.x), gap(low.y, high.y, point.y)};
}

void KdTree::Clear() {
    agents_.clear();
    clearObstacles();
    _agents_changed = true;
}

// Agents

void KdTree::buildAgentTree() {
    // Between changes the agents keep the order that the last build left: it decides who is offered first.
    if (_agents_changed) {
        agents_.resize(owner_.agents_.size());
        for (std::size_t i = 0; i < agents_.size(); ++i) agents_[i].agent = owner_.agents_[i];
        agentTree_.resize(2 * agents_.size());
        _misplaced.resize(agents_.size());
        _agents_changed = false;
    }
    for (AgentPlace& place : agents_) {
        place.position = place.agent->position_;
        place.is_ignored = place.agent->disable_agent_collision;
    }
    if (!agents_.empty()) buildAgentTreeRecursive(0, static_cast<int>(agents_.size()), 0);
    _grid.build(agents_, [](const AgentPlace& place) { return place.position; });
}

void KdTree::buildAgentTreeRecursive(int begin, int end, int node) {
    Box box{agents_[begin].position, agents_[begin].position};
    for (int i = begin + 1; i < end; ++i) box.add(agents_[i].position);
    agentTree_[node] = {begin, end, 0, 0, box};
    if (end - begin <= MAX_LEAF_SIZE) {
        for (int i = begin; i < end; ++i) agents_[i].leaf = node;
        return;
    }

    const Vector2 size = box.high - box.low, sum = box.high + box.low;
    const bool isVertical = size.x > size.y;
    const IntFloat splitValue = IntFloat::half * (isVertical ? sum.x : sum.y);
    const auto isBelow = [&](const AgentPlace& place) {
        return (isVertical ? place.position.x : place.position.y) < splitValue;
    };
    int left = begin;
    for (int i = begin; i < end; ++i) left += isBelow(agents_[i]);
    // The first that is too far left changes places with the last that is too far right, and so on inward. They are
    // listed without a branch.
    int *const too_left = _misplaced.data() + begin, *const too_right = _misplaced.data() + left;
    int pairs = 0;
    for (int i = begin; i < left; ++i) {
        too_left[pairs] = i;
        pairs += !isBelow(agents_[i]);
    }
    pairs = 0;
    for (int i = end - 1; i >= left; --i) {
        too_right[pairs] = i;
        pairs += isBelow(agents_[i]);
    }
    for (int i = 0; i < pairs; ++i) std::swap(agents_[too_left[i]], agents_[too_right[i]]);
    if (left == begin) ++left;
    if (left == end) --left;  // far beyond the field the middle overflows

    agentTree_[node].left_ = node + 1;
    agentTree_[node].right_ = node + 2 * (left - begin);
    buildAgentTreeRecursive(begin, left, agentTree_[node].left_);
    buildAgentTreeRecursive(left, end, agentTree_[node].right_);
}

// A search that fills the queue finds the same in any reach, and in a crowd a short one does.
void KdTree::findAgentNeighbors(Agent& agent) const {
    NeighborQueue<Agent>& neighbors = owner_.agentNeighbors_;
    const auto fillsQueue = [&](IntFloat reach) {
        if (!findInGrid(agent, reach)) {
            neighbors.Clear();
            IntFloat range = RVOMath::sqr(reach);
            computeAgentNeighbors(agent, range);
        }
        return neighbors.Count() == agent.maxNeighbors_;
    };
    const bool has_guess = agent.likelyReach_ > IntFloat::zero && agent.likelyReach_ < agent.neighborDist_ &&
                           _grid.canMeasureFrom(agent.position_);
    const bool is_full = (has_guess && fillsQueue(agent.likelyReach_)) || fillsQueue(agent.neighborDist_);
    constexpr IntFloat leeway(1.2);
    agent.likelyReach_ = is_full ? squareRoot(neighbors.End().dist) * leeway : IntFloat::zero;
}

// The grid is far quicker than the tree, but doesn't know in which order the leaves are visited. False when only the
// tree can tell.
bool KdTree::findInGrid(const Agent& agent, IntFloat reach) const {
    constexpr int most_neighbors = 6, number_bits = 18;
    constexpr IntFloat farthest = IntFloat::fromInt(10000);  // its square stays below the ranks of the ignored
    if (agent.maxNeighbors_ > most_neighbors || reach > farthest || !_grid.canMeasureFrom(agent.position_))
        return false;
    owner_.agentNeighbors_.Clear();

    const std::span<const PointGrid::Near> nearby = _grid.gather(agent.position_, reach);
    // Distance and number in one value, which sinks to its rank without a branch; the ignored come after all others.
    // One more is kept to see a tie.
    std::array<std::int64_t, most_neighbors + 1> ranks;
    ranks.fill(INT64_MAX);
    for (const auto& [sqr_distance, number] : nearby) {
        const std::int64_t is_ignored = int{agents_[number].agent == &agent} | int{agents_[number].is_ignored};
        std::int64_t rank = sqr_distance / IntFloat::precision << number_bits | number | is_ignored << 62;
#pragma GCC unroll 8
        for (std::int64_t& held : ranks) {
            const std::int64_t farther = std::max(held, rank);
            held = std::min(held, rank);
            rank = farther;
        }
    }

    const IntFloat range = RVOMath::sqr(reach);
    const auto distanceAt = [&](int at) { return IntFloat::fromRaw(ranks[at] >> number_bits); };
    for (int at = 0; at < agent.maxNeighbors_ && distanceAt(at) < range; ++at) {
        const IntFloat distance = distanceAt(at);
        const AgentPlace& place = agents_[ranks[at] & ((1 << number_bits) - 1)];
        // A leaf offers its agents by number.
        const auto tiesFromOtherLeaf = [&](const PointGrid::Near& near) {
            return near.sqr_distance / IntFloat::precision == distance.value && agents_[near.number].leaf != place.leaf;
        };
        if (distance == distanceAt(at + 1) && std::ranges::any_of(nearby, tiesFromOtherLeaf)) return false;
        owner_.agentNeighbors_.Append(distance, place.agent);
    }
    return true;
}

void KdTree::computeAgentNeighbors(const Agent& agent, IntFloat& range) const {
    if (!agents_.empty()) queryAgentTreeRecursive(agent, range, 0);
}

void KdTree::queryAgentTreeRecursive(const Agent& agent, IntFloat& range, int node) const {
    const auto& [begin, end, left_node, right_node, box] = agentTree_[node];
    if (end - begin <= MAX_LEAF_SIZE) {
        for (int i = begin; i < end; ++i) {
            const Vector2 way = agents_[i].position - agent.position_;
            if (isNearer(way, range)) agent.insertAgentNeighbor(*agents_[i].agent, range);
        }
        return;
    }
    const IntFloat left = RVOMath::absSq(agentTree_[left_node].box.gapTo(agent.position_));
    const IntFloat right = RVOMath::absSq(agentTree_[right_node].box.gapTo(agent.position_));
    const bool is_left_first = left < right;
    if ((is_left_first ? left : right) >= range) return;
    queryAgentTreeRecursive(agent, range, is_left_first ? left_node : right_node);
    if ((is_left_first ? right : left) < range)
        queryAgentTreeRecursive(agent, range, is_left_first ? right_node : left_node);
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

void KdTree::clearObstacles() {
    obstacleTree_.clear();
    ++_obstacle_revision;
}

void KdTree::buildObstacleTree() {
    clearObstacles();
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
    obstacleTree_.push_back({split, -1, -1, begin, end - begin, RVOMath::absSq(end - begin), {begin, begin}});
    const int left_node = buildObstacleTreeRecursive(left);
    const int right_node = buildObstacleTreeRecursive(right);
    ObstacleTreeNode& built = obstacleTree_[node];
    built.left_ = left_node;
    built.right_ = right_node;
    built.box.add(end);
    for (const int below : {left_node, right_node})
        if (below >= 0) built.box.add(obstacleTree_[below].box);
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

namespace {

// a / b >= limit for a positive limit, by a product in place of the division
bool isQuotientAtLeast(IntFloat a, IntFloat b, IntFloat limit) {
    const std::int64_t dividend = IntFloat::product(a.value, IntFloat::precision);
    return b.value > 0 && dividend >= static_cast<__int128>(limit.value) * b.value;
}

}  // namespace

// of its edge; beyond the ends no division is needed
IntFloat KdTree::ObstacleTreeNode::sqrDistanceTo(Vector2 point) const {
    const Vector2 to = point - begin;
    const IntFloat along = to * way;
    if (along <= IntFloat::zero || sqrLength == IntFloat::zero) return RVOMath::absSq(to);
    if (along >= sqrLength) return RVOMath::absSq(to - way);
    return RVOMath::absSq(to - along / sqrLength * way);
}

void KdTree::computeObstacleNeighbors(const Agent& agent, IntFloat range) const {
    if (!obstacleTree_.empty() && range > IntFloat::zero) queryObstacleTreeRecursive(agent, range, 0);
}

void KdTree::queryObstacleTreeRecursive(const Agent& agent, IntFloat range, int at) const {
    const ObstacleTreeNode& node = obstacleTree_[at];
    const IntFloat side = RVOMath::det(node.begin - agent.position_, node.way);
    const bool is_left = side >= IntFloat::zero;
    const int near = is_left ? node.left_ : node.right_, far = is_left ? node.right_ : node.left_;
    // Nothing in a box is nearer than the box, so leaving it out changes nothing. Squares that are truncated
    // one by one may be smaller by a unit.
    const auto isInRange = [&](int child) {
        return child >= 0 && isNearer(obstacleTree_[child].box.gapTo(agent.position_), range + IntFloat::fromRaw(1));
    };
    if (isInRange(near)) queryObstacleTreeRecursive(agent, range, near);
    const bool is_far_in_range = isInRange(far);
    if (is_left && !is_far_in_range) return;
    if (isQuotientAtLeast(RVOMath::sqr(side), node.sqrLength, range)) return;
    // an edge shows to its right only
    if (!is_left) {
        const IntFloat distSq = node.sqrDistanceTo(agent.position_);
        if (distSq < range) agent.insertObstacleNeighbor(owner_.obstacles_[node.obstacle_], distSq);
    }
    if (is_far_in_range) queryObstacleTreeRecursive(agent, range, far);
}

}  // namespace tarnhold::RVO
