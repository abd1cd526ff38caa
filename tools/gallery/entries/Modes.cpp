/*
 * Registers the screens of the game modes with the gallery, from the adventure tab and its rooms
 * to arena, challenge, coop, practice and the match intros. Many steps go through enterMode and
 * then tap further, so they follow the path a player takes; others call Show on a window with data
 * made up on the spot. Small lambdas hold the steps that several entries share, and they are
 * copied into the entries that use them. addModes calls the helpers and adds a few single screens,
 * one of which needs a running match.
 */
#include "engine/widgets/Button.h"
#include "gallery/Gallery.h"
#include "match/ai/module/LogicAIConst.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "robot/Match.h"
#include "server/game/GameServer.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/modes/arena/UIBattleArena.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIChallengeProfile.h"
#include "ui/modes/coop/UICoopBossInfo.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/coop/UIGuardianInfo.h"
#include "ui/modes/debug/UIAIRegisterTacticDebug.h"
#include "ui/modes/debug/UISpawnEffectTest.h"
#include "ui/modes/legacy/UIBattleChallenge.h"
#include "ui/modes/legacy/UISelectMatchMode.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/rooms/UIGuildshipMatch_Confirm.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"
#include "ui/modes/tab/UIBattleFieldInfoPopup.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/guild/chat/GuildMessage.h"
#include "userdata/progress/SeasonProfileManager.h"
#include "userdata/social/Profile.h"
#include "userdata/social/Ranker.h"

namespace tarnhold::gallery {
namespace {

// Opens the adventure tab and taps the mode by the key of its title. The closing half second gives
// the mode's window time to come up, so callers can go on tapping straight away.
void enterMode(Robot& robot, std::string_view key) {
    robot.openTab(LobbyTab::adventure);
    robot.tapText(key);
    robot.wait(0.5);
}

void addTabs(Entries& entries) {
    entries.add("UIMainBattle3", [](Robot&) {});
    entries.add("UIMainBattle3.no_tickets", [](Robot& robot) {
        // The ticket count is set in the server's coin row, not in the client's data, and the
        // screen has to follow from there.
        robot.arrange(
            [](server::Dealing& dealing) { dealing.player.rows.row("/user/coin").set("coop_ticket_system", 0); });
    });
    entries.add("UIMainBattle3.buying_tickets", [](Robot& robot) {
        // Inactive nodes are skipped, so at(0) is the first ticket view that is active; the tab
        // must have one for the tap to work.
        robot.tap(UIMainBattle3::instance()->node()->below<MainBattleCoopTicket>(Inactive::skip).at(0)->btn_buy);
    });
    entries.add("UIExpeditonMode", [](Robot& robot) {
        // The same path as enterMode without the tap on a title, since the tab itself is the
        // screen to show.
        robot.openTab(LobbyTab::adventure);
        robot.wait(0.5);
    });
    entries.add("UIBattleFieldInfoPopup", [](Robot&) {
        // Borrows the first map from the training window's list, which therefore must not be
        // empty.
        UIBattleFieldInfoPopup::instance()->Show(UIBotTrainingMatch::instance()->GetSelectMapList().at(0));
    });
}

void addRooms(Entries& entries) {
    entries.add("UIBotTrainingMatch", [](Robot& robot) { enterMode(robot, "TRAINING_TITLE"); });
    entries.add("UIPrivateMatch", [](Robot& robot) { enterMode(robot, "FREEBATTLE_GAMESETUP_TITLE"); });
    entries.add("UIPrivateMatch.guild", [](Robot&) { UIPrivateMatch::instance()->ShowForGuildMatch(); });
    entries.add("UIPrivateMatch_Join", [](Robot& robot) { enterMode(robot, "ROOM_JOIN_TITLE"); });
    entries.add("UIPrivateMatch_Waiting", [](Robot& robot) {
        enterMode(robot, "FREEBATTLE_GAMESETUP_TITLE");
        // The room is created through the button, and the waiting window comes up some time later,
        // so the step waits for its type and not for a fixed time.
        robot.tap(UIPrivateMatch::instance()->btn_create_room);
        robot.waitFor<UIPrivateMatch_Waiting>();
    });
    // Builds a guild invitation by hand and opens the confirm window on it, so no second player
    // has to send one. Two entries use it: one stops here, the other goes on to the map.
    const auto invite = [](Robot& robot) {
        const auto call = makeShared<GuildMessageGuildshipMatch>();
        call->ack_user.user_name = "Aldith";
        call->ack_user.user_league = 4;
        call->ack_user.user_icon = 3;
        call->msg = "Who comes with me?";
        call->user_hero = 1001;
        // The id comes from the same list that the training window offers, so the invitation names
        // a map that exists.
        call->map_id = UIBotTrainingMatch::instance()->GetSelectMapList().at(0)->id;
        UIGuildshipMatch_Confirm::instance()->Show(call);
        robot.settle();
    };
    entries.add("UIGuildshipMatch_Confirm", invite);
    // invite is captured by value, because it is a local of addRooms and a reference to it would
    // dangle once addRooms returns.
    entries.add("UIMatchMapInfo", [invite](Robot& robot) {
        invite(robot);
        robot.tap(UIGuildshipMatch_Confirm::instance()->icon_info);
    });
}

void addArena(Entries& entries) {
    // Makes a step that enters the arena and taps the given keys in order. The returned lambda
    // owns a copy of the keys, since the parameter is gone once tapThrough returns.
    const auto tapThrough = [](std::vector<std::string> keys) {
        return [keys](Robot& robot) {
            enterMode(robot, "ARENA_TITLE");
            for (const std::string& key : keys) robot.tapText(key);
        };
    };
    // The lists below build on one another: no key stays at the ticket window, ARENA_ENTER leads
    // to the decks, and ARENA_TAKE_DECK to the arena itself. A changed step early in the path has
    // to be changed in each longer list too.
    entries.add("UIBuyArenaTicket", tapThrough({}));
    entries.add("UIBuyArenaTicket.locked", tapThrough({}), Account::beginner);
    entries.add("UISelectArenaDeck", tapThrough({"ARENA_ENTER"}));
    entries.add("UIArenaMain", tapThrough({"ARENA_ENTER", "ARENA_TAKE_DECK"}));
    // The reward is reached by giving up the run and confirming it, so no match has to be played.
    entries.add("UIArenaReward",
                tapThrough({"ARENA_ENTER", "ARENA_TAKE_DECK", "ARENA_GIVE_UP", "POPUP_COMMON_BUTTON_YES"}));
    entries.add("UIBattleArena", [](Robot&) { UIBattleArena::instance()->Show(1); });
}

void addChallenge(Entries& entries) {
    entries.add("UIChallengeModeInfo", [](Robot& robot) {
        enterMode(robot, "MODE_CHALLENGE_TITLE");
        std::vector<Shared<Ranker>> best;
        for (const char* name : {"Aldith", "Brannoc", "Cerys"}) {
            // The ranker is added before its rank is read from the size, so ranks start at 1. The
            // points then fall with the rank: 5200 - 433 = 4767, then 4334 and 3901.
            const auto& ranker = best.emplace_back(makeShared<Ranker>());
            ranker->rank = static_cast<int>(best.size());
            ranker->name = name;
            ranker->point = 5200 - ranker->rank * 433;
            ranker->cc = "US";
        }
        // Comes after enterMode, so the made-up rankers go into the window that is already open.
        UIChallengeModeInfo::instance()->RefreshRankItmes(best);
    });
    entries.add(
        "UIChallengeModeInfo.locked", [](Robot& robot) { enterMode(robot, "MODE_CHALLENGE_TITLE"); },
        Account::beginner);
    entries.add("UIChellengeModeRank", [](Robot& robot) {
        enterMode(robot, "MODE_CHALLENGE_TITLE");
        // The hero is read from the open window when the lambda is made, which is why enterMode
        // comes first. The server's records then carry the same hero as the season on screen.
        robot.arrange([hero = UIChallengeModeInfo::instance()->this_season_hero_id](server::Dealing& dealing) {
            // The subtraction happens inside the row, and its result is what gets stored: the
            // first player has 4767, the second 4334, so no two players share a time.
            int time = 5200;
            for (auto& [id, player] : dealing.server.players())
                player.rows.add(
                    "/user/challengemode/record/season", 1,
                    server::rowOf({{"slot_id", 1}, {"season_hero", hero}, {"season_best_match_time", time -= 433}}));
        });
        robot.tap(UIChallengeModeInfo::instance()->node()->find("ranking"));
        robot.wait(1.5);
    });
    // The two screens differ only in the node that is tapped. The button name is captured by
    // value; it points to a string literal, so it stays valid after the loop.
    for (const auto& [screen, button] : {std::pair("UIChellengeModeSeason_Info", "rewards"), {"UIStoryPage", "story"}})
        entries.add(screen, [button](Robot& robot) {
            enterMode(robot, "MODE_CHALLENGE_TITLE");
            robot.tap(UIChallengeModeInfo::instance()->node()->find(button));
            robot.wait(1.5);
        });
    entries.add("UIChallengeProfile", [](Robot&) {
        SnapShotData_Challenge record;
        record.challenge_hero.actor = 1003;
        record.challenge_rank = 12;
        record.challenge_time = 3124;
        record.challenge_cardlist = {101, 102, 202, 206};
        UIChallengeProfile::instance()->Show(makeShared<Profile>());
        // The profile is empty, and the one record is put into the first season view by hand once
        // the window is shown.
        UIChallengeProfile::instance()->season_records[0]->SetUp(record);
    });
}

void addCoopAndPractice(Entries& entries) {
    // Opens the coop deck editor and taps five cards. It starts from the title text and not from
    // enterMode, so the text must be in reach on the screen the robot begins with.
    const auto edit = [](Robot& robot) {
        robot.tapText("CO_OP_POPUP_TITLE");
        robot.tapText("COOP_EDIT_DECK");
        // The first child of the list is looked up afresh for each tap, so the loop holds no
        // pointer to a node that an earlier tap may have moved.
        for (int card = 0; card < 5; ++card) robot.tap(UICoopEditSlot::instance()->root_tier_list->child(0));
    };
    entries.add("UICoopInfo", [edit](Robot& robot) {
        edit(robot);
        // Going back leaves the editor for the coop window, now with the cards that edit has
        // tapped.
        robot.back();
        robot.wait(3);
    });
    entries.add("UICoopInfo.guild",
                [](Robot&) { UICoopInfo::instance()->ShowForGuildMatch(true, "Who comes with me?", ""); });
    entries.add("UICoopInfo.guest",
                [](Robot&) { UICoopInfo::instance()->ShowForGuildMatch(false, "Who comes with me?", "1"); });
    entries.add("UICoopEditSlot", edit);
    entries.add("UICoopEditSlot.lent", [edit](Robot& robot) {
        edit(robot);
        robot.tapText("COOP_LENT_CARDS");
    });
    entries.add<UICoopBossInfo>();
    entries.add("UIGuardianInfo", [](Robot&) { UIGuardianInfo::instance()->Show(RefActor::GetActor(102), 3); });
    entries.add("UINewPracticeMode", [](Robot& robot) { enterMode(robot, "PRACTICE_TITLE"); });
    entries.add("UINewPracticeMode.tips", [](Robot& robot) {
        enterMode(robot, "PRACTICE_TITLE");
        // Takes the first stage of the chapter and looks up its guide node by name, so the chapter
        // needs at least one stage.
        robot.tap(UINewPracticeMode::instance()->chapter_detail->root_stage()->child(0)->find("guide"));
    });
}

void addIntros(Entries& entries) {
    // Adds an entry under the common UIMatchStart prefix: run the given start, wait for the intro,
    // then let it play for half a second. Capturing entries by reference is fine here because add
    // is called only inside addIntros, while the inner lambda keeps its own copy of start.
    const auto add = [&](std::string name, std::function<void(Robot&)> start) {
        entries.add("UIMatchStart." + name, [start](Robot& robot) {
            start(robot);
            robot.waitFor<UIMatchStart>(300);
            robot.wait(0.5);
        });
    };
    add("training", [](Robot& robot) {
        enterMode(robot, "TRAINING_TITLE");
        robot.touch(UIBotTrainingMatch::instance()->btn_start->node());
    });
    // Practice and coop start their match by a direct call, where training goes through its window
    // and the start button.
    add("practice", [](Robot&) { UINewPracticeMode::instance()->StartBattle(1, 2); });
    add("coop", [](Robot&) { UICoopInfo::instance()->StartFirstMatch(); });
}

}  // namespace

void addModes(Entries& entries) {
    addTabs(entries);
    addRooms(entries);
    addArena(entries);
    addChallenge(entries);
    addCoopAndPractice(entries);
    addIntros(entries);
    entries.add<UIBattleChallenge>();
    entries.add<UISelectMatchMode>();
    entries.add("UISpawnEffectTest", [](Robot& robot) {
        UISpawnEffectTest::instance()->Show();
        UISpawnEffectTest::instance()->Spawn(1);
        robot.wait(0.5);
    });
    entries.add("UIAIRegisterTacticDebug", [](Robot& robot) {
        using namespace LogicAIConst::TacticType;
        // The match has to outlive what follows: the room, the opponent and its tactics are all
        // reached through it. As a local it lasts until the step ends, so the final wait still
        // runs with the match alive.
        robot::Match match(robot);
        const auto plans = UIAIRegisterTacticDebug::instance();
        plans->Show();
        // The window gets the room's current frame before the tactics are added, so they are
        // listed against the time of this match.
        plans->SetupTime(match.room().getFrame());
        for (const int type : {build_camp, upgrade_town_hall, build_mine_logic, unlock_unit_logic})
            plans->AddTactic(*match.opponent().getAIModule()->getTactic(type));
        robot.wait(1);
    });
}

}  // namespace tarnhold::gallery
