/*
 * Declares one row of the player ranking and the paged view that holds such rows. The page
 * switches between the running season and the hall of the last one; current_view_index holds the
 * choice and showsHall() reads it. Each view has its own list of rankers, so a switch need not mix
 * or convert rows. The hall also keeps the season in which it was fetched.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/ranking/PagedRanking.h"

namespace tarnhold {

// These types appear below only inside Ref, Shared and vector, so naming them is enough and their
// headers stay out of this one.
class UISeasonEnd_CardItem;
struct Ranker;
struct SeasonHonorRank;

class UIRanking2_PlayerRank_Item : public RankedRow {
public:
    Ref<Image> img_icon_honor, img_base, img_icon_base, img_hero_icon;
    Ref<Text> txt_user_name, txt_guild_name, txt_point, txt_local, txt_castle_level;
    Ref<Node> tr_guild_name_root, root_use_deck;
    std::vector<Ref<UISeasonEnd_CardItem>> use_card_items;

    void ScrollCellIndex(int index);
    void Setup(const Shared<Ranker>& ranker);
    void OnBtnProfile();

    FIELDS(UIRanking2_PlayerRank_Item, img_icon_honor, img_base, img_icon_base, img_hero_icon, txt_user_name,
           txt_guild_name, txt_point, txt_local, txt_castle_level, tr_guild_name_root, root_use_deck, use_card_items)
    BUTTONS(UIRanking2_PlayerRank_Item, OnBtnProfile)
    CALLS(UIRanking2_PlayerRank_Item, ScrollCellIndex)

private:
    Shared<Ranker> _ranker;
};

// The running season, or the hall of fame of the last one, below the player's own row.
class UIRanking2_Page_PlayerRank : public PagedRanking {
public:
    // The two values meant for current_view_index. showsHall() compares with 1 alone, so a
    // different value would count as the running season.
    static constexpr int view_season_index_current = 0, view_season_index_prev = 1;

    Ref<LoopScrollRect> lsr_ranerk;
    Ref<Node> item_top_3_source, item_basic_source, tr_empty, tr_btn_prev_season, rt_prev_season, tr_guild_name_root;
    Ref<Text> txt_btn_title, txt_my_name, txt_my_calste_level, txt_my_point, txt_my_rank, txt_my_guild_name;
    Ref<Image> img_profile_icon, img_base, img_icon_base;

    void InitSingleTon() override;
    void InitUserData() override;
    void ShowPage(int content_type) override;
    void HidePage() override;

    // Flips the view: from 0 it asks for 1, and from 1 for 0.
    void OnBtnSeasonChange() { showView(showsHall() ? view_season_index_current : view_season_index_prev); }
    void OnBtnSeasonRewardInfo();
    // Returns none past the end.
    Shared<Ranker> GetRanker(int index) const;

    FIELDS(UIRanking2_Page_PlayerRank, lsr_ranerk, item_top_3_source, item_basic_source, tr_empty, tr_btn_prev_season,
           rt_prev_season, tr_guild_name_root, txt_btn_title, txt_my_name, txt_my_calste_level, txt_my_point,
           txt_my_rank, txt_my_guild_name, img_profile_icon, img_base, img_icon_base)
    BUTTONS(UIRanking2_Page_PlayerRank, OnBtnSeasonChange, OnBtnSeasonRewardInfo)

private:
    bool showsHall() const { return current_view_index == view_season_index_prev; }
    void showView(int view);
    void RefreshData();

    void Refresh_RankerData();
    // A tie goes on over the border between two requests.
    void append(const std::vector<Shared<Ranker>>& more);
    void OnMoveScroll();

    static std::pair<int, int> currentSeason();
    void Refresh_HofData();
    void fetchHall();
    void Refresh_HofUI();

    Ref<Node> CheckItemIndex(int index) const;
    void SetupMyInfo();
    void SetupMyRank(int rank);

    // Starts at 0, so unless it is changed first, the button leads to the hall.
    int current_view_index = view_season_index_current;
    std::vector<Shared<Ranker>> _list_rankers, _list_hof_rankers;
    Shared<SeasonHonorRank> _hof_info;        // the latest season that has rankers
    // Has the same type as the result of currentSeason(), so the two can be compared whole. It
    // starts as -1, -1, before a season has been stored.
    std::pair<int, int> _hof_season{-1, -1};  // in which the hall was fetched
};

}  // namespace tarnhold
