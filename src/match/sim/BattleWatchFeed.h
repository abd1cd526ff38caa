#pragma once

#include "core/base/OrderedMap.h"
#include "net/wire/BattleRecords.h"
#include "net/wire/TcpMapPacket.h"

namespace tarnhold {

// What is known so far of a match that is watched while others play it. The match client fills it.
struct BattleWatchFeed {
    virtual ~BattleWatchFeed() = default;

    int _status = 0;  // 2 once the match has ended
    int _last_synced_frame = 0;
    OrderedMap<int, Shared<BattleWatchRecord>> _records;  // by frame
    OrderedMap<int, Shared<BattleWatchMemberStatus>> _member_status_map;
    Shared<TcpMapPacket> _match_end_first_ack;
    Shared<TcpMapPacket> _match_end_second_ack;
};

}  // namespace tarnhold
