/*
 * Shows one VIP level at a time: its benefits as a list of rows, and a daily and a special reward
 * with their states. Setup fills it all for a level, and onFrame calls Setup again when the VIP
 * manager's revision has moved on. Each reward slot is cleared, filled and then given its state,
 * in that order, because clearing also closes it. The two reward buttons send a request whose
 * answer opens the card pack window and refreshes both slots.
 */
#include "ui/shop/vip/UIVIPBenefits.h"

#include "refdata/battle/RefActor.h"
#include "refdata/shop/RefVIP.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {

void UIVipBenefitItem::Setup(VIPBenfitType type, float value, bool is_new) {
    const std::string number = grouped(value);
    // Each case supplies a title key and a finished value; the new or common prefix is chosen here
    // for them all.
    const auto show = [&](std::string_view title_key, std::string shown) {
        title_string->text = uiText(title_key);
        value_string->text = std::move(shown);
        setShown(prefix_new, is_new);
        setShown(prefix_common, !is_new);
    };
    switch (type) {
        using enum VIPBenfitType;
        case victory_gold_max:
            return show("VIP_BENEFITS_VICTORY_GOLD", "+ " + number + "%");
        case season_point:
            return show("VIP_BENEFITS_DESC_02", "+ " + number);
        case battlepass_mission:
            return show("VIP_BENEFITS_DESC_03", "+ " + number);
        case daily_product_slot:
            return show("VIP_BENEFITS_DESC_04", "+ " + number);
        case coop_ticket_max:
            return show("VIP_BENEFITS_COOP_TICKETS", "+ " + number);
        case coop_refiil_speed:
            return show("VIP_BENEFITS_DESC_06", uiText("TIME_STRING_MINUTE", number));
        case safebox_time_max:
            return show("EXPEDITION_GOLDMINE_OPTION_02", uiText("TIME_STRING_HOUR", number));
    }
}

void UIVipBenefitItem::SetupEmpty() {
    hideEach(prefix_common, prefix_new);
    title_string->text = uiText("VIP_NO_BONUS");
    value_string->text.clear();
}

// ---- a reward

void UIVIPBenefits::RewardSlot::SetupRewardItem(int reward_type, int ref_id, int count) {
    const auto card = reward_type == Reward::card ? shop::row<RefActor>(ref_id) : nullptr;
    const auto pack = reward_type == Reward::unpack_card_pack ? shop::row<RefCardPack>(ref_id) : nullptr;
    const bool money = reward_type == Reward::gold || reward_type == Reward::cash;
    // No value means that the reward cannot be shown, while an empty string means a valid reward
    // without a title, as with gold and cash. A card or pack whose row is missing stays without a
    // value.
    std::optional<std::string> name;
    if (money) name = "";
    if (card) name = StringManager::GetRarity(card->rarity);
    if (pack) name = StringManager::GetCardPackName(ref_id);
    if (reward_type == Reward::event_coin || reward_type == Reward::event_treasure)
        name = StringManager::GetEventCoinName(ref_id);
    if (reward_type == Reward::card_piece) name = StringManager::GetRewardString(reward_type, ref_id);
    if (reward_type == Reward::vip_package_piece || reward_type == Reward::vip_package_piece_mail)
        name = StringManager::GetVIPPieceItemTitle(ref_id);
    is_valid = name.has_value();
    if (!is_valid) return clear();

    shop::showUnlessEmpty(title, *name);
    // Random packs are counted in cards: 2 packs of 5 cards read x10, other packs x2. Gold and
    // cash go without the x.
    showText(amount, (money ? "" : "x") +
                         grouped(pack && shop::isRandomCardPack(*pack) ? count * shop::cardsInPack(ref_id) : count));
    shop::showPaymentIcon(icon, reward_type, ref_id);
    board->setEnabled(card != nullptr);
    // Frames count from 0 and rarities from 1, so rarity 3 takes frame 2.
    if (card) Icons::GetCardFrame(card->rarity - 1, into(board));
}

void UIVIPBenefits::RewardSlot::set_reward_state(VIPRewardState state) {
    reward_state = state;
    const bool waits = state == VIPRewardState::Activate;
    setShown(board, true);
    // The button can be pressed in the Activate state alone; Closed and Rewarded both block it.
    setUsable(root, waits);
    setShown(rewarded_deco, state == VIPRewardState::Rewarded);
    setGray(rewarded_deco, false);
}

void UIVIPBenefits::RewardSlot::clear() {
    // The state comes first because set_reward_state shows the board, which the next line hides
    // again.
    set_reward_state(VIPRewardState::Closed);
    hideEach(amount, title, board, icon);
}

// ---- the view

void UIVIPBenefits::Setup(int level) {
    _view_vip_level = level;
    // Noted before anything is drawn, so onFrame does not set up the same revision again.
    applyRevision = userData().vip_manager()->revision();
    rank_title->text = uiText("VIP_BENEFITS_TITLE", level);
    const auto before = shop::row<RefVIPBenefits>(level - 1);
    // The level must have a row, as it is dereferenced unchecked. The arrows keep to this by being
    // shown only when the neighbouring level has one. The level before may be missing, which makes
    // every benefit count as new.
    showBenefits(*shop::row<RefVIPBenefits>(level), before.get());
    setShown(btn_pre_level, before != nullptr);
    setShown(btn_next_level, shop::row<RefVIPBenefits>(level + 1) != nullptr);
    OnRefreshRankUpReward();
}

// Those that the level before lacks come last.
void UIVIPBenefits::showBenefits(const RefVIPBenefits& level, const RefVIPBenefits* before) {
    struct Column {
        VIPBenfitType type;
        float RefVIPBenefits::* value;
        // What a player has without the benefit. It is taken off the shown value: with 6 daily
        // slots as the default, a level with 8 shows + 2.
        float without = 0;
    };
    static constexpr std::array<Column, 6> columns{{
        {VIPBenfitType::victory_gold_max, &RefVIPBenefits::victory_gold_max},
        {VIPBenfitType::season_point, &RefVIPBenefits::season_point},
        {VIPBenfitType::battlepass_mission, &RefVIPBenefits::battlepass_mission},
        {VIPBenfitType::daily_product_slot, &RefVIPBenefits::daily_product_slot,
         UIVipBenefitItem::daily_product_default_slot_count},
        {VIPBenfitType::coop_ticket_max, &RefVIPBenefits::coop_ticket_max},
        {VIPBenfitType::safebox_time_max, &RefVIPBenefits::safebox_time_max},
    }};
    setShown(item_source, false);
    item_list.clear();
    // Two passes over the same columns: benefits that the level before already had, then the new
    // ones. A benefit is new when the level before stood at the default, so 6 slots before and 8
    // now is new, while 7 before and 8 now is not.
    for (const bool is_new : {false, true})
        for (const auto& [type, value, without] : columns)
            if (level.*value > without && is_new == (!before || before->*value == without))
                item_list.add(item_source, content_root)->Setup(type, level.*value - without, is_new);
    // A level without benefits still gets one row, which says so.
    if (item_list.empty()) item_list.add(item_source, content_root)->SetupEmpty();
}

void UIVIPBenefits::OnRefreshRankUpReward() {
    using enum VIPRewardState;
    RefreshDailyRewardable();
    // Looks at the level below the one in view, not at the player's own.
    setShown(mark_of_lower_level, userData().vip_manager()->has_level_gift(_view_vip_level - 1));
    const auto row = userData().vip_manager()->dic_reward().get(_view_vip_level);
    special_reward.clear();
    // Below level 1 there is no reward, so the slot stays cleared and closed.
    if (_view_vip_level < 1) return;
    if (row)
        special_reward.SetupRewardItem(row->special_reward_type, row->special_reward_ref_id,
                                       row->special_reward_amount);
    // A level that the player has not reached is Closed whatever its row says; after that the
    // opened flag decides between Rewarded and Activate.
    special_reward.set_reward_state(userData().vip_manager()->vip_level() < _view_vip_level ? Closed
                                    : row && row->special_reward_opened                     ? Rewarded
                                                                                            : Activate);
}

void UIVIPBenefits::RefreshDailyRewardable() {
    using enum VIPRewardState;
    const auto vip = userData().vip_manager();
    daily_reward.clear();
    if (_view_vip_level < 1) return;
    if (const auto row = vip->dic_reward().get(_view_vip_level))
        daily_reward.SetupRewardItem(row->daily_reward_type, row->daily_reward_ref_id, row->daily_reward_amount);
    // One daily reward taken at any level marks the slot as Rewarded on every level in view. If
    // none is taken, it waits at the player's own level alone: at level 5, level 4 shows it
    // Closed.
    const bool taken = findRow(vip->dic_reward(), [](const auto& row) { return row.daily_reward_opened; }) != nullptr;
    daily_reward.set_reward_state(taken ? Rewarded : _view_vip_level == vip->vip_level() ? Activate : Closed);
}

void UIVIPBenefits::onFrame() {
    // Nothing to keep up to date before the first Setup.
    if (_view_vip_level < 0) return;
    if (applyRevision != userData().vip_manager()->revision()) Setup(_view_vip_level);
    next_activate_remain_time->text = daily_reward.reward_state != VIPRewardState::Rewarded
                                          ? ""
                                          : StringManager::MakeTimeSpanString_SimpleHHMMSS(
                                                userData().vip_manager()->vip_daily_point()->remain_next_rewardable());
}

void UIVIPBenefits::OnBtnDailyRewardGet() {
    // Sends the player's own level, which equals the level in view whenever the daily button can
    // be pressed. The special reward below goes by the level in view, since lower levels may still
    // hold theirs.
    HttpClient::VIP_Get_Daily_Reward(userData().vip_manager()->vip_level(), collecting());
}

void UIVIPBenefits::OnBtnSpecialRewardGet() {
    HttpClient::VIP_Get_Special_Reward(_view_vip_level, collecting());
}

std::function<void(const MsgPackMessage&)> UIVIPBenefits::collecting() {
    // Fetched when the button is pressed, so the window is at hand when the answer arrives.
    const auto opening = UINewOpenCardPack::instance();
    const auto open = [this, opening](const MsgPackMessage& answer) {
        opening->ShowOepnCardPack(rewardsOf(answer), {});
        OnRefreshRankUpReward();
    };
    return underLockAndIndicator(this, {.then = open});
}

Routine UIVIPBenefits::MoveEffectStart_(int reward_type, int amount) {
    co_await launchIcons(amount - 1, [this, reward_type] {
        // Borrows the flight parameters that UIVIPInfo::flyPoints fills in, so start and target
        // are whatever that window last set.
        const auto icon = shop::makeIcon(UIVIPInfo::instance()->move_param, 5);
        if (!icon) return;
        // A card icon takes its picture from the daily slot; gold is dressed as money and other
        // types keep the look of the base icon.
        if (reward_type == Reward::card) icon->node()->get<Image>()->sprite = daily_reward.icon->sprite;
        if (reward_type == Reward::gold) shop::dressAsMoney(*icon, reward_type);
        icon->StartMove();
    });
}

}  // namespace tarnhold
