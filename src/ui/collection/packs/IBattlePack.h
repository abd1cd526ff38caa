#pragma once

#include "ui/framework/base/UIBase.h"

namespace tarnhold {

struct UserCardPackSlot;

// The terms on which a won chest unlocks, from the row of a card pack or of a rune box.
struct IBattlePack {
    int payment_type = 0, payment_ref_id = 0;
    int payment_cost = 0;  // of one interval
    int full_wait_time_sec = 0;
    int cost_interval = 0;  // in minutes

    // Returns none without a row.
    static std::optional<IBattlePack> of(const UserCardPackSlot& slot);
    static std::string iconOf(const UserCardPackSlot& slot);
};

}  // namespace tarnhold
