/*
 * Decides how far the match may run and hands the brains their play events for those frames. The
 * workers share one limit, _reserved_frame: the room may advance while its own frame is below it.
 * They differ in where the input comes from: server acks, the device itself, a stored log or a
 * watch feed. Requests from the brains go the other way, straight to the server or, in single
 * play, first into frames that are reported in batches. init binds the room and so comes before
 * everything else, and it needs the brains to exist already in most variants.
 */
#include "match/sim/LogicMatchRoomSyncWorker.h"

#include <algorithm>
#include <iterator>

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "match/sim/BattleWatchFeed.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/log/MatchLog.h"
#include "net/wire/SyncMessages.h"

namespace tarnhold {

void LogicMatchRoomSyncWorker::init(LogicMatchRoom& room) {
    _match_room = &room;
    _tcp_client = room.getCreateInfo().getTcpClient();
}

int LogicMatchRoomSyncWorker::getFrame() const {
    return _match_room->getFrame();
}

bool LogicMatchRoomSyncWorker::canAdvanceFrame() {
    // With a limit of 20, frame 19 may still advance to 20, and then the match waits.
    return getFrame() < _reserved_frame;
}

void LogicMatchRoomSyncWorker::dispatchSyncAck(const SyncAck& sync_ack) {
    // The limit moves even when the ack brings no events; otherwise a quiet match would stand
    // still.
    _reserved_frame = sync_ack.frame;
    reserve(sync_ack.members);
}

void LogicMatchRoomSyncWorker::reserve(const std::vector<Shared<SyncFrameMember>>& members) {
    const auto& brains = _match_room->getBrains();
    // Member ids without a brain are skipped, as the index below is unchecked.
    for (const auto& member : members)
        if (member->member_id >= 0 && member->member_id < static_cast<int>(brains.size()))
            brains[member->member_id]->reserveSync(*member);
}

void LogicMatchRoomSyncWorker::reserveRecorded(LogicMatchBrain& brain,
                                               const OrderedMap<int, Shared<SyncFrame>>& frames) {
    // Frames beyond the limit are left out, so takeLog has to set the limit before this runs.
    for (const auto& [frame, sync_frame] : frames)
        if (frame >= 0 && frame <= _reserved_frame) brain.getPlayEventContainer().reserveFrame(sync_frame);
}

void LogicMatchRoomSyncWorker::sendMsgToServer(const Shared<TcpMessage>& message) {
    // Nothing is queued: without a connected link the message is dropped. Single play makes up for
    // that by reporting again after a reconnect.
    if (_tcp_client && _tcp_client->isConnected()) _tcp_client->sendMsg(message);
}

void LogicMatchRoomSyncWorker::sendRequestsOf(LogicMatchBrain& brain) {
    if (const auto request = brain.getPlayEventReqContainer().flush()) sendMsgToServer(request);
}

void LogicMatchRoomSyncWorker::countWindUpDown() {
    if (_windup_reconnect_remain_frame > 0) --_windup_reconnect_remain_frame;
}

const Shared<MatchLog>& LogicMatchRoomSyncWorker::getMatchLog() {
    // Made on first request only. Workers that called takeLog return the recorded log instead.
    if (!_match_log) _match_log = MatchLog::Create(*_match_room);
    return _match_log;
}

void LogicMatchRoomSyncWorker::takeLog() {
    _match_log = _match_room->getCreateInfo().getMatchLog();
    // The log's length becomes the limit, so playback stops where the recorded match did. The
    // create info must hold a log by now.
    _reserved_frame = _match_log->elapsed_frame;
    _match_end_first_ack = _match_log->first_result;
    _match_end_second_ack = _match_log->second_result;
}

void LogicMatchRoomSyncWorker::endMatchFromAck() {
    // Without a result or a reason in it, the match ends as a draw with no winner.
    if (!_match_end_first_ack || !_match_end_first_ack->contains("end_reason"))
        return _match_room->endMatch(GameConst::TeamType::none, GameConst::MatchEndReason::Draw);
    const int winner = TcpMapPacketUtil::MatchEndFirstAck_getFirstWinnerMemberID(*_match_end_first_ack);
    const auto& brains = _match_room->getBrains();
    // A winner id that fits no brain gives no winning team, but the reason from the ack is kept.
    const bool known = winner >= 0 && winner < static_cast<int>(brains.size());
    _match_room->endMatch(known ? brains[winner]->getTeamType() : GameConst::TeamType::none,
                          GameConst::MatchEndReason::Enum{_match_end_first_ack->get<std::int32_t>("end_reason")});
}

// ---- player against player

void LogicMatchRoomSyncWorker_PvP::init(LogicMatchRoom& room) {
    LogicMatchRoomSyncWorker::init(room);
    const int client_id = room.getCreateInfo().getClientID();
    for (const auto& brain : room.getBrains())
        if (brain->getClientID() == client_id) _client_brain = brain;
    // doStep uses the client's brain without a test, so a missing one has to stop the setup here.
    if (!_client_brain) throw ArgumentError(formatText("can't find client brain : client_id[{0}]", client_id));
}

void LogicMatchRoomSyncWorker_PvP::doStep() {
    sendRequestsOf(*_client_brain);
    countWindUpDown();
}

void LogicMatchRoomSyncWorker_PvP::onReconnectAck(const TcpMapPacket& ack) {
    reserve(ack.getRecords<SyncFrameMember>("member_sync_list"));
    _reserved_frame = _missed_frame = ack.get<std::int32_t>("frame");
    // The distance to catch up plus 10: an ack for frame 500 at frame 380 gives 130, which doStep
    // counts down to zero.
    _windup_reconnect_remain_frame = _reserved_frame - getFrame() + 10;
}

void LogicMatchRoomSyncWorker_Coop_PvP::init(LogicMatchRoom& room) {
    LogicMatchRoomSyncWorker_PvP::init(room);
    for (const auto& brain : room.getBrains())
        if (brain->getTeamType() == 1 && brain->getClientID() == Const::AI_Client_ID) _list_ai_brains.push_back(brain);
}

void LogicMatchRoomSyncWorker_Coop_PvP::doStep() {
    LogicMatchRoomSyncWorker_PvP::doStep();
    // After a reconnect ack for frame 500, AI requests are discarded up to and including frame 500
    // and sent from 501 on.
    for (const auto& brain : _list_ai_brains) {
        // In the frames that this client has missed, another one has spoken for the AIs.
        if (getFrame() <= _missed_frame) brain->getPlayEventReqContainer().discardAll();
        sendRequestsOf(*brain);
    }
}

// ---- played on the device

void LogicMatchRoomSyncWorker_SinglePlay::doStep() {
    const int next = getFrame() + 1;
    // With a limit of 500 after a restart, requests at next = 499 are dropped, while those at next
    // = 500 go into frame 501, the first one past the record.
    const bool is_recorded = next < _reserved_frame;  // a bot asks again for what it did before the program was ended
    for (const auto& brain : _match_room->getBrains()) {
        // Flushed in recorded frames too, so that repeated requests do not pile up and get played
        // later.
        const auto request = brain->getPlayEventReqContainer().flush();
        if (request && !is_recorded) brain->getPlayEventContainer().reserveFrame(toSyncFrame(next, *request));
    }
    // The maximum keeps a higher limit that a reconnect has set; in normal play the limit moves on
    // by one.
    _reserved_frame = std::max(_reserved_frame, next);
    // Reports go out at every tenth frame, but not for frames the server already has: after a
    // restart from 500 the next one is at 510.
    if (next % 10 == 0 && next > _last_server_record_frame) recordToServer(next);
    countWindUpDown();
}

Shared<SyncFrame> LogicMatchRoomSyncWorker_SinglePlay::toSyncFrame(int next, SyncReq& request) {
    auto frame = makeShared<SyncFrame>();
    // One frame later than next, so events are in place before the limit reaches their frame: at
    // frame 41, next is 42 and the events belong to 43.
    frame->frame = next + 1;
    // The events are moved out, so the request must not be used for them afterwards.
    frame->event_list = std::move(request.event_list);
    return frame;
}

// The frame at the border of two reports is part of both.
void LogicMatchRoomSyncWorker_SinglePlay::recordToServer(int target_frame) {
    std::vector<Shared<SyncFrameMember>> members;
    for (const auto& brain : _match_room->getBrains()) {
        auto frames = brain->getPlayEventContainer().grabSyncFrameMember(_last_server_record_frame, target_frame);
        if (frames) members.push_back(std::move(frames));
    }
    auto report = makeShared<SyncReq_SinglePlay>();
    report->setup(target_frame, std::move(members));
    sendMsgToServer(report);
    // Moves on even if the message was dropped; onReconnectAck sets it back to what the server
    // really has.
    _last_server_record_frame = target_frame;
}

void LogicMatchRoomSyncWorker_SinglePlay::endMatch() {
    // Sends the rest since the last full ten, for example frames 120 to 127.
    if (_last_server_record_frame < _reserved_frame) recordToServer(_reserved_frame);
}

void LogicMatchRoomSyncWorker_SinglePlay::onReconnectAck(const TcpMapPacket& ack) {
    // What was reported while the link was down is lost: report again from the last frame that the server has.
    const int server_frame = _last_server_record_frame = ack.get<std::int32_t>("frame");
    // If the server stands at 200 and the limit here is 237, frames 200 to 237 are reported again.
    if (server_frame < _reserved_frame) recordToServer(_reserved_frame);
    _windup_reconnect_remain_frame = ack.get<std::int32_t>("offline_frame");
    // The program has been started anew: the server knows what was played.
    if (server_frame <= _reserved_frame) return;
    reserve(ack.getRecords<SyncFrameMember>("member_sync_list"));
    // Adds the frames still to be replayed: 30 offline frames, a server at 500 and a room at frame
    // 0 give 530.
    _windup_reconnect_remain_frame += server_frame - getFrame();
    // Raised last, since the comparisons above need the old limit. doStep now treats the frames
    // below it as recorded.
    _reserved_frame = server_frame;
}

// ---- recorded

void LogicMatchRoomSyncWorker_Replay::init(LogicMatchRoom& room) {
    LogicMatchRoomSyncWorker::init(room);
    takeLog();
    const auto& brains = room.getBrains();
    // Members and brains are paired by index; a surplus on either side is ignored.
    for (std::size_t i = 0; i < _match_log->members.size() && i < brains.size(); ++i)
        reserveRecorded(*brains[i], _match_log->members[i]->getSyncFrames());
}

bool LogicMatchRoomSyncWorker_Replay::canAdvanceFrame() {
    if (LogicMatchRoomSyncWorker::canAdvanceFrame()) return true;
    // Asking has an effect here: once the recorded frames are used up, each call ends the match
    // with the logged result.
    endMatchFromAck();
    return false;
}

void LogicMatchRoomSyncWorker_Preview::init(LogicMatchRoom& room) {
    LogicMatchRoomSyncWorker::init(room);
    takeLog();
    const auto& members = room.getCreateInfo().getMatchFrame();
    // The events come from the create info's match frames, while the log supplies only the limit.
    // A member without frames is skipped.
    for (std::size_t i = 0; i < 2 && i < members.size() && i < room.getBrains().size(); ++i)
        if (members[i]) reserveRecorded(*room.getBrains()[i], mergeByFrame(*members[i]));
}

OrderedMap<int, Shared<SyncFrame>> LogicMatchRoomSyncWorker_Preview::mergeByFrame(const SyncFrameMember& member) {
    OrderedMap<int, Shared<SyncFrame>> merged;
    for (const auto& frame : member.frame_list) {
        // Several entries may carry the same frame number, but the map holds one per number.
        // Entries 12, 12 and 15 with 2, 1 and 1 events become 12 with 3 and 15 with 1.
        Shared<SyncFrame>& first = merged[frame->frame];
        if (!first) {
            first = frame;
            continue;
        }
        std::ranges::move(frame->event_list, std::back_inserter(first->event_list));
        // The recorded frames themselves are changed. Emptying the later entry lets a second merge
        // of the same records add nothing twice.
        frame->event_list.clear();
    }
    return merged;
}

bool LogicMatchRoomSyncWorker_Preview::canAdvanceFrame() {
    if (LogicMatchRoomSyncWorker::canAdvanceFrame()) return true;
    _match_room->endMatch(GameConst::TeamType::none, GameConst::MatchEndReason::TownHallDestroyed);
    return false;
}

// ---- watched

void LogicMatchRoomSyncWorker_Watch::init(LogicMatchRoom& room) {
    LogicMatchRoomSyncWorker::init(room);
    _battlewatch_context = room.getCreateInfo().getBattleWatchContext();
}

void LogicMatchRoomSyncWorker_Watch::dispatchBattleWatchRecords() {
    const BattleWatchFeed& feed = *_battlewatch_context;
    // Takes over only what is new: with a limit of 40 and a feed synced to 43, frames 41 to 43.
    // Frames without a record are passed over.
    for (int frame = _reserved_frame + 1; frame <= feed._last_synced_frame; ++frame)
        if (const auto record = feed._records.get(frame)) reserve(record->getSyncFrameList());
    const auto& brains = _match_room->getBrains();
    for (const auto& [member_id, status] : feed._member_status_map)
        if (status->member_id >= 0 && status->member_id < static_cast<int>(brains.size()))
            brains[status->member_id]->updateMatchStatus(status->is_online, status->latency);
    // Comes after the loop, which starts from the old limit.
    _reserved_frame = feed._last_synced_frame;
}

bool LogicMatchRoomSyncWorker_Watch::canAdvanceFrame() {
    if (LogicMatchRoomSyncWorker::canAdvanceFrame()) return true;
    const BattleWatchFeed& feed = *_battlewatch_context;
    // Reached only when all synced frames are played. Until the feed has ended and both results
    // are there, the room just waits for more.
    if (feed._status == GameConst::BattleWatch::RoomStatus::end && feed._match_end_first_ack &&
        feed._match_end_second_ack) {
        // Copied first, because endMatchFromAck reads the worker's own first result.
        _match_end_first_ack = feed._match_end_first_ack;
        _match_end_second_ack = feed._match_end_second_ack;
        endMatchFromAck();
    }
    return false;
}

}  // namespace tarnhold
