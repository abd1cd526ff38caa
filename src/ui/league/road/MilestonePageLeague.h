/*
 * Declares the road's page for a league, the map entry it lists, and a separate row that shows a
 * slice of a card list. The page makes its cards and maps from templates and keeps them in pools,
 * and it holds on to the league row from Setup() for its buttons and for changes of language.
 */
#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/road/MilestonePageRoot.h"

namespace tarnhold {

class MilestonePageRoot;
class UICard;
class UICardItem_BattleField;
class UILeagueIcon;
struct CardItem;
struct MilestonePageInfo;
struct RefLeague;
struct RefMatchMap;

class MilestonePageLeague_MapItem : public Component {
public:
    Ref<Text> txt_mapName;
    Ref<Image> img_map;

    void Setup(const Row<RefMatchMap>& refMatchMap);
    void RefreshMapTitle();

    FIELDS(MilestonePageLeague_MapItem, txt_mapName, img_map)

private:
    // Kept so that RefreshMapTitle() can look the name up again in another language; Setup() must
    // have run before that.
    Row<RefMatchMap> _refMatchMap;
};

// A league on the road: what it unlocks and what it pays.
class MilestonePageLeague : public MilestonePageBase {
public:
    // A fixed part of the page height, which CalcPageHeight() adds to the height of the unlocked
    // cards and maps.
    static constexpr float season_reward_ui_height = 112.26f;

    // Templates for the entries. The size of source_mapItem also goes into CalcPageHeight(), so a
    // change to it changes the page.
    Ref<UICardItem_BattleField> source_cardItem;
    Ref<MilestonePageLeague_MapItem> source_mapItem;
    Ref<GridGroup> unlock_card_grid;
    Ref<Node> rt_root, tr_sp_root, tr_map_root, tr_season_reward_root, rt_unit_root;
    Ref<UILeagueIcon> icon;
    Ref<Image> img_season_reward;
    // Its language event triggers the rewriting of the other texts too.
    Ref<DText> txt_league_id;
    Ref<Text> txt_not_exist_season_reward, txt_league_desc, txt_leaguePoint, txt_victory_reward_gold;

    float CalcPageHeight(const MilestonePageInfo& pageInfo) const override;
    void Setup(const Shared<MilestonePageInfo>& pageInfo, MilestonePageRoot& pageRoot) override;
    float CalcGaugePosition(float pageHeight) const override;

    void OnChangeLanguage();
    void OnBtnShowMatchReward();
    void OnBtnShowSeasonReward();
    void OnBtnShowGrowth();
    void OnBtnShowFields();

    FIELDS(MilestonePageLeague, source_cardItem, source_mapItem, unlock_card_grid, rt_root, tr_sp_root, tr_map_root,
           tr_season_reward_root, rt_unit_root, icon, img_season_reward, txt_league_id, txt_not_exist_season_reward,
           txt_league_desc, txt_leaguePoint, txt_victory_reward_gold)
    BUTTONS(MilestonePageLeague, OnBtnShowMatchReward, OnBtnShowSeasonReward, OnBtnShowGrowth, OnBtnShowFields)

private:
    void showMaps();
    void showCards();
    void showRewards();

    PooledRows<UICardItem_BattleField> list_cardItem;
    PooledRows<MilestonePageLeague_MapItem> list_mapItem;
    // Null until Setup() finds the league, and also after it has found none.
    Row<RefLeague> _refLeague;
};

// A row of up to six cards out of a list.
class LeagueInfoUnlock_CardSlot : public Component {
public:
    static constexpr int max_count = 6;

    Ref<UICard> item_source;  // also the first of them
    Ref<Node> tr_parent;

    // start_count is an index into the whole list: 0 shows cards 0 to 5, and 6 shows cards 6 to
    // 11.
    void SetupSlot(const std::vector<Shared<CardItem>>& list_card, int start_count);

    FIELDS(LeagueInfoUnlock_CardSlot, item_source, tr_parent)

private:
    // Empty until the first SetupSlot(), which fills it to max_count with item_source in front.
    std::vector<Ref<UICard>> _list_card;
};

}  // namespace tarnhold
