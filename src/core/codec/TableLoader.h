#pragma once

#include "core/codec/CsvSerializer.h"

namespace tarnhold::TableLoader {

// The rows of a table that people write: cells may stand in double quotes, and lines have no numbers.
template <class T>
std::vector<T> LoadFromText(std::string text) {
    CsvSerializer<T> serializer(false);
    serializer.UseTextQualifier = true;
    serializer.UseLineNumbers = false;
    return serializer.DeserializeStream(std::move(text));
}

}  // namespace tarnhold::TableLoader
