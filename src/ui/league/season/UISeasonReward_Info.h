#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICardpackResult_Item;
struct RefCardPackResult;

// The chest of a league, or of a band of ranks in the last one.
struct SeasonReward {
    int reward_id = 0, league_id = 0, rank_reward_id = 0;
    int sort_index = 0;  // the highest first

    void Setup(int reward, int league, int rank_reward, int added_index) {
        *this = {reward, league, rank_reward, league + added_index};
    }
    bool type_rank_reward() const { return rank_reward_id > 0; }
};

class UISeasonReward_Info_Item : public Component {
public:
    Ref<Node> tr_fixed_root, tr_bonus_root;
    Ref<Image> img_league_icon;
    Ref<Text> txt_league_name, txt_cutline_point, txt_reward_gold, txt_card_total_count;

    void Setup(const SeasonReward& reward);
    void ScrollCellIndex(int index);
    const SeasonReward& season_reward() const { return _season_reward; }

    FIELDS(UISeasonReward_Info_Item, tr_fixed_root, tr_bonus_root, img_league_icon, txt_league_name, txt_cutline_point,
           txt_reward_gold, txt_card_total_count)
    CALLS(UISeasonReward_Info_Item, ScrollCellIndex)

private:
    void showContents(const RefCardPackResult& result);

    SeasonReward _season_reward;
    std::vector<Ref<UICardpackResult_Item>> _list_result_item;
};

// What the end of a season brings, from the first rank down to the lowest league that has a chest.
class UISeasonReward_Info : public UIWindow<UISeasonReward_Info> {
public:
    Ref<ScrollView> content_scroll;
    Ref<Node> bottom_notice;
    Ref<UICardpackResult_Item> item_fixed_source, item_bonus_source;
    Ref<UISeasonReward_Info_Item> seasonReward_item_source;

    void InitUserData() override { RefreshRewardData(); }
    void Show() override;
    void ShowTargetLeague(int leagueID);
    void ShowTargetRanking(int reward_ref_id);
    void OnBtnClose() { Hide(); }

    bool show_season_notice() const { return bottom_notice->active(); }
    void set_show_season_notice(bool shown);
    const std::vector<SeasonReward>& rewards() const { return _list_season_reward; }
    Ref<UICardpackResult_Item> MakeResultItem_Fixed(Ref<Node> parent) const;
    Ref<UICardpackResult_Item> MakeResultItem_Bonus(Ref<Node> parent) const;

    FIELDS(UISeasonReward_Info, content_scroll, bottom_notice, item_fixed_source, item_bonus_source,
           seasonReward_item_source)
    BUTTONS(UISeasonReward_Info, OnBtnClose)

private:
    void RefreshRewardData();
    void Setup();
    void showAt(const std::function<bool(const SeasonReward&)>& wanted);
    // Into the middle, as far as the ends allow; without a row to the top.
    void SetScrollPosition(Ref<Node> target);

    PooledRows<UISeasonReward_Info_Item> _list_season_reward_item;
    std::vector<SeasonReward> _list_season_reward;
    int _language = 0;  // of the rows
};

class RankingPage_RewardInfo : public Component {
public:
    Ref<Image> icon_reward_btn;
    int reward_ref_league_id = 0;

    FIELDS(RankingPage_RewardInfo, icon_reward_btn)
};

}  // namespace tarnhold
