/*
 * Owns the fog layers of one team, hands them out by index and declares how reveals are added,
 * removed and updated for that team.
 */
#pragma once

#include <array>
#include <memory>

#include "core/constants/MatchConst.h"
#include "match/field/fog/LogicMatchFog_Layer.h"

namespace tarnhold {

// What one team sees, and where it may build and deploy.
class LogicMatchFog_Team {
public:
    LogicMatchFog_Team(LogicMatchFog& match_fog, Const::TeamType team_type);

    // An index outside the array throws std::out_of_range; the reference lives no longer than this
    // object.
    LogicMatchFog_Layer& getLayer(int layer) const { return *_layers.at(layer); }  // LogicMatchConst::FogLayer
    void register_(LogicMatchFog_Reveal& reveal);
    void unregister(LogicMatchFog_Reveal& reveal);
    void update();

    Const::TeamType getTeamType() const { return _team_type; }
    LogicMatchFog& getMatchFog() const { return _match_fog; }

private:
    Const::TeamType _team_type;
    // Only referenced, so it must outlive the team.
    LogicMatchFog& _match_fog;
    std::array<std::unique_ptr<LogicMatchFog_Layer>, LogicMatchConst::FogLayer::count> _layers;
};

}  // namespace tarnhold
