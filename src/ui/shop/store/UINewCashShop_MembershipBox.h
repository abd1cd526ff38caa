#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// The pass or the ruby membership, on the shop's second page.
class UINewCashShop_MembershipBox : public Component {
public:
    static constexpr int membership_battlepass = 1, membership_ruby = 2;

    int membership_type = -1;
    Ref<Text> txt_title, txt_desc, txt_price, txt_remain_time, base_desc;
    std::vector<Ref<Text>> txt_extra_amount;  // at once, and each day
    Ref<UISaleItem> sale_item;
    Ref<Node> root_runtime_info;  // while the player is a member
    Ref<Text> remain_time_next_buy;

    void Setup();
    void Check_N_Refresh();
    void OnBtnBuy();

    FIELDS(UINewCashShop_MembershipBox, membership_type, txt_title, txt_desc, txt_price, txt_remain_time, base_desc,
           txt_extra_amount, sale_item, root_runtime_info, remain_time_next_buy)
    BUTTONS(UINewCashShop_MembershipBox, OnBtnBuy)

private:
    bool showRubyMembership();
    void showBattlePass();
};

}  // namespace tarnhold
