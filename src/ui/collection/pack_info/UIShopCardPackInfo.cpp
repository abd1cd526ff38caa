/*
 * Shows one chest of the shop with its contents and price, and buys it. The offer comes either
 * from a gacha row or from a shop slot with a hook, and card_pack_id() derives the pack from
 * whichever is set. Show stores the source and loadOffer asks for the model; the window is filled
 * and opened only when the model callback reaches showOffer. Buying runs the hook if there is one,
 * otherwise it sends a request, and _call_buy holds back a second request until the first is
 * answered.
 */
#include "ui/collection/pack_info/UIShopCardPackInfo.h"

#include "core/codec/MsgPackMessage.h"
#include "net/api/HttpClient.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/pack_info/Item_CardPack.h"
#include "ui/collection/pack_info/UIShopCardPackInfo_CardItem.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/lobby/main/UINetworkLoading.h"
#include "ui/shared/Answers.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packs/PackOffer.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/shop/ProductRows.h"

namespace tarnhold {

using namespace collection;

// forgetOffer comes first in both overloads, so a gacha row and a slot are never set together. A
// null source leaves the offer empty and loads nothing.
void UIShopCardPackInfo::Show(const Row<RefCardPackGacha>& refGacha) {
    forgetOffer();
    refCardPackGacha = refGacha;
    if (refGacha) loadOffer();
}

void UIShopCardPackInfo::Show(const Shared<WareRow>& product_slot, std::function<void()> hook) {
    forgetOffer();
    _product_slot = product_slot;
    buy_process_hooker = std::move(hook);
    if (product_slot) loadOffer();
}

void UIShopCardPackInfo::Hide() {
    UIWindow::Hide();
    // With both sources gone card_pack_id() is 0, so a model that arrives after closing is given
    // back and does not open the window again.
    forgetOffer();
}

void UIShopCardPackInfo::forgetOffer() {
    refCardPackGacha = nullptr;
    _product_slot = nullptr;
    buy_process_hooker = {};
    _next_price_time.stop();
}

int UIShopCardPackInfo::card_pack_id() const {
    if (refCardPackGacha) return userData().GetCardPackRefId(refCardPackGacha->id);
    return _product_slot ? _product_slot->reward_ref_id : 0;
}

int UIShopCardPackInfo::effect_index() const {
    // view_seq counts from 1 and the effects from 0.
    if (refCardPackGacha) return refCardPackGacha->view_seq - 1;
    const int last = std::max<int>(0, std::ssize(tr_grade_effects) - 1);
    // Pack 5 gives index 2; ids below 3 give 0 and ids past the end give the last effect. The
    // bound is kept at 0 for an empty list, because std::clamp needs an ordered range.
    return std::clamp(card_pack_id() - card_pack_refid_to_sequence_start, 0, last);
}

void UIShopCardPackInfo::loadOffer() {
    showAll(tr_grade_effects, false);
    Item_CardPack::giveBack(_current_item);
    const auto pack = RefDataManager::GetRefData<RefCardPack>(card_pack_id());
    if (!pack) return;
    UINetworkLoading::instance()->Show();
    Item_CardPack::load(pack->icon, img_cardpack->node()->parent(), node(), [this, pack](Ref<Item_CardPack> model) {
        UINetworkLoading::instance()->Hide();
        // The offer may have changed while the model was loading. Only a model of the pack still
        // on offer is used.
        if (pack->id == card_pack_id())
            showOffer(*pack, model);
        else
            Item_CardPack::giveBack(model);
    });
}

void UIShopCardPackInfo::showOffer(const RefCardPack& pack, Ref<Item_CardPack> model) {
    _call_buy = false;
    // Two loads of the same pack both get this far, so a model already in place is given back
    // before the new one takes over.
    Item_CardPack::giveBack(_current_item);
    _current_item = model;
    setShown(img_cardpack, !model);
    if (!model) setSprite(img_cardpack, pack.icon);
    txt_title->text = StringManager::GetCardGachaName(pack.id);
    if (const auto league = userData().league()->cur_ref_league()) {
        showContents(league->id);
        showPrice();
    }
    Show();
    if (model) model->stand();
    OnAppearIconEffect();
}

// Without a result row for this league all the lines, captions and the description are hidden.
void UIShopCardPackInfo::showContents(int league_id) {
    const auto result =
        RefDataManager::GetRefData<RefCardPackResult>(RefCardPackResult::MakeKey(card_pack_id(), league_id));
    showAll(std::array{tr_gold_reward, tr_total_card_reward}, result != nullptr);
    setShown(txt_desc, result != nullptr);
    setShown(txt_at_least, false);
    if (!result) return showAll(arr_reward_card, false);
    setText(txt_reward_gold, UIShopCardPackInfo_CardItem::goldText(*result));
    setText(txt_reward_total_card, "x" + grouped(UIShopCardPackInfo_CardItem::showSureCards(arr_reward_card, *result)));
    // This reads which lines showSureCards has just turned on, so it has to come after it. Without
    // a sure card the caption stays hidden.
    setShown(txt_at_least,
             std::ranges::any_of(arr_reward_card, [](const auto& line) { return line->node()->active(); }));
    setText(txt_desc,
            uiText("SHOP_PURCHASE_LOOTBOX_DESC",
                   StringManager::GetGachaRarityCardColor(CardPackResultExtention::getMinObtainableRarity(*result)),
                   StringManager::GetGachaRarityCardColor(CardPackResultExtention::getMaxObtainableRarity(*result))));
}

// For a chest it is the price that its row in the shop tells.
void UIShopCardPackInfo::showPrice() {
    setShown(img_buy_payment, true);
    if (_product_slot) {
        Icons::GetPaymentIcon(_product_slot->payment_type, 0, into(img_buy_payment));
        txt_buy_payment->text = grouped(_product_slot->payment_amount);
    } else if (const PackOffer offer(refCardPackGacha, false); offer.isForSale()) {
        offer.showPrice(img_buy_payment, txt_buy_payment);
        // While the wait lasts each call sets the timer again, and onFrame comes back here to
        // write the new remaining time. Once the wait is over the price stands still and the timer
        // stops.
        offer.wait() > TimeSpan() ? _next_price_time.setIn(1) : _next_price_time.stop();
    }
}

void UIShopCardPackInfo::onFrame() {
    if (_next_price_time.isDue()) showPrice();
}

void UIShopCardPackInfo::OnAppearIconEffect() {
    showOnly(tr_grade_effects, effect_index());
}

void UIShopCardPackInfo::OnBtnBuyCardPack() {
    // The hook is copied, because what it calls may end in forgetOffer, which would clear the
    // member while it is still running.
    if (const auto hook = buy_process_hooker) {
        hook();
        return Hide();
    }
    if (_call_buy || !refCardPackGacha ||
        shop::isOutOfReach(refCardPackGacha->need_castle_level, refCardPackGacha->need_league_ref_id, true))
        return;
    const PackOffer offer(refCardPackGacha, false);
    // A free chest that is still waiting only tells the remaining time; no request is sent.
    if (const TimeSpan wait = offer.wait(); wait > TimeSpan())
        return inform("TIME_STRING_REMAIN", StringManager::MakeTimeSpanString(wait));
    // Cash equal to the price is enough, since only less turns the purchase away.
    if (userData().game_data()->Cash() < offer.price) {
        UIPopupRoot::SpawnNotEnoughRuby([this] { Hide(); });
        return;
    }
    // Set before the request goes out, so a second tap returns early. The always handler clears
    // it, so that a failed purchase can be tried again.
    _call_buy = true;
    HttpClient::CardPackGacha_Buy(
        refCardPackGacha->id, 1,
        underLock(this, {.always = [this] { _call_buy = false; },
                         .then = [this](const MsgPackMessage& answer) { onBought(answer); }}));
}

void UIShopCardPackInfo::onBought(const MsgPackMessage& answer) {
    UINewOpenCardPack::instance()->ShowOepnCardPack(rewardsOf(answer), refreshShopChests);
    Hide();
}

}  // namespace tarnhold
