/*
 * Finds a language's voice clips by the nameHash of their names, using a map built once in
 * onCreated.
 */
#include "app/sound/VoiceClipContainer.h"

#include "core/base/Hash.h"

namespace tarnhold {

void VoiceClipContainer::onCreated() {
    // Empty entries are skipped; of two equal names, emplace keeps the first.
    for (const auto& clip : ui_sounds)
        if (clip) ui_sound_map.emplace(nameHash(clip->name), clip);
}

Shared<engine::AudioClip> VoiceClipContainer::FindUISound(int id) const {
    const auto found = ui_sound_map.find(id);
    return found == ui_sound_map.end() ? nullptr : found->second;
}

}  // namespace tarnhold
