// What characters do inside a castle. Their idle walks differ from client to client.

#include <cmath>
#include <numbers>

#include "core/util/Util.h"
#include "match/actors/kinds/LogicCharacter.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/sim/LogicTimer.h"

namespace tarnhold {

namespace {

constexpr float idle_wait_begin = 30, idle_wait_end = 50;  // seconds
constexpr IntFloat near_distance = IntFloat::two;
constexpr IntFloat slot_distance = IntFloat::fromInt(20);

}  // namespace

bool LogicCharacter::isNearInCastle() const {
    // ReachToDestination() adds the radius, so it is taken off first: with a radius of 0.5, 0.5 +
    // 1.5 leaves a plain distance of 2.
    return ReachToDestination(near_distance - _radius);
}

void LogicCharacter::scheduleIdleMove() {
    next_idle_move_frame = timer().futureFrameRound(Util::RangeRandom(idle_wait_begin, idle_wait_end));
    stop();
}

void LogicCharacter::startCommand_InCastle_IdleMove() {
    cancelState();
    setCommand(LogicActorCommand(Const::CommandType::InCastle_IdleMove),
               &LogicCharacter::updateCommand_InCastle_IdleMove);
    scheduleIdleMove();
}

void LogicCharacter::updateCommand_InCastle_IdleMove() {
    if (!isNearInCastle()) return;
    // Non-zero means waiting, 0 means walking. When a wait is over, one time in five leads to a
    // walk, otherwise to another wait; at 40 seconds on average that makes some 200 seconds
    // between walks. Arrival from a walk falls through to the next wait.
    if (next_idle_move_frame != 0) {
        if (currentFrame() < next_idle_move_frame) return;
        next_idle_move_frame = 0;
        if (Util::BoolRandom(0.2f)) return setDestination(Generate_InCastle_IdleMove_Position());
    }
    scheduleIdleMove();
}

Vector2 LogicCharacter::Generate_InCastle_IdleMove_Position() const {
    // A character that has strayed more than 20 from its slot goes back there instead of wandering
    // further.
    if ((_castle_slot_position - getCurrentPos()).magnitude() > slot_distance) return _castle_slot_position;
    // Three random points 16 to 32 away are tried. If none has walkable ground, its own position
    // is the answer, which counts as arrived and leads to the next wait.
    for (int attempt = 0; attempt < 3; ++attempt) {
        const float angle = Util::RangeRandom(0, 2 * std::numbers::pi_v<float>);
        const float distance = Util::RangeRandom(16, 32);
        const Vector2 pos =
            getCurrentPos() + Vector2::fromFloats(std::cos(angle) * distance, std::sin(angle) * distance);
        Ptr<NavMesh2D_Triangle> triangle;
        Vector2 closest;
        if (_nav_mesh->FindClosestSafePosition(pos, triangle, closest)) return closest;
    }
    return getCurrentPos();
}

void LogicCharacter::startCommand_InCastle_ForceMove(Vector2 target_pos) {
    // The attack animation isn't interrupted; the move request is dropped, not kept for later.
    if (_has_command && _cur_command.type == Const::CommandType::InCastle_ShowAttackAnimation) return;
    cancelState();
    setCommand(LogicActorCommand(Const::CommandType::InCastle_ForceMove),
               &LogicCharacter::updateCommand_InCastle_ForceMove);
    setDestination(target_pos);
}

void LogicCharacter::updateCommand_InCastle_ForceMove() {
    // Arrival hands over to idling, so a forced move needs no end from outside.
    if (isNearInCastle())
        startCommand_InCastle_IdleMove();
    else if (isPathExpired())
        setDestination(_destination_pos);
}

void LogicCharacter::StartCommand_InCastle_ShowAttackAnimation() {
    // A second request while the animation runs doesn't start it over.
    if (_has_command && _cur_command.type == Const::CommandType::InCastle_ShowAttackAnimation) return;
    stop();
    // SetLookDir() takes a point, so one just below the character turns it to face down.
    SetLookDir(getCurrentPos() - Vector2::up);
    cancelState();
    setCommand(LogicActorCommand(Const::CommandType::InCastle_ShowAttackAnimation),
               &LogicCharacter::updateCommand_InCastle_ShowAttackAnimation);
    ShowAttackAnimation_InCastle();
    incastle_show_attack_animation_end_frame = timer().futureFrameRound(_attack_duration);
}

void LogicCharacter::updateCommand_InCastle_ShowAttackAnimation() {
    if (currentFrame() >= incastle_show_attack_animation_end_frame) startCommand_InCastle_IdleMove();
}

}  // namespace tarnhold
