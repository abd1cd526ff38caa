/*
 * Builds the replay record of a match from a room, writes it as MessagePack and reads it back.
 * Each member's part comes from its brain: the frames are walked in order and their events
 * flattened into one list, with the frame number stamped on each event. That list is grouped by
 * frame again when someone first asks for it. Pack and Unpack mirror each other field by field,
 * with the version in front, so the two have to change together. The lookups at the end search the
 * members by user id or by team and role.
 */
#include "match/sim/log/MatchLog.h"

#include <algorithm>

#include "core/codec/MsgPackUtil.h"
#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/sim/LogicMatchEventRecorder.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "net/wire/Primitives.h"
#include "net/wire/TcpMessageID.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

// ---- one member

Shared<MatchLog_Player> MatchLog_Player::Create(const LogicMatchBrain& brain) {
    auto player = makeShared<MatchLog_Player>();
    player->client_id = brain.getClientID();
    player->user_data = brain.getUserData();
    player->deck_list = brain.getDeckList();
    player->guild_data = brain.getGuildData();
    player->summery = brain.getMatchRoom().GetMatchLog_Summery(brain.getMemberID());
    // The bound is inclusive, so the events of the current frame get in too. Frames for which the
    // container holds nothing are skipped; no gap has to be marked, as events carry their own
    // frame number.
    for (int frame = 0; frame <= brain.getFrame(); ++frame) {
        const Shared<SyncFrame> sync_frame = brain.getPlayEventContainer().getFrame(frame);
        if (!sync_frame) continue;
        for (const auto& event : sync_frame->event_list) player->RecordPlayEvent(event, sync_frame->frame);
    }
    return player;
}

Shared<MatchLog_Player> MatchLog_Player::Create(MsgPackReader& reader) {
    auto player = makeShared<MatchLog_Player>();
    player->Unpack(reader);
    return player;
}

void MatchLog_Player::RecordPlayEvent(Shared<PlayEvent> event, int frame) {
    // The number is written into the shared event itself, so whoever else holds that event sees it
    // too. Pack relies on it, because the log stores no frame groups.
    event->frame = frame;
    event_list.push_back(std::move(event));
}

void MatchLog_Player::Pack(MsgPackWriter& writer) const {
    writer.Write(client_id);
    MsgPackUtil::PackObject(writer, user_data);
    MsgPackUtil::PackObject(writer, deck_list);
    MsgPackUtil::PackObject(writer, guild_data);
    // Dereferenced unchecked: a member needs its summary before it can be packed.
    summery->Pack(writer);
    writer.Write(static_cast<std::int32_t>(event_list.size()));
    for (const auto& event : event_list) event->PackWithFrame(writer);
}

void MatchLog_Player::Unpack(MsgPackReader& reader) {
    readAll(reader, client_id);
    user_data = MsgPackUtil::UnpackObject<BattleUserData>(reader);
    deck_list = MsgPackUtil::UnpackObject<std::vector<Shared<BattleCardItem>>>(reader);
    guild_data = MsgPackUtil::UnpackObject<BattleGuildData>(reader);
    summery = MatchLog_Summery::Create(reader);
    event_list.clear();
    for (auto left = readCount(reader); left > 0; --left)
        event_list.emplace_back(makeShared<PlayEvent>())->UnpackWithFrame(reader);
}

const OrderedMap<int, Shared<SyncFrame>>& MatchLog_Player::getSyncFrames() const {
    // The groups are built once and kept, so record all events before the first call. Events of
    // frames 3, 3 and 7 give two groups, the first holding two events in their recorded order.
    if (!sync_frames.empty()) return sync_frames;
    for (const auto& event : event_list) {
        Shared<SyncFrame>& group = sync_frames[event->frame];
        // The lookup above has just inserted an empty entry if the frame is new, and it gets its
        // group here.
        if (!group) {
            group = makeShared<SyncFrame>();
            group->frame = event->frame;
        }
        group->event_list.push_back(event);
    }
    return sync_frames;
}

// ---- the match

Shared<MatchLog> MatchLog::Create(LogicMatchRoom& room) {
    auto log = makeShared<MatchLog>();
    log->ref_data_revision = RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision);
    log->tick_interval = room.getTimer().interval;
    log->match_id = room.getMatchID();
    log->match_type = room.getMatchType();
    log->training_field = room.getRefMap()->id;
    // The last brain in the list is taken as the opponent, so the room needs at least one brain.
    const MatchStartMember& opponent = *room.getBrains().back()->getMatchStartMember();
    log->training_ai_bot_id = opponent.bot_id;
    log->training_ai_difficulty = opponent.bot_difficulty;
    for (const auto& brain : room.getBrains()) log->members.push_back(MatchLog_Player::Create(*brain));
    log->elapsed_frame = room.getFrame();
    log->first_result = room.getSyncWorker().getMatchEndFirstAck();
    log->second_result = room.getSyncWorker().getMatchEndSecondAck();
    return log;
}

Shared<MatchLog> MatchLog::Create(MsgPackReader& reader) {
    auto log = makeShared<MatchLog>();
    log->Unpack(reader);
    return log;
}

void MatchLog::Pack(MsgPackWriter& writer) const {
    // The version goes first because Unpack decides by it whether the rest can be read.
    writeAll(writer, version, ref_data_revision, match_id, match_type, server_id, tick_interval, elapsed_frame,
             frame_rate, training_field, training_ai_bot_id, training_ai_difficulty);
    writer.WriteArrayHeader(members.size());
    for (const auto& member : members) member->Pack(writer);
    // A missing result is written as a default packet, since Unpack reads two packets in any case.
    for (const auto& result : {first_result, second_result}) (result ? *result : TcpMapPacket()).Pack(writer);
}

void MatchLog::Unpack(MsgPackReader& reader) {
    readAll(reader, version);
    // Checked before anything else is read, as the fields that follow are laid out by version.
    // With LogVersion 4, a log of version 3 throws here and the other fields stay as they were.
    if (version != LogVersion)
        throw FormatError(
            formatText("match log version is invalid : log_version:{0} code_version:{1}", version, LogVersion));
    readAll(reader, ref_data_revision, match_id, match_type, server_id, tick_interval, elapsed_frame, frame_rate,
            training_field, training_ai_bot_id, training_ai_difficulty);
    members.clear();
    for (auto left = reader.CheckArrayHeader(); left > 0; --left) members.push_back(MatchLog_Player::Create(reader));
    // Both packets get their message id before they are read. After loading neither pointer is
    // null, even if the result was missing when the log was packed.
    first_result = TcpMapPacket::create(TcpMessageID::MatchEndFirstAck);
    first_result->Unpack(reader);
    second_result = TcpMapPacket::create(TcpMessageID::MatchEndSecondAck);
    second_result->Unpack(reader);
}

Shared<MatchLog_Player> MatchLog::GetTeamMemberByUserID(int user_id) const {
    // The first match wins. AI members have client id 0, so asking for 0 gives the first of them,
    // if there is one.
    const auto found = std::ranges::find_if(members, [&](const auto& m) { return m->client_id == user_id; });
    return found == members.end() ? nullptr : *found;
}

int MatchLog::getTeamTypeByUserID(int user_id) const {
    const auto member = GetTeamMemberByUserID(user_id);
    return member ? member->user_data->team_type : -1;
}

Shared<MatchLog_Player> MatchLog::getTeamMainMember(int team_type) const {
    // Team and role must both match; a team without a main member gives null.
    const auto found = std::ranges::find_if(members, [&](const auto& m) {
        return m->user_data->team_type == team_type && m->user_data->role_type == GameConst::Team3v3::RoleType::main;
    });
    return found == members.end() ? nullptr : *found;
}

Shared<MatchLog_Player> MatchLog::getOpponentTeamMainMember(int team_type) const {
    // Teams are numbered 0 and 1, so team 0 asks for the main member of team 1, and team 1 for
    // that of team 0.
    return getTeamMainMember(team_type == 0 ? 1 : 0);
}

Shared<MatchLog_Player> MatchLog::getOpponentTeamMainMemberByUserID(int user_id) const {
    return getOpponentTeamMainMember(getTeamTypeByUserID(user_id));
}

}  // namespace tarnhold
