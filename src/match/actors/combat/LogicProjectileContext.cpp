/*
 * Fills a launch context from the shooter's state and data row at one moment, so that the power
 * and positions of a prepared shot stay as they were. The actors themselves are kept as links, to
 * be looked up again later.
 */
#include "match/actors/combat/LogicProjectileContext.h"

#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/core/LogicActor.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

LogicProjectileContext::LogicProjectileContext() : create_projectile(&CreateProjectile<LogicProjectile>) {}

void LogicProjectileContext::Setup(LogicActor& shooter, Ptr<LogicActor> target, int muzzle) {
    muzzle_index = muzzle;
    shooter_link.setup(&shooter);
    target_link.setup(target);
    shooter_card = shooter.getMatchCard();
    start = shooter.getCurrentPos();
    // Without a target the shot ends where it starts.
    end = target ? target->getCurrentPos() : start;
    // Turns cells into field units: a speed of 5 on a grid of 2 gives 10.
    speed = shooter.getProjectileSpeed() * shooter.getMeasurement().grid_size.x;
    attack_power = target ? shooter.calcAttackPower(*target) : shooter.getAttackPower();

    const RefActor& row = shooter.getRefData();
    damage_effect_range = row.hit_effect_range;
    range_hit_max = row.range_hit_max;
    range_hit_type = row.range_hit_type;
    range_hit_mass = row.range_hit_mass;
    can_attack_air_unit = row.can_attack_air_unit;
    can_attack_ground_unit = row.can_attack_ground_unit;
    can_team_kill = row.can_team_kill;
    team_type = shooter.getTeamType();
    target_list.clear();
    team_kill_damage_ratio = IntFloat::one;
    // Must follow damage_effect_range, which isSingleTarget reads.
    reserved_damage = isSingleTarget();
}

}  // namespace tarnhold
