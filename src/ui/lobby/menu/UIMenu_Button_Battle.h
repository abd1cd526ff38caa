#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The badge of the battle tab: one of its shortcuts has something for the player.
class UIMenu_Button_Battle : public UISingleton<UIMenu_Button_Battle> {
public:
    Ref<Node> tr_noti;

    void InitUserData() override { UpdateNoti(); }
    void UpdateNoti();

    FIELDS(UIMenu_Button_Battle, tr_noti)
};

}  // namespace tarnhold
