#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

class UICashShop_DailyItem;
class UICashShop_GuildItem;

// The shop's page with the wares of the day and those of the guild. The server chooses them.
class UICashShop_DailyCorner : public Component {
public:
    static constexpr int basic_slot_count = 3;

    Ref<Text> refresh_remain_time_daily, refresh_remain_time_guild, txt_token_value, txt_no_guild_wares;
    Ref<Node> _root_daily_items, _root_guild_shop_items, rt_tooltip_pivot;
    Ref<UICashShop_DailyItem> _item_slot_source;
    Ref<UICashShop_GuildItem> _guild_item_slot_source;
    float item_sequence_show_delay = 0.05f, item_row_count = 3;
    float _board_scale = 1;  // of the slots after the basic ones

    // The shop's; none before that is set up.
    static Ref<UICashShop_DailyCorner> instance();

    // Builds what is stale, and lets the slots appear.
    void Setup();
    void ForceRefreshDailySingle();
    void Invalidate() { ForceRefreshDailySingle(); }
    // Revisions begin anew with each login.
    void forgetRevisions() { singles_revision = gtoken_revision = 0; }
    void SetupDailyItems();
    void SetupGuildItems();
    void ShowItems();
    void ShowGuildShopItems();
    void RefreshPartBuild(Ref<UICashShop_GuildItem> slot);
    void SetTextTokenValue();
    bool IsLockDailySlot(int index) const;
    void OnOpenTooltipGuildToken();
    void OnCloseTooltip();
    void onFrame() override;

    // ---- the rules of the daily slots
    static int cfg_daily_slot_open_count();
    static bool IsLockSlot(const UserShopDailyProductSlot& row);
    static int GetUnlockConditionLevel(int slot_id);
    static bool GetUnlockPaymentInfo(int slot_id, int& payment_type, int& payment_ref_id, int& payment_amount);
    static int GetDailyBoardIndex(int slot_id) { return slot_id < basic_slot_count ? 0 : slot_id - 2; }
    static Color lockColor(int slot_id);
    // What a slot brings; all but the first may be empty.
    static std::string GetInformLevel1(int slot_id);
    static std::string GetInformLevel2(int slot_id);
    static std::string GetInformLevel3(int slot_id);
    static std::string GetInformLevel4(int slot_id);

    FIELDS(UICashShop_DailyCorner, refresh_remain_time_daily, refresh_remain_time_guild, txt_token_value,
           txt_no_guild_wares, _root_daily_items, _root_guild_shop_items, rt_tooltip_pivot, _item_slot_source,
           _guild_item_slot_source, item_sequence_show_delay, item_row_count, _board_scale)
    BUTTONS(UICashShop_DailyCorner, OnOpenTooltipGuildToken)

private:
    void build();
    float showDelay(int place) const {
        return item_sequence_show_delay * std::fmod(static_cast<float>(place), item_row_count);
    }

    int singles_revision = 0, gtoken_revision = 0;  // 0: stale
    PooledRows<UICashShop_DailyItem> _list_shop_items;
    PooledRows<UICashShop_GuildItem> _list_guild_shop_items;
};

}  // namespace tarnhold
