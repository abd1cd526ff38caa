/*
 * Fills a badge and shows one of its root nodes, or hides the whole badge when there is nothing to
 * show. The setters write their texts first and then go through showRoot, which switches the
 * roots. The init flag makes the text nodes ready once, before the first worth or discount is
 * written.
 */
#include "ui/shop/packages/UISaleItem.h"

#include "core/text/Pieces.h"
#include "engine/picture/PresentationHandles.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

namespace {

// "x1.8" with the player's signs; other texts stay as they are.
std::string worthText(const std::string& param) {
    // Only the part after the "x" is parsed; if that fails, the text is returned unchanged, so
    // "x1.8" is rebuilt from 1.8 while "NEW" passes through.
    const auto factor = param.starts_with('x') ? decimalIn<float>(param.substr(1)) : std::nullopt;
    return factor ? "x" + numberText(*factor, "R") : param;
}

}  // namespace

void UISaleItem::Setup(const std::string& param) {
    if (!init) SetupUI();
    if (param.empty()) return setShown(node(), false);
    txt_worth.at(0)->text = worthText(param);
    if (txt_worth.size() > 1) setShown(txt_worth[1], false);
    SetupMaterial(false);
    showRoot(sale_index_value);
}

void UISaleItem::SetupSpecialSaleCard(float discount_rate) {
    if (!init) SetupUI();
    if (RefShopConfig::GetIntValue(hash31("display_sale_notice")) == 0) return setShown(node(), false);
    txt_discount[0]->text = numberText(discount_rate);
    txt_discount[1]->text = "%";
    txt_discount[2]->text = uiText("SHOP_ICON_SALE_UNIT");
    showRoot(sale_index_off);
}

void UISaleItem::Setup_ActiveIndex(int index, std::string_view ui_str_key) {
    if (index < 0 || index >= std::ssize(tr_parent_root)) return setShown(node(), false);
    txt_event->text = uiText(ui_str_key);
    showRoot(index);
}

void UISaleItem::SetupMaterial(bool grayscale) {
    for (const auto& image : node()->below<Image>(Inactive::count))
        image->material = grayscale ? Const::Material_Grayscale : nullptr;
    for (const auto& text : node()->below<Text>(Inactive::count))
        text->material = grayscale ? Const::Material_GrayscaleText : nullptr;
}

void UISaleItem::HideRoot() {
    showAll(tr_parent_root, false);
}

void UISaleItem::SetupUI() {
    showAll(txt_discount, true);
    showAll(txt_bonus, true);
    showAll(txt_worth, true);
    // Has to follow the showAll above, which turns on all four discount texts, this one included.
    setShown(txt_discount[3], false);
    init = true;
}

// Hiding every root first keeps a reused badge from showing two kinds at once. The index must lie
// within tr_parent_root, since at() throws otherwise; Setup_ActiveIndex tests this beforehand.
void UISaleItem::showRoot(int index) {
    HideRoot();
    setShown(tr_parent_root.at(static_cast<std::size_t>(index)), true);
    setShown(node(), true);
}

}  // namespace tarnhold
