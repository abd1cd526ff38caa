/*
 * Gathers the brains of one team from the room and finds a member by role. The list is filled
 * once, on construction, so the room must have its brains by then.
 */
#include "match/sim/LogicMatchTeam.h"

#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

LogicMatchTeam::LogicMatchTeam(LogicMatchRoom& room, Const::TeamType team_type)
    : _team_type(team_type), _deck_watcher(std::make_unique<LogicMatchOpponentDeckWatcher>()) {
    for (const auto& brain : room.getBrains())
        if (brain->getTeamType() == team_type) _brain_list.push_back(brain);
}
// Defined here, where the watcher's type is complete, because unique_ptr needs that to delete it.
LogicMatchTeam::~LogicMatchTeam() = default;

Ptr<LogicMatchBrain> LogicMatchTeam::getBrainByRoleType(GameConst::Team3v3::RoleType::Enum role_type) const {
    for (const auto& brain : _brain_list)
        if (brain->getRoleType() == role_type) return brain;
    return {};
}

}  // namespace tarnhold
