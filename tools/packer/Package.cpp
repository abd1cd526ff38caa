/*
 * Encodes the design tables of a TableSource into three byte strings and writes each to a file of
 * its own. pack builds them all in memory, so nothing is written when one of them fails.
 */
#include "packer/Package.h"

#include <filesystem>
#include <fstream>
#include <vector>

#include "core/codec/MsgPackReflectionCache.h"
#include "core/codec/MsgPackUtil.h"
#include "packer/TableSource.h"
#include "refdata/store/RefDataFile.h"
#include "refdata/text/RefString.h"

namespace tarnhold::packer {
namespace {

// The early texts are decoded as a table first; the rows are then copied into a vector, which is
// packed as a whole.
std::string systemUIStrings(const TableSource& source) {
    const auto table = RefDataFile::loadTable(refClass<RefUIString>(), source.earlyTexts());
    std::vector<RefUIString> rows;
    for (std::size_t i = 0; i < table->records(); ++i)
        rows.push_back(*static_cast<const RefUIString*>(table->record(i)));
    MsgPackReflectionCache::Register<RefUIString>();
    std::string bytes;
    MsgPackWriter writer(bytes);
    MsgPackUtil::PackObject(writer, rows);
    return bytes;
}

std::string packed(int revision) {
    std::string bytes;
    MsgPackWriter(bytes).Write(revision);
    return bytes;
}

}  // namespace

// Names and revisions are joined in the order of the tables, so a changed order alters the result
// too. The mask clears the sign bit: a hash of -1 becomes 2147483647.
int revisionOf(const TableSource& source) {
    std::string all;
    for (const PackedTable& table : source.tables()) all += table.name + std::to_string(table.revision);
    return hash31(all) & 0x7fffffff;
}

std::string allInOne(const TableSource& source) {
    RefDataFile::Tables tables;
    for (const PackedTable& table : source.tables()) tables.add(table.name, table.json);
    return RefDataFile::saveAllInOne(tables);
}

Package pack(const TableSource& source) {
    return {packed(revisionOf(source)), allInOne(source), systemUIStrings(source)};
}

void write(const Package& package, const std::string& folder) {
    std::filesystem::create_directories(folder);
    const auto file = [&](const char* name, const std::string& bytes) {
        std::ofstream out(folder + "/" + name, std::ios::binary);
        // The flush brings errors of buffered bytes to light here; the destructor would swallow
        // them. Files written before a failure stay.
        if (!out.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).flush())
            throw Error(folder + "/" + name + " can't be written");
    };
    file("inbuild_refdata_revision", package.revision);
    file("inbuild_refdata_all_in_one", package.all_in_one);
    file("system_ui_string.bytes", package.system_ui_strings);
}

}  // namespace tarnhold::packer
