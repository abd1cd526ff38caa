/*
 * Runs the coin shop of one event, from listing its products to paying for them. Show stores the
 * event and calls Setup, which rebuilds the products only when needed and refreshes the balance
 * each time the player has a valid coin row. A tap on a product goes through ask to a question,
 * then to buy, which checks the balance and sends the request; the answer locks the buy buttons
 * until endPurchase frees them. The open question is kept in _question, so that it can be closed
 * when prices change or the shop ends.
 */
#include "ui/events/panel/UIEventShop.h"

#include "refdata/lobby/RefHonor.h"
#include "refdata/shop/RefCardPack.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/EventKit.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/events/EventManager.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/player/CoinManager.h"

namespace tarnhold {

namespace {

// Groups of the table of texts.
namespace CoinShopText {
constexpr int footnote = 49, name = 51, description = 52, product_name = 53, product = 54, vip_piece = 121;
}

// For card_piece the balance is the player's powder of that rarity, and the event does not matter.
// Otherwise only event_coin has a balance; any other payment type gives 0, as does an event
// without a row.
int eventBalance(int payment_type, int rarity, int event_id) {
    if (payment_type == events::Reward::card_piece)
        return userData().coin_manager()->getUserCoinRarity_EssenceCount(rarity);
    const auto own = findRow(userData().event_coin_data_manager()->event_coin_map, events::ofEvent(event_id));
    return own && payment_type == events::Reward::event_coin ? own->count : 0;
}

}  // namespace

std::string UIEventShop::nameOf(int event_id) {
    return StringManager::FindString(CoinShopText::name, event_id);
}

void UIEventShop::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(item_source, false);
}

void UIEventShop::Show(const Row<RefEventCoin>& event) {
    UIWindow::Show();
    ref_event_coin = event;
    Setup();
}

void UIEventShop::Setup() {
    const RefEventCoin& event = *ref_event_coin;
    // Products are rebuilt for another event or another language, as their texts are fixed when
    // they are set up. After a purchase neither has changed, so the same items stay and their
    // effects can play on.
    if (_listed_event != event.event_id || cur_langue_type != StringManager::cur_language_type()) {
        _listed_event = event.event_id;
        cur_langue_type = StringManager::cur_language_type();
        RemoveAllShopProduct();
        for (const auto& product : rowsWhere<RefEventCoinShop>(events::ofEvent(event.event_id)))
            list_shop_item.add(item_source, contents_root)->Setup(product);
    }
    // Done before the early return below, so the size fits the products even if the player has no
    // valid coins.
    fitHeights();

    const auto own = userData().event_coin_data_manager()->GetValidUserEventCoin();
    if (!own) return;
    // An event paid in powder uses main_payment_ref_id as the rarity, and the event id passed as 0
    // is not looked at.
    const bool takes_powder = event.main_payment_type == events::Reward::card_piece;
    txt_my_event_coin->text = formatText(
        "x{0:N0}", takes_powder ? eventBalance(event.main_payment_type, event.main_payment_ref_id, 0) : own->count);
    setSprite(icon_event_coin, event.icon_coin);
    setSprite(icon_banner, event.icon_title);
    txt_shop_name->text = nameOf(event.event_id);
    txt_shop_desc->text = StringManager::FindString(CoinShopText::description, event.event_id);
    // The shop stays open for some days after the last coins.
    const auto times = RefDataManager::GetRefData<RefEventPanelCoin>(event.event_id);
    // Once time_drop_end is reached the footnote gives way to the notice that no more coins drop.
    // Without a row of times the footnote stays.
    txt_shop_desc_bottom->text = times && times->time_drop_end <= DateTime::utcNow()
                                     ? uiText("EVENT_COIN_DROP_OVER")
                                     : StringManager::FindString(CoinShopText::footnote, event.event_id);
}

void UIEventShop::OnOffersChanged() {
    // Forgetting the listed event makes the next Setup rebuild the products, even if the shop is
    // closed now and opened later.
    _listed_event = 0;
    if (!isShown()) return;
    if (_question) _question->Hide();  // it was about the old price
    Setup();
}

void UIEventShop::onFrame() {
    // Without the check for closing, Hide would be called again on each frame until the window is
    // gone.
    if (!ref_event_coin || isClosing()) return;
    const auto times = RefDataManager::GetRefData<RefEventPanelCoin>(ref_event_coin->event_id);
    // Without a row of times the shop has no end and stays open.
    if (!times || DateTime::utcNow() < times->time_shop_end) return;
    if (_question) _question->Hide();
    Hide();
}

void UIEventShop::ask(const std::string& product, std::function<void()> buy) {
    _question = UIPopupRoot::SpawnYesNo(uiText("EVENT_COIN_BUY_CONFIRM", product), std::move(buy));
}

void UIEventShop::fitHeights() {
    const auto shown = std::ranges::count_if(list_shop_item, [](const auto& item) { return item->node()->active(); });
    // Products beyond two pick the size: up to 2 shown give 0, 3 give 1, 4 give 2, and 5 or more
    // give 3. The difference is signed, so no products give -2, which is raised to 0 and not
    // turned into a huge index. Hidden products are not counted.
    const auto size_class = static_cast<std::size_t>(std::clamp<std::ptrdiff_t>(shown - 2, 0, 3));
    rt_pivot->setHeight(ref_pivot_height[size_class]);
    rt_scroll_rect->setHeight(ref_scorll_rect_height[size_class]);
    rt_inbase->setHeight(ref_inbase_height[size_class]);
}

void UIEventShop::PlaySellAnimation() {
    fire(animator_ui, "sell");
}

void UIEventShop::SetBtnBuyInteractable(bool b) {
    for (const auto& item : list_shop_item) item->btn_buy->interactable = b;
}

void UIEventShop::OnBtnClose() {
    SoundControl::PlayUISound(Const::UISound_Default_Touch03);
    Hide();
}

// ---- a product

void UIEventShopItem::Setup(const Row<RefEventCoinShop>& shop_data) {
    ref_shop_product = shop_data;
    setShown(effect_ani, false);
    btn_buy->interactable = true;
    // showProduct both fills the item and tells whether it is offered, so what cannot be sold
    // takes no place in the list.
    node()->setActive(showProduct(*shop_data));
    if (const auto event = RefDataManager::GetRefData<RefEventCoin>(shop_data->event_id))
        setSprite(icon_coin, event->icon_coin);
    txt_price->text = std::to_string(shop_data->payment_amount);
}

// False for a player icon that is already owned and for reward types without a case here. The
// labels are cleared first, as several cases leave them alone.
bool UIEventShopItem::showProduct(const RefEventCoinShop& product) {
    using namespace GameConst::RewardType;
    const int type = product.reward_type, id = product.reward_ref_id;
    setShown(tr_reward, type == gold);
    setShown(tr_cardpack, type == unpack_card_pack);
    setShown(icon_honor, type != gold && type != unpack_card_pack);
    label("", "");
    txt_product->text = StringManager::FindString(CoinShopText::product, product.key);
    switch (type) {
        case gold:
            label("", numberText(product.reward_amount, "N0"));
            return true;
        case unpack_card_pack:
            showPack(product);
            return true;
        case honor_player_icon:
            RefHonorPlayerIcon::getIcon(id, into(icon_honor));
            return !userData().honor_system_manager()->CheckPlayerIconPossession(id);
        case card_piece:
            Icons::GetCardPowderIcon(id, into(icon_honor));
            return true;
        case vip_package_piece:
        case vip_package_piece_mail:
            Icons::GetPaymentIcon(type, 0, into(icon_honor));
            // These pieces take their text by reward id, replacing the one found by product key
            // above.
            txt_product->text = StringManager::FindString(CoinShopText::vip_piece, id);
            return true;
        default:
            return false;
    }
}

void UIEventShopItem::showPack(const RefEventCoinShop& product) {
    Icons::GetPaymentIcon(product.reward_type, product.reward_ref_id, into(icon_cardpack));
    // Without random cards the label shows how many packs are sold; otherwise it shows the cards
    // in one pack. If that count is unknown, the labels stay cleared by showProduct.
    if (!events::holdsRandomCards(product.reward_ref_id)) return label("", times(product.reward_amount));
    if (const auto cards = events::cardCountOf(product.reward_ref_id, 1))
        label(StringManager::FindString(CoinShopText::product_name, product.key), times(*cards));
}

void UIEventShopItem::label(const std::string& name, const std::string& count) {
    setShown(txt_name_card, !name.empty());
    setShown(txt_product_count, !count.empty());
    txt_name_card->text = name;
    txt_product_count->text = count;
}

void UIEventShopItem::OnBtnBuy() {
    const std::string product = StringManager::FindString(CoinShopText::product, ref_shop_product->key);
    // The answer may come after a rebuild has removed this item, so the function is bound to the
    // item's life.
    UIEventShop::instance()->ask(product, whileAlive(this, [this] { buy(); }));
}

void UIEventShopItem::buy() {
    const RefEventCoinShop& product = *ref_shop_product;
    // Checked after the player agreed, as the balance can change while the question is open. With
    // a price of 300, a balance of 299 only warns and sends nothing, while 300 is enough.
    if (eventBalance(product.payment_type, product.payment_ref_id, product.event_id) < product.payment_amount)
        return warn("EVENT_COIN_NOTENOUGH");

    const auto bought = [this](const MsgPackMessage& answer) {
        const Ref<UIEventShop> shop = UIEventShop::instance();
        // Locked before the animation and reward start, so no second purchase begins during them;
        // EndEvent starts the routine that unlocks.
        shop->SetBtnBuyInteractable(false);
        shop->PlaySellAnimation();
        // Shows the new balance.
        shop->Setup();
        events::restartEffect(effect_ani);
        UIRewardRoot::Show({ref_shop_product->reward_type, ref_shop_product->reward_ref_id,
                            ref_shop_product->reward_amount, icon_honor->node()},
                           1, true, {.rewards = rewardsOf(answer)});
        EndEvent();
    };
    HttpClient::ShopBuy(GameConst::Purchase::ProductType::EventCoinShop, product.key,
                        underLock(this, {.then = bought}));
}

void UIEventShopItem::EndEvent() {
    // Started on UIMain and not on this item, which may itself be hidden by the routine.
    start(UIMain::instance(), endPurchase());
}

Routine UIEventShopItem::endPurchase() {
    // Read before the wait, as the item may be gone afterwards; from there on only this local is
    // used. Only a player icon is hidden after purchase, since it can be owned once, while other
    // products stay on offer.
    const Ref<Node> sold_out = ref_shop_product->reward_type == events::Reward::honor_player_icon ? node() : nullptr;
    // The buttons stay locked until the screen that opens card packs is closed.
    co_await Until{[] { return !UINewOpenCardPack::isShown(); }, 0.1f};
    UIEventShop::instance()->SetBtnBuyInteractable(true);
    setShown(sold_out, false);
}

}  // namespace tarnhold
