/*
 * Each melee attack queues a countdown for each of its hit delays, and ProcessEtc counts them down
 * and heals heroes of its own team as they run out. The countdowns go into the state hash, since
 * they decide later heals.
 */
#include "match/actors/kinds/units/LogicPaladin.h"

#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicPaladin::startMeleeAttack() {
    LogicCharacter::startMeleeAttack();
    // Heals still waiting from the previous attack are dropped here.
    _heal_delay_frames.clear();
    for (const IntFloat delay : _hit_delay_times) _heal_delay_frames.push_back(timer().timeToFrameRound(delay));
}

void LogicPaladin::ProcessEtc() {
    LogicCharacter::ProcessEtc();
    for (int& frames : _heal_delay_frames) --frames;
    // A countdown of 3 runs out on the third call. Two that run out together heal twice.
    const auto due = std::erase_if(_heal_delay_frames, [](int frames) { return frames <= 0; });
    for (std::size_t i = 0; i < due; ++i) healHeroes();
}

void LogicPaladin::healHeroes() {
    const IntFloat range = _ref_base_power->param2 + _ref_data->radius;
    for (LogicActor* actor : _field->getActorList(_team_type)) {
        if (actor->isDead() || !actor->isHero() || !actor->isCheckVisible()) continue;
        // The distance is turned into cells because the range, param2 plus the paladin's radius,
        // is in cells.
        if (_measurement->lengthInCells(actor->getCurrentPos() - getCurrentPos()) <= range)
            actor->Heal(battle_param->attack_power * _ref_base_power->param1, true);
    }
}

void LogicPaladin::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    for (const int frames : _heal_delay_frames) hash.add(frames);
}

}  // namespace tarnhold
