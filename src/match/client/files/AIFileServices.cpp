/*
 * Passes requests on to where the text lies: the cache manager, the current loader or the package.
 */
#include "match/client/files/AIFileServices.h"

#include "engine/storage/Package.h"
#include "match/client/files/AIDataFileManager.h"
#include "match/client/files/AIDataLoader.h"

namespace tarnhold {

std::string AIFileServices::loadAIFile(const BattleAIDataFile& file) const {
    return AIDataFileManager::instance()->loadFromCache(file);
}

std::optional<LocalAIData> AIFileServices::localAIData() const {
    // Without a current loader the answer is nullopt, which a caller can tell from a loader whose
    // lists are empty.
    const auto loader = AIDataLoader::instance();
    return loader ? std::optional(loader->names()) : std::nullopt;
}

std::string AIFileServices::loadLocalAIFile(const std::string& path) const {
    auto text = engine::readPackageFile(path);
    if (!text) throw Error("the file is not in the package");
    return std::move(*text);
}

}  // namespace tarnhold
