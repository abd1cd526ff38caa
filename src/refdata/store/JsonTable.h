#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/base/Fields.h"
#include "refdata/store/JsonCell.h"

namespace tarnhold {

// A table as servers and design files send it: {"c":[column names],"r":[[cells],...]}. The text is
// checked and its cells are found in one go; they turn into values when they are bound to records.
class JsonTable {
public:
    explicit JsonTable(std::string text);
    // The text must outlive the table.
    static JsonTable over(std::string_view text);

    const std::vector<std::string>& columns() const { return _columns; }
    std::size_t size() const { return _row_ends.size(); }
    std::span<const JsonCell> row(std::size_t at) const;
    // Both "c" and "r" are there. What is missing reads as empty.
    bool isComplete() const { return _has_columns && _has_rows; }

private:
    JsonTable() = default;
    void parse(std::string_view text);

    std::shared_ptr<const std::string> _own;
    std::vector<std::string> _columns;
    std::vector<JsonCell> _cells;        // of all rows
    std::vector<std::size_t> _row_ends;  // in _cells
    bool _has_columns = false;
    bool _has_rows = false;
};

// A table's columns bound to the fields of a record class by their names: once for all rows.
//
// Cells turn into what the field is. A row that ends early leaves empty cells: 0, "", false, 1970, none.
// A column without a field is passed over, a field without a column keeps its value.
class UpdateInfo {
public:
    UpdateInfo(const JsonTable& table, const ClassInfo& record_class);
    // Puts a row's cells into a record of that class.
    void apply(std::size_t row, void* record);

private:
    struct FieldBindInfo {
        std::size_t idx_json_data;
        const FieldType* type;
        std::ptrdiff_t offset;  // from the record's start
    };
    void bind(void* record);

    const JsonTable& _table;
    const ClassInfo& _record_class;
    std::vector<FieldBindInfo> list_field_bind;  // by column
    bool _bound = false;
};

}  // namespace tarnhold
