#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct UserShopMemberShip;

class UIMembershipReward : public UnbuiltScreen<UIMembershipReward> {
public:
    using UIBase::Show;
    void Show(const Shared<UserShopMemberShip>& membership) { unbuilt("UIMembershipReward::Show"); }
    void Check_N_Show() { unbuilt("UIMembershipReward::Check_N_Show"); }
};

}  // namespace tarnhold
