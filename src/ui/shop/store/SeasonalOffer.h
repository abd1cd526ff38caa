#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// The step of a seasonal package that the player is offered now.
struct SeasonalOffer {
    Shared<UserShopSeasonalPackage> package;
    Row<RefSeasonalPackage> step;
    int type = 0;  // of its row of the shop

    // Of all packages on sale, in the order of the player's rows.
    static std::vector<SeasonalOffer> all();
    // Those that bring a bonus after their last step.
    static bool hasBonus(int type);

    bool isBought() const { return package->product_sequence == step->product_sequence; }
};

// The same for the packages of an event; none when all steps are bought.
Row<RefEventSequalPackageProduct> nextStepOf(const RefEventSequalPackageSchedule& schedule,
                                             const UserEventSequalPackage& progress);

}  // namespace tarnhold
