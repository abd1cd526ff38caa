/*
 * Calls the components of a scene in each frame and frees what was destroyed. There is one list
 * for each callback: a component that joins is only queued, and the next walk merges the queue in
 * by age and drops those that no longer belong. Destroyed objects stay in memory until freeDead,
 * which takes them out of the lists before their memory goes.
 */
#include "engine/objects/Scene.h"

#include <algorithm>

#include "engine/loop/Guard.h"
#include "engine/picture/Screen.h"

namespace tarnhold::engine {
namespace {
bool isOlder(const Component* a, const Component* b) {
    return a->id() < b->id();
}

bool showsSomething(const Node& node) {
    return std::ranges::any_of(node.ownComponents(), [](const auto& component) {
        const Role role = component->type().role;
        return component->active() && (role == Role::renderer || role == Role::graphic);
    });
}
}  // namespace

void CallbackList::join(Component& component) {
    // The bit in _listed tells that this list already holds the component, so joining twice adds
    // nothing.
    if (component._listed & _callback || !belongs(component)) return;
    component._listed |= _callback;
    _joined.push_back(&component);
}

bool CallbackList::belongs(const Component& component) const {
    const std::uint8_t answers = component._type->callbacks;
    // The start comes with the first frame, also for classes that do nothing in it.
    const bool waits_for_start = _callback == on_frame && !component._started && answers & on_start;
    return component._active && (answers & _callback || waits_for_start);
}

void CallbackList::takeJoined() {
    if (_joined.empty()) return;
    // Both inputs of the merge must be sorted by id: members 2, 7 and joined 9, 4 become 2, 4, 7,
    // 9.
    std::sort(_joined.begin(), _joined.end(), isOlder);
    std::vector<Component*> all;
    all.reserve(_members.size() + _joined.size());
    std::merge(_members.begin(), _members.end(), _joined.begin(), _joined.end(), std::back_inserter(all), isOlder);
    _members.swap(all);
    _joined.clear();
}

void CallbackList::leave(Component& component) {
    // Only the mark goes here, which lets the component join again; the walk drops the pointer by
    // not keeping it.
    component._listed &= static_cast<std::uint8_t>(~_callback);
}

void CallbackList::forgetEnded() {
    const auto ended = [](const Component* component) { return component->_ended; };
    std::erase_if(_members, ended);
    std::erase_if(_joined, ended);
}

Scene::Scene() : _top(new Node({})) {
    _top->setSize(least_canvas);
}

Scene::~Scene() = default;

void Scene::end() {
    _top->destroyChildren();
    freeDead();
}

void Scene::join(Component& component) {
    for (CallbackList* list : {&_fixed_steps, &_frames, &_late_frames, &_draws}) list->join(component);
}

void Scene::fixedStep() {
    _fixed_steps.walk([](Component& component) {
        component.startOnce();
        // Asked again, since the start may have switched it off.
        if (component.active()) guard(component, "onFixedStep", [&] { component.onFixedStep(); });
    });
}

void Scene::frame() {
    _frames.walk([](Component& component) {
        component.startOnce();
        if (component.active()) guard(component, "onFrame", [&] { component.onFrame(); });
    });
}

void Scene::lateFrame() {
    _late_frames.walk([](Component& component) {
        // One that became active after the frame's walk hasn't started yet, so its first late
        // frame waits for that.
        if (!component._started && component._type->callbacks & on_start) return;
        guard(component, "onLateFrame", [&] { component.onLateFrame(); });
    });
}

void Scene::draw(const std::function<void()>& paint) {
    if (_drawing) return paint();
    _drawing = true;
    struct Drawing {
        ~Drawing() { flag = false; }
        // Cleared by a destructor, so that a paint that throws doesn't leave the flag set and
        // silence all later draws.
        bool& flag;
    } const drawing{_drawing};

    // Handles instead of pointers, as these calls and the painting may destroy a component; its
    // handle then reads as none.
    std::vector<Ref<Component>> told;
    _draws.walk([&](Component& component) {
        if (!showsSomething(*component._node)) return;
        told.push_back(&component);
        guard(component, "onWillDraw", [&] { component.onWillDraw(); });
    });
    paint();
    for (const Ref<Component>& component : told)
        if (component && component->active()) guard(*component, "onDrawn", [&] { component->onDrawn(); });
}

void Scene::pause(bool paused) {
    for (const auto& component : _top->below<Component>(Inactive::skip))
        if (component && component->active()) guard(*component, "onPause", [&] { component->onPause(paused); });
}

void Scene::freeDead() {
    if (_dead_nodes.empty() && _dead_components.empty()) return;
    for (CallbackList* list : {&_fixed_steps, &_frames, &_late_frames, &_draws}) list->forgetEnded();
    // What a destructor destroys waits for the next frame.
    const auto nodes = std::move(_dead_nodes);
    const auto components = std::move(_dead_components);
    _dead_nodes.clear();
    _dead_components.clear();
}

Node& sceneTop() {
    return scene().top();
}

namespace {
struct Root : Component {};
}  // namespace

Ref<Component> root() {
    static Ref<Component> instance;
    // Also true after the root was destroyed, so the next call makes a new one.
    if (!instance) {
        instance = Node::make("Root")->add<Root>();
        instance->node()->survives_scenes = true;
    }
    return instance;
}

}  // namespace tarnhold::engine
