#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "core/base/Ptr.h"
#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/field/nav/NavMesh2D_Obstacle.h"

namespace tarnhold {

class LogicBush;
class LogicMatchRoomCreateInfo;
class StateHash;
struct RefMatchMap;
struct RefMatchMine;
struct RefMatchObstacle;

// One cell of the battlefield: who controls it, what stands on it, and what the map says of it.
struct LogicDominationCell {
    IntVector2 pos;
    Vector2 field_pos;  // its centre
    Const::TeamType team_type = GameConst::TeamType::none;
    int weight = 0;  // how much of it is taken
    Const::DominationType dominate_type{};
    int mine_field_index = 0;  // the key of the mine whose field it belongs to
    bool is_enchaned_mine_field = false;
    int layer = 0;
    int layer2 = 0;
    bool incline = false;
    bool can_step = true;
    bool can_construct = true;
    Ptr<LogicBush> bush;

    void Set(Const::TeamType team_type, Const::DominationType dominate_type, int weight);
    void Clear(int weight);
    bool CanSpawnCharacter(bool is_air_unit) const;
    // A mine needs a cell of mine field mi, or of any when mi is -1; nothing else may stand on one.
    bool CanBuild(Const::TeamType team_type, Const::DominationType type, int weight, int mi) const;
};

// The grid of a match. It decides where buildings may stand and translates between cells and field positions.
class LogicDominationData {
public:
    static std::unique_ptr<LogicDominationData> create(const LogicMatchRoomCreateInfo& info);
    LogicDominationData(IntVector2 count, Vector2 field_size, Row<RefMatchMap> ref_map);

    // Placing buildings

    bool CanDominateBuilding(Const::TeamType team_type, IntVector2 cell, Const::DominationType dominate_type) const;
    // Takes the cells under a building, or frees them. The team is its owner's in both cases.
    void Dominate(IntVector2 cell, Const::DominationType type, Const::TeamType team_type, bool clear);
    // Moves pos to where a building of that type stands at the nearest cell; whether that cell is inside.
    bool Snap(Const::DominationType domination_type, Vector2& pos) const;
    Vector2 MakeCellPosSnap(Const::DominationType domination_type, IntVector2 cell) const;
    // the ring of walkable cells around a building
    void PickStepableCells(IntVector2 cell, Const::DominationType type,
                           std::vector<Ptr<LogicDominationCell>>& cell_list);
    bool IsEnhancedMineField(IntVector2 cell) const;
    // whether a wall at this position shares its ends with other walls of its team
    void IsWallConnected(Const::TeamType team_type, IntFloat x, IntFloat y, bool& left, bool& right) const;

    // Cells and positions

    Ptr<LogicDominationCell> GetCell(int x, int y) { return IsInside(x, y) ? &_datas[x + y * _count_x] : nullptr; }
    Ptr<const LogicDominationCell> GetCell(int x, int y) const {
        return const_cast<LogicDominationData*>(this)->GetCell(x, y);
    }
    bool IsInside(int x, int y) const { return x >= 0 && x < _count_x && y >= 0 && y < _count_y; }
    bool IsInside(IntFloat x, IntFloat y) const;
    bool CanHeroSkillTarget(IntFloat x, IntFloat y) const { return IsInside(x, y); }
    // The cell of a position, which may lie outside. Less than one cell before the grid is cell 0.
    IntVector2 MakeCellPos(IntFloat x, IntFloat y) const;
    IntVector2 MakeCellPos(Vector2 pos) const { return MakeCellPos(pos.x, pos.y); }
    bool MakeCellPos(IntFloat x, IntFloat y, int& cell_x, int& cell_y) const;
    // the corner of a cell
    Vector2 MakeCellPos(int x, int y) const;
    Vector2 MakeCellPos(IntVector2 cell) const { return MakeCellPos(cell.x, cell.y); }
    int getFieldLayer(IntFloat x, IntFloat y) const;
    bool getFieldSteppable(IntFloat x, IntFloat y) const;

    // Calls handler(x + i, y + j) for each cell under a building, column by column; some may lie outside.
    template <class Handler>
    static void IterateOccupy(Const::DominationType domination_type, int x, int y, Handler&& handler) {
        const IntVector4 offsets = Occupy.at(domination_type);
        IterateCustom({x + offsets.x, y + offsets.y}, {x + offsets.z, y + offsets.w}, handler);
    }
    template <class Handler>
    static void IterateCustom(IntVector2 begin, IntVector2 end, Handler&& handler) {
        for (int i = begin.x; i <= end.x; ++i)
            for (int j = begin.y; j <= end.y; ++j) handler(i, j);
    }
    // The lowest and the highest offsets that a building covers, by domination type.
    static const std::array<IntVector4, 9> Occupy;

    // Revisions: observers redraw what has changed.

    int getTeamRevision(int team_type) const { return _team_revision.at(team_type); }
    void updateRevision(int team_type);
    void UpdateRevisionAll();

    void hashState(StateHash& hash) const;

    int revision() const { return _revision; }
    int count_x() const { return _count_x; }
    int count_y() const { return _count_y; }
    IntFloat size_x() const { return _size.x; }
    IntFloat size_y() const { return _size.y; }
    Vector2 size() const { return _size; }
    Vector2 half_size() const { return _size / IntFloat::two; }
    Vector2 field_begin() const { return _field_begin; }
    IntFloat field_begin_x() const { return _field_begin.x; }
    IntFloat field_begin_y() const { return _field_begin.y; }
    const std::vector<LogicDominationCell>& datas() const { return _datas; }
    const NavMesh2D_ObstacleList& static_field_obstacles() const { return _static_field_obstacles; }
    const NavMesh2D_ObstacleList& static_field_obstacles_for_sky() const { return _static_field_obstacles_for_sky; }
    const Row<RefMatchMap>& ref_map() const { return _ref_map; }

private:
    template <class Handler>
    void forCellsInside(IntVector2 begin, IntVector2 end, Handler&& handler);
    void applyObstacle(const RefMatchObstacle& obstacle);
    void applyMine(const RefMatchMine& mine);
    Shared<NavMesh2D_Obstacle> MakeNavMeshObstacle(IntVector2 begin, IntVector2 end) const;
    bool isSharedWallEnd(Const::TeamType team_type, int x, int y) const;

    int _revision = 0;
    int _count_x;
    int _count_y;
    std::array<int, 3> _team_revision{};  // teams 0 and 1, neutral 2
    Vector2 _size;
    Vector2 _field_begin;
    std::vector<LogicDominationCell> _datas;  // cell (x, y) at x + y * _count_x
    NavMesh2D_ObstacleList _static_field_obstacles;
    NavMesh2D_ObstacleList _static_field_obstacles_for_sky;
    Row<RefMatchMap> _ref_map;
};

}  // namespace tarnhold
