/*
 * Declares the window of leagues, its pages and their map entries. The window owns the lists by
 * league and the pages; a page owns its rows of cards and maps, and fetches their content from the
 * window's singleton. InitUserData therefore has to run before a page is set up.
 */
#pragma once

#include "core/base/OrderedMap.h"
#include "refdata/store/RefDataItem.h"
#include "ui/collection/deck/CompareCard.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICardItem_BattleField;
struct RefActor;
struct RefLeague;
struct RefMatchMap;

class BattleFieldPage_MapInfo : public Component {
public:
    Ref<Image> img_map;
    Ref<Text> txt_map_name;

    void Setup(const Row<RefMatchMap>& map);
    void OnBtnShowFieldPopup();

    FIELDS(BattleFieldPage_MapInfo, img_map, txt_map_name)
    BUTTONS(BattleFieldPage_MapInfo, OnBtnShowFieldPopup)

private:
    // Kept from Setup for the popup that the button opens.
    Row<RefMatchMap> refMatchMap;
};

class BattleFieldPage : public Component {
public:
    Ref<Node> tr_cardRoot, tr_mapRoot, card_holder, map_holder;
    Ref<Image> img_league_icon;
    Ref<Text> txt_league_name, txt_league_cutline, txt_card_desc, txt_field_desc;
    // The templates from which the rows under card_holder and map_holder are made.
    Ref<UICardItem_BattleField> card_source;
    Ref<BattleFieldPage_MapInfo> map_source;

    void Setup(int league_id);

    FIELDS(BattleFieldPage, tr_cardRoot, tr_mapRoot, card_holder, map_holder, img_league_icon, txt_league_name,
           txt_league_cutline, txt_card_desc, txt_field_desc, card_source, map_source)

private:
    void UpdateLeagueInfo();
    void UpdateCardList();
    void UpdateMapInfo();

    PooledRows<UICardItem_BattleField> cardList;
    PooledRows<BattleFieldPage_MapInfo> list_map_info;
    // Is empty for an unknown league, and then the update methods must not run.
    Row<RefLeague> refLeague;
};

// A page for each league, with the cards and battlefields that it brings.
class UIBattleFieldInfo : public UIWindow<UIBattleFieldInfo> {
public:
    Ref<UIBlurredBackground> background;
    Ref<ScrollView> scrollRect;
    Ref<BattleFieldPage> itemSource;
    // Without heroes, and sorted by rising rarity.
    OrderedMap<int, Rows<RefActor>> dicCardList;  // by league
    // Also by league; a map stands under one league only.
    OrderedMap<int, Rows<RefMatchMap>> dicMapList;

    void InitUserData() override;
    void Show() override;
    void ShowLeagueID(int league_id);
    void UpdateScrollRect(int league_id);
    // Redraws nothing by itself: the pages are made anew when ShowLeagueID next runs Setup.
    void RefreshPage() { built = false; }
    void OnBtnClose();

    static bool CompareCard(const Row<RefActor>& a, const Row<RefActor>& b);

    FIELDS(UIBattleFieldInfo, background, scrollRect, itemSource)
    BUTTONS(UIBattleFieldInfo, OnBtnClose)

private:
    void InitUnlockCardInfo();
    void InitUnlockMapInfo();
    void Setup();
    Routine WaitUpdateScrollRect_(int league_id);

    PooledRows<BattleFieldPage> pageList;
    // Turned on in UpdateScrollRect and not in Setup, so that the first scroll can tell that the
    // pages are new.
    bool built = false;
    int _language = 0;  // of the pages
};

}  // namespace tarnhold
