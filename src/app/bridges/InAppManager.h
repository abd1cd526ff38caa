#pragma once

#include <functional>
#include <string>

#include "engine/objects/ComponentSingleton.h"
#include "engine/objects/HandlerList.h"
#include "platform/Platform.h"

namespace tarnhold {

// The bridge to the store.
//
//     InAppManager::OnPurchaseCompleteEvent.add(InAppManager::OnPurchaseCompleteItemEvent());
//     InAppManager::Instance()->PurchaseItem(id, id, "", [](const std::string& receipt) { ... });
//
// The handler takes the receipt to the game server, consumes the product after its yes, and ends loading indicator
// and lock. What isn't consumed is delivered by the next InAppInit.
class InAppManager : public ComponentSingleton<InAppManager> {
public:
    using Completion = std::function<void(const std::string& receipt)>;
    using PurchaseHandler = Handler<Billing::Result, const std::string&>;

    static inline engine::HandlerList<Billing::Result, const std::string&> OnPurchaseCompleteEvent;
    // Hears of one purchase, and takes itself off the event.
    static PurchaseHandler OnPurchaseCompleteItemEvent();

    // Delivers what was paid for earlier. `arrived` hears of each purchase, also of one whose answer was lost.
    void InAppInit(const std::function<void()>& arrived = {});
    // Empty for what the store doesn't know.
    std::string GetStoreProductFormatedPrice(const std::string& product_id) const;
    // Without a completion the bridge delivers the purchase itself.
    void PurchaseItem(const std::string& product_id, const std::string& payload, const std::string& spot,
                      Completion completion = {});
    void ConsumeItem(const std::string& product_id);

    void onDestroyed() override { OnPurchaseCompleteEvent.clear(); }

private:
    void completePurchase(Billing::Result result, const std::string& receipt);
    static void deliver(const Billing::Purchase& purchase, std::function<void(bool delivered)> done = {});

    std::string _product_id;
    Completion _completion;
};

}  // namespace tarnhold
