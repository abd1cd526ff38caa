#include "server/game/SyncRows.h"

#include "core/Error.h"

namespace tarnhold::server {

JsonObject rowOf(std::initializer_list<std::pair<const char*, Cell>> cells) {
    JsonObject row;
    for (const auto& [column, cell] : cells) row.put(column, cell.value);
    return row;
}

std::string tableText(const std::vector<JsonObject>& rows) {
    JsonArray columns, cells;
    if (!rows.empty())
        for (const auto& [column, cell] : *rows.front().getMap()) columns.add(column);
    for (const JsonObject& row : rows) {
        JsonArray line;
        for (const auto& [column, cell] : *rows.front().getMap()) line.add(row.getMap()->get(column));
        cells.add(line);
    }
    JsonObject table;
    table.put("c", columns);
    table.put("r", cells);
    return table.encode();
}

SyncRows::SyncRows(const JsonObject& start) {
    for (const auto& [path, member] : *start.getMap()) {
        if (const JsonObject row = start.getJsonObject(path)) {
            add(path, 0, row);
            continue;
        }
        const JsonArray rows = start.getJsonArray(path);
        _tables[path];
        for (int i = 0; i < rows.size(); ++i) {
            const JsonObject row = rows.getJsonObject(i);
            add(path, row.getLong(row.getMap()->begin()->key), row);
        }
    }
}

SyncRow& SyncRows::add(const std::string& path, std::int64_t key, const JsonObject& cells) {
    // A player's rows are his own, not those of the text that they began with.
    return _tables[path].insert_or_assign(key, SyncRow(JsonObject(cells.encode()))).first->second;
}

SyncRow* SyncRows::find(const std::string& path, std::int64_t key) {
    Table& rows = _tables[path];
    const auto found = rows.find(key);
    return found == rows.end() ? nullptr : &found->second;
}

SyncRow& SyncRows::row(const std::string& path, std::int64_t key) {
    if (SyncRow* found = find(path, key)) return *found;
    throw KeyError("no row " + std::to_string(key) + " in " + path);
}

// "/user/coin" is the node "/coin" below the node "/user".
void SyncRows::put(SyncData& tree, std::string_view path, const std::vector<JsonObject>& rows) {
    if (rows.empty()) return;
    SyncData* node = &tree;
    while (!path.empty()) {
        const std::string_view name = path.substr(0, path.find('/', 1));
        Value& child = node->map_data[std::string(name)];
        if (!child) child = makeShared<SyncData>();
        node = child.record<SyncData>().get();
        path.remove_prefix(name.size());
    }
    node->map_data.set("", tableText(rows));
}

void SyncRows::tellChanges(SyncData& tree) {
    for (auto& [path, rows] : _tables) {
        std::vector<JsonObject> changed;
        for (auto& [key, row] : rows)
            if (std::exchange(row.changed, false)) changed.push_back(row.cells());
        put(tree, path, changed);
    }
}

void SyncRows::tell(SyncData& tree, const std::string& path) const {
    const auto table = _tables.find(path);
    if (table == _tables.end()) return;
    std::vector<JsonObject> rows;
    for (const auto& [key, row] : table->second) rows.push_back(row.cells());
    put(tree, path, rows);
}

void SyncRows::tellAll(SyncData& tree) const {
    for (const auto& [path, rows] : _tables) tell(tree, path);
}

}  // namespace tarnhold::server
