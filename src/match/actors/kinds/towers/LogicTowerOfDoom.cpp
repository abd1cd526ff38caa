/*
 * Specialises a defense tower: its site shows through the fog while it is built, it starts with a
 * share of its hit points, its shots fall as meteors, and its removal raises events.
 * startActivate, makeDelayedProjectileData and ForceErase run the base version first and then add
 * to it or change its result.
 */
#include "match/actors/kinds/towers/LogicTowerOfDoom.h"

#include "core/constants/MatchConst.h"
#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/actors/combat/LogicProjectile_Meteo.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicTowerOfDoom::startActivate() {
    LogicDefenseTower::startActivate();
    using namespace LogicMatchConst;
    const IntVector4 bound = _match_fog->makeBound(getCurrentPos(), IntFloat::two);
    LogicMatchFog_InstanceReveal& reveal = _match_fog->createInstanceReveal(*this, 0, GameConst::TeamType::none);
    reveal.setBound(FogBoundType::normal, bound);
    reveal.setBound(FogBoundType::bush, bound);
    reveal.setEndFrame(timer().futureFrameRound(GetBuildingTime()));
}

void LogicTowerOfDoom::initStartupHp() {
    // In the tutorial _hp keeps the value it already had.
    if (_match_room->getMatchType() == GameConst::MatchType::tutorial) return;
    _hp = getTeamHpMax() * _ref_base_power->param1;
}

LogicDelayedProjectileData LogicTowerOfDoom::makeDelayedProjectileData(int shoot_delay) {
    LogicDelayedProjectileData data = LogicDefenseTower::makeDelayedProjectileData(shoot_delay);
    // Start and end are both the place where the target stands when the shot is made, so the
    // meteor doesn't travel from the tower. Needs _attack_target to be set.
    data.ctx.start = data.ctx.end = _attack_target->getCurrentPos();
    data.ctx.param1 = IntFloat::fromInt(timer().timeToFrameRound(0.25f));
    data.ctx.create_projectile = &LogicProjectileContext::CreateProjectile<LogicProjectile_Meteo>;
    return data;
}

void LogicTowerOfDoom::ForceErase() {
    LogicDefenseTower::ForceErase();
    raise(LogicEventConst::Actor::force_erase);
}

void LogicTowerOfDoom::processCoopForceReturn() {
    // Acts on the one frame in which the state ends; calls before or after it do nothing.
    if (currentFrame() != state_end_frame) return;
    EndCommand_Return();
    raise(LogicEventConst::Actor::start_disappear);
}

}  // namespace tarnhold
