/*
 * Draws two kinds of rows for card pack offers, both built on a PackOffer and hidden when it is
 * not for sale. The first shows price, wait and the progress towards rewards for repeated
 * purchases, and can buy at once. After a purchase it sets itself up again, so that price and
 * count follow the new state. The second only shows the offer, and its button leads to the shop.
 */
#include "ui/shop/packs/UICashShop_NewCardPackItem.h"

#include "ui/collection/pack_info/UIShopCardPackInfo.h"
#include "ui/collection/packs/UICardboxReward.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardPackManager.h"

namespace tarnhold {

void UICashShop_NewCardPackItem::Setup(const Row<RefCardPackGacha>& gacha) {
    // Priced by the player's current league, not by the best one reached.
    _offer = PackOffer(gacha, false);
    setShown(node(), _offer.isForSale());
    if (!_offer.isForSale()) return;
    const std::string& icon = _offer.pack->icon;
    // A name ending in 3 picks the effect at index 2. An empty name, or one ending in 0 or a
    // letter, gives -1 for no effect.
    showOnly(tr_box_effects, !icon.empty() && icon.back() >= '1' && icon.back() <= '9' ? icon.back() - '1' : -1);
    setSprite(img_cardPack, icon);
    txt_cardpackName->text = StringManager::GetCardGachaName(gacha->id);
    setText(txt_cardpackDesc, StringManager::GetCardGachaDesc(gacha->id));
    showPrice();
    // The gauge is optional in the layout; without it the purchase count is not looked at.
    if (gauge_acc_count) showPurchases();
}

void UICashShop_NewCardPackItem::showPrice() {
    _offer.showPrice(img_payment, txt_paymentAmount);
    // Runs only during a wait. The call that finds the wait over has just written the text for
    // free, and stops the timer.
    _offer.wait() > TimeSpan() ? _next_price_time.setIn(1) : _next_price_time.stop();
}

void UICashShop_NewCardPackItem::onFrame() {
    if (_next_price_time.isDue()) showPrice();
}

Rows<RefCardPackGachaACCBuyReward> UICashShop_NewCardPackItem::milestones() const {
    return rowsWhere<RefCardPackGachaACCBuyReward>(
        [&](const auto& each) { return each.gacha_ref_id == _offer.gacha->id; });
}

void UICashShop_NewCardPackItem::showPurchases() {
    const auto goals = milestones();
    const auto row = rowWith(userData().card_pack_manager()->dic_cardpack_gacha_acc_buy,
                             &UserCardPackGachaACCBuy::gacha_ref_id, _offer.gacha->id);
    // No row means that nothing of this offer has been bought yet.
    const int count = row ? row->acc_buy : 0;
    // Comes before the return for offers without goals, so that their button also leaves the
    // waiting state of an earlier offer.
    UpdateBtnRewardInfo(count);
    setShown(gauge_acc_count, !goals.empty());
    if (goals.empty()) return;
    // With goals at 5 and 10 and 3 bought, this reads "(3/10)".
    txt_acc_count->text = formatText(
        "({0}/{1})", count, std::ranges::max(goals, {}, [](const auto& goal) { return goal->acc_buy; })->acc_buy);
    gauge_acc_count->setRange(0, static_cast<float>(goals.back()->acc_buy));
    gauge_acc_count->set(static_cast<float>(count));
}

void UICashShop_NewCardPackItem::UpdateBtnRewardInfo(int acc_count) {
    // A reward waits if its goal is reached and no taken row matches both the offer and the count.
    // With goals at 5 and 10 and 7 bought, only the one at 5 can wait.
    const bool waits = std::ranges::any_of(milestones(), [&](const auto& goal) {
        return goal->acc_buy <= acc_count &&
               !findRow(userData().card_pack_manager()->dic_cardpack_gacha_acc_buy_reward, [&](const auto& taken) {
                   return taken.gacha_ref_id == goal->gacha_ref_id && taken.acc_buy == goal->acc_buy;
               });
    });
    setShown(tr_btn_reward_active, waits);
    setShown(tr_btn_reward_normal, !waits);
}

void UICashShop_NewCardPackItem::OnBtnCardPack() {
    UIShopCardPackInfo::instance()->Show(_offer.gacha);
}

void UICashShop_NewCardPackItem::OnBtnRewardInfo() {
    if (_offer.gacha) UICardboxReward::instance()->Show(_offer.gacha->id);
}

void UICashShop_NewCardPackItem::BuyCardPack() {
    // Returns before any request is sent if the player cannot pay; the check itself tells them so.
    if (!shop::canPayOrTell(Reward::cash, _offer.price)) return;
    const auto opening = UINewOpenCardPack::instance();
    const auto open = [this, opening](const MsgPackMessage& answer) {
        opening->ShowOepnCardPack(rewardsOf(answer), {});
        // Passes a copy, because Setup replaces _offer while it still reads its parameter.
        Setup(Row(_offer.gacha));
    };
    HttpClient::CardPackGacha_Buy(_offer.gacha->id, 1, underLock(this, {.then = open}));
}

void UICashShop_CardPack_Item::Setup(const Row<RefCardPackGacha>& gacha, bool is_event) {
    // Here packs that go by the best league are priced by it, unlike in the row above.
    _offer = PackOffer(gacha, true);
    setShown(node(), _offer.isForSale());
    if (!_offer.isForSale()) return;
    setShown(tr_event_root, is_event);
    setShown(tr_basic_root, !is_event);
    // An event offer may have several pictures, all with the same icon; a basic one has a single
    // picture.
    for (const auto& picture : is_event ? icon_cardpack_event : std::vector{icon_cardpack_basic})
        setSprite(picture, _offer.pack->icon);
    txt_cardpack_name->text = StringManager::GetCardGachaName(gacha->id);
    _offer.showPrice(icon_payment, txt_payment_amount);
    ActiveEffect();
}

void UICashShop_CardPack_Item::DisableEffect() {
    showOnly(tr_effect, -1);
}

void UICashShop_CardPack_Item::ActiveEffect() {
    static constexpr std::array<std::string_view, 3> icons{"icon_cardpack_ruby00", "icon_cardpack_ruby01",
                                                           "icon_cardpack_ruby02"};
    // The whole name has to match, and its place in the list is the index of the effect; other
    // icons get none.
    const auto found = std::ranges::find(icons, _offer.pack->icon);
    showOnly(tr_effect, found == icons.end() ? -1 : static_cast<int>(found - icons.begin()));
}

void UICashShop_CardPack_Item::OnBtnCardPack() {
    SoundControl::PlayUISound(Const::UISound_Deck);
    UINewCashShop::instance()->PushTurnOn();
}

}  // namespace tarnhold
