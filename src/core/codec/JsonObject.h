#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"

// Small JSON texts as a tree. Objects and arrays are links into it: what a getter answers shares its
// branch with the parent. A link may be none; then its getters throw NoObject.

namespace tarnhold {

class JsonObject;
class JsonArray;

struct JsonValue {
    using Map = OrderedMap<std::string, JsonValue>;
    using List = std::vector<JsonValue>;

    JsonValue() = default;
    JsonValue(std::nullptr_t) {}
    JsonValue(bool b) : content(b) {}
    JsonValue(double number) : content(number) {}
    JsonValue(float number) : content(static_cast<double>(number)) {}
    JsonValue(std::int32_t number) : content(static_cast<double>(number)) {}
    JsonValue(std::string text) : content(std::move(text)) {}
    JsonValue(std::string_view text) : content(std::string(text)) {}
    JsonValue(const char* text) : content(std::string(text)) {}
    JsonValue(const JsonObject& object);
    JsonValue(const JsonArray& array);
    JsonValue(std::int64_t) = delete;  // written numbers are doubles, which can't hold all of them
    static JsonValue whole(std::int64_t number) {
        JsonValue value;
        value.content = number;
        return value;
    }

    // A number read without fraction or exponent is an integer.
    std::variant<std::monostate, bool, std::int64_t, double, std::string, Shared<Map>, Shared<List>> content;
};

// For files that people write: comments may stand anywhere. What is wrong with the text is a FormatError that tells
// the line, and so is a member that an object has twice.
JsonValue readCommentedJson(std::string_view text);

class JsonObject {
public:
    JsonObject() : _map(makeShared<JsonValue::Map>()) {}
    JsonObject(std::nullptr_t) {}
    explicit JsonObject(Shared<JsonValue::Map> map) : _map(std::move(map)) {}
    // none unless the text is a JSON object
    explicit JsonObject(std::string_view text);
    static JsonObject parse(std::string_view text) { return JsonObject(text); }

    explicit operator bool() const { return _map != nullptr; }
    const Shared<JsonValue::Map>& getMap() const { return _map; }
    bool contains(const std::string& key) const { return _map->contains(key); }

    // A missing key or another kind is an error.
    std::int32_t getInteger(const std::string& key) const;  // fractions are cut off
    std::int64_t getLong(const std::string& key) const;
    float getFloat(const std::string& key) const;
    double getDouble(const std::string& key) const;
    bool getBool(const std::string& key) const;
    // Empty or none for a missing key or another kind.
    std::string getString(const std::string& key) const;
    JsonObject getJsonObject(const std::string& key) const;
    JsonArray getJsonArray(const std::string& key) const;

    void put(const std::string& key, JsonValue value);
    std::string encode() const;

private:
    Shared<JsonValue::Map> _map;
};

class JsonArray {
public:
    JsonArray() : _list(makeShared<JsonValue::List>()) {}
    JsonArray(std::nullptr_t) {}
    explicit JsonArray(Shared<JsonValue::List> list) : _list(std::move(list)) {}
    // none unless the text is a JSON array
    explicit JsonArray(std::string_view text);

    explicit operator bool() const { return _list != nullptr; }
    const Shared<JsonValue::List>& getList() const { return _list; }
    std::int32_t size() const { return static_cast<std::int32_t>(_list->size()); }

    // A position outside of the array, or another kind, is an error.
    std::int32_t getInteger(std::int32_t pos) const;
    float getFloat(std::int32_t pos) const;
    double getDouble(std::int32_t pos) const;
    std::string getString(std::int32_t pos) const;
    // none for another kind
    JsonObject getJsonObject(std::int32_t pos) const;
    JsonArray getJsonArray(std::int32_t pos) const;

    void add(JsonValue value) { _list->push_back(std::move(value)); }
    template <std::same_as<bool> T>
    void add(T) = delete;
    void add(std::nullptr_t) = delete;
    std::string encode() const;

private:
    Shared<JsonValue::List> _list;
};

}  // namespace tarnhold
