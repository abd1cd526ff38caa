/*
 * Plays the events of the lobby: the battle pass, attendance boards, purchase rewards, the tile
 * board, the coin shop and timed boosts. Each test starts as a beginner in the lobby, gives itself
 * points or tokens, opens a screen and compares the account with what is displayed. Time is moved
 * by hand, which is how days, event ends and new rounds are reached. Tests about greetings quit
 * and launch again, because they need the boards that open by themselves after the start. Server
 * tables can be replaced in mid-session to see whether open screens follow.
 */
#include "core/codec/JsonRecord.h"
#include "core/constants/NetConst.h"
#include "platform/StandInPanel.h"
#include "refdata/loader/RuntimeDataMonitor.h"
#include "refdata/loader/RuntimeDatas.h"
#include "robot/Match.h"
#include "robot/WatchRewards.h"
#include "server/LocalServers.h"
#include "support/Journey.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/events/attendance/AttendanceKit.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/attendance/UIEventAttendanceReward_Item.h"
#include "ui/events/attendance/UIEventReward_Item.h"
#include "ui/events/panel/UIAccPaymentReward.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/events/panel/UIEventPanel_Item.h"
#include "ui/events/panel/UIEventShop.h"
#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/events/pass/UIBattlePassItemOwner.h"
#include "ui/events/pass/UIBattlePassItemReward.h"
#include "ui/events/pass/UIBattlePassPageReward.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "ui/events/tokens/UIEventPlate_Item.h"
#include "ui/events/tokens/UIEventPlate_Reward_Item.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "userdata/events/EventManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using namespace GameConst::RewardType;

// The constructor logs in, so the lobby stands before a test body runs. A test that needs altered
// server data or a fresh start has to arrange it after that.
struct EventsJourney : support::Journey {
    EventsJourney() { enterLobby(support::Account::beginner); }

    // The name is looked up as text on the screen, so the panel has to settle first or its list
    // may not be filled yet.
    void openEvent(std::string_view name) {
        UIEventPanel::instance()->Show();
        settle();
        tapText(name);
    }
    // The server has another table.
    void push(int content_type, const char* table, const std::string& rows) {
        constexpr int version = std::numeric_limits<int>::max();  // newer than whatever the login has brought
        const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
        answer->put("runtime_snapshots", server::tableText({server::rowOf({{"content_type", content_type},
                                                                           {"content_version", version},
                                                                           {"clazz_name", table},
                                                                           {"rows", rows}})}));
        // The answer is queued first, then the monitor hears of the new version, and the load
        // fetches it. If the load ran earlier, it would not meet the prepared answer. Here rows is
        // a JSON array in text form, and "[]" stands for an empty table.
        servers().run([&] { servers().game().answerNext(answer); });
        RuntimeDatas::runtime_monitor->Update(RuntimeDataVersionCheckResult{content_type, version});
        RuntimeDatas::LoadRuntimeDatas();
    }
    static std::int64_t ownGold() { return userData().game_data()->gold; }
    // As the account bar has counted so far.
    static std::int64_t shownGold() {
        std::string digits = UIAccount::instance()->gold->text;
        // The label groups its digits, and std::stoll stops at the first comma: 1,234 would be
        // read as 1.
        std::erase(digits, ',');
        return std::stoll(digits);
    }
    static Ref<UISC_BattlePass> passGauge() { return UIMainBattle3::instance()->shortcut_battlepass; }
    static Ref<UIBattlePassItemOwner> step(int number) {
        return UIBattlePass2::instance()->page_reward->getCurrentStepItem(number);
    }
    void tapFreeReward(int number) {
        // Of the reward items in a step, index 0 belongs to the free track and index 1 to the
        // premium one.
        tap(all<UIBattlePassItemReward>(step(number)).at(0)->btn_get_reward);
        wait(1);
    }
    void buyPremium() {
        tap(UIBattlePass2::instance()->btnt_buy_premium);
        touch(waitFor<UIBattlePassBuy>()->btn_buy->node());
        // The store's panel is not part of the game's own windows and comes up in its own time, so
        // it is awaited before its button is used.
        waitFor("the store", [] { return static_cast<bool>(StandInPanel::shown()); });
        tap(StandInPanel::shown()->btn_yes);
        confirm();
        watchRewards(*this);
    }
    void comeBackAfter(int days) {
        // The clock moves while the player is still logged in; the new login afterwards is what
        // meets the later day.
        pass(TimeSpan::fromSeconds(days * 86400.0));
        quit();
        enterLobby(support::Account::beginner);
    }
    void chooseFirstPrize() {
        const auto board = UIEventPlate::instance();
        tap(board->btn_choose);
        // Hidden cells are left out, so index 0 is the first prize a player could really pick.
        tap(board->tr_content_pick_root->below<UIEventPlate_Reward_Item>(Inactive::skip).at(0)->btn_select);
        tapText("BOARD_HIDE_IT");
        confirm();
    }
};

TEST_F(EventsJourney, ThePassGivesItsRewardsInOrderAndSellsTheNextStep) {
    // At 100 points a step, 250 points are two steps and 50 points towards the third.
    give(battle_pass_point, 250);
    give(cash, 100);
    tap(passGauge());
    const std::int64_t before = ownGold();
    // The second step has been reached, but the first is still unclaimed, so the tap ends in a
    // toast and no gold.
    tapFreeReward(2);
    EXPECT_TRUE(sees("BATTLEPASS_TOAST_NEED_BEFORE"));

    // A refused claim must leave both the gold and the reward as they were, so that the same tap
    // succeeds right after.
    refuseNext(NetConst::ErrorCode::NOT_YET);
    tapFreeReward(1);
    EXPECT_EQ(ownGold(), before);
    tapFreeReward(1);
    EXPECT_EQ(ownGold(), before + 100);

    tap(step(2)->tr_buy_root_btn);
    confirm();
    wait(3);
    EXPECT_EQ(UIBattlePass2::instance()->txt_current_step->text, "3");
    // The purchase completes the half-filled step: the count goes from 2 to 3 and the 50 points
    // are not carried over.
    EXPECT_EQ(UIBattlePass2::instance()->txt_progress_point->text, "0/100");
    back();
    EXPECT_EQ(passGauge()->txt_pass_count->text, "3");
}

TEST_F(EventsJourney, ThePremiumPassIsBoughtAndTakenToItsExtraReward) {
    // More points than the steps can take up. The gauge ends at 30, and what lies beyond feeds the
    // extra reward claimed below.
    give(battle_pass_point, 4750);
    tap(passGauge());
    buyPremium();
    ASSERT_TRUE(events::hasPremium());
    EXPECT_FALSE(UIBattlePassBuy::isShown());

    // Both tracks have a chest at the fifth step.
    const auto page = UIBattlePass2::instance()->page_reward;
    const int waiting = userData().getBattlePassWaitingRewardCount();
    for (int number = 1; number <= 5; ++number)
        for (const int track : {0, 1}) {
            // The step is scrolled into view first, since a tap needs an item that is on the
            // screen.
            page->MoveScroll(number, 5000);
            wait(1);
            tap(all<UIBattlePassItemReward>(step(number)).at(track)->btn_get_reward);
            watchRewards(*this);
        }
    // Five steps with two tracks each are ten rewards.
    EXPECT_EQ(userData().getBattlePassWaitingRewardCount(), waiting - 10);

    page->OnBtnRewardAll();
    settle();
    // Read after the remaining rewards were claimed together, so that the difference below is the
    // extra reward's 300 alone.
    const std::int64_t before = ownGold();
    tap(all<UIBattlePassItemRewardBonus>(page).at(0)->btn_get_reward);
    watchRewards(*this);
    EXPECT_EQ(events::pass().extra_reward_count, 1);
    EXPECT_EQ(ownGold(), before + 300);
    back();
    EXPECT_EQ(passGauge()->txt_pass_count->text, "30");
}

TEST_F(EventsJourney, AStepOfAllPurchasesIsTakenOnce) {
    tap(passGauge());
    buyPremium();
    back();
    openEvent("EVENT_FIRST_PURCHASE_TITLE");
    tapText("Claim");
    watchRewards(*this);
    openEvent("EVENT_BANNER_ACCUMULATE_PURCHASE_DESC");
    // The node is kept, so the same mark can be checked again once the reward is taken.
    const Ref<Node> mark = UIEventPanel::instance()->item_acc_payment_reward->tr_noti;
    EXPECT_TRUE(mark->active());
    const auto steps = all<UIAccPaymentReward_Item>(waitFor<UIAccPaymentReward>());
    // One purchase reaches the first step but not the second.
    EXPECT_FALSE(steps.at(1)->btn_get->interactable);

    const std::int64_t before = ownGold();
    tap(steps.at(0)->btn_get);
    watchRewards(*this);
    EXPECT_GE(ownGold(), before + 1000);
    // The disabled button is what keeps the step from being claimed twice.
    EXPECT_FALSE(steps.at(0)->btn_get->interactable);
    back();
    EXPECT_FALSE(UIAccPaymentReward::isShown());
    EXPECT_FALSE(mark->active());
}

TEST_F(EventsJourney, AVictoryCrossesAStepOfThePass) {
    // Five points short of a step. The victory brings 20, and 95 + 20 = 115 reads as one step and
    // 15/100.
    give(battle_pass_point, 95);
    // The points were given past the gauge, so it is refreshed to start the match from 95.
    passGauge()->Refresh();
    robot::Match match(*this, GameConst::MatchType::ranked);
    UIMatchStatus2::instance()->OnClickWin();
    waitFor("the result", [] { return UINewMatchOver::instance()->part_btn->activeInScene(); }, 120);
    tap(UINewMatchOver::instance()->btn_confirm);
    waitFor("the next step", [] { return passGauge()->txt_pass_count->text == "1"; }, 60);
    wait(5);
    closeGreetings();
    EXPECT_EQ(passGauge()->txt_guage_value->text, "15/100");

    tap(passGauge());
    const std::int64_t before = ownGold();
    tapFreeReward(1);
    watchRewards(*this);
    EXPECT_EQ(ownGold(), before + 100);
}

TEST_F(EventsJourney, TheLobbyGaugeCrossesAStepAndCallsBackOnceEvenWhenItIsHidden) {
    int calls = 0;
    give(battle_pass_point, 130);
    // 130 points cross one step and leave 30/100. The callback must run once for the whole
    // animation, not once for each part of it.
    passGauge()->UpdateWithEffect([&] { ++calls; });
    wait(3);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(passGauge()->txt_guage_value->text, "30/100");
    EXPECT_TRUE(passGauge()->has_notice());

    give(battle_pass_point, 20);
    passGauge()->UpdateWithEffect([&] { ++calls; });
    // The gauge is hidden with no wait in between, while its animation is still under way. It has
    // to jump to the end and call back at once, or whoever waits for the callback would be stuck.
    setShown(passGauge(), false);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(passGauge()->txt_guage_value->text, "50/100");
}

TEST_F(EventsJourney, BothAttendanceBoardsGiveTheirDay) {
    const std::int64_t before = ownGold();
    openEvent("ATTENDANCE_RELAY_TITLE");
    touch(all<UIEventAttendanceReward_Item_Day>(UIEventAttendanceReward::instance()).at(0)->items_root);
    // The counter is sampled every tenth of a second for about four seconds while it runs up. A
    // dip below the starting amount would mean that the display started from a wrong value.
    for (double left = 4; left > 0; left -= 0.1, wait(0.1)) ASSERT_GE(shownGold(), before);
    EXPECT_EQ(shownGold(), before + 70);
    EXPECT_EQ(UIEventAttendanceReward::instance()->getAttendanceCount(), 1);
    EXPECT_EQ(UIEventReward2::monthlyBoardPushSeconds().size(), 27u);
    back();

    tapText("ATTENDANCE_ROOKIE_TITLE");
    EXPECT_TRUE(sees("ATTENDANCE_REWARD_WAITS"));
    const auto day = all<UIEventReward_Item>(UIEventReward2::instance()).at(0);
    tap(day->btn_get_reward);
    wait(3);
    EXPECT_FALSE(sees("ATTENDANCE_REWARD_WAITS"));
    EXPECT_TRUE(day->tr_check->active());
    EXPECT_EQ(UIEventReward2::instance()->getAttendanceNoticeState(), 0);

    // A day later the next gifts are due, and the menu has to show its mark without a new login.
    pass(TimeSpan::fromSeconds(86400));
    waitFor("the mark of the next day's gifts", [] { return UIMainBattle3::instance()->shortcut_menu->has_notice(); });
}

TEST_F(EventsJourney, AGiftOfAnotherWeekIsMarked) {
    constexpr int eighth_day = 808;
    // The server's row is changed before the board opens, so the board builds its week tabs from
    // the changed state.
    arrange([](server::Dealing& dealing) {
        dealing.player.rows.row("/user/attendance/slot", eighth_day).set("reward_status", events::DayStatus::reserve);
    });
    openEvent("ATTENDANCE_RELAY_TITLE");
    tapText("BATTLEPASS_REWARD_GET_BTN");
    watchRewards(*this);
    const auto& weeks = UIEventAttendanceReward::instance()->week_Tab->list_tr_btn_week;
    // With one gift taken, the first week's tab still bears its badge and the second week's does
    // not.
    EXPECT_TRUE(weeks[0]->tr_badge->active());
    EXPECT_FALSE(weeks[1]->tr_badge->active());
}

TEST_F(EventsJourney, TheAttendanceBoardsGiveWayToWhatTheMenuOpens) {
    for (const char* board : {"ATTENDANCE_RELAY_TITLE", "ATTENDANCE_ROOKIE_TITLE"}) {
        openEvent(board);
        tap(UIAccount::instance()->node()->find("menu"));
        tapText("MENU_RESEARCH");
        // Being open is not enough: a board left on top would cover the research screen, and then
        // no point of it could be reached.
        EXPECT_TRUE(robot::reachablePoint(UIUserSkillTree::instance()->tr_content_root)) << board;
        openTab(LobbyTab::battle);
    }
}

TEST_F(EventsJourney, WhoGoesToAnotherTabIsGreetedOnAfterwards) {
    // The lobby of the constructor is past its greetings. A plain launch brings them back, the
    // attendance board first and the second board after it.
    quit();
    launch(support::Account::beginner);
    waitFor<UIEventAttendanceReward>(60);
    openTab(LobbyTab::castle);
    wait(3);
    EXPECT_FALSE(UIEventReward2::isShown());
    tap(UIAccount::instance()->node()->find("menu"));
    tapText("MENU_SETTINGS");
    waitFor<UIOption2>();
    // The pause gives a pending greeting time to appear, so that its absence means something. It
    // is held back on the castle tab and under the settings, and comes once the settings are
    // closed.
    wait(3);
    EXPECT_FALSE(UIEventReward2::isShown());
    back();
    waitFor<UIEventReward2>();
    closeGreetings();
}

TEST_F(EventsJourney, NoGreetingOpensOverWhatTheMenuShows) {
    for (const char* entry : {"MENU_HEROES", "QUEST_LIST_TITLE", "MENU_MAIL", "MENU_EVENTS", "MENU_RANKING",
                              "MENU_NEWS", "MENU_SETTINGS", "MENU_COUPON"}) {
        SCOPED_TRACE(entry);
        quit();
        launch(support::Account::beginner);
        waitFor<UIEventAttendanceReward>(60);
        tap(UIAccount::instance()->node()->find("menu"));
        // The string_view makes this a comparison of characters; two plain literals would be
        // compared by address. The coupon entry sits behind the menu's second page.
        if (entry == std::string_view("MENU_COUPON")) tapText("MENU_MORE");
        tapText(entry);
        wait(3);
        EXPECT_FALSE(UIEventAttendanceReward::isShown());
        EXPECT_FALSE(UIEventReward2::isShown());
        back();
        // The greeting was put off, not dropped: it opens as soon as the entry's window is closed.
        waitFor<UIEventReward2>();
    }
    closeGreetings();
}

TEST_F(EventsJourney, NoGreetingOpensForAGiftThatIsTakenMeanwhile) {
    quit();
    launch(support::Account::beginner);
    waitFor<UIEventAttendanceReward>(60);
    tap(UIAccount::instance()->node()->find("menu"));
    tapText("MENU_EVENTS");
    tapText("ATTENDANCE_ROOKIE_TITLE");
    // Takes the very gift the pending greeting would have offered. Once both windows are closed
    // there is nothing left to greet with, so the second board must stay away.
    tap(all<UIEventReward_Item>(UIEventReward2::instance()).at(0)->btn_get_reward);
    wait(3);
    back();
    back();
    wait(3);
    EXPECT_FALSE(UIEventReward2::isShown());
}

TEST_F(EventsJourney, EachNextDaysGiftOpensOnTheBoardThatIsShown) {
    openEvent("ATTENDANCE_RELAY_TITLE");
    const auto board = UIEventAttendanceReward::instance();
    // These are indexes of the second and third day. The board stays open throughout, so it has to
    // notice the change of day by itself.
    for (const int next : {1, 2}) {
        tapText("BATTLEPASS_REWARD_GET_BTN");
        watchRewards(*this);
        pass(TimeSpan::fromSeconds(86400));
        waitFor(
            "the next gift",
            [&] { return all<UIEventAttendanceReward_Item_Day>(board).at(next)->btn_get->node()->active(); }, 120);
    }
}

TEST_F(EventsJourney, AWeekOfGiftsOpensItsOfferAndAnAbsenceTheReturnBoard) {
    for (int day = 1; day <= 7; ++day) {
        // The first day is covered by the login in the constructor, and each later one needs its
        // own.
        if (day > 1) comeBackAfter(1);
        openEvent("ATTENDANCE_RELAY_TITLE");
        tapText("BATTLEPASS_REWARD_GET_BTN");
        watchRewards(*this);
        // An assertion, because the offer below depends on a full week; a missed day should stop
        // the test where it happened.
        ASSERT_EQ(UIEventAttendanceReward::instance()->getAttendanceCount(), day);
    }
    // Enough of both currencies is given for the offer, whichever it is priced in.
    give(cash, 1000);
    give(gold, 10000);
    const auto offer = all<UIEventAttendanceReward_Item_Week>(UIEventAttendanceReward::instance()).at(0);
    tap(offer->btn_get);
    confirm();
    watchRewards(*this);
    EXPECT_TRUE(offer->tr_complete->active());

    // Three weeks away bring up the return board, which an ordinary next day does not need.
    comeBackAfter(21);
    openEvent("ATTENDANCE_RETURN_TITLE");
    const auto gift = all<UIEventReward_Item>(UIEventReward2::instance()).at(0);
    tap(gift->btn_get_reward);
    watchRewards(*this);
    EXPECT_TRUE(gift->tr_check->active());
}

TEST_F(EventsJourney, TilesAreTurnedToThePrizeAndTheNextBoardBegins) {
    give(event_treasure, 30, 31);
    openEvent("Turnstone");
    chooseFirstPrize();
    const auto board = UIEventPlate::instance();
    std::size_t turned = 0;
    // Where the prize lies is not known beforehand, so tiles are turned in order until the board
    // reports completion. If that never came, at() would throw past the last tile instead of
    // looping on.
    while (!board->pivot_complete->active()) {
        tap(board->arr_item.at(turned++)->icon_front);
        watchRewards(*this);
    }
    tapText("BOARD_FINE");
    // The index was already raised after the last tap, so the winning tile is at turned - 1.
    EXPECT_TRUE(board->arr_item.at(turned - 1)->is_top_reward());

    tapText("BOARD_NEXT");
    // The question whether to leave tiles behind comes up if some are still unturned; with the
    // whole board turned there is nothing to confirm.
    if (turned < board->arr_item.size()) tapText("BOARD_GO_ON");
    EXPECT_EQ(board->user_event_token()->pick_sequence, 2);
    // A tile without a matrix entry has not been turned, which shows that the new board starts
    // afresh.
    EXPECT_EQ(board->arr_item[0]->event_matrix(), nullptr);
}

TEST_F(EventsJourney, ATileTurnsOnlyWithAPrizeAndAToken) {
    openEvent("Turnstone");
    const auto board = UIEventPlate::instance();
    // Three refusals in turn: no prize chosen, then a prize but no token, then the wish for the
    // next board before the prize is found.
    tap(board->arr_item[7]->icon_front);
    EXPECT_TRUE(sees("EVENT_TOKEN_PLATE_TOAST_01"));

    chooseFirstPrize();
    tap(board->arr_item[7]->icon_front);
    EXPECT_TRUE(sees("EVENT_TOKEN_PLATE_TOAST_02"));
    tapText("BOARD_NEXT");
    EXPECT_TRUE(sees("EVENT_TOKEN_PLATE_TOAST_03"));

    // The board goes away in the middle of the turn, as at the event's end.
    give(event_treasure, 1, 31);
    touch(board->arr_item[7]->icon_front);
    // From here the turn has its result, but its animation is still running, which is the moment
    // the board is taken away.
    waitFor("the cell", [&] { return board->arr_item[7]->event_matrix() != nullptr; });
    EXPECT_EQ(board->arr_item[7]->event_matrix()->pos_x, 2);
    setShown(board, false);
    // The lock belongs to the turn and must go with the board, or the whole game would stay
    // untouchable.
    EXPECT_FALSE(UIScreenLock::isShown());
}

TEST_F(EventsJourney, AQuestionAboutAPrizeGoesWithItsEvent) {
    openEvent("Turnstone");
    const auto board = UIEventPlate::instance();
    tap(board->btn_choose);
    tap(board->tr_content_pick_root->below<UIEventPlate_Reward_Item>(Inactive::skip).at(0)->btn_select);
    tapText("BOARD_HIDE_IT");
    EXPECT_TRUE(sees("EVENT_TOKEN_PLATE_OK_POPUP_DESC"));
    // Twelve days take the clock past the event's end while the question is still open. An answer
    // given afterwards would concern a board that no longer exists.
    pass(TimeSpan::fromMilliseconds(12 * server::Clock::day));
    wait(1.1);
    EXPECT_FALSE(sees("EVENT_TOKEN_PLATE_OK_POPUP_DESC"));
}

TEST_F(EventsJourney, EventCoinsBuyGold) {
    give(event_coin, 30, 21);
    openEvent("Lake Coins");
    const std::int64_t before = ownGold();
    // The first try pays 20 of the 30 coins for 200 gold. The second finds 10 left, which is too
    // few, and changes neither coins nor gold.
    for (int tries = 0; tries < 2; ++tries) {
        wait(2);
        tap(all<UIEventShopItem>(UIEventShop::instance()).at(3)->btn_buy);
        confirm();
    }
    EXPECT_TRUE(sees("EVENT_COIN_NOTENOUGH"));
    EXPECT_EQ(ownGold(), before + 200);
    EXPECT_EQ(UIEventShop::instance()->txt_my_event_coin->text, "x10");

    wait(2);
    tap(all<UIEventShopItem>(UIEventShop::instance()).at(3)->btn_buy);
    // The event ends with a purchase still unconfirmed, so both the shop and its question have to
    // close.
    pass(TimeSpan::fromMilliseconds(10 * server::Clock::day));
    EXPECT_FALSE(UIEventShop::isShown());
    EXPECT_FALSE(UIPopupRoot::newest());
}

TEST_F(EventsJourney, TheFairFollowsWhenItsPricesChange) {
    give(event_coin, 30, 21);
    openEvent("Lake Coins");
    tap(all<UIEventShopItem>(UIEventShop::instance()).at(3)->btn_buy);
    EXPECT_TRUE(UIPopupRoot::newest());
    // A copy, so the client's own row keeps the old price until the pushed table arrives.
    RefEventCoinShop ware = *RefDataManager::GetRefData<RefEventCoinShop>(4);
    ware.payment_amount = 25;
    push(RuntimeDataMonitor::CONTENT_TYPE_EVENT, "RefEventCoinShop", "[" + writeRecord(ware).encode() + "]");
    settle();
    // The open question named the old price and must not be confirmable any more.
    EXPECT_FALSE(UIPopupRoot::newest());
    // The pushed table consists of this one row, so the ware that was fourth is now first.
    EXPECT_EQ(all<UIEventShopItem>(UIEventShop::instance()).at(0)->txt_price->text, "25");
}

TEST_F(EventsJourney, TheBeginnersPackageIsAmongTheEvents) {
    openEvent("EVENTS_BEGINNER_PACKAGE");
    EXPECT_TRUE(UIEventPackage::isShown());
}

TEST_F(EventsJourney, EventsEndAndComeRound) {
    const Ref<Node> badge = UIMainBattle3::instance()->battle_buttons->node()->find("ranked_boost");
    const auto passDays = [this](int days) { pass(TimeSpan::fromSeconds(days * 86400.0)); };
    UIEventPanel::instance()->Show();
    settle();
    EXPECT_TRUE(sees("Lake Coins"));
    // Just under ten days remain at the start, which places the later checks: on day 7 the coins
    // are still listed, on day 11 they are gone.
    EXPECT_TRUE(sees(uiText("MAIL_REMAIN_TIME", "9 d 23 h")));
    back();

    passDays(3);
    waitFor("the end of the boost", [&] { return !badge->active(); });
    // Day 3 ended the boost; four more days make it day 7, when its next round has begun.
    passDays(4);
    waitFor("its next round", [&] { return badge->active(); }, 120);
    closeGreetings();
    UIEventPanel::instance()->Show();
    settle();
    EXPECT_TRUE(sees("Lake Coins"));
    passDays(4);
    wait(0.1);
    EXPECT_FALSE(sees("Lake Coins"));  // the next day's gifts close the list soon after
}

TEST_F(EventsJourney, TheBattleButtonFollowsWhenTheServerWithdrawsItsBoost) {
    const Ref<Node> badge = UIMainBattle3::instance()->battle_buttons->node()->find("ranked_boost");
    // Asserted first, since a badge that was missing from the start would make the wait below pass
    // without proving anything.
    ASSERT_TRUE(badge->active());

    // An empty table leaves no boost to show, and the button has to follow without a new login.
    push(RuntimeDataMonitor::CONTENT_TYPE_EVENT_PANNEL, "RefEventPanelBurning", "[]");
    waitFor("the badge to go", [&] { return !badge->active(); });
}

}  // namespace
}  // namespace tarnhold
