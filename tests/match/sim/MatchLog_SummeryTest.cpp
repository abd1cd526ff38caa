/*
 * Checks how a match summary cuts off what it counts, and that flushDiffData() adds a member only
 * for changes since its last call.
 */
#include "match/sim/log/MatchLog_Summery.h"

#include <gtest/gtest.h>

namespace tarnhold {
namespace {

TEST(MatchLog_Summery, GainTypesCutOffTheirSumAndTimelinesEveryGain) {
    MatchLog_Summery summery;
    summery.Record_ManaGain(10, 0.5f, MatchLog_Summery::ManaGainType::Normal);
    summery.Record_ManaGain(20, 0.5f, MatchLog_Summery::ManaGainType::Normal);
    summery.Record_ManaSpent(600, 3, 2.9f);
    EXPECT_EQ(summery.mana_gain, 1.0f);
    // The type cuts off after adding, 0.5 + 0.5 = 1; the timeline cuts off each gain first, 0 + 0
    // = 0.
    EXPECT_EQ(summery.mana_gain_type.at(0), 1);
    EXPECT_EQ(summery.mana_gain_timeline.at(0), 0);
    EXPECT_EQ(summery.mana_spent, 2.9f);
    // Frame 600 opens the second minute, hence entry 1.
    EXPECT_EQ(summery.mana_spent_timeline.at(1), 2);
    EXPECT_EQ(summery.mana_spent_type.at(3), 2);
}

TEST(MatchLog_Summery, HandsOverOnlyWhatChangedSinceTheLastTime) {
    MatchLog_Summery summery;
    std::vector<Shared<SummeryData_Member>> members;
    summery.Record_ReturnCommand();
    summery.Record_UnitKill(100);
    // Neither of the two records above counts as a change to hand over.
    summery.flushDiffData(3, members);
    EXPECT_TRUE(members.empty());

    summery.Record_Tier(2);
    summery.Record_UnitBuild(100);
    summery.Record_UnitBuild(100);
    summery.flushDiffData(3, members);
    summery.Record_UnitBuild(101);
    summery.flushDiffData(3, members);
    ASSERT_EQ(members.size(), 2u);
    EXPECT_EQ(members[0]->data_mask, 1 | 8);
    EXPECT_EQ(members[0]->unit_build_count.at(100), 2);
    // Bit 8 is for the new unit; the tier comes along without its bit 1.
    EXPECT_EQ(members[1]->data_mask, 8);
    EXPECT_EQ(members[1]->tier, 2);
    EXPECT_EQ(members[1]->unit_build_count.size(), 1u);
}

}  // namespace
}  // namespace tarnhold
