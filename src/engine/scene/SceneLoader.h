#pragma once

#include <string>
#include <string_view>

#include "core/codec/JsonObject.h"
#include "engine/objects/Node.h"

// What a scene or template file may say, all of it optional:
//
//     { "@canvas": "PuppetOverlay 20", "@color": "#101820e0",       // the node: see NodeProperty.cpp
//       "btn_buy": { "@rect": [0, -200, 160, 40], "label": "Buy" },   // a field: a child, made here
//       "tr_target": "/UIAccount/icon_gold",                          // a node made elsewhere
//       "source_item": "templates/shop_item",
//       "clr_title": ["#ffd070", [2, 1.5, 1, 1]], "zoom_type": "backOut", "sprite_on": "Btn_Play",
//       "Animator": { ... },                                          // a further component
//       "@more": [ { "@rect": [0, 230, 300, 30], "@click": "OnTab 2", "Text": { "text": "Menu" } } ] }
//
// "@like": "templates/unit" starts from another file. A field that is left out is a mistake, unless "@unseen" lists it.
// docs/scenes.md tells all of it.

namespace tarnhold::engine {

// Replaces all nodes but those that survive scenes by the screens that data/scenes/<name>.json lists: class names, and
// objects of a class and the list of those that lie below it. "@other" stands for the entries of other.json. They
// become active in this order.
void loadScene(const std::string& name);

// One more screen, active at once.
Ref<Component> makeScreen(const std::string& class_name, Ref<Node> parent = {});
template <class T>
Ref<T> makeScreen(Ref<Node> parent = {}) {
    return makeScreen(std::string(className<T>()), parent).template as<T>();
}

// The hidden node below which templates wait.
Ref<Node> templateHolder();
// The node of data/templates/<name>.json: hidden, to be copied. Returns none when there is no such file.
Ref<Node> findTemplate(const std::string& name);
// From the members of such a file that comes from elsewhere, inactive.
Ref<Node> buildTemplate(const std::string& source, const JsonValue::Map& members, Ref<Node> parent);

// What was wrong in the files read so far: file, member and reason.
const std::vector<std::string>& sceneFaults();

}  // namespace tarnhold::engine
