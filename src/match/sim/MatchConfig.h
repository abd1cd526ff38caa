#pragma once

#include "core/constants/MatchConst.h"

namespace tarnhold {

// What a random card costs, how long it takes to unlock and from which league on it is offered.
// Casual matches have times and leagues of their own on even slots.
struct MatchConfig {
    static int getRandomCardCost(Const::MatchType match_type, int slot_index, int tier, int casual_mode_type);
    static float getRandomCardTime(Const::MatchType match_type, int slot_index, int tier);
    static int getRandomCardLeague(Const::MatchType match_type, int slot_index, int tier);
    static bool canUseRandomCard(Const::MatchType match_type, int slot_index, int tier, int max_league_id) {
        return max_league_id >= getRandomCardLeague(match_type, slot_index, tier);
    }
};

}  // namespace tarnhold
