#pragma once

namespace tarnhold {

// A room that tells its plagues when they break out.
struct IChallengePlagueRoom {
    virtual ~IChallengePlagueRoom() = default;
    virtual int getChallengePlagueDelayedFrame() const = 0;
};

}  // namespace tarnhold
