/*
 * Puts the source folder, a string literal from a macro, before the path.
 */
#include "support/SourceFolder.h"

namespace tarnhold::support {

std::string sourceFile(const std::string& path) {
    return TARNHOLD_SOURCE_FOLDER "/" + path;
}

}  // namespace tarnhold::support
