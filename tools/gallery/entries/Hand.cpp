/*
 * Registers the gallery entries that show a running match: the hand, the field, spells, unlocking
 * and the older card deck. Each show function starts a Match, fills it through setMana, play and
 * place, and then waits for the picture to be ready. addHand calls them with different seats,
 * rows, maps or spells, and writes the shorter scenes in place. A Match is a local variable, so it
 * ends with the entry that made it. Entries that use the older deck hide the usual hand first.
 */
#include "gallery/Gallery.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/MatchClientFactory.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/StringManager.h"
#include "robot/Match.h"
#include "robot/RareMatches.h"
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"
#include "ui/battle/boards/UIUnlockBoard.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/hand/UIHeroSkillTarget.h"
#include "ui/battle/legacy/UICardDeck.h"
#include "ui/battle/panels/UISingleModeTips.h"
#include "ui/battle/slots/UICardDeck_Item_Construct.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/slots/UICardDeck_Item_HeroSkill.h"
#include "ui/battle/slots/UICardDeck_Item_Unlock.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold::gallery {
namespace {

using robot::Match;

// Mana is set again before each unlock, so each one starts from 200 whatever the last one used.
void unlockUnits(Match& match, int count) {
    for (int i = 0; i < count; ++i) {
        match.setMana(200);
        match.unlockUnit();
    }
}

// Both sides in the middle of a battle, with some of everything.
void showFight(Robot& robot, Match::Seat seat) {
    Match match(robot, GameConst::MatchType::ranked, seat);
    unlockUnits(match, 4);
    match.setMana(200);
    match.play(Match::hand().item_builtin_camp, {6, 8});
    match.play(Match::hand().item_hero, {12, 14});
    // Sets out one row of cards. The column is raised before it is used, so the first card stands
    // at 6, the next at 8, and the seventh at 18.
    const auto line = [&](LogicMatchBrain& side, int row, std::initializer_list<int> cards) {
        int column = 4;
        for (const int card : cards) match.place(side, card, {column += 2, row});
    };
    match.place(match.brain(), 10, {7, 13});
    match.place(match.opponent(), 11, {18, 31});
    line(match.brain(), 17, {101, 214, 101, 108, 105, 211, 101});
    line(match.brain(), 14, {102, 103, 204, 102, 302, 104, 203});
    line(match.opponent(), 25, {101, 106, 205, 301, 206, 109, 108});
    line(match.opponent(), 28, {103, 207, 102, 303, 218, 202, 102});
    // The lines get five seconds to meet before the two later cards are placed among them, so
    // those land in a fight already under way.
    robot.wait(5);
    match.place(match.brain(), 401, {16, 23});
    match.place(match.opponent(), 405, {8, 18});
    robot.tap(Match::hand().item_hero_skill->GetHitObject());
    robot.wait(1);
    // Set after all else has been played, so the hand is seen with this amount when its first card
    // is tapped.
    match.setMana(122);
    robot.tap(Match::hand().getDeckItem(0)->GetHitObject());
}

// Two crowds that meet, in the middle or before a keep.
void showMelee(Robot& robot, int row) {
    Match match(robot, GameConst::MatchType::ranked);
    unlockUnits(match, 4);
    match.setMana(200);
    match.play(Match::hand().item_hero, {12, 14});
    constexpr int cards[]{101, 102, 103, 104, 214, 303, 203, 108, 205, 106};
    // Each side gets two rows of ten, in columns 6 to 15. place / 10 is 0 or 1 and is divided
    // before it is doubled, so the second row stands two further back. With row 22 and place 13,
    // the player's card is 104 at {9, 17} and the opponent's is 203 at {9, 27}; the shift by 3
    // keeps equal cards from facing each other.
    for (int place = 0; place < 20; ++place) {
        match.place(match.brain(), cards[place % 10], {6 + place % 10, row - 3 - place / 10 * 2});
        match.place(match.opponent(), cards[(place + 3) % 10], {6 + place % 10, row + 3 + place / 10 * 2});
    }
    robot.wait(4);
}

// The ground with what the tables put on it: bushes, and the marks of the places for mines.
void showMap(Robot& robot, int map) {
    const int hero = userData().game_data()->hero;
    // A static of MatchClient and not an argument of createTraining, so it has to be set before
    // that call.
    MatchClient::prepare_match_type = GameConst::MatchType::training;
    Match match(robot, MatchClientFactory::getSingleton()->createTraining(map, hero, hero, 1, 0));
    match.client()->getField()->forceUpdateFog(true);
    match.setMana(200);
    // The mine is held and moved but not dropped, because the marks for its places are shown while
    // it is being held.
    match.hold(Match::hand().item_builtin_mine->GetHitObject());
    match.moveTo({9, 8});
    robot.wait(1);
}

// Where each spell works, soon after it was cast or when most are nearly over.
void showSpells(Robot& robot, std::initializer_list<int> spells, float seconds) {
    Match match(robot);
    match.client()->getField()->forceUpdateFog(true);
    // Lays the spells out three to a row, seven apart, with the sides taking turns. Place 4 is the
    // player's, at {12, 17}; the thirteenth spell, place 12, is also the player's, at {5, 38}. A
    // longer list adds rows, so check that the field still has room for them.
    for (int place = 0; const int spell : spells) {
        match.place(place % 2 == 0 ? match.brain() : match.opponent(), spell,
                    {5 + 7 * (place % 3), 10 + 7 * (place / 3)});
        ++place;
    }
    robot.wait(seconds);
}

}  // namespace

// The match types are used here by their bare names, such as ranked or co_op_pve, through the
// using directive below.
void addHand(Entries& entries) {
    using namespace GameConst::MatchType;
    entries.add("UICardDeck2", [](Robot& robot) { showFight(robot, Match::Seat::lower); });
    // The call doesn't say which entry it goes with, so keep it right after the one it belongs to.
    entries.alsoShows({"UIBattleEffectRoot", "UIMineEffectRoot", "UITownHallHit"});
    entries.add("UICardDeck2.upper_seat", [](Robot& robot) { showFight(robot, Match::Seat::upper); });
    // Both crowds come from showMelee; only the middle row differs. At 36 they stand 14 rows
    // further up than at 22.
    entries.add("UICardDeck2.melee", [](Robot& robot) { showMelee(robot, 22); });
    entries.add("UICardDeck2.siege", [](Robot& robot) { showMelee(robot, 36); });
    for (const auto& [name, map] : {std::pair{"stillwater", 2},
                                    {"mossfen", 10},
                                    {"cairnback", 11},
                                    {"sluicegate", 12},
                                    {"hollow_road", 13},
                                    {"longmere", 500}})
        entries.add(std::string("MatchClientField.") + name, [map](Robot& robot) { showMap(robot, map); });
    entries.add("MatchClientField.spells", [](Robot& robot) {
        showSpells(robot, {400, 401, 402, 403, 404, 405, 406, 407, 408, 409, 410, 411, 412}, 0.7f);
    });
    entries.add("MatchClientField.spells_later", [](Robot& robot) {
        showSpells(robot, {400, 401, 402, 403, 404, 405, 406, 407, 408, 409, 410, 411, 412}, 2);
    });
    // Starting the match is enough here: the variable is needed only for what its constructor
    // does.
    entries.add("UICardDeck2.coop", [](Robot& robot) { Match match(robot, co_op_pve); });
    entries.add("UICardDeck2.challenge", [](Robot& robot) { Match match(robot, challenge); });
    entries.add("UIBattle", [](Robot& robot) {
        Match match(robot);
        match.hold(Match::hand().item_builtin_camp->GetHitObject());
        match.moveTo({7, 9});
        UIBattle::instance()->ShowWarning(StringManager::FindUIString("ALARM_BATTLE_SUPPLY"));
        robot.wait(0.6);
    });
    // The mark is set up at {0, 0} with the client of the team match and only then moved, so Setup
    // has to come before UpdatePosition.
    entries.add("UIBattle.ping", [](Robot& robot) {
        const auto client = robot::playTeamMatch(robot);
        const auto mark = UIBattle::instance()->hero_skill_target;
        mark->Setup(client, nullptr, {0, 0}, UIHeroSkillTarget::TargetType::Ping);
        mark->UpdatePosition({-60, -60}, 1);
        robot.wait(1.5);
    });
    // The card is held and not tapped, and nothing lets go of it, so the tooltip stays up for the
    // picture.
    entries.add("UICardDeck_Item_Tooltip", [](Robot& robot) {
        Match match(robot);
        match.hold(match.unlockUnit()->GetHitObject());
    });
    entries.add("UICardDeck_Item_Tooltip.mine", [](Robot& robot) {
        Match match(robot);
        match.hold(Match::hand().item_builtin_mine->GetHitObject());
    });
    entries.add("UIUnlockBoard", [](Robot& robot) {
        Match match(robot, ranked);
        unlockUnits(match, 1);
        robot.tap(Match::hand().getFirstEmptySlot()->GetHitObject());
        robot.tapText("UNLOCK_BOARD_ALL");
        robot.tap(UIUnlockBoard::instance()->FindItemSlot(105));  // has the most to tell
    });
    entries.alsoShows({"UIUnlockBoard_CardDesc"});
    // One choice is added before the button is tapped, so that the board has something to offer.
    entries.add("UIAbilityBoard", [](Robot& robot) {
        Match match(robot, co_op_pve);
        match.brain().getPlayerAbility()->addRemainSelectCount(1);
        robot.tap(Match::hand().item_btn_ability);
    });
    // The two decks would share the screen, so the usual hand is hidden before the older one plays
    // its animation. The wait lets that finish before a card of the deck is tapped.
    entries.add("UICardDeck", [](Robot& robot) {
        Match match(robot);
        unlockUnits(match, 2);
        Match::hand().Hide();
        UICardDeck::instance()->PlayUIAnimation(3);
        robot.wait(2);
        robot.tap(Robot::all<UICardDeck_ItemBase>(UICardDeck::instance()).at(0)->GetHitObject());
    });
    entries.add("UICardDeck.tips", [](Robot& robot) {
        Match match(robot, single_mode);
        Match::hand().Hide();
        UICardDeck::instance()->PlayUIAnimation(3);
        robot.wait(2);
        UICardDeck::instance()->single_mode_tips->ShowText(StringManager::GetSingleTipValue(1), 0, 1, -1);
        // Lets one frame pass, so the text just set is drawn.
        robot.frame();
    });
}

}  // namespace tarnhold::gallery
