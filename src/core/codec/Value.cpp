/*
 * Looks into a Value without the caller naming its kind. type and data belong together: the first
 * says how to read what the second points at, and both are null for an empty value.
 */
#include "core/codec/Value.h"

namespace tarnhold {

std::int64_t Value::toLong(std::int64_t otherwise) const {
    return std::visit(
        [&](const auto& v) -> std::int64_t {
            using T = std::decay_t<decltype(v)>;
            // Bool and floating kinds give the fallback. A uint64 beyond the int64 range wraps:
            // its maximum becomes -1.
            if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
                return static_cast<std::int64_t>(v);
            else
                return otherwise;
        },
        _v);
}

const FieldType* Value::type() const {
    return std::visit(
        [](const auto& v) -> const FieldType* {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                return nullptr;
            else if constexpr (std::is_same_v<T, Object>)
                return v.type;
            else
                return &fieldType<T>();
        },
        _v);
}

// A scalar's address lies inside this Value, so it ends when the Value is reassigned or destroyed.
const void* Value::data() const {
    return std::visit(
        [](const auto& v) -> const void* {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_same_v<T, std::monostate>)
                return nullptr;
            else if constexpr (std::is_same_v<T, Object>)
                return v.data.get();
            else
                return &v;
        },
        _v);
}

std::string_view Value::typeName() const {
    const FieldType* held = type();
    if (!held) return "none";
    return held->record ? held->record().name : held->name;
}

}  // namespace tarnhold
