#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "core/base/Hash.h"
#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "core/math/IntFloat.h"
#include "core/time/DateTime.h"

// Fields by name: one descriptor a record serves every codec.
//
//     struct RefCastleLevel : RefDataItem {
//         int level = 0;
//         std::string name;
//         FIELDS(RefCastleLevel, level, name)
//     };
//
// FIELDS_OF(Class, Base, ...) also takes over the fields of Base, behind the class's own.
// (Components of the engine inherit theirs without naming the base.)
// A field that not every codec sees stands in brackets with its use: (remain_time, fields::local).

namespace tarnhold {

struct ClassInfo;
struct FieldType;
struct MsgPackReflectionEntry;
class Value;
class MsgPackWriter;
class MsgPackReader;

// A registered class that writes and reads its own content in the object layer.
struct CustomSerializer {
    virtual ~CustomSerializer() = default;
    virtual void Pack(MsgPackWriter& writer) const = 0;
    virtual void Unpack(MsgPackReader& reader) = 0;
};

// A list of records, as opposed to an array: the object layer reads it record by record and doesn't
// write it.
template <class T>
struct ListOf : std::vector<T> {
    using std::vector<T>::vector;
};

enum class FieldKind : std::uint8_t {
    boolean,
    int8,
    uint8,
    int16,
    uint16,
    int32,
    uint32,
    int64,
    uint64,
    float32,
    float64,
    int_float,
    text,
    date,
    value,       // Value: any of the others, with its exact kind
    record,      // a class with FIELDS, held by value
    shared,      // Shared of any of these; may be none
    array,       // std::vector, std::array
    list,        // ListOf
    dictionary,  // OrderedMap
    other,       // known to one layer only, which tells it by its FieldType
};

namespace fields {

// Makes new objects of a type. Two plain functions: a shared pointer's machinery for each of hundreds
// of classes would cost minutes of compilation.
struct Maker {
    void* (*create)() = nullptr;
    void (*destroy)(void*) = nullptr;

    explicit operator bool() const { return create != nullptr; }
    std::shared_ptr<void> operator()() const { return {create(), destroy}; }
};

}  // namespace fields

// What a codec needs to know of a type, for values behind a void pointer. Operations that a kind
// doesn't have are null.
struct FieldType {
    FieldKind kind = FieldKind::other;
    std::string_view name;                   // as packed dictionaries write it: "Int32", "String", "Object"
    std::size_t size = 0;                    // in bytes: the distance of two elements of an array
    const FieldType* element = nullptr;      // array, list; the values of a dictionary; what is shared
    const FieldType* key = nullptr;          // dictionary
    const ClassInfo& (*record)() = nullptr;  // record, shared record
    fields::Maker make{};                    // a new default value
    void (*assign)(void* to, const void* from) = nullptr;
    void (*clear)(void*) = nullptr;                // back to the type's empty value: 0, none, no elements
    std::size_t (*count)(const void*) = nullptr;   // array, list, dictionary
    void* (*at)(void*, std::size_t) = nullptr;     // element; value of a dictionary's entry, none where it is free
    void* (*first)(void*) = nullptr;               // array, list: all elements lie behind it, size apart
    void (*resize)(void*, std::size_t) = nullptr;  // array, list; std::array refuses another size
    bool fixed_size = false;                       // std::array
    const void* (*keyAt)(const void*, std::size_t) = nullptr;  // dictionary; count() counts places then
    void* (*add)(void*, const void* key) = nullptr;            // dictionary: its new value; throws on a duplicate
    void* (*target)(const void*) = nullptr;                    // shared: what it points to, or null
    void* (*renew)(void*) = nullptr;                           // shared: put a new one there and answer it
};

namespace fields {
enum Use : std::uint8_t {
    all = 3,
    columns = 1,  // bound to the columns of JSON tables, not packed
    local = 2,    // packed by the object layer, not bound to columns: the record's own state
};
}

struct Field {
    std::string_view name;
    std::int32_t name_hash = 0;  // 31-hash
    fields::Use use = fields::all;
    const FieldType* type = nullptr;
    void* (*at)(void* record) = nullptr;
};

struct ClassInfo {
    std::string_view name;  // without namespace
    std::int32_t name_hash = 0;
    std::span<const Field> own;
    const ClassInfo* base = nullptr;
    void* (*toBase)(void*) = nullptr;
    fields::Maker make{};  // nothing for abstract classes
    CustomSerializer* (*custom)(void*) = nullptr;
    mutable const MsgPackReflectionEntry* packing = nullptr;  // once it is registered with the object layer

    bool is(const ClassInfo& other) const {
        for (const ClassInfo* c = this; c; c = c->base)
            if (c == &other) return true;
        return false;
    }
    // Own fields in declaration order, then those of the bases; visit(field, place in the record).
    template <class F>
    void each(void* record, F&& visit) const {
        for (const ClassInfo* c = this; c; record = c->base ? c->toBase(record) : record, c = c->base)
            for (const Field& field : c->own) visit(field, field.at(record));
    }
};

template <class T>
constexpr const FieldType& fieldType();

template <class T>
concept HasFields = requires { typename T::FieldsOwner; } && std::is_same_v<typename T::FieldsOwner, T>;

// Layers above specialise this for types of their own (kind other): a name, and an element if they like.
template <class T>
struct OwnFieldType {};

namespace fields {

template <class T>
struct Shape {};
template <class T>
struct Shape<Shared<T>> {
    using SharedOf = T;
};
template <class T, class A>
struct Shape<std::vector<T, A>> {
    using ArrayOf = T;
};
template <class T>
struct Shape<ListOf<T>> {
    using List = T;
};
template <class T, std::size_t n>
struct Shape<std::array<T, n>> {
    using FixedArrayOf = T;
};
template <class K, class V, class H>
struct Shape<OrderedMap<K, V, H>> {
    using Key = K;
    using Mapped = V;
};

template <class T>
constexpr Maker makerOf() {
    return {[]() -> void* { return new T(); }, [](void* object) { delete static_cast<T*>(object); }};
}
// An array of records, one by one: a vector's own copying for each of hundreds of classes would cost minutes, too.
void assignRecords(const FieldType& array, void* to, const void* from);

template <class T>
void assign(void* to, const void* from) {
    if constexpr (requires { requires HasFields<typename Shape<T>::ArrayOf>; })
        assignRecords(fieldType<T>(), to, from);
    else
        *static_cast<T*>(to) = *static_cast<const T*>(from);
}

// A container of what can't be copied claims that it can.
template <class T>
inline constexpr bool copyable = std::is_copy_assignable_v<T>;
template <class T, class A>
inline constexpr bool copyable<std::vector<T, A>> = copyable<T>;
template <class T>
inline constexpr bool copyable<ListOf<T>> = copyable<T>;
template <class K, class V, class H>
inline constexpr bool copyable<OrderedMap<K, V, H>> = copyable<V>;

template <class List, class T>
constexpr void describeList(FieldType& t) {
    static_assert(!std::is_same_v<List, std::vector<bool>>, "bits have no address: use std::uint8_t");
    t.element = &fieldType<T>();
    t.count = [](const void* l) { return static_cast<const List*>(l)->size(); };
    t.at = [](void* l, std::size_t i) -> void* { return &static_cast<List*>(l)->at(i); };
    t.first = [](void* l) -> void* { return static_cast<List*>(l)->data(); };
}

template <class T>
constexpr FieldType describe() {
    FieldType t;
    t.size = sizeof(T);
    if constexpr (std::is_default_constructible_v<T>) t.make = makerOf<T>();
    if constexpr (copyable<T>) t.assign = &assign<T>;
    if constexpr (std::is_default_constructible_v<T> && std::is_move_assignable_v<T>)
        t.clear = [](void* p) { *static_cast<T*>(p) = T(); };
    auto is = [&](FieldKind kind, std::string_view name) {
        t.kind = kind;
        t.name = name;
    };
    if constexpr (requires { OwnFieldType<T>::element; }) t.element = &OwnFieldType<T>::element;
    if constexpr (requires { OwnFieldType<T>::name; })
        is(FieldKind::other, OwnFieldType<T>::name);
    else if constexpr (std::is_same_v<T, bool>)
        is(FieldKind::boolean, "Boolean");
    else if constexpr (std::is_same_v<T, std::int8_t>)
        is(FieldKind::int8, "SByte");
    else if constexpr (std::is_same_v<T, std::uint8_t>)
        is(FieldKind::uint8, "Byte");
    else if constexpr (std::is_same_v<T, std::int16_t>)
        is(FieldKind::int16, "Int16");
    else if constexpr (std::is_same_v<T, std::uint16_t>)
        is(FieldKind::uint16, "UInt16");
    else if constexpr (std::is_same_v<T, std::int32_t>)
        is(FieldKind::int32, "Int32");
    else if constexpr (std::is_same_v<T, std::uint32_t>)
        is(FieldKind::uint32, "UInt32");
    else if constexpr (std::is_same_v<T, std::int64_t>)
        is(FieldKind::int64, "Int64");
    else if constexpr (std::is_same_v<T, std::uint64_t>)
        is(FieldKind::uint64, "UInt64");
    else if constexpr (std::is_same_v<T, float>)
        is(FieldKind::float32, "Single");
    else if constexpr (std::is_same_v<T, double>)
        is(FieldKind::float64, "Double");
    else if constexpr (std::is_same_v<T, IntFloat>)
        is(FieldKind::int_float, "IntFloat");
    else if constexpr (std::is_same_v<T, std::string>)
        is(FieldKind::text, "String");
    else if constexpr (std::is_same_v<T, DateTime>)
        is(FieldKind::date, "DateTime");
    else if constexpr (std::is_same_v<T, Value>)
        is(FieldKind::value, "Object");
    else if constexpr (requires { typename Shape<T>::SharedOf; }) {
        using R = typename Shape<T>::SharedOf;
        using Bare = std::remove_const_t<R>;
        is(FieldKind::shared, {});
        t.element = &fieldType<Bare>();
        if constexpr (HasFields<Bare>) t.record = []() -> const ClassInfo& { return R::classInfo(); };
        t.target = [](const void* p) -> void* { return const_cast<Bare*>(static_cast<const Shared<R>*>(p)->get()); };
        t.renew = [](void* p) -> void* {
            if constexpr (std::is_abstract_v<R>)
                throw NotSupported(std::string(R::classInfo().name));
            else
                return const_cast<Bare*>((*static_cast<Shared<R>*>(p) = makeShared<R>()).get());
        };
    } else if constexpr (requires { typename Shape<T>::List; }) {
        is(FieldKind::list, {});
        describeList<T, typename Shape<T>::List>(t);
        t.resize = [](void* l, std::size_t n) { static_cast<T*>(l)->resize(n); };
    } else if constexpr (requires { typename Shape<T>::ArrayOf; }) {
        is(FieldKind::array, {});
        describeList<T, typename Shape<T>::ArrayOf>(t);
        t.resize = [](void* l, std::size_t n) { static_cast<T*>(l)->resize(n); };
    } else if constexpr (requires { typename Shape<T>::FixedArrayOf; }) {
        is(FieldKind::array, {});
        t.fixed_size = true;
        describeList<T, typename Shape<T>::FixedArrayOf>(t);
        t.resize = [](void* l, std::size_t n) {
            if (n != static_cast<T*>(l)->size()) throw FormatError("array length is not matched");
        };
    } else if constexpr (requires { typename Shape<T>::Key; }) {
        using K = typename Shape<T>::Key;
        using V = typename Shape<T>::Mapped;
        is(FieldKind::dictionary, {});
        t.key = &fieldType<K>();
        t.element = &fieldType<V>();
        t.count = [](const void* m) { return static_cast<const T*>(m)->slots(); };
        t.at = [](void* m, std::size_t i) -> void* {
            auto* entry = static_cast<T*>(m)->slot(i);
            return entry ? &entry->value : nullptr;
        };
        t.keyAt = [](const void* m, std::size_t i) -> const void* {
            auto* entry = static_cast<const T*>(m)->slot(i);
            return entry ? &entry->key : nullptr;
        };
        t.add = [](void* m, const void* key) -> void* {
            return &static_cast<T*>(m)->add(*static_cast<const K*>(key), V{});
        };
    } else {
        static_assert(HasFields<T>, "a field needs a known type or a class with FIELDS");
        is(FieldKind::record, {});
        t.record = []() -> const ClassInfo& { return T::classInfo(); };
    }
    return t;
}

template <class T>
inline constexpr FieldType type_of = describe<T>();

template <class C, auto member>
constexpr Field field(std::string_view name, Use use = all) {
    using T = std::remove_reference_t<decltype(std::declval<C&>().*member)>;
    return {name, hash31(name), use, &fieldType<T>(),
            [](void* record) -> void* { return &(static_cast<C*>(record)->*member); }};
}

template <class C, class Base>
constexpr ClassInfo describeClass(std::string_view name, std::span<const Field> own) {
    ClassInfo info{name, hash31(name), own};
    if constexpr (!std::is_void_v<Base>) {
        info.base = &Base::classInfo();
        info.toBase = [](void* record) -> void* { return static_cast<Base*>(static_cast<C*>(record)); };
    }
    if constexpr (!std::is_abstract_v<C> && std::is_default_constructible_v<C>) info.make = makerOf<C>();
    if constexpr (std::is_base_of_v<CustomSerializer, C>)
        info.custom = [](void* record) -> CustomSerializer* { return static_cast<C*>(record); };
    return info;
}

}  // namespace fields

template <class T>
constexpr const FieldType& fieldType() {
    return fields::type_of<T>;
}

}  // namespace tarnhold

#define FIELDS(Class, ...) FIELDS_OF(Class, void __VA_OPT__(, ) __VA_ARGS__)
// A template, so that only files that ask for the fields pay for their description.
#define FIELDS_OF(Class, Base, ...)                                                                      \
    using FieldsOwner = Class;                                                                           \
    template <class Below>                                                                               \
        requires(!std::is_same_v<Below, Class>)                                                          \
    friend std::type_identity<Class> fieldsOwner(const Class*, std::type_identity<Below>) {              \
        return {};                                                                                       \
    }                                                                                                    \
    template <class Self = Class>                                                                        \
    static const ::tarnhold::ClassInfo& classInfo() {                                                    \
        static constexpr auto own = std::to_array<::tarnhold::Field>(                                    \
            {__VA_OPT__(TARNHOLD_EACH(TARNHOLD_FIELD, Self, __VA_ARGS__), )::tarnhold::Field{}});        \
        static const ::tarnhold::ClassInfo info =                                                        \
            ::tarnhold::fields::describeClass<Self, Base>(#Class, std::span(own).first(own.size() - 1)); \
        return info;                                                                                     \
    }

// One entry: a bare member, or (member, use).
#define TARNHOLD_FIELD(Class, entry) TARNHOLD_JOIN(TARNHOLD_FIELD_, TARNHOLD_IN_BRACKETS(entry))(Class, entry)
#define TARNHOLD_FIELD_0(Class, member) ::tarnhold::fields::field<Class, &Class::member>(#member)
#define TARNHOLD_FIELD_1(Class, entry) TARNHOLD_FIELD_USE(Class, TARNHOLD_OPEN entry)
#define TARNHOLD_FIELD_USE(...) TARNHOLD_FIELD_USE_(__VA_ARGS__)
#define TARNHOLD_FIELD_USE_(Class, member, use) ::tarnhold::fields::field<Class, &Class::member>(#member, use)
#define TARNHOLD_OPEN(...) __VA_ARGS__
#define TARNHOLD_JOIN(a, b) TARNHOLD_JOIN_(a, b)
#define TARNHOLD_JOIN_(a, b) a##b
#define TARNHOLD_IN_BRACKETS(x) TARNHOLD_SECOND(TARNHOLD_PROBE x, 0, 0)
#define TARNHOLD_PROBE(...) 0, 1
#define TARNHOLD_SECOND(...) TARNHOLD_SECOND_(__VA_ARGS__)
#define TARNHOLD_SECOND_(a, b, ...) b

// macro(first, x) for every x, separated by commas; room for over 100 of them. They go four at a time, since all text
// is read anew each time.
#define TARNHOLD_EACH(macro, first, ...) __VA_OPT__(TARNHOLD_AGAIN(TARNHOLD_EACH_(macro, first, __VA_ARGS__)))
#define TARNHOLD_EACH_(macro, first, x, ...) macro(first, x) __VA_OPT__(, TARNHOLD_EACH_2(macro, first, __VA_ARGS__))
#define TARNHOLD_EACH_2(macro, first, x, ...) macro(first, x) __VA_OPT__(, TARNHOLD_EACH_3(macro, first, __VA_ARGS__))
#define TARNHOLD_EACH_3(macro, first, x, ...) macro(first, x) __VA_OPT__(, TARNHOLD_EACH_4(macro, first, __VA_ARGS__))
#define TARNHOLD_EACH_4(macro, first, x, ...) \
    macro(first, x) __VA_OPT__(, TARNHOLD_NEXT TARNHOLD_NO_ARGS(macro, first, __VA_ARGS__))
#define TARNHOLD_NEXT() TARNHOLD_EACH_
#define TARNHOLD_NO_ARGS ()
#define TARNHOLD_AGAIN(...) TARNHOLD_AGAIN2(TARNHOLD_AGAIN2(TARNHOLD_AGAIN2(__VA_ARGS__)))
#define TARNHOLD_AGAIN2(...) TARNHOLD_AGAIN1(TARNHOLD_AGAIN1(TARNHOLD_AGAIN1(__VA_ARGS__)))
#define TARNHOLD_AGAIN1(...) TARNHOLD_AGAIN0(TARNHOLD_AGAIN0(TARNHOLD_AGAIN0(__VA_ARGS__)))
#define TARNHOLD_AGAIN0(...) __VA_ARGS__
