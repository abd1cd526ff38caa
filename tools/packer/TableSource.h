#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/base/Error.h"
#include "packer/Dictionary.h"

namespace tarnhold::packer {

// A mistake in a table's source: names file, row and reason.
struct SourceError : Error {
    using Error::Error;
};

// One table, ready for the all-in-one file, the endpoint or a push of the server.
struct PackedTable {
    std::string name;  // its row class
    std::string json;  // {"c":[columns],"r":[[cells]]}
    int revision = 0;  // follows from the content
};

// The readable sources of the design tables: a file <RowClass>.json for each.
//
//   { "base": "RefActor",                           starts with the rows of that table and shares its kinds
//     "refers": { "actor_ref_id": "RefActor" },      these columns hold keys of that table; 0 is none
//     "defaults": { "sight_range": 7 },              what rows that don't say otherwise have
//     "kinds": { "archer": { "kind": "unit", "attack_range": 5 } },   more of them, for rows with "kind": "archer"
//     "patterns": { "icon": "icon_{name}" },         texts that follow from another column
//     "numbered": "key",                             a column that counts the rows from 1
//     "growth": { "column": "level", "from": 1, "to": 15, "factor": { "hp": 1.08 } },
//     "columns": ["id", "value"],                    names the cells of rows written as lists
//     "rows": [ ["#match_time", 240], { "id": "#mana.max", "value": 40 } ] }
//
// "#name" in a column of whole numbers is the name's hash, "2026-12-24 18:00" a date. A row without the
// growth column stands for one row for each of its values; each step multiplies the columns named in
// factor, and those in the row's own "growth": { "param1": 1.05 }. The id of a reward is looked up in the table of its
// reward_type. Comments are allowed. The files of a folder <RowClass>/ add further "rows", under "columns" of their own.
class TableSource {
public:
    // Reads and checks all tables; throws SourceError.
    explicit TableSource(const std::string& folder);

    // in the order in which they are linked
    const std::vector<PackedTable>& tables() const { return _tables; }
    const PackedTable& table(std::string_view name) const;

    // system_ui_string.json beside the folder: the rows of a RefUIString that are shown before any table is loaded.
    const std::string& earlyTexts() const { return _early_texts; }

    // Those of texts/ beside the folder. A language that lacks nothing is offered to players.
    const std::vector<Dictionary>& dictionaries() const { return _dictionaries; }

private:
    std::vector<Dictionary> _dictionaries;
    std::vector<PackedTable> _tables;
    std::string _early_texts;
};

}  // namespace tarnhold::packer
