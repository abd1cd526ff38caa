#pragma once

#include <functional>

#include "ui/framework/UIHost.h"
#include "ui/framework/base/UIOverlay.h"

namespace tarnhold {

// A clear image over all screens that takes their touches.
class UIScreenLock : public UIOverlay<UIScreenLock, TopOrder::lock> {
public:
    using EnterReason = tarnhold::EnterReason;

    // These two don't count: one Hide drops the lock, whatever raised it.
    static void Show();
    static void Hide();
    static bool isShown();  // also while it is paused
    static bool blocks();

    static void ShowWithLockCounting();
    static void HideWithLockCounting();

    // One count for as long as it lives: for routines, which may end with their node. One that was taken before the
    // lock dropped releases nothing.
    class Hold {
    public:
        Hold();
        Hold(Hold&& other) noexcept : _lock(std::exchange(other._lock, nullptr)), _drops(other._drops) {}
        Hold& operator=(Hold&&) = delete;
        ~Hold() { release(); }
        void release();

    private:
        Ref<UIScreenLock> _lock;
        int _drops;
    };

    // Lets touches through until it is resumed or dropped.
    static void PauseLock();
    static void ResumeLock();

    // Locks until the timeline has stopped; then the callback runs, and the jobs of entering the lobby begin.
    static void PlayEnterLobbyTimelineWithScreenLock(Ref<Timeline> timeline, EnterReason reason,
                                                     std::function<void()> callback = {});

    void OnInstanceCreated() override;
    void reset() override;

private:
    void drop();
    void countDown();
    void setPaused(bool paused);

    Ref<Image> _blocker;
    int _count = 0;
    int _drops = 0;
    int _resets = 0;
};

}  // namespace tarnhold
