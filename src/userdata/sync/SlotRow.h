#pragma once

#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

// Most rows of a table are told apart by this one column.
struct SlotRow : MultiRowDataBase {
    int slot_id = 0;

    int GetSlotId() const override { return slot_id; }
};

// The first in the map's order that fits, or none.
template <class T, class Fits>
Shared<T> findRow(const RowMap<T>& map, Fits fits) {
    for (const auto& [key, row] : map)
        if (fits(*row)) return row;
    return nullptr;
}

// All that fit, in the map's order.
template <class T, class Fits>
RowList<T> findRows(const RowMap<T>& map, Fits fits) {
    RowList<T> rows;
    for (const auto& [key, row] : map)
        if (fits(*row)) rows.push_back(row);
    return rows;
}

// The merge of one row that came without a table. Answers the stored one.
template <class T>
const Shared<T>& mergeRow(Shared<T>& stored, const Shared<T>& row) {
    if (stored)
        stored->UserDataBase::Update(*row);
    else
        stored = row;
    return stored;
}

}  // namespace tarnhold
