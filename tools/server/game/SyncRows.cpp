/*
 * Keeps tables of rows, found by path and key, and writes them into the tree that a client is
 * told. A row has a changed mark and the number of the message that last told it: tellChanges()
 * clears the one and sets the other, doubt() marks the row again, and setTold() clears both.
 * tell() and tellAll() write rows whatever their marks and leave those alone. saved() keeps cells
 * and units, but not the marks.
 */
#include "server/game/SyncRows.h"

#include <algorithm>

#include "core/base/Error.h"

namespace tarnhold::server {

Cell::Cell(const std::vector<int>& numbers) {
    JsonArray list;
    for (const int number : numbers) list.add(Cell(number).value);
    value = list;
}

JsonObject rowOf(std::initializer_list<std::pair<const char*, Cell>> cells) {
    JsonObject row;
    for (const auto& [column, cell] : cells) row.put(column, cell.value);
    return row;
}

JsonObject tableOf(const std::vector<JsonObject>& rows) {
    // Rows may differ in their columns, so the names are gathered first, in the order they turn
    // up: rows with a, b and a, c give the columns a, b, c, and both lines then have three cells.
    std::vector<std::string> names;
    for (const JsonObject& row : rows)
        for (const auto& [column, cell] : *row.getMap())
            if (std::ranges::find(names, column) == names.end()) names.push_back(column);
    JsonArray columns, cells;
    for (const std::string& column : names) columns.add(column);
    for (const JsonObject& row : rows) {
        JsonArray line;
        for (const std::string& column : names) line.add(row.getMap()->get(column));
        cells.add(line);
    }
    JsonObject table;
    table.put("c", columns);
    table.put("r", cells);
    return table;
}

std::string tableText(const std::vector<JsonObject>& rows) {
    return tableOf(rows).encode();
}

// A column in _ends holds an end time, of which the client is told what is left, in units rounded
// up and not below 0. With an end at 10500, now at 8000 and a unit of 1000, that is (2500 + 999) /
// 1000 = 3. The unit has to be above 0, and the copy keeps the end time itself in _cells.
JsonObject SyncRow::cells(std::int64_t now) const {
    JsonObject told = copyOf(_cells);
    for (const auto& [column, unit] : _ends)
        told.put(column, Cell((std::max<std::int64_t>(number(column) - now, 0) + unit - 1) / unit).value);
    return told;
}

JsonObject SyncRow::saved() const {
    JsonObject ends;
    for (const auto& [column, unit] : _ends) ends.put(column, Cell(unit).value);
    return rowOf({{"cells", _cells}, {"ends", ends}});
}

SyncRow SyncRow::restored(const JsonObject& saved) {
    SyncRow row(saved.getJsonObject("cells"));
    const JsonObject ends = saved.getJsonObject("ends");
    for (const auto& [column, unit] : *ends.getMap()) row._ends[column] = ends.getLong(column);
    return row;
}

JsonObject SyncRows::saved() const {
    JsonObject tables;
    for (const auto& [path, rows] : _tables) {
        JsonObject table;
        for (const auto& [key, row] : rows) table.put(std::to_string(key), row.saved());
        tables.put(path, table);
    }
    return tables;
}

SyncRows SyncRows::restored(const JsonObject& saved) {
    SyncRows rows;
    for (const auto& [path, member] : *saved.getMap()) {
        const JsonObject table = saved.getJsonObject(path);
        Table& filled = rows._tables[path];
        // The names in JSON are text, so the key is read back with stoll, which throws for one
        // that isn't a number.
        for (const auto& [key, row] : *table.getMap())
            filled.emplace(std::stoll(key), SyncRow::restored(table.getJsonObject(key)));
    }
    return rows;
}

SyncRows::SyncRows(const JsonObject& start) {
    for (const auto& [path, member] : *start.getMap()) {
        // A lone object is a table of one row, under key 0. In a list the first column of a row is
        // its key, so a row there needs at least one column, and of two with the same key the
        // later stays.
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
    return _tables[path].insert_or_assign(key, SyncRow(cells)).first->second;
}

SyncRow* SyncRows::find(const std::string& path, std::int64_t key) {
    // Looking in an unknown path adds an empty table for it.
    Table& rows = _tables[path];
    const auto found = rows.find(key);
    return found == rows.end() ? nullptr : &found->second;
}

SyncRow& SyncRows::row(const std::string& path, std::int64_t key) {
    if (SyncRow* found = find(path, key)) return *found;
    throw KeyError("no row " + std::to_string(key) + " in " + path);
}

void SyncRows::put(SyncData& tree, std::string_view path, const std::vector<JsonObject>& rows) {
    if (!rows.empty()) putTable(tree, path, rows);
}

// "/user/coin" is the node "/coin" below the node "/user".
void SyncRows::putTable(SyncData& tree, std::string_view path, const std::vector<JsonObject>& rows) {
    SyncData* node = &tree;
    while (!path.empty()) {
        // The search starts at 1 to step over the leading slash, so "/user/coin" yields "/user"
        // and then "/coin". Nodes that are there already are used again, so that tables share the
        // tree.
        const std::string_view name = path.substr(0, path.find('/', 1));
        Value& child = node->map_data[std::string(name)];
        if (!child) child = makeShared<SyncData>();
        node = child.record<SyncData>().get();
        path.remove_prefix(name.size());
    }
    node->map_data.set("", tableText(rows));
}

void SyncRows::tellChanges(SyncData& tree, std::int64_t now, int message) {
    for (auto& [path, rows] : _tables) {
        std::vector<JsonObject> changed;
        for (auto& [key, row] : rows) {
            if (!std::exchange(row.changed, false)) continue;
            // The number has to be other than 0, which doubt() takes for a row not yet told.
            row.told_by = message;
            changed.push_back(row.cells(now));
        }
        put(tree, path, changed);
    }
}

void SyncRows::doubt(int message) {
    // Messages from this number on are in doubt: of two rows told by 4 and 6, doubt(5) marks the
    // second again.
    for (auto& [path, rows] : _tables)
        for (auto& [key, row] : rows) row.changed = row.changed || (row.told_by != 0 && row.told_by >= message);
}

void SyncRows::setTold() {
    for (auto& [path, rows] : _tables)
        for (auto& [key, row] : rows) {
            row.changed = false;
            row.told_by = 0;
        }
}

void SyncRows::tellAgain(const std::string& path) {
    // The rows wait for the next tellChanges(), while tell() writes them at once.
    if (const auto table = _tables.find(path); table != _tables.end())
        for (auto& [key, row] : table->second) row.changed = true;
}

void SyncRows::tell(SyncData& tree, const std::string& path, std::int64_t now) const {
    const auto table = _tables.find(path);
    if (table == _tables.end()) return;
    std::vector<JsonObject> rows;
    for (const auto& [key, row] : table->second) rows.push_back(row.cells(now));
    put(tree, path, rows);
}

void SyncRows::tellAll(SyncData& tree, std::int64_t now, const std::set<std::string>& except) const {
    for (const auto& [path, rows] : _tables)
        if (!except.contains(path)) tell(tree, path, now);
}

}  // namespace tarnhold::server
