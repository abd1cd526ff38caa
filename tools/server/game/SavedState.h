#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <map>
#include <set>
#include <string>

#include "server/ServerThread.h"

namespace tarnhold {
class JsonObject;
}

namespace tarnhold::server {

class BattleServer;
class GameServer;
struct MatchRecord;

// What the game server keeps across restarts, in a folder: "state.json" for players, guilds and counters, which is
// always written whole, a file in "matches" for each finished match, and one in "rooms" for each match to which somebody
// may still come back.
//
// A room's file has another name once the match is over, and counts only while state.json names it. So a server that is
// killed at whatever moment finds either the match running and no rewards, or the result and the rewards.
class SavedState {
public:
    explicit SavedState(std::string folder) : _folder(std::move(folder)) {}
    // What it has taken is written before it ends.
    ~SavedState() {
        _writer.run([] {});
    }

    // Without a state it changes nothing. Throws for a damaged file, which it leaves as it is.
    void load(GameServer& server);
    // Takes what there is now. The files follow on a thread of their own, in the order of these calls. Without changes
    // only the rooms are written, which run on by themselves.
    void save(GameServer& server, bool has_changes = true);
    // It has changed since it was saved.
    void forget(const MatchRecord& match);
    // The number of the last save, and whether the files hold what it has taken, or can't be written.
    int lastTaken() const { return _taken; }
    bool isWritten(int save) const { return save <= _written; }
    bool hasFailed() const { return _has_failed; }
    // Waits for the last one. Throws when something can't be written; the next save() takes everything again.
    void finish();

private:
    using Files = std::map<std::string, std::string>;  // by name
    struct Snapshot {
        bool is_whole = false;  // because an earlier one couldn't be written
        Files rooms;
        std::string state;  // empty: only the rooms
        Files matches;      // new ones
        std::string oldest_match;
    };

    void tryToWrite(const Snapshot& taken);
    void write(const Snapshot& taken) const;
    std::string stateOf(GameServer& server, const Files& rooms) const;
    void loadMatches(GameServer& server);
    Files newMatches(const GameServer& server);
    void loadRooms(GameServer& server, const JsonObject& state);
    static Files roomsOf(const BattleServer& battle);

    const std::string _folder;
    std::int64_t _last_saved_match = 0;  // its end time
    std::set<std::string> _rooms;        // the files that state.json names

    std::atomic<int> _taken = 0, _written = 0;
    std::atomic<bool> _has_failed = false;
    std::exception_ptr _fault;  // of the writer, and read while it is idle
    ServerThread _writer;
};

}  // namespace tarnhold::server
