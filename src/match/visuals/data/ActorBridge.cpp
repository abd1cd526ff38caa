/*
 * Passes animation cues on as messages to the node that is linked as the target; without a target
 * the cue is dropped.
 */
#include "match/visuals/data/ActorBridge.h"

namespace tarnhold {

void ActorBridge::PlaySound(const Shared<engine::Asset>& clip) {
    if (target_ad) send(target_ad->node(), "PlaySound", clip);
}

void ActorBridge::PlayAudio_Event(const std::string& name) {
    if (target_ad) send(target_ad->node(), "PlayAudio_Event", name);
}

void ActorBridge::OnProcessAnimation(int index) {
    if (target_ad) send(target_ad->node(), "OnProcessAnimation", index);
}

void ActorBridge::SpawnEffect() {
    if (target_ad) send(target_ad->node(), "SpawnEffect");
}

void AnimationEventListener::PlaySound(const Shared<engine::Asset>& clip) {
    if (target_object) send(target_object, "PlaySound", clip);
}

void AnimationEventListener::PlaySoundRandom(const CueEvent& event) {
    // Sent under another name than the method's: the receiver has to answer to "AnimationEvent",
    // and gets the whole event.
    if (target_object) send(target_object, "AnimationEvent", event);
}

}  // namespace tarnhold
