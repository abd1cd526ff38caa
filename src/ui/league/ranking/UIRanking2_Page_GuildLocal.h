/*
 * Declares the page for rankings within the guild and its member row. The page keeps the slot ids
 * and the chosen index between presses, and the rows are rebuilt from them on each change.
 */
#pragma once

#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/league/ranking/PagedRanking.h"
#include "ui/league/ranking/UIRanking2.h"

namespace tarnhold {

class IGuildMemberRankData;
struct GuildMember;

class UIRanking2_Page_GuildLocal_Item : public RankedRow {
public:
    Ref<Image> img_name_tag, img_profile;
    Ref<Text> txt_user_name, txt_score;

    void Setup(const IGuildMemberRankData& data);
    void OnBtnSelect();

    FIELDS(UIRanking2_Page_GuildLocal_Item, img_name_tag, img_profile, txt_user_name, txt_score)
    BUTTONS(UIRanking2_Page_GuildLocal_Item, OnBtnSelect)

private:
    // Shared with the rank data and kept for the click, so the row must be set up before
    // OnBtnSelect runs.
    Shared<GuildMember> member;
};

// The members of the own guild by their points in the raid: of all its slots, then of each.
class UIRanking2_Page_GuildLocal : public UIRanking2_PageBase {
public:
    // Gap between the controls and the top of the list.
    static constexpr float mergin_controller_height = 5;

    Ref<Node> content_hunting_rank_controller;
    Ref<ScrollView> scroll;
    Ref<UIRanking2_Page_GuildLocal_Item> item_source;
    Ref<Image> img_map;
    Ref<Text> txt_hunting_map_name;
    Ref<Button> btn_before_map, btn_next_map;

    void InitSingleTon() override { HidePage(); }
    void ShowPage(int content_type) override;
    void BuildGuildHuntingRankiing(int content_lcoal_index);
    // Neither step checks its range; the buttons are disabled at the two ends, and at() throws for
    // an index outside.
    void OnChangeBeforSlotRank() { BuildGuildHuntingRankiing(guildhunting_slot_idx - 1); }
    void OnChangeNextSlotRank() { BuildGuildHuntingRankiing(guildhunting_slot_idx + 1); }

    FIELDS(UIRanking2_Page_GuildLocal, content_hunting_rank_controller, scroll, item_source, img_map,
           txt_hunting_map_name, btn_before_map, btn_next_map)
    BUTTONS(UIRanking2_Page_GuildLocal, OnChangeBeforSlotRank, OnChangeNextSlotRank)

private:
    // A slot without a map stands for all of them.
    void chooseSlot(int index);
    void RefreshGuildHuntingControllButtonState();

    PooledRows<UIRanking2_Page_GuildLocal_Item> build_items;
    // Filled by ShowPage and never empty after it has shown the raid.
    std::vector<int> raid_slot_ids;
    // An index into raid_slot_ids, not a slot id.
    int guildhunting_slot_idx = 0;
};

}  // namespace tarnhold
