#pragma once

#include <array>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/math/IntVector.h"
#include "match/Forward.h"

namespace tarnhold {

class LogicAIFieldStatus;

// A twelfth of the field, and who stood in it at the last rebuild. They may have died since.
class LogicAIFieldStatus_Cell {
public:
    using Actors = std::vector<Ptr<LogicActor>>;
    using ActorsByRow = OrderedMap<const RefActor*, Actors>;

    LogicAIFieldStatus_Cell() = default;
    LogicAIFieldStatus_Cell(IntVector2 index, Vector2 pos) : _index(index), _pos(pos) {}

    void reset();
    void registerActor(LogicActor& actor, const LogicAIModule& bot);
    // Adds to the score that the cell has.
    void analyze();

    IntVector2 getIndex() const { return _index; }
    Vector2 getPos() const { return _pos; }  // its centre
    // What the enemies here are worth, less the own units.
    int getDangerScore() const { return _danger_score; }
    bool isEnemyTargetOurBuilding() const { return _enemy_target_our_building; }
    // those that are seen, or attack
    const Actors& getEnemyUnits() const { return _enemy_units; }
    const Actors& getEnemyBuildings() const { return _enemy_buildings; }
    const Actors& getEnemyDefenseBuildings() const { return _enemy_defense_buildings; }
    const Actors& getAllyUnits() const { return _ally_units; }
    const Actors& getAllyBuildings() const { return _ally_buildings; }
    // of teammates
    const Actors& getMyTeamUnits() const { return _my_team_units; }
    const ActorsByRow& getEnemyUnitTypes() const { return _enemy_unit_types; }
    const ActorsByRow& getAllyUnitTypes() const { return _ally_unit_types; }
    const ActorsByRow& getMyTeamUnitTypes() const { return _myTeam_unit_types; }
    // The middle of the enemy units, in whole field units.
    IntVector2 enemyCentre() const;

private:
    static void addUnitTypes(ActorsByRow& dic, LogicActor& actor);
    void addThreat(Actors& list, LogicActor& actor);

    IntVector2 _index;
    Vector2 _pos;
    Actors _enemy_units, _enemy_buildings, _enemy_defense_buildings, _ally_units, _ally_buildings, _my_team_units;
    ActorsByRow _ally_unit_types, _enemy_unit_types, _myTeam_unit_types;
    int _danger_score = 0;
    bool _enemy_target_our_building = false;
};

// A bot's coarse picture of the field, rebuilt every fourth frame. Neutral actors count as enemies.
class LogicAIFieldStatus {
public:
    using Cell = LogicAIFieldStatus_Cell;
    using Actors = Cell::Actors;
    using Spots = std::vector<IntVector2>;  // cells of the domination grid
    static constexpr int columns = 3, rows = 4;

    explicit LogicAIFieldStatus(const LogicAIModule& owner);

    void doStep();
    // Rebuilds now.
    void process();
    int getRevision() const { return _revision; }

    const std::array<Cell, columns * rows>& getCells() const { return _cells; }
    IntVector2 getCellCount() const { return {columns, rows}; }
    Vector2 getCellSize() const { return _cell_size; }
    // -1 and none outside
    int getKey(Vector2 pos) const;
    Ptr<const Cell> getCell(int x, int y) const;
    Ptr<const Cell> getCell(Vector2 pos) const;

    // with enemy units or towers; the others that hold own units
    const std::vector<Cell*>& getEnemyUnitCellList() const { return _found.enemy_unit_cell_list; }
    const std::vector<Cell*>& getAllyUnitCellList() const { return _found.ally_unit_cell_list; }
    void QueryCell_EnemyUnitInField(std::vector<const Cell*>& cell_list) const;
    // the first of those with the most enemy units
    const Cell& GetCell_EnemyUnitInField() const;

    bool isEnemyUnitInField() const { return _found.enemy.unit_in_field; }  // seen or not
    bool isAllyUnitInField() const { return _found.ally.unit_in_field; }
    bool isEnemyDefenseBuildingInField() const { return _found.enemy_defense_building_in_field; }
    bool isEnemyTargetOurBuilding() const { return _found.enemy_target_our_building; }
    bool isAllyCampActivating() const { return _found.ally_camp_activating; }
    int getEnemyUnitTotalScore() const { return _found.enemy_unit_total_score; }
    // unlocked cards of the opponent of which nothing is on the field
    int getEnemyUnrevealedUnitCount() const { return _found.enemy_unrevealed_unit_count; }

    const Actors& getAllyMineList() const { return _found.ally.mines; }
    const Actors& getEnemyMineList() const { return _found.enemy.mines; }
    const Actors& getAllyCampList() const { return _found.ally.camps; }
    const Actors& getEnemyCampList() const { return _found.enemy.camps; }
    int getAllyMineCount() const { return static_cast<int>(getAllyMineList().size()); }
    int getEnemyMineCount() const { return static_cast<int>(getEnemyMineList().size()); }
    int getAllyCampCount() const { return static_cast<int>(getAllyCampList().size()); }
    int getEnemyCampCount() const { return static_cast<int>(getEnemyCampList().size()); }
    const Spots& getEmptyMinePositionList() const { return _found.empty_mines; }
    const Spots& getEmptyNormalMinePositionList() const { return _found.empty_normal_mines; }
    const Spots& getEmptyEnchancedMinePositionList() const { return _found.empty_enhanced_mines; }

private:
    struct Side {
        bool unit_in_field = false;
        Actors mines, camps;
    };
    // All that a rebuild finds out beside the cells.
    struct Findings {
        Side ally, enemy;
        bool enemy_defense_building_in_field = false, enemy_target_our_building = false, ally_camp_activating = false;
        int enemy_unit_total_score = 0, enemy_unrevealed_unit_count = 0;
        std::vector<Cell*> enemy_unit_cell_list, ally_unit_cell_list;
        Spots empty_mines, empty_normal_mines, empty_enhanced_mines;
        std::vector<int> revealed_units;  // ids of rows
    };

    void reset();
    void sortIn(LogicActor& actor);
    void judgeCells();
    void findEmptyMines();
    void calcUnrevealedEnemyCount();

    const LogicAIModule& _owner;
    Vector2 _pos;  // the lower corner
    Vector2 _cell_size;
    std::array<Cell, columns * rows> _cells;
    Findings _found;
    int _next_update_frame = 0;
    int _revision = 0;
};

}  // namespace tarnhold
