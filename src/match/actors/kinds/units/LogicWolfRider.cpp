/*
 * Pays mana for hits on mines with a delay: ReserveAbility queues a countdown in frames, and
 * ProcessDelayedAbility pays param1 for each that runs out.
 */
#include "match/actors/kinds/units/LogicWolfRider.h"

#include "match/StateHash.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicWolfRider::ReserveAbility(int remain_frame) {
    if (_attack_target->getRefId() == Const::ActorID_Mine) _reserved_ablility_list.push_back(remain_frame);
}

void LogicWolfRider::ProcessDelayedAbility() {
    for (int& frames : _reserved_ablility_list) --frames;
    // A countdown of 1 is paid in the next call, and two that end together pay twice.
    const auto due = std::erase_if(_reserved_ablility_list, [](int frames) { return frames <= 0; });
    for (std::size_t i = 0; i < due; ++i)
        _owner_brain->AddMana(_ref_base_power->param1, MatchLog_Summery::ManaGainType::Normal);
}

void LogicWolfRider::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    for (const int frames : _reserved_ablility_list) hash.add(frames);
}

}  // namespace tarnhold
