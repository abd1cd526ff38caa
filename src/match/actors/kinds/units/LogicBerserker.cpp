/*
 * Strengthens a boss in two ways. doStep counts frames down and, after each interval, raises
 * attack power and maximum hit points; killActor, for victims that aren't heroes, raises attack
 * speed up to a cap and heals. The effects are buffs on the boss itself, under fixed ids.
 */
#include "match/actors/kinds/units/LogicBerserker.h"

#include <algorithm>

#include "match/StateHash.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicBerserker::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicCoopBoss::spawn(position, cell_position, field);
    refreshBuffTime();
}

void LogicBerserker::doStep() {
    checkNAddBuff();
    LogicCoopBoss::doStep();
}

// With time

void LogicBerserker::checkNAddBuff() {
    // A countdown below 1 is off, so an interval of zero frames adds no buffs. Set to 3, it adds
    // one on the third step.
    if (_remain_add_buff_time < 1 || --_remain_add_buff_time > 0) return;
    addNewBuff();
    refreshBuffTime();
}

void LogicBerserker::refreshBuffTime() {
    _remain_add_buff_time = timer().timeToFrame(_ref_base_power->param4);
}

void LogicBerserker::addNewBuff() {
    ++_add_buff_count;
    // The total so far, not the increase: with a param5 of 0.1 the third round passes 0.3 under
    // the same id.
    const IntFloat growth = _ref_base_power->param5 * IntFloat::fromInt(_add_buff_count);
    AddLastingBuff(buff_attack_power, Const::BuffType_AttackPower, growth);
    AddLastingBuff(buff_max_hp, Const::BuffType_Hp_Max, growth);
}

// With kills

void LogicBerserker::killActor(LogicActor& kill_target) {
    if (!kill_target.isHero()) calcAddBuff();
}

void LogicBerserker::calcAddBuff() {
    // With steps of 0.1 and a cap of 0.25, kills give 0.1, 0.2 and 0.25. Later ones leave the
    // speed alone but still heal.
    const IntFloat faster = std::min(_kill_speed + getRefBasePowerParam(1), getRefBasePowerParam(2));
    if (faster > _kill_speed) AddLastingBuff(buff_attack_speed, Const::BuffType_AttackSpeed, _kill_speed = faster);
    const IntFloat heal = getHpMax() * _ref_base_power->param3;
    if (heal > IntFloat::zero) AddBuffEffect(_team_type, _id, buff_kill_heal, Const::BuffType_Heal, 2, heal, {});
}

void LogicBerserker::hashState(StateHash& hash) const {
    LogicCoopBoss::hashState(hash);
    hash.add(_remain_add_buff_time, _add_buff_count, _kill_speed);
}

}  // namespace tarnhold
