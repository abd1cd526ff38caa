#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/lobby/mail/UIMail_Notice_Item.h"
#include "userdata/mail/NoticeManager.h"

namespace tarnhold {

// A screen that fetches the notices and lists them.
template <class T>
class NoticeList : public UIWindow<T> {
public:
    Ref<UIMail_Notice_Item> item_source;
    Ref<Node> item_root, txt_empty;

    // The query of a lost session is never answered.
    void InitUserData() override { _loading = false; }

    void Setup() {
        if (std::exchange(_loading, true)) return;
        NoticeManager::instance()->getNotices(whileAlive(this, [this](bool success) {
            _loading = false;
            if (success) UpdateNoticeList();
        }));
    }
    virtual void UpdateNoticeList() = 0;
    void OnBtnClose() { this->Hide(); }

protected:
    // `formOf` gives the template for a type of notice, or none to leave it out.
    void list(const std::function<Ref<UIMail_Notice_Item>(int type)>& formOf) {
        item_list.clear();
        for (const Shared<Notice>& notice : NoticeManager::instance()->notice_list())
            if (const auto form = formOf(notice->type); form && notice->payload_data())
                item_list.add(form, item_root)->Setup(notice);
        txt_empty->setActive(item_list.empty());
    }

private:
    PooledRows<UIMail_Notice_Item> item_list;
    bool _loading = false;
};

}  // namespace tarnhold
