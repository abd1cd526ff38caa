/*
 * Checks how the runes a player wears are summed into bonuses. The fixture installs option and set
 * rows, equip() adds pieces to a shared state, and each test then builds the bonuses from that
 * state. One test wears three pieces, the other none.
 */
#include "match/sim/brain/LogicBattleRuneParam.h"

#include <gtest/gtest.h>

#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefRune.h"
#include "refdata/battle/RuneState.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

class LogicBattleRuneParamTest : public testing::Test {
protected:
    void SetUp() override {
        option(20010, 0.05f);
        option(20011, 0.10f);
        option(50010, -0.1f, -2);
        option(100311, 3);
        option(100611, 3);
        // The same set has two steps, at 2 and at 4 pieces, and param1 repeats the condition, so
        // the result tells which step was reached.
        for (const int condition : {2, 4}) {
            auto& set = tables.row<RefRuneSetOption>();
            set.set_option_id = 60014;
            set.condition = condition;
            set.param1 = static_cast<float>(condition);
        }
        tables.install();
    }
    void option(int id, float param1, float param2 = 0) {
        auto& row = tables.row<RefRuneOption>();
        row.rune_option_id = id;
        row.param1 = param1;
        row.param2 = param2;
    }
    // The pieces share rune_id 1 and the set, and still count as separate pieces. Further options
    // come as ids in a comma-separated text.
    void equip(int main_option, std::string sub_options) {
        auto rune = makeShared<BattleRuneData>();
        rune->rune_id = 1;
        rune->main_option_id = main_option;
        rune->additional_option_id = std::move(sub_options);
        rune->set_option_id = 60014;
        state->AddEquip(rune);
    }

    support::TestTables tables;
    Shared<RuneState> state = makeShared<RuneState>();
};

TEST_F(LogicBattleRuneParamTest, OptionsOfAGroupAddUpWhereverTheyAreWorn) {
    equip(20010, "50010");
    // Neither "x", which is no number, nor 7, which has no row, may disturb the 50010 before them.
    equip(20011, "50010,x,7");
    equip(100311, "100611");
    const LogicBattleRuneParam runes(state);
    EXPECT_EQ(runes.hero_attack_power(), IntFloat(0.15));
    EXPECT_EQ(runes.GetHeroRuneParam(1003)->sum_param1, 3);
    EXPECT_FALSE(runes.GetHeroRuneParam(1006));             // this hero has no group of its own
    EXPECT_EQ(runes.camp_population_add(), IntFloat::two);  // three pieces reach the first step
    // Two options of the same limit: a tenth each, but no more than two seconds each.
    EXPECT_EQ(runes.attack_tower_build_time(IntFloat::fromInt(10)), IntFloat::fromInt(-2));
    // A tenth of 30 is 3, cut to 2 for each option, so 4 together. A limit on the sum would give
    // 2, which the case of 10 can't tell apart.
    EXPECT_EQ(runes.attack_tower_build_time(IntFloat::fromInt(30)), IntFloat::fromInt(-4));
    EXPECT_EQ(runes.attack_tower_build_time(IntFloat::zero), IntFloat::zero);
}

TEST_F(LogicBattleRuneParamTest, WithoutRunesEverythingIsNeutral) {
    const LogicBattleRuneParam runes(state);
    EXPECT_EQ(runes.hero_max_hp(), IntFloat::zero);
    // An added bonus is neutral at zero, but a rate that is multiplied has to be one.
    EXPECT_EQ(runes.hero_revive_hp_rate(), IntFloat::one);
    EXPECT_FALSE(runes.GetHeroRuneParam(1003));
}

}  // namespace
}  // namespace tarnhold
