/*
 * Tries what the client makes of answers that aren't plain successes: who hears of them, the
 * caller or the app, when a request goes out again, and when the player is led back to start-up. A
 * test usually sets the server's next answers with answerNext(), sends a request with heard() as
 * its callback, and compares codes, what callers heard, with told, what the app heard.
 * answerNext() has to come before the request. The last tests are about the account that the
 * device keeps and a hero that waits to be saved.
 */
#include "net/api/HttpClient.h"

#include <filesystem>

#include "GameApi.h"
#include "core/constants/NetConst.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "refdata/battle/RefActor.h"
#include "refdata/text/RefString.h"
#include "support/TestTables.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;

struct HttpClientTest : GameApi {
    HttpClientTest() {
        // Each test begins with a player who is logged in. What this login has told the app is
        // dropped, so that told can be compared as a whole.
        login();
        told.clear();
    }

    // Codes of the answers that the caller hears of.
    AnswerCallback heard() {
        return [this](const MsgPackMessage& answer) { codes.push_back(answer.error_code()); };
    }
    // The server now seems to be one that doesn't number its answers: a failure is the caller's.
    void loginWithoutNumbers() {
        // Sent with ask() and not with login(): this bare answer has no user_id or session_id, and
        // login() would set the session from them.
        answerNext(NetConst::Result_OK);
        ask(HttpClient::Login);
    }
    // Until somebody has heard something, and a little longer.
    void settle() {
        EXPECT_TRUE(world.waitFor([&] { return !told.empty() || !codes.empty(); }));
        // The further steps give a second message or callback the time to arrive, so that one too
        // many is noticed.
        for (int i = 0; i < 5; ++i) world.step();
    }

    std::vector<int> codes;
};

TEST_F(HttpClientTest, TellsTheAppOfWhatConcernsIt) {
    loginWithoutNumbers();
    struct Case {
        int code;
        const char* told;
        bool heard;
    };
    // 1000 and 1099 are the ends of the range that asks for an update, and 1100 lies just outside.
    // The texts are what the app is told, and the last value says whether the caller hears the
    // code. A lost session and maintenance stay with the app, because its box is open.
    for (const Case& c : {Case{NetConst::Result_OK, "", true}, Case{CLIENT_SESSION_INVALID, "session;", false},
                          Case{MAINTENANCE_BREAK, "maintenance;", false}, Case{HTTP_CALL_FAIL_EXCEPTION_WEB, "", true},
                          Case{OUTPUT_UI_STRING, "toast TEXT;", true}, Case{1000, "update;", true},
                          Case{1099, "update;", true}, Case{1100, "", true}, Case{NOT_ENOUGH_GOLD, "", true}}) {
        told.clear();
        codes.clear();
        answerNext(c.code, "TEXT");
        HttpClient::Mail_Query(heard());
        settle();
        EXPECT_EQ(told, c.told) << c.code;
        EXPECT_EQ(codes, c.heard ? std::vector{c.code} : std::vector<int>()) << c.code;
    }
}

TEST_F(HttpClientTest, OfAServerWithoutNumbersStartUpFindsOutWhatALostAnswerHasBrought) {
    loginWithoutNumbers();
    // One failure for each of the three requests. Nobody knows whether the upgrade and the quest
    // were carried out, so each of them leads to start-up, which reads the player's state anew.
    // Only Quest_Update gives its failure to the caller.
    answerNext(HTTP_CALL_FAIL_EXCEPTION_ETC, "", 3);
    HttpClient::Upgrade_Skill(2, heard());
    HttpClient::Quest_Complete(1, heard());
    HttpClient::Quest_Update({}, {}, {}, heard());  // comes again anyway
    EXPECT_TRUE(world.waitFor([&] { return told == "session;session;" && codes.size() == 1; }));
}

TEST_F(HttpClientTest, WhoWaitsInVainForAnAnswerIsLedBackToStartUp) {
    // Unlike the test before, the fixture's login still counts, so the server is one that numbers
    // its answers. The caller hears nothing at all; the way back to start-up takes the place of
    // the answer.
    is_player_waiting = true;
    answerNext(HTTP_CALL_FAIL_EXCEPTION_ETC);
    HttpClient::Quest_Complete(1, heard());
    EXPECT_TRUE(world.waitFor([&] {
        world.run(1);
        return !told.empty();
    }));
    EXPECT_EQ(told, "session;");
    EXPECT_TRUE(codes.empty());
}

TEST_F(HttpClientTest, StaysWhenAnotherSceneIsLoaded) {
    const auto before = HttpClient::instance();
    engine::files::write(engine::folders().package + "/scenes/empty.json", "[]");
    engine::loadScene("empty");
    world.step();
    EXPECT_TRUE(before);
}

TEST_F(HttpClientTest, AFailureBringsTheValuesOfItsText) {
    support::TestTables tables;
    auto& hours = tables.row<RefUIString>();
    hours.id = hash31("TIME_STRING_HOUR");
    hours.en = "{0} h";
    tables.install();

    using Texts = std::vector<std::string>;
    struct Case {
        Texts params;
        std::vector<int> types;
        Texts messages;
    };
    // A parameter and its type belong together by position. Type 0 is taken as it is, and type 1
    // is a number of seconds: 3600 becomes "1 h" with the text above. If the two lists differ in
    // length, nothing is used. In the last case 0, a negative number, one with a letter behind it,
    // one that is too large, an empty text and the unknown type 2 are left out, and only "Bob"
    // remains.
    for (const Case& c : {Case{{"Ann", "3600"}, {0, 1}, {"Ann", "1 h"}}, Case{{"Ann", "3600"}, {0}, {}},
                          Case{{"Ann"}, {0, 0}, {}}, Case{{}, {}, {}},
                          Case{{"0", "-5", "7200s", "99999999999", "", "x", "Bob"}, {1, 1, 1, 1, 0, 2, 0}, {"Bob"}}}) {
        const auto failure = MsgPackMessage::createFail(OUTPUT_UI_STRING, "TEXT");
        // "the server's" must not show up in the result: the messages are made here from the
        // parameters, whatever was sent in their place.
        failure->put(NetConst::Message_ErrorParams, Value::of(ErrorCodeParam{c.params, c.types, {"the server's"}}));
        answerNext(failure);
        const auto param = ask(HttpClient::Mail_Query).get("error_params").record<ErrorCodeParam>();
        param->SetupErrorString();
        EXPECT_EQ(param->list_error_msg, c.messages);
        // One before the first and one behind the last: both give an empty text instead of reading
        // outside the list.
        EXPECT_EQ(param->GetMessage(-1) + param->GetMessage(param->param_count()), "");
    }
}

TEST_F(HttpClientTest, NobodyWaitsForEverWhenNothingLeadsBackToStartUp) {
    boxes_open = false;
    answerNext(CLIENT_SESSION_INVALID);
    answerNext(MAINTENANCE_BREAK);
    answerNext(REFDATA_REVISION_MISMATCH);
    for (int i = 0; i < 3; ++i) HttpClient::Mail_Query(heard());
    // The first two codes come back to their callers as no box opens. The third request is still
    // waiting for the tables, and hears of its failure as soon as endReload(false) is called.
    EXPECT_TRUE(world.waitFor([&] { return codes.size() == 2 && !reloads.empty(); }));
    endReload(false);
    EXPECT_EQ(codes.size(), 3);
}

TEST_F(HttpClientTest, OutdatedTablesAreLoadedAndTheRequestsGoOutAgain) {
    const int revision = RefDataManager::getCSRevision();
    RefDataManager::setRevision(1, 1);
    for (int i = 0; i < 3; ++i) HttpClient::Mail_Query(heard());
    EXPECT_TRUE(world.waitFor([&] { return reloads.size() == 3; }));
    EXPECT_TRUE(codes.empty());
    // Must be right before the reload ends, since the requests go out again with it and would
    // otherwise be refused once more.
    RefDataManager::setRevision(revision, revision);
    endReload(true);
    EXPECT_TRUE(world.waitFor([&] { return codes.size() == 3; }));
    EXPECT_EQ(codes, (std::vector{1, 1, 1}));

    // A server that is never content: the request goes out three more times.
    answerNext(REFDATA_REVISION_MISMATCH, "", 4);
    HttpClient::Mail_Query(heard());
    EXPECT_TRUE(world.waitFor([&] {
        // Every new refusal asks for a reload of its own, so this is called on each turn; with
        // none waiting it does nothing.
        endReload(true);
        return !told.empty();
    }));
    EXPECT_EQ(told, "session;");
    EXPECT_TRUE(ask(HttpClient::Mail_Query).succeeded());  // nobody else had the fourth answer
}

TEST_F(HttpClientTest, OnlyAPriceThatHasChangedIsNotPaidUnasked) {
    support::TestTables tables;
    tables.row<RefActorUpgrade>().level = 2;
    tables.install();
    RefActorUpgrade& level = linking(firstRow<RefActorUpgrade>([](const auto&) { return true; }));
    const int revision = RefDataManager::getCSRevision();
    // Each round starts from the price of the one before. At 0 nothing has changed, and the
    // upgrade is sent again by itself. From 0 to 1 and from 1 to 2 the player would pay more than
    // was shown, so the caller gets the mismatch instead.
    for (const int price : {0, 1, 2}) {
        codes.clear();
        answerNext(REFDATA_REVISION_MISMATCH);
        HttpClient::Upgrade_Card(0, heard());
        if (price == 2) {  // another request has had the tables reloaded before this one is answered
            // The table already says 2 when the refusal arrives, so a look at the price just
            // before and after the reload would find no change. What counts is the price at the
            // time of sending.
            level.gold_cost = price;
            RefDataManager::setRevision(revision + 1, revision + 1);
        }
        EXPECT_TRUE(world.waitFor([&] { return !reloads.empty(); }));
        level.gold_cost = price;
        endReload(true);
        EXPECT_TRUE(world.waitFor([&] { return !codes.empty(); }));
        EXPECT_EQ(codes.front() == REFDATA_REVISION_MISMATCH, price != 0);
    }
    RefDataManager::setRevision(revision, revision);
}

TEST_F(HttpClientTest, AsksForTheServersStatusWhenItCantBeReached) {
    loginWithoutNumbers();
    ServerConfig::current = ServerConfig::createTest("test", servers.game().address());
    // The same name as in server_status/local.json below, where the client looks for the status.
    ServerConfig::current->server_id = "local";
    const auto askWith = [&](const char* status) {
        told.clear();
        codes.clear();
        servers.run([&] { servers.content().files["server_status/local.json"] = status; });
        answerNext(HTTP_CALL_FAIL_EXCEPTION_WEB);
        HttpClient::Mail_Query(heard());
        settle();
    };
    askWith("");
    EXPECT_EQ(told, "session;");  // nobody knows
    // The server is said to be open, so the failure is an ordinary one and goes to the caller.
    // With status 2 the app shows the maintenance, and the caller hears nothing.
    askWith(R"({"server_id":"local","url":"","status":1})");
    EXPECT_EQ(told, "");
    EXPECT_EQ(codes, std::vector<int>{HTTP_CALL_FAIL_EXCEPTION_WEB});
    askWith(R"({"server_id":"local","url":"","status":2,"maintenance_end_time":"2026-12-24 18:00:00",
                "maintenance_message_contents":"{\"en\":{\"url\":\"\",\"msg\":\"Back soon\"}}"})");
    EXPECT_EQ(told, "maintenance;");
    EXPECT_TRUE(codes.empty());
}

TEST_F(HttpClientTest, EveryFailureOfTheWayIsAnAnswer) {
    loginWithoutNumbers();
    // Only now, for the login before it needs the real server. From here on the answers are those
    // set with on(), and an address without one can't be reached.
    engine::setHttpTransport(world.http);
    const std::string address = servers.game().address();
    const auto code = [&] { return ask(HttpClient::Mail_Query).error_code(); };
    EXPECT_EQ(code(), HTTP_CALL_FAIL_EXCEPTION_ETC);  // no connection
    world.http->on(address, 500, "");
    EXPECT_EQ(code(), HTTP_CALL_FAIL_EXCEPTION_WEB);
    world.http->on(address, 204, "");
    EXPECT_EQ(ask(HttpClient::Mail_Query).error_message(), "msg_ack is null");
    world.http->on(address, 200, "no message");
    EXPECT_EQ(code(), HTTP_CALL_FAIL_EXCEPTION_ETC);
}

TEST_F(HttpClientTest, TheDeviceKeepsAnAccountOnce) {
    const std::string key = engine::credentials().get("global_login_accesskey");
    const int user_id = engine::store().getInt("user_id");
    EXPECT_EQ(user_id, HttpClient::instance()->client_id());
    EXPECT_FALSE(key.empty());

    // Another key counts only with another user id.
    const auto welcome = MsgPackMessage::createFail(NetConst::Result_OK, "");
    welcome->put("user_id", user_id);
    welcome->put("global_login_accesskey", "other");
    // The user id is the known one, so the key that comes with it is ignored and the app isn't
    // told of a new account.
    answerNext(welcome);
    ask(HttpClient::Login);
    EXPECT_EQ(engine::credentials().get("global_login_accesskey"), key);
    EXPECT_EQ(told, "");
    welcome->put("user_id", user_id + 1);
    answerNext(welcome);
    ask(HttpClient::Login);
    EXPECT_EQ(engine::credentials().get("global_login_accesskey"), "other");
    EXPECT_EQ(told, "registered;");
    EXPECT_TRUE(HttpClient::instance()->is_online());

    answerNext(IN_BLACKLIST);
    EXPECT_EQ(ask(HttpClient::Login).error_code(), IN_BLACKLIST);
    EXPECT_FALSE(HttpClient::instance()->is_online());

    // Nobody plays on with an account that the next start wouldn't know.
    const std::string file = engine::folders().persistent + "/credentials";
    std::filesystem::remove(file);
    // A folder with something in it now stands where the file should go, so the key can't be
    // written. The server's answer is a success, but the login has to fail and leave the client
    // offline.
    std::filesystem::create_directories(file + "/in the way");
    const support::LogLines log;
    welcome->put("user_id", user_id + 2);
    answerNext(welcome);
    EXPECT_EQ(ask(HttpClient::Login).error_message(), "STARTUP_FAIL_ACCOUNT_NOT_KEPT");
    EXPECT_FALSE(HttpClient::instance()->is_online());
    EXPECT_EQ(log.count("login"), 1);
}

TEST_F(HttpClientTest, AHeroIsCleanOnceTheServerHasIt) {
    struct Row {
        int hero = 1002;
        bool dirty = true;
    };
    const auto row = makeShared<Row>();
    answerNext(DB_FAIL);
    HttpClient::ChangeHero(row);
    // ChangeHero() has no callback, so another request is waited for before the row is looked at.
    // After the failure it must still be dirty, or the choice would never be sent again.
    ask(HttpClient::Mail_Query);
    EXPECT_TRUE(row->dirty);
    HttpClient::ChangeHero(row);
    EXPECT_TRUE(world.waitFor([&] { return !row->dirty; }));
}

}  // namespace
}  // namespace tarnhold
