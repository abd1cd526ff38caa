#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/base/Fields.h"

// Records as an XML file: below a root named like their class an element "Values" each, and in it one for each field.
namespace tarnhold::DXmlHelper {

// False when the file can't be written.
bool save(const ClassInfo& type, const std::vector<const void*>& records, const std::string& path);
// add makes a new record and answers its place. False without such a file; FormatError when it is no XML.
bool load(const ClassInfo& type, const std::string& path, const std::function<void*()>& add);

template <class T>
bool SaveValue(const T& obj, const std::string& path) {
    return save(T::classInfo(), {&obj}, path);
}

template <class T>
bool SaveValue_List(const std::vector<T>& list_obj, const std::string& path) {
    std::vector<const void*> records;
    for (const T& obj : list_obj) records.push_back(&obj);
    return save(T::classInfo(), records, path);
}

// Reads whole numbers, booleans and texts; other fields, and those that don't parse, keep their defaults.
template <class T>
std::optional<std::vector<T>> LoadValue_List(const std::string& path) {
    std::vector<T> list;
    if (!load(T::classInfo(), path, [&] { return &list.emplace_back(); })) return std::nullopt;
    return list;
}

}  // namespace tarnhold::DXmlHelper
