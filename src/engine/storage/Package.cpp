#include "engine/storage/Package.h"

#include "engine/storage/Files.h"

namespace tarnhold::engine {
namespace {

bool startsWith(std::string_view text, std::string_view start) {
    return text.substr(0, start.size()) == start;
}

bool hasStepUp(std::string_view path) {
    while (!path.empty()) {
        const std::size_t end = std::min(path.find('/'), path.size());
        if (path.substr(0, end) == "..") return true;
        path.remove_prefix(std::min(end + 1, path.size()));
    }
    return false;
}

std::string insidePackage(std::string_view path) {
    return hasStepUp(path) ? std::string() : folders().package + "/" + std::string(path);
}

}  // namespace

std::string localPath(std::string_view address) {
    static constexpr std::string_view jar = "jar:file://", inside = "!/assets/", file = "file://";
    if (startsWith(address, jar)) {
        const std::size_t at = address.find(inside);
        return at == address.npos ? std::string() : insidePackage(address.substr(at + inside.size()));
    }
    if (startsWith(address, file)) return std::string(address.substr(file.size()));
    if (address.find("://") != address.npos || address.empty()) return {};
    return address.front() == '/' ? std::string(address) : insidePackage(address);
}

std::optional<std::string> readPackageFile(std::string_view address) {
    const std::string path = localPath(address);
    return path.empty() ? std::nullopt : files::read(path);
}

}  // namespace tarnhold::engine
