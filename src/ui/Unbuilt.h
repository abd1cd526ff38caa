#pragma once

#include "core/base/Log.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// For an operation that other screens call before it is built.
inline void unbuilt(std::string_view name) {
    logWarning("not built: " + std::string(name));
}

// Such a screen is in no scene; it is always there, and hidden.
template <class T>
class UnbuiltScreen : public UISingleton<T> {
public:
    static Ref<T> instance() {
        static Ref<T> made;
        if (made) return made;
        const Ref<Node> node = Node::make("Unbuilt");
        node->setActive(false);
        return made = node->add<T>();
    }
    void Show() override { unbuilt(classNameOf(typeid(T))); }
};

}  // namespace tarnhold
