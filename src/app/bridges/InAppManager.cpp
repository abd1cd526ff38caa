/*
 * Carries a purchase from the store to the game server and back to the store. PurchaseItem locks
 * the screen and asks the store; the result travels through OnPurchaseCompleteEvent to
 * completePurchase, which passes the receipt to the caller's completion or to `deliver`. The
 * product is consumed only after the server has it, so a purchase that breaks off stays pending
 * and InAppInit delivers it later. The handler must be on the event before PurchaseItem is called.
 */
#include "app/bridges/InAppManager.h"

#include "app/bridges/AdJustManager.h"
#include "app/root/AppHost.h"
#include "core/base/Log.h"
#include "core/constants/NetConst.h"
#include "net/api/HttpClient.h"
#include "refdata/shop/RefShop.h"
#include "ui/framework/Kit.h"
#include "userdata/UserDataManager.h"

namespace tarnhold {
namespace {

void endWaitingForStore() {
    appHost().showNetworkLoading(false);
    UIScreenLock::Hide();
}

}  // namespace

void InAppManager::InAppInit(const std::function<void()>& arrived) {
    for (const Billing::Purchase& purchase : platform().billing->pending())
        deliver(purchase, [arrived](bool delivered) {
            if (delivered && arrived) arrived();
        });
}

std::string InAppManager::GetStoreProductFormatedPrice(const std::string& product_id) const {
    return platform().billing->price(product_id);
}

void InAppManager::PurchaseItem(const std::string& product_id, const std::string& payload, const std::string& spot,
                                Completion completion) {
    appHost().showNetworkLoading(true);
    UIScreenLock::Show();
    // There is room for one purchase only: its product and completion wait here for the store's
    // result, and another call would replace them.
    _product_id = product_id;
    _completion = std::move(completion);
    platform().billing->purchase(product_id, [](Billing::Result result, const std::string& receipt) {
        OnPurchaseCompleteEvent(result, receipt);
    });
}

InAppManager::PurchaseHandler InAppManager::OnPurchaseCompleteItemEvent() {
    return {Instance().get(), 0,
            [](Billing::Result result, const std::string& receipt) { Instance()->completePurchase(result, receipt); }};
}

void InAppManager::completePurchase(Billing::Result result, const std::string& receipt) {
    // The instance and 0 are the key under which OnPurchaseCompleteItemEvent made the handler.
    OnPurchaseCompleteEvent.remove(this, 0);
    // Emptied before it is called, so that the completion may start another purchase and can't run
    // twice.
    const Completion completion = std::exchange(_completion, {});
    if (result != Billing::Result::bought) return endWaitingForStore();
    // The loading indicator and the lock are still on here; ending them is left to the completion.
    if (completion) return completion(receipt);
    deliver({_product_id, receipt}, [](bool delivered) {
        endWaitingForStore();
        if (!delivered) UIPopupRoot::SpawnOk(uiText("SHOP_PURCHASE_DELAYED"));
    });
}

void InAppManager::ConsumeItem(const std::string& product_id) {
    platform().billing->consume(product_id);
}

// The server takes a receipt once. Whatever else it answers, the purchase stays pending.
void InAppManager::deliver(const Billing::Purchase& purchase, std::function<void(bool delivered)> done) {
    // Copied, because the answer may come when the caller's purchase is gone.
    const std::string id = purchase.product_id;
    HttpClient::Shop_Purchase("google", id, purchase.receipt, [id, done](const MsgPackMessage& answer) {
        // ALREADY_COMPLETED means that the server took this receipt before. The product is then
        // consumed, but its goods and revenue aren't booked a second time.
        const bool delivered = answer.succeeded() || answer.error_code() == NetConst::ErrorCode::ALREADY_COMPLETED;
        if (delivered) Instance()->ConsumeItem(id);
        if (answer.succeeded()) {
            guarded("what was bought", [&] { userData().PostProcess_Shop_Buy(answer); });
            if (const auto product = RefPurchaseInfo::GetPurchaseInfo(id))
                AdJustManager::Instance()->AJRevenue(product->price, id);
        }
        if (done) done(delivered);
    });
}

}  // namespace tarnhold
