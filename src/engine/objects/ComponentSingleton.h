#pragma once

#include <string>

#include "engine/objects/Node.h"

namespace tarnhold {

// Gives the component class T one instance. A second one destroys its own node as it comes into existence.
template <class T>
class ComponentSingleton : public engine::Component {
public:
    // The one that is known, else one of the scene, also a hidden one, else a new one.
    static engine::Ref<T> Instance() {
        if (!Instance_noneCreate()) _instance = engine::findAny<T>();
        if (!_instance) _instance = engine::Node::make("_" + std::string(engine::className<T>()))->template add<T>();
        return _instance;
    }
    // Never makes one; finds active ones only.
    static engine::Ref<T> Instance_noneCreate() {
        if (!_instance) _instance = engine::findActive<T>();
        return _instance;
    }
    // Forgets the instance without destroying it.
    static void Reset() { _instance = nullptr; }

    void onCreated() override {
        const engine::Ref<T> self = static_cast<T*>(this);
        if (!_instance) _instance = self;
        if (_instance != self) return destroy(node());
        OnInstanceCreated();
    }
    virtual void OnInstanceCreated() {}

private:
    static inline engine::Ref<T> _instance;
};

}  // namespace tarnhold
