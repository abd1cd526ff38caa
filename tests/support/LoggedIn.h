#pragma once

#include "balance/HeadlessMatch.h"
#include "net/api/Playing.h"
#include "refdata/loader/RuntimeDatas.h"
#include "userdata/UserDataHost.h"
#include "userdata/UserDataManager.h"

namespace tarnhold::support {

// A new player whose hub has taken the login from the servers of this machine, with the game's own design tables.
// The test stands in for the screens: it may override what UserDataHost is asked.
struct LoggedIn : virtual Playing, UserDataHost {
    LoggedIn() {
        balance::loadTables(sourceFile("data"));
        RuntimeDatas::InitRuntimeDatas();
        LocalPref::InitSingleton(&engine::store(), [] { return std::to_string(HttpClient::instance()->client_id()); });
        setUserDataHost(this);
        hub.Init();
        hub.SetUserData(welcome);
    }
    ~LoggedIn() override {
        setUserDataHost(nullptr);
        RefDataManager::InstallRefDatas({});
    }

    // As after the way back to start-up.
    void loginAgain() { hub.SetUserData(welcome = login()); }
    void loginAsNewPlayer() {
        HttpClient::forgetAccount();
        loginAgain();
    }
    // Asks as a screen does: the hub merges the answer.
    template <class Send, class... Arguments>
    MsgPackMessage request(Send&& send, Arguments... arguments) {
        const MsgPackMessage answer = ask(send, std::move(arguments)...);
        hub.PostProcess(answer);
        return answer;
    }
    // Brings what give() and arrange() have changed.
    void fetchNews() { hub.SyncData(news()); }

    // A table that the server doesn't send: sync("/user/coin", R"({"c":["card_piece"],"r":[[3]]})").
    void sync(std::string_view path, const std::string& table) { hub.SyncData(treeOf(path, table)); }
    static Shared<SyncData> treeOf(std::string_view path, const std::string& table) {
        const auto node = makeShared<SyncData>();
        const std::string segment(path.substr(0, path.find('/', 1)));
        node->map_data.add(segment, path.empty() ? Value(table) : Value(treeOf(path.substr(segment.size()), table)));
        return node;
    }

    UserDataManager& hub = userData();
};

}  // namespace tarnhold::support
