#pragma once

#include <memory>

#include "match/visuals/Forward.h"

namespace tarnhold {

// Tells the client field which actors and projectiles have come and gone. It compares only when a revision has moved.
class MatchClientFieldLogicMonitor {
public:
    static std::unique_ptr<MatchClientFieldLogicMonitor> create(MatchClientField& owner);
    explicit MatchClientFieldLogicMonitor(MatchClientField& owner) : _owner(owner) {}

    void doStep();
    const std::vector<Ptr<LogicActor>>& getAddedActorList() const { return _added_actor_list; }
    const std::vector<Ptr<LogicActor>>& getRemovedActorList() const { return _removed_actor_list; }

private:
    void checkSoundSet();
    void doStep_Actor();
    void buildActorDiff();
    void doStep_Projectile();

    MatchClientField& _owner;
    std::vector<Ptr<LogicActor>> _added_actor_list, _removed_actor_list;
    int _actor_revision = 0, _deck_revision = 0, _projectile_revision = 0;
};

}  // namespace tarnhold
