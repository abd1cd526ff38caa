#pragma once

#include "core/constants/ActorConst.h"
#include "core/math/Vector2.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// The opponent of the first battles. It starts with a whole base, and sends a wave each time the director calls for
// one; the last wave comes again and again. Its units appear directly, without play events.
class LogicMatchBrain_TutorialAI : public LogicMatchBrain {
public:
    static constexpr auto tutorial_ai_unit_add_hp_buff_id = GameConst::BuffID::makeID("tutorial.ai.unit.add.hp");

    bool isAI() const override { return true; }
    void spawnStartupActors() override;
    void startGame() override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

    // For the director.

    // Opens the next wave after so many seconds.
    void ResetNextSpawnTime(float delay_time);
    void RemoveActorBuff();
    void UseSkill();
    // The hero, spawned if it isn't there. Returns none when the deck's hero is of another kind.
    Ptr<LogicHero> FullHPSpawnHero(Vector2 pos);

protected:
    void InitDeckList(const std::vector<Shared<BattleCardItem>>& deck) override;

private:
    struct CommnadParam {
        int ref_id;
        int delay;  // frames
        Vector2 pos;
    };

    void spawnComplete(int ref_id, IntVector2 cell);
    void UpdateSpawnIndex();
    void UpdateSpawnCard();
    void addOrders(int ref_id, int count, IntVector2 cell);

    int _building_index = -1;   // the next wave
    int _next_spawn_frame = 0;  // when it opens; 0: not yet known
    std::size_t _cur_spawn_index = 0;
    std::vector<CommnadParam> _param_list;  // the units of the current wave
};

}  // namespace tarnhold
