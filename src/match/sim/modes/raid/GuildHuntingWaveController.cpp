/*
 * Runs two independent clocks for the raid's AI side, one for waves and one for its spell, both
 * kept as absolute frames. Each wave turns mana into as many of the picked unit as it can pay for,
 * then the next row is loaded and its unit picked. Mana that buys no whole unit raises the budget
 * of that next pick.
 */
#include "match/sim/modes/raid/GuildHuntingWaveController.h"

#include <algorithm>

#include "match/StateHash.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "refdata/modes/RefGuildMatch.h"

namespace tarnhold {

// Members are initialised in the order of their declaration, so _next_wave_ref must stay declared
// before _next_wave_start_frame, which reads it. The timer is held by reference and must outlive
// the controller.
GuildHuntingWaveController::GuildHuntingWaveController(const LogicTimer& timer, Row<RefGuildMatchRaidSequence> season)
    : _timer(timer),
      _season(std::move(season)),
      _next_wave_ref(RefDataManager::GetRefData<RefGuildMatchRaidAIWave>(1)),
      _next_wave_start_frame(timer.futureFrame(_next_wave_ref->start_time)),
      _next_spell_time(timer.futureFrame(RefGuildMatchConfig::ingame_start_spell_time())) {}

void GuildHuntingWaveController::doStep(LogicMatchBrain_GuildHunting_AI& ai_brain) {
    if (_timer.frame >= _next_wave_start_frame) ActiveNextWaveSequence(ai_brain);
    if (_timer.frame >= _next_spell_time) SpawnSpell(ai_brain);
}

// Later picks follow from each wave, but the first must be asked for from outside, before the
// first wave is due.
void GuildHuntingWaveController::PrepareNextWaveSpawn(LogicMatchBrain_GuildHunting_AI& ai_brain) {
    _selecected_next_apawn_actor = ai_brain.GetNextPick(_wave_move_remain_mana + _next_wave_ref->ai_mana);
    if (_selecected_next_apawn_actor && onChangedResevedActorHandler)
        onChangedResevedActorHandler(_selecected_next_apawn_actor->ref_id);
}

// The last row never comes: it only says when the wave before it does.
void GuildHuntingWaveController::ActiveNextWaveSequence(LogicMatchBrain_GuildHunting_AI& ai_brain) {
    ++_wave_sequence;
    const auto next = RefDataManager::GetRefData<RefGuildMatchRaidAIWave>(_wave_sequence + 1);
    if (!next) {
        _next_wave_start_frame = _timer.futureFrame(10.0f);
        return;
    }
    // This still reads the old _next_wave_ref, so it must run before the row is replaced; the next
    // pick needs both the new row and the remainder left here.
    ActivateNextWave(ai_brain);
    // Start times in the table count from the match start, so only their difference is waited for:
    // rows at 30 and 70 with a reduction of 5 give 35.
    _next_wave_start_frame =
        _timer.futureFrame(next->start_time - _next_wave_ref->start_time - _season->wave_start_time_reduce);
    _next_wave_ref = next;
    PrepareNextWaveSpawn(ai_brain);
}

void GuildHuntingWaveController::ActivateNextWave(LogicMatchBrain_GuildHunting_AI& ai_brain) {
    const IntFloat wave_mana = IntFloat::fromInt(_next_wave_ref->ai_mana + _season->wave_ai_addup_mana);
    ai_brain.setAddMana(MatchLog_Summery::ManaGainType::Unknown, wave_mana);
    const int available = std::min((ai_brain.getMana() + wave_mana).toInt(), ai_brain.getManaMax().toInt());
    const int cost = ai_brain.getTrainingCost(_selecected_next_apawn_actor);
    // With 17 available and a cost of 5, three units are asked for and 2 is left over. The test
    // keeps a zero cost out of the division.
    if (cost > 0) ai_brain.SpawnWaveActor(_selecected_next_apawn_actor->ref_id, available / cost);
    if (_next_wave_ref->boss) {
        ai_brain.SpawnWaveBoss();
        // The level is asked for after the spawn, because SpawnWaveBoss has by then raised
        // boss_level.
        if (onChangedNextBossLevelHadler) onChangedNextBossLevelHadler(ai_brain.PickBossLevel());
    }
    _wave_move_remain_mana = cost > 0 ? available % cost : available;
}

void GuildHuntingWaveController::SpawnSpell(LogicMatchBrain_GuildHunting_AI& ai_brain) {
    if (onSpellWarningHandler) onSpellWarningHandler();
    ai_brain.SpawnSpell();
    // The interval runs from this cast, not from the frame it was due.
    _next_spell_time = _timer.futureFrame(RefGuildMatchConfig::ingame_ai_spell_interval());
}

// A missing pick enters the hash as 0.
void GuildHuntingWaveController::hashState(StateHash& hash) const {
    hash.add(_wave_sequence, _next_wave_start_frame, _wave_move_remain_mana, _next_spell_time,
             _selecected_next_apawn_actor ? _selecected_next_apawn_actor->ref_id : 0);
}

}  // namespace tarnhold
