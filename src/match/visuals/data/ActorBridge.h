#pragma once

#include "match/visuals/data/ActorData.h"

namespace tarnhold {

// On a child with an animator: hands its cues to the actor.
class ActorBridge : public Component {
public:
    Ref<ActorData> target_ad;
    FIELDS(ActorBridge, target_ad)

    void PlaySound(const Shared<engine::Asset>& clip);
    void PlayAudio_Event(const std::string& name);
    void OnProcessAnimation(int index);
    void SpawnEffect();
    CALLS(ActorBridge, PlaySound, PlayAudio_Event, OnProcessAnimation, SpawnEffect)
};

// The same for sounds, to any node.
class AnimationEventListener : public Component {
public:
    Ref<Node> target_object;
    FIELDS(AnimationEventListener, target_object)

    void PlaySound(const Shared<engine::Asset>& clip);
    void PlaySoundRandom(const CueEvent& event);
    CALLS(AnimationEventListener, PlaySound, PlaySoundRandom)
};

}  // namespace tarnhold
