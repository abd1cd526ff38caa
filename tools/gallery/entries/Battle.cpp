/*
 * Registers the gallery's entries for battles: the search for an opponent, the bars and panels of
 * a running match, results, replays and the developers' panels. Registering plays nothing; each
 * entry keeps a function that runs when the gallery opens it. Most go through addDuring(), which
 * starts a match of the given type and hands it to a step that brings up the wanted view. The
 * picture is taken after that function has returned and a further 0.4 has passed, so a step must
 * leave its view standing for that long.
 */
#include "engine/picture/Camera.h"
#include "gallery/Gallery.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/coop/LogicCoopAIModule.h"
#include "match/ai/status/LogicAIFieldStatus_Defense.h"
#include "match/client/MatchClientFactory.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/field/MatchClientField.h"
#include "robot/Match.h"
#include "robot/MatchPace.h"
#include "robot/RareMatches.h"
#include "ui/battle/debug/UIAIDebug.h"
#include "ui/battle/debug/UIAIDebug_Tactics.h"
#include "ui/battle/debug/UIBattleDebug.h"
#include "ui/battle/debug/UICoopAIDebug.h"
#include "ui/battle/debug/UIPlayerDebug.h"
#include "ui/battle/field/UIFieldOverlay.h"
#include "ui/battle/field/UIZoom.h"
#include "ui/battle/legacy/UIMatchStatus.h"
#include "ui/battle/legacy/UIPlayerStatus.h"
#include "ui/battle/legacy/UIReplay.h"
#include "ui/battle/panels/UIBattleGameMenu.h"
#include "ui/battle/panels/UIEmotionBoard.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/battle/replay/UIMatchOver_Replay.h"
#include "ui/battle/replay/UIReplay2.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/status/UIBattleNetError.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIMatchStatus_CoopReward.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/battle/status/UIWaitSync.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold::gallery {
namespace {

using robot::Match;
using namespace GameConst::MatchType;

// The type and the step are captured by value, because the entry outlives this call. The Match
// lives just as long as the step runs and is gone when the gallery checks the screen.
void addDuring(Entries& entries, std::string name, int match_type, std::function<void(Robot&, Match&)> step) {
    entries.add(std::move(name), [=](Robot& robot) {
        Match match(robot, match_type);
        step(robot, match);
    });
}

void winMatch(Robot& robot, Match&) {
    UIMatchStatus2::instance()->OnClickWin();
    // The result counts as reached when its buttons are active, not when the screen first appears,
    // so the picture has them.
    robot.waitFor("the result", [] { return UINewMatchOver::instance()->part_btn->activeInScene(); }, 120);
    robot.wait(1);
}

// The view closes in on a keep that comes down, and blurs around it.
void breakKeep(Robot& robot, Match& match) {
    const Ref<MatchClientActor> keep = match.client()->getField()->getClientActor(match.opponent().getTownHallActor());
    UIFieldOverlay::of(match.client())
        ->zoom_control->MoveToTargetZoom(keep, 1.5f,
                                         {.target_destroy = true, .motion_blur = true, .camera_shake_time = 1});
    // The moment when the keep falls isn't fixed, so this waits for the blur itself. With the 0.4
    // below and the 0.4 of inspect(), the picture comes about 0.8 after the blur is seen, and the
    // shake of 1 is meant to cover that.
    robot.waitFor("the blur", [] { return CameraCache::main->node()->get<RadialBlur>()->enabled(); }, 60);
    robot.wait(0.4);
}

// Fights a match, gives it up and plays it back from the button of the result. It serves ranked
// and co-op matches alike, and leaves UIReplay2 open for the steps that build on it.
void watchReplay(Robot& robot, Match& match) {
    // Done just when the hand has a free slot.
    if (Match::hand().getFirstEmptySlot()) match.unlockUnit();
    // This stretch is what the replay has to show: a shorter wait before the surrender makes a
    // shorter recording.
    robot.wait(15);
    match.surrender();
    robot.tap(UINewMatchOver::instance()->btn_replay);
    robot.waitFor<UIReplay2>();
    robot.wait(16);
}

void fightRaid(Robot& robot, bool to_its_end) {
    // The raid is opened before the match is made, which the other match types here don't need.
    robot::openRaid(robot);
    Match match(robot, guild_raid);
    match.play(Match::hand().item_hero, {12, 10});
    robot.wait(25);
    // One fight serves two entries: stopping here leaves the bar of the running raid, going on
    // leads to its result.
    if (!to_its_end) return;
    match.surrender();
    robot.wait(3);
}

void addWayIn(Entries& entries) {
    // Captures nothing and is copied into each entry below. A reference to it would dangle, as the
    // entries run after addWayIn() has returned.
    const auto search = [] { MatchClientFactory::getSingleton()->create1v1(userData().game_data()->hero); };
    entries.add("UISearchOpponent", [=](Robot& robot) {
        search();
        robot.wait(1.3);
    });
    entries.add("UISearchOpponent.winter", [=](Robot& robot) {
        search();
        robot.wait(1.3);
        // Changed after the wait, when the search is already on the screen.
        UISearchOpponent::instance()->ChangeEventBackground(UISearchOpponent::event_winter);
    });
    entries.add("UIMatchStart", [=](Robot& robot) {
        search();
        // How long the search takes isn't known beforehand, so this waits for the screen itself,
        // and then 0.7 more for it to settle.
        robot.waitFor<UIMatchStart>(300);
        robot.wait(0.7);
    });
}

void addMatchBars(Entries& entries) {
    addDuring(entries, "UIMatchStatus2", ranked, [](Robot& robot, Match&) { robot.wait(50); });
    // Belongs to the entry added last, so it must stay directly behind it; another entry in
    // between would get these classes instead.
    entries.alsoShows({"UIPlayerStatus2", "UIPlayerNetStatus"});
    addDuring(entries, "UIMatchStatus2.sudden_death", training, [](Robot& robot, Match& match) {
        // Adds the difference to 20, which is negative in a match that has just begun: with 3600
        // frames left it is -3580, and 20 remain. The wait then runs past the end of the regular
        // time.
        match.room().AddRemainFrame(20 - match.room().getMatchRemainFrame());
        robot.wait(10);
    });
    addDuring(entries, "UIMatchStatus2.practice", single_mode, [](Robot& robot, Match&) { robot.wait(1); });
    addDuring(entries, "UIMatchStatus2.challenge", challenge, [](Robot& robot, Match&) { robot.wait(8); });
    addDuring(entries, "UIMatchStatus2.coop", co_op_pve, [](Robot& robot, Match& match) {
        // Waits until the second wave has begun.
        robot.waitFor("a wave", [&] { return match.room().getCoopWave() > 1; }, 120);
        robot.wait(1.5);
    });
    entries.add("UIMatchStatus2.raid", [](Robot& robot) { fightRaid(robot, false); });
    entries.add("UIMatchStatus2.team", [](Robot& robot) {
        robot::playTeamMatch(robot);
        robot.wait(15);
    });
    entries.add("UIMatchStatus2.watched", [](Robot& robot) {
        Match match(robot, ranked);
        // Puts a unit on the field, so that the watcher has something to see.
        match.play(match.unlockUnit(), {12, 10});
        robot.wait(10);
        // The match and the player are noted while the first device is still in use. After the
        // change of device, userData() would speak for the watcher.
        const auto context = robot::findToWatch(robot, match.room().getMatchID());
        const int player = userData().game_data()->user_id;
        // A deserted match lasts only so many frames: they pass slowly while the watcher starts up.
        {
            // The block ends the slow pace before the watching begins, so the watched match runs
            // at its usual speed in the picture.
            const robot::MatchPace slow(robot, 0.5);
            robot.takeAnotherDevice();
            robot.enterLobby();
        }
        const auto client = MatchClientFactory::getSingleton()->createBattleWatch(context, player);
        // Creating the client doesn't mean that it shows the match yet; its state tells when
        // watching has begun.
        robot.waitFor("the match", [=] { return client->getStateType() == StateType::run_battle_watch; }, 120);
        robot.wait(2);
    });
    // Shown directly, without a broken connection; the same goes for the wait for sync below.
    addDuring(entries, "UIBattleNetError", training,
              [](Robot&, Match&) { UIBattleNetError::instance()->Show_Reconnecting(2); });
    addDuring(entries, "UIWaitSync", training, [](Robot&, Match&) { UIWaitSync::instance()->Show(); });
}

void addMatchPanels(Entries& entries) {
    addDuring(entries, "UIBattleGameMenu", training,
              [](Robot& robot, Match&) { robot.tap(UIMatchStatus2::instance()->btn_menu); });
    addDuring(entries, "UIEmotionBoard", training, [](Robot& robot, Match&) {
        robot.tap(UIPlayerStatus2::instance()->btn_emotion);
        robot.wait(0.5);
    });
    addDuring(entries, "UIMatchEmotion", training, [](Robot& robot, Match& match) {
        // Both sides send one, the opponent through its event maker and the player through the
        // board, so the picture has the two at once.
        match.opponent().getPlayEventMaker().sendEmotion(1, 6);
        UIEmotionBoard::instance()->send(2, 1);
        robot.wait(0.8);
    });
    addDuring(entries, "UIRecord_Option", training, [](Robot&, Match&) {
        // Set before Show(), so that the panel has it from the moment it opens.
        UIRecord_Option::instance()->use_authority = true;
        UIRecord_Option::instance()->Show();
        UIRecord_Option::instance()->OnBtnCheckOption(UIRecord_Option::key_index_zoom_hold);
    });
}

void addMatchResults(Entries& entries) {
    // The part before the dot must be the type name of an active component here too, though this
    // one is no screen of the UI.
    addDuring(entries, "MatchClientField.keep_falls", training, breakKeep);
    addDuring(entries, "UINewMatchOver", ranked, winMatch);
    addDuring(entries, "UINewMatchOver.practice", single_mode, winMatch);
    // Defeats come from a surrender, which needs no fighting, while the victories above go through
    // winMatch().
    addDuring(entries, "UINewMatchOver.defeat", training, [](Robot&, Match& match) { match.surrender(); });
    addDuring(entries, "UINewMatchOver.challenge", challenge, [](Robot&, Match& match) { match.surrender(); });
    addDuring(entries, "UINewMatchOver.coop", co_op_pve, [](Robot&, Match& match) { match.surrender(); });
    entries.add("UINewMatchOver.raid", [](Robot& robot) { fightRaid(robot, true); });
    addDuring(entries, "UIReplay2", ranked, watchReplay);
    addDuring(entries, "UIReplay2.coop", co_op_pve, watchReplay);
    addDuring(entries, "UIReplay2.coop_reward", co_op_pve, [](Robot& robot, Match& match) {
        watchReplay(robot, match);
        const auto reward = UIReplay2::instance()->coop_reward;
        // Takes the room of the replay's own client, since the match that was fought is over by
        // now.
        reward->setup(UIReplay2::instance()->getMatchClient()->getLogicMatchRoom());
        reward->_refreshRewardGold(2);
        robot.wait(1);
    });
    entries.add("UIMatchOver_Replay", [](Robot& robot) {
        // Opened without a match or a replay behind it, so there is nothing to do when the fade is
        // over.
        UIMatchOver_Replay::instance()->FadeIn([] {});
        robot.wait(1);
    });
}

void addDevelopersPanels(Entries& entries) {
    // Two panels are open together, and the line behind this entry lets one picture count for
    // both.
    addDuring(entries, "UIPlayerDebug", co_op_pve, [](Robot&, Match&) {
        UIPlayerDebug::instance()->Show();
        UIBattleDebug::instance()->Show();
    });
    entries.alsoShows({"UIBattleDebug"});
    addDuring(entries, "UIMatchStatus", training, [](Robot& robot, Match&) {
        // The current bar goes first, or the two would lie over each other.
        UIMatchStatus2::instance()->Hide();
        UIMatchStatus::instance()->Show();
        UIMatchStatus::instance()->PlayUIAnimation(1);
        robot.wait(1);
    });
    // A list that gets no rows, and the former bar's part for teams.
    entries.neverShows({"UIQuestMiniInfo", "UIOpponentDeckMulti"});
    addDuring(entries, "UIReplay", ranked, [](Robot& robot, Match& match) {
        // Reaches the replay through the current screen and then swaps in the former one.
        watchReplay(robot, match);
        UIReplay2::instance()->Hide();
        UIReplay::instance()->Show();
        robot.wait(1);
    });
    addDuring(entries, "UIAIDebug", training, [](Robot& robot, Match& match) {
        // The panel is told whom to watch before it is shown.
        UIAIDebug::instance()->watch(match.opponent());
        UIAIDebug::instance()->Show();
        UIAIDebug::instance()->OnBtnChangeShow();
        robot.wait(5);
    });
    addDuring(entries, "UIAIDebug_RegisterCard", training, [](Robot& robot, Match&) {
        robot.wait(15);
        UIAIDebug_RegisterCard::instance()->Show();
        UIAIDebug_RegisterCard::instance()->RefreshMatchBrain(1);
    });
    addDuring(entries, "UIAIDebug_DefenseLogic", training, [](Robot& robot, Match& match) {
        // Gives the opponent time to act before its view of the field is read.
        robot.wait(15);
        const auto view = UIAIDebug_DefenseLogic::instance();
        view->Show();
        // Both pointers are followed without a test, so this needs a match whose opponent has an
        // AI module with a defense status.
        LogicAIFieldStatus_Defense& lanes = *match.opponent().getAIModule()->getAIFieldStatusDefense();
        // Refreshed first, because the calls below read the lanes as they stand.
        lanes.updateFieldStatus();
        view->updateAIDebug(lanes, match.room().getDominationData());
        for (const auto& lane : lanes.cells()) {
            const CellRect& cells = lane.rect();
            // Columns 0 to 3 get the left, right, bottom and top edge.
            for (int column = 0; const int edge : {cells.left, cells.right, cells.bottom, cells.top})
                view->registerCellInfo(lane.index(), 0, column++, edge);
            for (int row = 0; const auto& card : match.opponent().getCardDeck().getCards(3)) {
                if (!card) continue;
                view->registerCellCardName(lane.index(), row, card->getRefId());
                // The row moves on in this last call, after the name has used the same number.
                // Empty places are skipped before that and leave no gap: a card, an empty place
                // and a card fill rows 0 and 1.
                view->registerCellCardInfo(lane.index(), row++, 0, card->getTrainingCost());
            }
        }
        robot.wait(0.2);
    });
    // Opened from the lobby by its Show() alone, with no match running.
    entries.add<UIAIDebug_OffenseLogic>();
    addDuring(entries, "UICoopAIDebug", co_op_pve, [](Robot& robot, Match& match) {
        robot.wait(15);
        UICoopAIDebug::instance()->Show();
        // Brains without an AI module are passed over.
        for (const auto& brain : match.room().getBrains(0))
            if (const auto partner = brain->getAIModule())
                UICoopAIDebug::instance()->updateAIInfo(*partner,
                                                        LogicCoopAIModule::of(*partner).getCoopAIFieldStatus());
    });
    addDuring(entries, "UIPlayerStatus", training, [](Robot& robot, Match&) {
        UIPlayerStatus::instance()->Show();
        robot.wait(1);
    });
}

}  // namespace

// The calls set the order in which the battle entries stand in the gallery.
void addBattle(Entries& entries) {
    addWayIn(entries);
    addMatchBars(entries);
    addMatchPanels(entries);
    addMatchResults(entries);
    addDevelopersPanels(entries);
}

}  // namespace tarnhold::gallery
