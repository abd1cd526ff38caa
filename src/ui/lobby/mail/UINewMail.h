#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UINewMail : public UnbuiltScreen<UINewMail> {
public:
    static void ForceCheckAndUpdateMail() { unbuilt("UINewMail::ForceCheckAndUpdateMail"); }
    void OnMailReceiveCallback(bool success) { unbuilt("UINewMail::OnMailReceiveCallback"); }
};

}  // namespace tarnhold
