/*
 * Reads the design tables of a folder, notices when they change and hands them out with versions.
 * readFrom() and refresh() take a stamp of the files, read() builds a new set of tables, and
 * take() compares it with the present one and raises versions; the other public methods answer
 * from that. The clock has to be set before stamp and tables are made, as both depend on it.
 */
#include "server/game/PushedTables.h"

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <set>

#include "core/base/Log.h"
#include "core/text/Text.h"
#include "engine/storage/Files.h"
#include "server/game/SyncRows.h"

namespace tarnhold::server {

namespace files = engine::files;

namespace {

// For "day 3" the text between the quotes becomes the date three days after round_begin, so day 0
// is the begin itself. The new text no longer matches the opening, which lets the search end.
std::string withDates(std::string rows, std::int64_t round_begin) {
    constexpr std::string_view opening = "\"day ";
    for (std::size_t begin; (begin = rows.find(opening)) != std::string::npos;) {
        const std::size_t number = begin + opening.size(), end = rows.find('"', number);
        const std::int64_t day = parseLong(rows.substr(number, end - number)).value();
        rows.replace(begin + 1, end - begin - 1,
                     Util::DateTimeFromUnixTimestamp(round_begin + day * Clock::day).ToString("yyyy-MM-dd HH:mm:ss.f"));
    }
    return rows;
}

}  // namespace

void PushedTables::readFrom(const std::string& folder) {
    _folder = folder;
    _stamp = stampOfFiles();
    take(read(folder));
}

// Touches no member, so if a file throws, the present tables remain.
PushedTables::Tables PushedTables::read(const std::string& folder) const {
    Tables tables;
    for (const std::string& file : files::list(folder, "*.json")) {
        const JsonValue text = readCommentedJson(files::read(folder + "/" + file).value_or(""));
        const auto* members = std::get_if<Shared<JsonValue::Map>>(&text.content);
        if (!members) throw FormatError(folder + "/" + file + " is no JSON object");
        const JsonObject table(*members);
        const int round = table.contains("round") ? table.getInteger("round") : 0;
        tables[file.substr(0, file.size() - 5)] = {table.getInteger("content_type"),
                                                   withDates(table.getJsonArray("rows").encode(), beginOf(round))};
    }
    return tables;
}

// Counts the whole rounds that have passed: when today() is 17 and a round has 7 days, 17 / 7 * 7
// is 14, so "day 3" falls on day 17. Without a round it is the start itself.
std::int64_t PushedTables::beginOf(int round) const {
    return _clock.start + (round > 0 ? _clock.today() / round * round : 0) * Clock::day;
}

std::string PushedTables::stampOfFiles() const {
    // The day is part of the stamp, so that refresh() reads again when it changes though no file
    // has: the dates of a round may have moved on.
    std::string stamp = std::to_string(_clock.nextDay()) + "\n";
    for (const std::string& file : files::list(_folder, "*.json")) {
        std::error_code gone;
        const auto written = std::filesystem::last_write_time(_folder + "/" + file, gone);
        stamp += file + " " + std::to_string(written.time_since_epoch().count()) + "\n";
    }
    return stamp;
}

std::vector<std::string> PushedTables::refresh(const Clock& clock) {
    _clock = clock;
    const std::string stamp = stampOfFiles();
    if (stamp == _stamp) return {};
    // Kept before reading, so a change during the reading shows at the next call, and a damaged
    // file is not read again until a file or the day changes.
    _stamp = stamp;
    std::vector<std::string> changed;
    guarded("pushed tables", [&] { changed = take(read(_folder)); });
    return changed;
}

std::vector<std::string> PushedTables::take(Tables tables) {
    for (const auto& [name, old] : _tables)  // clients that have a table that is gone must hear that it is empty
        tables.try_emplace(name, old.content_type, "[]");
    std::vector<std::string> changed;
    std::set<int> newer_types;
    for (const auto& [name, table] : tables) {
        if (_tables[name] == table) continue;
        changed.push_back(name);
        newer_types.insert(table.content_type);
    }
    // Clients ask only for higher ones, also when the server was started anew meanwhile: they follow the clock.
    const int seconds = static_cast<int>(std::time(nullptr) - 1'700'000'000);
    // Two changes at 900 seconds bring version 900 and then 901. A type goes up once per call,
    // however many of its tables have changed.
    for (const int type : newer_types) _versions[type] = std::max(_versions[type] + 1, seconds);
    _tables = std::move(tables);
    return changed;
}

std::string PushedTables::snapshots(int type_mask) const {
    std::vector<JsonObject> rows;
    // at() finds each type, since take() gives a version to the type of a table that is new or
    // changed.
    for (const auto& [name, table] : _tables)
        if (table.content_type & type_mask)
            rows.push_back(rowOf({{"content_type", table.content_type},
                                  {"content_version", _versions.at(table.content_type)},
                                  {"clazz_name", name},
                                  {"rows", table.rows}}));
    return tableText(rows);
}

std::vector<RuntimeDataVersionCheckResult> PushedTables::versions() const {
    std::vector<RuntimeDataVersionCheckResult> found;
    for (const auto& [type, version] : _versions) found.push_back({type, version});
    return found;
}

std::vector<std::string> PushedTables::rows(std::string_view row_class) const {
    std::vector<std::string> texts;
    const auto found = _tables.find(std::string(row_class));
    if (found == _tables.end()) return texts;
    const JsonArray rows(found->second.rows);
    for (int i = 0; i < rows.size(); ++i) texts.push_back(rows.getJsonObject(i).encode());
    return texts;
}

}  // namespace tarnhold::server
