#include "assets/versions/DeleteAll.h"

#include "assets/versions/BaseVersionManager.h"
#include "core/util/StudioTools.h"
#include "engine/archive/ArchiveCache.h"
#include "engine/storage/Store.h"

namespace tarnhold {

void TOVAUtility::DeleteAll() {
    engine::store().removeAll();
    DeleteFolder(TOVAAssets::BaseVersionManager::GetVersionFilePath());
    engine::archive_cache::clear();
}

}  // namespace tarnhold
