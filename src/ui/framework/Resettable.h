#pragma once

namespace tarnhold {

// A component with something under way that must not outlast a return to start-up.
class Resettable {
public:
    virtual ~Resettable() = default;
    // Ends it at once, without running the actions that wait for it.
    virtual void reset() = 0;
};

}  // namespace tarnhold
