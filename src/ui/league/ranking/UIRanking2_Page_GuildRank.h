/*
 * Declares the guild ranking page and its cell. The page owns the rankers, while cells are passing
 * views of them that are filled by index.
 */
#pragma once

#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/ranking/PagedRanking.h"

namespace tarnhold {

struct GuildRanker;

class UIRanking2_GuildRank_Item : public RankedRow {
public:
    Ref<Image> img_guild_ground, img_guild_symbol;
    Ref<Text> txt_guild_name, txt_guild_point;

    // Called by name from the scroll list, hence the entry in CALLS.
    void ScrollCellIndex(int index);
    void Setup(const Shared<GuildRanker>& ranker);
    void OnBtnGuildInfo();

    FIELDS(UIRanking2_GuildRank_Item, img_guild_ground, img_guild_symbol, txt_guild_name, txt_guild_point)
    BUTTONS(UIRanking2_GuildRank_Item, OnBtnGuildInfo)
    CALLS(UIRanking2_GuildRank_Item, ScrollCellIndex)

private:
    // Kept for the click; -1 until a guild is set.
    int _guild_id = -1;
};

class UIRanking2_Page_GuildRank : public PagedRanking {
public:
    Ref<LoopScrollRect> lsr_guild_ranker;

    void InitSingleTon() override;
    void ShowPage(int content_type) override;
    void SetupRankerItem(UIRanking2_GuildRank_Item& item, int index) const;

    FIELDS(UIRanking2_Page_GuildRank, lsr_guild_ranker)

private:
    void Refresh_RankerData();
    void OnMoveScroll();

    // Grows with each answer and starts anew in ShowPage.
    std::vector<Shared<GuildRanker>> _list_guild_ranker;
};

}  // namespace tarnhold
