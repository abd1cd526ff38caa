/*
 * Holds the one NetSettings of the process, read from the package at first use or put in by
 * setNetSettings.
 */
#include "net/config/NetSettings.h"

#include <optional>

#include "core/base/Log.h"
#include "core/codec/JsonRecord.h"
#include "engine/storage/Package.h"

namespace tarnhold {
namespace {

std::optional<NetSettings> current;

NetSettings load() {
    NetSettings settings;
    // An unreadable file must not stop the start, so errors end here and the settings are returned
    // anyway.
    guarded("servers.json", [&] {
        if (const auto text = engine::readPackageFile("servers.json")) readRecord(JsonObject(*text), settings);
    });
    return settings;
}

}  // namespace

const NetSettings& netSettings() {
    if (!current) current = load();
    return *current;
}
void setNetSettings(NetSettings settings) {
    // When set before the first use, the file is never read. References handed out earlier see the
    // new values.
    current = std::move(settings);
}

}  // namespace tarnhold
