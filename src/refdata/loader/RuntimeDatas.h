#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "net/wire/SyncData.h"
#include "refdata/loader/RuntimeDataMonitor.h"

namespace tarnhold {

// What the pushed tables ask of the rooms above them.
class RuntimeDataHost {
public:
    virtual ~RuntimeDataHost() = default;
    // The player's changed rows, which came with the tables.
    virtual void SyncData(const Shared<tarnhold::SyncData>& tree) {}
    // New tables took the place of older ones: the shop's daily corner and the burning events show them.
    virtual void OnRuntimeDataChanged() {}
};

// The tables that the game server pushes while the game runs: offers, schedules, events. Lookups of
// RefDataManager read them before those of the loaded file. Main thread only.
class RuntimeDatas {
public:
    using Snapshots = std::vector<Shared<RuntimeDataSnapshot>>;

    static inline Ptr<RuntimeDataHost> host;
    static inline Shared<RuntimeDataMonitor> runtime_monitor;

    // An empty table for each class, none of them current. Once, at start-up.
    static void InitRuntimeDatas();

    // What came with the login, or was asked for. A batch with a wrong row ends there, and isn't asked for again.
    static void HandleRuntimePacks(const std::optional<Snapshots>& snapshots);
    static void Decode(const Snapshots& snapshots);
    // Fills a row from a JSON object with a member for each column.
    static void DecodeRow(std::string_view json, const ClassInfo& row_class, void* row);

    // Asks the game server for the tables that it has in a newer version.
    static void LoadRuntimeDatas();
    static void LoadRuntimeDatas_Success(const MsgPackMessage& answer);
    static void HandleRuntimeSyncData(const Shared<SyncData>& tree);

    // For every answer of the game server and every request to it.
    static void ProcessVersionCheckResult(const MsgPackMessage& answer);
    static void AppendContentVersion(MsgPackMessage& request) { runtime_monitor->AppendContentVersion(request); }
};

}  // namespace tarnhold
