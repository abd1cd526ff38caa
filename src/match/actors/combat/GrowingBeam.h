#pragma once

#include "match/actors/core/LogicActor.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// A beam hurts the more the longer it stays on one target. Of its owner's power row it takes 1 the seconds from one
// growth to the next, 2 the factor of each, 3 their limit.
struct GrowingBeam {
    IntFloat power = IntFloat::one;
    int level = 0;
    int target_id = 0;
    int next_growth = 0;  // frame

    void reset() {
        power = IntFloat::one;
        level = 0;
    }
    void startAnew(const RefActorBasePower& row, const LogicTimer& timer) {
        reset();
        next_growth = timer.futureFrameRound(row.param1);
    }
    // The factor of the next hit.
    IntFloat hit(const LogicActor& target, const RefActorBasePower& row, const LogicTimer& timer) {
        if (target.getID() != target_id) {
            startAnew(row, timer);
        } else if (timer.frame >= next_growth) {
            next_growth = timer.futureFrameRound(row.param1);
            power *= row.param2;
            ++level;
            if (power > row.param3) {
                power = row.param3;
                level = 2;
            }
        }
        target_id = target.getID();
        return power;
    }
};

}  // namespace tarnhold
