#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/loop/Routine.h"
#include "net/wire/BattleRecords.h"

namespace tarnhold {

// Fetches the graphs and configurations that a server names for its bots, and keeps them in the device's cache.
class AIDataFileManager {
public:
    using Callback = std::function<void(bool prepared)>;
    using Files = std::vector<Shared<BattleAIDataFile>>;

    // Starts anew: nothing counts as prepared.
    static void initSingleton();
    static Ptr<AIDataFileManager> instance();

    // Ends at the first file that can't be had.
    engine::Routine prepareAIFiles(Shared<BattleAIConfig> ai_config, Callback callback);
    engine::Routine prepareFile(Shared<BattleAIDataFile> file, Callback callback);
    // Appends the files that this run hasn't prepared yet.
    void checkPrepared(const BattleAIConfig& ai_config, Files& list) const;
    // Whether the cache has the file; a copy with another checksum is deleted.
    static bool checkLocal(const BattleAIDataFile& file);

    // The JSON text; an error for a file that is missing or damaged.
    const std::string& loadFromCache(const BattleAIDataFile& file);
    static std::string decode(std::string_view bytes);

private:
    std::unordered_map<std::string, std::string> _prepared_file_dic;  // name: path in the cache
    std::unordered_map<std::string, std::string> _decoded_cache_dic;  // name: text
};

}  // namespace tarnhold
