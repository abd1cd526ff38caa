/*
 * Battle regions are collected from server data or a downloaded list, and each is measured over a
 * short-lived connection of its own. onFrame looks every few seconds for regions that are due and
 * starts a probe routine for each; the results stay in the shared RegionLatency objects.
 * grabLatencies copies them out for a login at any time, even while probes run, and regions
 * without a measurement appear with -1. Measuring needs both a list of regions and a call of
 * onLoadComplete.
 */
#include "net/tcp/RegionLatencyChecker.h"

#include "core/codec/JsonObject.h"
#include "engine/loop/Clocks.h"
#include "engine/network/Ping.h"
#include "engine/objects/Node.h"
#include "net/config/CBattleServerInfo.h"
#include "net/config/CDNConfig.h"
#include "net/config/ServerConfig.h"
#include "net/tcp/TcpSocket.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"

namespace tarnhold {

void RegionLatencyChecker::InitSingleton(engine::Ref<engine::Node> node) {
    _instance = node->add<RegionLatencyChecker>();
}

// ---- the regions

void RegionLatencyChecker::AddRegionLatencyData(const CBattleServerInfo& info) {
    _list_Latency.push_back(makeShared<RegionLatency>(info.Region, info.ServerURL, info.Port));
}

void RegionLatencyChecker::parseConfig(std::string_view text) {
    // The entries are gathered apart first: a port that is no number makes std::stoi throw, and
    // the regions so far then stay as they were.
    std::vector<Shared<RegionLatency>> regions;
    const JsonArray list = JsonObject(text).getJsonArray("list");
    for (int i = 0; i < list.size(); ++i) {
        const JsonObject entry = list.getJsonObject(i);
        regions.push_back(makeShared<RegionLatency>(entry.getString("region"), entry.getString("server"),
                                                    std::stoi(entry.getString("port"))));
    }
    _list_Latency.insert(_list_Latency.end(), regions.begin(), regions.end());  // all of them, or an error
}

void RegionLatencyChecker::loadConfig(const std::string& server_id) {
    if (server_id.empty()) return;
    // The list comes later through the callback, so until then the regions are those left by the
    // caller; after onLogin that is none.
    CDNConfig::load([=](bool primary) { return CDNConfig::makeURL_PingList(primary, server_id); },
                    [](std::string_view text) {
                        _instance->parseConfig(text);
                        _instance->_started = true;
                    },
                    [](bool) {});
}

void RegionLatencyChecker::onLogin() {
    reset();
    loadConfig(ServerConfig::current->server_id);
}

std::vector<MatchRegionLatency> RegionLatencyChecker::grabLatencies(int type) const {
    std::vector<MatchRegionLatency> latencies;
    for (const auto& region : _list_Latency) latencies.push_back(region->snapForLoginReq(type));
    return latencies;
}

void RegionLatencyChecker::putLatencies(TcpMapPacket& request, int type) {
    if (!_instance) return;
    auto latencies = _instance->grabLatencies(type);
    if (!latencies.empty()) request.put("latencies", Value::of(std::move(latencies)));
}

// ---- measuring

void RegionLatencyChecker::onLoadComplete() {
    _started = !_list_Latency.empty();
    _next_update_time = engine::realNow() + 2;
}

void RegionLatencyChecker::onFrame() {
    // A loaded list sets _started too, but the time stays 0 until onLoadComplete, so no probe
    // begins before that.
    if (!_started || _next_update_time == 0 || engine::realNow() < _next_update_time) return;
    checkLatency();
    // This is only how often the regions are looked at. Whether one is measured depends on its own
    // next_check_time.
    _next_update_time = engine::realNow() + 5;
}

void RegionLatencyChecker::checkLatency() {
    const auto reachability = engine::reachability();
    if (reachability == engine::Reachability::none) return;
    const int type = reachability == engine::Reachability::carrier ? 1 : 0;
    const DateTime now = DateTime::utcNow();
    // The loop walks a copy of the list, so a reset or an addition during it can't invalidate the
    // iteration.
    for (const auto& region : std::vector(_list_Latency))
        if (region->latency[type].check_n_startPing(now)) start(this, probe(region, type));
}

namespace {

constexpr double answer_limit = 5;  // real seconds for the connection, and again for the answers
constexpr double look_interval = 0.05;
constexpr int ping_count = 5;

// A connection that ends with its holder.
struct Probe {
    Probe(const std::string& host, int port) {
        socket->setupBufferSize(-1);
        socket->ConnectToServer(
            host, port, [this](const auto&, bool) { waiting = false; }, [this](const auto&) { waiting = false; });
    }
    ~Probe() {
        // Both handlers hold a pointer to this object, so they are taken off before the shutdown
        // and can't be called once it is gone.
        socket->connect_handler = nullptr;
        socket->close_handler = nullptr;
        socket->Shutdown();
    }
    Probe(const Probe&) = delete;

    const Shared<TcpSocket> socket = TcpSocket::create();
    bool waiting = true;
};

// They leave together.
std::vector<Shared<TcpMessage>> pings() {
    std::vector<Shared<TcpMessage>> all;
    for (int i = 0; i < ping_count; ++i) {
        auto ping = TcpMessageFactory::Pop<PingReq>();
        ping->member_id = 0;
        ping->time = pingTime();
        all.push_back(std::move(ping));
    }
    return all;
}

}  // namespace

// The routine holds its own share of the region, which keeps the reference to its latency valid
// across the waits even if reset clears the list.
engine::Routine RegionLatencyChecker::probe(Shared<RegionLatency> region, int type) {
    RegionLatency::Latency& latency = region->latency[type];
    Probe probe(region->server, region->port);
    double deadline = engine::realNow() + answer_limit;
    // A refused connection also ends the wait, as both handlers clear the flag. The deadline
    // covers a host that doesn't react at all.
    co_await engine::Until{[&] { return !probe.waiting || engine::realNow() > deadline; }, look_interval};
    probe.socket->WritePackets(pings());

    int received = 0;
    deadline = engine::realNow() + answer_limit;
    // Answers that arrived before the connection closed are still read, so the loop goes on while
    // any are left.
    while (probe.socket->connected() || probe.socket->HasReadList()) {
        std::vector<Shared<TcpMessage>> list;
        probe.socket->DumpReadList(list);
        for (const auto& message : list) {
            if (message->getID() != TcpMessageID::PingAck) continue;
            latency.onPingAck(static_cast<const PingAck&>(*message));
            ++received;
        }
        // All five answers are needed. With four of them the probe fails at the deadline, and
        // onCheckFail discards those four as well.
        if (received >= ping_count) co_return latency.onCheckComplete();
        // The deadline is tested after reading, so answers already waiting at that moment still
        // count.
        if (engine::realNow() > deadline) break;
        co_await engine::RealSeconds{look_interval};
    }
    latency.onCheckFail();
}

}  // namespace tarnhold
