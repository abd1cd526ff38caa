#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tarnhold::server {

// The design tables that the server pushes while the game runs: offers, events and their banners. Each is a file
// <RowClass>.json with its "content_type" and its "rows", which are objects.
class PushedTables {
public:
    explicit PushedTables(const std::string& folder);

    // Those of the content types in the mask, as answers carry them.
    std::string snapshots(int type_mask = -1) const;
    // Those of one table, each a JSON object; none without the table.
    std::vector<std::string> rows(std::string_view row_class) const;

private:
    struct Snapshot {
        int content_type;
        std::string clazz_name;
        std::string rows;
    };
    std::vector<Snapshot> _snapshots;
    int _version;  // follows from the content
};

}  // namespace tarnhold::server
