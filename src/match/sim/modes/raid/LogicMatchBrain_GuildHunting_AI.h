#pragma once

#include "core/base/OrderedMap.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting.h"

namespace tarnhold {

// The boss side of a guild raid. It lives on the mana of its waves and does what the room's wave controller tells it:
// on its next step it asks for the spawns that were registered.
class LogicMatchBrain_GuildHunting_AI : public LogicMatchBrain_GuildHunting {
public:
    bool isAI() const override { return true; }
    void startGame() override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

    // The card of the next wave: the weighted draw says where the search for one that the mana pays begins. Returns
    // none when there is no such card.
    Shared<BattleCardItem> GetNextPick(int next_avaliable_mana);
    void SpawnWaveActor(int ref_id, int count) { _dic_registed_spawn_actor[ref_id] += count; }
    // Each boss is a level stronger than the last.
    void SpawnWaveBoss();
    void SpawnSpell();
    int PickBossLevel() const { return boss_level; }
    int ai_boss_actor_id() const;

    using LogicMatchBrain::getTrainingCost;
    int getTrainingCost(const Row<RefActor>& ref_actor) const override;
    GameConst::CheckSpawnResult::Enum canSpawnCard_Character(const LogicMatchCard& card) override;
    GameConst::CheckSpawnResult::Enum canSpawnCard_Spell(const LogicMatchCard_Spell& card) override;

protected:
    void InitDeckList(const std::vector<Shared<BattleCardItem>>& array_deck) override;
    void ContentCardDeckBuild() override;

private:
    struct Pick {
        Shared<BattleCardItem> item;
        int weight;
    };

    void spawnRegistered(int ref_id);

    std::vector<Pick> selectable_deck;
    int weight_total_budget = 0;
    int boss_level = 0;
    int townhall_defence_spell_id = 0;               // 0: none
    OrderedMap<int, int> _dic_registed_spawn_actor;  // ref id, count
};

}  // namespace tarnhold
