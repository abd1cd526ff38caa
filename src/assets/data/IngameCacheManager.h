#pragma once

#include <string>
#include <vector>

#include "core/base/Singleton.h"

namespace tarnhold {

// The bundles that should be on the device before a match asks for them.
class IngameCacheManager : public Singleton<IngameCacheManager> {
public:
    struct CashingData {
        int order = 0;
        std::string assetname;
    };

    // From the table RefIngameCashingAsset.
    void Initialize();
    // Fetches them into the cache, behind everything else.
    void Play();
    void Clear();
    const std::vector<std::string>& GetCacheList() const { return cacheList; }

private:
    std::vector<std::string> cacheList;
};

}  // namespace tarnhold
