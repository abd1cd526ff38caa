#include "match/visuals/camera/Shake.h"

#include "core/math/IntFloat.h"
#include "engine/animation/Tween.h"
#include "engine/picture/Camera.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/camera/NoiseGen.h"

namespace tarnhold {

namespace {

void setMotionBlur(bool on) {
    if (const auto blur = CameraCache::main ? CameraCache::main->node()->get<MotionBlur>() : nullptr)
        blur->setEnabled(on);
}

}  // namespace

void Shake::StartShake(Shake_State state) {
    if (std::exchange(shake_state, state) == state) return;
    if (state == Shake_State::Start) ori_pos = node()->worldPosition();
    if (motion_blur) setMotionBlur(true);
}

void Shake::StartShake(bool m_blur) {
    shake_end_time = 0;
    motion_blur = m_blur;
    StartShake(Shake_State::Start);
}

void Shake::StartShakeTime(float shake_time, bool m_blur) {
    StartShake(m_blur);
    shake_end_time = engine::now() + shake_time;
}

void Shake::StartShake(float shake_time, float amplitude_, float frequency_, int octaves_, float persistance_,
                       float lacunarity_) {
    amplitude = amplitude_;
    frequency = frequency_;
    octaves = octaves_;
    persistance = persistance_;
    lacunarity = lacunarity_;
    if (std::exchange(shake_state, Shake_State::Stop) != Shake_State::Stop) node()->setWorldPosition(ori_pos);
    StartShakeTime(shake_time, false);
}

void Shake::StartShake(const ActorData& options) {
    const auto& values = options.construction_effect_anis;
    if (values.size() < 6) return;
    const auto at = [&](std::size_t index) { return values[index].progress_ratio; };
    StartShake(at(0), at(1), at(2), toInt32(at(3)), at(4), at(5));
}

void Shake::onFrame() {
    if (shake_state == Shake_State::Start) {
        const Float2 offset = NoiseGen::Shake2D(amplitude, frequency, octaves, persistance, lacunarity, burstFrequency,
                                                burstContrast, static_cast<float>(engine::now()));
        node()->setWorldPosition(ori_pos + flat(offset));
        if (amplitude >= 0) amplitude -= 0.04f;
        if (shake_end_time == 0 || engine::now() <= shake_end_time) return;
        StopShake();
        amplitude = 2;
    } else if (shake_state == Shake_State::Back) {
        node()->setWorldPosition(ori_pos);
        shake_state = Shake_State::Stop;
        if (std::exchange(motion_blur, false)) setMotionBlur(false);
    }
}

void RadialBlur::StartRadialBlur(float time, float x, float y) {
    show(x, y);
    hide_time = engine::now() + time;
    _cur_strength = SampleStrength;
}

void RadialBlur::StartRadialBulr_Fade(float x, float y) {
    show(x, y);
    const auto set = [this](float strength) { _cur_strength = strength; };
    engine::cancelTweens(node());
    engine::tween(node(), 0.0f, SampleStrength, in_duration, engine::Ease::linear, set, [this, set] {
        engine::tween(node(), SampleStrength, 0.0f, out_duration, engine::Ease::linear, set,
                      [this] { setEnabled(false); });
    });
}

void RadialBlur::HideRadialBlur() {
    setEnabled(false);
    hide_time = 0;
}

Shared<Material> RadialBlur::material() const {
    const auto made = makeShared<Material>();
    made->shader = "Image Effects/RadialBlurFilter";
    made->values.floats = {{nameHash("_SampleDist"), SampleDist},
                           {nameHash("_SampleStrength"), _cur_strength},
                           {nameHash("_SamplePosX"), SamplePosX},
                           {nameHash("_SamplePosY"), SamplePosY}};
    return made;
}

void RadialBlur::onFrame() {
    if (hide_time != 0 && engine::now() > hide_time) HideRadialBlur();
}

void RadialBlur::show(float x, float y) {
    setEnabled(true);
    SamplePosX = x;
    SamplePosY = y;
}

}  // namespace tarnhold
