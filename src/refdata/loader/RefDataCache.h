#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/codec/JsonObject.h"

namespace tarnhold {

// One MessagePack integer and nothing else, as servers and the package tell a revision; else a FormatError.
int readRevision(std::string_view bytes);

// The tables of one endpoint as the device keeps them between two runs. Their revision is removed before the
// tables change and written last of all: tables without it are of unknown age and don't count. Neither do those of
// another version of the app, since only tables that the app knows are kept up to date.
class RefDataCache {
public:
    RefDataCache(std::string folder, std::string server_url);

    std::string makeLocalPath(std::string_view file_name) const;

    // Returns none when the tables don't count.
    std::optional<int> revision() const;
    // The file of all tables; none when it can't be read.
    std::optional<std::string> tables() const;
    // The revision of each table; none when it isn't known.
    JsonObject tableRevisions() const;

    // These throw a FileError when the device can't keep it.
    void saveTables(std::string_view all_in_one) const;
    void saveTableRevisions(std::string_view json) const;
    void saveRevision(int revision) const;
    void clear() const;

private:
    void forgetRevision() const;

    std::string _folder;
    std::string _server_url;
};

}  // namespace tarnhold
