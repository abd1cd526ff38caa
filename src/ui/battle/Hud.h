#pragma once

#include <cmath>
#include <initializer_list>
#include <string>

#include "app/sound/SoundControl.h"
#include "core/time/FrameTime.h"
#include "engine/objects/Node.h"
#include "refdata/battle/RefActor.h"

// What all widgets of a match do alike.

namespace tarnhold {

struct SeenRevision {
    int& seen;
    int now;
};

// Whether one of the counters has moved; all of them count as seen afterwards.
inline bool takeRevisions(std::initializer_list<SeenRevision> revisions) {
    bool moved = false;
    for (const SeenRevision& revision : revisions) moved |= std::exchange(revision.seen, revision.now) != revision.now;
    return moved;
}

inline bool takeRevision(int& seen, int now) {
    return takeRevisions({{seen, now}});
}

// 0 for none
int revisionOf(const auto& link) {
    return link ? link->getRevision() : 0;
}

// As a countdown shows them: a second that has begun counts.
inline int secondsLeft(int frames) {
    return toInt32(std::ceil(FrameTime::FrameToTime(frames)));
}

inline void playHudSound(const std::string& group, engine::Ref<engine::Node> place = {}) {
    SoundControl::PlayGroupSound("snd_ui_ingame." + group, place);
}

// A group of the actor's own sounds, such as ".v_set". Most have only a few of them.
inline void playActorVoice(const RefActor& actor, const std::string& line, engine::Ref<engine::Node> place = {}) {
    const std::string& path = actor.snd_data;
    if (!path.empty()) SoundControl::PlayGroupSound(path.substr(path.rfind('/') + 1) + line, place);
}

}  // namespace tarnhold
