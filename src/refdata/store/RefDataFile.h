#pragma once

#include <string>
#include <string_view>

#include "core/base/OrderedMap.h"
#include "refdata/store/RefTable.h"

namespace tarnhold {

// The file that holds all design tables: a MessagePack map from table names to JSON tables. A name with
// '#' in it marks what is no table. All of this may run on any thread; what is decoded is installed with
// RefDataManager::InstallRefDatas on the main thread.
namespace RefDataFile {

// The tables in file order. Those that this client doesn't know are left out; a broken one is an error.
RefTables loadRefData(std::string_view file);

// One table from its JSON text.
std::shared_ptr<RefTable> loadTable(const RefClass& row_class, std::string_view json);

// For patching a stored file: its tables as they stand, downloaded ones in their places or behind them,
// and the file again.
using Tables = OrderedMap<std::string, std::string>;
Tables readAllInOne(std::string_view file);
void updateTables(Tables& tables, const Tables& downloaded);
std::string saveAllInOne(const Tables& tables);

}  // namespace RefDataFile

}  // namespace tarnhold
