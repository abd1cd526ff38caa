#include "ui/collection/cards/UICard.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packs/UIReviewerPackage.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

void UICashShop_SpecialPackageSlot::OnBtnBuyPackage() {
    if (_is_btn_buy_down || _delivering || !mayStartPurchase()) return;
    _is_btn_buy_down = true;
    const auto release = [] { _is_btn_buy_down = false; };
    const auto ask = [this, release, sold = soldProduct()] {
        product_type = sold.first;
        buyInStore(shop::storeProduct(sold.first, sold.second), release);
    };
    shop::afterSessionCheck(this, ask, release);
}

bool UICashShop_SpecialPackageSlot::mayStartPurchase() {
    if (CheckBuyLimit(true)) return false;
    const int type = shop_data ? shop_data->type : 0;
    const bool free_crown = type == Const::ShopItemType_CrownPackage_Free;
    if ((free_crown || type == Const::ShopItemType_CrownPackage) && warnsOfCrownStep()) return false;
    if (free_crown || (type == Const::ShopItemType_SeasonPackage && shop_data->price_type == 0)) return false;
    return shop::sellsForMoney("ALARM_BATTLE_SKILL_HERO_IS_DEAD");
}

bool UICashShop_SpecialPackageSlot::warnsOfCrownStep() const {
    const auto& progress = shop::rows().user_crown_package;
    const bool too_early = (progress ? progress->step_seq : 0) < shop_data->crown_package_step();
    if (too_early) warn("SHOP_COMBO_WARNING");
    return too_early;
}

std::pair<int, int> UICashShop_SpecialPackageSlot::soldProduct() const {
    if (_league_package) return {Product::LeaguePackage, _league_package->league_ref_id};
    if (_ref_scheduled_pack) return {Product::ScheduledPackage, _ref_scheduled_pack->product_ref_id};
    if (!shop_data) return {};
    switch (shop_data->type) {
        case Const::ShopItemType_CrownPackage:
            return {Product::CrownPackage, shop_data->id};
        case Const::ShopItemType_SeasonPackage:
            return {Product::SeasonPackage, shop_data->id};
        case Const::ShopItemType_BeginnerPackage:
            return {Product::BeginnerPackage, shop_data->id};
        default:
            return {shop_data->type, shop_data->id};
    }
}

// The player may close the popup between two flights, so where they start is noted first.
Routine UICashShop_SpecialPackageSlot::ShowPackageItemObtainEffect(Ref<UIPopup> ui_popup, RewardSet reward_data) {
    _delivering = true;
    if (btn_package_buy) btn_package_buy->interactable = false;
    std::vector<UIRewardRoot::MoveInfo> rewards;
    for (const auto& product : _list_prduct_item) {
        const auto& content = product->CashshopByResult();
        if (!product->IsRandomPack())
            rewards.emplace_back(content.reward_type, content.reward_ref_id, content.reward_value,
                                 product->icon_product->node());
    }
    UIScreenLock::Hide();
    if (ui_popup) co_await Until{[ui_popup] { return !ui_popup; }, 0.1};
    co_await shop::present(rewards, reward_data, true);

    shop::refreshWhenShown();
    if (UIEventPackage::isShown() && _delivering) {  // not one that was opened since
        UIEventPackage::instance()->OnBtnClose();
        UIEventPanel::instance()->Setup();
    }
    if (UIReviewerPackage::isShown()) UIReviewerPackage::instance()->RefreshPackageList();
}

void UICashShop_SpecialPackageSlot::EndEvent() {
    start(engine::root(), EndEvent_());
}

Routine UICashShop_SpecialPackageSlot::EndEvent_() {
    UINewCashShop::instance()->Setup();
    if (product_type != Product::CrownPackage && product_type != Product::SeasonPackage) {
        UIScreenLock::Hide();
        co_return;
    }
    while (UINewOpenCardPack::isShown() || UIAccount::instance()->IsLockUpdate()) co_await Seconds{0.1};
    UIScreenLock::Show();  // until the list has closed the gap
}

Routine UICashShop_SpecialPackageSlot::ShowObtainEffect(Ref<UICashShop_SpecialProduct> ui_product, int) {
    if (!aimIcons(*ui_product)) co_return;
    auto& param = UINewCashShop::instance()->move_param;
    param.destroy_delay_time = 0;
    param.block_scaleing = true;
    const auto content = ui_product->CashshopByResult();

    if (content.reward_type == Reward::card) {
        const auto icon = shop::makeIcon(param, 0.3f, 0.3f);
        if (!icon) co_return;
        const auto picked = findRow(shop::rows().dic_user_shop_daily_package_pack,
                                    [](const auto& pack) { return pack.picked && pack.card_ref_id > 0; });
        const int card_id = ui_product->IsRandomPack() && picked ? picked->card_ref_id : content.reward_ref_id;
        if (const auto card = icon->node()->get<UICard>()) {
            card->ClearCardItem();
            card->Setup(std::make_shared<CardItem>(card_id, 1), false);
            card->node()->setScale({1.5f, 1.5f, 1});
        }
        icon->StartMove();
        co_return;
    }
    co_await launchIcons(obtain_count, [flight = param, content]() mutable {
        const auto icon = shop::makeIcon(flight, 0.8f);
        if (!icon) return;
        const bool money = content.reward_type == Reward::gold || content.reward_type == Reward::cash;
        if (money) icon->node()->setSize(flight.dest_tr->size());
        if (content.reward_type != Reward::honor_player_icon)
            shop::showPaymentIcon(icon->node()->get<Image>(), content.reward_type, money ? 0 : content.reward_ref_id);
        icon->StartMove();
    });
}

// Also sets how many fly; false for what doesn't.
bool UICashShop_SpecialPackageSlot::aimIcons(UICashShop_SpecialProduct& product) {
    auto& param = UINewCashShop::instance()->move_param;
    const auto& content = product.CashshopByResult();
    int expected_by_menu = obtain_count = std::min(content.reward_value, 20);
    switch (content.reward_type) {
        case Reward::gold:
        case Reward::cash:
            shop::aimAtBalance(param, content.reward_type);
            param.obj_base = product.icon_reward->node();
            UIAccount::instance()->SetupObainIncrease(content.reward_type, obtain_count);
            return true;
        case Reward::emoticon:
            return true;
        case Reward::card:
            expected_by_menu = 1;
            break;
        case Reward::honor_player_icon:
        case Reward::skin:
            expected_by_menu = 1, obtain_count = content.reward_value;
            break;
        case Reward::vip_package_piece:
        case Reward::vip_package_piece_mail:
            expected_by_menu = obtain_count = 1;
            break;
        case Reward::event_coin:
        case Reward::event_treasure:
        case Reward::card_piece:
            break;
        default:
            return false;
    }
    const auto menu = UIMenu::instance();
    menu->SetMoveIconCount(expected_by_menu);
    const Ref<Node> card = product.reward_card ? product.reward_card->node() : product.pivot_card;
    param.obj_base = content.reward_type == Reward::card ? card : product.icon_product->node();
    param.dest_tr = menu->btns_menu_bottom[0]->icon->node();
    param.callback_obj = menu->node();
    param.callback_name = "OnMoveIconComplete";
    param.start_delay_time = 0;
    param.speed = 0.7f;
    return true;
}

}  // namespace tarnhold
