#pragma once

#include "core/math/IntVector.h"

namespace tarnhold {

// Where a search for a place begins among cells at the same distance: in the leftmost column, from its lower or
// its upper end. The battle AI and the scripted modes differ here, and recorded matches rely on both.
enum class CellOrder { lowest_first, highest_first };

// Moves cell to the nearest one around it that is accepted, up to reach columns and rows away; false, and the cell
// stays, when there is none. The cell itself isn't asked for.
template <class Accepts>
bool findNearestCell(IntVector2& cell, int reach, CellOrder order, Accepts&& accepts) {
    const int step = order == CellOrder::lowest_first ? 1 : -1;
    int best = INT32_MAX;
    IntVector2 found = cell;
    for (int i = -reach; i <= reach; ++i) {
        for (int j = -reach * step; j != (reach + 1) * step; j += step) {
            const int distance = i * i + j * j;
            if (distance == 0 || distance >= best || !accepts(cell.x + i, cell.y + j)) continue;
            found = {cell.x + i, cell.y + j};
            best = distance;
        }
    }
    cell = found;
    return best != INT32_MAX;
}

}  // namespace tarnhold
