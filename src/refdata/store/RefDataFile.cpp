/*
 * Turns the bytes of a table file into filled and indexed tables, or into plain JSON texts for
 * patching. Both ways walk the file through eachTable. Loading binds the cells of each known table
 * to records but neither installs nor links them. Patching goes from readAllInOne through
 * updateTables to saveAllInOne and doesn't look into the JSON, so a broken table shows only when
 * it is loaded.
 */
#include "refdata/store/RefDataFile.h"

#include <algorithm>

#include "core/codec/MsgPackReader.h"
#include "core/codec/MsgPackWriter.h"
#include "refdata/store/JsonTable.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

// Calls visit(name, json) for every table of the file.
template <class F>
void eachTable(std::string_view file, F&& visit) {
    MsgPackReader reader(file);
    std::string name;
    for (std::uint32_t left = reader.CheckMapHeader(); left > 0; --left) {
        reader.ReadString(name);
        if (name.find('#') == std::string::npos) {
            visit(name, reader.ReadBinary());
        } else {
            // The value has to be consumed although nobody wants it, nested parts included, or the
            // next name would be read from the middle of it.
            reader.Read();
            reader.SkipRest();
        }
    }
}

}  // namespace

RefTables RefDataFile::loadRefData(std::string_view file) {
    RefTables tables;
    eachTable(file, [&](const std::string& name, std::string_view json) {
        const RefClass* row_class = RefDataManager::findClass(name);
        if (!row_class) return;
        // Classes are compared, and unknown names have already left above, so a doubled table that
        // this client doesn't know is no error.
        for (const auto& table : tables)
            if (&table->row_class() == row_class) throw FormatError("two tables " + name);
        // Errors from the table's text don't say which table it was, so the name is put in front.
        try {
            tables.push_back(loadTable(*row_class, json));
        } catch (const Error& error) {
            throw FormatError(name + ": " + error.what());
        }
    });
    return tables;
}

std::shared_ptr<RefTable> RefDataFile::loadTable(const RefClass& row_class, std::string_view json) {
    const JsonTable source = JsonTable::over(json);
    // A table without columns or rows is another answer of the server, not an empty table.
    if (!source.isComplete()) throw FormatError("columns or rows are missing");
    auto table = std::make_shared<RefTable>(row_class);
    // The order matters: the block gets its full size first, then the cells fill the records, and
    // only then can index read the keys out of their fields.
    table->allocate(source.size());
    UpdateInfo columns(source, row_class.info);
    for (std::size_t i = 0; i < source.size(); ++i) columns.apply(i, table->record(i));
    table->index(source.size());
    return table;
}

RefDataFile::Tables RefDataFile::readAllInOne(std::string_view file) {
    Tables tables;
    eachTable(file, [&](const std::string& name, std::string_view json) { tables.add(name, std::string(json)); });
    return tables;
}

void RefDataFile::updateTables(Tables& tables, const Tables& downloaded) {
    for (const auto& [name, json] : downloaded) tables.set(name, json);
}

std::string RefDataFile::saveAllInOne(const Tables& tables) {
    std::string file;
    MsgPackWriter writer(file);
    // Entries with '#' are not among the tables, since readAllInOne passes them over, so they are
    // neither counted nor written back.
    writer.WriteMapHeader(tables.size());
    for (const auto& [name, json] : tables) {
        writer.Write(name);
        // The header announces the length and exactly that many raw bytes must follow, so nothing
        // may be written between the two.
        writer.WriteBinaryHeader(json.size());
        file += json;
    }
    return file;
}

}  // namespace tarnhold
