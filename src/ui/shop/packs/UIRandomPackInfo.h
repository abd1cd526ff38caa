/*
 * Declares the window: Show with a product fills the list and then opens it through the inherited
 * Show.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// The cards that a random pack can give.
class UIRandomPackInfo : public UIWindow<UIRandomPackInfo> {
public:
    Ref<Node> contents_root;
    Ref<UICard> item_source;
    Ref<Text> txt_title_desc;

    void InitUserData() override;
    using UIWindow::Show;
    // Would hide the inherited Show without the using line above, and its own body calls that one.
    void Show(Ref<UICashShop_SpecialProduct> ui_product);
    void Setup(Ref<UICashShop_SpecialProduct> ui_product);
    void RemoveItemList();
    void OnBtnClose();

    FIELDS(UIRandomPackInfo, contents_root, item_source, txt_title_desc)
    BUTTONS(UIRandomPackInfo, OnBtnClose)

private:
    PooledRows<UICard> _list_item;
};

}  // namespace tarnhold
