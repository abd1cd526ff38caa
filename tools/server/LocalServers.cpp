/*
 * Builds the servers on a thread of their own and ties them together. With web settings the
 * resource, content and game servers come first and the battle server after them, since it takes
 * its players from the game server. introduce() runs last, because it hands out addresses and
 * ports that exist only once the roles do. A client begins with settings(), which leads it to the
 * resource server, whose answer names the game, content and battle servers.
 */
#include "server/LocalServers.h"

#include <asio/io_context.hpp>

#include "engine/storage/Files.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::server {

namespace files = engine::files;

// The vector owns the role. The plain pointer stays good when the vector grows, as the role itself
// doesn't move.
template <class T, class... Args>
T* LocalServers::add(Args&&... args) {
    auto role = std::make_unique<T>(_thread.context(), std::forward<Args>(args)...);
    T* added = role.get();
    _roles.push_back(std::move(role));
    return added;
}

LocalServers::LocalServers(const Settings& settings) {
    // Done on the caller's thread, before any role is made.
    if (settings.web) RefDataManager::InitRefDatas();
    _thread.run([&] {
        try {
            if (settings.web) addWebRoles(*settings.web);
            // Without web settings _game is still null here, and the plain _players stands in for
            // it.
            _battle = add<BattleServer>(_game ? *_game : _players, _complaints, settings.battle);
            if (settings.web) introduce(*settings.web);
        } catch (...) {
            // No destructor runs for an object whose constructor throws, so this is the place to
            // end the roles made so far. The exception then goes through run() to the caller.
            _roles.clear();  // they end on their thread
            throw;
        }
    });
}

LocalServers::~LocalServers() {
    // Left to the members' own destruction, the roles would end on the caller's thread while
    // theirs still runs.
    _thread.run([&] { _roles.clear(); });
}

void LocalServers::addWebRoles(const WebSettings& settings) {
    _handshake_key = settings.handshake_key;
    _ai_data_key = settings.ai_data_key;
    _resource = add<ResourceServer>(_complaints, settings.resource_port, settings.handshake_key);
    _content = add<ContentServer>(settings.content_port, settings.content_folder);
    _game = add<GameServer>(_complaints, settings.game_port, settings.data_folder, settings.ai_data_key);
}

// Each tells where the others are.
void LocalServers::introduce(const WebSettings& settings) {
    _game->battle = _battle;
    if (!settings.state_folder.empty()) _game->keepIn(settings.state_folder);
    if (settings.residents) _game->settle(settings.data_folder + "/server/residents.json");
    const JsonObject region = rowOf({{"ServerURL", "127.0.0.1"}, {"Port", _battle->port()}, {"Region", "local"}});
    JsonArray regions;
    regions.add(region);
    _resource->result = rowOf({{"ErrorCode", 0},
                               {"ServerGroupType", 1},
                               {"ResourceVersion", 1},
                               {"MarketURL", ""},
                               {"IsRecommendUpdate", false},
                               {"RefsFileName", ""},
                               {"BaseAssetURL", _content->address() + "/assets"},
                               {"AvFileName", _content->catalogue()},
                               {"LocalFileName", ""},
                               {"ServerURL", _game->address()},
                               {"MaintenanceURL", ""},
                               {"RemainMaintenanceSec", 0},
                               {"can_buy_ruby", true},
                               {"skip_tutorial", settings.skip_tutorial},
                               {"can_withdraw", true}});
    _resource->result.put("BattleServerInfos", regions);

    JsonArray addresses, servers, pings;
    addresses.add(_game->address());
    JsonObject server = rowOf({{"server_id", "local"},
                               {"server_name", rowOf({{"en", "This machine"}, {"ru", "Этот компьютер"}})},
                               {"sync_debug", true},
                               {"can_buy_ruby", true},
                               {"can_withdraw", true},
                               {"skip_tutorial", settings.skip_tutorial}});
    server.put("address_list", addresses);
    servers.add(server);
    JsonObject config = rowOf({{"need_update", false}});
    config.put("server_list", servers);
    // The port is text here, while the region above has it as a number.
    pings.add(rowOf({{"region", "local"}, {"server", "127.0.0.1"}, {"port", std::to_string(_battle->port())}}));
    JsonObject ping_list;
    ping_list.put("list", pings);
    // This replaces the whole table, so the files of the bots and the pictures have to be added
    // after it.
    _content->files = {
        {"client_config/km_aos_0.1.1.json", config.encode()},
        {"client_config/vq_aos_0.1.1.json", config.encode()},
        {"server_status/local.json",
         rowOf({{"server_id", "local"}, {"url", _game->address()}, {"status", 1}}).encode()},
        {"ping_list/local.json", ping_list.encode()},
    };
    for (const auto& [path, bytes] : _game->bots().delivered()) _content->files[path] = bytes;

    const std::string notices = settings.data_folder + "/server/notices";
    // A picture "a.svg" is served as "popup_image/a.svg", under the address that announce() gets
    // below.
    for (const std::string& picture : files::list(notices, "*.svg"))
        _content->files["popup_image/" + picture] = files::read(notices + "/" + picture).value();
    if (settings.notices) _game->announce(notices + "/notices.json", _content->address() + "/popup_image/");
}

// Only for servers made with web settings, since it asks the resource and content servers for
// their addresses.
NetSettings LocalServers::settings() const {
    NetSettings settings;
    settings.resource_server_url = _resource->address() + "/CheckClient.aspx";
    settings.handshake_key = _handshake_key;
    settings.ai_data_key = _ai_data_key;
    settings.url_global_static = settings.url_global_download = _content->address();
    return settings;
}

}  // namespace tarnhold::server
