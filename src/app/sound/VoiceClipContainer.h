#pragma once

#include <unordered_map>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/sound/AudioClip.h"

namespace tarnhold {

// The voices of the interface in one language.
class VoiceClipContainer : public engine::Component {
public:
    int languageType = 0;
    std::vector<Shared<engine::AudioClip>> ui_sounds;

    void onCreated() override;
    // By the hash of its name; none when there is none.
    Shared<engine::AudioClip> FindUISound(int id) const;

    FIELDS(VoiceClipContainer, languageType, ui_sounds)

private:
    std::unordered_map<int, Shared<engine::AudioClip>> ui_sound_map;
};

}  // namespace tarnhold
