/*
 * Plays long matches with fixed input and boils their states down to one number each, which must
 * equal the stored one. A match is set up by its support type, played to its end from a fixed
 * seed, and hashed state by state.
 */
#include "support/StateHashes.h"

#include <gtest/gtest.h>

#include "core/math/Random.h"
#include "support/CoopMatch.h"
#include "support/GuildRaid.h"
#include "support/KindsBattle.h"
#include "support/PracticeStage.h"
#include "support/Replay.h"

namespace tarnhold::support {
namespace {

struct LongRun {
    const char* name;
    // A plain function pointer, so a lambda in the table can't capture anything.
    std::uint64_t (*hash)();
    std::uint64_t expected;
};

std::uint64_t hashOf(TinyMatch& match, const std::function<void(TinyMatch&)>& act) {
    // Seeded after the match is built, so play draws the same random numbers whatever ran before
    // it.
    Random::seed(1);
    StateHash hash;
    for (const std::uint64_t state : playToEnd(match, act)) hash.add(state);
    return hash.value();
}

// Two players against the script, to the end.
std::uint64_t coopHash() {
    CoopTables tables;
    // The tables must be installed before the match is built, and being declared first they also
    // outlive it.
    tables.install();
    CoopMatch match;
    return hashOf(match, CoopMatch::commandAll);
}

std::uint64_t practiceHash() {
    PracticeStage practice;
    // The way the battle ends and its time limit are set before the start.
    practice.stage.battle_end_type = GameConst::SingleMode::BattleEndType::defence_in_time;
    practice.stage.battle_limit_time = 90;
    practice.start();
    return hashOf(*practice.match, playHand);
}

std::uint64_t raidHash() {
    GuildRaid raid;
    return hashOf(raid.match, playHand);
}

// A new value here means that clients of this version and the last one compute different matches.
const LongRun runs[] = {
    {"navigation", navigationHash, 17564849252116295828ull},
    {"battles of all kinds", [] { return KindsBattle().hash(); }, 314547007190414381ull},
    {"avoidance", avoidanceHash, 14209006631336698490ull},
    {"co-op waves", coopHash, 18003212603796492642ull},
    {"a practice stage", practiceHash, 4058651977328234052ull},
    {"a guild raid", raidHash, 17258661923792871931ull},
    {"fog", fogHash, 7100300859864530547ull},
};

TEST(StateHashes, AreTheSameWithEveryCompiler) {
    // EXPECT goes on after a mismatch, so one test run names each match that differs.
    for (const LongRun& run : runs) EXPECT_EQ(run.hash(), run.expected) << run.name;
}

}  // namespace
}  // namespace tarnhold::support
