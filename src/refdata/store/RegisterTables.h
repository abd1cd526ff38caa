#pragma once

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

template <class... T>
void registerTables() {
    (RefDataManager::register_<T>(), ...);
}

// The tables that a file of design tables may hold, in four groups that compile side by side.
void registerMatchTables();  // what a match reads
void registerModeTables();   // the ways of playing
void registerShopTables();   // what is bought, opened and rewarded
void registerLobbyTables();  // everything else around the matches

}  // namespace tarnhold
