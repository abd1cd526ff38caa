#include "refdata/store/JsonTable.h"

#include <algorithm>

#include "core/util/Util.h"
#include "refdata/store/BinaryData.h"
#include "refdata/store/JsonCell.h"

namespace tarnhold {

namespace {

using Kind = JsonCell::Kind;

void assign(const FieldType& type, void* to, const JsonCell& cell);

// A record in a cell is a table of its own; only a single row counts.
void assignRecord(const ClassInfo& record_class, const JsonCell& cell, auto&& record) {
    if (cell.kind == Kind::missing || cell.kind == Kind::null) return;
    if (cell.kind != Kind::object) throw FormatError("JSON table: a cell holds no table");
    const JsonTable table = JsonTable::over(cell.json);
    if (table.size() == 1) UpdateInfo(table, record_class).apply(0, record());
}

void assignRecords(const FieldType& list, void* to, const JsonCell& cell) {
    list.resize(to, 0);
    if (cell.kind == Kind::missing || cell.kind == Kind::null) return;
    if (cell.kind != Kind::object) throw FormatError("JSON table: a cell holds no table");
    const JsonTable table = JsonTable::over(cell.json);
    UpdateInfo info(table, list.element->record());
    list.resize(to, table.size());
    for (std::size_t i = 0; i < table.size(); ++i) {
        void* row = list.at(to, i);
        info.apply(i, list.element->kind == FieldKind::shared ? list.element->renew(row) : row);
    }
}

void assignList(const FieldType& list, void* to, const JsonCell& cell) {
    const FieldKind element = list.element->kind;
    if (element == FieldKind::record || element == FieldKind::shared) return assignRecords(list, to, cell);
    if (element == FieldKind::uint8) {
        const std::string bytes = Util::fromBase64(cell.text());
        list.resize(to, bytes.size());
        for (std::size_t i = 0; i < bytes.size(); ++i)
            *static_cast<std::uint8_t*>(list.at(to, i)) = static_cast<std::uint8_t>(bytes[i]);
        return;
    }
    std::vector<JsonCell> cells;
    if (cell.kind == Kind::array) {
        JsonScanner scan(cell.json);
        scan.enterArray();
        while (scan.nextElement()) cells.push_back(scan.value());
    }
    list.resize(to, cells.size());
    for (std::size_t i = 0; i < cells.size(); ++i) assign(*list.element, list.at(to, i), cells[i]);
}

template <class T>
void put(void* to, T value) {
    *static_cast<T*>(to) = std::move(value);
}

void assign(const FieldType& type, void* to, const JsonCell& cell) {
    switch (type.kind) {
        case FieldKind::int32:
            return put(to, cell.truncated());
        case FieldKind::text:
            return put(to, cell.text());
        case FieldKind::int_float:
            return put(to, IntFloat(static_cast<float>(cell.number())));
        case FieldKind::float32:
            return put(to, static_cast<float>(cell.number()));
        case FieldKind::boolean:
            return put(to, cell.truth());
        case FieldKind::int64:
            return put(to, cell.wholeNumber());
        case FieldKind::date:
            return put(to, Util::DateTimeFromUnixTimestamp(cell.wholeNumber()));
        case FieldKind::float64:
            return put(to, cell.number());
        // the low bits
        case FieldKind::int8:
            return put(to, static_cast<std::int8_t>(cell.truncated()));
        case FieldKind::uint8:
            return put(to, static_cast<std::uint8_t>(cell.truncated()));
        case FieldKind::int16:
            return put(to, static_cast<std::int16_t>(cell.truncated()));
        case FieldKind::uint16:
            return put(to, static_cast<std::uint16_t>(cell.truncated()));
        case FieldKind::uint32:
            return put(to, static_cast<std::uint32_t>(toInt64(cell.number())));
        case FieldKind::uint64:
            return put(to, static_cast<std::uint64_t>(cell.wholeNumber()));
        case FieldKind::array:
        case FieldKind::list:
            return assignList(type, to, cell);
        case FieldKind::shared: {
            type.assign(to, type.make().get());
            return assignRecord(type.record(), cell, [&] { return type.renew(to); });
        }
        case FieldKind::record: {
            if (&type.record() == &BinaryData::classInfo()) return put(to, BinaryData{Util::fromBase64(cell.text())});
            type.assign(to, type.make().get());
            return assignRecord(type.record(), cell, [&] { return to; });
        }
        default:
            throw NotSupported("JSON table: a column of this type");
    }
}

}  // namespace

JsonTable::JsonTable(std::string text) : _own(std::make_shared<const std::string>(std::move(text))) {
    parse(*_own);
}

JsonTable JsonTable::over(std::string_view text) {
    JsonTable table;
    table.parse(text);
    return table;
}

void JsonTable::parse(std::string_view text) {
    JsonScanner scan(text);
    if (scan.enterObject()) {
        for (std::string name; scan.nextMember(name);) {
            if (name == "c" && scan.enterArray()) {
                _has_columns = true;
                _columns.clear();
                while (scan.nextElement()) _columns.push_back(scan.value().text());
            } else if (name == "r" && scan.enterArray()) {
                _has_rows = true;
                _cells.clear();
                _row_ends.clear();
                while (scan.nextElement()) {
                    if (!scan.enterArray()) throw FormatError("JSON table: a row is no array");
                    while (scan.nextElement()) _cells.push_back(scan.value());
                    _row_ends.push_back(_cells.size());
                }
            } else {
                scan.value();
            }
        }
    } else {
        scan.value();
    }
    scan.expectEnd();
}

std::span<const JsonCell> JsonTable::row(std::size_t at) const {
    const std::size_t end = _row_ends.at(at), begin = at == 0 ? 0 : _row_ends[at - 1];
    return std::span(_cells).subspan(begin, end - begin);
}

UpdateInfo::UpdateInfo(const JsonTable& table, const ClassInfo& record_class)
    : _table(table), _record_class(record_class) {}

void UpdateInfo::bind(void* record) {
    _bound = true;
    _record_class.each(record, [&](const Field& field, void* at) {
        if (!(field.use & fields::columns)) return;
        // Of equal columns the last counts.
        const auto& columns = _table.columns();
        const auto last = std::find(columns.rbegin(), columns.rend(), field.name);
        if (last == columns.rend()) return;
        const auto column = static_cast<std::size_t>(columns.rend() - last - 1);
        list_field_bind.push_back({column, field.type, static_cast<char*>(at) - static_cast<char*>(record)});
    });
    std::stable_sort(list_field_bind.begin(), list_field_bind.end(),
                     [](const auto& a, const auto& b) { return a.idx_json_data < b.idx_json_data; });
}

void UpdateInfo::apply(std::size_t row, void* record) {
    if (!_bound) bind(record);
    const auto cells = row < _table.size() ? _table.row(row) : std::span<const JsonCell>();
    for (const FieldBindInfo& bound : list_field_bind) {
        const std::size_t at = bound.idx_json_data;
        assign(*bound.type, static_cast<char*>(record) + bound.offset, at < cells.size() ? cells[at] : JsonCell());
    }
}

}  // namespace tarnhold
