/*
 * Picks the step of each seasonal or event package that the player can be offered now. The
 * player's progress is the sequence number of the last step bought, and the step with the next
 * number is the candidate. Packages with a bonus keep their last step on offer until the bonus is
 * received.
 */
#include "ui/shop/store/SeasonalOffer.h"

#include "ui/shop/ShopKit.h"

namespace tarnhold {

bool SeasonalOffer::hasBonus(int type) {
    return type == Product::SeasonalPackage_Saint || type == Product::SeasonalPackage_Legend_StepUp;
}

std::vector<SeasonalOffer> SeasonalOffer::all() {
    std::vector<SeasonalOffer> offers;
    const DateTime now = DateTime::utcNow();
    for (const auto& package : rowsIn(shop::rows().dic_user_shop_seasonal_package)) {
        const auto sale = shop::row<RefSeasonalSchedule>(package->package_id);
        // The begin counts as on sale, the end no longer does.
        if (!sale || now < sale->sales_begin_time || now >= sale->sales_end_time) continue;
        const auto steps =
            rowsWhere<RefSeasonalPackage>([&](const auto& step) { return step.package_id == package->package_id; });
        // The highest sequence number marks the last step, whatever the order of the rows.
        int last = -1;
        for (const auto& step : steps) last = std::max(last, step->product_sequence);

        for (const auto& step : steps) {
            const auto item = shop::row<RefShop>(step->product_ref_id);
            // Once the bonus is received, a package of these types has nothing more to offer.
            if (!item || (hasBonus(item->type) && package->bonus_received)) continue;
            // With steps 1 to 3 and progress 2, step 3 is offered while its sales count isn't
            // reached. At progress 3 there is no step 4, so step 3 is offered again for its bonus,
            // and isBought is true for it.
            const bool bonus_waits = hasBonus(item->type) && package->product_sequence == last;
            const bool is_next = step->product_sequence == package->product_sequence + 1 &&
                                 package->package_sales_count < step->sales_count;
            if (bonus_waits ? step->product_sequence == last : is_next) offers.push_back({package, step, item->type});
        }
    }
    return offers;
}

Row<RefEventSequalPackageProduct> nextStepOf(const RefEventSequalPackageSchedule& schedule,
                                             const UserEventSequalPackage& progress) {
    // Goes by the sequence number alone; no sales count is looked at here.
    for (const auto& step : schedule.list_ref_sequal_product)
        if (step->product_sequence == progress.product_sequence + 1) return step;
    return {};
}

}  // namespace tarnhold
