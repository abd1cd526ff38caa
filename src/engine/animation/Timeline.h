#pragma once

#include <string>
#include <vector>

#include "engine/animation/ClipRun.h"
#include "engine/animation/Motion.h"
#include "engine/objects/HandlerList.h"

namespace tarnhold::engine {

// Plays all its tracks once, side by side. Without tracks it lasts 1 s and sends the cues that its owners ask for under
// the name of the field that refers to it.
class Timeline : public Motion {
public:
    static constexpr bool acts_below = true;

    void play();  // from where it stands; from the beginning once it has ended
    void stop();
    bool playing() const { return _playing; }
    double time() const { return _time; }
    void setTime(double time);
    double length() const;
    void mute(std::string_view track, bool muted = true);
    // To its end at once, with all cues on the way.
    void skipToEnd();
    void rebuild() {}  // mutes hold at once

    float speed = 1;
    HandlerList<> stopped;  // at the end, and by stop()

    void advance(double seconds) override;
    void onLoaded() override;
    void onEnabled() override;
    void onDisabled() override { stop(); }
    bool onMember(std::string_view name, const JsonValue& value) override;

    FIELDS(Timeline, clips, starts_itself, speed)

private:
    static constexpr double made_length = 1;
    void begin();
    void move(double seconds);

    std::vector<Shared<AnimationClip>> clips;
    bool starts_itself = false;  // at each activation
    std::vector<std::string> _muted;
    std::vector<ClipRun> _runs;
    double _time = 0;
    bool _playing = false;
    int _plays = 0;
};

}  // namespace tarnhold::engine
