/*
 * Round trips to one battle region are gathered here, with a separate record for each network
 * type. Each record is read from the preferences when it is built and written back when a
 * measurement ends, well or badly. A measurement runs from check_n_startPing through onPingAck for
 * each answer to either onCheckComplete or onCheckFail, which settle when the next one is due.
 */
#include "net/tcp/RegionLatency.h"

#include <algorithm>

#include "core/services/LocalPref.h"
#include "net/wire/LinkMessages.h"

namespace tarnhold {
namespace {

constexpr int slow = 600;  // milliseconds; slower regions are measured again soon

DateTime inMinutes(int minutes) {
    return DateTime::utcNow() + TimeSpan::fromSeconds(60 * minutes);
}

}  // namespace

// Members are initialised in the order of their declaration, so region_id and latency must read
// the members region and server; the parameters have been moved from by then.
RegionLatency::RegionLatency(std::string region_, std::string server_, int port_)
    : region(std::move(region_)),
      server(std::move(server_)),
      port(port_),
      region_id(hash31(region)),
      latency{Latency(server, 0), Latency(server, 1)} {}

MatchRegionLatency RegionLatency::snapForLoginReq(int type) const {
    const Latency& measured = latency.at(type);
    return {region_id, measured.min, measured.max, measured.last};
}

RegionLatency::Latency::Latency(const std::string& server, int type)
    : _keys(server + ":" + std::to_string(type) + ":") {
    min = LocalPref::getInt(key("min"), -1);
    max = LocalPref::getInt(key("max"), -1);
    last = LocalPref::getInt(key("last"), -1);
    const DateTime now = DateTime::utcNow();
    const bool unknown = min == -1 && max == -1 && last == -1;
    // A slow or unknown region is due at once after a start, whatever time was stored.
    next_check_time = min > slow || unknown ? now : LocalPref::getDateTime(key("next_check_time"), now);
}

int RegionLatency::Latency::key(const char* name) const {
    return hash31(_keys + name);
}

void RegionLatency::Latency::saveData() const {
    LocalPref::setInt(key("min"), min);
    LocalPref::setInt(key("max"), max);
    LocalPref::setInt(key("last"), last);
    LocalPref::setDateTime(key("next_check_time"), next_check_time);
}

bool RegionLatency::Latency::check_n_startPing(DateTime now) {
    const DateTime latest = inMinutes(60);
    if (now < next_check_time && next_check_time <= latest) return false;  // later only once the clock was set back
    next_check_time = latest;
    return true;
}

void RegionLatency::Latency::onPingAck(const PingAck& ack) {
    const std::int64_t elapsed = pingTime() - ack.time;
    // The clamp keeps the value at 0 or more, so a measured time is never mistaken for the -1 of
    // an unknown one.
    last = static_cast<int>(std::clamp<std::int64_t>(elapsed, 0, INT32_MAX));
    min = min == -1 ? last : std::min(min, last);
    max = std::max(max, last);
}

void RegionLatency::Latency::onCheckComplete() {
    // Otherwise the hour set by check_n_startPing stands. The lowest time decides, so a single
    // slow answer doesn't bring the next check forward.
    if (min > slow) next_check_time = inMinutes(5);
    saveData();
}

void RegionLatency::Latency::onCheckFail() {
    min = max = last = -1;
    next_check_time = inMinutes(5);
    saveData();
}

}  // namespace tarnhold
