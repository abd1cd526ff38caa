/*
 * Holds one writing at a time: the keyboard, the callbacks and the field's first position. Show
 * begins it and onFrame passes on changes of the text. It ends when the keyboard does, or earlier
 * through accept or reset, and every end goes through finish.
 */
#include "ui/framework/widgets/ScreenKeyboardManager.h"

#include "engine/picture/Screen.h"

namespace tarnhold {

using engine::TouchKeyboard;

void ScreenKeyboardManager::Show(TextCallback done, const engine::KeyboardRequest& request, Ref<Node> target,
                                 TextCallback changed) {
    const Ref<ScreenKeyboardManager> manager = instance();
    manager->onFrame();  // one that has ended in this frame is answered first
    if (TouchKeyboard::isOpen()) return;
    manager->_writing = {.keyboard = TouchKeyboard::open(request),
                         .begun_with = request.text,
                         .text = request.text,
                         .done = std::move(done),
                         .changed = std::move(changed),
                         .target = target,
                         .target_position = target ? target->anchoredPosition() : Float2()};
    if (target) manager->lift();
}

void ScreenKeyboardManager::onFrame() {
    // A copy of its own, since the callbacks below may end this writing or begin another.
    const Shared<TouchKeyboard> keyboard = _writing.keyboard;
    if (!keyboard) return;
    if (keyboard->text != _writing.text) {
        _writing.text = keyboard->text;
        // The callback is copied too, so that it outlives a replacement of _writing while it runs.
        if (const TextCallback changed = _writing.changed) changed(keyboard->text);
    }
    // If `changed` has replaced the writing, the new one waits for the next frame.
    if (keyboard->status == TouchKeyboard::Status::open || keyboard != _writing.keyboard) return;
    // Cleared before the callbacks are told, so that they find no writing in progress.
    const Writing ended = finish();
    if (ended.changed && keyboard->status == TouchKeyboard::Status::cancelled && ended.text != ended.begun_with)
        ended.changed(ended.begun_with);
    if (ended.done && keyboard->status == TouchKeyboard::Status::done) ended.done(ended.text);
}

void ScreenKeyboardManager::accept() {
    const Writing ended = finish();
    if (!ended.keyboard) return;
    ended.keyboard->close();
    // Read from the keyboard, whose text may be newer than the one seen in the last onFrame.
    if (ended.done && !ended.keyboard->text.empty()) ended.done(ended.keyboard->text);
}

void ScreenKeyboardManager::reset() {
    if (const Writing ended = finish(); ended.keyboard) ended.keyboard->close();
}

void ScreenKeyboardManager::lift() {
    // How far the keyboard's top reaches above the target's lower edge: 300 against 220 lifts it
    // by 80, and a negative result leaves it where it is.
    const float covered = engine::toWorld({0, _writing.keyboard->height}).y - _writing.target->worldRect().low.y;
    if (covered > 0) _writing.target->setWorldPosition(_writing.target->worldPosition() + Float3{0, covered, 0});
}

// Puts the target back and leaves an empty writing, so a second call returns one without a
// keyboard.
ScreenKeyboardManager::Writing ScreenKeyboardManager::finish() {
    if (_writing.target) _writing.target->setAnchoredPosition(_writing.target_position);
    return std::exchange(_writing, {});
}

}  // namespace tarnhold
