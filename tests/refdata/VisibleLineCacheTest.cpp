#include "refdata/battle/VisibleLineCache.h"

#include <gtest/gtest.h>

#include <thread>

namespace tarnhold {
namespace {

// Irregular, so that an answer from the wrong place shows.
bool isClear(int begin_x, int begin_y, int end_x, int end_y) {
    return (begin_x * 31 + begin_y * 17 + end_x * end_x * 7 + end_x * end_y + end_y * 3) % 11 < 5;
}

// Asks for lines near and far; answers how many of the near ones had to be computed.
int askAll(const VisibleLineCache& cache) {
    int computed = 0;
    for (const auto& [begin_x, begin_y] : {std::pair{0, 0}, {20, 21}, {21, 20}, {44, 44}})
        for (int x = 0; x < 45; ++x)
            for (int y = 0; y < 45; ++y) {
                const bool is_clear = isClear(begin_x, begin_y, x, y);
                const bool is_near = std::abs(x - begin_x) <= 15 && std::abs(y - begin_y) <= 15;
                const auto compute = [&] {
                    computed += is_near;
                    return is_clear;
                };
                EXPECT_EQ(cache.from(begin_x, begin_y).get(x, y, compute), is_clear);
            }
    return computed;
}

TEST(VisibleLineCache, AnswersAlikeNearAndFarOnAnyThread) {
    const VisibleLineCache cache;
    std::thread other([&] { askAll(cache); });
    askAll(cache);
    other.join();
    EXPECT_EQ(askAll(cache), 0);
}

}  // namespace
}  // namespace tarnhold
