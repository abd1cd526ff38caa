/*
 * Puts a repeatable load on the avoidance simulator, whose outcome can be compared through a hash.
 * The constructor builds walls and buildings, processes them and adds the units; each step then
 * steers the units towards their targets and lets the simulator move them. All chance comes from
 * one generator, so the seed and the order of the calls decide the whole run.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/math/PrivateRandom.h"
#include "match/StateHash.h"
#include "match/field/nav/RVOMath.h"
#include "match/field/nav/rvo/Simulator.h"

namespace tarnhold::support {

// Units that walk to and fro on a random field with buildings, set up as a match does it: cells of 40,
// each building registered twice.
class Crowd {
public:
    Crowd(std::int32_t seed, int units, int buildings = 20) : _random(seed) {
        simulator.setAgentDefaults(IntFloat::fromInt(120), 6, IntFloat::half, IntFloat::half, IntFloat::fromInt(15),
                                   IntFloat::fromRaw(133333), IntFloat::fromInt(400), Vector2::zero);
        // Four blocks, 120 thick, just outside the field close it on all sides.
        addBlock(-half_width - 120, -half_height, 120, 2 * half_height);
        addBlock(half_width, -half_height, 120, 2 * half_height);
        addBlock(-half_width, -half_height - 120, 2 * half_width, 120);
        addBlock(-half_width, half_height, 2 * half_width, 120);
        for (int i = 0; i < buildings; ++i) {
            // Even 22 and 42 would keep a building inside the walls: -500 + 40 * 22 + 120 = 500
            // and -900 + 40 * 42 + 120 = 900.
            const int x = -half_width + 40 * _random.Next(22), y = -half_height + 40 * _random.Next(42);
            for (int twice = 0; twice < 2; ++twice) addBlock(x, y, 120, 120);
        }
        // Has to follow the last block, as the simulator takes obstacles into account only once
        // they are processed.
        simulator.processObstacles();
        for (int i = 0; i < units; ++i) addUnit();
    }

    void addUnit() {
        RVO::Agent& agent = *simulator.addAgent(place());
        agent.radius_ = IntFloat::fromInt(8 + _random.Next(12));
        agent.mass_ = 1 + _random.Next(3);
        // Target i belongs to agent i, so agents may be added only through this method.
        _targets.push_back(place());
    }

    void step() {
        for (std::size_t i = 0; i < _targets.size(); ++i) {
            RVO::Agent& agent = *simulator.agents_[i];
            const Vector2 way = _targets[i] - agent.position_;
            // way still leads to the old target in this step; the new one counts from the next.
            if (way.magnitude() < IntFloat::fromInt(30)) _targets[i] = place();
            agent.prefVelocity_ = RVOMath::new_length(way, IntFloat::fromInt(60));
        }
        simulator.doStep();
    }

    void addTo(StateHash& hash) const {
        for (const RVO::Agent* agent : simulator.agents_) hash.add(agent->position_, agent->velocity_);
    }

    RVO::Simulator simulator;

private:
    static constexpr int half_width = 500, half_height = 900;

    void addBlock(int x, int y, int width, int height) {
        const Vector2 outline[] = {Vector2::fromInts(x, y), Vector2::fromInts(x + width, y),
                                   Vector2::fromInts(x + width, y + height), Vector2::fromInts(x, y + height)};
        simulator.addObstacle(outline, 3);
    }
    Vector2 place() {
        // Drawn in a statement of its own, because C++ leaves the order of evaluating arguments
        // open and x and y could swap their numbers between compilers.
        const int x = _random.Next(-half_width, half_width);
        return Vector2::fromInts(x, _random.Next(-half_height, half_height));
    }

    PrivateRandom _random;
    std::vector<Vector2> _targets;
};

}  // namespace tarnhold::support
