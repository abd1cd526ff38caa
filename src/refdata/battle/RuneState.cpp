/*
 * Gathers the runes of one hero and works out which set bonuses they reach and what their main
 * options add up to. AddEquip just stores a rune and marks the state as stale; the queries here
 * first go through AjustBuildEquips, which renews the order and the counts per set when needed.
 * Thresholds and option values come from the reference tables. The two free functions at the end
 * read comma-separated option ids and don't touch this state.
 */
#include "refdata/battle/RuneState.h"

#include <algorithm>
#include <charconv>
#include <climits>

#include "core/base/StableSort.h"
#include "refdata/battle/RefRune.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {
namespace {

// Runes without a row come last.
int sortKey(const IRune& rune) {
    const auto row = RefDataManager::GetRefData<RefRune>(rune.RuneId());
    return row ? row->type : INT_MAX;
}

// The last digit of an id is free within its group: group 2001 covers 20010 to 20019, and 20020 is
// outside.
bool isOptionOf(int id, int group) {
    return id >= group * 10 && id < group * 10 + 10;
}

}  // namespace

bool HerorSetOptionBuildData::activated() const {
    const auto* group = RefRuneSetOption::FindSetGroupData(set_option_id);
    return group && equip_count >= group->min_set_condition();
}

int HerorSetOptionBuildData::FindActivateds(Rows<RefRuneSetOption>& result) const {
    const auto* group = RefRuneSetOption::FindSetGroupData(set_option_id);
    return group ? group->GetActivatedSet(equip_count, result) : 0;
}

void RuneState::AddEquip(Shared<const IRune> rune) {
    _equipeds.push_back(std::move(rune));
    _need_build = true;
}

void RuneState::AjustBuildEquips() {
    if (!_need_build) return;
    _equiped_set_option.clear();
    // Runes with id 0 go before the sort and the count, so they reach neither the list nor a set.
    std::erase_if(_equipeds, [](const auto& rune) { return rune->RuneId() == 0; });
    // Stable, so runes of equal type keep the order in which they were added.
    stableSort(_equipeds, [](const auto& a, const auto& b) { return sortKey(*a) < sortKey(*b); });
    for (const auto& rune : _equipeds) {
        const int set_id = rune->SetOptId();
        if (set_id == 0) continue;
        // The first piece of a set creates its entry with a count of 0. Runes with the set ids 5,
        // 5 and 0 leave one entry, 5, with a count of 2.
        HerorSetOptionBuildData& set = _equiped_set_option[set_id];
        set.set_option_id = set_id;
        ++set.equip_count;
    }
    _need_build = false;
}

const std::vector<Shared<const IRune>>& RuneState::arr_equips() {
    AjustBuildEquips();
    return _equipeds;
}

Rows<RefRuneSetOption> RuneState::activeated_set_option() {
    AjustBuildEquips();
    Rows<RefRuneSetOption> result;
    for (const auto& [id, set] : _equiped_set_option) set.FindActivateds(result);
    return result;
}

std::vector<HerorSetOptionBuildData> RuneState::activated_build_datas() {
    AjustBuildEquips();
    std::vector<HerorSetOptionBuildData> result;
    for (const auto& [id, set] : _equiped_set_option)
        if (set.activated()) result.push_back(set);
    return result;
}

const HerorSetOptionBuildData* RuneState::FindSetBuildData(std::int32_t set_id) {
    AjustBuildEquips();
    // Points into the map that the rebuild after the next AddEquip clears, so callers must not
    // keep it.
    return _equiped_set_option.find(set_id);
}

RuneStatFacotrs RuneState::StatFactor() {
    RuneStatFacotrs sum;
    for (const auto& rune : arr_equips()) {
        const auto option = RefDataManager::GetRefData<RefRuneOption>(rune->MainOptId());
        if (!option) continue;
        const int id = rune->MainOptId();
        if (isOptionOf(id, 2001)) sum.attack_power += option->param1;
        if (isOptionOf(id, 3001)) sum.hp_max += option->param1;
        if (isOptionOf(id, 4003)) sum.move_speed += option->param1;
    }
    return sum;
}

int SubOptionIds(std::string_view additional_option, std::vector<int>& sub_option_ids) {
    if (additional_option.empty()) return 0;
    // "12,x,7" gives the pieces "12", "x" and "7"; begin then becomes 7, past the size of 6, and
    // the loop ends. An empty piece, a space before a number or a value too large for int fails
    // the test below.
    for (std::size_t begin = 0; begin <= additional_option.size();) {
        const std::size_t end = std::min(additional_option.find(',', begin), additional_option.size());
        const std::string_view piece = additional_option.substr(begin, end - begin);
        int id = 0;
        const auto [rest, error] = std::from_chars(piece.data(), piece.data() + piece.size(), id);
        if (error == std::errc() && rest == piece.data() + piece.size()) sub_option_ids.push_back(id);
        begin = end + 1;
    }
    return static_cast<int>(sub_option_ids.size());
}

int GetSubOtpion(std::string_view additional_option, Rows<RefRuneOption>& sub_options) {
    std::vector<int> ids;
    SubOptionIds(additional_option, ids);
    // The list may hold rows already, so the answer is its growth. An id named twice adds its row
    // twice.
    const std::size_t before = sub_options.size();
    for (const int id : ids)
        if (auto row = RefDataManager::GetRefData<RefRuneOption>(id)) sub_options.push_back(std::move(row));
    return static_cast<int>(sub_options.size() - before);
}

}  // namespace tarnhold
