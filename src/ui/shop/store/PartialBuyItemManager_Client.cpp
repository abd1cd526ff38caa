/*
 * Checks whether a payment can be made and, if gold is short, offers to buy just the missing part.
 * CheckPurchasePossible stores the interrupted action in the one shared instance, offerGold asks,
 * and BuyPartialItem buys the gold and then resumes that action. BuyTicket uses the same check for
 * rubies, but asks before it checks.
 */
#include "ui/shop/store/PartialBuyItemManager_Client.h"

#include "net/api/HttpClient.h"
#include "refdata/shop/RefShop.h"
#include "ui/framework/Kit.h"
#include "ui/modes/tab/MainBattleCoopTicket.h"
#include "ui/shared/Answers.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

Ptr<PartialBuyItemManager_Client> PartialBuyItemManager_Client::instance() {
    // One manager for the whole run, so the stored action doesn't depend on the window that
    // started it.
    static PartialBuyItemManager_Client manager;
    return &manager;
}

bool PartialBuyItemManager_Client::CheckPurchasePossible(int payment_type, int cost, BuyResultCallback result_callback,
                                                         BuyResultCallback other_callback) {
    const auto& player = userData().game_data();
    // A balance equal to the cost is enough. With 300 gold and a cost of 500 the shortfall offered
    // is 200.
    if (payment_type == GameConst::PaymentType::gold && player->gold < cost) {
        // Stored before the box opens, since agreeing to the box leads to the answer that takes it
        // out again.
        instance()->_buy_result_callback = std::move(result_callback);
        offerGold(static_cast<int>(cost - player->gold), std::move(other_callback));
        return false;
    }
    // No action is stored here: missing rubies lead to a notice, with nothing to resume.
    if (payment_type == GameConst::PaymentType::cash && player->Cash() < cost) {
        UIPopupRoot::SpawnNotEnoughRuby({}, std::move(other_callback));
        return false;
    }
    return true;
}

void PartialBuyItemManager_Client::offerGold(int shortfall, BuyResultCallback other_callback) {
    const auto buy = [shortfall] {
        // Looked up when the player agrees; without such a row the purchase ends in the log.
        const auto row = RefShop::GetRefShopFromType(Const::ShopItemType_Patial_of_Gold);
        row ? BuyPartialItem(row->id, shortfall) : logError("CheckPurchasePossible buy gold shop == null");
    };
    UIPopupRoot::SpawnPopupPartialBuy(GameConst::PaymentType::gold, shortfall, buy, std::move(other_callback));
}

void PartialBuyItemManager_Client::BuyPartialItem(int shop_id, int count) {
    UIScreenLock::ShowWithLockCounting();  // else the same shortfall could be bought again meanwhile
    HttpClient::ShopBuyCount(GameConst::Purchase::ProductType::PartialOf, shop_id, count,
                             [](const MsgPackMessage& answer) {
                                 // Comes before the check for failure, so that the lock is
                                 // released either way.
                                 UIScreenLock::HideWithLockCounting();
                                 if (answer.failed()) return tellFailure(answer);
                                 userData().PostProcess_Shop_Buy(answer);
                                 // The member is emptied before the call. The action may run into
                                 // a new shortfall and store itself again, and clearing afterwards
                                 // would wipe that.
                                 if (const auto resume = std::exchange(instance()->_buy_result_callback, {})) resume();
                             });
}

void PartialBuyItemManager_Client::BuyTicket(int payment_type, int amount, BuyResultCallback ok_callback) {
    const auto buy = [=] {
        // Checked after the question, against the balance of that moment. Missing gold ends in a
        // plain notice here, without an offer to buy the rest.
        if (payment_type == GameConst::PaymentType::gold && userData().game_data()->gold < amount) {
            UIPopupRoot::SpawnnotEnoughGold();
            return;
        }
        // Gold has passed the test above, so this can stop only a ruby payment, and the empty
        // action is not stored.
        if (!CheckPurchasePossible(payment_type, amount, {})) return;
        HttpClient::CoopPvE_TicketBuy(underLock(engine::root(), {.then = [ok_callback] {
                                                    if (ok_callback) ok_callback();
                                                }}));
    };
    UIPopupRoot::SpawnPopup(
        UIPopupRoot::ConfirmPayment, uiText("VIP_BENEFITS_COOP_TICKETS"),
        uiText("CO_OP_TICKET_CHARGE_POPUP_DESC", amount, MainBattleCoopTicket::daily_chargable_max_ticket()), buy, {},
        {.ruby_count = amount, .payment_icon = Icons::GetPaymentIcon(payment_type, 0)});
}

}  // namespace tarnhold
