#include "gallery/Gallery.h"
#include "match/actors/core/LogicActor.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/StringManager.h"
#include "robot/Match.h"
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/legacy/UICardDeck.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"

namespace tarnhold::gallery {
namespace {

using robot::Match;

void unlockUnits(Match& match, int count) {
    for (int i = 0; i < count; ++i) {
        match.setMana(200);
        match.unlockUnit();
    }
}

void showFight(Robot& robot, Match::Seat seat) {
    Match match(robot, GameConst::MatchType::ranked, seat);
    unlockUnits(match, 4);
    match.setMana(200);
    match.play(Match::hand().item_builtin_camp, {6, 8});
    match.play(Match::hand().item_hero, {10, 11});
    for (int i = 0; i < 4; ++i) {
        match.place(match.brain(), 100 + i, {8 + 2 * i, 14 - i % 2});
        match.place(match.opponent(), 103 - i, {8 + 2 * i, 20 + i % 2});
    }
    robot.wait(6.5);
    match.setMana(22);
    robot.tap(Match::hand().getDeckItem(0)->GetHitObject());
}

}  // namespace

void addHand(Entries& entries) {
    using namespace GameConst::MatchType;
    entries.add("UICardDeck2", [](Robot& robot) { showFight(robot, Match::Seat::lower); });
    entries.alsoShows({"UIBattleEffectRoot", "UIMineEffectRoot", "UITownHallHit"});
    entries.add("UICardDeck2.upper_seat", [](Robot& robot) { showFight(robot, Match::Seat::upper); });
    entries.add("UICardDeck2.coop", [](Robot& robot) { Match match(robot, co_op_pve); });
    entries.add("UICardDeck2.challenge", [](Robot& robot) { Match match(robot, challenge); });
    entries.add("UIBattle", [](Robot& robot) {
        Match match(robot);
        match.hold(Match::hand().item_builtin_camp->GetHitObject());
        match.moveTo({7, 9});
        UIBattle::instance()->ShowWarning(StringManager::FindUIString("ALARM_BATTLE_SUPPLY"));
        robot.wait(0.6);
    });
    entries.add("UICardDeck_Item_Tooltip", [](Robot& robot) {
        Match match(robot);
        match.hold(match.unlockUnit()->GetHitObject());
    });
    entries.add("UIUnlockBoard", [](Robot& robot) {
        Match match(robot, ranked);
        unlockUnits(match, 1);
        robot.tap(Match::hand().getFirstEmptySlot()->GetHitObject());
        robot.tapText("UNLOCK_BOARD_ALL");
        robot.tap(UIUnlockBoard::instance()->FindItemSlot(101));
    });
    entries.alsoShows({"UIUnlockBoard_CardDesc"});
    entries.add("UIAbilityBoard", [](Robot& robot) {
        Match match(robot, co_op_pve);
        match.brain().getPlayerAbility()->addRemainSelectCount(1);
        robot.tap(Match::hand().item_btn_ability);
    });
    entries.add("UICardDeck", [](Robot& robot) {
        Match match(robot);
        unlockUnits(match, 2);
        Match::hand().Hide();
        UICardDeck::instance()->PlayUIAnimation(3);
        robot.wait(2);
        robot.tap(Robot::all<UICardDeck_ItemBase>(UICardDeck::instance()).at(0)->GetHitObject());
    });
}

}  // namespace tarnhold::gallery
