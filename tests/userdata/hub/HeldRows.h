/*
 * Turns the rows that the hub holds into texts, so that tests can compare two states of it without
 * knowing the types of the rows. heldRows() walks all rows and writes each column through
 * textOfField(), lastingRows() makes one line of each wanted row, and onlyIn() gives the lines
 * that one set has and the other lacks. The texts are copies and stay as they were when the hub
 * changes.
 */
#pragma once

#include <map>
#include <set>
#include <string>

#include "core/text/Format.h"
#include "userdata/UserDataManager.h"
#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

// A row as texts by column.
using HeldRow = std::map<std::string, std::string>;

// The caller must pass the address of a value of just this kind, since the casts check nothing.
// Records all give the same text, so a difference inside one does not show.
inline std::string textOfField(const FieldType& type, void* at) {
    switch (type.kind) {
        case FieldKind::boolean:
            return *static_cast<bool*>(at) ? "true" : "false";
        case FieldKind::int8:
            return std::to_string(*static_cast<std::int8_t*>(at));
        case FieldKind::uint8:
            return std::to_string(*static_cast<std::uint8_t*>(at));
        case FieldKind::int16:
            return std::to_string(*static_cast<std::int16_t*>(at));
        case FieldKind::int32:
            return std::to_string(*static_cast<int*>(at));
        case FieldKind::int64:
            return std::to_string(*static_cast<std::int64_t*>(at));
        case FieldKind::float32:
            return numberText(*static_cast<float*>(at));
        case FieldKind::date:
            return std::to_string(Util::UnixTimestampFromDateTime(*static_cast<DateTime*>(at)));
        case FieldKind::text:
            return *static_cast<std::string*>(at);
        case FieldKind::array:
        case FieldKind::list: {
            std::string list;
            // Calls itself for each element: 2, 1, 0 becomes "[2,1,0]" and an empty list "[]".
            for (std::size_t i = 0; i < type.count(at); ++i)
                list += (i ? "," : "") + textOfField(*type.element, type.at(at, i));
            return "[" + list + "]";
        }
        default:
            return "a record";
    }
}

// All that the hub holds, by path.
inline std::map<std::string, std::multiset<HeldRow>> heldRows() {
    std::map<std::string, std::multiset<HeldRow>> tables;
    userData().eachRow([&](const std::string& path, const UserDataBase& row) {
        HeldRow cells;
        // The cast to void gives the start of the whole object, not of its UserDataBase part, and
        // the columns are read from there.
        row.columns().each(const_cast<void*>(dynamic_cast<const void*>(&row)), [&](const Field& field, void* at) {
            cells[std::string(field.name)] = textOfField(*field.type, at);
        });
        tables[path].insert(std::move(cells));
    });
    return tables;
}

// A line for each row at these paths, without what changes as time passes.
template <class Wanted>
std::set<std::string> lastingRows(Wanted wanted) {
    std::set<std::string> lines;
    for (const auto& [path, rows] : heldRows())
        for (const HeldRow& row : rows) {
            if (!wanted(path)) continue;
            std::string line = path + ":";
            // The map is sorted by column, so equal rows always give equal lines.
            for (const auto& [column, text] : row)
                if (column.find("tick") == column.npos && column.find("remain_time") == column.npos &&
                    column != "latest_login")
                    line += " " + column + "=" + text;
            lines.insert(line);
        }
    return lines;
}
// Works one way only, so a full comparison needs a second call with the sets exchanged. Empty text
// means that nothing is left over.
inline std::string onlyIn(const std::set<std::string>& these, const std::set<std::string>& others) {
    std::string text;
    for (const std::string& line : these)
        if (!others.contains(line)) text += line + "\n";
    return text;
}

}  // namespace tarnhold
