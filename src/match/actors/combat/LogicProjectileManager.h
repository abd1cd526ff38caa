#pragma once

#include <memory>
#include <vector>

#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/actors/combat/LogicProjectile.h"

namespace tarnhold {

// The shots of one field: those that wait for their moment and those in flight.
class LogicProjectileManager {
public:
    static std::unique_ptr<LogicProjectileManager> create(LogicField& field);
    void init(LogicField& field);
    void reset();

    void reserve(LogicDelayedProjectileData data) { _reserved_list.push_back(std::move(data)); }
    void ShootProjectile(LogicDelayedProjectileData data) { data.spawnProjectile(*this); }
    void doStep();

    // Called by projectiles; one that unregisters leaves the list at the end of the step.
    void register_(Shared<LogicProjectile> projectile);
    void unregister(Shared<LogicProjectile> projectile) { _del_list.push_back(std::move(projectile)); }

    LogicField& getField() const { return *_field; }
    int getRevision() const { return _revision; }
    const std::vector<Shared<LogicProjectile>>& getProjectiles() const { return _projectile_list; }

    void hashState(StateHash& hash) const;

private:
    void launchReserved();

    std::vector<LogicDelayedProjectileData> _reserved_list;
    std::vector<Shared<LogicProjectile>> _projectile_list;
    std::vector<Shared<LogicProjectile>> _del_list;
    Ptr<LogicField> _field;
    int _revision = 0;
};

}  // namespace tarnhold
