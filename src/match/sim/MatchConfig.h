#pragma once

namespace tarnhold {

// What a random card costs, how long it takes to unlock and from which league on it is offered.
// Casual matches have times and leagues of their own on even slots.
struct MatchConfig {
    static int getRandomCardCost(int match_type, int slot_index, int tier, int casual_mode_type);
    static float getRandomCardTime(int match_type, int slot_index, int tier);
    static int getRandomCardLeague(int match_type, int slot_index, int tier);
    static bool canUseRandomCard(int match_type, int slot_index, int tier, int max_league_id) {
        return max_league_id >= getRandomCardLeague(match_type, slot_index, tier);
    }
};

}  // namespace tarnhold
