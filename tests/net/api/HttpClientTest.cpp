#include "net/api/HttpClient.h"

#include <gtest/gtest.h>

#include <deque>

#include "core/MsgPackUtil.h"
#include "core/constants/NetConst.h"
#include "engine/network/Http.h"
#include "engine/storage/Credentials.h"
#include "engine/storage/Store.h"
#include "net/NetHost.h"
#include "net/config/NetSettings.h"
#include "net/config/ServerConfig.h"
#include "refdata/RefDataManager.h"
#include "support/World.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;

std::string packed(const MsgPackMessage& message) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, message);
    return bytes;
}

// What the rest of the app is told, and how it answers.
struct Host : NetHost {
    bool ProcessClientSessionInvalid() override { return tell("session"); }
    bool ProcessMaintenanceBreak() override { return tell("maintenance"); }
    void SpanwPopupInduceUpdates(int code) override { tell("update"); }
    void SingleErrorMsg(const MsgPackMessage& answer) override { tell("toast " + answer.error_message()); }
    void AJRegistered(int user_id) override { tell("registered"); }
    // The reload ends when the test says so.
    void ResolveRefDataMismatch(std::function<void(bool)> done) override { reloads.push_back(std::move(done)); }
    void endReload(bool success) {
        for (const auto& done : std::exchange(reloads, {})) done(success);
    }

    bool tell(std::string what) {
        told += what + ";";
        return boxes_open;
    }
    std::string told;
    bool boxes_open = true;
    std::vector<std::function<void(bool)>> reloads;
};

// A game server that gives one prepared answer after the other.
struct GameApi : testing::Test {
    GameApi() {
        setNetHost(&host);
        NetSettings settings;
        settings.url_global_static = "http://cdn";
        settings.url_global_download = "http://cdn2";
        setNetSettings(settings);
        ServerConfig::current = {};
        HttpClient::instance()->prepareServerUrl_Kelmora("http://game");
        world.http->on("http://game/game", [this](const engine::HttpCall& call) -> engine::HttpAnswer {
            MsgPackReader reader(call.body);
            requests.push_back(MsgPackUtil::UnpackObject<MsgPackMessage>(reader));
            if (answers.empty()) throw engine::WebError("nobody there");
            const auto answer = answers.front();
            if (answers.size() > 1) answers.pop_front();
            return {200, -1, packed(*answer)};
        });
    }
    ~GameApi() override {
        setNetHost(nullptr);
        setNetSettings({});
        ServerConfig::current = {};
    }

    void answer(int code, std::string message = "") { answers.push_back(MsgPackMessage::createFail(code, message)); }
    // Codes of the answers that the caller heard of.
    AnswerCallback heard() {
        return [this](const MsgPackMessage& answer) { codes.push_back(answer.error_code()); };
    }
    void settle() {
        for (int i = 0; i < 10; ++i) world.step();
    }

    Host host;
    support::World world;
    std::deque<Shared<MsgPackMessage>> answers;
    std::vector<Shared<MsgPackMessage>> requests;
    std::vector<int> codes;
};

TEST_F(GameApi, TellsTheAppOfWhatConcernsIt) {
    struct Case {
        int code;
        const char* told;
        bool heard;
    };
    for (const Case& c : {Case{NetConst::Result_OK, "", true}, Case{CLIENT_SESSION_INVALID, "session;", false},
                          Case{MAINTENANCE_BREAK, "maintenance;", false}, Case{HTTP_CALL_FAIL_EXCEPTION_WEB, "", true},
                          Case{OUTPUT_UI_STRING, "toast TEXT;", true}, Case{1000, "update;", true},
                          Case{1099, "update;", true}, Case{1100, "", true}, Case{NOT_ENOUGH_GOLD, "", true}}) {
        host.told.clear();
        codes.clear();
        answers.clear();
        answer(c.code, "TEXT");
        HttpClient::Quest_Complete(1, heard());
        settle();
        EXPECT_EQ(host.told, c.told) << c.code;
        EXPECT_EQ(codes, c.heard ? std::vector{c.code} : std::vector<int>()) << c.code;
    }
}

TEST_F(GameApi, NobodyWaitsForEverWhenNothingLeadsBackToStartUp) {
    host.boxes_open = false;
    answer(CLIENT_SESSION_INVALID);
    answer(MAINTENANCE_BREAK);
    answer(REFDATA_REVISION_MISMATCH);
    for (int i = 0; i < 3; ++i) HttpClient::Mail_Query(heard());
    settle();
    host.endReload(false);
    EXPECT_EQ(codes, (std::vector{CLIENT_SESSION_INVALID, MAINTENANCE_BREAK, REFDATA_REVISION_MISMATCH}));
}

TEST_F(GameApi, OutdatedTablesAreLoadedAndTheRequestsGoOutAgain) {
    RefDataManager::setRevision(1, 10);
    answer(REFDATA_REVISION_MISMATCH);
    HttpClient::Quest_Complete(1, heard());
    HttpClient::Quest_Complete(2, heard());
    settle();
    EXPECT_TRUE(codes.empty());
    RefDataManager::setRevision(1, 11);
    answers.clear();
    answer(NetConst::Result_OK);
    host.endReload(true);
    settle();
    EXPECT_EQ(codes, (std::vector{1, 1}));
    ASSERT_EQ(requests.size(), 4);
    EXPECT_EQ(requests[3]->getLong("refdata_revision"), 11);
    EXPECT_EQ(requests[3]->getLong("slot_id"), 2);

    // A server that is never content: three more tries.
    requests.clear();
    answers.clear();
    answer(REFDATA_REVISION_MISMATCH);
    HttpClient::Quest_Complete(3, heard());
    for (int i = 0; i < 10; ++i) {
        settle();
        host.endReload(true);
    }
    EXPECT_EQ(requests.size(), 4);
    EXPECT_EQ(host.told, "session;");
}

TEST_F(GameApi, AsksForTheServersStatusWhenItCantBeReached) {
    ServerConfig::current = ServerConfig::createTest("test", "http://game");
    ServerConfig::current->server_id = "s1";
    answer(HTTP_CALL_FAIL_EXCEPTION_WEB);
    const auto ask = [&] {
        host.told.clear();
        codes.clear();
        HttpClient::Mail_Query(heard());
        settle();
    };
    ask();
    EXPECT_EQ(host.told, "session;");  // nobody knows
    world.http->on("http://cdn2/server_status/s1.json", 200, R"({"server_id":"s1","url":"","status":1})");
    ask();
    EXPECT_EQ(codes, std::vector{HTTP_CALL_FAIL_EXCEPTION_WEB});
    world.http->on("http://cdn/server_status/s1.json", 200,
                   R"({"server_id":"s1","url":"","status":2,"maintenance_end_time":"2026-12-24 18:00:00",
                       "maintenance_message_contents":"{\"en\":{\"url\":\"\",\"msg\":\"Back soon\"}}"})");
    ask();
    EXPECT_EQ(host.told, "maintenance;");
    EXPECT_TRUE(codes.empty());
}

TEST_F(GameApi, EveryFailureOfTheWayIsAnAnswer) {
    HttpClient::Mail_Query(heard());  // no connection
    settle();
    world.http->on("http://game/game", 500, "");
    HttpClient::Mail_Query(heard());
    world.http->on("http://game/game", 204, "");
    HttpClient::Mail_Query(heard());
    world.http->on("http://game/game", 200, "no message");
    HttpClient::Mail_Query(heard());
    settle();
    EXPECT_EQ(codes, (std::vector{72, 71, 72, 72}));
}

TEST_F(GameApi, TheDeviceKeepsANewAccount) {
    auto welcome = MsgPackMessage::createFail(NetConst::Result_OK, "");
    welcome->put("user_id", 7);
    welcome->put("global_login_accesskey", "first");
    answers.push_back(welcome);
    HttpClient::Login(heard());
    settle();
    EXPECT_TRUE(HttpClient::instance()->is_online());
    EXPECT_EQ(host.told, "registered;");
    EXPECT_EQ(requests[0]->getLong("user_id"), 0);
    EXPECT_FALSE(requests[0]->contains("client_id"));

    welcome->put("global_login_accesskey", "second");  // counts only with another user id
    HttpClient::Login(heard());
    settle();
    EXPECT_EQ(requests[1]->getLong("user_id"), 7);
    EXPECT_EQ(requests[1]->get("global_login_accesskey").get<std::string>(), "first");
    EXPECT_EQ(engine::credentials().get("global_login_accesskey"), "first");

    answers.clear();
    answer(IN_BLACKLIST);
    HttpClient::Login(heard());
    settle();
    EXPECT_FALSE(HttpClient::instance()->is_online());
    EXPECT_EQ(codes, (std::vector{1, 1, IN_BLACKLIST}));
}

TEST_F(GameApi, AHeroIsCleanOnceTheServerHasHim) {
    struct Row {
        int hero = 21;
        bool dirty = true;
    };
    const auto row = makeShared<Row>();
    answer(DB_FAIL);
    answer(NetConst::Result_OK);
    HttpClient::ChangeHero(row);
    settle();
    EXPECT_TRUE(row->dirty);
    HttpClient::ChangeHero(row);
    settle();
    EXPECT_FALSE(row->dirty);
    EXPECT_EQ(requests[1]->getLong("hero"), 21);
}

}  // namespace
}  // namespace tarnhold
