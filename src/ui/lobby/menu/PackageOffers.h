#pragma once

#include <vector>

#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "userdata/shop/PremiumShopManager.h"

// Which packages the player can buy now, for the marks that tell him so.
namespace tarnhold::PackageOffers {

// A seasonal package that is sold step by step.
struct StepUp {
    Shared<UserShopSeasonalPackage> package;
    Rows<RefSeasonalPackage> steps = {};
    int last_sequence = -1;

    // None where there is none.
    Row<RefSeasonalPackage> nextStep() const;
    Row<RefSeasonalPackage> lastStepIfBought() const;
};

std::vector<StepUp> seasonalStepUpsOnSale();
// None when it is sold out, or its time is over.
Shared<UserShopCommonPackage> commonPackageOnSale(int package_id);
bool isNextSequelStep(int product_ref_id);

}  // namespace tarnhold::PackageOffers
