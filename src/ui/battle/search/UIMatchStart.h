#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIMatchStart : public UnbuiltScreen<UIMatchStart> {
public:
    Ref<MatchClient> GetMatchClient() const {
        unbuilt("UIMatchStart::GetMatchClient");
        return nullptr;
    }
    void OnAnimEventShowField() { unbuilt("UIMatchStart::OnAnimEventShowField"); }
    void OnAnimationEnd() { unbuilt("UIMatchStart::OnAnimationEnd"); }
};

}  // namespace tarnhold
