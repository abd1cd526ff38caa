#pragma once

namespace tarnhold {

// A room in which the player's income ends before the match does.
struct IManaSupportLimitedRoom {
    virtual ~IManaSupportLimitedRoom() = default;
    virtual float remain_support_time() const = 0;  // seconds; negative once it has ended
};

}  // namespace tarnhold
