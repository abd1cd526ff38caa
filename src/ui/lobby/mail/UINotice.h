#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/lobby/mail/UIMail_Notice_Item.h"

namespace tarnhold {

// The board of all notices but the banners. Opening it counts as reading them.
class UINotice : public UIWindow<UINotice> {
public:
    Ref<UIBlurredBackground> background;
    Ref<UIMail_Notice_Item> item_source;
    Ref<Node> item_root, txt_empty;

    // The query of a lost session is never answered.
    void InitUserData() override { _loading = false; }

    void Show() override;
    void Setup();
    void UpdateNoticeList();
    void OnBtnClose() { Hide(); }
    void onBtnOpenFacebookPage();

    FIELDS(UINotice, background, item_source, item_root, txt_empty)
    BUTTONS(UINotice, OnBtnClose, onBtnOpenFacebookPage)

private:
    PooledRows<UIMail_Notice_Item> item_list;
    bool _loading = false;
};

}  // namespace tarnhold
