/*
 * Runs a picker for the two layers of a guild flag. The first Show builds an item for each flag
 * image in the reference table; each Show then selects the items that match current_back_id and
 * current_symbol_id, so both ids must be set before it. A tap goes from the item to ChangeFlag,
 * which moves highlight, preview and id together, and confirming hands both ids to
 * UIGuild_Setting.
 */
#include "ui/guild/home/UIGuild_FlagChange.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/home/UIGuild_Setting.h"

namespace tarnhold {

namespace {

// Answers the id of its image.
int selectFlagItem(Ref<UIGuild_FlageItem>& current, Ref<UIGuild_FlageItem> item, Ref<Image> preview, Ref<Node> check) {
    // The old item is cleared before the new one is marked, so tapping the current item again
    // leaves it highlighted.
    if (current) setShown(current->tr_select, false);
    current = item;
    setShown(item->tr_select, true);
    setSprite(preview, item->ref_image->image);
    // Each list has a single check mark that moves from item to item, so its placement is reset
    // under the new parent.
    check->setParent(item->node());
    check->resetPlacement();
    setShown(check, true);
    return item->ref_image->image_id;
}

}  // namespace

void UIGuild_FlagChange::Show() {
    background->SnapScreen();
    // exchange answers the former value, so the items are built once. A second run would append
    // every image again.
    if (!std::exchange(init_icon, true)) SetupIcon();
    RefreshFlag();
    UIWindow::Show();
}

void UIGuild_FlagChange::SetupIcon() {
    for (const auto& [key, image] : allRows<RefGuildImage>()) {
        if (image->image_type == GameConst::Guild::ImageType::flag_back)
            list_flag_back.emplace_back(SceneObjectCache::Make(item_source_back, tr_back_content_root))->Setup(image);
        if (image->image_type == GameConst::Guild::ImageType::flag_symbol)
            list_flag_symbol.emplace_back(SceneObjectCache::Make(item_source_symbol, tr_symbol_content_root))
                ->Setup(image);
    }
}

void UIGuild_FlagChange::RefreshFlag() {
    // An id that matches no item leaves the earlier selection and preview as they were.
    for (const Ref<UIGuild_FlageItem>& item : list_flag_back)
        if (item->ref_image->image_id == current_back_id) ChangeSelectBack(item);
    for (const Ref<UIGuild_FlageItem>& item : list_flag_symbol)
        if (item->ref_image->image_id == current_symbol_id) ChangeSelectSymbol(item);
}

void UIGuild_FlagChange::ChangeFlag(Ref<UIGuild_FlageItem> item) {
    item->ref_image->image_type == GameConst::Guild::ImageType::flag_back ? ChangeSelectBack(item)
                                                                          : ChangeSelectSymbol(item);
    // Fired here and not in the ChangeSelect methods, because RefreshFlag calls those too and
    // opening the window should not play the change.
    fire(animator_change, "change");
}

void UIGuild_FlagChange::ChangeSelectBack(Ref<UIGuild_FlageItem> item) {
    current_back_id = selectFlagItem(current_back, item, icon_flag_back, tr_check_back);
}

void UIGuild_FlagChange::ChangeSelectSymbol(Ref<UIGuild_FlageItem> item) {
    current_symbol_id = selectFlagItem(current_symbol, item, icon_flag_symbol, tr_check_symbol);
}

void UIGuild_FlagChange::OnBtnConfirm() {
    UIGuild_Setting::instance()->CheckFlagChange(current_back_id, current_symbol_id);
    OnBtnClose();
}

void UIGuild_FlagChange::OnBtnClose() {
    SoundControl::PlayUISound(Const::UISound_Default_AddSlot);
    TurnOnManager::Show_UI();
    Hide();
}

void UIGuild_FlageItem::Setup(const Row<RefGuildImage>& image) {
    if (!image) return;
    node()->setActive(true);
    ref_image = image;
    setSprite(icon_item, image->image);
    setShown(tr_select, false);
}

void UIGuild_FlageItem::OnBtnSelect() {
    SoundControl::PlayUISound(Const::UISound_Default_Cute_Touch, 3);
    UIGuild_FlagChange::instance()->ChangeFlag(this);
}

}  // namespace tarnhold
