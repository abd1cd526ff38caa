/*
 * Looks up how far a player's cards have come by a given day, from a small table of steps.
 */
#include "balance/Account.h"

#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold::balance {

const Account& Account::of(int day) {
    static constexpr Account accounts[] = {
        {},
        {5, 5, {4, 1, 1, 1}, {3, 2, 1, 1}},
        {10, 5, {5, 2, 2, 1}, {4, 2, 1, 1}},
        {20, 6, {6, 3, 2, 1}, {4, 2, 1, 1}},
        {40, 6, {7, 4, 2, 1}, {5, 3, 1, 1}},
        {80, 7, {8, 5, 3, 1}, {5, 4, 2, 1}},
    };
    // Rows ascend by day, so the last one that fits wins: day 15 gets the row of day 10.
    const Account* latest = accounts;
    for (const Account& account : accounts)
        if (account.day <= day) latest = &account;
    return *latest;
}

int Account::levelOf(int card, bool is_favourite) const {
    const int rarity = RefActor::GetActor(card)->rarity;
    if (rarity == GameConst::RefActor::Rarity::hero) return castle_level;
    // Rarity counts from 1; at() throws beyond 4.
    return (is_favourite ? favourites : others).at(static_cast<std::size_t>(rarity - 1));
}

}  // namespace tarnhold::balance
