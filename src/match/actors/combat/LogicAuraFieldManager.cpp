/*
 * Owns the auras of a field and steps them in the order of their creation. Ending an aura only
 * marks it; the next step erases the marked ones before it runs the rest, so an aura can end
 * itself in its own step without being destroyed under it.
 */
#include "match/actors/combat/LogicAuraFieldManager.h"

#include <algorithm>

#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

std::unique_ptr<LogicAuraFieldManager> LogicAuraFieldManager::create(LogicField& field) {
    auto manager = std::make_unique<LogicAuraFieldManager>();
    manager->init(field);
    return manager;
}

void LogicAuraFieldManager::init(LogicField& field) {
    _field = &field;
    reset();
}

void LogicAuraFieldManager::reset() {
    _aura_list.clear();
    _del_list.clear();
    _aura_id = 1;
}

void LogicAuraFieldManager::unregister(LogicAuraField& aura) {
    // A second call for the same aura changes nothing, so its owner isn't told twice.
    if (hasEnded(aura)) return;
    if (const Ptr<LogicActor> owner = aura.getOwner()) owner->OnAuraEnd(aura);
    _del_list.push_back(&aura);
}

bool LogicAuraFieldManager::hasEnded(const LogicAuraField& aura) const {
    return std::ranges::find(_del_list, &aura) != _del_list.end();
}

void LogicAuraFieldManager::doStep() {
    std::erase_if(_aura_list, [&](const auto& aura) { return hasEnded(*aura); });
    _del_list.clear();
    // Goes by index because a step may create auras, and growing the list would invalidate
    // iterators. Those added are stepped in this same pass.
    for (std::size_t at = 0; at < _aura_list.size(); ++at) _aura_list[at]->doStep();
}

void LogicAuraFieldManager::hashState(StateHash& hash) const {
    for (const auto& aura : _aura_list) aura->hashState(hash);
}

}  // namespace tarnhold
