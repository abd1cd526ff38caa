#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct UserEventToken;

class UIEventPlate : public UnbuiltScreen<UIEventPlate> {
public:
    Shared<UserEventToken> user_event_token() const { return {}; }
};

}  // namespace tarnhold
