#include "server/game/PushedTables.h"

#include "core/base/Hash.h"
#include "engine/storage/Files.h"
#include "server/game/SyncRows.h"

namespace tarnhold::server {

namespace files = engine::files;

PushedTables::PushedTables(const std::string& folder) {
    std::string all;
    for (const std::string& file : files::list(folder, "*.json")) {
        const auto text = files::read(folder + "/" + file).value_or("");
        const JsonObject table(std::get<Shared<JsonValue::Map>>(readCommentedJson(text).content));
        const std::string rows = table.getJsonArray("rows").encode();
        _snapshots.push_back({table.getInteger("content_type"), file.substr(0, file.size() - 5), rows});
        all += rows;
    }
    _version = (hash31(all) & 0x7fffffff) | 1;
}

std::string PushedTables::snapshots(int type_mask) const {
    std::vector<JsonObject> rows;
    for (const Snapshot& table : _snapshots)
        if (table.content_type & type_mask)
            rows.push_back(rowOf({{"content_type", table.content_type},
                                  {"content_version", _version},
                                  {"clazz_name", table.clazz_name},
                                  {"rows", table.rows}}));
    return tableText(rows);
}

std::vector<std::string> PushedTables::rows(std::string_view row_class) const {
    std::vector<std::string> texts;
    for (const Snapshot& table : _snapshots) {
        if (table.clazz_name != row_class) continue;
        const JsonArray rows(table.rows);
        for (int i = 0; i < rows.size(); ++i) texts.push_back(rows.getJsonObject(i).encode());
    }
    return texts;
}

}  // namespace tarnhold::server
