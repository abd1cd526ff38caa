#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UISC_BattlePass;
class UISC_Menu;
class UISC_Quest;

class UIMainBattle3 : public UnbuiltScreen<UIMainBattle3> {
public:
    Ref<UISC_Quest> shortcut_quest;
    Ref<UISC_Menu> shortcut_menu;
    Ref<UISC_BattlePass> shortcut_battlepass;
    bool has_notice() {
        unbuilt("UIMainBattle3::has_notice");
        return false;
    }
    void ResetClient() { unbuilt("UIMainBattle3::ResetClient"); }
    Routine StartRewawrdEffect_() {
        unbuilt("UIMainBattle3::StartRewawrdEffect_");
        co_return;
    }
};

}  // namespace tarnhold
