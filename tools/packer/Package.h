#pragma once

#include <string>

namespace tarnhold::packer {

class TableSource;

// What the installed package carries of the design tables.
struct Package {
    std::string revision;           // inbuild_refdata_revision
    std::string all_in_one;         // inbuild_refdata_all_in_one
    std::string system_ui_strings;  // system_ui_string.bytes
};

Package pack(const TableSource& source);

// One revision for all tables: it follows from theirs.
int revisionOf(const TableSource& source);
// The all-in-one file: tables by name.
std::string allInOne(const TableSource& source);

void write(const Package& package, const std::string& folder);

}  // namespace tarnhold::packer
