/*
 * Pairs an item for one league's guard count with the window that pools such items. The touch
 * handler is listed under CALLS, and both it and the close button end in Hide.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIPenaltyGuard_Item : public Component {
public:
    Ref<Image> icon_league;
    Ref<Text> txt_count;

    void Setup(int league_id);

    FIELDS(UIPenaltyGuard_Item, icon_league, txt_count)
};

// How many guards against lost points each league gives a day. Any touch closes it.
class UIPenaltyGuardInfo : public UIWindow<UIPenaltyGuardInfo> {
public:
    Ref<Node> contents_root;
    Ref<UIPenaltyGuard_Item> source_league_set;

    void InitSingleton() override;
    void InitUserData() override;
    // The target has no effect on where or how the window opens.
    void ShowPenaltyGuard(Ref<Node> target) { Show(); }
    void Show() override;
    // The kind of touch is ignored, so a press and a drag both close.
    void OnTouchEvent(int type) { Hide(); }
    void OnBtnClose() { Hide(); }
    void onDisabled() override;

    FIELDS(UIPenaltyGuardInfo, contents_root, source_league_set)
    BUTTONS(UIPenaltyGuardInfo, OnBtnClose)
    CALLS(UIPenaltyGuardInfo, OnTouchEvent)

private:
    PooledRows<UIPenaltyGuard_Item> _list_guard_item;
};

}  // namespace tarnhold
