/*
 * Lists the raid rewards that the player can claim and claims them all with one request. After the
 * answer the cached list is reset, the gains are shown by a routine that hides the popup at its
 * end, and the opener's callback runs. While open, the popup raises the shared account bar above
 * itself and remembers whether it opened the bar, so that it can put things back when it is
 * disabled.
 */
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {

void UIGuildHuntingRewardAvaliables::Show() {
    throw Error("Call Show With callback!");
}

void UIGuildHuntingRewardAvaliables::Show(std::function<void()> callback) {
    UIWindow::Show();
    liftAccountBar();
    result_callback = std::move(callback);
    lst_build_slots.clear();
    for (const auto& reward : GuildHuntingSystem::GetRewardables())
        lst_build_slots.add(reward_slot_source, content_scroll->content)->Setup(reward);
    setShown(exist_reward, !lst_build_slots.empty());
    setShown(not_exist_reward, lst_build_slots.empty());
}

void UIGuildHuntingRewardAvaliables::liftAccountBar() {
    // Show may be called again while the bar is held. Without this return the bar, already opened
    // by the first call, would look as if it had been open before, and would not be hidden at the
    // end.
    if (std::exchange(_holds_account_hud, true)) return;
    const Ref<UIAccount> bar = UIAccount::instance();
    need_hide_account_hud = !bar->isOpen();
    setShown(bar, true);
    bar->SetSortingOrder(engine::Layer::PuppetOverlay, 10);
}

void UIGuildHuntingRewardAvaliables::onDisabled() {
    const Ref<UIAccount> bar = UIAccount::instance();
    // The flag is cleared in the test itself, so the bar is restored once for each lift and not
    // when this popup never held it. The bar may also be gone already.
    if (!std::exchange(_holds_account_hud, false) || !bar) return;
    bar->RestoreLayer();
    // The bar is hidden only if this popup had opened it and the raid window is still shown.
    if (need_hide_account_hud && UIGuildHunting::isShown()) setShown(bar, false);
}

// ---- claiming

void UIGuildHuntingRewardAvaliables::OnBtnClaimAll() {
    // With nothing to claim, the button just closes the popup and no request is sent.
    if (!GuildHuntingSystem::is_remain_reward()) return Hide();
    HttpClient::Guild_Match_Raid_ClearReward(
        underLock(this, {.refused = tellFailureAnd([this] { Hide(); }),
                         .then = [this](const MsgPackMessage& answer) { onClaimed(answer); }}));
}

void UIGuildHuntingRewardAvaliables::onClaimed(const MsgPackMessage& answer) {
    GuildHuntingSystem::ResetBuildedRewards();  // before the opener asks for them again
    const auto rewards = rewardsOf(answer);
    // The routine runs on the engine's root and not on the popup, so it doesn't depend on the
    // popup staying enabled. An answer without rewards becomes an empty set, as the routine reads
    // its fields unchecked.
    start(engine::root(), StartShowObtainPackage(rewards ? rewards : makeShared<RewardDataSetForClient>()));
    if (result_callback) result_callback();
}

Routine UIGuildHuntingRewardAvaliables::StartShowObtainPackage(Shared<RewardDataSetForClient> rewards) {
    namespace Reward = GameConst::RewardType;
    const Ref<UIGuildHuntingRewardAvaliables> popup = this;
    std::vector<UIRewardRoot::MoveInfo> flights;
    // Each kind with a positive amount gets one flight. With 500 gold, no cash and 3 guild tokens
    // there are two.
    for (const auto& [type, amount] : {std::pair{Reward::gold, toInt32(rewards->reward_gold)},
                                       {Reward::cash, toInt32(rewards->reward_cash)},
                                       {Reward::guild_token, rewards->reward_guild_token}})
        if (amount > 0) flights.emplace_back(type, 0, amount, move_icon_template);
    // Tickets fly as a single icon with the amount 1, however many there are; the opened card
    // packs below do the same.
    if (!rewards->array_card_ticket.empty()) flights.emplace_back(Reward::card_ticket, 0, 1, move_icon_template);
    if (!rewards->array_card_pack_unpack_result.empty())
        flights.emplace_back(Reward::unpack_card_pack, 0, 1, move_icon_template);
    co_await UIRewardRoot::present(std::move(flights), rewards);
    // The popup may have been destroyed during the wait, so the reference is tested again.
    if (popup) popup->Hide();
}

// ---- the account bar leads elsewhere

void UIGuildHuntingRewardAvaliables::OnOpenProfile() {
    Hide();
    if (UIGuildHunting::isShown()) UIGuildHunting::instance()->OnBtnClose();
}

void UIGuildHuntingRewardAvaliables::OnOpenShop() {
    TurnOnManager::StackClear();
    // Must come before Hide: onDisabled reads this flag, and the bar has to stay when the player
    // goes to the shop.
    need_hide_account_hud = false;
    Hide();
}

void UIGuildHuntingRewardSlot::Setup(const Row<RefGuildMatchRaidReward>& reward) {
    if (!reward) return;
    Icons::GetPaymentIcon(reward->clear_reward_type, reward->clear_reward_ref_id, into(icon_reward));
    reward_amount->text = grouped(reward->clear_reward_amount);
}

}  // namespace tarnhold
