/*
 * Holds the tables behind the computer opponent: card values, map stretches to attack, bots and
 * their timed steps. The card scores build on each other, from tier weight to relative weight to
 * attack score to action score, and the caller supplies the weight sum and the pressure. Bots
 * start with an empty build order that is filled when the step table is linked, so sorted steps
 * can be asked for only after that.
 */
#pragma once

#include <vector>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// Declared ahead because RefBot holds rows of it before its definition follows.
struct RefBotBuildOrder;

// How the battle AI values a card.
struct RefAiCardPick : RefDataItem {
    // The key of the row.
    int id = 0;
    int ai_unlock_card = 0;
    float tier1_weight = 0;
    float tier2_weight = 0;
    float tier3_weight = 0;
    float pick_rate = 0;
    float hp_grade = 0;
    float card_dps = 0;
    float anti_weenie = 0;
    float anti_non_weenie = 0;
    float anti_ground = 0;
    float anti_air = 0;
    FIELDS(RefAiCardPick, id, ai_unlock_card, tier1_weight, tier2_weight, tier3_weight, pick_rate, hp_grade, card_dps,
           anti_weenie, anti_non_weenie, anti_ground, anti_air)

    int GetKey() const override { return id; }

    float GetTierWeight(int tier) const;
    // The tier's share of a total that the caller has summed up: weight 3 in a sum of 12 gives
    // 0.25. The sum must not be 0.
    float GetRelativeWeight(int tier, float weight_sum) const { return GetTierWeight(tier) / weight_sum; }

    float GetGroundWeenieAttackScore(int tier, float weight_sum) const;
    float GetGroundNotWeenieAttackScore(int tier, float weight_sum) const;
    float GetAirWeenieAttackScore(int tier, float weight_sum) const;
    float GetAirNotWeenieAttackScore(int tier, float weight_sum) const;

    // Against the opponent's pressure of the same kind; without pressure 999.
    float GetGroundWeenieActionScore(int tier, float weight_sum, float pressure) const;
    float GetGroundNotWeenieActionScore(int tier, float weight_sum, float pressure) const;
    float GetAirWeenieActionScore(int tier, float weight_sum, float pressure) const;
    float GetAirNotWeenieActionScore(int tier, float weight_sum, float pressure) const;
};

// A stretch of a map that the AI attacks, and from where.
struct RefAIDistrictForAttack : RefDataItem {
    int map_id = 0;
    int district_id = 0;
    int district_begin_x = 0;
    int district_end_x = 0;
    int deploy_ground_begin_x = 0;
    int deploy_ground_end_x = 0;
    int deploy_air_begin_x = 0;
    int deploy_air_end_x = 0;
    FIELDS(RefAIDistrictForAttack, map_id, district_id, district_begin_x, district_end_x, deploy_ground_begin_x,
           deploy_ground_end_x, deploy_air_begin_x, deploy_air_end_x)

    static constexpr int MakeKey(int map_id, int district_id) { return map_id * 1000 + district_id * 100; }
    // Map 12 with district 3 gives 12300. The district takes the hundreds digit, so ids from 0 to
    // 9 keep the maps apart.
    int GetKey() const override { return MakeKey(map_id, district_id); }
};

// A scripted opponent.
struct RefBot : RefDataItem {
    int id = 0;
    int type = 0;
    int castle_level_min = 0;
    int castle_level_max = 0;
    int param1 = 0;
    int param2 = 0;
    int param3 = 0;
    FIELDS(RefBot, id, type, castle_level_min, castle_level_max, param1, param2, param3)

    int GetKey() const override { return id; }

    // Filled by RefBotBuildOrder::PostLink_Static in table order, not by time. The rows are shared
    // table data, so use getSortedBuildOrder for steps that are to be changed.
    Rows<RefBotBuildOrder> build_order;
    // The steps by time. They are the caller's own: a brain notes its frames in them.
    std::vector<RefBotBuildOrder> getSortedBuildOrder() const;
};

struct RefBotBuildOrder : RefDataItem {
    int id = 0;      // the bot
    float time = 0;  // seconds into the match
    int command = 0;
    int param1 = 0;
    int param2 = 0;
    int param3 = 0;
    int param4 = 0;
    int param5 = 0;
    // The list leaves out frame_time: it is no column of the table but working space, 0 in a fresh
    // row, for whoever holds a copy of the step.
    FIELDS(RefBotBuildOrder, id, time, command, param1, param2, param3, param4, param5)

    int frame_time = 0;

    // Bot 7 at 12.5 seconds gives 125 * 100 + 7 = 12507. The time is part of the key because one
    // bot has many steps; bot ids need to stay below 100 to leave the time digits alone.
    int GetKey() const override { return id + toInt32(time * 10.0f) * 100; }
    void PostLink_Static() override;
};

}  // namespace tarnhold
