#pragma once

#include "match/ai/tactics/army/SquadTactic.h"

namespace tarnhold {

// Spreads a squad over a line, as a dragging finger would.
class LogicAITactic_Basic : public SquadTactic {
public:
    int ClacSeed(int index) const;
    // Units count from 1.
    IntVector2 CalcRandomSpawnPosition(const LogicMatchCard& card, int spawn_index, int total_spawn_count);
    // For the developers' overlay: a line for each unit of a dragged batch.
    void WriteLogRandomSapwnPosition(const ParamList& list, const std::function<void(std::string)>& write) const;

protected:
    // What the three difficulties differ in, unless the match's configuration says otherwise.
    struct Temper {
        int cool_time_key, max_unit_count_key, max_unit_count_total_key;
        float cool_time;
        int mana_ratio, max_unit_count, max_unit_count_total;
    };
    void adopt(const Temper& temper);
    // A tuned bot spends a base amount, and more the more its population lags; any other a share of its mana.
    int budget(const LogicAIManager::ByTier& spend, const LogicAIManager::ByTier& multiplier,
               float opponent_population) const;

    int Pick_n_BuildDragSpawn(ParamList& list, int mana_max, const CardPickerFunction& picker);
    // Appends one card's share; answers the mana spent.
    virtual int BuildDragSpawn(ParamList& list, const LogicMatchCard& card, int mana, int total_spawn_count) = 0;
    int addSpread(ParamList& list, const LogicMatchCard& card, int count, int total_spawn_count,
                  IntFloat share_of_range);
    virtual int CalcSpawnHeight(const LogicMatchCard& card, int spawn_index, int total_spawn_count);
    // From -1 to 1.
    float drawHeight(int seed_index) const;
    // Notes a unit's offset; answers the sum of it and of those before it.
    float CalcDeviationRand(int spawn_index, float offset);
    // Dragged when more than one unit of a pick is in it.
    Command batchCommand(ParamList list);

    int _cool_time_frames = 0;
    int _mana_ratio = 0;  // per cent

private:
    int CalcTotalSpawnCount(int param_count, int mana, const CardPickerFunction& picker) const;
    int CalcSpawnWidth(int spawn_index, int total_spawn_count) const;
    static void SortToParmList(ParamList& list);
    void SetDelayToParamList(ParamList& list) const;

    std::vector<float> _list_random_height;
    bool _is_drag_spawn = false;
};

}  // namespace tarnhold
