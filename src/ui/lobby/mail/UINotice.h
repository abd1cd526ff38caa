#pragma once

#include "ui/lobby/mail/NoticeList.h"

namespace tarnhold {

// The board of all notices but the banners. Opening it counts as reading them.
class UINotice : public NoticeList<UINotice> {
public:
    Ref<UIBlurredBackground> background;

    void Show() override;
    void UpdateNoticeList() override;
    void onBtnOpenFacebookPage();

    FIELDS(UINotice, background, item_source, item_root, txt_empty)
    BUTTONS(UINotice, OnBtnClose, onBtnOpenFacebookPage)
};

}  // namespace tarnhold
