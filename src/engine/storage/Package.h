#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace tarnhold::engine {

// A file of the package: by its path below the package folder, by file:// or by
// jar:file://<package>!/assets/<path>. Returns none when it can't be read. Any thread.
std::optional<std::string> readPackageFile(std::string_view address);

// The path behind such an address, or behind a plain absolute path; empty for other schemes and for
// paths that leave the package.
std::string localPath(std::string_view address);

}  // namespace tarnhold::engine
