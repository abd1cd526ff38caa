/*
 * Holds the steps that the tactics share: setting the desirity, filling in commands and finding
 * places to spawn. Commands come from the owning module by reference, and a tactic only overwrites
 * their parameters and passes on a pointer. Searches for a place run from the front towards the
 * bot's castle, that is, to higher rows.
 */
#include "match/ai/tactics/LogicAITactic.h"

#include "match/ai/graph/LogicAINodeLogic.h"
#include "match/field/fog/LogicMatchFog.h"

namespace tarnhold {

void LogicAITactic::completeProcess() const {
    if (_logic_owner) _logic_owner->CompleteCurProcess();
}

bool LogicAITactic::want(bool condition) {
    _desirity = condition ? LogicAIConst::Desirity::high : LogicAIConst::Desirity::none;
    return condition;
}

bool LogicAITactic::hasNews() {
    const int status_revision = status().getRevision();
    const int fog_revision = _owner->getMatchRoom().getMatchFog().getRevision();
    // Nothing is stored until both have moved on. If the status goes from 5 to 6 while the fog
    // stays at 9, 5 is kept, and the answer turns true once the fog changes too.
    if (status_revision == _last_ai_field_status_revision || fog_revision == _last_ai_fog_revision) return false;
    _last_ai_field_status_revision = status_revision;
    _last_ai_fog_revision = fog_revision;
    return true;
}

LogicAITactic::Command LogicAITactic::command(int type, const Param& param) const {
    LogicAICommand& command = _owner->getCommand(type);
    command.setParam(param);
    return &command;
}

LogicAITactic::Command LogicAITactic::squadCommand(ParamList list, int type) const {
    if (list.empty()) return nullptr;
    LogicAICommand& command = _owner->getCommand(type);
    command.setParamList(std::move(list));
    return &command;
}

bool LogicAITactic::isHeroWaiting(float least_hp_ratio) const {
    return hero()->state() == Const::HeroState_OnDeck_Alive && hero()->hp_ratio() >= least_hp_ratio;
}

Ptr<LogicActor> LogicAITactic::getOpponentAdvancedBuilding() const {
    return ai::greatest(ai::allThat(opponents(), &LogicActor::isBuilding), ai::heightOf);
}

int LogicAITactic::firstFreeRow(const LogicMatchCard& card, int column, int from_row) const {
    // The last row is never tried.
    for (int row = from_row; row < Const::GridCountY - 1; ++row)
        if (maker().canSpawn(card, column, row)) return row;
    return -1;
}

std::optional<LogicAITactic::Landing> LogicAITactic::findLanding(const FieldCell& target_cell, Vector2 position) const {
    const IntVector2 index = target_cell.getIndex();
    for (int row = index.y; row < LogicAIFieldStatus::rows; ++row) {
        // The first try keeps the caller's exact position. Later ones keep its x and take the
        // height of the next cell's centre, so a target in row 1 is tried in rows 1, 2 and 3.
        if (row != index.y) position.y = status().getCell(index.x, row)->getPos().y;
        Landing landing{position, position};
        IntVector2 cell = grid().MakeCellPos(position);
        if (maker().snapToSafeDomination(hero(), cell, landing.found)) return landing;
    }
    return {};
}

bool LogicAITactic::findBestSpawnPosition(const FieldCell& target_cell, IntVector2& pos) const {
    const auto landing = findLanding(target_cell, Vector2::fromInts(pos.x, pos.y));
    // Hands back the position that was asked for, not the landing found near it. On failure pos
    // stays as it was.
    if (landing) pos = IntVector2(landing->asked);
    return landing.has_value();
}

}  // namespace tarnhold
