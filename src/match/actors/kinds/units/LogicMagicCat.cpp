/*
 * Turns the base shot into a chain with one link for the target and one for each neighbour taken
 * from the hit range. Each link has its own damage ratio and its own predicted damage, replacing
 * what the base shot had reserved. The links are handed to the projectile ordered by distance from
 * the cat.
 */
#include "match/actors/kinds/units/LogicMagicCat.h"

#include "core/base/ObjectCache.h"
#include "core/base/StableSort.h"
#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/actors/combat/LogicProjectile_Chain.h"
#include "match/field/LogicField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

LogicDelayedProjectileData LogicMagicCat::makeDelayedProjectileData(int shoot_delay) {
    LogicDelayedProjectileData shot = LogicCharacter::makeDelayedProjectileData(shoot_delay);
    if (shot.ctx.reserved_damage) shot.subPredictedDamage(*_field);  // each target counts on its share only
    shot.ctx.create_projectile = &LogicProjectileContext::CreateProjectile<LogicProjectile_Chain>;
    shot.ctx.reserved_damage = true;

    struct Link {
        Ptr<LogicActor> actor;
        IntFloat ratio;
        IntFloat distance;
    };
    std::vector<Link> chain;
    const auto add = [&](LogicActor& actor, IntFloat ratio) {
        // The prediction uses the same ratio that goes into target_list, so the two must change
        // together.
        actor.addPredictedDamage(shot.ctx.attack_power * ratio, this, Const::DamageType_Range);
        chain.push_back({&actor, ratio, (actor.getCurrentPos() - getCurrentPos()).magnitude()});
    };

    const RefActor& row = *_ref_data;
    const RefActorBasePower& power = *_ref_base_power;
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    _field->pickRangeHitActors(_attack_target->getCurrentPos(), row.hit_effect_range, row.range_hit_type,
                               row.range_hit_mass, _team_type, row.can_attack_air_unit, row.can_attack_ground_unit,
                               *hits);
    IntFloat ratio = power.param1;
    add(*_attack_target, ratio);
    // The limit counts hits looked at, not links. With a limit of 3, the chain has three links if
    // the target is among those hits, and four if it isn't.
    for (std::size_t at = 0; at < hits->size() && static_cast<int>(at) < row.range_hit_max; ++at) {
        const Ptr<LogicActor> neighbour = (*hits)[at].actor;
        if (neighbour == _attack_target) continue;
        // A ratio of zero or less, and any link past the third, keeps the last one: 1, 0.6 and 0
        // give 1, 0.6, 0.6, 0.6.
        const IntFloat next = chain.size() == 1 ? power.param2 : chain.size() == 2 ? power.param3 : IntFloat::zero;
        if (next > IntFloat::zero) ratio = next;
        add(*neighbour, ratio);
    }
    // Ratios were fixed before this sort and travel with their links, so a neighbour nearer than
    // the target goes first but keeps its own ratio. Equal distances stay in the order added.
    stableSort(chain, [](const Link& a, const Link& b) { return a.distance < b.distance; });
    for (const Link& link : chain) shot.ctx.target_list.push_back({LogicActorSoftLink(link.actor), link.ratio});
    return shot;
}

}  // namespace tarnhold
