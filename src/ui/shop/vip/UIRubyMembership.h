#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// For developers: the state of the membership, and a way to buy it. The store's bridge delivers the purchase.
class UIRubyMembership : public UIWindow<UIRubyMembership> {
public:
    Ref<Text> text_desc_1, text_desc_2, text_desc_3;
    Row<RefPurchaseInfo> _ref_purchase;  // whose requirements hold, if any

    void Show() override;
    // True while the player may not buy yet.
    bool CheckBuyLimit(bool show_msg) const;
    Ref<UICashShop_Item> membership_ruby() const;
    void GetDayReward() {}
    void OnBtnBuy();
    void OnBtnClose() { Hide(); }

    FIELDS(UIRubyMembership, text_desc_1, text_desc_2, text_desc_3)
    BUTTONS(UIRubyMembership, OnBtnBuy, OnBtnClose)
};

}  // namespace tarnhold
