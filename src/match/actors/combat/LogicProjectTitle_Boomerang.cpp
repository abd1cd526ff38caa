/*
 * Flies to a target, hits it and, instead of ending, turns the same projectile towards another
 * actor nearby. completeFlight drives this: it hits, picks the next target, remembers the old one
 * and rewrites the context for a new segment. The flight ends after the third hit, or sooner when
 * shooter, target or a next actor is missing.
 */
#include "match/actors/combat/LogicProjectTitle_Boomerang.h"

#include <climits>

#include "core/base/ObjectCache.h"
#include "core/base/StableSort.h"
#include "match/StateHash.h"
#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicProjectTitle_Boomerang::spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) {
    // Comes first because field() needs the manager that it stores.
    LogicProjectile::spawn(std::move(ctx), manager);
    int& count = field().getMatchRoom().getClassState().boomerang_count;
    currentSpawnCount = count;
    // Starts again from 0 after INT_MAX - 1, so the addition can't overflow.
    count = count + 1 == INT_MAX ? 0 : count + 1;
}

void LogicProjectTitle_Boomerang::hitTarget() {
    if (const Ptr<LogicActor> victim = target()) {
        const Ptr<LogicActor> attacker = shooter();
        // The prediction is withdrawn even when the shooter is gone and no damage follows.
        victim->subtractPredictedDamage(_ctx.attack_power, attacker, Const::DamageType_Range);
        if (attacker) victim->AddDamage(*attacker, _ctx.attack_power, Const::DamageType_Range, false);
    }
    raiseHit();
}

void LogicProjectTitle_Boomerang::completeFlight() {
    // The hit must come before the bounce, which overwrites the target and the power in the
    // context.
    hitTarget();
    const Ptr<LogicActor> from = target();
    const Ptr<LogicActor> attacker = shooter();
    if (hitCount != 2 && from && attacker) {
        const Ptr<LogicActor> next = nextTarget(*attacker, *from);
        targetIDs.add(from->getID());
        ++hitCount;
        if (next) return bounce(*attacker, *next);
    }
    end();
}

// The nearest actor around the target that wasn't hit yet; when all were, the farthest of them.
Ptr<LogicActor> LogicProjectTitle_Boomerang::nextTarget(LogicActor& shooter, const LogicActor& target) const {
    const RefActor& row = shooter.getRefData();
    const Vector2 center = target.getCurrentPos();
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    field().pickRangeHitActors(center, shooter.getRefBasePower()->param1, row.range_hit_type, row.range_hit_mass,
                               shooter.getTeamType(), row.can_attack_air_unit, row.can_attack_ground_unit, *hits);
    // Equal distances keep their order, so the choice between them is the same on every client
    // that has the same list.
    stableSort(*hits, [&](const LogicRangeHitData& a, const LogicRangeHitData& b) {
        return RVOMath::absSq(a.actor->getCurrentPos() - center) < RVOMath::absSq(b.actor->getCurrentPos() - center);
    });
    Ptr<LogicActor> next;
    for (const LogicRangeHitData& hit : *hits) {
        if (hit.actor.get() == &target) continue;
        next = hit.actor;
        // The first bounce takes the nearest. After A and then B were hit, the second passes over
        // A for a C in range; with only A there, the loop runs out and leaves A as the answer.
        if (hitCount == 0 || !targetIDs.contains(next->getID())) break;
    }
    return next;
}

void LogicProjectTitle_Boomerang::bounce(LogicActor& shooter, LogicActor& next) {
    _ctx.Setup(shooter, &next, 0);
    // The new segment begins at the point of impact, so this must follow Setup.
    _ctx.start = _current_pos;
    _ctx.attack_power /= IntFloat::three;
    // Announced after the division, because hitTarget later subtracts this same reduced power.
    next.addPredictedDamage(_ctx.attack_power, &shooter, Const::DamageType_Range);
    _ctx.reserved_damage = true;
    startSegment(_ctx.start, _ctx.end);
}

void LogicProjectTitle_Boomerang::hashState(StateHash& hash) const {
    LogicProjectile::hashState(hash);
    hash.add(hitCount, currentSpawnCount);
}

}  // namespace tarnhold
