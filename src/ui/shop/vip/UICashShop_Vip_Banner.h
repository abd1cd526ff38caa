#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct UserAttendance;

class UICashShop_Vip_Banner : public Component {
public:
    static Shared<UserAttendance> getMonthlyAttendance(int attend_id) {
        unbuilt("UICashShop_Vip_Banner::getMonthlyAttendance");
        return {};
    }
};

}  // namespace tarnhold
