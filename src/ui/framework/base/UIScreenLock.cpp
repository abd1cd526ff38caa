/*
 * Raises and drops one shared image that catches touches. Counted and uncounted calls share its
 * node and end in drop, which forgets all outstanding counts. _drops tells a Hold that its count
 * is gone, and _resets tells a pending lobby entry that it was called off.
 */
#include "ui/framework/base/UIScreenLock.h"

#include "engine/animation/Timeline.h"
#include "engine/widgets/Image.h"

namespace tarnhold {

void UIScreenLock::OnInstanceCreated() {
    UIOverlay::OnInstanceCreated();
    _blocker = node()->getOrAdd<Image>();
    _blocker->color.a = 0;
    node()->setActive(false);
}

void UIScreenLock::Show() {
    instance()->node()->setActive(true);
}

void UIScreenLock::Hide() {
    instance()->drop();
}

bool UIScreenLock::isShown() {
    return instance()->node()->active();
}

bool UIScreenLock::blocks() {
    return isShown() && instance()->_blocker->touchable;
}

void UIScreenLock::ShowWithLockCounting() {
    ++instance()->_count;
    Show();
}

void UIScreenLock::HideWithLockCounting() {
    instance()->countDown();
}

UIScreenLock::Hold::Hold() : _lock(instance()), _drops(_lock->_drops) {
    ShowWithLockCounting();
}

void UIScreenLock::Hold::release() {
    const Ref<UIScreenLock> lock = std::exchange(_lock, nullptr);
    // A Hold taken when _drops was 2 does nothing once a Hide has made it 3; otherwise it would
    // take away the count of a newer Hold.
    if (lock && lock->_drops == _drops) lock->countDown();
}

void UIScreenLock::PauseLock() {
    instance()->setPaused(true);
}

void UIScreenLock::ResumeLock() {
    instance()->setPaused(false);
}

void UIScreenLock::PlayEnterLobbyTimelineWithScreenLock(Ref<Timeline> timeline, EnterReason reason,
                                                        std::function<void()> callback) {
    const Ref<UIScreenLock> lock = instance();
    const auto enter = [lock, resets = lock->_resets, callback = std::move(callback)] {
        // Compares _resets and not _drops, so a plain Hide during the timeline leaves the entry
        // standing while a reset cancels it.
        if (lock->_resets != resets) return;
        Hide();
        if (callback) guarded("entering the lobby", callback);
        uiHost().StartEnterProcess();
    };
    Show();
    // A hidden timeline would never stop.
    const bool plays = timeline && timeline->active();
    if (plays) timeline->play();
    guarded("PrepareEnterJob", [&] { uiHost().PrepareEnterJob(reason); });
    // Tested again because PrepareEnterJob has run since and the timeline may be gone or at rest,
    // in which case no stop would follow.
    if (!plays || !timeline || !timeline->playing()) return enter();

    static int entries = 0;
    const int entry = ++entries;
    // The entry number is the key under which this listener removes itself, so a later stop of the
    // same timeline doesn't enter again.
    timeline->stopped.add(lock, entry, [=, stopped = &timeline->stopped] {
        stopped->remove(lock.get(), entry);
        enter();
    });
}

void UIScreenLock::reset() {
    ++_resets;
    drop();
}

void UIScreenLock::drop() {
    _count = 0;
    ++_drops;
    setPaused(false);
    node()->setActive(false);
}

void UIScreenLock::countDown() {
    // A surplus call takes the count to -1, and drop sets it back to 0.
    if (--_count <= 0) drop();
}

void UIScreenLock::setPaused(bool paused) {
    if (_blocker) _blocker->touchable = !paused;
}

}  // namespace tarnhold
