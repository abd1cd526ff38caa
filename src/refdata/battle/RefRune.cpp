/*
 * Turns rune rows into display text and builds the groups that gather all steps of a rune set.
 * Linking collects the conditions of each set in ascending order; a group keeps only those numbers
 * and fetches the full rows by key when asked. The set lookups therefore need the linked groups as
 * well as the loaded table. Text comes from the string tables, with a readable substitute where a
 * type or set name is missing.
 */
#include "refdata/battle/RefRune.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/text/ColorText.h"
#include "core/text/Format.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/store/SpriteSource.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

// Defined here and not inline in the struct, because SetOptGroup is still incomplete where the
// member is declared.
OrderedMap<int, RefRuneSetOption::SetOptGroup> RefRuneSetOption::dic_set_condition_group;

namespace {

// Conditions are collected from existing rows, so the key made from a group and one of its
// conditions leads back to the row it came from. Set 12 with condition 4 is row 124.
Row<RefRuneSetOption> stepOf(const RefRuneSetOption::SetOptGroup& group, int condition) {
    return RefDataManager::GetRefData<RefRuneSetOption>(RefRuneSetOption::MakeKey(group.set_option_id, condition));
}

constexpr int string_type_option = 301;
constexpr int string_type_set_name = 310;
constexpr int string_type_set_desc = 311;

}  // namespace

// RefRune

std::string RefRune::RuneTypeString(int type) {
    constexpr std::array<std::string_view, 4> names{"RUNE_TYPE_SKILL", "RUNE_TYPE_ATTACK", "RUNE_TYPE_HP",
                                                    "RUNE_TYPE_HARMONY"};
    return type >= 1 && type <= 4 ? StringManager::FindUIString(names[type - 1]) : formatText("??{0}", type);
}

std::string RefRune::GetRuneRarityString() const {
    return StringManager::GetRarity(rarity);
}

// The rune id is unnamed because it has no influence: runes of one set share one name.
std::string RefRune::GetName(int set_option_id, int) {
    return RefRuneSetOption::GetSetName(set_option_id);
}
std::string RefRune::GetName(int set_option_id, const Row<RefRune>&) {
    return RefRuneSetOption::GetSetName(set_option_id);
}

std::string RefRuneOptionExtention::GetParamDescription(const RefRuneOption& option, bool mode_dark) {
    constexpr Color grey{0.5f, 0.5f, 0.5f, 1};
    // The lowest rarity is grey, and so is everything while no sprite source exists to give a
    // color. The test also keeps the next line from using a null instance.
    const bool plain = option.rarity == 1 || !SpriteSource::instance;
    const Color color = plain ? grey : SpriteSource::instance->GetRarityColor(option.rarity, mode_dark);
    const std::string tag = "<color=#" + hexText(color) + ">[" + StringManager::GetRarity(option.rarity) + "]</color>";
    // The option's own text comes first. If it is empty, the text of its group is used, so option
    // 1234 can borrow the text of 123.
    const std::string own = StringManager::FindString(string_type_option, option.rune_option_id);
    // Signs are dropped, so the text itself has to say whether a value raises or lowers something.
    // The colored rarity tag goes in as the last argument.
    return StringManager::format(own.empty() ? StringManager::FindString(string_type_option, GetGroupId(option)) : own,
                                 {std::abs(option.param1), std::abs(option.param2), std::abs(option.param3), tag});
}

// RefRuneSetOption

std::string RefRuneSetOption::GetSetName(int set_option_id) {
    const std::string name = StringManager::FindString(string_type_set_name, set_option_id);
    // A text containing "Unknown" counts as missing, just like an empty one; set 12 then shows as
    // "Set. 12".
    const bool known = !name.empty() && name.find("Unknown") == std::string::npos;
    return known ? name : formatText("Set. {0}", set_option_id);
}

std::string RefRuneSetOptionExtention::GetSetOptionName(const RefRuneSetOption::SetOptGroup& group) {
    return RefRuneSetOption::GetSetName(group.set_option_id);
}

std::string RefRuneSetOptionExtention::GetSetOptionDescTitle(const RefRuneSetOption::SetOptGroup& group, int equip) {
    // Wearing 3 runes of a set whose highest step needs 4 adds "(3/4)". The worn count is not
    // capped.
    return GetSetOptionName(group) + formatText("({0}/{1})", equip, group.max_set_condition());
}

std::string RefRuneSetOptionExtention::GetSetOptionDescString(const RefRuneSetOption& row) {
    // Each step has its own text under the row's key. The condition is the first argument, ahead
    // of the three values without their signs.
    return StringManager::format(StringManager::FindString(string_type_set_desc, row.GetKey()),
                                 {row.condition, std::abs(row.param1), std::abs(row.param2), std::abs(row.param3)});
}

void RefRuneSetOption::PostLink_Static() {
    dic_set_condition_group.clear();
    for (const auto& [key, row] : allRows<RefRuneSetOption>()) {
        SetOptGroup& group = dic_set_condition_group[row->set_option_id];
        // The group may just have been created by the access above, so its id is set here; for
        // later rows this writes the same value again.
        group.set_option_id = row->set_option_id;
        group.set_conditions.push_back(row->condition);
    }
    // The smallest and largest condition are read from the two ends, which is right only after
    // this sort.
    for (auto& [id, group] : dic_set_condition_group)
        std::sort(group.set_conditions.begin(), group.set_conditions.end());
}

const RefRuneSetOption::SetOptGroup* RefRuneSetOption::FindSetGroupData(int set_option_id) {
    return dic_set_condition_group.find(set_option_id);
}

int RefRuneSetOption::OptionGroups(std::vector<const SetOptGroup*>& list) {
    for (const auto& [id, group] : dic_set_condition_group) list.push_back(&group);
    // Counts the whole list, including what the caller had in it before. The pointers lead into
    // the static map and end with the next linking.
    return static_cast<int>(list.size());
}

std::string RefRuneSetOption::SetOptGroup::icon() const {
    // The lowest step speaks for the whole set; min_rarity does the same.
    return stepOf(*this, min_set_condition())->icon;
}

int RefRuneSetOption::SetOptGroup::min_rarity() const {
    return stepOf(*this, min_set_condition())->min_rarity;
}

int RefRuneSetOption::SetOptGroup::GetActivatedSet(int n_set, Rows<RefRuneSetOption>& result) const {
    const std::size_t before = result.size();
    // Steps add up rather than replace each other: with conditions 2 and 4, three worn runes give
    // the first step and four give both.
    for (const int condition : set_conditions)
        if (condition <= n_set) result.push_back(stepOf(*this, condition));
    // Only the newly added rows count, even if the caller passes a filled list.
    return static_cast<int>(result.size() - before);
}

int RefRuneSetOption::SetOptGroup::GetAllSet(Rows<RefRuneSetOption>& result) const {
    for (const int condition : set_conditions) result.push_back(stepOf(*this, condition));
    return static_cast<int>(set_conditions.size());
}

}  // namespace tarnhold
