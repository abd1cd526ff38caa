#pragma once

#include <cstdint>

#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

// A switch that the server has on for a while. Its times are milliseconds from the login.
struct ClientEventTrigger : SharedDataBase {
    int id = 0;
    std::int64_t begin_time_tick = 0;
    std::int64_t end_time_tick = 0;
    FIELDS(ClientEventTrigger, id, begin_time_tick, end_time_tick)

    int getKey() const override { return id; }
};

}  // namespace tarnhold
