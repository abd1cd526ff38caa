/*
 * Shakes a node about its resting place and draws a radial blur over the field. The StartShake
 * variants set the noise values, the resting place and the end time; onFrame then moves the node
 * by noise, and in the Back state returns it and stops. FieldBlur takes a picture of the field
 * each frame, and RadialBlur draws enlarged copies of it, with a strength set by a timed start or
 * by tweens.
 */
#include "match/visuals/camera/Shake.h"

#include <algorithm>

#include "core/math/IntFloat.h"
#include "engine/animation/Tween.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/camera/NoiseGen.h"
#include "match/visuals/field/MatchClientFieldData.h"

namespace tarnhold {

namespace {

void setMotionBlur(bool on) {
    if (const auto blur = CameraCache::main ? CameraCache::main->node()->get<MotionBlur>() : nullptr)
        blur->setEnabled(on);
}

}  // namespace

void Shake::StartShake(Shake_State state) {
    // Starting again during a shake changes nothing here, so ori_pos stays the true resting place
    // and does not become a shaken one.
    if (std::exchange(shake_state, state) == state) return;
    if (state == Shake_State::Start) ori_pos = node()->worldPosition();
    if (motion_blur) setMotionBlur(true);
}

void Shake::StartShake(bool m_blur) {
    // Zero means no end time: onFrame then never stops the shake by itself.
    shake_end_time = 0;
    motion_blur = m_blur;
    StartShake(Shake_State::Start);
}

void Shake::StartShakeTime(float shake_time, bool m_blur) {
    StartShake(m_blur);
    // Must follow StartShake, which sets the end time to zero.
    shake_end_time = engine::now() + shake_time;
}

void Shake::StartShake(float shake_time, float amplitude_, float frequency_, int octaves_, float persistance_,
                       float lacunarity_) {
    amplitude = amplitude_;
    frequency = frequency_;
    octaves = octaves_;
    persistance = persistance_;
    lacunarity = lacunarity_;
    // A running shake is first put back and stopped, so that the start below counts as a change
    // and takes ori_pos from the resting place.
    if (std::exchange(shake_state, Shake_State::Stop) != Shake_State::Stop) node()->setWorldPosition(ori_pos);
    StartShakeTime(shake_time, false);
}

void Shake::StartShake(const ActorData& options) {
    const auto& values = options.construction_effect_anis;
    // The six values are read from the progress_ratio of the first six entries: time, amplitude,
    // frequency, octaves, persistance, lacunarity. With fewer entries there is no shake.
    if (values.size() < 6) return;
    const auto at = [&](std::size_t index) { return values[index].progress_ratio; };
    StartShake(at(0), at(1), at(2), toInt32(at(3)), at(4), at(5));
}

void Shake::onFrame() {
    if (shake_state == Shake_State::Start) {
        const Float2 offset = NoiseGen::Shake2D(amplitude, frequency, octaves, persistance, lacunarity, burstFrequency,
                                                burstContrast, static_cast<float>(engine::now()));
        node()->setWorldPosition(ori_pos + flat(offset));
        // The fade goes by frames, not by time: an amplitude of 2 is used up after about 50
        // frames.
        if (amplitude >= 0) amplitude -= 0.04f;
        if (shake_end_time == 0 || engine::now() <= shake_end_time) return;
        StopShake();
        // The fade has used up the amplitude, so a later start that gives none needs this value.
        amplitude = 2;
    } else if (shake_state == Shake_State::Back) {
        node()->setWorldPosition(ori_pos);
        shake_state = Shake_State::Stop;
        // The camera's blur is switched off only if this shake had asked for it.
        if (std::exchange(motion_blur, false)) setMotionBlur(false);
    }
}

FieldBlur::FieldBlur() {
    layer = engine::Layer::Effect;
    order = 50;
}

void FieldBlur::onFrame() {
    constexpr float sharpness = 0.4f;
    const Ref<MatchClientFieldData> field = MatchClientFieldData::getSingleton();
    _picture = field ? engine::snapBelow(*field->node(), sharpness) : nullptr;
}

void FieldBlur::drawCopy(engine::Brush& brush, Float2 around, float scale, float alpha) const {
    if (!_picture) return;
    const Float2 screen = engine::screenSize() * (1 / engine::pixelsPerUnit()), low = screen * -0.5f;
    const Float2 center{low.x + screen.x * around.x, low.y + screen.y * around.y};
    // Scales the screen about the chosen point, which stays in place. For a screen 10 wide, the
    // middle as centre and scale 1.1, the copy runs from -5.5 to 5.5.
    const engine::Rect place{center + (low - center) * scale, center + (low + screen - center) * scale};
    brush.quad(_picture, place, {{0, 0}, {1, 1}}, {1, 1, 1, alpha});
}

void RadialBlur::StartRadialBlur(float time, float x, float y) {
    show(x, y);
    hide_time = engine::now() + time;
    _cur_strength = SampleStrength;
}

void RadialBlur::StartRadialBulr_Fade(float x, float y) {
    show(x, y);
    const auto set = [this](float strength) { _cur_strength = strength; };
    // An older fade would otherwise go on setting the strength, and its end would disable the new
    // blur.
    engine::cancelTweens(node());
    engine::tween(node(), 0.0f, SampleStrength, in_duration, engine::Ease::linear, set, [this, set] {
        // The fade out starts only when the fade in is done, and its own end disables the
        // component.
        engine::tween(node(), SampleStrength, 0.0f, out_duration, engine::Ease::linear, set,
                      [this] { setEnabled(false); });
    });
}

void RadialBlur::HideRadialBlur() {
    setEnabled(false);
    // Clears the timer too, or onFrame would soon hide a blur that is started later by fading.
    hide_time = 0;
}

// Each copy is a little larger and fainter than the one before.
void RadialBlur::draw(engine::Brush& brush) {
    constexpr int copies = 4;
    constexpr float growth = 0.012f;
    // With SampleDist and strength at 1, the scales are 1.012, 1.024, 1.036 and 1.048, and the
    // alphas 0.5, 0.25, about 0.17 and 0.125. Strength above 1 still widens the copies but makes
    // them no denser.
    for (int copy = 1; copy <= copies; ++copy)
        drawCopy(brush, {SamplePosX, SamplePosY}, 1 + growth * SampleDist * _cur_strength * static_cast<float>(copy),
                 0.5f * std::min(_cur_strength, 1.0f) / static_cast<float>(copy));
}

void RadialBlur::onFrame() {
    FieldBlur::onFrame();
    if (hide_time != 0 && engine::now() > hide_time) HideRadialBlur();
}

void RadialBlur::show(float x, float y) {
    setEnabled(true);
    SamplePosX = x;
    SamplePosY = y;
}

}  // namespace tarnhold
