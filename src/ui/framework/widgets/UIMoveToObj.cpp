/*
 * Flies a copy of an icon along a curve with one control point to a destination, sends a message
 * there and destroys the copy. CreateMoveFader makes the copy and sets start_pos and force, which
 * StartMove needs before it is called. From then on wait, flight, landing, second wait and removal
 * follow one another as tweens on the icon's own node. launchIcons stands apart and spreads the
 * launches of a swarm over a quarter of a second.
 */
#include "ui/framework/widgets/UIMoveToObj.h"

#include "engine/animation/Tween.h"
#include "engine/loop/Clocks.h"
#include "engine/picture/Canvas.h"
#include "engine/scene/SceneObjectCache.h"
#include "engine/widgets/Layout.h"

namespace tarnhold {
namespace {

constexpr float largest_size = 1.3f, least_speed = 0.1f;

void afterWait(Ref<Node> node, float seconds, std::function<void()> then) {
    if (seconds <= 0) return then();
    engine::tweens().start(node, seconds, [](double) {}, std::move(then));
}

}  // namespace

Ref<UIMoveToObj> UIMoveToObj::MovetoParam::CreateMoveFader() const {
    if (!obj_base || !dest_tr) return {};
    const Ref<Node> icon = copy(obj_base, obj_base->parent());
    icon->stay();
    icon->getOrAdd<engine::LayoutElement>()->ignored = true;
    icon->getOrAdd<CanvasGroup>()->catches_touches = false;
    const Ref<UIMoveToObj> flight = icon->getOrAdd<UIMoveToObj>();
    flight->param = *this;
    flight->aim();
    const Float3 start = flight->start_pos = icon->position(), way = flight->_destination - start;
    // With a start of (0, 0), a way of (100, 200) and both gravities 0.5 the control point is (50,
    // -100): a positive gravity_y first bends the path away from the destination. With both at 0
    // it is the start itself, and the path is straight.
    flight->force = {start.x + way.x * gravity_x, start.y - way.y * gravity_y, start.z};
    icon->setActive(true);
    return flight;
}

void UIMoveToObj::StartMove() {
    node()->setPosition(start_pos);
    _start_scale = node()->scale();
    const float own = node()->worldRect().height(), theirs = param.dest_tr ? param.dest_tr->worldRect().height() : 0;
    // An icon 100 high bound for a target 50 high ends at 0.5; for one 200 high it stops at 1.3.
    // Without a usable height it ends at its own size.
    _end_size = own > 0 && theirs > 0 ? std::min(theirs / own, largest_size) : 1;
    afterWait(node(), param.start_delay_time, [self = Ref(this)] {
        // The lower bound keeps a speed of 0 from dividing by zero: such a flight takes 10
        // seconds.
        engine::tween<float>(
            self->node(), 0, 1, 1 / std::max(self->param.speed, least_speed), engine::Ease::linear,
            [self](float share) { self->fly(share); }, [self] { self->land(); });
    });
}

void UIMoveToObj::SetCallback(Ref<Node> object, std::string name) {
    param.callback_obj = object;
    param.callback_name = std::move(name);
}

// The destination may move, or go.
void UIMoveToObj::aim() {
    if (!param.dest_tr) return;
    const Float3 world = param.dest_tr->worldPosition();
    _destination = node()->parent() ? node()->parent()->toLocal(world) : world;
}

void UIMoveToObj::fly(float share) {
    // Read anew at each step to follow a moving target; if that has gone, the last known place
    // remains the end.
    aim();
    node()->setPosition(lerp(lerp(start_pos, force, share), lerp(force, _destination, share), share));
    if (param.block_scaleing) return;
    // Kept off 0 and 1, as both branches below divide by a side of it.
    const float pivot = std::clamp(param.scale_pivot, 0.01f, 0.99f);
    const float size = share < pivot ? lerp(1.0f, largest_size, share / pivot)
                                     : lerp(largest_size, _end_size, (share - pivot) / (1 - pivot));
    node()->setScale(_start_scale * size);
}

void UIMoveToObj::land() {
    const Ref self = this;
    // The receiver may destroy this icon during the message, hence the copied name and the test of
    // self afterwards.
    if (param.callback_obj && !param.callback_name.empty()) send(param.callback_obj, std::string(param.callback_name));
    if (self) afterWait(node(), param.destroy_delay_time, [self] { self->vanish(); });
}

void UIMoveToObj::vanish() {
    if (bind_cashed_obj) SceneObjectCache::Delete(bind_cashed_obj);
    destroy(node());
}

Routine launchIcons(int count, std::function<void()> launch) {
    constexpr double seconds = 0.25;
    const double begin = engine::now();
    for (int index = 0; index < count; ++index) {
        // Five icons are due at 0, 0.05, 0.1, 0.15 and 0.2 seconds. After a slow frame the overdue
        // ones leave together, without a wait.
        const double due = begin + seconds * index / count;
        if (engine::now() < due) co_await Until{[due] { return engine::now() >= due; }};
        launch();
    }
}

}  // namespace tarnhold
