#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIGuild_JoinRequest : public UnbuiltScreen<UIGuild_JoinRequest> {
public:
    void RefreshList() { unbuilt("UIGuild_JoinRequest::RefreshList"); }
};

}  // namespace tarnhold
