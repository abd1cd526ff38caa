/*
 * Keeps a coarse grid of the field for the bot and sums up who stands where. Every few frames
 * process drops the old picture, sorts the actors into cells and into the totals in _found, and
 * then judges cells, mines and the user's cards from that, so sortIn has to come before those
 * steps. In between, readers get the last picture, and a changed _revision tells them that there
 * is a new one.
 */
#include "match/ai/status/LogicAIFieldStatus.h"

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/ai/module/Choices.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/ai/module/LogicAIReference.h"
#include "match/ai/status/Lane.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {
namespace {

constexpr int frames_between_rebuilds = 4;

bool isTower(const LogicActor& actor) {
    return actor.isBuilding() && !ai::isCastle(actor) && actor.getAttackPower() > IntFloat::zero;
}

int scoreOf(const LogicAIFieldStatus_Cell::Actors& actors) {
    return ai::sumOf(actors, [](const auto& actor) { return LogicAIReference::getUnitScore(*actor); });
}

}  // namespace

// ---- a cell

void LogicAIFieldStatus_Cell::reset() {
    for (Actors* list :
         {&_enemy_units, &_enemy_buildings, &_enemy_defense_buildings, &_ally_units, &_ally_buildings, &_my_team_units})
        list->clear();
    for (ActorsByRow* types : {&_ally_unit_types, &_enemy_unit_types, &_myTeam_unit_types}) types->clear();
    _danger_score = 0;
    _enemy_target_our_building = false;
}

void LogicAIFieldStatus_Cell::registerActor(LogicActor& actor, const LogicAIModule& bot) {
    const bool is_ally = actor.getTeamType() == bot.getTeamType();
    if (actor.isBuilding()) {
        (is_ally ? _ally_buildings : _enemy_buildings).emplace_back(&actor);
        // A tower goes into both building lists and also into the enemy's unit types, so a cell
        // with nothing but a tower has types but no enemy units.
        if (!is_ally && isTower(actor)) addThreat(_enemy_defense_buildings, actor);
    } else if (is_ally) {
        _ally_units.emplace_back(&actor);
        if (actor.getMatchCard()) addUnitTypes(_ally_unit_types, actor);
        // The bot's own units and those without an owner stop here, so _my_team_units holds just
        // what its partners play.
        if (!actor.getOwnerBrain() || actor.getOwnerBrain()->getRoleType() == bot.getRoleType()) return;
        _my_team_units.emplace_back(&actor);
        addUnitTypes(_myTeam_unit_types, actor);
    } else if (actor.getAttackTarget() || actor.isFogRevealed(bot.getTeamType())) {
        // An enemy unit still in the fog counts once it has a target.
        addThreat(_enemy_units, actor);
    }
}

void LogicAIFieldStatus_Cell::addThreat(Actors& list, LogicActor& actor) {
    list.emplace_back(&actor);
    addUnitTypes(_enemy_unit_types, actor);
    if (ai::attacksBuilding(actor)) _enemy_target_our_building = true;
}

void LogicAIFieldStatus_Cell::addUnitTypes(ActorsByRow& dic, LogicActor& actor) {
    dic[&actor.getRefData()].emplace_back(&actor);
}

void LogicAIFieldStatus_Cell::analyze() {
    // Falls below zero where allies outweigh the enemy: units worth 5 and 3 with a tower worth 4
    // against a hero give 12 - 50 = -38. It adds to the old score, so reset has to run in between.
    _danger_score += scoreOf(_enemy_units) + scoreOf(_enemy_defense_buildings) - scoreOf(_ally_units);
}

IntVector2 LogicAIFieldStatus_Cell::enemyCentre() const {
    const Vector2 sum = ai::sumOf(_enemy_units, [](const auto& unit) { return unit->getPosition(); });
    // Needs at least one enemy unit, as their number is the divisor; a tower doesn't count.
    return IntVector2(sum / IntFloat::fromInt(static_cast<int>(_enemy_units.size())));
}

// ---- the field

LogicAIFieldStatus::LogicAIFieldStatus(const LogicAIModule& owner) : _owner(owner) {
    const Vector2 size = owner.getField().getSize();
    // The field's middle is at 0, so _pos is its lowest corner; a width of 60 gives -30, and with
    // cells 10 wide the first is centred at -25.
    _pos = -size / IntFloat::two;
    _cell_size = {size.x / IntFloat::fromInt(columns), size.y / IntFloat::fromInt(rows)};
    for (int y = 0; y < rows; ++y) {
        for (int x = 0; x < columns; ++x) {
            const Vector2 corner{IntFloat::fromInt(x) * _cell_size.x, IntFloat::fromInt(y) * _cell_size.y};
            _cells[x + y * columns] = Cell({x, y}, corner + _cell_size / IntFloat::two + _pos);
        }
    }
}

void LogicAIFieldStatus::doStep() {
    if (_owner.getFrame() < _next_update_frame) return;
    _next_update_frame = _owner.getFrame() + frames_between_rebuilds;
    process();
}

void LogicAIFieldStatus::process() {
    reset();
    for (LogicActor* actor : _owner.getField().getActors()) sortIn(*actor);
    judgeCells();
    findEmptyMines();
    calcUnrevealedEnemyCount();
    ++_revision;
}

void LogicAIFieldStatus::reset() {
    _found = {};
    for (Cell& cell : _cells) cell.reset();
}

void LogicAIFieldStatus::sortIn(LogicActor& actor) {
    const int key = getKey(actor.getPosition());
    if (key == -1) return;
    const bool is_ally = actor.getTeamType() == _owner.getTeamType();
    // Noted before the dead and the spells are dropped, so their cards count as revealed too.
    if (!is_ally) _found.revealed_units.push_back(actor.getRefId());
    if (actor.isDead() || actor.isSpell()) return;

    Side& side = is_ally ? _found.ally : _found.enemy;
    if (actor.isCharacter() || actor.isHero()) side.unit_in_field = true;
    if (actor.getRefId() == Const::ActorID_Mine) side.mines.emplace_back(&actor);
    if (actor.getRefId() == Const::ActorID_Camp) {
        side.camps.emplace_back(&actor);
        if (is_ally && ai::isActivating(actor)) _found.ally_camp_activating = true;
    }
    if (!is_ally && isTower(actor)) _found.enemy_defense_building_in_field = true;
    _cells[key].registerActor(actor, _owner);
}

void LogicAIFieldStatus::judgeCells() {
    for (Cell& cell : _cells) {
        cell.analyze();
        // Types are asked and not units, so a lone tower makes an enemy cell. A cell with both
        // sides in it goes into the enemy list alone, and allies in other cells don't lower the
        // total.
        if (!cell.getEnemyUnitTypes().empty()) {
            _found.enemy_unit_cell_list.push_back(&cell);
            _found.enemy_unit_total_score += cell.getDangerScore();
            _found.enemy_target_our_building |= cell.isEnemyTargetOurBuilding();
        } else if (!cell.getAllyUnits().empty()) {
            _found.ally_unit_cell_list.push_back(&cell);
        }
    }
}

void LogicAIFieldStatus::findEmptyMines() {
    constexpr int enhanced = 2;
    for (const auto& row : _owner.getMatchRoom().getRefMap()->mines) {
        const IntVector2 spot(row->x, row->y);
        const auto standsThere = [&](const auto& mine) { return mine->getCellPosition() == spot; };
        if (std::ranges::any_of(_found.ally.mines, standsThere) || std::ranges::any_of(_found.enemy.mines, standsThere))
            continue;
        _found.empty_mines.push_back(spot);
        (row->type == enhanced ? _found.empty_enhanced_mines : _found.empty_normal_mines).push_back(spot);
    }
}

void LogicAIFieldStatus::calcUnrevealedEnemyCount() {
    const Ptr<LogicMatchBrain> user = _owner.getUserBrain();
    if (!user) return;
    // Of 8 cards with one locked, one Seer spell and two found among the enemy's actors, 4 are
    // left. The list is new with each rebuild, so a card whose actor has gone from the field
    // counts again.
    for (const auto& card : user->getCardDeck().getCards())
        _found.enemy_unrevealed_unit_count += card && card->getRefId() != Const::ActorID_Spell_Seer &&
                                              !card->isLock() &&
                                              std::ranges::count(_found.revealed_units, card->getRefId()) == 0;
}

int LogicAIFieldStatus::getKey(Vector2 pos) const {
    // The quotient is a scaled integer, and dividing by precision cuts it to whole cells: 25 from
    // the edge with cells 10 wide is 2.5, so column 2. At the far edge x equals columns, which is
    // outside.
    const std::int64_t x = ((pos.x - _pos.x) / _cell_size.x).value / IntFloat::precision;
    const std::int64_t y = ((pos.y - _pos.y) / _cell_size.y).value / IntFloat::precision;
    return x < 0 || y < 0 || x >= columns || y >= rows ? -1 : static_cast<int>(x + y * columns);
}

Ptr<const LogicAIFieldStatus_Cell> LogicAIFieldStatus::getCell(int x, int y) const {
    return x < 0 || y < 0 || x >= columns || y >= rows ? nullptr : &_cells[x + y * columns];
}

Ptr<const LogicAIFieldStatus_Cell> LogicAIFieldStatus::getCell(Vector2 pos) const {
    const int key = getKey(pos);
    return key == -1 ? nullptr : &_cells[key];
}

void LogicAIFieldStatus::QueryCell_EnemyUnitInField(std::vector<const Cell*>& cell_list) const {
    // Adds to the caller's list without clearing it, and leaves out cells that hold just towers.
    for (const Cell& cell : _cells)
        if (!cell.getEnemyUnits().empty()) cell_list.push_back(&cell);
}

const LogicAIFieldStatus_Cell& LogicAIFieldStatus::GetCell_EnemyUnitInField() const {
    // The first cell wins a tie, so with no enemy unit about it is the first of the grid; look at
    // getEnemyUnits before asking for its centre.
    return *std::ranges::max_element(_cells, {}, [](const Cell& cell) { return cell.getEnemyUnits().size(); });
}

}  // namespace tarnhold
