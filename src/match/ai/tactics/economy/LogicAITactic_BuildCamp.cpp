/*
 * Chooses a cell for a new camp and orders it built. analyze judges for itself whether a camp is
 * due and looks down the middle column; analyzeCustom asks just for the mana and looks for a cell
 * that serves empty mine spots. Both leave the cell in _target_position, where zero stands for
 * none, and makeCommand then searches the middle column once more.
 */
#include "match/ai/tactics/economy/LogicAITactic_BuildCamp.h"

#include "core/math/Random.h"
#include "match/actors/kinds/LogicMine.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicAITactic_BuildCamp::reset() {
    LogicAITactic::reset();
    _target_position = IntVector2::zero;
}

void LogicAITactic_BuildCamp::analyze() {
    reset();
    if (is3v3MapStyle() || mana() < campCost() || !hasNews() || isPopulationAtLimit()) return;
    // One camp still activating lowers the rating, and two rule out another.
    const auto unfinished =
        std::ranges::count_if(status().getAllyCampList(), [](const auto& camp) { return ai::isActivating(*camp); });
    if (unfinished >= 2) return;
    _target_position = findBestCampPosition();
    if (checkNearByEnemy(_target_position)) return coolDown(1);
    _desirity = unfinished == 0 ? LogicAIConst::Desirity::high : LogicAIConst::Desirity::low;
}

bool LogicAITactic_BuildCamp::isPopulationAtLimit() const {
    return deck().getPopulationMax() == RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Population_Max) +
                                            _owner->getOwner().rune_param().add_population_limit();
}

bool LogicAITactic_BuildCamp::analyzeCustom() {
    reset();
    _custom_mode = true;
    if (!want(mana() >= campCost())) return false;
    _target_position = findBestCampPosition_For_Logic();
    return true;
}

LogicAITactic::Command LogicAITactic_BuildCamp::makeCommand() {
    if (_target_position == IntVector2::zero) _target_position = findBestCampPosition();
    if (_target_position == IntVector2::zero) return nullptr;
    // Set before the check for enemies, so a cell given up because of them also costs the wait.
    coolDown(1);
    if (checkNearByEnemy(_target_position)) return nullptr;
    return command(LogicAIConst::CommandType::build_camp, Param::Create(_target_position));
}

// In the middle column, level with the foremost own building or else behind it.
IntVector2 LogicAITactic_BuildCamp::findBestCampPosition() const {
    const auto& cells = status().getCells();
    const auto front =
        std::ranges::find_if(cells, [](const FieldCell& cell) { return !cell.getAllyBuildings().empty(); });
    if (front == cells.end()) return IntVector2::zero;
    for (int row = front->getIndex().y; row < LogicAIFieldStatus::rows; ++row)
        if (IntVector2 cell = grid().MakeCellPos(status().getCell(1, row)->getPos()); snapCamp(cell)) return cell;
    return IntVector2::zero;
}

IntVector2 LogicAITactic_BuildCamp::findBestCampPosition_For_Logic() const {
    const auto distance = [&](IntVector2 spot) { return IntVector2::Distance(castleCell(), spot); };
    const auto ownFrom = [&](const Spots& spots, int least_distance) {
        return ai::allThat(spots, [&](IntVector2 s) { return ai::isOnOwnSide(s) && distance(s) >= least_distance; });
    };
    std::optional<IntVector2> rich = hindmost(ownFrom(status().getEmptyEnchancedMinePositionList(), 0));
    const auto& mines = _owner->getMineActorList();
    // With a reach of 12 and no mine yet, a rich spot 20 or more cells from the castle is dropped,
    // as 20 / (12 - 2) = 2.
    if (rich && mines.empty() && ai::quotient(distance(*rich), campReach() - 2) >= 2) rich.reset();  // too far at first

    if (!rich && status().getEmptyNormalMinePositionList().empty()) {
        // One more outcome than there are mines: with 3 of them, 0 to 2 name a mine and 3 means no
        // cell.
        const int drawn = Random::Range(0, static_cast<int>(mines.size()) + 1);
        return drawn == std::ssize(mines) ? IntVector2::zero : mines[drawn]->getCellPosition();
    }
    Spots spots;
    if (!rich && castleRange() > 0) spots = ownFrom(status().getEmptyNormalMinePositionList(), castleRange());
    // With a rich spot the first list was left empty, so this wider one is searched. The rich spot
    // itself is the answer just when this list is empty too.
    if (spots.empty()) spots = ownFrom(status().getEmptyMinePositionList(), castleRange() + 1);
    IntVector2 best = placeToServe(spots, rich.value_or(IntVector2::zero));
    snapCamp(best);
    return best;
}

// Between two of them; of more than two, between the first that one camp can reach.
IntVector2 LogicAITactic_BuildCamp::placeToServe(const Spots& spots, IntVector2 otherwise) {
    if (spots.empty()) return otherwise;
    // A single spot is both front and back, so the middle is the spot itself.
    if (spots.size() <= 2) return midpoint(spots.front(), spots.back());
    // With a reach of 12 the two must be less than 10 apart: (4, 20) and (8, 26) are about 7.2
    // apart and give (6, 23).
    for (const IntVector2 a : spots)
        for (const IntVector2 b : spots)
            if (a != b && IntVector2::Distance(a, b) < toInt32(campReach()) - 2) return midpoint(a, b);
    return IntVector2::zero;
}

IntVector2 LogicAITactic_BuildCamp::findBestCampPosition_For_Mine() const {
    constexpr IntVector2 first_camp(3, 38);
    const Spots& spots = status().getEmptyMinePositionList();
    const bool is_first = status().getAllyCampCount() == 0 && status().getAllyMineCount() == 0;
    // The fixed cell holds just while the bot has neither camp nor mine and some mine spot is
    // empty.
    return is_first && !spots.empty() ? first_camp : nearestToCastle(spots);
}

IntVector2 LogicAITactic_BuildCamp::findBestCampPosition_For_EnchancedMine() const {
    return nearestToCastle(status().getEmptyEnchancedMinePositionList());
}

IntVector2 LogicAITactic_BuildCamp::nearestToCastle(const Spots& spots) const {
    const Vector2 castle = _owner->getTownHallActor()->getPosition();
    // Measured between field positions, not between cells as in findBestCampPosition_For_Logic.
    return ai::least(spots, [&](IntVector2 spot) { return (grid().MakeCellPos(spot) - castle).magnitude(); });
}

}  // namespace tarnhold
