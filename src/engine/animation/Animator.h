#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Hash.h"
#include "engine/animation/ClipRun.h"
#include "engine/animation/Motion.h"
#include "engine/objects/HandlerList.h"

namespace tarnhold::engine {

// Plays the clip of the state that a trigger of the same name has called. States without a clip last 0.3 s and send the
// cues that its owners ask for. It begins with "default".
class Animator : public Motion {
public:
    static constexpr bool acts_below = true;
    static constexpr double made_length = 0.3;

    // Triggers, states and parameters go by name or by its hash. Those that it doesn't know are ignored, and all while
    // the node is inactive.
    void setTrigger(std::string_view name) { setTrigger(nameHash(name)); }
    void setTrigger(int id);
    void resetTrigger(std::string_view name) { resetTrigger(nameHash(name)); }
    void resetTrigger(int id) { std::erase(_triggers, id); }
    void setFloat(std::string_view name, float value) { setFloat(nameHash(name), value); }
    void setFloat(int id, float value);
    void setBool(std::string_view name, bool value) { setFloat(name, value ? 1.0f : 0.0f); }
    void setBool(int id, bool value) { setFloat(id, value ? 1.0f : 0.0f); }
    float getFloat(std::string_view name) const { return getFloat(nameHash(name)); }
    float getFloat(int id) const;
    bool getBool(std::string_view name) const { return getFloat(name) != 0; }
    bool getBool(int id) const { return getFloat(id) != 0; }
    // Whether a file or the cues of its owners name it.
    bool has(std::string_view name) const { return has(nameHash(name)); }
    bool has(int id) const;

    // Enters a state at this share of its length, without the cues of the part before.
    void play(std::string_view state, int layer = 0, float at = 0) { play(nameHash(state), layer, at); }
    void play(int state, int layer = 0, float at = 0);
    // As it was when the node became active: first pose, no triggers, no parameters.
    void rebind();

    // Seconds of the state that a waiting trigger will enter, else of the present one.
    float nextLength(int layer = 0) const;
    const std::vector<Shared<AnimationClip>>& clips() const { return states; }
    int layerIndex(std::string_view name) const;   // -1: there is none
    void setLayerWeight(int layer, float weight);  // at 0 it shows nothing

    float speed = 1;
    HandlerList<int, int> entered;  // the hash of the state's name, and the layer

    void advance(double seconds) override;
    void onLoaded() override;
    void onEnabled() override;
    void onHidden() override { rebind(); }
    bool onMember(std::string_view name, const JsonValue& value) override;

    FIELDS(Animator, states, speed)

private:
    struct Playing {
        ClipRun run;
        float weight = 1;
        int entries = 0;
    };
    Shared<AnimationClip> clipOf(int state) const;  // none for a state that it doesn't know
    void enter(Shared<const AnimationClip> clip, int state, int layer, double at);
    void advance(int layer, double seconds);

    std::vector<Shared<AnimationClip>> states;
    std::vector<int> _triggers;
    std::map<int, float> _parameters;
    std::map<int, Playing> _layers;  // none is ever removed: a cue may rebind while its layer runs
    std::vector<ClipRun> _touched;   // the first of each clip, with what the nodes showed before
};

// For animators that may be missing.
inline void fire(Ref<Animator> animator, std::string_view trigger) {
    if (animator) animator->setTrigger(trigger);
}
inline void fire(Ref<Animator> animator, int trigger) {
    if (animator) animator->setTrigger(trigger);
}

}  // namespace tarnhold::engine
