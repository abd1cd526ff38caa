/*
 * Saves up mana and then rushes a flank. The landing place is settled first, since units and hero
 * are both placed by _target_pos; the units are bought from the mana beside the hero, who joins
 * last.
 */
#include "match/ai/tactics/army/LogicAITactic_EarlyRush.h"

namespace tarnhold {

bool LogicAITactic_EarlyRush::analyzeCustom() {
    // The answer is true even while still saving; only want tells whether to strike.
    want(!isCoolingDown() && mana() > 100);
    return true;
}

LogicAITactic::Command LogicAITactic_EarlyRush::makeCommand() {
    const FieldCell& cell = selectFlank(true);
    _target_pos = IntVector2(cell.getPos());
    // Shifts the landing outwards, to smaller x on the flank at column 0 and to greater x on the
    // other.
    _target_pos.x += cell.getIndex().x == 0 ? Util::IntRandom(-50, 0) : Util::IntRandom(0, 50);
    if (Util::BoolRandom(0.5f)) _target_pos.y -= 120;
    if (!findBestSpawnPosition(cell, _target_pos)) return nullptr;
    ParamList list;
    buildOffenseSquard(list);
    addHero(list, IntFloat::half);
    return squadCommand(std::move(list));
}

// The cheapest card may be a spell.
void LogicAITactic_EarlyRush::buildOffenseSquard(ParamList& list) const {
    const auto pickAny = [&](int mana_max) {
        // Leaves out the card that the scouting tactic casts.
        return pickCheapest(mana_max,
                            [](const LogicMatchCard& card) { return card.getRefId() != Const::ActorID_Spell_Seer; });
    };
    fill(list, manaBesideHero(), pickAny, [&](const Card& card, int mana) {
        const int count = countWithin(static_cast<int>(list.size()), card->getTrainingCost(), mana);
        return addUnits(list, *card, count, IntFloat::half);
    });
}

}  // namespace tarnhold
