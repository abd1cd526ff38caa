/*
 * Turns the names of configuration rows into int constants at compile time, so that a key can be
 * compared as an integer or used as a case label. Only the quoted string decides the value; the
 * identifier beside it is free and in several places reads differently, so search by the string
 * when tracing a row. The namespaces and comments group keys by table, but the value does not
 * carry the table, and a key used with the wrong one still compiles. Towards the end come a
 * feature name kept as text and an array of hashed area codes whose order matters.
 */
#pragma once

#include <array>
#include <string_view>

#include "core/base/Hash.h"

namespace tarnhold {
namespace GameConst {

// The keys of configuration rows: 31-hashes of their names, which are binding to the letter.

// RefCommonConfig
namespace ConfigKey {
// The identifier says roadhop while the row is roadshop_openlevel. Renaming the constant changes
// nothing at run time, but editing the string selects another key.
inline constexpr int roadhop_openlevel = hash31("roadshop_openlevel");
inline constexpr int ad_quest_reward_multiply_ratio = hash31("ad_quest_reward_multiply_ratio");
// The capital R belongs to the row name here and in the next two keys, although the identifiers
// are all lower case.
inline constexpr int shop_level_limit_ruby1 = hash31("shop_level_limit_Ruby1");
inline constexpr int shop_level_limit_ruby2 = hash31("shop_level_limit_Ruby2");
inline constexpr int shop_level_limit_ruby3 = hash31("shop_level_limit_Ruby3");
inline constexpr int rename_cost = hash31("rename_cost");
inline constexpr int user_name_max_length = hash31("user_name_max_length");
inline constexpr int reward_card_pack_point_max = hash31("reward_card_pack_point_max");
inline constexpr int id_replay_min_league = hash31("id_replay_min_league");
inline constexpr int skin_emoticon_max_slot = hash31("skin_emoticon_max_slot");
inline constexpr int regular_league_begin_id = hash31("regular_league_begin_id");
// The row name mixes upper and lower case and starts with KM, so it cannot be derived from the
// identifier.
inline constexpr int kelmora_ios_purchase_type = hash31("KM_iOS_Purchase_Type");
inline constexpr int reward_discard_mod_gold_param = hash31("reward_discard_mod_gold_param");
inline constexpr int penalty_guard_max_possession_count = hash31("penalty_guard_max_possession_count");
inline constexpr int ad_roulette_without_ads = hash31("ad_roulette_without_ads");
inline constexpr int push_cardpack_double_event_end_time_before = hash31("push_cardpack_double_event_end_time_before");
// This key and the next use dots where the rest of the group uses underscores. The identifier ends
// in count but the row ends in size.
inline constexpr int new_match_reward_slot_max_count = hash31("new.match.reward.slot.max.size");
inline constexpr int new_match_reward_slot_max_point = hash31("new.match.reward.slot.max.point");
// The identifier and the row name have almost nothing in common. The string, including the
// spelling contry and the final 1, is what has to match the row.
inline constexpr int card_buy_max_count = hash31("contry_restriction_daily_buy_count1");
}  // namespace ConfigKey
// RefCoopPvEConfig
namespace CoopPvE::Config {
// Unlike the other keys of this group, this one has a common segment after coop.pve, so a name
// built from the shared prefix and the identifier would miss it.
inline constexpr int unlock_league_point = hash31("coop.pve.common.unlock.league.point");
inline constexpr int deck_count = hash31("coop.pve.deck.count");
inline constexpr int deck_slot_count = hash31("coop.pve.deck.slot.count");
inline constexpr int deck_use_slot_count = hash31("coop.pve.deck.use.slot.count");
inline constexpr int ingame_map_id = hash31("coop.pve.ingame.map.id");
// Type, reference id and amount are three separate rows that together describe one payment, so a
// change of price may involve more than the amount.
inline constexpr int daily_free_card_change_payment_type = hash31("coop.pve.daily.free.card.change.payment.type");
inline constexpr int daily_free_card_change_payment_ref_id = hash31("coop.pve.daily.free.card.change.payment.ref.id");
inline constexpr int daily_free_card_change_payment_amount = hash31("coop.pve.daily.free.card.change.payment.amount");
// The row sits under coop.pve.ingame, unlike the three payment keys above, which have no ingame
// segment.
inline constexpr int daily_free_card_level_offset = hash31("coop.pve.ingame.daily.free.card.level.offset");
inline constexpr int ingame_match_mana_startup = hash31("coop.pve.ingame.match.mana.startup");
inline constexpr int ingame_match_mana_refill_amount = hash31("coop.pve.ingame.match.mana.refill.amount");
inline constexpr int ingame_mana_amount_max = hash31("coop.pve.ingame.mana.amount.max");
inline constexpr int ingame_population_max = hash31("coop.pve.ingame.population.max");
inline constexpr int ingame_mode_card_max_level = hash31("coop.pve.ingame.mode.card.max.level");
inline constexpr int ingame_domination_range = hash31("coop.pve.ingame.domination.range");
inline constexpr int ingame_unit_spawn_range = hash31("coop.pve.ingame.unit.spawn.range");
// Each spawn position is split into an x row and a y row, for the left units, the right units and
// the boss. Read both halves from the same pair.
inline constexpr int ingame_unit_left_spawn_pos_x = hash31("coop.pve.ingame.unit.left.spawn.pos.x");
inline constexpr int ingame_unit_left_spawn_pos_y = hash31("coop.pve.ingame.unit.left.spawn.pos.y");
inline constexpr int ingame_unit_right_spawn_pos_x = hash31("coop.pve.ingame.unit.right.spawn.pos.x");
inline constexpr int ingame_unit_right_spawn_pos_y = hash31("coop.pve.ingame.unit.right.spawn.pos.y");
inline constexpr int ingame_boss_spawn_pos_x = hash31("coop.pve.ingame.boss.spawn.pos.x");
inline constexpr int ingame_boss_spawn_pos_y = hash31("coop.pve.ingame.boss.spawn.pos.y");
inline constexpr int ingame_opponent_spawn_partition_delay = hash31("coop.pve.ingame.opponent.spawn.partition.delay");
inline constexpr int ingame_opponent_spawn_delay_frame = hash31("coop.pve.ingame.opponent.spawn.delay.frame");
inline constexpr int ingame_increase_buff_interval = hash31("coop.pve.ingame.increase.buff.interval");
inline constexpr int ingame_increase_buff_rate = hash31("coop.pve.ingame.increase.buff.rate");
inline constexpr int ingame_match_start_delay = hash31("coop.pve.ingame.match.start.delay");
inline constexpr int ingame_next_wave_delay = hash31("coop.pve.ingame.next.wave.delay");
inline constexpr int ingame_boss_wave_add_delay = hash31("coop.pve.ingame.boss.wave.add.delay");
inline constexpr int ingame_add_wave_mana_second_value = hash31("coop.pve.ingame.add.wave.mana.second.value");
inline constexpr int ingame_select_ability_time = hash31("coop.pve.ingame.select.ability.time");
inline constexpr int ingame_ability_max_show_count = hash31("coop.pve.ingame.ability.max.show.count");
// The spelling accumlate is in the string as well as in the identifier. Correcting it in the
// string would give a different hash.
inline constexpr int ingame_accumlate_ability_max_count = hash31("coop.pve.ingame.accumlate.ability.max.count");
inline constexpr int ingame_ability_point_max = hash31("coop.pve.ingame.ability.point.max");
inline constexpr int ingame_destroy_townhall_fade_in_time = hash31("coop.pve.ingame.destroy.townhall.fade.in.time");
inline constexpr int ingame_destroy_townhall_fade_out_time = hash31("coop.pve.ingame.destroy.townhall.fade.out.time");
inline constexpr int ingame_delay_delete_opponent_unit = hash31("coop.pve.ingame.delay.delete.opponent.unit");
inline constexpr int ingame_delay_delete_player_unit = hash31("coop.pve.ingame.delay.delete.player.unit");
inline constexpr int ingame_delay_skip_next_wave = hash31("coop.pve.ingame.delay.skip.next.wave");
inline constexpr int ingame_delay_update_wave_seq = hash31("coop.pve.ingame.delay.update.wave.seq");
inline constexpr int ingame_delay_wave_info = hash31("coop.pve.ingame.delay.wave.info");
}  // namespace CoopPvE::Config
// RefChallengeModeConfig
namespace ChallengeMode::Config {
// Seven strings of this group recur in Configure below, this one among them. Equal strings give
// equal values, so map_ref_id and challenge_mode_map_ref_id are interchangeable, and a renamed row
// must be changed in both groups.
inline constexpr int map_ref_id = hash31("challenge.mode.map.ref.id");
inline constexpr int season_free_enter_count = hash31("challenge.mode.play.season.count.free");
inline constexpr int payment_type = hash31("challenge.mode.play.payment.type");
inline constexpr int payment_amount = hash31("challenge.mode.play.payment.amount");
// Called a level here, but the row name ends in league.id, the same string as
// challenge_mode_play_league_id below.
inline constexpr int need_league_level = hash31("challenge.mode.play.league.id");
inline constexpr int start_mana = hash31("challenge.mode.ingame.mana.base");
inline constexpr int challenge_domination_range = hash31("challenge.mode.ingame.domination.range");
inline constexpr int challenge_spawn_range = hash31("challenge.mode.ingame.spawn.range");
inline constexpr int boss_increase_attack = hash31("challenge.mode.ingame.boss.increase.attack");
// The row name says maxhp, not hp.
inline constexpr int boss_increase_hp = hash31("challenge.mode.ingame.boss.increase.maxhp");
inline constexpr int event_poison_notice_interval = hash31("challenge.mode.ingame.event.poison.notice");
inline constexpr int event_mana_highlighted_sec = hash31("challenge.mode.ingame.event.mana.highlighted.sec");
}  // namespace ChallengeMode::Config
// the same table under other names
namespace ChallengeMode::Configure {
inline constexpr int challenge_mode_map_ref_id = hash31("challenge.mode.map.ref.id");
// The deck size, the deck slot size and the payment reference id exist only in this group, while
// the spawn range, boss and event keys exist only in the other. Neither group covers the whole
// table.
inline constexpr int challenge_mode_deck_size = hash31("challenge.mode.deck.size");
inline constexpr int challenge_mode_deck_slot_size = hash31("challenge.mode.deck.slot.size");
inline constexpr int challenge_mode_play_season_count_free = hash31("challenge.mode.play.season.count.free");
inline constexpr int challenge_mode_play_payment_type = hash31("challenge.mode.play.payment.type");
// Completes the payment described by the type and amount keys around it. The Config group has
// those two but not this one.
inline constexpr int challenge_mode_play_payment_ref_id = hash31("challenge.mode.play.payment.ref.id");
inline constexpr int challenge_mode_play_payment_amount = hash31("challenge.mode.play.payment.amount");
inline constexpr int challenge_mode_play_league_id = hash31("challenge.mode.play.league.id");
inline constexpr int challenge_mode_ingame_domination_range = hash31("challenge.mode.ingame.domination.range");
inline constexpr int challenge_mode_ingame_mana_base = hash31("challenge.mode.ingame.mana.base");
}  // namespace ChallengeMode::Configure
// RefSingleModeConfig
namespace SingleMode::Config {
inline constexpr int single_mode_script_duration = hash31("single_mode_script_duration");
inline constexpr int single_mode_castle_mana = hash31("single_mode_castle_mana");
inline constexpr int single_mode_attack_enemy = hash31("single_mode_attack_enemy");
inline constexpr int single_mode_health_enemy = hash31("single_mode_health_enemy");
// Uses the same string as single_mode_script_duration, so both constants are one key and one row:
// changing that row alters both durations. The two cannot be separate case labels in one switch,
// since their values are equal.
inline constexpr int tooltip_duration_time = hash31("single_mode_script_duration");
inline constexpr int single_mode_next_noti_time = hash31("single_mode_next_noti_time");
inline constexpr int single_mode_deploy_time = hash31("single_mode_deploy_time");
inline constexpr int single_mode_building_time = hash31("single_mode_building_time");
inline constexpr int single_mode_hero_revive_time = hash31("single_mode_hero_revive_time");
inline constexpr int single_mode_hero_hp_refill_rate = hash31("single_mode_hero_hp_refill_rate");
inline constexpr int single_mode_refill_mana_amount = hash31("single_mode_refill_mana_amount");
}  // namespace SingleMode::Config
// RefBattlePassConfig
namespace BattlePass::Config {
inline constexpr int battle_pass_point_per_mission_step = hash31("battle_pass_point_per_mission_step");
inline constexpr int battle_pass_point_per_extra_reward = hash31("battle_pass_point_per_extra_reward");
inline constexpr int battle_pass_extra_reward_gold = hash31("battle_pass_extra_reward_gold");
// Type, reference id and value are read as one description of the extra reward. The gold key above
// is a row of its own and not part of this triple.
inline constexpr int battle_pass_extra_reward_type = hash31("battle_pass_extra_reward_type");
inline constexpr int battle_pass_extra_reward_ref_id = hash31("battle_pass_extra_reward_ref_id");
inline constexpr int battle_pass_extra_reward_value = hash31("battle_pass_extra_reward_value");
inline constexpr int battle_pass_instant_point_base_ruby = hash31("battle_pass_instant_point_base_ruby");
inline constexpr int battle_pass_instant_point = hash31("battle_pass_instant_point");
// The slot count and the maximum count are different rows with similar names, so take care which
// of the two is meant.
inline constexpr int battle_pass_mission_daily_slot_count = hash31("battle_pass_mission_daily_slot_count");
inline constexpr int battle_pass_mission_daily_max_count = hash31("battle_pass_mission_daily_max_count");
inline constexpr int battle_pass_premium_purchase_limit_day = hash31("battle_pass_premium_purchase_limit_day");
// One key for each weekday, Sunday first, which is the order of tm_wday from 0 to 6. The values
// are hashes and not a run of numbers, so adding a day number to the Sunday key does not reach
// another day; choose the constant by day instead.
inline constexpr int battle_pass_unlock_step_sun = hash31("battle_pass_unlock_step_sun");
inline constexpr int battle_pass_unlock_step_mon = hash31("battle_pass_unlock_step_mon");
inline constexpr int battle_pass_unlock_step_tue = hash31("battle_pass_unlock_step_tue");
inline constexpr int battle_pass_unlock_step_wed = hash31("battle_pass_unlock_step_wed");
inline constexpr int battle_pass_unlock_step_thu = hash31("battle_pass_unlock_step_thu");
inline constexpr int battle_pass_unlock_step_fri = hash31("battle_pass_unlock_step_fri");
inline constexpr int battle_pass_unlock_step_sat = hash31("battle_pass_unlock_step_sat");
inline constexpr int battle_pass_package_purchase_lv1 = hash31("battle_pass_package_purchase_lv1");
inline constexpr int battle_pass_package_purchase_lv2 = hash31("battle_pass_package_purchase_lv2");
inline constexpr int battle_pass_highlighted_remain_day = hash31("battle_pass_highlighted_remain_day");
inline constexpr int battle_pass_extra_reward_limit = hash31("battle_pass_extra_reward_limit");
}  // namespace BattlePass::Config
namespace CardPack::Gacha::Config {
// The quest_gacha_ and free_gacha_ prefixes are part of the row names; the namespaces around the
// constants add nothing to the hashed text.
inline constexpr int quest_gacha_payment_value = hash31("quest_gacha_payment_value");
inline constexpr int free_gacha_interval_min = hash31("free_gacha_interval_min");
}  // namespace CardPack::Gacha::Config

}  // namespace GameConst

namespace Const {

// RefGuildConfig
inline constexpr int GuildConfig_Foundation_Payment_Type = hash31("common_foundation_payment_type");
// The row prefix is common_ here, and the identifier leaves it out. Further down the same table
// the prefix changes, so it cannot be guessed from the GuildConfig_ names.
inline constexpr int GuildConfig_Foundation_Payment_Amount = hash31("common_foundation_payment_amount");
inline constexpr int GuildConfig_Max_Member_Default = hash31("common_max_member_default");
inline constexpr int GuildConfig_Min_Name_String = hash31("common_min_name_string");
inline constexpr int GuildConfig_Max_Name_String = hash31("common_max_name_string");
// From here the strings begin with config_ instead of common_, although the name limits just above
// use common_ for the same kind of minimum and maximum.
inline constexpr int GuildConfig_Min_Slogan_String = hash31("config_min_slogan_string");
inline constexpr int GuildConfig_Max_Slogan_String = hash31("config_max_slogan_string");
inline constexpr int GuildConfig_Min_Explanation_String = hash31("config_min_explanation_string");
inline constexpr int GuildConfig_Max_Explanation_String = hash31("config_max_explanation_string");
inline constexpr int GuildConfig_Min_Cp_Cutline = hash31("config_min_cp_cutline");
inline constexpr int GuildConfig_Max_Cp_Cutline = hash31("config_max_cp_cutline");
inline constexpr int GuildConfig_Interval_Cp_Cutline = hash31("config_interval_cp_cutline");
// Back to the common_ prefix, and this time the identifier keeps the word.
inline constexpr int GuildConfig_Common_Max_Chat_String = hash31("common_max_chat_string");
// This row name has no common_ or config_ prefix at all.
inline constexpr int GuildConfig_Initial_Join_Reward_Amount = hash31("initial_join_reward_amount");
// The search has its own maximum and interval, separate from the cutline keys above. Changing one
// pair of rows leaves the other pair as it was.
inline constexpr int GuildConfig_Max_Cp_Cutline_Search = hash31("config_max_cp_cutline_search");
inline constexpr int GuildConfig_Interval_Cp_Cutline_Search = hash31("config_interval_cp_cutline_search");
inline constexpr int GuildConfig_Interval_Join_Request = hash31("config_interval_join_request");
// The identifiers drop the GuildConfig_ prefix from here on, and the strings are simply their
// lower-case forms. Requesting and responding have separate castle levels, so one can be open
// while the other is not.
inline constexpr int Content_Card_Support_Request_Castle_Level = hash31("content_card_support_request_castle_level");
inline constexpr int Content_Card_Support_Response_Castle_Level = hash31("content_card_support_response_castle_level");
inline constexpr int Content_Card_Support_Request_Cooltime = hash31("content_card_support_request_cooltime");
inline constexpr int Retry_Interval_Sec_Check_Guild_Name = hash31("retry_interval_sec_check_guild_name");
inline constexpr int Retry_Interval_Sec_Search_Guild = hash31("retry_interval_sec_search_guild");
inline constexpr int Retry_Interval_Receive_Call_Guild_Data = hash31("retry_interval_receive_call_guild_data");

// RefSkillConfig
inline constexpr int SkillConfig_Skill_Reset_Payment_Type = hash31("skill_reset_payment_type");
// The identifier ends in ID but the string in lower-case id. Together with the type above and the
// amount below it describes the payment for a skill reset.
inline constexpr int SkillConfig_Skill_Reset_Payment_Ref_ID = hash31("skill_reset_payment_ref_id");
inline constexpr int SkillConfig_Skill_Reset_Payment_Amount = hash31("skill_reset_payment_amount");

// RefSafeBoxConfig: the gold safe box
inline constexpr int SafeBox_Effective_Charging_Time = hash31("safe.box.max");
// The safe box identifiers describe a use, while the row names are terse: this delay is
// safe.box.interval, and the charging time above is safe.box.max. Go by the strings when matching
// constants to rows.
inline constexpr int SafeBox_Rewardable_min_Delay = hash31("safe.box.interval");
inline constexpr int SafeBox_Shining_Delay = hash31("safe.box.shining.time");
inline constexpr int SafeBox_FirstGold_Charge_Time = hash31("safe.box.first.gold");
// The row is called level.limit, not level.max. The row ending in max is the charging time, so the
// two are easily confused.
inline constexpr int SafeBox_Level_Max = hash31("safe.box.level.limit");

namespace Feature {
// Kept as text and not hashed, unlike the keys around it, so compare it with a string and not with
// an int key.
inline constexpr std::string_view coop_pve = "coop_pve";
}

// the areas among the country names, in the order in which they are listed
inline constexpr std::array RefCountryName_Area_Code{hash31("ANY"), hash31("INT"), hash31("ASI"),
                                                     hash31("EUR"), hash31("NAM"), hash31("SAM"),
                                                     hash31("MEA"), hash31("AFR"), hash31("OCE")};

}  // namespace Const
}  // namespace tarnhold
