#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "core/JsonObject.h"
#include "net/wire/SyncData.h"

namespace tarnhold::server {

// Cells by column. Numbers in them stay whole.
struct Cell {
    template <std::integral T>
    Cell(T number) {
        value.content = static_cast<std::int64_t>(number);
    }
    Cell(bool flag) : value(flag) {}
    Cell(const char* text) : value(text) {}
    Cell(const std::string& text) : value(text) {}
    Cell(const JsonObject& table) : value(table) {}
    JsonValue value;
};
JsonObject rowOf(std::initializer_list<std::pair<const char*, Cell>> cells);

// {"c":[columns],"r":[[cells], ...]} of rows that all have the columns of the first one.
std::string tableText(const std::vector<JsonObject>& rows);

// One row of a table.
class SyncRow {
public:
    explicit SyncRow(JsonObject cells) : _cells(std::move(cells)) {}

    std::int64_t number(const std::string& column) const { return _cells.getLong(column); }
    int integer(const std::string& column) const { return _cells.getInteger(column); }
    std::string text(const std::string& column) const { return _cells.getString(column); }
    void set(const std::string& column, Cell cell) {
        _cells.put(column, std::move(cell.value));
        changed = true;
    }
    void add(const std::string& column, std::int64_t amount) { set(column, number(column) + amount); }

    const JsonObject& cells() const { return _cells; }
    bool changed = true;  // since it was told

private:
    JsonObject _cells;
};

// What the server keeps of a player or a guild: tables by their path in the sync tree.
class SyncRows {
public:
    using Table = std::map<std::int64_t, SyncRow>;  // a single row has the key 0

    // {"/user/game": {"gold": 100, ...}, "/user/email": [{"email_type": 1, ...}, ...]}: rows of a list have their
    // first column as key.
    explicit SyncRows(const JsonObject& start);

    // An error when there is no such row.
    SyncRow& row(const std::string& path, std::int64_t key = 0);
    SyncRow* find(const std::string& path, std::int64_t key);
    Table& table(const std::string& path) { return _tables[path]; }
    // All rows of a table have the same columns.
    SyncRow& add(const std::string& path, std::int64_t key, const JsonObject& cells);

    // Adds the rows that have changed since the last time.
    void tellChanges(SyncData& tree);
    // Adds a whole table, or all of them.
    void tell(SyncData& tree, const std::string& path) const;
    void tellAll(SyncData& tree) const;
    static void put(SyncData& tree, std::string_view path, const std::vector<JsonObject>& rows);

private:
    std::map<std::string, Table> _tables;
};

}  // namespace tarnhold::server
