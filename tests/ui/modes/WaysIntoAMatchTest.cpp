/*
 * Plays the ways into a match from the lobby, by touch, against servers started beside the client,
 * and checks the screens before, during and after it. A test opens a mode, lets watchIntro wrap
 * the running client as a Match, and ends it by win, giveUp or fightOut, which lead through
 * leaveResult back to the lobby. State on the servers is changed inside servers().run or arrange,
 * before the screen or request that has to see it. Where two players meet, either a robot is sent
 * into the room of this client, or the client moves to another device and a robot takes the place
 * of the host it leaves behind.
 */
#include "core/constants/NetConst.h"
#include "engine/widgets/TouchKeyboard.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/client/files/AIDataLoader.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "robot/Match.h"
#include "robot/MatchPace.h"
#include "robot/OtherPlayer.h"
#include "server/LocalServers.h"
#include "server/battle/BattleServer.h"
#include "server/game/GameServer.h"
#include "support/Journey.h"
#include "support/SlowRoad.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UIMatchStart.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/framework/Kit.h"
#include "ui/guild/chat/ChatRows.h"
#include "ui/guild/chat/UIGuildPage_Chat.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/league/road/UISC_LeagueMilestone.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/arena/UIArenaMain.h"
#include "ui/modes/arena/UIArenaReward.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIChellengeModeRank.h"
#include "ui/modes/challenge/UIChellengeModeRank_Desc.h"
#include "ui/modes/challenge/UIGauge_Board.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"
#include "ui/modes/practice/UINewPracticeMode_Stage.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "ui/modes/rooms/UIGuildshipMatch_Confirm.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Join.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIExpeditonMode.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using robot::Match;

// Each one begins a match by touch, sees its intro and its result, and looks at the lobby afterwards.
struct WayIntoAMatch : support::Journey {
    void SetUp() override {
        // The battle server's settings are reached from inside servers().run, and this one is set
        // before the lobby is entered, so that the first match of a test already has it.
        servers().run([this] { servers().battle().settings().frames_until_ai = 5; });
        enterLobby();
    }

    // The door is the text key on the mode's button, such as ARENA_TITLE. The waits let the tab
    // and then the opened window come to rest before the next touch.
    void openAdventure(std::string_view door) {
        openTab(LobbyTab::adventure);
        wait(0.5);
        tapText(door);
        wait(0.5);
    }

    // A hero whom the player doesn't own.
    int lentHero() {
        // The hero is the first on the early access list. Erasing the card on the server alone
        // would leave the client with its old copy, so the client quits and enters again to load
        // the cards anew. Call this before opening a window, as the restart brings the player back
        // to the lobby.
        const int hero = RefActor::list_early_access_id.at(0);
        servers().run([&] { servers().game().playerNamed("Aldith")->rows.table("/user/card").erase(hero); });
        quit();
        enterLobby();
        return hero;
    }

    // Has to be called before the intro is gone, since the match client is taken from that window.
    // The words are usually a name that the intro shows. A wrong word or match type is reported
    // but doesn't end the test, so the match can still be finished and the lobby looked at.
    Match watchIntro(int match_type, std::string_view words) {
        waitFor("the intro", UIMatchStart::isShown, 600);
        wait(0.5);
        EXPECT_TRUE(sees(words)) << words;
        Match match(*this, UIMatchStart::instance()->GetMatchClient());
        EXPECT_EQ(match.client()->getCreateParam().get(MatchClientConst::Param::match_type), match_type);
        return match;
    }

    // Needs no Match, as it calls the status window's own handler for winning. A test that only
    // wants the victory can therefore drop what watchIntro returns.
    void win() {
        UIMatchStatus2::instance()->OnClickWin();
        leaveResult();
    }
    void giveUp(Match match) {
        match.surrender();
        leaveResult();
    }
    // The player fights on until a castle falls or the time is up.
    void fightOut(Match match) {
        // A short frame time lets a whole match pass within the wait below. Nothing here sets it
        // back, so it also holds for a later match in the same test.
        servers().run([this] { servers().battle().settings().frame_seconds = 0.003; });
        // There is a brain only where the computer is the opponent. Against another player the
        // pointer is null, the town hall keeps its hit points and either side may win.
        if (const auto bot = match.room().getOpponentAIBrain())
            bot->getTownHallActor()->setHP(IntFloat::fromInt(200));  // so that the player wins
        // The status is checked afterwards because playing on might also stop at its limit of 1200
        // with the match still running.
        match.playOn(1200);
        EXPECT_EQ(match.room().getMatchStatus(), LogicMatchConst::RoomStatus::end);
        leaveResult();
    }
    // The common way out of a match. The confirm button is tapped once the part of the window that
    // holds the buttons is active. The lobby counts as reached when the main window is shown and
    // the search window is gone. A leftover MatchClient would be found by the next findAny and
    // mistaken for a new room, so there must be none.
    void leaveResult() {
        const auto result = UINewMatchOver::instance();
        waitFor("the result", [&] { return result->part_btn->activeInScene(); }, 600);
        wait(0.5);
        tap(result->btn_confirm);
        waitFor("the lobby", [] { return UIMain::isShown() && !UISearchOpponent::isShown(); });
        settle();
        EXPECT_FALSE(engine::findAny<MatchClient>());
        EXPECT_TRUE(UIAccount::isShown() && UIMenu::isShown());
    }

    // Opening a chest takes a number of touches that depends on its contents, so the show is
    // touched once a second until it closes. The limit of 60 keeps a show that never closes from
    // holding up the test.
    void watchChest() {
        const auto show = waitFor<UINewOpenCardPack>();
        for (int taps = 0; show->isOpen() && taps < 60; ++taps) {
            touch(show->node());
            wait(1);
        }
        settle();
    }

    static int heroOf(LogicMatchBrain& brain) { return brain.getHeroCard()->getRefActor()->id; }
    // This refers to the live data, so an amount has to be copied before the action that changes
    // it, as the tests do with gold and rubies.
    static const UserGameData& purse() { return *userData().game_data(); }

    // Expects the coop window to be open. Five cards of tier 1 and three of tier 2 make the eight
    // of a deck. The tier is tapped again before each card, and the card is whichever stands first
    // in the list at that moment.
    void fillCoopDeck() {
        tapText("COOP_EDIT_DECK");
        const auto editor = UICoopEditSlot::instance();
        for (const int tier : {1, 1, 1, 1, 1, 2, 2, 2}) {
            tap(editor->tier_taps[tier]);
            tap(editor->root_tier_list->child(0));
        }
        back();
    }

    // The id is read on the servers' side and carried out through the captured local. Ysolde is
    // the resident whom the tests send as a guest, so hers is the name that the intro must show.
    int residentId() {
        int id = 0;
        servers().run([&] { id = servers().game().playerNamed("Ysolde")->user_id; });
        return id;
    }
    // The room stays open for its host, but not for long: its time passes slowly until the host is back.
    void goOnAsGuest(robot::OtherPlayer::Manner host_manner = robot::OtherPlayer::Manner::idle) {
        // The id must be read before the device changes, because afterwards the same HttpClient
        // speaks for the guest.
        const int host = HttpClient::instance()->client_id();
        // The pace belongs to this object and ends with the method, when the robot has already
        // been sent to the room as its host.
        const robot::MatchPace slow(*this, 2);
        takeAnotherDevice();
        enterLobby();
        robot::OtherPlayer::sendToRoom(*this, host, 1001, host_manner);
        wait(1);
    }
    void openGuildChat() {
        openTab(LobbyTab::social);
        waitFor<UIGuild>();
        wait(8);  // two polls
    }
    void callToBattle(std::string_view kind) {
        tap(UIGuild::instance()->pageChat->node()->find("battle"));
        tapText(kind);
        wait(1);
    }
};

TEST_F(WayIntoAMatch, TheBattleButtonLeadsToAVictoryAndItsRewards) {
    const auto page = UIMainBattle3::instance();
    // The full row matters: here a tap on the ranked button brings a question first, while the
    // beginner with an empty row gets straight into the match.
    ASSERT_TRUE(page->reward_cardpack->is_full());
    const int own_hero = RefActor::list_early_access_id.at(0);  // lent to others
    userData().ChangeHero(own_hero);
    tap(page->battle_buttons->btn_ranked);
    // Refusing must leave the lobby as it was, so the second tap has to bring the same question
    // again.
    refuse();
    tap(page->battle_buttons->btn_ranked);
    confirm();
    EXPECT_EQ(heroOf(watchIntro(GameConst::MatchType::ranked, "Aldith").brain()), own_hero);
    win();
    closeGreetings();
    // The page locks itself while rewards fly in. A lock that stayed on would leave the button
    // visible but dead, hence the check of both the flags and the touch point.
    EXPECT_FALSE(page->is_lock_for_effect || page->lock_ui_event());
    EXPECT_TRUE(robot::reachablePoint(page->RnakedMatchRectTransform()));
}

TEST_F(WayIntoAMatch, ALentHeroStaysChosenUntilABattleForTheLeague) {
    const int lent_hero = lentHero();
    userData().ChangeHero(lent_hero);
    // Gives the choice time to be saved, since after the restart it has to come from the server
    // and not from the memory of this client.
    wait(2);
    quit();
    enterLobby();
    EXPECT_EQ(modes::currentHero(), lent_hero);
    // Now the hero is neither owned nor lent. The choice made earlier still names it, so the match
    // has to begin with a different one.
    std::erase(RefActor::list_early_access_id, lent_hero);  // another one is lent by now
    tap(UIMainBattle3::instance()->battle_buttons->btn_ranked);
    confirm();
    const Match match = watchIntro(GameConst::MatchType::ranked, "Aldith");
    EXPECT_NE(heroOf(match.brain()), lent_hero);
    giveUp(match);
}

TEST_F(WayIntoAMatch, ABattleThatIsFoughtOutFillsAChestSlotAndTheGauges) {
    // SetUp has already logged in the usual player, so the beginner needs a device of their own.
    takeAnotherDevice();
    enterLobby(support::Account::beginner);
    const auto page = UIMainBattle3::instance();
    ASSERT_TRUE(page->reward_cardpack->is_empty());
    // Both texts are read together at each call, so one comparison covers the league's points and
    // the battle pass.
    const auto gauges = [&] {
        return std::pair(page->shortcut_leauge->txt_cp_value->text, page->shortcut_battlepass->txt_guage_value->text);
    };
    const auto before = gauges();
    tap(page->battle_buttons->btn_ranked);
    fightOut(watchIntro(GameConst::MatchType::ranked, purse().name));
    // The gauges climb while the page is locked, and reading them sooner would catch a value on
    // its way.
    waitFor("the rewards", [&] { return !page->is_lock_for_effect; });
    closeGreetings();
    EXPECT_FALSE(page->reward_cardpack->is_empty());
    const auto after = gauges();
    EXPECT_NE(after, before);
    page->RefreshShortCut();
    EXPECT_EQ(after, gauges()) << "they rose to what the server says";
}

TEST_F(WayIntoAMatch, TrainingTakesTheChosenMapHeroesAndDifficulty) {
    openAdventure("TRAINING_TITLE");
    const auto training = UIBotTrainingMatch::instance();
    // The two picks come from different places in their lists, the third and the second, so that
    // swapped sides or an ignored choice would show in the match.
    const auto own = training->player->hero_items().at(2), foe = training->opponent->hero_items().at(1);
    tap(training->btn_select_map[1]);
    tap(own);
    tap(foe);
    tap(training->node()->find("easier"));
    // The easier level has index 2: its check mark must be on and that of index 0 off, and the
    // same 2 must arrive as bot_difficulty in the match's parameters.
    EXPECT_TRUE(training->icon_check[2]->node()->active() && !training->icon_check[0]->node()->active());
    tap(training->btn_start);

    Match match = watchIntro(GameConst::MatchType::training, StringManager::GetName(9999));
    EXPECT_EQ(match.client()->getCreateInfo().getRefMatchMap()->id, training->GetSelectMapList().at(1)->id);
    EXPECT_EQ(heroOf(match.brain()), own->card_id());
    EXPECT_EQ(heroOf(match.opponent()), foe->card_id());
    EXPECT_EQ(match.client()->getCreateParam().get(MatchClientConst::Param::bot_difficulty), 2);
    // The loader for the computer's data lives as long as the match. It must be there now and gone
    // after the result, or each training would leave one behind.
    EXPECT_TRUE(AIDataLoader::instance());
    match.play(match.unlockUnit(), {12, 10});
    win();
    EXPECT_FALSE(AIDataLoader::instance());
    EXPECT_TRUE(training->btn_start->interactable && robot::reachablePoint(training->btn_start->node()));
}

TEST_F(WayIntoAMatch, TheLastStageOfAChapterBringsItsReward) {
    // Stages 2 to 5 of the first chapter are entered as cleared, under the slots 201, 301, 401 and
    // 501. Stage 1 is left for the player, whose victory then completes the chapter.
    arrange([](server::Dealing& dealing) {
        for (int stage = 2; stage <= 5; ++stage)
            dealing.player.rows.add(
                "/user/singlemode/reward/stage", stage * 100 + 1,
                server::rowOf({{"slot_id", stage * 100 + 1}, {"chapter_id", 1}, {"stage_id", stage}, {"clear", 1}}));
    });
    openAdventure("PRACTICE_TITLE");
    const auto chapter = UINewPracticeMode::instance()->chapter_detail;
    tap(chapter->root_stage()->child(0)->find("start"));
    watchIntro(GameConst::MatchType::single_mode, "1 - 1");
    win();
    EXPECT_TRUE(UIExpeditonMode::instance()->txt_practice_clear_count->text.starts_with("<size=18>6<"));

    tapText("PRACTICE_TITLE");
    waitFor("the gauge",
            [&] { return chapter->reward_state() == UINewPracticeMode_ChapterStages::RewardState::Rewardable; });
    const auto rubies = purse().Cash();
    // The refusal meets the next request, which is the first tap on the reward. The rubies must
    // stay as they were and the button must remain usable, since the second tap is the one that
    // brings the 50.
    refuseNext(NetConst::ErrorCode::NOT_YET);
    tap(chapter->btn_reward);
    EXPECT_EQ(purse().Cash(), rubies);
    tap(chapter->btn_reward);
    // The number in the account bar is counted up, so its text is compared after the count has had
    // time to end.
    wait(3);
    EXPECT_EQ(purse().Cash(), rubies + 50);
    EXPECT_TRUE(sees(numberText(rubies + 50, "N0")));
    EXPECT_TRUE(chapter->taken_mark->active());
}

TEST_F(WayIntoAMatch, CoopIsPlayedWithTheSavedDeckBesideTheComputer) {
    tapText("CO_OP_POPUP_TITLE");
    fillCoopDeck();
    tapText("COOP_FIND_PARTNER");
    Match match = watchIntro(GameConst::MatchType::co_op_pve, "Aldith");
    int saved_cards_in_hand = 0;
    // The slots are numbered from 1 and the loop ends at the first one without a card. A card that
    // isn't in the hand has a negative index and adds 0, one that is adds 1, so of the eight saved
    // cards four must be held at the beginning.
    for (int slot = 1; const auto saved = userData().getCoopDeckSlot(1, slot); ++slot)
        saved_cards_in_hand += Match::hand().getSlotIndex(saved->card_ref_id) >= 0;
    EXPECT_EQ(saved_cards_in_hand, 4);
    giveUp(match);
    closeGreetings();
    tapText("CO_OP_POPUP_TITLE");
    EXPECT_TRUE(UICoopInfo::isShown());
}

TEST_F(WayIntoAMatch, AnArenaRunCountsItsBattlesAndEndsInItsChest) {
    openAdventure("ARENA_TITLE");
    tapText("ARENA_ENTER");
    tapText("ARENA_TAKE_DECK");
    const auto run = UIArenaMain::instance();
    tap(run->node()->find("start"));
    watchIntro(GameConst::MatchType::arena, "Aldith");
    win();
    EXPECT_EQ(run->txt_progress->text, "1/10");

    // With a single credit left, the next defeat ends the run. The reward then has to show the one
    // victory from before.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/arena").set("credit", 1); });
    tap(run->node()->find("start"));
    giveUp(watchIntro(GameConst::MatchType::arena, "Aldith"));
    EXPECT_EQ(waitFor<UIArenaReward>()->txt_win_count->text, "1");
    tapText("ARENA_OPEN_CHEST");
    watchChest();
    EXPECT_EQ(UINewOpenCardPack::instance()->prepare_data.typed_amount[GameConst::RewardType::gold],
              userData().game_data()->gold);  // all of it was counted out of the chest
    EXPECT_FALSE(UIArenaReward::isShown());
    EXPECT_TRUE(UIExpeditonMode::isShown());
}

TEST_F(WayIntoAMatch, AChallengeAddsItsTimeToTheRewardsAndTheRanking) {
    openAdventure("MODE_CHALLENGE_TITLE");
    const auto challenge = UIChallengeModeInfo::instance();
    const std::string entries = challenge->txt_free_count->text;
    tap(challenge->btn_start);
    const auto choice = waitFor<UISelectCardDeck>();
    // Counting begins at 1 because one card fewer is chosen than the deck has places: eight places
    // would mean seven choices.
    for (int card = 1; card < std::ssize(choice->selected_cards); ++card) {
        // Each choice is followed by a new set of offers, and the window takes a tap again only
        // when it is idle.
        waitFor("three offers", [&] { return choice->select_state() == UISelectCardDeck::State::idle; });
        wait(0.4);
        tap(choice->btns_select[0]);
    }
    giveUp(watchIntro(GameConst::MatchType::challenge, StringManager::GetName(modes::challenge_boss)));
    ASSERT_TRUE(robot::reachablePoint(challenge->btn_start->node()));
    EXPECT_NE(challenge->txt_free_count->text, entries);
    EXPECT_NE(challenge->txt_acc_time->text, "-");
    EXPECT_GE(challenge->my_rank, 1);

    arrange([](server::Dealing& dealing) {  // the best of all
        dealing.player.rows.row("/user/challengemode/record/season", 1).set("season_best_match_time", 9000);
    });
    tap(challenge->node()->find("ranking"));
    EXPECT_GT(UIChellengeModeRank::instance()->list->totalCount, 10) << "residents take part";
    // Ranks begin at 1 and the lines at 0, so rank 1 is the line at index 0. The rank is read
    // after the ranking has opened, when the changed record counts.
    const auto line = all<UIChallengeModeRank_Owner>(UIChellengeModeRank::instance()).at(challenge->my_rank - 1);
    tap(line->slot_item->btn_desc);
    EXPECT_TRUE(line->desc_item->active() && line->desc_item->unit_icons[0]->active());
    EXPECT_TRUE(robot::reachablePoint(line->slot_item->btn_desc->node())) << "the line stays in view";
    tap(line->desc_item->btn_play);
    // A replay ends in the same result window as a match, so the same way out serves it.
    leaveResult();
    EXPECT_TRUE(UIChellengeModeRank::isShown()) << "a replay leads back to where it was opened";
    const Ref<ScrollView> list = UIChellengeModeRank::instance()->list;
    turnWheel(list->node(), 60);
    EXPECT_GE(list->verticalPosition(), 1) << "nothing more comes, and its end stays in view";
    // One step leaves the ranking and the other the challenge, so that opening it again loads the
    // record changed below.
    back();
    back();

    arrange([](server::Dealing& dealing) {
        dealing.player.rows.row("/user/challengemode/record/season", 1).set("season_play_time_acc", 3000);
    });
    tapText("MODE_CHALLENGE_TITLE");
    // The accumulated time of 3000 reaches the first two prizes: the first pays 100 gold at once,
    // the second is a chest that has to be watched. The third is still out of reach and mustn't be
    // tappable.
    const auto prizes = all<UIGauge_RewardItem>(challenge->reward_board);
    const auto gold = purse().gold;
    tap(prizes.at(0)->btn_get_reward);
    EXPECT_EQ(purse().gold, gold + 100);
    tap(prizes.at(1)->btn_get_reward);
    watchChest();
    EXPECT_TRUE(prizes[0]->received_mark->active() && prizes[1]->received_mark->active());
    EXPECT_FALSE(prizes.at(2)->btn_get_reward->interactable);
}

TEST_F(WayIntoAMatch, AHostPlaysTheGuestWithALentHeroAndFindsTheRoomScreenIdle) {
    const int lent_hero = lentHero();
    openAdventure("FREEBATTLE_GAMESETUP_TITLE");
    const auto room = UIPrivateMatch::instance();
    room->HeroSelector->select(lent_hero);
    touch(room->btn_create_room->node());
    waitFor("the room", UIPrivateMatch_Waiting::isShown);
    wait(0.2);
    // The cancel button of the new window has just come up when the second touch lands on it. That
    // touch mustn't close the room.
    touch(UIPrivateMatch_Waiting::instance()->btn_cancel->node());  // a double tap
    // A cancelled room would need a moment to disappear, so the check waits until everything is at
    // rest.
    settle();
    ASSERT_TRUE(UIPrivateMatch_Waiting::isShown());
    robot::OtherPlayer::sendToRoom(*this, residentId(), 1001);
    const Match match = watchIntro(GameConst::MatchType::private_normal, "Ysolde");
    EXPECT_EQ(heroOf(match.brain()), lent_hero);
    giveUp(match);
    EXPECT_FALSE(UIPrivateMatch_Waiting::isShown());
    EXPECT_TRUE(robot::reachablePoint(room->btn_create_room->node()));
    // The button's label must be its first one again, as it would be for a player who never had a
    // room.
    EXPECT_EQ(room->btn_create_room->label_text->text, uiText("FREEBATTLE_GAMESETUP_TITLE"));
}

// As behind a minimized window, where nothing moves.
TEST_F(WayIntoAMatch, AHostWhoIsAwayWhenTheGuestComesFindsTheMatchUnderWay) {
    openAdventure("FREEBATTLE_GAMESETUP_TITLE");
    tap(UIPrivateMatch::instance()->btn_create_room);
    waitFor<UIPrivateMatch_Waiting>();
    const Ref<Node> host = engine::findAny<MatchClient>()->node();
    // An inactive node gets no updates, so the host's client neither sees the guest nor answers
    // while the server goes on.
    host->setActive(false);
    robot::OtherPlayer::sendToRoom(*this, residentId(), 1001);
    {
        // The quick pace is confined to this block. It brings the match to its beginning during
        // the host's absence and is over before the host wakes.
        const robot::MatchPace quick(*this, 0.001);
        bool runs = false;
        // Looks at the last room in the server's map, the one opened above. The flag is written
        // inside servers().run and read after it, by way of the comma in the condition.
        const auto look = [&] { runs = servers().battle().rooms().rbegin()->second.running(); };
        waitFor("its begin", [&] { return servers().run(look), runs; }, 600);
    }
    host->setActive(true);
    giveUp(watchIntro(GameConst::MatchType::private_normal, "Ysolde"));
}

TEST_F(WayIntoAMatch, AHostWhoseGuestIsAsleepReadsWhatTheyWaitFor) {
    // The road stands between client and battle server, so that the test can cut the link. Its
    // port has to be announced before the room is created, or the client would connect past it.
    support::SlowRoad road(servers().battle().port(), 0);
    servers().run([&] { servers().battle().settings().public_port = road.port(); });
    openAdventure("FREEBATTLE_GAMESETUP_TITLE");
    tap(UIPrivateMatch::instance()->btn_create_room);
    waitFor<UIPrivateMatch_Waiting>();
    // This guest enters the room but doesn't report ready, which is what the host's notice is
    // about.
    robot::OtherPlayer::sendToRoom(*this, residentId(), 1001, robot::OtherPlayer::Manner::asleep);
    const auto isTold = [this] { return sees("BATTLE_NET_ERROR_WAIT_READY_ACK"); };
    {
        const robot::MatchPace slow(*this, 0.05);
        waitFor("the notice", isTold);
        // With the link gone the notice has to go too. Once the client has connected again it must
        // come back, as the guest is still asleep.
        road.cut(0);
        waitFor("the loss of the link", [&] { return !isTold(); });
        waitFor("the notice again", isTold);
    }
    // The client is wrapped directly, without watchIntro, because here the notice and its end are
    // what counts.
    const Match match(*this, engine::findAny<MatchClient>());
    EXPECT_FALSE(isTold());
    giveUp(match);
}

TEST_F(WayIntoAMatch, AGuestJoinsTheSecondRoomByItsCodeAndBothFightItOut) {
    openAdventure("FREEBATTLE_GAMESETUP_TITLE");
    const auto room = UIPrivateMatch::instance();
    tap(room->btn_create_room);
    tap(waitFor<UIPrivateMatch_Waiting>()->btn_cancel);
    // The first room's client has to be gone before the second room is made, or the code might be
    // read while two of them exist.
    waitFor("the room's end", [] { return !engine::findAny<MatchClient>(); });
    tap(room->btn_create_room);
    // Copied as a string, because the window it comes from belongs to the host's session, which
    // ends when the device changes.
    const std::string code = waitFor<UIPrivateMatch_Waiting>()->txt_code->text;
    goOnAsGuest(robot::OtherPlayer::Manner::plays);
    openAdventure("ROOM_JOIN_TITLE");
    type(code);
    tap(UIPrivateMatch_Join::instance()->btn_enter);
    // Two players meet here and no computer, so fightOut weakens nobody and the match may run
    // until its time is up.
    fightOut(watchIntro(GameConst::MatchType::private_normal, "Aldith"));
    EXPECT_TRUE(robot::reachablePoint(UIExpeditonMode::instance()->trPrivateMatchButton->find("join")));
}

TEST_F(WayIntoAMatch, AGuildMateFollowsTheCallInTheChatToAFriendlyMatch) {
    openGuildChat();
    callToBattle("GUILD_TOGETHER_PVP_BTN");
    tap(UIPrivateMatch::instance()->root_guild_info->find("edit"));
    type("Who dares?");
    tapText("GUILD_TOGETHER_SEND_BTN");
    waitFor<UIPrivateMatch_Waiting>();
    EXPECT_FALSE(engine::TouchKeyboard::isOpen());

    goOnAsGuest();
    openGuildChat();
    EXPECT_TRUE(sees("Who dares?"));
    // The chat may hold older calls, and the last item is the one just sent.
    tap(all<UISocial_ChatItem_GuildshipMatch>(UIGuild::instance()->pageChat).back()->btn_confirm);
    tap(waitFor<UIGuildshipMatch_Confirm>()->btn_confirm);
    giveUp(watchIntro(GameConst::MatchType::guildship_casual, "The Long Table"));
    EXPECT_FALSE(UIGuildshipMatch_Confirm::isShown());
    EXPECT_TRUE(UIGuild::instance()->pageChat->node()->activeInScene());
}

TEST_F(WayIntoAMatch, AGuildMateFollowsTheCallInTheChatToCoop) {
    openGuildChat();
    callToBattle("GUILD_MATCH_COOP_APPLY");
    UICoopInfo::instance()->txt_request_message->text = "To the last wave!";
    fillCoopDeck();
    tap(UICoopInfo::instance()->btn_message);
    touch(UICoopInfo::instance()->btn_request->node());
    waitFor("the room", [] { return UICoopInfo::instance()->root_waiting->active(); });
    // The request button also cancels a room that is waiting, as a later test shows. The second
    // touch of a double tap must therefore be ignored.
    touch(UICoopInfo::instance()->btn_request->node());  // a double tap
    settle();
    ASSERT_TRUE(UICoopInfo::instance()->root_waiting->active());
    EXPECT_FALSE(UICoopInfo::instance()->btn_message->node()->active() || engine::TouchKeyboard::isOpen());

    goOnAsGuest();
    openGuildChat();
    tap(all<UISocial_ChatItem_GuildshipMatch>(UIGuild::instance()->pageChat).back()->btn_confirm);
    EXPECT_EQ(UICoopInfo::instance()->txt_join_message->text, "To the last wave!");
    fillCoopDeck();
    tap(UICoopInfo::instance()->btn_join);
    giveUp(watchIntro(GameConst::MatchType::guild_coop_pve, "The Long Table"));
}

TEST_F(WayIntoAMatch, AGuestWhoseHostDoesntComeToCoopIsBackInTheChat) {
    openGuildChat();
    callToBattle("GUILD_MATCH_COOP_APPLY");
    fillCoopDeck();
    tap(UICoopInfo::instance()->btn_request);
    {
        // The pace keeps the host's room open while the guest logs in, finds the call and fills a
        // deck. No robot is sent in the host's place, so after the guest joins nobody else comes.
        const robot::MatchPace slow(*this, 0.5);
        takeAnotherDevice();
        enterLobby();
        openGuildChat();
        tap(all<UISocial_ChatItem_GuildshipMatch>(UIGuild::instance()->pageChat).back()->btn_confirm);
        fillCoopDeck();
        touch(UICoopInfo::instance()->btn_join->node());
        wait(1);
    }
    waitFor("the end of the match", [this] { return sees("ERROR_MATCH_NOBODY_CAME"); }, 60);
    confirm();
    EXPECT_FALSE(UICoopInfo::isShown());
    EXPECT_TRUE(UIGuild::instance()->pageChat->node()->activeInScene());
}

TEST_F(WayIntoAMatch, AGuildsCoopRoomCanBeCancelledPlayedAndOpenedAgain) {
    const auto coop = UICoopInfo::instance();
    // Opens the window as the guild's chat would, but without the way through the chat, since this
    // test opens it again and again.
    const auto open = [&] {
        coop->ShowForGuildMatch(true, "Who comes?", "");
        settle();
    };
    open();
    fillCoopDeck();
    tap(coop->btn_request);
    EXPECT_TRUE(coop->root_waiting->active());
    // The same button opens and cancels: the first tap shows the waiting part, the second hides
    // it.
    tap(coop->btn_request);
    EXPECT_FALSE(coop->root_waiting->active());

    tap(coop->btn_request);
    robot::OtherPlayer::sendToRoom(*this, residentId(), 1001);
    giveUp(watchIntro(GameConst::MatchType::guild_coop_pve, "Ysolde"));
    closeGreetings();
    open();
    tap(coop->btn_request);
    EXPECT_TRUE(coop->root_waiting->active());

    const auto waitForItsEnd = [&] { waitFor("the room's end", [] { return !engine::findAny<MatchClient>(); }); };
    openTab(LobbyTab::castle);
    waitForItsEnd();

    open();
    // The answer to the request is held back while the player leaves. The client exists already,
    // so the late answer must end the room and not leave it waiting without a window.
    network().hold(network().game_server);  // the guild's chat may ask for news at any time
    tap(coop->btn_request);
    back();
    ASSERT_TRUE(engine::findAny<MatchClient>());
    network().release();
    waitForItsEnd();

    open();
    // Now the answer to the first request arrives when a second room is already waiting. Whatever
    // ends the first room mustn't touch the second.
    network().next(robot::WatchedNetwork::Mishap::answer_late);
    tap(coop->btn_request);
    back();
    open();
    tap(coop->btn_request);
    EXPECT_TRUE(coop->root_waiting->active());
    network().release();
    wait(3);
    bool is_open = false;
    servers().run([&] {
        // Rooms whose match has begun don't count. One that hasn't begun is enough to show that
        // the second is still open on the server.
        for (const auto& [id, match] : servers().battle().rooms()) is_open = is_open || !match.begun();
    });
    EXPECT_TRUE(is_open) << "the first answer leaves the second room alone";
}

}  // namespace
}  // namespace tarnhold
