/*
 * Distributes a tree of sync data to the handlers registered for its paths. Update gives a node's
 * own table to the handler of that path, then goes down into the child nodes unless the handler
 * stopped it. Reset, ForgetAccount and eachRow work on the stores instead, through the function
 * pointers that each one carries. ForgetAccount clears them all but leaves the revision to Reset.
 */
#include "userdata/sync/SyncHandler.h"

#include "core/base/Log.h"
#include "net/wire/SyncData.h"

namespace tarnhold {

void SyncHandler::Update(const std::string& base_path, const SyncData& node) {
    bool search_child = true;
    if (const auto found = handler.find(base_path); found != handler.end())
        withTable(base_path, node, [&](const JsonTable& table) {
            SyncParam param{node, table, base_path};
            found->second(param);
            // Reached only when the handler returns: after one that throws, the children are still
            // walked.
            search_child = param.search_child;
        });
    if (!search_child) return;

    // Paths are joined without a separator, so a segment brings its own: "/user/friend" and
    // "/slot" give "/user/friend/slot". The empty segment is the node's own table.
    for (const auto& [segment, value] : node.map_data)
        if (const SyncData* child = value.getIf<SyncData>(); child && !segment.empty())
            Update(base_path + segment, *child);
    UpdateRevision();
}

void SyncHandler::Reset() {
    for (const Held& held : _stores)
        if (!held.outlasts_reset) held.clear(held.store);
    _revision = 0;
}

void SyncHandler::ForgetAccount() {
    for (const Held& held : _stores) held.clear(held.store);
}

void SyncHandler::withTable(const std::string& path, const SyncData& node,
                            const std::function<void(const JsonTable&)>& step) {
    const Value* own = node.map_data.find("");
    if (const std::string* text = own ? own->getIf<std::string>() : nullptr)
        guarded(path, [&] { step(JsonTable::over(*text)); });
}

void SyncHandler::eachRow(const RowVisitor& visit) const {
    for (const Held& held : _stores)
        for (const auto& row : held.rows(held.store)) visit(held.path, *row);
}

void SyncHandler::handOver(const std::string& path, SyncHandler& other) {
    AddHandler(path, [&other](SyncParam& param) {
        // The other manager gets the full path, so its handlers must be registered under full
        // paths too.
        other.Update(param.cur_path, param.sync_data);
        param.StopChild();
    });
}

void SyncHandler::AddHandler(const std::string& path, SyncDelegate callback) {
    handler.try_emplace(path, std::move(callback));
}

}  // namespace tarnhold
