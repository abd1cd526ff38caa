#pragma once

#include "core/base/OrderedMap.h"
#include "core/constants/ActorConst.h"
#include "core/math/Vector2.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// The new player. Their castle and first camp never fall below half of their hit points, and the director may hold the
// player to the lesson: where they spawn, how many, what they may build, and whether mana flows.
class LogicMatchBrain_Tutorial : public LogicMatchBrain {
public:
    static constexpr auto tutorial_player_unit_hp_buff_id = GameConst::BuffID::makeID("tutorial.player.unit.hp");

    void spawnStartupActors() override;
    void startGame() override;
    void doStep() override;
    GameConst::CheckSpawnResult::Enum canSpawnCard(const Shared<LogicMatchCard>& card) override;
    Ptr<LogicActor> SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) override;

    // For the director.

    bool refill_mana_active = true;
    // From now on spawns land around a position, at most so far away.
    void LockSpawnPosition(Vector2 position, int rx, int ry);
    void ReleaseSpawnPosition() { is_lock_spawn_position = false; }
    void holdPlace(const LogicMatchCard& card, IntVector2& cell, Vector2& position) const override;
    int getSpawnUnitCount(int ref_id) const { return _dic_unit_spawn_count.get(ref_id); }
    void BlockBuildCamp(bool block) { block_camp = block; }
    void BlockBuildMine(bool block) { block_mine = block; }
    // How many more cards may be played; -1: any number.
    void SpawnCountLimit(int count) { limit_count = count; }
    // Seconds that the castle's next tier takes.
    void SetTownHallUpgradeTime(float upgrade_time) { townhall_build_time = upgrade_time; }

protected:
    void RefillMana() override;
    int ProcessSync_Event_UpgradeLogicTownHall(const PlayEvent& event) override;

private:
    OrderedMap<int, int> _dic_unit_spawn_count;  // by ref id, without the castle
    bool first_spawn = true;
    std::vector<Ptr<LogicActor>> _list_already_spawn_building;  // kept at half of their hit points
    bool block_camp = false;
    bool block_mine = false;
    bool is_lock_spawn_position = false;
    Vector2 hold_spawn_position;
    int range_x = 0;
    int yrange_y = 0;
    float townhall_build_time = 2;
    int limit_count = -1;
};

}  // namespace tarnhold
