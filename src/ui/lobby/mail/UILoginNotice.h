#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIMail_Notice_Item;

// The dot of one page.
class UILoginNotice_Point : public Component {
public:
    Ref<Image> icon_outline, icon_point;
    int index = -1;

    void Setup(int page) { index = page; }
    void UpdateState(int selected_index);

    FIELDS(UILoginNotice_Point, icon_outline, icon_point)
};

// The notices that are pictures, a page each. They are closed one by one.
class UILoginNotice : public UIWindow<UILoginNotice> {
public:
    Ref<Node> tr_content_root, tr_point_icon_root, tr_check;
    Ref<UIMail_Notice_Item> notice_item_source;
    Ref<UILoginNotice_Point> point_item_source;
    Ref<ScrollSnap> scrollsnap_item;
    Ref<Button> btn_detail;

    void InitUserData() override;

    // After battles it shows once a day.
    static DateTime next_view_date();
    static void set_next_view_date(DateTime local_time);
    static void SetPrefNow() { set_next_view_date(DateTime::localNow()); }
    static bool CheckShow();

    void Check_N_Show();
    // Shows it when there is a page.
    void UpdateNoticeList();
    void Show() override;
    bool IsConfirm() const { return _is_confirm; }

    void OnBtnArrow(int page);
    void OnBtnSelectPoint(Ref<UILoginNotice_Point> dot);
    void OnBtnDetail();
    // To the event that a picture tells of.
    void leaveForEvents();
    void OnBtnClose();

    FIELDS(UILoginNotice, tr_content_root, tr_point_icon_root, tr_check, notice_item_source, point_item_source,
           scrollsnap_item, btn_detail)
    BUTTONS(UILoginNotice, OnBtnDetail, OnBtnClose)

private:
    void RefreshPoint();
    void ClearFrontItem();
    void ClearPopup();
    void showFirstPage();

    PooledRows<UIMail_Notice_Item> _list_notice;
    PooledRows<UILoginNotice_Point> _list_point;
    int _current_index = 0;
    bool _is_confirm = false;  // the player has closed the last one
};

}  // namespace tarnhold
