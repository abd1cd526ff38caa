/*
 * Swaps scenes and makes single screens and templates, in the same order each time: a SceneBuilder
 * reads, finish() joins, and then the outermost nodes are set active. Activating them before
 * finish() would start components whose fields are still unset. Faults and finished templates are
 * kept here across calls until forgetAll() drops them at the end of the world, while in_making
 * holds the names of the templates being built at the moment.
 */
#include "engine/scene/SceneLoader.h"

#include <algorithm>
#include <unordered_map>

#include "core/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneBuilder.h"
#include "engine/scene/SceneFile.h"

namespace tarnhold::engine {
namespace {

std::vector<std::string> faults;
std::unordered_map<std::string, Ref<Node>> templates;
Ref<Node> template_holder;
std::vector<std::string> in_making;

void forgetAll() {
    faults.clear();
    templates.clear();
}

void buildEntry(SceneBuilder& builder, const JsonValue& entry, Ref<Node> parent, std::vector<Ref<Node>>& made) {
    // "UIShop" is a screen, "@common" stands for the entries of scenes/common.json, and {"UIMain":
    // ["UIShop"]} puts one screen below another. made gathers the nodes that the caller has to
    // activate.
    if (const auto* name = std::get_if<std::string>(&entry.content)) {
        if (name->starts_with('@')) {
            const auto list = readSceneList("scenes/" + name->substr(1) + ".json");
            if (!list) throw SceneError(*name + ": there is no such list");
            for (const JsonValue& each : *list) buildEntry(builder, each, parent, made);
        } else if (const Ref<Node> node = builder.screen(*name, parent)) {
            made.push_back(node);
        }
        return;
    }
    const auto* group = std::get_if<Shared<JsonValue::Map>>(&entry.content);
    if (!group) throw SceneError("an entry is neither a class nor an object");
    for (const auto& [name, below] : **group) {
        const Ref<Node> node = builder.screen(name, parent);
        const auto* list = std::get_if<Shared<JsonValue::List>>(&below.content);
        if (!list) throw SceneError(name + ": this is no list");
        std::vector<Ref<Node>> inner;
        if (!node) continue;
        made.push_back(node);
        for (const JsonValue& each : **list) buildEntry(builder, each, node, inner);
        // The outer node is still inactive, so this takes effect when that one is activated, after
        // finish().
        for (const Ref<Node>& each : inner) each->setActive(true);
    }
}

}  // namespace

const std::vector<std::string>& sceneFaults() {
    return faults;
}

void reportSceneFault(const std::string& fault) {
    // The first fault arranges for the clearing; once the list is cleared, the next fault does so
    // again.
    if (faults.empty()) atWorldEnd(forgetAll);
    faults.push_back(fault);
    logError(fault);
}

void loadScene(const std::string& name) {
    const std::string path = "scenes/" + name + ".json";
    // The list is read before the old nodes are destroyed, so a missing or unreadable file leaves
    // the scene as it was.
    const auto list = readSceneList(path);
    if (!list) throw SceneError(path + ": there is no such file");
    const auto old = sceneTop().children();
    for (auto node = old.rbegin(); node != old.rend(); ++node)
        if (*node && !(*node)->survives_scenes) destroy(*node);

    // The entries share one builder and one finish(), so a link can lead from one screen to
    // another that is read later.
    SceneBuilder builder;
    std::vector<Ref<Node>> made;
    for (const JsonValue& entry : *list) {
        try {
            buildEntry(builder, entry, {}, made);
        } catch (const SceneError& error) {
            reportSceneFault(path + ": " + error.what());
        }
    }
    builder.finish();
    for (const Ref<Node>& node : made)
        if (node) node->setActive(true);
}

Ref<Component> makeScreen(const std::string& class_name, Ref<Node> parent) {
    SceneBuilder builder;
    const Ref<Node> node = builder.screen(class_name, parent);
    if (!node) return {};
    builder.finish();
    const ComponentType* type = findType(class_name);
    Ref<Component> made;
    for (const auto& component : node->components())
        if (&component->type() == type) made = component;
    node->setActive(true);
    return made;
}

Ref<Node> templateHolder() {
    if (!template_holder) {
        template_holder = Node::make("Templates");
        // This keeps loadScene() from destroying the templates together with the old scene.
        template_holder->survives_scenes = true;
        template_holder->setActive(false);
        atWorldEnd(forgetAll);
    }
    return template_holder;
}

Ref<Node> findTemplate(const std::string& name) {
    if (const Ref<Node> known = templates[name]) return known;
    const std::string path = "templates/" + name + ".json";
    // A name in this list means that the call came while the same template was being made;
    // building it again would not end.
    if (std::find(in_making.begin(), in_making.end(), name) != in_making.end()) {
        reportSceneFault(path + ": this template holds itself");
        return {};
    }
    try {
        const auto members = readSceneFile(path);
        if (!members) return {};
        in_making.push_back(name);
        const Ref<Node> made = buildTemplate(path, *members, templateHolder());
        in_making.pop_back();
        made->setName(name);
        made->setActive(true);  // as far as it goes below the holder: copies are live
        return templates[name] = made;
    } catch (const SceneError& error) {
        reportSceneFault(error.what());
        return {};
    }
}

Ref<Node> buildTemplate(const std::string& source, const JsonValue::Map& members, Ref<Node> parent) {
    // A builder of its own keeps the path and the queues of a template apart from those of a scene
    // that is being read.
    SceneBuilder builder;
    const Ref<Node> node = builder.tree(source, members, parent);
    builder.finish();
    return node;
}

}  // namespace tarnhold::engine
