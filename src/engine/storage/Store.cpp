/*
 * Holds settings in memory and mirrors them in an SQLite table. All rows are loaded when the store
 * opens, and from then on reads and changes touch only the map, while the keys of changes gather
 * in _changed. commit writes just those keys in one transaction, and a failed one leaves them for
 * the next. The destructor commits a last time, and one store serves the process through store().
 */
#include "engine/storage/Store.h"

#include <sqlite3.h>
#include <sys/stat.h>

#include "core/base/Log.h"
#include "engine/storage/Files.h"

namespace tarnhold::engine {
namespace {

// One prepared statement; its texts are bound, never pasted.
class Statement {
public:
    // A failed prepare leaves the pointer null, which step answers with SQLITE_ERROR and finalize
    // accepts.
    Statement(sqlite3* database, const char* sql) { sqlite3_prepare_v2(database, sql, -1, &_statement, nullptr); }
    ~Statement() { sqlite3_finalize(_statement); }
    Statement(const Statement&) = delete;
    Statement& operator=(const Statement&) = delete;

    void bind(int at, std::string_view text) {
        // SQLITE_TRANSIENT makes SQLite copy the text, so the view needn't outlive this call.
        sqlite3_bind_text64(_statement, at, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    void bind(int at, int value) { sqlite3_bind_int(_statement, at, value); }
    void bind(int at, float value) { sqlite3_bind_double(_statement, at, value); }
    // SQLITE_ROW, SQLITE_DONE or an error
    int step() { return _statement ? sqlite3_step(_statement) : SQLITE_ERROR; }
    void reset() { sqlite3_reset(_statement); }
    int kind(int column) const { return sqlite3_column_type(_statement, column); }
    int number(int column) const { return sqlite3_column_int(_statement, column); }
    double real(int column) const { return sqlite3_column_double(_statement, column); }
    std::string text(int column) const {
        const auto* bytes = reinterpret_cast<const char*>(sqlite3_column_text(_statement, column));
        // The size is asked after the text, as it then counts the UTF-8 bytes just delivered. It
        // also keeps null bytes inside the text.
        return bytes ? std::string(bytes, static_cast<std::size_t>(sqlite3_column_bytes(_statement, column)))
                     : std::string();
    }

private:
    sqlite3_stmt* _statement = nullptr;
};

bool run(sqlite3* database, const char* sql) {
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

// With a log beside the file a commit waits for no disk, and a crash loses the last ones at most.
constexpr const char* set_up =
    "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL;"
    "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value) WITHOUT ROWID";

constexpr int patience_at_start = 3000;  // milliseconds, while another program has the file

}  // namespace

Store::Store(const std::string& path) {
    if (!path.empty()) open(path);
}

Store::~Store() {
    commit();
    sqlite3_close(_database);
}

void Store::open(const std::string& path) {
    files::createFolder(path.substr(0, path.rfind('/')));
    // The second round runs only after a broken file was set aside, and any error in it is thrown.
    for (const bool first : {true, false}) {
        const bool opened = sqlite3_open(path.c_str(), &_database) == SQLITE_OK;
        for (const char* part : {"", "-wal", "-shm"}) ::chmod((path + part).c_str(), 0600);  // it names the player
        sqlite3_busy_timeout(_database, patience_at_start);
        if (opened && run(_database, set_up) && load()) {
            sqlite3_busy_timeout(_database, 0);  // a later commit writes it, and no frame waits
            return;
        }
        // Both are read before the close, as they belong to the connection.
        const int error = sqlite3_errcode(_database);
        const std::string text = path + ": " + sqlite3_errmsg(_database);
        sqlite3_close(_database);
        _database = nullptr;
        // Without its entries the game would begin anew over the old ones.
        if (!first || (error != SQLITE_NOTADB && error != SQLITE_CORRUPT)) throw FileError(text);
        logError("store " + text);
        // Nobody could ever start again with a broken store: set it aside, and keep what could be read.
        files::replace(path + ".broken", files::read(path).value_or(""), files::Readers::own_user);
        for (const char* part : {"", "-wal", "-shm"}) files::remove(path + part);
        // Rows that load read before it hit the damage are still in the map. Marked as changed,
        // they go into the new file with the next commit.
        for (const auto& [key, value] : _entries) _changed.insert(key);
    }
}

bool Store::load() {
    Statement rows(_database, "SELECT key, value FROM entries");
    int step;
    while ((step = rows.step()) == SQLITE_ROW) {
        Entry& entry = _entries[rows.text(0)];
        // The value column has no declared type, so SQLite keeps each value's own: the text "12"
        // comes back as text and not as a number.
        if (rows.kind(1) == SQLITE_INTEGER)
            entry = rows.number(1);
        else if (rows.kind(1) == SQLITE_FLOAT)
            entry = static_cast<float>(rows.real(1));
        else
            entry = rows.text(1);
    }
    // False when the rows ended with an error. The entries read until then stay in the map.
    return step == SQLITE_DONE;
}

int Store::getInt(std::string_view key, int otherwise) const {
    const auto found = _entries.find(key);
    // The type must match exactly: a key stored as the float 2 gives `otherwise` here, as it does
    // when absent.
    const int* value = found == _entries.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : otherwise;
}

float Store::getFloat(std::string_view key, float otherwise) const {
    const auto found = _entries.find(key);
    const float* value = found == _entries.end() ? nullptr : std::get_if<float>(&found->second);
    return value ? *value : otherwise;
}

std::string Store::getText(std::string_view key, std::string otherwise) const {
    const auto found = _entries.find(key);
    const std::string* value = found == _entries.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : otherwise;
}

bool Store::has(std::string_view key) const {
    return _entries.find(key) != _entries.end();
}

void Store::set(std::string_view key, Entry value) {
    const auto found = _entries.find(key);
    // An equal value costs no write. Values of different types are never equal, so the int 1
    // replaces the float 1.
    if (found != _entries.end() && found->second == value) return;
    if (found != _entries.end())
        found->second = std::move(value);
    else
        _entries.emplace(key, std::move(value));
    _changed.emplace(key);
}

void Store::remove(std::string_view key) {
    const auto found = _entries.find(key);
    if (found == _entries.end()) return;
    // The key stays in _changed though its entry is gone, which is how write knows that it has to
    // delete the row.
    _changed.emplace(key);
    _entries.erase(found);
}

void Store::removeAll() {
    for (const auto& [key, value] : _entries) _changed.insert(key);
    _entries.clear();
}

void Store::commit() {
    if (_changed.empty() || !_database) return;
    const bool written = run(_database, "BEGIN") && write() && run(_database, "COMMIT");
    if (written) {
        // Cleared only after COMMIT has succeeded. Until then the keys stay, and the next commit
        // tries them again with the values of that time.
        _changed.clear();
    } else {
        // Logged before ROLLBACK, which would replace the message, and only for the first of
        // several failures in a row.
        if (!_failed) logError(std::string("store: ") + sqlite3_errmsg(_database));
        run(_database, "ROLLBACK");
    }
    _failed = !written;
}

bool Store::write() {
    Statement put(_database, "INSERT OR REPLACE INTO entries VALUES (?, ?)");
    Statement drop(_database, "DELETE FROM entries WHERE key = ?");
    for (const std::string& key : _changed) {
        const auto found = _entries.find(key);
        // A changed key that is no longer in the map was removed. If it was added and removed
        // between two commits, the DELETE finds no row, which is no error.
        Statement& statement = found == _entries.end() ? drop : put;
        statement.bind(1, key);
        if (found != _entries.end()) std::visit([&](const auto& value) { put.bind(2, value); }, found->second);
        if (statement.step() != SQLITE_DONE) return false;
        // A statement that has been stepped takes new values only after a reset.
        statement.reset();
    }
    return true;
}

namespace {
std::unique_ptr<Store> process_store;
}

Store& store() {
    // The path is fixed at the first call, so setFolders has to come before it.
    if (!process_store) process_store = std::make_unique<Store>(folders().persistent + "/store.db");
    return *process_store;
}

void setStore(std::unique_ptr<Store> store) {
    // The previous store is destroyed here and commits its changes as it goes. References from
    // store() end with it.
    process_store = std::move(store);
}

void commitStore() {
    // Doesn't open a store just to commit it: if none was used, there is nothing to write.
    if (process_store) process_store->commit();
}

}  // namespace tarnhold::engine
