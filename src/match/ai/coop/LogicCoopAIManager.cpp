/*
 * Loads the co-op tuning numbers and works out how much dearer defence becomes when the wave's
 * cards outrank the partner's hand. The correction uses the coefficient loaded last, so a
 * configuration that changes it takes effect at the next refresh. Each refresh also rebuilds the
 * list of the wave's card ids, which the graph's values read.
 */
#include "match/ai/coop/LogicCoopAIManager.h"

#include "core/constants/Const.h"
#include "match/ai/coop/LogicCoopAINodeLogic.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"

namespace tarnhold {

void LogicCoopAIManager::UpdateAIConfig() {
    using namespace Const::MatchConfig_AI;
    LogicAIManager::UpdateAIConfig();
    ai_cell_divider = valueOf(AI_Cell_Divider);
    mana_spend_defense_multiplier = valueOf(Coop_Mana_Spend_For_Defence_Multiplier);
    coop_level_coefficient = valueOf(Coop_Level_Coefficient);
    hero_y_coordinate_weight_tier =
        valuesOf(Hero_Y_Coordinate_Weight_Tier1, Hero_Y_Coordinate_Weight_Tier2, Hero_Y_Coordinate_Weight_Tier3);
}

Shared<LogicAINodeLogic> LogicCoopAIManager::makeAINodeLogic() const {
    return makeShared<LogicCoopAINodeLogic>();
}

void LogicCoopAIManager::refreshLevelCorrection() {
    const auto room = _owner.getOwner().getMatchRoom<LogicMatchRoom_Coop_Pve_Re>();
    _list_cur_wave.clear();
    float levels = 0;
    for (const SpawnActorInfo& group : room->getCurrentWaveSpawnInfo()) {
        const auto card = room->getAiBrain()->getCardDeck().FindRealCard(group.ref_id);
        // An id counts once however many groups carry it, so the mean below is per card, not per
        // spawn.
        if (!card || std::ranges::count(_list_cur_wave, group.ref_id) > 0) continue;
        _list_cur_wave.push_back(group.ref_id);
        levels += card->getGrowthLevel();
    }
    // A wave without levels counts as level 1, which also avoids dividing by an empty list.
    const float wave_level = levels == 0 ? 1 : levels / _list_cur_wave.size();
    // A wave of level 7 against an own level of 5, at 0.1, gives 1.2.
    level_correction = std::max(0.0f, (wave_level - ownLevel()) * coop_level_coefficient + 1);
}

// The mean of the hand's units, by their weights.
int LogicCoopAIManager::ownLevel() const {
    float weights = 0, levels = 0;
    for (const auto& card : getHandUnits()) {
        const float weight = ai::tierWeight(*card->getRefActor(), _owner.getTier());
        weights += weight;
        levels += weight * card->getGrowthLevel();
    }
    return weights > 0 && levels > 0 ? toInt32(levels / weights) : 1;
}

}  // namespace tarnhold
