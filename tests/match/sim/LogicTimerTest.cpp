/*
 * Checks how seconds become frames, rounded up or to the nearest, from float and fixed-point
 * values.
 */
#include "match/sim/LogicTimer.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

TEST(LogicTimer, SecondsBecomeFramesInDoublePrecisionFromWhatIsGiven) {
    const LogicTimer timer(57, 0.1f, IntFloat(0.1));
    struct Case {
        float seconds;
        int up, nearest, up_fixed;
    };
    // 0.3f / 0.1f lies just above 3 in double precision, so it rounds up to 4; a float quotient
    // would be 3.
    for (const Case& c :
         {Case{0.0f, 0, 0, 0}, {0.25f, 3, 2, 3}, {0.3f, 4, 3, 3}, {1.0f, 10, 10, 10}, {1.2f, 13, 12, 12}}) {
        EXPECT_EQ(timer.timeToFrame(c.seconds), c.up) << c.seconds;
        EXPECT_EQ(timer.timeToFrameRound(c.seconds), c.nearest) << c.seconds;
        EXPECT_EQ(timer.timeToFrame(IntFloat(c.seconds)), c.up_fixed) << c.seconds;
    }
    // 57 + 10 / 0.1 = 157.
    EXPECT_EQ(timer.futureFrameRound(10.0f), 157);
}

}  // namespace
}  // namespace tarnhold
