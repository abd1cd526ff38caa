/*
 * Runs several clips against one clock, _time. play builds a ClipRun for each clip, move shifts
 * the clock and takes the runs along, and stop rewinds it and tells the listeners. Cues sent on
 * the way can call back into play or stop, so move checks again and again whether the play it
 * began with still goes on.
 */
#include "engine/animation/Timeline.h"

#include <algorithm>

#include "core/base/Error.h"
#include "engine/objects/Node.h"
#include "engine/scene/FieldValue.h"

namespace tarnhold::engine {

// Built anew at each play, and set to _time because play may begin in the middle after setTime.
void Timeline::begin() {
    _runs.clear();
    for (const Shared<AnimationClip>& clip : clips) _runs.emplace_back(clip, node());
    if (clips.empty()) _runs.emplace_back(makeClip(*this, "", made_length), node());
    for (ClipRun& run : _runs) run.jump(_time);
}

void Timeline::play() {
    if (_playing) return;
    if (_time >= length()) _time = 0;
    _playing = true;
    ++_plays;
    begin();
}

void Timeline::stop() {
    // A second stop does nothing, so `stopped` is sent once for each play. The clock is rewound
    // before that, so a listener that calls play starts from the beginning.
    if (!std::exchange(_playing, false)) return;
    _time = 0;
    stopped();
}

void Timeline::setTime(double time) {
    _time = std::clamp(time, 0.0, length());
    for (ClipRun& run : _runs) run.jump(_time);
}

double Timeline::length() const {
    double length = clips.empty() ? made_length : 0;
    for (const Shared<AnimationClip>& clip : clips) length = std::max(length, clip->length);
    return length;
}

void Timeline::mute(std::string_view track, bool muted) {
    // Erased first in either case, so a track is listed once however often it is muted.
    std::erase(_muted, track);
    if (muted) _muted.emplace_back(track);
}

void Timeline::skipToEnd() {
    // The rest of the way goes in unscaled by speed; move then finds the end reached and stops.
    if (_playing) move(length() - _time);
}

void Timeline::advance(double seconds) {
    if (_playing) move(seconds * speed);
}

// A cue on the way may stop it, or play it anew: then this way ends.
void Timeline::move(double seconds) {
    const Ref<Timeline> self = this;
    // A cue that stops and replays leaves _playing true; only the changed count shows that this
    // play is over.
    const int play = _plays;
    const auto goes_on = [&] { return self && _playing && _plays == play; };
    _time += seconds;
    for (std::size_t i = 0; i < _runs.size() && goes_on(); ++i) {
        if (std::find(_muted.begin(), _muted.end(), _runs[i].clip->name) != _muted.end()) {
            _runs[i].jump(_time);  // it keeps up in silence
            continue;
        }
        _runs[i].advance(seconds, goes_on);
        if (goes_on()) _runs[i].show();
    }
    if (goes_on() && _time >= length() - ClipRun::rounding) stop();
}

void Timeline::onLoaded() {
    for (const Shared<AnimationClip>& clip : clips) checkClip(*clip, *node());
}

void Timeline::onEnabled() {
    Motion::onEnabled();
    if (starts_itself) play();
}

bool Timeline::onMember(std::string_view name, const JsonValue& value) {
    if (name == "auto") {
        setFieldValue(fieldType<bool>(), &starts_itself, value);
        return true;
    }
    const auto* tracks = std::get_if<Shared<JsonValue::Map>>(&value.content);
    if (name != "tracks" || !tracks) return false;
    for (const auto& [track, clip] : **tracks) clips.push_back(readClip(track, clip));
    return true;
}

}  // namespace tarnhold::engine
