#include "refdata/loader/RefDataCache.h"

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "core/util/Util.h"
#include "engine/device/Device.h"
#include "engine/storage/Files.h"

namespace tarnhold {

namespace files = engine::files;

int readRevision(std::string_view bytes) {
    MsgPackReader reader(bytes);
    std::int32_t revision = 0;
    if (!reader.ReadInt32(revision) || reader.Type() == TypePrefixes::Nil || reader.left() > 0)
        throw FormatError("no revision");
    return revision;
}

RefDataCache::RefDataCache(std::string folder, std::string server_url)
    : _folder(std::move(folder)), _server_url(std::move(server_url)) {}

std::string RefDataCache::makeLocalPath(std::string_view file_name) const {
    return _folder + "/" + Util::ComputeHash(_server_url + std::string(file_name));
}

std::optional<int> RefDataCache::revision() const {
    const auto bytes = files::read(makeLocalPath("_revision"));
    if (!bytes || !files::exists(makeLocalPath("_all_in_one"))) return std::nullopt;
    std::int32_t revision = 0;
    std::string app_version;
    const bool is_whole = guarded("revision of the kept design tables", [&] {
        MsgPackReader reader(*bytes);
        reader.ReadInt32(revision);
        reader.ReadString(app_version);
    });
    return is_whole && app_version == engine::device().app_version ? std::optional(revision) : std::nullopt;
}

std::optional<std::string> RefDataCache::tables() const {
    return files::read(makeLocalPath("_all_in_one"));
}

JsonObject RefDataCache::tableRevisions() const {
    JsonObject revisions = nullptr;
    if (const auto json = files::read(makeLocalPath("_table_revision")))
        guarded("revisions of the kept design tables", [&] { revisions = JsonObject(*json); });
    return revisions;
}

void RefDataCache::saveTables(std::string_view all_in_one) const {
    forgetRevision();
    files::replace(makeLocalPath("_all_in_one"), all_in_one);
}

void RefDataCache::saveTableRevisions(std::string_view json) const {
    forgetRevision();
    files::replace(makeLocalPath("_table_revision"), json);
}

void RefDataCache::saveRevision(int revision) const {
    std::string bytes;
    MsgPackWriter writer(bytes);
    writer.Write(revision);
    writer.Write(engine::device().app_version);
    files::replace(makeLocalPath("_revision"), bytes);
}

void RefDataCache::clear() const {
    forgetRevision();
    files::remove(makeLocalPath("_all_in_one"));
    files::remove(makeLocalPath("_table_revision"));
}

void RefDataCache::forgetRevision() const {
    files::remove(makeLocalPath("_revision"));
}

}  // namespace tarnhold
