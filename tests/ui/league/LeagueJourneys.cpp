/*
 * Takes players through promotions, the road of milestones, profiles, rankings, ends of seasons,
 * battle logs and watched matches. The cases prepare points, records or lost answers on the server
 * and network side, then tap through the lobby and compare the labels with the user data. The
 * fixture holds the sequences that recur, such as watching a promotion or a season's end to the
 * last page. Many cases are about order: a promotion or a season's end has to wait for whatever
 * the player is busy with, come exactly once, and hand the lobby back as it was.
 */
#include <set>
#include <thread>

#include "core/constants/NetConst.h"
#include "engine/widgets/InputField.h"
#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchRoom.h"
#include "robot/League.h"
#include "robot/Match.h"
#include "robot/Notices.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "server/game/social/Seasons.h"
#include "support/Journey.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UICardItem_BattleField.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/deck/UISelectCardDeck.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/collection/packs/UINotiLegendCard.h"
#include "ui/events/pass/UISC_BattlePass.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/logs/ProfileBattleLogItem_1v1.h"
#include "ui/league/logs/UIBattleWatchDev.h"
#include "ui/league/logs/UIHeroWinComplete.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfileEdit.h"
#include "ui/league/profile/UIProfilePage_Basic.h"
#include "ui/league/profile/UIProfilePage_BattleLog.h"
#include "ui/league/profile/UIProfilePage_SeasonRecord.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/ranking/UIRanking2_Page_PlayerRank.h"
#include "ui/league/road/MilestonePageLeague.h"
#include "ui/league/road/MilestonePageReward.h"
#include "ui/league/road/UIBattleFieldInfo.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/road/UISC_LeagueMilestone.h"
#include "ui/league/road/UISelectMilestone.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/league/statistics/StatisticsGraphs.h"
#include "ui/league/statistics/UIBattleRuneLog.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "ui/league/statistics/UIBattleStatisticsPopup.h"
#include "ui/league/statistics/UIBattleStatistics_Unit.h"
#include "ui/league/statistics/UIUserSlots.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"
#include "ui/modes/rooms/UIPrivateMatch.h"
#include "ui/modes/rooms/UIPrivateMatch_Waiting.h"
#include "ui/modes/tab/UIBattleButton.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/progress/BattlePassDataManager.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/social/Profile.h"
#include "userdata/social/Ranker.h"

namespace tarnhold {
namespace {

struct League : support::Journey {
    static Ref<UISC_LeagueMilestone> gauge() { return UIMainBattle3::instance()->shortcut_leauge; }
    static bool isTaken(int point) { return userData().milestone_manager()->GetCompleteMilestone(point); }
    static Ref<UIRanking2_Page_PlayerRank> ranking() { return UIRanking2::instance()->player_rank(); }

    // Scrolls to the milestone first, since only rows that are laid out can be found. It fails the
    // test when no row carries that number of points, rather than tapping nothing.
    void tapMilestone(int point) {
        UILeagueMilestones::instance()->ShowTargetPoint(point);
        settle();
        for (const auto& row : all<MilestonePageRewardContainBase>(UILeagueMilestones::instance()))
            if (row->leaguePoint == point) return tap(row->btn_reward_big);
        fail("no such milestone in view");
    }
    void watchPromotion() {
        const auto screen = UIRankUp::instance();
        for (int page = 0; page < 2; ++page) {
            // A page takes its tap only once its entry is over; a touch before that would merely
            // skip ahead.
            waitFor("the page's end", [&] { return screen->btn_screen->interactable; });
            wait(0.3);  // or it would be the second tap of a double tap
            touch(screen->txt_continue->node());
        }
    }
    // Expects the first page to be open already. Each touch turns one page, and the touch on the
    // third opens the chest, which is emptied before the screen may be gone.
    void watchSeasonEnd() {
        for (const char* page : {"1/3", "2/3", "3/3"}) {
            EXPECT_EQ(UISeasonEnd::instance()->txt_page->text, page);
            touch(UISeasonEnd::instance()->txt_page->node());
            wait(1.5);
        }
        EXPECT_TRUE(UINewOpenCardPack::isShown());
        closeWhatOpens();
        EXPECT_FALSE(UISeasonEnd::isShown());
    }
    void watchChallengeEnd() {
        const auto screen = waitFor<UISeasonEndChallenge>();
        EXPECT_TRUE(screen->tr_hero_root->active());
        // The screen ignores taps during its entry, so the button has to be ready first.
        waitFor("the end of its entry", [&] { return screen->btn_screen->interactable; });
        tap(screen->btn_screen);
        EXPECT_FALSE(UISeasonEndChallenge::isShown());
    }
    void watchReplay() {
        tapText("LOG_REPLAY");
        // The lobby's disappearance marks the start. Without this wait, the loop below could take
        // the old lobby for the one returned to.
        waitFor("the replay", [] { return !UIMain::isShown(); });
        waitFor<UINewMatchOver>(120);
        // A single step back may not lead all the way out, so it is repeated until the lobby is
        // there, at most 20 times.
        for (int tries = 0; tries < 20 && !UIMain::isShown(); ++tries) {
            wait(1);
            back();
        }
        settle();
    }
    void closeWhatOpens() {
        // A chest can lead to a card's own screen and back, so both count as open, and each round
        // touches whichever is there. The limit of 60 rounds keeps a screen that won't close from
        // hanging the test.
        const auto isOpen = [] { return UINewOpenCardPack::isShown() || UINewCardInfo::isShown(); };
        for (int tries = 0; tries < 60 && isOpen(); ++tries) {
            touch(UINewOpenCardPack::isShown() ? UINewOpenCardPack::instance()->node()
                                               : UINewCardInfo::instance()->node());
            wait(1);
            if (isOpen()) back();
        }
    }
};

TEST_F(League, APromotionRunsUpTheGaugeAndASkipLeavesTimeAsItWas) {
    enterLobby();
    // The next league begins at 1400, so 1420 points call for a promotion.
    standAt(*this, 1420);
    int moved_on = 0;
    gauge()->UpdateWithEffect([&] { ++moved_on; });
    waitFor("the promotion", UIRankUp::isShown);
    EXPECT_EQ(gauge()->txt_cp_value->text, "1,420");
    // The lobby may go on only after the promotion, so the callback must not have run yet.
    EXPECT_EQ(moved_on, 0);

    // Touched before the page is ready, the screen runs time a hundredfold to skip its entry. Once
    // it is closed, the product of all time scales must be 1 again, or the whole game would stay
    // fast.
    touch(UIRankUp::instance()->txt_continue->node());
    EXPECT_EQ(TimeScaleControl::product(), 100);
    watchPromotion();
    wait(0.2);
    EXPECT_FALSE(UIRankUp::isShown());
    EXPECT_EQ(TimeScaleControl::product(), 1);
    EXPECT_EQ(moved_on, 1);
}

TEST_F(League, TheGameCanBeClosedDuringAPromotion) {
    enterLobby();
    standAt(*this, 1420);
    gauge()->UpdateWithEffect([] {});
    waitFor("the promotion", UIRankUp::isShown);
    // There is nothing to compare here: the case is that quitting in the middle of the effects
    // goes through.
    quit();
}

TEST_F(League, AVictoryAtTheBorderLeadsIntoTheNextLeague) {
    enterLobby();
    // One point short of the border, so that any victory crosses it.
    standAt(*this, 1399);
    // Shows the new points without effects; otherwise the gauge would have a rise of its own to
    // tell of before the match.
    gauge()->Refresh();
    const int league_before = userData().league()->cur_league_id();
    robot::Match match(*this, GameConst::MatchType::ranked);
    UIMatchStatus2::instance()->OnClickWin();
    waitFor("the result", [] { return UINewMatchOver::instance()->part_btn->activeInScene(); }, 120);
    tap(UINewMatchOver::instance()->btn_confirm);

    waitFor("the promotion", UIRankUp::isShown, 120);
    const auto screen = UIRankUp::instance();
    EXPECT_EQ(userData().league()->cur_league_id(), league_before + 1);
    EXPECT_EQ(screen->text_league->text, userData().league()->cur_ref_league()->name());
    watchPromotion();
    wait(3);
    closeGreetings();
    EXPECT_FALSE(UIRankUp::isShown());
    // What a victory brings isn't fixed here, so the label is compared with the points the player
    // now has.
    EXPECT_EQ(gauge()->txt_cp_value->text, grouped(league::ownPoints()));
}

TEST_F(League, TheFiftiethVictoryOfAHeroIsCelebratedWithItsFrame) {
    enterLobby();
    arrange([](server::Dealing& dealing) {
        // With 49 victories noted for the hero in use, the next one is the fiftieth.
        dealing.player.notes.row("/edge", dealing.player.game().integer("hero")).set("wins", 49);
    });
    robot::Match match(*this, GameConst::MatchType::ranked);
    UIMatchStatus2::instance()->OnClickWin();
    waitFor("the result", [] { return UINewMatchOver::instance()->part_btn->activeInScene(); }, 120);
    tap(UINewMatchOver::instance()->btn_confirm);
    const auto screen = waitFor<UIHeroWinComplete>(120);
    EXPECT_EQ(screen->txt_complete_title->text, uiText("TROPHY_EDGE_NOTICE", 50));
    waitFor("its button", [&] { return screen->tr_btn_confirm->activeInScene(); });
    const Ref<Node> confirm = screen->tr_btn_confirm;
    for (int taps = 0; taps < 2; ++taps) touch(confirm);  // "To battle!" lies below it
    settle();
    EXPECT_FALSE(UIHeroWinComplete::isShown());
    // The second touch must not reach the button beneath and start the search for an opponent.
    EXPECT_FALSE(UISearchOpponent::isShown());
}

TEST_F(League, ANewcomerHearsOfTheLegendOnTheRoadOnceThePromotionIsOver) {
    enterLobby(support::Account::beginner);
    standAt(*this, 95);
    gauge()->Refresh();
    const auto playAndReturn = [&](const auto& end) {
        // The match lives only inside this function, so it is over before the caller looks at the
        // lobby.
        robot::Match match(*this, GameConst::MatchType::ranked);
        end(match);
        waitFor("the result", [] { return UINewMatchOver::instance()->part_btn->activeInScene(); }, 120);
        tap(UINewMatchOver::instance()->btn_confirm);
    };
    playAndReturn([](robot::Match&) { UIMatchStatus2::instance()->OnClickWin(); });
    waitFor("the promotion", UIRankUp::isShown, 120);
    watchPromotion();
    closeGreetings();  // the legend too, and it is shown only once a day

    // Given up on purpose: a defeat brings no promotion that would come before the notice.
    playAndReturn([](robot::Match& match) { match.surrender(); });
    tap(waitFor<UINotiLegendCard>(120)->node()->find("btn_road"));
    EXPECT_TRUE(UILeagueMilestones::isShown());
}

TEST_F(League, AGaugeThatIsCoveredLetsTheLobbyGoOn) {
    enterLobby();
    standAt(*this, 1300);
    int moved_on = 0;
    gauge()->UpdateWithEffect([&] { ++moved_on; });
    // Opens the road over the gauge while its effect is still running. The callback has to come at
    // once, as the lobby waits for it, and must not come again when the gauge is back in view.
    tap(gauge());
    EXPECT_EQ(moved_on, 1);
    back();
    wait(3);
    EXPECT_EQ(moved_on, 1);
    EXPECT_EQ(gauge()->txt_cp_value->text, "1,300");
}

TEST_F(League, TheRoadPaysEachMilestoneOnce) {
    enterLobby();
    tap(gauge());
    const auto gold = userData().game_data()->gold;
    tapMilestone(20);
    wait(3);
    // The second tap must bring nothing: 200 gold are added, not 400.
    tapMilestone(20);
    EXPECT_EQ(userData().game_data()->gold, gold + 200);

    tapMilestone(250);
    EXPECT_EQ(all<UISelectMilestone_Item>(UISelectMilestone::instance()).size(), 2);
    // The second of two rewards. Its index, 1, is what the selection is remembered by.
    tap(UISelectMilestone::instance()->items[1]);
    tap(UISelectMilestone::instance()->btn_confirm);
    wait(3);
    EXPECT_EQ(userData().milestone_manager()->GetCompleteMilestoneRewardSelection(250), 1);

    for (const int hero_and_chest : {400, 50}) {
        tapMilestone(hero_and_chest);
        wait(2);
        closeWhatOpens();
    }
    // The player gets the hero beforehand, so this milestone has no new card to give and pays in
    // gold instead.
    give(GameConst::RewardType::card, 1, 1004);
    tapMilestone(850);  // the same hero, who now brings gold
    EXPECT_TRUE(UIRewardRoot::isFlying() && !UIRewardRoot::instance()->reward_card_product);
    tapMilestone(1200);  // beyond the player's points
    // After a new start the milestones come from the server, which shows that they were really
    // taken and not just marked on the screen. The one at 1200 must still be open.
    quit();
    enterLobby();
    for (const int point : {20, 50, 250, 400, 850}) EXPECT_TRUE(isTaken(point)) << point;
    EXPECT_FALSE(isTaken(1200));
}

TEST_F(League, WhoLooksAtACardOfALeagueComesBackStepByStep) {
    enterLobby();
    tap(gauge());
    UILeagueMilestones::instance()->ShowTargetPoint(1400);
    settle();
    tap(all<MilestonePageLeague>(UILeagueMilestones::instance()).at(0)->node()->find("head/fields"));
    tap(all<UICardItem_BattleField>(UIBattleFieldInfo::instance()).at(0));
    EXPECT_TRUE(UICardInfo::isShown());
    back();
    EXPECT_TRUE(UIBattleFieldInfo::isShown());
    // One step back leads to the league's cards, not straight to the road beneath them.
    EXPECT_FALSE(UILeagueMilestones::isShown());
    back();
    EXPECT_TRUE(UILeagueMilestones::isShown());
}

TEST_F(League, ANewTagIconAndNameAreSeenByOthers) {
    enterLobby();
    // Kept for the second device, where another account opens this profile by its id.
    const int own_id = league::ownId();
    tap(UIAccount::instance()->btn_profile);
    tap(UIProfile::instance()->profilePageBasic->btn_edit->child(1));
    const auto edit = UIProfileEdit::instance();
    tap(all<ProfileNameTagItem>(edit).at(0));
    tapText("PROFILE_EDIT_ICON");
    tap(all<ProfileIconItem>(edit).at(3));
    tapText("PROFILE_EDIT_NAME");

    const auto page = all<ProfileEditPageRename>(edit).at(0);
    // A name of one letter is turned down with a notice, and the page stays open for the next try.
    page->input_field->set("x");
    tap(page->btn_change);
    EXPECT_TRUE(sees(uiText("NAMECARD_CHANGE_ALARM")));
    page->input_field->set("Hallveig");  // a resident's
    tap(page->btn_change);
    EXPECT_TRUE(sees("MENU_BUTTON_RENAME_FAIL"));
    confirm();
    // The blanks at both ends are dropped, while the tag is kept as ordinary letters. The label
    // therefore holds the escaped form, and the other player's data the bare "<b>Wren".
    page->input_field->set(" <b>Wren ");
    tap(page->btn_change);
    confirm();
    EXPECT_FALSE(UIProfileEdit::isShown());
    EXPECT_EQ(UIAccount::instance()->account_name->text, league::literal("<b>Wren"));
    const int icon = userData().game_data()->player_icon;
    EXPECT_NE(icon, 1);

    quit();
    takeAnotherDevice();
    enterLobby(support::Account::beginner);
    UIProfile::open(own_id);
    settle();
    const auto seen = UIProfile::instance()->profile->user_game_data;
    EXPECT_EQ(std::tuple(seen->name, seen->name_tag, seen->player_icon), std::tuple("<b>Wren", 1, icon));
}

TEST_F(League, AnIconIsKeptAlsoByWhoLeavesThroughATabAndARefusedOneIsSentOnce) {
    enterLobby();
    // Picks the tile at a place in the list and returns its icon's id. It doesn't leave the
    // screen, because leaving is what sends the choice.
    const auto choose = [&](std::size_t place) {
        tap(UIAccount::instance()->btn_profile);
        tap(UIProfile::instance()->profilePageBasic->btn_edit->child(1));
        tapText("PROFILE_EDIT_ICON");
        const auto tile = all<ProfileIconItem>(UIProfileEdit::instance()).at(place);
        tap(tile);
        return tile->ref_player_icon->id;
    };
    const int kept = choose(3);
    openTab(LobbyTab::adventure);
    EXPECT_EQ(userData().game_data()->player_icon, kept);

    choose(1);
    // Set just before the tab is changed, so that it hits the call that sends the icon.
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    openTab(LobbyTab::battle);
    EXPECT_TRUE(sees(uiText("ERROR_SERVER_RESPONSE_FAIL", NetConst::ErrorCode::INVALID_CONDITION)));
    // The icon that was kept before is chosen again. Stepping back must then leave it as it is,
    // and the refused one must not be sent a second time.
    EXPECT_EQ(choose(3), kept);
    back();
    EXPECT_EQ(userData().game_data()->player_icon, kept);
}

TEST_F(League, RankingsGrowAtTheirEndAndDropAnswersOfAnotherView) {
    enterLobby();
    UIRanking2::instance()->Show(0, 0);
    settle();
    const auto list = ranking()->lsr_ranerk;
    EXPECT_EQ(list->totalCount, 20);
    // Dragging at the end fetches the rest, 17 more rows after the first 20. The number of pulls
    // is limited so that a list that doesn't grow fails the next check.
    for (int pulls = 0; pulls < 12 && list->totalCount == 20; ++pulls) drag(list->node(), {0, 300});
    EXPECT_EQ(list->totalCount, 37);

    // The last season's answer comes when the player has gone back to this one.
    network().next(robot::WatchedNetwork::Mishap::stalls);
    // There and back again, while the answer for the last season is held up.
    for (int switches = 0; switches < 2; ++switches) touch(ranking()->tr_btn_prev_season);
    network().release();
    settle();
    // The late answer has been let through by now. Had it been taken, the list would show rows of
    // the season that was left.
    EXPECT_EQ(list->totalCount, 20);
    turnWheel(list->node(), 60);
    EXPECT_EQ(list->totalCount, 37);
    tap(ranking()->tr_btn_prev_season);
    EXPECT_EQ(list->totalCount, 36);
    EXPECT_EQ(ranking()->txt_my_rank->text, "-");

    EXPECT_EQ(std::ranges::count(ranking()->GetRanker(0)->league_card, 0), 0);  // the cards of that season

    // Noted before the tap, as the profile has to belong to the player in the first row.
    const std::string best = ranking()->GetRanker(0)->name;
    tap(list->rows().at(0));
    EXPECT_EQ(UIProfile::instance()->profile->user_game_data->name, best);
    back();
    EXPECT_TRUE(UIRanking2::isShown());
}

TEST_F(League, ASeasonEndsWithItsChestItsRecordAndFewerPoints) {
    enterLobby();
    standAt(*this, 2000);
    UILeagueMilestones::instance()->Show();
    settle();
    const auto gold = userData().game_data()->gold;
    for (int lost = 0; lost < 7; ++lost)  // until the client gives up, and asks anew
        network().next(robot::WatchedNetwork::Mishap::answer_lost);
    endSeason(*this);
    // The end is told with the points the season closed on; the gauge shows the lowered ones only
    // afterwards, 1,700 for 2,000.
    EXPECT_EQ(UISeasonEnd::instance()->txt_score->text, "2,000");
    watchSeasonEnd();
    EXPECT_GT(userData().game_data()->gold, gold);
    EXPECT_EQ(UINewOpenCardPack::instance()->prepare_data.typed_amount[GameConst::RewardType::gold],
              userData().game_data()->gold);      // as it was counted out of the chest
    EXPECT_FALSE(UILeagueMilestones::isShown());  // which would speak of the old season
    EXPECT_EQ(gauge()->txt_cp_value->text, "1,700");

    pass(TimeSpan::fromSeconds(60));
    quit();
    enterLobby();  // no second chest
    EXPECT_FALSE(UISeasonEnd::isShown());
    tap(UIAccount::instance()->btn_profile);
    tapText("PROFILE_TAB_SEASONS");
    // The record keeps the points from before they were lowered.
    EXPECT_EQ(UIProfile::instance()->profilePageSeasonRecord()->txt_cur_season_last_point->text, "2,000");
}

TEST_F(League, TheEndOfASeasonIsSeenBeforeTheNews) {
    enterLobby();
    standAt(*this, 2000);
    // Prepared before the season ends, so that both are due at the next start and their order can
    // be seen.
    announceNews(*this);
    quit();
    // On the day on which the fair opens again.
    DateTime::moveClock(TimeSpan::fromMilliseconds(server::Clock::month + 12 * server::Clock::day));
    launch();
    waitFor<UISeasonEnd>(60);
    wait(3);
    // The news is due as well but has to wait until the last page and the chest are done with.
    EXPECT_FALSE(UILoginNotice::isShown());
    watchSeasonEnd();
    waitFor<UILoginNotice>();
}

TEST_F(League, ASeasonsEndWaitsWhileAMatchIsNear) {
    enterLobby();
    playChallenge(*this);
    standAt(*this, 2000);
    // A co-op match on record, besides the challenge played above, gives the seasons something to
    // end with.
    arrange([](server::Dealing& dealing) { recordPlay(dealing, runningSeason(dealing.server), {.matches = 1}); });
    tap(UIMainBattle3::instance()->battle_buttons->btn_ranked);
    ASSERT_TRUE(sees("EXPEDITION_LOBBY_BOX_FULL_ALARM"));
    pass(TimeSpan::fromMilliseconds(server::Clock::month));
    wait(3);
    // The season is over, but the question about the full box is still open and a ranked match may
    // follow from it.
    EXPECT_FALSE(UISeasonEnd::isShown());

    // Both are told of while the player opens a room.
    for (int season = 0; season < 2; ++season) network().next(robot::WatchedNetwork::Mishap::answer_late);
    touch(UIPopupRoot::newest()->buttons[1]->node());
    // The client has asked about the season by now, and the answers are on their way while the
    // player moves on.
    waitFor("the question for it", [] { return UISeasonEnd::instance()->is_product; });
    openTab(LobbyTab::adventure);
    tapText("FREEBATTLE_GAMESETUP_TITLE");
    tap(UIPrivateMatch::instance()->btn_create_room);
    const auto room = waitFor<UIPrivateMatch_Waiting>();
    network().release();
    wait(3);
    // The answers have come, but somebody who waits in a room may be called into a match at any
    // moment.
    EXPECT_FALSE(UISeasonEnd::isShown() || UISeasonEndChallenge::isShown());
    tap(room->btn_cancel);
    waitFor<UISeasonEnd>();
    wait(3);
    // The league's season is told of first and the challenge's after it, so the two must be
    // watched in this order.
    watchSeasonEnd();
    watchChallengeEnd();
}

TEST_F(League, ASeasonsEndIsToldOfBehindAReplay) {
    enterLobby();
    standAt(*this, 2000);
    playAndOpenLog(*this);
    // Holds the answers back until the replay runs, so that they arrive while the lobby is gone.
    for (int answer = 0; answer < 3; ++answer) network().next(robot::WatchedNetwork::Mishap::answer_late);
    DateTime::moveClock(TimeSpan::fromMilliseconds(server::Clock::month));
    waitFor("the question for it", [] { return UISeasonEnd::instance()->is_product; });
    tapText("LOG_REPLAY");
    waitFor("the replay", [] { return !UIMain::isShown(); });
    network().release();
    wait(2);
    // Nothing may open over the replay; it is shown once the lobby has returned.
    EXPECT_FALSE(UISeasonEnd::isShown());
    for (int tries = 0; tries < 20 && !UIMain::isShown(); ++tries) {
        wait(1);
        back();
    }
    waitFor<UISeasonEnd>();
    wait(1.2);
    watchSeasonEnd();
}

TEST_F(League, InThreeMonthsEverySeasonEndsOnceAndBeginsAnew) {
    enterLobby();
    int hero = userData().challenge_mode_data_manager()->user_challenge_mode->season_hero;
    std::set<int> lent;
    // Starting in the first season, three ends lead into seasons 2, 3 and 4.
    for (int season = 2; season <= 4; ++season) {
        standAt(*this, 2000);
        playChallenge(*this);
        // Points, a used-up allowance and a bought package are left behind in each season, so that
        // there is something to be reset at its end.
        give(GameConst::RewardType::battle_pass_point, 400);
        arrange([](server::Dealing& dealing) {
            recordPlay(dealing, runningSeason(dealing.server), {.matches = 1});
            dealing.player.rows.row("/user/challengemode").set("season_play_free_count", 0);
            server::SyncRow& package = dealing.player.rows.row("/user/shop/season/package/product", 501);
            // Bought once in the round before, so a count of 0 shows that the new season has
            // cleared it.
            EXPECT_EQ(package.integer("purchase_count"), 0);
            package.set("purchase_count", 1);
        });
        endSeason(*this);
        watchSeasonEnd();
        watchChallengeEnd();

        const UserChallengeMode& challenge = *userData().challenge_mode_data_manager()->user_challenge_mode;
        const UserBattlePass& pass = *userData().battle_pass_data_manager()->battle_pass;
        // Challenge, pass, co-op and league each keep a number of their own, and all four must
        // have moved on together.
        EXPECT_EQ((std::vector{challenge.season_seq, pass.season_seq,
                               userData().coop_pve_manager()->user_coop_pve->season_seq,
                               userData().league()->cur_season_seq}),
                  std::vector(4, season));
        // exchange() stores the new hero and returns the one before, so each round compares two
        // seasons in a row.
        EXPECT_NE(std::exchange(hero, challenge.season_hero), challenge.season_hero);
        EXPECT_EQ(challenge.season_play_free_count, 5);
        EXPECT_EQ((std::pair{pass.point, pass.mission_step}), std::pair(0, 0));
        EXPECT_EQ(UIMainBattle3::instance()->shortcut_battlepass->txt_pass_count->text, "0");
        Rows<RefActor> cards;
        userData().getCoopSeasonCardActors(cards);
        EXPECT_EQ(cards.size(), 3);
        for (const auto& card : cards) lent.insert(card->id);
        wait(5);
        // Given time to come a second time, neither screen may do so.
        EXPECT_FALSE(UISeasonEnd::isShown() || UISeasonEndChallenge::isShown());
    }
    // Three seasons with three cards each make nine only if no card is lent twice among them.
    EXPECT_EQ(lent.size(), 9);  // the fourth season has those of the first
}

TEST_F(League, AChallengeSeasonEndsWithThePlayersRecord) {
    enterLobby();
    endChallengeSeason(*this);
    const auto screen = UISeasonEndChallenge::instance();
    EXPECT_TRUE(screen->challege_hero->txt_score->text.starts_with("5:12"));
    EXPECT_EQ(screen->unit_icon_root->children().size(), 6);
    watchChallengeEnd();
    // The screen's effects must not leave the game's time altered.
    EXPECT_EQ(TimeScaleControl::product(), 1);
}

TEST_F(League, AChallengeUnderWayGoesOnWithTheNextSeasonsHero) {
    enterLobby();
    playChallenge(*this);
    openTab(LobbyTab::adventure);
    wait(0.5);
    tapText("MODE_CHALLENGE_TITLE");
    const auto challenge = UIChallengeModeInfo::instance();
    const int hero = challenge->this_season_hero_id;
    // Leads to the choice of a deck, which stays open while the season changes beneath it.
    tap(challenge->btn_start);
    const auto choice = waitFor<UISelectCardDeck>();
    endSeason(*this);
    watchSeasonEnd();
    watchChallengeEnd();
    EXPECT_NE(challenge->this_season_hero_id, hero);
    // The season's hero has the first place in the deck, so a choice already begun has to swap it
    // too.
    EXPECT_EQ(choice->GetSelectedDeck().at(0)->id, challenge->this_season_hero_id);
    back();
    // The time reached belonged to the old season, and the new one has none yet.
    EXPECT_EQ(challenge->txt_acc_time->text, "-");
}

TEST_F(League, ABattleLogLeadsToRunesStatisticsAndTheReplay) {
    enterLobby();
    playAndOpenLog(*this);
    EXPECT_TRUE(sees("BATTLE_RESULT_DEFEAT"));
    tapText("LOG_RUNES");
    EXPECT_TRUE(UIBattleRuneLog::isShown());
    back();

    // Only the next call is refused, so the same button must work when it is tapped again.
    refuseNext(NetConst::ErrorCode::INVALID_MATCH_ID);
    tapText("LOG_STATISTICS");
    EXPECT_TRUE(sees("ERROR_LOAD_REPLAY"));
    tapText("LOG_STATISTICS");
    const auto graphs = all<UIBattleStatistics_LineGraph>(UIBattleStatistics::instance());
    ASSERT_EQ(graphs.size(), 2);
    // The second graph is the one for mana; a filled gauge shows that numbers from the match have
    // arrived.
    EXPECT_GT(graphs[1]->gauge_my->fill_amount, 0);  // the player has spent mana
    back();

    watchReplay();
    // A replay leads back to the tab from which it was started: here the battle tab, and below the
    // guild's, with the profile closed.
    EXPECT_TRUE(UIMainBattle3::isShown());

    openTab(LobbyTab::social);
    tap(UIAccount::instance()->btn_profile);
    tapText("PROFILE_TAB_BATTLES");
    tap(all<ProfileBattleLogItem_1v1>(UIProfile::instance()).at(0));
    watchReplay();
    EXPECT_FALSE(UIProfile::isShown());
    EXPECT_TRUE(UIGuild::isShown());
}

TEST_F(League, ACoopBattleHasItsRowAndStatistics) {
    enterLobby();
    robot::Match(*this, GameConst::MatchType::co_op_pve).end();
    closeGreetings();
    tap(UIAccount::instance()->btn_profile);
    tapText("PROFILE_TAB_BATTLES");
    const auto page = engine::findActive<UIProfilePage_BattleLog>();
    // The same entry is shown under both types. Its real one comes last, so the statistics opened
    // afterwards are asked for with the type that was played.
    for (const auto type : {GameConst::MatchType::guild_coop_pve, GameConst::MatchType::co_op_pve}) {
        page->GetMatchLog(0)->match_type = type;
        // Rows take their contents when they are filled, so the changed type shows only after
        // this.
        page->scrollRect->RefillCells();
        EXPECT_TRUE(all<ProfileBattleLogItem_1v1>(page).at(0)->tr_txt_wave->activeInScene());
    }
    tap(all<ProfileBattleLogItem_1v1>(page).at(0));
    tapText("LOG_STATISTICS");
    EXPECT_TRUE(UIBattleStatistics::isShown());
    back();
    EXPECT_TRUE(UIProfile::isShown());
}

TEST_F(League, TeamsHaveStatisticsOfEachMember) {
    enterLobby();
    openTeamStatistics(*this, 40);
    const auto screen = UIBattleStatistics::instance();
    // Three players on each of two sides.
    EXPECT_EQ(all<UIBattleStatistics_Unit_UserItem3v3>(screen).size(), 6);
    const auto graphs = all<UIBattleStatistics_LineGraph>(screen);
    ASSERT_EQ(graphs.size(), 2);
    EXPECT_GT(graphs[1]->gauge_my->fill_amount, 0);
    tap(graphs[1]->tr_tooltip_3v3);
    EXPECT_EQ(all<UIUserSlot_UseMana>(waitFor<UIBattleStatisticsPopup>()).size(), 6);
    back();
    EXPECT_TRUE(UIBattleStatistics::isShown());
}

TEST_F(League, ARunningMatchIsListedAndWatched) {
    enterLobby();
    // Called on the spot so that the match object, and with it both players, is gone at the
    // closing brace. Only the id remains, to recognise the running match by.
    const auto match_id = [this] {
        robot::Match match(*this, GameConst::MatchType::ranked, robot::Match::Seat::upper);
        wait(8);
        return match.room().getMatchID();
    }();
    // Both players leave, and a deserted match lasts only so many frames: they pass slowly while the watcher starts up.
    const auto setFrameSeconds = [this](double seconds) {
        servers().run([&] { servers().battle().settings().frame_seconds = seconds; });
    };
    // That server goes by the real clock, for which the frames of a watcher don't wait by themselves.
    const auto watchUntil = [this](const std::string& what, const std::function<bool()>& holds) {
        const auto holdsLater = [&] {
            // Gives the server's thread real time between two looks, up to 1200 times as far as
            // waitFor() allows.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            return holds();
        };
        waitFor(what, holdsLater, 1200);
    };
    // Half a second for each frame, ten times as long as while the match is watched below.
    setFrameSeconds(0.5);
    takeAnotherDevice();
    enterLobby();
    UIBattleWatchDev::instance()->Show();
    settle();
    const auto rows = all<UIBattleWatchDev_Item>(UIBattleWatchDev::instance());
    ASSERT_EQ(rows.size(), 1);
    EXPECT_TRUE(rows[0]->info->text.starts_with(formatText("match_id[{0}]", match_id)));

    tap(rows[0]->btn_watch);
    waitFor("the battle", UIMatchStatus2::isShown, 120);
    const auto room = engine::findAny<MatchClient>()->getLogicMatchRoom();
    EXPECT_EQ(room->getMatchID(), match_id);
    setFrameSeconds(0.05);
    // Remembers the frame at which watching began and asks for more than 20 after it, so a picture
    // that stands still doesn't pass.
    watchUntil("the match to go on", [&, seen = room->getFrame()] { return room->getFrame() > seen + 20; });
    EXPECT_FALSE(UIBattleWatchDev::instance()->node()->activeInScene());

    // Slowed again, or the deserted match could end before it is watched a second time.
    setFrameSeconds(0.5);
    const auto waitForLobby = [this] {
        // The lobby alone isn't enough: the old match client has to be gone too, or the next look
        // for one could find it.
        waitFor("the lobby", [] { return UIMain::isShown() && !engine::findAny<MatchClient>(); }, 120);
        settle();
        closeGreetings();
    };
    // The menu is tapped only once the search screen has made way for the battle.
    waitFor("the hand-over", [] { return !UISearchOpponent::isShown(); });
    tap(UIMatchStatus2::instance()->btn_menu);
    tapText("REPLAY_CLOSE");
    waitForLobby();

    UIBattleWatchDev::instance()->Show();
    settle();
    tap(all<UIBattleWatchDev_Item>(UIBattleWatchDev::instance()).at(0)->btn_watch);
    waitFor("the battle", UIMatchStatus2::isShown, 120);
    // A hundred times faster than before, so that the match, in which nobody plays, soon runs to
    // its end.
    setFrameSeconds(0.005);
    const auto result = UINewMatchOver::instance();
    // This time the watcher stays until the result and leaves through its button, not through the
    // menu.
    watchUntil("the result of who stays away", [=] { return result->part_btn->activeInScene(); });
    tap(result->btn_confirm);
    waitForLobby();
}

}  // namespace
}  // namespace tarnhold
