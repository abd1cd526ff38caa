#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UILoginNotice : public UnbuiltScreen<UILoginNotice> {
public:
    static bool CheckShow() {
        unbuilt("UILoginNotice::CheckShow");
        return false;
    }
    static void SetPrefNow() { unbuilt("UILoginNotice::SetPrefNow"); }
    void Check_N_Show() { unbuilt("UILoginNotice::Check_N_Show"); }
    void UpdateNoticeList() { unbuilt("UILoginNotice::UpdateNoticeList"); }
};

}  // namespace tarnhold
