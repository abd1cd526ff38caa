#pragma once

#include <memory>
#include <type_traits>

#include "engine/objects/ComponentType.h"
#include "engine/objects/Object.h"
#include "engine/objects/Ref.h"

namespace tarnhold {
class SceneObjectCache;
struct JsonValue;
}  // namespace tarnhold

// The states of its animators that must raise events, for where no clip is written:
//     CUES("process: OnShowResult OnShowComplete; rotate: 1 3")
#define CUES(text)                      \
    static std::string_view ownCues() { \
        return text;                    \
    }

namespace tarnhold::engine {

class Camera;
class Canvas;
class CanvasGroup;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;
class Node;
class Renderer;
struct ComponentWork;

// What gives a node behaviour. An error that leaves one of these callbacks ends that call only.
// Each class needs a constructor without parameters; the node is there from onCreated on.
class Component : public Object {
public:
    Component();
    ~Component() override;

    virtual void onLoaded() {}            // a scene or template has set its fields; the node is there, not yet active
    virtual void onCreated() {}           // once, as soon as the node is active in the scene
    virtual void onEnabled() {}           // active() has become true
    virtual void onStart() {}             // once, right before the first of the next two
    virtual void onFixedStep() {}         // each 0.1 s of game time, while active()
    virtual void onFrame() {}             // each frame, while active()
    virtual void onLateFrame() {}         // the same, after animators and tweens
    virtual void onWillDraw() {}          // before each picture, while its node has an active renderer or graphic
    virtual void onDrawn() {}             // after that picture: what it changes shows in the next
    virtual void onPause(bool paused) {}  // the app went to the background, or came back
    virtual void onDisabled() {}          // active() has become false
    virtual void onHidden() {}            // the node has stopped being active in the scene; also when not enabled
    virtual void onDestroyed() {}         // once, if onCreated has run
    // A member of its scene file that is no field: whether it means something to the component.
    virtual bool onMember(std::string_view name, const JsonValue& value) { return false; }

    Ref<Node> node() const;
    const ComponentType& type() const { return *_type; }

    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);
    // Enabled, on a node that is active in the scene.
    bool active() const { return _active; }

private:
    friend class Node;
    friend class Scene;
    friend class CallbackList;
    friend class Copy;
    friend class tarnhold::SceneObjectCache;
    friend struct ComponentWork;
    friend void destroy(Ref<Component>);

    void create();
    void refresh();
    void tellHidden();
    void startOnce();
    void end();

    const ComponentType* _type = nullptr;
    Node* _node = nullptr;
    std::unique_ptr<ComponentWork> _work;  // routines and delayed calls, once it has had some
    std::uint32_t _active_since = 0;       // the walk of a callback list in which it became active
    std::uint8_t _listed = 0;              // the callback lists that hold it
    bool _enabled = true;
    bool _active = false;
    bool _created = false;
    bool _started = false;
    bool _ended = false;
};

// Notes the class of a component in a list that has a place for each of them.
void noteClass(std::vector<bool>& classes, const Component& component);

// The component of a node as a T, or null. A cast that fails is slow, so it is tried once for each class.
template <class T>
T* castTo(Component& component) {
    static auto& others = *new std::vector<bool>;  // never destroyed: the scene may end after it
    const std::size_t number = component.type().number;
    if (number < others.size() && others[number]) return nullptr;
    if (T* const found = dynamic_cast<T*>(&component)) return found;
    noteClass(others, component);
    return nullptr;
}

// The end of each line of classes that inherit fields and operations.
template <class Below>
std::type_identity<Component> fieldsOwner(const Component*, std::type_identity<Below>);
template <class Below>
std::type_identity<Component> callsOwner(const Component*, std::type_identity<Below>);
template <class Below>
std::type_identity<Component> buttonsOwner(const Component*, std::type_identity<Below>);

// The description of a component class, made at its first use.
template <class T>
const ComponentType& componentType();

template <class... T>
void registerType() {
    (registerType(componentType<T>()), ...);
}

namespace types {

// A class that has none answers those of its base: they count once.
template <class T>
void addCues(ComponentType& type) {
    if constexpr (requires { T::ownCues(); })
        if (type.cues.empty() || type.cues.back().data() != T::ownCues().data()) type.cues.push_back(T::ownCues());
}

template <class T, class Below = void>
void addFields(ComponentType& type) {
    using Owner = typename decltype(fieldsOwner(static_cast<const T*>(nullptr), std::type_identity<Below>()))::type;
    if constexpr (!std::is_same_v<Owner, Component>) {
        type.fields.push_back({Owner::classInfo().own, [](Component& c) -> void* { return static_cast<Owner*>(&c); }});
        if constexpr (requires { typename Owner::MakesParts; })
            type.fields.back().makes_parts = std::is_same_v<typename Owner::MakesParts, Owner>;
        addCues<Owner>(type);
        addFields<Owner, Owner>(type);
    }
}

template <class T, class Below = void>
void addCalls(ComponentType& type) {
    using Owner = typename decltype(callsOwner(static_cast<const T*>(nullptr), std::type_identity<Below>()))::type;
    if constexpr (!std::is_same_v<Owner, Component>) {
        for (const Operation& call : Owner::ownCalls()) type.calls.push_back(call);
        addCalls<Owner, Owner>(type);
    }
}

template <class T, class Below = void>
void addButtons(ComponentType& type) {
    using Owner = typename decltype(buttonsOwner(static_cast<const T*>(nullptr), std::type_identity<Below>()))::type;
    if constexpr (!std::is_same_v<Owner, Component>) {
        for (const Operation& button : Owner::ownButtons()) type.buttons.push_back(button);
        addButtons<Owner, Owner>(type);
    }
}

// A callback that can't be named from here (private, overloaded) is one of the class's own.
template <class T>
consteval std::uint8_t callbacksOf() {
    using Plain = void (Component::*)();
    std::uint8_t callbacks = 0;
    if (!requires { requires std::is_same_v<decltype(&T::onStart), Plain>; }) callbacks |= on_start;
    if (!requires { requires std::is_same_v<decltype(&T::onFixedStep), Plain>; }) callbacks |= on_fixed_step;
    if (!requires { requires std::is_same_v<decltype(&T::onFrame), Plain>; }) callbacks |= on_frame;
    if (!requires { requires std::is_same_v<decltype(&T::onLateFrame), Plain>; }) callbacks |= on_late_frame;
    if (!requires { requires std::is_same_v<decltype(&T::onWillDraw), Plain>; }) callbacks |= on_draw;
    if (!requires { requires std::is_same_v<decltype(&T::onDrawn), Plain>; }) callbacks |= on_draw;
    return callbacks;
}

template <class T>
consteval Role roleOf() {
    if (std::is_base_of_v<Graphic, T>) return Role::graphic;
    if (std::is_base_of_v<Renderer, T>) return Role::renderer;
    if (std::is_base_of_v<Canvas, T>) return Role::canvas;
    if (std::is_base_of_v<CanvasGroup, T>) return Role::group;
    if (std::is_base_of_v<Mask, T>) return Role::mask;
    if (std::is_base_of_v<Camera, T>) return Role::camera;
    if (std::is_base_of_v<LayoutGroup, T>) return Role::layout;
    if (std::is_base_of_v<LayoutElement, T>) return Role::element;
    return Role::none;
}

}  // namespace types

template <class T>
const ComponentType& componentType() {
    static_assert(std::is_base_of_v<Component, T>);
    static const ComponentType type = [] {
        ComponentType made;
        made.name = className<T>();
        if constexpr (!std::is_abstract_v<T>)
            made.make = []() -> std::unique_ptr<Component> { return std::unique_ptr<Component>(new T()); };
        made.callbacks = types::callbacksOf<T>();
        made.role = types::roleOf<T>();
        made.matches = [](Component& c) { return castTo<T>(c) != nullptr; };
        if constexpr (requires { T::natural_size; }) made.natural_size = T::natural_size;
        made.acts_below = requires { requires T::acts_below; };
        types::addCues<T>(made);
        types::addFields<T>(made);
        types::addCalls<T>(made);
        types::addButtons<T>(made);
        return made;
    }();
    return type;
}

}  // namespace tarnhold::engine

// References are fields of their own kind; the element names the class.
template <class T>
struct tarnhold::OwnFieldType<tarnhold::engine::Ref<T>> {
    static constexpr std::string_view name = "Ref";
    static constexpr FieldType element{FieldKind::other, engine::className<T>()};
};

namespace tarnhold::engine {
inline bool isReference(const FieldType& type) {
    return type.kind == FieldKind::other && type.name == "Ref";
}
}  // namespace tarnhold::engine
