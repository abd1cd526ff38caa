/*
 * Walks a builder figure around a building while work goes on there, then sends it back to its
 * starting point and despawns it. StartCommand_Build stores the target and the way home, and
 * UpdateCommand_Build, installed as the command's handler, moves between walking, pausing and
 * returning by means of next_move_frame and returning.
 */
#include "match/actors/kinds/LogicBlacksmith.h"

#include "core/util/Util.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicTimer.h"

namespace tarnhold {

namespace {

constexpr IntFloat margin = IntFloat::fromInt(8);

// somewhere along three sides of the building
Vector2 GenerateBuilderPosition(LogicBuilding& building) {
    // These are copies, so widening them leaves the obstacle itself unchanged. The high side is
    // never walked; it only limits the two upright ones.
    auto [left, low, right, high] = building.getObstacle()->bound;
    left -= margin;
    low -= margin;
    right += margin;
    high += margin;
    switch (Util::IntRandom(0, 2)) {
        case 0:
            return {left, RVOMath::RandomRange(low, high)};
        case 1:
            return {RVOMath::RandomRange(left, right), low};
        default:
            return {right, RVOMath::RandomRange(low, high)};
    }
}

}  // namespace

void LogicBlacksmith::init() {
    LogicActor::init();
    _is_none_rvo = true;
    _no_population = true;
}

void LogicBlacksmith::StartCommand_Build(LogicBuilding& building) {
    setCommand(LogicActorCommand(Const::CommandType::Build), &LogicBlacksmith::UpdateCommand_Build);
    target_building = &building;
    next_move_frame = 0;
    returning = false;
    return_position = getCurrentPos();
    setDestination(GenerateBuilderPosition(building));
}

void LogicBlacksmith::UpdateCommand_Build() {
    if (returning) {
        if (isNearDestination()) _field->despawnActor(*this);
        return;
    }
    // Checked ahead of walking and pausing, so finished work interrupts either of them.
    if (IsBuildComplete()) {
        returning = true;
        setDestination(return_position);
        return;
    }
    if (next_move_frame == 0) {
        if (isNearDestination()) pause();
    } else if (currentFrame() >= next_move_frame) {
        // Losing the toss adds another 0.9 seconds, so a stop lasts about 0.9, 1.8 or more.
        if (!Util::BoolRandom(0.5f)) return pause();
        next_move_frame = 0;
        setDestination(GenerateBuilderPosition(*target_building));
    }
}

bool LogicBlacksmith::IsBuildComplete() const {
    // A destroyed target counts as finished, otherwise the figure would stay at the ruin.
    if (target_building->isDead()) return true;
    if (const auto* castle = dynamic_cast<const LogicTownHall*>(target_building.get())) return !castle->isUpgrading();
    return !target_building->isActivating();
}

bool LogicBlacksmith::isNearDestination() const {
    return (_destination_pos - getCurrentPos()).magnitude() < IntFloat::one;
}

void LogicBlacksmith::pause() {
    next_move_frame = timer().futureFrame(0.9f);
    stop();
    SetLookDir(target_building->getCurrentPos());
}

}  // namespace tarnhold
