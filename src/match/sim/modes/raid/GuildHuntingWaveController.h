#pragma once

#include <functional>

#include "match/Forward.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefGuildMatchRaidAIWave;
struct RefGuildMatchRaidSequence;
class LogicMatchBrain_GuildHunting_AI;

// Decides when the boss side of a guild raid sends its next wave, how strong it is, and when it casts its spell.
// The unit of a wave is picked ahead, so that the player may see it coming.
class GuildHuntingWaveController {
public:
    GuildHuntingWaveController(const LogicTimer& timer, Row<RefGuildMatchRaidSequence> season);

    void PrepareNextWaveSpawn(LogicMatchBrain_GuildHunting_AI& ai_brain);
    void doStep(LogicMatchBrain_GuildHunting_AI& ai_brain);

    int wave_sequence() const { return _wave_sequence; }
    const Row<RefGuildMatchRaidAIWave>& next_wave_ref() const { return _next_wave_ref; }
    int next_wave_start_frame() const { return _next_wave_start_frame; }
    int next_spell_time() const { return _next_spell_time; }
    const Shared<BattleCardItem>& selecected_next_apawn_actor() const { return _selecected_next_apawn_actor; }
    void hashState(StateHash& hash) const;

    std::function<void()> onSpellWarningHandler;
    std::function<void(int ref_id)> onChangedResevedActorHandler;
    std::function<void(int level)> onChangedNextBossLevelHadler;

private:
    void ActiveNextWaveSequence(LogicMatchBrain_GuildHunting_AI& ai_brain);
    void ActivateNextWave(LogicMatchBrain_GuildHunting_AI& ai_brain);
    void SpawnSpell(LogicMatchBrain_GuildHunting_AI& ai_brain);

    const LogicTimer& _timer;
    Row<RefGuildMatchRaidSequence> _season;
    int _wave_sequence = 0;  // steps taken
    Row<RefGuildMatchRaidAIWave> _next_wave_ref;
    int _next_wave_start_frame;
    Shared<BattleCardItem> _selecected_next_apawn_actor;  // none when no card was cheap enough
    int _wave_move_remain_mana = 0;                       // what the last wave left for the next pick
    int _next_spell_time;                                 // a frame
};

}  // namespace tarnhold
