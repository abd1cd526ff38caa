#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/base/OrderedMap.h"
#include "core/base/Ptr.h"
#include "core/math/Vector2.h"
#include "match/Forward.h"

namespace tarnhold {

class LogicFieldBushManager;
struct LogicDominationCell;
struct RefMatchBush;

// One cell of bushes and who is in or near it.
class LogicBush {
public:
    LogicBush(LogicDominationCell& cell, Row<RefMatchBush> ref_bush);

    // Neutral actors leave no trace.
    void occupy(LogicActor& actor);
    void unoccupy(LogicActor& actor);
    bool hasOccupier(int team) const { return !getActors(team).empty(); }
    const OrderedSet<Ptr<LogicActor>>& getActors(int team) const { return _occupier_list.at(team); }
    int getRevision() const { return _revision; }
    LogicDominationCell& getCell() const { return _cell; }
    const Row<RefMatchBush>& getRefBush() const { return _ref_bush; }

private:
    LogicDominationCell& _cell;
    Row<RefMatchBush> _ref_bush;
    int _revision = 0;
    std::array<OrderedSet<Ptr<LogicActor>>, 2> _occupier_list;  // by team
};

// The bushes of a field and the characters that hide in them.
class LogicFieldBushManager {
public:
    using BushMap = OrderedMap<Ptr<LogicDominationCell>, std::unique_ptr<LogicBush>>;

    static std::unique_ptr<LogicFieldBushManager> create(LogicField& field);
    explicit LogicFieldBushManager(LogicDominationData& domination);

    // Moves an actor at that position between bushes: occupied lists those within its range. Whether it
    // sees nothing but bushes around it.
    bool updateOccupied(LogicActor& actor, Vector2 position, IntFloat range, std::vector<LogicBush*>& occupied);
    void clearOccupied(LogicActor& actor, std::vector<LogicBush*>& occupied);

    Ptr<LogicField> getField() const { return _owner; }
    const BushMap& getBushMap() const { return _bush_map; }

private:
    void createBushes();
    bool pickOccupiedBush(Vector2 position, IntFloat range, std::vector<LogicBush*>& list) const;

    Ptr<LogicField> _owner;
    LogicDominationData& _domination;
    BushMap _bush_map;
    std::vector<LogicBush*> _picked;  // scratch
};

}  // namespace tarnhold
