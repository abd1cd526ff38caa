#pragma once

#include "engine/Names.h"
#include "engine/animation/Tween.h"

// Small ways in which a node comes and goes. All run in game time.

namespace tarnhold {

// Slides its node in at each activation.
class ShowAnimation : public Component {
public:
    static constexpr bool acts_below = true;

    Float2 offset{0, -120};  // from where its scene has put it to where it comes from
    float duration = 0.3f;
    float startDelay = 0;
    bool lock_appear = false;  // it stands at its end at once

    void AppearAnimation();
    void DisappearAnimation();

    void onEnabled() override { AppearAnimation(); }
    void onDisabled() override;

    FIELDS(ShowAnimation, offset, duration, startDelay, lock_appear)

private:
    void slide(float to, engine::Ease ease);
    void place(float away);

    float _away = 0;  // share of the offset
    engine::Tween _tween;
};

// Folds its node open and shut.
class UIArcodianEffect : public Component {
public:
    float or_height = 0;  // 0: the height that its scene has given it
    float duration = 0.2f;

    // With reset it starts from the other end.
    void Expand(bool reset = false) { fold(1, reset); }
    void Collapse(bool reset = false) { fold(0, reset); }

    FIELDS(UIArcodianEffect, or_height, duration)

private:
    void fold(float to, bool reset);
    void place(float openness);

    float _openness = 1;
    engine::Tween _tween;
};

// A board over its whole parent, black unless its scene gives it an image.
class UIFadeInOut : public Component {
public:
    static constexpr Float2 natural_size = engine::whole_parent;

    void Init();
    void StartFadeIn(float duration);
    void StartFadeOut(float duration);

private:
    Ref<Image> board();
    void fade(float to, float duration);

    engine::Tween _tween;
};

// A circle that closes in on a target.
class UITargetCircleFade : public Component {
public:
    static constexpr Float2 natural_size{80, 80};

    float start_scale = 6, target_scale = 1;
    float duration = 0.4f;

    void SetTarget(Ref<Node> target);

    FIELDS(UITargetCircleFade, start_scale, target_scale, duration)

private:
    engine::Tween _tween;
};

}  // namespace tarnhold
