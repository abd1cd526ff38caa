/*
 * Declares the rows of the guild raid tables and the settings of a raid's battle. Settings are
 * read by their text key at each call, while decks, waves and rewards are collected into static
 * containers by PostLink_Static, which has to run before those are used. Boss, map and sequence
 * rows take no part in that linking and carry their own keys.
 */
#pragma once

#include <string>

#include "refdata/store/ConfigRow.h"

namespace tarnhold {

struct RefGuildMatchConfig : ConfigRow<RefGuildMatchConfig> {
    FIELDS_OF(RefGuildMatchConfig, ConfigRow)

    // A raid's battle. Times are seconds.
    static int guild_hunting_unit_level() { return toInt32(GetValue("guild.match.client.raid.ingame.ai.unit.level")); }
    // Mana is handed out as IntFloat, while the times below stay float.
    static IntFloat battle_start_user_mana() {
        return IntFloat(GetValue("guild.match.client.raid.ingame.user.mana.begin"));
    }
    static IntFloat battle_uer_refill_mana() {
        return IntFloat(GetValue("guild.match.client.raid.ingame.user.mana.restore.per.sec"));
    }
    static int ingame_ai_spell_id() { return toInt32(GetValue("guild.match.client.raid.ingame.ai.spell.id")); }
    static float ingame_start_spell_time() { return GetValue("guild.match.client.raid.ingame.ai.spell.time.start"); }
    static float ingame_ai_spell_interval() {
        return GetValue("guild.match.client.raid.ingame.ai.spell.time.interval");
    }
    static float ingame_ai_spell_activate_delay() {
        return GetValue("guild.match.client.raid.ingame.ai.spell.time.actdelay");
    }
};

// A card that the opponent may pick in a raid slot.
struct RefGuildMatchRaidAIDeck : RefDataItem {
    int key = 0;
    int raid_slot_id = 0;
    int card_ref_id = 0;
    // 0 keeps the card out of the slot's deck.
    int weight = 0;
    FIELDS(RefGuildMatchRaidAIDeck, key, raid_slot_id, card_ref_id, weight)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // or null
    static const Rows<RefGuildMatchRaidAIDeck>* GetRaidSlotDeck(int raid_slot_id);

    // By raid_slot_id. A slot without a usable card has no entry, rather than an empty list.
    static inline OrderedMap<int, Rows<RefGuildMatchRaidAIDeck>> raid_slot_decks;
    LINKED(raid_slot_decks)
};

struct RefGuildMatchRaidAIWave : RefDataItem {
    int wave_id = 0;
    float start_time = 0;
    int ai_mana = 0;
    bool boss = false;
    FIELDS(RefGuildMatchRaidAIWave, wave_id, start_time, ai_mana, boss)

    int GetKey() const override { return wave_id; }
    // Sorts the waves after collecting them, so list_wave does not depend on the order of the
    // table.
    void PostLink_Static() override;

    static inline Rows<RefGuildMatchRaidAIWave> list_wave;  // by wave_id
    LINKED(list_wave)
};

struct RefGuildMatchRaidBoss : RefDataItem {
    int boss_id = 0;
    int boss_sequence = 0;
    std::string boss_image;
    float ratio_atk = 0;
    float ratio_hp = 0;
    FIELDS(RefGuildMatchRaidBoss, boss_id, boss_sequence, boss_image, ratio_atk, ratio_hp)

    int GetKey() const override { return boss_id; }
};

// Keyed by the slot, so each row gives one slot its map. Slots may share a map_id and then show
// the same title.
struct RefGuildMatchRaidMap : RefDataItem {
    int raid_slot_id = 0;
    int map_id = 0;
    FIELDS(RefGuildMatchRaidMap, raid_slot_id, map_id)

    int GetKey() const override { return raid_slot_id; }

    static std::string MapTitle(const RefGuildMatchRaidMap& map);
};

struct RefGuildMatchRaidReward : RefDataItem {
    int key = 0;
    int raid_slot_id = 0;
    int sequence = 0;
    int league_ref_id = 0;
    int play_reward_type = 0;  // GameConst::RewardType
    int play_reward_ref_id = 0;
    int play_reward_amount = 0;
    // A second reward beside the play reward above; one lookup returns both.
    int clear_reward_type = 0;
    int clear_reward_ref_id = 0;
    int clear_reward_amount = 0;
    FIELDS(RefGuildMatchRaidReward, key, raid_slot_id, sequence, league_ref_id, play_reward_type, play_reward_ref_id,
           play_reward_amount, clear_reward_type, clear_reward_ref_id, clear_reward_amount)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // Packs three numbers into one: sequence 2, league 3 and slot 4 give 2034. Keys stay distinct
    // while slots are 0 to 9 and leagues 0 to 99; slot 14 of league 3 would end in the same 44 as
    // slot 4 of league 4.
    static constexpr int SequenceRewardKey(int sequence, int league_id, int raid_slot_id) {
        return sequence * 1000 + league_id * 10 + raid_slot_id;
    }
    // for a player in that league
    static Row<RefGuildMatchRaidReward> FindRewardInfo(int sequence, int raid_slot_id, int league_id);

    // By SequenceRewardKey, not by the row's own key.
    static inline OrderedMap<int, Row<RefGuildMatchRaidReward>> dic_rewards;
    LINKED(dic_rewards)
};

// Keyed by the sequence number itself, with no separate key column.
struct RefGuildMatchRaidSequence : RefDataItem {
    int sequence = 0;
    int wave_start_boss_level = 0;
    float wave_start_time_reduce = 0;
    float wave_start_time_min = 0;
    int wave_ai_addup_mana = 0;
    float user_mana_expire_time = 0;
    int raid_point_goal = 0;
    FIELDS(RefGuildMatchRaidSequence, sequence, wave_start_boss_level, wave_start_time_reduce, wave_start_time_min,
           wave_ai_addup_mana, user_mana_expire_time, raid_point_goal)

    int GetKey() const override { return sequence; }
};

}  // namespace tarnhold
