/*
 * Scales and shifts zoom_root inside its parent, either at once for the player or through tweens
 * and routines that frame an actor. ApplyZoom sets the scale and derives the scroll range from it,
 * and ApplyScroll clamps to that range, so the zoom has to be applied before the scroll. Both
 * merely mark the fog as outdated; update passes that on once, however many changes came before.
 * init must run first, since it supplies the nodes that everything else works on.
 */
#include "ui/battle/field/UIZoom.h"

#include "engine/loop/Clocks.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Screen.h"
#include "match/actors/core/LogicActor.h"
#include "match/client/MatchClient.h"
#include "match/client/input/MatchClientInputFSM.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/fog/MatchClientFog.h"
#include "refdata/battle/RefMatchMap.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UIBattle.h"
#include "ui/battle/panels/UIRecord_Option.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/CorrectAspectRatio.h"

namespace tarnhold {

namespace {

constexpr float largest_zoom = 2.5f, largest_target_zoom = 4, narrow_screen_zoom = 0.8f;

Float2 screenCenter() {
    return engine::screenSize() * 0.5f;
}

Float2 withoutDepth(Float3 point) {
    return {point.x, point.y};
}

// The two bounds may come in either order, because the corners of the scroll range swap when the
// field is smaller than its window.
float clampBetween(float value, float one, float other) {
    return std::clamp(value, std::min(one, other), std::max(one, other));
}

}  // namespace

void UIZoom::init(Ref<MatchClientField> owner) {
    _match_client_field = owner;
    _match_client = owner->getMatchClient();
    hideButtons();
    setZoomRoot(owner->zoom_root);
}

void UIZoom::setZoomRoot(Ref<Node> root) {
    zoom_root = root;
    zoom_parent = root->parent();
    // Replaced before _zoom takes it over, and thereby also the lower limit of every later clamp.
    if (CorrectAspectRatio::checkAspectRatio()) zoom_default = narrow_screen_zoom;
    // Position and scale are remembered before the lines below reset them.
    _restore_position = root->anchoredPosition();
    _restore_scale = root->scale();
    _zoom = zoom_default;
    root->setScale({_zoom, _zoom, _zoom});
    root->setPosition({});
    slide_end = _zoom_end = false;
}

void UIZoom::update() {
    // The mark is cleared even when there is no field, so it does not linger until the next one.
    if (!std::exchange(_update_fog_texture_trans, false) || !_match_client_field) return;
    if (const auto fog = _match_client_field->getFog()) fog->onZoomChanged();
}

void UIZoom::ClearMatchClientInfo() {
    _update_fog_texture_trans = false;
    _match_client = nullptr;
    _match_client_field = nullptr;
    _follow.stop();
}

// ---- by the player

// What lies under the point stays there, as far as the range allows.
void UIZoom::ChangeZoom(Float2 center_pos, float new_zoom) {
    // The comparison uses the clamped value: at 2.5 a wish for 3 becomes 2.5 again, and nothing
    // moves.
    new_zoom = std::clamp(new_zoom, zoom_default, largest_zoom);
    if (!_match_client || new_zoom == _zoom) return;
    _zoom = new_zoom;
    // The point is held in the field's own coordinates, which scaling leaves alone. Its place in
    // the window is measured before and after, and the difference is scrolled back. With the root
    // at the origin, a point at 100 under zoom 1 lands at 150 under 1.5, so the field moves by
    // -50.
    const Float2 held = engine::toLocal(zoom_root, center_pos);
    const auto placeInWindow = [&] {
        return withoutDepth(zoom_parent->toLocal(zoom_root->toWorld({held.x, held.y, 0})));
    };
    const Float2 before = placeInWindow();
    ApplyZoom();
    ApplyScroll(before - placeInWindow());
}

void UIZoom::ScrollField(Float2 prev, Float2 current) {
    // Both points are converted to the parent's space first, so the field keeps pace with the
    // finger at any zoom.
    ApplyScroll(engine::toLocal(zoom_parent, current) - engine::toLocal(zoom_parent, prev));
}

void UIZoom::zoomBy(float step) {
    ChangeZoom(screenCenter(), _zoom + step);
    UIBattle::instance()->SetEndZoom(screenCenter());
}

void UIZoom::ZoomHold() {
    ZoomHold(!_hold_zoom);
    if (const auto options = UIRecord_Option::instance())
        options->setShowOption_Index(UIRecord_Option::key_index_zoom_hold, _hold_zoom);
}

void UIZoom::ZoomHold(bool hold) {
    // The label is repainted only when the state really changes.
    if (std::exchange(_hold_zoom, hold) != hold)
        btn_zoom_hold->label_text->color = hold ? ColorList::blue : ColorList::grey;
}

void UIZoom::hideButtons() {
    hideEach(btn_zoom_in, btn_zoom_out, btn_zoom_hold);
}

void UIZoom::ApplyZoom() {
    zoom_root->setScale({_zoom, _zoom, _zoom});
    // Half the overflow lets the field's edge just meet the window's edge. A field 1000 wide at
    // zoom 2 in a window of 1200 overflows by -800, so with ratio 1 x may run from -400 to 400.
    const Float2 reach = overflow() * (0.5f * PrepareScrollRatio());
    _scroll_range = {reach.x, reach.y, -reach.x, -reach.y};
    _update_fog_texture_trans = true;
}

// The window less the field; below 0 where the field is larger.
Float2 UIZoom::overflow() const {
    const Float2 size = zoom_root->size();
    return zoom_parent->size() - Float2{size.x * zoom_root->scale().x, size.y * zoom_root->scale().y};
}

// The factor on the scroll range: 0 locks the field, 3 gives previews extra room. It reads
// _match_client unchecked, relying on ChangeZoom to have returned when that is null.
float UIZoom::PrepareScrollRatio() const {
    using namespace GameConst::MatchType;
    const auto& map = _match_client->getLogicMatchRoom()->getRefMap();
    if (!map || !map->isLargeMap()) return isAnyOf(_match_client->getMatchType(), {preview, card_preview}) ? 3 : 1;
    if (CorrectAspectRatio::checkAspectRatio()) return 0.72f;
    const bool wide = engine::screenSize().x > 0.74f * engine::screenSize().y;
    // A large map on a wide screen cannot be scrolled until it is zoomed in. A screen of 1536 by
    // 2048 counts as wide, as 1536 exceeds 0.74 * 2048 = 1515.5; one of 1080 by 1920 does not.
    return wide && _zoom - zoom_default < 0.01f ? 0 : 1;
}

void UIZoom::ApplyScroll(Float2 diff) {
    const Float2 wanted = zoom_root->anchoredPosition() + diff;
    // Each axis is clamped alone, so a drag against one edge still slides along the other.
    zoom_root->setAnchoredPosition({clampBetween(wanted.x, _scroll_range.x, _scroll_range.z),
                                    clampBetween(wanted.y, _scroll_range.y, _scroll_range.w)});
    _update_fog_texture_trans = true;
}

// ---- by itself

void UIZoom::MoveToTargetZoom(Actor actor, float target_zoom, float tracking_time, bool is_tracking, bool is_needOffset,
                              float XOffset, float YOffset) {
    zoomAndFollow(actor, target_zoom,
                  {tracking_time, is_tracking, is_needOffset ? Float2{XOffset, YOffset} : Float2{}, false});
}

void UIZoom::MoveToTargetZoomInWithoutZoomOut(Actor actor, float target_zoom, float tracking_time, bool is_tracking,
                                              bool is_needOffset, float XOffset, float YOffset) {
    zoomAndFollow(actor, target_zoom,
                  {tracking_time, is_tracking, is_needOffset ? Float2{XOffset, YOffset} : Float2{}, true});
}

void UIZoom::zoomAndFollow(Actor actor, float target_zoom, Follow how) {
    if (!actor) return;
    // Taken before the tween starts to change them; restore leads back to this pose.
    _restore_position = zoom_root->anchoredPosition();
    _restore_scale = zoom_root->scale();
    // This raises slide_end, which follow lowers as it begins. The other way round, the new follow
    // would end at once.
    MoveToTargetZoom(actor, target_zoom, Drama{});
    _follow.stop();
    _follow = start(this, follow(actor, how));
}

void UIZoom::MoveToTargetZoom(Actor actor, float target_zoom, const Drama& drama) {
    // Ends a running follow, even when there is no actor to go to.
    slide_end = true;
    if (!actor) return;
    // Fixed for the whole tween: the zoom stays centred on where the actor was at the start.
    _target_screen_pos = screenPointOf(*actor);
    target_zoom = std::clamp(target_zoom, zoom_default, largest_target_zoom);
    // A slide would go on writing the position against the zoom.
    _lt_move.pause();
    const auto castle = drama.target_destroy ? actor.as<MatchClientTownHall>() : nullptr;
    const float fall_delay = castle ? castle->ShowDestroyReadyEffect() : 0;

    const auto blur = drama.motion_blur ? CameraCache::main->node()->get<MotionBlur>() : nullptr;
    if (blur) blur->setEnabled(true);
    _zoom_end = false;
    _zoom_tween.cancel();
    _zoom_tween = engine::tween<float>(
        node(), _zoom, target_zoom,
        drama.target_destroy          ? zoom_time_for_destroy
        : target_zoom != zoom_default ? zoom_time
                                      : zoom_time_back,
        drama.target_destroy ? zoom_type_for_destroy : zoom_type,
        [this](float zoom) {
            ChangeZoom(_target_screen_pos, zoom);
            // Lets the fog follow in the same step as the tween.
            update();
        },
        [this, blur] {
            _zoom_end = true;
            if (blur) blur->setEnabled(false);
        });

    if (castle)
        castle->ShowDestroyEffect(fall_delay - 0.5f, drama.camera_shake_time, drama.time_scale,
                                  drama.motion_blur_in_shake);
}

// Keeps the actor at a height on the screen until the time is up, slide_end is raised, or the
// actor dies or comes to stand for another one.
Routine UIZoom::follow(Actor actor, Follow how) {
    slide_end = false;
    const double end = engine::now() + how.seconds;
    const Ptr<LogicActor> followed = actor->getLogicActor();  // its visual may go on to show another
    const auto lives = [&] { return actor && followed && actor->getLogicActor() == followed && !followed->isDead(); };
    while (engine::now() < end && !slide_end && lives()) {
        if (!how.is_tracking) co_await NextFrame{};
        // Objects may vanish during a wait, hence the new checks. Without a window there is
        // nothing to restore, so the routine ends; without the actor only the loop does, and the
        // way back still follows.
        if (!zoom_parent) co_return;
        if (!actor) break;
        const Float2 at = engine::toLocal(zoom_parent, engine::toScreen(actor->node()->worldPosition()));
        // Only the height is corrected: an actor at y 300 whose wanted place is 50 moves the field
        // by -250, as far as the range allows.
        ApplyScroll({0, engine::toLocal(zoom_parent, screenCenter() + how.offset).y - at.y});
        co_await EndOfFrame{};
    }
    slide_end = true;
    if (!how.disablerestore) co_await restore();
}

Routine UIZoom::restore() {
    // The tween would otherwise keep writing the scale that is being led back here.
    _zoom_tween.cancel();
    _zoom_end = true;
    const Float3 scale = zoom_root->scale();
    const Float2 position = zoom_root->anchoredPosition();
    for (float t = 0; t < 1;) {
        co_await NextFrame{};
        // The step shrinks as t grows: with a frame of 0.02 s it is 0.11 at t = 0 and 0.02 at t =
        // 0.9. The added 0.1 keeps it from dying away short of 1.
        t = std::min(t + static_cast<float>(engine::delta()) * (1 - t + 0.1f) * 5, 1.0f);
        zoom_root->setScale(t < 1 ? lerp(scale, _restore_scale, t) : _restore_scale);
        zoom_root->setAnchoredPosition(t < 1 ? lerp(position, _restore_position, t) : _restore_position);
        // Kept equal to the visible scale, so that a zoom by the player starts from what is seen.
        _zoom = zoom_root->scale().x;
        _update_fog_texture_trans = true;
    }
}

void UIZoom::ShowWholeField() {
    _lt_move.cancel();
    // Overwrites the remembered pose with the resting one, so that restore can do the rest.
    _restore_scale = {zoom_default, zoom_default, zoom_default};
    _restore_position = {};
    _follow.stop();
    _follow = start(this, restore());
}

void UIZoom::SetTargetZoom(Actor actor, float target_zoom, float zoom_time) {
    if (!actor || !_match_client) return;
    _target_screen_pos = screenPointOf(*actor);
    ChangeZoom(_target_screen_pos, target_zoom);
    if (const auto& maker = _match_client->getPlayEventMaker()) maker->getInputFSM().SetEffectZoomTime(zoom_time);
}

void UIZoom::MoveToSlide(Float2 target_screen, float target_zoom, Float3, float slide_time) {
    constexpr Float2 way{0, 120};
    zoom_root->setScale({target_zoom, target_zoom, 1});
    _zoom = std::clamp(target_zoom, zoom_default, largest_target_zoom);
    // Vertically the range spans the window's height instead of the overflow: a height of 1000
    // allows 500 either way.
    const Float2 reach = Float2{overflow().x, zoom_parent->size().y} * 0.5f;
    _scroll_range = {reach.x, reach.y, -reach.x, -reach.y};
    // The position that brings the target to the centre of the screen: a target 200 above it moves
    // the field by -200. The slide then drifts 120 along y, and place sets it without clamping.
    const Float2 from = zoom_root->anchoredPosition() + engine::toLocal(zoom_parent, screenCenter()) -
                        engine::toLocal(zoom_parent, target_screen);
    const auto place = [this](Float2 position) {
        zoom_root->setAnchoredPosition(position);
        _update_fog_texture_trans = true;
    };
    place(from);
    _lt_move = engine::tween<Float2>(node(), from, from + way, slide_time, engine::Ease::linear, place);
}

Float2 UIZoom::screenPointOf(const MatchClientActor& actor) const {
    const Float2 position = actor.getPosition();
    return engine::toScreen(_match_client_field->actor_root->toWorld({position.x, position.y, 0}));
}

}  // namespace tarnhold
