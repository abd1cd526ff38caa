#pragma once

#include <memory>
#include <vector>

#include "core/base/Ptr.h"
#include "core/constants/MatchConst.h"
#include "match/Forward.h"

namespace tarnhold {

// The brains of one team, in the room's order, and what the other team has seen of their cards.
class LogicMatchTeam {
public:
    LogicMatchTeam(LogicMatchRoom& room, Const::TeamType team_type);
    ~LogicMatchTeam();

    const std::vector<Ptr<LogicMatchBrain>>& getBrainList() const { return _brain_list; }
    // none when nobody has that role
    Ptr<LogicMatchBrain> getBrainByRoleType(GameConst::Team3v3::RoleType::Enum role_type) const;
    LogicMatchOpponentDeckWatcher& getDeckWatcher() const { return *_deck_watcher; }
    Const::TeamType getTeamType() const { return _team_type; }

private:
    Const::TeamType _team_type;
    std::vector<Ptr<LogicMatchBrain>> _brain_list;
    std::unique_ptr<LogicMatchOpponentDeckWatcher> _deck_watcher;
};

}  // namespace tarnhold
