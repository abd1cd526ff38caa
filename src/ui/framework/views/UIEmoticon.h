#pragma once

#include <string_view>

#include "ui/framework/views/RenderTransform.h"

namespace tarnhold {

// The model of an emoticon.
class UIEmoticon : public Component {
public:
    Ref<Animator> animator;
    std::vector<RenderTransform> presets;
    std::vector<float> list_constraint;  // weights, kept for those who ask
    Shared<AudioClip> play_audio;
    Ref<Node> owner;  // gets "OnAnimationProcess" with 1 when it has played

    void Init();
    std::optional<RenderTransform> GetUITransform(int context) const { return presetOf(presets, context); }
    Shared<AudioClip> FindLinkData(std::string_view name) const { return name == "play_audio" ? play_audio : nullptr; }

    void SetIdle();
    void PlayEmoticon();
    void OnAnimationProcess(int step);

    FIELDS(UIEmoticon, animator, presets, list_constraint, play_audio)
    CALLS(UIEmoticon, OnAnimationProcess)
    CUES("start: 1")
};

}  // namespace tarnhold
