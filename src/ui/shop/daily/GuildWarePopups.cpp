/*
 * Fills the two confirmation windows of the guild's shop and runs the purchase that the caller
 * handed over. Both work alike: Show(row, buy) opens the window, lets the shared GuildWarePopup
 * set picture, title and price, and then adds what its kind of ware needs. That order matters,
 * since open() resets the title, the description and the icon. The buy action waits in the shared
 * view until the buy button or Hide() takes it out, so it runs at most once for each opening.
 */
#include "ui/shop/daily/GuildWarePopups.h"

#include "ui/framework/views/UIEmoticon.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/WareSlot.h"

namespace tarnhold {
namespace {

// Taking the action empties its holder, so a second tap finds nothing and returns early. The
// purchase starts before Hide(), whose own takeBuyAction() then has nothing left to drop.
void buyAndClose(GuildWarePopup& view, UIBase& popup) {
    const auto buy = view.takeBuyAction();
    if (!buy) return;
    buy();
    popup.Hide();
}

}  // namespace

// The same number may stand for a card, a pack or a skin, so the reward type must pick the lookup.
// For an empty result open() shows no title.
std::string GuildWarePopup::nameOf(const WareRow& ware) {
    switch (ware.reward_type) {
        case Reward::card_ticket:
            return StringManager::GetCardTicketName(ware.reward_ref_id);
        case Reward::card:
            return StringManager::GetName(ware.reward_ref_id);
        case Reward::unpack_card_pack:
            return StringManager::GetCardPackName(ware.reward_ref_id);
        case Reward::skin:
            return StringManager::GetSkinName(ware.reward_ref_id);
        default:
            return {};
    }
}

void GuildWarePopup::open(const WareRow& ware, std::function<void()> buy) {
    // Marks any model still loading for the previous ware as outdated; showEmoticon() compares
    // this number when the model arrives.
    ++_openings;
    buy_process_hooker = std::move(buy);
    // The exchange clears the field in the same step, so a later opening can't give the same model
    // back twice.
    if (emoticon) SceneObjectCache::Delete(std::exchange(emoticon, {})->node());
    const bool is_emoticon = ware.reward_type == Reward::emoticon;
    shop::showUnlessEmpty(txt_title, is_emoticon ? uiText("SHOP_EMOTICON_BUY_TITLE") : nameOf(ware));
    setShown(txt_desc, false);
    // Only the image is switched off, not its node, because the item window hangs the emoticon's
    // model on that very node.
    img_icon->setEnabled(!is_emoticon);
    if (ware.reward_type == Reward::honor_player_icon)
        shop::showPlayerIcon(img_icon, ware.reward_ref_id);
    else
        shop::showPaymentIcon(img_icon, ware.reward_type, ware.reward_ref_id);
    WareSlot::showPrice(ware, img_buy_payment, txt_buy_payment);
}

void GuildWarePopup::showEmoticon(int emoticon_id, Ref<Node> parent, bool plays) {
    WareSlot::loadEmoticon(emoticon_id, parent, 3,
                           whileAlive(this, [this, plays, opening = _openings](Ref<UIEmoticon> model) {
                               // The number was captured when loading began. If opening 4 asked
                               // for the model and opening 5 has happened since, the late model
                               // goes back to the cache and the field keeps what belongs to
                               // opening 5.
                               if (opening != _openings) return SceneObjectCache::Delete(model->node());
                               emoticon = model;
                               plays ? model->PlayEmoticon() : model->node()->setScale({0.8f, 0.8f, 0.8f});
                           }));
}

// ---- cards and tickets

void UICashShop_DailyItemBuy_Guild::Show(const Shared<UserShopGuildProductSlot>& row, std::function<void()> buy) {
    if (!row) return;
    guild_product_slot = row;
    // No effect has the place -1, so all of them stay hidden until OnAppearIconEffect() picks one.
    showOnly(tr_grade_effects, -1);
    Show();
    view->open(*row, std::move(buy));
    setShown(tr_root_box, row->reward_type == Reward::card_ticket || row->reward_type == Reward::card);
    // The window is reused, so the box and the amount of the last ware must go first; the branches
    // below show them again but never hide them.
    hideEach(img_box, txt_amount);
    if (row->reward_type == Reward::card) showText(txt_amount, times(row->reward_amount));
    if (row->reward_type == Reward::card_ticket)
        showTicket(*shop::row<RefCardTicket>(row->reward_ref_id), row->reward_amount);
    if (row->reward_type == Reward::emoticon) view->showEmoticon(row->reward_ref_id, view->img_icon->node(), false);
}

// A ticket that is sure to give one grade is drawn as a card of that grade: the ticket's thumbnail
// moves to the box, and the icon becomes the grade's frame. Must run after open(), which sets the
// icon and hides the description.
void UICashShop_DailyItemBuy_Guild::showTicket(const RefCardTicket& ticket, int amount) {
    struct Grade {
        float odds;
        std::string_view description, frame;
    };
    const std::array<Grade, 5> grades{{{ticket.rarity_5, "SHOP_RANDOM_CARDPACK_COMMANDER", "BackFrame_Commander"},
                                       {ticket.rarity_4, "SHOP_RANDOM_CARDPACK_LEGEND", "BackFrame_Legend"},
                                       {ticket.rarity_3, "SHOP_RANDOM_CARDPACK_UNIQUE", "BackFrame_Unique"},
                                       {ticket.rarity_2, "SHOP_RANDOM_CARDPACK_UNCOMMON", "BackFrame_Rare"},
                                       {ticket.rarity_1, "SHOP_RANDOM_CARDPACK_COMMON", "BackFrame_Normal"}}};
    // Looks for odds of exactly 1. With rarity_4 at 1 the legend entry is found; with 0.7 and 0.3
    // on two grades none is, and neither box nor amount is shown.
    const auto certain = std::ranges::find(grades, 1.f, &Grade::odds);
    if (certain == grades.end()) return;  // the ticket's own picture stands alone
    setShown(img_box, true);
    setSprite(img_box, ticket.custom_thumbnail);
    setSprite(view->img_icon, certain->frame);
    showText(view->txt_desc, uiText(certain->description, amount));
    showText(txt_amount, times(amount));
}

// Ids count from 3: id 5 gives effect 2, id 1 is raised to 0, and with four effects id 10 gives 3
// instead of 7. The early return for an empty list also keeps std::clamp from getting an upper
// bound below its lower one.
int UICashShop_DailyItemBuy_Guild::effect_index() const {
    constexpr int card_pack_refid_to_sequence_start = 3;
    if (!guild_product_slot || tr_grade_effects.empty()) return 0;
    return std::clamp(guild_product_slot->reward_ref_id - card_pack_refid_to_sequence_start, 0,
                      static_cast<int>(tr_grade_effects.size()) - 1);
}

void UICashShop_DailyItemBuy_Guild::OnAppearIconEffect() {
    showOnly(tr_grade_effects, effect_index());
}

void UICashShop_DailyItemBuy_Guild::OnBtnBuy() {
    buyAndClose(*view, *this);
}

void UICashShop_DailyItemBuy_Guild::Hide() {
    // Drops a purchase that wasn't confirmed, so the closed window holds neither the callback nor
    // what it captured.
    view->takeBuyAction();
    UIWindow::Hide();
}

// ---- looks

void UICashShop_DailyEmoBuy_Guild::Show(const Shared<UserShopGuildProductSlot>& row, std::function<void()> buy) {
    if (!row) return;
    Show();
    view->open(*row, std::move(buy));
    setShown(emo_root, row->reward_type == Reward::emoticon);
    setShown(img_root, row->reward_type != Reward::emoticon);
    if (row->reward_type == Reward::emoticon) {
        view->showEmoticon(row->reward_ref_id, emo_pivot, true);
        showText(view->txt_desc, uiText("SKIN_EMOTICON_BUY"));
    } else if (row->reward_type == Reward::skin) {
        showText(view->txt_desc, uiText("SKIN_SKIN_BUY"));
    } else if (row->reward_type == Reward::honor_player_icon) {
        // nameOf() has no case for player icons, so open() found no title for them and it is set
        // here afterwards. A skin keeps the name that open() gave it.
        showText(view->txt_title, uiText("PROFILE_ICON_PURCHASE_TITLE"));
        showText(view->txt_desc, uiText("PROFILE_ICON_LACK_BUY"));
    }
}

void UICashShop_DailyEmoBuy_Guild::OnBtnBuy() {
    buyAndClose(*view, *this);
}

void UICashShop_DailyEmoBuy_Guild::Hide() {
    view->takeBuyAction();
    UIWindow::Hide();
}

}  // namespace tarnhold
