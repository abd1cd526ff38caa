/*
 * Pays mana from one frame countdown and removes the destroyed mine with another. Activation sets
 * the interval and loads an amount for each boost level; doStep() then pays the current one plus
 * an extra whenever the countdown ends. startDead() only starts the second countdown, which takes
 * over the step until ProcessDelete() reports the loss and despawns the mine.
 */
#include "match/actors/kinds/LogicMine.h"

#include <algorithm>

#include "core/constants/MatchConfigKeys.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicMine::init() {
    LogicBuilding::init();
    InformWhenRevealed();
}

void LogicMine::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicBuilding::spawn(position, cell_position, field);
    // Must be known before UpdateRefillAmount(), which chooses the kind of mine by it.
    _is_enchanced = _domination_data->IsEnhancedMineField(cell_position);
    UpdateRefillAmount();
}

IntFloat LogicMine::GetBuildingTime() const {
    // The rune value is a relative change: -0.2 turns a time of 10 into 8.
    return _ref_data->training_time * (IntFloat::one + _owner_brain->rune_param().mine_building_time());
}

IntFloat LogicMine::getDominationRange() const {
    return isWaitingDelete() ? IntFloat::zero : _ref_data->domination_range;
}

// Income

void LogicMine::OnBuildingActivated() {
    LogicBuilding::OnBuildingActivated();
    _refill_interval = timer().timeToFrameRound(RefMatchConfig::GetValue(Const::MatchConfig_ManaRefillTime));
    // The first payment comes a whole interval after activation, not at once.
    _remain_refill_mana = _refill_interval;
    UpdateRefillAmount();
}

// The same in and out of boost time.
void LogicMine::UpdateRefillAmount() {
    const int type =
        _is_enchanced ? LogicMatchBrain::refill_mana_typemine_enchanced : LogicMatchBrain::refill_mana_typemine_normal;
    _refill_amount = _owner_brain->GetRefillAmount(type, LogicMatchBrain::refill_mana_boost_lv0);
    _refill_amount_boost1 = _owner_brain->GetRefillAmount(type, LogicMatchBrain::refill_mana_boost_lv1);
    _refill_amount_boost2 = _owner_brain->GetRefillAmount(type, LogicMatchBrain::refill_mana_boost_lv2);
}

IntFloat LogicMine::getCurrentRefillAmount() const {
    // The second boost is asked first, so it wins if both queries are true. The extra is added
    // afterwards and isn't scaled by the boost.
    const IntFloat amount = _match_room->isBoostTime2()  ? _refill_amount_boost2
                            : _match_room->isBoostTime() ? _refill_amount_boost1
                                                         : _refill_amount;
    return amount + _refill_extra_add;
}

void LogicMine::SetRefillExtraAddAmount(IntFloat amount, Ptr<LogicActor> artifact) {
    // Replaces the earlier extra; calls don't add up.
    _refill_extra_add = amount;
    _artifact_actor = artifact;
}

void LogicMine::doStep() {
    LogicBuilding::doStep();
    if (isWaitingDelete()) {
        // ProcessDelete() despawns the mine, so the step returns without touching the refill.
        if (--_remain_delete_frame == 0) ProcessDelete();
        return;
    }
    // The short circuit keeps the countdown still during construction. With an interval of 30, the
    // 30th step after activation pays.
    if (isActivating() || --_remain_refill_mana != 0) return;
    _remain_refill_mana = _refill_interval;
    const IntFloat amount = getCurrentRefillAmount();
    _owner_brain->AddMana(amount, MatchLog_Summery::ManaGainType::Normal);
    // A negative extra can push the amount below zero; it is still booked, but without the event.
    if (amount >= IntFloat::zero) raise(LogicEventConst::Actor::refill_mana);
}

// Destruction

void LogicMine::startDead(LogicActor& attacker) {
    cancelState();
    RemoveArtifactEffect();
    _destroyer = &attacker;
    const IntFloat delay = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Mine_Dead_DelayTime);
    // At least one frame, because with 0 isWaitingDelete() would stay false and the mine would
    // never be removed.
    _remain_delete_frame = std::max(1, timer().timeToFrame(delay));
    raise(LogicEventConst::Actor::start_dead);
}

void LogicMine::ProcessDelete() {
    // Reported first, while the mine is still on the field.
    _match_room->onBuildingDestroyed(*this, _destroyer);
    _field->despawnActor(*this);
}

void LogicMine::dropLinks() {
    LogicBuilding::dropLinks();
    _destroyer = nullptr;
}

// Only an artifact that is linked to the mine makes news.
void LogicMine::ProcessEtc() {
    // Without an artifact the flag stays set, so the news waits until one is linked, and then goes
    // out once.
    if (!_inform_when_revealed || !_artifact_actor) return;
    _inform_when_revealed = false;
    _match_room->onActorRevealed(*_artifact_actor);
}

void LogicMine::hashState(StateHash& hash) const {
    LogicBuilding::hashState(hash);
    hash.add(_remain_refill_mana, _remain_delete_frame, _refill_extra_add);
}

}  // namespace tarnhold
