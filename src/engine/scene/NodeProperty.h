#pragma once

#include <span>
#include <string_view>

#include "core/codec/JsonObject.h"

namespace tarnhold::engine {

class Node;

// What a file says of a node itself, by members that begin with @.
struct NodeProperty {
    std::string_view name;
    void (*set)(Node& node, const JsonValue& value) = nullptr;  // null: the builder's own business
};

// In the order in which they are set, whatever the order in the file.
std::span<const NodeProperty> nodeProperties();

}  // namespace tarnhold::engine
