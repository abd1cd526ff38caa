/*
 * Turns package addresses into paths on disk and reads the files behind them; an empty path stands
 * for an address that can't be served.
 */
#include "engine/storage/Package.h"

#include <algorithm>

#include "core/text/Pieces.h"
#include "engine/storage/Files.h"

namespace tarnhold::engine {
namespace {

std::string insidePackage(std::string_view path) {
    // Compares whole pieces: "ui/../a" is refused, "ui/a..b" is not.
    const bool leaves = std::ranges::count(piecesOf(path, '/'), "..") > 0;
    return leaves ? std::string() : folders().package + "/" + std::string(path);
}

}  // namespace

std::string localPath(std::string_view address) {
    static constexpr std::string_view jar = "jar:file://", inside = "!/assets/", file = "file://";
    if (address.starts_with(jar)) {
        const std::size_t at = address.find(inside);
        return at == address.npos ? std::string() : insidePackage(address.substr(at + inside.size()));
    }
    if (address.starts_with(file)) return std::string(address.substr(file.size()));
    // Comes after the two known schemes, which contain "://" themselves, and keeps front() below
    // from an empty address.
    if (address.find("://") != address.npos || address.empty()) return {};
    return address.front() == '/' ? std::string(address) : insidePackage(address);
}

std::optional<std::string> readPackageFile(std::string_view address) {
    const std::string path = localPath(address);
    return path.empty() ? std::nullopt : files::read(path);
}

}  // namespace tarnhold::engine
