/*
 * Builds a watched match from its JSON description and fills it by queries to the game server. The
 * four get methods differ in the data type, the begin frame and the reader that they hand to
 * query(), which sends the request, runs the reader on the answer and reports one result. Record
 * answers move _last_synced_frame forward, and the next record or end query begins there, so the
 * commands arrive in consecutive pieces.
 */
#include "match/client/flow/LogicBattleWatchContext.h"

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "core/util/Util.h"
#include "net/api/HttpClient.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

constexpr double seconds_until_watchable = 5;

int watchNumber(const MsgPackMessage& answer, std::string_view key) {
    return answer.get(key).get<std::int32_t>();
}

// Empty without such an array.
template <class T>
std::vector<Shared<T>> watchRecords(const MsgPackMessage& answer, std::string_view key) {
    // The value goes into a temporary packet under the same key, so that the packet's own record
    // decoding can be used on it.
    TcpMapPacket holder;
    holder.put(key, answer.get(key));
    return holder.getRecords<T>(key);
}

// The check of the count lets readers index the packets directly: one for the start, two for the
// end. Further packets are ignored. The error ends in query(), which reports it as a result code.
std::vector<Shared<TcpMapPacket>> watchPackets(const MsgPackMessage& answer, std::size_t count) {
    auto packets = TcpMapPacketUtil::decodeFromPayload(answer.get("data").get<std::string>());
    if (packets.size() < count) throw FormatError("too few packets");
    return packets;
}

}  // namespace

Shared<LogicBattleWatchContext> LogicBattleWatchContext::create(const JsonObject& match_info) {
    auto context = makeShared<LogicBattleWatchContext>();
    context->init(match_info);
    return context;
}

void LogicBattleWatchContext::init(const JsonObject& match_info) {
    _match_info_json = match_info;
    _match_type = Const::MatchType{match_info.getInteger("match_type")};
    // The id comes as text. One that isn't a number throws, and as create() doesn't catch it, the
    // error reaches its caller.
    _match_id = std::stoll(match_info.getString("match_id"));
    _region = match_info.getString("region");
    _server_id = match_info.getInteger("server_id");
    _status = match_info.getInteger("status");
    _client_code_version = match_info.getInteger("client_code_version");
    _refdata_revision = match_info.getInteger("refdata_revision");
    setMemberStatusFromJson(match_info.getJsonArray("member_status"));
}

void LogicBattleWatchContext::setMemberStatusFromJson(const JsonArray& member_status) {
    for (int i = 0; member_status && i < member_status.size(); ++i) {
        const JsonObject json = member_status.getJsonObject(i);
        const auto status = makeShared<BattleWatchMemberStatus>();
        status->member_id = json.getInteger("member_id");
        status->latency = json.getInteger("latency");
        status->is_online = json.getBool("is_online");
        _member_status_map.set(status->member_id, status);
    }
}

// With a start at 12:00:00 the answer is false at 12:00:04 and can be true from 12:00:05 on, by
// this device's clock.
bool LogicBattleWatchContext::canWatch() const {
    const TimeSpan running = DateTime::utcNow() - Util::DateTimeFromUnixTimestamp(_start_running_time);
    return _status == GameConst::BattleWatch::RoomStatus::running &&
           _client_code_version == GameConst::client_code_version &&
           _refdata_revision == RefDataManager::getCSRevision() && running.totalSeconds() >= seconds_until_watchable &&
           !isSinglePlayOffline();
}

// AI members aren't counted, and a player without a known status counts as offline. One offline
// player beside an AI gives true; two offline players give false, since players is then 2. A
// description without members gives false as well.
bool LogicBattleWatchContext::isSinglePlayOffline() const {
    const JsonArray members = _match_info_json.getJsonArray("members");
    int players = 0, online = 0;
    for (int i = 0; members && i < members.size(); ++i) {
        const JsonObject member = members.getJsonObject(i);
        if (member.getInteger("client_id") == Const::AI_Client_ID) continue;
        ++players;
        const auto status = _member_status_map.get(member.getInteger("member_id"));
        if (status && status->is_online) ++online;
    }
    return players == 1 && online == 0;
}

// ---- asking

void LogicBattleWatchContext::getStartInfo(Callback callback) {
    query(GameConst::BattleWatch::GetDataType::start, 0, &LogicBattleWatchContext::readStartInfo, std::move(callback));
}

void LogicBattleWatchContext::getStartRunning(Callback callback) {
    query(GameConst::BattleWatch::GetDataType::start_running, 0, &LogicBattleWatchContext::readStartRunning,
          std::move(callback));
}

void LogicBattleWatchContext::getRecord(Callback callback) {
    query(GameConst::BattleWatch::GetDataType::record, _last_synced_frame, &LogicBattleWatchContext::readRecord,
          std::move(callback));
}

void LogicBattleWatchContext::getEnd(Callback callback) {
    query(GameConst::BattleWatch::GetDataType::end, _last_synced_frame, &LogicBattleWatchContext::readEnd,
          std::move(callback));
}

void LogicBattleWatchContext::query(int type, int begin_frame, Reader read, Callback callback) {
    // The captured self keeps the context alive until the answer comes. It requires that a Shared
    // owns the object, as create() sees to; otherwise shared_from_this throws.
    const auto on_answer = [self = shared_from_this(), read, callback](const MsgPackMessage& answer) {
        if (answer.failed()) return callback(answer.error_code());
        // An exception in the reader becomes an error code, but fields that it had set before stay
        // set. The callback runs outside the guard, so its own errors aren't mistaken for an
        // unreadable answer.
        const bool readable = guarded("watched match", [&] { (*self.*read)(answer); });
        callback(readable ? NetConst::Result_OK : NetConst::ErrorCode::MATCH_INTERNAL_CRASH);
    };
    HttpClient::BattleWatch_GetData(_region, _server_id, _match_id, type, begin_frame, on_answer);
}

// ---- answers

void LogicBattleWatchContext::readStartInfo(const MsgPackMessage& answer) {
    _match_start_ack = watchPackets(answer, 1)[0];
    _create_time = answer.getLong("create_time");
    // The start answer carries the status and the running time under the same keys, so the other
    // reader serves here too.
    readStartRunning(answer);
}

void LogicBattleWatchContext::readStartRunning(const MsgPackMessage& answer) {
    _status = watchNumber(answer, "status");
    _start_running_time = answer.getLong("start_running_time");
}

void LogicBattleWatchContext::readRecord(const MsgPackMessage& answer) {
    _status = watchNumber(answer, "status");
    // Records come before the member statuses: if they can't be read, the statuses and the synced
    // frame keep their old values, though _status is already new.
    reserveRecords(watchRecords<BattleWatchRecord>(answer, "battle_watch_records"), watchNumber(answer, "end_frame"));
    setMemberStatusFromArray(watchRecords<BattleWatchMemberStatus>(answer, "member_status"));
}

void LogicBattleWatchContext::readEnd(const MsgPackMessage& answer) {
    // The packets are taken first, so an answer with fewer than two fails before records or frame
    // change, and getEnd can be asked again from the same frame.
    const auto packets = watchPackets(answer, 2);
    reserveRecords(watchRecords<BattleWatchRecord>(answer, "battle_watch_records"), watchNumber(answer, "end_frame"));
    _match_end_first_ack = packets[0];
    _match_end_second_ack = packets[1];
}

void LogicBattleWatchContext::reserveRecords(const std::vector<Shared<BattleWatchRecord>>& records, int end_frame) {
    // A record that can't be decoded fails here, not in every later step of the room.
    for (const auto& record : records) record->getSyncFrameList();
    // The frame moves after the decoding has succeeded. If it stands at 300 and an answer up to
    // 420 holds a bad record, it stays at 300 and the next query asks for that stretch again.
    _last_synced_frame = end_frame;
    for (const auto& record : records) _records.set(record->frame, record);
}

void LogicBattleWatchContext::setMemberStatusFromArray(
    const std::vector<Shared<BattleWatchMemberStatus>>& member_status) {
    for (const auto& status : member_status) _member_status_map.set(status->member_id, status);
}

}  // namespace tarnhold
