#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Fields.h"

namespace tarnhold {

// A table as servers and design files send it: {"c":[column names],"r":[[cells],...]}. The text is
// checked and its rows are found at once; their cells are read when they are bound to records.
class JsonTable {
public:
    explicit JsonTable(std::string text);
    // The text must outlive the table.
    static JsonTable over(std::string_view text);

    const std::vector<std::string>& columns() const { return _columns; }
    std::size_t size() const { return _rows.size(); }
    // a row's cells, as JSON
    std::string_view row(std::size_t at) const { return _rows.at(at); }
    // Both "c" and "r" are there. What is missing reads as empty.
    bool isComplete() const { return _has_columns && _has_rows; }

private:
    JsonTable() = default;
    void parse(std::string_view text);

    std::shared_ptr<const std::string> _own;
    std::vector<std::string> _columns;
    std::vector<std::string_view> _rows;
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
