#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The badge of the adventure tab, and the bubble that invites the player there.
class UIMenu_Button_SingleMode : public UISingleton<UIMenu_Button_SingleMode> {
public:
    Ref<Node> tr_challenge_noti, tr_bubble;

    void InitUserData() override;
    void UpdateState() { RefreshChallengeNoti(false); }
    // Once it has gone, it stays away until midnight.
    void RefreshChallengeNoti(bool compulsion);
    // The player has come to the tab.
    void putChallengeNotiAway();
    void RefreshBubbleFreeHero();
    void OnBtnBubbleFreeHero();

    FIELDS(UIMenu_Button_SingleMode, tr_challenge_noti, tr_bubble)
    BUTTONS(UIMenu_Button_SingleMode, OnBtnBubbleFreeHero)

private:
    bool confirm_tootip = false;
};

}  // namespace tarnhold
