/*
 * Fills records from JSON objects and builds JSON objects from records, led by the field
 * descriptions of ClassInfo. readRecord and writeRecord go over the fields by name, while read and
 * written handle a single value and call themselves for elements and the record functions for
 * nested records. Reading knows more kinds than writing: dates, shared values and dictionaries can
 * be read, but written throws NotSupported for them.
 */
#include "core/codec/JsonRecord.h"

#include "core/text/Text.h"
#include "core/util/Util.h"

namespace tarnhold {
namespace {

// Nothing is converted here, so 3.0 for an integer field throws, since the parser made it a
// double.
template <class T>
const T& as(const JsonValue& value) {
    if (const T* found = std::get_if<T>(&value.content)) return *found;
    throw InvalidCast("JSON: a member has another kind than its field");
}

// Takes both kinds of number, because a float field may well be given as 5 without a fraction.
double number(const JsonValue& value) {
    const auto* whole = std::get_if<std::int64_t>(&value.content);
    return whole ? static_cast<double>(*whole) : as<double>(value);
}

// Milliseconds since 1970, as a number or as its digits.
DateTime date(const JsonValue& value) {
    const auto* digits = std::get_if<std::string>(&value.content);
    // A text that parseLong can't read counts as 0.
    return Util::DateTimeFromUnixTimestamp(digits ? parseLong(*digits).value_or(0) : toInt64(number(value)));
}

// T must be exactly the type of the field, as nothing checks the cast from void*. That is why read
// converts each number before it calls this.
template <class T>
void put(void* to, T value) {
    *static_cast<T*>(to) = std::move(value);
}

void read(const JsonValue& value, const FieldType& type, void* to) {
    switch (type.kind) {
        case FieldKind::boolean:
            return put(to, as<bool>(value));
        case FieldKind::uint8:
            // Only the low eight bits are kept: 300 becomes 44.
            return put(to, static_cast<std::uint8_t>(as<std::int64_t>(value)));
        case FieldKind::int32:
            return put(to, static_cast<std::int32_t>(as<std::int64_t>(value)));
        case FieldKind::int64:
            return put(to, as<std::int64_t>(value));
        case FieldKind::float32:
            return put(to, static_cast<float>(number(value)));
        case FieldKind::float64:
            return put(to, number(value));
        case FieldKind::text:
            return put(to, as<std::string>(value));
        case FieldKind::date:
            return put(to, date(value));
        case FieldKind::shared:
            return read(value, *type.element, type.renew(to));
        case FieldKind::record:
            return readRecord(JsonObject(as<Shared<JsonValue::Map>>(value)), type.record(), to);
        case FieldKind::array: {
            const auto& elements = *as<Shared<JsonValue::List>>(value);
            // The size is set once, before any element is read, so the array ends up as long as
            // the list and what it held beyond that is gone.
            type.resize(to, elements.size());
            for (std::size_t i = 0; i < elements.size(); ++i) read(elements[i], *type.element, type.at(to, i));
            return;
        }
        case FieldKind::dictionary:
            // Checked before the clear, so a dictionary of an unsupported type keeps its content.
            if (type.key->kind != FieldKind::text) throw NotSupported("JSON: keys that are no texts");
            type.clear(to);
            for (const auto& [key, member] : *as<Shared<JsonValue::Map>>(value))
                read(member, *type.element, type.add(to, &key));
            return;
        default:
            throw NotSupported("JSON: a field of this type");
    }
}

JsonValue written(const FieldType& type, void* from) {
    switch (type.kind) {
        case FieldKind::boolean:
            return *static_cast<bool*>(from);
        case FieldKind::uint8:
            // whole keeps it an integer. As a double, 5 would be written as 5.0, which read
            // refuses for integer fields.
            return JsonValue::whole(*static_cast<std::uint8_t*>(from));
        case FieldKind::int32:
            return JsonValue::whole(*static_cast<std::int32_t*>(from));
        case FieldKind::int64:
            return JsonValue::whole(*static_cast<std::int64_t*>(from));
        case FieldKind::float32:
            return *static_cast<float*>(from);
        case FieldKind::float64:
            return *static_cast<double*>(from);
        case FieldKind::text:
            return *static_cast<std::string*>(from);
        case FieldKind::record:
            return writeRecord(type.record(), from);
        case FieldKind::array: {
            JsonArray elements;
            for (std::size_t i = 0; i < type.count(from); ++i) elements.add(written(*type.element, type.at(from, i)));
            return elements;
        }
        default:
            throw NotSupported("JSON: a field of this type");
    }
}

}  // namespace

JsonObject writeRecord(const ClassInfo& type, const void* record) {
    JsonObject object;
    // The cast is needed because each and written take pointers to mutable data; written only
    // reads through them.
    type.each(const_cast<void*>(record),
              [&](const Field& field, void* from) { object.put(std::string(field.name), written(*field.type, from)); });
    return object;
}

void readRecord(const JsonObject& object, const ClassInfo& type, void* record) {
    type.each(record, [&](const Field& field, void* to) {
        const JsonValue* value = object.getMap()->find(std::string(field.name));
        // A missing or null member leaves the field as it was. This holds for fields only: a null
        // inside an array, as in [1, null] for integers, reaches read and throws. Fields filled
        // before such an error keep their new values.
        if (value && value->content.index() != 0) read(*value, *field.type, to);
    });
}

}  // namespace tarnhold
