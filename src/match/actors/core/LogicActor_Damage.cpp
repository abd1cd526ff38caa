// Damage, healing and what both leave behind.

#include <algorithm>

#include "core/constants/MatchConst.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

constexpr IntFloat one = IntFloat::one;

// percent(15) gives 0.15. The division comes first, so the factor per percent is a whole raw
// number.
constexpr IntFloat percent(int value) {
    return IntFloat::fromRaw(value * (IntFloat::precision / 100));
}

// Types refused here skip only the decrease buffs in CalcDamageDecreaseRate. CalcDamageBonus and
// the general damage buff in AddDamage still apply to them.
constexpr bool isReducible(Const::DamageType damage_type) {
    return damage_type != Const::DamageType_SelfDestruction && damage_type != Const::DamageType_SuddenDeath &&
           damage_type != Const::DamageType_Reflect;
}

}  // namespace

// Damage now

bool LogicActor::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) {
    // Comes before the check for the dead, so a blow at a fallen actor can still reveal its
    // attacker.
    if (checkRevealForAttack(attacker)) attacker.RevealForAttack(2.5f);
    // Some die with hit points left: nobody dies twice.
    if (_hp <= IntFloat::zero || isStateDisappear() || _actor_state == Const::ActorState_Dead) return false;
    _last_attacked_actor_link.setup(&attacker);

    const IntFloat rate = CalcDamageDecreaseRate(attacker, damage_type);
    damage *= CalcDamageBonus(attacker, damage_type);
    // dealt carries the damage buff and damage doesn't; otherwise they are built alike, so their
    // gap is what that buff or immunity changed. With 100 damage, no bonus, a buff of 0.8 and a
    // rate of 0.5, dealt is 40 and damage is 50.
    IntFloat dealt = damage * GetBuffParam(Const::BuffType_Damage) * rate;
    damage *= rate;
    if (isImmune()) dealt = {};

    decreaseHp(dealt, attacker);
    attacker.HpGain(dealt);
    if (attacker._team_type != _team_type) attacker.record_AddDamage(dealt);
    // Reflected damage is reserved for one frame instead of dealt here, so two actors never call
    // AddDamage on each other in a nested chain. It lands when the attacker next processes its
    // delayed damage.
    if (isReflectDamage() && attacker.getAttackDistance() == IntFloat::zero)
        attacker.ReserveDamage(*this, getReflectPower(), 1, Const::DamageType_Reflect);
    if (_hp <= IntFloat::zero) {
        // A heavy blow leaves the hit points below zero. They are set to zero before startDead and
        // killActor run.
        _hp = {};
        startDead(attacker);
        attacker.killActor(*this);
    }
    invokeAddDamage(damage_type, attacker.getActorType());
    if (_match_room->getMatchType() == GameConst::MatchType::team_3v3) recordStatistics(attacker, damage, dealt);
    // isDead also counts damage still on its way, so the result can be true for an actor that is
    // doomed but has hit points left.
    return isDead();
}

// Both percentages come from the actor being hit and are added, not multiplied: a reduction of 15
// and a bonus of 20 give 1 - 0.15 + 0.20 = 1.05.
IntFloat LogicActor::CalcDamageBonus(const LogicActor& attacker, Const::DamageType damage_type) const {
    IntFloat bonus = one;
    if (damage_type == Const::DamageType_Range && !attacker.isSpell())
        bonus -= percent(_ref_data->range_attack_reduction);
    if (isBuilding()) bonus += percent(_ref_data->building_attack_bonus);
    return bonus;
}

// Works out the factor from the victim's decrease buffs. The attack distance picks at most one of
// the first two, and a spell multiplies its own on top: 0.8 and 0.5 leave 0.4. A DragonRider with
// a positive distance gets no such decrease against ground units.
IntFloat LogicActor::CalcDamageDecreaseRate(const LogicActor& attacker, Const::DamageType damage_type) const {
    if (!isReducible(damage_type)) return one;
    IntFloat rate = one;
    if (attacker.getAttackDistance() == IntFloat::zero)
        rate *= GetBuffParam_Sub(Const::BuffType_Damage_Decrease_MA);
    else if (attacker.getAttackDistance() > IntFloat::zero &&
             (attacker.getRefId() != Const::ActorID_DragonRider || _is_air_unit))
        rate *= GetBuffParam_Sub(Const::BuffType_Damage_Decrease_LDA);
    if (attacker.isSpell()) rate *= GetBuffParam_Sub(Const::BuffType_Damage_Decrease_Spell);
    return rate;
}

// What goes beyond the shield is lost.
void LogicActor::decreaseHp(IntFloat damage, LogicActor& attacker) {
    // Goes up for a blow of zero too, since immunity doesn't keep AddDamage from coming here.
    ++_revision;
    if (_shield <= IntFloat::zero) {
        _hp -= damage;
        return;
    }
    // With a shield of 30, a blow of 50 gives a rest of -20: the shield drops to zero and the hit
    // points stay as they were. A rest of exactly zero breaks the shield as well.
    const IntFloat rest = _shield - damage;
    _shield = std::max(IntFloat::zero, rest);
    if (rest <= IntFloat::zero) onBrokenShield();
}

void LogicActor::onBrokenShield() {
    // Only opponents that are attacking this actor right now are told.
    for (LogicActor* actor : _field->getActorList(_owner_brain->getOpponentTeamType()))
        if (actor->getAttackTarget() == this) actor->brokenTargetShield();
}

void LogicActor::invokeAddDamage(Const::DamageType damage_type, Const::ActorType attacker_type) {
    raise(LogicEventConst::Actor::add_damage);
}

void LogicActor::record_AddDamage(IntFloat damage) {
    _match_room->record_AddDamage(*this, damage);
}

// Damage on its way

void LogicActor::ReserveDamage(LogicActor& attacker, IntFloat damage, int remain_frame, Const::DamageType damage_type) {
    addPredictedDamage(damage, &attacker, damage_type);
    _reserved_damage_list.push_back({&attacker, damage, remain_frame, damage_type});
}

// What is reserved meanwhile waits for the next frame.
void LogicActor::ProcessDelayedDamage() {
    // The count is fixed before the loop because AddDamage may lead to new reservations at the end
    // of this list. With 1, 3 and 2 frames remaining, the first entry lands and the others go on
    // with 2 and 1.
    const std::size_t count = _reserved_damage_list.size();
    if (count == 0) return;
    for (std::size_t at = 0; at < count; ++at) {
        LogicDelayedDamage& next = _reserved_damage_list[at];
        if (--next.remain_frame > 0) continue;
        // A copy, because a reservation made during AddDamage can move the list's storage and
        // leave the reference dangling.
        const LogicDelayedDamage landed = next;
        // The announcement is withdrawn before the blow lands; otherwise isDead at the end of
        // AddDamage would count it twice. This also happens for a dead actor, where AddDamage
        // returns early.
        subtractPredictedDamage(landed.damage, landed.attacker, landed.damage_type);
        AddDamage(*landed.attacker, landed.damage, landed.damage_type, false);
    }
    // Taken after the loop, as growth of the list would have invalidated earlier iterators.
    // Entries from count onwards are left alone, even those reserved with no frames to wait.
    const auto end = _reserved_damage_list.begin() + static_cast<std::ptrdiff_t>(count);
    const auto kept = std::remove_if(_reserved_damage_list.begin(), end,
                                     [](const LogicDelayedDamage& damage) { return damage.remain_frame <= 0; });
    _reserved_damage_list.erase(kept, end);
}

// Uses the same bonus and decrease as AddDamage but leaves out the general damage buff, so it is
// an estimate of what will be dealt. Without an attacker the plain damage counts.
IntFloat LogicActor::predictedDamageOf(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) const {
    if (!attacker) return damage;
    return damage * CalcDamageBonus(*attacker, damage_type) * CalcDamageDecreaseRate(*attacker, damage_type);
}

void LogicActor::addPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) {
    _predicted_damage += predictedDamageOf(damage, attacker, damage_type);
    ++_predicted_hit_count;
}

// Buffs that began or ended meanwhile make it more or less than what was announced. What stays of that is forgotten
// once nothing is on its way: otherwise the actor counts as doomed for ever, and nobody attacks it.
void LogicActor::subtractPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) {
    _predicted_damage -= predictedDamageOf(damage, attacker, damage_type);
    // If 100 was announced and 80 is taken back, 20 stays while another hit is under way and goes
    // with the last one.
    if (--_predicted_hit_count <= 0) forgetPredictedDamage();
}

void LogicActor::forgetPredictedDamage() {
    // Also brings a count that fell below zero back to zero, so that the next announcement starts
    // at one.
    _predicted_hit_count = 0;
    _predicted_damage = {};
}

// A shot that became stronger on its way takes back more than it had announced: the rest brings nobody back to life.
bool LogicActor::isDead() const {
    // Hit points of 50 and a shield of 20 count as 70, so predicted damage of 70 makes the actor
    // dead for its callers before anything has landed.
    const IntFloat effective = _shield > IntFloat::zero ? _hp + _shield : _hp;
    return effective - std::max(getTeamPredictedDamage(), IntFloat::zero) <= IntFloat::zero;
}

// Hit points

// An ability may have raised a hero above the usual maximum, which healing doesn't undo.
void LogicActor::addHp(IntFloat amount) {
    // With a maximum of 1000, healing 200 takes 900 to 1000 and leaves 1200 at 1200.
    _hp = std::max(_hp, std::min(_hp + amount, getTeamHpMax()));
}

void LogicActor::Heal(IntFloat heal_power, bool team_heal) {
    addHp(heal_power);
    ++_revision;
    raise(LogicEventConst::Actor::heal);
}

// Sets the value without bounds, so callers must apply the minimum and maximum themselves.
void LogicActor::setHP(IntFloat hp) {
    _hp = hp;
    ++_revision;
}

IntFloat LogicActor::getHpRatio() const {
    return _hp / getTeamHpMax();
}

float LogicActor::getShieldRatio() const {
    if (_shield_max == IntFloat::zero) return 0;
    // Rounded to two decimals: a shield of 1 out of 3 gives 0.33.
    return static_cast<float>(roundHalfEven(_shield.toFloat() / _shield_max.toFloat() * 100.0) / 100.0);
}

void LogicActor::resetHpFromHpRatio() {
    // Must be read before RecalcStats, which can change the maximum. 500 of 1000 becomes 600 when
    // the maximum rises to 1200.
    const IntFloat ratio = getHpRatio();
    RecalcStats();
    setHP(std::max(one, getTeamHpMax() * ratio));
}

void LogicActor::OnTownHallUpgraded() {
    if (isDead()) return;
    const IntFloat old_max = getTeamHpMax();
    RecalcStats();
    const IntFloat new_max = getTeamHpMax();
    // Adds the growth itself instead of keeping the ratio: 400 of 1000 becomes 600 of 1200, where
    // the ratio would give 480.
    if (new_max > old_max) _hp = std::min(new_max, _hp + (new_max - old_max));
    ++_revision;
}

// Buffs that act on hit points

void LogicActor::ProcessBuffEffect() {
    // The stats are renewed before healing, so that addHp caps at the current maximum.
    if (_buff_manager.doStep()) RecalcStats();
    const IntFloat heal = GetBuffParam_Ori(Const::BuffType_Heal);
    // Skipping zero avoids a heal event in every frame without such a buff. An actor already
    // doomed by predicted damage gets no healing.
    if (heal != IntFloat::zero && !isDead()) Heal(heal, false);
}

void LogicActor::ForceStartBuffUpdate() {
    const IntFloat ratio = getHpRatio();
    _buff_manager.doStep();
    RecalcStats();
    if (_hp > IntFloat::zero) setHP(std::max(one, getTeamHpMax() * ratio));  // the fallen stay down
}

void LogicActor::setPause(int pause_frame) {
    constexpr auto buff_id_pause_stun = GameConst::BuffID::makeID("buff.id.pause.stun");
    // The actor is entered as its own attacker, and the pause lasts as long as this stun buff.
    AddBuffEffect(_team_type, _id, buff_id_pause_stun, Const::BuffType_Stun, pause_frame, one, {});
}

// Statistics of team matches

void LogicActor::recordStatistics(LogicActor& attacker, IntFloat damage, IntFloat dealt) {
    attacker.SetStatistics_AttackBuff(dealt);
    attacker._owner_brain->AddStatistics_Damage(dealt, attacker, *this);
    // Relies on AddDamage having handled the death already. The kill is counted once, as later
    // blows return before they reach the statistics.
    if (isHero() && _hp <= IntFloat::zero) attacker._owner_brain->AddStatistics_KillHero(attacker, *this);
    if (damage != dealt) SetStatistics_DefenceBuff(damage - dealt);
    _owner_brain->AddStatistics_Defence(dealt, attacker, *this);
}

// Those who cast rage on this actor share in its damage.
void LogicActor::SetStatistics_AttackBuff(IntFloat damage) {
    const IntFloat buff = GetBuffParam(Const::BuffType_AttackSpeed);
    if (buff <= one) return;
    std::vector<LogicActor*> attackers;
    _buff_manager.getEffectMapAttacker(attackers, Const::BuffType_AttackSpeed, Const::ActorID_Spell_Rage);
    if (attackers.empty()) return;
    const IntFloat param2 = attackers.front()->getRefBasePower()->param2;
    // With 120 damage, a param2 of 0.4 and a buff of 1.6, the casters share 120 * 0.4 / 3 = 16, so
    // two of them get 8 each. The first caster's param2 stands for all.
    const IntFloat share =
        damage * param2 / (one + param2 + buff) / IntFloat::fromInt(static_cast<std::int32_t>(attackers.size()));
    for (LogicActor* caster : attackers) caster->_owner_brain->AddStatistics_BuffDamage(share, *caster, *this);
}

void LogicActor::SetStatistics_DefenceBuff(IntFloat damage_gap) {
    std::vector<LogicActor*> attackers;
    _buff_manager.getEffectMapAttacker(attackers, Const::BuffType_Damage, Const::ActorID_Hero_Leon);
    if (attackers.empty()) return;
    // The gap is split evenly: 30 among two casters is 15 each.
    const IntFloat share = damage_gap / IntFloat::fromInt(static_cast<std::int32_t>(attackers.size()));
    for (LogicActor* caster : attackers) caster->_owner_brain->AddStatistics_BuffDefence(share, *caster, *this);
}

}  // namespace tarnhold
