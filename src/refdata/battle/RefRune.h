/*
 * Defines the rune tables: runes and their options, sets, boxes and pack slots, the odds and costs
 * of combining them, and fixed outfits for computer-led heroes and the tutorial. Most are plain
 * rows found by one id. Sets go further: each step is a row of its own, and linking gathers the
 * steps of a set into a SetOptGroup, through which users find what a number of worn runes brings.
 * The free functions at the end produce text from options and sets.
 */
#pragma once

#include <string>
#include <vector>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// Needed early because the set type is defined only after other tables.
struct RefRuneSetOption;

struct RefRune : RefDataItem {
    int rune_id = 0;
    int rarity = 0;
    // RuneTypeString relies on this numbering; a new type needs a name there or it is shown as a
    // bare number.
    int type = 0;  // 1 skill, 2 attack, 3 hp, 4 harmony
    int weight = 0;
    int main_option_id = 0;
    int target_actor = 0;
    std::string rune_icon;
    int sell_price = 0;
    FIELDS(RefRune, rune_id, rarity, type, weight, main_option_id, target_actor, rune_icon, sell_price)

    int GetKey() const override { return rune_id; }

    static std::string RuneTypeString(int type);
    std::string GetRuneTypeString() const { return RuneTypeString(type); }
    std::string GetRuneRarityString() const;
    // A rune is named after its set.
    static std::string GetName(int set_option_id, int rune_id);
    // The rune is not read, so an empty row does no harm here.
    static std::string GetName(int set_option_id, const Row<RefRune>& rune);
};

// The runes that a computer-led hero wears, by castle level, hero and variant.
struct RefRuneAI : RefDataItem {
    int castle_level = 0;
    int hero_ref_id = 0;
    int type = 0;
    // Not part of the key, so rows that differ only in weight would collide.
    int weight = 0;
    // From here on come four blocks of the same form, one for each rune type: the rune, its set
    // and two additional options.
    int skill_rune_id = 0;
    int skill_set_option_id = 0;
    int skill_add_option_id_1 = 0;
    int skill_add_option_id_2 = 0;
    int attack_rune_id = 0;
    int attack_set_option_id = 0;
    int attack_add_option_id_1 = 0;
    int attack_add_option_id_2 = 0;
    int hp_rune_id = 0;
    int hp_set_option_id = 0;
    int hp_add_option_id_1 = 0;
    int hp_add_option_id_2 = 0;
    int harmony_rune_id = 0;
    int harmony_set_option_id = 0;
    int harmony_add_option_id_1 = 0;
    int harmony_add_option_id_2 = 0;
    FIELDS(RefRuneAI, castle_level, hero_ref_id, type, weight, skill_rune_id, skill_set_option_id,
           skill_add_option_id_1, skill_add_option_id_2, attack_rune_id, attack_set_option_id, attack_add_option_id_1,
           attack_add_option_id_2, hp_rune_id, hp_set_option_id, hp_add_option_id_1, hp_add_option_id_2,
           harmony_rune_id, harmony_set_option_id, harmony_add_option_id_1, harmony_add_option_id_2)

    static constexpr int MakeKey(int castle_level, int hero_ref_id, int type) {
        return castle_level * 100 + hero_ref_id * 10 + type;
    }
    // Castle level 12, hero 3 and type 1 give 1231. The type fills the last digit, so it must stay
    // below 10.
    int GetKey() const override { return MakeKey(castle_level, hero_ref_id, type); }
};

struct RefRuneAdditionalOptionConfig : RefDataItem {
    int id = 0;
    int rarity = 0;
    float weight = 0;
    int sub_option_rarity1 = 0;
    int sub_option_rarity2 = 0;
    FIELDS(RefRuneAdditionalOptionConfig, id, rarity, weight, sub_option_rarity1, sub_option_rarity2)

    int GetKey() const override { return id; }
};

struct RefRuneBox : RefDataItem {
    int rune_box_id = 0;
    int rarity = 0;
    int type = 0;
    std::string custom_thumbnail;
    FIELDS(RefRuneBox, rune_box_id, rarity, type, custom_thumbnail)

    int GetKey() const override { return rune_box_id; }
};

struct RefRuneCompositeCost : RefDataItem {
    int type = 0;
    int value_per_rarity = 0;
    FIELDS(RefRuneCompositeCost, type, value_per_rarity)

    int GetKey() const override { return type; }
};

// The chances of a combination, by the total score of its runes.
struct RefRuneCompositePer : RefDataItem {
    // The key is the exact score, not the start of a range, so a score without a row of its own is
    // not found directly.
    int sum_score = 0;
    float normal_per = 0;
    float rare_per = 0;
    float unique_per = 0;
    float legend_per = 0;
    FIELDS(RefRuneCompositePer, sum_score, normal_per, rare_per, unique_per, legend_per)

    int GetKey() const override { return sum_score; }
};

struct RefRuneCompositeRarityScore : RefDataItem {
    int rarity = 0;
    int score = 0;
    FIELDS(RefRuneCompositeRarityScore, rarity, score)

    int GetKey() const override { return rarity; }
};

struct RefRuneOption : RefDataItem {
    // The last digit separates the variants of one group, as GetGroupId cuts it off. New ids have
    // to follow this pattern to share a text.
    int rune_option_id = 0;
    int type = 0;
    int rarity = 0;
    int target_actor = 0;
    // May be negative; the description shows the three values without their sign.
    float param1 = 0;
    float param2 = 0;
    float param3 = 0;
    FIELDS(RefRuneOption, rune_option_id, type, rarity, target_actor, param1, param2, param3)

    int GetKey() const override { return rune_option_id; }
};

struct RefRunePackDropWeight : RefDataItem {
    int league_id = 0;
    int normal_weight = 0;
    int rare_weight = 0;
    int unique_weight = 0;
    int legend_weight = 0;
    FIELDS(RefRunePackDropWeight, league_id, normal_weight, rare_weight, unique_weight, legend_weight)

    int GetKey() const override { return league_id; }
};

struct RefRunePackSlot : RefDataItem {
    int runepack_ref_id = 0;
    int rarity = 0;
    int wait_time_sec = 0;
    int use_payment_type = 0;
    int use_payment_ref_id = 0;
    int use_payment_amount = 0;
    int use_payment_interval = 0;
    FIELDS(RefRunePackSlot, runepack_ref_id, rarity, wait_time_sec, use_payment_type, use_payment_ref_id,
           use_payment_amount, use_payment_interval)

    int GetKey() const override { return runepack_ref_id; }

    // These accessors only pass on columns under shorter names and change nothing, so they are as
    // valid as the row itself.
    int payment_type() const { return use_payment_type; }
    int payment_ref_id() const { return use_payment_ref_id; }
    int payment_cost() const { return use_payment_amount; }
    int full_wait_time_sec() const { return wait_time_sec; }
    int cost_interval() const { return use_payment_interval; }
};

// One step of a set: what its runes do together once a hero wears enough of them.
struct RefRuneSetOption : RefDataItem {
    struct SetOptGroup;

    int set_option_id = 0;
    // Together with the set it forms the key, so a set can have only one step for each count.
    int condition = 0;  // how many runes of the set it takes
    float weight = 0;
    int min_rarity = 0;
    float param1 = 0;
    float param2 = 0;
    float param3 = 0;
    std::string icon;
    FIELDS(RefRuneSetOption, set_option_id, condition, weight, min_rarity, param1, param2, param3, icon)

    static constexpr int MakeKey(int set_option_id, int condition) { return condition + set_option_id * 10; }
    // The step for 4 runes in set 12 has key 124. Conditions must stay below 10, or they would
    // reach into the next set.
    int GetKey() const override { return MakeKey(set_option_id, condition); }
    // Rebuilds all groups from the whole table, not just the one of this row.
    void PostLink_Static() override;

    static std::string GetSetName(int set_option_id);
    // or null
    static const SetOptGroup* FindSetGroupData(int set_option_id);
    // Appends a pointer to each group and answers the length of the whole list, so pass an empty
    // one to learn the number of sets.
    static int OptionGroups(std::vector<const SetOptGroup*>& list);

    // Set id to its steps. Empty until the table is linked, and rebuilt each time.
    static OrderedMap<int, SetOptGroup> dic_set_condition_group;
    LINKED(dic_set_condition_group)
};

// All steps of one set.
struct RefRuneSetOption::SetOptGroup {
    // The group refers to its rows by this id and the conditions instead of holding them, so its
    // methods look them up again on each call.
    int set_option_id = 0;
    std::vector<int> set_conditions;  // ascending

    std::string icon() const;
    int min_rarity() const;
    // at throws on an empty list. Linking creates a group together with its first condition, so
    // the groups found there always have one.
    int min_set_condition() const { return set_conditions.at(0); }
    int max_set_condition() const { return set_conditions.at(set_conditions.size() - 1); }
    // Both append, and answer how many.
    int GetActivatedSet(int n_set, Rows<RefRuneSetOption>& result) const;
    // Ignores how many runes are worn, which suits showing a set in full.
    int GetAllSet(Rows<RefRuneSetOption>& result) const;
};

// A complete fixed rune in one row: the rune, its main option, two sub options and its set.
struct RefRuneTutorial : RefDataItem {
    int id = 0;
    int rune_id = 0;
    int main_option_id = 0;
    int sub_option_id_1 = 0;
    int sub_option_id_2 = 0;
    int set_option_id = 0;
    FIELDS(RefRuneTutorial, id, rune_id, main_option_id, sub_option_id_1, sub_option_id_2, set_option_id)

    int GetKey() const override { return id; }
};

namespace RefRuneOptionExtention {
inline int GetGroupId(const RefRuneOption& option) {
    // Integer division drops the last digit: options 1230 to 1239 all belong to group 123.
    return option.rune_option_id / 10;
}
inline int GetRarity(const RefRuneOption& option) {
    return option.rarity / 10;
}
// With mode_dark the sprite source is asked for the matching rarity color; it makes no difference
// to the grey of rarity 1.
std::string GetParamDescription(const RefRuneOption& option, bool mode_dark);
}  // namespace RefRuneOptionExtention

namespace RefRuneSetOptionExtention {
std::string GetSetOptionName(const RefRuneSetOption::SetOptGroup& group);
// equip is the number of worn runes, shown against the set's highest condition.
std::string GetSetOptionDescTitle(const RefRuneSetOption::SetOptGroup& group, int equip);
// Describes a single step, so a full set takes one call for each row from GetAllSet.
std::string GetSetOptionDescString(const RefRuneSetOption& row);
}  // namespace RefRuneSetOptionExtention

}  // namespace tarnhold
