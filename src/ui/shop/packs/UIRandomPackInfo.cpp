/*
 * Fills a window with one pooled card for each card that the product's slot shows, and empties it
 * again on refill and on close.
 */
#include "ui/shop/packs/UIRandomPackInfo.h"

#include "ui/collection/cards/UICard.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"

namespace tarnhold {

void UIRandomPackInfo::InitUserData() {
    hideEach(node(), item_source);
}

void UIRandomPackInfo::Show(Ref<UICashShop_SpecialProduct> ui_product) {
    Setup(ui_product);
    Show();
}

void UIRandomPackInfo::Setup(Ref<UICashShop_SpecialProduct> ui_product) {
    // Without this a second Setup would add its cards behind those of the product before.
    RemoveItemList();
    txt_title_desc->text = uiText("PACKAGE_RANDOM_SHOW_DESC", 1);
    for (const auto& shown : ui_product->GetRandomCardList()) {
        const auto card = _list_item.add(item_source, contents_root);
        card->Setup(shown->cardItem, false);
        // The label is optional on the shown card; its text is copied as it stands.
        if (shown->txt_max_count) showText(card->txt_max_count, shown->txt_max_count->text);
    }
}

void UIRandomPackInfo::RemoveItemList() {
    _list_item.clear();
}

void UIRandomPackInfo::OnBtnClose() {
    RemoveItemList();
    Hide();
}

}  // namespace tarnhold
