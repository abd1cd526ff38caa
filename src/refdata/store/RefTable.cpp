/*
 * Holds a table's records in one block and makes them known by key; allocate, fill, index and
 * link, in that order.
 */
#include "refdata/store/RefTable.h"

namespace tarnhold {

void RefTable::allocate(std::size_t rows) {
    // The old entries point into the block that is about to be replaced.
    _rows.clear();
    _block = std::shared_ptr<void>(_row_class.newRows(rows), _row_class.deleteRows);
    _records = rows;
}

void* RefTable::record(std::size_t at) const {
    if (at >= _records) throw ArgumentError("no such row");
    return static_cast<char*>(_block.get()) + at * _row_class.row_size;
}

void RefTable::index(std::size_t rows) {
    _rows.reserve(rows);
    // A new key starts as null and takes this record; keys 7, 7, 9 keep records 0 and 2.
    for (std::size_t i = 0; i < rows; ++i)
        if (void*& kept = _rows[key(i)]; !kept) kept = record(i);
}

void RefTable::linkStatic() const {
    if (!_rows.empty()) _row_class.item(_rows.begin()->value).PostLink_Static();
}

void RefTable::linkRows() const {
    for (const auto& [key, row] : _rows) _row_class.item(row).PostLink();
}

}  // namespace tarnhold
