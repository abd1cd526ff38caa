#pragma once

#include <functional>

#include "core/base/Ptr.h"

namespace tarnhold {

// The one way to spend gold or rubies. Missing gold can be bought on the spot, and the action then goes on by itself:
//
//     if (PartialBuyItemManager_Client::CheckPurchasePossible(type, cost, upgrade)) upgrade();
class PartialBuyItemManager_Client {
public:
    using BuyResultCallback = std::function<void()>;

    static Ptr<PartialBuyItemManager_Client> instance();

    // False when a box has taken over. Other payment types are not checked.
    static bool CheckPurchasePossible(int payment_type, int cost, BuyResultCallback result_callback,
                                      BuyResultCallback other_callback = {});
    static void BuyPartialItem(int shop_id, int count);
    // A ticket for co-op matches, after asking.
    static void BuyTicket(int payment_type, int amount, BuyResultCallback ok_callback);

private:
    static void offerGold(int shortfall, BuyResultCallback other_callback);

    BuyResultCallback _buy_result_callback;  // of the latest shortfall
};

}  // namespace tarnhold
