/*
 * Makes a uniquely named folder for each object and removes it with the object. The name carries
 * the process number, by which a later run finds folders whose process has ended.
 */
#include "support/TemporaryFolder.h"

#include <signal.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

namespace tarnhold::support {
namespace {

namespace fs = std::filesystem;

const std::string prefix = "tarnhold-test-";  // the process's number follows

// Those of processes that crashed or were killed.
void removeLeftFolders() {
    std::error_code none;
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::temp_directory_path(), none)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with(prefix)) continue;
        // Reading stops at the dash after the digits: "4711-ab12cd" gives 4711.
        const int process = std::atoi(name.c_str() + prefix.size());
        // Signal 0 only asks whether the process exists. ESRCH alone means it doesn't; a lack of
        // permission means it does.
        if (process > 0 && kill(process, 0) != 0 && errno == ESRCH) fs::remove_all(entry.path(), none);
    }
}

std::string newFolder() {
    // A static, so the search runs once, before the process makes its first folder.
    static const bool is_clean = (removeLeftFolders(), true);
    static_cast<void>(is_clean);
    std::string path = fs::temp_directory_path() / (prefix + std::to_string(getpid()) + "-XXXXXX");
    if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    return path;
}

}  // namespace

TemporaryFolder::TemporaryFolder() : path(newFolder()) {}

TemporaryFolder::~TemporaryFolder() {
    // Takes the error in place of an exception, which must not leave a destructor.
    std::error_code none;
    fs::remove_all(path, none);
}

}  // namespace tarnhold::support
