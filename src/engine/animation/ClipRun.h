#pragma once

#include <algorithm>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Motion.h"

namespace tarnhold::engine {

// One clip on its way through time, and the nodes that it moves.
class ClipRun {
public:
    ClipRun() = default;
    ClipRun(Shared<const AnimationClip> clip, Ref<Node> below);

    explicit operator bool() const { return clip != nullptr; }
    bool ended() const { return !clip->loop && reached(clip->length); }

    // Without the cues of the part that is left out.
    void jump(double to);
    // Sends the cues that it passes, in order, for as long as `goes_on` answers so. What is left of the time is handed
    // back when the clip has ended.
    template <class F>
    double advance(double seconds, F&& goes_on) {
        time += seconds;
        while (goes_on()) {
            const bool turns = clip->loop && clip->length > 0 && reached(clip->length);
            if (_next_cue < clip->cues.size() && (turns || reached(clip->cues[_next_cue].time))) {
                send(clip->cues[_next_cue++]);
            } else if (turns) {
                time = std::max(0.0, time - clip->length);
                _next_cue = 0;
            } else {
                if (!ended()) return 0;
                const double left = std::max(0.0, time - clip->length);
                time = clip->length;
                return left;
            }
        }
        return 0;
    }
    // Writes what the tracks show now.
    void show() const;
    // Writes what the nodes showed before.
    void restore() const;

    // Many small steps add up to a little less than their sum.
    static constexpr double rounding = 1e-6;
    bool reached(double at) const { return time >= at - rounding; }

    Shared<const AnimationClip> clip;
    double time = 0;

private:
    struct Target {
        Ref<Node> node;
        Ref<Component> component;  // that has the property
    };
    void send(const ClipCue& cue) const;

    Ref<Node> _below;
    std::vector<Target> _targets;  // of each track
    std::vector<ClipTrack::Key> _before;
    std::size_t _next_cue = 0;
};

// Throws FormatError for a track whose node isn't there, and for a cue that no registered class listens to.
void checkClip(const AnimationClip& clip, const Node& below);

// For where no clip is written: a state without tracks that sends the cues which the owners of an animator or timeline
// ask for (see CUES), spread evenly, the last at its end. Owners are the components on its node, and those above with a
// field that refers to it. An empty state stands for the name of that field.
Shared<AnimationClip> makeClip(const Motion& animated, const std::string& state, double length);
// Whether an owner asks for cues of this state.
bool hasCues(const Motion& animated, int state_hash, std::string* name = nullptr);

}  // namespace tarnhold::engine
