/*
 * Decides where a waiting hero lands and when one in the field uses its active skill. The analysis
 * sets the desirity, and makeCommand turns the choice into a command or returns none if no place
 * is found. The skill's command relies on the cell that its analysis stored, so it may only follow
 * one that ended high.
 */
#include "match/ai/tactics/HeroTactics.h"

#include "match/actors/kinds/LogicHero.h"
#include "refdata/battle/RefHero.h"

namespace tarnhold {

LogicAITactic::Command LogicAITactic_HeroSpawn::makeCommand() {
    const FieldCell& cell = selectTargetCell();
    IntVector2 position(cell.getPos());
    // The hero is checked again, as it may have left the deck since the analysis. The search may
    // move the position to a cell further back.
    if (!isHeroWaiting() || !findBestSpawnPosition(cell, position)) return nullptr;
    return squadCommand({Param::Create(hero()->getIndex(), position)});
}

const LogicAITactic::FieldCell& LogicAITactic_HeroSpawn::selectTargetCell() const {
    // The row is compared first, so the number of buildings decides only within the foremost row.
    // Counts of 2, 0 and 0 there give the second cell.
    return *std::ranges::min_element(status().getCells(), {}, [](const FieldCell& cell) {
        return std::pair(cell.getIndex().y, cell.getEnemyBuildings().size());
    });
}

void LogicAITactic_HeroActiveSkill::analyze() {
    constexpr std::size_t crowd = 4;
    // Every early return below leaves the desirity at none.
    reset();
    const Ptr<LogicHero> actor = _owner->getHeroActor();
    if (isCoolingDown() || hero()->state() != Const::HeroState_InField || !actor || !skill() || !skill()->CanUse() ||
        actor->isMovingForUseActiveSkill())
        return;
    if (const auto order = actor->getCurrentCommand(); order && order->type == Const::CommandType::Return) return;
    const Ptr<const FieldCell> cell = status().getCell(actor->getPosition());
    if (!cell || cell->getEnemyUnits().empty()) return;
    _target_cell = cell;
    // Three enemy units in the hero's cell are too few for an aimed skill, while any other skill
    // needs just one there and a target under attack.
    want(skill()->getRefSkill()->need_target ? cell->getEnemyUnits().size() >= crowd
                                             : static_cast<bool>(actor->getAttackTarget()));
}

LogicAITactic::Command LogicAITactic_HeroActiveSkill::makeCommand() {
    // Keeps the analysis at none for the next second.
    coolDown(1);
    return command(LogicAIConst::CommandType::hero_activeskill, Param::Create(_target_cell->enemyCentre()));
}

LogicAITactic::Command LogicAITactic_DeployHero::makeCommand() {
    const auto cell = chooseCell();
    return cell ? squadCommand({Param::Create(hero()->getIndex(), cornerOf(*cell))}) : nullptr;
}

std::optional<IntVector2> LogicAITactic_DeployHero::chooseCell() const {
    if (const Ptr<LogicHero> rival = _owner->getUserBrain()->getHeroActor(); rival && rival->canPick()) {
        const IntVector2 place = ai::cellOf(*rival);
        // The search starts at the hero's attack range behind the rival: a rival in row 10 and a
        // range of 3 begin it at row 13.
        const int row = firstFreeRow(*hero(), place.x, place.y + hero()->getRefActor()->attack_range.toInt());
        return IntVector2(place.x, row == -1 ? Const::GridCountY - 5 : row);
    }
    const Ptr<LogicActor> building = getOpponentAdvancedBuilding();
    if (!building) return {};
    const IntVector2 its = ai::cellOf(*building);
    const int column = std::clamp(its.x + Util::IntRandom(-6, 6), 0, Const::GridCountX - 1);
    // Without a free row from 5 on, the building's own row is used.
    const int row = firstFreeRow(*hero(), column, 5);
    return IntVector2(column, row == -1 ? its.y : row);
}

}  // namespace tarnhold
