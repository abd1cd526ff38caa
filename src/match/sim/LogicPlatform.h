#pragma once

#include <cstdint>
#include <memory>

#include "core/base/OrderedMap.h"
#include "match/Forward.h"
#include "match/MatchServices.h"

namespace tarnhold {

// A mode is a create info, a room and a sync worker, each found by a number; adding a mode means
// adding its classes to these tables.

class LogicMatchCreateInfoFactory {
public:
    LogicMatchCreateInfoFactory();
    template <class T>
    void addFNCreateInfo(int match_type) {
        _dic_create_info.add(match_type, []() -> Shared<LogicMatchRoomCreateInfo> { return makeShared<T>(); });
    }
    // An error for a type that has no match.
    Shared<LogicMatchRoomCreateInfo> createMatchInfo(std::int64_t match_id, int match_type,
                                                     const TcpMapPacket& match_start,
                                                     Shared<MatchServices> services = {}) const;

private:
    OrderedMap<int, Shared<LogicMatchRoomCreateInfo> (*)()> _dic_create_info;
};

class LogicMatchRoomFactory {
public:
    LogicMatchRoomFactory();
    template <class T>
    void addFNCreateRoom(int match_type) {
        _dic_create_room.add(match_type, []() -> Shared<LogicMatchRoom> { return makeShared<T>(); });
    }
    // The room of the create info's match type, ready to start.
    Shared<LogicMatchRoom> createMatchRoom(Shared<LogicMatchRoomCreateInfo> create_info) const;

private:
    OrderedMap<int, Shared<LogicMatchRoom> (*)()> _dic_create_room;
};

class LogicMatchRoomSyncWorkerFactory {
public:
    LogicMatchRoomSyncWorkerFactory();
    template <class T>
    void addFNCreateSyncWorker(int sync_worker_type) {
        _dic_create_sync_worker.add(sync_worker_type,
                                    []() -> Shared<LogicMatchRoomSyncWorker> { return makeShared<T>(); });
    }
    Shared<LogicMatchRoomSyncWorker> createSyncWorker(LogicMatchRoom& match_room, int sync_worker_type) const;

private:
    OrderedMap<int, Shared<LogicMatchRoomSyncWorker> (*)()> _dic_create_sync_worker;
};

// Holds the three for the whole run; they never change.
class LogicPlatform {
public:
    static const LogicPlatform& getSingleton();
    const LogicMatchRoomFactory& getMatchRoomFactory() const { return _match_room_factory; }
    const LogicMatchCreateInfoFactory& getMatchInfoFactory() const { return _match_info_factory; }
    const LogicMatchRoomSyncWorkerFactory& getSyncWorkerFactory() const { return _sync_worker_factory; }

private:
    LogicMatchRoomFactory _match_room_factory;
    LogicMatchCreateInfoFactory _match_info_factory;
    LogicMatchRoomSyncWorkerFactory _sync_worker_factory;
};

}  // namespace tarnhold
