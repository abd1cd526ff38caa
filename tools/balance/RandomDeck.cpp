#include "balance/RandomDeck.h"

#include <vector>

#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold::balance {

// Units come first in their tier.
Deck randomDeck(PrivateRandom& random) {
    std::vector<int> heroes, units[4], others[4];
    for (const auto& [id, row] : allRows<RefActor>()) {
        if (row->unlock_league_ref_id < 1 || row->unlock_league_ref_id > 98) continue;
        if (row->type == Const::ActorType_Hero) heroes.push_back(id);
        if (row->tier > 0) (row->type == Const::ActorType_Character ? units : others)[row->tier].push_back(id);
    }
    const auto draw = [&](std::vector<int>& cards) {
        const auto at = cards.begin() + random.Next(0, static_cast<int>(cards.size()));
        const int id = *at;
        cards.erase(at);
        return id;
    };
    Deck deck{draw(heroes)};
    for (int tier = 1; tier <= 3; ++tier) {
        deck[tier * 2 - 1] = draw(units[tier]);
        deck[tier * 2] = draw(random.Next(0, 100) < 40 ? others[tier] : units[tier]);
    }
    return deck;
}

}  // namespace tarnhold::balance
