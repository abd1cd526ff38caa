/*
 * Copies a value by walking its type description: one function calls itself for the fields of a
 * record, the target of a shared pointer and the elements of a collection, and assigns whatever
 * has no parts.
 */
#include "core/util/CopyClass.h"

namespace tarnhold::TOVAUtility {

void copyDeep(const FieldType& type, const void* from, void* to, int depth) {
    constexpr int deepest = 200;
    // depth is passed by value, so it measures nesting, not the number of values copied. A cycle
    // ends here at level 201.
    if (++depth > deepest) throw NotSupported("a record that holds itself");
    void* const source = const_cast<void*>(from);
    switch (type.kind) {
        case FieldKind::record:
            return type.record().each(source, [&](const Field& field, void* at) {
                // A field lies equally far from the start in both records.
                const std::ptrdiff_t offset = static_cast<char*>(at) - static_cast<char*>(source);
                copyDeep(*field.type, at, static_cast<char*>(to) + offset, depth);
            });
        case FieldKind::shared:
            if (const void* target = type.target(from)) return copyDeep(*type.element, target, type.renew(to), depth);
            return type.clear(to);
        case FieldKind::array:
        case FieldKind::list:
            type.resize(to, type.count(from));
            for (std::size_t i = 0; i < type.count(from); ++i)
                copyDeep(*type.element, type.at(source, i), type.at(to, i), depth);
            return;
        case FieldKind::dictionary:
            type.clear(to);
            // Slots whose key is null are skipped.
            for (std::size_t i = 0; i < type.count(from); ++i)
                if (const void* key = type.keyAt(from, i))
                    copyDeep(*type.element, type.at(source, i), type.add(to, key), depth);
            return;
        default:
            if (!type.assign) throw NotSupported(std::string(type.name));
            type.assign(to, from);
    }
}

}  // namespace tarnhold::TOVAUtility
