/*
 * Groups the rows of RefRuneSetOption by set, so that the steps reached with a given number can be
 * listed. PostLink_Static builds the groups from the loaded table; they hold only ids and
 * conditions, and stepOf fetches the row itself by its key when it is needed.
 */
#include "refdata/RefRune.h"

#include <algorithm>

#include "refdata/RefDataManager.h"

namespace tarnhold {

OrderedMap<int, RefRuneSetOption::SetOptGroup> RefRuneSetOption::dic_set_condition_group;

namespace {

Row<RefRuneSetOption> stepOf(const RefRuneSetOption::SetOptGroup& group, int condition) {
    return RefDataManager::GetRefData<RefRuneSetOption>(RefRuneSetOption::MakeKey(group.set_option_id, condition));
}

}  // namespace

void RefRuneSetOption::PostLink_Static() {
    // Without this a further load would add every condition a second time.
    dic_set_condition_group.clear();
    for (const auto& [key, row] : allRows<RefRuneSetOption>()) {
        SetOptGroup& group = dic_set_condition_group[row->set_option_id];
        group.set_option_id = row->set_option_id;
        group.set_conditions.push_back(row->condition);
    }
    // Rows come in file order; sorting makes the lists of steps run from the lowest condition up.
    for (auto& [id, group] : dic_set_condition_group)
        std::sort(group.set_conditions.begin(), group.set_conditions.end());
}

const RefRuneSetOption::SetOptGroup* RefRuneSetOption::FindSetGroupData(int set_option_id) {
    return dic_set_condition_group.find(set_option_id);
}

int RefRuneSetOption::OptionGroups(std::vector<const SetOptGroup*>& list) {
    // The pointers lead into the dictionary, so they end with the next PostLink_Static.
    for (const auto& [id, group] : dic_set_condition_group) list.push_back(&group);
    return static_cast<int>(list.size());
}

std::string RefRuneSetOption::SetOptGroup::icon() const {
    return stepOf(*this, min_set_condition())->icon;
}

int RefRuneSetOption::SetOptGroup::min_rarity() const {
    return stepOf(*this, min_set_condition())->min_rarity;
}

// Appends to result and counts only what it added: with conditions 2, 4 and 6, an n_set of 5 adds
// the steps for 2 and 4 and returns 2.
int RefRuneSetOption::SetOptGroup::GetActivatedSet(int n_set, Rows<RefRuneSetOption>& result) const {
    const std::size_t before = result.size();
    for (const int condition : set_conditions)
        if (condition <= n_set) result.push_back(stepOf(*this, condition));
    return static_cast<int>(result.size() - before);
}

int RefRuneSetOption::SetOptGroup::GetAllSet(Rows<RefRuneSetOption>& result) const {
    for (const int condition : set_conditions) result.push_back(stepOf(*this, condition));
    return static_cast<int>(set_conditions.size());
}

}  // namespace tarnhold
