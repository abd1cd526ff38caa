/*
 * Declares the main profile page and the castle popup it opens. SetupPage fills the page part by
 * part, and the private helpers take their data through gameData() or the ownership flag, so own
 * and fetched profiles share one path. The popup keeps no state of its own: show() receives the
 * castle level and derives its figures from it.
 */
#pragma once

#include <array>
#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/profile/UIProfileBase.h"

namespace tarnhold {

class UIGuild_Emblem;
class UILeagueIcon;
class UISeasonEnd_CardItem;
struct Profile;
struct UserGameData;

// Can be shown again without closing, as show() rewrites the texts each time.
class UIProfilePopup_CastleInfo : public Component {
public:
    Ref<Text> txt_title, txt_townhall_hp, txt_townhall_att, txt_camp_hp, txt_mine_hp, txt_hero_attack_power_rate,
        txt_hero_hp_rate;

    void show(int castle_level);
    void OnBtnClose() { node()->setActive(false); }

    FIELDS(UIProfilePopup_CastleInfo, txt_title, txt_townhall_hp, txt_townhall_att, txt_camp_hp, txt_mine_hp,
           txt_hero_attack_power_rate, txt_hero_hp_rate)
    BUTTONS(UIProfilePopup_CastleInfo, OnBtnClose)
};

// The player's identity and standing. The own page shows the live rows in place of the fetched ones.
class UIProfilePage_Basic : public UIProfileBase {
public:
    Ref<Image> img_player_icon, img_hero_icon;
    // All of these images get the same name tag.
    std::vector<Ref<Image>> img_user_name_tag;
    Ref<Text> txt_user_name, txt_last_connection_time, txt_local_name, txt_league_name, txt_league_point;
    Ref<Text> txt_castle_level, txt_castle_exp, txt_guild_name, txt_vip_level, txt_vip_exp;
    Ref<Node> btn_edit, btn_friend, btn_guild, root_use_deck;
    Ref<Button> btn_change_local;
    Ref<UILeagueIcon> league_icon;
    Ref<Slider> sd_castle_level_gauge, vip_exp_gauge;
    std::array<Ref<Node>, 2> guild_slots;  // with a guild, without
    // May be absent; it is tested before use.
    Ref<UIGuild_Emblem> guild_emblem;
    Ref<UIProfilePopup_CastleInfo> popup_castleInfo;
    // Holds the cards of the deck without the hero, who has img_hero_icon.
    std::array<Ref<UISeasonEnd_CardItem>, 6> use_card_items;

    // May clear the ownership flag for this showing, so code that runs after it must not expect
    // the value ShowPage computed.
    void SetupPage(const Shared<Profile>& profile) override;
    // Only closes the castle popup; it does not read the data again.
    void RefreshPage() override;
    // An error for a profile that lacks its main rows.
    void SetupUserData();
    // Needs game data that SetupUserData has already checked.
    void SetupLocalData();
    void OnBtnShowCastlePopup();
    void OnBtnShowCards();

    FIELDS(UIProfilePage_Basic, img_player_icon, img_hero_icon, img_user_name_tag, txt_user_name,
           txt_last_connection_time, txt_local_name, txt_league_name, txt_league_point, txt_castle_level,
           txt_castle_exp, txt_guild_name, txt_vip_level, txt_vip_exp, btn_edit, btn_friend, btn_guild, root_use_deck,
           btn_change_local, league_icon, sd_castle_level_gauge, vip_exp_gauge, guild_slots, guild_emblem,
           popup_castleInfo, use_card_items)
    BUTTONS(UIProfilePage_Basic, OnBtnShowCastlePopup, OnBtnShowCards)

private:
    // Live data for the own page, fetched data otherwise. Call it anew instead of keeping the
    // result, as the flag can change with each showing.
    Shared<UserGameData> gameData() const;
    // Returns before the guild name is known, since a callback fills it in.
    void SetupGuildData();
    void SetupVIPData();
    void SetupCastleLevel();
};

}  // namespace tarnhold
