#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/loop/Routine.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

// The clips of card previews: fetched once, then read from the device's cache.
class CardClipDataFileManager {
public:
    using Callback = std::function<void(bool prepared)>;

    static void initSingleton();
    static Ptr<CardClipDataFileManager> instance();

    // Stops at the first file that can't be had. An empty list is a failure.
    engine::Routine prepareCardClipFiles(std::vector<CardPreviewClipFile> list, Callback callback);
    engine::Routine prepareFile(CardPreviewClipFile file, Callback callback);
    bool checkLocal(const CardPreviewClipFile& file) const;
    // Empty for a file that isn't there.
    std::string loadFromCache(const CardPreviewClipFile& file);

private:
    std::unordered_map<std::string, std::string> _decoded_cache_dic;  // by file name
};

}  // namespace tarnhold
