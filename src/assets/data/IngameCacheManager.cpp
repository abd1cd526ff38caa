/*
 * Turns the table of assets to cache into an ordered list of names and hands it to the asset
 * manager. Initialize must run before Play, or there is nothing to fetch.
 */
#include "assets/data/IngameCacheManager.h"

#include <algorithm>

#include "assets/manager/AssetManager.h"
#include "engine/loop/Loop.h"
#include "refdata/lobby/RefItem.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void IngameCacheManager::Initialize() {
    std::vector<CashingData> rows;
    for (const auto& [id, row] : allRows<RefIngameCashingAsset>()) rows.push_back({row->order, row->assetname});
    // Stable, so rows with equal order keep their sequence in the table.
    std::ranges::stable_sort(rows, {}, &CashingData::order);
    cacheList.clear();
    for (const CashingData& row : rows) cacheList.push_back(row.assetname);
    engine::atWorldEnd([] { Instance()->cacheList.clear(); });
}

void IngameCacheManager::Play() {
    AssetManager::Instance()->CachingAssetData(cacheList, {});
}

void IngameCacheManager::Clear() {
    AssetManager::Instance()->ClearCacheAssets();
}

}  // namespace tarnhold
