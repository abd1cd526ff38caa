#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The badge that tells how much a purchase adds to the gifts for all purchases together.
class UIEventPackageReward : public Component {
public:
    Ref<Node> rtEventRewardRoot;
    Ref<Text> txt_amount;

    static bool IsEventTime_AccPaymentReward();
    void SetActive(bool value);
    void SetAmount(const std::string& txt);

    FIELDS(UIEventPackageReward, rtEventRewardRoot, txt_amount)
};

}  // namespace tarnhold
