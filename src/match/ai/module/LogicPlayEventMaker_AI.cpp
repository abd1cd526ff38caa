/*
 * Finds out where a computer player's cards may be put down, and drives its module in real time.
 * snapToSafeDomination tries the wanted cell and then those around it, asking canSpawn each time;
 * canSpawn walks the cells that the card would cover and asks isSeen and the cell itself about
 * them.
 */
#include "match/ai/module/LogicPlayEventMaker_AI.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/actors/kinds/units/LogicCarrierShip.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/domination/NearestCell.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

using namespace Const;

LogicPlayEventMaker_AI& LogicPlayEventMaker_AI::of(const LogicMatchBrain& brain) {
    return *Ptr(dynamic_cast<LogicPlayEventMaker_AI*>(&brain.getPlayEventMaker()));
}

void LogicPlayEventMaker_AI::updateRealtime() {
    if (const auto module = getOwnerBrain().getAIModule()) module->getAIManager().ProcessAINode();
}

bool LogicPlayEventMaker_AI::isNearCarrierShip(Vector2 position) const {
    const LogicMatchBrain& brain = getOwnerBrain();
    // The whole team's actors are searched, so a partner's ship serves as well.
    const auto& actors = brain.getField().getActorList(brain.getTeamType());
    return std::ranges::any_of(actors, [&](const LogicActor* actor) {
        const auto* ship =
            actor->getRefId() == ActorID_CarrierShip ? dynamic_cast<const LogicCarrierShip*>(actor) : nullptr;
        return ship && ship->canSpawnUnit(position);
    });
}

bool LogicPlayEventMaker_AI::isSeen(const LogicMatchCard& card, int x, int y) const {
    namespace Layer = LogicMatchConst::FogLayer;
    const LogicMatchRoom& room = getOwnerBrain().getMatchRoom();
    const auto team_type = getOwnerBrain().getTeamType();
    auto revealed = [&](int layer) { return room.getMatchFog().isRevealed(team_type, layer, x, y); };

    const RefActor& row = *card.getRefActor();
    // Type 0 is a unit. One revealed layer is enough for it, and a ground unit may also come out
    // near a carrier ship; buildings need unit_ground and, save for camps in mode 1,
    // domination_for_building too.
    if (row.dominationType() == 0) {
        if (revealed(Layer::domination_for_unit)) return true;
        // GetCell is used without a check, so callers must have made sure that the cell exists.
        return !row.is_air_unit && isNearCarrierShip(room.getDominationData().GetCell(x, y)->field_pos);
    }
    if (!revealed(Layer::unit_ground)) return false;
    const bool camps_go_anywhere = room.getConfig_CampDominationMode() == 1;
    return (row.dominationType() == DominationType_Camp && camps_go_anywhere) ||
           revealed(Layer::domination_for_building);
}

bool LogicPlayEventMaker_AI::canSpawn(const LogicMatchCard& card, int x, int y) const {
    const LogicDominationData& grid = getOwnerBrain().getDominationData();
    const auto team_type = getOwnerBrain().getTeamType();
    const RefActor& row = *card.getRefActor();
    const auto type = row.dominationType();
    bool allowed = true;
    int mine_field = -1;  // all cells of a mine lie in one field
    LogicDominationData::IterateOccupy(type, x, y, [&](int cell_x, int cell_y) {
        const Ptr<const LogicDominationCell> cell = grid.GetCell(cell_x, cell_y);
        // The walk can't be broken off from in here. Once a cell has failed, the rest are skipped,
        // or a later good cell would set allowed back to true.
        if (!allowed || !cell) {
            allowed = false;
            return;
        }
        // A spell needs neither sight nor free ground, just cells that exist.
        if (type == DominationType_Spell) return;
        allowed = isSeen(card, cell_x, cell_y) && (type == 0 ? cell->CanSpawnCharacter(row.is_air_unit)
                                                             : cell->CanBuild(team_type, type, 2, mine_field));
        // The first cell is checked with -1; if it lies in field 3, the next is checked with 3.
        if (type == DominationType_Mine) mine_field = cell->mine_field_index;
    });
    return allowed;
}

bool LogicPlayEventMaker_AI::snapToSafeDomination(const Shared<LogicMatchCard>& card, IntVector2& cell_pos,
                                                  Vector2& field_pos) {
    constexpr int snap_to_safe_size = 10;
    const LogicDominationData& grid = getOwnerBrain().getDominationData();
    const auto type = card->getRefActor()->dominationType();
    // A unit keeps the exact field_pos it was given if its cell is fine. Other types are snapped
    // at once, even when the call then fails.
    if (type != 0) field_pos = grid.MakeCellPosSnap(type, cell_pos);
    if (canSpawn(*card, cell_pos.x, cell_pos.y)) return true;
    if (!findNearestCell(cell_pos, snap_to_safe_size, CellOrder::lowest_first,
                         [&](int x, int y) { return canSpawn(*card, x, y); }))
        return false;
    // The search has moved cell_pos, so the position has to be made anew, for units too.
    field_pos = grid.MakeCellPosSnap(type, cell_pos);
    return true;
}

int LogicPlayEventMaker_AI::changeCardViewIndex(int move_card_index, int target_card_index, int target_view_index) {
    LogicPlayEventMaker::changeCardViewIndex(move_card_index, target_card_index, target_view_index);
    getOwnerBrain().getCardDeck().changeViewIndex(move_card_index, target_card_index, target_view_index);
    return 0;
}

}  // namespace tarnhold
