#pragma once

#include <cstdint>
#include <set>
#include <string>

namespace tarnhold {
class JsonObject;
}

namespace tarnhold::server {

class BattleServer;
class GameServer;

// What the game server keeps across restarts, in a folder: "state.json" for players, guilds and counters, which is
// always written whole, a file in "matches" for each finished match, and one in "rooms" for each match to which somebody
// may still come back.
//
// A room's file has another name once the match is over, and counts only while state.json names it. So whoever is killed
// at whatever moment finds either the match running and no rewards, or the result and the rewards.
class SavedState {
public:
    explicit SavedState(std::string folder) : _folder(std::move(folder)) {}

    // Without a state it changes nothing. Throws for a damaged file, which it leaves as it is.
    void load(GameServer& server);
    // Without changes only the rooms are written, which run on by themselves.
    void save(GameServer& server, bool has_changes = true);

private:
    void writeState(GameServer& server, const std::set<std::string>& rooms);
    void loadMatches(GameServer& server);
    void saveMatches(GameServer& server);
    void loadRooms(GameServer& server, const JsonObject& state);
    std::set<std::string> saveRooms(const BattleServer& battle);

    std::string _folder;
    std::int64_t _last_saved_match = 0;  // its end time
    std::set<std::string> _rooms;        // the files that state.json names
};

}  // namespace tarnhold::server
