/*
 * Holds what the shop slots share: filling a slot from its ware, showing price, reward and
 * sold-out state, and guarding a purchase against a changed offer. setUp notes the terms of the
 * ware before it runs the fill of the derived slot. Those terms later decide whether a loaded
 * emoticon still belongs here and whether a confirmed request may still go out.
 */
#include "ui/shop/daily/WareSlot.h"

#include "assets/bundles/AssetBundleManager.h"
#include "engine/loop/DelayedCalls.h"
#include "refdata/battle/RefActor.h"
#include "ui/framework/views/UIEmoticon.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

// Gives back the emoticon of the last ware first, as the slot is reused. The terms are noted
// before the fill, because showReward hands them to its loading callback. Errors end in the guard,
// and filled then stays false, which hides the slot.
void WareSlot::setUp(const Shared<WareRow>& ware, float delay, const std::function<void()>& fill) {
    OnDeleteBySceneObjectCache();
    _ware = ware;
    // ShowItem waits for this sum: a delay of 0.2 becomes 0.6.
    _show_delay = delay + 0.4f;
    bool filled = false;
    guarded("a ware of the shop", [&] {
        if (!ware) throw Error("Invalide Daily Item Exception - user_show_daily_product_slot is null");
        _shown_terms = termsOf(*ware);
        fill();
        filled = true;
    });
    setShown(node(), filled);
}

void WareSlot::showPrice(const WareRow& ware, Ref<Image> icon, Ref<Text> price) {
    const int type = ware.payment_type;
    // Inside setUp this throw makes the slot hide instead of showing a price without a known
    // currency.
    if (type != Reward::gold && type != Reward::cash && type != Reward::guild_token)
        throw Error(formatText("Unknown payment type : {0}", type));
    shop::showPaymentIcon(icon, type);
    price->text = grouped(ware.payment_amount);
    shop::setFont(price, 2);
}

void WareSlot::showPayment() {
    // An amount of 0 means free, whatever the payment type says, so the type isn't checked for
    // such a ware.
    if (!is_free()) return showPrice(*_ware, _img_payment_icon, _txt_price);
    setSprite(img_base, "btn_shop_get");
    setShown(_img_payment_icon, false);
    _txt_price->text = uiText("BATTLEPASS_REWARD_TITLE_FREE");
    shop::setFont(_txt_price, 1);
}

void WareSlot::showReward(Ref<Node> emoticon_parent, int preset) {
    const int type = _ware->reward_type, ref_id = _ware->reward_ref_id;
    // Stays null for rewards other than cards, which also turns off a legend frame left by the
    // last ware.
    const auto card = type == Reward::card ? shop::row<RefActor>(ref_id) : nullptr;
    setShown(legend_card_frame_effect, card && card->rarity == GameConst::RefActor::Rarity::legend);
    _txt_amount->text = "x" + grouped(_ware->reward_amount);
    _img_icon->setEnabled(type != Reward::emoticon);
    Icons::GetPaymentIcon(type, ref_id, into(_img_icon));
    if (type != Reward::emoticon) return;
    // By the time the model arrives the slot may be gone, show another ware or have a model
    // already. In those cases the model goes back to the pool. If the same ware is set up twice
    // during loading, the first model stays and the second goes back.
    loadEmoticon(ref_id, emoticon_parent, preset, [self = Ref(this), terms = _shown_terms](Ref<UIEmoticon> model) {
        if (self && self->_shown_terms == terms && !self->binded_cash_object)
            self->binded_cash_object = model->node();
        else
            SceneObjectCache::Delete(model->node());
    });
}

void WareSlot::loadEmoticon(int emoticon_id, Ref<Node> parent, int preset,
                            std::function<void(Ref<UIEmoticon>)> placed) {
    const auto info = EmoticonManager_Client::instance()->GetEmoticonInfo(emoticon_id);
    if (!info) throw Error("Reffer Unknown Emoticon Exception - user_show_daily_product_slot is null");
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(info->data_name(), [=](Ref<UIEmoticon> source) {
        // If loading fails or the parent is gone meanwhile, placed isn't called.
        if (!source || !parent) return;
        const auto model = SceneObjectCache::Make(source, parent);
        model->Init();
        // Only the scale is taken from the preset, with that of a default transform where the
        // preset is missing.
        model->node()->setScale(model->GetUITransform(preset).value_or(RenderTransform()).scale);
        model->node()->setAnchoredPosition({});
        placed(model);
    });
}

void WareSlot::showSoldOut(bool sold_out) {
    setShown(_sold_out, sold_out);
    _btn_buy->setEnabled(!sold_out);
    setShown(_free_noti_icon, is_free() && !sold_out);
    // The effect is only switched off here. Switching it on is left to ShowFreeSlotEffect.
    if (sold_out) setShown(tr_free_Effect, false);
}

void WareSlot::ShowItem() {
    setShown(tr_free_Effect, false);
    // Drops a call that still waits, so calling ShowItem twice starts the delay anew and doesn't
    // play the animation twice.
    engine::cancel(this, "ShowItem_");
    engine::after(this, _show_delay, "ShowItem_");
}

void WareSlot::ShowItem_() {
    animator->rebind();
    animator->setTrigger("show");
}

void WareSlot::ShowFreeSlotEffect() {
    if (is_free() && buyable()) setShown(tr_free_Effect, true);
}

void WareSlot::OnDeleteBySceneObjectCache() {
    // The field is emptied before the model is given back, so a second call finds nothing to
    // delete.
    if (binded_cash_object) SceneObjectCache::Delete(std::exchange(binded_cash_object, {}));
}

bool WareSlot::canPayOrTell() const {
    return is_free() || shop::canPayOrTell(_ware->payment_type, _ware->payment_amount);
}

std::string WareSlot::question() const {
    const int type = _ware->reward_type;
    return shop::purchaseQuestion(type == Reward::emoticon ? uiText("SHOP_EMOTICON_BUY_TITLE")
                                  : type == Reward::skin   ? StringManager::GetSkinName(_ware->reward_ref_id)
                                                           : StringManager::GetRewardString(type, _ware->reward_ref_id),
                                  _ware->reward_amount, _ware->payment_type, _ware->payment_amount);
}

// These six values make up the offer. Purchase counts are left out, so buying one piece doesn't
// turn the rest into another offer. Anything new that changes what is paid or received belongs
// here.
WareSlot::Terms WareSlot::termsOf(const WareRow& ware) {
    return {ware.slot_id,     ware.payment_type,  ware.payment_amount,
            ware.reward_type, ware.reward_ref_id, ware.reward_amount};
}

std::function<void()> WareSlot::whileUnchanged(std::function<void()> request) {
    return whileAlive(this, [this, request, seen = _shown_terms] {
        // Once the day is over the server has new wares in both lists, which the lobby is about to fetch.
        const auto& day = shop::rows().user_shop_daily_product;
        const bool day_is_over = day && day->next_event_time < DateTime::utcNow();
        // The row is read again, since it may have been rewritten in place. If the player was
        // asked at 100 and it now costs 120, the request is dropped, the player is warned and the
        // wares are fetched again.
        if (!day_is_over && termsOf(*_ware) == seen) return request();
        warn("SHOP_OFFER_CHANGED");
        UICashShop_DailyCorner::instance()->ForceRefreshDailySingle();
    });
}

}  // namespace tarnhold
