#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "server/Role.h"
#include "server/battle/BattleConnection.h"
#include "server/battle/BattleRoom.h"

namespace asio {
class io_context;
}

namespace tarnhold::server {

struct BattleSettings {
    int port = 0;                // 0: any free one
    double frame_seconds = 0.1;  // tests play faster
    int frames_until_ai = 100;   // so long a player waits for another one
    int public_port = 0;         // where players are sent, when something stands in between
};

// The battle server: it brings players together and runs the rooms of their matches.
class BattleServer : public Role, public BattleConnection::Owner {
public:
    BattleServer(asio::io_context& thread, Players& players, Complaints& complaints, BattleSettings settings);
    ~BattleServer() override;

    std::string name() const override { return "battle"; }
    // But for the port, they may change while it runs.
    BattleSettings& settings() { return _settings; }
    int publicPort() const { return _settings.public_port != 0 ? _settings.public_port : port(); }

    // For matches that players arrange among themselves. A map of 0 is named by the player who enters.
    std::int64_t openRoom(int match_type, int map_id);
    // Goes on with a room as it was saved. An error when it can't be read.
    void resume(std::string_view saved_room);
    // Returns none once the match is over.
    BattleRoom* room(std::int64_t match_id);
    const std::map<std::int64_t, BattleRoom>& rooms() const { return _rooms; }
    // Its id; it is there as soon as somebody enters it.
    std::int64_t openWaitingRoom() { return ++last_match_id; }
    // As if the network had failed.
    void dropConnections();

    std::int64_t last_match_id;  // 64 bits, and none comes again after a restart

private:
    struct Waiting {
        std::shared_ptr<BattleConnection> player;
        int since = 0;
    };

    void accept();
    void tick();
    void onMessage(BattleConnection& from, const Shared<TcpMessage>& message) override;
    void onClosed(BattleConnection& connection) override;

    void onLogin(BattleConnection& from, const TcpMapPacket& request);
    void onEnterRoom(BattleConnection& from, const TcpMapPacket& request);
    void onReconnect(BattleConnection& from, const TcpMapPacket& request);
    void onWaitingRoom(BattleConnection& from, const TcpMapPacket& request);
    void stopWaiting(const std::shared_ptr<BattleConnection>& player);
    void matchPlayers();
    std::int64_t openRoomFor(const std::vector<std::shared_ptr<BattleConnection>>& players, int match_type);

    struct Network;
    std::shared_ptr<Network> _network;  // its callbacks end with it
    Players& _players;
    Complaints& _complaints;
    BattleSettings _settings;
    std::set<std::shared_ptr<BattleConnection>> _connections;
    std::map<int, std::vector<Waiting>> _waiting;  // by match type
    std::map<std::int64_t, std::vector<std::shared_ptr<BattleConnection>>> _waiting_rooms;
    std::map<std::int64_t, BattleRoom> _rooms;
    int _frame = 0;
    bool _accepts = true;  // else it tries again in the next frame
};

}  // namespace tarnhold::server
