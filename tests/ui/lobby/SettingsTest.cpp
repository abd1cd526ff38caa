/*
 * Works the settings screen and checks that each choice takes effect at once and, where it should
 * last, survives a restart. Volume, coupons, vibration and language need one device; the account
 * cases link an account under a name, move to a second device and then claim, delete or lose it.
 * The id held by HttpClient tells which account is in use, so the cases note it before they change
 * devices. Network mishaps and a full disk are laid over single steps to see that no account is
 * lost on the way.
 */
#include <regex>

#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "engine/widgets/InputField.h"
#include "net/api/HttpClient.h"
#include "platform/StandInPanel.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/RefString.h"
#include "robot/Match.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "support/FullDisk.h"
#include "support/Journey.h"
#include "ui/collection/castle/UICastleStatPopup.h"
#include "ui/framework/Kit.h"
#include "ui/league/road/UIBattleFieldInfo.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/settings/UIChooseAccount.h"
#include "ui/lobby/settings/UIInputCoupon.h"
#include "ui/lobby/settings/UIOption2.h"
#include "ui/lobby/settings/UISelectLanguage.h"
#include "ui/shared/UIBubbleMenu.h"
#include "userdata/UserDataManager.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

struct Settings : support::Journey {
    Ref<UIOption2> openSettings() {
        tap(UIAccount::instance()->node()->find("menu"));
        tapText("MENU_SETTINGS");
        return waitFor<UIOption2>();
    }

    void linkAs(const std::string& name) {
        // Needs the settings to be open. If the panel does not appear, the tap alone has started
        // the linking and the name is not used.
        tap(UIOption2::instance()->btn_connect);
        if (!StandInPanel::shown()) return;  // it knows the player already
        StandInPanel::shown()->input_name->set(name);
        tap(StandInPanel::shown()->btn_yes);
    }

    // Links the account, and opens the settings of a second device that has a new one. Answers the linked one.
    int linkAndTakeAnotherDevice() {
        // Has to be read before the change of device, after which the client has the id of the new
        // account.
        const int linked = HttpClient::instance()->client_id();
        openSettings();
        linkAs("aldith");
        takeAnotherDevice();
        enterLobby(support::Account::beginner);
        openSettings();
        return linked;
    }

    // The one that is linked to this name already.
    void chooseAccountOf(const std::string& name) {
        linkAs(name);
        tap(waitFor<UIChooseAccount>()->btn_old);
        confirm();
    }
    void waitForAccount(const std::string& what, const std::function<bool(int user_id)>& is_meant) {
        // The id may change before the lobby is back, so both are awaited. Greetings are closed
        // last, as they would lie over the buttons that the caller taps next.
        waitFor(what, [&] { return is_meant(HttpClient::instance()->client_id()) && UIMain::isShown(); });
        settle();
        closeGreetings();
    }
};

TEST_F(Settings, VolumesAreKeptAndACodeIsGoodOnce) {
    enterLobby();
    const auto letters = [] { return UserMailManager::instance()->mail_list().size(); };
    const auto before = letters();
    const Ref<Node> music = openSettings()->slider_bgm->node()->parent();
    // One step up and two down must end at 0.8, in the sound and in the stored value alike. The
    // default of 1 given to getFloat makes the check fail if nothing was stored.
    for (const char* button : {"plus", "minus", "minus"}) tap(music->find(button));
    EXPECT_NEAR(SoundControl::bgm_volume(), 0.8, 1e-4);
    EXPECT_NEAR(LocalPref::getFloat(Const::PrefID_Sound_BgmVolume, 1), 0.8, 1e-4);

    // The order matters: an unknown code is refused, the good one is accepted in spite of the
    // blanks around it, and the same code is refused the second time.
    for (const auto& [code, answer] : {std::pair{"NOPE", "POPUP_COUPON_ERROR_1"},
                                       {" WELCOME ", "POPUP_COUPON_SUCCESS"},
                                       {"WELCOME", "POPUP_COUPON_ERROR_3"}}) {
        // The coupon window may or may not have stayed open after the last answer, so it is opened
        // just when it is missing.
        if (!UIInputCoupon::isShown()) tapText("MENU_COUPON");
        UIInputCoupon::instance()->input_field->set(code);
        tapText("COUPON_REDEEM");
        EXPECT_TRUE(sees(answer)) << answer;
        confirm();
    }
    EXPECT_EQ(letters(), before + 1);  // at once, as it says
}

TEST_F(Settings, AMatchVibratesWhereTheDeviceCanAndThePlayerWants) {
    enterLobby();
    openSettings();
    EXPECT_FALSE(sees("OPTION_VIBRATE"));
    back();
    // Static, so that the lambda can count without a capture. The option must be hidden before
    // vibrate is set and usable afterwards, which is why the settings are opened again.
    static int times = 0;
    engine::device().vibrate = [] { ++times; };
    robot::Match(*this).end();
    EXPECT_EQ(times, 1);
    // Switches the vibration off, so the count has to stay at 1 after the second match.
    tap(openSettings()->btn_matchVibrate[0]);
    back();
    robot::Match(*this).end();
    EXPECT_EQ(times, 1);
    // The function is taken off the device again, so that it does not outlast this case.
    engine::device().vibrate = nullptr;
}

TEST_F(Settings, ADoubleTapOnTheListOfLanguagesChoosesNone) {
    enterLobby();
    const auto labels = all<Text>(openSettings());
    const Ref<Node> choose = (*std::ranges::find(labels, uiText("OPTION_CHOOSE"), &Text::text))->node();
    // Touches without settling in between, so the later ones come while the list is opening or
    // already open. They hit the place of the button and must not pick the language that lies
    // there.
    for (int taps = 0; taps < 3; ++taps) touch(choose);
    settle();
    EXPECT_TRUE(UISelectLanguage::isShown());
}

// The labels in English although there is a Russian text, and numbers with English signs.
std::set<std::string> leftInEnglish() {
    std::set<std::string> english, russian, left;
    // A row without a Russian text puts its English one into both sets, and is therefore not
    // reported. The same holds for words that are spelled alike in both languages.
    const auto add = [&](const RefText& row) {
        english.insert(row.en);
        russian.insert(row.ru.empty() ? row.en : row.ru);
    };
    for (const auto& [key, row] : allRows<RefUIString>()) add(*row);
    for (const auto& [key, row] : allRows<RefString>()) add(*row);
    // Finds an English thousands sign: 1,400 matches, while 1,5 or 1 400 does not.
    const std::regex thousands(R"(\d,\d{3})");
    for (const Ref<Text>& label : engine::sceneTop().below<Text>(Inactive::skip))
        if ((english.contains(label->text) && !russian.contains(label->text)) ||
            std::regex_search(label->text, thousands))
            left.insert(label->text);
    return left;
}

TEST_F(Settings, RussianShowsEverywhereAtOnceAndIsKept) {
    enterLobby();
    for (int tab = 0; tab < LobbyTab::count; ++tab) openTab(tab);
    // These screens are opened once in English, so that they already hold filled rows when the
    // language changes. They are opened again at the end to see whether those rows were rewritten.
    const std::function<void()> keepers_of_rows[] = {
        [] { UILeagueMilestones::instance()->ShowTargetPoint(1400); },
        [] { UIBattleFieldInfo::instance()->ShowLeagueID(1); }, [] { UISeasonReward_Info::instance()->Show(); },
        [] { UICastleStatPopup::instance()->Show(); }, [] { UIBubbleMenu::instance()->Show(); }};
    for (const auto& open : keepers_of_rows) {
        open();
        settle();
        back();
    }
    // Leaves the settings open in the new language; the caller looks at them and then goes back.
    const auto choose = [&](const char* language) {
        openSettings();
        tapText("OPTION_CHOOSE");
        EXPECT_FALSE(sees("Thai"));
        tapText(language);
    };
    for (int tab = 0; tab < LobbyTab::count; ++tab) {
        openTab(tab);
        choose("LANG_NAME_RU");
        EXPECT_TRUE(sees("Язык"));
        EXPECT_TRUE(sees("Версия"));
        EXPECT_EQ(UIAccount::instance()->gold->text, grouped(userData().game_data()->gold));
        EXPECT_EQ(leftInEnglish(), std::set<std::string>());
        back();
        EXPECT_EQ(leftInEnglish(), std::set<std::string>()) << "behind the settings, on tab " << tab;
        // English is restored before the next tab, so that each tab is in front for one change to
        // Russian. After the last tab Russian stays, as the checks below and the restart need it.
        if (tab + 1 < LobbyTab::count) {
            choose("LANG_NAME_EN");
            back();
        }
    }
    // Looks at the tabs once more without a change of language, as most of them lay in the
    // background at the last one.
    for (int tab = 0; tab < LobbyTab::count; ++tab) {
        openTab(tab);
        EXPECT_EQ(leftInEnglish(), std::set<std::string>()) << tab;
    }
    for (const auto& open : keepers_of_rows) {
        open();
        settle();
        EXPECT_EQ(leftInEnglish(), std::set<std::string>());
        back();
    }

    quit();
    enterLobby();
    EXPECT_EQ(StringManager::cur_language_type(), StringManager::LanguageType::RU);
    EXPECT_EQ(leftInEnglish(), std::set<std::string>());
}

TEST_F(Settings, ALoginThatIsTakenLeadsToItsAccount) {
    enterLobby();
    const int first = HttpClient::instance()->client_id();
    openSettings();
    // The failed attempt must not count as a link: the second linkAs has to go through with the
    // same name.
    refuseNext(NetConst::ErrorCode::DB_FAIL);
    linkAs("aldith");
    EXPECT_TRUE(sees(uiText("ERROR_SERVER_RESPONSE_FAIL", NetConst::ErrorCode::DB_FAIL)));
    linkAs("aldith");
    EXPECT_TRUE(sees("OPTION_LINKED"));

    takeAnotherDevice();
    enterLobby(support::Account::beginner);
    openSettings();
    // With blanks around it the name must still lead to the account linked before, hence the
    // question which account to keep.
    linkAs(" aldith ");
    waitFor<UIChooseAccount>();
    // Leaving the question open decides nothing, so the device keeps its own account and the next
    // tap must ask for a name afresh.
    back();
    EXPECT_NE(HttpClient::instance()->client_id(), first);
    tap(UIOption2::instance()->btn_connect);
    ASSERT_TRUE(StandInPanel::shown());  // for another name
    tap(StandInPanel::shown()->btn_no);

    chooseAccountOf("aldith");
    waitForAccount("the other account", [&](int user_id) { return user_id == first; });
    EXPECT_EQ(UIAccount::instance()->account_name->text, "Aldith");
    EXPECT_FALSE(UIOption2::isShown());
}

TEST_F(Settings, ADeletedAccountLeavesNoLinkOnAnyOfItsDevices) {
    enterLobby();
    const int first = linkAndTakeAnotherDevice();
    chooseAccountOf("aldith");
    waitForAccount("the other account", [&](int user_id) { return user_id == first; });

    openSettings();
    tap(UIOption2::instance()->btn_withdraw);
    // The server deletes the account but its answer never arrives. The client has to reach the
    // same end as if it had been told.
    network().next(robot::WatchedNetwork::Mishap::answer_lost);
    confirm();
    waitFor("its end", [this] { return sees("OPTION_WITHDRAW_DEV_DESC2"); });
    // The session belongs to an account that is gone by now, and its check must not put an error
    // over the farewell.
    HttpClient::CheckSession([](const MsgPackMessage&) {});  // as the lobby does while the player reads
    settle();
    EXPECT_FALSE(sees("ERROR_CLIENT_SESSION_INVALID"));
    confirm();
    // A new account gets a higher id than the deleted one, so greater than first rules out a
    // return to it.
    waitForAccount("a new account", [&](int user_id) { return user_id > first; });
    EXPECT_TRUE(openSettings()->btn_connect->active());

    // The first device still remembers the deleted account. The button to connect must be offered
    // there too, which means that no link is left.
    returnToDevice(0);
    enterLobby();
    EXPECT_TRUE(openSettings()->btn_connect->active());
}

TEST_F(Settings, WhoChoosesAnAccountThatIsDeletedMeanwhileKeepsTheirOwn) {
    enterLobby(support::Account::beginner);
    const int first = linkAndTakeAnotherDevice();
    linkAs("aldith");
    const Ref<UIChooseAccount> choice = waitFor<UIChooseAccount>();
    // Removes the account while the question is on the screen, so the choice was valid when
    // offered and fails when made. Run through servers(), on whose side the players are kept.
    servers().run([&] { servers().game().players().erase(first); });
    tap(choice->btn_old);
    confirm();
    EXPECT_TRUE(sees("CHOOSE_ACCOUNT_GONE"));
    confirm();
    // The name has become free, so the player's own account takes the link instead.
    EXPECT_TRUE(sees("OPTION_LINKED"));
    quit();
    enterLobby(support::Account::beginner);
    EXPECT_GT(HttpClient::instance()->client_id(), first);
}

TEST_F(Settings, AFullDiskCostsNoAccount) {
    enterLobby();
    linkAndTakeAnotherDevice();
    const int second = HttpClient::instance()->client_id();
    expectError("");
    {
        // The disk is full for as long as this object lives. The scope ends before the restart, so
        // that the restart shows what was stored before the failure.
        const support::FullDisk disk;
        chooseAccountOf("aldith");
        EXPECT_TRUE(sees("STARTUP_FAIL_ACCOUNT_NOT_KEPT"));
        confirm();
    }
    EXPECT_TRUE(UIOption2::instance()->btn_connect->active());
    quit();
    enterLobby();
    // The switch could not be stored, so the device must come back with its second account, not
    // with the linked one.
    EXPECT_EQ(HttpClient::instance()->client_id(), second);

    returnToDevice(0);
    enterLobby();
    openSettings();
    // Here the disk stays full to the end: logging out asks for a new account that cannot be
    // stored, and the player has to be told.
    const support::FullDisk disk;
    tap(UIOption2::instance()->btn_logout);
    confirm();
    waitFor("the new account", [this] { return sees("STARTUP_FAIL_ACCOUNT_NOT_KEPT"); });
}

}  // namespace

}  // namespace tarnhold
