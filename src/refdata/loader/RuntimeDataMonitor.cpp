#include "refdata/loader/RuntimeDataMonitor.h"

#include <algorithm>

#include "engine/loop/Clocks.h"
#include "refdata/loader/RuntimeDatas.h"

namespace tarnhold {

namespace {
std::int64_t now() {
    return engine::clocks().real / 1'000'000;
}
}  // namespace

RTCSpinLock::RTCSpinLock(std::int64_t interval) : _interval(std::max(interval, SPIN_LOCK_INTERVAL_MIN)) {}

void RTCSpinLock::WakeUp() {
    _sleeping = false;
    _next_pass = now() + _interval;
}

void RTCSpinLock::SetInterval(std::int64_t interval) {
    _interval = interval;
    _next_pass = now() + interval;
}

bool RTCSpinLock::Spinning() {
    if (_sleeping || now() < _next_pass) return false;
    _next_pass = now() + _interval;
    return true;
}

RuntimeDataMonitor::RTCVersion* RuntimeDataMonitor::find(int content_type) {
    const auto found = std::ranges::find(_versions, content_type, &RTCVersion::content_type);
    return found == _versions.end() ? nullptr : &*found;
}

void RuntimeDataMonitor::AppendContentVersion(MsgPackMessage& request) const {
    for (const RTCVersion& version : _versions)
        request.put("runtime.content.version." + std::to_string(version.content_type), version.client_version);
}

bool RuntimeDataMonitor::Update(const RuntimeDataVersionCheckResult& server) {
    RTCVersion* version = find(server.content_type);
    if (version) version->server_version = server.content_version;
    return version;
}

bool RuntimeDataMonitor::Update(const RuntimeDataSnapshot& snapshot) {
    RTCVersion* version = find(snapshot.content_type);
    if (version) version->client_version = version->server_version = snapshot.content_version;
    return version;
}

int RuntimeDataMonitor::GetDeprecatedTypeMask() const {
    int mask = 0;
    for (const RTCVersion& version : _versions)
        if (version.isDeprecated()) mask |= version.content_type;
    return mask;
}

void RuntimeDataMonitor::Monitoring() {
    if (_initial_data_loader.Spinning()) {
        if (!_has_initial_data && _waiting_initial_data_count <= WAITING_INITIAL_DATA_COUNT_MAX) {
            ++_waiting_initial_data_count;
        } else {
            _initial_data_loader.Sleep();
            _updated_data_loader.WakeUp();
        }
    }
    if (_updated_data_loader.Spinning()) {
        const bool is_deprecated = GetDeprecatedTypeMask() != 0;
        _updated_data_loader.SetInterval(is_deprecated ? UPDATED_DATA_LOADER_INTERVAL_SLOW : DATA_LOADER_INTERVAL_BASE);
        if (is_deprecated) RuntimeDatas::LoadRuntimeDatas();
    }
}

void RuntimeDataMonitor::OnChanged() {
    if (!std::exchange(_has_initial_data, true)) return;
    if (RuntimeDatas::host) RuntimeDatas::host->OnRuntimeDataChanged();
}

}  // namespace tarnhold
