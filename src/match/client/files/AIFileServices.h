#pragma once

#include "match/MatchServices.h"

namespace tarnhold {

// Gives the bots of a match their files: from the cache, or from the package while an AIDataLoader is current.
struct AIFileServices : MatchServices {
    std::string loadAIFile(const BattleAIDataFile& file) const override;
    std::optional<LocalAIData> localAIData() const override;
    std::string loadLocalAIFile(const std::string& path) const override;
};

}  // namespace tarnhold
