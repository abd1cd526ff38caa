/*
 * Joins the real client to game, battle and web servers that run on this machine, and plays the
 * app around the client. Requests go out through ask() or login(), which wait for the answer. What
 * the client wants from the app comes back through the NetHost methods, which write it into told
 * or reloads for the test to look at. The constructor sets process-wide hooks and settings, and
 * the destructor takes them back so that the next test starts without them.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/network/HttpTransport.h"
#include "net/NetHost.h"
#include "net/api/HttpClient.h"
#include "net/config/CustomEventReporter.h"
#include "net/config/ServerConfig.h"
#include "packer/Package.h"
#include "refdata/store/RefDataManager.h"
#include "server/LocalServers.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold {

// A client beside the servers of this machine. The rest of the app is the test itself: it hears what it is told.
struct GameApi : testing::Test, NetHost {
    GameApi() {
        engine::setHttpTransport(nullptr);  // the network of this machine
        setNetHost(this);
        findServers();
        // The client takes the revision of the server's own tables, or its requests would be
        // refused as outdated.
        const int revision = packer::revisionOf(servers.game().tables());
        RefDataManager::setRevision(revision, revision);
    }
    ~GameApi() override {
        setNetHost(nullptr);
        setNetSettings({});
        ServerConfig::current = {};
        CustomEventReporter::record = nullptr;
    }

    // Needed again after each restart, for the new servers may have other addresses.
    void findServers() {
        setNetSettings(servers.settings());
        HttpClient::instance()->prepareServerUrl_Kelmora(servers.game().address());
    }
    // As if they had been killed: they go on with what they have saved since keepState().
    void restartServers() {
        // Looked at first, since the complaints go away with the old servers.
        EXPECT_EQ(servers.complaints(), std::vector<std::string>());
        server::LocalServers::Settings settings = everyRole();
        settings.battle = servers.battle().settings();
        settings.web->state_folder = state_folder;
        // Rebuilt in place, so that references to the member still lead to the running servers.
        // The old ones must be gone before the new ones start.
        std::destroy_at(&servers);
        std::construct_at(&servers, settings);
        findServers();
    }
    void keepState() {
        servers.run([&] { servers.game().keepIn(state_folder); });
    }
    void saveState() {
        servers.run([&] { servers.game().saveChanges(); });
    }

    // Sends, and waits for the answer: ask(HttpClient::Quest_Complete, slot).
    template <class Send, class... Arguments>
    MsgPackMessage ask(Send&& send, Arguments... arguments) {
        // Stays null until the callback runs. After a vain wait the check fails and an empty
        // message is returned, so the test can go on.
        Shared<MsgPackMessage> heard;
        send(std::move(arguments)...,
             [&](const MsgPackMessage& answer) { heard = makeShared<MsgPackMessage>(answer); });
        EXPECT_TRUE(world.waitFor([&] { return heard != nullptr; }));
        return heard ? *heard : MsgPackMessage();
    }
    MsgPackMessage login() {
        const MsgPackMessage answer = ask(HttpClient::Login);
        // Later requests go out under this id and session; without this a second player's login
        // would leave the client with the first one's.
        HttpClient::instance()->SetClientSession(static_cast<int>(answer.getLong("user_id")),
                                                 static_cast<int>(answer.getLong("session_id")));
        return answer;
    }
    // The server's next answers, whatever it is asked.
    void answerNext(int result, const std::string& message = "", int times = 1) {
        answerNext(MsgPackMessage::createFail(result, message), times);
    }
    void answerNext(const Shared<MsgPackMessage>& answer, int times = 1) {
        servers.run([&] { servers.game().answerNext(answer, times); });
    }

    // ---- the rest of the app
    bool ProcessClientSessionInvalid() override { return tell("session"); }
    bool ProcessMaintenanceBreak() override { return tell("maintenance"); }
    void SpanwPopupInduceUpdates(int code) override { tell("update"); }
    void SingleErrorMsg(const MsgPackMessage& answer) override { tell("toast " + answer.error_message()); }
    void AJRegistered(int user_id) override { tell("registered"); }
    bool isPlayerWaiting() override { return is_player_waiting; }
    void ResolveRefDataMismatch(std::function<void(bool)> done) override { reloads.push_back(std::move(done)); }
    // The reload of the tables ends when the test says so.
    void endReload(bool success) {
        // The list is emptied before the first callback runs: a request that asks for another
        // reload from within it waits for the next endReload().
        for (const auto& done : std::exchange(reloads, {})) done(success);
    }
    // The result says whether a box has opened for the player. With false, the client gives the
    // answer to the caller instead.
    bool tell(const std::string& what) {
        told += what + ";";
        return boxes_open;
    }

    static server::LocalServers::Settings everyRole() {
        server::LocalServers::Settings settings;
        settings.web.emplace().data_folder = support::sourceFile("data");
        return settings;
    }

    // The order counts: state_folder is made from world.folder, and the servers, declared later,
    // are gone before the world is.
    support::World world;
    std::string state_folder = world.folder + "/state";
    server::LocalServers servers{everyRole()};
    std::string told;
    bool boxes_open = true, is_player_waiting = false;
    std::vector<std::function<void(bool)>> reloads;
};

}  // namespace tarnhold
