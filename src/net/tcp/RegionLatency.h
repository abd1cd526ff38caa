#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "core/time/DateTime.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

class PingAck;

// How far away a battle region is, measured apart for the local network (0) and the carrier's (1), and kept
// on the device.
class RegionLatency {
public:
    class Latency {
    public:
        Latency(const std::string& server, int type);

        // Whether it is time to measure; the next time is then an hour away.
        bool check_n_startPing(DateTime now);
        void onPingAck(const PingAck& ack);
        void onCheckComplete();
        void onCheckFail();

        // The round trip in milliseconds; -1: unknown.
        int min = -1;
        int max = -1;
        int last = -1;
        DateTime next_check_time;

    private:
        int key(const char* name) const;
        void saveData() const;

        std::string _keys;  // how those of its preferences begin
    };

    RegionLatency(std::string region, std::string server, int port);

    MatchRegionLatency snapForLoginReq(int type) const;

    const std::string region;
    const std::string server;
    const int port;
    const std::int32_t region_id;
    std::array<Latency, 2> latency;
};

}  // namespace tarnhold
