#pragma once

#include <vector>

#include "refdata/shop/RefEvent.h"
#include "refdata/shop/RefShop.h"
#include "userdata/shop/PremiumShopManager.h"

// Which packages the player can buy now, for the marks that point to them.
namespace tarnhold::PackageOffers {

// A seasonal package that is sold step by step.
struct StepUp {
    Shared<UserShopSeasonalPackage> package;
    Rows<RefSeasonalPackage> steps = {};
    int last_sequence = -1;

    // Returns none where there is no further step.
    Row<RefSeasonalPackage> nextStep() const;
    Row<RefSeasonalPackage> lastStepIfBought() const;
};

std::vector<StepUp> seasonalStepUpsOnSale();
// Returns none when it is sold out, or its time is over.
Shared<UserShopCommonPackage> commonPackageOnSale(int package_id);
bool isNextSequelStep(int product_ref_id);

}  // namespace tarnhold::PackageOffers
