#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIProfile_CardInfo : public Component {
public:
    void RefreshSkillNewNoti() { unbuilt("UIProfile_CardInfo::RefreshSkillNewNoti"); }
};

}  // namespace tarnhold
