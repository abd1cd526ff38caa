/*
 * Leads a graph's bot to a mine over several rounds. analyzeCustom() ranks the free spots of the
 * own half by the camps they still need and settles on one of the best. makeCommand() builds there
 * if it can; otherwise it orders a camp on the way and reserves the spot. Later rounds then hold
 * on to that spot until the mine is ordered or the spot is no longer free.
 */
#include "match/ai/tactics/economy/LogicAITactic_BuildMine_ForLogic.h"

namespace tarnhold {

bool LogicAITactic_BuildMine_ForLogic::analyzeCustom() {
    reset();
    // The reservation outlives reset(), so it has to be checked against the free spots each time.
    if (_reserved_target_mine &&
        std::ranges::count(status().getEmptyMinePositionList(), _reserved_target_mine->pos) == 0)
        _reserved_target_mine.reset();
    if (mana() < mineCost()) return false;
    if (_reserved_target_mine) {
        _target_mine = *_reserved_target_mine;
        _target_mine_position = _target_mine.pos;
        return true;
    }

    const std::vector<EmptyMineInfo> spots = rankSpots();
    if (spots.empty()) return false;
    _target_mine = ai::anyOf(ai::allThat(spots, [&](const auto& spot) { return spot.priority == spots[0].priority; }));
    _target_mine_position = _target_mine.pos;
    // One camp may serve two spots.
    const auto neighbour = std::ranges::find_if(spots, [&](const EmptyMineInfo& other) {
        return other.pos != _target_mine.pos && IntVector2::Distance(other.pos, _target_mine.pos) < campReach() - 2;
    });
    // With a reach of 8, a neighbour less than 6 away qualifies, and the camp goes halfway between
    // the two.
    if (_target_mine.priority == 1 && neighbour != spots.end())
        _target_mine_position = midpoint(_target_mine.pos, neighbour->pos);
    return want(true);
}

std::vector<LogicAITactic_BuildMine_ForLogic::EmptyMineInfo> LogicAITactic_BuildMine_ForLogic::rankSpots() const {
    std::vector<EmptyMineInfo> spots;
    for (const IntVector2 spot : ai::allThat(status().getEmptyEnchancedMinePositionList(), ai::isOnOwnSide))
        spots.push_back(judge(spot, true));
    for (const IntVector2 spot : ai::allThat(status().getEmptyNormalMinePositionList(), ai::isOnOwnSide))
        spots.push_back(judge(spot, false));
    // Being stable, the sort keeps enhanced spots ahead of normal ones of equal priority, which
    // decides the neighbour that is found first.
    std::ranges::stable_sort(spots, {}, &EmptyMineInfo::priority);
    return spots;
}

// An enhanced spot is worth one camp more.
LogicAITactic_BuildMine_ForLogic::EmptyMineInfo LogicAITactic_BuildMine_ForLogic::judge(IntVector2 spot,
                                                                                        bool is_enhanced) const {
    if (canBuildMine(spot)) return {spot, castleCell(), 0};
    Spots bases{castleCell()};
    for (const LogicActor* actor : ownActors())
        if (actor->getRefId() == Const::ActorID_Camp) bases.push_back(actor->getCellPosition());
    const IntVector2 base = ai::least(bases, [&](IntVector2 cell) { return IntVector2::Distance(spot, cell); });
    // A spot 13 away with a reach of 6 needs 3 camps, and counts as 2 if it is enhanced.
    const int camps = toInt32(std::ceil(ai::quotient(IntVector2::Distance(spot, base), campReach())));
    return {spot, base, is_enhanced ? std::max(camps - 1, 0) : camps};
}

LogicAITactic::Command LogicAITactic_BuildMine_ForLogic::makeCommand() {
    if (canBuildMine(_target_mine_position)) {
        _reserved_target_mine.reset();
        coolDown(1);
        return command(LogicAIConst::CommandType::build_mine, Param::Create(_target_mine_position));
    }
    _reserved_target_mine = _target_mine;
    // The test runs on a copy. If it fails, the camp goes half the way from the base: from (10, 4)
    // towards (15, 10) that is (12, 7), as the division drops the fraction.
    if (IntVector2 cell = _target_mine_position; !snapCamp(cell)) {
        const IntVector2 way = _target_mine_position - _target_mine.pos_near_camp;
        _target_mine_position = _target_mine.pos_near_camp + IntVector2(way.x / 2, way.y / 2);
    }
    return command(LogicAIConst::CommandType::build_camp, Param::Create(_target_mine_position));
}

}  // namespace tarnhold
