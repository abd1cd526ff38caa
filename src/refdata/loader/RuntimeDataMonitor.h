#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "core/base/Fields.h"
#include "core/codec/MsgPackMessage.h"

namespace tarnhold {

// A table as the game server pushes it: its rows are a JSON array of objects.
struct RuntimeDataSnapshot {
    int content_type = 0;
    int content_version = 0;
    std::string clazz_name;
    std::string rows;
    FIELDS(RuntimeDataSnapshot, content_type, content_version, clazz_name, rows)
};

// The server's newest version of a content type, as answers tell it.
struct RuntimeDataVersionCheckResult {
    int content_type = 0;
    int content_version = 0;
    FIELDS(RuntimeDataVersionCheckResult, content_type, content_version)
};

// Lets a step pass once per interval, in milliseconds on a clock that nobody sets. Asleep it lets nothing pass.
class RTCSpinLock {
public:
    static constexpr std::int64_t SPIN_LOCK_INTERVAL_MIN = 100;

    explicit RTCSpinLock(std::int64_t interval);
    void WakeUp();
    void Sleep() { _sleeping = true; }
    void SetInterval(std::int64_t interval);  // the next pass is that far away
    bool Spinning();

private:
    std::int64_t _interval;
    std::int64_t _next_pass = 0;
    bool _sleeping = true;
};

// Knows which pushed tables the server has in a newer version, and asks for them now and then.
class RuntimeDataMonitor {
public:
    static constexpr int CONTENT_TYPE_SHOP = 1, CONTENT_TYPE_EVENT = 2, CONTENT_TYPE_EVENT_PANNEL = 4;
    static constexpr int WAITING_INITIAL_DATA_COUNT_MAX = 10;
    static constexpr std::int64_t DATA_LOADER_INTERVAL_BASE = 1000, UPDATED_DATA_LOADER_INTERVAL_SLOW = 30000;

    RuntimeDataMonitor() { _initial_data_loader.WakeUp(); }

    // Each request tells what the client has.
    void AppendContentVersion(MsgPackMessage& request) const;
    // These answer whether the content type is monitored.
    bool Update(const RuntimeDataVersionCheckResult& server);
    bool Update(const RuntimeDataSnapshot& snapshot);
    int GetDeprecatedTypeMask() const;
    // On each answer that told versions. At first it waits for the tables that come with the login.
    void Monitoring();
    // A batch of tables was taken over.
    void OnChanged();

private:
    struct RTCVersion {
        int content_type = 0;
        int client_version = 0;
        int server_version = 1;
        bool isDeprecated() const { return client_version < server_version; }
    };
    RTCVersion* find(int content_type);

    std::array<RTCVersion, 3> _versions{{{CONTENT_TYPE_SHOP}, {CONTENT_TYPE_EVENT}, {CONTENT_TYPE_EVENT_PANNEL}}};
    RTCSpinLock _initial_data_loader{DATA_LOADER_INTERVAL_BASE};
    RTCSpinLock _updated_data_loader{DATA_LOADER_INTERVAL_BASE};
    bool _has_initial_data = false;
    int _waiting_initial_data_count = 0;
};

}  // namespace tarnhold
