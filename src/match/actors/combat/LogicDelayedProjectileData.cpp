/*
 * Holds a shot's context until launch and keeps the target's predicted damage in line with it.
 * Creation announces the damage of a single-target shot; after that the shot is either spawned,
 * which leaves the announcement to the projectile, or called off, which withdraws it.
 */
#include "match/actors/combat/LogicDelayedProjectileData.h"

#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"

namespace tarnhold {

LogicDelayedProjectileData LogicDelayedProjectileData::createDelayedProjectileData(int remain_frame,
                                                                                   LogicProjectileContext ctx,
                                                                                   const LogicField& field) {
    const Ptr<LogicActor> target = ctx.isSingleTarget() ? ctx.target_link.getActor(field) : nullptr;
    // Must run before the context is moved into the result on the next line.
    if (target) target->addPredictedDamage(ctx.attack_power, ctx.shooter_link.getActor(field), Const::DamageType_Range);
    return {remain_frame, std::move(ctx)};
}

Shared<LogicProjectile> LogicDelayedProjectileData::spawnProjectile(LogicProjectileManager& manager) {
    // The context makes the projectile and is then moved into it, so this object has no usable
    // context afterwards.
    Shared<LogicProjectile> projectile = ctx.create_projectile();
    projectile->spawn(std::move(ctx), manager);
    return projectile;
}

void LogicDelayedProjectileData::subPredictedDamage(const LogicField& field) const {
    const Ptr<LogicActor> shooter = ctx.shooter_link.getActor(field);
    // A chain withdraws a share from each target still on the field: power 90 at ratio 0.5 takes
    // back 45. The single target link counts only when the list is empty.
    for (const LogicProjectileChainTarget& target : ctx.target_list)
        if (const Ptr<LogicActor> actor = target._target_actor_link.getActor(field))
            actor->subtractPredictedDamage(ctx.attack_power * target._target_ratio, shooter, Const::DamageType_Range);
    if (!ctx.target_list.empty()) return;
    if (const Ptr<LogicActor> actor = ctx.target_link.getActor(field))
        actor->subtractPredictedDamage(ctx.attack_power, shooter, Const::DamageType_Range);
}

}  // namespace tarnhold
