#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RefEventPanelAttendance;

class UIEventAttendanceReward : public UnbuiltScreen<UIEventAttendanceReward> {
public:
    using UIBase::Show;
    void Show(const Row<RefEventPanelAttendance>& event) { unbuilt("UIEventAttendanceReward::Show"); }
    void OnBtnClose() { unbuilt("UIEventAttendanceReward::OnBtnClose"); }
};

}  // namespace tarnhold
