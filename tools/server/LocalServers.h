#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "net/config/NetSettings.h"
#include "server/Complaints.h"
#include "server/ServerThread.h"
#include "server/battle/BattleServer.h"
#include "server/game/GameServer.h"
#include "server/web/ContentServer.h"
#include "server/web/ResourceServer.h"

namespace tarnhold::server {

// What is asked over HTTP. A port of 0 is any free one.
struct WebSettings {
    std::string data_folder;
    std::string handshake_key = "16 letters only.";
    int resource_port = 0;
    int content_port = 0;
    int game_port = 0;
    std::string ai_data_key = "10 letters";
    std::string content_folder = {};  // as the build makes it; empty: no bundles are served
    std::string state_folder = {};    // empty: players are forgotten at the end
    bool residents = false;           // a new server begins with ranked players and guilds
    bool notices = false;             // players are told the news
    bool skip_tutorial = false;       // clients may skip it, and show the developers' aids
};

// The servers of the game on this machine, reached over the loopback address only: peers for tests, and
// for playing without a network.
class LocalServers {
public:
    struct Settings {
        BattleSettings battle;
        std::optional<WebSettings> web;  // none: the battle server alone, which then knows nobody
    };
    explicit LocalServers(const Settings& settings);
    ~LocalServers();

    const std::vector<std::unique_ptr<Role>>& roles() const { return _roles; }
    BattleServer& battle() const { return *_battle; }
    GameServer& game() const { return *_game; }
    ResourceServer& resource() const { return *_resource; }
    ContentServer& content() const { return *_content; }
    // How a client finds them.
    NetSettings settings() const;

    // Does something with the roles, on their thread.
    void run(const std::function<void()>& step) { _thread.run(step); }
    // empty as long as the client does everything right
    std::vector<std::string> complaints() const { return _complaints.all(); }

private:
    template <class T, class... Args>
    T* add(Args&&... args);
    void addWebRoles(const WebSettings& settings);
    void introduce(const WebSettings& settings);

    Complaints _complaints;
    Players _players;
    ServerThread _thread;
    std::vector<std::unique_ptr<Role>> _roles;
    BattleServer* _battle = nullptr;
    GameServer* _game = nullptr;
    ContentServer* _content = nullptr;
    ResourceServer* _resource = nullptr;
    std::string _handshake_key;
    std::string _ai_data_key;
};

}  // namespace tarnhold::server
