/*
 * Declares a card with two faces whose animator calls back while it turns.
 */
#pragma once

#include <array>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Turns a newly unlocked card over.
class UICastleUnlockCard : public Component {
public:
    std::array<Ref<Node>, 2> tr_face;  // back, front
    Ref<Node> tr_effect;
    Ref<Animator> animator;
    // Set anew by each FlipCard, and read when the animation ends.
    bool is_last_card = false;

    void Init();
    void FlipCard(float start_delay, bool last);
    // Acts on 1, where the front appears, and on 3, the end; other indexes do nothing.
    void OnAnimationProcess(int index);

    FIELDS(UICastleUnlockCard, tr_face, tr_effect, animator)
    CALLS(UICastleUnlockCard, OnAnimationProcess)
    CUES("rotate: 1 3")

private:
    Routine flipAfter(float delay);
};

}  // namespace tarnhold
