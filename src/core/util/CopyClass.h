#pragma once

#include "core/base/Fields.h"

namespace tarnhold::TOVAUtility {

// Fills a default value with a copy that shares no record, list or dictionary with the original. Throws for records that
// lead back to themselves.
void copyDeep(const FieldType& type, const void* from, void* to, int depth = 0);

template <class T>
T CopyClassRecursive(const T& value) {
    T copy{};
    copyDeep(fieldType<T>(), &value, &copy);
    return copy;
}

// A new record with such a copy of each field; none when that can't be made.
template <class T>
Shared<T> CopyClass(const T& value) {
    try {
        return makeShared<T>(CopyClassRecursive(value));
    } catch (const Error&) {
        return nullptr;
    }
}

}  // namespace tarnhold::TOVAUtility
