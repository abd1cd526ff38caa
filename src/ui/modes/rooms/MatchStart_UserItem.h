/*
 * Declares a card that presents one player in the match intro. SetupUserItem is the way in and
 * uses the other setup methods as its steps. The hero model lives in a slot that is emptied before
 * another is loaded, so a card can be filled again.
 */
#pragma once

#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct BattleGuildData;
class MatchClient;
struct MatchStartMember;
struct RefActor;
class UIGuild_Emblem;
class UILeagueIcon;

enum class UITeamType : int { player, opponent };

// One player in the intro of a match: their hero with a word to say, and their name, league and guild.
class MatchStart_UserItem : public Component {
public:
    UITeamType teamtype = UITeamType::player;
    // Whether the hero model fades out when the search window is hidden.
    bool end_start_to_puppet_fade_out = false;
    // The attach pivot is optional; puppet_pivot takes its place when it is unset.
    Ref<Node> puppet_pivot, _popppet_attach_pivot, root_league_point;
    Ref<Canvas> canvas_Puppet_pivot, canvas_userinfo, canvas_background;
    Ref<Text> txt_user_name, txt_league_point, txt_league_name, txt_castle_level, txt_guild_name, txt_bubble;
    Ref<UILeagueIcon> league_icon;
    Ref<Image> img_player_icon, img_player_name_tag;
    Ref<Image> img_boss;  // none on the player's side
    Ref<UIGuild_Emblem> ui_guild_emblem;

    // mirror_match only picks the greeting and player only the layer of the hero model; the rest
    // follows teamtype, the match and the member.
    void SetupUserItem(const Shared<MatchStartMember>& member, bool mirror_match, bool player);
    void PreparePuppetitems();
    void SetUpSelectedHeroImage(int hero_id, bool player);
    void removeSkinItem() { _current_item_skin.clear(); }
    Ref<Node> popppet_attach_pivot() const { return _popppet_attach_pivot ? _popppet_attach_pivot : puppet_pivot; }
    void SetupGuild(const BattleGuildData& guild);
    void SetupEmptyGuild();
    void ClearGuild();

    void OnAnimEventShowField();
    void OnAnimEventHideSearchOpponent();
    void OnAnimEventThisHide();

    FIELDS(MatchStart_UserItem, teamtype, end_start_to_puppet_fade_out, puppet_pivot, _popppet_attach_pivot,
           root_league_point, canvas_Puppet_pivot, canvas_userinfo, canvas_background, txt_user_name, txt_league_point,
           txt_league_name, txt_castle_level, txt_guild_name, txt_bubble, league_icon, img_player_icon,
           img_player_name_tag, img_boss, ui_guild_emblem)
    CALLS(MatchStart_UserItem, OnAnimEventShowField, OnAnimEventHideSearchOpponent, OnAnimEventThisHide)

private:
    bool isOpponent() const { return teamtype == UITeamType::opponent; }
    Row<RefActor> heroOf(const MatchStartMember& member, Ref<MatchClient> client) const;
    void showStanding(const MatchStartMember& member, int match_type);
    void showNoStanding();
    void showBoss(const RefActor& boss);

    // Set by the first SetupUserItem; a direct call of PreparePuppetitems leaves it alone.
    bool is_puppet_prepared = false;
    ModelSlot _current_item_skin;
};

}  // namespace tarnhold
