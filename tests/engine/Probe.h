#pragma once

#include <functional>
#include <string>

#include "engine/loop/Routine.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

// Writes each of its callbacks into the trace as "node.callback" and runs what a test hangs onto one.
struct Probe : Component {
    static inline std::string trace;
    static inline std::function<void(const std::string& callback, Probe& probe)> also;

    static std::string take() {
        std::string taken = std::exchange(trace, {});
        if (!taken.empty()) taken.pop_back();
        return taken;
    }

    void onCreated() override { say("created"); }
    void onEnabled() override { say("enabled"); }
    void onStart() override { say("start"); }
    void onFixedStep() override { say("fixed"); }
    void onFrame() override { say("frame"); }
    void onLateFrame() override { say("late"); }
    void onPause(bool paused) override { say(paused ? "paused" : "resumed"); }
    void onDisabled() override { say("disabled"); }
    void onDestroyed() override { say("destroyed"); }
    void OnDeleteBySceneObjectCache() { say("returned"); }
    void ring() { say("ring"); }
    CALLS(Probe, ring, OnDeleteBySceneObjectCache)

    void say(const std::string& what) {
        trace += node()->name() + "." + what + " ";
        if (also) also(node()->name() + "." + what, *this);
    }
};

// A probe on a node of its own.
inline Ref<Probe> probe(std::string name, Ref<Node> parent = {}) {
    return Node::make(std::move(name), parent)->add<Probe>();
}

}  // namespace tarnhold::engine
