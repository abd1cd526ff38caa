#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "core/codec/JsonObject.h"

namespace tarnhold::packer {

// In the folder and below it, sorted. The ending has its dot; without one, all files.
std::vector<std::filesystem::path> sourceFilesIn(const std::filesystem::path& folder, const std::string& ending = {});
// These throw SourceError.
std::string readSourceText(const std::filesystem::path& file);
Shared<JsonValue::Map> readSourceObject(const std::filesystem::path& file);

}  // namespace tarnhold::packer
