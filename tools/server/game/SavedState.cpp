#include "server/game/SavedState.h"

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackUtil.h"
#include "core/codec/MsgPackWriter.h"
#include "core/text/Format.h"
#include "engine/storage/Files.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {
namespace {

namespace files = engine::files;

// ---- players and guilds

JsonObject savedPlayer(const Player& player) {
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

void packPacket(MsgPackWriter& writer, const Shared<TcpMapPacket>& packet) {
    writer.Write(packet ? packet->getID() : -1);
    if (packet) packet->Pack(writer);
}

Shared<TcpMapPacket> unpackPacket(MsgPackReader& reader) {
    const int id = MsgPackUtil::UnpackObject<int>(reader);
    const Shared<TcpMapPacket> packet = id < 0 ? nullptr : TcpMapPacket::create(id);
    if (packet) packet->Unpack(reader);
    return packet;
}

std::string packedMatch(const FinishedMatch& match) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, std::vector<std::int64_t>{match.match_id, match.match_type, match.map_id,
                                                              match.frame, match.create_time, match.start_time,
                                                              match.end_time, std::ssize(match.members)});
    for (const auto& packet : {match.start, match.results, match.rewards}) packPacket(writer, packet);
    for (const MatchRecord::Member& member : match.members) {
        SyncFrameMember frames(member.client_id);
        frames.frame_list = member.frames;
        frames.Pack(writer);
        MsgPackUtil::PackObject(writer, member.start);
        packPacket(writer, member.end_report);
        member.summary.Pack(writer);
    }
    return bytes;
}

FinishedMatch unpackedMatch(std::string_view bytes) {
    MsgPackReader reader(bytes);
    const auto numbers = MsgPackUtil::UnpackObject<std::vector<std::int64_t>>(reader);
    FinishedMatch match;
    match.match_id = numbers.at(0);
    match.match_type = static_cast<int>(numbers.at(1));
    match.map_id = static_cast<int>(numbers.at(2));
    match.frame = static_cast<int>(numbers.at(3));
    match.create_time = numbers.at(4);
    match.start_time = numbers.at(5);
    match.end_time = numbers.at(6);
    for (auto* packet : {&match.start, &match.results, &match.rewards}) *packet = unpackPacket(reader);
    while (std::ssize(match.members) < numbers.at(7)) {
        MatchRecord::Member& member = match.members.emplace_back();
        SyncFrameMember frames;
        frames.Unpack(reader);
        member.client_id = frames.member_id;
        member.frames = frames.frame_list;
        member.start = *MsgPackUtil::UnpackObject<MatchStartMember>(reader);
        member.end_report = unpackPacket(reader);
        member.summary.Unpack(reader);
    }
    return match;
}

// They sort by their time.
std::string matchFile(const FinishedMatch& match) {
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
        for (int i = 0; i < guilds.size(); ++i) {
            Guild guild = restoredGuild(guilds.getJsonObject(i));
            const int id = guild.id();
            server.guilds.emplace(id, std::move(guild));
        }
        for (int i = 0; i < receipts.size(); ++i) server.used_receipts.insert(receipts.getString(i));
    });
}

void SavedState::save(GameServer& server) {
    JsonObject state = rowOf({{"clock_start", server.clock.start},
                              {"luck", PrivateRandom(server.luck).Next()},  // a seed, so that no draws repeat
                              {"highest_user_id", server.highest_user_id},
                              {"highest_guild_id", server.highest_guild_id},
                              {"notes", server.notes.saved()}});
    JsonArray players, guilds, receipts;
    for (const auto& [id, player] : server.players()) players.add(savedPlayer(player));
    for (const auto& [id, guild] : server.guilds) guilds.add(savedGuild(guild));
    for (const std::string& receipt : server.used_receipts) receipts.add(receipt);
    state.put("players", players);
    state.put("guilds", guilds);
    state.put("used_receipts", receipts);
    files::replace(_folder + "/state.json", state.encode(), files::Readers::own_user);  // it holds the access keys
    saveMatches(server);
}

void SavedState::loadMatches(GameServer& server) {
    TcpMessageFactory::Init();
    for (const std::string& name : files::list(_folder + "/matches", "*.match"))
        readSaved(_folder + "/matches/" + name, [&](const std::string& bytes) {
            _last_saved_match = server.finished_matches.emplace_back(unpackedMatch(bytes)).end_time;
        });
}

void SavedState::saveMatches(GameServer& server) {
    const auto& matches = server.finished_matches;
    if (matches.empty() || matches.back().end_time == _last_saved_match) return;
    for (const FinishedMatch& match : matches)
        if (match.end_time > _last_saved_match)
            files::replace(_folder + "/matches/" + matchFile(match), packedMatch(match));
    _last_saved_match = matches.back().end_time;
    for (const std::string& name : files::list(_folder + "/matches", "*.match"))
        if (name < matchFile(matches.front())) files::remove(_folder + "/matches/" + name);
}

}  // namespace tarnhold::server
