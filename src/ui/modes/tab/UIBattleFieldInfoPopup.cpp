/*
 * Fills a popup with a map's minimap and two fixed texts, then opens it over a picture of the
 * screen.
 */
#include "ui/modes/tab/UIBattleFieldInfoPopup.h"

#include "refdata/battle/RefMatchMap.h"
#include "ui/framework/base/UIBase.h"
#include "ui/modes/ModeKit.h"

namespace tarnhold {

void UIBattleFieldInfoPopup::Show(const Row<RefMatchMap>& map) {
    // Without a map the popup stays as it was, open or closed.
    if (!map) return;
    refMatchMap = map;
    Setup();
    Show();
}

void UIBattleFieldInfoPopup::Show() {
    // Comes before the window shows, so that the popup itself isn't in the picture.
    background->SnapScreen();
    UIBase::Show();
}

void UIBattleFieldInfoPopup::Setup() {
    setSprite(img_mini_map, refMatchMap->minimap);
    txt_title->text = uiText("01_EXPEDITION_FIELDINFO_TITLE");
    txt_best_replay_desc->text = uiText("01_EXPEDITION_FIELDINFO_REFERRAL");
}

}  // namespace tarnhold
