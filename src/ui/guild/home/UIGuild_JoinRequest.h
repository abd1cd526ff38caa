/*
 * Declares a window that lists join requests in pooled rows, rebuilt as a whole on showing, on
 * coming back and on RefreshList.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIGuild_Members_Item;

// The players who wait to be let in.
class UIGuild_JoinRequest : public UIWindow<UIGuild_JoinRequest> {
public:
    Ref<Node> contents_root, rt_not_exist_join_request;
    Ref<UIGuild_Members_Item> item_source;

    void Show() override;
    void ComeBackTurnOn() override;
    void RefreshList() { Setup(); }
    void OnBtnClose();
    // Only hides the window; the rows stay in the pool's list until the next Setup clears them.
    void OnBtnGetAll() { Hide(); }

    FIELDS(UIGuild_JoinRequest, contents_root, rt_not_exist_join_request, item_source)
    BUTTONS(UIGuild_JoinRequest, OnBtnClose, OnBtnGetAll)

private:
    void Setup();

    PooledRows<UIGuild_Members_Item> _list_items;
};

}  // namespace tarnhold
