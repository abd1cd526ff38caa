#pragma once

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefRoulette : RefDataItem {
    int roulette_id = 0;
    int slot_size = 0;
    int daily_roulette_count = 0;
    int daily_roulette_count_free = 0;
    int times_roulette_count = 0;
    int times_roulette_interval_time_sec = 0;
    int bonus_roulette_interval = 0;
    int variable_amount_calc_param1 = 0;
    int variable_amount_calc_param2 = 0;
    int variable_amount_calc_param3 = 0;
    FIELDS(RefRoulette, roulette_id, slot_size, daily_roulette_count, daily_roulette_count_free, times_roulette_count,
           times_roulette_interval_time_sec, bonus_roulette_interval, variable_amount_calc_param1,
           variable_amount_calc_param2, variable_amount_calc_param3)

    int GetKey() const override { return roulette_id; }
};

struct RefRouletteBoardByWeight : RefDataItem {
    int key = 0;
    int roulette_id = 0;
    int board_id = 0;
    int board_weight = 0;
    int board_rarity = 0;
    FIELDS(RefRouletteBoardByWeight, key, roulette_id, board_id, board_weight, board_rarity)

    int GetKey() const override { return key; }

    static Row<RefRouletteBoardByWeight> getBoard(int roulette_id, int board_id);
};

struct RefRouletteBonus : RefDataItem {
    int key = 0;
    int roulette_id = 0;
    int bonus_sequence = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefRouletteBonus, key, roulette_id, bonus_sequence, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// The box of gold that fills over time.
struct RefSafeBox : RefDataItem {
    int key = 0;
    int level = 0;
    float gold_per_level = 0;
    float default_gold = 0;
    FIELDS(RefSafeBox, key, level, gold_per_level, default_gold)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // The highest row up to this level, or none.
    static Row<RefSafeBox> GetLevelSectionData(int level);

    static inline Rows<RefSafeBox> _list_safe_box;  // by level
    LINKED(_list_safe_box)
};

}  // namespace tarnhold
