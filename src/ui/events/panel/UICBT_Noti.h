#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Links to the events of a test phase. The player can put it away for the rest of the day.
class UICBT_Noti : public UIWindow<UICBT_Noti> {
public:
    Ref<Node> tr_check;

    void InitSingleton() override;
    void Show() override;

    void OnBtnEvent1() { open("cbt_banner1_url"); }
    void OnBtnEvent2() { open("cbt_banner2_url"); }
    void OnBtnEvent3() { open("cbt_banner3_url"); }
    void OnBtnEvent4() { open("cbt_banner4_url"); }
    void OnBtnEvent5() { open("cbt_banner5_url"); }
    void OnBtnCafe() { open("naver_café"); }
    void OnBtnDontShow();
    void OnBtnClose();

    FIELDS(UICBT_Noti, tr_check)
    BUTTONS(UICBT_Noti, OnBtnEvent1, OnBtnEvent2, OnBtnEvent3, OnBtnEvent4, OnBtnEvent5, OnBtnCafe, OnBtnDontShow,
            OnBtnClose)

private:
    static void open(std::string_view setting);
};

}  // namespace tarnhold
