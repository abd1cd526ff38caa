/*
 * Checks which config row decides on the price, time and league of a random card, by kind of
 * match, slot and what else the caller passes.
 */
#include "match/sim/MatchConfig.h"

#include <gtest/gtest.h>

#include "refdata/battle/RefMatchConfig.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

TEST(MatchConfig, CasualRulesHoldOnEvenSlotsOfCasualMatches) {
    support::TestTables tables;
    auto set = [&](const char* name, float value) {
        auto& row = tables.row<RefMatchConfig>();
        row.id = hash31(name);
        row.value = value;
    };
    set("match.random_card.tier2.cost", 5.9f);
    set("casual.random_card.tier2.cost", 1);
    set("match.random_card.tier2.time", 20);
    set("casual.random_card.tier2.time", 10);
    set("match.random_card.tier2.league", 3);
    tables.install();

    constexpr auto ranked = GameConst::MatchType::ranked, casual = GameConst::MatchType::casual;
    // 5.9 is cut off to 5. With 0 as the last argument even a casual match pays by the match row,
    // with 1 by its own.
    EXPECT_EQ(MatchConfig::getRandomCardCost(casual, 0, 2, 0), 5);
    EXPECT_EQ(MatchConfig::getRandomCardCost(casual, 0, 2, 1), 1);
    EXPECT_EQ(MatchConfig::getRandomCardTime(casual, 0, 2), 10);
    EXPECT_EQ(MatchConfig::getRandomCardTime(casual, 1, 2), 20);
    EXPECT_EQ(MatchConfig::getRandomCardTime(ranked, 0, 2), 20);
    // League 2 is below the 3 asked for.
    EXPECT_FALSE(MatchConfig::canUseRandomCard(ranked, 0, 2, 2));
    // The 3 of the match row does not step in for the casual one.
    EXPECT_TRUE(MatchConfig::canUseRandomCard(casual, 0, 2, 0));  // no row: no limit
}

}  // namespace
}  // namespace tarnhold
