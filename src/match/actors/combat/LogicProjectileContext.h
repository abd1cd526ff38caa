#pragma once

#include <functional>
#include <vector>

#include "core/constants/MatchConst.h"
#include "core/math/Vector2.h"
#include "match/actors/core/LogicActorSoftLink.h"

namespace tarnhold {

// One actor of a chain shot and its share of the power.
struct LogicProjectileChainTarget {
    LogicActorSoftLink _target_actor_link;
    IntFloat _target_ratio;
};

// How a shot was launched.
class LogicProjectileContext {
public:
    using fnCreateProjectile = Shared<LogicProjectile> (*)();
    template <class T>
    static Shared<LogicProjectile> CreateProjectile() {
        return makeShared<T>();
    }

    LogicProjectileContext();
    // All but param1 to param3, hit_callback and create_projectile.
    void Setup(LogicActor& shooter, Ptr<LogicActor> target, int muzzle_index);

    bool isSingleTarget() const { return damage_effect_range <= IntFloat::zero; }

    int muzzle_index = 0;
    Vector2 start, end;
    IntFloat speed;  // field units a second
    Shared<LogicMatchCard> shooter_card;
    LogicActorSoftLink shooter_link, target_link;
    IntFloat attack_power;
    IntFloat damage_effect_range;  // 0 or less: a single target
    int range_hit_max = 0, range_hit_type = 0, range_hit_mass = 0;
    Const::TeamType team_type{0};
    bool can_attack_air_unit = false, can_attack_ground_unit = false, can_team_kill = false;
    bool reserved_damage = false;  // the target counts on the damage: take it back if the shot never hits
    IntFloat param1, param2, param3;
    std::vector<LogicProjectileChainTarget> target_list;  // of a chain shot
    IntFloat team_kill_damage_ratio;
    std::function<void(LogicActor& hit)> hit_callback;  // hears of every actor that the shot damages
    fnCreateProjectile create_projectile;
};

}  // namespace tarnhold
