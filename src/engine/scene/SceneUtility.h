#pragma once

#include <vector>

#include "engine/objects/Node.h"

namespace tarnhold::TOVAUtility {

// Shows or hides the component's node, when there is one.
template <class T>
void SetActive(const engine::Ref<T>& component, bool isActive) {
    if (component) component->node()->setActive(isActive);
}
template <class T>
void SetActive(const std::vector<engine::Ref<T>>& components, bool isActive) {
    for (const auto& component : components) SetActive(component, isActive);
}

inline void DeleteChildAll(const engine::Ref<engine::Node>& node) {
    if (node) node->destroyChildren();
}

}  // namespace tarnhold::TOVAUtility
