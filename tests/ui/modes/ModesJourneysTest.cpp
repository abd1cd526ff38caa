/*
 * Walks through the modes of the adventure tab: co-op decks, arena runs, training, private rooms,
 * the challenge and practice. Most cases enter a mode from the lobby, act on its screen, and
 * compare the screen with the user data that the server's answers have filled. Refusals, late
 * answers and the change of day are placed just before the step they should disturb. Screens and
 * rows found early are often kept in variables on purpose, since the same object has to show the
 * new state later. The last case needs no lobby and checks how times are written.
 */
#include "core/constants/NetConst.h"
#include "engine/widgets/InputField.h"
#include "match/client/MatchClient.h"
#include "net/config/ServerConfig.h"
#include "refdata/modes/RefChallengeMode.h"
#include "robot/WatchRewards.h"
#include "server/game/GameServer.h"
#include "support/Journey.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/modes/arena/UIArenaMain.h"
#include "ui/modes/arena/UIArenaReward.h"
#include "ui/modes/arena/UIBuyArenaTicket.h"
#include "ui/modes/arena/UISelectArenaDeck.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/challenge/UIGauge_Board.h"
#include "ui/modes/coop/UICoopCardItem.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/coop/UICoopInfo.h"
#include "ui/modes/legacy/UIMatchOver_Tooltip_Item.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/practice/UINewPracticeMode_ChapterStages.h"
#include "ui/modes/practice/UINewPracticeMode_Stage.h"
#include "ui/modes/rooms/UIBotTrainingMatch.h"
#include "ui/modes/rooms/UIBotTrainingMatch_Member.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Join.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/modes/views/Item_Card.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ArenaManager.h"
#include "userdata/modes/SingleModeDataManager_Client.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

struct ModesJourney : support::Journey {
    // Takes the text key on the mode's button. The advanced account is the default because a
    // beginner finds some modes locked.
    void enterMode(std::string_view key, support::Account account = support::Account::advanced) {
        enterLobby(account);
        openTab(LobbyTab::adventure);
        wait(0.5);
        tapText(key);
    }
    void openCoopEditor() {
        enterLobby();
        tapText("CO_OP_POPUP_TITLE");
        tapText("COOP_EDIT_DECK");
    }
    // Needs the editor to be open with its own cards listed; the tap puts the card into the deck
    // without saving it.
    void takeFirstListedCard() { tap(UICoopEditSlot::instance()->root_tier_list->child(0)); }
    // Reads deck 1 from the user data, not from the editor, so it tells what is saved. An empty
    // place gives 0, whether the row is missing or holds no card.
    static int savedCoopCard(int slot) {
        const auto row = userData().getCoopDeckSlot(1, slot);
        return row ? row->card_ref_id : 0;
    }
};

TEST_F(ModesJourney, CoopIsLockedForABeginner) {
    enterLobby(support::Account::beginner);
    tapText("100 league points");  // the lock that covers the button
    EXPECT_TRUE(sees("Opens at 100 league points."));
    EXPECT_FALSE(UICoopInfo::isShown());
}

TEST_F(ModesJourney, CoopTicketsAreBoughtAsOftenAsTheDayAllows) {
    enterLobby();
    const auto tickets = all<MainBattleCoopTicket>(UIMainBattle3::instance()).at(0);
    const int had = tickets->remain_coop_ticket_count(), purchases = tickets->remain_buyable_count();
    // Without a purchase left the loop would not run and the case would prove nothing.
    ASSERT_GT(purchases, 0);
    for (int bought = 1; bought <= purchases; ++bought) {
        tap(tickets->btn_buy);
        confirm();
        // Each purchase brings three tickets: whoever had 2 has 5 after the first and 8 after the
        // second.
        EXPECT_EQ(tickets->remain_count(), had + 3 * bought);
    }
    EXPECT_FALSE(tickets->btn_buy->active());
    // The button to buy lies within the co-op entry, and tapping it must not open the mode as
    // well.
    EXPECT_FALSE(UICoopInfo::isShown());
}

TEST_F(ModesJourney, ARefusedCoopDeckStaysUnsavedAndCanBeSavedAgain) {
    openCoopEditor();
    const auto editor = UICoopEditSlot::instance();
    takeFirstListedCard();
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    tap(editor->btn_save_deck);
    // A refusal leaves the saved deck empty, and the effect on the save button goes on to show
    // that there is something to save.
    EXPECT_EQ(savedCoopCard(1), 0);
    EXPECT_TRUE(editor->apply_effect->active());

    tap(editor->btn_save_deck);
    EXPECT_NE(savedCoopCard(1), 0);
    EXPECT_FALSE(editor->apply_effect->active());
    EXPECT_TRUE(sees("COMMON_TOAST_SAVE"));
}

TEST_F(ModesJourney, LeavingTheEditorSavesADeckThatIsTooShortToFight) {
    openCoopEditor();
    takeFirstListedCard();
    back();
    EXPECT_NE(savedCoopCard(1), 0);
    // A deck with one card may be saved but not played, so the search for a partner is refused and
    // the screen stays.
    tapText("COOP_FIND_PARTNER");
    EXPECT_TRUE(sees("CO_OP_ERROR_NO_DECK"));
    EXPECT_TRUE(UICoopInfo::isShown());
}

TEST_F(ModesJourney, TheCardOfTheDayLeavesTheDecksThatAreShown) {
    openCoopEditor();
    const auto editor = UICoopEditSlot::instance();
    tapText("COOP_LENT_CARDS");
    const auto lent = all<UICoopCardItem_Special>(editor).at(0);
    const int card = lent->ref_id();
    tap(lent);
    // Going back saves the deck with the lent card in it, which the next line relies on.
    back();
    ASSERT_EQ(savedCoopCard(1), card);
    pass(TimeSpan::fromSeconds(86400));
    // Taken before the check and kept, so the place in the open screen has to empty itself when
    // the lent card expires.
    const auto shown = UICoopInfo::instance()->card_rows[0]->child(0)->get<Item_Card>();
    waitFor("an empty place in the deck", [&] { return !shown->ref_actor(); });

    // Makes the old card the card of the day again, so the second half can repeat the steps with
    // the editor open instead of the overview.
    arrange(
        [&](server::Dealing& dealing) { dealing.player.rows.row("/user/coop/pve").set("daily_free_play_card", card); });
    tapText("COOP_EDIT_DECK");
    tapText("COOP_LENT_CARDS");
    tap(lent);
    // Saved with the button this time, as going back would close the editor that has to be watched
    // over the next change of day.
    tap(editor->btn_save_deck);
    ASSERT_EQ(savedCoopCard(1), card);
    pass(TimeSpan::fromSeconds(86400));
    const auto edited = editor->root_current_deck->child(0)->get<UICoopCardItem>();
    waitFor("an empty place in the editor", [&] { return !edited->ref_actor(); });
    EXPECT_NE(lent->ref_id(), card);
}

TEST_F(ModesJourney, AnUnsavedDeckLosesOnlyTheLentCardAndIsSavedByATapOnTheMenu) {
    openCoopEditor();
    takeFirstListedCard();
    // The player's own card takes the first place and the lent one the second, which the last
    // check depends on.
    const int own = UICoopEditSlot::instance()->root_current_deck->child(0)->get<UICoopCardItem>()->ref_id();
    tapText("COOP_LENT_CARDS");
    const auto lent = all<UICoopCardItem_Special>(UICoopEditSlot::instance()).at(0);
    const int card = lent->ref_id();
    tap(lent);
    pass(TimeSpan::fromSeconds(86400));
    waitFor("another card of the day", [&] { return lent->ref_id() != card; });
    openTab(LobbyTab::castle);
    // Leaving by the menu saves what the new day has left of the deck: the own card stays in place
    // 1 and place 2 is empty.
    EXPECT_EQ((std::pair{savedCoopCard(1), savedCoopCard(2)}), std::pair(own, 0));
}

TEST_F(ModesJourney, AnArenaRunIsPaidForResumedAndGivenUp) {
    enterMode("ARENA_TITLE");
    const auto gold = userData().game_data()->gold;
    // The second price is the one in gold, as the fee of 500 below shows.
    tap(UIBuyArenaTicket::instance()->root_price->child(1));
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION, "ALARM_MAIN_NOT_YET");
    tapText("ARENA_ENTER");
    EXPECT_TRUE(sees("ALARM_MAIN_NOT_YET"));
    // The gold is compared after the refusal and again after the success, so a fee taken for the
    // failed attempt would show here.
    EXPECT_EQ(userData().game_data()->gold, gold);

    tapText("ARENA_ENTER");
    EXPECT_EQ(userData().game_data()->gold, gold - 500);
    tapText("ARENA_TAKE_DECK");
    // Leaves the running arena and enters again. The run must open directly with its seven cards,
    // without a second payment.
    back();
    wait(0.5);
    tapText("ARENA_TITLE");
    ASSERT_TRUE(UIArenaMain::isShown());
    EXPECT_EQ(UIArenaMain::instance()->root_cards->childCount(), 7);

    tapText("ARENA_GIVE_UP");
    tapText("POPUP_COMMON_BUTTON_YES");
    EXPECT_TRUE(UIArenaReward::isShown());
    EXPECT_EQ(userData().arena_manager()->user_arena->status, GameConst::ArenaMatch::Status::beforeAdmission);
    wait(3);

    // Changing tabs leaves the reward unopened; the chest has to be offered again on return, and a
    // new entry may be bought only after it.
    openTab(LobbyTab::shop);
    openTab(LobbyTab::adventure);
    tapText("ARENA_TITLE");
    tapText("ARENA_OPEN_CHEST");  // it has waited
    robot::watchRewards(*this);
    tapText("ARENA_TITLE");
    EXPECT_TRUE(UIBuyArenaTicket::isShown());
}

TEST_F(ModesJourney, TheArenasFreeEntryIsBackOnTheNextDay) {
    enterMode("ARENA_TITLE");
    // Uses up the free entry on the server's side, so that the first attempt is refused and the
    // next day has something to give back.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/arena").set("daily_free_count", 0); });
    tapText("ARENA_FREE_ENTRY");
    tapText("ARENA_ENTER");
    EXPECT_TRUE(sees("ARENA_FREE_TOMORROW"));
    pass(TimeSpan::fromSeconds(86400));
    waitFor("the new day", [] { return userData().arena_manager()->user_arena->daily_free_count > 0; });
    const auto gold = userData().game_data()->gold;
    // The gold noted just before must not change, or the entry would have been paid for instead of
    // being free.
    tapText("ARENA_ENTER");  // it is the first choice again
    EXPECT_TRUE(UISelectArenaDeck::isShown());
    EXPECT_EQ(userData().game_data()->gold, gold);
}

TEST_F(ModesJourney, AnArenaFeeInGoldAsksForGold) {
    enterMode("ARENA_TITLE");
    // One short of the fee of 500, the closest sum that must still be refused.
    arrange([](server::Dealing& dealing) { dealing.player.game().set("gold", 499); });
    tap(UIBuyArenaTicket::instance()->root_price->child(1));
    tapText("ARENA_ENTER");
    EXPECT_TRUE(sees("SHOP_CASHSHOP_NOT_ENOUGH_GOLD_WITH_BUY"));
}

TEST_F(ModesJourney, TheArenaTellsABeginnerFromWhichLeagueOnItIsOpen) {
    enterMode("ARENA_TITLE", support::Account::beginner);
    tapText("ARENA_ENTER");
    EXPECT_TRUE(sees("Opens in Mossbank II."));
    wait(3);
    // The wait lets the first message go, so that the check after the second tap cannot find the
    // old one.
    tap(UIBuyArenaTicket::instance()->root_price->child(1));
    wait(3);
    tapText("ARENA_ENTER");  // a choice doesn't change that
    EXPECT_TRUE(sees("Opens in Mossbank II."));
}

TEST_F(ModesJourney, EscapeClosesWhatLiesOnAScreenBeforeTheScreen) {
    enterMode("ARENA_TITLE");
    UIBuyArenaTicket::instance()->OnBtnShowInfoPopup();
    // Each step back takes away one layer: first the window on the screen, then the screen itself.
    back();
    EXPECT_FALSE(UIBuyArenaTicket::instance()->info_popup->active());
    EXPECT_TRUE(UIBuyArenaTicket::isShown());
    back();
    EXPECT_FALSE(UIBuyArenaTicket::isShown());

    tapText("TRAINING_TITLE");
    UIBotTrainingMatch::instance()->OnBtndifficultyPopUp();
    back();
    EXPECT_FALSE(UIBotTrainingMatch::instance()->tr_SelectDifficalty->active());
    EXPECT_TRUE(UIBotTrainingMatch::isShown());
}

TEST_F(ModesJourney, TheChosenHeroIsInViewWhenTrainingOpensAgain) {
    enterMode("TRAINING_TITLE");
    const auto selector = UIBotTrainingMatch::instance()->player;
    const auto last = selector->hero_items().at(selector->hero_items().size() - 1);
    // The last hero must lie outside the view at first, or its being reachable at the end would
    // say nothing.
    ASSERT_FALSE(robot::reachablePoint(last->node()));
    tap(last);
    // Scrolls away from the chosen hero before leaving, so that opening again has to bring it back
    // into view.
    selector->hero_scroll->setHorizontalPosition(0);
    back();
    tapText("TRAINING_TITLE");
    EXPECT_TRUE(robot::reachablePoint(last->node()));
}

TEST_F(ModesJourney, ACancelledRoomIsGoneAndAnotherCanBeOpened) {
    enterMode("FREEBATTLE_GAMESETUP_TITLE");
    std::string code;
    for (int room = 0; room < 2; ++room) {
        tap(UIPrivateMatch::instance()->btn_create_room);
        const auto waiting = waitFor<UIPrivateMatch_Waiting>();
        // The code is empty in the first round, so this asks for a code at all; in the second it
        // asks for one that differs from the cancelled room's.
        EXPECT_NE(waiting->txt_code->text, code);
        code = waiting->txt_code->text;
        wait(1);
        tap(waiting->btn_cancel);
        // The client of the match goes away when the room has ended, which may be later than the
        // tap. A second room is opened only after that.
        waitFor("the room's end", [] { return !engine::findAny<MatchClient>(); });
        settle();
    }
    back();
    tapText("ROOM_JOIN_TITLE");
    wait(0.5);
    type(code);
    // Holds the answer back so that the lock on the screen can be seen. It must block while the
    // question is open and end after the refusal.
    network().next(robot::WatchedNetwork::Mishap::answer_late);
    tap(UIPrivateMatch_Join::instance()->btn_enter);
    EXPECT_TRUE(UIScreenLock::blocks());
    network().release();
    waitFor("the refusal", [this] { return sees("PRIVATE_MATCH_JOIN_ERROR_CANNOT_FIND_ROOM"); });
    waitFor("the end of the lock", [] { return !UIScreenLock::blocks(); });
    settle();
    while (UIPrivateMatch_Join::isShown()) back();
    tapText("ROOM_JOIN_TITLE");
    // The code of the failed attempt must not be left in the field when the window opens again.
    EXPECT_EQ(UIPrivateMatch_Join::instance()->input_code->get(), "");
}

TEST_F(ModesJourney, ARoomThatComesAfterItsScreenWasClosedIsCancelled) {
    enterMode("FREEBATTLE_GAMESETUP_TITLE");
    network().next(robot::WatchedNetwork::Mishap::answer_late);
    tap(UIPrivateMatch::instance()->btn_create_room);
    back();
    // The client is still there although the screen was closed, so the answer released next meets
    // a request that nobody waits for. It must cancel the room and not show the waiting screen.
    ASSERT_TRUE(engine::findAny<MatchClient>());
    network().release();
    waitFor("the room's end", [] { return !engine::findAny<MatchClient>(); });
    EXPECT_FALSE(UIPrivateMatch_Waiting::isShown());
}

TEST_F(ModesJourney, TheChallengeComesBackFromItsPages) {
    enterMode("MODE_CHALLENGE_TITLE");
    // The pages replace the challenge instead of lying over it, so it must be hidden while one is
    // open and return with a single step back.
    for (const char* page : {"ranking", "rewards", "story"}) {
        tap(UIChallengeModeInfo::instance()->node()->find(page));
        EXPECT_FALSE(UIChallengeModeInfo::isShown()) << page;
        back();
        EXPECT_TRUE(UIChallengeModeInfo::isShown()) << page;
    }
    back();
    EXPECT_FALSE(UIChallengeModeInfo::isShown());
}

TEST_F(ModesJourney, TheConsoleOpensTheChallenge) {
    enterLobby();
    // Set before the command is typed, as the console opens the challenge from the lobby here
    // without going through the tab.
    ServerConfig::current->skip_tutorial = true;
    press("F1");
    type("Showchmode");
    press("Return");
    waitFor<UIChallengeModeInfo>(2);
}

TEST_F(ModesJourney, EachStretchOfTheTimeGaugeTakesAnEqualShare) {
    enterMode("MODE_CHALLENGE_TITLE");
    Rows<RefChallengeModeAccTimeReward> rows;
    // The thresholds are out of order on purpose. Sorted they are 500, 1000, 2000 and 4000, four
    // stretches with a quarter of the gauge each.
    for (const int threshold : {4000, 500, 2000, 1000}) {
        const auto row = makeShared<RefChallengeModeAccTimeReward>();
        row->season_acc_play_time = threshold;
        row->reward_type_0 = GameConst::RewardType::gold;
        rows.push_back(row);
    }
    const auto board = UIChallengeModeInfo::instance()->reward_board;
    board->div_section = 1;
    // 1500 is halfway from 1000 to 2000, so two full quarters and half of one give 0.625. In the
    // first stretch 250 is expected at 0.1875, not at 0.125, while 0 stays empty. Beyond the last
    // threshold, as with 9000, the gauge is full and goes no further.
    for (const auto& [played, fill] :
         {std::pair(0, 0.0f), {250, 0.1875f}, {500, 0.25f}, {1500, 0.625f}, {2000, 0.75f}, {9000, 1.0f}}) {
        board->Setup(rows, {}, played);
        EXPECT_FLOAT_EQ(board->img_gauge_fill->fill_amount, fill) << played;
    }
}

TEST_F(ModesJourney, PracticeOpensOnItsFirstChapterAndAStagesTipsCloseFirst) {
    enterMode("PRACTICE_TITLE", support::Account::beginner);
    const auto practice = UINewPracticeMode::instance();
    EXPECT_EQ(practice->Current_selected()->chapter_id, 1);
    EXPECT_EQ(practice->chapter_detail->reward_state(), UINewPracticeMode_ChapterStages::RewardState::Unreached);
    EXPECT_EQ(all<UINewPracticeMode_Stage>(practice).size(),
              SingleModeDataManager_Client::instance()->GetChapterStages(1)->size());

    // The tips belong to the screen and lie over it, so one step back closes them and practice
    // stays.
    const Ref<UINewPracticeMode_AIHelper> tips = practice->chapter_detail->stage_tips;
    all<UINewPracticeMode_Stage>(practice)[0]->OnBtnGuide();
    EXPECT_TRUE(tips->isOpen());
    back();
    EXPECT_FALSE(tips->isOpen());
    EXPECT_TRUE(UINewPracticeMode::isShown());
}

TEST(ModeTexts, TimesAreWrittenByTheirLargestUnits) {
    // Units that are zero are left out: 60 is 1m, not 1m0s. A negative time has one sign in front,
    // so -75 becomes -1m15s, and 0 is a dash.
    for (const auto& [seconds, text] : {std::pair(0, "-"), {45, "45s"}, {60, "1m"}, {200, "3m20s"}, {-75, "-1m15s"}})
        EXPECT_EQ(UIMatchOver_Tooltip_Item::MakeInfo_TierUpString(seconds), text);
    // The number counts tenths of a second: 599 is 59.9 seconds, and 7234 is 723.4 seconds, twelve
    // minutes and 3.4. Seconds below ten get a leading zero.
    EXPECT_EQ(UIChallengeModeInfo::timeText(599), "0:59.9");
    EXPECT_EQ(UIChallengeModeInfo::timeText(7234), "12:03.4");
}

}  // namespace
}  // namespace tarnhold
