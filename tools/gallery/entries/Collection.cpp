/*
 * Registers the gallery entries for the card, chest, hero, rune and castle screens, by name with a
 * function that drives a Robot, or just by the screen's type. addCollection is the way in from
 * outside; its four helpers sit in the unnamed namespace and only add to the Entries they are
 * given. The steps are lambdas that need a Robot to run, so whatever they use from the adding code
 * is copied into them. Entries that need runes, skill points or a grown castle arrange that before
 * they open the screen.
 */
#include "gallery/Gallery.h"
#include "refdata/shop/RefCardPack.h"
#include "robot/Collector.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/cards/UIRelativeStatPopup.h"
#include "ui/collection/cards/UIUpgradeComplete.h"
#include "ui/collection/castle/UICastleInfo.h"
#include "ui/collection/castle/UICastleStatPopup.h"
#include "ui/collection/castle/UICastleUpgrade.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/collection/deck/UICommander_Deck.h"
#include "ui/collection/deck/UIDeck_SlotRow.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/collection/heroes/UIChangeHero.h"
#include "ui/collection/heroes/UISelectHero.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/collection/pack_info/UIMatchCardPackInfo.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/collection/pack_info/UIShopCardPackInfo.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/collection/packs/UICardboxReward.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/collection/packs/UINewUnitAppear.h"
#include "ui/collection/packs/UINotiLegendCard.h"
#include "ui/collection/runes/UIRuneInventory.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UIRuneSynthesis.h"
#include "ui/collection/runes/UISelectHeroRune.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/lobby/main/LobbyTab.h"

namespace tarnhold::gallery {
namespace {

using namespace robot::collector;

void addCards(Entries& entries) {
    // Only the first element is spelled out as a std::pair: it gives the list its type, and the
    // braces after it convert to that. Each lambda copies its own tab, so "heroes" keeps 4 and
    // "emoticons" keeps -1 once the loop has moved on.
    for (const auto& [name, tab] : {std::pair("heroes", 4), {"cards", 1}, {"emoticons", -1}})
        entries.add(std::string("UICommander_Deck.") + name, [tab](Robot& robot) {
            robot.openTab(LobbyTab::castle);
            UICommander_Deck::instance()->OnBtnChangeTier(tab);
        });
    entries.add("UIDeck_Tab", [](Robot& robot) {
        robot.openTab(LobbyTab::castle);
        UIDeck_Tab::instance()->Show();
    });
    entries.add("UICardInfo.card", [](Robot& robot) { UICardInfo::instance()->Show(upgradableCard(robot)); });
    entries.add("UICardInfo.hero",
                [](Robot&) { UICardInfo::instance()->Show(userData().FindCard(collection::currentHero())); });
    entries.add("UIRelativeStatPopup", [](Robot&) {
        UIRelativeStatPopup::instance()->ShowStatPopup({.name = "",
                                                        .value = "",
                                                        .stat_type = CardStat::Stat_KeepTime,
                                                        .relative_stat = RefActorRelativePower::MakeKey(105, 3),
                                                        .card_level = 6});
    });
    // Gets to the screen through a real upgrade: show a card that can be upgraded, wait for its
    // screen, then tap the button there. The tap is aimed at a part of that screen, so it has to
    // come after the wait.
    entries.add("UIUpgradeComplete.card", [](Robot& robot) {
        UICardInfo::instance()->Show(upgradableCard(robot));
        robot.waitFor<UICardInfo>();
        robot.tap(UICardInfo::instance()->btn_upgrade());
        robot.wait(2.5);
    });
    // Unlike the card entry, this one opens the screen directly. The castle is grown and the
    // screen prepared first, so that both are done by the time Show_CastleUpgrade is called.
    entries.add("UIUpgradeComplete.castle", [](Robot& robot) {
        growCastle(robot);
        UIUpgradeComplete::instance()->SetPrepareTestLvUp();
        UIUpgradeComplete::instance()->Show_CastleUpgrade();
        robot.wait(2.5);
    });
    entries.add("UINewCardInfo", [](Robot& robot) {
        UINewCardInfo::instance()->Show(makeShared<CardItem>(302, 1, 1));
        robot.wait(2);
    });
    entries.add("UINewUnitAppear", [](Robot& robot) {
        UINewUnitAppear::instance()->SetupActorData(1001);
        robot.wait(1);
    });
    entries.add("UINotiLegendCard", [](Robot&) {
        UINotiLegendCard::instance()->Setup(302);
        UINotiLegendCard::instance()->Show();
    });
    // The button is read from what waitFor returns, so the tap waits for the screen. The list
    // counts from 0, so index 1 is the second button.
    entries.add("UISelectCardDeck", [](Robot& robot) {
        UISelectCardDeck::instance()->Show();
        robot.tap(robot.waitFor<UISelectCardDeck>()->btns_select[1]);
        robot.wait(2);
    });
}

void addChests(Entries& entries) {
    using Phase = UINewOpenCardPack::OpenPhase;
    // The three entries differ only in the phase at which tapUntil stops. Each opens the first
    // chest for itself, so none of them relies on another having run.
    for (const auto& [name, phase] : {std::pair("chest", Phase::Wait_Start_Pop),
                                      {"card", Phase::Wait_Next_Pop},
                                      {"summary", Phase::Complete_Product}})
        entries.add(std::string("UINewOpenCardPack.") + name, [phase](Robot& robot) {
            openFirstChest(robot);
            tapUntil(robot, phase);
            robot.wait(1);
        });
    entries.add("UIBattleCardPackInfo", [](Robot& robot) { robot.tap(firstChest()->btn); });
    // The same button is tapped twice: first to reach the unlock button, then, with the unlock
    // started, to look at the chest again in its new state.
    entries.add("UIBattleCardPackInfo.opening", [](Robot& robot) {
        robot.tap(firstChest()->btn);
        robot.tapText("COLLECTION_START_UNLOCK");
        robot.tap(firstChest()->btn);
    });
    entries.add("UIShopCardPackInfo",
                [](Robot&) { UIShopCardPackInfo::instance()->Show(RefDataManager::GetRefData<RefCardPackGacha>(4)); });
    entries.add("UICardboxReward", [](Robot&) { UICardboxReward::instance()->Show(4); });
    entries.add("UINewCardPackInfo", [](Robot&) { UINewCardPackInfo::instance()->Show(8, 0, firstChest()->node()); });
    entries.add("UICardPackInfo", [](Robot&) { UICardPackInfo::instance()->SetUp(8, 6, firstChest()->node()); });
    entries.add<UIMatchCardPackInfo>();
}

void addHeroes(Entries& entries) {
    entries.add("UIChangeHero", [](Robot& robot) {
        UIChangeHero::instance()->Show();
        robot.wait(1.5);
    });
    entries.add("UISelectHero_Pve", [](Robot& robot) {
        UISelectHero_Pve::instance()->Show();
        robot.wait(1.5);
    });
    entries.add<UISelectHero>();
    // The steps that the three rune entries share. Runes are given before the screen is shown,
    // because the last tap takes the first built rune of the list and needs one to be there. The
    // screen must also settle before the tab is tapped by its text.
    const auto openRunes = [](Robot& robot) {
        giveRunes(robot);
        UISelectHeroRune::instance()->Show(userData().FindCard(collection::currentHero()));
        robot.settle();
        robot.tapText("RUNE_TYPE_ATTACK");
        robot.tap(UISelectHeroRune::instance()->container->lst_builded_runes.at(0));
    };
    entries.add("UIRuneInfo", openRunes);
    // The copy made by [=] lets the entry keep openRunes after addHeroes has returned.
    entries.add("UISelectHeroRune", [=](Robot& robot) {
        openRunes(robot);
        robot.tapText("COLLECTION_PUT_ON");
    });
    // openRunes ends on a tapped rune, so one step back comes before the button for combining can
    // be used.
    entries.add("UIRuneSynthesis", [=](Robot& robot) {
        openRunes(robot);
        robot.back();
        robot.tapText("COLLECTION_COMBINE_RUNES");
        robot.tapText("RUNE_TYPE_HP");
        // Taps the runes at 0, 1 and 2, so giveRunes has to supply at least three that show up
        // under this tab. The list is fetched again for each tap instead of being held across
        // them.
        for (int i = 0; i < 3; ++i) robot.tap(UIRuneSynthesis::instance()->container->lst_builded_runes.at(i));
    });
}

void addCastle(Entries& entries) {
    entries.add("UICastleInfo", [](Robot&) { UICastleInfo::instance()->Show(userData().castle_level()); });
    entries.add<UICastleStatPopup>();
    entries.add("UICastleUpgrade", [](Robot& robot) {
        growCastle(robot);
        UICastleUpgrade::instance()->Show_CastleUpgrade();
    });
    // The points are given before the tree is shown, so it opens with 40 more to spend.
    entries.add("UIUserSkillTree", [](Robot& robot) {
        robot.give(GameConst::RewardType::skill_point, 40);
        UIUserSkillTree::instance()->Show();
    });
}

}  // namespace

void addCollection(Entries& entries) {
    addCards(entries);
    addChests(entries);
    addHeroes(entries);
    addCastle(entries);
}

}  // namespace tarnhold::gallery
