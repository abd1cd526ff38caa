/*
 * Checks how long installed tables live, what a failed load leaves behind and which names can be
 * loaded. Lists derived from rows, such as level_list, have to change together with the tables, so
 * the tests look at both.
 */
#include "refdata/store/RefDataManager.h"

#include <gtest/gtest.h>

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefGuildMatch.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

using support::TestTables;

TEST(RefDataManager, TheFirstRowWithAKeyWinsAndOutlivesAReload) {
    Row<RefCastleLevel> held;
    {
        TestTables tables;
        for (const auto [level, exp] : {std::pair{7, 1}, {7, 2}, {9, 3}}) {
            auto& row = tables.row<RefCastleLevel>();
            row.level = level;
            row.exp = exp;
        }
        tables.install();
        // Three rows give two entries, since the second row with key 7 is ignored, in the derived
        // list as well.
        EXPECT_EQ(RefDataManager::GetRefDataDic<RefCastleLevel>().size(), 2u);
        EXPECT_EQ(RefCastleLevel::level_list.size(), 2u);
        held = RefDataManager::GetRefData<RefCastleLevel>(7);
        EXPECT_FALSE(RefDataManager::GetRefData<RefCastleLevel>(8));
        EXPECT_FALSE(RefDataManager::ContainsRefData<RefActor>());
    }
    // The held row is still valid after its table is gone, because a Row keeps its data alive. The
    // lookups and the derived list are empty again.
    EXPECT_EQ(held->exp, 1);
    EXPECT_FALSE(RefDataManager::GetRefDataDic<RefCastleLevel>());
    EXPECT_TRUE(RefCastleLevel::level_list.empty());
}

TEST(RefDataManager, AFailedLoadGivesTheFormerTablesBack) {
    TestTables tables;
    tables.row<RefCastleLevel>().level = 1;
    tables.install();
    {
        TestTables broken;
        for (int key : {1, 2}) broken.row<RefGuildMatchRaidReward>().key = key;  // both for the same place
        broken.row<RefCastleLevel>().level = 2;
        // The level row of the broken set is valid, but one failing table undoes the whole load:
        // level 1 is current again.
        EXPECT_THROW(broken.install(), KeyError);
        EXPECT_TRUE(RefDataManager::ContainsRefData<RefCastleLevel>(1));
        EXPECT_EQ(RefCastleLevel::level_list.at(0)->level, 1);
        EXPECT_FALSE(RefDataManager::ContainsRefData<RefGuildMatchRaidReward>());
    }
}

TEST(RefDataManager, OnlyExactNamesAreRegistered) {
    RefDataManager::InitRefDatas();
    EXPECT_TRUE(RefDataManager::IsRegisteredTable("RefActor"));
    // Names are compared with case. RefShop has a row class, yet it is not among the tables loaded
    // by name.
    EXPECT_FALSE(RefDataManager::IsRegisteredTable("refactor"));
    EXPECT_FALSE(RefDataManager::IsRegisteredTable("RefShop"));
}

}  // namespace
}  // namespace tarnhold
