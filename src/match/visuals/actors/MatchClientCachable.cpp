/*
 * Wraps a handler so that it runs only while its visual exists and is still in the same binding.
 */
#include "match/visuals/actors/MatchClientCachable.h"

namespace tarnhold {

void MatchClientCachable::listen(LogicEventBridge& bridge, int type, LogicEventHandler handler) {
    bridge.register_(type, [self = Ref(this), binding = _binding, handler = std::move(handler)](Event event) {
        if (self && self->_binding == binding) handler(event);
    });
}

}  // namespace tarnhold
