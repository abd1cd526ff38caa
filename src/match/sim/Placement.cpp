/*
 * Decides where a card may stand by testing the cells it would occupy. canSpawn chooses the test
 * by domination type: characters need ground to land on, spells only have to fit on the grid, and
 * buildings go through canBuild. snapToSafeDomination searches outwards with canSpawn as its test,
 * while couldSpawn asks the fog's history instead of the present state. The mine methods run
 * canBuild on a copied territory, so a camp can be tried out without touching the match. The
 * object holds references into the match room and must not outlive it.
 */
#include "match/sim/Placement.h"

#include <functional>

#include "core/constants/Const.h"
#include "match/actors/kinds/units/LogicCarrierShip.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/domination/NearestCell.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace FogLayer = LogicMatchConst::FogLayer;

namespace {

constexpr int whole_cell_weight = 2;
// What a command may differ from the ground that it was given for. In frames: a silent link is given up after 15 seconds,
// and it takes some more to catch up with the others. In cells: units scatter.
constexpr int oldest_command = 200, leeway = 3;

template <class Test>
bool allCellsUnder(const LogicDominationData& grid, Const::DominationType domination_type, int x, int y, Test test) {
    // The iteration runs on after a failure, but the short circuit skips the remaining tests.
    // IsInside comes first so that a test may use GetCell without checking for a cell off the
    // grid.
    bool all = true;
    grid.IterateOccupy(domination_type, x, y,
                       [&](int px, int py) { all = all && grid.IsInside(px, py) && test(px, py); });
    return all;
}

}  // namespace

Placement::Placement(const LogicMatchBrain& brain)
    : _match_room(brain.getMatchRoom()),
      _domination_data(_match_room.getDominationData()),
      _match_fog(_match_room.getMatchFog()),
      _player_team_type(brain.getTeamType()) {}

// All cells of a mine lie on one mine field.
template <class InSight>
bool Placement::canBuild(Const::DominationType domination_type, int x, int y, InSight in_sight) const {
    // Carried from cell to cell: -1 until the first mine cell passes, then the field that CanBuild
    // gets to compare the following cells with.
    int mine_field = -1;
    return allCellsUnder(_domination_data, domination_type, x, y, [&](int px, int py) {
        const LogicDominationCell& cell = *_domination_data.GetCell(px, py);
        if (!in_sight(px, py) || !cell.CanBuild(_player_team_type, domination_type, whole_cell_weight, mine_field))
            return false;
        if (domination_type == Const::DominationType_Mine) mine_field = cell.mine_field_index;
        return true;
    });
}

bool Placement::canSpawn(const LogicMatchCard& card, int x, int y) const {
    const RefActor& actor = *card.getRefActor();
    const auto type = actor.dominationType();
    // Type 0 is a character, which has no building footprint rules and is judged by canStand.
    if (type == 0)
        return allCellsUnder(_domination_data, type, x, y, [&](int px, int py) { return canStand(actor, px, py); });
    if (type == Const::DominationType_Spell)
        return allCellsUnder(_domination_data, type, x, y, [](int, int) { return true; });

    // Buildings need visible ground and their team's territory; sightIsEnough waives the
    // territory, not the sight.
    return canBuild(type, x, y, [&](int px, int py) {
        return isRevealed(FogLayer::unit_ground, px, py) &&
               (sightIsEnough(type) || isRevealed(FogLayer::domination_for_building, px, py));
    });
}

// Only sight and territory of the past are asked. What stands on the cells now is not looked at,
// so a true result doesn't mean that canSpawn agrees.
bool Placement::couldSpawn(const LogicMatchCard& card, IntVector2 cell) const {
    const RefActor& actor = *card.getRefActor();
    const auto type = actor.dominationType();
    const auto was_held = [&](int layer, int x, int y) {
        return _match_fog.getTeamData(_player_team_type)->getLayer(layer).wasRevealed(x, y, oldest_command);
    };
    if (type != 0) {
        // Received cells may be so far out that their neighbours have no number.
        if (!_domination_data.IsInside(cell.x, cell.y)) return false;
        // Each occupied cell must have been territory within the last 200 frames. Buildings get no
        // leeway in cells, since they stand on the grid.
        return sightIsEnough(type) || allCellsUnder(_domination_data, type, cell.x, cell.y, [&](int x, int y) {
                   return was_held(FogLayer::domination_for_building, x, y);
               });
    }
    bool found =
        !actor.is_air_unit && isBelowCarrierShip(cell.x, cell.y, [](const LogicCarrierShip& ship, Vector2 centre) {
            return ship.couldSpawnUnit(centre, oldest_command, leeway);
        });
    // One held cell near the wanted one is enough for a unit: for x = 10 the search corners lie at
    // 7 and 13.
    LogicDominationData::IterateCustom(
        {cell.x - leeway, cell.y - leeway}, {cell.x + leeway, cell.y + leeway},
        [&](int x, int y) { found = found || was_held(FogLayer::domination_for_unit, x, y); });
    return found;
}

bool Placement::sightIsEnough(Const::DominationType type) const {
    return type == Const::DominationType_Camp && _match_room.getConfig_CampDominationMode() == 1;
}

// Called for cells that allCellsUnder has found inside the grid, which GetCell relies on. A
// carrier ship replaces missing territory for ground units only, and the cell itself must still
// accept the character.
bool Placement::canStand(const RefActor& actor, int x, int y) const {
    const bool may_land = isRevealed(FogLayer::domination_for_unit, x, y) ||
                          (!actor.is_air_unit && isBelowCarrierShip(x, y, &LogicCarrierShip::canSpawnUnit));
    return may_land && _domination_data.GetCell(x, y)->CanSpawnCharacter(actor.is_air_unit);
}

// Measures from the middle of the cell, against the carrier ships of the player's own team.
// std::invoke lets callers pass a member function, as canStand does, or a lambda, as couldSpawn
// does.
template <class Lands>
bool Placement::isBelowCarrierShip(int x, int y, Lands lands) const {
    std::vector<LogicCarrierShip*> ships;
    _match_room.getField().getActorListByRefID(_player_team_type, Const::ActorID_CarrierShip, ships);
    const Vector2 centre = _domination_data.MakeCellPos(x, y) + _domination_data.half_size();
    return std::ranges::any_of(ships, [&](const LogicCarrierShip* ship) { return std::invoke(lands, *ship, centre); });
}

bool Placement::isRevealed(int layer, int x, int y) const {
    return _match_fog.isRevealed(_player_team_type, layer, x, y);
}

// A character keeps its exact position where that is allowed; all else stands on the grid.
bool Placement::snapToSafeDomination(const LogicMatchCard& card, IntVector2& cell_pos, Vector2& field_pos) const {
    const auto type = card.getRefActor()->dominationType();
    // Happens before the checks, so for these types field_pos is changed even when the result is
    // false.
    if (type != 0) field_pos = _domination_data.MakeCellPosSnap(type, cell_pos);
    // The anchor is checked first because canSpawn starts from its neighbours, which have no
    // number far outside the grid.
    if (_domination_data.IsInside(cell_pos.x, cell_pos.y) && canSpawn(card, cell_pos.x, cell_pos.y)) return true;

    if (!findNearestCell(cell_pos, snap_to_safe_size, CellOrder::lowest_first,
                         [&](int x, int y) { return canSpawn(card, x, y); }))
        return false;
    // After a move the old exact position no longer fits the cell, so characters are put on the
    // grid here too.
    field_pos = _domination_data.MakeCellPosSnap(type, cell_pos);
    return true;
}

// ---- mines

const std::vector<std::uint8_t>& Placement::territory() const {
    // This is the fog layer's own data, not a copy; territoryWithCamp copies it before making
    // changes.
    return _match_fog.getTeamData(_player_team_type)->getLayer(FogLayer::domination_for_building).getFogData();
}

void Placement::territoryWithCamp(const LogicMatchCard& camp_card, IntVector2 cell,
                                  std::vector<std::uint8_t>& fog_data) const {
    fog_data = territory();
    const IntVector4 bound =
        _match_fog.makeBound(_domination_data.MakeCellPos(cell), camp_card.getRefActor()->domination_range);
    // The layer only supplies the walk over the circle; the zeros go into the caller's copy, and
    // the team's real territory stays as it is.
    _match_fog.getTeamData(_player_team_type)
        ->getLayer(FogLayer::domination_for_building)
        .iterateCircle(bound, [&](int, int, int, int, int key) { fog_data[key] = 0; });
}

// Sight comes from the given bytes instead of the live fog, but canBuild still checks the real
// cells and the single mine field.
bool Placement::canSpawnMine_By_Camp(int x, int y, const std::vector<std::uint8_t>& fog_data) const {
    return canBuild(Const::DominationType_Mine, x, y, [&](int px, int py) {
        const int key = _match_fog.makeKey(px, py);
        return key != -1 && fog_data.at(key) != 1;
    });
}

}  // namespace tarnhold
