/*
 * Keeps the player's currency row and, in a second set, one row of essence for each rarity. Both
 * are tied to their sync paths in the constructor and read through the getters.
 */
#pragma once

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserCoin : UserDataBase {
    int card_piece = 0;
    int skill_point = 0;
    int penalty_guard = 0;
    int season_point = 0;
    int coop_ticket_system = 0;
    int coop_ticket_bought = 0;
    float legend_card_probability = 0;  // a fraction
    int guild_token = 0;
    COLUMNS(UserCoin, card_piece, skill_point, penalty_guard, season_point, coop_ticket_system, coop_ticket_bought,
            legend_card_probability, guild_token)

    int remain_ticket_count() const { return coop_ticket_system + coop_ticket_bought; }
};

// The rarity serves as the slot id, so the map of these rows can be asked by rarity directly.
struct UserCoinRarity : MultiRowDataBase {
    int rarity = 0;
    int mystic_essence = 0;
    COLUMNS(UserCoinRarity, rarity, mystic_essence)

    int GetSlotId() const override { return rarity; }
};

// The currencies beside gold and cash.
class CoinManager : public SyncHandler {
public:
    CoinManager() {
        hold("/user/coin", user_coin);
        hold("/user/coin/rarity", user_coin_rarity_map);
    }

    const Shared<UserCoin>& coin() const { return user_coin; }
    Shared<UserCoinRarity> getUserCoinRarity(int rarity) const { return user_coin_rarity_map.get(rarity); }
    // A rarity without a row counts as 0 essence, which spares callers the null check that
    // getUserCoinRarity leaves to them.
    int getUserCoinRarity_EssenceCount(int rarity) const {
        const auto row = getUserCoinRarity(rarity);
        return row ? row->mystic_essence : 0;
    }

    Shared<UserCoin> user_coin;
    RowMap<UserCoinRarity> user_coin_rarity_map;
};

}  // namespace tarnhold
