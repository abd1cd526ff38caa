#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RefEventPanelAttendance;
struct UserAttendanceSlot;

class UIEventReward2 : public UnbuiltScreen<UIEventReward2> {
public:
    bool show_product = false;
    static std::vector<Row<RefEventPanelAttendance>> FindActivatedAttendances() { return {}; }
    static std::vector<Shared<UserAttendanceSlot>> getAttendanceReward(int attendance_id) {
        unbuilt("UIEventReward2::getAttendanceReward");
        return {};
    }
    bool getAttendanceNoticeState() {
        unbuilt("UIEventReward2::getAttendanceNoticeState");
        return false;
    }
    using UIBase::Show;
    void Show(const Row<RefEventPanelAttendance>& event) { unbuilt("UIEventReward2::Show"); }
    void ShowLoginTime(std::function<void()> callback) {
        unbuilt("UIEventReward2::ShowLoginTime");
        if (callback) callback();
    }
    void ProductAttendance() { unbuilt("UIEventReward2::ProductAttendance"); }
    void OnBtnClose() { unbuilt("UIEventReward2::OnBtnClose"); }
};

}  // namespace tarnhold
