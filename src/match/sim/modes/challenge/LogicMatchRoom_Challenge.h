#pragma once

#include "match/sim/modes/LogicMatchRoom_OrcCastle.h"

namespace tarnhold {

class LogicMatchBrain_Challenge;
struct RefChallengeModeWave;

// One player against timed waves, until their castle falls. The mode may bring its own balance of all cards.
class LogicMatchRoom_Challenge : public LogicMatchRoom_OrcCastle {
public:
    void init(Shared<LogicMatchRoomCreateInfo> create_info) override;
    void startGame() override;
    void hashState(StateHash& hash) const override;

    // The next wave, from 1 once the match has begun.
    int getWaveSequence() const { return _wave_sequence; }
    void setWaveSequence(int seq) { _wave_sequence = seq; }
    void addWaveSequence(int add) { _wave_sequence += add; }
    // When that wave is due.
    int nextWaveFrame() const;
    int getManaSupportStopFrame() const;
    // The plague comes some waves before it breaks out.
    int getChallengePlagueDelayedFrame() const override;
    Ptr<LogicMatchBrain_Challenge> getAiBrain() const { return _ai_brain; }

protected:
    void doStep_Match() override;
    void setUseDataType() override;
    std::unique_ptr<LogicMatchBrain> createBrain(const Shared<MatchStartMember>& member) override;

private:
    void startWave();
    // of the match, whole ones
    int elapsedSeconds() const;

    int _wave_sequence = 0;
    Ptr<LogicMatchBrain_Challenge> _ai_brain;
    Ptr<LogicMatchBrain_Challenge> _player_brain;
    Row<RefChallengeModeWave> _ref_prev_wave;  // behind the last row it comes again and again
    int _next_wave_frame = 0;                  // 0: there are no waves
    float _mana_support_stop_time = 0;         // when the player's income ends; 0: never
};

}  // namespace tarnhold
