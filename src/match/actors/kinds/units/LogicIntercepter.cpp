#include "match/actors/kinds/units/LogicIntercepter.h"

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

// Parameters of its power row, all against flying targets: 1 attack range, 2 and 3 hit delays,
// 4 projectile speed, 5 power factor.

namespace tarnhold {

void LogicIntercepter::init() {
    LogicCharacter::init();
    _hit_delay_times_air = {_ref_base_power->param2, _ref_base_power->param3};
}

IntFloat LogicIntercepter::getHitDelayTime(int index) const {
    return aimsAtAir() ? _hit_delay_times_air.at(index) : LogicCharacter::getHitDelayTime(index);
}

IntFloat LogicIntercepter::getProjectileSpeed() const {
    return aimsAtAir() ? _ref_base_power->param4 : LogicCharacter::getProjectileSpeed();
}

IntFloat LogicIntercepter::calcAttackPower(LogicActor& target) {
    const IntFloat power = LogicCharacter::calcAttackPower(target);
    return (target.isAirUnit() ? power * _ref_base_power->param5 : power) * IntFloat::half;
}

// In a mist it reaches flyers no farther than anybody else.
int LogicIntercepter::CheckAttackableDistance(const LogicActor& target) {
    const bool reaches_far = target.isAirUnit() && GetBuffCounts(Const::BuffType_AttackRange) == 0;
    return checkDistance(target, reaches_far ? _ref_base_power->param1 : getAttackDistance(), false);
}

// On the way it only strikes who is within reach. In the ruins of a castle the way ends, and it goes to meet the others.
Ptr<LogicActor> LogicIntercepter::ChooseAttackableActor(const EnemySearch& search) {
    for (const LogicPickActorData& pick : pickEnemies(search).actor_list)
        if (CheckAttackableDistance(*pick.actor) == 0) return pick.actor;
    const Ptr<LogicTownHall> castle = _owner_brain->getAttackMoveTargetTownHall();
    return castle && castle->isDead() ? LogicCharacter::ChooseAttackableActor(search) : nullptr;
}

void LogicIntercepter::startRangeAttack() {
    const int delay = timer().timeToFrameRound(getHitDelayTime(0));
    const int first_muzzle = aimsAtAir() ? 2 : 0;
    for (const int muzzle : {first_muzzle, first_muzzle + 1}) {
        LogicProjectileContext context;
        context.Setup(*this, _attack_target, muzzle);
        _field->getProjectileManager().reserve(
            LogicDelayedProjectileData::createDelayedProjectileData(delay, std::move(context), *_field));
    }
    raise(LogicEventConst::Actor::start_attack);
}

}  // namespace tarnhold
