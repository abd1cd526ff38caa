/*
 * Lays out the window that lists what victory chests hold in a league, and the key widget of the
 * winner's chest. The window pools its rows, and a row pools result items of its own, so the
 * contents nest two levels deep. A row is filled from a pack ID together with a league ID, while
 * the window is opened with the league ID alone.
 */
#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// These types appear here only as template arguments, so a source file that uses their members
// must include their own headers.
class UICardpackResult_Item;
struct RefCardPack;

class UIVictoryRewardInfo_Item : public Component {
public:
    Ref<UICardpackResult_Item> uiResultItem;
    Ref<Text> uiRewardNameText, uiRewardTotalCountText;
    Ref<Image> uiRewardIcon;
    Ref<Node> uiContentRoot;
    int totalCount = 0;

    void Setup(int refCardPackID, int leagueID) { SetupReward(refCardPackID, leagueID); }
    // Hidden for a pack whose contents are unknown.
    void SetupReward(int refCardPackID, int leagueID);

    FIELDS(UIVictoryRewardInfo_Item, uiResultItem, uiRewardNameText, uiRewardTotalCountText, uiRewardIcon,
           uiContentRoot)

private:
    // Belongs to this one row, apart from the window's pool of rows.
    PooledRows<UICardpackResult_Item> _listUIResultItem;
};

// What the chests of victories hold in a league.
class UIVictoryRewardInfo : public UIWindow<UIVictoryRewardInfo> {
public:
    Ref<Text> uiTitleNameText;
    Ref<Node> uiContentRoot;
    Ref<UIVictoryRewardInfo_Item> uiRewardItem;

    void InitUserData() override;
    void ShowVictoryReward(int leagueID);
    void OnBtnClose() { Hide(); }

    FIELDS(UIVictoryRewardInfo, uiTitleNameText, uiContentRoot, uiRewardItem)
    BUTTONS(UIVictoryRewardInfo, OnBtnClose)

private:
    void MakeVictoryRewardItems();

    PooledRows<UIVictoryRewardInfo_Item> _listRewardItem;
    Rows<RefCardPack> _listCardPacks;
};

// A key of the winner's chest, which fills up.
class UIWinnerCardPack_KeyItem : public Component {
public:
    Ref<Image> icon_key;
    Ref<Text> txt_reduce_time;
    Ref<Animator> ani_key;
    Ref<Node> tr_get_effect;

    void Setup(int index);
    void EnableAniState(bool enabled);
    void SetKeyFillAmount(float fillAmount);
    void ProductAddKey(std::string_view trigger);
    void PlayGetKeyEffect(bool active);
    void RefreshState() {}
    void SetupReduceTime() {}
    int index() const { return _index; }

    FIELDS(UIWinnerCardPack_KeyItem, icon_key, txt_reduce_time, ani_key, tr_get_effect)

private:
    // Stays -1 until a place is assigned, and index() hands that value out unchecked.
    int _index = -1;
};

}  // namespace tarnhold
