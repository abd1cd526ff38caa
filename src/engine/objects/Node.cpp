/*
 * Keeps the tree of nodes under sceneTop(): a node owns its children and components and points
 * back at its parent without owning it. Placement is stored relative to the parent, and world
 * values are worked out up the parent chain on reading. Showing, hiding and moving meet in
 * activeInSceneChanged(), which runs only when visibility in the scene really changes. Destroying
 * runs the last callbacks, then expires the handles, then gives ownership to scene().bury().
 * Callbacks may change the tree, so the code around them holds Refs and tests them again.
 */
#include "engine/objects/Node.h"

#include <algorithm>

#include "engine/loop/Guard.h"
#include "engine/objects/ComponentWork.h"
#include "engine/objects/Scene.h"

namespace tarnhold::engine {
namespace {

// A handle that was set but reads as none is a mistake; none itself means the top of the scene.
Node& parentOrTop(Ref<Node> parent) {
    return parent.id() == 0 ? sceneTop() : *parent;
}

template <class List, class T>
auto placeOf(List& list, const T& object) {
    return std::find_if(list.begin(), list.end(), [&](const auto& entry) { return entry.get() == &object; });
}

}  // namespace

Ref<Node> Node::make(std::string name, Ref<Node> parent) {
    Node& at = parentOrTop(parent);
    std::unique_ptr<Node> node(new Node(std::move(name)));
    node->_parent = &at;
    return at._children.emplace_back(std::move(node)).get();
}

// Stops at the first node whose own flag is off, or at the end of the chain. A chain that ends
// anywhere but at sceneTop() counts as hidden too.
bool Node::activeInScene() const {
    const Node* at = this;
    while (at->_active && at->_parent) at = at->_parent;
    return at->_active && at == &sceneTop();
}

void Node::setActive(bool active) {
    if (active == _active || _ending) return;
    const bool before = activeInScene();
    _active = active;
    if (activeInScene() != before) activeInSceneChanged();
}

// Creation comes for the whole tree first. Each component is tested again right before its call, since
// an earlier one may have hidden, moved or destroyed it.
void Node::activeInSceneChanged() {
    const bool hidden = !activeInScene();
    std::vector<Ref<Component>> components;
    // Nodes below whose own flag is off are left out: they were hidden before and still are.
    // collect() doesn't test this node's own flag, as below() would, or hiding it would reach
    // nobody.
    collect(Inactive::skip, components);
    for (const auto& component : components)
        if (component) component->_node->activeInScene() ? component->create() : endRoutines(*component);
    for (const auto& component : components) {
        if (component) component->refresh();
        if (component && hidden) component->tellHidden();
    }
}

Ref<Node> Node::parent() const {
    return _parent == &sceneTop() ? nullptr : _parent;
}

void Node::setParent(Ref<Node> parent) {
    Node& to = parentOrTop(parent);
    if (&to == _parent) return;
    // isBelow() also answers true for the node itself. A cycle would keep the walks up the parents
    // from ever ending.
    if (to.isBelow(*this)) throw ArgumentError("a node can't lie below itself");
    const bool before = activeInScene();
    // Needs the old _parent, which is therefore replaced only afterwards.
    to._children.push_back(_parent->takeChild(*this));
    _parent = &to;
    if (activeInScene() != before) activeInSceneChanged();
}

bool Node::isBelow(const Node& node) const {
    const Node* at = this;
    while (at && at != &node) at = at->_parent;
    return at == &node;
}

std::unique_ptr<Node> Node::takeChild(Node& child) {
    const auto at = placeOf(_children, child);
    std::unique_ptr<Node> taken = std::move(*at);
    _children.erase(at);
    return taken;
}

std::vector<Ref<Node>> Node::children() const {
    std::vector<Ref<Node>> all;
    for (const auto& child : _children) all.push_back(child.get());
    return all;
}

void Node::destroyChildren() {
    // A list of handles, since destroy() takes each child out of _children. A child that a
    // callback has already destroyed reads as none and is passed over.
    const auto all = children();
    std::for_each(all.rbegin(), all.rend(), [](Ref<Node> child) { destroy(child); });
}

int Node::siblingIndex() const {
    return static_cast<int>(placeOf(_parent->_children, *this) - _parent->_children.begin());
}

// Only the nodes between the two places shift, by one. Of A B C D, A moved to 2 gives B C A D, and
// D moved to 1 gives A D B C. An index out of range means the nearest end.
void Node::setSiblingIndex(int index) {
    auto& siblings = _parent->_children;
    const auto last = static_cast<int>(siblings.size()) - 1;
    const auto from = siblings.begin() + siblingIndex(), to = siblings.begin() + std::clamp(index, 0, last);
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

void Node::moveLast() {
    setSiblingIndex(_parent->childCount() - 1);
}

// Goes on to the next child of the same name when the rest of the path isn't found: with two nodes
// "board", "board/title" may lie in the second. Hidden nodes are found too.
Ref<Node> Node::find(std::string_view path) const {
    const std::string_view name = path.substr(0, path.find('/'));
    for (const auto& child : _children) {
        if (child->_name != name) continue;
        if (name.size() == path.size()) return child.get();
        if (const Ref<Node> found = child->find(path.substr(name.size() + 1))) return found;
    }
    return {};
}

// Where an anchored position of 0 lies in the parent's space.
Float2 Node::anchorPoint() const {
    if (!_parent) return {};
    return _parent->rect().at({_anchor_low.x + (_anchor_high.x - _anchor_low.x) * _pivot.x,
                               _anchor_low.y + (_anchor_high.y - _anchor_low.y) * _pivot.y});
}

Float3 Node::position() const {
    const Float2 point = anchorPoint();
    return {point.x + _position.x, point.y + _position.y, _position.z};
}

void Node::setPosition(Float3 position) {
    const Float2 point = anchorPoint();
    _position.z = position.z;
    setAnchoredPosition({position.x - point.x, position.y - point.y});
}

void Node::setAnchoredPosition(Float2 position) {
    _position = {position.x, position.y, _position.z};
    if (position != Float2()) _flows = false;
}

void Node::putInto(Float2 local) {
    const Float2 point = anchorPoint();
    _position = {local.x - point.x, local.y - point.y, _position.z};
}

Float2 Node::size() const {
    const Float2 share = _anchor_high - _anchor_low;
    if (!_parent || (share.x == 0 && share.y == 0)) return _size;
    const Float2 parent = _parent->size();
    // With a parent 200 wide, anchors at 0 and 1 and a _size.x of -20, the width is 180.
    return {_size.x + parent.x * share.x, _size.y + parent.y * share.y};
}

void Node::setSize(Float2 size) {
    // Only the difference goes into _size, as the parent's share stays: to turn those 180 into
    // 150, _size.x goes from -20 to -50.
    _size = _size + (size - this->size());
}

Rect Node::rect() const {
    const Float2 size = this->size();
    const Float2 low{-size.x * _pivot.x, -size.y * _pivot.y};
    return {low, low + size};
}

Float2 Node::offsetMin() const {
    return {_position.x - _size.x * _pivot.x, _position.y - _size.y * _pivot.y};
}

Float2 Node::offsetMax() const {
    return offsetMin() + _size;
}

void Node::setOffsets(Float2 min, Float2 max) {
    _size = max - min;
    // Undoes offsetMin(): with 10 and -10 and a pivot of 0.5, _size.x is -20 and the position 0,
    // from which offsetMin() reads 10 again.
    setAnchoredPosition({min.x + _size.x * _pivot.x, min.y + _size.y * _pivot.y});
}

std::array<Float3, 4> Node::localCorners() const {
    const Rect r = rect();
    return {{{r.low.x, r.low.y, 0}, {r.low.x, r.high.y, 0}, {r.high.x, r.high.y, 0}, {r.high.x, r.low.y, 0}}};
}

std::array<Float3, 4> Node::worldCorners() const {
    auto corners = localCorners();
    for (Float3& corner : corners) corner = toWorld(corner);
    return corners;
}

Rect Node::worldRect() const {
    const auto corners = worldCorners();
    Rect box{{corners[0].x, corners[0].y}, {corners[0].x, corners[0].y}};
    for (const Float3& corner : corners) box.include({corner.x, corner.y});
    return box;
}

void Node::resetPlacement() {
    setPosition({});
    setScale({1, 1, 1});
}

Quaternion Node::worldRotation() const {
    return _parent ? _parent->worldRotation() * _rotation : _rotation;
}

void Node::setWorldRotation(Quaternion rotation) {
    setRotation(_parent->worldRotation().inverse() * rotation);
}

Float3 Node::toWorld(Float3 point) const {
    // Scale, then rotation, then position, from this node up to the top; toLocal() undoes them in
    // reverse, from the top down.
    for (const Node* at = this; at; at = at->_parent) {
        const Float3 scaled{point.x * at->_scale.x, point.y * at->_scale.y, point.z * at->_scale.z};
        point = at->position() + at->_rotation * scaled;
    }
    return point;
}

Float3 Node::toLocal(Float3 point) const {
    // A scale of 0 has flattened that axis, so the old value can't be recovered; 0 avoids the
    // division by zero.
    const auto unscaled = [](float value, float scale) { return scale == 0 ? 0 : value / scale; };
    if (_parent) point = _parent->toLocal(point);
    point = _rotation.inverse() * (point - position());
    return {unscaled(point.x, _scale.x), unscaled(point.y, _scale.y), unscaled(point.z, _scale.z)};
}

Component& Node::make(const ComponentType& type) {
    if (expired()) throw NoObject("the node is destroyed");
    if (!type.make) throw ArgumentError(std::string(type.name) + " is abstract");
    Component& component = *_components.emplace_back(type.make());
    component._type = &type;
    component._node = this;
    component.create();
    component.refresh();
    return component;
}

Ref<Component> Node::add(std::string_view class_name) {
    const ComponentType* type = findType(class_name);
    if (!type) throw KeyError("no component class " + std::string(class_name));
    return &make(*type);
}

Ref<Component> Node::add(const ComponentType& type) {
    return &make(type);
}

std::vector<Ref<Component>> Node::components() const {
    std::vector<Ref<Component>> all;
    for (const auto& component : _components) all.push_back(component.get());
    return all;
}

void destroy(Ref<Node> handle) {
    // A callback of end() may ask for the same node again; _ending keeps that from starting over.
    if (!handle || handle->_ending || handle == Ref(&sceneTop())) return;
    Node& node = *handle;
    node.end();
    if (!handle) return;  // one of the callbacks has destroyed a parent
    node.expireAll();
    scene().bury(node._parent->takeChild(node));
}

// The last callbacks of the whole tree. They may still move nodes in or out.
void Node::end() {
    _ending = true;
    if (activeInScene()) {
        _active = false;
        activeInSceneChanged();
    }
    for (bool more = true; more;) {
        // A callback may add a component or move a node in, so passes repeat until one finds
        // nothing left to end. isBelow() leaves out what has been moved away since the list was
        // made.
        more = false;
        for (const auto& component : below<Component>(Inactive::count)) {
            if (!component || component->_ended || !component->_node->isBelow(*this)) continue;
            component->end();
            more = true;
        }
    }
}

void Node::expireAll() {
    for (const auto& component : _components) component->expire();
    for (const auto& child : _children) child->expireAll();
    expire();
}

void destroy(Ref<Component> handle) {
    if (!handle || handle->_ended) return;
    Component& component = *handle;
    component.end();
    if (!handle) return;
    component.expire();
    auto& all = component._node->_components;
    // Looked up only now, since callbacks of end() may have changed the list and shifted its
    // places.
    const auto at = placeOf(all, component);
    scene().bury(std::move(*at));
    all.erase(at);
}

void send(Ref<Node> node, std::string_view operation, const MessageValue& value) {
    // A list of handles taken before the first call: a component destroyed by an earlier call is
    // skipped, and one added meanwhile hears nothing.
    for (const auto& component : node->components()) {
        const Operation* call = component ? component->type().findCall(operation) : nullptr;
        if (call) guard(*component, operation, [&] { call->call(*component, value); });
    }
}

}  // namespace tarnhold::engine
