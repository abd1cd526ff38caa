/*
 * Checks how units steer around each other and around obstacles, in small hand-made encounters and
 * in seeded random crowds. The random tests reach one answer in two ways: a tree search against a
 * look at all agents, or a crowd that remembers against one that forgets. A search leaves its
 * results in agentNeighbors_ and obstacleNeighbors_, which the simulator holds for all its agents,
 * so they must be read or copied before the next search. Changes to obstacles are followed by
 * processObstacles before the next step.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "support/Allocations.h"
#include "support/Crowd.h"

namespace tarnhold {
namespace {

using RVO::Agent;
using RVO::Obstacle;
using RVO::Simulator;
using support::Crowd;

TEST(Avoidance, OfEquallyNearNeighboursTheEarlierComesFirstAndStays) {
    // Letters stand for the order of arrival. With bound 2 and distances 3, 1, 2, 4, the 2 pushes
    // out the 3 and the 4 does not get in, which leaves "bc". With 1, 2, 2 the last one ties with
    // the entry in the last place and is turned away.
    const auto kept = [](int bound, std::vector<int> distances) {
        const char* const names = "abcd";
        RVO::NeighborQueue<char> queue;
        queue.SetMaxCount(bound);
        for (std::size_t i = 0; i < distances.size(); ++i) queue.Add(IntFloat::fromInt(distances[i]), names + i);
        std::string order;
        for (const auto& entry : queue) order += *entry.neighbor;
        return order;
    };
    EXPECT_EQ(kept(9, {5, 3, 5, 1}), "dbac");
    EXPECT_EQ(kept(2, {3, 1, 2, 4}), "bc");
    EXPECT_EQ(kept(2, {1, 2, 2}), "ab");
    EXPECT_EQ(kept(0, {1}), "");
}

// The search finds what a look at everybody finds.
TEST(Avoidance, AgentsSeeTheNearestNeighboursAndTheEdgesThatFaceThem) {
    for (int seed = 0; seed < 20; ++seed) {
        Crowd crowd(seed, 150);
        for (int i = 0; i < 5; ++i) crowd.step();
        Simulator& simulator = crowd.simulator;
        simulator.kdTree_.buildAgentTree();
        for (Agent* agent : simulator.agents_) {
            agent->lastStand_ = {};  // or it may not look for edges again
            agent->computeNeighbors();
            std::vector<IntFloat> agents, edges, found;
            for (const Agent* other : simulator.agents_) {
                const IntFloat distance = Vector2::sqrDistance(agent->position_, other->position_);
                if (other != agent && distance < RVOMath::sqr(agent->neighborDist_)) agents.push_back(distance);
            }
            // Only distances are compared, since a tie at the cut leaves open which agent is kept.
            // Sorting puts the nearest first, so the resize drops the farthest.
            std::sort(agents.begin(), agents.end());
            agents.resize(std::min<std::size_t>(agents.size(), agent->maxNeighbors_));
            for (const auto& neighbor : simulator.agentNeighbors_) found.push_back(neighbor.dist);
            EXPECT_EQ(found, agents);

            // Cuts leave splinters, for which the arithmetic is too coarse.
            const auto isSplinter = [&](const Obstacle& edge) {
                return (simulator.obstacles_[edge.next_].point_ - edge.point_).magnitude() < IntFloat::one;
            };
            // Distances are squared here, so the reach is squared too: how far the agent gets at
            // top speed within timeHorizonObst_, plus its radius.
            const IntFloat range = RVOMath::sqr(agent->timeHorizonObst_ * agent->maxSpeed_ + agent->radius_);
            for (const Obstacle& edge : simulator.obstacles_) {
                const Vector2 next = simulator.obstacles_[edge.next_].point_;
                const IntFloat distance = RVOMath::distSqPointLineSegment(edge.point_, next, agent->position_);
                const bool is_facing = RVOMath::leftOf(edge.point_, next, agent->position_) < IntFloat::zero;
                if (distance < range && is_facing && !isSplinter(edge)) edges.push_back(distance);
            }
            std::sort(edges.begin(), edges.end());
            found.clear();
            for (const auto& neighbor : simulator.obstacleNeighbors_)
                if (!isSplinter(*neighbor.neighbor)) found.push_back(neighbor.dist);
            EXPECT_EQ(found, edges);
        }
    }
}

// The order of the tree decides between equal distances, also where the grid does the search.
TEST(Avoidance, NeighboursAreThoseThatAWalkOfTheTreeFinds) {
    for (int seed = 0; seed < 24; ++seed) {
        PrivateRandom random(seed);
        Crowd crowd(seed, 0);
        Simulator& simulator = crowd.simulator;
        for (int i = 0; i < 5 + seed * 12; ++i) {
            // Multiples of 30 give many pairs the very same distance, so the order among ties
            // matters.
            const int x = 30 * random.Next(12), y = 30 * random.Next(12);  // in rows and in piles
            Agent& agent = *simulator.addAgent(Vector2::fromInts(x, y));
            agent.maxNeighbors_ = random.Next(1, 9);
            agent.disable_agent_collision = random.Next(10) == 0;
            if (i == 0) agent.neighborDist_ = IntFloat::fromInt(50000);
        }
        // Seeds 5, 11, 17 and 23 add one agent that may lie far out along x. The product is formed
        // in 64 bits, as an int could overflow.
        if (seed % 6 == 5) simulator.addAgent({IntFloat::fromRaw(std::int64_t{random.Next()} * 1000), {}});
        const auto neighbours = [&] {
            std::vector<std::pair<IntFloat, const Agent*>> found;
            for (const auto& [dist, other] : simulator.agentNeighbors_) found.emplace_back(dist, other);
            return found;
        };
        for (int step = 0; step < 6; ++step, simulator.doStep()) {
            simulator.kdTree_.buildAgentTree();
            for (Agent* agent : simulator.agents_) {
                agent->computeNeighbors();
                const auto found = neighbours();
                // The search is repeated on the tree directly. Entries of the first search must go
                // before it, or they would stay in the queue and compete with the new ones.
                simulator.agentNeighbors_.Clear();
                IntFloat range = RVOMath::sqr(agent->neighborDist_);
                simulator.kdTree_.computeAgentNeighbors(*agent, range);
                ASSERT_EQ(found, neighbours()) << "seed " << seed << ", step " << step;
            }
        }
    }
}

TEST(Avoidance, WhoStoodStillSetsOffLikeOneWhoRemembersNothing) {
    Crowd remembering(1, 60), forgetting(1, 60);
    for (int step = 0; step < 200; ++step) {
        StateHash hashes[2];
        for (Crowd* crowd : {&remembering, &forgetting}) {
            Simulator& simulator = crowd->simulator;
            // Seeded by the step and made anew for each crowd, so both draw the same numbers and
            // get the same walls and wishes.
            PrivateRandom random(step);
            if (step % 20 == 19) {
                const int x = random.Next(-500, 200);
                const Vector2 wall[] = {Vector2::fromInts(x, -900), Vector2::fromInts(x + 300, 900)};
                simulator.addObstacle(wall, 3);
                simulator.processObstacles();
            }
            for (Agent* agent : simulator.agents_) {
                const int x = random.Next(-400, 400), y = random.Next(-400, 400);
                agent->prefVelocity_ = random.Next(4) == 0 ? Vector2::fromInts(x, y) : Vector2::zero;
                if (random.Next(20) == 0) agent->velocity_ = Vector2::fromInts(y, x);
                // This crowd has nothing to reuse in any step. The other keeps its memory and must
                // still reach the same hash after each one.
                if (crowd == &forgetting) agent->lastStand_ = {};
            }
            simulator.doStep();
            crowd->addTo(hashes[crowd == &forgetting]);
        }
        ASSERT_EQ(hashes[0].value(), hashes[1].value()) << "step " << step;
    }
}

// Two units on one line, 40 apart, walk towards each other.
struct Encounter {
    explicit Encounter(int distance = 40) {
        // Each unit has a radius of 10 and a top speed of 100. At 40 apart there are 20 between
        // their rims, closed at a speed of 120 in a sixth of a time unit, well within the horizon
        // of one half, so both must react at once.
        simulator.setAgentDefaults(IntFloat::fromInt(120), 6, IntFloat::half, IntFloat::half, IntFloat::fromInt(10),
                                   IntFloat::fromInt(10), IntFloat::fromInt(100), Vector2::zero);
        left = simulator.addAgent(Vector2::zero);
        right = simulator.addAgent(Vector2::fromInts(distance, 0));
        left->prefVelocity_ = left->velocity_ = Vector2::fromInts(60, 0);
        right->prefVelocity_ = right->velocity_ = Vector2::fromInts(-60, 0);
    }
    Simulator simulator;
    Agent* left;
    Agent* right;
};

TEST(Avoidance, UnitsMakeWayForEqualsAndHeavierOnes) {
    const auto keepsCourse = [](const Agent& agent) { return agent.velocity_ == agent.prefVelocity_; };
    // Equal masses make both units give way. At 3 against 1 only the lighter one does, and a
    // single unit with its collision disabled leaves both on course.
    struct {
        int left_mass, right_mass;
        bool disabled;
        bool left_keeps, right_keeps;
    } const cases[] = {
        {1, 1, false, false, false}, {3, 1, false, true, false}, {1, 3, false, false, true}, {1, 1, true, true, true}};
    for (const auto& c : cases) {
        Encounter two;
        two.left->mass_ = c.left_mass;
        two.right->mass_ = c.right_mass;
        two.right->disable_agent_collision = c.disabled;
        two.simulator.doStep();
        EXPECT_EQ(keepsCourse(*two.left), c.left_keeps) << c.left_mass << " " << c.right_mass;
        EXPECT_EQ(keepsCourse(*two.right), c.right_keeps) << c.left_mass << " " << c.right_mass;
    }
}

TEST(Avoidance, OverlappingUnitsPartAndFastOnesAreHeldBack) {
    // Two radii of 10 ask for 20 between the centres, so units 15 apart overlap. One step must
    // part them, and 19.9 leaves room for rounding.
    Encounter two(15);
    two.simulator.doStep();
    EXPECT_GE((two.right->position_ - two.left->position_).magnitude(), IntFloat(19.9));

    // Two units on one spot without speed offer no direction to part in, so only the speed limit
    // is checked.
    Encounter same_place(0);
    same_place.left->velocity_ = same_place.right->velocity_ = Vector2::zero;
    same_place.simulator.doStep();
    EXPECT_LE(same_place.left->velocity_.magnitude(), same_place.left->maxSpeed_);

    // At 400 apart the units are beyond the neighbour distance of 120, so only the speed limit
    // acts: (300, 400) has length 500 and is scaled down to 100, which gives (60, 80).
    Encounter far(400);
    far.left->prefVelocity_ = Vector2::fromInts(300, 400);
    far.simulator.doStep();
    EXPECT_EQ(far.left->velocity_, Vector2::fromInts(60, 80));
}

TEST(Avoidance, NobodyWalksThroughABuilding) {
    Encounter two(400);
    // The corners run so that the inside lies to the left of each edge, and a unit outside is to
    // the right of the edge it faces.
    const Vector2 block[] = {Vector2::fromInts(100, -50), Vector2::fromInts(200, -50), Vector2::fromInts(200, 50),
                             Vector2::fromInts(100, 50)};
    EXPECT_EQ(two.simulator.addObstacle(block, 3), 0);
    EXPECT_EQ(two.simulator.addObstacle(std::span(block, 1), 3), -1);
    two.simulator.processObstacles();
    for (int i = 0; i < 50; ++i) two.simulator.doStep();
    // The wall begins at 100 and the radius is 10, so the centre may get to 90 at most. The bound
    // of 85 proves that the unit did walk up to the wall. On the other side the limit is 200 + 10.
    EXPECT_LE(two.left->position_.x, IntFloat::fromInt(90));
    EXPECT_GE(two.left->position_.x, IntFloat::fromInt(85));
    EXPECT_GE(two.right->position_.x, IntFloat::fromInt(210));

    two.simulator.ClearObstacles();
    two.simulator.processObstacles();
    for (int i = 0; i < 20; ++i) two.simulator.doStep();
    EXPECT_GT(two.left->position_.x, IntFloat::fromInt(100));
}

TEST(Avoidance, UnitsComeAndGoWithinAFrame) {
    Encounter two;
    two.simulator.doStep();
    // A removal takes effect in the next step. Until then the unit still counts, which makes three
    // with the new one, and a second removal changes nothing.
    two.simulator.removeAgent(two.left);
    two.simulator.removeAgent(two.left);
    Agent* third = two.simulator.addAgent(Vector2::fromInts(60, 0));
    EXPECT_EQ(two.simulator.getNumAgents(), 3);
    two.simulator.doStep();
    EXPECT_EQ(two.simulator.agents_, (std::vector<Agent*>{two.right, third}));
    two.right->computeNeighbors();
    ASSERT_EQ(two.simulator.agentNeighbors_.Count(), 1);
    EXPECT_EQ(two.simulator.agentNeighbors_.End().neighbor, third);
    EXPECT_NE(two.simulator.addAgent(Vector2::zero), two.simulator.addAgent(Vector2::zero));
}

TEST(Avoidance, AStepAsksForNoMemory) {
    Crowd crowd(1, 200);
    // The first 100 steps let buffers grow to what this crowd needs. The next 100 must get by with
    // them.
    for (int i = 0; i < 100; ++i) crowd.step();
    const long before = support::allocations();
    for (int i = 0; i < 100; ++i) crowd.step();
    EXPECT_EQ(support::allocations(), before);
}

TEST(Avoidance, StepsUnitsBeyondAllBounds) {
    support::Crowd crowd(1, 0);
    // Eleven units stand far out, each one raw step from the next, the smallest difference the
    // number type can hold.
    for (int i = 0; i < 11; ++i)
        crowd.simulator.addAgent({IntFloat::fromRaw(-1'000'000'000'000'000 - i), IntFloat::zero});
    crowd.simulator.doStep();
    EXPECT_EQ(crowd.simulator.getNumAgents(), 11);
}

}  // namespace
}  // namespace tarnhold
