/*
 * Turns the names used by sounds, animators, shaders and actor data into integers while compiling,
 * so that lookups can pass a number instead of text. The hash keeps nothing of the kind of thing
 * named: "attack" gives the same value as a trigger and as an actor sound, so an ID has meaning
 * only in the table it is looked up in. Beside the IDs stand bit flags, numbered enums and colour
 * tables, which callers pick from by value or index. There is no mutable state and no order of
 * calls; the one function works from its argument and two of the constants.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

#include "core/base/Hash.h"
#include "core/math/FloatVector.h"

// What binds screens and visuals to their art: names that sounds, animations and shaders are found by, colours, and
// the numbers of some places on the screen. Nothing of it reaches the simulation or a server.

namespace tarnhold {
namespace GameConst {

// Flags of the sounds that an actor has
namespace SoundSetType {
// Each value is a single bit, from bit 0 up to bit 20, so a set of sounds fits in one 32-bit mask
// and is built with OR: Attack01 | Skill01 is 1 | 4 = 5, and 5 & Skill01 is non-zero while 5 &
// Attack02 is zero. A new flag has to be a fresh power of two, the next being 2097152; a value
// such as 3 would read as Attack01 and Attack02 together. Appear01 and Appear are separate bits,
// so testing one says nothing about the other.
inline constexpr std::uint32_t Attack01 = 1, Attack02 = 2, Skill01 = 4, Skill02 = 8, Die = 16, Move = 32, Join = 64,
                               Hit01 = 128, Hit02 = 256, ActReady = 512, ActWait = 1024, ActShot = 2048, ActKeep = 4096,
                               Complete = 8192, TierUp = 16384, Appear01 = 32768, Build = 65536, Dmg01 = 131072,
                               Deploy = 262144, Appear = 524288, Special = 1048576;
}
// Flags of the voices that a hero has
namespace VoiceSetType {
// These are single bits too, from bit 0 to bit 13, with 16384 as the next one free. They number
// voices on their own and overlap the sound flags: Deploy is 4096 here but 262144 there, where
// 4096 means ActKeep. Both sets are plain std::uint32_t, so the compiler accepts a mask of one
// kind tested against a flag of the other; keep the namespace in view wherever a mask is passed
// on. To test for any emotion, OR the six EMO_ bits, which gives 63.
inline constexpr std::uint32_t EMO_Hello = 1, EMO_Compliment = 2, EMO_Thanks = 4, EMO_Admire = 8, EMO_Apologize = 16,
                               EMO_Threat = 32, Skill = 64, Retreat = 128, Cancel = 256, Explore = 512, Respawn = 1024,
                               Set = 2048, Deploy = 4096, Die = 8192;
}

}  // namespace GameConst

namespace Const {

// Parameters in an actor's data
inline constexpr int ActorParam_DurationTime = nameHash("duration_time"),
                     ActorParam_DeleteDelay = nameHash("delete_delay"),
                     ActorParam_OriginalRange = nameHash("original_range"),
                     ActorParam_OriginalHitTime = nameHash("original_hit_time"),
                     ActorParam_BuffEffectScale = nameHash("buffeffect_scale"),
                     AcotrParam_WakeUpFrame = nameHash("wakeup_frame"),
                     AcotrParam_EffectStartScale = nameHash("effect_start_scale"),
                     AcotrParam_EffectEndScale = nameHash("effect_end_scale"),
                     AcotrParam_Effect_Min_Interval = nameHash("effect_min_interval"),
                     AcotrParam_Effect_Max_Interval = nameHash("effect_max_interval"),
                     ActorParam_Effect_DeployDelay = nameHash("effect_deploy_delay"),
                     ActorParam_Effect_Boss_Appear_Delay = nameHash("effect_boss_appear_delay"),
                     ActorParam_Effect_DeployDelay_Time = nameHash("deploy_effect_delay_time");

// The readable text of the parameters hashed above, since a hash cannot be turned back into its
// name. Entries 0 to 12 follow the order of those constants, so hashing entry 5, "wakeup_frame",
// gives AcotrParam_WakeUpFrame. The last entry, "NA", has no constant of its own, so a loop that
// pairs the two has to stop before it. Add a parameter in both places and raise the size: too many
// names fail to compile, but too few leave empty views at the end without an error.
inline constexpr std::array<std::string_view, 14> ActorParam_NameList{"duration_time",
                                                                      "delete_delay",
                                                                      "original_range",
                                                                      "original_hit_time",
                                                                      "buffeffect_scale",
                                                                      "wakeup_frame",
                                                                      "effect_start_scale",
                                                                      "effect_end_scale",
                                                                      "effect_min_interval",
                                                                      "effect_max_interval",
                                                                      "effect_deploy_delay",
                                                                      "effect_boss_appear_delay",
                                                                      "deploy_effect_delay_time",
                                                                      "NA"};

// Triggers of actor animators
inline constexpr int Trigger_Hit = nameHash("hit"), Trigger_Skill_Hit = nameHash("hit_skill"),
                     Trigger_Skill = nameHash("skill"), Trigger_Skill2 = nameHash("skill2"),
                     Trigger_SkillEnd = nameHash("skill_end"), Trigger_Invincible_Hit = nameHash("invincible_hit"),
                     Trigger_Attack = nameHash("attack"), Trigger_Attack2 = nameHash("attack2"),
                     Trigger_Die = nameHash("die"), Trigger_Die2 = nameHash("die2"),
                     Trigger_CanSpawn = nameHash("can_spawn"), Trigger_CannotSpawn = nameHash("cannot_spawn"),
                     Trigger_ShowArea = nameHash("show_area"), Trigger_FadeOut = nameHash("fade_out"),
                     Trigger_Selected = nameHash("selected"), Trigger_Unselected = nameHash("unselected"),
                     Trigger_WaitSpawn = nameHash("wait_spawn"), Trigger_Heal = nameHash("heal"),
                     Trigger_Idle = nameHash("idle"), Trigger_DissolveOut = nameHash("dissolve_out"),
                     Trigger_Disappear_TownHall = nameHash("disappear"), Trigger_Deploy = nameHash("deploy");

// Their parameters
inline constexpr int Param_Direction = nameHash("direction"), Param_Velocity = nameHash("velocity"),
                     Param_DirectionX = nameHash("direction_x"), Param_DirectionY = nameHash("direction_y"),
                     Param_AttackSpeedRatio = nameHash("attack_speed_ratio"),
                     Param_MoveSpeedRatio = nameHash("move_speed_ratio"),
                     Param_FadeOutSpeed = nameHash("fade_out_speed"),
                     Param_TurretDirection = nameHash("turret_direction"), Param_TeamType = nameHash("team_type"),
                     Param_DissolveOutSpeed = nameHash("dissolve_out_speed");

// Sounds of the screens
inline constexpr int
    UISound_Battle_Area_Move1 = nameHash("effect_battle_area_move1"),
    UISound_Battle_Area_Move2 = nameHash("effect_battle_area_move2"),
    UISound_Battle_Area_Return = nameHash("effect_battle_area_return"),
    UISound_Battle_End_Lose = nameHash("effect_battle_end_lose"),
    UISound_Battle_End_Win = nameHash("effect_battle_end_win"),
    UISound_Battle_End_Draw = nameHash("effect_battle_end_draw"),
    UISound_Battle_MatchOver = nameHash("effect_battle_matchover"),
    UISound_Battle_Start = nameHash("effect_battle_start"), UISound_CardOpen = nameHash("effect_cardOpen"),
    UISound_Cardpack_Open = nameHash("effect_cardpack_open"),
    UISound_Cardpack_Open2 = nameHash("effect_cardpack_open2"), UISound_Deck = nameHash("effect_deck"),
    UISound_Default_ActiveCard = nameHash("effect_default_activecard"),
    UISound_Default_AddSlot = nameHash("effect_default_add_slot"),
    UISound_Default_Alert_Complete = nameHash("effect_default_alert_complete"),
    UISound_Default_GoldGet = nameHash("effect_default_gold_get"),
    UISound_Default_ManaFull = nameHash("effect_default_mana_full"),
    UISound_Default_Pay_01 = nameHash("effect_default_pay_01"),
    UISound_Default_Pay_02 = nameHash("effect_default_pay_02"),
    UISound_Default_Pay_03 = nameHash("effect_default_pay_03"),
    UISound_Default_Quick = nameHash("effect_default_quick"),
    UISound_Default_RubyGet = nameHash("effect_default_ruby_get"),
    UISound_Default_Touch01 = nameHash("effect_default_touch_01"),
    UISound_Default_Touch02 = nameHash("effect_default_touch_02"),
    UISound_Default_Touch03 = nameHash("effect_default_touch_03"),
    UISound_Default_Cute_Touch = nameHash("effect_cute_touch"), UISound_Default_Alert = nameHash("effect_alert"),
    UISound_Quest_Stamp = nameHash("effect_stamp"), UISound_Cardpack_Key1 = nameHash("effect_cardpack_key_01"),
    UISound_Cardpack_Key2 = nameHash("effect_cardpack_key_02"),
    UISound_NotEnoughMana03 = nameHash("not enough mana_03"), UISound_NotEnoughMana04 = nameHash("not enough mana_04"),
    UISound_NotEnoughMana05 = nameHash("not enough mana_05"), UISound_Battle_UpgradeTier = nameHash("upgrade_tier"),
    UISound_League_Promoted = nameHash("effect_league_promoted"),
    UISound_League_Demoted = nameHash("effect_league_demoted"), UISound_Card_Levelup = nameHash("effect_card_levelup"),
    UISound_Castle_Levelup = nameHash("effect_castle_levelup"),
    UISound_Battle_BurningTimeStart = nameHash("burning_time_start"),
    UISound_Effect_FlipCard = nameHash("effect_flipcard"),
    UISound_Effect_FlipCard_Legendry = nameHash("effect_flipcard_legendry"),
    UISound_Effect_RandomSlot = nameHash("random_slot"), UISound_Effect_RandomOpen = nameHash("random_open"),
    UISound_Effect_SnowGet = nameHash("snow_get"), UISound_Effect_ChangeSlot = nameHash("effect_note_change"),
    UISound_Effect_Buff_Cleanse_01 = nameHash("Buff_Cleanse_01"), UISound_Effect_Write_Book = nameHash("Write_Book"),
    UISound_Premium_Activate = nameHash("premium_activate"), UISound_Powder_Exchange = nameHash("powder_exchange"),
    UISound_Ingame_System_BoostVolume = nameHash("system_boost_volume"),
    UISound_Ingame_System_Cool = nameHash("system_cool"), UISound_Ingame_System_Count1M = nameHash("system_count_1m"),
    UISound_Ingame_System_Defeat = nameHash("system_defeat"), UISound_Ingame_System_Draw = nameHash("system_draw"),
    UISound_Ingame_System_Hero_Die = nameHash("system_hero_die"), UISound_Ingame_System_Join = nameHash("system_join"),
    UISound_Ingame_System_Mana = nameHash("system_mana"), UISound_Ingame_System_Start = nameHash("system_start"),
    UISound_Ingame_System_Supply = nameHash("system_supply"),
    UISound_Ingame_System_Tier2_Complete = nameHash("system_tier2_complete"),
    UISound_Ingame_System_Tier3_Complete = nameHash("system_tier3_complete"),
    UISound_Ingame_System_Tier_Req = nameHash("system_tier_req"),
    UISound_Ingame_System_Victory = nameHash("system_victory"), UISound_Ingame_System_End = nameHash("system_end"),
    UISound_Ingame_System_Tier_Start = nameHash("system_tier_start"),
    UISound_Merchant_Shop_Pulchase = nameHash("Merchant_Shop_Pulchase"),
    UISound_Merchant_Shop_Renewal = nameHash("Merchant_Shop_Renewal"),
    UISound_Merchant_Shop_Welcome = nameHash("Merchant_Shop_Welcome"),
    UISound_Merchant_Emotion_Greeting_01 = nameHash("Merchant_Emotion_Greeting_01"),
    UISound_Merchant_Emotion_Wellplayed = nameHash("Merchant_Emotion_WellPlayed"),
    UISound_Instructor_Practice_Start = nameHash("Instructor_Practice_Start"),
    UISound_Instructor_Practice_Welcome = nameHash("Instructor_Practice_Welcome"),
    UISound_luckyspin_appear = nameHash("luckyspin_appear"), UISound_luckyspin_rotate = nameHash("luckyspin_rotate"),
    UISound_luckyspin_get_01 = nameHash("luckyspin_get_01"), UISound_luckyspin_get_02 = nameHash("luckyspin_get_02"),
    UISound_luckyspin_change = nameHash("luckyspin_change"), UISound_hero_selection = nameHash("hero_selection"),
    UISound_UI_Confirmation_03 = nameHash("UI_Confirmation_03"),
    UISound_UI_Positive_Medium_Impact_01_1 = nameHash("Positive_Medium_Impact_01_1"),
    UISound_UI_Challenge_Select_Deck_Select = nameHash("challenge_card_select"),
    UISound_UI_Challenge_Select_Deck_Appear = nameHash("boss_appear"),
    UISound_UI_EventPlate_Boom = nameHash("ghost_boo"), UISound_UI_CardMaking_CardMake = nameHash("card_make"),
    UISound_UI_CardMaking_CardDecomp = nameHash("card_decomp"),
    UISound_UI_CardMaking_PowderUse = nameHash("powder_use"),
    UISound_UI_CardMaking_PowderChagre = nameHash("powder_charge"), UISound_UI_Card_Nodate = nameHash("card_donate"),
    UISound_UI_Card_Make_Complete = nameHash("card_make_complete"),
    UISound_UI_Chat_Alarm_01 = nameHash("chat_alarm_01"), UISounc_UI_Chat_TeamMatch = nameHash("social_team_match"),
    UISounc_TeamMatch_Ready_Apply = nameHash("social_ready_apply"),
    UISounc_TeamMatch_Ready_Calcle = nameHash("social_ready_cancel"), UISounc_Research_Done = nameHash("research_done"),
    UISounc_Research_Master = nameHash("research_master"),
    UISound_Penalty_Guard_Activate = nameHash("penalty_guard_activate"),
    UISound_Milestone_Across_Reward = nameHash("milestone_across_reward"),
    UISound_Milestone_arrive = nameHash("milestone_arrive"),
    UISound_MilestoneItem_Appear = nameHash("milestone_item_appear"),
    UISound_PenaltyGuardGet = nameHash("penalty_guard_get"), UISound_MainBattle_GetHero = nameHash("get_hero"),
    UISound_MainBattle_GetUnpackKey = nameHash("get_key"), UISound_MainBattle_GetCardPack = nameHash("get_cardpack"),
    UISound_Event_Reward_Appear = nameHash("event_reward_appear"), UISound_Season_Reset = nameHash("season_reset"),
    UISound_Milestone_Reactivate = nameHash("reward_reactivate"),
    UISound_Milestone_Arrive_Champ = nameHash("milestone_arrive_champ");

// Sounds of actors
inline constexpr int ActorSound_Attack = nameHash("attack"), ActorSound_Deploy = nameHash("deploy"),
                     ActorSound_Deploy_HitGround = nameHash("deploy_hit_ground"), ActorSound_Die = nameHash("die"),
                     ActorSound_Join = nameHash("join"), ActorSound_Hit = nameHash("hit"),
                     ActorSound_Hero_Respawn = nameHash("respawn"), ActorSound_Hero_Return = nameHash("return"),
                     ActorSound_Hero_CancelReturn = nameHash("cancel_return"),
                     ACtorSound_Hero_Select = nameHash("select"), ActorSound_Hero_Skill = nameHash("skill"),
                     ActorSound_Reload = nameHash("reload"), ActorSound_BloodSuck = nameHash("blood");

// Effects, muzzles and markers that an actor's data links to
inline constexpr int LinkData_CrashBuilding = nameHash("crash_building_sound"),
                     LinkData_CrashBuilding_Ready = nameHash("crash_building_ready_sound"),
                     LinkData_Turret = nameHash("turret"), LinkData_HitEffect = nameHash("hit_effect"),
                     LinkData_SpecialHitEffect = nameHash("hit_effect_special"),
                     LinkData_AttackEffect = nameHash("attack_effect"), LinkData_StartEffect = nameHash("start_effect"),
                     LinkData_RotateTarget = nameHash("rotate_target"), LinkData_TeamMarker = nameHash("team_marker"),
                     LinkData_DeadEffect = nameHash("dead_effect"),
                     LinkData_GetSubTownHall = nameHash("get_sub_townhall"),
                     LinkData_LostSubTownHall = nameHash("lost_sub_townhall"), LinkData_Muzzle = nameHash("muzzle"),
                     LinkData_Muzzle2 = nameHash("muzzle2"), LinkData_Arrow = nameHash("arrow"),
                     LinkData_Projectile = nameHash("projectile"), LinkData_SlashEffect = nameHash("slash_effect"),
                     LinkData_ShadowRound = nameHash("shadow"),
                     LinkData_Dead_PetrifactionEffect = nameHash("dead_petrifaction"),
                     LinkData_TeamMarkerBlue = nameHash("team_marker_blue"),
                     LinkData_TeamMarkerRed = nameHash("team_marker_red"),
                     LinkData_TeamMarkerGreen = nameHash("team_marker_green");

// Voices and jingles of the lobby
inline constexpr int OutGameSnd_adjutant_casual_match = nameHash("adjutant_casual_match"),
                     OutGameSnd_adjutant_greeting_back = nameHash("adjutant_greeting_back"),
                     OutGameSnd_adjutant_greeting_first = nameHash("adjutant_greeting_first"),
                     OutGameSnd_adjutant_greeting_normal_01 = nameHash("adjutant_greeting_normal_01"),
                     OutGameSnd_adjutant_greeting_normal_02 = nameHash("adjutant_greeting_normal_02"),
                     OutGameSnd_adjutant_greeting_normal_03 = nameHash("adjutant_greeting_normal_03"),
                     OutGameSnd_adjutant_greeting_normal_04 = nameHash("adjutant_greeting_normal_04"),
                     OutGameSnd_adjutant_ranked_match = nameHash("adjutant_ranked_match"),
                     OutGameSnd_aela_select_01 = nameHash("aela_select_01"),
                     OutGameSnd_aela_select_02 = nameHash("aela_select_02"),
                     OutGameSnd_aela_select_03 = nameHash("aela_select_03"),
                     OutGameSnd_gruvo_select_01 = nameHash("gruvo_select_01"),
                     OutGameSnd_gruvo_select_02 = nameHash("gruvo_select_02"),
                     OutGameSnd_gruvo_select_03 = nameHash("gruvo_select_03"),
                     OutGameSnd_jeanne_select_01 = nameHash("jeanne_select_01"),
                     OutGameSnd_jeanne_select_02 = nameHash("jeanne_select_02"),
                     OutGameSnd_jeanne_select_03 = nameHash("jeanne_select_03"),
                     OutGameSnd_lana_select_01 = nameHash("lana_select_01"),
                     OutGameSnd_lana_select_02 = nameHash("lana_select_02"),
                     OutGameSnd_lana_select_03 = nameHash("lana_select_03"),
                     OutGameSnd_leon_select_01 = nameHash("leon_select_01"),
                     OutGameSnd_leon_select_02 = nameHash("leon_select_02"),
                     OutGameSnd_leon_select_03 = nameHash("leon_select_03"),
                     OutGameSnd_merham_select_01 = nameHash("merham_select_01"),
                     OutGameSnd_merham_select_02 = nameHash("merham_select_02"),
                     OutGameSnd_merham_select_03 = nameHash("merham_select_03"),
                     OutGameSnd_practice_train_end = nameHash("practice_train_end"),
                     OutGameSnd_practice_train_start = nameHash("practice_train_start"),
                     OutGameSnd_practice_train_welcome = nameHash("practice_train_welcome"),
                     OutGameSnd_shop_bye_01 = nameHash("shop_bye_01"), OutGameSnd_shop_bye_02 = nameHash("shop_bye_02"),
                     OutGameSnd_shop_greeting_01 = nameHash("shop_greeting_01"),
                     OutGameSnd_shop_greeting_02 = nameHash("shop_greeting_02"),
                     OutGameSnd_shop_greeting_03 = nameHash("shop_greeting_03"),
                     OutGameSnd_shop_new = nameHash("shop_new"),
                     OutGameSnd_system_host_common = nameHash("system_host_common"),
                     OutGameSnd_system_host_epic = nameHash("system_host_epic"),
                     OutGameSnd_system_host_hero = nameHash("system_host_hero"),
                     OutGameSnd_system_host_heroic = nameHash("system_host_heroic"),
                     OutGameSnd_system_host_legendary = nameHash("system_host_legendary"),
                     OutGameSnd_system_host_rare = nameHash("system_host_rare"),
                     OutGameSnd_system_host_uncommon = nameHash("system_host_uncommon"),
                     OutGameSnd_adjutant_system_quest = nameHash("system_quest"),
                     OutGameSnd_system_promoted = nameHash("system_promoted"),
                     OutGameSnd_system_demoted = nameHash("system_demoted");

// Properties of shaders
inline constexpr int Material_TeamColor = nameHash("_TeamColor"),
                     Material_TeamColor_Hue_Enable = nameHash("_TeamColor_Hue_Enable"),
                     Material_TeamColor_Hue = nameHash("_TeamColor_Hue"), Material_TeamMask = nameHash("_TeamMask"),
                     Material_MainTex = nameHash("_MainTex"), Material_AlphaTex = nameHash("_AlphaTex"),
                     Material_TintColor = nameHash("_Color"), Material_FogMask = nameHash("_FogMask"),
                     Material_FogTrans = nameHash("_FogTrans"),
                     Material_EnableExternalAlpha = nameHash("_EnableExternalAlpha"),
                     Material_Alpha = nameHash("_Alpha"), Material_Amount = nameHash("_Amount"),
                     Material_ClipTrans = nameHash("_ClipTrans"), Material_ShadowHeight = nameHash("_PlaneHeight"),
                     Material_ShadowPlanePosition = nameHash("_PlanePosition"),
                     Material_MultiplyColor = nameHash("_Multiply_Color"),
                     Material_DissolveRate = nameHash("_Dissolve_Rate"), Material_NoFog = nameHash("_NoFog");

// Prompts to update the app before a feature can be used, and their popups
inline constexpr std::string_view Update_Newcard = "newcard", Update_RenewBattle = "renewbattle",
                                  Update_NewIcon = "newicon", Update_NewStory = "newstory", Update_NewChat = "newchat",
                                  Update_TeamBattle = "teambattle";

// The IDs do not follow the order of the Update_ strings above, and there are seven IDs to six
// strings, so an ID cannot be worked out from a string's place in its list; the pairing has to be
// spelled out. Being unscoped, the values turn into int by themselves, but an int needs a cast to
// come back, and that cast does not check that the number is one of those listed.
enum InduceUpdates_PopupID : int {
    // Zero is a real popup and not a "none" value, so an ID that was only zero-initialised reads
    // as this one. Code that needs "no popup" has to use a value outside 0 to 6 or keep a separate
    // flag.
    InduceUpdates_PopupID_NewCard = 0,
    // An example of the differing order: the ID is 1, yet "newstory" is the fourth of the strings,
    // at index 3.
    InduceUpdates_PopupID_NewStory = 1,
    InduceUpdates_PopupID_NewIcon = 2,
    // The name differs from the strings as well as the number: none of them contains
    // "battlechange", so comparing names would not find a partner for this ID.
    InduceUpdates_PopupID_BattleChange = 3,
    // None of the strings above stands for a new hero, so a mapping that starts from those six
    // does not lead here. A switch over the IDs still has to deal with it.
    InduceUpdates_PopupID_NewHero = 4,
    // From here the IDs run one ahead of the strings, because NewHero comes before them: "newchat"
    // is at index 4 and its ID is 5.
    InduceUpdates_PopupID_NewChat = 5,
    // The highest ID. There is no count member, so a table indexed by these values needs
    // InduceUpdates_PopupID_TeamBattle + 1 = 7 entries, and a value added after this one changes
    // that sum.
    InduceUpdates_PopupID_TeamBattle = 6
};

// The pictures that heroes are drawn into

enum RenderTexture_Hero_UI : int {
    // The values run from 0 to 12 without gaps, so they can index an array directly. Inserting one
    // in the middle renumbers those that take their place and would break numbers kept elsewhere,
    // such as in scene data; new ones are best added at the end. Zero is the basic picture, which
    // is therefore also what a zero-initialised value selects.
    RenderTexture_Hero_UI_Index_Basic = 0,
    RenderTexture_Hero_UI_Index_SnapShot = 1,
    // The two quest pictures are not neighbours: the detail is 2 and the banner is 7, with card,
    // story and emotion pictures between them. Code that treats quest pictures alike has to name
    // both, as a range test from 2 to 7 would take in the others.
    RenderTexture_Hero_UI_Index_Quest_Detail = 2,
    RenderTexture_Hero_UI_Index_Card_Info = 3,
    RenderTexture_Hero_UI_Index_Story_Page = 4,
    // The player's own side and the opponent's have separate values, so two different heroes can
    // be held at the same time. The own side comes first and the opponent follows directly, 5 and
    // then 6.
    RenderTexture_Hero_UI_Index_Emotion_Me = 5,
    // Sharing the value of the own side would make the two heroes compete for one picture, so code
    // that picks a side has to choose between this and 5.
    RenderTexture_Hero_UI_Index_Emotion_Opponent = 6,
    RenderTexture_Hero_UI_Index_Quest_Banner = 7,
    // The same pairing as for emotions, own side first: 8 and then 9. These are distinct from 5
    // and 6, so choosing a picture takes both the occasion and the side.
    RenderTexture_Hero_UI_Index_Match_Start_Me = 8,
    RenderTexture_Hero_UI_Index_Match_Start_Opponent = 9,
    // From here on the names have no "Index" in them, but the numbering simply goes on from 9. A
    // search for "_Index_" therefore misses the last three values.
    RenderTexture_Hero_UI_Wardrobe = 10,
    RenderTexture_Hero_UI_BotTraining = 11,
    // The highest value. An array with one picture for each value needs
    // RenderTexture_Hero_UI_ChangeHero + 1 = 13 entries; a value added below this one has to be
    // followed by a change wherever this one is used as the end.
    RenderTexture_Hero_UI_ChangeHero = 12
};

// Where an emoticon appears

enum emoticon_ui_index : int {
    // Counting starts at 0, whereas CacheType further down starts at 1: a zeroed variable names a
    // real place here but none of the kinds there. The enum is unscoped, so its members land
    // directly in Const, and the long prefix is what keeps words such as "select" from clashing
    // with other names.
    emoticon_ui_index_deck_select = 0,
    // Not the same as deck_select, which is 0. The two names differ by one word, and since both
    // convert to int, an index of the wrong one still compiles.
    emoticon_ui_index_select = 1,
    emoticon_ui_index_act = 2,
    emoticon_ui_index_daily_shop = 3,
    // The last place. A table with one entry for each place needs
    // emoticon_ui_index_battlepass_reward + 1 = 5 entries.
    emoticon_ui_index_battlepass_reward = 4
};

// Triggers of puppets and loot boxes
inline constexpr std::string_view PuppetAnimation_Trigger_Idle = "idle", PuppetAnimation_Trigger_Select = "select",
                                  PuppetAnimation_Trigger_FadeOut = "fadeout", LootBox_Trigger_In = "in",
                                  LootBox_Trigger_Open = "open", LootBox_Trigger_Loop = "loop";

// Kinds of pooled scene objects

enum CacheType : int { CacheType_Normal = 1, CacheType_Actor = 2, CacheType_Effect = 3 };

// Seconds

inline constexpr float Advertising_Panel_Delay_Packge = 8.0f, Advertising_Panel_Delay_NewCard = 4.0f;

// The two bends in the curve of MoveObjAmount. Despite its name, the first is not a lower limit on
// the result: it is the amount up to which every unit has its own icon, so a reward of 2 shows 2.
// The second is a true upper limit, first reached at an amount of 65. Raising it lets more icons
// fly at once for large rewards, and has no effect on amounts below 65.
inline constexpr int move_icon_amount_min = 5, move_icon_amount_max = 25;

// Parts above 1 are meant so.
inline constexpr std::array<Color, 3> TeamColors{
    {Color::fromBytes(152, 212, 502), Color::fromBytes(420, 126, 78), {0.8f, 0.8f, 0.8f, 1}}};
// Blue, red and green, in the same order as the LinkData_TeamMarker constants for those colours.
// It has as many entries as TeamColors, but unlike there, no part goes beyond the ordinary range:
// the plain parts are 0 or 1 and the largest byte is 255. Plain braces take parts on a scale up to
// 1 with the alpha as a fourth number, while fromBytes is given three numbers on the byte scale;
// mixing up the two forms gives a colour far too bright or almost black.
inline constexpr std::array<Color, 3> TeamMarkerColors{{{0, 0, 1, 1}, {1, 0, 0, 1}, Color::fromBytes(74, 255, 111)}};
// These have four entries where TeamColors and TeamMarkerColors have three, so index 3 is valid
// here but runs past the end of those. The two hue tables differ at index 1 alone, 127 against 141
// for buildings; a change to one of the shared hues has to be made in both to keep them in step.
inline constexpr std::array<float, 4> TeamColors_Hue{0, 127, 72, 258}, TeamColors_Hue_Building{0, 141, 72, 258};
// Indexed from 0 with white as the first, and opaque throughout. There are five entries, so an
// index has to be below 5; operator[] does not check this, and a rarity added elsewhere needs a
// colour here first.
inline constexpr std::array<Color, 5> RarityColors{{{1, 1, 1, 1},
                                                    {0.52f, 0.69f, 0.99f, 1},
                                                    {0.82f, 0.22f, 0.89f, 1},
                                                    {0.82f, 0.59f, 0.08f, 1},
                                                    {0.79f, 0.2f, 0.2f, 1}}};
// Not a drop-in replacement for RarityColors, because the entries do not line up. White fills both
// 0 and 1 here, so index 1 is white in this table and light blue in the older one, and index 4 is
// yellow here but red there. There is also a sixth entry, so index 5 works here and would run past
// the end of RarityColors. Code that moves from one table to the other has to check its indices as
// well as the name.
inline constexpr std::array<Color, 6> newRarityColors{
    {{1, 1, 1, 1}, {1, 1, 1, 1}, {0, 1, 1, 1}, {1, 0.23f, 1, 1}, {1, 0.92f, 0.015f, 1}, {1, 0.34f, 0.164f, 1}}};
// Light blue, orange and yellow, picked by an index from 0 to 2. The order carries the meaning, so
// swapping two entries recolours the text without any error from the compiler.
inline constexpr std::array<Color, 3> LeaugePointFontColors{
    {Color::fromBytes(120, 203, 255), Color::fromBytes(255, 162, 22), Color::fromBytes(255, 220, 81)}};
// Single colours and not tables, so they are used by name. Both are given in bytes: equal parts of
// 50 make a dark neutral grey, and the falling 122, 109, 90 makes a muted brown.
inline constexpr Color SaleTextColor_Global = Color::fromBytes(50, 50, 50),
                       NotSelectTapColor = Color::fromBytes(122, 109, 90);

// The components that an actor's data can name; the first serves those that name none.
inline constexpr std::array<std::string_view, 76> actor_classes{"Effect_Single",
                                                                "Effect_ConstructBuilding",
                                                                "Effect_TownHallBurning",
                                                                "Effect_Buff",
                                                                "Effect_GatherFlag",
                                                                "Effect_UnitDelay",
                                                                "Effect_UnitDelay_Building",
                                                                "Effect_Spell",
                                                                "Effect_BuildingSubtract",
                                                                "Effect_DisarmParts",
                                                                "MatchClientTownHall",
                                                                "MatchClientCharacter",
                                                                "MatchClientBush",
                                                                "MatchClientInterceptor",
                                                                "MatchClientFrostEnchantress",
                                                                "MatchClientDrakan",
                                                                "MatchClientArtillery",
                                                                "MatchClientFlyingMouse",
                                                                "MatchClientElephant",
                                                                "MatchClientCarrierShip",
                                                                "MatchClientSalamander",
                                                                "MatchClientWolfRider",
                                                                "MatchClientSuccubus",
                                                                "MatchClientIceGolem",
                                                                "MatchClientLizardJavelin",
                                                                "MatchClientMartyr",
                                                                "MatchClientLegendGorilla",
                                                                "MatchClientRevivalKnight",
                                                                "MatchClientShieldPenguin",
                                                                "MatchClientBat",
                                                                "MatchClientMine",
                                                                "MatchClientCamp",
                                                                "MatchClientBuilding",
                                                                "MatchClientBuilder",
                                                                "MatchClientTurretTower",
                                                                "MatchClientTowerofDoom",
                                                                "MatchClientArcaneTower",
                                                                "MatchClientSpell_ArrowRain",
                                                                "MatchClientSpell_Berserk",
                                                                "MatchClientSpell_DarkFog",
                                                                "MatchClientSpell_Frost",
                                                                "MatchClientSpell_Heal",
                                                                "MatchClientSpell_Meteo",
                                                                "MatchClientSpell_Plague",
                                                                "MatchClientSpell_Rocket",
                                                                "MatchClientSpell_Seer",
                                                                "MatchClientSpell_Summon",
                                                                "MatchClientSpell_Thunderbolt",
                                                                "MatchClientSpell_EnergyStrike",
                                                                "MatchClientSpell_DevilBreath",
                                                                "MatchClientSpell_Immune",
                                                                "MatchClientSpell_Confusion",
                                                                "MatchClientMedusa",
                                                                "MatchClientBerserker",
                                                                "MatchClientBossBomberMan",
                                                                "MatchClientBarkane",
                                                                "MatchClientPveBoss",
                                                                "MatchClientSpell_BomberMan",
                                                                "MatchClientProjectile",
                                                                "MatchClientProjectile_Catapult",
                                                                "MatchClientProjectile_Meteo",
                                                                "MatchClientProjectile3D",
                                                                "MatchClientHero_Elaine",
                                                                "MatchClientHero_Leonhart",
                                                                "MatchClientHero_Rayha",
                                                                "MatchClientHero_Qhored",
                                                                "MatchClientHero_Modric",
                                                                "MatchClientHero_Nastica",
                                                                "MatchClientHero_Scalet",
                                                                "MatchClientHero_Roro",
                                                                "MatchClientHero_RoroTower",
                                                                "MatchClientArtifact",
                                                                "MatchClientBlessOfForest",
                                                                "MatchClientArousalHero",
                                                                "MatchClientTownHallOrc",
                                                                "MatchClientSpell_Challenge_Plague"};

// How many icons fly for a reward of this amount.
constexpr int MoveObjAmount(int amount) {
    // Small rewards show one icon for each unit: 3 gives 3 and 5 gives 5. Zero gives 0, and a
    // negative amount comes back negative, so the result can be used as a loop bound but should
    // not be turned into an unsigned size without a check. Returning here also means that the
    // subtraction below starts from at least 6, and so gives a positive number that cannot
    // overflow.
    if (amount <= move_icon_amount_min) return amount;
    // Past the first five, each full three units add one icon. Integer division drops the rest, so
    // 6 and 7 still give 5, 8 gives 3 / 3 + 5 = 6, and 20 gives 15 / 3 + 5 = 10. The curve has no
    // jump where the branches meet, as this formula would also give 5 for an amount of 5. At 64
    // the result is 59 / 3 + 5 = 24, at 65 it is 25, and from there std::min holds it at 25
    // however large the reward. Both arguments must stay int, since std::min does not accept two
    // different types.
    return std::min((amount - move_icon_amount_min) / 3 + move_icon_amount_min, move_icon_amount_max);
}

}  // namespace Const
}  // namespace tarnhold
