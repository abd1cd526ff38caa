#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RefCommonPackage;
struct RefEventIAPFirstSchedule;
struct RefEventSequalPackageProduct;
struct RefLeaguePackage;
struct RefSeasonalPackage;
struct UserEventSequalPackage;
struct UserShopCommonPackage;
struct UserShopLegendStarterPackage;
struct UserShopSeasonalPackage;

class UIEventPackage : public UnbuiltScreen<UIEventPackage> {
public:
    void ShowLeaguePackage(const std::vector<Row<RefLeaguePackage>>& packages) {
        unbuilt("UIEventPackage::ShowLeaguePackage");
    }
    void ShowPackageConfirmBuy(const Shared<UserEventSequalPackage>& package,
                               const Row<RefEventSequalPackageProduct>& product) {
        unbuilt("UIEventPackage::ShowPackageConfirmBuy");
    }
    void ShowPackageConfirmBuy(const Shared<UserShopCommonPackage>& package, const Row<RefCommonPackage>& row) {
        unbuilt("UIEventPackage::ShowPackageConfirmBuy");
    }
    void ShowPackageConfirmBuy(int product_type, const Shared<UserShopSeasonalPackage>& package,
                               const Row<RefSeasonalPackage>& row, std::function<void()> result_callback) {
        unbuilt("UIEventPackage::ShowPackageConfirmBuy");
    }
    void ShowPaymentReward(const Row<RefEventIAPFirstSchedule>& schedule) {
        unbuilt("UIEventPackage::ShowPaymentReward");
    }
    void ShowLegendStarterPackage(const Shared<UserShopLegendStarterPackage>& package) {
        unbuilt("UIEventPackage::ShowLegendStarterPackage");
    }
};

}  // namespace tarnhold
