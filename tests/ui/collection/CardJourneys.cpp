/*
 * Plays through the card collection against a game server and checks what the screens show against
 * the player's data. The fixture holds the shared steps: open a tab, open a card by its id, and
 * tap an upgrade celebration away. Each test enters the lobby first, since the screens and user
 * data it reads come after that. Server state is changed through arrange, while refusals and
 * network mishaps are armed just before the tap whose request they should hit. Tests about lasting
 * state quit, enter again and compare with values copied earlier.
 */
#include "core/constants/NetConst.h"
#include "engine/input/Input.h"
#include "refdata/battle/RefActor.h"
#include "refdata/shop/RefShop.h"
#include "robot/Collector.h"
#include "server/game/GameServer.h"
#include "support/Journey.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICard.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UICardInfo_Tops.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/cards/UIRelativeStatPopup.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/cards/UIUpgrade_Card.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/deck/UICommander_Deck_Item.h"
#include "ui/collection/deck/UICommander_EmoDeck.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/collection/heroes/UIChangeHero.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "userdata/cards/CardSummery.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {
namespace {

using namespace collection;
using namespace robot::collector;

struct Cards : support::Journey {
    static Ref<UICommander_Deck> deck() { return UICommander_Deck::instance(); }

    // Copies the ids out, so the result can still be compared after the shown list is sorted anew
    // or the game is restarted.
    static std::vector<int> order() {
        std::vector<int> ids;
        for (const auto& card : deck()->list_show_card) ids.push_back(card->ref_id);
        return ids;
    }

    void openCollection(std::string_view tab) {
        openTab(LobbyTab::castle);
        tapText(tab);
    }

    // Searches the tiles of the deck screen, so the collection has to be open already. An id
    // without a tile leads to no tap, which leaves it to the wait to notice.
    Ref<UICardInfo> openCard(int id) {
        for (const auto& tile : all<UICommander_Deck_Item>(deck()))
            if (tile->GetCardItem()->ref_id == id) tap(tile);
        return waitFor<UICardInfo>();
    }

    // Follows the celebration to its end. The card and the health slot are fetched while it is
    // open, because they are still needed after the last tap has closed it.
    void watchUpgrade() {
        const auto result = waitFor<UIUpgradeComplete>();
        const auto card = result->_upgrade_card->card_item;
        const auto health = result->_upgrade_card->_stat_slots[0];
        // One tap may not be enough to close it, so each round waits until the numbers stand still
        // and taps again.
        while (result->isOpen()) {
            waitFor("the counts", [&] { return !result->is_counting(); });
            tap(result->btn_ok);
        }
        // The level is read only now, so the text has to match the health of the level the card
        // really reached.
        EXPECT_EQ(health->value_01.txt_value->text,
                  grouped(RefActorBasePower::Get(*card->ref_data(), 1, card->level, false)->hp.toInt()));
    }
};

TEST_F(Cards, KeepTheirOrderAndBookmarksOverARestart) {
    enterLobby();
    openCollection("DECK_TAB_Tier1");
    tap(deck()->btn_sort_toggle);
    wait(0.3);
    tap(deck()->btns_sort[UICommander_Deck::compare_crew_rarity]);
    const auto& cards = deck()->list_show_card;
    // Owned cards are expected in front, so the one before the first unowned card is the last
    // owned. With 12 owned cards that is index 11. At least one card must be owned.
    const auto last_owned = *(std::ranges::find_if_not(cards, [](const auto& card) { return isOwned(*card); }) - 1);
    EXPECT_GT(cards[0]->ref_data()->rarity, last_owned->ref_data()->rarity);

    tap(openCard(last_owned->ref_id)->unit_top->img_book_mark->node()->parent());
    back();
    // The bookmark should have moved the last owned card to the very front, and this order has to
    // survive the restart.
    const std::vector<int> before = order();
    EXPECT_EQ(before[0], last_owned->ref_id);

    quit();
    enterLobby();
    openCollection("DECK_TAB_Tier1");
    EXPECT_TRUE(sees("02_FORTRESS_CARDLIST_SORT_RARITY"));
    EXPECT_EQ(order(), before);
}

TEST_F(Cards, TellBeforeWhatTheNextLevelBringsAgainstOthers) {
    enterLobby();
    // Each call of read overwrites rows with the same level text, so a value needed later must be
    // copied out first.
    std::map<std::string, std::string> now, next;  // by the other's level
    const auto read = [&](int level) {
        std::vector<CardStat> stats;
        CardStatBuilder::Build(RefActor::GetActor(Const::ActorID_Spell_Frost), level, stats);
        const auto popup = UIRelativeStatPopup::instance();
        // The popup needs a stat that depends on the other's level; the spell must have at least
        // one.
        popup->ShowStatPopup(*std::ranges::find_if(stats, [](const auto& stat) { return stat.relative_stat > 0; }));
        for (const auto& row : all<UIRelativeStatPopup_Item>(popup)) {
            now[row->uiOpponentLevelText->text] = row->uiRelativeStat->text;
            next[row->uiOpponentLevelText->text] = row->uiRelativeAddStat->text;
        }
    };
    read(1);
    // At level 1, the current value plus its shown change is not computed here: the text of the
    // change column itself must reappear as the current value at level 2.
    const std::string promised = next.at("2");
    read(2);
    EXPECT_EQ(now.at("2"), promised);
}

TEST_F(Cards, AreUpgradedTwiceOnceWithBoughtGold) {
    enterLobby();
    const auto card = upgradableCard(*this);
    const int level = card->level;
    // Gold for exactly one upgrade: a cost of 500 leaves 0 afterwards, so the second upgrade has
    // to be paid for with rubies.
    arrange([&](server::Dealing& dealing) { dealing.player.game().set("gold", card->upgrade_gold_cost()); });
    openCollection("DECK_TAB_Tier1");

    const Ref<Button> upgrade = openCard(card->ref_id)->btn_upgrade();
    refuseNext(NetConst::ErrorCode::CHALLENGE_SEASON_CHANGED);
    tap(upgrade);
    // A refused upgrade must leave the level alone, and the same button must work again
    // afterwards.
    EXPECT_EQ(card->level, level);
    if (UIPopupRoot::newest()) confirm();
    network().next(robot::WatchedNetwork::Mishap::answer_late);
    tap(upgrade);
    arrange([](server::Dealing&) {});  // whose answer brings the new level first
    EXPECT_EQ(card->level, level + 1);
    network().release();
    watchUpgrade();
    // The late answer reports an upgrade that is already counted. Starting from level 3, the card
    // must stay at 4 and not go to 5.
    EXPECT_EQ(card->level, level + 1);
    EXPECT_FALSE(UICardInfo::isShown());

    const auto rubies = userData().game_data()->Cash();
    tap(openCard(card->ref_id)->btn_upgrade());
    confirm();
    watchUpgrade();
    EXPECT_EQ(card->level, level + 2);
    EXPECT_LT(userData().game_data()->Cash(), rubies);
}

TEST_F(Cards, AreAnnouncedAnewOnceTheyAreUpgraded) {
    enterLobby();
    const auto card = upgradableCard(*this);
    openCollection("DECK_TAB_Tier1");
    const int announced = deck()->getUpgradeNotiCount(1);
    const auto info = openCard(card->ref_id);
    // Opening the card takes it off the count; the upgrade below has to put it back.
    EXPECT_EQ(deck()->getUpgradeNotiCount(1), announced - 1);
    tap(info->btn_upgrade());
    watchUpgrade();
    EXPECT_EQ(deck()->getUpgradeNotiCount(1), announced);
}

// The card comes back where the celebration was tapped away.
TEST_F(Cards, WhoTapsOnAndOnPaysForOneUpgrade) {
    enterLobby();
    const auto card = upgradableCard(*this);
    openCollection("DECK_TAB_Tier1");
    const Ref<Node> upgrade = openCard(card->ref_id)->btn_upgrade()->node();
    // The point is fixed once, so later touches land on whatever lies there by then, be it the
    // button or the celebration.
    const Float2 spot = *robot::reachablePoint(upgrade);
    for (const double pause : {0.1, 0.4}) {
        wait(1);
        // Read anew for each pause, since the pass before has already raised the level by one.
        const int level = card->level;
        // Each round counts its pause plus two frames of 1/30 second. A pause of 0.4 makes about
        // 0.467 seconds, so 13 rounds fill the 6 seconds.
        for (double seconds = 0; seconds < 6; seconds += pause + 2.0 / 30) {
            for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended}) {
                engine::input().touch(0, spot, phase);
                frame();
            }
            wait(pause);
        }
        EXPECT_EQ(card->level, level + 1) << pause;
    }
}

TEST_F(Cards, AHeroIsHiredAndChosen) {
    enterLobby();
    openCollection("COLLECTION_HEROES");
    const auto& heroes = deck()->list_show_card;
    const auto offered = std::ranges::find_if(heroes, [](const auto& hero) {
        return hero->card_state == CardState::locked && RefShop::FindHeroRefShopData(hero->ref_id);
    });
    ASSERT_NE(offered, heroes.end());
    // The id is copied because it has to outlast the list, down to the check after the restart.
    const int id = (*offered)->ref_id;
    const float music = SoundControl::bgm_volume();

    const auto top = openCard(id)->hero_top;
    tap(top->btn_buy_hero);
    confirm();
    waitFor<UINewCardInfo>();
    EXPECT_EQ(SoundControl::bgm_volume(), 0);
    wait(2);
    tap(UINewCardInfo::instance()->btn_screen);
    EXPECT_EQ(SoundControl::bgm_volume(), music);
    EXPECT_EQ(top->txt_level->text, numberText(userData().castle_level()));
    tap(top->btn_select);
    wait(2);
    back();
    EXPECT_EQ(userData().card_summery()->upgradable_count[0], 0) << "a hero can't be upgraded";

    UIChangeHero::instance()->Show();
    const Ref<Node> greeting = UIChangeHero::instance()->new_hero_tooltip;
    waitFor("the hero's greeting", [&] { return greeting->active(); });
    // Taken in the first frame found active and compared one frame later, so a tooltip that jumps
    // into place is caught.
    const Float3 place = greeting->worldPosition();
    frame();
    EXPECT_EQ(greeting->worldPosition(), place) << "beside the hero at once";

    quit();
    enterLobby();
    EXPECT_EQ(currentHero(), id);
}

TEST_F(Cards, TheTabCountsThoseThatTheGoldIsEnoughFor) {
    enterLobby();
    // Called for its effect alone: some card must be upgradable, so that gold decides whether the
    // count shows.
    upgradableCard(*this);
    const auto tab = UIMenu_Button_CastleBottom::instance();
    arrange([](server::Dealing& dealing) { dealing.player.game().set("gold", 0); });
    wait(0.1);
    EXPECT_FALSE(tab->tr_count->active());
    give(RewardType::gold, 50'000);
    wait(0.1);
    EXPECT_TRUE(tab->tr_count->active());
}

TEST_F(Cards, AnEmoticonLeavesItsSlotAndFillsAnother) {
    enterLobby();
    openCollection("COLLECTION_EMOTICONS");
    const auto panel = deck()->emo_deck;
    // Empties both slots before the spares are counted, so that a removed emoticon is part of the
    // count.
    for (const int slot : {0, 7})
        if (panel->registered[slot]->valid_emo()) tap(panel->registered[slot]);
    const int spare = panel->list_aquireds.size();
    ASSERT_GT(spare, 0);
    const int id = panel->list_aquireds.at(0)->emoticon_id();

    tap(panel->list_aquireds.at(0));
    // The second touch hits a slot that is already filled. It must neither take the emoticon out
    // again nor leave the slot selected.
    for (int taps = 0; taps < 2; ++taps) touch(panel->registered[7]->node());
    settle();
    EXPECT_EQ(EmoticonManager_Client::instance()->GetDeckEmoticonInfo(7)->emoticon_id(), id);
    EXPECT_EQ(panel->list_aquireds.size(), spare - 1);
    EXPECT_FALSE(panel->registered[7]->selected_mode());
}

TEST_F(Cards, OfAChallengeArePickedAcrossAPause) {
    enterLobby();
    const auto screen = UISelectCardDeck::instance();
    const auto pick = [&] {
        waitFor("three offers", [&] { return screen->select_state() == UISelectCardDeck::State::idle; });
        wait(0.4);
        tap(screen->btns_select[1]);
    };
    screen->Show();
    waitFor<UISelectCardDeck>();
    pick();
    // Without this wait the offer could still be the one from the first pick.
    waitFor("three offers", [&] { return screen->select_state() == UISelectCardDeck::State::idle; });
    const Row<RefActor> second = screen->selectable_cards[1]->refActor();
    network().next(robot::WatchedNetwork::Mishap::answer_lost);
    pick();
    // Two picks make three cards, so the deck starts with one. The lost answer must neither lose
    // the second pick nor count it twice.
    waitFor("the card all the same", [&] { return screen->GetSelectedDeck().size() == 3; });
    const Rows<RefActor> picked = screen->GetSelectedDeck();
    EXPECT_EQ(picked.back(), second);
    EXPECT_EQ(picked.size(), 3u);
    tap(screen->btn_close);
    wait(1);

    screen->Show();
    EXPECT_EQ(screen->GetSelectedDeck(), picked);
    // Three cards and four more picks give the seven that start the match.
    for (int i = 0; i < 4; ++i) pick();
    waitFor("the match", [&] { return screen->select_state() == UISelectCardDeck::State::match_start; });
    EXPECT_EQ(screen->GetSelectedDeck().size(), 7u);
    waitFor("the screen to make way", [&] { return !screen->isOpen(); });
}

}  // namespace
}  // namespace tarnhold
