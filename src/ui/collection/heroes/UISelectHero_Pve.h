#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISelectHero_Pve : public UnbuiltScreen<UISelectHero_Pve> {
public:
    void OnBtnConfirmChangeHero() { unbuilt("UISelectHero_Pve::OnBtnConfirmChangeHero"); }
};

}  // namespace tarnhold
