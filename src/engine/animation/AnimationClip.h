#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/base/Ptr.h"
#include "core/codec/JsonObject.h"
#include "core/math/FloatVector.h"
#include "engine/assets/Asset.h"
#include "engine/objects/Operations.h"

namespace tarnhold::engine {

enum class Moved : std::uint8_t { x, y, z, turn, scale, alpha, color, fill, sprite, active };

// What one property of one node shows over time. Sprites and `active` change in steps, all others evenly.
struct ClipTrack {
    struct Key {
        double time = 0;
        Float4 value;  // the first number, or a colour
        Shared<Asset> asset;
    };
    std::string path;  // from the animator's node
    Moved what;
    std::vector<Key> keys;
};

// A message that an animation sends on its way, to its own node or, as "UIShop.OnOpened", to that screen.
struct ClipCue {
    double time;
    std::string operation;
    MessageValue value;
    Ref<Component> only;  // none: to the whole node
};

// How the nodes below an animator move in one of its states, or along a timeline.
class AnimationClip : public Asset {
public:
    double length = 0;
    bool loop = false;
    std::string layer;  // empty: the base
    std::string next;   // the state that follows
    std::vector<ClipTrack> tracks;
    std::vector<ClipCue> cues;  // by time
};

// {"length": 0.4, "next": "idle", "keys": {"board@scale": "0:0.8 0.3:1"}, "cues": "0.2 OnHalf 1; 0.4 OnShown"}
// Throws FormatError for what it doesn't understand.
Shared<AnimationClip> readClip(std::string name, const JsonValue& value);

}  // namespace tarnhold::engine
