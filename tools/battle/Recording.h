#pragma once

#include <cstdint>
#include <string>

#include "core/base/Error.h"
#include "core/base/Ptr.h"

namespace tarnhold {
class MatchLog;
}

namespace tarnhold::battle {

// A file that isn't a whole recording of this game and its present tables.
struct RecordingError : Error {
    using Error::Error;
};

// A kept battle: its log, and the state to which it came.
struct Recording {
    Shared<MatchLog> log;
    int stage = 0;  // of a practice chapter
    std::uint64_t state_hash = 0;
};

void save(const Recording& recording, const std::string& file);
Recording load(const std::string& file);

}  // namespace tarnhold::battle
