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

// One row of a player's tables.
class PlayerRow {
public:
    explicit PlayerRow(JsonObject cells) : _cells(std::move(cells)) {}

    std::int64_t number(const std::string& column) const { return _cells.getLong(column); }
    int integer(const std::string& column) const { return _cells.getInteger(column); }
    std::string text(const std::string& column) const { return _cells.getString(column); }
    void set(const std::string& column, Cell cell) {
        _cells.put(column, std::move(cell.value));
        changed = true;
    }
    void add(const std::string& column, std::int64_t amount) { set(column, number(column) + amount); }

    const JsonObject& cells() const { return _cells; }
    bool changed = true;

private:
    JsonObject _cells;
};

// What the server keeps of a player: tables by their path in the sync tree. It knows what has changed since it last
// told the player.
class PlayerRows {
public:
    using Table = std::map<std::int64_t, PlayerRow>;  // a single row has the key 0

    // {"/user/game": {"gold": 100, ...}, "/user/email": [{"email_type": 1, ...}, ...]}: rows of a list have their
    // first column as key.
    explicit PlayerRows(const JsonObject& start);

    // An error when there is no such row.
    PlayerRow& row(const std::string& path, std::int64_t key = 0);
    PlayerRow* find(const std::string& path, std::int64_t key);
    Table& table(const std::string& path) { return _tables[path]; }
    // All rows of a table have the same columns.
    PlayerRow& add(const std::string& path, std::int64_t key, const JsonObject& cells);

    // The rows that have changed, as a tree; none when nothing has.
    Shared<SyncData> takeChanges();
    void changeAll();

private:
    std::map<std::string, Table> _tables;
};

}  // namespace tarnhold::server
