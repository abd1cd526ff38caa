/*
 * Shows one daily ware, sells it and lets what was bought fly to its place on the screen. A tap
 * goes from OnBtnBuyItem() through the session check and, unless the ware is free, a confirmation
 * to BuyItemRequest(); the server's answer reaches onBought(), which updates the display and
 * starts ShowObtainEffect(). The bought row and the fact that the card was already owned are
 * captured before the request, because the answer may change both. The screen lock taken for the
 * flight is released at the end of that routine. A smaller class at the end fills one line of a
 * package.
 */
#include "ui/shop/daily/UICashShop_DailyItem.h"

#include "engine/picture/Screen.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/pack_info/UIShopCardPackInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/views/UIEmoticon.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/daily/UIShopDailyItemSlotUnlock.h"
#include "ui/shop/store/UINewCashShop.h"
#include "userdata/cards/CardSummery.h"

namespace tarnhold {
namespace {

// These three types carry a card id in reward_ref_id, so the name and the card window may be
// looked up with it.
bool isCardWare(int type) {
    return type == Reward::card || type == Reward::card_by_league || type == Reward::card_by_rarity;
}

}  // namespace

void UICashShop_DailyItem::Setup(const Shared<UserShopDailyProductSlot>& row, float delay) {
    // Kept before the common set-up runs, because RefreshState() in the callback reads the lock
    // and sold-out flags from it.
    user_show_daily_product_slot = row;
    setUp(row, delay, [&] {
        Icons::GetDailyShopLvBoard(UICashShop_DailyCorner::GetDailyBoardIndex(row->slot_id), into(img_base));
        // The sold-out cover must get the same scale as the board, or it would no longer fit over
        // it.
        for (const auto& board : {img_base->node(), _sold_out}) board->setScale({_board_scale, _board_scale, 1});
        SetupItemInfo();
        OnChangeLanguage();
        RefreshState();
    });
}

void UICashShop_DailyItem::SetupItemInfo() {
    _txt_price->on_change_language.add(Ref(this), 0, [this] { OnChangeLanguage(); });
    showReward(_img_icon->node(), 3);
    // This second picture shows the reward itself as a currency; ShowObtainEffect() uses it as the
    // base of the icons when free money was taken.
    Icons::GetPaymentIcon(_ware->reward_type, _ware->reward_ref_id, into(_img_icon_dummy));
}

// Runs on set-up and again on each change of language, so every text of the slot that depends on
// it belongs here. Only packs and cards get a name; for other wares the label gets an empty text.
void UICashShop_DailyItem::OnChangeLanguage() {
    if (!_ware) return;
    SetupPayment();
    const int ref_id = _ware->reward_ref_id;
    shop::showUnlessEmpty(_txt_product_name, _ware->reward_type == Reward::unpack_card_pack
                                                 ? StringManager::GetCardPackName(ref_id)
                                             : isCardWare(_ware->reward_type) ? StringManager::GetName(ref_id)
                                                                              : "");
    _lock_condition->text =
        uiText("CARD_INFO_NOT_LOCK_TITLE", UICashShop_DailyCorner::GetUnlockConditionLevel(slot_idx()));
}

// The lock is worked out anew each time, since the keep may have grown while the row stayed the
// same. A locked slot hides its ware and details; the sold-out mark is set independently of the
// lock.
void UICashShop_DailyItem::RefreshState() {
    const bool locked = UICashShop_DailyCorner::IsLockSlot(*user_show_daily_product_slot);
    showSoldOut(user_show_daily_product_slot->sold_out);
    setShown(_lock_out, locked);
    setShown(_img_icon, !locked);
    setShown(_pivot_info_ui, !locked);
    lock_icon->color = UICashShop_DailyCorner::lockColor(slot_idx());
}

// A locked slot leads to the unlock window and goes no further. Other wares than packs are checked
// for payment before the session check, while a pack is checked only in BuyItemRequest(). A free
// ware is requested without any question, and that holds for a free pack too.
void UICashShop_DailyItem::OnBtnBuyItem() {
    if (is_lock()) return UIShopDailyItemSlotUnlock::instance()->Show(user_show_daily_product_slot);
    const bool is_pack = _ware->reward_type == Reward::unpack_card_pack;  // one may look inside without the money
    if (!is_pack && !canPayOrTell()) return;
    shop::afterSessionCheck(this, [this, is_pack, buy = whileUnchanged([this] { BuyItemRequest(); })] {
        if (is_free())
            buy();
        else if (is_pack)
            UIShopCardPackInfo::instance()->Show(_ware, buy);
        else
            UIPopupRoot::SpawnYesNo(question(), buy);
    });
}

void UICashShop_DailyItem::BuyItemRequest() {
    // Needed although the button checks as well: packs skip that check, and the balance may have
    // changed while a question was open.
    if (!canPayOrTell()) return;
    // A copy, not the shared row: the answer may replace or alter the row, but onBought() must see
    // the price and reward as they were.
    const UserShopDailyProductSlot bought = *user_show_daily_product_slot;
    // Must be read before the request. Afterwards the card is there in either case, and a new one
    // couldn't be told from an old one.
    const bool had_card = userData().FindCard(bought.reward_ref_id) != nullptr;
    const auto then = [=, this](const MsgPackMessage& answer) { onBought(bought, had_card, rewardsOf(answer)); };
    HttpClient::ProductShop_BuySpecial(bought.slot_id, underLockAndIndicator(this, {.then = then}));
}

void UICashShop_DailyItem::onBought(const UserShopDailyProductSlot& bought, bool had_card, const RewardSet& rewards) {
    // A price of 0 means a free ware was used up, so the shop button has to count the remaining
    // ones again.
    if (bought.payment_amount == 0) UIMenu_Button_Shop::instance()->RefreshFreeProductRemain();
    userData().card_summery()->Update();
    RefreshState();

    const int type = bought.reward_type;
    // Kept as a callback because a new card is presented first and the flight waits until that
    // window reports back. The lock is taken only when the flight starts, so it doesn't block the
    // card window.
    const auto fly = whileAlive(this, [this, bought, type] {
        UIScreenLock::Show();
        start(UIMain::instance(),
              ShowObtainEffect(isMoney(type) ? Const::MoveObjAmount(bought.reward_amount) : 1, bought));
    });
    if (type == Reward::unpack_card_pack) UINewOpenCardPack::instance()->ShowOepnCardPack(rewards, {});
    // The type is tested too, since the id of another kind of reward could happen to match a card.
    if (const auto card = userData().FindCard(bought.reward_ref_id); isCardWare(type) && card && !had_card)
        UINewCardInfo::instance()->Show(card, [fly](bool) { fly(); });
    else
        fly();
    userData().updateNewQuestBuyGoods(1);
}

// The row is taken by value because the routine goes on after its caller has returned; a reference
// could then point to something gone.
Routine UICashShop_DailyItem::ShowObtainEffect(int icon_count, UserShopDailyProductSlot bought) {
    const auto screen = UINewCashShop::instance();
    const int type = bought.reward_type;
    const int money = isGold(type) ? Reward::gold : Reward::cash;
    // Works on a copy, so the screen's shared settings stay untouched for the next flight.
    UIMoveToObj::MovetoParam param = screen->move_param;
    param.destroy_delay_time = 0;
    if (isMoney(type)) {
        param.obj_base = (bought.payment_amount == 0 ? _img_icon_dummy : _img_payment_icon)->node();
        shop::aimAtBalance(param, money);
        // All icons of one flight share this object, as copies of the parameters copy only the
        // pointer. It is told how many icons to expect.
        param.cargo = std::make_shared<UIAccount::Arrival>(isGold(type), icon_count);
    } else {
        screen->move_template_wrapper->node()->setWorldPosition(_img_icon->node()->worldPosition());
        param.obj_base = (type == Reward::emoticon ? screen->move_template_wrapper : _img_icon)->node();
        param.dest_tr = UIMenu::instance()->btns_menu_bottom[0]->icon->node();
        param.callback_obj = UIAccount::instance()->node();
        // The method is called by its name, so renaming it in UIAccount means changing this string
        // as well.
        param.callback_name = "OnMoveIconCompleteCard";
    }

    // A pack sends no icons, since its opening window shows the contents, but the routine still
    // runs to its end and releases the lock.
    co_await launchIcons(type == Reward::unpack_card_pack ? 0 : icon_count,
                         [=, flight = param, sideways = spread()]() mutable {
                             const auto icon = shop::makeIcon(flight, sideways, 0.4f);
                             if (!icon) return;
                             if (isMoney(type)) shop::dressAsMoney(*icon, money);
                             if (type == Reward::emoticon)
                                 loadEmoticon(bought.reward_ref_id, icon->node(), 3, [icon](Ref<UIEmoticon> model) {
                                     model->PlayEmoticon();
                                     // Ties the model to the icon that carries it. The flight
                                     // below starts without waiting for the model to load.
                                     icon->bind_cashed_obj = model->node();
                                 });
                             icon->StartMove();
                         });
    co_await Seconds{0.5};
    // Pairs with the Show() in onBought(). Any new early exit from this routine has to release the
    // lock too, or the screen stays blocked.
    UIScreenLock::Hide();
}

// How far its icons may swing out.
float UICashShop_DailyItem::spread() const {
    constexpr float aspect_ratio_limit = 0.5f;
    const int column = node()->siblingIndex() % 4;
    // Inner columns get a modest 0.8; the outer ones, 0 and 3, swing further.
    if (column != 0 && column != 3) return 0.8f;
    const Float2 canvas = UINewCashShop::instance()->node()->size();
    // Wide canvases reduce the swing: 1080 by 1920 passes, as 1080 >= 960, and gives 1.375, while
    // 1080 by 2400 fails against 1200 and keeps the full 2.5.
    return canvas.x >= canvas.y * aspect_ratio_limit ? 2.5f * 0.55f : 2.5f;
}

void UICashShop_DailyPackageSubItem::Setup(const Row<RefShop>& row) {
    sub_item_data = row;
    _item_title->text = StringManager::GetCommonShopProductName(row->id);
    setSprite(_img_icon, row->icon);
    _txt_amount->text = grouped(row->amount);
    // A single piece needs no number, so the amount appears from 2 upwards.
    setShown(_txt_amount, row->amount > 1);
}

}  // namespace tarnhold
