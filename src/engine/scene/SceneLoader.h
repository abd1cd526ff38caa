#pragma once

#include <string>
#include <string_view>

#include "core/JsonObject.h"
#include "engine/Node.h"

namespace tarnhold::engine {

// Replaces all nodes but those that survive scenes by the screens that data/scenes/<name>.json lists: class names, and
// objects of a class and the list of those that lie below it. They become active in this order.
void loadScene(const std::string& name);

// One more screen, from its file or from its FIELDS, active at once.
Ref<Component> makeScreen(const std::string& class_name, Ref<Node> parent = {});
template <class T>
Ref<T> makeScreen(Ref<Node> parent = {}) {
    return makeScreen(std::string(className<T>()), parent).template as<T>();
}

// The node of data/templates/<name>.json: hidden, to be copied. None when there is no such file.
Ref<Node> findTemplate(const std::string& name);
// From the members of such a file that comes from elsewhere, inactive.
Ref<Node> buildTemplate(const std::string& source, const JsonValue::Map& members, Ref<Node> parent);

// Sets fields as a scene file does. The source is named in what is reported.
void setFields(Ref<Component> component, const std::string& source, const JsonValue::Map& members);

// What was wrong in the files read so far: file, member and reason.
const std::vector<std::string>& sceneFaults();

}  // namespace tarnhold::engine
