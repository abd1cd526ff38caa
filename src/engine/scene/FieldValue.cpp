/*
 * Writes JSON values into typed memory, led by the FieldType that describes the place.
 * setFieldValue picks a setter by kind, and those for records, lists and dictionaries call it
 * again for their parts. What doesn't fit is thrown as a FormatError, and parts written before
 * that stay written. objectOn finds the object that a template reference means, and
 * holdsReferences tells from the type alone whether a value has references in it.
 */
#include "engine/scene/FieldValue.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <unordered_map>

#include "core/codec/Value.h"
#include "engine/assets/Assets.h"
#include "engine/drawings/Palette.h"
#include "engine/objects/Node.h"
#include "engine/scene/SceneLoader.h"

namespace tarnhold::engine {
namespace {

// Takes the value only if it is held as exactly this type and converts nothing. The result points
// into the JSON value and lasts no longer than that.
template <class T>
const T& as(const JsonValue& value, const char* wanted) {
    if (const T* held = std::get_if<T>(&value.content)) return *held;
    throw FormatError(std::string("this is no ") + wanted);
}

// Whole numbers are held apart from fractions, so a field for fractions has to accept both 3 and
// 3.5.
double numberOf(const JsonValue& value) {
    if (const auto* whole = std::get_if<std::int64_t>(&value.content)) return static_cast<double>(*whole);
    return as<double>(value, "number");
}

template <class T>
void setWhole(void* place, const JsonValue& value) {
    const auto number = as<std::int64_t>(value, "whole number");
    // Without this check 200 would wrap to -56 in an int8.
    if (!std::in_range<T>(number)) throw FormatError("this number is too large or too small");
    *static_cast<T*>(place) = static_cast<T>(number);
}

std::vector<float> numbersOf(const JsonValue& value, std::size_t least, std::size_t most) {
    std::vector<float> numbers;
    for (const JsonValue& number : *as<Shared<JsonValue::List>>(value, "list of numbers"))
        numbers.push_back(static_cast<float>(numberOf(number)));
    // Callers index the result without looking again, so least must cover each element that they
    // read unasked.
    if (numbers.size() < least || numbers.size() > most)
        throw FormatError("this list should have " + std::to_string(least) + " numbers");
    return numbers;
}

// A tone of the palette, "#RRGGBB", "#RRGGBBAA" or four numbers, which may exceed 1
Color colorOf(const JsonValue& value) {
    const auto* text = std::get_if<std::string>(&value.content);
    if (!text) {
        const auto n = numbersOf(value, 3, 4);
        return {n[0], n[1], n[2], n.size() > 3 ? n[3] : 1};
    }
    // A tone gives a text that is parsed below like one from the file. It has to live as long as
    // text points to it. An unknown name stays as it is and fails the check for '#' or length.
    const auto tone = text->starts_with('#') ? std::nullopt : paletteColor(*text);
    if (tone) text = &*tone;
    std::uint32_t bits = 0;
    const char* const end = text->data() + text->size();
    const bool right_size = text->size() == 7 || text->size() == 9;
    // The length keeps the digits within 32 bits, and parsing must reach the end: "#12G456" stops
    // at the G and is refused.
    if (!right_size || text->front() != '#' || std::from_chars(text->data() + 1, end, bits, 16).ptr != end)
        throw FormatError("this is no colour");
    // Without alpha the colour is opaque: "#FF8000" becomes 0xFF8000FF, read below as 255, 128, 0,
    // 255.
    if (text->size() == 7) bits = bits << 8 | 0xFF;
    return Color::fromBytes(static_cast<int>(bits >> 24), bits >> 16 & 0xFF, bits >> 8 & 0xFF, bits & 0xFF);
}

void setEnum(const FieldType& type, void* place, const JsonValue& value) {
    std::int64_t number = 0;
    if (const auto* name = std::get_if<std::string>(&value.content)) {
        const auto found = enumValue(type.element->name, *name);
        if (!found) throw FormatError("there is no value " + *name);
        number = *found;
    } else {
        number = as<std::int64_t>(value, "name of a value");
    }
    // Packed as JSON again so that setWhole checks the range for the enumeration's size: 300 is
    // refused for one byte. A number isn't compared with the names.
    const JsonValue whole = JsonValue::whole(number);
    if (type.size == 1) return setWhole<std::int8_t>(place, whole);
    if (type.size == 2) return setWhole<std::int16_t>(place, whole);
    if (type.size == 8) return setWhole<std::int64_t>(place, whole);
    setWhole<std::int32_t>(place, whole);
}

void setAsset(const FieldType& type, void* place, const JsonValue& value) {
    const std::string& name = as<std::string>(value, "name of an asset");
    const AssetClass* kind = findAssetClass(type.element->name);
    if (!kind) throw FormatError("nothing is known of the assets " + std::string(type.element->name));
    // An empty name puts none in the field. An unknown one throws before put, so the field keeps
    // what it had.
    const Shared<Asset> asset = name.empty() ? nullptr : NearAssets::find(*kind, name);
    if (!asset && !name.empty()) throw FormatError("there is no " + std::string(kind->name) + " " + name);
    kind->put(place, asset);
}

// "templates/knight": the node of a template, or its component of the wanted class
void setTemplate(const FieldType& type, void* place, const JsonValue& value) {
    constexpr std::string_view folder = "templates/";
    const std::string& path = as<std::string>(value, "name of a template");
    // Only the part behind the folder is looked up: "templates/knight" asks for "knight". A path
    // without the folder counts as an unknown template.
    const Ref<Node> node = path.starts_with(folder) ? findTemplate(path.substr(folder.size())) : nullptr;
    if (!node) throw FormatError("there is no template " + path);
    const Object* found = objectOn(*node, type.element->name);
    if (!found) throw FormatError("the template " + path + " has no " + std::string(type.element->name));
    *static_cast<Handle*>(place) = Handle(*found);
}

void setOther(const FieldType& type, void* place, const JsonValue& value) {
    if (isReference(type)) {
        setTemplate(type, place, value);
    } else if (type.name == "Color") {
        *static_cast<Color*>(place) = colorOf(value);
    } else if (type.name == "Float2") {
        const auto n = numbersOf(value, 2, 2);
        *static_cast<Float2*>(place) = {n[0], n[1]};
    } else if (type.name == "Float3") {
        // The third number may be left out and is then 0.
        const auto n = numbersOf(value, 2, 3);
        *static_cast<Float3*>(place) = {n[0], n[1], n.size() > 2 ? n[2] : 0};
    } else if (type.name == "Float4") {
        const auto n = numbersOf(value, 4, 4);
        *static_cast<Float4*>(place) = {n[0], n[1], n[2], n[3]};
    } else if (type.name == "Rect") {
        const auto n = numbersOf(value, 4, 4);  // its middle and its size, as for a node
        *static_cast<Rect*>(place) = Rect::around({n[0], n[1]}, {n[2], n[3]});
    } else if (type.name == "Enum") {
        setEnum(type, place, value);
    } else if (type.name == "Asset") {
        setAsset(type, place, value);
    } else {
        throw FormatError("a file can't set this");
    }
}

// Members that the JSON doesn't name keep their values, so defaults in the record survive. The
// first unknown name throws and ends the reading.
void setRecord(const ClassInfo& info, void* record, const JsonValue& value) {
    for (const auto& [name, member] : *as<Shared<JsonValue::Map>>(value, "object")) {
        bool found = false;
        info.each(record, [&](const Field& field, void* place) {
            if (found || field.name != name) return;
            found = true;
            setFieldValue(*field.type, place, member);
        });
        if (!found) throw FormatError("there is no member " + name);
    }
}

void setList(const FieldType& type, void* place, const JsonValue& value) {
    const auto& list = *as<Shared<JsonValue::List>>(value, "list");
    // A fixed array may get fewer elements than it has, and the rest stay as they were. Other
    // lists take the length of the JSON list.
    if (type.fixed_size && list.size() > type.count(place))
        throw FormatError("this list has more than " + std::to_string(type.count(place)) + " elements");
    if (!type.fixed_size) type.resize(place, list.size());
    for (std::size_t i = 0; i < list.size(); ++i) setFieldValue(*type.element, type.at(place, i), list[i]);
}

void setDictionary(const FieldType& type, void* place, const JsonValue& value) {
    // The old entries go first, so the file's entries replace the dictionary and aren't merged
    // into it.
    type.clear(place);
    for (const auto& [name, member] : *as<Shared<JsonValue::Map>>(value, "object")) {
        std::int32_t number = 0;
        // add takes the key as a bare pointer that must fit the dictionary's key type: the name
        // itself for text, or the number parsed from it for int32.
        const void* key = &name;
        if (type.key->kind == FieldKind::int32) {
            const char* const end = name.data() + name.size();
            if (std::from_chars(name.data(), end, number).ptr != end) throw FormatError(name + " is no whole number");
            key = &number;
        } else if (type.key->kind != FieldKind::text) {
            throw FormatError("a file can't set this");
        }
        setFieldValue(*type.element, type.add(place, key), member);
    }
}

Value plainValueOf(const JsonValue& value) {
    if (const auto* text = std::get_if<std::string>(&value.content)) return *text;
    if (const auto* yes = std::get_if<bool>(&value.content)) return *yes;
    // The smallest fitting type is taken: 5 becomes an int32, 3000000000 an int64. Fractions are
    // kept as float, and null, lists and objects are refused.
    if (const auto* whole = std::get_if<std::int64_t>(&value.content))
        return std::in_range<std::int32_t>(*whole) ? Value(static_cast<std::int32_t>(*whole)) : Value(*whole);
    return static_cast<float>(as<double>(value, "plain value"));
}

}  // namespace

void setFieldValue(const FieldType& type, void* place, const JsonValue& value) {
    switch (type.kind) {
        case FieldKind::boolean:
            *static_cast<bool*>(place) = as<bool>(value, "true or false");
            return;
        case FieldKind::int8:
            return setWhole<std::int8_t>(place, value);
        case FieldKind::uint8:
            return setWhole<std::uint8_t>(place, value);
        case FieldKind::int16:
            return setWhole<std::int16_t>(place, value);
        case FieldKind::uint16:
            return setWhole<std::uint16_t>(place, value);
        case FieldKind::int32:
            return setWhole<std::int32_t>(place, value);
        case FieldKind::uint32:
            return setWhole<std::uint32_t>(place, value);
        case FieldKind::int64:
            return setWhole<std::int64_t>(place, value);
        case FieldKind::uint64:
            return setWhole<std::uint64_t>(place, value);
        case FieldKind::float32:
            *static_cast<float*>(place) = static_cast<float>(numberOf(value));
            return;
        case FieldKind::float64:
            *static_cast<double*>(place) = numberOf(value);
            return;
        case FieldKind::int_float:
            *static_cast<IntFloat*>(place) = IntFloat(static_cast<float>(numberOf(value)));
            return;
        case FieldKind::text:
            *static_cast<std::string*>(place) = as<std::string>(value, "text");
            return;
        case FieldKind::value:
            *static_cast<Value*>(place) = plainValueOf(value);
            return;
        case FieldKind::record:
            return setRecord(type.record(), place, value);
        case FieldKind::shared:
            // Null empties the shared value. Otherwise the place that renew returns is filled like
            // any other value of the element's type.
            if (std::holds_alternative<std::monostate>(value.content)) return type.clear(place);
            return setFieldValue(*type.element, type.renew(place), value);
        case FieldKind::array:
        case FieldKind::list:
            return setList(type, place, value);
        case FieldKind::dictionary:
            return setDictionary(type, place, value);
        case FieldKind::other:
            return setOther(type, place, value);
        case FieldKind::date:
            throw FormatError("a file can't set this");
    }
}

const Object* objectOn(const Node& node, std::string_view class_name) {
    if (class_name == "Node") return &node;
    // For an unknown class the type is null, no component matches and the result is null.
    const ComponentType* type = findType(class_name);
    for (const auto& component : node.ownComponents())
        if (type && type->matches(*component)) return component.get();
    return nullptr;
}

bool holdsReferences(const FieldType& type) {
    if (isReference(type)) return true;
    // The answers are kept by the address of the type, so a type must stay where it is for as long
    // as the program asks.
    static std::unordered_map<const FieldType*, bool> known;
    if (const auto found = known.find(&type); found != known.end()) return found->second;
    // A record with a list of its own type would otherwise ask about itself without end. The entry
    // answers the inner question, and the last line puts the result in its place.
    known[&type] = false;  // for records that hold lists of themselves
    bool holds = false;
    if (type.kind == FieldKind::record) {
        // Each class lists only its own fields, so those of its bases are visited too.
        for (const ClassInfo* info = &type.record(); info; info = info->base)
            for (const Field& field : info->own) holds = holds || holdsReferences(*field.type);
    } else if (type.kind == FieldKind::array || type.kind == FieldKind::list) {
        holds = holdsReferences(*type.element);
    }
    return known[&type] = holds;
}

}  // namespace tarnhold::engine
