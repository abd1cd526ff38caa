/*
 * Answers whether a touch began, lasts or ended, and where it is on the screen, on the field and
 * among the widgets. A question that finds a touch stores its point and raises a revision; the
 * field position and the widget hits are worked out again only when that revision has moved.
 * Callers therefore ask about the touch first and read positions afterwards.
 */
#include "match/client/input/MatchClientInputModule.h"

#include "engine/device/Device.h"
#include "match/client/MatchClient.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

// Answers true, for the question that has found it.
bool AbstractInputSubModule::updateTouchPosition(Float2 position) {
    _touch_position = position;
    // Rises even when the point is the same, so a finger held still is tested again against a
    // field or widgets that have moved.
    ++_touch_revision;
    return true;
}

// ---- the mouse

bool InputSubModule_PC::isTouchDown() {
    return engine::mouse().pressed && updateTouchPosition(engine::mouse().position);
}

bool InputSubModule_PC::isTouchUp() {
    return engine::mouse().released && updateTouchPosition(engine::mouse().position);
}

bool InputSubModule_PC::isTouchDrag() {
    return engine::mouse().held && updateTouchPosition(engine::mouse().position);
}

bool InputSubModule_PC::isNoneTouch() {
    return !engine::mouse().held;
}

// ---- fingers

bool InputSubModule_Mobile::isTouchDown() {
    const engine::Touch* found = touch::first(touch::began);
    return found ? updateTouchPosition(found->position) : InputSubModule_PC::isTouchDown();
}

bool InputSubModule_Mobile::isTouchUp() {
    const engine::Touch* found = touch::first(touch::ended);
    return found ? updateTouchPosition(found->position) : InputSubModule_PC::isTouchUp();
}

bool InputSubModule_Mobile::isTouchDrag() {
    const engine::Touch* found = touch::first(touch::isHeld);
    return found ? updateTouchPosition(found->position) : InputSubModule_PC::isTouchDrag();
}

bool InputSubModule_Mobile::isNoneTouch() {
    return !touch::first(touch::isOnScreen) && InputSubModule_PC::isNoneTouch();
}

bool InputSubModule_Mobile::isMultiTouch() {
    // Centre and distance are taken from the points stored here, so this has to be asked first.
    // The single touch point and its revision stay as they are.
    return touch::firstTwo(_multi_touch_position) == 2;
}

// ---- the module

Shared<MatchClientInputModule> MatchClientInputModule::create(MatchClient& match_client) {
    return makeShared<MatchClientInputModule>(match_client);
}

MatchClientInputModule::MatchClientInputModule(MatchClient& match_client) : _match_client(match_client) {
    if (engine::device().mobile)
        _sub_module = std::make_unique<InputSubModule_Mobile>();
    else
        _sub_module = std::make_unique<InputSubModule_PC>();
}

void MatchClientInputModule::start() {
    // At least three corners are needed, as at() throws otherwise. Until this has run,
    // getTouchedFieldPositionInBound() has no bound of this match to clamp to.
    const std::vector<IntVector2>& corners = _match_client.getCreateInfo().getFieldCorners();
    _field_local_bound = {Vector2::fromInts(corners.at(0).x, corners.at(0).y),
                          Vector2::fromInts(corners.at(2).x, corners.at(2).y)};
}

Vector2 MatchClientInputModule::getTouchedFieldPosition() {
    // Compares the revision used last with the present one and stores the latter: 4 against 6
    // recomputes, and a second call finds 6 twice and returns the kept point.
    if (std::exchange(_field_processed_revision, _sub_module->getTouchRevision()) != _sub_module->getTouchRevision())
        updateFieldPosition();
    return _touched_field_position;
}

Vector2 MatchClientInputModule::getTouchedFieldPositionInBound() {
    return _field_local_bound.clamp(getTouchedFieldPosition());
}

void MatchClientInputModule::updateFieldPosition() {
    const Vector2 shown(engine::toLocal(_match_client.getField()->field_rt, getTouchedScreenPosition()));
    // A mirrored match is turned by half a circle, so (3, -2) as shown is (-3, 2) on the field.
    _touched_field_position = _match_client.isMirror() ? -shown : shown;
}

// A mouse that leaves the window at its foot or top is still on the hand or the bar.
bool MatchClientInputModule::isHitUI() {
    const float height = getTouchedScreenPosition().y;
    return height <= 0 || height > engine::screenSize().y || !getRaycastResult().empty();
}

const std::vector<engine::Hit>& MatchClientInputModule::getRaycastResult() {
    // Has a revision of its own, as hits and field position are asked for separately. The next
    // refresh replaces the contents behind the returned reference.
    if (std::exchange(_hit_test_ui_revision, _sub_module->getTouchRevision()) != _sub_module->getTouchRevision())
        _raycast_result = engine::hits(getTouchedScreenPosition());
    return _raycast_result;
}

}  // namespace tarnhold
