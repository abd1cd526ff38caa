/*
 * Declares a window that offers flag grounds and flag symbols in two separate lists, and the item
 * that both lists are made of. An item keeps the table row of its image, from which the window
 * reads the type, to tell the lists apart, and the id, to hand on the choice.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefGuildImage;

class UIGuild_FlageItem : public Component {
public:
    Ref<Image> icon_item;
    Ref<Node> tr_select;
    Row<RefGuildImage> ref_image;

    void Setup(const Row<RefGuildImage>& image);
    void OnBtnSelect();

    FIELDS(UIGuild_FlageItem, icon_item, tr_select)
    BUTTONS(UIGuild_FlageItem, OnBtnSelect)
};

// Picks the ground and the symbol of a flag for UIGuild_Setting.
class UIGuild_FlagChange : public UIWindow<UIGuild_FlagChange> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Image> icon_flag_back, icon_flag_symbol;
    Ref<Node> tr_back_content_root, tr_symbol_content_root, tr_check_back, tr_check_symbol;
    Ref<UIGuild_FlageItem> item_source_back, item_source_symbol;
    Ref<Animator> animator_change;

    // Both follow each tap at once, confirmed or not, so after a plain close they still hold the
    // last tapped ids.
    int current_back_id = 1, current_symbol_id = 1;  // the opener sets them

    void Show() override;
    void ChangeFlag(Ref<UIGuild_FlageItem> item);
    void OnBtnConfirm();
    void OnBtnClose();

    FIELDS(UIGuild_FlagChange, background, icon_flag_back, icon_flag_symbol, tr_back_content_root,
           tr_symbol_content_root, tr_check_back, tr_check_symbol, item_source_back, item_source_symbol,
           animator_change)
    BUTTONS(UIGuild_FlagChange, OnBtnConfirm, OnBtnClose)

private:
    void SetupIcon();
    void RefreshFlag();
    void ChangeSelectBack(Ref<UIGuild_FlageItem> item);
    void ChangeSelectSymbol(Ref<UIGuild_FlageItem> item);

    std::vector<Ref<UIGuild_FlageItem>> list_flag_back, list_flag_symbol;
    // Empty until the first selection, so they must be tested before use.
    Ref<UIGuild_FlageItem> current_back, current_symbol;
    bool init_icon = false;
};

}  // namespace tarnhold
