/*
 * Turns the match-start message into the setup a room is built from, then answers questions about
 * it by client id or member id. A member's index in the list is its member id, and the client
 * lookups go through that index. init has to run first, since it fills what the lookups and
 * sharesSight read. While the room is being built, the create functions supply its recorder and
 * play event makers, preferring a custom object where one was set, and its sync worker by type.
 */
#include "match/sim/LogicMatchRoomCreateInfo.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/ai/module/LogicPlayEventMaker_AI.h"
#include "match/sim/LogicMatchEventRecorder.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicPlatform.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void LogicMatchRoomCreateInfo::init(std::int64_t match_id, int match_type, const TcpMapPacket& match_start) {
    _match_id = match_id;
    _match_type = Const::MatchType{match_type};
    setDataFromMatchStart(match_start);
}

void LogicMatchRoomCreateInfo::setDataFromMatchStart(const TcpMapPacket& match_start) {
    _ref_map = RefDataManager::GetRefData<RefMatchMap>(match_start.get<std::int32_t>("map_id"));
    _match_start_members = match_start.getRecords<MatchStartMember>("array_member");
    // A grid count set before init is overwritten here; one set afterwards stays.
    _field_grid_count = _ref_map->isLargeMap() ? IntVector2(Const::GridCountX_3v3, Const::GridCountY_3v3)
                                               : IntVector2(Const::GridCountX, Const::GridCountY);
}

Shared<MatchStartMember> LogicMatchRoomCreateInfo::getMatchStartMemberByClientID(int client_id) const {
    const int member_id = getMemberIDFromClientID(client_id);
    return member_id < 0 ? nullptr : _match_start_members[member_id];
}

int LogicMatchRoomCreateInfo::getMemberIDFromClientID(int client_id) const {
    // The first match wins: when several members share a client id, the lowest member id is
    // returned.
    const auto found =
        std::ranges::find_if(_match_start_members, [&](const auto& m) { return m->client_id == client_id; });
    return found == _match_start_members.end() ? -1 : static_cast<int>(found - _match_start_members.begin());
}

Const::TeamType LogicMatchRoomCreateInfo::getTeamTypeFromClientID(int client_id) const {
    const auto member = getMatchStartMemberByClientID(client_id);
    // 0 is also a real team, so the result alone does not tell an unknown client from a member of
    // team 0.
    return Const::TeamType{member ? member->user_data->team_type : 0};
}

int LogicMatchRoomCreateInfo::getUserGrade(int member_id) const {
    return _match_start_members.at(member_id)->user_grade;
}

bool LogicMatchRoomCreateInfo::sharesSight() const {
    namespace Type = GameConst::MatchType;
    if (_match_type == Type::tutorial || _match_type == Type::single_mode) return true;
    if (_match_type == Type::preview || _match_type == Type::card_preview) return _render_fog_both_sight;
    if (_match_type != Type::ranked && _match_type != Type::casual) return false;

    // Stays false when only AIs take part, so such a match does not share sight. One rookie-group
    // player against an AI gives true; two players with only one in that group give false.
    bool any_player = false;
    for (const auto& member : _match_start_members) {
        if (member->client_id == Const::AI_Client_ID) continue;
        const Row<RefLeague>& league = member->user_data->ref_league();
        // A player without a league counts as outside the rookie group.
        if (!league || league->group_id != GameConst::Trophy::League::LeagueGroup::rookie_group) return false;
        any_player = true;
    }
    return any_player;
}

Shared<LogicMatchRoomSyncWorker> LogicMatchRoomCreateInfo::createSyncWorker(LogicMatchRoom& room) const {
    return LogicPlatform::getSingleton().getSyncWorkerFactory().createSyncWorker(room, _sync_worker_type);
}

Shared<LogicMatchEventRecorder> LogicMatchRoomCreateInfo::createEventRecorder(LogicMatchRoom& room) const {
    if (!_custom_event_recorder) return LogicMatchEventRecorder::create(room);
    // The custom recorder is bound to this room and handed out itself, not a copy.
    _custom_event_recorder->init(room);
    return _custom_event_recorder;
}

Shared<LogicPlayEventMaker> LogicMatchRoomCreateInfo::createPlayEventMaker(LogicMatchBrain& brain) const {
    const Shared<LogicPlayEventMaker>* custom = _custom_play_event_maker.find(brain.getMemberID());
    if (!custom) return createPlayEventMakerLegacy(brain);
    (*custom)->init(brain);
    return *custom;
}

Shared<LogicPlayEventMaker> LogicMatchRoomCreateInfo::createPlayEventMakerLegacy(LogicMatchBrain& brain) const {
    namespace SyncWorkerType = LogicMatchConst::SyncWorkerType;
    // In replays and watched matches the AI's moves arrive with the recorded frames; a deciding AI
    // maker would add its own on top.
    const bool recorded = _sync_worker_type == SyncWorkerType::replay || _sync_worker_type == SyncWorkerType::watch;
    if (!recorded && brain.getMatchRoom().makeAiBrain(brain.getClientID()))
        return LogicPlayEventMaker::create<LogicPlayEventMaker_AI>(brain);
    return LogicPlayEventMaker::create<LogicPlayEventMaker>(brain);
}

void LogicMatchRoomCreateInfo_Coop_Pve::init(std::int64_t match_id, int, const TcpMapPacket& match_start) {
    // The type passed in is ignored, so whatever depends on it, such as sharesSight, sees the
    // co-op type.
    LogicMatchRoomCreateInfo::init(match_id, GameConst::MatchType::co_op_pve, match_start);
}

void LogicMatchRoomCreateInfo_Tutorial::setDataFromMatchStart(const TcpMapPacket& match_start) {
    constexpr int opponent_name = 1002;
    // The base call fills the member list that the loop walks. Services have to be set before
    // init, because the name is looked up here.
    LogicMatchRoomCreateInfo::setDataFromMatchStart(match_start);
    for (const auto& member : _match_start_members)
        if (member->client_id == Const::AI_Client_ID) member->user_data->name = getServices()->GetName(opponent_name);
}

}  // namespace tarnhold
