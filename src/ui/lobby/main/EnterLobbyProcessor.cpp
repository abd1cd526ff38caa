/*
 * Leads a player who enters the lobby through the screens that await them, one at a time.
 * PrepareEnterJob has to come first: it stores the reason and blocks the time job mask.
 * StartEnterProcess then picks a list of jobs by that reason and by whether the player still lacks
 * a name, and run awaits them in order. A job lowers the screen lock while the player has a screen
 * to deal with and raises it again for its successor. PostEndJob refreshes the mask at the end.
 */
#include "ui/lobby/main/EnterLobbyProcessor.h"

#include "app/root/MainControl.h"
#include "core/services/LocalPref.h"
#include "engine/loop/Loop.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/shop/RefEvent.h"
#include "ui/collection/packs/UINotiLegendCard.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/Kit.h"
#include "ui/guild/home/UIGuild.h"
#include "ui/league/logs/UIHeroWinComplete.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UISC_Menu.h"
#include "ui/modes/practice/UINewPracticeMode.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shared/Answers.h"
#include "ui/shop/vip/UIMembershipReward.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/honor/InfoCollecterClient.h"
#include "userdata/mail/NoticeManager.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {
namespace {

// Who has left is greeted on when they come back. Until then contents are renewed as usual.
Routine awaitTab(int tab) {
    // For a player who is still on the tab the mask simply stays blocked.
    if (!UIMain::isAwayFrom(tab)) co_return;
    UIMain::instance()->ReFreshMask();
    while (UIMain::isAwayFrom(tab)) co_await NextFrame{};
    UIMain::instance()->BlockTimeJobMask();
}

// The player has the screen for as long as it is shown.
template <class Screen>
Routine leaveToPlayer() {
    // Noted before the wait, because the player may go to another tab from the screen. The process
    // then resumes only when they are back on this one.
    const int tab = UIMenu::instance()->CurrentSelectedMenu();
    UIScreenLock::Hide();
    while (Screen::isShown()) co_await NextFrame{};
    // The lock is still down here, so the player can move about in the other tabs for as long as
    // they like.
    co_await awaitTab(tab);
    UIScreenLock::Show();
}

// When the start-up has already asked for it, the player sees it to its end before anything else opens.
Routine letSeasonEndPass() {
    const auto screen = UISeasonEnd::instance();
    // Leaves the lock as it is when there is nothing to wait for. Otherwise both conditions below
    // have to end, since the flag can be set while the screen isn't shown.
    if (!screen->is_product) co_return;
    UIScreenLock::Hide();
    while (screen->is_product || UISeasonEnd::isShown()) co_await NextFrame{};
    UIScreenLock::Show();
}

// Reports the change of season and waits for the answer, then for UISeasonEnd to close. If that
// screen isn't shown by then, leaveToPlayer doesn't wait for it.
class SeasonEndJob : public IJobBase {
public:
    Routine DoJob(EnterReason) override {
        if (!userData().IsChangeSeason) co_return;
        // Shared with the callback, which may still be called after this coroutine has been
        // stopped; a plain local variable would be gone by then.
        const auto answered = std::make_shared<bool>(false);
        UIMain::instance()->SendChangeSeasonInfo([answered] { *answered = true; });
        co_await Seconds{0.1};
        UIScreenLock::Hide();
        while (!*answered) co_await NextFrame{};
        co_await leaveToPlayer<UISeasonEnd>();
    }
};

// Once a day, however often the player comes back.
class LoginImageNoticeJob : public IJobBase {
    Routine DoJob(EnterReason) override {
        if (!UILoginNotice::CheckShow()) co_return;
        // Holds three states: empty while the query runs, then true or false. The loop below waits
        // for either answer, so a failure ends the job instead of holding up those that follow.
        const auto success = std::make_shared<std::optional<bool>>();
        NoticeManager::instance()->getNotices([success](bool ok) { *success = ok; });
        while (!success->has_value()) co_await NextFrame{};
        if (!**success) co_return;
        UILoginNotice::instance()->UpdateNoticeList();
        co_await Seconds{0.1};
        co_await leaveToPlayer<UILoginNotice>();
    }
};

// Shows the attendance events that have a day to claim, one after the other. A login shows them
// each time, any other return at most once per local day.
class LoginAttendanceJob : public IJobBase {
    // The key under which the time is stored. With another text the stored time would no longer be
    // found.
    static constexpr int next_show = hash31("event_reward_attendance");

    static Rows<RefEventPanelAttendance> GetActivatedandRewardableAttendanceEvents() {
        Rows<RefEventPanelAttendance> events;
        for (const auto& event : UIEventReward2::instance()->FindActivatedAttendances())
            if (UIEventReward2::hasClaimableDay(event->id)) events.push_back(event);
        return events;
    }

    Routine DoJob(EnterReason reason) override {
        const auto events = GetActivatedandRewardableAttendanceEvents();
        if (events.empty()) co_return;
        // Comes before the checks below, so the button is refreshed even when the screens are held
        // back.
        UISC_Menu::refreshOnBattleTab(SCMenuType::Event);
        const auto tutorial = UITutorial_TEST::instance();  // shows a newcomer the same before its first offer
        // Leaves before the time is stored, so the player's turn for today isn't used up.
        if (tutorial->cur_main_step_index() == UITutorial_TEST::starter_package && tutorial->isRemainShowPackageStep())
            co_return;
        const DateTime now = DateTime::localNow();
        // With nothing stored the default is now, which isn't later than now, so the screens are
        // shown. After a showing at 14:00 the stored time is midnight: a return at 20:00 ends
        // here, one at 00:05 goes on.
        if (reason != EnterReason::Login && LocalPref::getDateTime(next_show, now) > now) co_return;
        // Stored before the first screen opens, so a process that is stopped halfway doesn't start
        // over on the next return from battle.
        LocalPref::setDateTime(next_show, nextLocalMidnight());

        for (const auto& event : events) {
            if (!UIEventReward2::hasClaimableDay(event->id)) continue;  // taken meanwhile
            if (UIEventReward2::isMonthly(event->id)) {
                UIEventAttendanceReward::instance()->Show(event);
                co_await leaveToPlayer<UIEventAttendanceReward>();
            } else {
                UIEventReward2::instance()->Show(event);
                co_await leaveToPlayer<UIEventReward2>();
            }
        }
        UIAccount::instance()->RestoreLayer();
    }
};

// Renews a running membership whose refresh time has come, and shows its reward once the server
// has confirmed.
class RubyMemberShipJob : public IJobBase {
    static Shared<UserShopMemberShip> FindMembership() {
        // The first row that hasn't expired is taken; further ones aren't looked at.
        for (const auto& [slot, row] : userData().premidum_shop_manager()->dic_user_shop_member_ship)
            if (!row->isExpired()) return row;
        return {};
    }

    Routine DoJob(EnterReason) override {
        const auto membership = FindMembership();
        // The refresh time is compared in UTC, unlike the local midnight of the attendance job.
        if (!membership || membership->next_refresh_time > DateTime::utcNow()) co_return;
        const auto success = std::make_shared<std::optional<bool>>();
        HttpClient::RefreshTimeBasedContent(
            GameConst::TimeBasedContentType::membership,
            inBackground(UIMain::instance(),
                         {.always = [success](const MsgPackMessage& answer) { *success = answer.succeeded(); }}));
        while (!success->has_value()) co_await NextFrame{};
        if (!**success) co_return;
        UIMembershipReward::instance()->Show(membership);
        co_await leaveToPlayer<UIMembershipReward>();
    }
};

class BattleEndResultJob : public IJobBase {
    Routine DoJob(EnterReason reason) override {
        const int tab = UIMenu::instance()->CurrentSelectedMenu();
        // Lives in this coroutine's frame and so outlasts the awaited DoJob, which is a coroutine
        // bound to this object.
        SeasonEndJob season_end;
        if (tab == LobbyTab::social) UIGuild::instance()->ReserveOpenPageBattle(1);
        // The battle tab sees to the season itself.
        if (tab == LobbyTab::battle)
            co_await UIMainBattle3::instance()->StartRewawrdEffect_();
        else
            co_await season_end.DoJob(reason);
        if (UINewPracticeMode::isShown()) UINewPracticeMode::instance()->ClearCheck();
        // Raises the lock whichever branch has run, so that the next job finds it up.
        UIScreenLock::Show();
    }
};

// Waits on is_product() instead of using leaveToPlayer, and so doesn't wait for the player to
// return to the tab either. Without new frames it leaves the lock untouched.
class HeroFramesJob : public IJobBase {
    Routine DoJob(EnterReason) override {
        const auto screen = UIHeroWinComplete::instance();
        const auto earned = screen->takeNewFrames();
        if (earned.empty()) co_return;
        screen->Setup(earned);
        screen->ShowHeroWinComplete();
        UIScreenLock::Hide();
        while (screen->is_product()) co_await NextFrame{};
        UIScreenLock::Show();
    }
};

// Opens its screen without waiting for it to close. It therefore belongs at the end of the list,
// or the next job would open its own screen on top.
class LegendCardJob : public IJobBase {
    Routine DoJob(EnterReason) override {
        // After a new league, and all that it unlocks, the legend waits for the next return.
        if (!UIRankUp::instance()->takePresented()) UINotiLegendCard::instance()->Check_N_Show();
        // Makes the body a coroutine; without it the function would have to return a Routine of
        // its own.
        co_return;
    }
};

class PackageArrivalJob : public IJobBase {
    Routine DoJob(EnterReason) override { co_return; }
};

}  // namespace

EnterLobbyProcessor& EnterLobbyProcessor::instance() {
    static EnterLobbyProcessor processor;
    return processor;
}

// Blocks the mask here already, so nothing is renewed between this call and StartEnterProcess.
void EnterLobbyProcessor::PrepareEnterJob(EnterReason reason) {
    UIMain::instance()->BlockTimeJobMask();
    process_reason = reason;
}

void EnterLobbyProcessor::StartEnterProcess() {
    using enum LoginJobType;
    constexpr int funnel_step = 18;
    const bool is_login = process_reason == EnterReason::Login;
    const bool has_no_name = UITutorial_TEST::instance()->isRemainNickNameChange();
    // A player without a name sees no job at login, but the mask that PrepareEnterJob has blocked
    // must still be refreshed.
    if (has_no_name && is_login) return PostEndJob();

    // The season has its own job only at login. After a battle BattleEndResult deals with it, so
    // listing SeasonEnd there would handle it twice.
    const std::vector jobs = is_login      ? std::vector{LoginImageNotice, LoginAttendance, RubyMemberShip, SeasonEnd}
                             : has_no_name ? std::vector{BattleEndResult}
                                           : std::vector{BattleEndResult, HeroFrames,     LoginImageNotice,
                                                         LoginAttendance, RubyMemberShip, LegendCard};
    // Ends a run that is still going, so two never compete for the lock. The PostEndJob of the new
    // run then serves for both.
    StopEnterProcess();
    enter_main_routine = start(MainControl::instance(), run(jobs));
    // The processor is a static object and outlives the world, so it has to let go of the routine
    // when the world ends.
    engine::atWorldEnd([this] { enter_main_routine = {}; });
    if (MainControl::instance()->is_new_user) MainControl::SendClientLog(funnel_step);
}

// Takes the list by value, since the coroutine goes on after the caller's own list is gone.
Routine EnterLobbyProcessor::run(std::vector<LoginJobType> jobs) {
    UIScreenLock::Show();
    co_await letSeasonEndPass();
    // The job belongs to the if statement and lives until its coroutine has ended. A null job is
    // passed over.
    for (const LoginJobType type : jobs)
        if (const auto job = CreateJob(type)) co_await job->DoJob(process_reason);
    UIScreenLock::Hide();
    PostEndJob();
}

std::unique_ptr<IJobBase> EnterLobbyProcessor::CreateJob(LoginJobType type) {
    switch (type) {
        case LoginJobType::SeasonEnd:
            return std::make_unique<SeasonEndJob>();
        case LoginJobType::LoginImageNotice:
            return std::make_unique<LoginImageNoticeJob>();
        case LoginJobType::RubyMemberShip:
            return std::make_unique<RubyMemberShipJob>();
        case LoginJobType::LoginAttendance:
            return std::make_unique<LoginAttendanceJob>();
        case LoginJobType::BattleEndResult:
            return std::make_unique<BattleEndResultJob>();
        case LoginJobType::HeroFrames:
            return std::make_unique<HeroFramesJob>();
        case LoginJobType::LegendCard:
            return std::make_unique<LegendCardJob>();
        case LoginJobType::PackageArrival:
            return std::make_unique<PackageArrivalJob>();
    }
    // Reached by a number that names no enumerator. Having no default case lets the compiler warn
    // when a new type is forgotten above.
    return nullptr;
}

void EnterLobbyProcessor::PostEndJob() {
    UIMain::instance()->ReFreshMask();
    userData().info_collecter_client()->SendCompleteMission();
}

}  // namespace tarnhold
