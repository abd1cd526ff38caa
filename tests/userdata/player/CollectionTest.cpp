/*
 * Checks what a player collects: cards with their badges, buying limits and statistics, then
 * skins, emoticons and runes. Rows are set directly with sync() or granted on the server and
 * fetched with fetchNews(), and the managers are then asked what a screen would show. Several
 * managers answer from what they last computed or stored, so the tests call their refresh or setup
 * methods before looking again.
 */
#include "core/text/Format.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRune.h"
#include "support/LoggedIn.h"
#include "userdata/cards/CardBuyManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/cards/CardStatisticsManager_Client.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/growth/HeroRuneSystem.h"
#include "userdata/player/UserGameData.h"
#include "userdata/rewards/RewardDataSetForClient.h"
#include "userdata/skins/EmoticonManager_Client.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

struct Collection : support::LoggedIn {
    // Takes the first card of rarity 1. The list must hold one, since the result of the search is
    // dereferenced unchecked.
    Shared<CardItem> aUnit() {
        return *std::ranges::find_if(hub.card_list(), [](const auto& card) { return card->ref_data()->rarity == 1; });
    }
    void setCard(int ref_id, int level, int count) {
        sync("/user/card",
             formatText(R"({{"c":["ref_id","level","count"],"r":[[{0},{1},{2}]]}})", ref_id, level, count));
    }
};

TEST_F(Collection, BadgesCountNewAndUpgradableCards) {
    const CardSummery& summary = *hub.card_summery();
    EXPECT_EQ(summary.total_new_count, 0);
    // A released unit that the player doesn't own yet, so that granting it makes a new card and
    // not another copy.
    const auto unowned =
        firstRow<RefActor>([&](const RefActor& a) { return a.isReleasedUnit() && !hub.FindCard(a.id); });
    give(GameConst::RewardType::card, 1, unowned->id);
    fetchNews();
    EXPECT_TRUE(hub.FindCard(unowned->id)->is_newalival());
    EXPECT_EQ(summary.new_count.at(unowned->tier), 1);

    const auto card = aUnit();
    // Three cases: exactly enough of both, one card short, one gold short. Only the first may show
    // the upgrade badge.
    for (const auto& [missing_cards, missing_gold] : {std::pair(0, 0), {1, 0}, {0, 1}}) {
        hub.game_data()->gold = card->upgrade_gold_cost() - missing_gold;
        setCard(card->ref_id, card->level, card->upgrade_card_cost() - missing_cards);
        EXPECT_EQ(summary.getCardUpgradeState(card->tier(), card->ref_id), missing_cards + missing_gold == 0);
    }
}

TEST_F(Collection, CardsThatOurTablesLackStayOutOfSight) {
    const std::size_t shown = hub.card_list().size();
    // No reference row has this id, so the card must neither enter the list nor be found.
    sync("/user/card", R"({"c":["ref_id","level","count"],"r":[[99999,1,1]]})");
    EXPECT_EQ(hub.card_list().size(), shown);
    EXPECT_FALSE(hub.FindCard(99'999));
}

TEST_F(Collection, BuyingClosesOnceTheCopiesReachBeyondTheCastle) {
    CardBuyManager& limits = *hub.card_buy_manager();
    const int id = aUnit()->ref_id;
    setCard(id, 1, 0);
    limits.RefreshInfoData();
    const int open = limits.GetBuyCardCount(id);
    // One copy more in hand leaves one fewer to buy. The limits are refreshed after each change of
    // the card, before they are read.
    setCard(id, 1, 1);
    limits.RefreshInfoData();
    EXPECT_EQ(limits.GetBuyCardCount(id), open - 1);

    setCard(id, 1, CardBuyManager::CaluExpToCardCount(1, 2, 3, 0));
    limits.RefreshInfoData();
    EXPECT_FALSE(limits.CheckBuy(id));
    EXPECT_EQ(limits.GetCardBuyInfo(id)->castle_limit_level, RefActorLevelConfig::GetCardGrowthLevel(1, 3));
    // An id below zero isn't held back by the limits.
    EXPECT_TRUE(limits.CheckBuy(-5));
}

TEST(PackResults, ReadAsSharesByRarity) {
    ICardPackResult result;
    result.normal_count = 3;
    result.rare_count = 1.5f;
    result.legend_count = 0.1f;
    result.hero_count = 0.2f;
    EXPECT_EQ(CardPackResultExtention::getMinObtainableRarity(result), 1);
    EXPECT_EQ(CardPackResultExtention::getMaxObtainableRarity(result), 4);
    // The counts add up to 4.8, yet the fixed total is 4: the fractions don't round up to a fifth
    // card. A share below one still makes its rarity obtainable.
    EXPECT_EQ(CardPackResultExtention::getFixedTotalCount(result), 4);
}

TEST_F(Collection, StatisticsRankCardsAgainstTheSeasonBefore) {
    const int tier = RefActor::GetActor(1000)->tier;
    const auto answer = makeShared<MsgPackMessage>(news());
    answer->put("card_stat",
                R"({"c":["total_pick_rate"],"r":[[{"c":["sequence_id","league_id","card_id","use_cnt"],"r":[
        [8,1,1000,"9000"],[8,1,1001,"5000"],[9,1,1000,"7000"],[9,1,1001,"8000"],[9,1,1001,"1"],[9,1,1002,"7000"],[9,1,-3,"5"]]}]]})");
    answerNext(answer);
    auto& statistics = *hub.card_statistic_manager_client();
    bool loaded = false;
    statistics.LoadStatisticsData([&] { loaded = true; });
    ASSERT_TRUE(world.waitFor([&] { return loaded; }));

    CardStatisticsManager_Client::Cards shown;
    ASSERT_TRUE(statistics.GetStatisticsDataByparameter(shown, 1, tier));
    std::vector<std::pair<int, int>> moves;
    for (const auto& card : shown) moves.emplace_back(card->refID, card->increaseRate);
    // In season 8 card 1000 stood first and 1001 second. In season 9 card 1001 leads with 8000,
    // while 1002 and 1000 tie at 7000 and are listed in that order. So 1001 rises by 1, 1000 falls
    // from first to third, which is -2, and 1002 has no earlier rank and gets -999. The second row
    // of 1001 and the row of card -3 add no entries.
    EXPECT_EQ(moves, (std::vector<std::pair<int, int>>{{1001, 1}, {1002, -999}, {1000, -2}}));

    answer->put("card_stat", R"({"c":["total_pick_rate"],"r":"none"})");
    answerNext(answer);
    const support::LogLines log;
    // Reset, or the wait below would end at once on the first load's success.
    loaded = false;
    statistics.LoadStatisticsData([&] { loaded = true; });
    EXPECT_TRUE(world.waitFor([&] { return loaded; })) << "a screen waits for it";
}

TEST_F(Collection, SkinsAreSoldInTheirWindowsAndBadgedUntilSeen) {
    const auto skins = SkinManager_Client::instance();
    const auto row = firstRow<RefSkin>([&](const RefSkin& skin) {
        return hub.FindCard(skin.target_actor) && skin.promotion_type == 0 && !skin.param1.empty();
    });
    const int hero = row->target_actor, id = row->skin_id;
    welcome = login();
    welcome.put("client_skin", formatText(R"({{"c":["skin_id","outgame_promotion_end_tick","ingame_promotion_end_tick"],
        "r":[[{0},"60000","120000"]]}})",
                                          id));
    // The discount is announced for the season the client is in, as read from the manager.
    welcome.put("client_skin_discount", formatText(R"({{"c":["season_year","season_seq","discount_hero_skin_id"],
        "r":[[{0},{1},[{2}]]]}})",
                                                   skins->current_season_year(), skins->current_season_seq(), id));
    hub.SetUserData(welcome);
    // The windows end after 60 and 120 seconds. The rounds look at 0, 70 and 140 seconds: both
    // open, only the second open, none open. The type is read again only after RefreshSellState.
    for (const int expected : {13, 11, SkinInfo::not_on_sale}) {
        EXPECT_EQ(skins->GetSkinInfo(hero, id)->product_type(), expected);
        pass(70 * Clock::second);
        skins->RefreshSellState();
    }

    EXPECT_TRUE(skins->CheckSkinNoti(hero, id));
    EXPECT_FALSE(skins->CheckSkinNoti(hero, 0));
    // Once viewed, the badge must stay away through a new setup of the local data and another
    // login.
    skins->SetViewSkinID(hero, id);
    skins->SetupLocalData();
    loginAgain();
    EXPECT_FALSE(skins->CheckSkinNoti(hero, id));

    // Skin 0 counts as worn as long as no slot names another. Once the slot row below puts on a
    // different skin, it is merely owned.
    EXPECT_EQ(skins->CheckSkinState(hero, 0), GameConst::Skin::State::wearing);
    sync("/user/skin/skin_slot",
         formatText(R"({{"c":["slot_id","target_actor","skin_id"],"r":[[1,{0},{1}]]}})", hero, id));
    EXPECT_EQ(skins->GetCurrentIconSkinName(hero), row->param3);
    EXPECT_EQ(skins->CheckSkinState(hero, 0), GameConst::Skin::State::possession);
}

TEST_F(Collection, EmoticonsAreAcquiredOnceAndTheDeckIsStored) {
    const auto emoticons = EmoticonManager_Client::instance();
    const int id = emoticons->not_aquried_array().at(0)->emoticon_id();
    give(GameConst::RewardType::emoticon, 1, id);
    fetchNews();
    EXPECT_TRUE(emoticons->IsAquired(id));
    EXPECT_EQ(emoticons->aquire_revision(), 1);

    // The deck has eight slots, 0 to 7, as the stored list below shows, so 8 is refused. Slot 3 is
    // the fourth entry of that list.
    EXPECT_FALSE(emoticons->UpdateDeckSlot(8, id));
    EXPECT_TRUE(emoticons->UpdateDeckSlot(3, id));
    EXPECT_EQ(LocalPref::getStringPrivate(Const::PrefID_New_Emoticon_Id, ""), formatText("1,2,3,{0},5,6,0,0", id));
    // Sets the manager up anew, so the deck read next has to come from what was stored.
    emoticons->Initialize();
    EXPECT_EQ(emoticons->GetDeckEmoticonInfo(3)->emoticon_id(), id);
}

TEST_F(Collection, RunesOfABoxAreNewUntilTheirTypeIsOpened) {
    HeroRuneSystem::InitializeRuneConfig();
    MsgPackMessage granted;
    arrange([&](server::Dealing& dealing) {
        grant(dealing, {GameConst::RewardType::rune_box, 1, 3});
        // The result of the grant is packed into a message, so that the test can decode it and
        // learn the slots of the new runes.
        granted.put("common_output", dealing.rewards.exchangeResult());
    });
    fetchNews();
    const auto rewards = MsgPackMessageExtention::getExchangeResult<ExchangeResult>(granted)->reward_data_set;
    const auto rune =
        hub.rune_manager()->FindRune(rewards->array_rune_box.at(0).reward_data_set->array_rune.at(0).slot_id);
    // The count of this type is taken before it is cleared, because the total for type 0 must drop
    // by exactly that number.
    const int type = rune->rune_type(), of_type = HeroRuneSystem::NewAlivalCount(type);
    EXPECT_EQ(HeroRuneSystem::NewAlivalCount(0), 3);
    HeroRuneSystem::ClearNewAlivalCounting(type);
    EXPECT_EQ(HeroRuneSystem::NewAlivalCount(0), 3 - of_type);

    EXPECT_FALSE(HeroRuneSystem::FindRuneState(1000));
    rune->status = 1000;
    // The changed status is set straight on the rune, so the system has to be told to regroup its
    // runes before state 1000 can be found.
    HeroRuneSystem::RevisionUpdate();
    EXPECT_EQ(HeroRuneSystem::FindRuneState(1000)->equiop_count(), 1);
    EXPECT_EQ(HeroRuneSystem::PartRune(type).at(0), rune);
}

}  // namespace
}  // namespace tarnhold
