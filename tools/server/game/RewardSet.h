#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/codec/JsonObject.h"

namespace tarnhold::server {

// What a player has been given, as the screens show it: amounts and lists, by their columns.
class RewardSet {
public:
    void add(const std::string& column, std::int64_t amount) { _amounts[column] += amount; }
    void add(const std::string& column, JsonObject entry) { _lists[column].push_back(std::move(entry)); }

    bool empty() const { return _amounts.empty() && _lists.empty(); }
    JsonObject row() const;
    // As answers carry it; without rewards it holds no set.
    std::string exchangeResult() const;

private:
    OrderedMap<std::string, std::int64_t> _amounts;
    OrderedMap<std::string, std::vector<JsonObject>> _lists;
};

}  // namespace tarnhold::server
