#pragma once

#include "match/ai/module/LogicAIManager.h"

namespace tarnhold {

class LogicCoopAIManager : public LogicAIManager {
public:
    using LogicAIManager::LogicAIManager;

    void UpdateAIConfig() override;
    // When a wave begins.
    void refreshLevelCorrection();
    // the ids of its cards
    const std::vector<int>& list_cur_wave() const { return _list_cur_wave; }

    // These hold until the first configuration.
    float ai_cell_divider = 8;                   // columns by which a lane grows around a building
    float mana_spend_defense_multiplier = 0.5f;  // mana for each one that a threat is worth, at most
    float coop_level_coefficient = 0.1f;
    ByTier hero_y_coordinate_weight_tier{60, 75, 100};
    // Defence costs so many times more, as the wave's cards are of higher levels than the own.
    float level_correction = 1;

private:
    Shared<LogicAINodeLogic> makeAINodeLogic() const override;
    int ownLevel() const;

    std::vector<int> _list_cur_wave;
};

}  // namespace tarnhold
