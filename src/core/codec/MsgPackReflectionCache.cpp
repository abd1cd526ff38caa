/*
 * Keeps the start-up register of classes, lists and dictionaries that may be packed. Adding a
 * class measures where its packed fields lie and hangs the finished entry on its ClassInfo, so
 * that packing needs no lookup by name. Lists and dictionaries are only noted as allowed.
 */
#include "core/codec/MsgPackReflectionCache.h"

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <utility>

namespace tarnhold {
namespace {

struct Registry {
    // ClassInfo::packing points to these entries, so one must never be removed or replaced.
    std::unordered_map<std::int32_t, std::unique_ptr<MsgPackReflectionEntry>> cache_hash_data;
    // Types are compared by address, here and in the pairs below.
    std::vector<const FieldType*> list_cache;
    std::vector<std::pair<const FieldType*, const FieldType*>> dictionary_cache;
};

Registry& registry() {
    static Registry instance;
    return instance;
}

// A record is the same type whether it is held by value or shared.
const FieldType* plain(const FieldType& type) {
    // So a list registered for a record also serves a list of shared ones.
    return type.kind == FieldKind::shared && type.record ? type.element : &type;
}

}  // namespace

void MsgPackReflectionCache::add(const ClassInfo& type, const FieldType& object, const FieldType& array) {
    // A new hash makes an empty slot, which is how a first registration is told from a repeated
    // one.
    auto& entry = registry().cache_hash_data[type.name_hash];
    if (entry && entry->type.name != type.name)
        throw KeyError(std::string(type.name) + " has the name hash of " + std::string(entry->type.name));
    if (entry) return;
    entry = std::make_unique<MsgPackReflectionEntry>(MsgPackReflectionEntry{type, object, array, {}});

    // Offsets are measured on a sample record: a field at 1016 in a record at 1000 gets 16.
    const std::shared_ptr<void> sample = type.make();
    type.each(sample.get(), [&](const Field& field, void* at) {
        if (CanSerializable(field))
            entry->field_infos.push_back(
                {field.name_hash, field.type, &field, static_cast<char*>(at) - static_cast<char*>(sample.get())});
    });
    // Set last, when the columns are complete.
    type.packing = entry.get();
}

void MsgPackReflectionCache::addList(const FieldType& element) {
    if (!FindList(element)) registry().list_cache.push_back(plain(element));
}
void MsgPackReflectionCache::addDictionary(const FieldType& key, const FieldType& value) {
    if (!FindDictionary(key, value)) registry().dictionary_cache.emplace_back(plain(key), plain(value));
}

const MsgPackReflectionEntry* MsgPackReflectionCache::Find(std::int32_t hash) {
    const auto& known = registry().cache_hash_data;
    const auto found = known.find(hash);
    return found == known.end() ? nullptr : found->second.get();
}
const MsgPackReflectionEntry* MsgPackReflectionCache::Find(std::string_view name) {
    const MsgPackReflectionEntry* found = Find(hash31(name));
    // The hash alone isn't enough, since an unregistered name may share it.
    return found && found->type.name == name ? found : nullptr;
}
bool MsgPackReflectionCache::FindList(const FieldType& element) {
    return std::ranges::count(registry().list_cache, plain(element)) > 0;
}
bool MsgPackReflectionCache::FindDictionary(const FieldType& key, const FieldType& value) {
    return std::ranges::count(registry().dictionary_cache, std::pair(plain(key), plain(value))) > 0;
}

}  // namespace tarnhold
