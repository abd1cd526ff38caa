#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// All daily packages at once, for the people who review the game for a store.
class UIReviewerPackage : public UIWindow<UIReviewerPackage> {
public:
    Ref<Node> contents_root;
    Ref<UICashShop_SpecialPackageSlot> item_source;
    Ref<Text> txt_empty;

    void InitUserData() override;
    void Show() override;
    void Setup();
    void RefreshPackageList();
    void RemoveItemList();
    void OnBtnClose();

    FIELDS(UIReviewerPackage, contents_root, item_source, txt_empty)
    BUTTONS(UIReviewerPackage, OnBtnClose)

private:
    Rows<RefPurchaseInfo> _list_purchase_info;
    PooledRows<UICashShop_SpecialPackageSlot> _list_item;
};

}  // namespace tarnhold
