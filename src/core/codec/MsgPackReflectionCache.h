#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/base/Fields.h"

namespace tarnhold {

// What the object layer knows of a registered class: its packed fields in order, each at a fixed
// distance from the start of the record.
struct MsgPackReflectionEntry {
    struct Column {
        std::int32_t name_hash;
        const FieldType* type;
        const Field* field;
        std::ptrdiff_t offset;

        void* in(void* record) const { return static_cast<char*>(record) + offset; }
    };
    const ClassInfo& type;
    const FieldType& object;  // one record
    const FieldType& array;   // a vector of them
    std::vector<Column> field_infos;
};

// The classes, lists and dictionaries that the object layer packs and unpacks. Register them at start-up:
// later, several threads read here without a lock.
class MsgPackReflectionCache {
public:
    // The first class with a name wins. Two names with one hash are an error.
    template <class T>
    static void Register() {
        add(T::classInfo(), fieldType<T>(), fieldType<std::vector<T>>());
    }
    template <class T>
    static void RegisterList() {
        addList(fieldType<T>());
    }
    template <class K, class V>
    static void RegisterDictionary() {
        addDictionary(fieldType<K>(), fieldType<V>());
    }

    // none for what isn't registered
    static const MsgPackReflectionEntry* Find(std::string_view name);
    static const MsgPackReflectionEntry* Find(std::int32_t hash);
    static bool FindList(const FieldType& element);
    static bool FindDictionary(const FieldType& key, const FieldType& value);

    static bool CanSerializable(const Field& field) { return (field.use & fields::local) != 0; }

private:
    static void add(const ClassInfo& type, const FieldType& object, const FieldType& array);
    static void addList(const FieldType& element);
    static void addDictionary(const FieldType& key, const FieldType& value);
};

}  // namespace tarnhold
