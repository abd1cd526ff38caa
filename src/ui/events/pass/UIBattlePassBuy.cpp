/*
 * Offers the premium pass: it lists the rewards, shows the store price and the time left, and
 * starts the purchase. Show fills all of it once, then onFrame renews the time each second and
 * with it can_buy_mission_pass, which OnBtnBuy checks. A purchase runs through a UICashShop_Item
 * made on first use, and BuyComplete closes the window and updates the pass window behind it.
 */
#include "ui/events/pass/UIBattlePassBuy.h"

#include "app/bridges/InAppManager.h"
#include "net/config/ServerConfig.h"
#include "refdata/shop/RefShop.h"
#include "ui/collection/deck/UICommander_EmoDeck.h"
#include "ui/events/panel/UIEventPackageReward.h"
#include "ui/events/pass/PassKit.h"
#include "ui/events/pass/UIBattlePass2.h"
#include "ui/events/pass/UIBattlePassPageReward.h"
#include "ui/shop/store/UICashShop_Item.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

namespace {

// Can be empty, so callers check the result before they use its price or key.
Row<RefPurchaseInfo> premiumPassProduct() {
    return RefPurchaseInfo::GetPurchaseInfo(GameConst::Purchase::ProductType::BattlePass,
                                            events::passSetting("battle_pass_package_purchase_lv1"), "google");
}

}  // namespace

void UIBattlePassBuy_Item::setup(const BattlePassRewardInfo& reward_info) {
    const int type = reward_info.reward_type, value = reward_info.reward_value;
    if (type == events::Reward::emoticon) {
        const auto info = EmoticonManager_Client::instance()->GetEmoticonInfo(reward_info.reward_ref_id);
        setShown(item_emoticon, info != nullptr);
        if (info) item_emoticon->Setup(info, true);
        // The emoticon is only on display here, so its own buttons are switched off.
        enableButtons(item_emoticon->node(), false);
    } else {
        for (const Ref<Image>& image : arr_img_reward)
            Icons::GetPaymentIcon(type, reward_info.reward_ref_id, into(image));
        const bool is_counted = type == events::Reward::unpack_card_pack || type == events::Reward::skin;
        setText(txt_reward_amount, is_counted ? times(value) : grouped(value));
    }
    // A single piece shows no number; from 2 upwards the amount appears, as a multiple for card
    // packs and skins and as a grouped number for the rest.
    setShown(tr_reward_amount, value > 1);
    node()->setActive(true);
}

bool UIBattlePassBuy::isOnSale() {
    // Exactly ten minutes before the end still counts as on sale, the same limit that
    // showSeasonTime passes to set_buyable.
    return !events::hasPremium() && userData().RemainNextSeasonTime_BattlePass() >= events::last_call_for_premium;
}

void UIBattlePassBuy::Show() {
    background->SnapScreen();
    UIWindow::Show();
    showRewards();
    showPayment();
    showSeasonTime();
}

// Those that the table doesn't name come last.
bool UIBattlePassBuy::CompareReward(const Shared<BattlePassRewardInfo>& x, const Shared<BattlePassRewardInfo>& y) {
    const auto place = [](const BattlePassRewardInfo& reward) {
        const auto row = RefBattlePassPremiumUI::get(reward.reward_type, reward.reward_ref_id);
        // False sorts before true, so a reward with row id 7 gives (false, 7) and precedes one
        // without a row, (true, 0). Rewards without a row compare equal, and the stable sort keeps
        // them in the order they came in.
        return std::pair(!row, row ? row->id : 0);
    };
    return place(*x) < place(*y);
}

void UIBattlePassBuy::showRewards() {
    using namespace GameConst::RewardType;
    // Everything is hidden first because setup only ever turns a view on; without this, views with
    // no reward this time would keep showing old ones.
    for (const auto& view : node()->below<UIBattlePassBuy_Item>(Inactive::count)) setShown(view, false);
    std::vector<Shared<BattlePassRewardInfo>> rewards, emoticons;
    userData().getBattlePassRewardInfo(BattlePassRewardInfo::set_type_premium, rewards);
    std::ranges::stable_sort(rewards, CompareReward);

    std::size_t highlights = 0, others = 0;
    for (const auto& reward : rewards) {
        const int type = reward->reward_type;
        if (isMoney(type)) {
            item_goods[isGold(type) ? 0 : 1]->setup(*reward);
        } else if (type == unpack_card_pack || type == skin) {
            if (highlights < item_highlight.size()) item_highlight[highlights++]->setup(*reward);
        } else if (type == emoticon) {
            emoticons.push_back(reward);
        } else if (others++ < item_goods.size()) {
            item_goods[2]->setup(*reward);
        }
    }
    // Two emoticons start at view 1 and leave view 0 hidden; any other number starts at view 0.
    // Emoticons beyond the last view are dropped.
    std::size_t view = emoticons.size() == 2 ? 1 : 0;
    for (const auto& reward : emoticons)
        if (view < item_emoticon.size()) item_emoticon[view++]->setup(*reward);
}

void UIBattlePassBuy::showPayment() {
    const auto product = premiumPassProduct();
    if (!product) return;
    txt_payment->text = InAppManager::Instance()->GetStoreProductFormatedPrice(product->purchase_key);
    for (const auto& badge : node()->below<UIEventPackageReward>(Inactive::count)) {
        badge->SetActive(UIEventPackageReward::IsEventTime_AccPaymentReward());
        badge->SetAmount(numberText(product->price, "R"));
    }
}

void UIBattlePassBuy::showSeasonTime() {
    // Set here rather than in onFrame, so the direct call from Show also starts the one-second
    // rhythm.
    _next_update_time.setIn(1);
    const TimeSpan left = userData().RemainNextSeasonTime_BattlePass();
    const bool ends_soon = left.totalDays() < events::passSetting("battle_pass_highlighted_remain_day");
    const std::string time = uiText("TIME_STRING_REMAIN", StringManager::MakeTimeSpanString2(left));
    txt_remain_time->text =
        uiText("BATTLEPASS_COMMON_TIME", (ends_soon ? "<color=#ff8f7a>" : "<color=#a6e06a>") + time + "</color>");
    set_buyable(left >= events::last_call_for_premium);
}

void UIBattlePassBuy::onFrame() {
    if (_next_update_time.isDue()) showSeasonTime();
}

void UIBattlePassBuy::set_buyable(bool buyable) {
    // The button is touched only when the state changes. This relies on can_buy_mission_pass
    // starting as true, matching a button that isn't gray yet.
    if (std::exchange(can_buy_mission_pass, buyable) != buyable) setGray(btn_buy->node(), !buyable);
}

void UIBattlePassBuy::OnBtnBuy() {
    if (!can_buy_mission_pass) return inform("BATTLE_PASS_PURCHASE_LIMIT_10");
    // When the user data asks for the warning, the purchase waits for a yes and the text names the
    // whole days left; otherwise it starts directly.
    if (!userData().isBattlepassShowWarningBuyPopup()) return BuyPremium();
    UIPopupRoot::SpawnPopup(
        UIPopupRoot::YesNo, uiText("BATTLEPASS_PREMIUM_TITLE"),
        uiText("BATTLEPASS_PREMIUM_WARNNING_DESC", userData().RemainNextSeasonTime_BattlePass().days()),
        [this] { BuyPremium(); });
}

void UIBattlePassBuy::BuyPremium() {
    if (!ServerConfig::current->can_buy_ruby) return warn("ALARM_BATTLE_SKILL_HERO_IS_DEAD");
    const auto product = premiumPassProduct();
    if (!product) return void(UIPopupRoot::SpawnOk(uiText("SHOP_CASHSHOP_UNKNOWN_GOODS")));
    // The shop item is added to this node once and reused for later attempts. It gets a minimal
    // RefShop with just the ids filled in, while the product itself is looked up anew for each
    // purchase.
    if (!buy_item) {
        const auto ref_shop = makeShared<RefShop>();
        ref_shop->id = ref_shop->ref_id = product->product_ref_id;
        buy_item = node()->add<UICashShop_Item>();
        buy_item->Setup(ref_shop, GameConst::Purchase::ProductType::BattlePass);
    }
    buy_item->buyInStore(product);
}

void UIBattlePassBuy::OnBtnClose() {
    if (UIScreenLock::isShown()) return;
    Hide();
    // The pass window behind may have changed state meanwhile, so its gauge, title and premium
    // badge are drawn again.
    if (UIBattlePass2::isShown()) UIBattlePass2::instance()->setup();
}

void UIBattlePassBuy::BuyComplete() {
    OnBtnClose();
    if (!UIBattlePass2::isShown()) return;
    UIBattlePass2::instance()->page_reward->setup();
    // Comes after the redraws; the effect then stays on until the pass window closes, where
    // onClosed hides it.
    UIBattlePass2::instance()->SetPremiumActivating();
}

}  // namespace tarnhold
