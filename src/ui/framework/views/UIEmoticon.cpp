/*
 * Plays an emoticon's animation with its sound, its own clip or else the default one, and passes
 * the end of the start animation on to the owner.
 */
#include "ui/framework/views/UIEmoticon.h"

#include "app/sound/SoundControl.h"
#include "core/constants/PresentationConst.h"
#include "engine/animation/Animator.h"

namespace tarnhold {

void UIEmoticon::Init() {
    std::ranges::fill(list_constraint, 0.0f);
}

void UIEmoticon::SetIdle() {
    fire(animator, "idle");
}

void UIEmoticon::PlayEmoticon() {
    fire(animator, "start");
    if (play_audio)
        SoundControl::PlayUISound(play_audio, 1);
    else
        SoundControl::PlayUISound(Const::UISound_Default_Cute_Touch, 5);
}

void UIEmoticon::OnAnimationProcess(int step) {
    // Other steps are ignored, so "end" and the owner's message come with step 1 alone.
    if (step != 1) return;
    fire(animator, "end");
    if (owner) send(owner, "OnAnimationProcess", step);
}

}  // namespace tarnhold
