#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// Tells a member of the rubies that the day has brought.
class UIMembershipReward : public UIWindow<UIMembershipReward> {
public:
    Ref<Text> text_title, text_day_ruby;

    static Shared<UserShopMemberShip> runningMembership();

    using UIWindow::Show;
    // At once, where there is something to tell.
    void Show(const Shared<UserShopMemberShip>& membership);
    // As soon as the lobby is free.
    void Check_N_Show();
    void OnBtnClose() { Hide(); }

    FIELDS(UIMembershipReward, text_title, text_day_ruby)
    BUTTONS(UIMembershipReward, OnBtnClose)

private:
    // False when none of the granted days has a reward.
    bool showGranted(const UserShopMemberShip& membership);
    Routine showWhenFree();
};

}  // namespace tarnhold
