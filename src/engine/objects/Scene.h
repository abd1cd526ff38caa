#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/objects/Node.h"

namespace tarnhold::engine {

// The active components that answer one callback, oldest first. Those that become active during a
// walk join at the next one; those that don't stay active leave.
class CallbackList {
public:
    explicit CallbackList(Callbacks callback) : _callback(callback) {}

    static inline std::uint32_t walks = 0;  // begun so far, of all lists

    void join(Component& component);
    template <class F>
    void walk(F&& call) {
        const std::uint32_t walk = ++walks;  // a call may begin one of another list
        takeJoined();
        std::size_t kept = 0;
        for (std::size_t at = 0; at < _members.size(); ++at) {
            Component& component = *_members[at];
            if (!belongs(component)) {
                leave(component);
                continue;
            }
            _members[kept++] = &component;
            if (component._active_since < walk) call(component);
        }
        _members.resize(kept);
    }
    // Before the memory of destroyed components is freed.
    void forgetEnded();

private:
    bool belongs(const Component& component) const;
    void leave(Component& component);
    void takeJoined();

    Callbacks _callback;
    std::vector<Component*> _members;
    std::vector<Component*> _joined;
};

// The tree of nodes, the components that are called in each frame, and what was destroyed in this one.
class Scene {
public:
    Scene();
    ~Scene();

    // As large as the picture.
    Node& top() { return *_top; }
    float pixels_per_unit = 1;
    // Destroys all nodes.
    void end();

    void join(Component& component);
    void fixedStep();
    void frame();
    void lateFrame();
    // Runs what paints between onWillDraw and onDrawn. These may change anything, so it takes its draw list itself.
    // A picture that is taken meanwhile tells nobody again.
    void draw(const std::function<void()>& paint);
    void pause(bool paused);

    // The memory lives until the frame ends, so that code of destroyed objects may finish.
    void bury(std::unique_ptr<Node> node) { _dead_nodes.push_back(std::move(node)); }
    void bury(std::unique_ptr<Component> component) { _dead_components.push_back(std::move(component)); }
    void freeDead();

private:
    std::unique_ptr<Node> _top;
    CallbackList _fixed_steps{on_fixed_step}, _frames{on_frame}, _late_frames{on_late_frame}, _draws{on_draw};
    bool _drawing = false;
    std::vector<std::unique_ptr<Node>> _dead_nodes;
    std::vector<std::unique_ptr<Component>> _dead_components;
};

// The scene of the running loop.
Scene& scene();

}  // namespace tarnhold::engine
