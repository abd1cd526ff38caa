#pragma once

#include <vector>

#include "core/base/Ptr.h"
#include "core/math/IntFloat.h"
#include "match/Forward.h"

namespace tarnhold {

struct LogicPickActorData {
    Ptr<LogicActor> actor;
    IntFloat distance;  // in grid cells

    explicit operator bool() const { return static_cast<bool>(actor); }
};

// The actors that lie in a shape, in the order in which they were picked, and the nearest of each kind.
class LogicPickActorDataList {
public:
    void Reset();
    void Add(LogicPickActorData pick);

    LogicPickActorData min_actor, min_character, min_building, min_air_unit;
    LogicPickActorData max_sight_character;  // the largest attack range of the row
    std::vector<LogicPickActorData> actor_list, character_list, building_list;
};

// One actor that a splash hits, and its share of the damage.
class LogicRangeHitData {
public:
    LogicRangeHitData() = default;
    LogicRangeHitData(LogicActor& actor, IntFloat distance_ratio, IntFloat damage_ratio)
        : actor(&actor), distance_ratio(distance_ratio), damage_ratio(damage_ratio) {}

    Ptr<LogicActor> actor;
    IntFloat distance_ratio;  // distance / radius
    IntFloat damage_ratio;
};

using LogicRangeHitList = std::vector<LogicRangeHitData>;

}  // namespace tarnhold
