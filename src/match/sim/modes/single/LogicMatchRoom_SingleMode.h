#pragma once

#include "core/math/IntVector.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefSingleMode;
struct RefSingleModeDeck;
struct RefSingleModeWave;
class LogicMatchBrain_SingleMode_AI;
class LogicMatchBrain_SingleMode_Player;

// The practice chapters: both sides play the fixed decks of a stage, and the opponent sends waves by a script. There
// is no sudden death; a stage may have a time limit, at which one side gives up.
class LogicMatchRoom_SingleMode : public LogicMatchRoom {
public:
    void init(Shared<LogicMatchRoomCreateInfo> create_info) override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

    // The stage.
    int chapter_id() const;
    int stage_id() const;
    const RefSingleMode& ref_single_mode() const { return *_ref_single_mode_info; }
    int battle_end_type() const;  // GameConst::SingleMode::BattleEndType
    bool has_time_attack_rull() const { return time_attack_last_frame > 0; }
    // The card in a slot of the stage's decks; slots count from 1.
    int getUserDeckId(int slot) const;
    int getAIDeckId(int slot) const;
    const Rows<RefSingleModeDeck>& arr_user_decks() const { return user_decks; }
    const Rows<RefSingleModeDeck>& arr_ai_decks() const { return ai_decks; }
    // The cell at which a wave appears.
    IntVector2 getReservedIndexedPosition(int location_id) const;

    // What replaces the rules of ordinary matches; 0: nothing does.
    float mode_cfg_deploy_time = 0;  // seconds
    float mode_cfg_building_time = 0;
    float mode_cfg_hero_revive_time = 0;
    IntFloat mode_cfg_hero_refill_hp_ratio;
    IntFloat mode_cfg_refill_mana_amount;

    // How far the script is; the opponent's brain keeps it.
    int wave_sequence = 0;  // the row that comes next, from 1
    int cur_subwave_max = 0;
    Row<RefSingleModeWave> CurRefSingleModeWave;
    Row<RefSingleModeWave> NextRefSingleModeWave;

    // Steps since init, also those in which no frame ran.
    int match_single_mode_frame() const { return _match_single_mode_frame; }
    int elapsedSeconds() const;

protected:
    void checkNStartSuddenDeadMode() override {}
    void createBrains() override;
    std::unique_ptr<LogicMatchBrain> createBrain(const Shared<MatchStartMember>& member) override;
    void spawnStartupActors() override;
    Vector2 getTownHallPosition(const LogicMatchBrain& brain) const override;

private:
    void buildDeckSlot();
    void readModeConfig();
    void spawnObjective(LogicMatchBrain& owner, int castle_team, IntVector2 otherwise);
    void endByTimeLimit();

    Row<RefSingleMode> _ref_single_mode_info;
    int _match_single_mode_frame = 0;
    int time_attack_last_frame = 0;  // 0: no limit
    Rows<RefSingleModeDeck> user_decks;
    Rows<RefSingleModeDeck> ai_decks;
    Ptr<LogicMatchBrain_SingleMode_Player> _player_brain;
    Ptr<LogicMatchBrain_SingleMode_AI> _ai_brain;
};

}  // namespace tarnhold
