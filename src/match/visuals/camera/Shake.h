#pragma once

#include "core/math/FloatVector.h"
#include "engine/picture/Drawable.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// Moves its node about its place for a while, and brings it back.
class Shake : public Component {
public:
    enum class Shake_State { Stop, Start, Back };

    float amplitude = 1, frequency = 0.98f;
    int octaves = 2;
    float persistance = 0.2f, lacunarity = 20, burstFrequency = 0.5f;
    int burstContrast = 2;
    FIELDS(Shake, amplitude, frequency, octaves, persistance, lacunarity, burstFrequency, burstContrast)

    void StartShake(Shake_State state);
    void StartShake(bool m_blur);  // until StopShake
    void StartShakeTime(float shake_time, bool m_blur);
    void StartShake(float shake_time, float amplitude, float frequency, int octaves, float persistance,
                    float lacunarity);
    // With the six values above as a template keeps them; with fewer nothing happens.
    void StartShake(const ActorData& options);
    void StopShake() { StartShake(Shake_State::Back); }
    void SetBackPosition(float x, float y, float z) { ori_pos = {x, y, z}; }
    Shake_State state() const { return shake_state; }

    void onFrame() override;

private:
    Shake_State shake_state = Shake_State::Stop;
    Float3 ori_pos;             // in the world
    double shake_end_time = 0;  // 0: no end
    bool motion_blur = false;
};

// On the main camera: blurs the field with faint copies of its own picture. The HUD stays sharp.
class FieldBlur : public engine::Renderer {
public:
    FieldBlur();
    void onLoaded() override { setEnabled(false); }
    void onDisabled() override { _picture = nullptr; }
    void onFrame() override;

protected:
    // Enlarged around a point of the screen, which is given in shares of it.
    void drawCopy(engine::Brush& brush, Float2 around, float scale, float alpha) const;

private:
    Shared<Texture> _picture;
};

// Enabled while a shake asks for it: what has moved leaves its last place slowly.
class MotionBlur : public FieldBlur {
public:
    void draw(engine::Brush& brush) override { drawCopy(brush, {0.5f, 0.5f}, 1, 0.5f); }
};

// Radiates from a point of the screen, given in shares of it.
class RadialBlur : public FieldBlur {
public:
    float SampleDist = 1, SampleStrength = 2.2f, SamplePosX = 0.5f, SamplePosY = 0.5f;
    float in_duration = 0.5f, out_duration = 1;
    FIELDS(RadialBlur, SampleDist, SampleStrength, SamplePosX, SamplePosY, in_duration, out_duration)

    void StartRadialBlur(float time, float x, float y);
    void StartRadialBulr_Fade(float x, float y);
    void HideRadialBlur();

    void onFrame() override;
    void draw(engine::Brush& brush) override;

private:
    void show(float x, float y);

    double hide_time = 0;  // 0: none
    float _cur_strength = 0;
};

}  // namespace tarnhold
