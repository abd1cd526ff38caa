/*
 * Turns a card in steps: Init shows its back, FlipCard starts the animation after a delay, and the
 * animation's calls reveal the front and report the end.
 */
#include "ui/league/road/UICastleUnlockCard.h"

#include "ui/league/LeagueKit.h"
#include "ui/league/season/UIRankUp.h"

namespace tarnhold {

void UICastleUnlockCard::Init() {
    showOnly(tr_face, 0);
    setShown(tr_effect, false);
}

void UICastleUnlockCard::FlipCard(float start_delay, bool last) {
    is_last_card = last;
    engine::start(this, flipAfter(start_delay));
}

void UICastleUnlockCard::OnAnimationProcess(int index) {
    constexpr int turned = 1, ended = 3;
    if (index == turned) {
        showOnly(tr_face, 1);
        setShown(tr_effect, true);
    }
    // Only the last card takes the skip button away, so it stays while others are still turning.
    if (index == ended && is_last_card) UIRankUp::instance()->Acitve_SkipButton(false);
}

Routine UICastleUnlockCard::flipAfter(float delay) {
    if (delay > 0) co_await Seconds{delay};
    fire(animator, "rotate");
}

}  // namespace tarnhold
