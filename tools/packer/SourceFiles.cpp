/*
 * Finds and reads the packer's source files, and turns what goes wrong with a file's content into
 * a SourceError with its path.
 */
#include "packer/SourceFiles.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "packer/TableSource.h"

namespace tarnhold::packer {

std::vector<std::filesystem::path> sourceFilesIn(const std::filesystem::path& folder, const std::string& ending) {
    std::vector<std::filesystem::path> found;
    std::error_code no_folder;
    // A missing folder ends the loop at once through the error code, and the list stays empty.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, no_folder))
        if (ending.empty() ? entry.is_regular_file() : entry.path().extension() == ending)
            found.push_back(entry.path());
    // Directories are walked in no fixed order; sorting makes the results repeatable.
    std::ranges::sort(found);
    return found;
}

std::string readSourceText(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw SourceError(file.string() + " can't be read");
    return {std::istreambuf_iterator<char>(in), {}};
}

Shared<JsonValue::Map> readSourceObject(const std::filesystem::path& file) {
    try {
        const JsonValue whole = readCommentedJson(readSourceText(file));
        if (const auto* members = std::get_if<Shared<JsonValue::Map>>(&whole.content)) return *members;
        // Thrown inside the try so that the handler below puts the path before it.
        throw FormatError("this is no object");
    } catch (const FormatError& error) {
        throw SourceError(file.string() + ": " + error.what());
    }
}

}  // namespace tarnhold::packer
