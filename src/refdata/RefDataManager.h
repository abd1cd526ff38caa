#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/OrderedMap.h"
#include "refdata/RefDataItem.h"

namespace tarnhold {

// One table as lookups see it: rows by key, in file order.
template <class T>
using RefDic = OrderedMap<std::int32_t, Row<T>>;

// A decoded table of any row class.
class RefTable {
public:
    explicit RefTable(const ClassInfo& row_class) : row_class(row_class) {}
    virtual ~RefTable() = default;
    virtual std::size_t size() const = 0;
    // rows in file order
    virtual RefDataItem& row(std::size_t at) = 0;
    // Makes room for the rows of one decode: one block for all of them.
    virtual void allocate(std::size_t rows) = 0;
    // Takes the block's rows over by key; the first row with a key wins.
    virtual void index() = 0;

    const ClassInfo& row_class;
};

// The process-wide store of design tables. Lookups ask the tables pushed by the server first.
class RefDataManager {
public:
    // The row, or none: without table, without that key.
    template <class T>
    static Row<T> GetRefData(std::int32_t key) {
        const RefDic<T>* table = GetRefDataDic<T>();
        const Row<T>* row = table ? table->find(key) : nullptr;
        return row ? *row : Row<T>();
    }
    // The whole table, or null. It lives until the next load.
    template <class T>
    static const RefDic<T>* GetRefDataDic();
};

}  // namespace tarnhold
