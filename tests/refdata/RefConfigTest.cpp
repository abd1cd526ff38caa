/*
 * Checks the ranked play count: 3 while no table is installed, the configured number afterwards.
 */
#include "refdata/store/RefConfig.h"

#include <gtest/gtest.h>

#include "support/TestTables.h"

namespace tarnhold {
namespace {

TEST(RefConfig, TheRankedMatchesThatCountAreAtLeastThree) {
    EXPECT_EQ(Const::RankedMatch_PlayCount_Compare_Value(), 3);
    support::TestTables tables;
    auto& count = tables.row<RefClientConfig>();
    count.id = hash31("request_link_account_battle_count");
    // The fraction is cut, so 4.9 counts as 4.
    count.n_value = 4.9f;
    tables.install();
    EXPECT_EQ(Const::RankedMatch_PlayCount_Compare_Value(), 4);
}

}  // namespace
}  // namespace tarnhold
