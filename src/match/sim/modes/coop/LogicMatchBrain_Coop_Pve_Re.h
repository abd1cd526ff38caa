#pragma once

#include <vector>

#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/modes/SpawnActorInfo.h"

namespace tarnhold {

class LogicMatchRoom_Coop_Pve_Re;
struct RefCoopPvECard;
struct RefCoopPvEWave;

// A member of a co-op match. The players of team 0 have their own prices, cards that bring several units, and a hand
// that cycles. Team 1 is a script: it plans the units of each wave one wave ahead, gets just the mana that they cost,
// and releases them over time. Both draw from the room's generator, so every client plans the same.
class LogicMatchBrain_Coop_Pve_Re : public LogicMatchBrain {
public:
    using SpawnPlan = std::vector<SpawnActorInfo>;

    void init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) override;
    void startGame() override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

    bool isAI() const override;
    LogicMatchRoom_Coop_Pve_Re& getCoopRoom() const { return *_match_room_coop_pve; }

    // Rules of the mode.
    GameConst::CheckSpawnResult::Enum canSpawnCard(const Shared<LogicMatchCard>& card) override;
    using LogicMatchBrain::getTrainingCost;
    int getTrainingCost(const Row<RefActor>& ref_actor) const override;
    int getSpawnCount(const Row<RefActor>& ref_actor) const override;
    IntFloat getMaxPopulation() const override;
    int getTierUpgradeCost(int tier) const override { return 0; }
    int getTierUpgradeTime(int tier) const override { return 0; }
    int getCardGrowthLevel(const LogicMatchCard& card) const override;
    IntFloat getRefBasePowerParam(const RefActorBasePower& power, int paramIndex) const override;
    float preTranslateDeployDuration(const RefActor& ref_actor) const override;
    // Of a card that brings several units the first one; the others follow.
    Ptr<LogicActor> SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) override;
    void OnReturnCompleted(LogicActor& actor) override;

    // The room tells the opponent what happens.
    void updateWave(const RefCoopPvEWave& ref_cur_wave);
    void addSpawnActorDelayFrame(int frames);
    void resetCurrentWaveInfo();
    void resetNextWaveInfo();
    void refreshAIMana() { _mana = {}; }
    void checkNUpgradeAITownHall(int wave_sequence);
    // ... and the players' AI partner that a wave has begun.
    virtual void refreshLevelCorrection() {}

    const SpawnPlan& getCurrentSpawnActorList() const { return _list_current_spawn_actor; }
    const SpawnPlan& getReserveActorList() const { return _list_reserve_spawn_actor; }

protected:
    void createCardDeck() override;
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;
    int ProcessSync_Event_SpawnActor(const PlayEvent& event) override;
    int ProcessSync_Event_AddDeckItem(const PlayEvent& event) override;
    int ProcessSync_Event_Custom(const Shared<PlayEvent>& event) override;

    // Releases the units of the current plan that are due.
    void _doStep_Match();

private:
    // Players: following units, and the order of the hand.
    Ptr<LogicActor> placeUnit(const Shared<LogicMatchCard>& card, Vector2 position);
    void spawnCardPlayer(const Shared<LogicMatchCard>& card, Vector2 position);
    void _sortPlayerDeckCard(int slot_index);
    void _rearrangementPlayerDeckCard(int spawn_card_id);

    // The opponent: its plans.
    void _startGameAI();
    void _customEvent_UpdateWave(int wave_id);
    void _setAiCardLevel();
    void _setCurrentSpawnInfo();
    // For the wave that begins, or for the one behind it.
    void planWave(SpawnPlan& plan, const RefCoopPvEWave& wave, bool now);
    void spawnUnit(SpawnPlan& plan, const RefCoopPvEWave& wave, bool now);
    void spawnBoss(SpawnPlan& plan, bool now);
    // Both answer the mana that they plan with.
    int _spawnBasic(SpawnPlan& plan, int half_check_mana, int check_wave);
    int _spawnCombination(SpawnPlan& plan, int half_check_mana, int check_wave);
    int groupBudget(int wanted_mana, int ai_mana_max) const;
    Shared<LogicMatchCard> _selectSpawnUnit(int other_spawn_actor_id, int check_wave);
    void grantMana(IntFloat amount, bool now);

    SpawnActorInfo& _reserveSpawnActor(SpawnPlan& plan, int ref_id, int count, int pos_index, int partition_index);
    Vector2 getSpawnPos(const SpawnActorInfo& spawn_info) const;
    Vector2 scatter(Vector2 position);

    int _ai_mode_level = 0;  // that its cards have
    Ptr<LogicMatchRoom_Coop_Pve_Re> _match_room_coop_pve;
    SpawnPlan _list_reserve_spawn_actor;       // of the next wave
    SpawnPlan _list_current_spawn_actor;       // being released
    IntFloat _reserve_add_mana;                // granted for the next wave
    std::vector<int> _list_unlock_view_index;  // places in the hand and its queue that are free
};

}  // namespace tarnhold
