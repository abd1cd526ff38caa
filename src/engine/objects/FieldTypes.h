#pragma once

#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

#include "core/base/Fields.h"
#include "core/math/FloatVector.h"
#include "engine/assets/Asset.h"
#include "engine/picture/Rect.h"

// Kinds of fields that only scenes know: colours and vectors, enumerations and assets.

namespace tarnhold::engine {

class AudioClip;
class Material;
class Sprite;
class Texture;

// Classes that are only declared where a field of them stands say here that they are assets.
template <class T>
inline constexpr bool is_asset = std::is_base_of_v<Asset, T>;
template <>
inline constexpr bool is_asset<AudioClip> = true;
template <>
inline constexpr bool is_asset<Material> = true;
template <>
inline constexpr bool is_asset<Sprite> = true;
template <>
inline constexpr bool is_asset<Texture> = true;

namespace enums {

template <class E, E... values>
constexpr std::string_view print() {
    return __PRETTY_FUNCTION__;  // "... [E = Ease, values = <Ease::linear, Ease::quadIn, (Ease)2>]"
}
// Those from 0 to 63, by one instantiation.
template <class E, int... values>
constexpr std::string_view printAll(std::integer_sequence<int, values...>) {
    return print<E, static_cast<E>(values)...>();
}

}  // namespace enums

// The value of a name in what printAll wrote.
std::optional<int> enumValue(std::string_view printed, std::string_view name);
std::string_view enumName(std::string_view printed, int value);

template <class E>
constexpr std::string_view enumNames() {
    return enums::printAll<E>(std::make_integer_sequence<int, 64>());
}

// The name of a class without its namespaces.
template <class T>
constexpr std::string_view className() {
    const std::string_view text = __PRETTY_FUNCTION__;  // "... [T = tarnhold::UIShop]"
    const std::size_t from = text.find("T = ") + 4;
    const std::string_view name = text.substr(from, text.size() - from - 1);
    const std::size_t scope = name.substr(0, name.find('<')).rfind("::");
    return scope == name.npos ? name : name.substr(scope + 2);
}

}  // namespace tarnhold::engine

template <>
struct tarnhold::OwnFieldType<tarnhold::Float2> {
    static constexpr std::string_view name = "Float2";
};
template <>
struct tarnhold::OwnFieldType<tarnhold::Float3> {
    static constexpr std::string_view name = "Float3";
};
template <>
struct tarnhold::OwnFieldType<tarnhold::Float4> {
    static constexpr std::string_view name = "Float4";
};
template <>
struct tarnhold::OwnFieldType<tarnhold::Color> {
    static constexpr std::string_view name = "Color";
};
template <>
struct tarnhold::OwnFieldType<tarnhold::engine::Rect> {
    static constexpr std::string_view name = "Rect";
};

// An asset by its name; the element names the class.
template <class T>
    requires tarnhold::engine::is_asset<T>
struct tarnhold::OwnFieldType<tarnhold::Shared<T>> {
    static constexpr std::string_view name = "Asset";
    static constexpr FieldType element{FieldKind::other, engine::className<T>()};
};

// Enumerations are fields whose element names their values.
template <class E>
    requires std::is_enum_v<E>
struct tarnhold::OwnFieldType<E> {
    static constexpr std::string_view name = "Enum";
    static constexpr FieldType element{FieldKind::other, engine::enumNames<E>()};
};
