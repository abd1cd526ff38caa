/*
 * Finds roulette boards by their two ids and safe box rows by level. The level lookup relies on
 * the sorted list that PostLink_Static builds.
 */
#include "refdata/shop/RefRoulette.h"

#include <algorithm>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

Row<RefRouletteBoardByWeight> RefRouletteBoardByWeight::getBoard(int roulette_id, int board_id) {
    return firstRow<RefRouletteBoardByWeight>(
        [&](const auto& row) { return row.roulette_id == roulette_id && row.board_id == board_id; });
}

void RefSafeBox::PostLink_Static() {
    _list_safe_box.clear();
    for (const auto& [key, row] : allRows<RefSafeBox>()) _list_safe_box.push_back(row);
    std::stable_sort(_list_safe_box.begin(), _list_safe_box.end(),
                     [](const auto& a, const auto& b) { return a->level < b->level; });
}

Row<RefSafeBox> RefSafeBox::GetLevelSectionData(int level) {
    Row<RefSafeBox> section;
    // Rising order makes the last match the highest section reached: with rows at levels 1, 5 and
    // 10, level 7 gets the row of 5. A level below the first row gives an empty Row.
    for (const auto& row : _list_safe_box)
        if (row->level <= level) section = row;
    return section;
}

}  // namespace tarnhold
