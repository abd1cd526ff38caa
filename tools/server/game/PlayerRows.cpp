/*
 * Keeps a player's rows in tables by path and packs what has changed for the client. A row begins
 * as changed and set() marks it again; takeChanges() gathers the marked rows, clears their marks
 * and hangs their tables into a tree built from the paths.
 */
#include "server/game/PlayerRows.h"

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
        // Cells are looked up by the first row's columns, so each line has that order whatever the
        // row's own.
        for (const auto& [column, cell] : *rows.front().getMap()) line.add(row.getMap()->get(column));
        cells.add(line);
    }
    JsonObject table;
    table.put("c", columns);
    table.put("r", cells);
    return table.encode();
}

PlayerRows::PlayerRows(const JsonObject& start) {
    for (const auto& [path, member] : *start.getMap()) {
        if (const JsonObject row = start.getJsonObject(path)) {
            add(path, 0, row);
            continue;
        }
        const JsonArray rows = start.getJsonArray(path);
        _tables[path];
        for (int i = 0; i < rows.size(); ++i) {
            const JsonObject row = rows.getJsonObject(i);
            // The first cell is the key; of two rows with the same one the later replaces the
            // earlier.
            add(path, row.getLong(row.getMap()->begin()->key), row);
        }
    }
}

PlayerRow& PlayerRows::add(const std::string& path, std::int64_t key, const JsonObject& cells) {
    // A player's rows are his own, not those of the text that they began with.
    return _tables[path].insert_or_assign(key, PlayerRow(JsonObject(cells.encode()))).first->second;
}

PlayerRow* PlayerRows::find(const std::string& path, std::int64_t key) {
    Table& rows = _tables[path];
    const auto found = rows.find(key);
    return found == rows.end() ? nullptr : &found->second;
}

PlayerRow& PlayerRows::row(const std::string& path, std::int64_t key) {
    if (PlayerRow* found = find(path, key)) return *found;
    throw KeyError("no row " + std::to_string(key) + " in " + path);
}

void PlayerRows::changeAll() {
    for (auto& [path, rows] : _tables)
        for (auto& [key, row] : rows) row.changed = true;
}

Shared<SyncData> PlayerRows::takeChanges() {
    auto root = makeShared<SyncData>();
    for (auto& [path, rows] : _tables) {
        std::vector<JsonObject> changed;
        // Gathering clears the marks, so a second call right away gives none; the caller must
        // deliver the tree.
        for (auto& [key, row] : rows)
            if (std::exchange(row.changed, false)) changed.push_back(row.cells());
        if (changed.empty()) continue;
        SyncData* node = root.get();
        // "/user/coin" gives "/user" and then "/coin", as each step runs up to the next slash.
        // "/user/game" then finds the "/user" node already there.
        for (std::size_t at = 0; at < path.size();) {
            const std::size_t end = std::min(path.find('/', at + 1), path.size());
            Value& child = node->map_data[path.substr(at, end - at)];
            if (!child) child = makeShared<SyncData>();
            node = child.record<SyncData>().get();
            at = end;
        }
        // Child keys have at least one character, so "" is free for the node's own table beside
        // its children, as with "/user/coin" and "/user/coin/rarity".
        node->map_data.set("", tableText(changed));
    }
    return root->map_data.empty() ? Shared<SyncData>() : root;
}

}  // namespace tarnhold::server
