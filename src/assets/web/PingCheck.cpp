/*
 * Asks the host of each region for a ping at the same time and hands the name of the quickest
 * region to the callback. GetRegion starts Process, which starts one PingChecking routine for each
 * host that resolves; their answers meet in infos, and fastestRegion picks from them. Once the
 * pick is made, later answers are dropped.
 */
#include "assets/web/PingCheck.h"

#include <algorithm>

#include "core/constants/CommonDefine.h"
#include "engine/loop/Clocks.h"
#include "engine/network/Socket.h"

namespace tarnhold {

void PingCheck::GetRegion(std::function<void(const std::string& region)> callback) {
    isDone = false;
    infos.clear();
    engine::start(this, Process(std::move(callback)));
}

engine::Routine PingCheck::Process(std::function<void(const std::string&)> callback) {
    co_await engine::EndOfFrame{};
    // Shared with the ping routines, which may still wait when Process has ended. Process moves it
    // to now before it picks, and that closes infos to latecomers.
    const auto deadline = makeShared<double>(engine::now() + Timeout);
    const Answer record = [this, deadline](const std::string& region, const engine::Ping& ping) {
        if (engine::now() < *deadline && ping.milliseconds() > 0) infos.push_back({region, ping});
    };
    bool asked = false;
    for (std::size_t i = 0; i < CommonDefine::region_name.size(); ++i)
        asked |= PingCheckingHost(CommonDefine::region_domain[i], std::string(CommonDefine::region_name[i]), record);
    if (asked) {
        while (infos.empty() && engine::now() < *deadline) co_await engine::NextFrame{};
        // The deadline still holds in this second: with Timeout 15 and a first answer at 14.5,
        // those from 15 on are refused.
        co_await engine::Seconds{1};  // for those that are nearly as fast
    }
    *deadline = engine::now();
    isDone = true;
    if (callback) callback(fastestRegion());
}

bool PingCheck::PingCheckingHost(const std::string& hostNameOrAddress, const std::string& region,
                                 const Answer& callback) {
    const auto addresses = hostNameOrAddress.empty() ? std::vector<std::string>() : engine::resolve(hostNameOrAddress);
    if (addresses.empty()) return false;
    engine::start(this, PingChecking(addresses.front(), region, callback));
    return true;
}

engine::Routine PingCheck::PingChecking(std::string address, std::string region, Answer callback) {
    const engine::Ping ping(address);
    co_await ping;
    callback(region, ping);
}

std::string PingCheck::fastestRegion() const {
    if (infos.size() < 2) return std::string(CommonDefine::region_name.front());
    return std::ranges::min_element(infos, {}, [](const PingInfo& info) { return info.ping.milliseconds(); })->region;
}

}  // namespace tarnhold
