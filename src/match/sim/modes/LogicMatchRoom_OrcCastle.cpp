/*
 * Gives the two sides of an orc castle match different castles: the factory makes one kind of town
 * hall for the player and another for the opponent, and the player's stands where the match
 * configuration says instead of where the base room would put it.
 */
#include "match/sim/modes/LogicMatchRoom_OrcCastle.h"

#include "core/constants/Const.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicMatchRoom_OrcCastle::createActorFactory() {
    LogicMatchRoom::createActorFactory();
    // The base call comes first, so that this registers on the factory it leaves behind.
    getActorFactory().register_("LogicTownHall", [](Const::TeamType team_type) -> std::unique_ptr<LogicActor> {
        if (team_type == team_type_player) return std::make_unique<LogicTownHall_ChallengePlayer>();
        return std::make_unique<LogicTownHall_Orc>();
    });
}

Vector2 LogicMatchRoom_OrcCastle::getTownHallPosition(const LogicMatchBrain& brain) const {
    if (brain.getTeamType() != team_type_player) return LogicMatchRoom::getTownHallPosition(brain);
    return Vector2::fromInts(RefMatchConfig::GetValueInt(Const::MatchConfig_Chellenge_Castle_Deploy_x),
                             RefMatchConfig::GetValueInt(Const::MatchConfig_Chellenge_Castle_Deploy_y));
}

}  // namespace tarnhold
