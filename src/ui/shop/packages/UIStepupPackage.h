/*
 * Declares a window that shows one package at a time, whose state is a product type, the rows of
 * an event or a seasonal package, and the end of the sale. The two Show methods for packages fill
 * that state and Setup draws from it, so Setup on its own needs a package stored before. The
 * pooled lists hold the rows built from the two templates.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

class UIStepupPackage_Item;

// All steps of a package, and the bonus that follows the last.
class UIStepupPackage : public UIWindow<UIStepupPackage> {
public:
    Ref<Node> tr_remain_time_ui, itemRoot, uiBonus_icon_notice;
    Ref<Text> uiRemainTimeText;
    Ref<UIStepupPackage_Item> uiStepupPackageItem;
    Ref<UIItem> uiStepupBonusItem;
    Ref<Button> uiBounsRewardButton;

    void InitSingleton() override;
    // Drops the rows held from earlier user data, so that none of them outlives a reload.
    void InitUserData() override { forgetPackage(); }
    void onFrame() override;
    void onHidden() override;

    void ShowStepupPackage(const Row<RefEventSequalPackageProduct>& step);
    void ShowSeasonalPackage(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                             const Row<RefSeasonalPackage>& step);
    void ShowSeasonalPackageConfirmBuy(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                                       const Row<RefSeasonalPackage>& step, std::function<void()> callback_result);
    void Setup();
    void RemoveItems();
    void SetupBonusItem();
    void SetupItems();
    void SetupRemainTime();

    void OnBtnGet();
    void OnBtnClose() { Hide(); }

    FIELDS(UIStepupPackage, tr_remain_time_ui, itemRoot, uiBonus_icon_notice, uiRemainTimeText, uiStepupPackageItem,
           uiStepupBonusItem, uiBounsRewardButton)
    BUTTONS(UIStepupPackage, OnBtnGet, OnBtnClose)

private:
    void forgetPackage();
    Rows<RefSeasonalPackage> seasonalSteps() const;
    void showClaim(bool open);
    Routine presentBonus(RewardSet rewards);

    // Stays at -1 until a package is first shown; forgetPackage does not reset it.
    int productTYPE = -1;
    std::optional<DateTime> _sale_end;
    // Set for event packages only; SetupItems takes it as the sign to list their steps.
    Row<RefEventSequalPackageSchedule> refSchedule;
    Shared<UserEventSequalPackage> userEventSequal;
    Shared<UserShopSeasonalPackage> userShopSeasonalPackage;
    PooledRows<UIItem> listBonusItems;
    PooledRows<UIStepupPackage_Item> listPackageItems;
};

}  // namespace tarnhold
