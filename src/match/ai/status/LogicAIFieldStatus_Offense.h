#pragma once

#include "match/ai/status/Lane.h"
#include "refdata/battle/RefAiCardPick.h"

namespace tarnhold {

// All rows of some columns. The bot knows who is there, fog or not.
class LogicAIFieldStatus_OffenseCell : public ai::BotLane {
public:
    using BotLane::BotLane;
    bool isTarget(const LogicActor& opponent) const override { return isInsideWidth(ai::cellOf(opponent)); }
};

// One lane for each attack district of the map, up to the first gap in their ids.
class LogicAIFieldStatus_Offense : public ai::Lanes<LogicAIFieldStatus_OffenseCell> {
public:
    explicit LogicAIFieldStatus_Offense(const LogicAIModule& owner);

    // none for an index that is no lane's
    Row<RefAIDistrictForAttack> getRefDist(int cell_index) const { return _dic_ai_dist.get(cell_index); }
    Ptr<const LogicAIFieldStatus_OffenseCell> GetCell(int cell_index) const {
        return cell_index >= 0 && cell_index < std::ssize(_cells) ? &_cells[cell_index] : nullptr;
    }
    int makeCellIndex(const LogicActor& actor) const { return getCellIndexWidth(ai::cellOf(actor)); }

private:
    OrderedMap<int, Row<RefAIDistrictForAttack>> _dic_ai_dist;
};

}  // namespace tarnhold
