#pragma once

#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/modes/challenge/PreviousUnits.h"

namespace tarnhold {

class LogicMatchRoom_Challenge;
struct RefChallengeModeWave;

// A variant of the challenge's script that keeps the waves' clock itself. It draws from the general random source, so
// only its play events are the same on every client. The room doesn't use it.
class LogicMatchBrain_Challenge_AI : public LogicMatchBrain {
public:
    bool isAI() const override { return true; }
    void init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) override;
    void startGame() override;
    void doStep() override;

    // The nearest cell, up to 10 columns and rows away, at which such an actor may stand; fog is no hindrance.
    bool SnapToSafeDomination(Const::DominationType domination_type, bool is_air_unit, IntVector2& cell_pos,
                              Vector2& field_pos) const;
    bool CanSpawn(Const::DominationType domination_type, int x, int y, bool is_air_unit) const;

protected:
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;

private:
    void UnlockCardNow_Array();
    void startWave();
    Shared<BattleCardItem> selectSpawnUnit(int wave_sequence);
    void spawnNearCastle(int ref_id);

    Ptr<LogicMatchRoom_Challenge> _match_room_challenge;
    int _next_wave_frame = 0;                  // 0: there are no waves
    Row<RefChallengeModeWave> _ref_prev_wave;  // behind the last row it comes again and again
    Shared<BattleCardItem> _current_spawn_actor;
    Shared<BattleCardItem> _next_spawn_actor;
    PreviousUnits _prev_units;
};

}  // namespace tarnhold
