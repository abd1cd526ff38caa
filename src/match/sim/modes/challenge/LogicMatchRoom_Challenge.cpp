/*
 * Keeps the clock of a challenge: doStep_Match starts each wave when its frame comes and ends the
 * player's income at a fixed time. A wave is handed to the script's brain, which decides what to
 * send, while this room only advances the number and the next frame. Past the last row of the
 * table the latest wave is repeated. The number and the frame are part of the state hash, since
 * all clients must agree on them.
 */
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"

#include "core/base/Log.h"
#include "core/constants/Const.h"
#include "match/StateHash.h"
#include "match/sim/brain/LogicMatchBrainFactory.h"
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefChallengeMode.h"

namespace tarnhold {

namespace {

Row<RefChallengeModeWave> waveRow(int wave_id) {
    return RefDataManager::GetRefData<RefChallengeModeWave>(wave_id);
}

}  // namespace

void LogicMatchRoom_Challenge::init(Shared<LogicMatchRoomCreateInfo> create_info) {
    LogicMatchRoom_OrcCastle::init(std::move(create_info));
    _mana_support_stop_time = RefChallengeModeWave::mana_support_stop_time;
    // The base init has to come first, as it provides the brains that are sorted by team here.
    for (const auto& brain : getBrains())
        (brain->getTeamType() == team_type_opponent ? _ai_brain : _player_brain) =
            dynamic_cast<LogicMatchBrain_Challenge*>(brain.get());
}

void LogicMatchRoom_Challenge::setUseDataType() {
    const int revision = RefMatchConfig::GetValueInt(Const::MatchConfig_ReplayRevision_Mistrock);
    // The mode's own card data needs both a configured revision of at least 1 and a table with
    // rows.
    _useChallgeModeRefData = revision >= 1 && !allRows<RefChallengeActor>().empty();
}

std::unique_ptr<LogicMatchBrain> LogicMatchRoom_Challenge::createBrain(const Shared<MatchStartMember>& member) {
    return _brain_factory->createBrain<LogicMatchBrain_Challenge>(*this, member);
}

int LogicMatchRoom_Challenge::elapsedSeconds() const {
    return toInt32(getTimer().frameToTime(getFrame()));
}

void LogicMatchRoom_Challenge::startGame() {
    // A second call must not set the waves back to 1 in a running match.
    if (_status == LogicMatchConst::RoomStatus::start) return;
    _wave_sequence = 1;
    if (waveRow(1))
        _next_wave_frame = nextWaveFrame();
    else
        logError("challenge: there is no wave 1");
    LogicMatchRoom_OrcCastle::startGame();
}

void LogicMatchRoom_Challenge::doStep_Match() {
    if (_next_wave_frame != 0 && getFrame() >= _next_wave_frame) startWave();
    // Equality makes this happen in one frame only, not in every later one.
    if (_mana_support_stop_time != 0 && getFrame() == getManaSupportStopFrame()) _player_brain->RefreshManaState(true);
}

void LogicMatchRoom_Challenge::startWave() {
    if (const auto wave = waveRow(_wave_sequence)) _ref_prev_wave = wave;
    // _ref_prev_wave is already this wave here, so a plague that asks for its delay counts from
    // it.
    _ai_brain->changeStateChallengeAI(*_ref_prev_wave);
    ++_wave_sequence;
    _next_wave_frame = nextWaveFrame();
}

// By whole seconds; behind the last wave there is one every ten seconds.
int LogicMatchRoom_Challenge::nextWaveFrame() const {
    const auto wave = waveRow(_wave_sequence);
    // If the wave starts at second 30 and 12 seconds have passed, it is due 18 seconds from now.
    const int delay = wave ? toInt32(wave->start_time) - elapsedSeconds() : 10;
    return getTimer().futureFrameRound(static_cast<float>(delay));
}

int LogicMatchRoom_Challenge::getManaSupportStopFrame() const {
    return getTimer().timeToFrame(_mana_support_stop_time);
}

int LogicMatchRoom_Challenge::getChallengePlagueDelayedFrame() const {
    const int notice =
        RefChallengeModeConfig::GetIntValue(GameConst::ChallengeMode::Config::event_poison_notice_interval);
    const auto wave = _ref_prev_wave ? waveRow(_ref_prev_wave->wave_id + notice) : nullptr;
    // With no plague ahead the wait is a single frame. Otherwise it lasts until that wave starts:
    // second 100 less 70 elapsed gives 30 seconds, turned into frames.
    if (!wave || wave->field_event != GameConst::ChallengeMode::FieldEventType::spawn_poison) return 1;
    return getTimer().timeToFrame(static_cast<float>(toInt32(wave->start_time) - elapsedSeconds()));
}

void LogicMatchRoom_Challenge::hashState(StateHash& hash) const {
    LogicMatchRoom_OrcCastle::hashState(hash);
    hash.add(_wave_sequence, _next_wave_frame);
}

}  // namespace tarnhold
