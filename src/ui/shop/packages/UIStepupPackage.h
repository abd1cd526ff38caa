#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RefSeasonalPackage;
struct UserShopSeasonalPackage;

class UIStepupPackage : public UnbuiltScreen<UIStepupPackage> {
public:
    void ShowSeasonalPackage(int product_type, const Shared<UserShopSeasonalPackage>& package,
                             const Row<RefSeasonalPackage>& row) {
        unbuilt("UIStepupPackage::ShowSeasonalPackage");
    }
};

}  // namespace tarnhold
