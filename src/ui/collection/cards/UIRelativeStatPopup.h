/*
 * A popup that compares a stat across opponent levels, and the item for one of those levels. The
 * popup chooses the levels and passes them to the items, which do the calculation and keep no
 * state beyond their texts.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefActorRelativePower;

class UIRelativeStatPopup_Item : public Component {
public:
    Ref<Text> uiOpponentLevelText, uiRelativeStat, uiRelativeAddStat;

    // When at_max is set the value for the next level is hidden, as there is none to reach.
    void Setup(const RefActorRelativePower& row, int opponent_level, int my_level, bool at_max, int stat_type);

    FIELDS(UIRelativeStatPopup_Item, uiOpponentLevelText, uiRelativeStat, uiRelativeAddStat)
};

// What a stat is worth against cards of the levels around its own.
class UIRelativeStatPopup : public UIWindow<UIRelativeStatPopup> {
public:
    std::vector<Ref<Node>> uiLayoutRoot;
    Ref<Text> uiStatDescText, uiStatNextText, uiStatLevelLimitText;
    Ref<Node> uiItemRoot, uiCardMaxLevel, sourceRoot;
    // Templates for the rows; the second marks the opponent level equal to the card's own.
    Ref<UIRelativeStatPopup_Item> uiPopupItem, uiPopupItemCurrentStep;

    void ShowStatPopup(const CardStat& stat);
    void OnBtnClose() { Hide(); }

    FIELDS(UIRelativeStatPopup, uiLayoutRoot, uiStatDescText, uiStatNextText, uiStatLevelLimitText, uiItemRoot,
           uiCardMaxLevel, sourceRoot, uiPopupItem, uiPopupItemCurrentStep)
    BUTTONS(UIRelativeStatPopup, OnBtnClose)

private:
    PooledRows<UIRelativeStatPopup_Item> _list_statItems;
};

}  // namespace tarnhold
