/*
 * Keeps one table of component classes by name, holding pointers and views instead of copies, so
 * each registered ComponentType and its name must outlive the lookups.
 */
#include "engine/ComponentType.h"

#include <unordered_map>

#include "core/Error.h"

namespace tarnhold::engine {
namespace {

std::unordered_map<std::string_view, const ComponentType*>& types() {
    // Created at the first call, so registration works even during static initialisation.
    static std::unordered_map<std::string_view, const ComponentType*> instance;
    return instance;
}

}  // namespace

const Operation* ComponentType::findCall(std::string_view operation) const {
    for (const Operation& call : calls)
        if (call.name == operation) return &call;
    return nullptr;
}

void registerType(const ComponentType& type) {
    const auto [at, is_new] = types().emplace(type.name, &type);
    // Registering the same object again changes nothing.
    if (!is_new && at->second != &type) throw KeyError("two component classes are called " + std::string(type.name));
}

const ComponentType* findType(std::string_view name) {
    const auto found = types().find(name);
    return found == types().end() ? nullptr : found->second;
}

namespace operations {
void refuse(std::string_view wanted) {
    throw InvalidCast("the message should carry " + std::string(wanted));
}
}  // namespace operations

}  // namespace tarnhold::engine
