/*
 * Places a tower on a cell of the domination grid. castSkill checks the place again when the cast
 * happens, spends a charge and spawns the tower through the brain as a card of its own. The tower
 * is then tied to this hero, so that it can pass health gains on to him.
 */
#include "match/actors/kinds/heroes/LogicHero_Roro.h"

#include "match/actors/kinds/heroes/LogicHero_RoroTower.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"

namespace tarnhold {

namespace {

// The row must produce a LogicHero_RoroTower, or the cast in Spawn_Tower fails and the tower gets
// no owner.
constexpr int tower_ref_id = 13;

}  // namespace

// Where no tower can stand any more, he keeps the charge.
void LogicHero_Roro::castSkill(Vector2 target) {
    stop();
    SetLookDir(target);
    // The check comes before UseSkill, so a refused cast costs him only his movement and look
    // direction.
    if (!canUseActiveSkillAt(target)) return;
    raise(LogicEventConst::Actor::hero_end_active_skill);
    _skill_active->UseSkill();
    next_attackable_frame = timer().futureFrameRound(0.75f);
    Spawn_Tower(_domination_data->MakeCellPos(target));
}

bool LogicHero_Roro::canUseActiveSkillAt(Vector2 position) const {
    constexpr int tower_weight = 2, full_weight = 3;
    const IntVector2 at = _domination_data->MakeCellPos(position);
    const Ptr<const LogicDominationCell> cell = _domination_data->GetCell(at.x, at.y);
    // The cell must exist before its fields are read. Team -1 passes as well as his own. A weight
    // of 0 gives 2, which is under 3; a weight of 1 gives 3 and is refused.
    return LogicHero::canUseActiveSkillAt(position) && cell && cell->can_step && cell->mine_field_index == 0 &&
           (cell->team_type == -1 || cell->team_type == _team_type) && cell->weight + tower_weight < full_weight;
}

void LogicHero_Roro::Spawn_Tower(IntVector2 cell) {
    const auto card = makeShared<LogicMatchCard>(_match_card->getOwner(), -1, tower_ref_id, _match_card->getLevel());
    const Ptr<LogicActor> spawned = _owner_brain->SpawnCard(card, Vector2::fromInts(cell.x, cell.y));
    spawned->setNonePopulation(true);
    if (auto* tower = dynamic_cast<LogicHero_RoroTower*>(spawned.get())) tower->setOwnerHero(*this);
}

}  // namespace tarnhold
