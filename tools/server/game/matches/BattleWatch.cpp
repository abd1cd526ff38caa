// Following a match that others play.
#include "core/constants/GameConst.h"
#include "server/battle/BattleServer.h"
#include "server/game/matches/MatchLogs.h"

namespace tarnhold::server {

using namespace NetConst::ErrorCode;

namespace {

// Answers players who watch a match that others play, whether it still runs or has ended. Both
// describe and tellData take their own copy of the match from watched, so an answer is built from
// one state. The watcher names its last frame in begin_frame and tellRecords sends the commands
// that came after it, so repeated calls follow the match step by step. Packets and commands go out
// as MessagePack in base64.
enum Status { running = 1, ended = 2 };
enum Query { start_info = 1, end = 2, records = 3, start_running = 4 };

// A finished one is still there for those who are behind.
MatchRecord watched(GameCall& call) {
    const std::int64_t match_id = call.request.number("match_id");
    // The finished matches are asked first, so a match can still be read once its room is gone.
    if (const FinishedMatch* finished = findFinished(call.server, match_id)) return *finished;
    const BattleRoom* room = call.server.battle->room(match_id);
    if (!room || !room->running()) throw Refusal(INVALID_MATCH_ID);
    return room->record();
}

int statusOf(const MatchRecord& match) {
    return match.results ? ended : running;
}

void describe(GameCall& call) {
    const MatchRecord match = watched(call);
    JsonArray members, states;
    for (int id = 0; const MatchRecord::Member& member : match.members) {
        members.add(rowOf(
            {{"member_id", id}, {"client_id", member.client_id}, {"team_type", member.start.user_data->team_type}}));
        // The id moves on in this second row, so both rows of a member carry the same one.
        states.add(rowOf({{"member_id", id++}, {"latency", member.latency}, {"is_online", member.online}}));
    }
    JsonObject json = rowOf({{"match_type", match.match_type},
                             {"match_id", std::to_string(match.match_id)},
                             {"region", battle_region},
                             {"server_id", battle_server_id},
                             {"status", statusOf(match)},
                             {"client_code_version", GameConst::client_code_version},
                             {"refdata_revision", call.request.number("refdata_revision")}});
    json.put("members", members);
    json.put("member_status", states);
    call.answer.put("data", json.encode());
}

// Packs the packets as one array in the order given: the start alone makes an array of 1, results
// and rewards one of 2. Each pointer is dereferenced, so none may be null.
std::string payloadOf(std::initializer_list<Shared<TcpMapPacket>> packets) {
    std::string bytes;
    MsgPackWriter writer(bytes);
    writer.WriteArrayHeader(packets.size());
    for (const auto& packet : packets) packet->Pack(writer);
    return Util::toBase64(bytes);
}

// One for each frame behind the watcher's last in which something was commanded.
void tellRecords(GameCall& call, const MatchRecord& match) {
    // The map sorts by frame, so the records go out in ascending order although the members are
    // read one after another. Its pointers lead into match.
    std::map<int, std::vector<std::pair<int, const SyncFrame*>>> by_frame;
    std::vector<BattleWatchMemberStatus> states;
    for (int id = 0; const MatchRecord::Member& member : match.members) {
        // The frame begin_frame itself is left out: with 100, a command of frame 100 is skipped
        // and one of 101 is told.
        for (const auto& frame : member.frames)
            if (frame->frame > call.request.integer("begin_frame"))
                by_frame[frame->frame].emplace_back(id, frame.get());
        states.push_back({id++, member.latency, member.online});
    }
    std::vector<BattleWatchRecord> told;
    for (const auto& [frame, commands] : by_frame) {
        std::string bytes;
        MsgPackWriter writer(bytes);
        // The count comes first, then an id and the packed frame for each member: two members in
        // one frame give 2, id, frame, id, frame.
        writer.Write(static_cast<std::int32_t>(commands.size()));
        for (const auto& [member_id, events] : commands) {
            writer.Write(member_id);
            events->Pack(writer);
        }
        BattleWatchRecord& record = told.emplace_back();
        record.frame = frame;
        record.payload = Util::toBase64(bytes);
    }
    // This is the frame the match has reached, not that of the last record, so a watcher also
    // moves on through a quiet stretch.
    call.answer.put("end_frame", match.frame);
    call.answer.put("battle_watch_records", Value::of(std::move(told)));
    call.answer.put("member_status", Value::of(std::move(states)));
}

void tellData(GameCall& call) {
    const MatchRecord match = watched(call);
    call.answer.put("status", statusOf(match));
    call.answer.put("create_time", match.create_time);
    call.answer.put("start_running_time", match.start_time);
    switch (call.request.integer("type")) {
        case start_info:
            return call.answer.put("data", payloadOf({match.start}));
        case start_running:
            return;
        case records:
            return tellRecords(call, match);
        case end:
            // Without results there is nothing to pack, so a watcher who asks too early is
            // refused.
            if (!match.results) throw Refusal(NOT_YET);
            call.answer.put("data", payloadOf({match.results, match.rewards}));
            return tellRecords(call, match);
        default:
            throw Refusal(INVALID_PARAM);
    }
}

}  // namespace

void addBattleWatch(GameServer& server) {
    server.on("BattleWatch_GetAllMatchIDs", [](GameCall& call) {
        std::vector<std::int64_t> ids;
        for (const auto& [id, room] : call.server.battle->rooms())
            if (room.running()) ids.push_back(id);
        if (!ids.empty())
            call.answer.put("match_id_list", Value::of(std::move(ids)));  // clients can't read an empty one
    });
    server.on("BattleWatch_Find", describe);
    server.on("BattleWatch_GetData", tellData);
}

}  // namespace tarnhold::server
