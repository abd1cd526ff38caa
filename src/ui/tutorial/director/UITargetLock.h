#pragma once

#include "ui/shared/UISingletonBattle.h"

namespace tarnhold {

// Dims the screen and takes its touches, but for an opening over what the player is to touch.
class UITargetLock : public UISingletonBattle<UITargetLock> {
public:
    Ref<Node> tr_center;  // the opening: its scale is its size
    Ref<Node> tr_rect, tr_second_rect;
    Ref<Node> tr_lock;   // over the whole screen
    Ref<Node> tr_frame;  // drawn around the opening, unscaled
    std::vector<Ref<Image>> lock_graphics;

    void InitSingleton() override;
    void Disable();
    void SetTarget(Ref<Node> target);
    void SetTargetSecond(Ref<Node> target);
    void stretchOpening(Float2 factor);
    void ScreenLock() { RectangleActive(true, false, true); }
    void RectangleActive(bool active_lock, bool actvie_center, bool actvie_this);
    bool IsLock() const { return tr_lock->active(); }
    // The player can only watch.
    static bool isScreenLocked() { return isShown() && instance()->IsLock(); }
    // Switched off, it comes back after a second.
    void UpdateRayCast(bool active_raycast);
    // Whether the present touch may pass.
    static bool RectangleContainsScreenPoint();

    // ---- openings that stay where they are put on the battlefield
    void TouchLockFieldFingerTarget(Float2 position, Float2 size);
    void TouchLockOthersField();
    void TouchLockOthersField(Float2 move, Float2 scale);
    void TouchLockStage3Aela() { openByWidth({-0.21f, -0.42f}, 0.14f); }
    void TouchLockLupineBerserker() { openByWidth({-0.21f, -0.22f}, 0.15f); }
    void TouchLockOthersFieldLeft() { openByWidth({-0.23f, -0.25f}, 0.24f); }
    void TouchLockOthersFieldCenterRight() { openOnField({0.135f, -0.25f}, {0.15f, 0.15f}); }
    void TouchLockOthersFieldCenter() { openOnField({0, 0.05f}, {0.25f, 0.25f}); }
    void TouchLockOthersFieldDown() { openOnField({0, -0.25f}, {0.3f, 0.25f}); }
    void TouchLockHalfField(bool left) { openOnField({left ? -0.25f : 0.25f, 0}, {0.5f, 1}); }

    // For developers: the first wins the match, the others do nothing.
    void OnBtnRematch();
    void SelectStage(int stage_index) {}
    void SkipTutorial() {}

    void onFrame() override;
    void onLateFrame() override;

    FIELDS(UITargetLock, tr_center, tr_rect, tr_second_rect, tr_lock, tr_frame, lock_graphics)
    BUTTONS(UITargetLock, OnBtnRematch, SelectStage, SkipTutorial)

private:
    // In shares of the field's width and height, or of its width alone.
    void openOnField(Float2 offset, Float2 size);
    void openByWidth(Float2 offset, float side);
    std::optional<engine::Rect> fieldRect() const;
    float widthPerHeight() const;

    Ref<Node> tr_target, tr_second_target;
    bool _active_raycast = true;
    float _active_time = 0;
    bool _aspect_ratio = false;  // the screen is tall
};

}  // namespace tarnhold
