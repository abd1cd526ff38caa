#pragma once

#include "ui/lobby/mail/NoticeList.h"

namespace tarnhold {

// The notices in words and in pictures, each kind in a form of its own.
class UIMail_Notice : public NoticeList<UIMail_Notice> {
public:
    Ref<UIMail_Notice_Item> item_source_image;

    void UpdateNoticeList() override;

    void onEnabled() override;

    FIELDS(UIMail_Notice, item_source, item_source_image, item_root, txt_empty)
    BUTTONS(UIMail_Notice, OnBtnClose)
};

}  // namespace tarnhold
