/*
 * Answers questions about the system language and package files by passing them to the engine,
 * through one static object built at first use.
 */
#include "refdata/loader/DeviceTextHost.h"

#include "engine/device/Device.h"
#include "engine/storage/Package.h"

namespace tarnhold {

namespace {
class DeviceTextHost : public TextHost {
    std::string systemLanguage() override { return engine::device().language; }
    std::optional<std::string> readPackageFile(std::string_view name) override { return engine::readPackageFile(name); }
};
}  // namespace

TextHost& deviceTextHost() {
    static DeviceTextHost host;
    return host;
}

}  // namespace tarnhold
