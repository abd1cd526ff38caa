// The wave clock of co-op matches.

#include "core/constants/Const.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"
#include "net/wire/PlayEvent.h"

namespace tarnhold {

namespace Config = GameConst::CoopPvE::Config;

namespace {

// Counts down; whether it has just come to its end.
bool countDown(int& frames) {
    return frames > 0 && --frames == 0;
}

}  // namespace

// A skip holds up the wave, and the pause its time.
void LogicMatchRoom_Coop_Pve_Re::doStep_Match() {
    _checkFrameStartDelay();
    if (_remain_skip_frame > 0)
        _checkFrameSkipWave();
    else if (_wave_wait_delay_frame > 0)
        --_wave_wait_delay_frame;
    else
        _checkFrameNextWave();
}

void LogicMatchRoom_Coop_Pve_Re::_checkFrameStartDelay() {
    if (countDown(_start_spawn_delay)) sendUpdateWaveReq(1);
}

// A player asks for the wave. If both were away just then, it is asked for again.
void LogicMatchRoom_Coop_Pve_Re::_checkFrameNextWave() {
    constexpr int ask_again = 100;
    if (_start_spawn_delay > 0) return;
    if (--_next_wave_remain_frame <= 0 && _next_wave_remain_frame % ask_again == 0) checkNSendUpdateWave();
}

// ---- the opponent's castle falls

void LogicMatchRoom_Coop_Pve_Re::setDestroyAiTownhall(bool destroy_ai_townhall) {
    _destroy_ai_townhall = destroy_ai_townhall;
    if (destroy_ai_townhall) _setSkipWave();
}

void LogicMatchRoom_Coop_Pve_Re::_setSkipWave() {
    _coop_opponent_ai_brain->resetCurrentWaveInfo();
    _coop_opponent_ai_brain->resetNextWaveInfo();
    _remain_skip_frame = configFrames(Config::ingame_delay_skip_next_wave);
    _remain_erase_frame = 1;
    _coop_opponent_ai_brain->refreshAIMana();
}

void LogicMatchRoom_Coop_Pve_Re::_checkFrameSkipWave() {
    _checkFrameEraseActors();
    if (!countDown(_remain_skip_frame)) return;
    _next_wave_remain_frame = 0;  // what was left of the wave must not bring a second one
    checkNSendUpdateWave();
}

void LogicMatchRoom_Coop_Pve_Re::_checkFrameEraseActors() {
    if (!countDown(_remain_erase_frame)) return;
    for (const auto team_type : {team_type_player, team_type_opponent}) {
        const auto& actors = _field->getActorList(team_type);
        for (std::size_t i = 0; i < actors.size(); ++i) actors[i]->ForceErase();
    }
}

// ---- asking for a wave

void LogicMatchRoom_Coop_Pve_Re::checkNSendUpdateWave() {
    int step = 1;
    if (_destroy_ai_townhall) {
        const int target = RefCoopPvEWaveAICastle::getSkipTargetWave(_wave_sequence);
        if (target != _wave_sequence) step = target - _wave_sequence;
        if (step > 1) {
            _coop_opponent_ai_brain->resetCurrentWaveInfo();
            _coop_opponent_ai_brain->resetNextWaveInfo();
        }
    }
    sendUpdateWaveReq(step);
}

// Behind the last wave the match is over.
void LogicMatchRoom_Coop_Pve_Re::sendUpdateWaveReq(int step) {
    using namespace GameConst::SyncEventCustom;
    const auto wave = RefCoopPvEWave::get(_wave_sequence + step);
    if (!wave) return endMatch(GameConst::TeamType::none, GameConst::MatchEndReason::Draw);
    _coop_opponent_ai_brain->reqPlayEvent(SyncConst::Event_Custom,
                                          {makeParamIValue(Type::coop_update_wave, wave->wave_id)});
}

// ---- a new wave

void LogicMatchRoom_Coop_Pve_Re::onWaveSequenceUpdated(int target_wave_seq) {
    const int old_wave_seq = _wave_sequence;
    _wave_sequence = target_wave_seq;
    if (!isProcessingSkip()) _destroy_ai_townhall = false;  // else this wave was asked for before the castle fell
    const Row<RefCoopPvEWave> wave = getCurrentWave();
    const bool is_boss_wave = wave->boss == 1;

    payBonusMana(old_wave_seq);
    _remain_bonus_mana = wave->user_mana;

    int pause = _config_next_wave_wating_frame;
    if (is_boss_wave) pause += configFrames(Config::ingame_boss_wave_add_delay);
    if (addAbilityPoints()) pause += configFrames(Config::ingame_select_ability_time);
    _wave_wait_delay_frame = pause;
    _next_wave_remain_frame = _next_wave_remain_frame_max = _frame_timer.timeToFrame(wave->wave_time);

    if (_wave_sequence > 1 && _config_increase_buff_interval != 0)
        _ai_mode_level = (_wave_sequence - 1) / _config_increase_buff_interval * _config_increase_buff_rate;

    constexpr int spawn_unit = LogicEventConst::Room::custom_event_coop_spawn_unit;
    if (isProcessingSkip())
        _event_bridge.invokeValue(spawn_unit, -1.0f);
    else
        _coop_opponent_ai_brain->updateWave(*wave);
    if (!is_boss_wave) {
        _coop_opponent_ai_brain->addSpawnActorDelayFrame(_wave_wait_delay_frame);
        _event_bridge.invokeValue(spawn_unit, _frame_timer.frameToTime(_wave_wait_delay_frame));
    }
    _coop_opponent_ai_brain->checkNUpgradeAITownHall(_wave_sequence);
    for (const auto& player : getBrains(team_type_player))
        static_cast<LogicMatchBrain_Coop_Pve_Re&>(*player).refreshLevelCorrection();
}

// For the wave that is over, and for those that were skipped.
void LogicMatchRoom_Coop_Pve_Re::payBonusMana(int old_wave_seq) {
    int bonus = _remain_bonus_mana;
    for (int wave_id = old_wave_seq + 1; wave_id < _wave_sequence; ++wave_id)
        if (const auto skipped = RefCoopPvEWave::get(wave_id)) bonus += skipped->user_mana_skip;
    if (bonus <= 0) return;
    for (const auto& player : getBrains(team_type_player))
        player->setAddMana(MatchLog_Summery::ManaGainType::Bonus_Type, IntFloat::fromInt(bonus));
}

// Whether the players may now choose an ability.
bool LogicMatchRoom_Coop_Pve_Re::addAbilityPoints() {
    constexpr int never = 999;
    if (_wave_sequence == 1 || RefCoopPvEConfig::GetIntValue(Config::ingame_ability_point_max) == never) return false;
    bool is_step_complete = false;
    for (const auto& player : getBrains(team_type_player)) is_step_complete = player->addAbilityPoint(1);
    if (!is_step_complete) return false;
    for (const auto& player : getBrains(team_type_player)) player->startSelectAbility();
    return true;
}

}  // namespace tarnhold
