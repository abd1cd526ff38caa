/*
 * Turns the members of a scene file into nodes and components. screen() and tree() make the root,
 * readNode() takes the members that begin with @, and readMembers() goes down the file through
 * fields, components and lists of further nodes. What cannot be settled while reading is queued:
 * references to other places in _links, companions left out in _companions, filled components in
 * _filled. finish() works off these queues, so it must come after the last screen() or tree() and
 * before the nodes are activated. _path follows the reading, so that a mistake is reported with
 * its place.
 */
#include "engine/scene/SceneBuilder.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "engine/animation/Motion.h"
#include "engine/picture/Canvas.h"
#include "engine/scene/FieldValue.h"
#include "engine/scene/NodeProperty.h"
#include "engine/scene/SceneFile.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Layout.h"

namespace tarnhold::engine {
namespace {

using Map = JsonValue::Map;
using List = JsonValue::List;

const Map& objectOf(const JsonValue& value) {
    if (const auto* held = std::get_if<Shared<Map>>(&value.content)) return **held;
    throw FormatError("this is no object");
}

const List& listOf(const JsonValue& value) {
    if (const auto* held = std::get_if<Shared<List>>(&value.content)) return **held;
    throw FormatError("this is no list");
}

// What "@unseen" says of a field or an operation.
bool isUnseen(const JsonValue& unseen, const std::string& name) {
    if (std::holds_alternative<std::monostate>(unseen.content)) return false;
    if (const bool* all = std::get_if<bool>(&unseen.content)) return *all;
    return std::ranges::count(valueOf<std::vector<std::string>>(unseen), name) > 0;
}

// The class whose fields the members of a node are, where no field says so.
const ComponentType* statedType(const Map& members) {
    const JsonValue* name = members.find("@as");
    if (!name) return nullptr;
    const ComponentType* type = findType(valueOf<std::string>(*name));
    if (!type || !type->make) throw FormatError("no such component can be made");
    return type;
}

// A field of such a class refers to a component on the same node.
bool isCompanion(const ComponentType& type) {
    return type.acts_below || type.role == Role::canvas || type.role == Role::group;
}

// What has no place of its own flows on its parent.
void letFlow(const Map& members, Node& parent) {
    if (members.contains("@rect") || members.contains("@anchor")) return;
    for (const auto& component : parent.ownComponents())
        if (component->type().role == Role::layout) return;
    const Ref<FlowGroup> flow = parent.add<FlowGroup>();
    // A parent that still has the default size would leave the flow no room, so it grows with what
    // it holds. The parent's own properties were read before its members, so a size from the file
    // is known by now.
    if (parent.size() == Float2()) flow->fit_width = flow->fit_height = true;
}

void fillParent(Node& node) {
    node.setAnchors({0, 0}, {1, 1});
    node.setOffsets({}, {});
}

}  // namespace

// ---- mistakes

// Runs a step of reading; what is wrong in it is told with its place.
template <class F>
void SceneBuilder::attempt(F&& step) {
    // A mistake ends this step and nothing more. Where at() is nested, the innermost one catches,
    // and the steps around it go on with their next member.
    try {
        step();
    } catch (const std::exception& error) {
        reportSceneFault(where() + " " + error.what());
    }
}

template <class F>
void SceneBuilder::at(const std::string& member, F&& step) {
    _path.push_back(member);
    attempt(step);
    _path.pop_back();
}

std::string SceneBuilder::where() const {
    // {"scenes/UIShop.json", "btn_buy", "size"} gives "scenes/UIShop.json: btn_buy.size:", and the
    // file alone gives "scenes/UIShop.json:". _path must hold at least the file.
    std::string text = _path[0] + ":";
    for (std::size_t i = 1; i < _path.size(); ++i) text += (i == 1 ? " " : ".") + _path[i];
    return _path.size() == 1 ? text : text + ":";
}

// ---- files

Ref<Node> SceneBuilder::screen(const std::string& class_name, Ref<Node> parent) {
    const std::string path = "scenes/" + class_name + ".json";
    _path = {path};
    const ComponentType* type = findType(class_name);
    if (!type || !type->make) {
        reportSceneFault(where() + (type ? " this class is abstract" : " there is no component class of this name"));
        return {};
    }
    Shared<Map> members;
    try {
        members = readSceneFile(path);
        // No file counts as an empty object, so that fields left out are still checked. After a
        // faulty file members stays null: the node and its component are made all the same, but
        // not filled, so one fault does not bring a row of others after it.
        if (!members) members = makeShared<Map>();
    } catch (const SceneError& error) {
        reportSceneFault(error.what());
    }
    const Ref<Node> node = Node::make(class_name, parent);
    node->setActive(false);
    fillParent(*node);
    if (members) readNode(*node, *members);
    Component& component = *node->add(*type);
    if (members) fill(component, *members);
    node->setActive(false);  // whatever its "@active" says
    return node;
}

Ref<Node> SceneBuilder::tree(const std::string& path, const Map& members, Ref<Node> parent) {
    _path = {path};
    const Ref<Node> node = Node::make(path, parent);
    node->setActive(false);
    readNode(*node, members);
    readMembers(*node, nullptr, members);
    return node;
}

void SceneBuilder::finish() {
    // This comes first, because bindByName() finds nodes through the fields of a component and
    // passes over empty ones. The members are all read by now, so a companion made from the file
    // is used before a new one is added.
    for (const Companion& each : _companions)
        *static_cast<Handle*>(each.place) = Handle(companion(*each.node, *each.type));
    for (std::size_t i = 0; i < _filled.size(); ++i) {  // it grows by the buttons that are made
        _path = _filled[i].path;
        // bind() may append to _filled during this call. The reference to unseen stays good, since
        // push_back on a deque moves no element; with a vector it could dangle.
        bindByName(*_filled[i].component, _filled[i].unseen);
    }
    // A link may lead to a node that was read after it, even in another screen of the same
    // builder, so none is followed before now.
    for (const Link& link : _links) follow(link);
    for (const Filled& each : _filled) {
        _path = each.path;
        if (each.component) attempt([&] { each.component->onLoaded(); });
    }
}

void SceneBuilder::follow(const Link& link) {
    // "/Top/Bar" is looked up as "Top/Bar" from the top of the scene, "." is the node of the
    // component that holds the field, and other paths start from that node.
    const bool from_top = link.path.starts_with('/');
    const Ref<Node> node = from_top           ? sceneTop().find(std::string_view(link.path).substr(1))
                           : link.path == "." ? link.from
                                              : link.from->find(link.path);
    const std::string_view wanted = link.type->element->name;
    const Object* const found = node ? objectOn(*node, wanted) : nullptr;
    if (!found) return reportSceneFault(link.where + " there is no " + std::string(wanted) + " at " + link.path);
    *static_cast<Handle*>(link.place) = Handle(*found);
    if (auto* const motion = dynamic_cast<Motion*>(Handle(*found).object())) motion->linked_from.push_back(link.from);
}

// ---- nodes

void SceneBuilder::readNode(Node& node, const Map& members) {
    // readComponent() finds the Image made here, so an "Image" member beside "@color" sets this
    // one instead of adding a second.
    if (const JsonValue* color = members.find("@color"))
        at("@color", [&] { node.add<Image>()->color = valueOf<Color>(*color); });
    // This replaces the anchors that screen() or child() may have stretched over the parent: a
    // rectangle without anchors is tied to the middle. It comes before the properties, so that
    // they are set with these anchors in place.
    if (members.contains("@rect") && !members.contains("@anchor")) node.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    const auto properties = nodeProperties();
    for (const NodeProperty& property : properties) {
        const std::string name(property.name);
        const JsonValue* value = property.set ? members.find(name) : nullptr;
        if (value) at(name, [&] { property.set(node, *value); });
    }
    for (const auto& [name, value] : members)
        if (name.starts_with('@') && std::ranges::find(properties, name, &NodeProperty::name) == properties.end())
            at(name, [] { throw FormatError("a node has no such property"); });
}

// The members of a node are fields of its main component, if it has one, or further components. "@click" and the nodes
// below come last, since they call operations of these.
void SceneBuilder::readMembers(Node& node, Component* main, const Map& members) {
    const ComponentType* stated = nullptr;
    at("@as", [&] { stated = statedType(members); });
    // Where "@as" chose the class for a Graphic field, makePart() has already made main of that
    // class. The members then belong to main, and no second component is made.
    if (stated && main && stated->matches(*main)) stated = nullptr;
    Map of_stated;
    for (const auto& [name, value] : members) {
        if (name.starts_with('@')) continue;
        at(name, [&, &name = name, &value = value] {
            // The order decides what a name means: a field of the main component, then something
            // its onMember() takes, then a component class, and last a field of the stated class.
            // What fits none of these is a mistake.
            if (main && (readField(*main, name, value) || main->onMember(name, value))) return;
            if (const ComponentType* type = findType(name); type && type->make)
                readComponent(node, main, *type, objectOf(value), members);
            else if (stated)
                of_stated.set(name, value);
            else
                throw FormatError("there is no such member" + (main ? " of " + std::string(main->type().name) : ""));
        });
    }
    // The members are gathered first, so that the stated component is filled once. "@unseen" is
    // not among them, since names with @ are skipped above; readComponent() takes it from the
    // members around.
    if (stated) readComponent(node, main, *stated, of_stated, members);
    if (const JsonValue* click = members.find("@click"))
        at("@click", [&] { readClick(node, valueOf<std::string>(*click)); });
    for (const std::string name : {"@under", "@more"})
        if (const JsonValue* more = members.find(name)) at(name, [&] { readMore(node, *more, name == "@under"); });
}

void SceneBuilder::readMore(Node& node, const JsonValue& list, bool under) {
    int number = 0;
    for (const JsonValue& entry : listOf(list)) {
        at(std::to_string(number), [&] {
            const Map& members = objectOf(entry);
            const Ref<Node> made = Node::make(under ? "under" : "more", &node);
            // Entries of "@under" get the indices 0, 1 and so on, so they keep their order and go
            // in front of the nodes that fields have made before. Those of "@more" stay where
            // Node::make() puts them.
            if (under) made->setSiblingIndex(number);
            letFlow(members, node);
            readNode(*made, members);
            readMembers(*made, nullptr, members);
        });
        ++number;
    }
}

// ---- components

// A member that is named like a class tells of the main component, if that is such a picture, else of one beside it.
void SceneBuilder::readComponent(Node& node, Component* main, const ComponentType& type, const Map& members,
                                 const Map& around) {
    if (main && type.role == Role::graphic && type.matches(*main)) {
        // fill() would be wrong here: main is being filled already, and a second time would list
        // it twice in _filled and call its onLoaded twice.
        readMembers(node, main, members);
        if (members.contains("touchable")) static_cast<Graphic*>(main)->decoration = false;
        return;
    }
    Component* further = nullptr;
    for (const auto& component : node.ownComponents())  // a property of the node may have made it
        if (&component->type() == &type && component.get() != main) further = component.get();
    if (!further) further = node.add(type).get();
    fill(*further, members, around.get("@unseen"));
    if (auto* image = castTo<Image>(*further); image && around.contains("@color")) image->decoration = false;
}

// A component on a node of its own.
Component& SceneBuilder::child(const std::string& name, const ComponentType& type, Node& parent, const Map& members) {
    const Ref<Node> node = Node::make(name, &parent);
    // The size is set before readNode(), so that the file can change it. The component is returned
    // with its fields unread; makePart() fills it.
    if (type.natural_size == whole_parent)
        fillParent(*node);
    else
        node->setSize(type.natural_size);
    readNode(*node, members);
    return *node->add(type);
}

// The component of this class on the node that no other field refers to; a new one where there is none.
Component& SceneBuilder::companion(Node& node, const ComponentType& type) {
    // A component that a field already holds is passed over, so two fields of the same class on
    // one node get two components instead of sharing one.
    Component* free = nullptr;
    for (const auto& component : node.ownComponents())
        if (!free && &component->type() == &type && !_taken.contains(component.get())) free = component.get();
    if (!free) free = node.add(type).get();
    _taken.insert(free);
    return *free;
}

void SceneBuilder::fill(Component& component, const Map& members, const JsonValue& unseen_around) {
    const JsonValue unseen = members.get("@unseen", unseen_around);
    // This is set before the members are read, since readComponent() may clear it again for a
    // picture described further in. Classes that fill their parent keep the value they have.
    if (auto* graphic = castTo<Graphic>(component); graphic && component.type().natural_size != whole_parent)
        graphic->decoration = !members.contains("touchable");
    readMembers(*component.node(), &component, members);
    checkLeftOut(component, members, unseen);
    _filled.push_back({&component, unseen, _path});
}

// ---- fields

bool SceneBuilder::readField(Component& owner, const std::string& name, const JsonValue& value) {
    for (const ComponentType::Fields& part : owner.type().fields) {
        for (const Field& field : part.own) {
            if (field.name != name) continue;
            readValue(*field.type, field.at(part.record(owner)), value, name, *owner.node(), owner);
            return true;
        }
    }
    return false;
}

void SceneBuilder::readValue(const FieldType& type, void* place, const JsonValue& value, const std::string& name,
                             Node& parent, Component& owner) {
    if (!holdsReferences(type)) return setFieldValue(type, place, value);
    if (isReference(type)) return readReference(type, place, value, name, parent, owner);
    if (type.kind == FieldKind::record) return readRecord(type, place, objectOf(value), name, parent, owner);
    const List& list = listOf(value);
    if (type.fixed_size && list.size() > type.count(place)) throw FormatError("this list is too long");
    // The list gets its size before the first element is read: _links and _companions keep
    // addresses of elements until finish(), and a later resize could move them.
    if (!type.fixed_size) type.resize(place, list.size());
    for (std::size_t i = 0; i < list.size(); ++i) {
        const std::string element = name + "_" + std::to_string(i);
        at(std::to_string(i), [&] { readValue(*type.element, type.at(place, i), list[i], element, parent, owner); });
    }
}

// A record with references is a node, below which its parts lie.
void SceneBuilder::readRecord(const FieldType& type, void* place, const Map& members, const std::string& name,
                              Node& parent, Component& owner) {
    const Ref<Node> node = Node::make(name, &parent);
    readNode(*node, members);
    Map others = members;
    type.record().each(place, [&](const Field& field, void* field_place) {
        const std::string member(field.name);
        const JsonValue* value = members.find(member);
        // A plain field may be left out and keeps its value. One that holds references must be
        // there, and "@unseen" does not excuse it in a record.
        if (!value && !holdsReferences(*field.type)) return;
        at(member, [&] {
            if (!value) throw FormatError("the file leaves this field out");
            readValue(*field.type, field_place, *value, member, *node, owner);
        });
        // The member is removed after a failed reading too, or readMembers() would report it again
        // as unknown.
        others.remove(member);
    });
    readMembers(*node, nullptr, others);
}

void SceneBuilder::readReference(const FieldType& type, void* place, const JsonValue& value, const std::string& name,
                                 Node& parent, Component& owner) {
    if (std::holds_alternative<std::monostate>(value.content)) return;
    if (const auto* path = std::get_if<std::string>(&value.content)) {
        if (path->starts_with("templates/")) return setFieldValue(type, place, value);
        // The target may not exist yet, so the link waits for finish(). The place is noted as text
        // now, while _path still leads to this field.
        _links.push_back({place, &type, owner.node(), *path, where()});
        return;
    }
    const Map& members = objectOf(value);
    letFlow(members, parent);
    *static_cast<Handle*>(place) = makePart(type.element->name, name, parent, members);
}

// The node or component that a field of this class refers to.
Handle SceneBuilder::makePart(std::string_view class_name, const std::string& name, Node& parent, const Map& members) {
    if (class_name == "Node") {
        const Ref<Node> node = Node::make(name, &parent);
        readNode(*node, members);
        readMembers(*node, nullptr, members);
        return Handle(*node);
    }
    const ComponentType* type = findType(class_name);
    // The class of the field leaves open which picture is meant, so "@as" chooses the one to make;
    // without it an Image is made.
    if (class_name == "Graphic") type = members.contains("@as") ? statedType(members) : findType("Image");
    if (!type || !type->make) throw FormatError("no " + std::string(class_name) + " can be made");
    const bool on_parent = isCompanion(*type) && !members.contains("@rect");
    Component& component = on_parent ? companion(parent, *type) : child(name, *type, parent, members);
    fill(component, members);
    return Handle(component);
}

// What the file leaves out is a mistake, unless "@unseen" names it. Only companions need no mention.
void SceneBuilder::checkLeftOut(Component& component, const Map& members, const JsonValue& unseen) {
    const auto& parts = component.type().fields;
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) {  // those of the bases were declared first
        if (part->makes_parts) continue;
        for (const Field& field : part->own) {
            if (!holdsReferences(*field.type) || members.contains(std::string(field.name))) continue;
            const ComponentType* type = isReference(*field.type) ? findType(field.type->element->name) : nullptr;
            // The companion is not looked for at once, since a later member of the node may still
            // describe one that fits. finish() decides when everything is read.
            if (type && isCompanion(*type))
                _companions.push_back({field.at(part->record(component)), type, component.node()});
            else
                checkUnseen(unseen, std::string(field.name), "the file leaves this field out");
        }
    }
}

void SceneBuilder::checkUnseen(const JsonValue& unseen, const std::string& name, const char* mistake) {
    at(name, [&] {
        if (!isUnseen(unseen, name)) throw FormatError(mistake);
    });
}

// ---- buttons

namespace {

// What a field and the operation of its button have in common: btn_buy and OnBtnBuy.
std::string bareName(std::string_view name) {
    // "OnBtnBuy" loses its "On", becomes "btnbuy" and then "buy"; "btn_buy" becomes "btnbuy" and
    // then "buy" as well.
    if (name.starts_with("On")) name.remove_prefix(2);
    std::string bare;
    for (const char c : name)
        if (c != '_') bare += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    for (const std::string_view part : {"btn", "click"})
        if (const std::size_t at = bare.find(part); at != bare.npos) bare.erase(at, part.size());
    return bare;
}

Ref<Node> fieldNamedLike(std::string_view operation, Component& component) {
    for (const ComponentType::Fields& part : component.type().fields) {
        for (const Field& field : part.own) {
            if (!isReference(*field.type) || bareName(field.name) != bareName(operation)) continue;
            Object* const object = static_cast<Handle*>(field.at(part.record(component)))->object();
            if (!object) continue;
            return field.type->element->name == "Node" ? Ref<Node>(static_cast<Node*>(object))
                                                       : static_cast<Component*>(object)->node();
        }
    }
    return {};
}

}  // namespace

// "OnBtnBuy" or "OnBtnBuy 2": an operation of the nearest component around that lists it.
void SceneBuilder::readClick(Node& node, const std::string& text) {
    // "OnBtnBuy 2" is split at 8 into the name and the number 2. Without a space the name is the
    // whole text and the number stays 0. With "2x" the reading stops before the x, which is a
    // mistake.
    const std::size_t space = std::min(text.find(' '), text.size());
    const std::string name = text.substr(0, space);
    int number = 0;
    const char* const end = text.data() + text.size();
    if (space < text.size() && std::from_chars(text.data() + space + 1, end, number).ptr != end)
        throw FormatError("behind the operation stands no whole number");
    // The search goes from the node itself upwards. An owner is put on its node before its members
    // are read, so it is already there to be found.
    for (Ref<Node> at = &node; at; at = at->parent())
        for (const auto& component : at->ownComponents())
            for (const Operation& operation : component->type().buttons)
                if (operation.name == name) return bind(&node, *component, operation, number);
    throw FormatError("no component around has a button operation " + name);
}

// Through the control of the node; a plain picture becomes a button.
void SceneBuilder::bind(Ref<Node> node, Component& target, const Operation& operation, int number) {
    Ref<Control> control = node->get<Control>();
    if (!control) {
        control = node->add<Button>();
        // The new button did not go through fill(), so it is listed here; otherwise it would miss
        // bindByName() and onLoaded().
        _filled.push_back({control, {}, _path});
    }
    control->presses.push_back({&target, std::string(operation.name), number});
    // This keeps bindByName() from giving the operation a second button. Several "@click" members
    // may still name the same operation, since each adds its own press.
    _called.emplace(&target, operation.name);
}

// An operation that no "@click" names is called by the field that is named like it: OnBtnBuy by btn_buy.
void SceneBuilder::bindByName(Component& component, const JsonValue& unseen) {
    for (const Operation& operation : component.type().buttons) {
        // The insertion is also the test: it fails when an "@click" has already bound the
        // operation.
        if (!_called.emplace(&component, operation.name).second) continue;
        if (const Ref<Node> node = fieldNamedLike(operation.name, component))
            bind(node, component, operation, 0);
        else
            checkUnseen(unseen, std::string(operation.name), "nothing in the file calls this operation");
    }
}

}  // namespace tarnhold::engine
