/*
 * Describes the rows of the actor tables: actors, their stats, level rules, rarities, upgrades,
 * counters, level-gap effects and preview clips. Each row type lists its columns in FIELDS and
 * answers one int from GetKey, under which its table finds it; several columns are packed into
 * that int where one isn't enough. What the link steps derive sits beside the columns: per row in
 * plain members, per class in the statics named by LINKED, which the store can reset and restore
 * around a load. Static lookups then combine the types, from actor and card level to a stat row.
 */
#pragma once

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "core/constants/ActorConst.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// A declaration is enough, since RefActor holds this type only through a Row.
struct RefAiCardPick;

// The columns that the standard and the challenge table of actors share.
struct RefActorColumns : RefDataItem {
    int id = 0;
    int type = 0;       // Const::ActorType_*
    int role_type = 0;  // Const::ActorRoleType_*
    int tier = 0;
    std::string name;
    bool level_tiered = false;  // the stat rows differ by castle tier
    // 0 means that no league unlocks it, 1 to 98 that a league does, and 99 or more that it is
    // unreleased.
    int unlock_league_ref_id = 0;
    int rarity = 0;  // GameConst::RefActor::Rarity
    IntFloat radius;
    int mass = 0;
    int attack_type = 0;  // GameConst::AttackType
    IntFloat attack_range;
    IntFloat none_attack_range;
    IntFloat hit_effect_range;
    int range_hit_pivot = 0;
    int range_hit_type = 0;
    int range_hit_max = 0;
    int range_hit_mass = 0;
    IntFloat attack_duration;
    IntFloat attack_cool_time;  // spells: the card's cooldown
    IntFloat hit_time;
    IntFloat hit_time2;
    IntFloat projectile_speed;
    float deploy_time = 0;
    bool can_attack_air_unit = false;
    bool can_attack_ground_unit = false;
    bool can_team_kill = false;
    IntFloat sight_range;
    IntFloat domination_range;
    IntFloat unit_spawn_range;
    IntFloat bush_occupy_range;
    IntFloat bush_sight_range;
    IntFloat move_speed;
    int ai_type = 0;  // Const::AIType_*
    int range_attack_reduction = 0;
    int building_attack_bonus = 0;
    IntFloat dash_range;
    IntFloat dash_speed_ratio;
    int unlock_cost = 0;
    float unlock_time = 0;
    int training_cost = 0;
    IntFloat training_time;
    int training_count = 0;
    IntFloat population;
    int max_count = 0;
    IntFloat scale;
    int domination_type = 0;  // Const::DominationType_*; 0: units
    bool is_air_unit = false;
    int transport_actor_id = 0;
    int transport_actor_count = 0;
    IntFloat duration_time;
    IntFloat dead_animation_time;
    std::string icon;
    std::string image;
    std::string skill_icon;
    std::string logic_actor;  // the key of the actor factory
    // RefActor::PostLink cuts "Actor/" out of this path.
    std::string actor_data;
    // Loaded as a bare folder name; RefActor::PostLink puts "Sounds/" in front.
    std::string snd_data;
    std::string portrait_main;
    std::string portrait_battle;
    FIELDS(RefActorColumns, id, type, role_type, tier, name, level_tiered, unlock_league_ref_id, rarity, radius, mass,
           attack_type, attack_range, none_attack_range, hit_effect_range, range_hit_pivot, range_hit_type,
           range_hit_max, range_hit_mass, attack_duration, attack_cool_time, hit_time, hit_time2, projectile_speed,
           deploy_time, can_attack_air_unit, can_attack_ground_unit, can_team_kill, sight_range, domination_range,
           unit_spawn_range, bush_occupy_range, bush_sight_range, move_speed, ai_type, range_attack_reduction,
           building_attack_bonus, dash_range, dash_speed_ratio, unlock_cost, unlock_time, training_cost, training_time,
           training_count, population, max_count, scale, domination_type, is_air_unit, transport_actor_id,
           transport_actor_count, duration_time, dead_animation_time, icon, image, skill_icon, logic_actor, actor_data,
           snd_data, portrait_main, portrait_battle)

    int GetKey() const override { return id; }
    Const::DominationType dominationType() const { return Const::DominationType{domination_type}; }

    // A lower bound, not a single marker: leagues above 99 count as unreleased too.
    static constexpr int unreleased_league = 99;
    // Also what no league unlocks, since everybody has it.
    bool isReleased() const { return unlock_league_ref_id < unreleased_league; }
    // Players can unlock it in one of the leagues.
    bool isUnlockable() const { return unlock_league_ref_id >= 1 && isReleased(); }
    // Characters only, so a released hero or spell answers false.
    bool isReleasedUnit() const { return type == Const::ActorType_Character && isUnlockable(); }
};

// Every card and every simulated actor.
struct RefActor : RefActorColumns {
    int spawn_count = 0;
    FIELDS_OF(RefActor, RefActorColumns, spawn_count)

    int sort_index = 99;
    // Not a column: PostLink_Static sets it to the row with the same id, or null.
    Row<RefAiCardPick> ref_ai_card_pick;
    // Not a column: PostLink derives it from snd_data as loaded.
    std::string snd_ui_out_parent;

    // Called for each row of the table, so it should change only its own row.
    void PostLink() override;
    // Called on the table's first row alone, but works on the whole table; the row it runs on has
    // no special meaning.
    void PostLink_Static() override;

    std::string GetName() const;
    // The population column counts one unit: 0.5 with a training_count of 4 gives 2.
    IntFloat total_population() const { return population * IntFloat::fromInt(training_count); }
    const std::string& actor_data_3d() const { return actor_data; }

    // A standard row shares ownership of its table's memory block, so a caller that holds it can
    // go on reading after a new load, but sees the old values.
    static Row<RefActor> GetActor(int id, bool use_challenge_data = false);
    static bool IsHero(int id);
    // the released spells; their order decides random draws
    static const Rows<RefActor>& getSpellList(bool use_challenge_data);
    static Rows<RefActor> GetHeroList(bool add_random_hero, bool default_sort, int league_limit);
    static void GetActivationActors(Rows<RefActor>& list);
    static bool CheckEarlyAccess(int id);
    static bool CheckCommingsoon(int id);
    // Rebuilds both id lists from the match and client configs, whose values must be there by
    // then. It leaves the spells and the hero order alone, so it can run apart from a full link.
    static void RefreshDifferentStateID();
    static Row<RefActor> MakeRandomActor(int tier) { return {}; }

    // Free of zeros and duplicates, unlike the list below, which takes the ids as the client
    // config names them.
    static inline std::vector<int> list_early_access_id;
    static inline std::vector<int> list_comming_soon_id;
    static inline Rows<RefActor> _list_spell;
    // A static that a link step fills belongs in this list; otherwise a reset for the next load
    // would leave its old content in place.
    LINKED(list_early_access_id, list_comming_soon_id, _list_spell)
};

struct RefActorBasePowerColumns : RefDataItem {
    int id = 0;
    int tier = 0;   // castle tier; 0 where the actor's rows are not tiered
    int level = 0;  // growth level
    IntFloat hp;
    IntFloat attack_power;
    int hp_grid = 0;
    IntFloat param1, param2, param3, param4, param5;
    FIELDS(RefActorBasePowerColumns, id, tier, level, hp, attack_power, hp_grid, param1, param2, param3, param4, param5)

    static constexpr int MakeKey(int id, int tier, int level) { return id * 1000 + tier * 100 + level; }
    // Keys stay distinct while levels are below 100 and tiers below 10: id 510, tier 2, level 7
    // gives 510207, but level 107 at tier 2 would meet level 7 at tier 3 in 510307. Ids beyond
    // about 2.1 million overflow the int.
    int GetKey() const override { return MakeKey(id, tier, level); }
};

// An actor's stats by castle tier and growth level.
struct RefActorBasePower : RefActorBasePowerColumns {
    FIELDS_OF(RefActorBasePower, RefActorBasePowerColumns)

    // param1 to param5; zero for any other index
    IntFloat GetParam(int index) const;

    // The row at a card level; where it is missing, that of the highest level.
    static Row<RefActorBasePower> Get(const RefActor& actor, int tier, int card_level, bool use_challenge_data);
    // The row at a growth level, with the same fallback.
    static Row<RefActorBasePower> GetBasicLevel(const RefActor& actor, int tier, int growth_level,
                                                bool use_challenge_data);
    // Counts the card level from another rarity's start; no fallback.
    static Row<RefActorBasePower> GetCustom(const RefActor& actor, int tier, int rarity, int card_level,
                                            bool use_challenge_data);
    // Entry 0 holds tier 1. Entries can be null, as with Get.
    static std::array<Row<RefActorBasePower>, 3> GetTiered(const RefActor& actor, int card_level);

    // The stat at the first level divided by that at the second: 1500 against 1000 hit points
    // gives 1.5. The answer is -1 where the hero or a row is missing, so test for it before
    // scaling with it.
    static float GetHeroHpRatioByLevel(int level, int compare_level);
    static float GetHeroAttackPowerRatioByLevel(int level, int compare_level);
    // attack power, hit points
    static std::pair<int, int> GetActorLeveledPowerHp(int id, int level);
    // Hit points at the first level, then at the second, from the standard rows at tier 1.
    static std::pair<int, int> GetLeveledHpForCompare(int id, int level_a, int level_b);
};

// Card levels count from 1 for every rarity; growth levels are shared by all. A rarity's cards start
// at its start level.
struct RefActorLevelConfig : RefDataItem {
    int id = 0;  // 31-hash of the row's name
    float value1 = 0;
    float value2 = 0;
    FIELDS(RefActorLevelConfig, id, value1, value2)

    int GetKey() const override { return id; }
    void PostLink_Static() override;

    static int GetCardGrowthLevel(int rarity, int level);
    static int GetCardLevelFromGrowthLevel(int rarity, int growth_level);
    static int getCardMaxLevel(int rarity);
    // The limit is a growth level, for callers with a cap other than Card_Max_Level; the answer is
    // a card level.
    static int getCardMaxLevel(int rarity, int max_level);
    static bool IsMaxLevel(int rarity, int level);
    static int GetCardLevelFromGrowthLevel_CardBuy(int rarity, int level);
    static int getStartLevel(int rarity);
    static int daily_pack_avaiable_castle_level_offset();

    // Indexed by rarity. Until the table is linked, a start of 1 makes card level and growth level
    // the same.
    static inline std::array<int, 6> Card_Start_Level{1, 1, 1, 1, 1, 1};
    // A growth level, shared by all rarities; what card level it means depends on the rarity's
    // start.
    static inline int Card_Max_Level = 0;
    LINKED(Card_Start_Level, Card_Max_Level)
};

// One row per rarity: when a table is indexed the first row with a key wins, so a second row for a
// rarity is never found.
struct RefActorRarity : RefDataItem {
    int rarity = 0;
    float trophy_value = 0;
    // RefActorLevelConfig takes its start levels from its own table, not from this column.
    int start_level = 0;
    int max_level_card_limit = 0;
    int always_sale_payment_type = 0;
    int always_sale_payment_amount = 0;
    int always_sale_pack_size = 0;
    int special_sale_payment_type = 0;
    int special_sale_payment_amount = 0;
    int surplus_convert_gold = 0;
    int making_disassemble_count = 0;
    int making_assemble_count = 0;
    int making_min_count_once = 0;
    int making_max_count_once = 0;
    FIELDS(RefActorRarity, rarity, trophy_value, start_level, max_level_card_limit, always_sale_payment_type,
           always_sale_payment_amount, always_sale_pack_size, special_sale_payment_type, special_sale_payment_amount,
           surplus_convert_gold, making_disassemble_count, making_assemble_count, making_min_count_once,
           making_max_count_once)

    int GetKey() const override { return rarity; }
};

// How a card's parameter grows or shrinks with the level gap to the opponent.
struct RefActorRelativePower : RefDataItem {
    int card_id = 0;
    int param = 0;  // 1 to 5: a parameter of RefActorBasePower
    // Added to the value once per level of gap, so its sign decides whether a lead helps or hurts.
    float coefficient = 0;
    // Bounds the gap on both sides; 0 switches the effect off.
    int max_level_gap = 0;
    int string_type = 0;
    FIELDS(RefActorRelativePower, card_id, param, coefficient, max_level_gap, string_type)

    static constexpr int MakeKey(int id, int index) { return id * 1000 + index; }
    int GetKey() const override { return MakeKey(card_id, param); }

    static bool isValid(int id, int index) { return static_cast<bool>(Get(id, index)); }
    static Row<RefActorRelativePower> Get(int id, int index);
    static IntFloat GetRelativeValue(IntFloat value, int id, int index, int my_level, int opponent_level);
    static IntFloat GetRelativeValue(const RefActorRelativePower& row, IntFloat value, int my_level,
                                     int opponent_level);
    // Expects min not to exceed max, which holds for the level gap as long as max_level_gap isn't
    // negative.
    static int Clamp(int value, int min, int max) { return value < min ? min : value > max ? max : value; }
};

struct RefActorUpgrade : RefDataItem {
    int rarity = 0;
    int level = 0;
    int card_cost = 0;
    int gold_cost = 0;
    int castle_exp = 0;
    float legend_card_probability = 0;
    FIELDS(RefActorUpgrade, rarity, level, card_cost, gold_cost, castle_exp, legend_card_probability)

    static constexpr int MakeKey(int rarity, int level) { return rarity + level * 10; }
    // The rarity takes the last digit, so it must stay below 10: rarity 3 at level 12 gives 123,
    // and so would rarity 13 at level 11.
    int GetKey() const override { return MakeKey(rarity, level); }

    static Row<RefActorUpgrade> Get(int rarity, int level);
};

// The actors that this one counters well, and badly.
struct RefActorCounter : RefDataItem {
    int actor_ref_id = 0;
    int effective_actor_ref_id1 = 0;
    int effective_actor_ref_id2 = 0;
    int effective_actor_ref_id3 = 0;
    int effective_actor_ref_id4 = 0;
    int effective_actor_ref_id5 = 0;
    int ineffective_actor_ref_id1 = 0;
    int ineffective_actor_ref_id2 = 0;
    int ineffective_actor_ref_id3 = 0;
    int ineffective_actor_ref_id4 = 0;
    int ineffective_actor_ref_id5 = 0;
    FIELDS(RefActorCounter, actor_ref_id, effective_actor_ref_id1, effective_actor_ref_id2, effective_actor_ref_id3,
           effective_actor_ref_id4, effective_actor_ref_id5, ineffective_actor_ref_id1, ineffective_actor_ref_id2,
           ineffective_actor_ref_id3, ineffective_actor_ref_id4, ineffective_actor_ref_id5)

    int GetKey() const override { return actor_ref_id; }
};

// A recorded preview of a card.
struct RefActor_Clip : RefDataItem {
    int id = 0;
    int client_code_version = 0;
    int actor_ref_id = 0;
    int sequnece = 0;
    std::string file_name;
    FIELDS(RefActor_Clip, id, client_code_version, actor_ref_id, sequnece, file_name)

    int GetKey() const override { return id; }
    void PostLink_Static() override;

    // An actor without clips has no entry. The lists hold shared rows, which keeps the clips'
    // memory alive as long as they are listed.
    static inline OrderedMap<int, Rows<RefActor_Clip>> dic_clip_sequence;  // by actor
    LINKED(dic_clip_sequence)
};

}  // namespace tarnhold
