/*
 * Feeds small JSON tables to the lobby, shop and text lookups and compares their answers with
 * values worked out by hand. A TestTables object collects the rows, install() makes them current
 * and runs the steps that sort, link or parse them, and the static lookups then read that shared
 * state. Tables must therefore be complete before install(), and their owner must stay in scope
 * while lookups run. The shop test instead builds and publishes its table by hand, and the word
 * list keeps working after its table has gone.
 */
#include <gtest/gtest.h>

#include "refdata/lobby/RefBattlePass.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/modes/RefMatchReward.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefRoulette.h"
#include "refdata/shop/RefShop.h"
#include "refdata/shop/RefVIP.h"
#include "refdata/store/RefConfig.h"
#include "refdata/text/RefBlackListManager.h"
#include "refdata/text/RefCountryName.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

using support::TestTables;

TEST(LobbyTables, ConfigurationValuesKeepTheirKind) {
    TestTables tables;
    // Both signs are here because the fraction is cut toward zero: 2.9 gives 2 and -2.9 gives -2,
    // where rounding down would give -3.
    tables.json<RefBattlePassConfig>(R"({"c":["id","value"],"r":[[1,2.9],[2,-2.9]]})");
    tables.json<RefCommonConfig>(R"({"c":["id","value"],"r":[[1,0.00005]]})");
    tables.json<RefClientConfig>(R"({"c":["id","n_value"],"r":[[0,4]]})");
    tables.install();
    EXPECT_EQ(RefBattlePassConfig::GetIntValue(1), 2);
    EXPECT_EQ(RefBattlePassConfig::GetIntValue(2), -2);
    // 0.00005 is too small for the fixed-point number, so its raw value is 0.
    EXPECT_EQ(RefCommonConfig::GetValueIntFloat(1).value, 0);
    EXPECT_EQ(RefClientConfig::GetFloat(""), 4);
    EXPECT_EQ(RefClientConfig::GetString("naver_café"), "");
    // This table got no rows at all, and the lookup answers 0 instead of failing.
    EXPECT_EQ(RefMatchRewardSlotConfig::GetValue(1), 0);
}

TEST(LobbyTables, CardPacksNameTheirCards) {
    TestTables tables;
    tables.json<RefCardPackResult>(
        R"({"c":["card_pack_ref_id","league_ref_id","normal_count","rare_count","legend_count"],
            "r":[[8,3,2,1.25,0.5],[8,1,0.5,0,0]]})");
    tables.install();
    // The row key is the pack times 100 plus the league, 8 * 100 + 3 = 803. Pack 8 also has the
    // row 801; a pack without rows gives -1.
    EXPECT_EQ(RefCardPackResult::getResultKey_from_RefID(8), 803);
    EXPECT_EQ(RefCardPackResult::getResultKey_from_RefID(9), -1);
    const auto pack = RefDataManager::GetRefData<RefCardPackResult>(803);
    OrderedMap<int, int> fixed;
    pack->getFixedCardCount(fixed);
    // Whole parts are the fixed cards: 2 normal and 1 rare out of 1.25. The legend count 0.5 has
    // no whole part, so it gets no entry.
    EXPECT_EQ(fixed.size(), 2u);
    EXPECT_EQ(fixed.at(2), 1);
    OrderedMap<int, float> bonus;
    pack->getBounusCount(bonus);
    // What remains after the whole part is the bonus: 0.25 rare and 0.5 legend. Normal cards have
    // no fraction and are left out.
    EXPECT_EQ(bonus.size(), 2u);
    EXPECT_EQ(bonus.at(4), 0.5f);
}

TEST(LobbyTables, WavesEarnPoints) {
    TestTables tables;
    tables.json<RefMatchRewardByWave>(R"({"c":["key","match_type","wave","reward_cardpack_point"],
        "r":[[1,13,6,30],[2,13,1,10.9],[3,13,4,20],[4,9,2,5],[5,9,5,7]]})");
    tables.json<RefMatchRewardByDaily>(
        R"({"c":["key","match_type","league_id","reward_gold_amount"],"r":[[1,13,2,1.5]]})");
    tables.install();
    // A wave takes the points of the highest listed wave not above it. Wave 3 lies between 1 and 4
    // and gets 10.9 cut to 10, wave 9 gets those of wave 6, and wave 0 gets nothing.
    for (const auto [wave, points] : {std::pair{0, 0}, {3, 10}, {4, 20}, {9, 30}})
        EXPECT_EQ(RefMatchRewardByWave::GetPointFromWave(13, wave), points);
    // Wave 1 lies before the first row of match type 9, which is wave 2, and the answer is the row
    // with the highest wave.
    EXPECT_EQ(RefMatchRewardByWave::FindMatchRewardInfo(9, 1)->wave, 5);
    // Every wave counts, listed or not: waves 1 to 4 give 10 + 10 + 10 + 20 = 50, and wave 5 would
    // add another 20.
    EXPECT_EQ(RefMatchRewardByWave::CalculateWaveReward_AccAndNextPoint_FromRunWave(13, 4), std::pair(50, 20));
    EXPECT_EQ(RefMatchRewardByWave::CalculateWaveReward_AccAndNextPoint_FromRunWave(7, 4), std::pair(0, 0));
    // The gold amount is paid per point: 1.5 for league 2 times the 20 points of wave 4 is 30.
    EXPECT_EQ(RefMatchRewardByDaily::getCooPRewardAmountFromWaveID(2, 4), 30);
    EXPECT_EQ(RefMatchRewardByDaily::getRewardAmount(13, 3), 0);
}

TEST(LobbyTables, LeaguesFollowThePoints) {
    // This must be read before install(), which replaces the default 15 with the top league of the
    // table, 3 in this test.
    EXPECT_EQ(RefLeague::champions_league_id, 15);
    TestTables tables;
    tables.json<RefLeagueMap>(R"({"c":["league_id","map_id"],"r":[[2,7],[9,7],[2,6]]})");
    tables.json<RefLeague>(R"({"c":["id","cutline_point"],"r":[[3,300],[1,0],[2,100]]})");
    tables.json<RefLeagueGrowth>(R"({"c":["growth_reward_type","league_ref_id","growh_ratio"],"r":[[11,2,1.5]]})");
    tables.install();
    // The league is the one with the highest cutline not above the points, so 99 is still league 1
    // and 100 is league 2. Points below the lowest cutline stay in the first league.
    for (const auto [point, league] : {std::pair{-5, 1}, {99, 1}, {100, 2}, {5000, 3}})
        EXPECT_EQ(RefLeague::GetLeague(point)->id, league);
    EXPECT_FALSE(RefLeague::GetNextLeague(300));
    EXPECT_EQ(RefLeague::champions_league_id, 3);
    EXPECT_EQ(RefLeague::GetLeagueID(2)->map_list.size(), 2u);
    // 7 * 1.5 = 10.5 is cut to 10. Without a row for the type and league the amount comes back
    // unchanged, as the next two checks show.
    EXPECT_EQ(RefLeagueGrowth::GetRewardAmount(11, 2, 7), 10);
    EXPECT_EQ(RefLeagueGrowth::GetRewardAmount(11, 1, 7), 7);
    EXPECT_EQ(RefLeagueGrowth::GetRewardAmount(10, 2, 7), 7);
    // 112 takes th although it ends in 2, since 11 to 13 are exceptions in English; 121 and 22
    // follow their last digit. Rank 0 shows as a dash.
    for (const auto [rank, text] : {std::pair{112, "112<size=20>th</size>"},
                                    {121, "121<size=20>st</size>"},
                                    {22, "22<size=20>nd</size>"},
                                    {3, "3<size=20>rd</size>"},
                                    {0, "-"}})
        EXPECT_EQ(RefLeague::GetChampionsLeaguePointString(20, rank), text);
}

TEST(LobbyTables, WaitsHaveAPrice) {
    TestTables tables;
    tables.json<RefTime2Cash>(R"({"c":["key","minute","cost","base_cost"],"r":[[1,0.5,10,5],[2,1,20,15]]})");
    tables.install();
    // A price starts at the base cost of its row and grows by cost over the span since the row
    // before. 0.25 is half of the first span: 5 + 10 / 2 = 10. 0.75 is halfway from 0.5 to 1: 15 +
    // 20 / 2 = 25. Past the last row the price stays at 15 + 20 = 35.
    for (const auto [rate, cost] : {std::pair{0.25, 10}, {0.5, 15}, {0.75, 25}, {1.0, 35}, {3.0, 35}})
        EXPECT_EQ(RefTime2Cash::CalcCost(rate), cost) << rate;
}

TEST(LobbyTables, HonorsGrowWithWins) {
    TestTables tables;
    tables.json<RefHonorHeroEdge>(R"({"c":["level","win_count","icon"],"r":[[3,50,""],[1,0,""],[2,10,"x"]]})");
    tables.json<RefHonorPlayerIcon>(R"({"c":["id"],"r":[[7]]})");
    tables.install();
    // The rows are given out of order on purpose: the level is the highest whose win_count is
    // reached, and a count below the first row still gives level 1.
    for (const auto [wins, level] : {std::pair{-1, 1}, {9, 1}, {10, 2}, {500, 3}})
        EXPECT_EQ(RefHonorHeroEdge::GetHeroEdge(wins)->level, level);
    EXPECT_EQ(RefHonorHeroEdge::GetHeroEdge_FromLevel(2)->hero_icon_frame(), "x");
    EXPECT_EQ(RefHonorHeroEdge::GetHeroEdge(0)->hero_card_frame(), "hero_card_frame_01");
    const auto icon = RefDataManager::GetRefData<RefHonorPlayerIcon>(7);
    // Without a value of its own the sequence is derived from the id, 7 * 100 = 700. A value that
    // has been set takes precedence.
    EXPECT_EQ(icon->show_sequence(), 700);
    icon->set_show_sequence(2);
    EXPECT_EQ(icon->show_sequence(), 2);
}

TEST(LobbyTables, QuestsCountTheirMatchTypes) {
    TestTables tables;
    tables.json<RefQuest>(R"({"c":["id","cli_match_type"],"r":[[1,"1, 2"],[2,"1,14"],[3,""]]})");
    tables.install();
    auto mask = [](int id) { return RefDataManager::GetRefData<RefQuest>(id)->match_type_mask; };
    // Match type n sets bit n - 1, so types 1 and 2 give 1 + 2 = 3; the blank after the comma does
    // no harm. A list with 14 in it and an empty list both set all the bits.
    EXPECT_EQ(mask(1), 3u);
    EXPECT_EQ(mask(2), 0xffffffffu);
    EXPECT_EQ(mask(3), 0xffffffffu);
    TestTables broken;
    broken.json<RefQuest>(R"({"c":["id","cli_match_type"],"r":[[1,"1,x"]]})");
    // The list is parsed during install(), so a part that is no number stops the load and not a
    // later lookup.
    EXPECT_THROW(broken.install(), FormatError);
}

TEST(LobbyTables, BattlePassStepsFollowThePoints) {
    TestTables tables;
    tables.json<RefBattlePassStep>(R"({"c":["step","acc_point"],"r":[[1,100],[2,250],[3,450]]})");
    tables.json<RefSafeBox>(R"({"c":["key","level"],"r":[[1,10],[2,1],[3,5]]})");
    tables.install();
    // Reaching acc_point completes a step, so 100 points are already in step 2. Beyond the last
    // row the step stays at 3.
    for (const auto [point, step] : {std::pair{0, 1}, {100, 2}, {449, 3}, {10000, 3}})
        EXPECT_EQ(RefBattlePassStep::getStepID(point), step);
    // A section is measured from the end of the step before: 250 - 100 = 150 for the whole of step
    // 2, and 180 - 100 = 80 for a player with 180 points.
    EXPECT_EQ(RefBattlePassStep::get(2)->getSectionPoint(), 150);
    EXPECT_EQ(RefBattlePassStep::get(2)->getSectionPoint(180), 80);
    EXPECT_EQ(RefBattlePassStep::last_step_acc_point, 450);
    // Level 7 falls in the section that begins at 5. There is no section for 0, since the lowest
    // begins at 1.
    EXPECT_EQ(RefSafeBox::GetLevelSectionData(7)->level, 5);
    EXPECT_FALSE(RefSafeBox::GetLevelSectionData(0));
}

TEST(LobbyTables, AreasComeBeforeCountries) {
    TestTables tables;
    tables.json<RefCountryName>(
        R"({"c":["code","name","ranking_content_id"],"r":[["KR","Korea",2],["EUR","E",1],["ANY","A",1],["DE","Germany",1]]})");
    tables.install();
    // The three-letter codes come first, although KR is the first row. ANY precedes EUR with the
    // same ranking_content_id, so row order does not decide there.
    for (const auto [code, index] : {std::pair{"ANY", 0}, {"EUR", 1}, {"DE", 2}, {"KR", 3}})
        EXPECT_EQ(RefCountryName::FindRefCC(code)->sort_index, index) << code;
    EXPECT_EQ(RefCountryName::GetName("KR"), "Korea");
    EXPECT_EQ(RefCountryName::GetName("XX"), "-");
}

TEST(LobbyTables, ShopItemsBelongToTheirParents) {
    const RefClass shop_class = refdata::describe<RefShop>();
    RefTable shop(shop_class);
    shop.allocate(4);
    // Items 12 and 11 belong to 5, and 13 to a parent that has no row. The ids are written before
    // index(), which needs them to find rows by key.
    for (const auto [at, id, parent] : {std::tuple{0, 12, 5}, {1, 5, 0}, {2, 11, 5}, {3, 13, 99}}) {
        auto& item = *static_cast<RefShop*>(shop.record(at));
        item.id = id;
        item.parent_id = parent;
    }
    shop.index(4);
    shop_class.lookup.pushed = &shop;
    const auto items = RefDataManager::GetRefData<RefShop>(5)->sub_item_list();
    ASSERT_EQ(items.size(), 2u);
    // The children keep the order of their records, 12 before 11, and are not sorted by id.
    EXPECT_EQ(items[0]->id, 12);
    EXPECT_EQ(items[1]->id, 11);
    // The published pointer aims at a table that is local to this test, so it is cleared before
    // the table goes out of scope.
    shop_class.lookup.pushed = nullptr;
}

TEST(RefBlackListManager, FindsAndMasksBannedWords) {
    // Setup() reads the installed table, so it has to follow install(). It also releases that
    // table, and the words it took from it stay in force after the local tables are gone.
    auto setup = [](std::string rows) {
        TestTables tables;
        tables.json<RefBlacklist>(R"({"c":["id","text"],"r":[)" + rows + "]}");
        tables.install();
        RefBlackListManager::Setup();
        EXPECT_FALSE(RefDataManager::GetRefDataDic<RefBlacklist>());
    };
    setup(R"([1,"ab"],[100001,"xyz"],[2,"bad word"],[3,"ЖУК"])");
    // Case, blanks and zero-width spaces are ignored in the text, and blanks in the listed word
    // too, so badword matches bad word. Another letter in between, as in axb, breaks the match.
    for (const auto [text, banned] : {std::pair{"a b", true},
                                      {"a\u200bb", true},
                                      {"xAbx", true},
                                      {"XYZ", true},
                                      {"", false},
                                      {"axb", false},
                                      {"BAD word", true},
                                      {"badword", true},
                                      {"жук", true}})
        EXPECT_EQ(RefBlackListManager::containsBlacklist(text), banned) << text;
    // One star stands for each letter that matched, and skipped characters disappear: a b becomes
    // two stars, bad word seven. Letters are counted, not bytes, as the Cyrillic word shows. The
    // word with id 100001 stays when spelled exactly as listed, but its capitals are masked.
    for (const auto [text, changed] : {std::pair{"a b", "**"},
                                       {"a\u200bb", "**"},
                                       {"xAbx", "x**x"},
                                       {"xyz", "xyz"},
                                       {"XYZ", "***"},
                                       {"my bad word!", "my *******!"},
                                       {"жуки", "***и"}})
        EXPECT_EQ(RefBlackListManager::containsBlacklist_change(text), changed) << text;
    // Unlike the call above, this one keeps the length: the blank inside bad word is replaced as
    // well, which makes eight signs.
    EXPECT_EQ(RefBlackListManager::replaceBlacklist("xABy bad word", '#'), "x##y ########");

    // Here one listed word begins another, and the text leaves the longer one midway. In abcx the
    // c is masked along with ab; in abda the b stays and both a are masked.
    setup(R"([1,"ab"],[2,"abcd"])");
    EXPECT_EQ(RefBlackListManager::containsBlacklist_change("abcx"), "***x");
    setup(R"([1,"a"],[2,"abc"])");
    EXPECT_EQ(RefBlackListManager::containsBlacklist_change("abda"), "*bd*");
    // No table is installed at this point, so this call empties the list and the word a is no
    // longer banned.
    RefBlackListManager::Setup();
    EXPECT_FALSE(RefBlackListManager::containsBlacklist("a"));
}

}  // namespace
}  // namespace tarnhold
