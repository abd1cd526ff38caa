/*
 * Shows one product in a shop slot and carries its purchase through to the result. OnBtnBuy asks
 * first; then gold goes to the server by SendBuyShopItemReq, while rubies go through the store,
 * whose receipt SendBuyPurchaseReq passes on. A successful answer reaches onBought on both paths,
 * which updates the user data and lets showResult choose the message by product_type. An answered
 * purchase has to end in endPurchase, or the lock and the loading display stay up.
 */
#include "ui/shop/store/UICashShop_Item.h"

#include <charconv>

#include "app/bridges/AdJustManager.h"
#include "app/bridges/InAppManager.h"
#include "core/constants/NetConst.h"
#include "core/util/StudioTools.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardSummery.h"

namespace tarnhold {
namespace {

// The bonus of a ruby event for one product. The defaults leave no purchases, which reads as no
// bonus.
struct RubyBonusTerms {
    // Means a fraction or a number of rubies, depending on is_ratio: 0.25 is a quarter of the
    // amount, 50 with is_ratio 0 is 50 rubies.
    float ratio = 0;
    int is_ratio = 0;  // 1: a share of the amount; 0: so many rubies
    // The limit less the purchases made; zero or below ends the bonus.
    int purchases_left = 0;
};

// The running event has columns for the products 1 to 6.
RubyBonusTerms rubyBonusTerms(const RefShop& product) {
    const auto event = findRow(userData().event_manager()->event_ruby_map, [](const UserEventRuby& each) {
        return each.is_run() && each.GetValidRefEventPanelRuby();
    });
    // Other kinds of product get no bonus, even if their id would match a column.
    if (!event || product.type != Const::ShopItemType_Ruby) return {};
    const auto panel = event->GetValidRefEventPanelRuby();
    const std::array<RubyBonusTerms, 6> columns{{
        {panel->bonus_ruby_ratio_1, panel->is_ratio_1, panel->purchase_limit_1 - event->purchase_count_1},
        {panel->bonus_ruby_ratio_2, panel->is_ratio_2, panel->purchase_limit_2 - event->purchase_count_2},
        {panel->bonus_ruby_ratio_3, panel->is_ratio_3, panel->purchase_limit_3 - event->purchase_count_3},
        {panel->bonus_ruby_ratio_4, panel->is_ratio_4, panel->purchase_limit_4 - event->purchase_count_4},
        {panel->bonus_ruby_ratio_5, panel->is_ratio_5, panel->purchase_limit_5 - event->purchase_count_5},
        {panel->bonus_ruby_ratio_6, panel->is_ratio_6, panel->purchase_limit_6 - event->purchase_count_6},
    }};
    // Ids count from 1 and the array from 0, so product 3 reads the entry at index 2.
    return shop::entry(columns, product.id - 1);
}

// These types share two traits: their package name goes by the id of the shop row, and the page is
// refreshed after the purchase.
bool changesTheShopPage(int product_type) {
    return isAnyOf(product_type, {Product::Membership_Ruby, Product::StepupPackage, Product::CommonPackage,
                                  Product::SeasonalPackage_Saint, Product::SeasonalPackage_Legend_StepUp});
}

void endPurchase() {
    UIScreenLock::Hide();
    UINetworkLoading::instance()->Hide();
    UIMenu_Button_Shop::instance()->CheckPackageItemTag();
}

}  // namespace

// ---- what it shows

void UICashShop_Item::Setup(const Row<RefShop>& row) {
    Setup(row, Product::Normal);
    txt_name->text = StringManager::GetCommonShopProductName(row->id);
    // A slot can be set up again for another product, so the labels start hidden and each kind
    // shows just those it needs.
    hideEach(txt_amount, txt_amount_x2, txt_amount_before, obj_bonus_icon);
    setShown(tr_ruby_icon, row->price_type == Const::ShopPriceType_Ruby);
    if (row->type == Const::ShopItemType_Gold) showText(txt_amount, grouped(row->amount));
    if (row->type == Const::ShopItemType_Ruby) {
        showRubyAmount();
        // Rubies are paid for in the store, so their price is the store's and not that of the row.
        txt_price->text = shop::storePrice(shop::storeProduct(Product::Normal, row->id));
    } else {
        txt_price->text = grouped(row->price);
    }
    setSprite(img_icon, row->icon);
}

void UICashShop_Item::showRubyAmount() {
    const int bonus = getRubyBonusAmount_N_RefreshValue();
    setShown(img_ribbon, bonus >= 1);
    setShown(obj_bonus_icon, bonus >= 1);
    // The comparison needs its own label. With 500 rubies and a bonus of 100, a slot that has it
    // shows 600 beside the former 500; one without it shows 600 in the usual label.
    const bool compares = bonus >= 1 && txt_amount_x2;
    showText(compares ? txt_amount_x2 : txt_amount, grouped(shop_data->amount + bonus));
    if (compares) showText(txt_amount_before, grouped(shop_data->amount));
}

int UICashShop_Item::getRubyBonusAmount_N_RefreshValue() {
    const RubyBonusTerms terms = rubyBonusTerms(*shop_data);
    // Leaves before the bonus labels are touched; showRubyAmount then hides the icon and the
    // ribbon.
    if (terms.purchases_left <= 0) return 0;
    setText(txt_bonus_buy_count, uiText("SHOP_LIMIT_PURCHASE_RUBY_COUNT", terms.purchases_left));
    // A fixed number of rubies: 50 gives the label "+ 50" and a bonus of 50.
    if (terms.is_ratio == 0) {
        setText(txt_bonus_percent, "+ " + grouped(terms.ratio));
        return toInt32(terms.ratio);
    }
    if (terms.is_ratio != 1) return 0;
    // A share: 0.25 of 500 rubies puts 25 in the label and gives a bonus of 125.
    setText(txt_bonus_percent, uiText("LEAGUE_PROMOTE_DATA", numberText(terms.ratio * 100, "F0")));
    return toInt32(terms.ratio * static_cast<float>(shop_data->amount));
}

float UICashShop_Item::ConvertBonusValue(const std::string& bonus) {
    int percent = 0;
    // Skips the first and the last character, so "+25%" is read as 25 and gives 0.25. Text that is
    // too short or has no number there leaves 0.
    if (bonus.size() > 2) std::from_chars(bonus.data() + 1, bonus.data() + bonus.size() - 1, percent);
    return static_cast<float>(percent) / 100;
}

// Takes the bonus out of a total and rounds to the nearest multiple of 80. With 1000 rubies and
// "+20%", 1000 / 1.2 is 833.3, which is 10.4 packs, so 10 packs or 800 rubies.
int UICashShop_Item::CalcRubyBasicAmount(const std::string& bonus) const {
    constexpr int smallest_pack = 80;
    return toInt32(
               std::nearbyint(static_cast<float>(shop_data->amount) / (1 + ConvertBonusValue(bonus)) / smallest_pack)) *
           smallest_pack;
}

// ---- buying

void UICashShop_Item::OnBtnBuy() {
    // Kept as it was at the press, to be compared with shop_data once the player agrees.
    const Row<RefShop> row = shop_data;
    const auto product = shop::storeProduct(Product::Normal, row->id);
    // Includes what the player was promised at the press, and is checked again on agreement.
    const int amount = getRubyTotalAmount();
    std::string question;
    PopupExtras extras;
    if (row->type == Const::ShopItemType_Gold) {
        // Gold is paid for with rubies, so the balance is checked before the question is asked.
        if (!shop::canPayOrTell(Reward::cash, row->price)) return;
        question = uiText("SHOP_CASHSHOP_QUESTION_BUY_GOLD", grouped(row->amount));
        extras.ruby_count = toInt32(row->price);
    } else if (row->type == Const::ShopItemType_Ruby) {
        if (!shop::sellsForMoney("ALARM_MAIN_NOT_YET")) return;
        question = uiText("SHOP_CASHSHOP_QUESTION_BUY_CASH", grouped(amount));
        extras.show_event_reward = true;
        // The store product may be missing, and the box then gets a price of 0.
        extras.txt_event_amount = numberText(product ? product->price : 0, "R");
    }

    // The page may be built anew while the box is up, and this slot be given another product. Or its bonus ends.
    const auto confirmed = whileAlive(this, [=, this] {
        // If 600 rubies were asked about and the bonus has ended since, the total is now 500. The
        // two differ, so the player is warned and nothing is bought.
        if (shop_data->id != row->id || shop_data->price != row->price || getRubyTotalAmount() != amount)
            return warn("SHOP_OFFER_CHANGED");
        if (row->type == Const::ShopItemType_Gold) SendBuyShopItemReq();
        if (row->type == Const::ShopItemType_Ruby) buyInStore(product);
    });
    const auto ask = [=](Shared<Sprite> payment_icon) {
        // The captured extras are const inside the lambda, so the icon goes into a copy.
        PopupExtras shown = extras;
        shown.payment_icon = payment_icon;
        UIPopupRoot::SpawnPopup(payment_icon ? UIPopupRoot::ConfirmPayment : UIPopupRoot::YesNo,
                                uiText("POPUP_COMMON_TITLE"), question, confirmed, {}, shown);
    };
    shop::afterSessionCheck(this, [=, this] {
        // The other kinds need no payment icon and get a plain yes or no box.
        if (row->type != Const::ShopItemType_Gold) return ask({});
        // The box waits for the icon, and whileAlive ties that callback to this slot.
        Icons::GetPaymentIcon(Reward::cash, 0, whileAlive(this, ask));
    });
}

void UICashShop_Item::OnBtnBuyGold() {
    warn("SHOP_CASHSHOP_TO_READY");
}

void UICashShop_Item::buyInStore(const Row<RefPurchaseInfo>& product, std::function<void()> answered) {
    const auto allowed = [this, product] {
        // Set once the check before the purchase has passed. SendBuyPurchaseReq reads both when
        // the store hands over the receipt.
        product_key = product->purchase_key;
        product_price = product->price;
        shop::openStore(product_key,
                        whileAlive(this, [this](const std::string& receipt) { SendBuyPurchaseReq(receipt); }));
    };
    shop::checkPrePurchase(this, product, allowed, std::move(answered));
}

// What isn't consumed stays with the store, and is delivered at the next start.
void UICashShop_Item::SendBuyPurchaseReq(const std::string& receipt) {
    // Key and price are copied, because another purchase may replace the members before the answer
    // arrives.
    const auto answered = [this, key = product_key, price = product_price](const MsgPackMessage& answer) {
        // The server has already handled this receipt. The item is consumed all the same, so that
        // the store doesn't keep bringing it back.
        const bool delivered_before = answer.failed() && answer.error_code() == NetConst::ErrorCode::ALREADY_COMPLETED;
        if (!key.empty() && (answer.succeeded() || delivered_before)) InAppManager::Instance()->ConsumeItem(key);
        // Counts a fresh success alone; a receipt completed before would otherwise be reported as
        // revenue twice.
        if (!key.empty() && answer.succeeded()) AdJustManager::Instance()->AJRevenue(price, key);
        if (answer.succeeded()) return onBought(answer);
        // Tells an earlier delivery apart from one still to come, since in the second case the
        // item was left unconsumed.
        UIPopupRoot::SpawnOk(uiText(delivered_before ? "SHOP_PURCHASE_ARRIVED" : "SHOP_PURCHASE_DELAYED"));
        endPurchase();
    };
    HttpClient::Shop_Purchase(platform, product_key, receipt, whileAlive(this, answered));
}

void UICashShop_Item::SendBuyShopItemReq() {
    // Taken off by endPurchase, which onBought calls whether the answer succeeded or failed.
    UIScreenLock::Show();
    HttpClient::ShopBuy(product_type, shop_data->id,
                        whileAlive(this, [this](const MsgPackMessage& answer) { onBought(answer); }));
}

void UICashShop_Item::onBought(const MsgPackMessage& answer) {
    if (answer.failed())
        tellFailure(answer);
    else
        guarded("the result of a purchase", [&] {
            // Comes before the result is shown, so that the messages and a repeated Setup work
            // with the data after the purchase.
            userData().PostProcess_Shop_Buy(answer);
            userData().card_summery()->Update();
            if (isAnyOf(product_type, {Product::Skin_OutGame, Product::Skin_OutGameDiscount, Product::Emoticon_OutGame,
                                       Product::Emoticon_OutGameDiscount}))
                SoundControl::PlayUISound(nameHash("effect_default_pay_03"));
            else
                SoundControl::PlayGroupSound("snd_ui_outgame.reward_buy", node());
            showResult(rewardsOf(answer));
        });
    endPurchase();
}

// ---- the result

void UICashShop_Item::showResult(const RewardSet& rewards, bool with_effect) {
    // Gold and rubies have their own message and flying icons, and none of the package steps
    // below.
    if (product_type == Product::Normal) return showMoneyResult();
    Ref<UIPopup> popup;
    if (product_type == Product::BattlePass)
        popup = UIPopupRoot::SpawnOk(uiText("BATTLEPASS_PREMIUM_DESC_01") + "\n" + uiText("BATTLEPASS_PREMIUM_DESC_02"),
                                     [] { UIBattlePassBuy::instance()->BuyComplete(); });
    // A type without a package name gets neither this confirmation nor the package effect.
    const auto name = boughtPackageName();
    if (name) popup = UIPopupRoot::SpawnOk(uiText("SHOP_PACKAGE_BUY_CONFIRM", *name));

    if (isAnyOf(product_type, {Product::ScheduledPackage, Product::CommonShopPackage}))
        with_effect = with_effect && shop_data->price_type == Const::ShopPriceType_Cash;
    // Started on UIMain rather than on this slot, which the refresh below may replace.
    if (name && with_effect) start(UIMain::instance(), ShowPackageItemObtainEffect(popup, rewards));
    if (changesTheShopPage(product_type) || product_type == Product::BattlePass) shop::refreshWhenShown();
}

void UICashShop_Item::showMoneyResult() {
    const bool gold = shop_data->type == Const::ShopItemType_Gold;
    if (!gold && shop_data->type != Const::ShopItemType_Ruby) return;
    const auto popup =
        UIPopupRoot::SpawnOk(uiText(gold ? "SHOP_CASHSHOP_COMPLETE_BUY_GOLD" : "SHOP_CASHSHOP_COMPLETE_BUY_CASH"));
    // Also runs on UIMain, and takes the row along because the slot may be given another product
    // meanwhile.
    start(UIMain::instance(), ShowObtainEffect(popup, shop_data));
}

// Empty for types that aren't confirmed by name. Some names go by the id of the shop row and
// others by its ref_id, so a new type needs the matching one.
std::optional<std::string> UICashShop_Item::boughtPackageName() const {
    if (changesTheShopPage(product_type)) return StringManager::GetPacakgeName(shop_data->id);
    switch (product_type) {
        case Product::LeaguePackage:
            return StringManager::GetPacakgeName(shop_data->ref_id);
        case Product::ScheduledPackage:
            return StringManager::GetScheduledPackageName(shop_data->ref_id);
        case Product::CommonShopPackage:
            return StringManager::GetCommonShopProductName(shop_data->ref_id);
        case Product::CrownPackage:
        case Product::BeginnerPackage:
        case Product::LegendStarterPackage:
            return StringManager::GetPacakgeName(shop_data->id);
        case Product::SeasonPackage:
            return StringManager::GetSeasonPackageName(shop_data->id);
        default:
            return {};
    }
}

Routine UICashShop_Item::ShowObtainEffect(Ref<UIPopup> popup, Row<RefShop> row) {
    const bool gold = row->type == Const::ShopItemType_Gold;
    const int money = gold ? Reward::gold : Reward::cash;
    UIMoveToObj::MovetoParam param = UINewCashShop::instance()->move_param;
    param.cargo = std::make_shared<UIAccount::Arrival>(gold, obtain_count);
    // Waits until the message is closed, looking again at intervals, so that the icons don't fly
    // behind it.
    if (popup) co_await Until{[popup] { return !popup; }, 0.1};
    param.destroy_delay_time = 0;
    // The start point is optional and stays null if the slot has no such image.
    param.obj_base = img_ref_rubygold ? img_ref_rubygold->node() : nullptr;
    shop::aimAtBalance(param, money);
    // Done only if the slot still shows the bought row; otherwise it would put the old product
    // back over the new one.
    if (row->type == Const::ShopItemType_Ruby && row == shop_data) Setup(row);  // its bonus may be used up

    // The flight settings are copied into the launcher, which is mutable because it hands them on
    // to makeIcon for each icon.
    co_await launchIcons(obtain_count, [flight = param, money]() mutable {
        const auto icon = shop::makeIcon(flight, 0.8f);
        // An icon that can't be made is skipped, and the others still fly.
        if (!icon) return;
        shop::dressAsMoney(*icon, money);
        icon->StartMove();
    });
}

Routine UICashShop_Item::ShowPackageItemObtainEffect(Ref<UIPopup>, RewardSet) {
    co_await NextFrame{};
}

}  // namespace tarnhold
