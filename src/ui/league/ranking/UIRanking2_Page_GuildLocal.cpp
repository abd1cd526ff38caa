/*
 * Lists the guild's members by raid score, for one raid slot at a time. ShowPage sets the title,
 * makes room for the slot controls and collects the slot ids; BuildGuildHuntingRankiing then
 * settles the slot, updates the arrows and refills the rows. The arrows call it again with a
 * neighbouring index. Rows keep their member so that a click can open the profile.
 */
#include "ui/league/ranking/UIRanking2_Page_GuildLocal.h"

#include "refdata/battle/RefMatchMap.h"
#include "refdata/modes/RefGuildMatch.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildHuntingSystem.h"
#include "userdata/guild/GuildRows.h"

namespace tarnhold {

void UIRanking2_Page_GuildLocal_Item::Setup(const IGuildMemberRankData& data) {
    member = data.Member();
    showRank(data.Rank());
    league::showPlayer(img_profile, member->player_icon, img_name_tag, member->name_tag);
    txt_user_name->text = league::literal(member->name);
    txt_score->text = grouped(data.Score());
}

void UIRanking2_Page_GuildLocal_Item::OnBtnSelect() {
    UIProfile::open(member->user_id);
}

void UIRanking2_Page_GuildLocal::ShowPage(int content_type) {
    UIRanking2_PageBase::ShowPage(content_type);
    // Cleared ahead of the early return, so other content doesn't show the rows of an earlier
    // raid.
    build_items.clear();
    const bool is_raid = content_type == UIRanking2::guild_local_rank_content_type_guild_hunting;
    const auto guild = userData().guild_data_manager()->guild;
    UIRanking2::instance()->SetupTopText(is_raid ? uiText("GUILD_HUNT_RANKING_TITLE") : "#Unknown Guild Content",
                                         guild ? league::literal(guild->name) : "");
    setShown(content_hunting_rank_controller, is_raid);
    if (!is_raid) return;
    // Lowers the top of the viewport below the controls and leaves x as it was: controls 60 high
    // give -60 - 5 = -65. The value is set outright, so repeated calls don't add up.
    scroll->viewport->setOffsetMax(
        {scroll->viewport->offsetMax().x, -content_hunting_rank_controller->size().y - mergin_controller_height});
    raid_slot_ids = GuildHuntingSystem::arr_raid_slot_ids();
    // One entry for all slots keeps index 0 valid when there are no raid slots.
    if (raid_slot_ids.empty()) raid_slot_ids = {GuildHuntingSystem::all_slots};
    BuildGuildHuntingRankiing(0);
}

// The slot comes first because both the buttons and the query read guildhunting_slot_idx, which
// chooseSlot may set to 0 instead of the index asked for. Without rank data the list stays empty.
void UIRanking2_Page_GuildLocal::BuildGuildHuntingRankiing(int content_lcoal_index) {
    chooseSlot(content_lcoal_index);
    RefreshGuildHuntingControllButtonState();
    build_items.clear();
    if (const auto ranks = GuildHuntingSystem::GetRankDatas(raid_slot_ids.at(guildhunting_slot_idx)))
        for (const auto& rank : *ranks) build_items.add(item_source, scroll->content)->Setup(*rank);
}

void UIRanking2_Page_GuildLocal::chooseSlot(int index) {
    const auto slot = league::row<RefGuildMatchRaidMap>(raid_slot_ids.at(index));
    guildhunting_slot_idx = slot ? index : 0;
    txt_hunting_map_name->text = slot ? StringManager::GetMatchMapName(slot->map_id) : uiText("GUILD_HUNT_RANKING_ALL");
    if (slot) setSprite(img_map, league::row<RefMatchMap>(slot->map_id)->icon);
    // An earlier map's sprite may still be set, so the slot is tested as well as the sprite.
    setShown(img_map, slot && img_map->sprite);
}

void UIRanking2_Page_GuildLocal::RefreshGuildHuntingControllButtonState() {
    setInteractable(btn_before_map, guildhunting_slot_idx > 0);
    // Of 3 slots the last has index 2, and 2 + 1 < 3 fails, so the button is off there.
    setInteractable(btn_next_map, guildhunting_slot_idx + 1 < std::ssize(raid_slot_ids));
}

}  // namespace tarnhold
