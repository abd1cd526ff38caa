/*
 * Matches the player's package records with the design rows to find what is on sale. Seasonal
 * packages are gathered into StepUp chains, which then answer which step comes next or whether the
 * last one is reached; common and sequel packages are checked directly.
 */
#include "ui/lobby/menu/PackageOffers.h"

#include "core/constants/GameConst.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/EventManager.h"

namespace tarnhold::PackageOffers {

// A package at sequence 2 looks for step 3, and gets it while its sales count is below that step's
// limit.
Row<RefSeasonalPackage> StepUp::nextStep() const {
    for (const auto& step : steps)
        if (step->product_sequence == package->product_sequence + 1 && package->package_sales_count < step->sales_count)
            return step;
    return {};
}

Row<RefSeasonalPackage> StepUp::lastStepIfBought() const {
    // Gives a step only when the package itself stands at the last sequence.
    for (const auto& step : steps)
        if (step->product_sequence == last_sequence && package->product_sequence == last_sequence) return step;
    return {};
}

std::vector<StepUp> seasonalStepUpsOnSale() {
    const DateTime now = DateTime::utcNow();
    std::vector<StepUp> found;
    for (const auto& [slot, package] : userData().premidum_shop_manager()->dic_user_shop_seasonal_package) {
        const auto schedule = RefDataManager::GetRefData<RefSeasonalSchedule>(package->package_id);
        // The begin belongs to the sale and the end doesn't: at exactly sales_end_time the package
        // is skipped.
        if (!schedule || schedule->sales_begin_time > now || schedule->sales_end_time <= now) continue;
        StepUp chain{package};
        for (const auto& [key, step] : allRows<RefSeasonalPackage>()) {
            if (step->package_id != package->package_id) continue;
            // Taken before the product type is checked, so it covers the whole package. If the
            // last step is of another type, it isn't in steps and lastStepIfBought returns none.
            chain.last_sequence = std::max(chain.last_sequence, step->product_sequence);
            const auto product = RefDataManager::GetRefData<RefShop>(step->product_ref_id);
            if (product && product->type == GameConst::Purchase::ProductType::SeasonalPackage_Legend_StepUp)
                chain.steps.push_back(step);
        }
        // A package without a single step-up product isn't a chain.
        if (!chain.steps.empty()) found.push_back(std::move(chain));
    }
    return found;
}

Shared<UserShopCommonPackage> commonPackageOnSale(int package_id) {
    // An unknown package_id has no design row, and then the loop finds nothing.
    const auto design = RefDataManager::GetRefData<RefCommonPackage>(package_id);
    for (const auto& [slot, package] : userData().premidum_shop_manager()->dic_user_shop_common_package)
        if (design && package->package_id == package_id && package->refresh_remain_time() >= TimeSpan() &&
            package->package_sales_count < design->sales_count)
            return package;
    return {};
}

// True when the product directly follows the player's present step in the same package: at
// sequence 1, the product with sequence 2 qualifies, but not the one with 3.
bool isNextSequelStep(int product_ref_id) {
    const auto product =
        firstRow<RefEventSequalPackageProduct>([&](const auto& row) { return row.product_ref_id == product_ref_id; });
    for (const auto& [slot, package] : userData().event_manager()->event_sequal_package)
        if (product && package->refresh_remain_time() >= TimeSpan() && package->bonus_recevied != 1 &&
            package->package_id == product->package_id && package->product_sequence + 1 == product->product_sequence)
            return true;
    return false;
}

}  // namespace tarnhold::PackageOffers
