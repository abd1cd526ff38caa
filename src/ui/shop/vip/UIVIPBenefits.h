/*
 * Declares the view that leafs through VIP levels, with the row for one benefit and the slot for
 * one reward. Rows come from a hidden template and are rebuilt for each level, while the two slots
 * are fixed parts that are refilled. Callers choose the level through Setup; afterwards the view
 * follows the VIP manager's revision by itself.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

struct RefVIPBenefits;

// Closed cannot be taken, Activate waits to be taken, and Rewarded has been taken.
enum class VIPRewardState : int { Closed, Activate, Rewarded };
enum class VIPBenfitType : int {
    victory_gold_max,
    season_point,
    battlepass_mission,
    daily_product_slot,
    coop_ticket_max,
    coop_refiil_speed,
    safebox_time_max
};

class UIVipBenefitItem : public Component {
public:
    // Daily product slots that count as no benefit; showBenefits lists only what goes beyond them.
    static constexpr float daily_product_default_slot_count = 6;

    Ref<Node> prefix_common, prefix_new;
    Ref<Text> title_string, value_string;

    void Setup(VIPBenfitType type, float value, bool is_new);
    void SetupEmpty();

    FIELDS(UIVipBenefitItem, prefix_common, prefix_new, title_string, value_string)
};

// Leafs through the VIP levels: what each brings, and its two rewards.
class UIVIPBenefits : public Component {
public:
    struct RewardSlot {
        Ref<Button> root;
        Ref<Image> board, icon;
        Ref<Text> title, amount;
        Ref<Node> rewarded_deco;
        FIELDS(RewardSlot, root, board, icon, title, amount, rewarded_deco)

        void SetupRewardItem(int reward_type, int ref_id, int count);
        // Call it after SetupRewardItem or clear, as clear sets Closed.
        void set_reward_state(VIPRewardState state);
        void clear();

        // Whether the last SetupRewardItem could name its reward; an empty name counts too.
        bool is_valid = false;
        VIPRewardState reward_state = VIPRewardState::Closed;
    };

    Ref<Node> content_root;
    Ref<UIVipBenefitItem> item_source;
    RewardSlot daily_reward, special_reward;
    Ref<Text> next_activate_remain_time, rank_title;
    Ref<Button> btn_pre_level, btn_next_level;
    Ref<Node> mark_of_lower_level;  // the gift of one waits

    void Setup(int level);
    int view_vip_level() const { return _view_vip_level; }
    void OnRefreshRankUpReward();
    void RefreshDailyRewardable();
    static void PostRefreshMaterial(Ref<Node> from, bool normal) { setGray(from, !normal); }
    Routine MoveEffectStart_(int reward_type, int amount);
    void onFrame() override;

    // Relies on the arrow being hidden when the neighbouring level has no row, since Setup does
    // not check.
    void OnBtnViewPreLevel() { Setup(_view_vip_level - 1); }
    void OnBtnViewNextLevel() { Setup(_view_vip_level + 1); }
    void OnBtnDailyRewardGet();
    void OnBtnSpecialRewardGet();

    FIELDS(UIVIPBenefits, content_root, item_source, daily_reward, special_reward, next_activate_remain_time,
           rank_title, btn_pre_level, btn_next_level, mark_of_lower_level)
    BUTTONS(UIVIPBenefits, OnBtnViewPreLevel, OnBtnViewNextLevel, OnBtnDailyRewardGet, OnBtnSpecialRewardGet)

private:
    void showBenefits(const RefVIPBenefits& level, const RefVIPBenefits* before);
    // The answer handler that both reward buttons share.
    std::function<void(const MsgPackMessage&)> collecting();

    PooledRows<UIVipBenefitItem> item_list;
    // -1 until the first Setup, and onFrame does nothing until then.
    int _view_vip_level = -1;
    // The revision last drawn; a difference from the manager's makes onFrame call Setup again.
    int applyRevision = -1;
};

}  // namespace tarnhold
