/*
 * Moves a component through its life by flags, each set before the callback that belongs to it, so
 * that a callback which calls back in finds the new state and isn't told twice. refresh() can make
 * it active only after create(), and end() rules out both for good. The callbacks run through
 * guard().
 */
#include "engine/objects/Component.h"

#include "engine/loop/Guard.h"
#include "engine/objects/ComponentWork.h"
#include "engine/objects/Node.h"
#include "engine/objects/Scene.h"

namespace tarnhold::engine {

Component::Component() = default;
Component::~Component() = default;

Ref<Node> Component::node() const {
    return _node;
}

void Component::setEnabled(bool enabled) {
    _enabled = enabled;
    refresh();
}

void Component::create() {
    if (_created || _ended || !_node->activeInScene()) return;
    _created = true;
    guard(*this, "onCreated", [this] { onCreated(); });
}

// Tells the component when active() changes.
void Component::refresh() {
    const bool active = _enabled && _created && !_ended && _node->activeInScene();
    if (active == _active) return;
    _active = active;
    if (active) {
        _active_since = CallbackList::walks;
        scene().join(*this);
        guard(*this, "onEnabled", [this] { onEnabled(); });
    } else {
        guard(*this, "onDisabled", [this] { onDisabled(); });
    }
}

void Component::tellHidden() {
    if (_created && !_ended && !_node->activeInScene()) guard(*this, "onHidden", [this] { onHidden(); });
}

void Component::startOnce() {
    if (_started) return;
    _started = true;
    guard(*this, "onStart", [this] { onStart(); });
}

// Its last callbacks. Afterwards nothing of it runs any more.
void Component::end() {
    if (_ended) return;
    // With _ended set, refresh() below works out active as false, so a component that was active
    // gets onDisabled before onDestroyed, and setEnabled(true) from either can't revive it.
    _ended = true;
    endRoutines(*this);
    cancelCalls(*this);
    refresh();
    if (_created) guard(*this, "onDestroyed", [this] { onDestroyed(); });
    endRoutines(*this);  // what these callbacks have started
}

}  // namespace tarnhold::engine
