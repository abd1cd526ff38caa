#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class PartialBuyItem_Calc {
public:
    static int CalcPriceRuby_Buy_Gold(std::int64_t gold) {
        unbuilt("PartialBuyItem_Calc::CalcPriceRuby_Buy_Gold");
        return 0;
    }
};

}  // namespace tarnhold
