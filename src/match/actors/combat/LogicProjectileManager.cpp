/*
 * Steps the shots of a field and launches the delayed ones. In doStep the flying shots move first,
 * then the waiting ones count down and launch, and last the finished ones leave the list. Removal
 * waits in _del_list, so the list doesn't shrink while it is being walked. A shot that joins or
 * leaves in this way changes _revision.
 */
#include "match/actors/combat/LogicProjectileManager.h"

#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

std::unique_ptr<LogicProjectileManager> LogicProjectileManager::create(LogicField& field) {
    auto manager = std::make_unique<LogicProjectileManager>();
    manager->init(field);
    return manager;
}

void LogicProjectileManager::init(LogicField& field) {
    _field = &field;
    _revision = 0;
}

void LogicProjectileManager::reset() {
    _reserved_list.clear();
    _projectile_list.clear();
    _del_list.clear();
}

void LogicProjectileManager::register_(Shared<LogicProjectile> projectile) {
    _projectile_list.push_back(std::move(projectile));
    ++_revision;
}

void LogicProjectileManager::doStep() {
    // Indexed, since a step may register another shot and reallocate the list; that shot is then
    // stepped in this same pass.
    for (std::size_t at = 0; at < _projectile_list.size(); ++at) _projectile_list[at]->doStep();
    launchReserved();
    if (_del_list.empty()) return;
    for (const auto& projectile : _del_list) std::erase(_projectile_list, projectile);
    ++_revision;
    _del_list.clear();
}

// A shot whose shooter died or left is never fired; its target needn't count on the damage any more.
void LogicProjectileManager::launchReserved() {
    for (std::size_t at = 0; at < _reserved_list.size(); ++at) {
        // A remain_frame of 3 launches on the third call; 0 and 1 both launch on the next one.
        if (--_reserved_list[at].remain_frame > 0) continue;
        // Moved out first: a launch that reserves another shot may reallocate the list and leave a
        // reference dangling.
        LogicDelayedProjectileData shot = std::move(_reserved_list[at]);
        const Ptr<LogicActor> shooter = shot.ctx.shooter_link.getActor(*_field);
        if (shooter && !shooter->isDead() && !shooter->isDespawn())
            shot.spawnProjectile(*this);
        else if (shot.ctx.reserved_damage)
            shot.subPredictedDamage(*_field);
    }
    std::erase_if(_reserved_list, [](const LogicDelayedProjectileData& shot) { return shot.remain_frame <= 0; });
}

void LogicProjectileManager::hashState(StateHash& hash) const {
    for (const LogicDelayedProjectileData& shot : _reserved_list)
        hash.add(shot.remain_frame, shot.ctx.attack_power, shot.ctx.shooter_link.id, shot.ctx.target_link.id);
    for (const auto& projectile : _projectile_list) projectile->hashState(hash);
}

}  // namespace tarnhold
