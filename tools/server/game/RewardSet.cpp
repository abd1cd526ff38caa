/*
 * Turns the gathered amounts and lists into one row, and that row into the nested table that an
 * answer carries, empty when nothing was given.
 */
#include "server/game/RewardSet.h"

#include "server/game/SyncRows.h"

namespace tarnhold::server {

JsonObject RewardSet::row() const {
    JsonObject cells;
    for (const auto& [column, amount] : _amounts) cells.put(column, Cell(amount).value);
    for (const auto& [column, entries] : _lists) cells.put(column, tableOf(entries));
    return cells;
}

std::string RewardSet::exchangeResult() const {
    return tableText({rowOf({{"reward_data_set", empty() ? tableOf({}) : tableOf({row()})}})});
}

}  // namespace tarnhold::server
