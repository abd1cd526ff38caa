#pragma once

#include "core/math/Quaternion.h"

// Visuals follow the values that the simulation reports without jumping: each of these moves its current
// value toward its target once a rendered frame. update takes the frame's seconds and answers whether the
// value was still moving. Angles are in degrees.

namespace tarnhold::Client {

template <class T>
class ValueSmoother {
public:
    void setTarget(T target) { _target = target; }
    T getCurrent() const { return _cur; }
    T getTarget() const { return _target; }
    void reset(T value) { _cur = _target = value; }

protected:
    T _cur{}, _target{};
};

// Speeds up and slows down like a damped spring, and arrives once nearer than epsilon.
class FloatSmoothDamper : public ValueSmoother<float> {
public:
    static FloatSmoothDamper create(float value, float smooth_time, float epsilon);
    void init(float value, float smooth_time, float epsilon);
    bool update(float seconds);

protected:
    bool moveTo(float aim, float seconds);

    float _last_velocity = 0, _smooth_time = 0, _epsilon = 0;
};

// The same for an angle, which turns the shorter way.
class AngleSmoothDamper : public FloatSmoothDamper {
public:
    static AngleSmoothDamper create(float value, float smooth_time, float epsilon);
    bool update(float seconds);
};

class Vector2SmoothDamper : public ValueSmoother<Float2> {
public:
    static Vector2SmoothDamper create(Float2 value, float smooth_time);
    void init(Float2 value, float smooth_time);
    bool update(float seconds);

private:
    Float2 _last_velocity;
    float _smooth_time = 0;
};

// Moves straight, the faster the farther it is away, but never slower than a least speed.
template <class V>
class Toward : public ValueSmoother<V> {
public:
    static Toward create(V value, float speed_factor, float least_speed) {
        Toward toward;
        toward.init(value, speed_factor, least_speed);
        return toward;
    }
    void init(V value, float speed_factor, float least_speed) {
        this->reset(value);
        _disp_multi = speed_factor;
        _disp_min = least_speed;
    }
    bool update(float seconds) {
        if (this->_cur == this->_target) return false;
        const float speed = std::max(length(this->_target - this->_cur) * _disp_multi, _disp_min);
        this->_cur = moveTowards(this->_cur, this->_target, speed * seconds);
        return true;
    }

private:
    float _disp_multi = 0, _disp_min = 0;
};
using Vector2Toward = Toward<Float2>;
using Vector3Toward = Toward<Float3>;

// Turns by a share of what is left, rate times the frame's seconds.
class QuaternionLerper : public ValueSmoother<Quaternion> {
public:
    static QuaternionLerper create(Float3 euler, float rate);
    void init(Float3 euler, float rate);
    void setTarget(Float3 euler) { _target = Quaternion::Euler(euler); }
    void reset(Float3 euler) { _cur = _target = Quaternion::Euler(euler); }
    bool update(float seconds);

private:
    float _smooth_time = 0;
};

// Holds a vector and the rotation of the same Euler angles; only the rotation moves, by a fixed share of
// what is left in each frame.
class Vector3SmoothDamper : public ValueSmoother<Float3> {
public:
    static Vector3SmoothDamper create(Float3 value, float share);
    void init(Float3 value, float share);
    void setTarget(Float3 value);
    Quaternion getCurrentQuaternion() const { return _quat_cur; }
    Quaternion getTargetQuaternion() const { return _quat_target; }
    bool update(float seconds);

private:
    Quaternion _quat_cur, _quat_target;
    float _smooth_time = 0;
};

}  // namespace tarnhold::Client
