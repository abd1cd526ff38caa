/*
 * Declares a gift's row and the window that lists such rows. The window rebuilds all its rows on
 * each Setup instead of changing single ones, so a taken gift disappears at the next refresh,
 * while a row elsewhere keeps the gift and covers it with the lock.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/guild/chat/UISocial_ChatItem_Base.h"

namespace tarnhold {

// What a member's purchase has brought the player.
class UISocial_ChatItem_Gift : public UISocial_ChatItem_Base {
public:
    Ref<Text> txt_title, txt_message, txt_remain_time;
    Ref<Button> btn_get_gift;
    Ref<Node> tr_lock;  // covers one that is taken or over

    // For lists that hand out cells by index; the window calls Setup with the message itself.
    void ScrollCellIndex(int index) { Setup(GetMessage(index)); }
    using UISocial_ChatItem_Base::Setup;
    void Setup(const Shared<GuildMessage>& message);
    // Extends the base's age text with the time left, so both are redrawn together.
    void UpdateCreationTime() override;
    void OnBtnGetGift();

    FIELDS(UISocial_ChatItem_Gift, txt_title, txt_message, txt_remain_time, btn_get_gift, tr_lock)
    BUTTONS(UISocial_ChatItem_Gift, OnBtnGetGift)
    CALLS(UISocial_ChatItem_Gift, ScrollCellIndex)
};

// The gifts that the player can still take.
class UIGuild_Gift : public UIWindow<UIGuild_Gift> {
public:
    Ref<Node> contents_root, txt_empty;
    Ref<UISocial_ChatItem_Gift> item_source;

    void Show() override;
    void Setup();
    // Rows are made anew, so a reference to an old row should not be kept across this call.
    void RefreshList() { Setup(); }
    void RemoveItemList() { _list_items.clear(); }
    void OnBtnClose();
    void OnBtnGetAll() { Hide(); }

    FIELDS(UIGuild_Gift, contents_root, txt_empty, item_source)
    BUTTONS(UIGuild_Gift, OnBtnClose, OnBtnGetAll)

private:
    PooledRows<UISocial_ChatItem_Gift> _list_items;
};

}  // namespace tarnhold
