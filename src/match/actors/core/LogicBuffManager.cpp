/*
 * Keeps the running buffs of one actor in a map keyed by buff id and type, and folds their first
 * parameters into one value per type. Starting, renewing, removing or ending an effect just sets a
 * dirty flag; the next doStep rebuilds the values once and returns true, so until then readers
 * still get the old ones. The owner has to be set through reset first, because starting an effect
 * and raising an event both dereference it.
 */
#include "match/actors/core/LogicBuffManager.h"

#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"

namespace tarnhold {

void LogicBuffManager::start(const Shared<LogicBuffEffect>& effect, Const::TeamType attacker_team_type, int attacker_id,
                             Const::BuffID buff_id, Const::BuffType type, int duration, IntFloat param1,
                             IntFloat param2) {
    // Setup comes before getKey, since it is the call that hands the effect its id and type.
    effect->Setup(*this, *getOwner(), attacker_team_type, attacker_id, buff_id, type, duration, param1, param2);
    _effect_map.add(effect->getKey(), effect);
    _dirty_params = true;
    raise(LogicEventConst::Actor::add_buff, effect);
}

// A second Add of the same id and type ends up here, so buffs do not stack: the entry stays single
// and counts once.
void LogicBuffManager::renew(const Shared<LogicBuffEffect>& effect, int duration, int attacker_id, IntFloat param1,
                             IntFloat param2) {
    effect->ResetDuration(duration, attacker_id, param1, param2);
    raise(LogicEventConst::Actor::reset_buff, effect);
    _dirty_params = true;
}

void LogicBuffManager::remove(Const::BuffID id, Const::BuffType type) {
    const std::int64_t key = LogicBuffEffect::makeKey(id, type);
    // This copy keeps the effect alive after the map lets go of it, for EndNow and for the event.
    const Shared<LogicBuffEffect> effect = _effect_map.get(key);
    if (!effect) return;
    _effect_map.remove(key);
    effect->EndNow();
    _dirty_params = true;
    raise(LogicEventConst::Actor::remove_buff, effect);
}

void LogicBuffManager::addRemainFrameAll(int frames) {
    for (const auto& entry : _effect_map) entry.value->addRemainFrame(frames);
}

void LogicBuffManager::reset(LogicActor& owner) {
    for (std::size_t at = 0; at < _effect_map.slots(); ++at)
        if (const auto* entry = _effect_map.slot(at)) entry->value->EndNow();
    _owner = &owner;
    _effect_map.clear();
    _dirty_params = true;
    _effect_provocation = {};
    _buff_params = {};
}

void LogicBuffManager::dropEffects() {
    _effect_map.clear();
    // The taunt is held a second time outside the map, so it must be released here as well.
    _effect_provocation = {};
}

Ptr<LogicActor> LogicBuffManager::getOwner() const {
    return _owner;
}

bool LogicBuffManager::doStep() {
    _ended.clear();
    for (std::size_t at = 0; at < _effect_map.slots(); ++at) {
        const auto* entry = _effect_map.slot(at);
        if (!entry) continue;
        // Copied before the step, because entry may no longer be valid after it.
        const std::int64_t key = entry->key;
        if (entry->value->doStep()) _ended.push_back(key);  // what ends may add buffs and move the entries
    }
    for (const std::int64_t key : _ended) {
        const Shared<LogicBuffEffect> effect = _effect_map.get(key);
        _effect_map.remove(key);
        _dirty_params = true;
        raise(LogicEventConst::Actor::remove_buff, effect);
    }
    // Three buffs ending in one frame still cost a single rebuild.
    if (!_dirty_params) return false;
    _dirty_params = false;
    recalcBuffParams();
    return true;
}

// Parameters add up; of attack ranges the smallest counts, and of taunts the last.
void LogicBuffManager::recalcBuffParams() {
    _buff_params = {};
    _buff_counts = {};
    _effect_provocation = {};
    for (const auto& [key, effect] : _effect_map) {
        const Const::BuffType type = effect->getType();
        IntFloat& param = _buff_params.at(type);
        if (type != Const::BuffType_AttackRange)
            param += effect->getParam1();
        else if (param == IntFloat::zero || effect->getParam1() < param)
            param = effect->getParam1();
        ++_buff_counts[type];
        if (type == Const::BuffType_Provocation) _effect_provocation = effect;
    }
}

void LogicBuffManager::raise(int event, const Shared<LogicBuffEffect>& effect) const {
    const LogicEventBridge& bridge = _owner->getEventBridge();
    // The event object is built only if somebody listens.
    if (bridge.hasHandler(event)) bridge.invoke(event, LogicEventBuff::create(*_owner->getField(), effect));
}

void LogicBuffManager::getEffectMapAttacker(std::vector<LogicActor*>& list, Const::BuffType type,
                                            int attaker_ref_id) const {
    for (const auto& [key, effect] : _effect_map) {
        if (effect->getType() != type) continue;
        const std::size_t first = list.size();
        effect->getListAttacker(*_owner->getField(), list);
        // Cuts off just what this effect appended: with 2 entries before and 3 added, a wrong
        // first attacker brings the list back to 2. A reference id of 0 switches the filter off.
        if (attaker_ref_id != 0 && list.size() > first && list[first]->getRefId() != attaker_ref_id) list.resize(first);
    }
}

void LogicBuffManager::hashState(StateHash& hash) const {
    for (const auto& [key, effect] : _effect_map) effect->hashState(hash);
}

}  // namespace tarnhold
