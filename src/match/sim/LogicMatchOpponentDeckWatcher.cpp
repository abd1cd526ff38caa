/*
 * Looks at the card an actor was played from, so a spell that came from the random card reports
 * that card's id.
 */
#include "match/sim/LogicMatchOpponentDeckWatcher.h"

#include "core/constants/Const.h"
#include "match/actors/core/LogicActor.h"
#include "match/sim/cards/LogicMatchCard.h"

namespace tarnhold {

int LogicMatchOpponentDeckWatcher::cardOf(const LogicActor& actor) {
    constexpr int random_spell = Const::ActorID_Spell_Random;
    return actor.getMatchCard()->getRefId() == random_spell ? random_spell : actor.getRefId();
}

}  // namespace tarnhold
