/*
 * Builds and refreshes the shop page that lists the daily wares and the guild's wares, and answers
 * questions about locked daily slots. Setup() compares remembered revisions with those of the user
 * data: a stale list is built anew, a current one only has its daily slots refreshed, and then the
 * slots are shown. A revision of 0 forces the work the next time. The static rules at the end read
 * the reference tables and keep no state, so slots can ask them without the page.
 */
#include "ui/shop/daily/UICashShop_DailyCorner.h"

#include "ui/framework/views/Tooltips.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/UICashShop_DailyItem.h"
#include "ui/shop/daily/UICashShop_GuildItem.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {
namespace {

// Only some slots have these texts.
std::string slotInform(std::string_view key_pattern, int slot_id) {
    // Slot ids start at 0 but the text keys at 1, and D2 pads to two digits: slot 3 looks for a
    // key that ends in 04.
    return StringManager::FindUIString(hash31(formatText(key_pattern, slot_id + 1)));
}

void showNewWaresTime(Ref<Text> label, const WareShopRow* wares) {
    label->text =
        wares ? uiText("DAILY_SHOP_LIMIT_TIME", StringManager::MakeTimeSpanString(timeUntil(wares->next_event_time)))
              : "";
}

}  // namespace

Ref<UICashShop_DailyCorner> UICashShop_DailyCorner::instance() {
    return UINewCashShop::instance() ? UINewCashShop::instance()->DailyShop() : nullptr;
}

// One revision covers both lists, so either both are rebuilt or neither is. The token balance has
// its own, as it can change while the wares stay the same.
void UICashShop_DailyCorner::Setup() {
    if (singles_revision == 0 || singles_revision != shop::rows().revision())
        build();
    else
        for (const auto& slot : _list_shop_items) slot->RefreshState();  // the keep may have reached the level of one
    ShowItems();
    ShowGuildShopItems();
    if (gtoken_revision == 0 || gtoken_revision != userData().coin()->revision) SetTextTokenValue();
}

// A page out of sight is only marked stale, and its next Setup() builds it. A visible one is set
// up at once, but only if the rows have really changed, so repeated calls don't make the slots
// appear again.
void UICashShop_DailyCorner::ForceRefreshDailySingle() {
    if (!node()->activeInScene())
        singles_revision = 0;
    else if (singles_revision != shop::rows().revision())
        Setup();
}

void UICashShop_DailyCorner::build() {
    hideEach(_item_slot_source, _guild_item_slot_source);
    SetupDailyItems();
    SetupGuildItems();
    // Noted after both lists are filled, so that the next Setup() finds them current.
    singles_revision = shop::rows().revision();
}

void UICashShop_DailyCorner::SetupDailyItems() {
    _list_shop_items.clear();
    auto rows = rowsIn(shop::rows().user_shop_daily_product_slot);
    // Sorts the list of row handles, not the user data itself. The order of slots decides which
    // wares are cut off by the limit below.
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return row->slot_id; });
    for (const auto& row : rows) {
        if (row->reward_amount == 0) continue;  // nothing of use to the player today
        // The place counts the slots shown, not the slot id. If slot 1 has nothing to offer, slot
        // 2 takes place 1, and the skipped row doesn't use up the limit.
        const int place = _list_shop_items.size();
        if (place >= cfg_daily_slot_open_count()) break;
        const auto slot = _list_shop_items.add(_item_slot_source, _root_daily_items);
        // Must precede the slot's Setup(), which applies this scale to its boards.
        slot->_board_scale = place < basic_slot_count ? 1 : _board_scale;
        // The delay repeats for each row of the page: with the default of 3 per row and 0.05 a
        // step, places 1 and 4 both get 0.05, and place 3 starts again at 0.
        slot->Setup(row, showDelay(place));
    }
    engine::rebuild(_root_daily_items);
}

void UICashShop_DailyCorner::SetupGuildItems() {
    _list_guild_shop_items.clear();
    for (const auto& [slot_id, row] : shop::rows().user_shop_guild_product_slot) {
        // A negative count takes the ware off the page; 0 still shows it.
        if (row->purchase_count < 0) continue;
        const float delay = showDelay(_list_guild_shop_items.size());
        const auto slot = _list_guild_shop_items.add(_guild_item_slot_source, _root_guild_shop_items);
        slot->Setup(row, delay);
        slot->callbackRefresh = [this](Ref<UICashShop_GuildItem> bought) { RefreshPartBuild(bought); };
    }
    setShown(txt_no_guild_wares, _list_guild_shop_items.empty());
    engine::rebuild(_root_guild_shop_items);
}

void UICashShop_DailyCorner::ShowItems() {
    for (const auto& slot : _list_shop_items) slot->ShowItem();
}

void UICashShop_DailyCorner::ShowGuildShopItems() {
    for (const auto& slot : _list_guild_shop_items) slot->ShowItem();
}

// After a purchase all guild slots are refreshed, not just the one bought, and the balance is
// written again. Nothing is rebuilt, so the slots stay where they are.
void UICashShop_DailyCorner::RefreshPartBuild(Ref<UICashShop_GuildItem> slot) {
    if (!slot) return;
    for (const auto& each : _list_guild_shop_items) each->RefreshState();
    SetTextTokenValue();
}

void UICashShop_DailyCorner::SetTextTokenValue() {
    setText(txt_token_value, grouped(userData().coin()->guild_token));
    // Remembering the revision lets Setup() skip the text until the coins change again.
    gtoken_revision = userData().coin()->revision;
}

// The index is a place in the shown list, which can differ from the slot id when rows were
// skipped. Outside the list the answer is false.
bool UICashShop_DailyCorner::IsLockDailySlot(int index) const {
    return index >= 0 && index < _list_shop_items.size() && _list_shop_items.at(index)->is_lock();
}

void UICashShop_DailyCorner::OnOpenTooltipGuildToken() {
    const auto tooltip = UIActorTooltip::instance();
    tooltip->SetText(uiText("GUILD_TOKEN_NAME"), uiText("GUILD_TOKEN_GET_DESC"));
    tooltip->ShowText(rt_tooltip_pivot);
    tooltip->pick_check = true;
    UITouchManager::AddObject(1, tooltip->node());  // the next touch closes it
}

void UICashShop_DailyCorner::OnCloseTooltip() {
    UIActorTooltip::instance()->Hide();
}

// Rewrites both countdowns each frame; a label goes blank while its shop row is missing.
void UICashShop_DailyCorner::onFrame() {
    showNewWaresTime(refresh_remain_time_daily, shop::rows().user_shop_daily_product.get());
    showNewWaresTime(refresh_remain_time_guild, shop::rows().user_shop_guild_product.get());
}

// ---- the rules of the daily slots

int UICashShop_DailyCorner::cfg_daily_slot_open_count() {
    // Without an entry in the table the limit is 99 slots.
    return toInt32(RefDailyProductShopConfig::GetValueWithDefault(hash31("daily_product_shop_slot_size"), 99));
}

// Either an unlocked row or a high enough keep opens the slot. The required level itself suffices:
// with 5 required, level 4 is locked and level 5 is open.
bool UICashShop_DailyCorner::IsLockSlot(const UserShopDailyProductSlot& row) {
    return !row.is_unlock && userData().game_data()->castle_level < GetUnlockConditionLevel(row.slot_id);
}

// A slot without a row in the table needs level 0, so the keep doesn't hold it back.
int UICashShop_DailyCorner::GetUnlockConditionLevel(int slot_id) {
    const auto terms = shop::row<RefDailyProductShopUnlockSlot>(slot_id);
    return terms ? terms->castle_level : 0;
}

// The three results are written in any case, as zeros when there are no terms. Check the returned
// value before reading them as a price of nothing.
bool UICashShop_DailyCorner::GetUnlockPaymentInfo(int slot_id, int& payment_type, int& payment_ref_id,
                                                  int& payment_amount) {
    const auto terms = shop::row<RefDailyProductShopUnlockSlot>(slot_id);
    payment_type = terms ? terms->payment_type : 0;
    payment_ref_id = terms ? terms->payment_ref_id : 0;
    payment_amount = terms ? terms->payment_amount : 0;
    return terms != nullptr;
}

// Slots 0 to 2 share colour 0, slot 3 takes 1 and slot 4 takes 2. Slots beyond the list reuse its
// last colour.
Color UICashShop_DailyCorner::lockColor(int slot_id) {
    return UIData::clr_daily_shop_lock_slot_icon[std::min(GetDailyBoardIndex(slot_id),
                                                          UIData::clr_daily_shop_lock_slot_icon.size() - 1)];
}

std::string UICashShop_DailyCorner::GetInformLevel1(int slot_id) {
    return uiText("SHOP_SALE_SLOT_UNLOCK_DESC_01", GetUnlockConditionLevel(slot_id));
}

std::string UICashShop_DailyCorner::GetInformLevel2(int slot_id) {
    return slotInform("SHOP_DAILY_SLOT_UNLOCK_INFORM_2_{0:D2}", slot_id);
}

std::string UICashShop_DailyCorner::GetInformLevel3(int slot_id) {
    return slotInform("SHOP_DAILY_SLOT_UNLOCK_INFORM_3_{0:D2}", slot_id);
}

std::string UICashShop_DailyCorner::GetInformLevel4(int slot_id) {
    const auto terms = shop::row<RefDailyProductShopUnlockSlot>(slot_id);
    // The text found for the slot is itself a pattern, which the card limit fills in, or 0 if the
    // slot has no terms.
    return StringManager::format(slotInform("SHOP_DAILY_SLOT_UNLOCK_INFORM_4_{0:D2}", slot_id),
                                 {terms ? terms->max_card_count : 0});
}

}  // namespace tarnhold
