/*
 * Gives each stored preference an integer key, hashed from its name at compile time where the name
 * is fixed. PrefID_AssetBundle is the exception that builds its name from arguments and hashes it
 * at run time, and PrefID_PrimaryGS_Prefix stays text. The integer alone identifies an entry, so a
 * changed name leaves the old value on the device where the new key does not find it.
 */
#pragma once

#include <string>
#include <string_view>

#include "core/base/Hash.h"

namespace tarnhold {
namespace Const {

// The keys of the preferences stored on the device: 31-hashes of their names, which are binding to the letter.
inline constexpr int PrefID_Language = hash31("language");
// The dot is an ordinary character of the hashed name. It creates no group that could be listed or
// cleared together.
inline constexpr int PrefID_Firebase_Token = hash31("firebase.token");
inline constexpr int PrefID_Firebase_Subscribe_CreateRoom = hash31("firebase.subscribe.createRoom");
inline constexpr int PrefID_PlayCountAfterTutorial = hash31("play_count_after_tutorial");
inline constexpr int PrefID_PlayCountRankedMatch = hash31("play_count_ranked_match");
// Stored apart from the play count, so wins stay at or below plays only if whoever records a match
// updates both.
inline constexpr int PrefID_WinCountRankedMatch = hash31("win_count_ranked_match");
inline constexpr int PrefID_Funnel_Tutorial_Step = hash31("funnel_tutorial_step");
inline constexpr int PrefID_Funnel_Tutorial_StepForce = hash31("funnel_tutorial_step_force");
inline constexpr int PrefID_Funnel_Tutorial_Start = hash31("funnel_tutorial_start");
inline constexpr int PrefID_Sound_BgmVolume = hash31("sound.bgm_volume");
inline constexpr int PrefID_Sound_EffectVolume = hash31("sound.effect_volume");
// The words stand in another order than in the constant, so search by the constant rather than by
// a name guessed from it.
inline constexpr int PrefID_Sound_BgmMute = hash31("sound.mute_bgm");
inline constexpr int PrefID_Sound_EffectMute = hash31("sound.mute_effect");
// The stored name ends in data, not date. Aligning it with the constant would change the hash and
// lose the value already saved.
inline constexpr int PrefID_LastLoginDate = hash31("last_login_data");
inline constexpr int PrefID_Alarm = hash31("alarm");
inline constexpr int PrefID_Match_Vibrate = hash31("match_vibrate");
inline constexpr int PrefID_Castle_Inform_GoblinMarket = hash31("castle.goblin_market");
inline constexpr int PrefID_Castle_Inform_Soldier = hash31("castle.soldier");
inline constexpr int PrefID_LastView_Notice = hash31("notice.lastview");
inline constexpr int PrefID_Battle_Debug = hash31("battle.debug");
inline constexpr int PrefID_Card_ObtainInfo = hash31("card_obtain_info");
inline constexpr int PrefID_Review_OpenCardPack_Count = hash31("open_cardpack_count");
inline constexpr int PrefID_CBT_EventPopup = hash31("cbt_event_popup");
inline constexpr int PrefID_PrivacyPolicy = hash31("privacy_policy");
inline constexpr int PrefID_MobilePolicy = hash31("mobile_policy");
// The capitals belong to the name, and the key differs from that of "mobile_policy" and
// "privacy_policy", so an answer saved for those does not count for this one.
inline constexpr int PrefID_NewPrivacyPolicy_TAVO = hash31("new_privacy_policy_TAVO");
inline constexpr int PrefID_NewMobilePolicy_TAVO = hash31("new_mobile_policy_TAVO");
// Both constants are the same key: writing one changes what the other reads, and removing one
// removes both. The night setting below has a key of its own.
inline constexpr int PrefID_Receive_Push = PrefID_Alarm;  // one switch
inline constexpr int PrefID_Receive_Push_Night = hash31("receive_push_night");
inline constexpr int PrefID_GDPR_PrivacyPolicy = hash31("gdpr_privacy_policy");
// Kept under its own key, so storing a new revision leaves the saved PrefID_GDPR_PrivacyPolicy
// value as it was.
inline constexpr int PrefID_GDPR_PrivacyPolicy_Revision = hash31("gdpr_privacy_revision");
inline constexpr int PrefID_GDPR_PrivacyPolicy_UnderSixteen = hash31("gdpr_privacy_underSixteen");
inline constexpr int PrefID_GDPR_PrivacyPolicy_BirthDay = hash31("gdpr_privacy_birthday");
inline constexpr int PrefID_GDPR_TargetingAD = hash31("gdpr_targeting_ad");
inline constexpr int PrefID_GDPR_RandomAddViewCount = hash31("gdpr_random_ad_view_count");
inline constexpr int PrefID_Selected_MatchType = hash31("selected_match_type");
inline constexpr int PrefID_Research_Noti_CheckTime = hash31("research_noti_check_time");
inline constexpr int PrefID_CheckGoogleAchievement = hash31("check_google_achievement");
inline constexpr int PrefID_EveryPlayAutoRecord = hash31("every_play_record");
inline constexpr int PrefID_CardBookmarkList = hash31("card_bookmark_list");
inline constexpr int PrefID_BlockEmotion = hash31("block_emotion");
inline constexpr int PrefID_MyTopLeague = hash31("my_top_league");
// A piece of text among integer keys: the name has to be completed and hashed before it can
// identify an entry.
inline constexpr std::string_view PrefID_PrimaryGS_Prefix = "primary_gs";
inline constexpr int PrefID_FirstPlugView = hash31("plug_first_view");
inline constexpr int PrefID_FirstDiscordView = hash31("discord_first_view");
inline constexpr int PrefID_LuckySpinNotice = hash31("lucky_spin_notice");
inline constexpr int PrefID_LuckySpinViewCount = hash31("lucky_spin_view_count");
inline constexpr int PrefID_BatteryOption = hash31("battery_option");
// The ending _new is hashed too, so a value stored under the name without it is not read here.
inline constexpr int PrefID_ShowEnemyLevel_New = hash31("show_enemy_level_new");
inline constexpr int PrefID_ShowBattle_Tooltip = hash31("show_Battle_Tooltip");
inline constexpr int PrefID_ChangeCard_NewBadge = hash31("change_card_new_badge");
inline constexpr int PrefID_GooglePlayLogin_Denied = hash31("google_play_login_denied");
inline constexpr int PrefID_LoginNotiLook = hash31("login_noti_look");
inline constexpr int PrefID_LoginNotiInfos = hash31("login_noti_infos");
inline constexpr int PrefID_ShopNotiLook = hash31("shop_noti_look");
inline constexpr int PrefID_PurchaseItem = hash31("purchase_item");
inline constexpr int PrefID_GuildLastChatTime = hash31("guild_last_chat_time");
inline constexpr int PrefID_GuildLastChatTime_Support = hash31("guild_last_chat_time_support");
inline constexpr int PrefID_Menu_Button_Shop_NewPackage = hash31("menu_button_shop_new_package");
inline constexpr int PrefID_Menu_Button_Challenge_Noti = hash31("menu_button_challenge_noti");
// Upper and lower case mix in this name and the next two. An all-lower-case spelling would give
// another key.
inline constexpr int PrefID_Season_Package_Active = hash31("Season_Package_active");
inline constexpr int PrefID_New_Skin_Id = hash31("New_Skin_Id");
inline constexpr int PrefID_New_Emoticon_Id = hash31("New_Emoticon_Id");
inline constexpr int PrefID_League_Group_Battle_Count = hash31("league_group_battle_count");
inline constexpr int PrefID_BasicSkill_NewNoti = hash31("basicskill_newnoti");
inline constexpr int PrefID_Record_Disable_Option = hash31("record_disable_ui_option");
inline constexpr int PrefID_Record_DIsable_Value = hash31("record_disable_value");
inline constexpr int PrefID_First_Check_Permission = hash31("first_check_permission");
// Extends the name above, but the two hashes have no relation, and neither entry affects the
// other.
inline constexpr int PrefID_First_Check_Permission_Phone_State = hash31("first_check_permission_phone_state");
inline constexpr int PrefID_Deck_Ui_Card_Compare_Type = hash31("deck_ui_card_compare_type");
inline constexpr int PrefID_NotiLegendCard = hash31("noti_legend_card");
// This constant and the next begin with a small p, so a case-sensitive search for PrefID_ passes
// over them.
inline constexpr int prefID_EventRewardAttendance = hash31("event_reward_attendance");
// The spelling "pakcage" is part of the key and has to stay for stored values to be found.
inline constexpr int prefID_ShowEventPackage = hash31("show_event_pakcage");
inline constexpr int PrefID_RandomSelectCard_Quest = hash31("quest_random_select_card");
inline constexpr int PrefID_RefreshTime_Quest = hash31("quest_refresh_time");
inline constexpr int PrefID_OutlineOption = hash31("outline_option");
inline constexpr int PrefID_ShadowOption = hash31("shadow_option");
inline constexpr int PrefID_IntroVideo = hash31("intro_video");

// the checksum of a downloaded asset archive
inline int PrefID_AssetBundle(std::string_view app_version, std::string_view archive) {
    // Version "1.2" and archive "ui" give the name "asset_bundle_1.2_ui". Each app version thus
    // has its own entries, and after an update the checksums saved by the previous one are not
    // found. The underscore is the sole separator: "1_2" with "ui" and "1" with "2_ui" make the
    // same name, so versions must not contain one if pairs are to stay distinct. The views are
    // copied into strings for joining, so they need to live just until the call returns.
    return hash31("asset_bundle_" + std::string(app_version) + "_" + std::string(archive));
}

}  // namespace Const
}  // namespace tarnhold
