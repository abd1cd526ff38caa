#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/codec/Value.h"
#include "net/wire/ClientSyncData.h"
#include "refdata/store/JsonTable.h"

namespace tarnhold {

// The player's changed rows, as every answer of the game server carries them under "sync_data": a tree of
// path segments. The empty key holds a node's own table as JSON text, "/coin" a child.
class SyncData {
public:
    OrderedMap<std::string, Value> map_data;
    FIELDS(SyncData, map_data)

    // The node's own table, and its child; none without one.
    std::optional<JsonTable> table() const;
    const SyncData* child(const std::string& key) const;

    // The table at a path below the root, or none.
    static std::optional<JsonTable> GetSyncData(const SyncData* root, std::string_view path);
    static std::optional<JsonTable> GetSyncData(const Shared<SyncData>& root, std::string_view path) {
        return GetSyncData(root.get(), path);
    }

    // Where the tree keeps the rows of a class.
    static std::string_view GetPath(std::string_view row_class);
    template <class T>
    static std::string_view GetPath() {
        return GetPath(T::classInfo().name);
    }

    // The rows of a class below this node; none without their table.
    template <class T>
    std::optional<std::vector<Shared<T>>> GetDataArray() const {
        const auto rows = GetSyncData(this, GetPath<T>());
        return rows ? std::optional(ClientSyncData::GetUpdateData<T>(*rows)) : std::nullopt;
    }
    template <class T>
    Shared<T> GetDataSingle() const {
        const auto rows = GetDataArray<T>();
        return rows && !rows->empty() ? rows->front() : Shared<T>();
    }
};

}  // namespace tarnhold
