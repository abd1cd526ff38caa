/*
 * Scores cards for the battle AI and joins bots with their scripted steps. An attack score
 * multiplies the card's share of the tier weights by the two matching anti factors and its damage;
 * the action variants divide that by the opponent's pressure. Linking hangs each build step on its
 * bot, and the bot hands out a sorted copy on demand.
 */
#include "refdata/battle/RefAiCardPick.h"

#include <algorithm>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

// Without pressure of that kind every card answers it.
float actionScore(float pressure, float attack_score) {
    // Attack score 6 becomes 3 under pressure 2 and 12 under pressure 0.5. The test for 0 keeps
    // the division finite. 999 is no upper limit, since a tiny pressure can yield more.
    return pressure == 0 ? 999.0f : 1.0f / pressure * attack_score;
}

}  // namespace

float RefAiCardPick::GetTierWeight(int tier) const {
    // A tier outside 1 to 3 weighs 0, and so do the attack scores built on it.
    return tier == 1 ? tier1_weight : tier == 2 ? tier2_weight : tier == 3 ? tier3_weight : 0.0f;
}

float RefAiCardPick::GetGroundWeenieAttackScore(int tier, float weight_sum) const {
    // A share of 0.25, anti_ground 2, anti_weenie 1.5 and card_dps 100 give 75. One factor of 0
    // wipes out the score.
    return GetRelativeWeight(tier, weight_sum) * anti_ground * anti_weenie * card_dps;
}
float RefAiCardPick::GetGroundNotWeenieAttackScore(int tier, float weight_sum) const {
    return GetRelativeWeight(tier, weight_sum) * anti_ground * anti_non_weenie * card_dps;
}
float RefAiCardPick::GetAirWeenieAttackScore(int tier, float weight_sum) const {
    return GetRelativeWeight(tier, weight_sum) * anti_air * anti_weenie * card_dps;
}
float RefAiCardPick::GetAirNotWeenieAttackScore(int tier, float weight_sum) const {
    return GetRelativeWeight(tier, weight_sum) * anti_air * anti_non_weenie * card_dps;
}

float RefAiCardPick::GetGroundWeenieActionScore(int tier, float weight_sum, float pressure) const {
    return actionScore(pressure, GetGroundWeenieAttackScore(tier, weight_sum));
}
float RefAiCardPick::GetGroundNotWeenieActionScore(int tier, float weight_sum, float pressure) const {
    return actionScore(pressure, GetGroundNotWeenieAttackScore(tier, weight_sum));
}
float RefAiCardPick::GetAirWeenieActionScore(int tier, float weight_sum, float pressure) const {
    return actionScore(pressure, GetAirWeenieAttackScore(tier, weight_sum));
}
float RefAiCardPick::GetAirNotWeenieActionScore(int tier, float weight_sum, float pressure) const {
    return actionScore(pressure, GetAirNotWeenieAttackScore(tier, weight_sum));
}

void RefBotBuildOrder::PostLink_Static() {
    // A step whose bot has no row is passed over.
    for (const auto& [key, row] : allRows<RefBotBuildOrder>())
        if (RefBot* bot = linking<RefBot>(row->id)) bot->build_order.push_back(row);
}

std::vector<RefBotBuildOrder> RefBot::getSortedBuildOrder() const {
    std::vector<RefBotBuildOrder> steps;
    for (const auto& row : build_order) steps.push_back(*row);
    // Steps with the same time keep the order in which they were attached.
    std::stable_sort(steps.begin(), steps.end(), [](const auto& a, const auto& b) { return a.time < b.time; });
    return steps;
}

}  // namespace tarnhold
