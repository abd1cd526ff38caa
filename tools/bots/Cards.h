#pragma once

#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"

namespace tarnhold::bots {

// A bot is dealt soldiers that it can judge, and spells that strike.
inline bool canPlay(const RefActor& card, const RefAiCardPick* marks) {
    if (card.type == Const::ActorType_Character) return marks;
    return card.id >= Const::ActorID_Spell_BladeWind && card.id <= Const::ActorID_Spell_Poison;
}

}  // namespace tarnhold::bots
