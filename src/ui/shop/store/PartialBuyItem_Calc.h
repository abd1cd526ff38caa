#pragma once

#include <cstdint>

#include "refdata/shop/RefShop.h"

namespace tarnhold {

class PartialBuyItem_Calc {
public:
    static Rows<RefShop> getShopItem_from_type(int type);
    // Rubies for any amount of gold, by the rates of the gold packs; -1 without one. The server reckons the same way.
    static int CalcPriceRuby_Buy_Gold(std::int64_t gold);
};

}  // namespace tarnhold
