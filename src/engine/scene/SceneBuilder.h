#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include "core/codec/JsonObject.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

// Makes nodes and components from scene files and, where these leave something out, from the FIELDS and BUTTONS of the
// classes. All that one builder makes is inactive until finish() has joined it, so that onCreated finds every field
// set. What is wrong in a file is reported with its place, and the rest goes on.
class SceneBuilder {
public:
    using Map = JsonValue::Map;

    // A screen, from scenes/<class>.json where there is such a file.
    Ref<Node> screen(const std::string& class_name, Ref<Node> parent);
    // The node that a template file describes.
    Ref<Node> tree(const std::string& path, const Map& members, Ref<Node> parent);
    // Links what lies elsewhere and tells the components that they are loaded.
    void finish();

private:
    // Where the made parts of a node go: they flow on it, or on a node made for them at the first one.
    struct Bed {
        enum class Kind : std::uint8_t { flow, hidden, panel };
        Ref<Node> node;
        Kind kind = Kind::flow;
        Ref<Node> made;

        bool unseen() const { return kind == Kind::hidden; }
    };
    // A component in the making, and those in which it lies.
    struct Owner {
        Component* component = nullptr;
        Owner* above = nullptr;
        std::vector<std::string> clicked;   // operations that the file has given a control
        std::vector<std::string> files;     // fields that it has set
        const JsonValue* unseen = nullptr;  // what it leaves out on purpose
    };
    struct Link {
        void* place;
        const FieldType* type;
        Ref<Node> from;
        std::string path, where;
    };
    struct Instance {
        void* place;
        const ComponentType* type;
    };

    Component& add(Node& node, const ComponentType& type);
    // One that stands on the node already, but in no field.
    Component* freeOne(const Node& node, const ComponentType& type) const;
    void filled(Ref<Component> component) { _filled.push_back({component, _source}); }
    void fill(Component& component, const Map* members, Owner* above, Bed bed);
    void fill(Owner& owner, const Map* members, Bed bed);

    // what the file says
    void readNode(Node& node, const Map& members);
    void readBacking(Node& node, const Map& members);
    bool readMembers(Node& node, Component* main, const Map& members, Owner* owner);
    bool readField(Owner& owner, const std::string& name, const JsonValue& value);
    void readValue(const FieldType& type, void* place, const JsonValue& value, const std::string& name, Node& parent,
                   Owner& owner);
    void readReference(const FieldType& type, void* place, const JsonValue& value, const std::string& name,
                       Node& parent, Owner& owner);
    void readFurther(Node& node, const ComponentType& type, const Map& fields, const Map& around, const Component* main,
                     Owner* owner);
    void readMore(Node& node, const JsonValue& list, Owner* owner, bool under);
    void readClick(Node& node, const std::string& text, Owner* owner);

    // what it doesn't
    Node& place(Bed& bed);
    void checkLeftOut(const Owner& owner, const std::string& name, const char* reason);
    void makeFields(Owner& owner, Bed& bed);
    void makeValue(const FieldType& type, void* place, const std::string& name, Owner& owner, Bed& bed);
    void makeReference(const FieldType& type, void* place, const std::string& name, Owner& owner, Bed& bed);
    void makeRows(const FieldType& type, Component& list, Owner& owner);
    void makeButtons(Owner& owner, Bed& bed);
    Component& child(const std::string& name, const ComponentType& type, Node& parent, const Map* members,
                     Owner* owner);
    void bind(Ref<Node> node, Component& target, const Operation& operation, int number);

    template <class F>
    void at(const std::string& member, F&& step);
    void report(const std::string& reason) const;
    std::string where() const;

    std::shared_ptr<const std::string> _source;
    std::vector<std::string> _path;
    std::vector<Link> _links;
    std::vector<Instance> _instances;
    std::unordered_map<const ComponentType*, Component*> _single;
    // What is yet to be told that it is loaded, and where it was read from.
    struct Filled {
        Ref<Component> component;
        std::shared_ptr<const std::string> source;
    };
    std::vector<Filled> _filled;
    std::unordered_set<const Object*> _held;  // of those that act below: the ones that a field refers to
};

// What was wrong in the files read so far, each with file, member and reason.
const std::vector<std::string>& sceneFaults();
void reportSceneFault(const std::string& fault);

// "btn_synthesis_cost" is "Synthesis cost", "OnBtnResetMaterial" is "Reset material".
std::string inWords(std::string_view name);

}  // namespace tarnhold::engine
