/*
 * Holds the row types of the single mode tables and declares their per-stage lookups. A stage row
 * is found by one number packed from its chapter and stage ids, and decks, rewards, scripts, tips
 * and waves are grouped by such a number too. The grouped types keep their lists in static maps
 * filled by PostLink_Static, which has to run before their getters are of use.
 */
#pragma once

#include "refdata/store/ConfigRow.h"

namespace tarnhold {

// The single mode: practice chapters against a scripted opponent. Each table groups its rows by a
// chapter and a stage with a formula of its own.

// One stage.
struct RefSingleMode : RefDataItem {
    static constexpr int content_string_type = 401;

    int chapter_id = 0;
    int stage_id = 0;
    int stage_group_id = 0;
    int stage_level = 0;
    int league_id = 0;
    int map_id = 0;
    int user_hero_ref_id = 0;
    int start_mana = 0;
    int spell_cooltime = 0;
    int battle_end_type = 0;  // GameConst::SingleMode::BattleEndType
    int battle_end_param = 0;
    float battle_limit_time = 0;
    int clear_point = 0;
    FIELDS(RefSingleMode, chapter_id, stage_id, stage_group_id, stage_level, league_id, map_id, user_hero_ref_id,
           start_mana, spell_cooltime, battle_end_type, battle_end_param, battle_limit_time, clear_point)

    static constexpr int MakeKey(int chapter_id, int stage_id) { return chapter_id + stage_id * 100; }
    // The stage is the high part: chapter 2, stage 3 gives 3 * 100 + 2 = 302. Chapter ids must
    // stay below 100, or pairs meet: chapter 101, stage 1 and chapter 1, stage 2 both give 201.
    int GetKey() const override { return MakeKey(chapter_id, stage_id); }
    // Here the chapter is the high part, so chapter 2, stage 3 gives 203 and not the row key 302.
    // The two numbers can't be swapped.
    int StageTitleStringId() const { return stage_id + chapter_id * 100; }
};

struct RefSingleModeConfig : ConfigRow<RefSingleModeConfig, int> {  // GameConst::SingleMode::Config
    FIELDS_OF(RefSingleModeConfig, ConfigRow)
};

// A card of a stage's fixed deck.
struct RefSingleModeDeck : RefDataItem {
    // PostLink_Static compares deck_type with these two values to choose the map for a card.
    static constexpr int user_deck_type = 1;
    static constexpr int ai_deck_type = 2;

    int key = 0;
    int chapter_id = 0;
    int stage_id = 0;
    int deck_type = 0;
    int slot_id = 0;
    int card_id = 0;
    FIELDS(RefSingleModeDeck, key, chapter_id, stage_id, deck_type, slot_id, card_id)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // Chapter 2, stage 3 gives 2003. Stage ids must stay below 1000, or they run into the next
    // chapter: chapter 1, stage 1003 is 2003 too.
    static constexpr int StageGroupKey(int chapter_id, int stage_id) { return stage_id + chapter_id * 1000; }
    // The decks by slot, or null.
    static const Rows<RefSingleModeDeck>* GetSingleStageUserDeck(int chapter_id, int stage_id);
    static const Rows<RefSingleModeDeck>* GetSingleStageAIDeck(int chapter_id, int stage_id);
    // whether both exist
    static bool GetSingleStageDeck(int chapter_id, int stage_id, const Rows<RefSingleModeDeck>*& user_decks,
                                   const Rows<RefSingleModeDeck>*& ai_decks);

    // Both maps use StageGroupKey. The getters return pointers into them, so a pointer is good
    // only until PostLink_Static runs again.
    static inline OrderedMap<int, Rows<RefSingleModeDeck>> _dic_single_stage_user_decks;
    static inline OrderedMap<int, Rows<RefSingleModeDeck>> _dic_single_stage_ai_decks;
    LINKED(_dic_single_stage_user_decks, _dic_single_stage_ai_decks)
};

// A chapter's reward for the points gathered in it.
struct RefSingleModeRewardAccPoint : RefDataItem {
    int key = 0;
    // There is no stage column: the reward belongs to the chapter as a whole.
    int chapter_id = 0;
    int acc_point = 0;
    int reward_type = 0;  // GameConst::RewardType
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefSingleModeRewardAccPoint, key, chapter_id, acc_point, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// Several rows can share a stage, so the key is a column of its own and the chapter and stage only
// form a group.
struct RefSingleModeRewardStage : RefDataItem {
    int key = 0;
    int chapter_id = 0;
    int stage_id = 0;
    int reward_type = 0;  // GameConst::RewardType
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefSingleModeRewardStage, key, chapter_id, stage_id, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // The chapter is the low part here, unlike in the deck, script, tooltip and wave groups:
    // chapter 2, stage 3 gives 302. Chapter ids must stay below 100.
    static constexpr int StageGroupKey(int chapter_id, int stage_id) { return chapter_id + stage_id * 100; }
    // or null
    static const Rows<RefSingleModeRewardStage>* GetSingleStageRewards(int chapter_id, int stage_id);

    static inline OrderedMap<int, Rows<RefSingleModeRewardStage>> _dic_stage_rewards;
    LINKED(_dic_stage_rewards)
};

// A line that the opponent says at its time.
struct RefSingleModeScript : RefDataItem {
    int key = 0;
    int chapter_id = 0;
    int stage_id = 0;
    int time = 0;
    int string_id = 0;
    int slot1_id = 0;
    int slot2_id = 0;
    int slot3_id = 0;
    FIELDS(RefSingleModeScript, key, chapter_id, stage_id, time, string_id, slot1_id, slot2_id, slot3_id)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // Chapter 2, stage 3 gives 20003; stage ids have room up to 9999.
    static constexpr int GroupKey(int chapter_id, int stage_id) { return stage_id + chapter_id * 10000; }
    // by time, or null
    static const Rows<RefSingleModeScript>* GetScriptList(int chapter_id, int stage_id);

    static inline OrderedMap<int, Rows<RefSingleModeScript>> dic_script_list;
    LINKED(dic_script_list)
};

struct RefSingleModeTooltip : RefDataItem {
    int key = 0;
    int chapter_id = 0;
    int stage_id = 0;
    int string_id = 0;
    int actor_id = 0;  // 0: a tip that names no unit
    FIELDS(RefSingleModeTooltip, key, chapter_id, stage_id, string_id, actor_id)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // Chapter 2, stage 3 gives 2003. The factor is 1000 where scripts and waves use 10000, so
    // their group keys don't fit this map.
    static constexpr int GroupKey(int chapter_id, int stage_id) { return stage_id + chapter_id * 1000; }
    // those that name a unit first, or null
    static const Rows<RefSingleModeTooltip>* GetStageTips(int chapter_id, int stage_id);

    static inline OrderedMap<int, Rows<RefSingleModeTooltip>> dic_tips;
    LINKED(dic_tips)
};

// One spawn of the opponent.
struct RefSingleModeWave : RefDataItem {
    int key = 0;
    int chapter_id = 0;
    int stage_id = 0;
    // wave and then sub_wave set the order of GetWaveList; time plays no part in it.
    int wave = 0;
    int sub_wave = 0;
    int gain_mana = 0;
    int time = 0;
    int slot_id = 0;
    int card_count = 0;
    int spawn_index = 0;
    FIELDS(RefSingleModeWave, key, chapter_id, stage_id, wave, sub_wave, gain_mana, time, slot_id, card_count,
           spawn_index)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    static constexpr int GroupKey(int chapter_id, int stage_id) { return stage_id + chapter_id * 10000; }
    // by wave and sub-wave, or null
    static const Rows<RefSingleModeWave>* GetWaveList(int chapter_id, int stage_id);

    static inline OrderedMap<int, Rows<RefSingleModeWave>> _dic_single_group_waves;
    LINKED(_dic_single_group_waves)
};

}  // namespace tarnhold
