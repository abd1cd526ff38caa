// How an actor chooses what to attack, and how one attack is delivered.

#include "core/base/ObjectCache.h"
#include "core/base/StableSort.h"
#include "core/constants/MatchConst.h"
#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/core/LogicActor.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

// Which target an actor prefers. This is no strict order: for actors that go for buildings, a hero's distance
// counts against both others.
struct CompareAttackableActor {
    // The type of the actor that is choosing, not of the two being compared.
    int ai_type;

    // The difference is 1, 0 or -1, and distance decides only at 0. For AIType_Normal, an armed
    // enemy at distance 9 comes before an unarmed one at 2, while of two armed ones the nearer
    // comes first.
    bool operator()(const LogicPickActorData& a, const LogicPickActorData& b) const {
        const int preference = preferred(*a.actor, *b.actor) - preferred(*b.actor, *a.actor);
        return preference != 0 ? preference > 0 : a.distance < b.distance;
    }

private:
    // Gives 1 only when a has the favoured trait and b has the opposite one, so the caller asks in
    // both directions. Types without a case get 0 and go by distance alone.
    int preferred(const LogicActor& a, const LogicActor& b) const {
        switch (ai_type) {
            case Const::AIType_BuildingFirst:
                return a.isBuilding() && b.isCharacter();
            case Const::AIType_WallFirst:
                return a.getRefId() == Const::ActorID_Wall && b.getRefId() != Const::ActorID_Wall;
            case Const::AIType_Normal:
                return a.getAttackPower() > IntFloat::zero && b.getAttackPower() == IntFloat::zero;
            default:
                return 0;
        }
    }
};

// The pointer form of dynamic_cast gives null instead of throwing, and classes derived from
// LogicTownHall pass as well.
bool isTownHall(const LogicActor& actor) {
    return actor.isBuilding() && dynamic_cast<const LogicTownHall*>(&actor);
}

}  // namespace

// Choosing

Ptr<LogicActor> LogicActor::FindAttackableActor(IntFloat range, bool can_attack_air_unit, bool can_attack_ground_unit) {
    if (_is_stunned) return nullptr;
    // A living, visible taunter overrides everything below, including range, sight and
    // CanAttack(). Otherwise the normal choice goes on.
    if (_buff_provocation) {
        const Ptr<LogicActor> taunter = _buff_provocation->getAttacker(*_field);
        if (taunter && !taunter->isDead() && !taunter->isInvisible()) return taunter;
    }
    Ptr<LogicActor> candidate;
    if (_ref_data->ai_type == Const::AIType_CastleFirst) {
        candidate = SetTargetOpponentTownhall();
    } else {
        candidate = ChooseAttackableActor({range, can_attack_air_unit, can_attack_ground_unit});
        // ChooseAttackableActor() does not ask CanAttack(), so its choice is tested here. A
        // refusal leaves no candidate, not the next best one, but retaliate() may still supply a
        // target.
        if (candidate && !CanAttack(*candidate)) candidate = nullptr;
    }
    return retaliate(candidate);
}

// The last attacker, when it is nearer than the candidate and within reach. The link lasts only as long
// as it is the choice.
Ptr<LogicActor> LogicActor::retaliate(Ptr<LogicActor> candidate) {
    if (!_last_attacked_actor_link) return candidate;
    const Ptr<LogicActor> attacker = _last_attacked_actor_link.getActor(*_field);
    if (!attacker || attacker->isDead()) {
        _last_attacked_actor_link.reset();
        return candidate;
    }
    // The link is kept here, so the attacker is considered again on the next call.
    if (!CanAttack(*attacker)) return candidate;
    const bool is_too_near = getNonAttackRange() > IntFloat::zero && CheckAttackableDistance(*attacker) == 1;
    if (is_too_near || !attacker->isFogRevealed(_team_type)) _last_attacked_actor_link.reset();
    // Reach here means sight range, not attack range.
    if (!attacker->InCircle(getCurrentPos(), getSightRange())) {
        _last_attacked_actor_link.reset();
        return candidate;
    }
    if (!canChooseAttackableActor(attacker)) _last_attacked_actor_link.reset();
    // Squared distances give the same order without a square root. On a tie the candidate stays
    // and the link is dropped.
    if (!candidate || SqrDistanceTo(*attacker) < SqrDistanceTo(*candidate)) return attacker;
    _last_attacked_actor_link.reset();
    return candidate;
}

// The opponent's castle, once this actor has come 0.6 of the way from the own one.
Ptr<LogicActor> LogicActor::SetTargetOpponentTownhall() const {
    const Ptr<LogicTownHall> own = _match_room->getTeamMainTownHall(_team_type);
    const Ptr<LogicTownHall> opponent = _match_room->getTeamMainTownHall(getOpponentTeamType());
    // Without both castles there is no candidate, which leaves FindAttackableActor() with
    // retaliation only.
    if (!own || !opponent) return nullptr;
    // Only y is compared, so a sideways offset makes no difference.
    const std::int64_t own_y = own->getCurrentPos().y.value;
    const std::int64_t opponent_y = opponent->getCurrentPos().y.value;
    const auto way = static_cast<float>(opponent_y - own_y);
    const auto y = static_cast<float>(getCurrentPos().y.value);
    const bool is_past =
        way >= 1 ? static_cast<float>(own_y) + way * 0.6f <= y : static_cast<float>(opponent_y) + way * -0.6f >= y;
    return is_past ? opponent : nullptr;
}

// Mostly the nearest one is the choice, and the crowd behind it needs no look.
Ptr<LogicActor> LogicActor::ChooseAttackableActor(const EnemySearch& search) {
    // A building with a minimum range never takes the building-first path, whatever its row says.
    const bool is_guard = isBuilding() && getNonAttackRange() > IntFloat::zero;
    const bool building_first = !is_guard && _ref_data->ai_type == Const::AIType_BuildingFirst;
    if (!building_first) {
        const Ptr<LogicActor> nearest =
            _field->pickNearestEnemyActor(getCurrentPos(), search.range, _team_type, search.air, search.ground);
        // The nearest enemy wins here without regard to the preferences in CompareAttackableActor;
        // those count only once it has been refused. No nearest enemy means that nobody is in
        // range.
        if (!nearest || canChooseAttackableActor(nearest)) return nearest;
    }
    LogicPickActorDataList& actor_list = pickEnemies(search);
    if (building_first && canChooseAttackableActor(actor_list.min_building.actor)) return actor_list.min_building.actor;
    sortAttackableActors(actor_list);
    for (const LogicPickActorData& pick : actor_list.actor_list)
        if (canChooseAttackableActor(pick.actor)) return pick.actor;
    return nullptr;
}

// The list belongs to the field and is reused by each call, so a result is good only until the
// next search. Take what you need from it before anything else picks enemies.
LogicPickActorDataList& LogicActor::pickEnemies(const EnemySearch& search) const {
    LogicPickActorDataList& picks = _field->list_pickenemyactors;
    picks.Reset();
    _field->pickEnemyActors(getCurrentPos(), search.range, _team_type, false, search.air, search.ground, picks);
    return picks;
}

// Null choices are skipped, since canChooseAttackableActor() refuses them. After that the sorted
// list is tried from its end: with distances 2, 5 and 9 and no preference, the one at 9 is asked
// first. The caller's list is left reordered.
Ptr<LogicActor> LogicActor::chooseFirst(std::initializer_list<Ptr<LogicActor>> choices,
                                        LogicPickActorDataList& actor_list) {
    for (const Ptr<LogicActor>& choice : choices)
        if (canChooseAttackableActor(choice)) return choice;
    sortAttackableActors(actor_list);
    for (std::size_t at = actor_list.actor_list.size(); at > 0; --at)
        if (const Ptr<LogicActor> actor = actor_list.actor_list[at - 1].actor; canChooseAttackableActor(actor))
            return actor;
    return nullptr;
}

// The comparison can run in a circle. For AIType_BuildingFirst, a building at 5 beats a character
// at 1, that character beats a hero at 3, and the hero beats the building. The result then depends
// on the incoming order, and std::sort, which demands a strict weak ordering, must not replace
// this call.
void LogicActor::sortAttackableActors(LogicPickActorDataList& actor_list) const {
    stableSort(actor_list.actor_list, CompareAttackableActor{_ref_data->ai_type});
}

// Only "too near" (1) rules a target out by distance; one out of reach (-1) still passes. With a
// minimum range set, the test also overwrites _attack_pos.
bool LogicActor::canChooseAttackableActor(Ptr<LogicActor> target) {
    if (!target) return false;
    if (getNonAttackRange() > IntFloat::zero && CheckAttackableDistance(*target) == 1) return false;
    return target->canPick() && canSee(*target) && _field->canFindPath(*this, target);
}

bool LogicActor::canSee(const LogicActor& target) const {
    using namespace LogicMatchConst;
    // Without fog data for its team an actor sees nothing, and so chooses nothing through
    // canChooseAttackableActor().
    if (!_match_fog_team) return false;
    const IntVector2 cell = _match_fog->makeGridPos(target.getCurrentPos());
    // Obstacles matter only between two ground actors. A flying target needs just its cell
    // revealed in the air layer, and a flying observer just the ground layer.
    if (target._is_air_unit) return _match_fog_team->getLayer(FogLayer::unit_air).isRevealed(cell.x, cell.y);
    const LogicMatchFog_Layer& ground = _match_fog_team->getLayer(FogLayer::unit_ground);
    const bool is_revealed = ground.isRevealed(cell.x, cell.y);
    if (_is_air_unit) return is_revealed;
    const IntVector2 own_cell = _match_fog->makeGridPos(getCurrentPos());
    if (ground.checkObstacleVisibleLineForPickUnit(own_cell.x, own_cell.y, cell.x, cell.y)) return is_revealed;
    // Past obstacles one hits castles by hand, and the rest from afar.
    if (_ref_data->attack_range == IntFloat::zero) return isTownHall(target);
    return is_revealed && target.InCircle(getCurrentPos(), _ref_data->sight_range);
}

bool LogicActor::CanAttack(const LogicActor& target) const {
    if (target._team_type == _team_type || target.isObstacleActor() || target.isSpell() || target.isDespawn())
        return false;
    if (!(target._is_air_unit ? _can_attack_air_unit : _can_attack_ground_unit)) return false;
    const int id = target.getRefId();
    switch (_ref_data->ai_type) {
        case Const::AIType_CastleFirst:
            return _match_room->getMatchType() == GameConst::MatchType::team_3v3 || _match_room->is3v3MapStyle()
                       ? id != Const::ActorID_3v3_TownHall_Main
                       : id == Const::ActorID_TownHall;
        case Const::AIType_NoCastle:
            return id != Const::ActorID_TownHall;
        // retaliate() asks this too, so such an actor does not turn on other attackers that hit
        // it. The same holds for non-buildings in the next case.
        case Const::AIType_WallFirst:
            return id == Const::ActorID_Wall;
        case Const::AIType_BuildingFirst:
            return target.isBuilding();
        default:
            return true;
    }
}

// Returns -1 when out of reach, 0 when the target can be hit and 1 when it is too near. It also
// leaves the aimed point in _attack_pos, which startAttack() uses for the look direction, so the
// last check before an attack should be on that same target.
int LogicActor::CheckAttackableDistance(const LogicActor& target) {
    return checkDistance(target, getAttackDistance(), !_is_air_unit && !isBuilding());
}

int LogicActor::checkDistance(const LogicActor& target, IntFloat range, bool steppable_only) {
    _attack_pos = target.GetClosestOutline(getCurrentPos(), steppable_only);
    const Vector2 way = _attack_pos - getCurrentPos();
    if (range > IntFloat::zero) {
        // Ranged reach is in cells, from this actor's edge to the target's outline. With range 5,
        // radius 1 and minimum 2, a way of 7 cells gives 6 and so -1, 5.5 gives 4.5 and so 0, and
        // 3 gives exactly 2, which is still too near.
        const IntFloat distance = _measurement->lengthInCells(way) - _ref_data->radius;
        if (distance > range) return -1;
        return getNonAttackRange() > IntFloat::zero && distance <= getNonAttackRange() ? 1 : 0;
    }
    // Without a range, reach is the actor's radius plus half a cell in field units: radius 30 and
    // cell width 40 reach 50. This branch never answers "too near".
    return _radius + _measurement->grid_size.x / IntFloat::two >= way.magnitude() ? 0 : -1;
}

bool LogicActor::canPick() const {
    return !isDead() && !isInvisible() && !isDespawn();
}

void LogicActor::releaseAttackTarget() {
    // Traced before the pointer is cleared, while the target can still be read.
    if (_attack_target) traceReleasedTarget("releaseAttackTarget");
    _attack_target = nullptr;
}

void LogicActor::SetLookDir(Vector2 look_pos) {
    _look_dir = RVOMath::normalize(look_pos - getCurrentPos());
}

// Attacking

IntFloat LogicActor::calcAttackPower(LogicActor& target) {
    // This is the power of the whole attack; startMeleeAttack() divides it among the hits.
    return battle_param->attack_power;
}

int LogicActor::startAttack(LogicActor& target) {
    stop();
    SetLookDir(_attack_pos);
    // Must be set before the attack starts, because both the melee and the ranged path read the
    // target from here.
    _attack_target = &target;
    const int duration = timer().timeToFrame(_attack_duration);
    setState(Const::ActorState_Attack, currentFrame() + duration, &LogicActor::processAttack);
    // The cool time runs from the start of the attack, not its end. With a duration of 30 frames
    // and a cool time of 50, the next attack may begin 20 frames after this one ends.
    next_attackable_frame = timer().futureFrame(_attack_cool_time);

    // Actors that go for buildings or castles only threaten their taunter.
    const int ai_type = _ref_data->ai_type;
    if ((ai_type == Const::AIType_CastleFirst || ai_type == Const::AIType_BuildingFirst) &&
        GetBuffCounts(Const::BuffType_Provocation) > 0)
        return duration;
    target.addRevision();
    if (isMeleeAgainst(target))
        startMeleeAttack();
    else
        startRangeAttack();
    return duration;
}

bool LogicActor::isMeleeAgainst(const LogicActor&) const {
    return _attack_type == GameConst::AttackType::melee;
}

// Reserves all hits at once, each with its own delay. Victims are picked now, not when the hit
// lands.
void LogicActor::startMeleeAttack() {
    LogicActor& target = *_attack_target;
    const RefActor& row = *_ref_data;
    const int hit_count = static_cast<int>(_hit_delay_times.size());
    // Hits share the power equally: 90 over 3 delay times is 30 each.
    const IntFloat part(1.0f / static_cast<float>(hit_count));
    Shared<LogicEventMeleeAttack> event;  // made only when somebody watches
    if (_event_bridge->hasHandler(LogicEventConst::Actor::start_attack))
        event = makeShared<LogicEventMeleeAttack>(hit_count);

    for (int hit = 0; hit < hit_count; ++hit) {
        const int delay = timer().timeToFrameRound(_hit_delay_times[hit]);
        const IntFloat power = calcAttackPower(target) * part;
        const auto reserve = [&](LogicActor& victim, IntFloat damage, Const::DamageType damage_type) {
            victim.ReserveDamage(*this, damage, delay, damage_type);
            if (event) event->target_list[hit].emplace_back(&victim);
        };
        // Once per hit, however many victims it has.
        ReserveAbility(delay);
        if (row.hit_effect_range == IntFloat::zero) {
            reserve(target, power, Const::DamageType_Melee);
            continue;
        }
        const Vector2 pivot =
            row.range_hit_pivot == Const::RangeHitPivot_Body ? getCurrentPos() : target.getCurrentPos();
        // Each victim takes the hit's share times its own ratio, so 30 at ratio 0.5 is 15, and
        // more victims do not thin the damage. The attack target gets no special treatment: it is
        // hurt only if the pick includes it.
        const auto victims = ListCache<LogicRangeHitData>::Pop();
        _field->pickRangeHitActors(pivot, row.hit_effect_range, row.range_hit_type, row.range_hit_mass, _team_type,
                                   row.can_attack_air_unit, row.can_attack_ground_unit, *victims);
        // The limit counts places in the list, not damaged victims. With a maximum of 3 and ratios
        // 1, 0, 0.5, 0.5, only the first and third are hurt.
        for (std::size_t at = 0; at < victims->size() && static_cast<int>(at) < row.range_hit_max; ++at)
            if ((*victims)[at].damage_ratio > IntFloat::zero)
                reserve(*(*victims)[at].actor, power * (*victims)[at].damage_ratio, Const::DamageType_Range);
    }
    // The event is null when there was no handler at the start.
    _event_bridge->invoke(LogicEventConst::Actor::start_attack, event);
}

void LogicActor::startRangeAttack() {
    // Only the first hit delay counts: a ranged attack reserves one delayed entry, however many
    // delay times there are.
    const int delay = timer().timeToFrameRound(getHitDelayTime(0));
    _field->getProjectileManager().reserve(makeDelayedProjectileData(delay));
    raise(LogicEventConst::Actor::start_attack);
}

LogicDelayedProjectileData LogicActor::makeDelayedProjectileData(int shoot_delay) {
    LogicProjectileContext context;
    // Reads _attack_target, so startAttack() must have set it first.
    context.Setup(*this, _attack_target, 0);
    return LogicDelayedProjectileData::createDelayedProjectileData(shoot_delay, std::move(context), *_field);
}

}  // namespace tarnhold
