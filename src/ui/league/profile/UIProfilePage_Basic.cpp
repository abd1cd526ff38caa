/*
 * Fills the main profile page with identity, league standing, deck, guild, VIP and castle level.
 * For the own profile most values come from the live user data, for others from the fetched
 * profile; deck and guild membership come from the fetched profile in both cases. SetupPage
 * settles the ownership flag first and then runs the parts in order, with SetupUserData ahead of
 * those that rely on its null checks. The guild name arrives later through a callback.
 */
#include "ui/league/profile/UIProfilePage_Basic.h"

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/text/RefCountryName.h"
#include "ui/guild/home/UIGuild_Emblem.h"
#include "ui/league/LeagueKit.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/league/season/UISeasonEnd_CardItem.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/player/SystemDataManager.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/rewards/VIPManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

void UIProfilePopup_CastleInfo::show(int castle_level) {
    const auto powerOf = [&](int id) {
        // The row is dereferenced unchecked, so the ids passed in must exist in the actor table.
        return RefActorBasePower::Get(*league::row<RefActor>(id), 1, castle_level, false);
    };
    const auto whole = [](IntFloat value) { return numberText(toInt32(value.toFloat())); };
    txt_title->text = uiText("NAMECARD_TOOLTIP_FORTRESS_TITLE", castle_level);
    txt_townhall_hp->text = whole(powerOf(Const::ActorID_TownHall)->hp);
    txt_townhall_att->text = whole(powerOf(Const::ActorID_TownHall)->attack_power);
    txt_camp_hp->text = whole(powerOf(Const::ActorID_Camp)->hp);
    txt_mine_hp->text = whole(powerOf(Const::ActorID_Mine)->hp);
    txt_hero_attack_power_rate->text = txt_hero_hp_rate->text =
        numberText(RefActorBasePower::GetHeroHpRatioByLevel(castle_level, 1), "#%");
    node()->setActive(true);
}

void UIProfilePage_Basic::SetupPage(const Shared<Profile>& profile) {
    // While the tutorial still has a nickname change to make, the own profile is treated as
    // another player's: no edit button, and fetched rows in place of live ones. This must precede
    // the steps below, which read the flag; the next ShowPage computes it afresh.
    if (UITutorial_TEST::instance()->isRemainNickNameChange()) _is_myProfile = false;
    showAll(std::array{btn_friend, btn_guild}, false);
    setShown(btn_edit, _is_myProfile);
    RefreshPage();
    // Goes before the other parts because it throws when the game data is missing, and
    // SetupCastleLevel and SetupLocalData use that data unchecked.
    SetupUserData();
    SetupGuildData();
    SetupVIPData();
    SetupCastleLevel();
    SetupLocalData();
}

void UIProfilePage_Basic::RefreshPage() {
    // Closes the castle popup, which would otherwise keep the figures of the profile shown before.
    setShown(popup_castleInfo, false);
}

void UIProfilePage_Basic::SetupUserData() {
    const auto game = gameData();
    const auto standing = _is_myProfile ? userData().league() : _profile->user_league;
    const auto system = _is_myProfile ? userData().user_system() : _profile->user_system;
    // The message names what is missing. Another player's profile without a standing gives "User
    // Profile Load Exception (Other): LeagueData is Null".
    if (!game || !standing || !system)
        throw Error(formatText("User Profile Load Exception ({0}): {1}{2}{3}", _is_myProfile ? "Mine" : "Other",
                               game ? "" : "GameData is Null", standing ? "" : "LeagueData is Null",
                               system ? "" : "System is Null"));

    txt_user_name->text = league::literal(game->name);
    game->GetPlayerIconSprite(into(img_player_icon));
    for (const auto& tag : img_user_name_tag) RefHonorNameTag::getNameTagSprite(game->name_tag, into(tag));
    txt_league_point->text = grouped(standing->cur_point);
    txt_league_name->text = standing->cur_ref_league()->name();
    league_icon->Setup(standing->cur_ref_league()->icon);

    constexpr double online_minutes = 1;  // between two requests of a client
    const TimeSpan absence = DateTime::utcNow() - system->latest_login;
    // The own page shows the id instead of a time. For others, 40 seconds of absence is about 0.67
    // minutes and counts as online, while exactly one minute already gives the "ago" text. A login
    // time ahead of the local clock is negative and counts as online too.
    txt_last_connection_time->text = _is_myProfile ? formatText("ID:{0}", game->user_id)
                                     : absence.totalMinutes() < online_minutes
                                         ? uiText("PROFILE_ONLINE")
                                         : uiText("NAMECARD_LOGIN_TIME_ONLY") + " " + league::agoText(absence);
    // A profile without a season card gets a default one, so the deck widgets are still written
    // and do not keep the previous player's cards.
    const UserSeasonCard deck = _profile->user_season_card ? *_profile->user_season_card : UserSeasonCard();
    // The hero goes first, followed by the six cards in slot order.
    UISeasonEnd_CardItem::showDeck(
        std::array{deck.hero_0, deck.card_0, deck.card_1, deck.card_2, deck.card_3, deck.card_4, deck.card_5},
        img_hero_icon, use_card_items);
}

void UIProfilePage_Basic::SetupLocalData() {
    txt_local_name->text = RefCountryName::GetName(gameData()->user_cc);
    btn_change_local->interactable = _is_myProfile;
}

void UIProfilePage_Basic::OnBtnShowCastlePopup() {
    // Reads the level at the time of the press, so the own popup follows the live data.
    popup_castleInfo->show(gameData()->castle_level);
}

void UIProfilePage_Basic::OnBtnShowCards() {
    UIProfile_CardInfo::instance()->Show(_profile);
    UIProfile::instance()->PushTurnOn();
}

// Picks the source of the game data by the ownership flag. The result can be null until
// SetupUserData has checked it.
Shared<UserGameData> UIProfilePage_Basic::gameData() const {
    return _is_myProfile ? userData().game_data() : _profile->user_game_data;
}

void UIProfilePage_Basic::SetupGuildData() {
    const bool is_member = _profile->user_guild && _profile->user_guild->IsGuildMember();
    showOnly(guild_slots, is_member ? 0 : 1);
    if (!is_member) return;
    // Blank until the answer comes, so the guild of the profile shown before is not taken for this
    // one's.
    txt_guild_name->text = "";
    const auto show = [this, asked = _profile](const Shared<GuildDataManager>& data) {
        // Drops an answer that comes too late: if A's guild was asked for and the page has since
        // moved to B, the captured profile no longer matches. The whileAlive wrapper covers a page
        // that is gone.
        if (!data || !data->guild || asked != _profile) return;
        txt_guild_name->text = league::literal(data->guild->name);
        if (guild_emblem) guild_emblem->Setup(data->guild->background, data->guild->icon);
    };
    userData().guild_data_manager_client()->GetGuildData(_profile->user_guild->guild_id, whileAlive(this, show));
}

void UIProfilePage_Basic::SetupVIPData() {
    const auto vip = _is_myProfile ? userData().vip_manager()->user_vip : _profile->user_vip;
    txt_vip_level->text = grouped(vip ? vip->vip_level : 0);
    txt_vip_exp->text = vip ? UIVIPInfo::pointsText(*vip, "/") : "-";
    // The lower bound of 1 prevents a division by zero. With 30 points of 120 the share is 0.25;
    // without VIP data it is 0.
    vip_exp_gauge->setShare(
        vip ? static_cast<float>(vip->vip_point) / static_cast<float>(std::max(vip->next_vip_point, 1)) : 0);
}

void UIProfilePage_Basic::SetupCastleLevel() {
    const auto game = gameData();
    // There is no row above the highest level. The experience text is then hidden, because it has
    // no target to show, while the gauge is still set.
    const auto next = league::row<RefCastleLevel>(game->castle_level + 1);
    txt_castle_level->text = numberText(game->castle_level);
    setShown(txt_castle_exp, next != nullptr);
    if (next) txt_castle_exp->text = formatText("{0:N0}/{1:N0}", game->castle_exp, next->exp);
    sd_castle_level_gauge->setShare(game->exp_ratio());
}

}  // namespace tarnhold
