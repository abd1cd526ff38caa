/*
 * Tops up the gorillas facing the opponent's foremost building. The analysis makes sure that the
 * card exists, fits the tier and can be paid once; makeCommand counts on that and looks the card
 * up again without a check.
 */
#include "match/ai/tactics/army/LogicAITactic_DeployGorilla.h"

#include "match/ai/graph/LogicAINodeLogic.h"

namespace tarnhold {

bool LogicAITactic_DeployGorilla::analyzeCustom() {
    const Card card = deck().FindCard(Const::ActorID_Gorilla);
    return want(card && tier() >= card->getRefActor()->tier && mana() >= card->getRefActor()->training_cost);
}

LogicAITactic::Command LogicAITactic_DeployGorilla::makeCommand() {
    constexpr int columns_apart = 5, rows_away = 9;
    const Ptr<LogicActor> building = getOpponentAdvancedBuilding();
    if (!building) return nullptr;
    const IntVector2 goal = ai::cellOf(*building);
    const Card card = deck().FindCard(Const::ActorID_Gorilla);
    ParamList list;
    for (int i = 0, count = caclSpawnGorilla(); i < count; ++i) {
        // The units go right of the building, level with it and left of it: for column 2 that is
        // 7, 2 and, clamped from -3, 0. A column without a free row is skipped.
        const int column = std::clamp(goal.x + columns_apart * (1 - i), 0, Const::GridCountX - 1);
        if (const int row = firstFreeRow(*card, column, goal.y + rows_away); row != -1)
            list.push_back(Param::Create(card->getIndex(), cornerOf({column, row})));
    }
    return squadCommand(std::move(list));
}

int LogicAITactic_DeployGorilla::caclSpawnGorilla() const {
    const float worth = _logic_owner->GetGameStateValue(AIConst::GameStateValue::AI_Unit_ManaCost_With_Hero_AIMana);
    // A value of 250 passes two steps and wants 2; with 1 already standing, 1 is sent. Zero or
    // less sends none.
    const int wanted = (worth >= 100) + (worth >= 200) + (worth >= 350);
    return wanted - _owner->getField().getActorCountByRefID(_owner->getTeamType(), Const::ActorID_Gorilla);
}

}  // namespace tarnhold
