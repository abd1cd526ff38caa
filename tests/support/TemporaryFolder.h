#pragma once

#include <string>

namespace tarnhold::support {

// An empty folder that is there as long as this object.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string path;
};

}  // namespace tarnhold::support
