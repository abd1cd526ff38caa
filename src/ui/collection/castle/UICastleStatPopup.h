/*
 * Declares a scrolling list with one row for each castle level. Each row remembers its level, so
 * the window can fill it again when shown without going back to the table of levels.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICastleStatPopup_Item : public Component {
public:
    Ref<Node> tr_active_frame;
    Ref<Text> uiCastleLevel, uiCastleHPText, uiCastleAttackPowerText, uiCampHPText, uiMineHPText, uiHeroHPRatioText,
        uiHerpAttackRatioText;

    // Set by Setup(), and read by the window to refill the row and to find the one to frame.
    int castleLevel = 0;

    void Setup(int level);

    FIELDS(UICastleStatPopup_Item, tr_active_frame, uiCastleLevel, uiCastleHPText, uiCastleAttackPowerText,
           uiCampHPText, uiMineHPText, uiHeroHPRatioText, uiHerpAttackRatioText)
};

// What each level makes of the castle, its outbuildings and the heroes.
class UICastleStatPopup : public UIWindow<UICastleStatPopup> {
public:
    Ref<ScrollView> uiSccrollRect;
    Ref<UICastleStatPopup_Item> item_source;
    Ref<Node> uiSourceRoot;

    void InitUserData() override;
    // Opens at the player's own level; ShowCastleStatPopup() takes any other.
    void Show() override;
    void ShowCastleStatPopup(int viewLevel);
    void OnBtnClose() { Hide(); }

    FIELDS(UICastleStatPopup, uiSccrollRect, item_source, uiSourceRoot)
    BUTTONS(UICastleStatPopup, OnBtnClose)

private:
    void scrollTo(Ref<Node> row);

    PooledRows<UICastleStatPopup_Item> builds;  // the highest level first
};

}  // namespace tarnhold
