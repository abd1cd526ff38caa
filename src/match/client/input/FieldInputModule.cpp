/*
 * Answers whether a finger or the mouse was pressed, held or released, and records where. Fingers
 * are asked first, and the mouse only if none fits. A hit goes through UpdateTouchPosition, which
 * turns the screen point into field coordinates and keeps the point before it. All of this state
 * is static, so one caller's question changes what the others read.
 */
#include "match/client/input/FieldInputModule.h"

#include "engine/picture/Screen.h"

namespace tarnhold::RTS::Field {

bool FieldInputModule::IsTouchDown(bool check_inside_field) {
    const auto counts = [&](const engine::Touch& one) {
        return touch::began(one) && !(check_inside_field && TestHitUI(one.position));
    };
    return record(touch::first(counts)) || recordMouse(engine::mouse().pressed, check_inside_field);
}

// Of several fingers, those on widgets never count.
bool FieldInputModule::IsTouchDrag(bool check_inside_field) {
    const bool checks = check_inside_field || engine::touches().size() > 1;
    const auto counts = [&](const engine::Touch& one) {
        return touch::isHeld(one) && !(checks && TestHitUI(one.position));
    };
    return record(touch::first(counts)) || recordMouse(engine::mouse().held, check_inside_field);
}

// A single finger counts wherever it is lifted.
bool FieldInputModule::IsTouchUp(bool check_inside_field) {
    const bool checks = engine::touches().size() > 1;
    const auto counts = [&](const engine::Touch& one) {
        return touch::ended(one) && !(checks && TestHitUI(one.position));
    };
    return record(touch::first(counts)) || recordMouse(engine::mouse().released, check_inside_field);
}

// Each call moves the current pair of points into the last one, so ask once a frame if the two are
// to be compared between frames.
bool FieldInputModule::IsMultiTouch() {
    last_touch_count = touch_count;
    last_touch_list = touch_list;
    touch_count = touch::firstTwo(touch_list);
    return touch_count == 2;
}

bool FieldInputModule::TestHitUI(Float2 screen_pos, Node except) {
    return std::ranges::any_of(engine::hits(screen_pos), [&](const engine::Hit& hit) { return hit.node != except; });
}

// With a rectangle from 0 to 100 and an offset of 10, positions are clamped to 10 to 90. The
// bounds are copied, so call this again when the field's rectangle changes.
void FieldInputModule::changeFieldTransform(Node field, IntFloat offset) {
    rt_field = field;
    const engine::Rect rect = field->rect();
    const Vector2 margin(offset, offset);
    field_local_bound = {Vector2(rect.low) + margin, Vector2(rect.high) - margin};
}

// Each record shifts the points: after x 10 and then 14, last is 10 and current 14. Recording 14
// again makes both 14, and the movement between them reads as zero.
void FieldInputModule::UpdateTouchPosition(Float2 screen_pos) {
    if (!rt_field) return;
    const Float2 local = engine::toLocal(rt_field, screen_pos);
    last_sc_pos = std::exchange(cur_sc_pos, screen_pos);
    last_pos = std::exchange(cur_pos, Vector2(local));
    last_pos3 = std::exchange(cur_pos3, Float3{local.x, local.y, 0});
}

void FieldInputModule::UpdatePosition_SingleTouch() {
    record(touch::first(touch::isOnScreen));
}

// Tells whether a touch was found, even when no field is set and its point was not recorded.
bool FieldInputModule::record(const engine::Touch* found) {
    if (found) UpdateTouchPosition(found->position);
    return found != nullptr;
}

bool FieldInputModule::recordMouse(bool fits, bool check_inside_field) {
    if (!fits || (check_inside_field && TestHitUI(engine::mouse().position))) return false;
    UpdateTouchPosition(engine::mouse().position);
    return true;
}

}  // namespace tarnhold::RTS::Field
