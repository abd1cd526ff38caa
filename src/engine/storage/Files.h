#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Error.h"

namespace tarnhold::engine {

// A file or folder that couldn't be written.
struct FileError : Error {
    using Error::Error;
};

struct Folders {
    std::string persistent;  // what is kept
    std::string cache;       // what can be fetched again
    std::string package;     // what ships with the app, read only
};

// Set before the first use, then read from any thread.
const Folders& folders();
void setFolders(Folders folders);

// Files by path, any thread.
namespace files {

bool exists(const std::string& path);
// -1 when it can't be read
std::int64_t length(const std::string& path);
// Names of the folder's files that match ("*.log"), sorted; none when there is no such folder.
std::vector<std::string> list(const std::string& folder, const std::string& pattern = "*");

// none when it can't be read, which an empty file can
std::optional<std::string> read(const std::string& path);
// Hands over the file in blocks until take answers false. False when it can't be read.
bool readBlocks(const std::string& path, std::size_t block_size, const std::function<bool(std::string_view)>& take);

enum class Readers { all, own_user };

// These create the folders that lead to the file and throw FileError.
void write(const std::string& path, std::string_view bytes);
void append(const std::string& path, std::string_view bytes);
// Readers of the path see the old content or the new one, also after a crash.
void replace(const std::string& path, std::string_view bytes, Readers readers = Readers::all);
void createFolder(const std::string& path);
// A missing file is no error.
void remove(const std::string& path);

// A name from outside that becomes part of a path: the name itself, or an ArgumentError when it could
// lead anywhere else.
std::string plainName(std::string_view name);
bool isPlainName(std::string_view name);

}  // namespace files
}  // namespace tarnhold::engine
