#pragma once

#include "match/sim/LogicEventBridge.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// A visual that goes back to its pool: created once, then bound and freed many times.
class MatchClientCachable : public Component {
public:
    using Event = const Shared<LogicEvent>&;

    virtual void create(Ref<ActorData> actor_data) = 0;
    virtual void onFreeToCache() = 0;

protected:
    // A bridge never forgets a handler: this one hears nothing once stopListening() was called.
    void listen(LogicEventBridge& bridge, int type, LogicEventHandler handler);
    template <class T>
    void listen(LogicEventBridge& bridge, int type, void (T::*handler)(Event)) {
        listen(bridge, type, [this, handler](Event event) { (static_cast<T*>(this)->*handler)(event); });
    }
    void stopListening() { ++_binding; }

private:
    int _binding = 0;
};

}  // namespace tarnhold
