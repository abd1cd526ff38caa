/*
 * Owns a team's four layers, hands each reveal to those its mask names and updates them in a fixed
 * order.
 */
#include "match/field/fog/LogicMatchFog_Team.h"

#include "match/field/fog/LogicMatchFog.h"

namespace tarnhold {

LogicMatchFog_Team::LogicMatchFog_Team(LogicMatchFog& match_fog, Const::TeamType team_type)
    : _team_type(team_type), _match_fog(match_fog) {
    using namespace LogicMatchConst;
    _layers[FogLayer::unit_ground] =
        std::make_unique<LogicMatchFog_Layer_Ground>(match_fog, FogBoundType::normal, FogUpdateType::always);
    _layers[FogLayer::unit_air] =
        std::make_unique<LogicMatchFog_Layer_Air>(match_fog, FogBoundType::normal, FogUpdateType::always);
    // Follows revisions, so it is rebuilt when its reveals change and can answer wasRevealed for
    // past frames.
    _layers[FogLayer::domination_for_building] =
        std::make_unique<LogicMatchFog_Layer>(match_fog, FogBoundType::construct_building, FogUpdateType::revision);
    _layers[FogLayer::domination_for_unit] =
        std::make_unique<LogicMatchFog_Layer>(match_fog, FogBoundType::deploy_character, FogUpdateType::revision);
}

void LogicMatchFog_Team::register_(LogicMatchFog_Reveal& reveal) {
    // Bit i stands for layer i: mask 3 reaches layers 0 and 1, mask 12 layers 2 and 3.
    // Unregistering tests the same mask, so it must not change in between.
    for (int i = 0; i < LogicMatchConst::FogLayer::count; ++i)
        if (reveal.checkLayer(1 << i)) _layers[i]->register_(reveal);
}

void LogicMatchFog_Team::unregister(LogicMatchFog_Reveal& reveal) {
    for (int i = 0; i < LogicMatchConst::FogLayer::count; ++i)
        if (reveal.checkLayer(1 << i)) _layers[i]->unregister(reveal);
}

void LogicMatchFog_Team::update() {
    using namespace LogicMatchConst;
    _layers[FogLayer::unit_ground]->update();
    // Must follow the ground layer's update, whose cells it copies when both hold the same
    // reveals.
    _layers[FogLayer::unit_air]->updateLike(*_layers[FogLayer::unit_ground]);
    _layers[FogLayer::domination_for_building]->update();
    _layers[FogLayer::domination_for_unit]->update();
}

}  // namespace tarnhold
