/*
 * Finds the agents and the obstacle edges near an agent by means of two trees over the simulator's
 * data. The agent tree is rebuilt from the present positions and reorders agents_ in place, so
 * that a node is a stretch of that array. The obstacle tree stays until it is cleared or built
 * anew; each of its nodes is an edge whose line divides the remaining edges, and edges that cross
 * it are cut in the simulator itself. Both queries turn to the nearer side first and hand what
 * they find to the agent.
 */
#include "match/field/nav/rvo/KdTree.h"

#include <algorithm>
#include <array>

#include "match/field/nav/RVOMath.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold::RVO {

namespace {

// Whether the square of a length, truncated once, is below range; without the division.
bool isNearer(Vector2 way, IntFloat range) {
    // For whole numbers floor(s / p) < r holds exactly when s < r * p. With a precision of 1000
    // and a raw range of 3, a sum of 2999 passes and 3000 does not.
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
        // For low 2 and high 5, a point at 7 gives max(-5, 2) = 2, one at 1 gives max(1, -4) = 1,
        // and one in between gives 0.
        return RVOMath::max(IntFloat::zero, RVOMath::max(low - at, at - high));
    };
    return {gap(low.x, high.x, point.x), gap(low.y, high.y, point.y)};
}

// agentTree_ keeps its old nodes; computeAgentNeighbors asks agents_ first and so does not read
// them.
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
    for (AgentPlace& place : agents_) place.position = place.agent->position_;
    if (!agents_.empty()) buildAgentTreeRecursive(0, static_cast<int>(agents_.size()), 0);
}

// The range must hold at least one agent, as the box starts from the first.
void KdTree::buildAgentTreeRecursive(int begin, int end, int node) {
    Box box{agents_[begin].position, agents_[begin].position};
    for (int i = begin + 1; i < end; ++i) box.add(agents_[i].position);
    agentTree_[node] = {begin, end, 0, 0, box};
    if (end - begin <= MAX_LEAF_SIZE) return;

    const Vector2 size = box.high - box.low, sum = box.high + box.low;
    const bool isVertical = size.x > size.y;
    const IntFloat splitValue = IntFloat::half * (isVertical ? sum.x : sum.y);
    const auto isBelow = [&](const AgentPlace& place) {
        return (isVertical ? place.position.x : place.position.y) < splitValue;
    };
    // The count of those below the middle tells where the right part begins. For coordinates 5, 1,
    // 7, 2 and a middle of 4 it is 2; 5 and 2 are on the wrong sides, and their swap gives 2, 1,
    // 7, 5.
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
    // As many are misplaced on the right as on the left, so this count ends equal to the first and
    // the lists pair up.
    pairs = 0;
    for (int i = end - 1; i >= left; --i) {
        too_right[pairs] = i;
        pairs += isBelow(agents_[i]);
    }
    for (int i = 0; i < pairs; ++i) std::swap(agents_[too_left[i]], agents_[too_right[i]]);
    // When all agents share one point, none is below the middle. One goes left all the same, so
    // that neither part is empty and the recursion ends.
    if (left == begin) ++left;
    if (left == end) --left;  // far beyond the field the middle overflows

    agentTree_[node].left_ = node + 1;
    // The left part needs at most 2 * (left - begin) - 1 nodes from node + 1 on, and the right one
    // starts behind them. With 12 of 25 agents on the left of node 0, the children are 1 and 24.
    agentTree_[node].right_ = node + 2 * (left - begin);
    buildAgentTreeRecursive(begin, left, agentTree_[node].left_);
    buildAgentTreeRecursive(left, end, agentTree_[node].right_);
}

void KdTree::computeAgentNeighbors(const Agent& agent, IntFloat& range) const {
    if (!agents_.empty()) queryAgentTreeRecursive(agent, range, 0);
}

// The whole descent shares range: insertAgentNeighbor may shrink it, and later tests use the
// smaller value. An agent in the tree is offered to itself too, as nothing here leaves it out.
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
    // Tested only now, because the first side may have shrunk range.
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
    // Lines that an agent at rest remembers under an older revision no longer match.
    ++_obstacle_revision;
}

// Takes in all vertices, also those that the cuts of an earlier build added. Obstacles added later
// stay out of queries until the next build.
void KdTree::buildObstacleTree() {
    clearObstacles();
    BuildObstacleTreeBuffer buffer;
    for (int i = 0; i < owner_.getNumObstacleVertices(); ++i) buffer.add(i, owner_);
    buildObstacleTreeRecursive(buffer);
}

int KdTree::buildObstacleTreeRecursive(const BuildObstacleTreeBuffer& buffer) {
    if (buffer.array.empty()) return -1;

    const int split = nearestToCentroid(buffer);
    // Both points are copies, since cutObstacle below can move the whole of obstacles_.
    const Vector2 begin = owner_.obstacles_[split].point_;
    const Vector2 end = owner_.obstacles_[owner_.obstacles_[split].next_].point_;
    BuildObstacleTreeBuffer left, right;
    for (const int j1 : buffer.array) {
        if (j1 == split) continue;
        const Vector2 point = owner_.obstacles_[j1].point_;
        const Vector2 next = owner_.obstacles_[owner_.obstacles_[j1].next_].point_;
        const IntFloat a = RVOMath::leftOf(begin, end, point), b = RVOMath::leftOf(begin, end, next);
        // An edge along the line itself, within the tolerance, passes both tests and goes left.
        if (a >= RVOMath::RVO_EPSILON_NEGATIVE && b >= RVOMath::RVO_EPSILON_NEGATIVE) {
            left.add(j1, owner_);
        } else if (a <= RVOMath::RVO_EPSILON && b <= RVOMath::RVO_EPSILON) {
            right.add(j1, owner_);
        } else {
            // The share of the way from point to next at which the line is crossed. For a line
            // from (0,0) to (10,0), point (4,2) and next (4,-6), it is 20 / 80, and the cut lies
            // at (4,0).
            const IntFloat t = RVOMath::det(end - begin, point - begin) / RVOMath::det(end - begin, point - next);
            const int rest = cutObstacle(j1, point + t * (next - point));
            left.add(a > IntFloat::zero ? j1 : rest, owner_);
            right.add(a > IntFloat::zero ? rest : j1, owner_);
        }
    }

    const int node = static_cast<int>(obstacleTree_.size());
    // The node takes its place before its children, so the root is node 0, where queries start.
    // The split is in neither half, so this build does not cut its edge again and the copies here
    // stay true.
    obstacleTree_.push_back({split, -1, -1, begin, end - begin, RVOMath::absSq(end - begin), {begin, begin}});
    const int left_node = buildObstacleTreeRecursive(left);
    const int right_node = buildObstacleTreeRecursive(right);
    // Fetched after the recursion, which can move obstacleTree_ as it grows.
    ObstacleTreeNode& built = obstacleTree_[node];
    built.left_ = left_node;
    built.right_ = right_node;
    built.box.add(end);
    for (const int below : {left_node, right_node})
        if (below >= 0) built.box.add(obstacleTree_[below].box);
    return node;
}

// The buffer must not be empty. Of equally near vertices the first stays: in the square (0,0),
// (10,0), (10,10), (0,10) all are at 50 from (5,5), and (0,0) becomes the split.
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
    // Fetched after createObstacle, which may move the vertices.
    Obstacle& before = owner_.obstacles_[vertex];
    added.layer_mask = before.layer_mask;
    added.point_ = point;
    added.previous_ = vertex;
    added.next_ = before.next_;
    added.convex_ = true;
    added.direction_ = before.direction_;
    // The old successor is reached through next_, so this comes before next_ is overwritten.
    owner_.obstacles_[before.next_].previous_ = cut;
    before.next_ = cut;
    return cut;
}

namespace {

// a / b >= limit for a positive limit, by a product in place of the division
bool isQuotientAtLeast(IntFloat a, IntFloat b, IntFloat limit) {
    const std::int64_t dividend = IntFloat::product(a.value, IntFloat::precision);
    // The wide type keeps the product from overflowing. A divisor of zero, from an edge without
    // length, gives false, so the query still looks at that edge.
    return b.value > 0 && dividend >= static_cast<__int128>(limit.value) * b.value;
}

}  // namespace

// of its edge; beyond the ends no division is needed
IntFloat KdTree::ObstacleTreeNode::sqrDistanceTo(Vector2 point) const {
    const Vector2 to = point - begin;
    // For way (10,0) and to (4,3) this is 40 of 100, so the nearest point is at (4,0) and the
    // result is 9.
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
    // From the left the edge itself does not count, so nothing remains to be found.
    if (is_left && !is_far_in_range) return;
    // side is the distance to the edge's line times the edge's length. An agent 3 away from an
    // edge of length 10 gives 900 / 100 = 9; with a range of 9 the edge and all beyond its line
    // are too far.
    if (isQuotientAtLeast(RVOMath::sqr(side), node.sqrLength, range)) return;
    // an edge shows to its right only
    if (!is_left) {
        const IntFloat distSq = node.sqrDistanceTo(agent.position_);
        if (distSq < range) agent.insertObstacleNeighbor(owner_.obstacles_[node.obstacle_], distSq);
    }
    if (is_far_in_range) queryObstacleTreeRecursive(agent, range, far);
}

}  // namespace tarnhold::RVO
