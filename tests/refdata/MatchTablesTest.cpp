/*
 * Checks how rows of the battle and mode tables are linked, sorted and grouped when they are
 * installed, and how lookups fall back when a row is missing. Most tests give their rows out of
 * order, so that a list in the right order proves the sorting. The column helper reduces a list of
 * rows to one field for that comparison. Actor tests share a fixture whose constructor installs
 * the tables; the challenge test also watches the log to tell a fallback from a direct hit.
 */
#include <gtest/gtest.h>

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/battle/RefRune.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefConfig.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

using support::TestTables;

// Reads one field out of a list of rows, in list order, so that a single comparison checks both
// which rows are there and how they are sorted.
template <class T, class F>
auto column(const Rows<T>& rows, F member) {
    // rows[0] stands inside decltype and is never evaluated; it only yields the element type, so
    // an empty list is allowed.
    std::vector<std::decay_t<decltype((*rows[0]).*member)>> values;
    for (const auto& row : rows) values.push_back((*row).*member);
    return values;
}

TEST(MatchTables, MapsGetTheirRows) {
    TestTables tables;
    // An obstacle with map_id 0 goes to all the maps: map 499 has only that one, map 500 has it
    // and its own. The row for map 9 finds no map here.
    tables.json<RefMatchObstacle>(R"({"c":["map_id","id"],"r":[[0,1],[500,2],[9,3]]})");
    tables.json<RefMatchCastlePos>(
        R"({"c":["map_id","castle_id","role_type"],"r":[[0,1,0],[499,1,0],[499,2,2],[499,3,1]]})");
    tables.json<RefMatchMap>(R"({"c":["id"],"r":[[499],[500]]})");
    tables.json<RefMatchSpawnPos>(
        R"({"c":["map_id","location_type","location_id","pos_x"],"r":[[203,1,1,1],[499,1,1,2],[499,2,1,3]]})");
    tables.install();

    const auto small = RefDataManager::GetRefData<RefMatchMap>(499);
    const auto large = RefDataManager::GetRefData<RefMatchMap>(500);
    // The two ids lie on either side of the limit: 499 is still a small map, 500 is a large one.
    EXPECT_FALSE(small->isLargeMap());
    EXPECT_TRUE(large->isLargeMap());
    EXPECT_EQ(column(small->obstacles, &RefMatchObstacle::id), (std::vector{1}));
    EXPECT_EQ(column(large->obstacles, &RefMatchObstacle::id), (std::vector{1, 2}));
    // Castles with role_type 0 and 1 are listed together, the one with 2 goes to noteam_camp.
    // Castle 1 appears once, although map 0 has a row for it too.
    EXPECT_EQ(column(small->castle_pos_3v3, &RefMatchCastlePos::castle_id), (std::vector{1, 3}));
    EXPECT_EQ(column(small->noteam_camp, &RefMatchCastlePos::castle_id), (std::vector{2}));
    // Of the two rows for map 499 the one with location_type 1 is taken. Map 203 has such a row as
    // well, yet the lookup returns none.
    EXPECT_EQ(RefMatchSpawnPos::GetSpawnPoition(499, 1)->pos_x, 2);
    EXPECT_FALSE(RefMatchSpawnPos::GetSpawnPoition(203, 1));
}

TEST(MatchTables, ConfigurationRowsAreFoundByName) {
    TestTables tables;
    // The tables hold only the hash of a name, so lookups may pass the name or its hash.
    tables.row<RefMatchConfig>().id = hash31("mana.startup");
    tables.row<RefMatchConfig>().id = hash31("match_time");
    tables.install();
    // The value is changed after install() in the row itself, and GetValueInt below reads it from
    // there: -1.7, cut toward zero to -1.
    const_cast<RefMatchConfig&>(*RefMatchConfig::GetConfig("match_time")).value = -1.7f;
    EXPECT_EQ(RefMatchConfig::GetValue("none"), 0);
    // The default stands in for a missing row only. mana.startup has a row with the value 0, and
    // that 0 is returned, not 3.
    EXPECT_EQ(RefMatchConfig::GetValueWithDefault(hash31("none"), 3), 3);
    EXPECT_EQ(RefMatchConfig::GetValueWithDefault(hash31("mana.startup"), 3), 0);
    EXPECT_EQ(RefMatchConfig::GetValueInt(hash31("match_time")), -1);
}

// Installs heroes (type 3), spells (type 4), their stats and the level settings for the tests
// below. The tables are a member, so they stay current for the whole test and go with the fixture.
class ActorTables : public testing::Test {
protected:
    ActorTables() {
        tables.json<RefActor>(
            R"({"c":["id","type","rarity","unlock_league_ref_id","level_tiered","snd_data","actor_data"],
            "r":[[1005,3,5,1,false,"a",""],[1002,3,5,1,false,"b",""],[1000,3,5,1,true," Hero/x\t","Actor/Actor/x"],
                 [1003,3,5,1,false,"c",""],[1008,3,5,99,false,"",""],[510,4,1,99,false,"",""],
                 [511,4,3,2,false,"",""],[512,4,3,1,false,"",""]]})");
        tables.json<RefActorBasePower>(R"({"c":["id","tier","level","hp"],
            "r":[[511,0,6,60],[511,0,5,50],[511,0,10,100],[1000,2,1,12],[1000,1,1,11],[1000,1,2,44]]})");
        tables.json<RefChallengeActorBasePower>(R"({"c":["id","tier","level","hp"],"r":[[511,0,10,99]]})");
        // Adds one level setting under its hashed name; the rows have to be there before install()
        // is called below.
        auto level = [&](const char* name, float value) {
            auto& row = tables.row<RefActorLevelConfig>();
            row.id = hash31(name);
            row.value1 = value;
        };
        level("card_start_level_2", 5);
        level("card_max_level", 10);
        auto& config = tables.row<RefClientConfig>();
        config.id = hash31("new_card");
        // The list holds an empty part and one that is no number; both are dropped when it is
        // read, which leaves 510 and 520.
        config.s_value = "510,,x,520";
        tables.install();
    }
    TestTables tables;
};

TEST_F(ActorTables, HeroesAndSpellsAreListed) {
    // The first call puts an entry with id -1 in front and uses another order than the table,
    // while the second keeps table order. Hero 1008 with unlock league 99 is in neither list, even
    // when 99 is passed.
    EXPECT_EQ(column(RefActor::GetHeroList(true, true, 99), &RefActor::id), (std::vector{-1, 1003, 1000, 1002, 1005}));
    EXPECT_EQ(column(RefActor::GetHeroList(false, false, 2), &RefActor::id), (std::vector{1005, 1002, 1000, 1003}));
    // Spell 510 has unlock league 99 and is left out.
    EXPECT_EQ(column(RefActor::getSpellList(false), &RefActor::id), (std::vector{511, 512}));
    // 520 is listed although no actor has that id.
    EXPECT_EQ(RefActor::list_comming_soon_id, (std::vector{510, 520}));
    EXPECT_FALSE(RefActor::IsHero(7));
    const auto hero = RefActor::GetActor(1000);
    // Blanks and tabs around the path are trimmed before Sounds/ is put in front; the voice name
    // below is built from the path without that prefix. The repeated Actor/ in actor_data is
    // removed completely.
    EXPECT_EQ(hero->snd_data, "Sounds/Hero/x");
    EXPECT_EQ(hero->snd_ui_out_parent, "Hero/x_out_ui_voice");
    EXPECT_EQ(hero->actor_data, "x");
}

TEST_F(ActorTables, StatsAreFoundByCardLevel) {
    // Card levels count from 1 within a rarity, growth levels run on across rarities. Rarity 3
    // starts at 5, so card level 2 is 5 + 2 - 1 = 6, and the inverse gives 2 again. Rarity 5 has
    // no start level here and keeps 7.
    EXPECT_EQ(RefActorLevelConfig::GetCardGrowthLevel(5, 7), 7);
    EXPECT_EQ(RefActorLevelConfig::GetCardGrowthLevel(3, 2), 6);
    EXPECT_EQ(RefActorLevelConfig::GetCardLevelFromGrowthLevel(3, 6), 2);
    const auto spell = RefActor::GetActor(511);
    auto hp = [](const Row<RefActorBasePower>& row) { return row ? row->hp.toInt() : 0; };
    // The spell is not level_tiered, so its rows of tier 0 serve whatever tier is asked for. Level
    // 0 counts as 1, which is growth level 5 and 50 hp.
    EXPECT_EQ(hp(RefActorBasePower::Get(*spell, 3, 0, false)), 50);
    EXPECT_EQ(hp(RefActorBasePower::Get(*spell, 1, 2, false)), 60);
    // Card level 3 is growth level 7, which has no row, so the row of the highest level stands in.
    EXPECT_EQ(hp(RefActorBasePower::Get(*spell, 1, 3, false)), 100);
    EXPECT_EQ(hp(RefActorBasePower::Get(*spell, 1, 30, true)), 99);  // the highest, also in a challenge
    // GetCustom has no such substitute: without an exact row the result is empty, and the helper
    // above turns that into 0.
    EXPECT_EQ(hp(RefActorBasePower::GetCustom(*spell, 1, 3, 3, false)), 0);
    // Hero 1000 is level_tiered, so here the tier does select the row.
    EXPECT_EQ(hp(RefActorBasePower::Get(*RefActor::GetActor(1000), 2, 1, false)), 12);
    // The ratio comes from the hp of hero 1000 in tier 1: 44 at level 2 over 11 at level 1 is 4. A
    // level without a row gives -1.
    EXPECT_EQ(RefActorBasePower::GetHeroHpRatioByLevel(2, 1), 4);
    EXPECT_EQ(RefActorBasePower::GetHeroHpRatioByLevel(2, 30), -1);

    RefActorRelativePower relative;
    relative.coefficient = 0.5f;
    relative.max_level_gap = 2;
    // The level difference 9 - 3 = 6 is capped at max_level_gap 2, giving 1 + 2 * 0.5 = 2. One
    // level below gives 1 - 0.5 = 0.5.
    EXPECT_EQ(RefActorRelativePower::GetRelativeValue(relative, IntFloat::one, 9, 3), IntFloat::two);
    EXPECT_EQ(RefActorRelativePower::GetRelativeValue(relative, IntFloat::one, 2, 3), IntFloat::half);
}

TEST(MatchTables, ChallengeMatchesHaveTheirOwnBalance) {
    TestTables tables;
    tables.json<RefActor>(R"({"c":["id","training_cost"],"r":[[3,10],[4,20]]})");
    tables.json<RefChallengeActor>(
        R"({"c":["id","type","unlock_league_ref_id","training_cost","snd_data"],"r":[[3,4,1,11," x "],[5,4,99,1,""]]})");
    tables.json<RefChallengeRangeHit>(R"({"c":["type","sub_index"],"r":[[1,2],[1,0],[1,1]]})");
    // A row with the value 1 under this id is what turns useChallengeData() on; the id is a
    // constant, so the JSON is put together around it.
    tables.json<RefMatchConfig>(R"({"c":["id","value"],"r":[[)" +
                                std::to_string(Const::MatchConfig_ReplayRevision_Mistrock) + ",1]]}");
    tables.install();

    int logged = 0;
    // Counts messages, since a fallback to the ordinary tables shows in the log. The sink refers
    // to a local variable and is therefore removed again further down.
    setLogSink([&](LogLevel, std::string_view) { ++logged; });
    EXPECT_TRUE(RefMatchConfig::useChallengeData());
    const auto actor = RefActor::GetActor(3, true);
    EXPECT_EQ(actor->training_cost, 11);
    EXPECT_EQ(actor->snd_data, "Sounds/x");
    // A repeated lookup gives the same row, and neither call logs anything, because actor 3 has a
    // challenge row.
    EXPECT_EQ(RefActor::GetActor(3, true), actor);
    EXPECT_EQ(logged, 0);
    // Actor 4 has no challenge row: its ordinary row with cost 20 is returned and one message is
    // logged.
    EXPECT_EQ(RefActor::GetActor(4, true)->training_cost, 20);
    EXPECT_EQ(logged, 1);
    setLogSink({});
    EXPECT_EQ(column(RefActor::getSpellList(true), &RefActor::id), (std::vector{3}));
    // Type 0 is answered with the rows of type 1, sorted by sub_index; type 2 gets none.
    EXPECT_EQ(column(*RefRangeHit::GetRangeHit(0, true), &RefRangeHit::sub_index), (std::vector{0, 1, 2}));
    EXPECT_FALSE(RefChallengeRangeHit::GetRangeHit(2));
}

TEST(MatchTables, ChallengeWavesCarryEvents) {
    // Before any table is installed the time is -1; install() derives it from the rows.
    EXPECT_EQ(RefChallengeModeWave::mana_support_stop_time, -1);
    TestTables tables;
    tables.json<RefChallengeModeWave>(
        R"({"c":["wave_id","start_time","mana_state","field_event"],"r":[[7,90,1,1],[2,40,1,0],[3,95,0,1]]})");
    tables.install();
    // Waves 7 and 2 have mana_state 1 and start at 90 and 40; the later start counts. Wave 3
    // starts at 95 but has mana_state 0.
    EXPECT_EQ(RefChallengeModeWave::mana_support_stop_time, 90);
    EXPECT_EQ(*RefChallengeModeWave::getFieldEvent(1), (std::vector{3, 7}));
    EXPECT_FALSE(RefChallengeModeWave::checkFieldEvent(1, 2));
    EXPECT_EQ(column(RefChallengeModeWave::list_wave, &RefChallengeModeWave::wave_id), (std::vector{2, 3, 7}));
}

TEST(MatchTables, CoopTablesAreChained) {
    TestTables tables;
    tables.json<RefCoopPvEWaveAICastle>(
        R"({"c":["castle_tier","auto_upgrade_wave","destroy_skip_wave","hp"],"r":[[1,0,5,1],[2,5,10,2],[3,10,15,3]]})");
    tables.json<RefCoopPvEAbility>(
        R"({"c":["id","type","tier","condition"],"r":[[12,1,3,11],[10,1,1,0],[11,1,2,10]]})");
    tables.json<RefCoopPvEWaveSet>(R"({"c":["set_id","wave_id_min","wave_id_max"],"r":[[1,2,3],[2,2,3]]})");
    tables.json<RefCoopPvEWaveSetCard>(R"({"c":["key","set_id","sub_wave"],"r":[[1,1,2],[2,1,1],[3,1,2]]})");
    tables.install();

    // Wave 5 is the auto_upgrade_wave of tier 2.
    EXPECT_TRUE(RefCoopPvEWaveAICastle::checkCoopUpgrade(5));
    // The target is the next destroy_skip_wave not below the given wave: 6 leads to 10, and 15 is
    // its own target.
    EXPECT_EQ(RefCoopPvEWaveAICastle::getSkipTargetWave(6), 10);
    EXPECT_EQ(RefCoopPvEWaveAICastle::getSkipTargetWave(15), 15);
    // There is no castle of tier 4, so the hp of the highest tier, 3, is used.
    EXPECT_EQ(RefCoopPvEWaveAICastle::getMaxHp(4), IntFloat::three);

    EXPECT_EQ(column(*RefCoopPvEAbility::getCoopAbilityFromType(1), &RefCoopPvEAbility::id), (std::vector{10, 11, 12}));
    // Each condition names the ability that comes before, which makes the chain 10, 11, 12.
    // type_index counts from 0 along it, so the third ability has index 2 and shows as III; the
    // last one has no successor.
    const auto last = RefCoopPvEAbility::get(10)->next_ability()->next_ability();
    EXPECT_EQ(last->type_index, 2);
    EXPECT_EQ(RefCoop_Extention::getAbilityNameNumber(last->type_index), " III");
    EXPECT_FALSE(last->next_ability());

    const auto set = RefDataManager::GetRefData<RefCoopPvEWaveSet>(1);
    std::vector<int> sub_waves;
    set->getListSubID(sub_waves);
    // Each sub wave is listed once, in the order of its first card, and not by number.
    EXPECT_EQ(sub_waves, (std::vector{2, 1}));
    Rows<RefCoopPvEWaveSetCard> cards;
    set->getListCards(2, cards);
    EXPECT_EQ(column(cards, &RefCoopPvEWaveSetCard::key), (std::vector{1, 3}));
    EXPECT_TRUE(RefCoop_Extention::isActiveWaveSet(*set, 3));
    // Set 2 covers the same waves as set 1 but has no cards, and it is not active.
    EXPECT_FALSE(RefCoop_Extention::isActiveWaveSet(*RefDataManager::GetRefData<RefCoopPvEWaveSet>(2), 3));
}

TEST(MatchTables, ASeasonWithoutCoopCardsHasThoseOfAnother) {
    TestTables tables;
    tables.json<RefCoopPvESeasonCard>(R"({"c":["key","year","sequence"],"r":[[1,2026,1],[2,2026,3],[3,2026,3]]})");
    tables.install();
    const auto keys = [](int sequence) {
        return column(RefCoopPvESeasonCard::get(2026, sequence), &RefCoopPvESeasonCard::key);
    };
    EXPECT_EQ(keys(1), std::vector{1});
    EXPECT_EQ(keys(3), (std::vector{2, 3}));
    // Sequence 5 has no cards; it gets those of sequence 1, not those of the nearer sequence 3.
    EXPECT_EQ(keys(5), std::vector{1});
}

TEST(MatchTables, StagesHaveDecksWavesAndTips) {
    TestTables tables;
    tables.json<RefSingleModeDeck>(
        R"({"c":["key","chapter_id","stage_id","deck_type","slot_id"],"r":[[1,3,2,1,2],[2,3,2,1,1],[3,3,2,9,1]]})");
    tables.json<RefSingleModeTooltip>(
        R"({"c":["key","chapter_id","stage_id","actor_id"],"r":[[5,3,2,0],[3,3,2,0],[9,3,2,12]]})");
    tables.json<RefSingleModeWave>(
        R"({"c":["key","chapter_id","stage_id","wave","sub_wave"],"r":[[1,3,2,2,1],[2,3,2,1,2],[3,3,2,1,1]]})");
    tables.install();
    const Rows<RefSingleModeDeck>*user = nullptr, *ai = nullptr;
    // The result is false and user is filled all the same, so false does not mean that the stage
    // has no deck at all. Cards are sorted by slot_id.
    EXPECT_FALSE(RefSingleModeDeck::GetSingleStageDeck(3, 2, user, ai));
    EXPECT_EQ(column(*user, &RefSingleModeDeck::key), (std::vector{2, 1}));
    // The tip tied to an actor comes first, then the general ones by key.
    EXPECT_EQ(column(*RefSingleModeTooltip::GetStageTips(3, 2), &RefSingleModeTooltip::key), (std::vector{9, 3, 5}));
    // Sorted by wave and then by sub_wave. The call below swaps chapter and stage and finds
    // nothing.
    EXPECT_EQ(column(*RefSingleModeWave::GetWaveList(3, 2), &RefSingleModeWave::key), (std::vector{3, 2, 1}));
    EXPECT_FALSE(RefSingleModeWave::GetWaveList(2, 3));
}

TEST(MatchTables, BotsStepByTime) {
    TestTables tables;
    tables.json<RefBotBuildOrder>(R"({"c":["id","time"],"r":[[7,12.5],[7,3]]})");
    tables.json<RefBot>(R"({"c":["id"],"r":[[7]]})");
    tables.install();
    const auto steps = RefDataManager::GetRefData<RefBot>(7)->getSortedBuildOrder();
    ASSERT_EQ(steps.size(), 2u);
    // The key is the time in milliseconds plus the bot id: 3 * 1000 + 7 = 3007 and 12.5 * 1000 + 7
    // = 12507. The earlier step comes first.
    EXPECT_EQ(steps[0].GetKey(), 3007);
    EXPECT_EQ(steps[1].GetKey(), 12507);
}

TEST(MatchTables, RaidDecksLeaveOutCardsWithoutCost) {
    TestTables tables;
    tables.json<RefActor>(R"({"c":["id","training_cost"],"r":[[3,10],[4,0]]})");
    tables.json<RefGuildMatchRaidAIDeck>(
        R"({"c":["key","raid_slot_id","card_ref_id","weight"],"r":[[1,1,4,1],[2,1,3,0],[3,2,3,1],[4,2,5,1]]})");
    tables.json<RefGuildMatchRaidReward>(
        R"({"c":["key","sequence","league_ref_id","raid_slot_id"],"r":[[1,2,5,3],[2,2,3,5]]})");
    tables.install();
    // Slot 1 ends up without a deck: card 4 costs nothing and the row of card 3 has weight 0. In
    // slot 2 the row of card 5 drops out because no such actor exists.
    EXPECT_FALSE(RefGuildMatchRaidAIDeck::GetRaidSlotDeck(1));
    EXPECT_EQ(column(*RefGuildMatchRaidAIDeck::GetRaidSlotDeck(2), &RefGuildMatchRaidAIDeck::key), (std::vector{3}));
    // The arguments are sequence, slot and league, in another order than the columns. The second
    // row would match if slot and league were swapped.
    EXPECT_EQ(RefGuildMatchRaidReward::FindRewardInfo(2, 3, 5)->key, 1);
}

TEST(MatchTables, RuneSetsGrowWithTheirRunes) {
    TestTables tables;
    tables.json<RefRuneSetOption>(
        R"({"c":["set_option_id","condition","min_rarity","icon"],"r":[[8,6,1,"c"],[8,2,3,"a"],[8,4,2,"b"]]})");
    tables.install();
    const auto* set = RefRuneSetOption::FindSetGroupData(8);
    // The conditions are sorted, and the icon is that of the smallest one, not of the first row in
    // the table.
    EXPECT_EQ(set->set_conditions, (std::vector{2, 4, 6}));
    EXPECT_EQ(set->icon(), "a");
    Rows<RefRuneSetOption> active;
    // Three runes meet the condition 2 but not 4 or 6, so one option is active.
    EXPECT_EQ(set->GetActivatedSet(3, active), 1);
    EXPECT_EQ(active.at(0)->condition, 2);
}

TEST(MatchTables, ActionScoresNeedPressure) {
    RefAiCardPick card;
    card.tier2_weight = 3;
    card.anti_air = 2;
    card.anti_weenie = 5;
    card.card_dps = 0.5f;
    EXPECT_EQ(card.GetAirWeenieAttackScore(2, 6), 2.5f);
    // The action score is the attack score divided by the last argument, 2.5 / 5 = 0.5 in the next
    // check. At 0 a fixed 999 takes the place of the division.
    EXPECT_EQ(card.GetAirWeenieActionScore(2, 6, 0), 999);
    EXPECT_EQ(card.GetAirWeenieActionScore(2, 6, 5), 0.5f);
    EXPECT_EQ(card.GetTierWeight(4), 0);
}

}  // namespace
}  // namespace tarnhold
