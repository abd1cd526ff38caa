/*
 * Turns the running server into files and back. load() fills the server and sets two marks, the
 * end time of the last match on file and the room files that the state names; save() measures
 * against them what is new, so it comes after load(). It copies what it needs into a snapshot on
 * the caller's thread, and a job on the writer thread turns that into files. Once a write fails,
 * partial snapshots are dropped until a whole one has been written.
 */
#include "server/game/SavedState.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "core/constants/GameConst.h"
#include "core/text/Format.h"
#include "core/text/WhiteSpace.h"
#include "engine/storage/Files.h"
#include "net/wire/TcpMessageFactory.h"
#include "server/battle/BattleServer.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {
namespace {

namespace files = engine::files;

// ---- players and guilds

JsonObject savedPlayer(const Player& player) {
    // restoredPlayer() reads these same names; a field added here has to be added there too, or it
    // is lost at the next restart.
    return rowOf({{"user_id", player.user_id},
                  {"access_key", player.access_key},
                  {"social_id", player.social_id},
                  {"day", player.day},
                  {"last_seen", player.last_seen},
                  {"rows", player.rows.saved()},
                  {"notes", player.notes.saved()}});
}

Player restoredPlayer(const JsonObject& saved) {
    Player player{JsonObject()};
    player.user_id = saved.getInteger("user_id");
    player.access_key = saved.getString("access_key");
    player.social_id = saved.getString("social_id");
    player.day = saved.getInteger("day");
    player.last_seen = saved.getLong("last_seen");
    player.rows = SyncRows::restored(saved.getJsonObject("rows"));
    player.notes = SyncRows::restored(saved.getJsonObject("notes"));
    return player;
}

// Clients once sent the blanks beside a login's name along. Who has the plain name keeps it.
void trimLogins(GameServer& server) {
    // A name that is already plain finds itself in the search and stays. Beside an "ann", "ann "
    // keeps its blank; with " bo" and "bo " but no "bo", whichever comes first becomes "bo", and
    // the other then finds the name taken.
    for (auto& [id, player] : server.players()) {
        const std::string name(trimmed(player.social_id));
        const auto hasName = [&name](const auto& other) { return other.second.social_id == name; };
        if (std::ranges::none_of(server.players(), hasName)) player.social_id = name;
    }
}

JsonObject savedGuild(const Guild& guild) {
    return rowOf({{"rows", guild.rows.saved()},
                  {"day", guild.day},
                  {"banners", guild.banners},
                  {"last_event", guild.last_event}});
}

Guild restoredGuild(const JsonObject& saved) {
    Guild guild{SyncRows::restored(saved.getJsonObject("rows"))};
    guild.day = saved.getInteger("day");
    guild.banners = saved.getInteger("banners");
    guild.last_event = saved.getLong("last_event");
    return guild;
}

// ---- matches

std::string packed(const FinishedMatch& match) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    match.Pack(writer);
    return bytes;
}

// They sort by their time.
std::string matchFile(const FinishedMatch& match) {
    // Zeros in front make the order of the texts that of the numbers, which write() relies on when
    // it compares names: 1234 gives 000000000001234.match.
    return formatText("{0:D15}.match", match.end_time);
}

// Reads a file that is there, and names it in what goes wrong.
template <class Use>
void readSaved(const std::string& path, Use use) {
    try {
        use(files::read(path).value());
    } catch (const std::exception& error) {
        throw FormatError(path + " is damaged (" + messageOf(error) + "); move it away to begin anew.");
    }
}

}  // namespace

void SavedState::load(GameServer& server) {
    files::createFolder(_folder + "/matches");
    for (const char* folder : {"/", "/matches/", "/rooms/"})  // what a write that was killed has left
        for (const std::string& name : files::list(_folder + folder, "*.new")) files::remove(_folder + folder + name);
    loadMatches(server);
    if (!files::exists(_folder + "/state.json")) return;
    readSaved(_folder + "/state.json", [&](const std::string& text) {
        const JsonObject state(text);
        server.clock.start = state.getLong("clock_start");
        server.luck = PrivateRandom(state.getInteger("luck"));
        server.highest_user_id = state.getInteger("highest_user_id");
        server.highest_guild_id = state.getInteger("highest_guild_id");
        server.notes = SyncRows::restored(state.getJsonObject("notes"));
        server.players().clear();
        server.guilds.clear();
        const JsonArray players = state.getJsonArray("players"), guilds = state.getJsonArray("guilds"),
                        receipts = state.getJsonArray("used_receipts");
        for (int i = 0; i < players.size(); ++i) {
            Player player = restoredPlayer(players.getJsonObject(i));
            server.players().emplace(player.user_id, std::move(player));
        }
        trimLogins(server);
        for (int i = 0; i < guilds.size(); ++i) {
            Guild guild = restoredGuild(guilds.getJsonObject(i));
            const int id = guild.id();
            server.guilds.emplace(id, std::move(guild));
        }
        for (int i = 0; i < receipts.size(); ++i) server.used_receipts.insert(receipts.getString(i));
        // Without this field the on_load handlers aren't run either.
        if (!state.contains("rooms")) return;  // of an older server
        // The rooms are handed the server, so they come once its players and guilds are in place.
        loadRooms(server, state);
        for (const auto& field : server.on_load) field(state);
    });
}

void SavedState::forget(const MatchRecord& match) {
    // newMatches() takes what ended after the mark, so the mark goes to just before this match:
    // for an end time of 5000 it becomes 4999. The smaller value is kept, as an earlier call may
    // have gone further back.
    _last_saved_match = std::min(_last_saved_match, match.end_time - 1);
}

void SavedState::save(GameServer& server, bool has_changes) {
    auto taken = std::make_shared<Snapshot>();
    // After a failure it isn't known which files were written, so this snapshot builds on none of
    // them: it has the state and, with the mark at 0, the finished matches from the first on.
    if (taken->is_whole = _has_failed; taken->is_whole) {
        has_changes = true;
        _last_saved_match = 0;
    }
    taken->rooms = roomsOf(*server.battle);
    std::set<std::string> names;
    for (const auto& [name, bytes] : taken->rooms) names.insert(name);
    // A room's file counts only while state.json names it, so a new name calls for a new state
    // even without changes, as when 7.running has become 7.over. A name that is merely gone needs
    // none, since loadRooms() passes over a missing file.
    if (has_changes || !std::ranges::includes(_rooms, names)) {
        taken->state = stateOf(server, taken->rooms);
        taken->matches = newMatches(server);
        if (!taken->matches.empty()) taken->oldest_match = matchFile(server.finished_matches.front());
        _rooms = names;
    }
    _writer.post([this, taken, save = ++_taken] {
        if (taken->state.empty() && save < _taken) return;        // the next one has the rooms as they are now
        if (!_has_failed || taken->is_whole) tryToWrite(*taken);  // else it builds on what isn't there
        // This counts failed and dropped saves too; hasFailed() tells them apart.
        _written = save;
    });
}

void SavedState::tryToWrite(const Snapshot& taken) {
    try {
        write(taken);
        _has_failed = false;
    } catch (const std::exception& error) {
        logError("saving: " + messageOf(error));
        // The fault is stored before the flag goes up, as finish() rethrows it whenever the flag
        // is set.
        _fault = std::current_exception();
        _has_failed = true;
    }
}

void SavedState::finish() {
    _writer.run([] {});
    if (_has_failed) std::rethrow_exception(_fault);
}

// In this order: see above.
void SavedState::write(const Snapshot& taken) const {
    const std::string rooms = _folder + "/rooms/", matches = _folder + "/matches/";
    // Rooms come before the state that names them. If the server is killed in between, the old
    // state.json still names 7.running, and a new 7.over beside it is left alone.
    for (const auto& [name, bytes] : taken.rooms) files::replace(rooms + name, bytes);
    if (!taken.state.empty())
        files::replace(_folder + "/state.json", taken.state, files::Readers::own_user);  // it holds the access keys
    for (const auto& [name, bytes] : taken.matches) files::replace(matches + name, bytes);
    if (!taken.oldest_match.empty())
        for (const std::string& name : files::list(matches, "*.match"))
            if (name < taken.oldest_match) files::remove(matches + name);
    // Room files are removed last, since until the new state is in place the old one may still
    // name them.
    for (const std::string& name : files::list(rooms))
        if (!taken.rooms.contains(name)) files::remove(rooms + name);
}

std::string SavedState::stateOf(GameServer& server, const Files& rooms) const {
    JsonObject state = rowOf({{"clock_start", server.clock.start},
                              {"luck", PrivateRandom(server.luck).Next()},  // a seed, so that no draws repeat
                              {"highest_user_id", server.highest_user_id},
                              {"highest_guild_id", server.highest_guild_id},
                              {"notes", server.notes.saved()}});
    JsonArray players, guilds, receipts, room_files;
    for (const auto& [id, player] : server.players()) players.add(savedPlayer(player));
    for (const auto& [id, guild] : server.guilds) guilds.add(savedGuild(guild));
    for (const std::string& receipt : server.used_receipts) receipts.add(receipt);
    state.put("players", players);
    state.put("guilds", guilds);
    state.put("used_receipts", receipts);
    for (const auto& [name, bytes] : rooms) room_files.add(name);
    state.put("rooms", room_files);
    state.put("rules", Cell(server.revision()).value);
    state.put("last_match_id", Cell(server.battle->last_match_id).value);
    for (const auto& field : server.on_save) field(state);
    return state.encode();
}

void SavedState::loadMatches(GameServer& server) {
    TcpMessageFactory::Init();
    // The names have to come in sorted order: the mark ends up at the last match read, and save()
    // and newMatches() take the front of the list for the oldest match and its back for the
    // newest.
    for (const std::string& name : files::list(_folder + "/matches", "*.match")) {
        const std::string path = _folder + "/matches/" + name;
        FinishedMatch match;
        const bool read = guarded(path, [&] {
            const std::string bytes = files::read(path).value();
            MsgPackReader reader(bytes);
            match.Unpack(reader);
        });
        if (!read) continue;  // the others are there all the same
        _last_saved_match = match.end_time;
        server.finished_matches.push_back(std::move(match));
    }
}

SavedState::Files SavedState::newMatches(const GameServer& server) {
    Files matches;
    for (const FinishedMatch& match : server.finished_matches)
        if (match.end_time > _last_saved_match) matches[matchFile(match)] = packed(match);
    // The mark moves when the matches are taken, not when they are written; should the write fail,
    // the next save() sets it back to 0.
    if (!matches.empty()) _last_saved_match = server.finished_matches.back().end_time;
    return matches;
}

// ---- rooms

void SavedState::loadRooms(GameServer& server, const JsonObject& state) {
    std::int64_t& last_id = server.battle->last_match_id;
    // The larger one wins, so that a new match doesn't get the number, and with it the file name,
    // of a saved one.
    last_id = std::max(last_id, state.getLong("last_match_id"));
    const JsonArray rooms = state.getJsonArray("rooms");
    for (int i = 0; i < rooms.size(); ++i) {
        const std::string name = rooms.getString(i);
        const auto bytes = files::read(_folder + "/rooms/" + files::plainName(name));
        if (!bytes) continue;  // nobody waited for it any more
        try {
            // Under other rules the match isn't played on: it is restored just to be cancelled,
            // and the throw leads to the warning below and keeps the name out of _rooms.
            if (state.getInteger("rules") != server.revision()) {
                BattleRoom::restored(*bytes, server).cancel(GameConst::MatchEndReason::ServerError);
                throw Error("its rules have changed");
            }
            server.battle->resume(*bytes);
            _rooms.insert(name);
        } catch (const std::exception& error) {
            logWarning("the match " + name + " can't go on: " + messageOf(error));
        }
    }
}

SavedState::Files SavedState::roomsOf(const BattleServer& battle) {
    Files rooms;
    // A room that awaits nobody drops out of the map, and write() then deletes its file.
    for (const auto& [id, room] : battle.rooms())
        if (room.matchType() != GameConst::MatchType::tutorial && room.awaitsAnybody())  // a lesson begins anew
            rooms[std::to_string(id) + (room.over() ? ".over" : ".running")] = room.saved();
    return rooms;
}

}  // namespace tarnhold::server
