/*
 * Fills one tile with one reward of a package. Both SetUp forms note the type and id, then hand
 * amount, reference id and icon to fill, which picks image layers and text lines by reward_type.
 * The bool that comes back decides whether the tile's node is shown, so a card, pack or skin that
 * can't be found hides its tile.
 */
#include "ui/shop/store/UICashShop_Reward.h"

#include "refdata/battle/RefActor.h"
#include "ui/shop/ShopKit.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {

void UICashShop_Reward::SetUp(const Row<RefScheduledPackageProduct>& content, int gold_ruby_count) {
    // Stored before fill runs, since fill and showCounted read reward_type from the member rather
    // than from an argument.
    reward_type = content->reward_type;
    product_id = content->scheduled_package_ref_id;
    setShown(node(), fill(content->reward_value, content->reward_ref_id, content->icon, gold_ruby_count));
}

void UICashShop_Reward::SetUp(const Row<RefShop>& content, int gold_ruby_count) {
    reward_type = content->type;
    product_id = content->ref_id;
    setShown(node(), fill(content->amount, content->ref_id, content->icon, gold_ruby_count));
}

void UICashShop_Reward::ResetItem() {
    showOnly(image_reward, 0);
    showOnly(txt_reward, -1);
}

bool UICashShop_Reward::fill(int amount, int ref_id, const std::string& icon, int gold_ruby_count) {
    ResetItem();
    hideEach(txt_card_count, txt_skin_title);
    if (txt_card_count) txt_card_count->node()->setAnchoredPosition({txt_card_count->node()->anchoredPosition().x, 10});
    // The joint tile carries no amount: it returns before the switch, with layers 0 and 2 turned
    // on and no text line written.
    if (gold_ruby_count >= 2) {
        shop::showPaymentIcon(shownImage(0), Reward::gold, 1);
        shownImage(2);
        return true;
    }
    // A type without a case here leaves the tile as the reset above made it, and still returns
    // true.
    switch (reward_type) {
        case Reward::gold:
        case Reward::cash:
            setSprite(shownImage(0), icon);
            shop::showPaymentIcon(shownImage(1), reward_type);
            showLine(0, grouped(amount));
            break;
        case Reward::event_coin:
        case Reward::event_treasure:
            showCounted(ref_id, StringManager::GetEventCoinName(ref_id), amount);
            break;
        case Reward::honor_player_icon:
            showCounted(ref_id, uiText("SHOP_EVENT_ICON"), amount);
            // Comes after showCounted, which has just written the count: a single icon hides "x1",
            // while five keep "x5".
            setShown(shop::entry(txt_reward, 1), amount > 1);
            break;
        case Reward::card_piece:
            showCounted(ref_id, StringManager::GetRewardString(reward_type, ref_id), amount);
            break;
        case Reward::vip_package_piece:
        case Reward::vip_package_piece_mail:
            showCounted(ref_id, StringManager::GetVIPPieceItemTitle(ref_id), amount);
            break;
        case Reward::card:
            return showCard(ref_id, amount);
        case Reward::unpack_card_pack:
            return showPack(ref_id, amount);
        case Reward::skin:
            return showSkin(ref_id);
    }
    return true;
}

void UICashShop_Reward::showCounted(int ref_id, std::string name, int amount) {
    shop::showPaymentIcon(shownImage(0), reward_type, ref_id);
    showLine(0, std::move(name));
    showLine(1, "x" + grouped(amount));
}

bool UICashShop_Reward::showCard(int ref_id, int amount) {
    const auto card = shop::row<RefActor>(ref_id);
    if (!card) return false;
    // The sprite index is one below the rarity, so a card of rarity 3 asks for index 2.
    Icons::GetCardFrame(card->rarity - 1, into(shownImage(0)));
    Icons::GetCardInfoNameBoard(card->rarity - 1, into(shownImage(1)));
    setSprite(shownImage(2), card->icon);
    Icons::GetUnitType(card, into(shownImage(3)));
    showLine(0, StringManager::GetName(ref_id));
    showText(txt_card_count, times(amount));
    return true;
}

bool UICashShop_Reward::showPack(int ref_id, int amount) {
    const auto pack = shop::row<RefCardPack>(ref_id);
    if (!pack) return false;
    setSprite(shownImage(0), pack->icon);
    showLine(0, StringManager::GetCardPackName(ref_id));
    const bool counts_cards = shop::isRandomCardPack(*pack);
    showText(counts_cards && txt_card_count ? txt_card_count : shop::entry(txt_reward, 1),
             times(counts_cards ? shop::cardsInPack(ref_id) : amount));
    return true;
}

bool UICashShop_Reward::showSkin(int skin_id) {
    const auto skin = SkinManager_Client::instance()->GetSkinInfoToID(skin_id);
    if (!skin) return false;
    if (SkinManager_Client::CheckPossession(skin_id)) {  // the player gets its price instead
        shop::showPaymentIcon(shownImage(0), skin->payment_type(), 1);
        shop::showPaymentIcon(shownImage(1), skin->payment_type());
        if (!skin->inapp_payment()) showLine(0, numberText(skin->discount_payment_amount(), "R"));
        return true;
    }
    if (skin->actor_id() != Const::ActorID_TownHall) setSprite(shownImage(0), skin->icon());
    showLine(txt_reward.size() == 3 && txt_reward[2] ? 2 : 0, skin->str_skin_name());
    showText(txt_skin_title, uiText("MENU_BUTTON_SKIN"));
    return true;
}

// Turns the layer on as it hands it out, so asking for a layer is enough to make it visible; the
// joint tile in fill uses layer 2 just that way.
Ref<Image> UICashShop_Reward::shownImage(int index) const {
    setShown(shop::entry(image_reward, index), true);
    return shop::entry(image_reward, index);
}

void UICashShop_Reward::showLine(int index, std::string text) const {
    showText(shop::entry(txt_reward, index), std::move(text));
}

void UICashShop_Reward::setGrayscale(bool on) {
    for (const auto& image : image_reward) setGrayEach({image}, on);
    for (const auto& text : txt_reward) setGrayEach({text}, on);
    setGrayEach({txt_card_count}, on);
}

}  // namespace tarnhold
