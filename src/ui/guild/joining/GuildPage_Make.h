#pragma once

#include "ui/Unbuilt.h"
#include "ui/lobby/main/UIPageBase.h"

namespace tarnhold {

struct RefCountryName;

class GuildPage_Make : public UIPageBase {
public:
    void SetCC(const Row<RefCountryName>& country) { unbuilt("GuildPage_Make::SetCC"); }
};

}  // namespace tarnhold
