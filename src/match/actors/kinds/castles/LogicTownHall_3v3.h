#pragma once

#include <array>

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicTownHall.h"

// Castles of maps with side castles: a main one for each team, and side castles that change hands.
namespace tarnhold {

struct RefMatchCastlePos;

// Places the side castles of its team.
class LogicTownHall_3v3_Main : public LogicTownHall {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
    IntFloat getDominationRange() const override;
    IntFloat getUnitSpawnRange() const override;
    bool CanAttack(const LogicActor& target) const override;

protected:
    void init() override;

private:
    void spawnSideCastle(const RefMatchCastlePos& place);

    IntFloat _3v3_rule_domination_range;
    IntFloat _3v3_rule_unit_spawn_range;
};

// Falls to the team that beats it, and is out of the fight for a while. Sends out waves of minions.
class LogicTownHall_3v3_Sub : public LogicTownHall {
public:
    static constexpr auto _buff_id_1 = GameConst::BuffID::makeID("3v3.townhall.sub.occupy.cool_1");
    static constexpr auto _buff_id_2 = GameConst::BuffID::makeID("3v3.townhall.sub.occupy.cool_2");

    void doStep() override;

    bool IsChangingTeam() const { return _remain_invisible_frame > 0; }
    float getChangeTeamRatio() const;
    float getSpawnMinionRatio() const;
    int getNextSpawnMinionFrame() const { return _next_spawn_minion_frame; }

    IntFloat getDominationRange() const override;
    IntFloat getUnitSpawnRange() const override;
    bool CanAttack(const LogicActor& target) const override;
    bool AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) override;
    void startDead(LogicActor& attacker) override;
    void changeTeamType(Const::TeamType target_team_type) override;
    void OnTownHallUpgraded() override;
    void StartSuddenDeathMode() override {}
    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void updateCommandUpgrade() override;
    void ApplySuddenDeathModeDamage() override {}

private:
    void setMinions(int tier);
    void stepTeamChange();
    void spawnMinionWave();
    void spawnMinion(const Row<RefActor>& minion, int place_in_wave);

    int _remain_invisible_frame = 0;
    int _invisible_frame = 0;
    bool _is_changing_team = false;    // until the ranges of its new team are set
    int _next_spawn_minion_frame = 0;  // by the match's countdown
    int _spawn_minion_frame = 0;       // length of the running interval
    int _next_spawn_minion_ref_id = 0;
    int _next_spawn_minion_count = 0;
};

// Belongs to nobody at first. Each team has to break its own share of hit points.
class LogicTownHall_3v3_Sub_NoTeam : public LogicTownHall_3v3_Sub {
public:
    IntFloat GetTeamHp(int team) const { return _team_hp.at(team); }
    IntFloat GetTeamHpMax(int team) const { return _team_hp_max.at(team); }
    float GetHpRatio(int team) const;

    bool isDead() const override;
    void despawn() override;
    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void decreaseHp(IntFloat damage, LogicActor& attacker) override;

private:
    std::array<IntFloat, 2> _team_hp{};
    std::array<IntFloat, 2> _team_hp_max{};
};

// A camp that nobody builds or sees the hit points of.
class LogicCamp_3v3 : public LogicBuilding {
public:
    IntFloat GetBuildingTime() const override;
    bool GetShowHpGauge(int team) const { return false; }
    float GetHpRatio(int team) const { return 0; }
};

}  // namespace tarnhold
