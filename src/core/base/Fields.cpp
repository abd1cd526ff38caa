/*
 * Copies arrays of records through their descriptors, sizing the target before any element is
 * assigned.
 */
#include "core/base/Fields.h"

namespace tarnhold::fields {

void assignRecords(const FieldType& array, void* to, const void* from) {
    const std::size_t count = array.count(from);
    array.resize(to, count);
    for (std::size_t i = 0; i < count; ++i)
        array.element->assign(array.at(to, i), array.at(const_cast<void*>(from), i));
}

}  // namespace tarnhold::fields
