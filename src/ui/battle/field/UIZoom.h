/*
 * Keeps one scale and one position of zoom_root for both the player's input and scripted moves.
 * The player's calls take effect at once, while scripted ones may run on a tween or on the routine
 * held in _follow. Two flags tie these together: raising slide_end makes a running follow leave
 * its loop, and _zoom_end tells whether the last zoom to an actor is over.
 */
#pragma once

#include "engine/animation/Tween.h"
#include "engine/loop/Routine.h"
#include "ui/battle/Forward.h"

namespace tarnhold {

// Scales and moves the field inside its window. Points are those of the screen.
class UIZoom : public Component {
public:
    using Actor = Ref<MatchClientActor>;
    // How a zoom to an actor looks.
    struct Drama {
        // target_destroy selects the time and easing of its own; the effects on the building play
        // only if the actor is a MatchClientTownHall.
        bool target_destroy = false, motion_blur = false;
        // This and the next two are handed to ShowDestroyEffect alone, so they do nothing without
        // target_destroy.
        float camera_shake_time = 0;
        bool motion_blur_in_shake = false;
        float time_scale = 1;
    };

    Ref<Button> btn_zoom_in, btn_zoom_out, btn_zoom_hold;
    float zoom_default = 1;  // the smallest, at which it rests
    // zoom_time_back serves when the clamped target equals zoom_default, unless target_destroy
    // takes precedence.
    float zoom_time = 1, zoom_time_back = 1, zoom_time_for_destroy = 1;
    engine::Ease zoom_type = engine::Ease::quadOut, zoom_type_for_destroy = engine::Ease::backOut;

    Ref<Node> zoom_root;
    bool slide_end = false;  // true ends a follow

    virtual void init(Ref<MatchClientField> owner);
    virtual void setZoomRoot(Ref<Node> root);
    // Has to be called regularly, or the fog does not learn of scrolls and zooms made outside the
    // tween.
    void update();
    void ClearMatchClientInfo();

    // ---- by the player
    void ChangeZoom(Float2 center_pos, float new_zoom);
    void ScrollField(Float2 prev, Float2 current);
    // From 1 this goes to 1.5, 2 and 2.5, where the clamp in ChangeZoom stops it.
    void ZoomIn() { zoomBy(0.5f); }
    void ZoomOut() { zoomBy(-0.5f); }
    void ZoomHold();
    void ZoomHold(bool hold);
    void hideButtons();

    // ---- by itself. The first two follow the actor up and down for a while.
    void MoveToTargetZoom(Actor actor, float target_zoom, float tracking_time, bool is_tracking, bool is_needOffset,
                          float XOffset, float YOffset);
    void MoveToTargetZoomInWithoutZoomOut(Actor actor, float target_zoom, float tracking_time, bool is_tracking,
                                          bool is_needOffset, float XOffset, float YOffset);
    void MoveToTargetZoom(Actor actor, float target_zoom, const Drama& drama);
    void SetTargetZoom(Actor actor, float target_zoom, float zoom_time);
    void ShowWholeField();
    void MoveToSlide(Float2 target_screen, float target_zoom, Float3 move_to, float slide_time);

    float zoom() const { return _zoom; }
    bool hold_zoom() const { return _hold_zoom; }
    Float2 GetTargetScreenPos() const { return _target_screen_pos; }
    // Also before the first zoom to a target.
    bool IsZoomIng() const { return !_zoom_end; }
    bool isTweening() const { return _zoom_tween.running(); }

    FIELDS(UIZoom, btn_zoom_in, btn_zoom_out, btn_zoom_hold, zoom_default, zoom_time, zoom_time_back,
           zoom_time_for_destroy, zoom_type, zoom_type_for_destroy)
    BUTTONS(UIZoom, ZoomIn, ZoomOut, (ZoomHold, [](UIZoom& zoom) { zoom.ZoomHold(); }))

private:
    struct Follow {
        float seconds;
        bool is_tracking;
        // Added to the centre of the screen; only the resulting height counts.
        Float2 offset;
        // True leaves the field where the follow ended.
        bool disablerestore;
    };

    void zoomBy(float step);
    void ApplyZoom();
    float PrepareScrollRatio() const;
    void ApplyScroll(Float2 diff);
    Float2 overflow() const;
    Float2 screenPointOf(const MatchClientActor& actor) const;
    void zoomAndFollow(Actor actor, float target_zoom, Follow how);
    Routine follow(Actor actor, Follow how);
    Routine restore();

    Ref<MatchClient> _match_client;
    Ref<MatchClientField> _match_client_field;
    Ref<Node> zoom_parent;
    float _zoom = 1;
    // x and y hold one corner, z and w its negation. Which one is greater depends on whether the
    // field or the window is larger.
    Float4 _scroll_range;  // two corners
    Float2 _target_screen_pos, _restore_position;
    Float3 _restore_scale{1, 1, 1};
    engine::Tween _zoom_tween, _lt_move;
    engine::RoutineHandle _follow;
    bool _update_fog_texture_trans = false, _zoom_end = false, _hold_zoom = false;
};

}  // namespace tarnhold
