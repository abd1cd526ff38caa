/*
 * Places the tutorial's visual effects on the target of a step or at a fixed position. SetUpEffect
 * picks the effect by the step's type; the normal focus and the finger are also kept as _follower
 * and placed again in each late frame, while the others are placed once. Setting up an effect does
 * not hide the one before it, which is left to ClearEffect.
 */
#include "ui/tutorial/director/ProductionManager.h"

#include "engine/animation/Particles.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

void ProductionManager::SetUpEffect(const TutorialSubStep& sub_step) {
    using enum TutorialSubStep::ProductionType;
    const auto type = sub_step.prod_type;
    // Forgotten first, so that nothing follows the old target even if this step returns early.
    tr_step_target = nullptr;
    // Zoom goes by str_id and needs no tr_target, so it comes before that check.
    if (type == Zoom) return UITutorial_TEST::instance()->zoomToOwnActor(sub_step.str_id);
    if (!sub_step.tr_target) return;
    if (type == CicleFade || type == FocusNormal_CicleFade) SetCircieFade(sub_step);
    // FocusNormal_CicleFade is two effects at once, the circle and the normal focus. The other
    // types serve directly as the index of their effect.
    SetCurrentEffect(sub_step, type == FocusNormal_CicleFade ? focus_normal : static_cast<int>(type));
}

void ProductionManager::SetCurrentEffect(const TutorialSubStep& sub_step, int index) {
    const Ref<Node> shown = effect(index);
    if (!shown) return;
    tr_step_target = sub_step.tr_target;
    _follower = index == focus_normal || index == finger ? shown : nullptr;
    placeAtTarget(*shown);
    shown->setActive(true);
    if (sub_step.prod_type != TutorialSubStep::ProductionType::FocusHexagon) return;

    // The same hexagon serves skill slots and other targets, so scale and colour are set again
    // each time. There must be two colours, as at() throws otherwise.
    const bool on_skill = sub_step.target_type == TutorialSubStep::TargeType::Slot_Skill;
    shown->setScale(on_skill ? Float3{0.8f, 0.8f, 1} : Float3{1.4f, 1.4f, 1.4f});
    ps_hexagon->start_color = focusHexagon_colors.at(on_skill ? 0 : 1);
}

void ProductionManager::SetCircieFade(const TutorialSubStep& sub_step) {
    setShown(circle_fade, true);
    circle_fade->target_scale = sub_step.circle_fade_scale;
    circle_fade->SetTarget(sub_step.tr_target);
}

void ProductionManager::SetFieldTargetEffect(const TutorialSubStep& sub_step, int effect_index) {
    const Ref<Node> shown = effect(effect_index);
    if (!shown) return;
    // The step must bring at least one field position, because at() throws on an empty list.
    const Float2 place = sub_step.array_target_fieldPos.at(0);
    tr_step_target = nullptr;
    if (effect_index == finger) return placeFinger(place, true);
    shown->setPosition({place.x, place.y, 0});
    shown->setActive(true);
}

void ProductionManager::placeFinger(Float2 place, bool taps) {
    const Ref<Node> hand = effect(finger);
    tr_step_target = nullptr;
    hand->setPosition({place.x, place.y, 0});
    // Undoes the flip that placeAtTarget may have left, a y scale of -1.
    hand->setScale({1, 1, 1});
    hand->setActive(true);
    const Ref<Animator> animator = hand->get<Animator>();
    animator->setEnabled(taps);
    // A disabled animator may leave the hand's child at the scale of a half-finished tap, so a
    // resting finger is set back to full size.
    if (taps)
        animator->play("TutorialFinger");
    else
        hand->child(0)->setScale({1, 1, 1});
}

// The finger follows too: a board that has just opened is still being laid out, and a popup may open late.
void ProductionManager::onLateFrame() {
    if (!tr_step_target || !_follower) return;
    // The effect disappears while its target is inactive and returns with it.
    _follower->setActive(tr_step_target->activeInScene());
    placeAtTarget(*_follower);
}

// Over the middle a hand would hide the words. It points at the foot, or from above where the screen ends below that.
void ProductionManager::placeAtTarget(Node& shown) const {
    constexpr float hand_length = 60, inset = 6;
    Float3 place = tr_step_target->worldPosition();
    if (&shown == effect(finger).get()) {
        const engine::Rect target = tr_step_target->worldRect();
        // The target's lower edge in this node's space, comparable with rect(). If the node ends
        // at -400, a foot of -350 would take the hand to -410, so it flips and points from above;
        // a foot of -300 takes it to -360, and it stays below.
        const float foot = node()->toLocal({place.x, target.low.y, place.z}).y;
        const bool from_above = foot - hand_length < node()->rect().low.y;
        place.y = from_above ? target.high.y - inset : target.low.y + inset;
        shown.setScale({1, from_above ? -1.0f : 1.0f, 1});
    }
    shown.setWorldPosition(place);
}

void ProductionManager::ClearEffect(int index) {
    // The following must end too, or the next late frame could activate the effect again.
    if (effect(index) == _follower) _follower = nullptr;
    setShown(effect(index), false);
}

void ProductionManager::ClearEffect() {
    _follower = nullptr;
    showAll(array_tr_effect, false);
    setShown(circle_fade, false);
}

Ref<Node> ProductionManager::effect(int index) const {
    // Out of range gives null, which SetCurrentEffect and SetFieldTargetEffect take as nothing to
    // show.
    return index >= 0 && index < std::ssize(array_tr_effect) ? array_tr_effect[index] : nullptr;
}

}  // namespace tarnhold
