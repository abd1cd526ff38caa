#pragma once

#include <deque>
#include <set>
#include <string>
#include <unordered_set>
#include <utility>
#include <vector>

#include "core/codec/JsonObject.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

// Makes nodes and components from scene files. All that one builder makes is inactive until finish() has joined it, so
// that onCreated finds every field set. What is wrong in a file is reported with its place, and the rest goes on.
class SceneBuilder {
public:
    using Map = JsonValue::Map;

    // A screen, from scenes/<class>.json. A class without parts needs no file.
    Ref<Node> screen(const std::string& class_name, Ref<Node> parent);
    // The node that a template file describes.
    Ref<Node> tree(const std::string& path, const Map& members, Ref<Node> parent);
    // Joins the parts to each other and tells the components that they are loaded.
    void finish();

private:
    using Path = std::vector<std::string>;  // a file, and the members that lead to a place in it

    // A component whose members have been read.
    struct Filled {
        Ref<Component> component;
        JsonValue unseen;  // the "@unseen" that holds for it
        Path path;
    };
    // A field that refers to what lies elsewhere.
    struct Link {
        void* place;
        const FieldType* type;
        Ref<Node> from;
        std::string path, where;
    };
    // A field that no file sets, for a component on the same node.
    struct Companion {
        void* place;
        const ComponentType* type;
        Ref<Node> node;
    };

    void follow(const Link& link);

    // nodes
    void readNode(Node& node, const Map& members);
    void readMembers(Node& node, Component* main, const Map& members);
    void readMore(Node& node, const JsonValue& list, bool under);

    // components
    void readComponent(Node& node, Component* main, const ComponentType& type, const Map& members, const Map& around);
    void fill(Component& component, const Map& members, const JsonValue& unseen_around = {});
    Component& child(const std::string& name, const ComponentType& type, Node& parent, const Map& members);
    Component& companion(Node& node, const ComponentType& type);

    // fields
    bool readField(Component& owner, const std::string& name, const JsonValue& value);
    void readValue(const FieldType& type, void* place, const JsonValue& value, const std::string& name, Node& parent,
                   Component& owner);
    void readRecord(const FieldType& type, void* place, const Map& members, const std::string& name, Node& parent,
                    Component& owner);
    void readReference(const FieldType& type, void* place, const JsonValue& value, const std::string& name,
                       Node& parent, Component& owner);
    Handle makePart(std::string_view class_name, const std::string& name, Node& parent, const Map& members);
    void checkLeftOut(Component& component, const Map& members, const JsonValue& unseen);
    void checkUnseen(const JsonValue& unseen, const std::string& name, const char* mistake);

    // buttons
    void readClick(Node& node, const std::string& text);
    void bind(Ref<Node> node, Component& target, const Operation& operation, int number);
    void bindByName(Component& component, const JsonValue& unseen);

    // mistakes
    template <class F>
    void attempt(F&& step);
    template <class F>
    void at(const std::string& member, F&& step);
    std::string where() const;

    Path _path;  // of what is being read
    std::deque<Filled> _filled;
    std::vector<Link> _links;
    std::vector<Companion> _companions;
    std::unordered_set<const Component*> _taken;                      // companions that a field refers to
    std::set<std::pair<const Component*, std::string_view>> _called;  // operations that have a button
};

// What was wrong in the files read so far, each with file, member and reason.
const std::vector<std::string>& sceneFaults();
void reportSceneFault(const std::string& fault);

}  // namespace tarnhold::engine
