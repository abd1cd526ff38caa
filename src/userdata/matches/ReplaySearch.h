#pragma once

#include <limits>
#include <vector>

#include "core/base/OrderedMap.h"
#include "net/wire/ApiRecords.h"

namespace tarnhold {

// The values that one condition of a search for replays may have.
struct ReplaySearchKeyInfo {
    std::vector<int> key_list;
    int key_min = std::numeric_limits<int>::max();
    int key_max = 0;

    void add(int key);
};

namespace ReplaySearch {

// By GameConst::SearchableReplay::KeyByKeyMap.
using Keys = OrderedMap<int, ReplaySearchKeyInfo>;

Keys getReplaySearchKeyDictionary();
// Despite their names, both are true for what is allowed.
bool checkInvalidCondition(const ReplaySearchConditions& conditions, const Keys& keys);
bool checkInvalidCondition_inner(int condition, const Keys& keys, int condition_key);

}  // namespace ReplaySearch

}  // namespace tarnhold
