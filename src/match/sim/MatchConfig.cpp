/*
 * Reads random card settings from one of two flat key tables, normal or casual, with the match
 * type and slot deciding which.
 */
#include "match/sim/MatchConfig.h"

#include "core/constants/Const.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {

// The order is the layout of the key tables, as each value is an offset within a tier's three
// keys.
enum Column { cost, time, league };

float valueOf(bool casual, int tier, Column column) {
    // Tiers count from 1: the league of tier 2 is key 3 * 1 + 2 = 5.
    const auto& keys = casual ? Const::MatchConfig_RandomCard_Casual : Const::MatchConfig_RandomCard;
    return RefMatchConfig::GetValue(keys.at(3 * (tier - 1) + column));
}

bool hasCasualRules(Const::MatchType match_type, int slot_index) {
    return (match_type == GameConst::MatchType::casual || match_type == GameConst::MatchType::private_casual) &&
           slot_index % 2 == 0;
}

}  // namespace

int MatchConfig::getRandomCardCost(Const::MatchType match_type, int slot_index, int tier, int casual_mode_type) {
    // Cost needs the random card mode on top of the casual slot; time and league don't.
    const bool casual = hasCasualRules(match_type, slot_index) && casual_mode_type == Const::CasualMode_RandomCard;
    return toInt32(valueOf(casual, tier, cost));
}

float MatchConfig::getRandomCardTime(Const::MatchType match_type, int slot_index, int tier) {
    return valueOf(hasCasualRules(match_type, slot_index), tier, time);
}

int MatchConfig::getRandomCardLeague(Const::MatchType match_type, int slot_index, int tier) {
    return toInt32(valueOf(hasCasualRules(match_type, slot_index), tier, league));
}

}  // namespace tarnhold
