#pragma once

#include <functional>
#include <string>

#include "engine/loop/Routine.h"

namespace tarnhold {

// Fetches a file of the content delivery into a local one: from the primary base and, when that fails or its answer
// isn't accepted, from the other. The callback hears whether the file is there.
engine::Routine downloadContent(std::string remote_path, std::string local_path,
                                std::function<bool(std::string_view bytes)> accepts,
                                std::function<void(bool)> callback);

}  // namespace tarnhold
