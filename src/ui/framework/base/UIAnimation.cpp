/*
 * Moves a node between a closed and an open pose, driven by _openness from 0 to 1 and by _state.
 * Opening and closing both start from the present openness, so one can turn the other round midway
 * without a jump. A finished close sends OnHideComplete and then switches the node off.
 * PopupAnimation keeps this course but poses by scale and alpha instead of position.
 */
#include "ui/framework/base/UIAnimation.h"

#include "engine/picture/Canvas.h"

namespace tarnhold {

using engine::Ease;

void UIAnimation::openAfter(double delay) {
    if (_state == State::Open || _state == State::Opening) return;
    _tween.cancel();
    _state = State::Opening;
    const float from = _openness;
    move(from);
    const auto step = [this, self = Ref(this), from, delay](double seconds) {
        // The tween counts seconds, delay included. With a delay of 0.2 and a duration of 0.4, the
        // share is 0 until 0.2, and 0.5 at 0.4 seconds.
        const float share = std::clamp(static_cast<float>((seconds - delay) / duration), 0.0f, 1.0f);
        if (self) move(lerp(from, 1.0f, eased(Ease::quadOut, share)));
    };
    const double length = delay + duration;
    _tween = engine::realTween<double>(node(), 0, length, length, Ease::linear, step, [self = Ref(this)] {
        if (self) self->standOpen();
    });
}

bool UIAnimation::Close() {
    if (_state == State::Closing || (_state == State::Close && _telling_end) || !node()->active()) return false;
    _tween.cancel();
    _state = State::Closing;
    if (!node()->activeInScene()) {
        endClose();
        return true;
    }
    // The openness is unchanged, but PopupAnimation::pose reads the state, so this shuts off input
    // at once.
    move(_openness);
    const Ref self = this;
    _tween = engine::realTween<float>(
        node(), _openness, 0, duration, Ease::quadIn, [self](float openness) { self->move(openness); },
        [self] { self->endClose(); });
    return true;
}

void UIAnimation::undoClose() {
    if (_state == State::Closing || _state == State::Close) Open();
}

void UIAnimation::onHidden() {
    // Hidden in the middle of closing, it still tells its listeners of the end.
    if (_state == State::Closing) return endClose();
    standClosed();
}

void UIAnimation::standClosed() {
    _tween.cancel();
    _state = State::Close;
    _openness = 0;
}

void UIAnimation::standOpen() {
    _tween.cancel();
    _state = State::Open;
    move(1);
}

void UIAnimation::move(float openness) {
    _openness = openness;
    pose(openness);
}

void UIAnimation::pose(float openness) {
    // The first pose takes the node's position at that time as the closed one.
    if (!std::exchange(_placed, true)) _closed_position = node()->anchoredPosition();
    node()->setAnchoredPosition(lerp(_closed_position, end_position, openness));
}

// Listeners to the end may show the screen again, or hide it once more.
void UIAnimation::endClose() {
    standClosed();
    const Ref<Node> own = node();
    // While this is set, a listener's call of Close returns false instead of starting a second
    // end.
    _telling_end = true;
    send(own, "OnHideComplete");
    _telling_end = false;
    if (own && _state == State::Close) own->setActive(false);
}

void PopupAnimation::open() {
    if (only_hide) return standOpen();
    // openAfter does nothing in the Open state, so an open popup is set back to closed and plays
    // its opening again from 0.
    if (state() == State::Open) standClosed();
    Open();
}

void PopupAnimation::ResetCloseTween() {
    if (state() == State::Closing) standOpen();
}

void PopupAnimation::onEnabled() {
    if (only_hide || !auto_open_n_close) return standOpen();
    openAfter(startDelay);
}

void PopupAnimation::pose(float openness) {
    const float scale = lerp(closed_scale, 1.0f, openness);
    node()->setScale({scale, scale, 1});
    const Ref<CanvasGroup> group = node()->getOrAdd<CanvasGroup>();
    group->alpha = openness;
    group->interactable = state() != State::Closing;
}

}  // namespace tarnhold
