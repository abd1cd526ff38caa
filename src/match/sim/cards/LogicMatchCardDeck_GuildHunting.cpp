/*
 * Replaces the built-in cards with one for each item of a list, indexed by its place there from 0.
 */
#include "match/sim/cards/LogicMatchCardDeck_GuildHunting.h"

namespace tarnhold {

void LogicMatchCardDeck_GuildHunting::ReplaceBuildtinCards(const Items& deck_list) {
    _builtin_cards.clear();
    for (const auto& item : deck_list)
        _builtin_cards.push_back(makeCard(static_cast<int>(_builtin_cards.size()), item));
}

}  // namespace tarnhold
