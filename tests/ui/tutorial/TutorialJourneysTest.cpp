/*
 * Plays the game as a new player and checks which lesson step, popup or saved flag comes when.
 * Many tests log in, use leaveUndone() to clear chosen bits of the player's step_seq on the
 * server, and start the game again so that the lessons begin from those bits. The pupil then
 * follows the lessons up to a named point, where the test looks at the Director, at a screen or at
 * userData(). A refusal set with refuseNext() hits the next request, so it stands directly before
 * the action meant to fail.
 */
#include "engine/widgets/InputField.h"
#include "match/client/MatchClient.h"
#include "net/api/HttpClient.h"
#include "robot/Match.h"
#include "robot/MatchPace.h"
#include "robot/Pupil.h"
#include "server/game/GameServer.h"
#include "support/Journey.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/battle/slots/UICardDeck_Item_Upgrade.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/attendance/UIEventAttendanceReward_Item.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/tutorial/director/UIRename.h"
#include "ui/tutorial/director/UITargetLock.h"
#include "ui/tutorial/director/UITutorialPopup.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "ui/tutorial/lessons/StepActions.h"
#include "ui/tutorial/unlocks/UIUnlockContents.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using namespace GameConst::TutorialStepType;
using Director = UITutorial_TEST;
using support::Account;

struct Tutorial : support::Journey {
    // A set bit in step_seq means that the lesson is done, so saved is the opposite of remaining.
    static bool isSaved(int flag) { return !Director::isRemainTutorial(flag); }

    // Writes the complement, so exactly the given flags are open and every other lesson counts as
    // done. With NickNameChange | ShowPackage, only those two bits are 0. It replaces the whole
    // value, so a second call doesn't add to the first.
    void leaveUndone(int flags) {
        arrange([=](server::Dealing& dealing) { dealing.player.rows.row("/user/tutorial").set("step_seq", ~flags); });
    }
    void startAgain() {
        settle();
        quit();
        pupil.arrive();
    }
    // Three taps at fixed places, the back button and a long wait give the lessons a chance to
    // move on wrongly. The callers check that they didn't.
    void stray() {
        for (const Float2 elsewhere : {Float2{270, 480}, Float2{40, 40}, Float2{500, 120}}) pupil.tapAt(elsewhere);
        back();
        wait(10);
    }
    // The pupil taps about, waits, and leaves the game, which goes on at the same step.
    void strayAndStartAgain() {
        // Only the main step is compared. The sub step may differ after a restart, so a test that
        // cares about it calls stray() alone and checks it there.
        const int main_step = Director::instance()->cur_main_step_index();
        stray();
        EXPECT_EQ(Director::instance()->cur_main_step_index(), main_step);
        startAgain();
        EXPECT_EQ(Director::instance()->cur_main_step_index(), main_step);
    }
    // Sets the text and taps the button without waiting for an outcome, so the caller can look at
    // the alarm or confirm. The rename dialog must already be open.
    void chooseName(const std::string& name) {
        UIRename::instance()->input_field->set(name);
        tap(UIRename::instance()->btn_change);
    }
    // After this, the first gifts and the offer are due.
    void arriveAndChooseName() {
        // The login comes first because leaveUndone() needs a player whose row it can change. The
        // restart then makes the lessons choose their step from the new flags.
        enterLobby(Account::beginner);
        leaveUndone(NickNameChange | ShowPackage);
        startAgain();
        pupil.followUntil("the question for a name", UIRename::isShown);
        settle();
        chooseName("Maren");
        confirm();
    }

    robot::Pupil pupil{*this};
};

// One long journey from the first battle to the end of the lessons. Each part relies on the state
// that the part before it left, so the order can't be changed. The restarts in between show that
// progress is kept at those points.
TEST_F(Tutorial, LeadsANewPlayerToTheFirstRankedMatch) {
    pupil.arrive();
    pupil.followUntil(Director::first_battle, 7);
    strayAndStartAgain();
    pupil.followUntil(Director::first_battle, 21);
    stray();
    // Without a restart the sub step must hold as well: taps beside the target and the back button
    // don't count as following the lesson.
    EXPECT_EQ(Director::instance()->cur_sub_step_index(), 21);

    pupil.followUntil(Director::first_battle, 63);
    wait(0.1);
    const auto upgrade = robot::Match::hand().item_tier_upgrade;
    EXPECT_EQ(upgrade->state(), UICardDeck_Item_Upgrade::State_Upgrade_Max_) << "the first battle has two tiers";
    EXPECT_EQ(upgrade->txt_cost->text, "-");
    pupil.followUntil(Director::first_chest, 4);
    EXPECT_EQ(Director::getTutorialBattleCount(), 1);
    strayAndStartAgain();
    pupil.followUntil(Director::first_chest, 10);
    // The amounts are equal only if all the gold the player owns comes from this pack, so the
    // account must start without any.
    EXPECT_EQ(UINewOpenCardPack::instance()->prepare_data.typed_amount[GameConst::RewardType::gold],
              userData().game_data()->gold);
    strayAndStartAgain();
    pupil.followUntil("the lock", UITargetLock::isShown);
    // Calls the handler directly, since a tap made now would meet the lock. Leaving the screen
    // with back() must bring the lock up again, or the player could slip out of the lesson.
    UIMainBattle3::instance()->OnBtnSelectHero();  // the tap came a moment before the lock
    waitFor("the free screen", [] { return !UITargetLock::isShown(); });
    back();
    waitFor("the lock", UITargetLock::isShown);
    pupil.followUntil("the upgrade", [] { return isSaved(CardUpgrade); });
    // Following the lesson as far as the upgrade must have saved the earlier pack flag too, and
    // the card has really gone up to level 2.
    EXPECT_TRUE(isSaved(CardPackOpen));
    EXPECT_EQ(userData().FindCard(102)->level, 2);
    wait(1);
    EXPECT_FALSE(UITargetLock::isShown());
    EXPECT_TRUE(UIUnlockContents::instance()->hasFocus(LockTargetContentType::Battle));

    startAgain();
    // The wait gives a popup time to appear. Without it the check below would pass even if one
    // came a moment later.
    wait(5);
    EXPECT_FALSE(UIEventPackage::isShown() || UILoginNotice::isShown()) << "the first match comes first";
    openTab(LobbyTab::battle);
    // Switched off before the match, so that the check after it can tell whether playing or ending
    // a match turns the option on again.
    Director::instance()->ShowTooltipOption(false);
    robot::Match match(*this, GameConst::MatchType::ranked);
    match.surrender();
    EXPECT_FALSE(UICardDeck_Item_Tooltip::instance()->battle_tooltip_option) << "their own choice stays";
    pupil.followUntil("the question for a name", UIRename::isShown);
    strayAndStartAgain();
    pupil.followUntil("the same question", UIRename::isShown);
    settle();
    chooseName("Maren");
    confirm();
    waitFor("the starter package",
            [] { return Director::instance()->cur_main_step_index() == Director::starter_package; });
    startAgain();
    // The condition acts as well as asks: each round hides the newest popup, waits and goes back,
    // until the flag is saved. This gets through however many popups come, in whatever order.
    waitFor("the end of the lessons", [&] {
        if (UIPopupRoot::newest()) UIPopupRoot::newest()->Hide();
        wait(1);
        back();
        return isSaved(ShowPackage);
    });
    // The loop stops as soon as the flag is saved, so a popup can still be open and would cover
    // the tabs.
    if (UIPopupRoot::newest()) UIPopupRoot::newest()->Hide();
    EXPECT_EQ(userData().game_data()->name, "Maren");
    openTab(LobbyTab::shop);
}

// Tries three names in the same dialog: one the game turns down, one the server refuses and one
// that is taken. The dialog has to stay usable after each failure, as it is never opened again
// here.
TEST_F(Tutorial, ANameThatIsNoGoodCanBeMended) {
    enterLobby(Account::beginner);
    leaveUndone(NickNameChange);
    startAgain();
    pupil.followUntil("the question for a name", UIRename::isShown);
    settle();
    chooseName(" x ");
    EXPECT_TRUE(sees("NAMECARD_CHANGE_ALARM"));
    EXPECT_EQ(UIInform::texts().size(), 1u);
    refuseNext(NetConst::ErrorCode::ALREADY_COMPLETED);
    chooseName("Maren");
    EXPECT_TRUE(sees("MENU_BUTTON_RENAME_FAIL"));
    confirm();
    // A refused rename must leave the lesson open, or the player would never be asked again.
    EXPECT_FALSE(isSaved(NickNameChange));
    // The spaces around the name are cut off before it is stored, so " Marek " becomes "Marek".
    chooseName(" Marek ");
    confirm();
    EXPECT_EQ(userData().game_data()->name, "Marek");
    EXPECT_TRUE(isSaved(NickNameChange));
}

TEST_F(Tutorial, WhoIsAtOnceInTheNextMatchIsAskedForANameAfterIt) {
    enterLobby(Account::beginner);
    leaveUndone(StartBattle02 | NickNameChange | ShowPackage);
    startAgain();
    // Taken before the match, so that the wait below can ask whether this button can be reached
    // again. That and a lifted screen lock mean the lobby is ready for a tap.
    const Ref<Node> to_battle = UIMainBattle3::instance()->RnakedMatchRectTransform();
    robot::Match(*this, GameConst::MatchType::ranked).surrender();
    tap(UINewMatchOver::instance()->btn_confirm);
    waitFor("the lobby", [&] { return !UIScreenLock::blocks() && robot::reachablePoint(to_battle); });
    // Started as soon as the lobby can be used, before the question has come up. The question must
    // then be kept until this match is over.
    robot::Match match(*this);  // unranked, so it asks nothing by itself
    match.unlockUnit();
    match.surrender();
    pupil.followUntil("the question for a name", UIRename::isShown);
}

// The three popups come one after another, and each is held back while the menu, another tab or
// the quest list covers the battle tab. Each check that nothing shows follows a wait, so that a
// late popup would be caught.
TEST_F(Tutorial, TheFirstGiftsAndTheOfferWaitForTheBattleTab) {
    arriveAndChooseName();
    tap(UIAccount::instance()->node()->find("menu"));
    wait(5);
    EXPECT_FALSE(UIEventAttendanceReward::isShown()) << "they lie behind the menu";
    back();
    waitFor<UIEventAttendanceReward>(60);
    openTab(LobbyTab::shop);
    wait(3);
    EXPECT_FALSE(UIEventReward2::isShown());
    openTab(LobbyTab::battle);
    waitFor<UIEventReward2>();
    tap(UIAccount::instance()->node()->find("menu"));
    tapText("QUEST_LIST_TITLE");
    wait(3);
    EXPECT_FALSE(UIEventPackage::isShown());
    back();
    waitFor<UIEventPackage>();
    // Prepared before back(), because closing the offer starts the save. The lesson must count as
    // done in the running game even when the server refuses, or it would hang here.
    refuseNext(NetConst::ErrorCode::ALREADY_COMPLETED);
    back();
    waitFor("the end of the lessons, though it can't be saved", [] { return isSaved(ShowPackage); });
}

TEST_F(Tutorial, TheFirstGiftsWaitForTheEndOfAMatchAndComeOnce) {
    arriveAndChooseName();
    robot::Match match(*this);
    wait(3);
    EXPECT_FALSE(UIEventAttendanceReward::isShown());
    match.surrender();
    tap(UINewMatchOver::instance()->btn_confirm);
    // Takes the gift of the first day. After the restart this screen is skipped, while
    // UIEventReward2, which was only closed, comes a second time.
    tap(all<UIEventAttendanceReward_Item_Day>(waitFor<UIEventAttendanceReward>()).at(0)->btn_get);
    back();
    waitFor<UIEventReward2>();
    startAgain();  // the one that was taken isn't shown again
    waitFor<UIEventReward2>();
    back();
    waitFor<UIEventPackage>();
    back();
}

TEST_F(Tutorial, GoesOnBehindAMatchToWhichThePlayerComesBack) {
    enterLobby(Account::beginner);
    // Starts a match and doesn't surrender, so the player is still in it when the game quits. The
    // flags are cleared only afterwards, which keeps the lessons out of this start.
    robot::Match(*this, GameConst::MatchType::ranked);
    leaveUndone(NickNameChange | ShowPackage);
    // Held in an optional so that the slow pace can end early with reset(), once the client is
    // back in the match.
    std::optional<robot::MatchPace> slow(std::in_place, *this, 0.2);  // a start takes long on a busy machine
    quit();
    launch();
    waitFor("the match", [] { return static_cast<bool>(engine::findAny<MatchClient>()); }, 60);
    robot::Match match(*this, engine::findAny<MatchClient>());
    slow.reset();
    wait(3);
    // While the match runs no lesson is active. The open one starts only after the surrender.
    EXPECT_EQ(Director::instance()->cur_main_step_index(), Director::off);
    match.surrender();
    pupil.followUntil("the question for a name", UIRename::isShown);
}

TEST_F(Tutorial, TheFirstOfferAlsoComesAfterAnyMatchToWhichThePlayerComesBack) {
    enterLobby(Account::beginner);
    robot::Match(*this);
    leaveUndone(ShowPackage);
    quit();
    launch();
    waitFor("the match", [] { return static_cast<bool>(engine::findAny<MatchClient>()); }, 60);
    robot::Match(*this, engine::findAny<MatchClient>()).surrender();
    tap(UINewMatchOver::instance()->btn_confirm);
    // Any of the three will do, since this test is about something coming at all after an unranked
    // match, not about the order.
    waitFor("the first gifts or offer", [] {
        return UIEventAttendanceReward::isShown() || UIEventReward2::isShown() || UIEventPackage::isShown();
    });
}

TEST_F(Tutorial, SavesThatOverlapLoseNoFlag) {
    enterLobby(Account::beginner);
    leaveUndone(PVETutorial | RuneTutorial | Empty);
    int answers = 0;
    // The four saves start without a wait between them. If the second were built from the value
    // before the first, the PVETutorial bit would be lost. At the end only the Empty bit is still
    // 0, and two of the four callbacks have run.
    for (const int flag : {PVETutorial, RuneTutorial, Empty, CardUpgrade})
        Director::instance()->SaveTutorialStepSequence(flag, [&] { ++answers; });
    wait(1);
    EXPECT_EQ(userData().tutorial()->step_seq, ~Empty);
    EXPECT_EQ(answers, 2);
}

TEST_F(Tutorial, TheHelpClosesOnceItsFlagIsSaved) {
    enterLobby(Account::beginner);
    leaveUndone(RuneTutorial);
    int closes = 0;
    UITutorialPopup::instance()->ShowTutorialPopup(RuneTutorial, [&] { ++closes; });
    const auto help = waitFor<UITutorialPopup>();
    EXPECT_FALSE(help->uiPageButtons[0]->node()->active());
    // Before the last page, back() only raises the alarm, and the second back() closes that alarm,
    // not the help.
    back();
    EXPECT_TRUE(sees("TUTORIAL_POPUP_CLOSE_ALARM"));
    back();
    // Goes from page 0 to page 2, the last one, where the button for the next page must be gone.
    for (int page = 1; page < 3; ++page) {
        tap(help->uiPageButtons[1]);
        wait(1);
    }
    EXPECT_TRUE(sees("Combine runes"));
    EXPECT_FALSE(help->uiPageButtons[1]->node()->active());

    refuseNext(NetConst::ErrorCode::ALREADY_COMPLETED);
    back();
    EXPECT_TRUE(sees("TUTORIAL_POPUP_CLOSE_ALARM"));
    // The alarm alone must not run the callback. It runs once, when the alarm is confirmed and the
    // help closes.
    EXPECT_EQ(closes, 0);
    confirm();
    EXPECT_EQ(closes, 1);
    EXPECT_FALSE(UITutorialPopup::isShown());
}

TEST_F(Tutorial, CoopIsLockedUntilItsScoreIsReached) {
    enterLobby(Account::beginner);
    const auto contents = UIUnlockContents::instance();
    EXPECT_TRUE(contents->IsUnlockContent(LockTargetContentType::Social));
    tap(all<UIUnlockContent_Item>(UIMainBattle3::instance()).at(0));
    EXPECT_TRUE(sees("Opens at 100 league points."));

    // Exactly the 100 points named in the text, so reaching the score is enough and it needn't be
    // passed. The focus must then go to the newly opened content alone.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/league").set("cur_season_max_point", 100); });
    contents->CheckUnlockContents();
    EXPECT_TRUE(all<UIUnlockContent_Item>(UIMainBattle3::instance()).empty());
    EXPECT_TRUE(contents->hasFocus(LockTargetContentType::Coop));
    EXPECT_FALSE(contents->hasFocus(LockTargetContentType::Battle));
}

TEST(StepCalls, MustNameAnActionAndFitIt) {
    // The empty piece between the two semicolons is skipped, which leaves three calls.
    EXPECT_EQ(readStepCalls("ClearEffect; SetGamePause true;; CallTrackEventForce key 3").size(), 3u);
    // In turn: an unknown name, an argument too many, a missing argument, and a fraction where the
    // action doesn't take one.
    for (const char* wrong : {"ClearEffekt", "ClearEffect 1", "HoldSpawnPosition", "HoldSpawnPosition 1.5"})
        EXPECT_THROW(readStepCalls(wrong), Error) << wrong;
}

}  // namespace
}  // namespace tarnhold
