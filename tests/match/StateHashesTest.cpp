#include "support/StateHashes.h"

#include <gtest/gtest.h>

#include "core/Random.h"
#include "support/CoopMatch.h"
#include "support/KindsBattle.h"
#include "support/Replay.h"

namespace tarnhold::support {
namespace {

struct LongRun {
    const char* name;
    std::uint64_t (*hash)();
    std::uint64_t expected;
};

// Two players against the script, to the end.
std::uint64_t coopHash() {
    CoopTables tables;
    tables.install();
    Random::seed(1);
    CoopMatch match;
    StateHash hash;
    for (const std::uint64_t state : playToEnd(match, CoopMatch::commandAll)) hash.add(state);
    return hash.value();
}

// A new value here means that clients of this version and the last one compute different matches.
const LongRun runs[] = {
    {"navigation", navigationHash, 17564849252116295828ull},
    {"battles of all kinds", [] { return KindsBattle().hash(); }, 15070108133593427590ull},
    {"avoidance", avoidanceHash, 4698271883795004873ull},
    {"co-op waves", coopHash, 12041881575116837353ull},
    {"fog", fogHash, 7948829738041534332ull},
};

TEST(StateHashes, AreTheSameWithEveryCompiler) {
    for (const LongRun& run : runs) EXPECT_EQ(run.hash(), run.expected) << run.name;
}

}  // namespace
}  // namespace tarnhold::support
