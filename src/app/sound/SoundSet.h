#pragma once

#include <string>
#include <vector>

#include "core/base/OrderedMap.h"
#include "engine/objects/FieldTypes.h"
#include "engine/sound/AudioClip.h"

namespace tarnhold {

// The sounds of an actor or of a part of the interface. A group plays one of its clips at random.
struct SoundSet : engine::Asset {
    OrderedMap<std::string, std::vector<Shared<engine::AudioClip>>> groups;
    FIELDS(SoundSet, groups)
};

}  // namespace tarnhold
