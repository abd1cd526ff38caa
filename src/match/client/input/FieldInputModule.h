#pragma once

#include "engine/objects/Ref.h"
#include "match/client/input/Touches.h"

namespace tarnhold::RTS::Field {

// Touches for screens outside of a battle. A question that finds a touch records its point, once a field is given;
// all who ask share what was recorded.
class FieldInputModule {
public:
    using Node = engine::Ref<engine::Node>;

    // With check_inside_field, touches on widgets don't count.
    static bool IsTouchDown(bool check_inside_field);
    static bool IsTouchDrag(bool check_inside_field);
    static bool IsTouchUp(bool check_inside_field);
    static bool IsNoneTouch() { return !touch::first(touch::isOnScreen); }
    static bool IsMultiTouch();
    static Float2 GetMultiTouchCenter() { return (touch_list[0] + touch_list[1]) * 0.5f; }
    static float GetMultiTouchDistance() { return length(touch_list[0] - touch_list[1]); }
    // Whether any widget but that one lies under the point.
    static bool TestHitUI(Float2 screen_pos, Node except = {});

    // Positions are clamped to the field's rectangle, less a margin.
    static void changeFieldTransform(Node field, IntFloat offset);
    static void UpdateTouchPosition(Float2 screen_pos);
    static void UpdatePosition_SingleTouch();
    static Vector2 snapToFieldBound(Vector2 pos) { return field_local_bound.clamp(pos); }
    static Vector2 getSnappedCurPos() { return snapToFieldBound(cur_pos); }

    static inline Float2 cur_sc_pos, last_sc_pos;  // on the screen
    static inline Vector2 cur_pos, last_pos;       // in the field
    static inline Float3 cur_pos3, last_pos3;
    static inline int touch_count = 0, last_touch_count = 0;
    static inline std::array<Float2, 2> touch_list, last_touch_list;
    static inline bool is_castle = false;

private:
    static bool record(const engine::Touch* found);
    static bool recordMouse(bool fits, bool check_inside_field);

    static inline Node rt_field;
    static inline FieldBound field_local_bound;
};

}  // namespace tarnhold::RTS::Field

namespace tarnhold {
using RTS::Field::FieldInputModule;
}
