/*
 * Walks through the lobby and checks its tabs, side menu, notices, mail and timed requests, along
 * with how the client copes with a troubled network. Tests change the server's side through
 * arrange or prepared notices, let the client catch up, and then read the widgets. Where traffic
 * matters, they compare the request count before and after a stretch of time. Since what comes
 * with entering would blur such counts and answers, some tests first wait a few seconds.
 */
#include "robot/Notices.h"
#include "server/game/player/Honors.h"
#include "server/game/player/Mail.h"
#include "support/Journey.h"
#include "ui/collection/castle/UIUserSkillTree.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/mail/UIMail_Notice_Item.h"
#include "ui/lobby/mail/UINewMail.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/main/RealTimeNotice_Client.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/menu/UIMenu_Button_CastleBottom.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/lobby/menu/UIMenu_Button_SingleMode.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/UserDataManager.h"
#include "userdata/honor/HonorSystemManager.h"

namespace tarnhold {
namespace {

using Lobby = support::Journey;

TEST_F(Lobby, EveryTabOpensAndAnIdleMinuteIsQuiet) {
    enterLobby(robot::Account::loner);  // guilds are asked for news
    const Ref<Node> challenge_badge = UIMenu_Button_SingleMode::instance()->tr_challenge_noti;
    EXPECT_TRUE(challenge_badge->active());
    // The quest window is opened before the first change of tab, which has to close it. The checks
    // in the loop then see that no later tab brings it back.
    UINewQuest::instance()->Show();
    // The round ends on the battle tab, where the idle minute is spent.
    for (const int tab : {LobbyTab::shop, LobbyTab::castle, LobbyTab::social, LobbyTab::adventure, LobbyTab::battle}) {
        openTab(tab);
        EXPECT_EQ(UIMenuPage::instance()->GetCurPage(), tab);
        EXPECT_FALSE(UINewQuest::isShown());
    }
    EXPECT_FALSE(challenge_badge->active()) << "they have been there today";
    const int before = network().requests();
    wait(60);
    // A few requests are allowed in the 60 seconds, as the client may ask for news now and then. A
    // request repeated every second would go far beyond 3.
    EXPECT_LE(network().requests() - before, 3);
}

TEST_F(Lobby, TheNoticeOfAnOfferShowsOutsideTheShopUntilThePlayerMovesOn) {
    enterLobby();
    // Optionally opens the skill tree, then moves to the tab and reports the badge. Each call
    // starts from the state the last one left, so the four checks below depend on their order.
    const auto shows_after = [&](int tab, bool researches) {
        if (researches) UIUserSkillTree::instance()->Show();
        openTab(tab);
        return UIMenu_Button_Shop::instance()->tr_new_package->active();
    };
    EXPECT_FALSE(shows_after(LobbyTab::shop, true));
    // Moving to battle from the skill tree shows the offer, and moving on to adventure without it
    // takes the badge away. The same path that worked here brings nothing the second time.
    EXPECT_TRUE(shows_after(LobbyTab::battle, true));
    EXPECT_FALSE(shows_after(LobbyTab::adventure, false));
    EXPECT_FALSE(shows_after(LobbyTab::battle, true)) << "once a day";
}

TEST_F(Lobby, TheSideMenuOpensWhatIsTappedAndATapBesideOrEscapeClosesIt) {
    enterLobby();
    const Ref<UISC_Menu> menu = UIMainBattle3::instance()->shortcut_menu;
    // Two touches in quick succession, with no settling between them, must count as one opening
    // and not as an opening and a closing.
    for (int taps = 0; taps < 2; ++taps) touch(menu->node());
    settle();
    EXPECT_TRUE(menu->is_open());
    touch(UIAccount::instance()->gold->node());
    EXPECT_FALSE(menu->is_open());

    tap(menu);
    back();
    EXPECT_FALSE(menu->is_open());
    // No popup may be left after the step back, which shows that the menu used it up and nothing
    // further reacted to it.
    EXPECT_FALSE(UIPopupRoot::newest());

    tap(menu);
    tap(menu->menus.front());
    waitFor<UINewMail>();
    back();

    tap(menu);
    // The entry is found by its type, not its place. The result is dereferenced directly, so the
    // menu must hold a Notice entry.
    tap(*std::ranges::find(menu->menus, SCMenuType::Notice, [](const auto& entry) { return entry->menuType; }));
    waitFor<UINotice>();
    EXPECT_FALSE(menu->is_open());
    back();
    EXPECT_TRUE(UIMainBattle3::isShown());
}

TEST_F(Lobby, WhatHasRunOutIsAskedForOnceAndNotWhileTheMaskIsBlocked) {
    enterLobby();
    wait(5);
    const int before = network().requests();
    UIMain::instance()->BlockTimeJobMask();
    // Makes the shop season count as run out and asks for its renewal. While the mask is blocked,
    // three seconds must pass without a single request.
    userData().RamainTickToShopSeason = -1;
    userData().NextSeasonTimeRenew_Shop();
    wait(3);
    EXPECT_EQ(network().requests(), before);

    // The next request is held without an answer, so the season stays run out for the whole wait.
    // Just one request may go out in that time, however often the time is looked at.
    network().next(robot::WatchedNetwork::Mishap::stalls);
    UIMain::instance()->ReFreshMask();
    wait(3);
    EXPECT_EQ(network().requests(), before + 1);
    network().release();
    settle();
    EXPECT_GT(userData().RemainNextShopSeasonTime(), TimeSpan());
}

TEST_F(Lobby, ALostAnswerComesAgainAndALateOneBringsNothingOldBack) {
    using Mishap = robot::WatchedNetwork::Mishap;
    expectError("the connection broke");
    enterLobby();
    for (const Mishap mishap : {Mishap::fails, Mishap::answer_lost, Mishap::answer_late}) {
        network().next(mishap);
        // The mishap is set for the next request, and a second gift follows at once. A late answer
        // to the first must not put back a balance from before the second, which would leave the
        // client 110 short of the 220 given.
        give(GameConst::RewardType::cash, 110);
        give(GameConst::RewardType::cash, 110);
        network().release();
        settle();
        EXPECT_EQ(differingBalances(), "");
    }
}

TEST_F(Lobby, AnIconWhoseMissionIsDoneIsThePlayersOnEntering) {
    const auto has = [](int icon) { return userData().honor_system_manager()->CheckPlayerIconPossession(icon); };
    enterLobby();
    // The mission is finished on the server while the player is already in. The icon is not theirs
    // yet, and only the second entering brings it.
    arrange([](server::Dealing& dealing) { advanceMission(dealing, server::IconMission::arena_wins, 30); });
    settle();
    EXPECT_FALSE(has(40));
    quit();
    enterLobby();
    settle();
    EXPECT_TRUE(has(40));
}

TEST_F(Lobby, PictureNoticesCloseOneByOneAndTheirDotsFollow) {
    constexpr int picture = GameConst::NoticeType::popup_image;
    enterLobby();
    wait(5);
    answerWithNotices(
        *this, {{picture, "First"}, {GameConst::NoticeType::normal, "Words"}, {picture, "Second"}, {picture, "Third"}});
    UILoginNotice::instance()->Check_N_Show();
    const Ref<UILoginNotice> popup = waitFor<UILoginNotice>();
    // Four notices are sent, but the one of normal type has no picture to show, so three remain.
    EXPECT_EQ(all<UIMail_Notice_Item>(popup).size(), 3);

    back();
    // One of the three is closed by now, so index 1 is the second of two dots and leads to page 1.
    // Two more steps back then close the remaining pictures and the window with them.
    tap(all<UILoginNotice_Point>(popup).at(1));
    EXPECT_EQ(popup->scrollsnap_item->page(), 1);
    back();
    back();
    EXPECT_FALSE(UILoginNotice::isShown());
    EXPECT_FALSE(UILoginNotice::CheckShow());
}

TEST_F(Lobby, ThePictureOfANoticeLeadsToTheEvents) {
    // The news has to be in place before entering, so that the notice window has a picture to
    // show.
    announceNews(*this);
    enterLobby();
    UILoginNotice::instance()->Check_N_Show();
    tap(all<UIMail_Notice_Item>(waitFor<UILoginNotice>()).at(0)->node()->find("more"));
    EXPECT_FALSE(UILoginNotice::isShown());
    EXPECT_TRUE(UIEventPanel::isShown());
    back();
    EXPECT_TRUE(UIMainBattle3::isShown());
}

TEST_F(Lobby, TheMenuButtonTellsOfMailThatWaits) {
    enterLobby();
    const Ref<Node> mark = UIMenu_Button_CastleBottom::instance()->tr_extra;
    EXPECT_FALSE(mark->activeInScene());
    arrange([](server::Dealing& dealing) {
        sendMail(dealing.server, dealing.player, {2, {{GameConst::RewardType::gold, 0, 5}}, "Spoils"});
    });
    // Moves time on by 90 seconds instead of waiting them out. The two seconds after it let the
    // client ask for and show the new mail.
    pass(TimeSpan::fromSeconds(90));
    wait(2);
    EXPECT_TRUE(mark->activeInScene());
    EXPECT_TRUE(UIMainBattle3::instance()->shortcut_menu->menus.front()->has_notice());
    tap(mark);
    tapText("MENU_MAIL");
    waitFor<UINewMail>();
    tapText("MAIL_CLAIM_ALL");
    wait(1);
    back();
    back();
    EXPECT_FALSE(mark->active());
}

TEST_F(Lobby, TheTickerShowsALineEveryFiveSeconds) {
    enterLobby();
    wait(5);
    answerWithNotices(*this, {{GameConst::NoticeType::real_time, "", "One\r\n\nTwo"}});
    RealTimeNotice_Client::instance()->RefreshData();
    wait(1);
    // The text is split into lines without the carriage return, and the empty line takes no turn.
    // One shows after 1 second and Two after 1 + 5 = 6, where an empty line would otherwise have
    // its place.
    EXPECT_EQ(UIInform::texts(), std::vector<std::string>{"One"});
    wait(5);
    EXPECT_EQ(UIInform::texts(), std::vector<std::string>{"Two"});
}

}  // namespace

}  // namespace tarnhold
