#pragma once

#include <sys/resource.h>

#include <csignal>

namespace tarnhold::support {

// While it lives, nothing more can be written into files. They can be read and removed.
class FullDisk {
public:
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &_usual);
        const rlimit full{0, _usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_usual); }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit _usual{};
};

}  // namespace tarnhold::support
