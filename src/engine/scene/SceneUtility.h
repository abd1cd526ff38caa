#pragma once

#include <vector>

#include "engine/objects/Node.h"

namespace tarnhold {

// Parts of a scene, which are nodes or components. It is no error to pass none.
inline void setShown(engine::Ref<engine::Node> node, bool shown) {
    if (node) node->setActive(shown);
}
inline void setShown(engine::Ref<engine::Component> component, bool shown) {
    if (component) component->node()->setActive(shown);
}
void showAll(const auto& parts, bool shown) {
    for (const auto& part : parts) setShown(part, shown);
}

}  // namespace tarnhold

namespace tarnhold::TOVAUtility {

inline void DeleteChildAll(const engine::Ref<engine::Node>& node) {
    if (node) node->destroyChildren();
}

// An active copy below the parent, at that place and in scale 1; none without a template.
engine::Ref<engine::Node> InstantiateSceneObject(engine::Ref<engine::Node> source, engine::Ref<engine::Node> parent,
                                                 Float3 localPosition);
// No offset and no turn, in the world or to its parent, and scale 1.
void Initialize(engine::Ref<engine::Node> node, bool bWorld);
template <class T>
engine::Ref<T> EditmodeCreateSceneObject(std::string_view name) {
    return engine::Node::make("Editmode_" + std::string(name))->add<T>();
}
bool IsTags(engine::Ref<engine::Component> component, const std::vector<std::string>& tagNames);

// ---- searches by name, depth first. Node::below and Node::above find components.

// The first below the node with that name: as it is, in upper case (strType 1) or in lower case (-1). An empty name
// means the node itself.
engine::Ref<engine::Node> FindChildByName(engine::Ref<engine::Node> node, std::string_view name, int strType = 0);
// The first, from the node itself on, whose name holds that text in any case.
engine::Ref<engine::Node> FindChildDeep(engine::Ref<engine::Node> node, std::string_view name);
// All below the node whose names hold the text, or one of the texts; not those below a match.
std::vector<engine::Ref<engine::Node>> FindChildDeepAll(engine::Ref<engine::Node> node, std::string_view name);
std::vector<engine::Ref<engine::Node>> FindChildDeepAll(engine::Ref<engine::Node> node,
                                                        const std::vector<std::string>& names);
// Appends all below the node whose names hold the key, also below a match. Whether the list has any now.
bool TryGetValue(engine::Ref<engine::Node> node, std::string_view key, std::vector<engine::Ref<engine::Node>>& output);

}  // namespace tarnhold::TOVAUtility
