#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>

#include "core/base/Fields.h"

namespace tarnhold {

// A dynamic value that keeps its exact kind: the kind decides the bytes (int 200 and byte 200 differ).
// Records, arrays and dictionaries are shared, not copied, and keep their type.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : _v(std::string(text)) {}
    Value(std::string_view text) : _v(std::string(text)) {}
    Value(std::string text) : _v(std::move(text)) {}
    Value(DateTime date) : _v(date) {}
    template <class T>
        requires std::is_arithmetic_v<T>
    Value(T number) : _v(exact(number)) {}
    // Ids, kinds and states are held as their numbers.
    template <class T>
        requires(std::is_enum_v<T> && std::is_convertible_v<T, std::underlying_type_t<T>>)
    Value(T id) : Value(static_cast<std::underlying_type_t<T>>(id)) {}
    template <class T>
    Value(Shared<T> record) {
        if (record)
            _v = Object{&fieldType<std::remove_const_t<T>>(),
                        std::const_pointer_cast<std::remove_const_t<T>>(std::move(record))};
    }
    // A copy of a record, array or dictionary.
    template <class T>
        requires(!std::is_arithmetic_v<T> && requires { fieldType<T>().kind; })
    static Value of(T object) {
        return Value(&fieldType<T>(), std::make_shared<T>(std::move(object)));
    }
    Value(const FieldType* type, std::shared_ptr<void> object) : _v(Object{type, std::move(object)}) {}

    bool isNone() const { return _v.index() == 0; }
    explicit operator bool() const { return !isNone(); }

    // The value when it has exactly this kind, else null. Records: asked for by their class.
    template <class T>
    const T* getIf() const {
        if constexpr (std::is_constructible_v<Scalars, T> && !HasFields<T> && isScalar<T>()) {
            return std::get_if<T>(&_v);
        } else {
            const Object* object = std::get_if<Object>(&_v);
            return object && object->type == &fieldType<T>() ? static_cast<const T*>(object->data.get()) : nullptr;
        }
    }
    template <class T>
    bool is() const {
        return getIf<T>() != nullptr;
    }
    // The value, or an error when it has another kind.
    template <class T>
    const T& get() const {
        if (const T* found = getIf<T>()) return *found;
        throw InvalidCast("value is " + std::string(typeName()));
    }
    template <class T>
    T get(T otherwise) const {
        const T* found = getIf<T>();
        return found ? *found : std::move(otherwise);
    }
    // The record itself, shared; none for another kind.
    template <class T>
    Shared<T> record() const {
        const Object* object = std::get_if<Object>(&_v);
        if (!object || object->type != &fieldType<T>()) return {};
        return Shared<T>(std::static_pointer_cast<T>(object->data));
    }
    // Integers of up to 64 bits, widened: small 64-bit values come back from the wire as 32-bit ones.
    std::int64_t toLong(std::int64_t otherwise = 0) const;

    // For codecs: the type and place of what is held; null for none.
    const FieldType* type() const;
    const void* data() const;
    std::string_view typeName() const;

private:
    struct Object {
        const FieldType* type = nullptr;
        std::shared_ptr<void> data;
    };
    using Scalars =
        std::variant<std::monostate, bool, std::int8_t, std::uint8_t, std::int16_t, std::uint16_t, std::int32_t,
                     std::uint32_t, std::int64_t, std::uint64_t, float, double, std::string, DateTime, Object>;

    template <class T>
    static constexpr bool isScalar() {
        return std::is_arithmetic_v<T> || std::is_same_v<T, std::string> || std::is_same_v<T, DateTime>;
    }
    // long and long long are one kind.
    template <class T>
    static constexpr auto exact(T number) {
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && sizeof(T) == 8)
            return static_cast<std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>>(number);
        else
            return number;
    }

    Scalars _v;
};

}  // namespace tarnhold
