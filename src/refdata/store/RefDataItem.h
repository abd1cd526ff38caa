#pragma once

#include <cstdint>
#include <tuple>
#include <vector>

#include "core/base/Fields.h"

namespace tarnhold {

// Base of every row of a design table. The public fields listed in FIELDS are its columns.
struct RefDataItem {
    virtual ~RefDataItem() = default;
    // The row's key inside its table; the first row with a key wins.
    virtual std::int32_t GetKey() const = 0;
    // Resolves references into other tables, once per row after each load.
    virtual void PostLink() {}
    // Builds the table's static indexes, once per load, called on the first row.
    virtual void PostLink_Static() {}
};

template <class T>
using Rows = std::vector<Row<T>>;

}  // namespace tarnhold

// Names the static indexes that a row class builds while it is linked. The store sets them back to
// their start values before each link pass, and to their former values when a load fails.
#define LINKED(...)                   \
    static auto linked() {            \
        return std::tie(__VA_ARGS__); \
    }
