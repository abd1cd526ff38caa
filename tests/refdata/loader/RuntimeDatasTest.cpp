/*
 * Checks how tables that change while the game runs are taken in, and when the client asks for
 * newer ones. Snapshots of rows are handed over directly or come in a server's answer, each with a
 * content type and a version. The monitor keeps the versions and gives the outdated types as a
 * mask, in which shop is 1, event 2 and event panel 4. The fixture is itself the host that gets
 * the notifications, and it records the mask of every request.
 */
#include "refdata/loader/RuntimeDatas.h"

#include <gtest/gtest.h>

#include "core/codec/MsgPackUtil.h"
#include "net/api/HttpClient.h"
#include "refdata/loader/RefDataLoader.h"
#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "refdata/store/RefConfig.h"
#include "refdata/store/RefDataManager.h"
#include "support/World.h"

namespace tarnhold {
namespace {

using Monitor = RuntimeDataMonitor;

std::string packed(const MsgPackMessage& message) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, message);
    return bytes;
}
Shared<MsgPackMessage> unpacked(std::string_view bytes) {
    MsgPackReader reader(bytes);
    return MsgPackUtil::UnpackObject<MsgPackMessage>(reader);
}

struct RuntimeDatasTest : testing::Test, RuntimeDataHost {
    RuntimeDatasTest() {
        RefDataLoader::Init();
        // The host is a plain pointer to this fixture, so the destructor has to clear it.
        RuntimeDatas::host = this;
        HttpClient::instance()->prepareServerUrl_Kelmora("http://game");
        world.http->on("http://game/game", [this](const engine::HttpCall& call) -> engine::HttpAnswer {
            // The mask is noted before the answer is built. The answer is packed anew for each
            // call, so a test may change it between requests.
            asked.push_back(unpacked(call.body)->getLong("type_mask"));
            return {200, -1, packed(answer)};
        });
    }
    ~RuntimeDatasTest() override { RuntimeDatas::host = nullptr; }

    void SyncData(const Shared<tarnhold::SyncData>&) override { ++synced; }
    void OnRuntimeDataChanged() override { ++changed; }

    // By default this hands over shop rows of version 5, which also makes the shop count as up to
    // date.
    static void push(std::string clazz_name, std::string rows, int type = Monitor::CONTENT_TYPE_SHOP, int version = 5) {
        RuntimeDatas::HandleRuntimePacks(RuntimeDatas::Snapshots{snapshot(clazz_name, rows, type, version)});
    }
    static Shared<RuntimeDataSnapshot> snapshot(std::string clazz_name, std::string rows,
                                                int type = Monitor::CONTENT_TYPE_SHOP, int version = 5) {
        return makeShared<RuntimeDataSnapshot>(RuntimeDataSnapshot{type, version, clazz_name, rows});
    }
    // An answer that tells the server's version of a content type.
    static void tell(int type, int version) {
        MsgPackMessage answer;
        answer.put("runtime.version.check.result",
                   Value::of(std::vector<RuntimeDataVersionCheckResult>{{type, version}}));
        // The message is packed and unpacked first, so that its values have the form they have
        // when they come from a server.
        RuntimeDatas::ProcessVersionCheckResult(*unpacked(packed(answer)));
    }
    // A sum of the outdated types: 7 when the client has none of the three, 0 when it has all.
    static int outdated() { return RuntimeDatas::runtime_monitor->GetDeprecatedTypeMask(); }

    support::LogLines log;
    support::World world;
    MsgPackMessage answer;
    std::vector<std::int64_t> asked;
    int synced = 0, changed = 0;
};

TEST_F(RuntimeDatasTest, PushedRowsReplaceTheTableAndAreFoundByLookups) {
    // Covers an escaped letter, a number given as text, a null and a repeated id. The first row
    // with id 7 stays, so the price is 1.5 and not 9.
    push("RefShop", R"([{"id":7,"name":"Cr\u00e4te","price":"1.5","type":3},{"id":7,"price":9},{"id":8,"icon":null}])");
    const auto row = RefDataManager::GetRefData<RefShop>(7);
    EXPECT_EQ(row->name, "Cräte");
    EXPECT_EQ(row->price, 1.5f);
    EXPECT_EQ(row->icon, "");
    EXPECT_EQ(RefDataManager::GetRefDataDic<RefShop>().size(), 2u);
    EXPECT_FALSE(RefDataManager::ContainsRefData<RefShop>());

    // Rows must be an array. A single object leaves the table empty instead of keeping the old
    // rows.
    push("RefShop", R"({"id":7})");
    EXPECT_TRUE(RefDataManager::GetRefDataDic<RefShop>().empty());
    // The row held here outlives the table that it came from.
    EXPECT_EQ(row->type, 3);

    push("RefEventPanelBurning",
         R"([{"id":1,"time_show_beg":"2024-02-29 10:00:00.5","time_event_end":"2024-03-01 00:00:00.0"}])");
    const auto panel = RefDataManager::GetRefData<RefEventPanelBurning>(1);
    // The fraction is of a second, so .5 means 500 milliseconds.
    EXPECT_EQ(panel->time_show_beg, DateTime::of(2024, 2, 29, 10, 0, 0, 500));
    EXPECT_EQ(panel->time_event_end, DateTime::of(2024, 3, 1));
}

TEST_F(RuntimeDatasTest, AWrongRowEndsItsBatchWhichIsNotAskedForAgain) {
    for (const char* wrong : {R"({"id":"2"})", R"({"id":2,"price":"much"})", R"({"id":2,"price":})", "[]"}) {
        SCOPED_TRACE(wrong);
        RuntimeDatas::InitRuntimeDatas();
        RuntimeDatas::HandleRuntimePacks(RuntimeDatas::Snapshots{
            snapshot("RefShopConfig", R"([{"id":1,"value":10}])"),
            snapshot("RefShop", std::string(R"([{"id":1},)") + wrong + R"(,{"id":3}])"),
            nullptr,
            snapshot("RefEventRuby", R"([{"event_id":1}])", Monitor::CONTENT_TYPE_EVENT, 3),
        });
        // What came before the wrong row's snapshot stays in use.
        EXPECT_EQ(RefShopConfig::GetIntValue(1), 10);
        EXPECT_FALSE(RefDataManager::ContainsRefData<RefShop>(3));
        EXPECT_FALSE(RefDataManager::ContainsRefData<RefEventRuby>(1));
        // Both the shop and the event count as received although the batch ended early, so of 7
        // only 4 is left. Otherwise the client would ask for the same wrong rows over and over.
        EXPECT_EQ(outdated(), Monitor::CONTENT_TYPE_EVENT_PANNEL);
    }
    // The time has no fraction, which makes the row a wrong one. Its type still counts as
    // received, and the mask falls to 0.
    push("RefEventPanelOnly", R"([{"id":1,"time_show_beg":"2024-02-29 10:00:00"}])",
         Monitor::CONTENT_TYPE_EVENT_PANNEL);
    EXPECT_FALSE(RefDataManager::ContainsRefData<RefEventPanelOnly>(1));
    EXPECT_EQ(outdated(), 0);
}

TEST_F(RuntimeDatasTest, OnlyKnownTablesOfMonitoredTypesAreTaken) {
    push("RefShop", R"([{"id":1}])", 8);
    EXPECT_FALSE(RefDataManager::ContainsRefData<RefShop>(1));
    // Type 8 is not monitored, so the mask keeps all three types: 1 + 2 + 4.
    EXPECT_EQ(outdated(), 7);
    // Neither push brings a table that is taken here, yet each sets the version of its type, so
    // only the event panel remains outdated.
    push("RefNext", "[]");
    push("RefActor", "[]", Monitor::CONTENT_TYPE_EVENT);
    EXPECT_EQ(outdated(), Monitor::CONTENT_TYPE_EVENT_PANNEL);
}

TEST_F(RuntimeDatasTest, RequestsTellTheVersionsThatTheClientHas) {
    push("RefEventRuby", "[]", Monitor::CONTENT_TYPE_EVENT, 9);
    MsgPackMessage request;
    RuntimeDatas::AppendContentVersion(request);
    // The end of the key is the content type. A type that the client has nothing of is sent with
    // version 0.
    EXPECT_EQ(request.getLong("runtime.content.version.1"), 0);
    EXPECT_EQ(request.getLong("runtime.content.version.2"), 9);
    EXPECT_TRUE(request.contains("runtime.content.version.4"));
}

// Answers every half second: the login's tables are waited for, then what is outdated is asked for, seldom.
TEST_F(RuntimeDatasTest, OutdatedTablesAreAskedForNowAndThen) {
    // Time moves on before each answer, so the last answer comes at the very end of the span.
    const auto play = [&](double seconds, int type, int version) {
        for (double t = 0; t < seconds; t += 0.5) {
            world.run(0.5);
            tell(type, version);
        }
    };
    // With the shop at hand, event and event panel remain outdated, which is the 6 that is asked
    // for below.
    push("RefShop", "[]", Monitor::CONTENT_TYPE_SHOP, 5);
    EXPECT_EQ(changed, 0);
    play(10, 8, 1);  // not monitored: no occasion to look
    EXPECT_TRUE(asked.empty());
    play(1, Monitor::CONTENT_TYPE_SHOP, 4);  // older than the client's
    EXPECT_TRUE(asked.empty());
    play(0.5, Monitor::CONTENT_TYPE_SHOP, 4);
    // Version 4 of the shop is older than the client's 5 and does not add the shop to the mask.
    EXPECT_EQ(asked, std::vector<std::int64_t>{6});
    // The first request brought no tables, so the event is still outdated, but the next request
    // has to wait about half a minute.
    play(29.5, Monitor::CONTENT_TYPE_EVENT, 2);
    EXPECT_EQ(asked.size(), 1u);

    // The answer is a failed one, and still its sync data and snapshots must be used.
    answer = *MsgPackMessage::createFail(1, "");
    answer.put("sync_data", makeShared<tarnhold::SyncData>());
    answer.put("runtime_snapshots",
               R"({"c":["content_type","content_version","clazz_name","rows"],"r":[[2,2,"RefEventRuby",)"
               R"("[{\"event_id\":4}]"],[4,1,"RefEventPanelOnly","[]"]]})");
    play(2, Monitor::CONTENT_TYPE_EVENT, 2);
    EXPECT_EQ(asked.size(), 2u);
    EXPECT_TRUE(RefDataManager::ContainsRefData<RefEventRuby>(4));
    EXPECT_EQ(synced, 1);
    // Two snapshots in one answer lead to one notification.
    EXPECT_EQ(changed, 1);
    // Longer than the pause between requests, so the silence is due to nothing being outdated any
    // more.
    play(40, Monitor::CONTENT_TYPE_EVENT, 2);
    EXPECT_EQ(asked.size(), 2u);
}

// Without the login's tables it gives up waiting at the twelfth look.
TEST_F(RuntimeDatasTest, WaitsOnlySoLongForTheLoginsTables) {
    int looks = 0;
    // The bound of 20 ends the loop if the client never asks, and the check below then fails.
    for (; asked.empty() && looks < 20; ++looks) {
        world.run(1.1);
        tell(Monitor::CONTENT_TYPE_SHOP, 1);
    }
    EXPECT_EQ(looks, 13);
    // Nothing was ever received, so all three types are asked for at once.
    EXPECT_EQ(asked.at(0), 7);
}

}  // namespace
}  // namespace tarnhold
