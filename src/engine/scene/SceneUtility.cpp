/*
 * Places copies of templates and searches node trees by name. The searches share one recursive
 * walk, findBelow, which visits a node before its children, and differ in how they compare names
 * and whether they look below a match. A search from no node finds nothing.
 */
#include "engine/scene/SceneUtility.h"

#include <algorithm>

#include "core/text/LowerCase.h"

namespace tarnhold::TOVAUtility {

using engine::Node;
using engine::Ref;

Ref<Node> InstantiateSceneObject(Ref<Node> source, Ref<Node> parent, Float3 localPosition) {
    const Ref<Node> made = source ? engine::copy(source, parent) : Ref<Node>();
    if (!made) return {};
    made->setPosition(localPosition);
    made->setScale({1, 1, 1});
    // Comes last, so that whatever a hidden template's copy does on activation finds it in its
    // place.
    made->setActive(true);
    return made;
}

void Initialize(Ref<Node> node, bool bWorld) {
    node->resetPlacement();
    node->setRotation({});
    // The world values are set after the local ones and so override them, whatever the parent's
    // placement.
    if (!bWorld) return;
    node->setWorldPosition({});
    node->setWorldRotation({});
}

bool IsTags(Ref<engine::Component> component, const std::vector<std::string>& tagNames) {
    return component && std::ranges::count(tagNames, component->node()->tag) > 0;
}

namespace {

enum class BelowMatch { skip, search };

// With "icon_a" above "icon_b" and a search for "icon", skip finds the first alone and search
// finds both, the upper one first.
template <class Matches>
void findBelow(Ref<Node> node, BelowMatch below, const Matches& matches, std::vector<Ref<Node>>& found) {
    if (!node) return;
    for (const Ref<Node>& child : node->children()) {
        const bool is_match = matches(child->name());
        if (is_match) found.push_back(child);
        if (!is_match || below == BelowMatch::search) findBelow(child, below, matches, found);
    }
}

template <class Matches>
Ref<Node> firstBelow(Ref<Node> node, const Matches& matches) {
    std::vector<Ref<Node>> found;
    // Walks the whole tree even after a match. Skipping below matches loses nothing, as a match
    // comes before those under it.
    findBelow(node, BelowMatch::skip, matches, found);
    return found.empty() ? Ref<Node>() : found.front();
}

bool nameHolds(std::string_view name, std::string_view text) {
    return name.find(text) != name.npos;
}

}  // namespace

Ref<Node> FindChildByName(Ref<Node> node, std::string_view name, int strType) {
    if (name.empty()) return node;
    // Both values compare without regard to case; others need the exact name.
    const bool any_case = strType == 1 || strType == -1;
    return firstBelow(node,
                      [&](std::string_view own) { return any_case ? lowerCase(own) == lowerCase(name) : own == name; });
}

Ref<Node> FindChildDeep(Ref<Node> node, std::string_view name) {
    const auto matches = [&](std::string_view own) { return nameHolds(lowerCase(own), lowerCase(name)); };
    return node && matches(node->name()) ? node : firstBelow(node, matches);
}

std::vector<Ref<Node>> FindChildDeepAll(Ref<Node> node, std::string_view name) {
    return FindChildDeepAll(node, std::vector{std::string(name)});
}

std::vector<Ref<Node>> FindChildDeepAll(Ref<Node> node, const std::vector<std::string>& names) {
    const auto matches = [&](std::string_view own) {
        // An empty text would be found in every name, so it is passed over. Case counts here,
        // unlike in FindChildDeep.
        return std::ranges::any_of(names, [&](std::string_view name) { return !name.empty() && nameHolds(own, name); });
    };
    std::vector<Ref<Node>> found;
    findBelow(node, BelowMatch::skip, matches, found);
    return found;
}

bool TryGetValue(Ref<Node> node, std::string_view key, std::vector<Ref<Node>>& output) {
    // An empty key matches all nodes below.
    findBelow(node, BelowMatch::search, [&](std::string_view own) { return nameHolds(own, key); }, output);
    return !output.empty();
}

}  // namespace tarnhold::TOVAUtility
