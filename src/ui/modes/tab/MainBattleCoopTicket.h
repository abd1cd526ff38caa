/*
 * Declares the co-op ticket widget together with static readers for ticket limits, counts and
 * price, which work without an instance. The instance keeps copies of what it last drew, and those
 * copies are how it notices a change.
 */
#pragma once

#include <string>

#include "engine/Names.h"

namespace tarnhold {

// The co-op tickets that are left; without any, how many can be bought, or when the next ones come.
class MainBattleCoopTicket : public Component {
public:
    Color color_remain_ticket, color_over_ticket;
    Ref<Node> root_empty_remain, root_remain, btn_buy;
    Ref<Text> txt_remain_empty_charge_time, txt_remain_count;

    static int daily_chargable_max_ticket();
    static int daily_buy_limit();
    static int user_vip_benefit_daily_playable_count();
    // The configured daily maximum plus the VIP bonus: 10 and 5 give 15. It is what the display
    // shows after the slash, and holding more is possible.
    static int static_max_playable_count() {
        return daily_chargable_max_ticket() + user_vip_benefit_daily_playable_count();
    }
    static int remain_coop_ticket_count();
    static int remain_ticket_chargable_count();
    // Whether the waves of the player's next match bring gold.
    static bool paysForWaves();
    static void GetPurchaseInfo(int& payment_type, int& amount);

    void onEnabled() override { RefreshState(); }
    void onFrame() override;

    void RefreshState();
    void Refresh();
    void RefreshStateText();
    void RefreshStaticInfo();
    void RefreshRemainPlayable();
    void RefreshRemainTime();

    void OnBtnBuy();

    int remain_count() const { return _remain_count; }
    void set_remain_count(int count);
    int remain_buyable_count() const { return _remain_buyable_count; }
    void set_remain_buyable_count(int count);
    std::string color_remain_ticket_for_text() const;
    std::string color_over_ticket_for_text() const;

    FIELDS(MainBattleCoopTicket, color_remain_ticket, color_over_ticket, root_empty_remain, root_remain, btn_buy,
           txt_remain_empty_charge_time, txt_remain_count)
    BUTTONS(MainBattleCoopTicket, OnBtnBuy)

private:
    // The -1 equals no real ticket count, so the first frame with loaded data always refreshes,
    // even for a player with 0 tickets.
    int _remain_count = -1, _remain_buyable_count = 0;
    bool has_burning_unlimnit_ticket = false;
    // Cached by RefreshStaticInfo() and renewed when the VIP level changes.
    int max_playable = 0;
    // The VIP level that max_playable was worked out for; -1 forces the first calculation.
    int vip_revision = -1;
};

}  // namespace tarnhold
