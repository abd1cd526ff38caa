/*
 * Reads JSON text into a tree of JsonValue, answers typed questions about it and writes it back as
 * compact text. The parser of nlohmann sends events to TreeBuilder, which hangs values into the
 * innermost open branch. JsonObject and JsonArray hold shared links to such branches, so a change
 * through one link shows in the others. Their getters look up a value first and then convert it,
 * and encode walks the tree recursively.
 */
#include "core/codec/JsonObject.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/math/IntFloat.h"

namespace tarnhold {
namespace {

using Json = nlohmann::ordered_json;
using Map = JsonValue::Map;
using List = JsonValue::List;

// Builds the tree from the reader's events.
class TreeBuilder : public nlohmann::json_sax<Json> {
public:
    // strict refuses a second member of the same name; otherwise it goes to the map's set like the
    // first.
    explicit TreeBuilder(bool strict = false) : _strict(strict) {}
    JsonValue root;
    std::string fault;

    bool null() override { return put({}); }
    bool boolean(bool b) override { return put(b); }
    bool number_integer(std::int64_t number) override { return put(JsonValue::whole(number)); }
    bool number_unsigned(std::uint64_t number) override {
        // The parser reports numbers without a minus sign here. Up to 9223372036854775807 they
        // stay integers; 9223372036854775808 no longer fits and becomes a double.
        return number <= INT64_MAX ? put(JsonValue::whole(static_cast<std::int64_t>(number)))
                                   : put(static_cast<double>(number));
    }
    bool number_float(double number, const std::string&) override { return put(number); }
    bool string(std::string& text) override { return put(std::move(text)); }
    bool binary(Json::binary_t&) override { return false; }
    // The name waits in the open branch until put gets the value that follows it.
    bool key(std::string& name) override {
        const auto* map = std::get_if<Shared<Map>>(&_open.back().value.content);
        if (_strict && map && (*map)->contains(name)) {
            fault = "there are two members " + name;
            return false;
        }
        _open.back().name = std::move(name);
        return true;
    }
    bool start_object(std::size_t) override { return open(JsonObject()); }
    bool start_array(std::size_t) override { return open(JsonArray()); }
    bool end_object() override { return close(); }
    bool end_array() override { return close(); }
    // Returning false ends the parse; the message is kept for reason.
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override {
        fault = error.what();
        return false;
    }

private:
    struct Branch {
        JsonValue value;
        std::string name;  // of the member that comes next
    };
    // Bounds the recursion of write as well, for trees that come from text.
    static constexpr std::size_t deepest = 100;

    // With no branch open the value is the root itself; otherwise it goes into the map under the
    // waiting name, or to the end of the list.
    bool put(JsonValue value) {
        if (_open.empty())
            root = std::move(value);
        else if (auto* map = std::get_if<Shared<Map>>(&_open.back().value.content))
            (*map)->set(_open.back().name, std::move(value));
        else
            std::get<Shared<List>>(_open.back().value.content)->push_back(std::move(value));
        return true;
    }
    bool open(JsonValue branch) {
        // The parent gets a copy of the link, and the stack keeps the other one to the same map or
        // list, so what is added later shows up in the tree. This must come before the push, since
        // put looks for the parent at the back of the stack.
        put(branch);
        _open.push_back({std::move(branch), {}});
        // The 101st nested branch stops the parse without setting fault.
        return _open.size() <= deepest;
    }
    bool close() {
        // Nothing is handed over here, as the parent has had its link since open.
        _open.pop_back();
        return true;
    }

    std::vector<Branch> _open;
    bool _strict;
};

// "[json.exception.parse_error.101] parse error at line 3, column 7: syntax error ..." from "line" on.
std::string reason(const std::string& fault) {
    const std::size_t line = fault.find("line ");
    // An empty fault means that open refused the depth, because key and parse_error set one. A
    // fault without "line ", such as that of a double member, is kept whole.
    return fault.empty() ? "nested too deeply" : fault.substr(line == fault.npos ? 0 : line);
}

// The branch that a text holds; none when it is no JSON or something else.
template <class Branch>
Shared<Branch> decode(std::string_view text) {
    TreeBuilder builder;
    // Broken text isn't an error here: the caller gets an empty link and the reason is dropped.
    if (!Json::sax_parse(text, &builder)) return {};
    auto* branch = std::get_if<Shared<Branch>>(&builder.root.content);
    return branch ? *branch : Shared<Branch>();
}

std::string leafText(const Json& leaf) {
    // With replace, bytes that aren't valid UTF-8 become the replacement character; the default
    // handler would throw.
    return leaf.dump(-1, ' ', false, Json::error_handler_t::replace);
}
void write(const std::string& v, std::string& text) {
    const auto isPlain = [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; };
    // Printable ASCII without quotes and backslashes needs no escapes and is copied directly. The
    // rest, including all bytes of non-ASCII characters, takes the slower way through the library.
    if (!std::ranges::all_of(v, isPlain)) return void(text += leafText(v));
    text += '"';
    text += v;
    text += '"';
}
void write(const JsonValue& value, std::string& text) {
    const auto separate = [&text] {
        // The last character tells whether this is the first entry. Only a branch just opened ends
        // in a bare bracket, because a string value ends in its quote: after {"a":"[" the text
        // ends in a quote and gets its comma.
        if (text.back() != '{' && text.back() != '[') text += ',';
    };
    std::visit(
        [&](const auto& v) {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_same_v<T, Shared<Map>>) {
                text += '{';
                for (const auto& [name, member] : *v) {
                    separate();
                    write(name, text);
                    text += ':';
                    write(member, text);
                }
                text += '}';
            } else if constexpr (std::is_same_v<T, Shared<List>>) {
                text += '[';
                for (const JsonValue& element : *v) {
                    separate();
                    write(element, text);
                }
                text += ']';
            } else if constexpr (std::is_same_v<T, std::monostate>) {
                text += "null";
            } else if constexpr (std::is_same_v<T, std::string>) {
                write(v, text);
            } else if constexpr (std::is_same_v<T, std::int64_t>) {
                text += std::to_string(v);
            } else {
                // Booleans and doubles are left. A double keeps its fraction, so 5 put as an int32
                // is written as 5.0 and read back as a double; NaN and infinity become null.
                text += leafText(v);
            }
        },
        value.content);
}
std::string textOf(const JsonValue& value) {
    std::string text;
    write(value, text);
    return text;
}

const char* kindOf(const JsonValue& value) {
    // The order must follow the alternatives of JsonValue::content, since the index picks the
    // name.
    static constexpr const char* names[] = {"null", "Boolean", "Int64", "Double", "String", "Dictionary", "List"};
    return names[value.content.index()];
}

// getter only names the caller in the error message. The reference points into the map and isn't a
// copy.
const JsonValue& member(const Shared<Map>& map, const std::string& key, const char* getter) {
    if (const JsonValue* value = map->find(key)) return *value;
    throw KeyError(std::string(getter) + " fail : can't find key : " + key);
}
const JsonValue& element(const Shared<List>& list, std::int32_t pos, const char* getter) {
    if (pos >= 0 && static_cast<std::size_t>(pos) < list->size()) return list->at(pos);
    throw ArgumentError(std::string(getter) + " fail : index out of range");
}

// The low bits of an integer, a double cut to what the type holds.
template <class T>
T number(const JsonValue& value, const char* getter, const char* wrong = " fail : unknown type - ") {
    // An integer too large for int32 wraps: 4294967297 comes out as 1.
    if (const auto* whole = std::get_if<std::int64_t>(&value.content)) return static_cast<T>(*whole);
    const auto* real = std::get_if<double>(&value.content);
    // The inner parentheses matter: they make a std::string first, as two char pointers can't be
    // added.
    if (!real) throw InvalidCast(getter + (wrong + std::string(kindOf(value))));
    // The helpers do the conversion because a plain cast of a double outside the integer's range
    // is undefined.
    if constexpr (std::is_same_v<T, std::int32_t>)
        return toInt32(*real);
    else if constexpr (std::is_same_v<T, std::int64_t>)
        return toInt64(*real);
    else
        return static_cast<T>(*real);
}

template <class Branch, class Link>
Link branchOf(const JsonValue* value) {
    // Takes a null pointer too, so that the result of find can be passed straight in. The link
    // that comes back shares the branch.
    const auto* branch = value ? std::get_if<Shared<Branch>>(&value->content) : nullptr;
    return branch ? Link(*branch) : Link(nullptr);
}

}  // namespace

JsonValue readCommentedJson(std::string_view text) {
    TreeBuilder builder(true);
    // The last two arguments demand that nothing follows the value and let comments pass.
    if (!Json::sax_parse(text, &builder, nlohmann::detail::input_format_t::json, true, true))
        throw FormatError(reason(builder.fault));
    return std::move(builder.root);
}

JsonValue::JsonValue(const JsonObject& object) {
    // An empty link leaves the content null, so putting one stores a JSON null.
    if (object) content = object.getMap();
}
JsonValue::JsonValue(const JsonArray& array) {
    if (array) content = array.getList();
}

JsonObject::JsonObject(std::string_view text) : _map(decode<Map>(text)) {}

std::int32_t JsonObject::getInteger(const std::string& key) const {
    return number<std::int32_t>(member(_map, key, "getInteger"), "getInteger");
}
std::int64_t JsonObject::getLong(const std::string& key) const {
    return number<std::int64_t>(member(_map, key, "getLong"), "getLong", " fail : unknwon type - ");
}
float JsonObject::getFloat(const std::string& key) const {
    return number<float>(member(_map, key, "getFloat"), "getFloat");
}
double JsonObject::getDouble(const std::string& key) const {
    return number<double>(member(_map, key, "getDouble"), "getDouble");
}
bool JsonObject::getBool(const std::string& key) const {
    const JsonValue& value = member(_map, key, "getBool");
    // Numbers don't count as booleans: 1 throws like any other kind.
    if (const bool* b = std::get_if<bool>(&value.content)) return *b;
    throw InvalidCast(std::string("getBool fail : ") + kindOf(value));
}
std::string JsonObject::getString(const std::string& key) const {
    // Unlike the number getters this doesn't go through member, which would throw for a missing
    // key.
    const JsonValue* value = _map->find(key);
    const auto* text = value ? std::get_if<std::string>(&value->content) : nullptr;
    return text ? *text : std::string();
}
JsonObject JsonObject::getJsonObject(const std::string& key) const {
    return branchOf<Map, JsonObject>(_map->find(key));
}
JsonArray JsonObject::getJsonArray(const std::string& key) const {
    return branchOf<List, JsonArray>(_map->find(key));
}

void JsonObject::put(const std::string& key, JsonValue value) {
    _map->set(key, std::move(value));
}
std::string JsonObject::encode() const {
    // The conversion to JsonValue shares the map instead of copying it. An empty link gives
    // "null".
    return textOf(*this);
}

JsonArray::JsonArray(std::string_view text) : _list(decode<List>(text)) {}

std::int32_t JsonArray::getInteger(std::int32_t pos) const {
    return number<std::int32_t>(element(_list, pos, "getInteger"), "getInteger");
}
float JsonArray::getFloat(std::int32_t pos) const {
    return number<float>(element(_list, pos, "getFloat"), "getFloat");
}
double JsonArray::getDouble(std::int32_t pos) const {
    return number<double>(element(_list, pos, "getDouble"), "getDouble");
}
std::string JsonArray::getString(std::int32_t pos) const {
    const JsonValue& value = element(_list, pos, "getString");
    if (const auto* text = std::get_if<std::string>(&value.content)) return *text;
    throw InvalidCast(std::string("getString fail : ") + kindOf(value));
}
JsonObject JsonArray::getJsonObject(std::int32_t pos) const {
    // Only the kind is forgiven: a position outside of the list still throws in element.
    return branchOf<Map, JsonObject>(&element(_list, pos, "getJsonObject"));
}
JsonArray JsonArray::getJsonArray(std::int32_t pos) const {
    return branchOf<List, JsonArray>(&element(_list, pos, "getJsonArray"));
}

std::string JsonArray::encode() const {
    return textOf(*this);
}

}  // namespace tarnhold
