/*
 * Declares the popup for one map, which is opened through the overload that takes the map's row.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

struct RefMatchMap;

class UIBattleFieldInfoPopup : public UIWindow<UIBattleFieldInfoPopup> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Image> img_mini_map;
    Ref<Text> txt_title, txt_best_replay_desc;

    void Show(const Row<RefMatchMap>& map);
    void Show() override;
    void Setup();
    void OnBtnClose() { Hide(); }

    FIELDS(UIBattleFieldInfoPopup, background, img_mini_map, txt_title, txt_best_replay_desc)
    BUTTONS(UIBattleFieldInfoPopup, OnBtnClose)

private:
    // Setup reads it without a test, so Show with a map has to come first.
    Row<RefMatchMap> refMatchMap;
};

}  // namespace tarnhold
