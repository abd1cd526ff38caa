#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class PartialBuyItemManager_Client {
public:
    static bool CheckPurchasePossible(int payment_type, int cost, std::function<void()> result_callback,
                                      std::function<void()> other_callback) {
        unbuilt("PartialBuyItemManager_Client::CheckPurchasePossible");
        return true;
    }
};

}  // namespace tarnhold
