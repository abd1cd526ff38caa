#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/math/Quaternion.h"
#include "engine/objects/Component.h"
#include "engine/objects/Object.h"
#include "engine/objects/Ref.h"
#include "engine/picture/Rect.h"

namespace tarnhold::engine {

enum class Inactive { skip, count };

// A place in the scene: a name, components, and children that are hidden, moved and destroyed with it.
class Node final : public Object {
public:
    // At the end of the parent's children; without parent at the top of the scene.
    static Ref<Node> make(std::string name, Ref<Node> parent = {});

    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }
    std::string tag;
    int layer = 0;
    bool is_static = false;        // never moves; kept for scenes with baked light
    bool survives_scenes = false;  // stays when another scene is loaded

    bool active() const { return _active; }  // the node's own flag
    bool activeInScene() const;              // and those of all its parents
    void setActive(bool active);

    // none at the top of the scene
    Ref<Node> parent() const;
    // Keeps the local placement.
    void setParent(Ref<Node> parent);
    int childCount() const { return static_cast<int>(_children.size()); }
    Ref<Node> child(int index) const { return _children.at(static_cast<std::size_t>(index)).get(); }
    std::vector<Ref<Node>> children() const;
    // The last child goes first.
    void destroyChildren();
    int siblingIndex() const;
    void setSiblingIndex(int index);
    void moveFirst() { setSiblingIndex(0); }
    void moveLast();
    // A node below this one by the names on the way: "board/title". Returns none when there is none.
    Ref<Node> find(std::string_view path) const;

    // Relative to the parent: x right, y up, z away from the viewer. What concerns the world is computed on
    // reading, so it is never late.
    Float3 position() const;
    void setPosition(Float3 position);
    Quaternion rotation() const { return _rotation; }
    void setRotation(Quaternion rotation) { _rotation = rotation; }
    Float3 scale() const { return _scale; }
    void setScale(Float3 scale) { _scale = scale; }
    void resetPlacement();  // position 0, scale 1
    Float3 worldPosition() const { return toWorld({}); }
    void setWorldPosition(Float3 position) { setPosition(_parent->toLocal(position)); }
    Quaternion worldRotation() const;
    void setWorldRotation(Quaternion rotation);
    // Points of the node's own space, and back.
    Float3 toWorld(Float3 point) const;
    Float3 toLocal(Float3 point) const;

    // The node's rectangle in its own space: the pivot lies at 0. Its sides follow the parent's where the anchors,
    // shares of the parent's rectangle, lie apart.
    Rect rect() const;
    Float2 size() const;
    void setSize(Float2 size);  // keeps the anchored position
    void setWidth(float width) { setSize({width, size().y}); }
    void setHeight(float height) { setSize({size().x, height}); }
    Float2 pivot() const { return _pivot; }
    void setPivot(Float2 pivot) { _pivot = pivot; }
    Float2 anchorLow() const { return _anchor_low; }
    Float2 anchorHigh() const { return _anchor_high; }
    void setAnchors(Float2 low, Float2 high) {
        _anchor_low = low;
        _anchor_high = high;
    }
    // The pivot, as seen from the same share of the rectangle between the anchors.
    Float2 anchoredPosition() const { return {_position.x, _position.y}; }
    void setAnchoredPosition(Float2 position);
    // The corners, as seen from those of the rectangle between the anchors.
    Float2 offsetMin() const;
    Float2 offsetMax() const;
    void setOffsets(Float2 min, Float2 max);
    void setOffsetMin(Float2 offset) { setOffsets(offset, offsetMax()); }
    void setOffsetMax(Float2 offset) { setOffsets(offsetMin(), offset); }
    // Bottom left, top left, top right, bottom right.
    std::array<Float3, 4> localCorners() const;
    std::array<Float3, 4> worldCorners() const;
    // For layouts. Any other move of a node away from 0 takes it out of the flow of its parent for good.
    void putInto(Float2 local);
    bool flows() const { return _flows; }
    void stay() { _flows = false; }
    // What covers the corners in the world.
    Rect worldRect() const;

    // Returns none when the component has destroyed itself at once.
    template <class T>
    Ref<T> add() {
        return Ref<T>(static_cast<T*>(&make(componentType<T>())));
    }
    // By the name of a registered class.
    Ref<Component> add(std::string_view class_name);
    Ref<Component> add(const ComponentType& type);

    // The first component that is a T, or none.
    template <class T>
    Ref<T> get() const {
        for (const auto& component : _components)
            if (T* found = castTo<T>(*component)) return found;
        return {};
    }
    template <class T>
    Ref<T> getOrAdd() {
        const Ref<T> there = get<T>();
        return there ? there : add<T>();
    }
    std::vector<Ref<Component>> components() const;
    // For walks that must cost little: neither may change meanwhile.
    const std::vector<std::unique_ptr<Component>>& ownComponents() const { return _components; }
    const std::vector<std::unique_ptr<Node>>& ownChildren() const { return _children; }
    // All on this node and below it, node before children.
    template <class T>
    std::vector<Ref<T>> below(Inactive inactive) const {
        std::vector<Ref<T>> found;
        if (_active || inactive == Inactive::count) collect(inactive, found);
        return found;
    }
    // The first on this node or a parent.
    template <class T>
    Ref<T> above(Inactive inactive = Inactive::count) const {
        for (const Node* at = this; at; at = at->_parent)
            if (Ref<T> found = at->get<T>(); found && (inactive == Inactive::count || at->activeInScene()))
                return found;
        return {};
    }

private:
    friend class Component;
    friend class Scene;
    friend class Copy;
    friend void destroy(Ref<Node>);
    friend void destroy(Ref<Component>);

    explicit Node(std::string name) : _name(std::move(name)) {}

    Component& make(const ComponentType& type);
    template <class T>
    void collect(Inactive inactive, std::vector<Ref<T>>& found) const {
        for (const auto& component : _components) {
            if constexpr (std::is_same_v<T, Component>)
                found.push_back(component.get());
            else if (T* one = castTo<T>(*component))
                found.push_back(one);
        }
        for (const auto& child : _children)
            if (child->_active || inactive == Inactive::count) child->collect(inactive, found);
    }
    bool isBelow(const Node& node) const;
    void activeInSceneChanged();
    std::unique_ptr<Node> takeChild(Node& child);
    void end();
    void expireAll();
    Float2 anchorPoint() const;

    std::string _name;
    Float3 _position;  // anchored
    Float2 _size;      // beyond the rectangle between the anchors
    Float2 _pivot{0.5f, 0.5f};
    Float2 _anchor_low{0.5f, 0.5f}, _anchor_high{0.5f, 0.5f};
    Quaternion _rotation;
    Float3 _scale{1, 1, 1};
    Node* _parent = nullptr;
    std::vector<std::unique_ptr<Node>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    bool _active = true;
    bool _ending = false;
    bool _flows = true;
};

// At once: the callbacks run and all handles read as none. It is no error to pass none, or a node that is gone already.
void destroy(Ref<Node> node);
void destroy(Ref<Component> component);

// The subtree as it is now, at the end of the parent's children: nodes with their own active flags,
// components with their fields. References to something inside point into the copy. Whatever is no
// field starts as in a new component.
Ref<Node> copy(Ref<Node> node, Ref<Node> parent = {});

// Calls the operation on each component of the node that lists it, active or not; its children hear
// nothing. An operation without parameter drops the value.
void send(Ref<Node> node, std::string_view operation, const MessageValue& value = {});

// The holder of all nodes at the top of the scene. It has no parent and can't be hidden.
Node& sceneTop();

// The first T of the scene that is active, and the first of all.
template <class T>
Ref<T> findActive() {
    for (const Ref<T>& found : sceneTop().below<T>(Inactive::skip))
        if (found->active()) return found;
    return {};
}
template <class T>
Ref<T> findAny() {
    const auto all = sceneTop().below<T>(Inactive::count);
    return all.empty() ? Ref<T>() : all.front();
}

// An always active component that lives as long as the process: it hosts what must outlive a screen.
Ref<Component> root();

}  // namespace tarnhold::engine
