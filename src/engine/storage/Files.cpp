/*
 * Wraps POSIX and std::filesystem calls for reading, writing, listing and replacing files, and
 * holds the app's three base folders. Reading reports failure through its result, while writing
 * throws FileError with the path and the system's reason. Whatever writes goes through create,
 * which makes the missing folders first, and through File, which closes its handle on every way
 * out. Whole-file reading is built on readBlocks, and replace writes a neighbour file that it then
 * renames.
 */
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace tarnhold::engine {
namespace fs = std::filesystem;

namespace {

// The variable counts only when it holds an absolute path: "/x" gives "/x/tarnhold". Otherwise it
// is the folder below HOME, or below /tmp when HOME is unset or empty.
std::string userFolder(const char* variable, const char* below_home) {
    if (const char* set = std::getenv(variable); set && *set == '/') return std::string(set) + "/tarnhold";
    const char* home = std::getenv("HOME");
    return std::string(home && *home ? home : "/tmp") + "/" + below_home + "/tarnhold";
}

Folders& current() {
    static Folders folders{userFolder("XDG_DATA_HOME", ".local/share"), userFolder("XDG_CACHE_HOME", ".cache"), "data"};
    return folders;
}

// An open file that closes itself and tells its errors with its path.
class File {
public:
    // The mode matters only when the call creates the file. A failed open doesn't throw here:
    // readers ask isOpen, and write throws.
    File(std::string path, int flags, mode_t mode = 0644)
        : _path(std::move(path)), _handle(::open(_path.c_str(), flags | O_CLOEXEC, mode)) {}
    ~File() {
        if (_handle >= 0) ::close(_handle);
    }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    bool isOpen() const { return _handle >= 0; }

    // -1 on an error, 0 at the end
    ssize_t read(char* into, std::size_t size) {
        ssize_t n;
        do n = ::read(_handle, into, size);
        while (n < 0 && errno == EINTR);
        return n;
    }
    void write(std::string_view bytes) {
        // Tested before the loop, so that writing no bytes at all still reports a file that
        // couldn't be opened.
        if (!isOpen()) fail();
        while (!bytes.empty()) {
            const ssize_t n = ::write(_handle, bytes.data(), bytes.size());
            if (n < 0 && errno == EINTR) continue;
            if (n < 0) fail();
            // The system may take less than it was offered: of 10 bytes it writes 4, and the next
            // round offers the other 6.
            bytes.remove_prefix(static_cast<std::size_t>(n));
        }
    }
    void flush() {
        if (::fsync(_handle) != 0) fail();
    }
    // Reads errno, so it has to follow the failed call with nothing in between that could change
    // it.
    [[noreturn]] void fail() const { throw FileError(_path + ": " + std::strerror(errno)); }

private:
    std::string _path;
    int _handle;
};

// File can be neither copied nor moved, so it must be returned as a temporary, built directly in
// the caller's place.
File create(const std::string& path, int flags, mode_t mode = 0644) {
    if (const fs::path folder = fs::path(path).parent_path(); !folder.empty()) files::createFolder(folder.string());
    return File(path, O_WRONLY | O_CREAT | flags, mode);
}

}  // namespace

const Folders& folders() {
    return current();
}
void setFolders(Folders folders) {
    current() = std::move(folders);
}

namespace files {

bool exists(const std::string& path) {
    std::error_code none;
    return fs::exists(path, none);
}

std::int64_t length(const std::string& path) {
    std::error_code error;
    const auto size = fs::file_size(path, error);
    return error ? -1 : static_cast<std::int64_t>(size);
}

std::vector<std::string> list(const std::string& folder, const std::string& pattern) {
    std::vector<std::string> names;
    std::error_code error;
    // A missing folder sets the error at once and the list stays empty. The checks of single
    // entries use an error of their own, so that one odd entry doesn't end the loop.
    for (fs::directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) {
        std::error_code none;
        std::string name = at->path().filename().string();
        if (at->is_regular_file(none) && ::fnmatch(pattern.c_str(), name.c_str(), 0) == 0)
            names.push_back(std::move(name));
    }
    std::sort(names.begin(), names.end());
    return names;
}

std::optional<std::string> read(const std::string& path) {
    std::string bytes;
    // The size only saves reallocations. The content is whatever the blocks bring, even if the
    // file grows or shrinks meanwhile.
    if (const std::int64_t size = length(path); size > 0) bytes.reserve(static_cast<std::size_t>(size));
    const bool whole = readBlocks(path, 1 << 16, [&](std::string_view block) {
        bytes += block;
        return true;
    });
    return whole ? std::optional(std::move(bytes)) : std::nullopt;
}

bool readBlocks(const std::string& path, std::size_t block_size, const std::function<bool(std::string_view)>& take) {
    File file(path, O_RDONLY);
    if (!file.isOpen()) return false;
    std::string block(block_size, '\0');
    for (;;) {
        const ssize_t n = file.read(block.data(), block.size());
        if (n <= 0) return n == 0;
        // The view points into a buffer that the next round overwrites, so take must copy what it
        // wants to keep. Blocks may be shorter than block_size, and stopping early still counts as
        // success.
        if (!take(std::string_view(block).substr(0, static_cast<std::size_t>(n)))) return true;
    }
}

void write(const std::string& path, std::string_view bytes) {
    create(path, O_TRUNC).write(bytes);
}
void append(const std::string& path, std::string_view bytes) {
    create(path, O_APPEND).write(bytes);
}

void replace(const std::string& path, std::string_view bytes, Readers readers) {
    static std::atomic<unsigned> count{0};
    // The neighbour lies in the same folder because a rename is atomic only within one file
    // system. Process id and counter keep simultaneous calls apart: "/d/a" may become
    // "/d/a.41.1.new".
    const std::string beside = path + "." + std::to_string(::getpid()) + "." + std::to_string(++count) + ".new";
    try {
        {
            // The mode is set at creation, so a private file is at no moment open to others. The
            // target takes over this mode with the rename.
            File file = create(beside, O_EXCL, readers == Readers::all ? 0644 : 0600);
            file.write(bytes);
            // Without this the rename could reach the disk before the content, and a crash would
            // leave the path with a partial file.
            file.flush();
        }
        fs::rename(beside, path);
    } catch (const fs::filesystem_error& error) {
        remove(beside);
        throw FileError(path + ": " + error.code().message());
    } catch (...) {
        remove(beside);
        throw;
    }
}

void createFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    if (error) throw FileError(path + ": " + error.message());
}

void remove(const std::string& path) {
    std::error_code error;
    fs::remove(path, error);
    if (error) throw FileError(path + ": " + error.message());
}

bool isPlainName(std::string_view name) {
    // Two dots are refused anywhere, so "a..b" fails as well as "../a", while ".hidden" passes.
    const bool leads_away = name.empty() || name == "." || name.find("..") != name.npos ||
                            name.find_first_of("/\\?") != name.npos || name.find('\0') != name.npos;
    return !leads_away;
}

std::string plainName(std::string_view name) {
    if (!isPlainName(name)) throw ArgumentError("not a plain file name: " + std::string(name));
    return std::string(name);
}

}  // namespace files
}  // namespace tarnhold::engine
