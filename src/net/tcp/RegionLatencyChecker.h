#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/loop/Routine.h"
#include "engine/objects/Component.h"
#include "net/tcp/RegionLatency.h"

namespace tarnhold {

struct CBattleServerInfo;
class TcpMapPacket;

// Measures the battle regions from time to time, so that matchmaking can choose a near one.
class RegionLatencyChecker : public engine::Component {
public:
    static void InitSingleton(engine::Ref<engine::Node> node);
    static engine::Ref<RegionLatencyChecker> instance() { return _instance; }

    // The regions, from the resource server or as a list of the content delivery.
    void reset() { _list_Latency.clear(); }
    void AddRegionLatencyData(const CBattleServerInfo& info);
    void parseConfig(std::string_view text);
    // The list of a game server; nothing for a server without an id.
    void loadConfig(const std::string& server_id);
    // That of the chosen server, in place of the regions so far.
    void onLogin();
    // In the lobby: measuring begins.
    void onLoadComplete();

    // One entry for each region; type 1 is the carrier's network.
    std::vector<MatchRegionLatency> grabLatencies(int type) const;
    // The same for a login, which goes without them when there are none.
    static void putLatencies(TcpMapPacket& request, int type);

    void onFrame() override;

private:
    void checkLatency();
    engine::Routine probe(Shared<RegionLatency> region, int type);

    static inline engine::Ref<RegionLatencyChecker> _instance;

    bool _started = false;
    std::vector<Shared<RegionLatency>> _list_Latency;
    double _next_update_time = 0;  // on the real clock; 0: not yet
};

}  // namespace tarnhold
