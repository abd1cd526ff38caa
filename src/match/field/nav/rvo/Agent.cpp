/*
 * Finds for one agent at a time the velocity nearest to its wish that avoids obstacles and other
 * agents. computeNeighbors fills the simulator's queues; computeNewVelocity turns their entries
 * into lines, each admitting the velocities on its left, and solves for the best one. If the lines
 * contradict each other, those of agents give way before those of obstacles. Queues and lines
 * belong to the simulator and are reused, so the two calls have to follow each other for the same
 * agent. update has to wait until the other agents have computed too, since they read each other's
 * position and velocity.
 */
#include "match/field/nav/rvo/Agent.h"

#include <algorithm>
#include <span>

#include "match/field/nav/RVOMath.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold::RVO {

using namespace RVOMath;

void Agent::computeNeighbors() {
    owner_->obstacleNeighbors_.Clear();
    // addObstacleLines asks knowsObstacleLines again and then takes the kept lines, so the search
    // can be left out. What the answer rests on must not change between the two calls.
    if (!knowsObstacleLines()) owner_->kdTree_.computeObstacleNeighbors(*this, sqr(stand().range));

    // Emptied even if this agent ignores others, or the neighbours of the agent before would
    // remain.
    owner_->agentNeighbors_.Clear();
    owner_->agentNeighbors_.SetMaxCount(maxNeighbors_);
    if (maxNeighbors_ <= 0 || disable_agent_collision) return;
    IntFloat range = RVOMath::sqr(neighborDist_);
    owner_->kdTree_.computeAgentNeighbors(*this, range);
}

Stand Agent::stand() const {
    // What the obstacle lines depend on, apart from the velocity. The range is the way the agent
    // can go within the horizon plus its radius: a horizon of 2 at speed 3 with radius 1 makes 7.
    return {owner_->kdTree_.getObstacleRevision(), position_, timeHorizonObst_ * maxSpeed_ + radius_,
            radius_for_obstacle_, timeHorizonObst_};
}

void Agent::insertAgentNeighbor(const Agent& other, IntFloat& range) const {
    if (&other == this || disable_agent_collision || other.disable_agent_collision) return;
    const IntFloat distSq = Vector2::sqrDistance(position_, other.position_);
    // The range is squared like distSq. Once the queue is full, it becomes the distance at the
    // queue's end, so that later agents have to be nearer than that; an equal distance isn't
    // enough.
    if (distSq >= range) return;
    NeighborQueue<Agent>& neighbors = owner_->agentNeighbors_;
    neighbors.Add(distSq, &other);
    if (neighbors.Count() == maxNeighbors_) range = neighbors.End().dist;
}

void Agent::insertObstacleNeighbor(const Obstacle& obstacle, IntFloat distSq) const {
    owner_->obstacleNeighbors_.Add(distSq, &obstacle);
}

void Agent::update() {
    velocity_ = newVelocity_;
    position_ += velocity_ * owner_->timeStep_;
}

namespace {

constexpr Vector2 left90(Vector2 v) {
    return {-v.y, v.x};
}
constexpr Vector2 right90(Vector2 v) {
    return {v.y, -v.x};
}

// det(a, b) >= limit. Its two products need no division unless the answer is close.
bool isDetAtLeast(Vector2 a, Vector2 b, IntFloat limit) {
    // The raw products carry the precision twice, the limit only once. For a raw limit of 10, a
    // difference of 12 precisions or more is a yes and one of 8 or less a no. In between the
    // rounding in det matters, so det itself decides.
    const std::int64_t difference = a.x.value * b.y.value - a.y.value * b.x.value;
    if (difference >= (limit.value + 2) * IntFloat::precision) return true;
    if (difference <= (limit.value - 2) * IntFloat::precision) return false;
    return det(a, b) >= limit;
}

// Obstacles ask for a line each, unless the lines before cover them.

class ObstacleLines {
public:
    explicit ObstacleLines(const Agent& agent)
        : _agent(agent),
          _lines(agent.owner_->orcaLines_),
          _obstacles(agent.owner_->obstacles_),
          _inverse_time(IntFloat::one / agent.timeHorizonObst_),
          _radius(agent.radius_for_obstacle_),
          _radius_in_time(_inverse_time * _radius) {}

    void add(const Obstacle& edge) {
        const Obstacle *o1 = &edge, *o2 = &_obstacles[edge.next_];
        const Vector2 to1 = o1->point_ - _agent.position_, to2 = o2->point_ - _agent.position_;
        if (CheckAlreadyCovered(to1, to2)) return;

        const IntFloat distSq1 = absSq(to1), distSq2 = absSq(to2), radiusSq = sqr(_radius);
        const Vector2 way = o2->point_ - o1->point_;
        // The place on the edge's line nearest to the agent, 0 at o1 and 1 at o2. For an agent at
        // the origin and an edge from (-1, 2) to (3, 2), s is 4 / 16 = 0.25 and distSqLine is 4.
        const IntFloat s = -to1 * way / absSq(way);
        const IntFloat distSqLine = absSq(-to1 - s * way);

        // already touching: a vertex, the other one, or the edge between them
        if (s < IntFloat::zero && distSq1 <= radiusSq) {
            // Forbids coming closer: for a vertex straight ahead at (0, 1) the line runs along
            // (-1, 0), and on its left are the velocities with y <= 0.
            if (o1->convex_) addLine(normalize(left90(to1)), Vector2::zero);
            return;
        }
        if (s > IntFloat::one && distSq2 <= radiusSq) {
            // This is the direction of the edge that begins at o2. If that edge turns to the right
            // of the line of sight, no line is added here.
            if (o2->convex_ && det(to2, o2->direction_) >= IntFloat::zero)
                addLine(normalize(left90(to2)), Vector2::zero);
            return;
        }
        if (s >= IntFloat::zero && s < IntFloat::one && distSqLine <= radiusSq) {
            // Reversed, because a line admits what is on its left, while the free side of an edge
            // is on its right.
            addLine(-o1->direction_, Vector2::zero);
            return;
        }

        // The legs of the forbidden velocities. Seen from its end, an edge is one vertex.
        Vector2 left, right;
        if (s < IntFloat::zero && distSqLine <= radiusSq) {
            if (!o1->convex_) return;
            // Both ends become the same vertex, which projectVelocity recognises by their equal
            // addresses.
            o2 = o1;
            // distSq1 exceeds radiusSq here, since the touching case has returned above. The
            // square root in the legs needs that.
            left = leftLeg(to1, distSq1);
            right = rightLeg(to1, distSq1);
        } else if (s > IntFloat::one && distSqLine <= radiusSq) {
            if (!o2->convex_) return;
            o1 = o2;
            left = leftLeg(to2, distSq2);
            right = rightLeg(to2, distSq2);
        } else {
            left = o1->convex_ ? leftLeg(to1, distSq1) : -o1->direction_;
            right = o2->convex_ ? rightLeg(to2, distSq2) : o1->direction_;
        }
        // A leg that points into the neighbouring edge gives way to it.
        const Vector2 before = -_obstacles[o1->previous_].direction_;
        // A foreign leg still takes part in the search for the nearest border, but projectVelocity
        // adds no line for it.
        const bool is_left_foreign = o1->convex_ && det(left, before) >= IntFloat::zero;
        if (is_left_foreign) left = before;
        const bool is_right_foreign = o2->convex_ && det(right, o2->direction_) <= IntFloat::zero;
        if (is_right_foreign) right = o2->direction_;

        projectVelocity(*o1, *o2, left, right, is_left_foreign, is_right_foreign);
    }

private:
    bool CheckAlreadyCovered(Vector2 to1, Vector2 to2) const {
        // Divided by the horizon, the ends become velocities that can be compared with the lines.
        // If both ends lie beyond a line by the radius, so does everything between them, and the
        // line already forbids whatever this edge would.
        const Vector2 in_time1 = _inverse_time * to1, in_time2 = _inverse_time * to2;
        const IntFloat least = _radius_in_time + RVO_EPSILON_NEGATIVE;
        for (const Line& line : _lines) {
            if (isDetAtLeast(in_time1 - line.point, line.direction, least) &&
                isDetAtLeast(in_time2 - line.point, line.direction, least))
                return true;
        }
        return false;
    }

    Vector2 leftLeg(Vector2 to, IntFloat distSq) const {
        // The tangent from the agent to the circle around the vertex, as a unit vector. For a
        // vertex at (5, 0) and radius 3, leg is 4 and the result (20, 15) / 25 = (0.8, 0.6);
        // rightLeg gives (0.8, -0.6).
        const IntFloat leg = RVOMath::sqrt(distSq - sqr(_radius));
        return Vector2(to.x * leg - to.y * _radius, to.x * _radius + to.y * leg) / distSq;
    }
    Vector2 rightLeg(Vector2 to, IntFloat distSq) const {
        const IntFloat leg = RVOMath::sqrt(distSq - sqr(_radius));
        return Vector2(to.x * leg + to.y * _radius, -to.x * _radius + to.y * leg) / distSq;
    }

    // The line at the nearest border of the forbidden velocities: the cut-off in front, or a leg.
    void projectVelocity(const Obstacle& o1, const Obstacle& o2, Vector2 left, Vector2 right, bool is_left_foreign,
                         bool is_right_foreign) {
        const Vector2 velocity = _agent.velocity_;
        // The velocities that reach the two ends exactly at the horizon. The forbidden area starts
        // at the line between them, widened by _radius_in_time.
        const Vector2 leftCut = _inverse_time * (o1.point_ - _agent.position_);
        const Vector2 rightCut = _inverse_time * (o2.point_ - _agent.position_);
        const Vector2 cut = rightCut - leftCut;
        const bool is_vertex = &o1 == &o2;
        // A vertex has no length to divide by; half keeps t clear of the tests for either end.
        const IntFloat t = is_vertex ? IntFloat::half : (velocity - leftCut) * cut / absSq(cut);
        const IntFloat tLeft = (velocity - leftCut) * left, tRight = (velocity - rightCut) * right;
        constexpr IntFloat zero = IntFloat::zero, one = IntFloat::one;

        // Beyond an end of the cut and behind its leg, the nearest border is the circle around
        // that end.
        if ((t < zero && tLeft < zero) || (is_vertex && tLeft < zero && tRight < zero)) return addRoundLine(leftCut);
        if (t > one && tRight < zero) return addRoundLine(rightCut);

        // Far from a long wall these squares exceed IntFloat::PositiveInfinity.
        constexpr IntFloat infinity = IntFloat::fromRaw(INT64_MAX);
        // Infinity rules out a border that the velocity doesn't face. The two returns above make
        // sure that at least one is left. On a tie the cut goes first, then the left leg.
        const IntFloat distCut = t < zero || t > one || is_vertex ? infinity : absSq(velocity - (leftCut + t * cut));
        const IntFloat distLeft = tLeft < zero ? infinity : absSq(velocity - (leftCut + tLeft * left));
        const IntFloat distRight = tRight < zero ? infinity : absSq(velocity - (rightCut + tRight * right));
        if (distCut <= distLeft && distCut <= distRight)
            addShiftedLine(-o1.direction_, leftCut);
        else if (distLeft <= distRight) {
            if (!is_left_foreign) addShiftedLine(left, leftCut);
        } else {
            // Turned round, so that the left of the line is the outside of the right leg.
            if (!is_right_foreign) addShiftedLine(-right, rightCut);
        }
    }

    void addRoundLine(Vector2 centre) {
        // From the centre towards the velocity. The line touches the circle and has w on its left,
        // so it admits what lies outwards.
        const Vector2 w = normalize(_agent.velocity_ - centre);
        addLine(right90(w), centre + _radius_in_time * w);
    }
    void addShiftedLine(Vector2 direction, Vector2 point) {
        addLine(direction, point + _radius_in_time * left90(direction));
    }
    void addLine(Vector2 direction, Vector2 point) { _lines.push_back({nullptr, direction, point}); }

    const Agent& _agent;
    std::vector<Line>& _lines;
    const std::vector<Obstacle>& _obstacles;
    // _radius_in_time is computed from the other two and has to stay behind them, as members are
    // initialised in this order.
    IntFloat _inverse_time, _radius, _radius_in_time;
};

// Agents share the effort: each line asks for half of the change that keeps the two apart.

class AgentLines {
public:
    explicit AgentLines(const Agent& agent)
        : _agent(agent),
          _lines(agent.owner_->orcaLines_),
          _inverse_time(IntFloat::one / agent.timeHorizon_),
          _inverse_step(IntFloat::one / agent.owner_->timeStep_) {}

    void add(const Agent& other) {
        // An agent ignores lighter ones; of two equally heavy ones, both give way.
        if (_agent.mass_ > other.mass_) return;
        const Vector2 to = other.position_ - _agent.position_;
        const Vector2 velocity = _agent.velocity_ - other.velocity_;
        const IntFloat distSq = absSq(to), radius = _agent.radius_ + other.radius_;

        // Agents that overlap have to part within one time step, the others within the horizon.
        const auto [direction, change] =
            distSq > sqr(radius) ? avoidLater(to, velocity, distSq, radius) : separateNow(to, velocity, radius);
        _lines.emplace_back() = {&other, direction, _agent.velocity_ + IntFloat::half * change};
    }

private:
    struct Change {
        Vector2 direction, change;
    };

    Change avoidLater(Vector2 to, Vector2 velocity, IntFloat distSq, IntFloat radius) const {
        // Measured from the centre of the circle that cuts off the forbidden cone. With the other
        // agent at (10, 0), radius 2, horizon 2 and relative velocity (4.5, 0), w is (-0.5, 0) and
        // the circle is nearest. The change is (-1, 0) * (1 - 0.5), which leaves speed 4: after a
        // time of 2 the two are exactly 2 apart. The line asks this agent for a quarter.
        const Vector2 w = velocity - to * _inverse_time;
        const IntFloat wSq = absSq(w), along = w * to, radiusSq = sqr(radius);
        if (along < IntFloat::zero && sqr(along) > radiusSq * wSq) {
            const IntFloat length = RVOMath::sqrt(wSq);
            return leaveCircle(scale(w, IntFloat::one, length), radius * _inverse_time - length);
        }
        const IntFloat leg = RVOMath::sqrt(distSq - radiusSq);
        // With a negative length the right leg comes out reversed: for (5, 0) and radius 3, the
        // length 4 gives (0.8, 0.6) and -4 gives (-0.8, 0.6). Either way the outside of the cone
        // is on the left.
        const Vector2 direction = projectOnLeg(to, det(to, w) > IntFloat::zero ? leg : -leg, radius, distSq);
        return {direction, velocity * direction * direction - velocity};
    }

    Change separateNow(Vector2 to, Vector2 velocity, IntFloat radius) const {
        const Vector2 w = velocity - to * _inverse_step;
        const IntFloat length = w.magnitude();
        return leaveCircle(w / length, radius * _inverse_step - length);
    }

    // The way is negative when the velocity is outside the circle already; the line then still
    // touches the circle and leaves the agent some room.
    static Change leaveCircle(Vector2 unit, IntFloat way) { return {right90(unit), unit * way}; }

    // The left one; the right one for a negative length. Here a sum of products is truncated once.
    static Vector2 projectOnLeg(Vector2 to, IntFloat leg, IntFloat radius, IntFloat distSq) {
        // The products carry the precision twice, and dividing by the raw distSq takes it off
        // once, which makes a raw IntFloat again.
        const std::int64_t x = to.x.value, y = to.y.value, g = leg.value, r = radius.value;
        return quotient(x * g - y * r, x * r + y * g, distSq);
    }
    static Vector2 quotient(std::int64_t x, std::int64_t y, IntFloat distSq) {
        if (distSq == IntFloat::zero) return {};
        return {IntFloat::fromRaw(IntFloat::quotient(x, distSq.value)),
                IntFloat::fromRaw(IntFloat::quotient(y, distSq.value))};
    }

    const Agent& _agent;
    std::vector<Line>& _lines;
    IntFloat _inverse_time, _inverse_step;
};

// The linear programs find the admitted velocity of at most a length that is nearest to a wish.

using Lines = std::span<const Line>;

// The best velocity on one line that the lines before it admit. False if there is none, and the result stays.
bool linearProgram1(Lines lines, int lineNo, IntFloat radius, Vector2 optVelocity, bool directionOpt, Vector2& result) {
    const auto [agent, direction, point] = lines[lineNo];
    const IntFloat dot = point * direction;
    const auto raw = [](IntFloat v) { return v.value * v.value; };
    // Where the line cuts the circle of the greatest length. For the point (0, 3), direction (1,
    // 0) and radius 5 this is 25 - 9 = 16, so t may run from -4 to 4. Below zero the line misses
    // the circle. The squares are summed raw and divided once.
    const IntFloat discriminant =
        IntFloat::fromRaw((raw(radius) + raw(dot) - (raw(point.x) + raw(point.y))) / IntFloat::precision);
    if (discriminant < IntFloat::zero) return false;

    const IntFloat half = RVOMath::sqrt(discriminant);
    IntFloat tLeft = -(dot + half), tRight = half - dot;
    for (const Line& line : lines.first(lineNo)) {
        const IntFloat denominator = det(direction, line.direction);
        const IntFloat numerator = det(line.direction, point - line.point);
        if (RVOMath::fabs(denominator) <= RVO_EPSILON) {
            // Nearly parallel, and this whole line is on the forbidden side of the other.
            // Otherwise the other line sets no bound.
            if (numerator < IntFloat::zero) return false;
            continue;
        }
        // Where the two lines cross. In the example above, a line along (0, 1) through (2, 0)
        // admits x <= 2: numerator 2, denominator 1, so tRight drops from 4 to 2. A negative
        // denominator bounds the left end instead.
        const IntFloat t = numerator / denominator;
        tRight = min(tRight, denominator >= IntFloat::zero ? t : tRight);
        tLeft = max(tLeft, denominator >= IntFloat::zero ? tLeft : t);
        if (tLeft > tRight) return false;
    }

    const IntFloat t = directionOpt ? (optVelocity * direction > IntFloat::zero ? tRight : tLeft)
                                    : clamp(direction * (optVelocity - point), tLeft, tRight);
    // Written only now, so that a failure leaves the caller the best velocity for the lines
    // before.
    result = point + t * direction;
    return true;
}

// whether a line forbids the velocity
bool CheckConstraint(const Line& line, Vector2 velocity) {
    return !isDetAtLeast(line.point - velocity, line.direction, IntFloat::zero);
}

// The number of the first line that can't be kept, or how many there are. With directionOpt, the wish is
// a direction in which to go as far as possible.
int linearProgram2(Lines lines, IntFloat radius, Vector2 optVelocity, bool directionOpt, Vector2& result) {
    // As a direction, optVelocity needs the length 1, or the start would not lie on the circle.
    if (directionOpt)
        result = optVelocity * radius;
    else if (absSq(optVelocity) > sqr(radius))
        result = new_length(optVelocity, radius);
    else
        result = optVelocity;

    const int count = static_cast<int>(lines.size());
    for (int i = 0; i < count; ++i) {
        // If the result keeps the new line, it remains the best. If not, the best one lies on that
        // line, so a search along it is enough.
        if (CheckConstraint(lines[i], result) && !linearProgram1(lines, i, radius, optVelocity, directionOpt, result))
            return i;
    }
    return count;
}

// When the lines contradict each other: the velocity that violates those of agents least and keeps those of
// obstacles.
void linearProgram3(Lines lines, int numObstLines, int beginLine, IntFloat radius, std::vector<Line>& projLines,
                    Vector2& result) {
    IntFloat distance;
    for (int i = beginLine; i < static_cast<int>(lines.size()); ++i) {
        const Line& line = lines[i];
        // Positive when the result is on the forbidden side. Lines violated no more than the worst
        // one handled so far need no new solution.
        if (det(line.direction, line.point - result) <= distance) continue;

        projLines.assign(lines.begin(), lines.begin() + numObstLines);
        // The maximum gives an empty range if an obstacle line failed; the obstacle lines are all
        // in projLines already.
        for (const Line& other : lines.subspan(numObstLines, std::max(0, i - numObstLines))) {
            const IntFloat determinant = det(line.direction, other.direction);
            Vector2 point;
            if (RVOMath::fabs(determinant) <= RVO_EPSILON) {
                if (line.direction * other.direction > IntFloat::zero) continue;
                // Opposite lines: if one asks for y >= 1 and the other for y <= -1, the new line
                // runs through y = 0, where both are violated by 1. Lines in the same direction
                // are skipped, as no velocity balances them.
                point = IntFloat::half * (line.point + other.point);
            } else {
                point = line.point + det(other.direction, line.point - other.point) / determinant * line.direction;
            }
            // On this line both are violated equally, and on its left the other one less than this
            // one. Within these bounds the result then goes as far as it can towards the admitted
            // side of this line.
            projLines.emplace_back() = {other.agent, normalize(other.direction - line.direction), point};
        }

        // linearProgram2 overwrites the result from its start on, even if it fails, so the old one
        // has to be kept.
        const Vector2 before = result;
        if (linearProgram2(projLines, radius, left90(line.direction), true, result) <
            static_cast<int>(projLines.size()))
            result = before;
        distance = det(line.direction, line.point - result);
    }
}

}  // namespace

void Agent::addObstacleLines() {
    std::vector<Line>& lines = owner_->orcaLines_;
    if (knowsObstacleLines()) {
        // The kept lines stand in for the whole search, including the case that there are none.
        lines.insert(lines.end(), standLines_.begin(), standLines_.begin() + standLineCount_);
        return;
    }
    if (owner_->obstacleNeighbors_.Count() > 0) {
        ObstacleLines obstacle_lines(*this);
        for (const auto& [dist, obstacle] : owner_->obstacleNeighbors_) obstacle_lines.add(*obstacle);
    }
    // projectVelocity picks lines by the velocity, which isn't part of the stand. They are
    // therefore kept only for an agent at rest, and only if they fit into standLines_. Otherwise
    // the earlier ones remain together with their lastStand_.
    if (velocity_ != Vector2::zero || lines.size() > standLines_.size()) return;
    lastStand_ = stand();
    standLineCount_ = static_cast<int>(lines.size());
    std::ranges::copy(lines, standLines_.begin());
}

void Agent::computeNewVelocity() {
    std::vector<Line>& lines = owner_->orcaLines_;
    lines.clear();
    addObstacleLines();
    // Obstacle lines have to come first: this number is all that tells linearProgram3 which lines
    // must not give way.
    const int numObstLines = static_cast<int>(lines.size());
    AgentLines agent_lines(*this);
    for (const auto& [dist, other] : owner_->agentNeighbors_) agent_lines.add(*other);

    const int failed = linearProgram2(lines, maxSpeed_, prefVelocity_, false, newVelocity_);
    // Lines before the failed one are kept by the result, so linearProgram3 begins there.
    if (failed < static_cast<int>(lines.size()))
        linearProgram3(lines, numObstLines, failed, maxSpeed_, owner_->projLines, newVelocity_);
}

}  // namespace tarnhold::RVO
