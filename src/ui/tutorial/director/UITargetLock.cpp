/*
 * Places the opening in the dimmed screen and decides whether a touch may pass. SetTarget follows
 * a node, which onLateFrame tracks every frame, while the battlefield calls turn shares of the
 * field into a fixed place and drop the followed node. Both end with the same centre node, around
 * which onLateFrame draws the frame. RectangleContainsScreenPoint answers for the present touch,
 * and UpdateRayCast can let touches through the graphics for a while.
 */
#include "ui/tutorial/director/UITargetLock.h"

#include "engine/input/Input.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/Screen.h"
#include "match/visuals/field/MatchClientField.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

constexpr float on_tall_screens = 0.838f;  // an opening's share of its target

void UITargetLock::InitSingleton() {
    UISingletonBattle::InitSingleton();
    Disable();
    _aspect_ratio = CorrectAspectRatio::checkAspectRatio();
}

void UITargetLock::Disable() {
    setShown(node(), false);
    setShown(tr_second_rect, false);
}

void UITargetLock::SetTarget(Ref<Node> target) {
    constexpr float default_side = 50;
    if (!target) return;
    tr_target = target;
    Float2 size = target->size();
    // A node without a size is measured by its scale instead. If that gives a width of 1 or less,
    // as for an unscaled node, the opening becomes 50 by 50.
    if (size.x <= 0 || size.y <= 0) size = {target->scale().x, target->scale().y};
    if (size.x <= 1) size = {default_side, default_side};
    tr_center->setScale({size.x, size.y, 1});
    tr_center->setWorldPosition(target->worldPosition());
    RectangleActive(false, true, true);
    // Each new target drops the second one, so SetTargetSecond has to be called after SetTarget.
    setShown(tr_second_rect, false);
    tr_second_target = nullptr;
    // On a tall screen a target 100 wide gets an opening of 83.8.
    if (_aspect_ratio) stretchOpening({on_tall_screens, on_tall_screens});
}

void UITargetLock::SetTargetSecond(Ref<Node> target) {
    if (!target) return;
    tr_second_target = target;
    tr_second_rect->setWorldPosition(target->worldPosition());
    setShown(tr_second_rect, true);
}

void UITargetLock::stretchOpening(Float2 factor) {
    tr_center->setScale({tr_center->scale().x * factor.x, tr_center->scale().y * factor.y, 1});
}

void UITargetLock::RectangleActive(bool active_lock, bool actvie_center, bool actvie_this) {
    setShown(tr_lock, active_lock);
    setShown(tr_center, actvie_center);
    setShown(tr_frame, actvie_center);
    setShown(node(), actvie_this);
}

void UITargetLock::UpdateRayCast(bool active_raycast) {
    _active_raycast = active_raycast;
    // Restarts the second that onFrame counts before it switches the graphics on again.
    if (!active_raycast) _active_time = 0;
    for (const Ref<Image>& graphic : lock_graphics) graphic->touchable = active_raycast;
}

void UITargetLock::onFrame() {
    if (_active_raycast) return;
    if (_active_time >= 1) return UpdateRayCast(true);
    _active_time += static_cast<float>(engine::delta());
}

// After the animators, which may move the target.
void UITargetLock::onLateFrame() {
    constexpr float frame_margin = 12;
    if (tr_target) tr_center->setWorldPosition(tr_target->worldPosition());
    if (tr_second_target) tr_second_rect->setWorldPosition(tr_second_target->worldPosition());
    // The frame stands round the whole target, and all four sides stay on the screen, also round a button at its edge.
    const float share = tr_target && _aspect_ratio ? on_tall_screens : 1;
    const Float2 center{tr_center->position().x, tr_center->position().y};
    // Dividing by the share undoes the shrinking in SetTarget: an opening of 83.8 gives 100 again,
    // and 112 with the margin. Openings on the battlefield have no followed target and aren't
    // shrunk, so their share is 1.
    const Float2 size{tr_center->scale().x / share + frame_margin, tr_center->scale().y / share + frame_margin};
    const auto frame =
        engine::Rect::common(engine::Rect::around(center, size), engine::Rect::around({}, node()->size()));
    // The frame is cut at the screen's edge, and its centre moves with the cut. On a screen from
    // -500 to 500, a frame from 450 to 562 ends at 500, so it is 50 wide around 475.
    tr_frame->setPosition({frame.center().x, frame.center().y, 0});
    tr_frame->setSize(frame.size());
}

bool UITargetLock::RectangleContainsScreenPoint() {
    // With the overlay hidden or no tutorial step left, nothing is held back. Otherwise a full
    // lock refuses the touch wherever it is, before the openings are looked at.
    if (!isShown() || !UITutorial_TEST::IsRemainTutorialStep()) return true;
    const Ref<UITargetLock> lock = instance();
    if (lock->IsLock()) return false;
    const Float2 point = engine::touches().empty() ? engine::mouse().position : engine::touches().front().position;
    return engine::contains(lock->tr_rect, point) ||
           (lock->tr_second_rect->active() && engine::contains(lock->tr_second_rect, point));
}

// ---- on the battlefield

void UITargetLock::TouchLockFieldFingerTarget(Float2 position, Float2 size) {
    RectangleActive(false, true, true);
    tr_center->setPosition({position.x, position.y, 0});
    tr_center->setScale({size.x, size.y, 1});
    // Without this, onLateFrame would pull the opening back to the node followed before.
    tr_target = nullptr;
}

void UITargetLock::TouchLockOthersField() {
    openOnField({}, {1, 1});
}

void UITargetLock::TouchLockOthersField(Float2 move, Float2 scale) {
    // Both parts of scale are shares of the width, but openOnField multiplies the second by the
    // height, so the ratio corrects it. The move stays in shares of width and height.
    openOnField(move, {scale.x, scale.y * widthPerHeight()});
}

// Gives a square, with the offset also in shares of the width. On a field of 600 by 1200 the ratio
// is 0.5, so an offset of {-0.21, -0.42} and a side of 0.14 give a square of 84, moved by -126 and
// -252 from the centre.
void UITargetLock::openByWidth(Float2 offset, float side) {
    openOnField({offset.x, offset.y * widthPerHeight()}, {side, side * widthPerHeight()});
}

void UITargetLock::openOnField(Float2 offset, Float2 size) {
    const auto field = fieldRect();
    // Without a field the former opening stays as it is.
    if (!field) return;
    const Float2 whole = field->size();
    TouchLockFieldFingerTarget(field->center() + Float2{offset.x * whole.x, offset.y * whole.y},
                               {size.x * whole.x, size.y * whole.y});
}

// As it is seen: the field is shown smaller than it is.
std::optional<engine::Rect> UITargetLock::fieldRect() const {
    if (!getMatchClient() || !getMatchClient()->getField()) return {};
    return getMatchClient()->getField()->field_rt->worldRect();
}

float UITargetLock::widthPerHeight() const {
    const auto field = fieldRect();
    return field ? field->size().x / field->size().y : 1;
}

void UITargetLock::OnBtnRematch() {
    UIMatchStatus2::instance()->OnClickWin();
}

}  // namespace tarnhold
