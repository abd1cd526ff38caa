#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "refdata/loader/RuntimeDataMonitor.h"
#include "server/game/Clock.h"

namespace tarnhold::server {

// The design tables that the server pushes while the game runs: offers, events and their banners. Each is a file
// <RowClass>.json with its "content_type" and its "rows", which are objects. They may change while the server runs.
//
// Events come round. In a file that gives the days of its "round", a date may be a day of the present one: "day 3".
class PushedTables {
public:
    explicit PushedTables(const std::string& folder) { readFrom(folder); }

    // Goes on with the tables of that folder.
    void readFrom(const std::string& folder);
    // The classes whose rows have changed since the last call, on disk or with the day. A folder with a damaged file changes nothing.
    std::vector<std::string> refresh(const Clock& clock);

    // Those of the content types in the mask, as answers carry them.
    std::string snapshots(int type_mask = -1) const;
    // Of each content type; a change brings the next one.
    std::vector<RuntimeDataVersionCheckResult> versions() const;
    // Those of one table, each a JSON object; none without the table.
    std::vector<std::string> rows(std::string_view row_class) const;

private:
    struct Table {
        int content_type = 0;
        std::string rows;
        bool operator==(const Table&) const = default;
    };
    using Tables = std::map<std::string, Table>;  // by the names of their classes
    Tables read(const std::string& folder) const;
    std::vector<std::string> take(Tables tables);
    std::string stampOfFiles() const;
    // Of a table's present round, in milliseconds since 1970.
    std::int64_t beginOf(int round) const;

    Clock _clock;
    std::string _folder;
    std::string _stamp;
    Tables _tables;
    std::map<int, int> _versions;
};

}  // namespace tarnhold::server
