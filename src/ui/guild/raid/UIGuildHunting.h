/*
 * Shows the running raid as a window of stage tiles. Each tile keeps the map, boss and reward rows
 * of its slot, and the deck window opened for a stage reads the first two from the tile, so a tile
 * must be set up before it is handed on. The raid window is a single instance that the other raid
 * screens reach through instance(), to refresh it or to close it.
 */
#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct GuildMatchRaidSlot;
struct RefGuildMatchRaidBoss;
struct RefGuildMatchRaidMap;
struct RefGuildMatchRaidReward;

// One slot of the raid: its boss, the guild's progress against it, and the rewards.
class UIGuildHuntingStage : public Component {
public:
    struct RewardView {
        Ref<Node> root;
        Ref<Image> icon;
        Ref<Text> amount;

        // Only the root is switched, so icon and amount keep their last contents while the view is
        // hidden.
        void SetActive(bool active) { root->setActive(active); }
        void Setup(int reward_type, int reward_id, int reward_amount);

        FIELDS(RewardView, root, icon, amount)
    };

    Ref<Image> img_background;
    Ref<Text> txt_stage_title, txt_stage_join_member_count, txt_clear_ratio;
    Ref<Slider> sld_progress_ratio;
    RewardView reward_join, reward_completion;
    Ref<Node> root_completion_view;

    Shared<GuildMatchRaidSlot> current_slot;
    // UIGuildHuntingDeck::Show copies this row and takes the slot id from it. It also dereferences
    // the boss row below, so neither may be empty by then.
    Row<RefGuildMatchRaidMap> ref_raid_map;
    Row<RefGuildMatchRaidBoss> ref_raid_boss;
    Row<RefGuildMatchRaidReward> ref_raid_reward_info;

    // A slot that the guild doesn't have is hidden.
    void Setup(int slot_id);
    // No flag is kept beside the node: its active state is the answer, so switching the node
    // elsewhere changes what callers are told.
    bool ui_is_completion() const { return root_completion_view->active(); }
    void OnSelect();

    FIELDS(UIGuildHuntingStage, img_background, txt_stage_title, txt_stage_join_member_count, txt_clear_ratio,
           sld_progress_ratio, reward_join, reward_completion, root_completion_view)
    BUTTONS(UIGuildHuntingStage, OnSelect)

private:
    void SetupRewardAndProgressInform();
    void showCompletion(bool completed);
};

// The running raid: the player's standing and tickets, and its stages.
class UIGuildHunting : public UIWindow<UIGuildHunting> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> main_pivot, loading_indicator;
    Ref<Text> txt_remain_time, txt_hunting_round;
    Ref<Image> icon_name_tag, icon_user_profile;
    Ref<Text> txt_user_name, txt_guild_name, txt_guild_rank, txt_accumulate_point;
    Ref<Text> txt_ticket_count, txt_buy_payment_amount, txt_remain_buyable;
    Ref<Button> btn_buy_ticket;
    Ref<Image> icon_buy_payment_type;
    // Slot 3 is stages[2]. Slot ids therefore start at 1, and an id of 0 has no entry.
    std::vector<Ref<UIGuildHuntingStage>> stages;  // by slot - 1
    Ref<Animator> anim;

    void Show() override;
    // The deck window calls this after closing itself, once a refresh has shown that its stage
    // can't be fought any more.
    void ShowUpdate();
    void OnSelectStage(Ref<UIGuildHuntingStage> stage);

    void OnBtnRefreshAll();
    void OnBtnForceNeedUpdate();
    void OnBtnRewardInfomation();
    void OnBtnRankingTable();
    void OnBtnBuyTicket();
    // The reward popup calls this as well when its account bar leads to the profile, so it must
    // not depend on a press of this window's own button.
    void OnBtnClose();
    void onFrame() override;

    FIELDS(UIGuildHunting, background, main_pivot, loading_indicator, txt_remain_time, txt_hunting_round, icon_name_tag,
           icon_user_profile, txt_user_name, txt_guild_name, txt_guild_rank, txt_accumulate_point, txt_ticket_count,
           txt_buy_payment_amount, txt_remain_buyable, btn_buy_ticket, icon_buy_payment_type, stages, anim)
    BUTTONS(UIGuildHunting, OnBtnRefreshAll, OnBtnForceNeedUpdate, OnBtnRewardInfomation, OnBtnRankingTable,
            OnBtnBuyTicket, OnBtnClose)

private:
    void refresh(bool force);
    void SetupUserProfile();
    void RefreshRemainTime();
    void askForReset();
    void RefreshActivityState();
    void RefreshRemainTicket();
    void BuildStage();
    void RefreshSlotSequence();
    Routine ShowAccountHudForBuyTicket(Ref<UIPopup> popup);
    void buyTickets();

    bool wait_reset = false;  // the day's reset was asked for
    ScreenTimer reset_again;  // after a refusal
};

}  // namespace tarnhold
