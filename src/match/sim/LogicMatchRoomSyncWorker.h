#pragma once

#include <vector>

#include "match/Forward.h"
#include "match/MatchServices.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

struct BattleWatchFeed;

// Decides whether the room's next frame may run, brings in the commands of all members and passes on
// those of the local brains. Each way of playing has its own kind.
class LogicMatchRoomSyncWorker {
public:
    virtual ~LogicMatchRoomSyncWorker() = default;
    virtual void init(LogicMatchRoom& room);

    // The last frame whose commands are known; the room runs up to and including it.
    int getReservedFrame() const { return _reserved_frame; }
    int getFrame() const;
    // Whether the room may run the frame after the current one.
    virtual bool canAdvanceFrame();
    // Once per frame that ran, behind the field's step.
    virtual void doStep() {}
    virtual void endMatch() {}

    virtual void dispatchSyncAck(const SyncAck& sync_ack);
    // The answer to a reconnect.
    virtual void onReconnectAck(const TcpMapPacket& ack) {}
    // Frames of a reconnect that still have to be caught up.
    int getWindUpReconnectRemainFrame() const { return _windup_reconnect_remain_frame; }
    void resetWindUpReconnectRemainFrame() { _windup_reconnect_remain_frame = 0; }

    // Lost without notice while there is no link.
    void sendMsgToServer(const Shared<TcpMessage>& message);

    const Shared<TcpMapPacket>& getMatchEndFirstAck() const { return _match_end_first_ack; }
    const Shared<TcpMapPacket>& getMatchEndSecondAck() const { return _match_end_second_ack; }
    void setMatchEndFirstAck(Shared<TcpMapPacket> ack) { _match_end_first_ack = std::move(ack); }
    void setMatchEndSecondAck(Shared<TcpMapPacket> ack) { _match_end_second_ack = std::move(ack); }
    // Made on first use, then kept: ask when the last frame has run.
    const Shared<MatchLog>& getMatchLog();

protected:
    void sendRequestsOf(LogicMatchBrain& brain);
    // Gives each member's frames to its brain; members that the room doesn't have are skipped.
    void reserve(const std::vector<Shared<SyncFrameMember>>& members);
    void countWindUpDown();
    // The recorded match of the create info: its length and its result.
    void takeLog();
    void reserveRecorded(LogicMatchBrain& brain, const OrderedMap<int, Shared<SyncFrame>>& frames);
    // With the result and the winner of the first match-end answer; a draw without one.
    void endMatchFromAck();

    int _reserved_frame = 0;
    int _windup_reconnect_remain_frame = 0;
    Ptr<LogicMatchRoom> _match_room;
    Shared<MatchLink> _tcp_client;
    Shared<TcpMapPacket> _match_end_first_ack;
    Shared<TcpMapPacket> _match_end_second_ack;
    Shared<MatchLog> _match_log;
};

// The battle server confirms the frames.
class LogicMatchRoomSyncWorker_PvP : public LogicMatchRoomSyncWorker {
public:
    void init(LogicMatchRoom& room) override;
    void doStep() override;
    void onReconnectAck(const TcpMapPacket& ack) override;

protected:
    Ptr<LogicMatchBrain> _client_brain;
    int _missed_frame = 0;  // the last one that ran without this client
};

// The same; the AI side plays on the client and goes through the server like a player.
class LogicMatchRoomSyncWorker_Coop_PvP : public LogicMatchRoomSyncWorker_PvP {
public:
    void init(LogicMatchRoom& room) override;
    void doStep() override;

private:
    std::vector<Ptr<LogicMatchBrain>> _list_ai_brains;
};

// The device confirms its own frames and reports them once a second.
class LogicMatchRoomSyncWorker_SinglePlay : public LogicMatchRoomSyncWorker {
public:
    bool canAdvanceFrame() override { return true; }
    void doStep() override;
    void endMatch() override;
    void onReconnectAck(const TcpMapPacket& ack) override;

private:
    // A command that is asked for in one frame takes effect two frames later.
    static Shared<SyncFrame> toSyncFrame(int next, SyncReq& request);
    void recordToServer(int target_frame);

    int _last_server_record_frame = 0;
};

// A recorded match.
class LogicMatchRoomSyncWorker_Replay : public LogicMatchRoomSyncWorker {
public:
    void init(LogicMatchRoom& room) override;
    bool canAdvanceFrame() override;
};

// A match that others play right now.
class LogicMatchRoomSyncWorker_Watch : public LogicMatchRoomSyncWorker {
public:
    void init(LogicMatchRoom& room) override;
    bool canAdvanceFrame() override;
    // Before each step of the room.
    void dispatchBattleWatchRecords();

private:
    Shared<BattleWatchFeed> _battlewatch_context;
};

// Authored frames of two members.
class LogicMatchRoomSyncWorker_Preview : public LogicMatchRoomSyncWorker {
public:
    void init(LogicMatchRoom& room) override;
    bool canAdvanceFrame() override;

private:
    static OrderedMap<int, Shared<SyncFrame>> mergeByFrame(const SyncFrameMember& member);
};

// Advances as far as frames are dispatched to it.
class LogicMatchRoomSyncWorker_CardPreview : public LogicMatchRoomSyncWorker {};

}  // namespace tarnhold
