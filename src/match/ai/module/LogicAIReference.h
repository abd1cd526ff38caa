#pragma once

#include "match/Forward.h"

namespace tarnhold {

struct LogicAIReference {
    // What an actor is worth, in mana.
    static int getUnitScore(const LogicActor& actor);
    // How well the attacker answers the defender: 100 is even, 0 not at all.
    static int calcCounterRatio(const LogicMatchCard& defender_card, const LogicMatchCard& attacker_card);
};

}  // namespace tarnhold
