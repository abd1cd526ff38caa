/*
 * Declares the popup that lists the claimable raid rewards and the row it makes for each of them.
 * It opens only with a callback, which lets the opener refresh itself after a claim. The popup
 * borrows the account bar while it is shown and returns it in onDisabled, so each way of closing
 * goes through the same clean-up.
 */
#pragma once

#include <functional>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
struct RefGuildMatchRaidReward;
struct RewardDataSetForClient;

class UIGuildHuntingRewardSlot : public Component {
public:
    Ref<Image> icon_reward;
    Ref<Text> reward_amount;

    void Setup(const Row<RefGuildMatchRaidReward>& reward);

    FIELDS(UIGuildHuntingRewardSlot, icon_reward, reward_amount)
};

// The rewards of the cleared stages on which the player has fought. One request claims them all.
class UIGuildHuntingRewardAvaliables : public UIWindow<UIGuildHuntingRewardAvaliables> {
public:
    Ref<ScrollView> content_scroll;
    // The template from which Show adds one row for each reward.
    Ref<UIGuildHuntingRewardSlot> reward_slot_source;
    Ref<Button> btn_claim_all;
    Ref<Node> move_icon_template, exist_reward, not_exist_reward;

    void Show() override;  // refused
    // The callback comes after a claim.
    void Show(std::function<void()> callback);

    void OnBtnClaimAll();
    void OnOpenProfile();
    void OnOpenShop();
    void OnBtnClose() { Hide(); }
    void onDisabled() override;

    FIELDS(UIGuildHuntingRewardAvaliables, content_scroll, reward_slot_source, btn_claim_all, move_icon_template,
           exist_reward, not_exist_reward)
    BUTTONS(UIGuildHuntingRewardAvaliables, OnBtnClaimAll, OnBtnClose)
    CALLS(UIGuildHuntingRewardAvaliables, OnOpenProfile, OnOpenShop)

private:
    void liftAccountBar();
    void onClaimed(const MsgPackMessage& answer);
    Routine StartShowObtainPackage(Shared<RewardDataSetForClient> rewards);

    PooledRows<UIGuildHuntingRewardSlot> lst_build_slots;
    // Runs once the claim is answered, while the gains are still being shown, and not when the
    // popup closes. It may be empty.
    std::function<void()> result_callback;
    // The second flag has a meaning only while the first is set: it says that the bar was closed
    // before this popup raised it.
    bool _holds_account_hud = false, need_hide_account_hud = false;
};

}  // namespace tarnhold
