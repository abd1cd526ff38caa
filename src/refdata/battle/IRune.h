#pragma once

#include <cstdint>
#include <string>

namespace tarnhold {

// A rune, owned by the player or carried in the records of a match.
struct IRune {
    virtual ~IRune() = default;
    virtual std::int32_t RuneId() const = 0;         // 0: no rune
    virtual std::int32_t MainOptId() const = 0;      // a RefRuneOption
    virtual std::string AddictiveOptId() const = 0;  // sub-option ids, separated by commas
    virtual std::int32_t SetOptId() const = 0;       // 0: no set
    virtual std::int32_t SlotId() const = 0;
    virtual std::int32_t EquipActor() const = 0;  // 0: not equipped
};

}  // namespace tarnhold
