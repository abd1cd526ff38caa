#pragma once

#include <memory>
#include <vector>

#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/Forward.h"
#include "match/MatchServices.h"
#include "match/sim/LogicMatchConst.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

struct BattleWatchFeed;

// What a match is made from: map, members, way of playing and field geometry. It is filled before the
// room is built and only read afterwards.
class LogicMatchRoomCreateInfo {
public:
    LogicMatchRoomCreateInfo() = default;
    virtual ~LogicMatchRoomCreateInfo() = default;

    virtual void init(std::int64_t match_id, int match_type, const TcpMapPacket& match_start);

    std::int64_t getMatchID() const { return _match_id; }
    Const::MatchType getMatchType() const { return _match_type; }
    const Row<RefMatchMap>& getRefMatchMap() const { return _ref_map; }

    int getMatchStartMemberCount() const { return static_cast<int>(_match_start_members.size()); }
    const Shared<MatchStartMember>& getMatchStartMember(int index) const { return _match_start_members.at(index); }
    const std::vector<Shared<MatchStartMember>>& getMatchStartMembers() const { return _match_start_members; }
    // none, -1 and 0 for a client that is no member
    Shared<MatchStartMember> getMatchStartMemberByClientID(int client_id) const;
    int getMemberIDFromClientID(int client_id) const;
    Const::TeamType getTeamTypeFromClientID(int client_id) const;
    int getUserGrade(int member_id) const;
    // Whether each actor also lifts the fog for its enemies. That changes the fight, so it follows from what all
    // clients know alike; getRenderFogBothSight is what one of them shows.
    bool sharesSight() const;

    // What the room asks for while it is built.
    Shared<LogicMatchRoomSyncWorker> createSyncWorker(LogicMatchRoom& room) const;
    Shared<LogicMatchEventRecorder> createEventRecorder(LogicMatchRoom& room) const;
    virtual Shared<LogicPlayEventMaker> createPlayEventMaker(LogicMatchBrain& brain) const;
    virtual Shared<LogicPlayEventMaker> createPlayEventMakerLegacy(LogicMatchBrain& brain) const;

    // What the match client sets.
    const Shared<MatchServices>& getServices() const { return _services; }
    void setServices(Shared<MatchServices> services) { _services = std::move(services); }
    int getClientID() const { return _client_id; }
    void setClientID(int client_id) { _client_id = client_id; }
    const Shared<MatchLink>& getTcpClient() const { return _tcp_client; }
    void setTcpClient(Shared<MatchLink> client) { _tcp_client = std::move(client); }
    int getSyncWorkerType() const { return _sync_worker_type; }
    void setSyncWorkerType(int type) { _sync_worker_type = type; }
    bool isReplay() const { return _is_replay; }
    void setReplay(bool replay) { _is_replay = replay; }
    bool getRenderFogBothSight() const { return _render_fog_both_sight; }
    void setRenderFogBothSight(bool both) { _render_fog_both_sight = both; }
    const std::vector<IntVector2>& getFieldCorners() const { return _field_corners; }
    void setFieldCorners(std::vector<IntVector2> corners) { _field_corners = std::move(corners); }
    Vector2 getFieldSize() const { return _field_size; }
    void setFieldSize(Vector2 size) { _field_size = size; }
    Vector2 getFieldPosition() const { return _field_position; }
    void setFieldPosition(Vector2 position) { _field_position = position; }
    IntVector2 getFieldGridCount() const { return _field_grid_count; }
    void setFieldGridCount(IntVector2 count) { _field_grid_count = count; }
    // the recorded match of a replay or preview
    const Shared<MatchLog>& getMatchLog() const { return _match_log; }
    void setMatchLog(Shared<MatchLog> log) { _match_log = std::move(log); }
    // the recorded frames of a preview, one entry for each of two members
    const std::vector<Shared<SyncFrameMember>>& getMatchFrame() const { return _syncFrames; }
    void setMatchFrame(std::vector<Shared<SyncFrameMember>> frames) { _syncFrames = std::move(frames); }
    const Shared<BattleWatchFeed>& getBattleWatchContext() const { return _battlewatch_context; }
    void setBattleWatchContext(Shared<BattleWatchFeed> context) { _battlewatch_context = std::move(context); }
    // An error for a second maker of the same member.
    void setCustomPlayEventMaker(int member_id, Shared<LogicPlayEventMaker> maker) {
        _custom_play_event_maker.add(member_id, std::move(maker));
    }
    void setCustomEventRecorder(Shared<LogicMatchEventRecorder> recorder) {
        _custom_event_recorder = std::move(recorder);
    }

protected:
    virtual void setDataFromMatchStart(const TcpMapPacket& match_start);

    std::int64_t _match_id = 0;
    Const::MatchType _match_type{};
    Row<RefMatchMap> _ref_map;
    std::vector<Shared<MatchStartMember>> _match_start_members;  // by member id
    IntVector2 _field_grid_count;

private:
    Shared<MatchServices> _services = makeShared<MatchServices>();
    bool _is_replay = false;
    int _client_id = 0;
    bool _render_fog_both_sight = false;
    std::vector<IntVector2> _field_corners;
    Vector2 _field_size;
    Vector2 _field_position;
    Shared<MatchLink> _tcp_client;
    int _sync_worker_type = 0;
    Shared<LogicMatchEventRecorder> _custom_event_recorder;
    Shared<MatchLog> _match_log;
    std::vector<Shared<SyncFrameMember>> _syncFrames = std::vector<Shared<SyncFrameMember>>(2);
    OrderedMap<int, Shared<LogicPlayEventMaker>> _custom_play_event_maker;
    Shared<BattleWatchFeed> _battlewatch_context;
};

class LogicMatchRoomCreateInfo_Common : public LogicMatchRoomCreateInfo {};

// Guild co-op matches report the type of the co-op mode.
class LogicMatchRoomCreateInfo_Coop_Pve : public LogicMatchRoomCreateInfo {
public:
    void init(std::int64_t match_id, int match_type, const TcpMapPacket& match_start) override;
};

class LogicMatchRoomCreateInfo_GuildHunting : public LogicMatchRoomCreateInfo {
public:
    void setRaidSlotId(int id) { raid_slot_id = id; }
    int raid_slot_id = 0;
};

class LogicMatchRoomCreateInfo_SingleMode : public LogicMatchRoomCreateInfo {
public:
    int getSingleModeChapterID() const { return _singleMode_ChapterID; }
    void setSingleModeChapterID(int id) { _singleMode_ChapterID = id; }
    int getSingleModeStageID() const { return _singleMode_StageID; }
    void setSingleModeStageID(int id) { _singleMode_StageID = id; }

private:
    int _singleMode_ChapterID = 0;
    int _singleMode_StageID = 0;
};

// The tutorial's opponent goes by a name of the text tables.
class LogicMatchRoomCreateInfo_Tutorial : public LogicMatchRoomCreateInfo {
protected:
    void setDataFromMatchStart(const TcpMapPacket& match_start) override;
};

}  // namespace tarnhold
