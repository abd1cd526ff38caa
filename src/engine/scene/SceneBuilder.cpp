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
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"

namespace tarnhold::engine {
namespace {

using Map = JsonValue::Map;
using List = JsonValue::List;

constexpr float account_bar = 45, menu_bar = 70;  // what a screen without file leaves free
constexpr Color panel_color = Color::fromBytes(22, 30, 42, 245), frame_color{1, 1, 1, 0.05f};
constexpr Float2 plain_size{40, 40};
constexpr std::size_t made_elements = 4;

const Map* objectIn(const JsonValue& value) {
    const auto* held = std::get_if<Shared<Map>>(&value.content);
    return held ? held->get() : nullptr;
}

const Map& objectOf(const JsonValue& value) {
    if (const Map* object = objectIn(value)) return *object;
    throw FormatError("this is no object");
}

const List& listOf(const JsonValue& value) {
    if (const auto* held = std::get_if<Shared<List>>(&value.content)) return **held;
    throw FormatError("this is no list");
}

// What a field and the operation of its button have in common: btn_buy and OnBtnBuy.
std::string bareName(std::string_view name) {
    if (name.starts_with("On")) name.remove_prefix(2);
    std::string bare;
    for (const char c : name)
        if (c != '_') bare += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    for (const std::string_view part : {"btn", "click"})
        if (const std::size_t at = bare.find(part); at != bare.npos) bare.erase(at, part.size());
    return bare;
}

bool isSource(const std::string& name) {
    return name.find("source") != name.npos;
}

// The operations that a node and what "@under" and "@more" put on it call.
std::vector<std::string> clicksIn(const Map& members) {
    std::vector<std::string> clicks;
    if (const JsonValue* click = members.find("@click"))
        if (const auto* text = std::get_if<std::string>(&click->content))
            clicks.push_back(text->substr(0, text->find(' ')));
    for (const char* name : {"@under", "@more"}) {
        const JsonValue* more = members.find(name);
        const auto* list = more ? std::get_if<Shared<List>>(&more->content) : nullptr;
        if (!list) continue;
        for (const JsonValue& entry : **list)
            if (const Map* below = objectIn(entry))
                for (std::string& click : clicksIn(*below)) clicks.push_back(std::move(click));
    }
    return clicks;
}

// The class whose fields the members of a node are, where no field says so.
const ComponentType* statedType(const Map& members) {
    const JsonValue* name = members.find("@as");
    if (!name) return nullptr;
    const ComponentType* type = findType(valueOf<std::string>(*name));
    if (!type || !type->make) throw FormatError("no such component can be made");
    return type;
}

void stretch(Node& node, Float2 min = {}, Float2 max = {}) {
    node.setAnchors({0, 0}, {1, 1});
    node.setOffsets(min, max);
}

// Groups below which no more than one of a kind makes sense, and what asks for it.
bool isBelow(const ComponentType& type) {
    return type.acts_below || type.role == Role::canvas || type.role == Role::group;
}

void flowOn(Node& node) {
    for (const auto& component : node.ownComponents())
        if (component->type().role == Role::layout) return;
    const Ref<FlowGroup> flow = node.add<FlowGroup>();
    if (node.size() == Float2()) flow->fit_width = flow->fit_height = true;
}

}  // namespace

std::string inWords(std::string_view name) {
    static constexpr std::string_view openings[]{"On",   "UI",     "Btn",     "btn_",    "txt_",   "text_", "img_",
                                                 "lbl_", "label_", "toggle_", "slider_", "input_", "obj_",  "tr_"};
    for (const std::string_view opening : openings)
        if (name.size() > opening.size() && name.starts_with(opening)) name.remove_prefix(opening.size());
    std::string words;
    char before = ' ';
    for (const char c : name) {
        const bool capital = std::isupper(static_cast<unsigned char>(c)) != 0;
        if (c == '_' || (capital && std::islower(static_cast<unsigned char>(before)))) words += ' ';
        if (c != '_') words += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
        before = c;
    }
    if (!words.empty()) words[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(words[0])));
    return words;
}

// Runs one step of reading; what is wrong in it is told with the member's place.
template <class F>
void SceneBuilder::at(const std::string& member, F&& step) {
    _path.push_back(member);
    try {
        step();
    } catch (const std::exception& error) {
        report(error.what());
    }
    _path.pop_back();
}

std::string SceneBuilder::where() const {
    std::string text = *_source + ":";
    for (const std::string& member : _path) text += (&member == &_path.front() ? " " : ".") + member;
    return _path.empty() ? text : text + ":";
}

void SceneBuilder::report(const std::string& reason) const {
    reportSceneFault(where() + " " + reason);
}

Ref<Node> SceneBuilder::screen(const std::string& class_name, Ref<Node> parent) {
    _source = std::make_shared<std::string>("scenes/" + class_name + ".json");
    const ComponentType* type = findType(class_name);
    if (!type || !type->make) {
        report(type ? "this class is abstract" : "there is no component class of this name");
        return {};
    }
    const Ref<Node> node = Node::make(class_name, parent);
    node->setActive(false);
    stretch(*node);
    Shared<Map> members;
    try {
        members = readSceneFile(*_source);
    } catch (const SceneError& error) {
        reportSceneFault(error.what());
    }
    if (members) {
        readBacking(*node, *members);
        readNode(*node, *members);
    }
    Component& component = add(*node, *type);
    const bool has_parts =
        !type->buttons.empty() || std::any_of(type->fields.begin(), type->fields.end(), [](auto& part) {
            return std::any_of(part.own.begin(), part.own.end(),
                               [](const Field& field) { return holdsReferences(*field.type); });
        });
    const bool panel = !members && !type->bare_screen && has_parts;
    fill(component, members.get(), nullptr,
         {node,
          members ? Bed::Kind::hidden
          : panel ? Bed::Kind::panel
                  : Bed::Kind::flow,
          {}});
    node->setActive(false);
    return node;
}

Ref<Node> SceneBuilder::tree(const std::string& path, const Map& members, Ref<Node> parent) {
    _source = std::make_shared<std::string>(path);
    const Ref<Node> node = Node::make(path, parent);
    node->setActive(false);
    readBacking(*node, members);
    readNode(*node, members);
    readMembers(*node, nullptr, members, nullptr);
    return node;
}

Component& SceneBuilder::add(Node& node, const ComponentType& type) {
    Component& component = *node.add(type);
    if (type.single_instance) _single.emplace(&type, &component);
    return component;
}

Component* SceneBuilder::freeOne(const Node& node, const ComponentType& type) const {
    for (const auto& component : node.ownComponents())
        if (&component->type() == &type && !_held.contains(component.get())) return component.get();
    return nullptr;
}

// All fields and buttons of a component: from the file first, then what that leaves out.
void SceneBuilder::fill(Component& component, const Map* members, Owner* above, Bed bed) {
    Owner owner{&component, above, {}, {}};
    fill(owner, members, bed);
}

void SceneBuilder::fill(Owner& owner, const Map* members, Bed bed) {
    Component& component = *owner.component;
    if (members && members->contains("@unseen")) owner.unseen = members->find("@unseen");
    if (auto* graphic = castTo<Graphic>(component); graphic && members && component.type().natural_size != whole_parent)
        graphic->decoration = !members->contains("touchable");
    const bool authored = members && readMembers(*component.node(), &component, *members, &owner);
    if (authored && bed.kind == Bed::Kind::flow) bed.kind = Bed::Kind::hidden;
    makeFields(owner, bed);
    makeButtons(owner, bed);
    filled(&component);
}

// ---- what the file says

void SceneBuilder::readBacking(Node& node, const Map& members) {
    if (const JsonValue* color = members.find("@color"))
        at("@color", [&] { node.add<Image>()->color = valueOf<Color>(*color); });
}

void SceneBuilder::readNode(Node& node, const Map& members) {
    const auto properties = nodeProperties();
    if (members.contains("@rect") && !members.contains("@anchor")) node.setAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    for (const NodeProperty& property : properties) {
        const std::string name(property.name);
        const JsonValue* value = property.set ? members.find(name) : nullptr;
        if (value) at(name, [&] { property.set(node, *value); });
    }
    for (const auto& [name, value] : members) {
        const auto same = [&, &name = name](const NodeProperty& property) { return property.name == name; };
        if (name.starts_with('@') && std::none_of(properties.begin(), properties.end(), same))
            at(name, [] { throw FormatError("a node has no such property"); });
    }
}

// Answers whether it has made parts. Controls come last, since they call the components of the node as well.
bool SceneBuilder::readMembers(Node& node, Component* main, const Map& members, Owner* owner) {
    bool made = false;
    const ComponentType* stated = nullptr;
    at("@as", [&] { stated = statedType(members); });
    if (stated && main && stated->matches(*main)) stated = nullptr;
    Map of_stated;
    for (const auto& [name, value] : members) {
        if (name.starts_with('@')) continue;
        at(name, [&, &name = name, &value = value] {
            if (main && readField(*owner, name, value)) {
                made = made || objectIn(value) || std::holds_alternative<Shared<List>>(value.content);
            } else if (main && main->onMember(name, value)) {
            } else if (const ComponentType* type = findType(name); type && type->make) {
                if (main && type->role == Role::graphic && type->matches(*main)) {
                    readMembers(node, main, objectOf(value), owner);
                    if (objectOf(value).contains("touchable")) static_cast<Graphic*>(main)->decoration = false;
                } else {
                    readFurther(node, *type, objectOf(value), members, main, owner);
                }
            } else if (stated) {
                of_stated.set(name, value);
            } else {
                throw FormatError("there is no such member" + (main ? " of " + std::string(main->type().name) : ""));
            }
        });
    }
    if (stated) readFurther(node, *stated, of_stated, members, main, owner);
    if (const JsonValue* click = members.find("@click"))
        at("@click", [&] { readClick(node, valueOf<std::string>(*click), owner); });
    for (const std::string name : {"@under", "@more"}) {
        const JsonValue* more = members.find(name);
        if (!more) continue;
        at(name, [&] { readMore(node, *more, owner, name == "@under"); });
        made = true;
    }
    return made;
}

// A component beside the main one of its node.
void SceneBuilder::readFurther(Node& node, const ComponentType& type, const Map& fields, const Map& around,
                               const Component* main, Owner* owner) {
    Component* there = nullptr;  // one that a property of the node has made
    for (const auto& component : node.ownComponents())
        if (&component->type() == &type && component.get() != main) there = component.get();
    if (there) std::erase_if(_filled, [&](const Filled& each) { return each.component.get() == there; });
    Owner own{there ? there : &add(node, type), owner, clicksIn(around), {}, around.find("@unseen")};
    fill(own, &fields, {&node, Bed::Kind::flow, {}});
    if (auto* image = castTo<Image>(*own.component); image && around.contains("@color")) image->decoration = false;
}

bool SceneBuilder::readField(Owner& owner, const std::string& name, const JsonValue& value) {
    for (const ComponentType::Fields& part : owner.component->type().fields) {
        for (const Field& field : part.own) {
            if (field.name != name) continue;
            owner.files.push_back(name);
            readValue(*field.type, field.at(part.record(*owner.component)), value, name, *owner.component->node(),
                      owner);
            return true;
        }
    }
    return false;
}

void SceneBuilder::readValue(const FieldType& type, void* place, const JsonValue& value, const std::string& name,
                             Node& parent, Owner& owner) {
    if (isReference(type)) return readReference(type, place, value, name, parent, owner);
    if (!holdsReferences(type)) return setFieldValue(type, place, value);
    if (type.kind == FieldKind::record) {
        const Map& members = objectOf(value);
        const Ref<Node> node = Node::make(name, &parent);
        readBacking(*node, members);
        readNode(*node, members);
        Bed bed{node, Bed::Kind::flow, {}};
        Map of_node = members;
        type.record().each(place, [&](const Field& field, void* at) {
            const std::string member(field.name);
            if (const JsonValue* set = members.find(member))
                this->at(member, [&] { readValue(*field.type, at, *set, member, *node, owner); });
            else
                makeValue(*field.type, at, member, owner, bed);
            of_node.remove(member);
        });
        readMembers(*node, nullptr, of_node, &owner);
        return;
    }
    const List& list = listOf(value);
    if (type.fixed_size && list.size() > type.count(place)) throw FormatError("this list is too long");
    if (!type.fixed_size) type.resize(place, list.size());
    for (std::size_t i = 0; i < list.size(); ++i) {
        const std::string element = name + "_" + std::to_string(i);
        at(std::to_string(i), [&] { readValue(*type.element, type.at(place, i), list[i], element, parent, owner); });
    }
}

void SceneBuilder::readReference(const FieldType& type, void* place, const JsonValue& value, const std::string& name,
                                 Node& parent, Owner& owner) {
    if (std::holds_alternative<std::monostate>(value.content)) return;
    if (const auto* path = std::get_if<std::string>(&value.content)) {
        if (path->starts_with("templates/")) return setFieldValue(type, place, value);
        _links.push_back({place, &type, owner.component->node(), *path, where()});
        return;
    }
    const Map& members = objectOf(value);
    const std::string_view wanted = type.element->name;
    if (!members.contains("@rect") && !members.contains("@anchor")) flowOn(parent);
    if (wanted == "Node") {
        const Ref<Node> node = Node::make(name, &parent);
        readBacking(*node, members);
        readNode(*node, members);
        readMembers(*node, nullptr, members, &owner);
        *static_cast<Handle*>(place) = Handle(*node);
        return;
    }
    const ComponentType* found = findType(wanted);
    if (found && !found->make && wanted == "Graphic")
        found = members.contains("@as") ? statedType(members) : findType("Image");
    if (!found || !found->make) throw FormatError("no " + std::string(wanted) + " can be made");
    const bool below = isBelow(*found) && !members.contains("@rect");
    Component* const there = below ? freeOne(parent, *found) : nullptr;
    Component& made = there ? *there : below ? add(parent, *found) : child(name, *found, parent, &members, &owner);
    if (there) std::erase_if(_filled, [&](const Filled& each) { return each.component.get() == there; });
    if (below) fill(made, &members, &owner, {&parent, Bed::Kind::flow, {}});
    _held.insert(&made);
    *static_cast<Handle*>(place) = Handle(made);
    if (!members.contains("source")) makeRows(type, made, owner);
}

void SceneBuilder::readMore(Node& node, const JsonValue& list, Owner* owner, bool under) {
    int number = 0;
    for (const JsonValue& entry : listOf(list)) {
        at(std::to_string(number++), [&] {
            const Map& members = objectOf(entry);
            const Ref<Node> made = Node::make(under ? "under" : "more", &node);
            if (under) made->setSiblingIndex(number - 1);
            if (!members.contains("@rect") && !members.contains("@anchor")) flowOn(node);
            readBacking(*made, members);
            readNode(*made, members);
            readMembers(*made, nullptr, members, owner);
        });
    }
}

// "OnBtnBuy" or "OnBtnBuy 2": an operation of the nearest component around that lists it.
void SceneBuilder::readClick(Node& node, const std::string& text, Owner* owner) {
    const std::size_t space = std::min(text.find(' '), text.size());
    const std::string name = text.substr(0, space);
    int number = 0;
    const char* const end = text.data() + text.size();
    if (space < text.size() && std::from_chars(text.data() + space + 1, end, number).ptr != end)
        throw FormatError("behind the operation stands no whole number");
    for (Ref<Node> at = &node; at; at = at->parent()) {
        for (const auto& component : at->ownComponents()) {
            for (const Operation& operation : component->type().buttons) {
                if (operation.name != name) continue;
                for (Owner* each = owner; each; each = each->above)
                    if (each->component == component.get()) each->clicked.push_back(name);
                return bind(&node, *component, operation, number);
            }
        }
    }
    throw FormatError("no component around has a button operation " + name);
}

// ---- what it leaves out

// The node for the next made part.
Node& SceneBuilder::place(Bed& bed) {
    if (bed.made) return *bed.made;
    if (bed.kind == Bed::Kind::flow) {
        flowOn(*bed.node);
        bed.made = bed.node;
    } else if (bed.kind == Bed::Kind::hidden) {
        bed.made = Node::make("rest", bed.node);
        bed.made->stay();
        const Ref<CanvasGroup> group = bed.made->add<CanvasGroup>();
        group->alpha = 0;
        group->catches_touches = group->interactable = false;
    } else {
        const Ref<Node> panel = Node::make("panel", bed.node);
        stretch(*panel, {6, menu_bar}, {-6, -account_bar});
        const Ref<Image> backing = panel->add<Image>();
        backing->color = panel_color;
        backing->round = 12;
        const Ref<Text> title = Node::make("title", panel)->add<Text>();
        title->node()->setAnchors({0, 1}, {1, 1});
        title->node()->setOffsets({10, -38}, {-10, -6});
        title->text = inWords(bed.node->name());
        title->size = 20;
        const Ref<ScrollView> scroll = Node::make("scroll", panel)->add<ScrollView>();
        stretch(*scroll->node(), {6, 6}, {-6, -42});
        scroll->onLoaded();
        const Ref<FlowGroup> flow = scroll->content->add<FlowGroup>();
        flow->fit_height = true;
        flow->margins = {6, 6, 4, 10};
        bed.made = scroll->content;
    }
    return *bed.made;
}

// What nobody would see is a mistake, unless "@unseen" is true or lists it.
void SceneBuilder::checkLeftOut(const Owner& owner, const std::string& name, const char* reason) {
    at(name, [&] {
        if (owner.unseen && std::holds_alternative<bool>(owner.unseen->content) && valueOf<bool>(*owner.unseen)) return;
        const auto names = owner.unseen ? valueOf<std::vector<std::string>>(*owner.unseen) : std::vector<std::string>();
        if (std::find(names.begin(), names.end(), name) == names.end()) throw FormatError(reason);
    });
}

void SceneBuilder::makeFields(Owner& owner, Bed& bed) {
    const auto& parts = owner.component->type().fields;
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) {  // those of the bases were declared first
        if (part->makes_parts) continue;
        for (const Field& field : part->own) {
            if (!holdsReferences(*field.type)) continue;
            const std::string name(field.name);
            if (std::find(owner.files.begin(), owner.files.end(), name) != owner.files.end()) continue;
            const int before = bed.made ? bed.made->childCount() : 0;
            makeValue(*field.type, field.at(part->record(*owner.component)), name, owner, bed);
            if (bed.unseen() && bed.made && bed.made->childCount() > before)
                checkLeftOut(owner, name, "the file leaves this field out");
        }
    }
}

void SceneBuilder::makeValue(const FieldType& type, void* place, const std::string& name, Owner& owner, Bed& bed) {
    if (!holdsReferences(type)) return;
    if (isReference(type)) return makeReference(type, place, name, owner, bed);
    if (type.kind == FieldKind::record) {
        const Ref<Node> node = Node::make(name, &this->place(bed));
        if (isSource(name)) node->setActive(false);
        Bed inner{node, Bed::Kind::flow, {}};
        type.record().each(place, [&](const Field& field, void* at) {
            makeValue(*field.type, at, std::string(field.name), owner, inner);
        });
        return;
    }
    if (!type.fixed_size) type.resize(place, made_elements);
    for (std::size_t i = 0; i < type.count(place); ++i)
        makeValue(*type.element, type.at(place, i), name + "_" + std::to_string(i), owner, bed);
}

void SceneBuilder::makeReference(const FieldType& type, void* place, const std::string& name, Owner& owner, Bed& bed) {
    auto& reference = *static_cast<Handle*>(place);
    const std::string_view wanted = type.element->name;
    if (reference.object() || wanted == "Component") return;
    if (wanted == "Node") {
        const Ref<Node> node = Node::make(name, &this->place(bed));
        flowOn(*node);
        if (isSource(name)) node->setActive(false);
        reference = Handle(*node);
        return;
    }
    const ComponentType* found = findType(wanted);
    if (!found) return at(name, [&] { throw FormatError("the class " + std::string(wanted) + " isn't registered"); });
    if (found->single_instance) {
        _instances.push_back({place, found});
        return;
    }
    if (!found->make) return;
    for (const Owner* each = &owner; each; each = each->above)
        if (found->matches(*each->component)) return;

    if (isBelow(*found)) {
        Node& own = *owner.component->node();
        if (Component* const there = freeOne(own, *found)) {  // the file has put it there
            _held.insert(there);
            reference = Handle(*there);
            return;
        }
        const auto same = [&](const auto& component) { return &component->type() == found; };
        if (std::none_of(own.ownComponents().begin(), own.ownComponents().end(), same)) {
            Component& made = add(own, *found);
            fill(made, nullptr, &owner, {&own, Bed::Kind::flow, {}});
            _held.insert(&made);
            reference = Handle(made);
            return;
        }
    }
    Component& made = child(name, *found, this->place(bed), nullptr, &owner);
    if (isSource(name)) made.node()->setActive(false);
    reference = Handle(made);
    if (auto* text = castTo<Text>(made)) text->text = inWords(name);
    if (auto* button = castTo<Button>(made)) button->label = inWords(name);
    if (auto* field = castTo<InputField>(made)) field->placeholder = inWords(name);
    if (auto* image = castTo<Image>(made)) image->placeholder = true;
    makeRows(type, made, owner);
}

// The template of a list's rows, when the field names their class.
void SceneBuilder::makeRows(const FieldType& type, Component& list, Owner& owner) {
    auto* loop = castTo<LoopScrollRect>(list);
    if (!loop || loop->source || !type.element->element) return;
    const std::string_view wanted = type.element->element->name;
    const ComponentType* rows = findType(wanted);
    if (!rows || !rows->make)
        return at("source", [&] { throw FormatError("no " + std::string(wanted) + " can be made"); });
    loop->source = child("source", *rows, *list.node(), nullptr, &owner).node();
    loop->source->setActive(false);
}

Component& SceneBuilder::child(const std::string& name, const ComponentType& type, Node& parent, const Map* members,
                               Owner* owner) {
    const Ref<Node> node = Node::make(name, &parent);
    if (type.natural_size == whole_parent)
        stretch(*node);
    else if (type.natural_size == Float2() && (type.role == Role::graphic || type.role == Role::renderer))
        node->setSize(plain_size);
    else
        node->setSize(type.natural_size);
    if (members) {
        readBacking(*node, *members);
        readNode(*node, *members);
    }
    const bool around_parts = node->size() == Float2();
    Component& component = add(*node, type);
    if (type.role == Role::layout && around_parts) {
        auto& group = static_cast<LayoutGroup&>(component);
        group.spacing = {4, 4};
        group.fit_width = group.fit_height = true;
    }
    fill(component, members, owner, {node, Bed::Kind::flow, {}});
    if (around_parts && node->childCount() > 1 && !node->get<Graphic>()) {
        const Ref<Image> frame = node->add<Image>();
        frame->color = frame_color;
        frame->round = 6;
        frame->touchable = false;
        if (const auto group = node->get<FlowGroup>()) group->margins = {4, 4, 4, 4};
    }
    return component;
}

// For each operation that no control of the file calls: the field that is named like it, else a new button.
void SceneBuilder::makeButtons(Owner& owner, Bed& bed) {
    Component& component = *owner.component;
    for (const Operation& operation : component.type().buttons) {
        const std::string name(operation.name);
        if (std::find(owner.clicked.begin(), owner.clicked.end(), name) != owner.clicked.end()) continue;
        owner.clicked.push_back(name);  // a base may list it as well
        const std::string bare = bareName(name);
        const int wanted = operation.takes_int ? 4 : 1;
        int bound = 0;
        const auto bindField = [&](const FieldType& type, void* place) {
            Object* object = static_cast<Handle*>(place)->object();
            if (!object) return;
            const Ref<Node> node = type.element->name == "Node" ? Ref<Node>(static_cast<Node*>(object))
                                                                : static_cast<Component*>(object)->node();
            bind(node, component, operation, bound++);
        };
        for (const ComponentType::Fields& part : component.type().fields) {
            for (const Field& field : part.own) {
                if (!holdsReferences(*field.type) || bareName(field.name) != bare) continue;
                void* place = field.at(part.record(component));
                if (isReference(*field.type)) {
                    bindField(*field.type, place);
                } else if (field.type->element && isReference(*field.type->element) && operation.takes_int) {
                    for (std::size_t i = 0; i < field.type->count(place); ++i)
                        bindField(*field.type->element, field.type->at(place, i));
                }
            }
        }
        if (bound == 0 && bed.unseen()) checkLeftOut(owner, name, "nothing in the file calls this operation");
        for (; bound < wanted; ++bound) {
            const Ref<Button> button = Node::make(name, &place(bed))->add<Button>();
            button->node()->setSize(Button::natural_size);
            button->label = inWords(name) + (wanted > 1 ? " " + std::to_string(bound) : "");
            button->presses.push_back({&component, name, bound});
            filled(button);
        }
    }
}

// Through the control of the node; a plain picture becomes a button.
void SceneBuilder::bind(Ref<Node> node, Component& target, const Operation& operation, int number) {
    Ref<Control> control = node->get<Control>();
    if (!control) {
        control = node->add<Button>();
        filled(control);
    }
    control->presses.push_back({&target, std::string(operation.name), number});
}

void SceneBuilder::finish() {
    for (const Link& link : _links) {
        const bool from_top = link.path.starts_with('/');
        const Ref<Node> node = from_top           ? sceneTop().find(std::string_view(link.path).substr(1))
                               : link.path == "." ? link.from
                                                  : link.from->find(link.path);
        const std::string_view wanted = link.type->element->name;
        const Object* const found = node ? objectOn(*node, wanted) : nullptr;
        if (!found) {
            reportSceneFault(link.where + " there is no " + std::string(wanted) + " at " + link.path);
            continue;
        }
        *static_cast<Handle*>(link.place) = Handle(*found);
        if (auto* const motion = dynamic_cast<Motion*>(Handle(*found).object()))
            motion->linked_from.push_back(link.from);
    }
    std::vector<Ref<Component>> others;  // made by earlier builders
    for (const Instance& instance : _instances) {
        const auto made = _single.find(instance.type);
        Object* found = made == _single.end() ? nullptr : made->second;
        if (!found && others.empty()) others = sceneTop().below<Component>(Inactive::count);
        for (std::size_t i = 0; !found && i < others.size(); ++i)
            if (instance.type->matches(*others[i])) found = others[i].get();
        if (found) *static_cast<Handle*>(instance.place) = Handle(*found);
    }
    _links.clear();
    _instances.clear();
    for (const auto& [component, source] : std::exchange(_filled, {})) {
        _source = source;
        if (component) at(std::string(component->type().name), [&] { component->onLoaded(); });
    }
}

}  // namespace tarnhold::engine
