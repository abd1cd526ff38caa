#pragma once

#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefSingleModeWave;
class LogicMatchRoom_SingleMode;

// The opponent of a practice stage. It doesn't think: two towers stand before its castle, and a list of waves says
// what it sends, when and where. All of it goes through play events.
class LogicMatchBrain_SingleMode_AI : public LogicMatchBrain {
public:
    bool isAI() const override { return true; }
    void init(LogicMatchRoom& room, const Shared<MatchStartMember>& member) override;
    void startGame() override;
    void doStep() override;
    void OnBuildingDestroyed(LogicBuilding& building, Ptr<LogicActor> attacker) override;
    void hashState(StateHash& hash) const override;

    void ForceSurrendEvent();

    // Whether an actor of that kind may be placed at a cell, and the nearest cell where it may.
    bool CanSpawn(Const::DominationType domination_type, int x, int y, bool is_air_unit) const;
    bool SnapToSafeDomination(Const::DominationType domination_type, bool is_air_unit, IntVector2& cell_pos,
                              Vector2& field_pos) const;

    // The script, for screens that show it. A wave consists of one row or several.
    int TotalWave() const { return static_cast<int>(_ref_wave_list.size()); }  // rows
    int TotalMainWave() const { return _total_wave; }
    const Row<RefSingleModeWave>& getIndexedWave(int index) const { return _ref_wave_list.at(index < 0 ? 0 : index); }
    int current_wait_wave_index() const;
    int getSlotDeckCardId(int slot_index) const;
    // how far it is, from 0 to 1; each wave takes the same share
    float frame_time_ratio() const;
    float ratio_per_wave() const { return 1.0f / static_cast<float>(wave_frame_times.size() - 1); }
    int start_frame_time() const { return wave_frame_times.front(); }
    int end_frame_time() const { return wave_frame_times.back(); }
    int frame_duration() const { return end_frame_time() - start_frame_time(); }

protected:
    std::unique_ptr<LogicMatchCardDeck> makeCardDeck() override;

private:
    void makeWaveFrameTimes();
    void unlockWaveCards();
    void doStep_SingleMode_Step();
    void placeTowers();
    void startWave();
    void watchTheEnd();
    bool isWaveLeft() const;
    void SpawnWaveUnit(int ref_id, int count, Vector2 position);
    void SingleMode_SpawnCard(int ref_id, int count, Vector2 field_pos);

    Ptr<LogicMatchRoom_SingleMode> _match_room_singlemode;
    Rows<RefSingleModeWave> _ref_wave_list;
    int _total_wave = 0;
    int _next_wave_frame = 0;  // 0: none is due
    // When it gives up unless new units appear; 0: not yet, -1: it has.
    int _end_game_frame = 0;
    bool _init_building = false;
    std::vector<int> wave_frame_times;  // where each wave starts, then the last row
};

}  // namespace tarnhold
