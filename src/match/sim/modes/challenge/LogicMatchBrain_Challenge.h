#pragma once

#include "core/base/OrderedMap.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/modes/challenge/PreviousUnits.h"

namespace tarnhold {

struct RefChallengeModeWave;

// Both members of a challenge. The script has no income: each wave brings the mana for as many units as it pays for,
// all of one kind, which was drawn a wave before. It also sends bosses, each stronger than the last, and plagues.
class LogicMatchBrain_Challenge : public LogicMatchBrain {
public:
    bool isAI() const override;
    void startGame() override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

    // Ends the player's income, or sets it to the mode's.
    void RefreshManaState(bool stop);

    // The script: a wave begins.
    void changeStateChallengeAI(const RefChallengeModeWave& ref_cur_wave);
    // what the next wave brings; none when no kind is left
    const Shared<BattleCardItem>& NextSpawnActor() const { return _next_spawn_actor; }

    Ptr<LogicActor> SpawnCard(const Shared<LogicMatchCard>& card, Vector2 position) override;

protected:
    void InitDeckList(const std::vector<Shared<BattleCardItem>>& array_deck) override;
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;

private:
    void _startGameAI();
    void _doStep_AI();
    void _ReserveSpawnActor(int ref_id, int count) { _dic_reserve_spawn_actor[ref_id] += count; }
    Shared<BattleCardItem> _SelectSpawnUnit(int wave_sequence);
    void _AddStartBuff(LogicActor& logic_actor);

    Shared<BattleCardItem> _next_spawn_actor;
    OrderedMap<int, int> _dic_reserve_spawn_actor;  // how many of each, in the next frame
    int _current_boss_level = 1;                    // of the next boss
    PreviousUnits _prev_units;
};

}  // namespace tarnhold
