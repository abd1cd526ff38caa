/*
 * Drives four effects by tweens: sliding in and out, folding, fading, and a scaled circle on a
 * target. Each keeps its running tween in _tween and cancels it before starting another, so two
 * never write the same value at once. Sliding and folding pass each value through place, which
 * also records it, so a new tween goes on from where the last one stopped.
 */
#include "ui/framework/widgets/Transitions.h"

#include "engine/picture/Canvas.h"
#include "engine/widgets/Image.h"

namespace tarnhold {

using engine::Ease;

void ShowAnimation::AppearAnimation() {
    _tween.cancel();
    // 1 is the full offset away and 0 the node's own place; with lock_appear it is there at once.
    place(lock_appear ? 0 : 1);
    if (lock_appear) return;
    if (startDelay <= 0) return slide(0, Ease::backOut);
    // An empty tween serves as the delay. As it is kept in _tween, disappearing or disabling
    // cancels the waiting as well.
    _tween = engine::tweens().start(
        node(), startDelay, [](double) {}, [self = Ref(this)] { self->slide(0, Ease::backOut); });
}

void ShowAnimation::DisappearAnimation() {
    _tween.cancel();
    slide(1, Ease::quadIn);
}

void ShowAnimation::onDisabled() {
    _tween.cancel();
    // Takes the offset back, so that the node isn't left halfway for its next activation.
    place(0);
}

void ShowAnimation::slide(float to, Ease ease) {
    _tween = tween(node(), _away, to, duration, ease, [self = Ref(this)](float away) { self->place(away); });
}

// By differences, so that other moves of the node meanwhile aren't overruled.
void ShowAnimation::place(float away) {
    if (away == _away) return;
    // With an offset of 100, going from 1 to 0.25 moves the node by -75.
    node()->setAnchoredPosition(node()->anchoredPosition() + offset * (away - _away));
    _away = away;
}

void UIArcodianEffect::fold(float to, bool reset) {
    // Measured once, at the first fold, because later the node's height is the folded one.
    if (or_height <= 0) or_height = node()->size().y;
    _tween.cancel();
    // Starts from the opposite end: unfolding to 1 begins at 0. Without reset it goes on from the
    // present openness.
    if (reset) place(1 - to);
    _tween = tween(node(), _openness, to, duration, Ease::quadOut, [self = Ref(this)](float at) { self->place(at); });
}

void UIArcodianEffect::place(float openness) {
    _openness = openness;
    node()->setHeight(or_height * openness);
    const Ref<CanvasGroup> group = node()->getOrAdd<CanvasGroup>();
    group->alpha = openness;
    // Fully folded, it no longer takes touches.
    group->catches_touches = openness > 0;
}

void UIFadeInOut::Init() {
    _tween.cancel();
    board()->color.a = 0;
    node()->setActive(true);
}

void UIFadeInOut::StartFadeIn(float duration) {
    fade(1, duration);
}

void UIFadeInOut::StartFadeOut(float duration) {
    // Fading out starts from full cover, whereas fading in starts from the present alpha.
    board()->color.a = 1;
    fade(0, duration);
}

Ref<Image> UIFadeInOut::board() {
    if (const Ref<Image> there = node()->get<Image>()) return there;
    const Ref<Image> made = node()->add<Image>();
    // Transparent and untouchable, so a newly made board neither flashes up nor catches touches.
    made->color = {0, 0, 0, 0};
    made->touchable = false;
    return made;
}

void UIFadeInOut::fade(float to, float duration) {
    _tween.cancel();
    const Ref<Image> image = board();
    _tween =
        tween(node(), image->color.a, to, duration, Ease::linear, [image](float alpha) { image->color.a = alpha; });
}

void UITargetCircleFade::SetTarget(Ref<Node> target) {
    const auto resize = [own = node()](float scale) { own->setScale({scale, scale, 1}); };
    node()->setActive(true);
    node()->setWorldPosition(target->worldPosition());
    // Set at once, so that the circle doesn't show its former scale before the tween's first step.
    resize(start_scale);
    _tween.cancel();
    _tween = tween(node(), start_scale, target_scale, duration, Ease::quadOut, resize);
}

}  // namespace tarnhold
