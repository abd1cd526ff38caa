/*
 * Moves values toward their targets frame by frame, in two ways. Numbers and plane vectors go
 * through dampedStep, which carries a velocity from one update to the next; rotations go through
 * Quaternion::Lerp, which carries none. init comes before the first update, as it puts value and
 * target together and sets the pace; the create functions do this through made.
 */
#include "core/math/ValueSmoothers.h"

#include <cmath>

namespace tarnhold::Client {
namespace {

// Compares the side of the target where the step began with the side where it ended: on the way
// from 0 to 10, 11 has passed and 9 has not.
bool passed(float from, float target, float now) {
    return (target - from > 0) == (now > target);
}
bool passed(Float2 from, Float2 target, Float2 now) {
    return dot(target - from, now - target) > 0;
}

// One step of a critically damped spring.
template <class T>
T dampedStep(T current, T target, T& velocity, float smooth_time, float seconds) {
    const float strength = 2 / std::max(0.0001f, smooth_time);
    const float x = strength * seconds;
    // Stands in for exp(-x) and stays between 0 and 1 however long the frame is: a smooth_time of
    // 0.2 and 0.1 seconds give x = 1 and a fading of 0.368.
    const float fading = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const T way = current - target;
    const T gained = (velocity + way * strength) * seconds;
    velocity = (velocity - gained * strength) * fading;
    const T now = target + (way + gained) * fading;
    if (!passed(current, target, now)) return now;
    // Without this the leftover speed would carry the value past the target in the next step.
    velocity = T{};
    return target;
}

template <class Smoother, class... Args>
Smoother made(Args... args) {
    Smoother smoother;
    smoother.init(args...);
    return smoother;
}

}  // namespace

FloatSmoothDamper FloatSmoothDamper::create(float value, float smooth_time, float epsilon) {
    return made<FloatSmoothDamper>(value, smooth_time, epsilon);
}
void FloatSmoothDamper::init(float value, float smooth_time, float epsilon) {
    reset(value);
    _last_velocity = 0;
    _smooth_time = smooth_time;
    _epsilon = epsilon;
}
bool FloatSmoothDamper::moveTo(float aim, float seconds) {
    if (_cur == _target) return false;
    _cur = dampedStep(_cur, aim, _last_velocity, _smooth_time, seconds);
    if (std::fabs(_target - _cur) < _epsilon) _cur = _target;
    return true;
}
bool FloatSmoothDamper::update(float seconds) {
    return moveTo(_target, seconds);
}

AngleSmoothDamper AngleSmoothDamper::create(float value, float smooth_time, float epsilon) {
    return made<AngleSmoothDamper>(value, smooth_time, epsilon);
}
bool AngleSmoothDamper::update(float seconds) {
    float way = _target - _cur;
    // Brings the way into 0 to 360, then to the shorter side: from 350 to 10 it is -340, then 20,
    // so the aim is 370.
    way -= std::floor(way / 360) * 360;
    if (way > 180) way -= 360;
    return moveTo(_cur + way, seconds);
}

Vector2SmoothDamper Vector2SmoothDamper::create(Float2 value, float smooth_time) {
    return made<Vector2SmoothDamper>(value, smooth_time);
}
void Vector2SmoothDamper::init(Float2 value, float smooth_time) {
    reset(value);
    _last_velocity = {};
    _smooth_time = smooth_time;
}
bool Vector2SmoothDamper::update(float seconds) {
    if (_cur == _target) return false;
    _cur = dampedStep(_cur, _target, _last_velocity, _smooth_time, seconds);
    return true;
}

QuaternionLerper QuaternionLerper::create(Float3 euler, float rate) {
    return made<QuaternionLerper>(euler, rate);
}
void QuaternionLerper::init(Float3 euler, float rate) {
    reset(euler);
    _smooth_time = rate;
}
bool QuaternionLerper::update(float seconds) {
    // Rotations compare with a tolerance, so the turn ends within about 0.16 degrees of the
    // target.
    if (_cur == _target) return false;
    // _smooth_time is a rate per second here. Lerp clamps the share, so a long frame lands on the
    // target and not beyond it.
    _cur = Quaternion::Lerp(_cur, _target, seconds * _smooth_time);
    return true;
}

Vector3SmoothDamper Vector3SmoothDamper::create(Float3 value, float share) {
    return made<Vector3SmoothDamper>(value, share);
}
void Vector3SmoothDamper::init(Float3 value, float share) {
    reset(value);
    _quat_cur = _quat_target = Quaternion::Euler(value);
    _smooth_time = share;
}
void Vector3SmoothDamper::setTarget(Float3 value) {
    _target = value;
    // Both targets change together, because update looks only at the rotations.
    _quat_target = Quaternion::Euler(value);
}
bool Vector3SmoothDamper::update(float) {
    if (_quat_cur == _quat_target) return false;
    _quat_cur = Quaternion::Lerp(_quat_cur, _quat_target, _smooth_time);
    return true;
}

}  // namespace tarnhold::Client
