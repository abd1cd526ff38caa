#pragma once

#include <cstdint>
#include <string>

#include "core/base/Fields.h"

namespace tarnhold {

// A battle region, as the resource server names it.
struct CBattleServerInfo {
    std::string ServerURL;  // the host of its battle server
    std::int32_t Port = 0;
    std::string Region;
    FIELDS(CBattleServerInfo, ServerURL, Port, Region)
};

}  // namespace tarnhold
