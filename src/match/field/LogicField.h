#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/base/Handler.h"
#include "core/base/OrderedMap.h"
#include "core/constants/MatchConst.h"
#include "core/math/IntVector.h"
#include "match/Forward.h"
#include "match/field/LogicPickActorDataList.h"
#include "match/field/PointGrid.h"
#include "match/field/nav/NavMesh2D_Simulator.h"

namespace tarnhold {

class LogicAuraFieldManager;
class LogicFieldBushManager;
class LogicProjectileManager;

using LogicActorList = std::vector<LogicActor*>;  // never none; to keep an actor beyond the frame, take a Ptr

// The battlefield of one match: its actors, and the one place where they are stepped, removed and moved
// between teams, so that no list changes while it is walked.
class LogicField final : public NavMesh2D_Simulator {
public:
    struct FieldParam {
        std::vector<IntVector2> field_corners;
        Vector2 field_position;  // where the grid begins
        Vector2 field_size;
        IntFloat interval;  // seconds of one logic frame
        Vector2 grid_size;
        IntVector2 grid_count;
        NavMesh2D_ObstacleList static_field_obstacles;
        NavMesh2D_ObstacleList static_field_obstacles_for_sky;
    };

    static constexpr Const::TeamType neutral_team = GameConst::TeamType::neutral;

    static std::unique_ptr<LogicField> create(LogicMatchRoom& room, const FieldParam& param);
    LogicField();
    ~LogicField() override;
    void init(LogicMatchRoom& room, const FieldParam& param);

    // One logic frame.
    void doStep(int simulated_frame);

    void spawnActor(LogicActor& actor, Vector2 position, IntVector2 cell_position);
    // Both take effect at the end of the current step.
    void despawnActor(LogicActor& actor);
    void changeActorTeamType(LogicActor& actor, Const::TeamType team_type);
    void onAgentMoved() override { outdateGrids(); }

    LogicMatchRoom& getMatchRoom() const { return *_owner; }
    Vector2 getPosition() const { return _field_position; }
    Vector2 getSize() const { return _field_size; }
    const LogicActorList& getActors() const { return _actors; }
    int getActorRevision() const { return _actor_revision; }
    LogicProjectileManager& getProjectileManager() const { return *_projectile_manager; }
    LogicAuraFieldManager& getAuraFieldManager() const { return *_aura_field_manager; }
    LogicFieldBushManager& getBushManager() const { return *_bush_manager; }

    // 0 for every team but 0; the room answers -1 for the neutral one
    static Const::TeamType getOpponentTeamType(Const::TeamType team_type) {
        return Const::TeamType{team_type == 0 ? 1 : 0};
    }
    static bool IsEnemyTeam(int team_a, int team_b) { return team_a != team_b; }
    const LogicActorList& getActorList(int team_type) const { return _team_actors.at(slotOf(team_type)); }
    const LogicActorList& getOpponentActorList(Const::TeamType team_type) const {
        return getActorList(getOpponentTeamType(team_type));
    }
    Ptr<LogicActor> getActor(Const::TeamType team_type, int id) const;
    // Appends the actors of team 0 or 1 that were made from a row and are T, as the shipped tables have it.
    template <class T>
    void getActorListByRefID(Const::TeamType team_type, int ref_id, std::vector<T*>& actor_list) const {
        if (team_type != 0 && team_type != 1) return;
        for (LogicActor* actor : _team_actors[team_type])
            if (T* const made = isMadeFrom(*actor, ref_id) ? dynamic_cast<T*>(actor) : nullptr)
                actor_list.push_back(made);
    }
    int getActorCountByRefID(Const::TeamType team_type, int ref_id) const;
    Ptr<LogicActor> FindActor_ActorRefID(Const::TeamType team_type, int ref_id) const;
    Ptr<LogicActor> getActorFromCellPos(IntVector2 cell) const;

    void setCallback_AddActor(Handler<LogicActor&> handler) { _callback_add_actor = std::move(handler); }
    void setCallback_RemoveActor(Handler<LogicActor&> handler) { _callback_remove_actor = std::move(handler); }
    void RemoveActorState(LogicActor& actor) { _callback_remove_actor(actor); }

    // Picking appends the enemies of a team that lie in a shape, and neutral actors. Distances and radii
    // are in grid cells.
    void pickEnemyActors(Vector2 center, IntFloat radius, Const::TeamType team_type, bool include_actor_radius,
                         bool include_air_unit, bool include_ground_unit, LogicPickActorDataList& actor_list) const;
    // The min_actor of the actors whose centres that would pick, without a look at the others.
    Ptr<LogicActor> pickNearestEnemyActor(Vector2 center, IntFloat radius, Const::TeamType team_type,
                                          bool include_air_unit, bool include_ground_unit) const;
    void PickEnemyActors_Box(Vector2 start, Vector2 end, IntFloat thickness, Const::TeamType team_type,
                             bool include_air_unit, bool include_ground_unit, LogicPickActorDataList& actor_list) const;
    // Range hits append what a splash damages, the nearest first, within its budget of mass.
    void pickRangeHitActors(Vector2 position, IntFloat radius, int range_hit_type, int range_hit_mass,
                            Const::TeamType team_type, bool can_attack_air_unit, bool can_attack_ground_unit,
                            LogicRangeHitList& range_hit_data);
    void pickRangeHitActors_Box(Vector2 start, Vector2 end, IntFloat radius, IntFloat thickness, int range_hit_type,
                                int range_hit_mass, Const::TeamType team_type, bool can_attack_air_unit,
                                bool can_attack_ground_unit, LogicRangeHitList& range_hit_data);
    bool canFindPath(const LogicActor& start, Ptr<const LogicActor> target) const;

    void hashState(StateHash& hash) const override;

    // Scratch of every target search.
    LogicPickActorDataList list_pickenemyactors;

private:
    struct ChangeTeamType {
        Ptr<LogicActor> actor;
        Const::TeamType team_type;
    };
    // Where the actors of a team's list stand, with cells taken as square.
    struct TeamGrid {
        PointGrid points;
        IntFloat largest_radius;  // in cells
        bool is_current = false;
    };

    static bool isMadeFrom(const LogicActor& actor, int ref_id);
    static std::size_t slotOf(int team_type) { return team_type > neutral_team ? neutral_team : team_type; }
    void despawnActorNow(LogicActor& actor);
    void changeTeamNow(ChangeTeamType change);
    // To be called after changing a team's list or an actor's position; the next pick builds what it needs.
    void outdateGrids() {
        for (TeamGrid& grid : _team_grids) grid.is_current = false;
    }
    const TeamGrid& gridOf(int team_type) const;
    IntFloat reachOf(IntFloat radius) const;
    void postProcess_RangeHitData(IntFloat radius, int range_hit_type, int range_hit_mass,
                                  const LogicPickActorDataList& potential_actor_list,
                                  LogicRangeHitList& range_hit_data);

    LogicActorList _actors;  // in the order of their steps
    int _actor_revision = 0;
    std::vector<Ptr<LogicActor>> _removed_actor_list;
    std::unique_ptr<LogicAuraFieldManager> _aura_field_manager;
    std::unique_ptr<LogicProjectileManager> _projectile_manager;
    std::unique_ptr<LogicFieldBushManager> _bush_manager;
    std::vector<ChangeTeamType> _change_team_type_list;
    std::array<LogicActorList, 3> _team_actors;
    std::array<OrderedMap<int, Ptr<LogicActor>>, 3> _team_actors_map;  // without id 0
    Vector2 _field_position;
    Vector2 _field_size;
    Handler<LogicActor&> _callback_add_actor;
    Handler<LogicActor&> _callback_remove_actor;
    Ptr<LogicMatchRoom> _owner;
    LogicPickActorDataList potential_actor_list;  // scratch of every range hit
    LogicRangeHitList _range_hits;                // scratch of its sort
    mutable std::array<TeamGrid, 3> _team_grids;
};

}  // namespace tarnhold
