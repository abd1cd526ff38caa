#include "app/root/MainControl.h"
#include "core/constants/NetConst.h"
#include "engine/network/Ping.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "net/api/HttpClient.h"
#include "refdata/loader/RuntimeDataMonitor.h"
#include "refdata/loader/RuntimeDatas.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "server/web/ContentServer.h"
#include "server/web/ResourceServer.h"
#include "support/Journey.h"
#include "ui/framework/Kit.h"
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
    void waitForBox(std::string_view text_key) {
        waitFor("a box", [] { return bool(UIPopupRoot::newest()); });
        settle();
        EXPECT_TRUE(sees(text_key)) << UIPopupRoot::newest()->txt_desc->text;
    }
    void waitForLobby() {
        waitFor("the lobby", [] { return !UIStartup::isShown(); });
        settle();
        closeGreetings();
        EXPECT_TRUE(HttpClient::instance()->is_online());
    }
};

TEST_F(Startup, AFirstStartAsksForAgreementsAndTellsItsTale) {
    std::set<std::string> said;
    launch(robot::Account::first_start);
    waitFor("the agreements", [&] {
        for (const std::string& text : texts()) said.insert(text);
        return UIAgreement::isShown();
    });
    for (const char* key : {"STARTUP_LOADING_ASSETBUNDLE", "STARTUP_LOADING_LOGIN"})
        EXPECT_TRUE(said.contains(uiText(key))) << key;
    EXPECT_TRUE(std::ranges::any_of(said, [](const std::string& text) { return text.ends_with('%'); }));
    EXPECT_TRUE(MainControl::instance()->is_new_user);

    settle();
    tapText("AGREEMENT_TERMS_TITLE");
    EXPECT_TRUE(sees("Play fair"));
    back();
    const Ref<UIAgreement> agreement = UIAgreement::instance();
    tap(agreement->toggle_targeting);
    tap(agreement->toggle_under_sixteen);
    tap(agreement->toggle_targeting);
    tapText("AGREEMENT_ACCEPT");
    EXPECT_EQ(engine::store().getInt("IsUnder16"), 1);
    EXPECT_EQ(engine::store().getInt("TargetAllow", -1), 0);

    waitFor("the second line", [&] { return sees("INTRO_LINE_2"); });
    tapText("INTRO_SKIP");
    waitFor("the end of the start-up", [] { return !UIStartup::isShown(); });

    quit();
    launch(robot::Account::first_start);
    waitFor("a start-up without questions", [] { return !UIStartup::isShown(); });
    quit();
}

TEST_F(Startup, ASecondStartFindsTheSameAccountAndDownloadsNothing) {
    enterLobby();
    const int user_id = HttpClient::instance()->client_id();
    EXPECT_GT(network().callsTo("/assets/"), 0);
    quit();
    const int downloads = network().callsTo("/assets/");
    enterLobby();
    EXPECT_EQ(HttpClient::instance()->client_id(), user_id);
    EXPECT_EQ(network().callsTo("/assets/"), downloads);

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

    const auto tryAgain = [&](std::string_view shows) {
        confirm();
        waitForBox(shows);
    };
    network().cut("CheckClient");
    tryAgain("STARTUP_FAIL_LOAD_CONFIG");
    network().cut("/refdata");
    tryAgain("STARTUP_FAIL_REFDATA");
    network().cut("");
    announce("RemainMaintenanceSec", 600);
    tryAgain("ERROR_SERVER_MAINTENANCE_BREAK");
    announce("RemainMaintenanceSec", 0);
    refuseNext(NetConst::ErrorCode::IN_BLACKLIST);
    tryAgain("STARTUP_FAIL_LOGIN_20");
    network().next(Mishap::fails);
    tryAgain("STARTUP_FAIL_LOGIN");
    refuseNext(NetConst::ErrorCode::INVALID_AUTH);
    tryAgain("STARTUP_FAIL_LOGIN");

    announce("MarketURL", "https://example.invalid/update");
    tryAgain("STARTUP_FAIL_NEED_UPDATE");
    tryAgain("STARTUP_FAIL_NEED_UPDATE");  // its button leads to the store only
    announce("MarketURL", "");
    back();
    waitForLobby();
}

TEST_F(Startup, WithoutACatalogueThePlayerChoosesHisServer) {
    expectError("");
    announce("AvFileName", "404.av");
    launch();
    waitFor<UISelectServer>();
    tapText("This machine");
    waitForLobby();
}

TEST_F(Startup, ALostSessionLeadsBackWithBoxesOpenAndRequestsUnderWay) {
    enterLobby();
    UIAgreementOption::instance()->Play(0);
    UIPopupRoot::SpawnOk("left open", [] { ADD_FAILURE() << "the box has run its action"; });
    network().next(Mishap::stalls);
    UIScreenLock::Show();
    HttpClient::RefreshTimeBasedContent(0U, [](const MsgPackMessage&) {});
    refuseNext(NetConst::ErrorCode::CLIENT_SESSION_INVALID);
    HttpClient::RefreshTimeBasedContent(0U, [](const MsgPackMessage&) { ADD_FAILURE() << "was answered"; });
    waitFor("its box", [&] { return sees("ERROR_CLIENT_SESSION_INVALID"); });
    settle();
    confirm();
    waitForLobby();
    EXPECT_FALSE(UIAgreementOption::isShown());
    EXPECT_FALSE(sees("left open"));

    network().release();  // the server refuses it: its session is over
    settle();
    EXPECT_FALSE(sees("ERROR_CLIENT_SESSION_INVALID"));
}

TEST_F(Startup, AnyAnswerCanTellThatPushedTablesAreOutdated) {
    enterLobby();
    constexpr int shop = RuntimeDataMonitor::CONTENT_TYPE_SHOP;
    const auto outdated = [] { return RuntimeDatas::runtime_monitor->GetDeprecatedTypeMask() & shop; };
    EXPECT_EQ(outdated(), 0);

    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("runtime.version.check.result",
                Value::of(std::vector<RuntimeDataVersionCheckResult>{{shop, INT32_MAX}}));
    servers().run([&] { servers().game().answerNext(answer); });
    int found = -1;
    HttpClient::RefreshTimeBasedContent(0U, [&](const MsgPackMessage&) { found = outdated(); });
    waitFor("the answer", [&] { return found >= 0; });
    EXPECT_EQ(found, shop);
}

TEST_F(Startup, OutdatedTablesAreLoadedOnceForAllWhoAsk) {
    enterLobby();
    int answers = 0;
    for (int i = 0; i < 2; ++i) refuseNext(NetConst::ErrorCode::REFDATA_REVISION_MISMATCH);
    const int loads = network().callsTo("name=revision");
    for (int i = 0; i < 2; ++i)
        HttpClient::RefreshTimeBasedContent(0U, [&](const MsgPackMessage& answer) { answers += answer.succeeded(); });
    waitFor("both answers", [&] { return answers == 2; });
    EXPECT_EQ(network().callsTo("name=revision"), loads + 1);
}

}  // namespace
}  // namespace tarnhold
