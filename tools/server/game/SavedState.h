#pragma once

#include <cstdint>
#include <string>

namespace tarnhold::server {

class GameServer;

// What the game server keeps across restarts, in a folder: "state.json" for players, guilds and counters, which is
// always written whole, and a file in "matches" for each finished match.
class SavedState {
public:
    explicit SavedState(std::string folder) : _folder(std::move(folder)) {}

    // Without a state it changes nothing. Throws for a damaged file, which it leaves as it is.
    void load(GameServer& server);
    void save(GameServer& server);

private:
    void loadMatches(GameServer& server);
    void saveMatches(GameServer& server);

    std::string _folder;
    std::int64_t _last_saved_match = 0;  // its end time
};

}  // namespace tarnhold::server
