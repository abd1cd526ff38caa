/*
 * Offers the heroes that the player doesn't own, one page at a time, with a dot for each page.
 * Setup builds the list and showOffer picks a valid page, which SetSelectIndex draws along with
 * the arrows and the price. OnBtnBuy checks the balance, asks, and sends the purchase; the new
 * card is then shown. OnAquireHero takes the hero off the list and moves on to a neighbour.
 */
#include "ui/shop/store/UICashShop_Hero_Item.h"

#include "match/client/MatchClientFactory.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/modes/RefSingleMode.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardItem.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

constexpr int first_hero = 1000;

Color tintOfHero(int hero_id) {
    static constexpr std::array entries{4, 4, 0, 0, 3, 1};
    // Hero 1000 reads the first entry and gets colour 4, hero 1004 gets colour 3.
    const int entry = shop::entry(entries, hero_id - first_hero);
    // An entry beyond the table of colours falls back to the first colour.
    return UIData::clr_shop_package_hero[entry < UIData::clr_shop_package_hero.size() ? entry : 0];
}

// On the league road, or for a chapter of the practice. Such heroes are offered last.
bool comesForNothing(int hero_id) {
    // A point of -1 means that the league road doesn't give this hero.
    return RefMilestoneByLeague::HeroRewardPoint(hero_id) != -1 ||
           firstRow<RefSingleModeRewardAccPoint>([&](const auto& reward) {
               return reward.reward_type == Reward::card && reward.reward_ref_id == hero_id;
           }) != nullptr;
}

}  // namespace

void UICashShop_Hero_Item::PageListDotController::SetDoctCount(int count) {
    // A single page needs no dots.
    setShown(root, count > 1);
    setShown(dot_source, false);
    list_dots.clear();
    while (list_dots.size() < count) list_dots.add(dot_source, root);
}

void UICashShop_Hero_Item::PageListDotController::SetSelection(int page) const {
    for (int index = 0; index < list_dots.size(); ++index)
        list_dots.at(index)->color = state_colors[index == page ? select_state : unselect_state];
}

void UICashShop_Hero_Item::Setup() {
    list_hero_shops.clear();
    RefShop::GetHeroShopItems(list_hero_shops);
    // Heroes already owned drop out before the order is settled.
    std::erase_if(list_hero_shops, [](const auto& offer) { return userData().FindCard(offer->ref_id) != nullptr; });
    // The order within both groups is kept: of A, B and C, where B can be had for nothing, the
    // result is A, C, B.
    std::ranges::stable_partition(list_hero_shops, [](const auto& offer) { return !comesForNothing(offer->ref_id); });
    showOffer(0);
}

void UICashShop_Hero_Item::OnAquireHero(int ref_hero_id) {
    // Removes each row of the hero, for one hero may have several.
    std::erase_if(list_hero_shops, [&](const auto& offer) { return offer->ref_id == ref_hero_id; });
    // The old index now points at the offer that moved up. If the last of three was bought, index
    // 2 is clamped to 1.
    showOffer(select_index);
}

void UICashShop_Hero_Item::showOffer(int index) {
    const int count = static_cast<int>(list_hero_shops.size());
    // The list may have changed, so the old index no longer says which offer was on show. It stays
    // -1 if no offer is left, and the whole component is hidden.
    select_index = -1;
    setShown(node(), count > 0);
    if (count == 0) return;
    dot_list_controller.SetDoctCount(count);
    SetSelectIndex(std::clamp(index, 0, count - 1), true);
}

void UICashShop_Hero_Item::SetSelectIndex(int index, bool forced) {
    // Both are read before select_index changes, else there would be nothing to compare with.
    const auto before = shop::entry(list_hero_shops, select_index), offer = shop::entry(list_hero_shops, index);
    // An index without an offer leaves the selection as it was, so the arrows needn't check the
    // ends themselves.
    if (!offer) return;
    select_index = index;
    dot_list_controller.SetSelection(index);
    setShown(btn_left, index > 0);
    setShown(btn_right, index + 1 < std::ssize(list_hero_shops));
    // Paging between two rows of one hero leaves the portrait and texts alone, unless forced.
    if (forced || !before || before->ref_id != offer->ref_id) showHero(*offer);
    // Two rows of one hero may differ in their price.
    if (offer->price_type == Const::ShopPriceType_Cash) {
        setShown(icon_payment, false);
        txt_payment_amount->text.clear();
        return logError("Not Considered payment on buy hero");
    }
    shop::showPaymentIcon(icon_payment, shop::paymentTypeOf(*offer));
    txt_payment_amount->text = grouped(offer->price);
}

void UICashShop_Hero_Item::showHero(const RefShop& offer) {
    const auto skin = SkinManager_Client::instance()->GetCurrentSkinInfo(offer.ref_id);
    txt_hero_name->text = StringManager::GetName(offer.ref_id);
    // The description is the name of the current skin, and empty without one.
    txt_hero_desc->text = skin ? skin->str_skin_name() : "";
    upside_bg->color = tintOfHero(offer.ref_id);
    setSprite(img_hero_portrait, shop::row<RefActor>(offer.ref_id)->image);
}

void UICashShop_Hero_Item::OnBtnCardInfo() {
    // The player doesn't own this hero, so a card is made up for the window instead of taken from
    // the collection.
    UICardInfo::instance()->Show(std::make_shared<CardItem>(selected()->ref_id, 1));
}

void UICashShop_Hero_Item::OnBtnExprerience() {
    const auto bot = firstRow<RefBot>([](const RefBot&) { return true; });
    Rows<RefMatchMap> maps;
    userData().league()->cur_ref_league()->pickPlayableMapList(GameConst::client_code_version, maps);
    // A training match needs both a bot and a map that the current league allows for this client
    // version.
    if (!bot || maps.empty()) return warn("ALARM_MAIN_NOT_YET");
    MatchClientFactory::getSingleton()->createTraining(maps.front()->id, selected()->ref_id, first_hero, bot->id, 0);
}

void UICashShop_Hero_Item::OnBtnBuy() {
    // A copy of the row, not a reference: the selection and the list may change while the box is
    // open.
    const Row<RefShop> offer = selected();
    const int payment_type = shop::paymentTypeOf(*offer);
    if (offer->price_type == Const::ShopPriceType_Cash || !shop::canPayOrTell(payment_type, offer->price)) return;
    UIPopupRoot::BuyPartial(uiText("SHOP_CASHSHOP_QUESTION_BUY_HERO", StringManager::GetName(offer->ref_id)),
                            payment_type, toInt32(std::ceil(offer->price)),
                            whileAlive(this, [this, offer] { buy(*offer); }));
}

void UICashShop_Hero_Item::buy(const RefShop& offer) {
    // Copies just the id, as the reference to the offer may be gone when the answer comes.
    const auto greet = [hero = offer.ref_id] {
        UINewCardInfo::instance()->Show(userData().FindCard(hero), [hero](bool) {
            // The shop may have been closed while the new card was on show.
            if (UINewCashShop::isShown()) UINewCashShop::instance()->OnAcquiredHeroCard(hero);
        });
    };
    HttpClient::ShopBuy(Product::Normal, offer.id, underLock(this, {.then = greet}));
}

}  // namespace tarnhold
