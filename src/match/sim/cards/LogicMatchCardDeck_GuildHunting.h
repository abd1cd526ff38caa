#pragma once

#include "match/sim/cards/LogicMatchCardDeck_Open.h"

namespace tarnhold {

class LogicMatchCardDeck_GuildHunting : public LogicMatchCardDeck_Open {
public:
    // Lets every card of the list be played without unlocking it. Its spells don't cool down by themselves.
    void ReplaceBuildtinCards(const Items& deck_list);
};

}  // namespace tarnhold
