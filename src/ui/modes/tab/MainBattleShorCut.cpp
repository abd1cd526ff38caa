/*
 * Gives battle-page shortcuts their shared link to the battle tab, whose badge is updated only if
 * the tab exists.
 */
#include "ui/modes/tab/MainBattleShorCut.h"

#include "ui/lobby/menu/UIMenu_Button_Battle.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/tab/UIMainBattle3.h"

namespace tarnhold {

void MainBattleShorCut::RefreshNotice() {
    if (const auto tab = UIMenu_Button_Battle::instance()) tab->UpdateNoti();
}

Ref<UIMainBattle3> MainBattleShorCut::ower_page() {
    return UIMainBattle3::instance();
}

}  // namespace tarnhold
