/*
 * Brings the collection into the states that journeys start from, partly by granting rewards and
 * partly by tapping through a chest as a player would. openFirstChest ends with the chest's show
 * open, and tapUntil carries that show on to a wanted phase.
 */
#include "robot/Collector.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/modes/tab/UIMainBattle3.h"

namespace tarnhold::robot::collector {

using namespace collection;

Shared<CardItem> upgradableCard(Robot& robot) {
    // Walks a copy, since the grant may change the player's list while card still refers to an
    // element.
    for (const Shared<CardItem>& card : std::vector(userData().card_list())) {
        if (card->tier() != 1 || card->ref_data()->type != Const::ActorType_Character) continue;
        robot.give(RewardType::card, 300, card->ref_id);
        return card;
    }
    robot.fail("the player has no soldier");
}

void growCastle(Robot& robot) {
    while (userData().castle_level() < 4) robot.give(RewardType::castle_exp, 100);
}

void giveRunes(Robot& robot) {
    growCastle(robot);
    robot.give(RewardType::rune_box, 48, 1);
}

Ref<UIBattleRewardBoxItem> firstChest() {
    return UIMainBattle3::instance()->reward_cardpack->items.at(0);
}

void openFirstChest(Robot& robot) {
    robot.tap(firstChest()->btn);
    robot.tapText("COLLECTION_START_UNLOCK");
    // Nine hours have to cover the unlock time of whichever chest lies first.
    robot.pass(TimeSpan::fromSeconds(9 * 3600));
    robot.waitFor("an unlocked chest", [] { return firstChest()->is_rewardable(); });
    robot.tap(firstChest()->btn);
    robot.waitFor<UINewOpenCardPack>();
}

void tapUntil(Robot& robot, UINewOpenCardPack::OpenPhase phase) {
    const auto show = UINewOpenCardPack::instance();
    // Looked up anew each time, because the info on a new card takes the taps while it is shown.
    const auto button = [&] {
        return UINewCardInfo::isShown() ? UINewCardInfo::instance()->btn_screen : show->btn_screen;
    };
    for (;;) {
        robot.waitFor("a pause in the show",
                      [&] { return isShown(button()) && show->phase() != UINewOpenCardPack::OpenPhase::In_Popping; });
        // Checked before the tap, so a show already in that phase is left alone.
        if (show->phase() == phase) return;
        robot.tap(button());
    }
}

}  // namespace tarnhold::robot::collector
