#include "match/visuals/actors/Figure.h"

#include <algorithm>

#include "core/math/Random.h"
#include "match/actors/core/LogicActor.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

constexpr float authored_hit_time = 0.3f;  // when the blow of an attack clip lands
constexpr float least_run_speed = 2;       // below it the figure is only being jostled
constexpr float beats_per_second = 2;

}  // namespace

void Figure::onCreated() {
    _animator = node()->get<Animator>();
    _picture = gait->node()->get<MeshRenderer>();
    _place = node()->position();
    _animator->entered.add(Ref(this), 0, [this](int state, int layer) { onEntered(state, layer); });
}

void Figure::onEnabled() {
    _beats = Random::Range(0.0f, 1.0f);
    _strike_speed = 0;
    _runs = _has_fallen = false;
    face(1);
}

void Figure::onFrame() {
    Animator& animator = *_animator;
    animator.speed = _strike_speed > 0 ? _strike_speed * animator.getFloat(Const::Param_AttackSpeedRatio) : 1;
    if (animator.speed <= 0) animator.play("rest");  // a stun ends the strike
    gait->speed = _has_fallen ? 0 : animator.getFloat(Const::Param_MoveSpeedRatio);
    if (_has_fallen) return;

    face(animator.getFloat(Const::Param_DirectionX));
    const bool runs = animator.getFloat(Const::Param_Velocity) > least_run_speed;
    // anywhere in the clip, so that a troop doesn't march in step
    if (std::exchange(_runs, runs) != runs) gait->play(runs ? "run" : "default", 0, Random::Range(0.0f, 0.9f));
}

void Figure::onEntered(int state, int layer) {
    if (layer != 0) return;
    _has_fallen = _has_fallen || state == Const::Trigger_Die || state == Const::Trigger_Die2;
    _strike_speed = 0;
    if (state != Const::Trigger_Attack && state != Const::Trigger_Attack2) return;
    const Ref<MatchClientActor> visual = node()->above<MatchClientActor>();
    if (const Ptr<LogicActor> actor = visual ? visual->getLogicActor() : nullptr)
        _strike_speed = authored_hit_time / std::max(actor->getRefData().hit_time.toFloat(), 0.15f);
}

// The clips of a strike know only forwards; its way is turned to where the target stands. A figure that dies meanwhile
// falls where it stands.
void Figure::onLateFrame() {
    const float forwards = facing->scale().x, way = gait->node()->parent()->position().x;
    const Float2 aim =
        normalized(Float2{_animator->getFloat(Const::Param_DirectionX), _animator->getFloat(Const::Param_DirectionY)});
    const bool aims = _strike_speed > 0 && aim != Float2();
    const Float2 turned = aims ? aim * (std::abs(forwards) * way) - Float2{forwards * way, 0} : Float2();
    node()->setPosition(_place + flat(turned));
    beatWings();
}

// A winged figure that has landed shows another drawing, and rests.
void Figure::beatWings() {
    if (std::ranges::count(wings, _picture->sprite) == 0) return;
    _beats = std::fmod(_beats + frameSeconds() * beats_per_second * gait->speed, 1.0f);
    _picture->sprite = wings.at(static_cast<std::size_t>(_beats * static_cast<float>(wings.size())));
}

void Figure::face(float direction_x) {
    if (direction_x == 0) return;
    const Float3 scale = facing->scale();
    facing->setScale({std::copysign(scale.x, direction_x), scale.y, scale.z});
}

}  // namespace tarnhold
