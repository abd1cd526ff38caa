/*
 * Drives a walking or flying actor through one command at a time: attack-move, return or gather. A
 * start function sets the command, its destination and its counters, and an update function then
 * advances it. Attack-move is what deployment and gathering lead into; its update picks one of
 * four parts, which share _attack_target, _attack_pos and attack_target_stress. A return ends
 * outside the navigation simulator, in the disappear state. Bush occupancy is worked out again at
 * the spawn and after movement steps.
 */
#include "match/actors/kinds/LogicCharacter.h"

#include "core/constants/ConfigKeys.h"
#include "match/StateHash.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/LogicFieldBushManager.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

// Life

void LogicCharacter::init() {
    LogicActor::init();
    // The reference value counts cells, so it is scaled by the cell width: 3 cells of width 2 give
    // 6.
    _bush_sight_range = _ref_data->bush_sight_range * _measurement->grid_size.x;
}

void LogicCharacter::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicActor::spawn(position, cell_position, field);
    deploy_effect_height = 2 * _measurement->grid_size.y.toFloat();
    // A deployment that would end on the spawn frame itself is stretched to 0.2 seconds.
    if (deploy_end_frame == currentFrame()) deploy_end_frame = timer().futureFrameRound(0.2f);
    // processBush() uses the manager, so it has to be set first. The call gives a character that
    // spawns in a bush its state before its first movement step.
    _bush_manager = &field.getBushManager();
    processBush();
}

void LogicCharacter::despawn() {
    LogicActor::despawn();
    // Counterpart of updateOccupied() in processBush(): no later movement step will release the
    // bushes collected there.
    _bush_manager->clearOccupied(*this, _occupied_bush_list);
}

void LogicCharacter::onDeployStart() {
    raise(LogicEventConst::Actor::start_deploy);
}

void LogicCharacter::onDeployEnd() {
    // A character may outlive the shots that were on their way to kill it.
    if (isInCastle() || _hp <= IntFloat::zero || isDespawn()) return;
    raise(LogicEventConst::Actor::end_deploy);
    startCommandAttackMove();
}

// The attacker may be the character itself, as when processCoopDeleteActor() removes it.
void LogicCharacter::startDead(LogicActor& attacker) {
    LogicActor::startDead(attacker);
    _match_room->OnCharacterDead(*this, &attacker);
}

// What it may do

bool LogicCharacter::canPick() const {
    // Attack-move and the towers' guard command let a target go once this turns false, so a unit
    // that becomes invisible shakes off its pursuers although it lives.
    return !isDead() && !isStateDisappear() && !_is_invisible && !isDespawn();
}

bool LogicCharacter::canObey() const {
    // Heroes obey whether they take population or not. Other actors without population, such as
    // the companions of spawnCompanion(), don't.
    return (isHero() || !_no_population) && _hp > IntFloat::zero && !isStateDisappear() && !isForceDespawn();
}

bool LogicCharacter::canReturn() const {
    return canObey() && !isDeploying() && !isReturning();
}

bool LogicCharacter::canCancelReturn() const {
    // canObey() rules out the disappear state, so what can be cancelled is the walk back, not the
    // disappearing after it.
    return canObey() && GetBuffCounts(Const::BuffType_Confusion) == 0 && isReturning();
}

bool LogicCharacter::canGather() const {
    // Unlike canObey() this makes no exception for heroes, and it doesn't look at forced removal;
    // startCommand_Gather() turns that case down itself.
    return !_no_population && _hp > IntFloat::zero;
}

bool LogicCharacter::isReturning() const {
    // The disappearing still counts as returning, though EndCommand_Return() has cancelled the
    // command by then.
    return LogicActor::isReturning() || (_hp > IntFloat::zero && isStateDisappear());
}

// Moving

// A character stands still while it attacks.
Vector2 LogicCharacter::buildPreferredVelocity() {
    if (_actor_state != Const::ActorState_Attack) return LogicActor::buildPreferredVelocity();
    _build_preferred_velocity_step = 0;
    return {};
}

void LogicCharacter::RVO_PostProcess() {
    // The base step goes first, so that the bushes are looked up at the position it leaves.
    LogicActor::RVO_PostProcess();
    processBush();
}

void LogicCharacter::processBush() {
    // The occupied list is kept up for air units too; just the flag is withheld from them.
    const bool only_bushes =
        _bush_manager->updateOccupied(*this, getCurrentPos(), _bush_sight_range, _occupied_bush_list);
    _is_in_bush = only_bushes && !_is_air_unit;
}

bool LogicCharacter::ReachToDestination(IntFloat extra) const {
    // With a radius of 1 and an extra of 0.5 the destination counts as reached from 1.5 away. An
    // empty extra leaves the radius alone.
    return _measurement->squared(_destination_pos - getCurrentPos()).magnitude() <= _radius + extra;
}

bool LogicCharacter::isPathExpired() const {
    // Frame 0 marks a path without expiry, which the commands therefore don't renew on time.
    return _path_expired_frame != 0 && currentFrame() >= _path_expired_frame;
}

// Fog

void LogicCharacter::createFogRevealData() {
    _fog_reveal_data = LogicMatchFog_Reveal_Character::create(*this);
    // The second reveal exists only in rooms with shared sight, which is why updateFogRevealData()
    // skips an empty one.
    if (_match_room->sharesSight()) _fog_reveal_data_sight = LogicMatchFog_Reveal_Character::create(*this);
}

void LogicCharacter::updateFogRevealData() {
    using namespace LogicMatchConst;
    const IntVector4 sight = _match_fog->makeBound(getCurrentPos(), getSightRange());
    const IntVector4 bush = _match_fog->makeBound(getCurrentPos(), _ref_data->bush_sight_range);
    for (const auto* reveal : {&_fog_reveal_data, &_fog_reveal_data_sight}) {
        if (!*reveal) continue;
        (*reveal)->setBound(FogBoundType::normal, sight);
        (*reveal)->setBound(FogBoundType::bush, bush);
    }
}

// Attack-move

void LogicCharacter::startCommandAttackMove() {
    releaseTarget("StartCommand_AttackMove");
    attack_target_stress = 0;
    // The command has to be set before the next call, which writes the target position into
    // _cur_command.
    setCommand(LogicActorCommand(Const::CommandType::AttackMove), &LogicCharacter::UpdateCommand_AttackMove);
    OnAttackMove_ReachToDestination();
}

Vector2 LogicCharacter::AttackMove_SelectDestination() {
    return isInCastle() ? getCurrentPos() : _owner_brain->getAttackMoveDestination(*this, getCurrentPos());
}

// Serves the start of the command as well as each arrival, so the brain is asked for the next
// destination every time one is reached or passed.
void LogicCharacter::OnAttackMove_ReachToDestination() {
    _cur_command.setTargetPosition(AttackMove_SelectDestination());
    setDestination(_cur_command.target_position);
}

void LogicCharacter::UpdateCommand_AttackMove() {
    if (isInCastle()) return;
    int step = 0;
    // The order of the cases matters. An attack under way is checked first, so a target that slips
    // into the fog doesn't break it off. A stun of the character itself counts as losing the
    // target.
    if (_actor_state == Const::ActorState_Attack)
        step = UpdateCommand_AttackMove_Sub_Attacking();
    else if (!_attack_target)
        step = UpdateCommand_AttackMove_Sub_TargetIsNull();
    else if (_attack_target->canPick() && !_is_stunned && _attack_target->isFogRevealed(_team_type))
        step = UpdateCommand_AttackMove_Sub_TargetIsAlive();
    else
        step = UpdateCommand_AttackMove_Sub_TargetIsDead();
    // The hundreds tell which part ran, the tens the pass and the last digit the outcome: 431 is a
    // living target swapped for another found by pursueTarget(), with the attack started at once.
    // An added 2000 means that the path had expired.
    _cur_command.process_step = step;
}

int LogicCharacter::UpdateCommand_AttackMove_Sub_Attacking() {
    // The attack plays on while its target lives or is already gone. A dead target is released
    // here, and the search for another waits until the attack state is over.
    if (!_attack_target || !_attack_target->isDead()) return 100;
    releaseTarget("UpdateCommand_AttackMove_Sub_Attacking");
    return 101;
}

int LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsNull() {
    if (const Ptr<LogicActor> found = searchTarget()) return 200 + AttackMoveCommand_SetAttackTarget(*found, 1);
    const Vector2 target = _cur_command.target_position;
    const IntFloat forward = opponentTeamDirection().y;
    // Arrival is also judged along y alone. With a negative forward direction a character at y 4
    // has passed a target at y 5, however far off it is sideways, and so doesn't turn back for it.
    const bool has_passed = (forward < IntFloat::zero && getCurrentPos().y < target.y) ||
                            (forward > IntFloat::zero && getCurrentPos().y > target.y);
    if (has_passed || RVOMath::absSq(target - getCurrentPos()) <= CalcSqrRadius({})) {
        OnAttackMove_ReachToDestination();
        return 202;
    }
    // While it walks on a valid path there is nothing to do. A character that was stopped, or
    // whose path has expired, gets a fresh destination.
    if (!isPathExpired() && !isStopped()) return 204;
    setDestination(AttackMove_SelectDestination());
    return 203;
}

// Without another target it walks straight on.
int LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsDead() {
    releaseTarget("UpdateCommand_AttackMove_Sub_TargetIsDead");
    if (const Ptr<LogicActor> found = searchTarget()) return 300 + AttackMoveCommand_SetAttackTarget(*found, 1);
    // Keeps the y of the old destination but takes its own x: from (7, 3) with a destination of
    // (2, 20) it heads for (7, 20).
    _cur_command.target_position.x = getCurrentPos().x;
    setDestination(_cur_command.target_position);
    return 301;
}

int LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsAlive() {
    // The answer may be true only if the link resolves to an actor. Overrides have to keep to
    // this, as the result is dereferenced without another check.
    if (HaveToChangeTargetToLasterAttacker())
        return 400 + AttackMoveCommand_SetAttackTarget(*_last_attacked_actor_link.getActor(*_field), 1);

    LogicActor& target = *_attack_target;
    // 0 means that the target can be attacked from here. 1 makes pursueTarget() look for another
    // one at once, other values only after enough stress.
    const int distance = CheckAttackableDistance(target);
    if (distance == 0 && CheckBigSizeMeleeAttackCollision(target)) {
        // In reach but not ready yet: it waits on the spot instead of walking on into the target.
        if (currentFrame() < next_attackable_frame || _is_stunned) {
            stop();
            return 402;
        }
        attack_target_stress = 0;
        startAttack(target);
        return 401;
    }
    return 400 + pursueTarget(distance);
}

// A target that stays out of reach wears the character out, until it looks for another.
int LogicCharacter::pursueTarget(int distance) {
    // Stress grows only in frames in which it could have attacked, so waiting for the next attack
    // doesn't count against the target.
    if (currentFrame() >= next_attackable_frame) ++attack_target_stress;
    int step = 0;
    if (distance == 1 || attack_target_stress >= attack_target_stress_max) {
        attack_target_stress = 0;
        const Ptr<LogicActor> found = searchTarget();
        // The search may come up with the present target again, or with none; then the character
        // keeps following.
        step = found && found != _attack_target ? AttackMoveCommand_SetAttackTarget(*found, 3) : Follow_AttackTarget(1);
    } else {
        step = Follow_AttackTarget(2);
    }
    // Follow_AttackTarget() leaves a moving character alone, so it is the expiry of the path that
    // aims it anew at a target on the move. A step of 422 then becomes 2422.
    if (!isPathExpired()) return step;
    moveToAttackPosition();
    return step + 2000;
}

int LogicCharacter::AttackMoveCommand_SetAttackTarget(LogicActor& actor, int pass) {
    _attack_target = &actor;
    // Needs the new _attack_target, and has to come before the checks below, as
    // CheckBigSizeMeleeAttackCollision() reads _attack_pos.
    updateAttackPosition();
    attack_target_stress = 0;
    if (CheckAttackableDistance(actor) != 0) {
        setDestination(_attack_pos);
        return pass * 10 + 3;
    }
    if (_actor_state == Const::ActorState_Attack || currentFrame() < next_attackable_frame || _is_stunned) {
        stop();
        return pass * 10 + 2;
    }
    if (CheckBigSizeMeleeAttackCollision(actor)) {
        startAttack(actor);
        return pass * 10 + 1;
    }
    // In reach and ready, but something blocks the line: it moves closer to the outline, and the
    // following updates test again.
    setDestination(_attack_pos);
    return pass * 10 + 4;
}

int LogicCharacter::Follow_AttackTarget(int pass) {
    // Sets out only from a standstill and with the attack ready; otherwise the path, or the wait,
    // goes on.
    if (!isStopped() || currentFrame() < next_attackable_frame) return pass * 10 + 2;
    attack_target_stress = 0;
    moveToAttackPosition();
    return pass * 10 + 1;
}

// Needs a target. The point is the nearest one to where the character stands now, so it grows
// stale as either of them moves.
void LogicCharacter::updateAttackPosition() {
    _attack_pos = _attack_target->GetClosestOutline(getCurrentPos(), !_is_air_unit);
}

void LogicCharacter::moveToAttackPosition() {
    updateAttackPosition();
    setDestination(_attack_pos);
}

Ptr<LogicActor> LogicCharacter::searchTarget() {
    return FindAttackableActor(getSightRange(), _can_attack_air_unit, _can_attack_ground_unit);
}

void LogicCharacter::releaseTarget(const char* where) {
    // Traced before the pointer is cleared, while the target is still known.
    if (_attack_target) traceReleasedTarget(where);
    _attack_target = nullptr;
}

// Harmless, upgrading and stunned targets can wait.
bool LogicCharacter::HaveToChangeTargetToLasterAttacker() {
    if (!_last_attacked_actor_link) return false;
    const Ptr<LogicActor> attacker = _last_attacked_actor_link.getActor(*_field);
    if (!attacker) {
        // A link whose actor is gone is dropped, so later updates return at the first check.
        _last_attacked_actor_link.reset();
        return false;
    }
    if (attacker == _attack_target || !CanAttack(*attacker) || _ref_data->ai_type == Const::AIType_NoCounterAttack)
        return false;
    const LogicActor& target = *_attack_target;
    const bool is_armed = target.getAttackPower() > IntFloat::zero;
    // Callers guarantee a target. An armed one that is stunned gives way to the attacker, as does
    // an unarmed building or an upgrading castle; a unit that isn't stunned is kept, armed or not.
    if (is_armed && target.isStunned()) return true;
    if (!target.isBuilding()) return false;
    const auto* castle = dynamic_cast<const LogicTownHall*>(&target);
    return !is_armed || (castle && castle->isUpgrading());
}

bool LogicCharacter::CheckBigSizeMeleeAttackCollision(const LogicActor& target) const {
    const IntFloat cell = _measurement->grid_size.x;
    // Both have to be smaller than a cell to skip the test: with a cell of 1, radii of 0.4 and 1.2
    // are still tested.
    const bool is_small = _radius < cell && target.getRadius() < cell;
    if (isBuilding() || _is_air_unit || target.isBuilding() || is_small || getAttackDistance() != IntFloat::zero)
        return true;
    // One free line is enough, to the target's centre or to the chosen point of its outline.
    return CheckCollsionLine(getCurrentPos(), target.getCurrentPos()) ||
           CheckCollsionLine(getCurrentPos(), _attack_pos);
}

// Return to a castle

void LogicCharacter::StartCommand_Return(int remain_frame) {
    if (LogicActor::isReturning() || !_rvo_agent) return;
    cancelState();
    LogicActorCommand command(Const::CommandType::Return);
    command.setTargetPosition(Return_SelectDestination());
    setCommand(std::move(command), &LogicCharacter::UpdateCommand_Return);
    return_remain_frame = remain_frame;
    setDestination(_cur_command.target_position);
    attack_target_stress = 0;
    raise(LogicEventConst::Actor::hero_use_return_skill);
}

Vector2 LogicCharacter::Return_SelectDestination() {
    return _owner_brain->getReturnTownHallDestination(*this, getCurrentPos(), _current_return_townhall);
}

// It ends at the castle's outline, or wherever the character is when the time is over.
void LogicCharacter::UpdateCommand_Return() {
    // Without a town hall the countdown rests too, as the return comes before the decrement.
    if (!_owner_brain->getTownHallActor()) return;
    // The count drops before it is compared, so a budget of 30 ends the walk on the 30th update. A
    // budget of 0 goes to -1, and then arrival alone ends it.
    if (--return_remain_frame == 0 || isAtReturnTownHall()) {
        SetLookDir(_cur_command.target_position);
        EndCommand_Return();
    } else if (_current_return_townhall && (ReachToDestination(_radius) || isPathExpired())) {
        // It is within twice its radius of the point but not at the outline, or its path has
        // expired, so the brain is asked for a new point.
        _cur_command.setTargetPosition(Return_SelectDestination());
        setDestination(_cur_command.target_position);
    }
}

bool LogicCharacter::isAtReturnTownHall() const {
    if (!_current_return_townhall) return false;
    const Vector2 outline = _current_return_townhall->GetClosestOutline(getCurrentPos(), !_is_air_unit);
    // With a radius of 2 the outline counts as reached from 3 away.
    return _measurement->squared(outline - getCurrentPos()).magnitude() <= IntFloat(1.5) * _radius;
}

void LogicCharacter::EndCommand_Return() {
    cancelCommand();
    // Out of the simulator it no longer takes part in avoidance while it disappears.
    _nav_simulator->unregisterAgent(*this);
    ++_revision;
    startReturnDisappear();
    // The brain is told last, when the disappear state is already set and isReturning() holds
    // because of it.
    _owner_brain->OnReturnCompleted(*this);
}

void LogicCharacter::startReturnDisappear() {
    setState(Const::ActorState_Disappear, timer().futureFrame(1.0f), &LogicCharacter::processDisappear);
    ++_revision;
}

void LogicCharacter::CancelCommand_Return() {
    stop();
    stopCommandNState();
    raise(LogicEventConst::Actor::hero_use_cancel_return);
}

// Companions

Shared<LogicMatchCard> LogicCharacter::makeCompanionCard(int ref_id, int level) const {
    const auto card = makeShared<LogicMatchCard>(&_owner_brain->getCardDeck(), -1, ref_id, level);
    // An id without a reference actor shows only once the card is built, so the card is made first
    // and then discarded.
    return card->getRefActor() ? card : nullptr;
}

Ptr<LogicActor> LogicCharacter::spawnCompanion(const Shared<LogicMatchCard>& card, Vector2 position) {
    Ptr<NavMesh2D_Triangle> triangle;
    Vector2 place;
    if (!_nav_mesh->FindClosestSafePosition(position, triangle, place, _last_section_id)) return nullptr;
    const Ptr<LogicActor> companion = _owner_brain->SpawnCard(card, place);
    // Without population, a companion that isn't a hero fails canObey() and canGather(), so the
    // owner's return and gather orders pass it by.
    companion->setNonePopulation(true);
    return companion;
}

// Gather

void LogicCharacter::startCommand_Gather(Vector2 target_pos, int remain_frame) {
    // Forced removal is refused here because cancelState() below would break it off.
    if (LogicActor::isReturning() || !_rvo_agent || isStateForceDespawn()) return;
    cancelState();
    LogicActorCommand command(Const::CommandType::Gather);
    command.setTargetPosition(target_pos);
    setCommand(std::move(command), &LogicCharacter::updateCommand_Gather);
    setDestination(target_pos);
    attack_target_stress = 0;
    gather_stress_frame = timer().timeToFrameRound(2.0f);
    gather_stress_radius = _measurement->grid_size.x * IntFloat::three;
    gather_remain_frame = remain_frame;
}

// It ends at the point, after some loitering near it, or when the time is over.
void LogicCharacter::updateCommand_Gather() {
    // The loitering count stands behind the && and so drops only in frames spent near the point.
    // Leaving the area pauses it but doesn't reset it.
    if (--gather_remain_frame == 0 || ReachToDestination({}) ||
        (ReachToDestination(gather_stress_radius) && --gather_stress_frame == 0)) {
        endCommandGather();
        return;
    }
    if (isPathExpired()) setDestination(_cur_command.target_position);
}

void LogicCharacter::endCommandGather() {
    stop();
    startCommandAttackMove();
}

// Co-op removal

void LogicCharacter::ForceErase() {
    if (isForceDespawn() || isStateDisappear()) return;
    // Closes a deployment still under way before the removal state takes over.
    if (isDeploying()) deploy_start_frame = deploy_end_frame = 0;
    stop();
    stopCommandNState();
    const bool is_player = _team_type == 0;
    namespace Config = GameConst::CoopPvE::Config;
    const float delay = RefCoopPvEConfig::GetValue(is_player ? Config::ingame_delay_delete_player_unit
                                                             : Config::ingame_delay_delete_opponent_unit);
    // Team 0 gets its units back as if they had returned, while those of the opponent die. Each
    // side has its own delay.
    setState(Const::ActorState_Force_Despawn, timer().futureFrame(delay),
             is_player ? &LogicCharacter::processCoopForceReturn : &LogicCharacter::processCoopDeleteActor);
}

void LogicCharacter::processCoopDeleteActor() {
    // The comparison is for equality, so the removal runs on one frame and not again after it.
    if (currentFrame() != state_end_frame) return;
    _match_room->getEventBridge().invokeValue(LogicEventConst::Room::custom_event_coop_skip_unit_delete,
                                              Ptr<LogicActor>(this));
    startDead(*this);
}

void LogicCharacter::processCoopForceReturn() {
    if (currentFrame() != state_end_frame) return;
    _match_room->getEventBridge().invokeValue(LogicEventConst::Room::custom_event_coop_skip_unit_delete,
                                              Ptr<LogicActor>(this));
    // Joins the return at its last step: there is no walk, but the brain still learns of a
    // completed return.
    EndCommand_Return();
    raise(LogicEventConst::Actor::start_disappear);
}

void LogicCharacter::hashState(StateHash& hash) const {
    LogicActor::hashState(hash);
    // These values steer commands and so belong in the hash. next_idle_move_frame is left out,
    // since idle walks inside a castle differ between clients.
    hash.add(_is_in_bush, return_remain_frame, gather_remain_frame, gather_stress_frame);
}

}  // namespace tarnhold
