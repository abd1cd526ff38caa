/*
 * Launches the game against local servers and follows the start-up to the lobby, or to the box
 * that stops it. Failures are set on the network or on the servers before the launch or the
 * confirmation that runs into them, because a confirmation often starts the next attempt at once.
 * Quitting and launching again shows what the device and the servers remember, such as the
 * account, the downloads, the agreements and the news already read. The last tests stay in the
 * lobby and follow lost sessions and tables that change on the server.
 */
#include "app/bridges/FacebookManager.h"
#include "app/root/MainControl.h"
#include "core/constants/NetConst.h"
#include "engine/network/Ping.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "engine/widgets/InputField.h"
#include "net/api/HttpClient.h"
#include "platform/StandInPanel.h"
#include "refdata/loader/RuntimeDataMonitor.h"
#include "refdata/loader/RuntimeDatas.h"
#include "robot/Notices.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "server/web/ContentServer.h"
#include "server/web/ResourceServer.h"
#include "support/Journey.h"
#include "support/SourceFolder.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/DImage.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/lobby/mail/UINotice.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/menu/SideButtons.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/startup/UIAgreement.h"
#include "ui/startup/UIAgreementOption.h"
#include "ui/startup/UIIntro.h"
#include "ui/startup/UISelectServer.h"
#include "ui/startup/UIStartup.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

using Mishap = robot::WatchedNetwork::Mishap;

struct Startup : support::Journey {
    void announce(const char* member, server::Cell value) {
        servers().run([&] { servers().resource().result.put(member, value.value); });
    }
    // Any box ends the wait, and only then is its text checked. A wrong one is therefore reported
    // with its own text at once, not after a long wait.
    void waitForBox(std::string_view text_key) {
        waitFor("a box", [] { return bool(UIPopupRoot::newest()); });
        settle();
        EXPECT_TRUE(sees(text_key)) << UIPopupRoot::newest()->txt_desc->text;
    }
    // The end of the start-up isn't enough: greetings may lie over the lobby, and the client has
    // to be online.
    void waitForLobby() {
        waitFor("the lobby", [] { return !UIStartup::isShown(); });
        settle();
        closeGreetings();
        EXPECT_TRUE(HttpClient::instance()->is_online());
    }
};

TEST_F(Startup, WhoseMatchTheServersHaveEndedIsToldSo) {
    enterLobby();
    // Leaves a note of a broken match with the player's data on the server, which the next login
    // has to find.
    arrange([](server::Dealing& dealing) { dealing.player.notes.add("/match/broken", 0, {}); });
    quit();
    // Launches without entering the lobby, as a box is expected on the way there.
    launch();
    waitForBox("ERROR_MATCH_OVER");
    confirm();
    waitForLobby();
    // The note has to go once it has been told, or each start would tell it again.
    arrange([](server::Dealing& dealing) { EXPECT_TRUE(dealing.player.notes.table("/match/broken").empty()); });
}

TEST_F(Startup, AFirstStartAsksForAgreementsAndTellsItsTale) {
    std::set<std::string> said;
    launch(robot::Account::first_start);
    waitFor("the agreements", [&] {
        // The captions change while loading, so the texts are gathered at each poll and checked at
        // the end.
        for (const std::string& text : texts()) said.insert(text);
        return UIAgreement::isShown();
    });
    for (const char* key : {"STARTUP_LOADING_ASSETBUNDLE", "STARTUP_LOADING_LOGIN"})
        EXPECT_TRUE(said.contains(uiText(key))) << key;
    // One of the texts has to be a progress in percent.
    EXPECT_TRUE(std::ranges::any_of(said, [](const std::string& text) { return text.ends_with('%'); }));
    EXPECT_TRUE(MainControl::instance()->is_new_user);

    settle();
    tapText("AGREEMENT_TERMS_TITLE");
    EXPECT_TRUE(sees("Play fair"));
    back();
    const Ref<UIAgreement> agreement = UIAgreement::instance();
    tap(agreement->toggle_targeting);
    tap(agreement->toggle_under_sixteen);
    // Tapped once more after the player has said to be under sixteen: this must not bring the
    // consent back, so 0 is stored for it. The default of -1 below tells a stored 0 from a missing
    // value.
    tap(agreement->toggle_targeting);
    tapText("AGREEMENT_ACCEPT");
    EXPECT_EQ(engine::store().getInt("IsUnder16"), 1);
    EXPECT_EQ(engine::store().getInt("TargetAllow", -1), 0);

    waitFor("the second line", [&] { return sees("INTRO_LINE_2"); });
    tapText("INTRO_SKIP");
    waitFor("the end of the start-up", [] { return !UIStartup::isShown(); });

    quit();
    // The agreements were answered before, so this start has to reach its end without a single
    // tap.
    launch(robot::Account::first_start);
    waitFor("a start-up without questions", [] { return !UIStartup::isShown(); });
    quit();
}

TEST_F(Startup, ASecondStartFindsTheSameAccountAndDownloadsNothing) {
    enterLobby();
    const int user_id = HttpClient::instance()->client_id();
    // Without a download in the first start, the equal counts below would say nothing.
    EXPECT_GT(network().callsTo("/assets/"), 0);
    quit();
    const int downloads = network().callsTo("/assets/");
    enterLobby();
    EXPECT_EQ(HttpClient::instance()->client_id(), user_id);
    EXPECT_EQ(network().callsTo("/assets/"), downloads);

    // The account belongs to the device: on another one the same steps lead to a new player.
    takeAnotherDevice();
    enterLobby();
    EXPECT_NE(HttpClient::instance()->client_id(), user_id);
}

TEST_F(Startup, EachFailureShowsItsBoxAndStartsAgain) {
    expectError("");  // each of them is logged, too
    engine::setReachability(engine::Reachability::none);
    launch();
    waitForBox("INFO_INTERNET_CONNECTION_ERROR");
    engine::setReachability(engine::Reachability::local);

    // Confirming starts the next attempt, so each failure is armed before this is called. The
    // failures follow the order of the start-up, as a later one is reached only when the steps
    // before it succeed.
    const auto tryAgain = [&](std::string_view shows) {
        confirm();
        waitForBox(shows);
    };
    network().cut("CheckClient");
    tryAgain("STARTUP_FAIL_LOAD_CONFIG");
    // Takes the place of the cut before it: the client's configuration must load again for the
    // start to get as far as the tables.
    network().cut("/refdata");
    tryAgain("STARTUP_FAIL_REFDATA");
    network().cut("");
    // Tables that arrive damaged have to end in the same box as tables that don't arrive.
    network().damage("/refdata");
    tryAgain("STARTUP_FAIL_REFDATA");
    network().damage("");
    announce("RemainMaintenanceSec", 600);
    tryAgain("ERROR_SERVER_MAINTENANCE_BREAK");
    EXPECT_TRUE(sees(uiText("STARTUP_MAINTENANCE_END", "")));
    // Ends the announced break, so that the next box can only come from the login that is refused.
    announce("RemainMaintenanceSec", 0);
    refuseNext(NetConst::ErrorCode::MAINTENANCE_BREAK);
    tryAgain("ERROR_SERVER_MAINTENANCE_BREAK");
    refuseNext(NetConst::ErrorCode::IN_BLACKLIST);
    tryAgain("STARTUP_FAIL_LOGIN_20");
    network().next(Mishap::fails);
    tryAgain("STARTUP_FAIL_LOGIN");
    refuseNext(NetConst::ErrorCode::INVALID_AUTH);
    tryAgain("STARTUP_ACCOUNT_LOST");

    announce("MarketURL", "https://example.invalid/update");
    // Going back also starts again here, and now the start meets the demand for an update.
    back();
    waitForBox("STARTUP_FAIL_NEED_UPDATE");
    tryAgain("STARTUP_FAIL_NEED_UPDATE");  // its button leads to the store only
    announce("MarketURL", "");
    // The demand is withdrawn, and going back leads through to the lobby, which the button of the
    // box didn't do.
    back();
    waitForLobby();
}

TEST_F(Startup, WhoseFilesDontComeIsToldAndGoesOnOnceTheyDo) {
    network().cut("/assets/");
    launch();
    waitForBox("INFO_INTERNET_CONNECTION_ERROR");
    // Counted while the box is open, so that the growth below belongs to the confirmation.
    const int tries = network().callsTo("/assets/");
    confirm();
    EXPECT_GT(network().callsTo("/assets/"), tries);
    waitForBox("INFO_INTERNET_CONNECTION_ERROR");
    network().cut("");
    // Nobody confirms this time: once the files can be had, the game has to try again by itself
    // and take the box away.
    waitFor("the next try", [] { return !UIStartup::isShown(); }, 60);
    EXPECT_FALSE(UIPopupRoot::newest());

    takeAnotherDevice();
    // These requests hang instead of failing, and the player has to be told all the same. Another
    // device is needed because the first one has its files already.
    network().hold("/assets/");
    launch();
    waitForBox("INFO_INTERNET_CONNECTION_ERROR");
    network().hold("");
    confirm();  // which doesn't wait for what has stalled
    waitForLobby();
    // Lets go of the requests that still hang from the first attempt.
    network().release();
}

TEST_F(Startup, HalfAnAccountIsToldApartAndLeadsToTheLinkedOneOrToANewOne) {
    enterLobby();
    const int user_id = HttpClient::instance()->client_id();
    HttpClient::BindAccount("aldith", [](const MsgPackMessage&) {});
    settle();
    quit();
    engine::store().removeAll();  // lost settings aren't a lost account
    enterLobby();
    EXPECT_EQ(HttpClient::instance()->client_id(), user_id);
    // The link was wiped with the settings, so the login has to bring it back.
    EXPECT_EQ(engine::store().getText(FacebookManager::link_key), "aldith");

    quit();
    // The access key is blanked while the user id stays, which leaves one half of the account.
    engine::credentials().set({{"global_login_accesskey", ""}});
    launch();
    waitForBox("STARTUP_ACCOUNT_LOST");
    // Makes the first sign-in fail, to show that the player comes back to the same choice and can
    // try again.
    network().next(Mishap::fails);
    tapText("STARTUP_ACCOUNT_SIGN_IN");
    StandInPanel::shown()->input_name->set("aldith");
    tap(StandInPanel::shown()->btn_yes);
    waitForBox("STARTUP_FAIL_LOGIN");
    confirm();
    waitForBox("STARTUP_ACCOUNT_LOST");
    tapText("STARTUP_ACCOUNT_SIGN_IN");  // it knows the player already
    waitForLobby();
    EXPECT_EQ(HttpClient::instance()->client_id(), user_id);

    quit();
    // Now the other half is missing. The id is taken from the credentials and from the settings,
    // so that neither can fill in for the other.
    engine::credentials().set({{"user_id", ""}});
    engine::store().remove("user_id");
    launch();
    waitForBox("STARTUP_ACCOUNT_LOST");
    tapText("STARTUP_ACCOUNT_NEW");
    confirm();
    waitForLobby();
    // The player chose a new account, so the old id must not return, though it is still linked.
    EXPECT_NE(HttpClient::instance()->client_id(), user_id);
}

// One that never answers ends like one that is away, after its time.
TEST_F(Startup, AStalledServerLeavesTheWindowAlive) {
    for (const auto& [address, caption] : {std::pair("CheckClient", "STARTUP_LOADING_CLIENT_CONFIG"),
                                           {"/refdata", "STARTUP_LOADING_REFDATA"},
                                           {"/game", "STARTUP_LOADING_LOGIN"}}) {
        network().hold(address);
        launch();
        // The five seconds count from the moment a call hangs; by then the caption has to name
        // that very step.
        waitFor("a stalled call", [&] { return network().isStalled(); });
        wait(5);
        EXPECT_TRUE(UIStartup::isShown() && sees(caption)) << caption;
        // The same launch goes on from where it hung, with no restart and no box to confirm.
        network().release();
        waitForLobby();
        quit();
    }
}

TEST_F(Startup, WithoutACatalogueThePlayerChoosesAServer) {
    expectError("");
    announce("AvFileName", "404.av");
    launch();
    waitForLobby();  // where there is one server, nobody is asked
    quit();
    servers().run([&] {
        // A reference to the served file, so that the assignment at the end changes what the next
        // launch receives.
        std::string& file = servers().content().files["client_config/km_aos_0.1.1.json"];
        JsonObject config(file);
        JsonArray list = config.getJsonArray("server_list");
        // The one server is listed twice. Two entries are enough to make the game ask, and both
        // lead to the same machine.
        list.add(list.getJsonObject(0));
        config.put("server_list", list);
        file = config.encode();
    });
    launch();
    waitFor<UISelectServer>();
    tapText("This machine");
    waitForLobby();
}

TEST_F(Startup, ALostSessionLeadsBackWithBoxesOpenAndRequestsUnderWay) {
    enterLobby();
    UIAgreementOption::instance()->Play(0);
    // The way back has to clear this box without running its action.
    UIPopupRoot::SpawnOk("left open", [] { ADD_FAILURE() << "the box has run its action"; });
    std::string late;
    const auto hear = [&](const MsgPackMessage& answer) { late += answer.succeeded() ? "yes " : "no "; };
    // The lock stays on across the lost session and must not keep the player from the box or the
    // lobby.
    UIScreenLock::Show();
    // One request hangs, while the other is carried out and its answer comes late. Both are still
    // open when the session ends.
    for (const Mishap mishap : {Mishap::stalls, Mishap::answer_late}) {
        network().next(mishap);
        HttpClient::RefreshTimeBasedContent(0U, hear);
    }
    frame();  // the server has done the second one
    // Armed after the frame, so that it meets the request below and not one of the two before it.
    refuseNext(NetConst::ErrorCode::CLIENT_SESSION_INVALID);
    HttpClient::RefreshTimeBasedContent(0U, [](const MsgPackMessage&) { ADD_FAILURE() << "was answered"; });
    waitFor("its box", [&] { return sees("ERROR_CLIENT_SESSION_INVALID"); });
    settle();
    confirm();
    waitForLobby();
    EXPECT_FALSE(UIAgreementOption::isShown());
    EXPECT_FALSE(sees("left open"));

    network().release();  // whatever comes now belongs to a session that is over
    settle();
    // Each open request hears of its failure once, even the one that the server has carried out. A
    // late answer must not call it a second time.
    EXPECT_EQ(late, "no no ");
    EXPECT_FALSE(sees("ERROR_CLIENT_SESSION_INVALID"));
}

TEST_F(Startup, AnyAnswerCanTellThatPushedTablesAreOutdated) {
    enterLobby();
    constexpr int shop = RuntimeDataMonitor::CONTENT_TYPE_SHOP;
    const auto outdated = [] { return RuntimeDatas::runtime_monitor->GetDeprecatedTypeMask() & shop; };
    EXPECT_EQ(outdated(), 0);

    // Built with the code for success, so the request counts as answered and merely carries the
    // news about the versions with it.
    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("runtime.version.check.result",
                Value::of(std::vector<RuntimeDataVersionCheckResult>{{shop, INT32_MAX}}));
    servers().run([&] { servers().game().answerNext(answer); });
    // -1 means that no answer has come yet, while 0 would be an answer that marked nothing. The
    // mask is read inside the callback, so it has to be set before the callback runs.
    int found = -1;
    HttpClient::RefreshTimeBasedContent(0U, [&](const MsgPackMessage&) { found = outdated(); });
    waitFor("the answer", [&] { return found >= 0; });
    EXPECT_EQ(found, shop);
}

TEST_F(Startup, TheServersNewsGreetThePlayerAndStayInTheMenus) {
    announceNews(*this);
    // Pictures arrive after the screen that shows them, so this waits until one image has its
    // texture.
    const auto waitForPicture = [&](Ref<Component> screen) {
        waitFor("its picture", [&] {
            return std::ranges::any_of(all<DWebImage>(screen), [](const auto& image) { return bool(image->texture); });
        });
    };
    launch();
    const Ref<UILoginNotice> greeting = waitFor<UILoginNotice>(60);
    EXPECT_TRUE(sees("The Lake Fair has opened"));
    waitForPicture(greeting);
    tapText("POPUP_COMMON_BUTTON_OK");
    closeGreetings();

    UIAccount::instance()->OnBtnBubbleMenu();
    settle();
    EXPECT_TRUE(UIMenu_Button_Notice::instance()->tr_noti->active());
    tapText("MENU_NEWS");
    EXPECT_TRUE(sees("Welcome to Tarnhold"));
    waitForPicture(UINotice::instance());
    // Opening the news counts as reading them, and the mark on the button goes out.
    EXPECT_FALSE(UIMenu_Button_Notice::instance()->tr_noti->active());

    back();
    quit();
    launch();
    // waitForLobby() would close a greeting and so hide what is checked here; the five seconds
    // give one time to appear.
    waitFor("the lobby", [] { return !UIStartup::isShown(); });
    wait(5);
    EXPECT_FALSE(UILoginNotice::isShown());  // once a day is enough
}

TEST_F(Startup, APriceThatChangesOnTheServerChangesInTheOpenShop) {
    namespace files = engine::files;
    enterLobby();
    const std::string source = support::sourceFile("data/pushed"), folder = engine::folders().cache + "/pushed";
    // The server reads from a copy in the cache, so the edits below leave the source's own tables
    // as they are.
    for (const std::string& file : files::list(source))
        files::write(folder + "/" + file, files::read(source + "/" + file).value());
    servers().run([&] { servers().game().pushed().readFrom(folder); });
    openTab(LobbyTab::shop);
    UINewCashShop::instance()->ShowGoldPart();
    settle();
    // The answer itself doesn't matter. The request gives the server an occasion to tell of new
    // tables, and the wait gives the game time to load them.
    const auto ask = [&] {
        HttpClient::CheckSession([](const MsgPackMessage&) {});
        wait(2);
    };
    ask();
    ASSERT_TRUE(sees("4,500"));

    std::string shop = files::read(folder + "/RefShop.json").value();
    // 13 is the length of the text sought, from its first quote to the last digit, so nothing else
    // in the file moves.
    shop.replace(shop.find("\"price\": 4500"), 13, "\"price\": 3900");
    files::write(folder + "/RefShop.json", shop.substr(0, shop.size() / 2));  // half written
    expectError("pushed tables");
    // Half a file can't be read as a table. It may log the expected error, but the game has to go
    // on and take the whole file afterwards.
    ask();
    files::write(folder + "/RefShop.json", shop);
    // Asks more than once, as the change need not arrive with the first answer.
    for (int i = 0; i < 3; ++i) ask();
    EXPECT_TRUE(sees("3,900"));
    EXPECT_FALSE(sees("4,500"));
}

TEST_F(Startup, OutdatedTablesAreLoadedOnceForAllWhoAsk) {
    enterLobby();
    int answers = 0;
    // One refusal for each of the two requests below, so both learn that their tables are
    // outdated.
    for (int i = 0; i < 2; ++i) refuseNext(NetConst::ErrorCode::REFDATA_REVISION_MISMATCH);
    const int loads = network().callsTo("name=revision");
    for (int i = 0; i < 2; ++i)
        HttpClient::RefreshTimeBasedContent(0U, [&](const MsgPackMessage& answer) { answers += answer.succeeded(); });
    waitFor("both answers", [&] { return answers == 2; });
    // One load serves both: the second request has to wait for the first one's load instead of
    // starting its own.
    EXPECT_EQ(network().callsTo("name=revision"), loads + 1);
}

}  // namespace
}  // namespace tarnhold
