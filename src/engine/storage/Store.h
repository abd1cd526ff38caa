#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "core/services/LocalPref.h"

struct sqlite3;

namespace tarnhold::engine {

// The device's key-value store: ints, floats and texts by text key. Reading another kind than the
// stored one gives the default. Changes reach the disk at the end of the frame.
class Store : public PrefStore {
public:
    // An empty path keeps everything in memory. A damaged file costs what can't be read; one that can't be opened is a
    // FileError.
    explicit Store(const std::string& path);
    ~Store() override;

    int getInt(std::string_view key, int otherwise = 0) const;
    float getFloat(std::string_view key, float otherwise = 0) const;
    std::string getText(std::string_view key, std::string otherwise) const;
    std::string getText(const std::string& key) override { return getText(key, {}); }
    void setInt(std::string_view key, int value) { set(key, value); }
    void setFloat(std::string_view key, float value) { set(key, value); }
    void setText(const std::string& key, const std::string& value) override { set(key, value); }
    bool has(std::string_view key) const;
    void remove(std::string_view key);
    void removeAll();

    // What can't be written now is written by a later commit.
    void commit();

private:
    using Entry = std::variant<int, float, std::string>;

    void set(std::string_view key, Entry value);
    void open(const std::string& path);
    bool load();
    bool write();

    std::map<std::string, Entry, std::less<>> _entries;
    std::set<std::string, std::less<>> _changed;
    sqlite3* _database = nullptr;
    bool _failed = false;
};

// The process's store, opened in the persistent folder at its first use.
Store& store();
// Another one in its place; none: opened anew at the next use.
void setStore(std::unique_ptr<Store> store);
// Writes what changed, if the store is in use.
void commitStore();

}  // namespace tarnhold::engine
