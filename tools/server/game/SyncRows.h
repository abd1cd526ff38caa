#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "core/codec/JsonObject.h"
#include "net/wire/SyncData.h"

namespace tarnhold::server {

// Cells by column. Numbers in them stay whole.
struct Cell {
    template <class T>
        requires(std::integral<T> || std::is_enum_v<T>)
    Cell(T number) {
        value.content = static_cast<std::int64_t>(number);
    }
    Cell(double number) : value(number) {}
    Cell(bool flag) : value(flag) {}
    Cell(const char* text) : value(text) {}
    Cell(const std::string& text) : value(text) {}
    Cell(const JsonObject& table) : value(table) {}
    Cell(const std::vector<int>& numbers);
    JsonValue value;
};
JsonObject rowOf(std::initializer_list<std::pair<const char*, Cell>> cells);

// {"c":[columns],"r":[[cells], ...]}; where a row lacks a column of another one, its cell is null.
JsonObject tableOf(const std::vector<JsonObject>& rows);
std::string tableText(const std::vector<JsonObject>& rows);

// One row of a table. A copy has cells of its own.
class SyncRow {
public:
    explicit SyncRow(const JsonObject& cells) : _cells(copyOf(cells)) {}
    SyncRow(const SyncRow& other)
        : changed(other.changed), told_by(other.told_by), _cells(copyOf(other._cells)), _ends(other._ends) {}
    SyncRow(SyncRow&&) = default;
    SyncRow& operator=(SyncRow&&) = default;

    std::int64_t number(const std::string& column) const { return _cells.getLong(column); }
    int integer(const std::string& column) const { return _cells.getInteger(column); }
    double real(const std::string& column) const { return _cells.getDouble(column); }
    bool flag(const std::string& column) const { return _cells.getBool(column); }
    std::string text(const std::string& column) const { return _cells.getString(column); }
    void set(const std::string& column, Cell cell) {
        _cells.put(column, std::move(cell.value));
        changed = true;
    }
    void add(const std::string& column, std::int64_t amount) { set(column, number(column) + amount); }
    // The cell keeps this moment, and is told as the milliseconds, or the begun units, that are left until then.
    void countDown(const std::string& column, std::int64_t end, std::int64_t unit = 1) {
        set(column, end);
        _ends[column] = unit;
    }

    // As they are told.
    JsonObject cells(std::int64_t now) const;
    // With all that it holds, for a file.
    JsonObject saved() const;
    static SyncRow restored(const JsonObject& saved);

    bool changed = true;  // since it was told
    int told_by = 0;      // that message; 0: a login

private:
    static JsonObject copyOf(const JsonObject& cells) {
        return JsonObject(makeShared<JsonValue::Map>(*cells.getMap()));
    }

    JsonObject _cells;
    std::map<std::string, std::int64_t> _ends;  // the columns that count down, and their units
};

// What the server keeps of a player or a guild: tables by their path in the sync tree.
class SyncRows {
public:
    using Table = std::map<std::int64_t, SyncRow>;  // a single row has the key 0

    // {"/user/game": {"gold": 100, ...}, "/user/email": [{"email_type": 1, ...}, ...]}: rows of a list have their
    // first column as key.
    explicit SyncRows(const JsonObject& start = {});

    JsonObject saved() const;
    static SyncRows restored(const JsonObject& saved);

    // An error when there is no such row.
    SyncRow& row(const std::string& path, std::int64_t key = 0);
    SyncRow* find(const std::string& path, std::int64_t key);
    Table& table(const std::string& path) { return _tables[path]; }
    // In place of the row that had this key.
    SyncRow& add(const std::string& path, std::int64_t key, const JsonObject& cells);

    // Adds the rows that have changed since the last time. The numbers of messages rise.
    void tellChanges(SyncData& tree, std::int64_t now, int message);
    // That message may not have come, or too late: what it and later ones have told is told once more.
    void doubt(int message);
    void setTold();
    // The table goes out whole with the next message, with the time now left.
    void tellAgain(const std::string& path);
    // Adds a whole table, or all but these.
    void tell(SyncData& tree, const std::string& path, std::int64_t now) const;
    void tellAll(SyncData& tree, std::int64_t now, const std::set<std::string>& except = {}) const;
    static void put(SyncData& tree, std::string_view path, const std::vector<JsonObject>& rows);
    // The same, also without rows.
    static void putTable(SyncData& tree, std::string_view path, const std::vector<JsonObject>& rows);

private:
    std::map<std::string, Table> _tables;
};

}  // namespace tarnhold::server
