#pragma once

#include <string>
#include <vector>

#include "refdata/store/ConfigRow.h"

namespace tarnhold {

struct RefActor;

struct RefCoopPvEConfig : ConfigRow<RefCoopPvEConfig> {  // GameConst::CoopPvE::Config
    FIELDS_OF(RefCoopPvEConfig, ConfigRow)
};

struct RefCoopPvEWave : RefDataItem {
    int wave_id = 0;      // from 1
    float wave_time = 0;  // seconds after its pause
    int user_mana = 0;
    int ai_mana = 0;
    int user_mana_skip = 0;
    int boss = 0;
    int prev_unit_count = 0;
    int field_event = 0;
    int wave_type = 0;  // GameConst::CoopPvE::WaveType
    FIELDS(RefCoopPvEWave, wave_id, wave_time, user_mana, ai_mana, user_mana_skip, boss, prev_unit_count, field_event,
           wave_type)

    int GetKey() const override { return wave_id; }
    void PostLink_Static() override;

    static Row<RefCoopPvEWave> get(int wave_id);
    static const std::vector<int>& list_boss_wave_id() { return _list_boss_wave_id; }

    static inline std::vector<int> _list_boss_wave_id;
    LINKED(_list_boss_wave_id)
};

// A card of a combination wave.
struct RefCoopPvEWaveSetCard : RefDataItem {
    int key = 0;
    int set_id = 0;
    int sub_wave = 0;
    int card_ref_id = 0;
    float mana_ratio = 0;  // its share of the group's budget
    float spawn_time = 0;  // seconds after the wave's start
    FIELDS(RefCoopPvEWaveSetCard, key, set_id, sub_wave, card_ref_id, mana_ratio, spawn_time)

    int GetKey() const override { return key; }
};

struct RefCoopPvEWaveSet : RefDataItem {
    int set_id = 0;
    int wave_id_min = 0;
    int wave_id_max = 0;
    FIELDS(RefCoopPvEWaveSet, set_id, wave_id_min, wave_id_max)

    int GetKey() const override { return set_id; }
    void PostLink_Static() override;

    int getSubCount() const { return static_cast<int>(_dic_wave_set_card.size()); }
    // appended in the order in which the sub-waves first appear
    void getListSubID(std::vector<int>& list_id) const;
    void getListCards(int sub_id, Rows<RefCoopPvEWaveSetCard>& list_wave_set_cards) const;

    OrderedMap<int, Rows<RefCoopPvEWaveSetCard>> _dic_wave_set_card;  // by sub-wave
};

// The opponent's castle by its tier.
struct RefCoopPvEWaveAICastle : RefDataItem {
    int castle_tier = 0;
    int auto_upgrade_wave = 0;
    int destroy_skip_wave = 0;
    IntFloat hp;
    IntFloat attack_power;
    FIELDS(RefCoopPvEWaveAICastle, castle_tier, auto_upgrade_wave, destroy_skip_wave, hp, attack_power)

    int GetKey() const override { return castle_tier; }
    void PostLink_Static() override;

    static Row<RefCoopPvEWaveAICastle> get(int tier);
    static bool checkCoopUpgrade(int wave_seq);
    // the wave that follows when the castle falls
    static int getSkipTargetWave(int wave_seq);
    // tiers without a row: those of the highest
    static IntFloat getMaxHp(int tier);
    static IntFloat getAttackPower(int tier);

    static inline std::vector<int> _list_auto_upgrade_wave;
    static inline std::vector<int> _list_destroy_skip_wave;
    static inline Row<RefCoopPvEWaveAICastle> top_ai_castle;
    LINKED(_list_auto_upgrade_wave, _list_destroy_skip_wave, top_ai_castle)
};

// The co-op rules of a card; a card without a row is banned.
struct RefCoopPvECard : RefDataItem {
    int card_ref_id = 0;
    bool player_ban = false;
    bool ai_ban = false;
    int ai_base_level = 0;
    IntFloat ai_scale_hp;
    IntFloat ai_scale_attack_power;
    int ai_wave_min = 0;
    int ai_wave_max = 0;  // 0: no upper limit
    int ai_mana_max = 0;
    int ai_mana_partition = 0;
    int spawn_count = 0;
    int training_cost = 0;
    IntFloat kill_gain_mana;
    FIELDS(RefCoopPvECard, card_ref_id, player_ban, ai_ban, ai_base_level, ai_scale_hp, ai_scale_attack_power,
           ai_wave_min, ai_wave_max, ai_mana_max, ai_mana_partition, spawn_count, training_cost, kill_gain_mana)

    int GetKey() const override { return card_ref_id; }
    // Whether the opponent may bring it in that wave.
    bool isAiWave(int wave_id) const { return ai_wave_min <= wave_id && (ai_wave_max == 0 || wave_id <= ai_wave_max); }

    static Row<RefCoopPvECard> getCoopCard(int ref_id);
    static bool getPlayerBanState(int ref_id);
    static bool getAiBanState(int ref_id);
    // player 0: the cards that the opponent may use
    static Rows<RefCoopPvECard> getUserCardList(int player);
    static Rows<RefActor> getPlayerUsePossibleActorList();
    static Rows<RefActor> getAIUsePossibleActorList();
};

struct RefCoopPvESeasonCard : RefDataItem {
    int key = 0;
    int year = 0;
    int sequence = 0;
    int card_ref_id = 0;
    FIELDS(RefCoopPvESeasonCard, key, year, sequence, card_ref_id)

    int GetKey() const override { return key; }

    static Row<RefCoopPvESeasonCard> get(int key);
    static Rows<RefCoopPvESeasonCard> get(int year, int seq);
    // Those of a season out of the whole table. Where it has none, its seasons come round again and again.
    static Rows<RefCoopPvESeasonCard> lentIn(const Rows<RefCoopPvESeasonCard>& table, int year, int seq);
};

// An ability that players choose during a match. The abilities of a type form a chain.
struct RefCoopPvEAbility : RefDataItem {
    int id = 0;
    int actor_id = 0;
    int type = 0;  // GameConst::MatchAbility::Type
    int tier = 0;
    float weight = 0;
    int condition = 0;  // the ability before this one
    std::string icon;
    IntFloat param1, param2, param3;
    FIELDS(RefCoopPvEAbility, id, actor_id, type, tier, weight, condition, icon, param1, param2, param3)

    int GetKey() const override { return id; }
    void PostLink_Static() override;

    int type_index = 0;  // its place in the chain
    int next_ability_id = 0;
    Row<RefCoopPvEAbility> prev_ability() const { return get(condition); }
    Row<RefCoopPvEAbility> next_ability() const { return get(next_ability_id); }

    static Row<RefCoopPvEAbility> get(int id);
    // the type's chain, or null
    static const Rows<RefCoopPvEAbility>* getCoopAbilityFromType(int type);
    static const OrderedMap<int, Rows<RefCoopPvEAbility>>& dic_co_op_ability() { return _dic_co_op_ability; }

    static inline OrderedMap<int, Rows<RefCoopPvEAbility>> _dic_co_op_ability;
    LINKED(_dic_co_op_ability)
};

namespace RefCoop_Extention {
bool isActiveWaveSet(const RefCoopPvEWaveSet& wave_set, int wave_id);
std::string getAbilityName(const RefCoopPvEAbility& ability);
std::string getAbilityNameNumber(int number);
std::string getAbilityDesc(const RefCoopPvEAbility& ability, int level);
}  // namespace RefCoop_Extention

}  // namespace tarnhold
