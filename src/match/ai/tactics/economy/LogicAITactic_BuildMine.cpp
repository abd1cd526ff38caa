/*
 * Picks the mine spot for a bot, and notes when a camp has to come first. analyze() starts from a
 * reset and looks for the hindmost spot that can be built on. If there is none, checkNeedCamp()
 * takes the hindmost free spot as the goal for a camp. makeCommand() sends the target that these
 * steps left behind. Two counts tell callers how many spots are open now, or would be after one
 * more camp.
 */
#include "match/ai/tactics/economy/LogicAITactic_BuildMine.h"

#include "match/actors/kinds/LogicMine.h"

namespace tarnhold {

void LogicAITactic_BuildMine::reset() {
    LogicAITactic::reset();
    // The target position isn't cleared, so it takes the flags to tell whether it belongs to this
    // round.
    _has_valid_mine_position = _need_camp = false;
}

void LogicAITactic_BuildMine::analyze() {
    reset();
    if (is3v3MapStyle() || !hasNews() || status().getEmptyMinePositionList().empty() || mana() < mineCost()) return;
    findBestMinePosition(status().getEmptyMinePositionList());
    checkNeedCamp();
    if (checkNearByEnemy(_target_mine_position)) return coolDown(4);
    _desirity = isUrgent() ? LogicAIConst::Desirity::high : LogicAIConst::Desirity::low;
}

// Never under attack; otherwise when the bot lags, or can well afford one of its first mines.
bool LogicAITactic_BuildMine::isUrgent() const {
    if (status().isEnemyTargetOurBuilding()) return false;
    const int mines = status().getAllyMineCount();
    if (mines < 1 || mines < status().getEnemyMineCount()) return true;
    // With a cost of 50, one mine at the first tier and no more than that on the other side, 101
    // mana makes the wish high and 100 leaves it low.
    return mana() > 2 * mineCost() && mines <= (tier() == 1 ? 1 : 3);
}

bool LogicAITactic_BuildMine::analyzeCustom() {
    if (!want(mana() > mineCost())) return !status().isEnemyTargetOurBuilding();
    // With three mines or more, just the enhanced spots are searched.
    findBestMinePosition(_owner->getMineCount() < 3 ? status().getEmptyMinePositionList()
                                                    : status().getEmptyEnchancedMinePositionList());
    return true;
}

LogicAITactic::Command LogicAITactic_BuildMine::makeCommand() {
    coolDown(1);
    return command(LogicAIConst::CommandType::build_mine, Param::Create(_target_mine_position));
}

void LogicAITactic_BuildMine::findBestMinePosition(const Spots& spots) {
    const auto spot = hindmost(buildable(spots));
    if (!spot) return;
    _has_valid_mine_position = true;
    _target_mine_position = *spot;
}

void LogicAITactic_BuildMine::checkNeedCamp() {
    if (_has_valid_mine_position) return;
    // A camp that is still activating may bring a spot into reach, so no second one is wished for
    // meanwhile.
    if (status().isAllyCampActivating()) return coolDown(1);
    const auto spot = hindmost(status().getEmptyMinePositionList());
    _need_camp = spot.has_value();
    if (spot) _target_mine_position = *spot;
}

BuildTactic::Spots LogicAITactic_BuildMine::buildable(const Spots& spots) const {
    return ai::allThat(spots, [&](IntVector2 spot) { return canBuildMine(spot); });
}

int LogicAITactic_BuildMine::GetImmediatelyBuildMineCount() const {
    return static_cast<int>(buildable(status().getEmptyMinePositionList()).size() +
                            buildable(status().getEmptyEnchancedMinePositionList()).size());
}

int LogicAITactic_BuildMine::GetOptimumBuildMineCount() const {
    // Two buildable spots, one of them enhanced, and another enhanced one a camp away give 2 + 2 =
    // 4, where GetImmediatelyBuildMineCount() gives 3.
    const auto promising = std::ranges::count_if(status().getEmptyEnchancedMinePositionList(), [&](IntVector2 spot) {
        return canBuildMine(spot) || isOneCampAway(spot);
    });
    return static_cast<int>(std::ssize(buildable(status().getEmptyMinePositionList())) + promising);
}

bool LogicAITactic_BuildMine::isOneCampAway(IntVector2 spot) const {
    const int camp_range = RefActor::GetActor(Const::ActorID_Camp)->domination_range.toInt();
    // The ranges add up: a castle range of 8 and a camp range of 5 cover a spot 13 away.
    return IntVector2::Distance(spot, castleCell()) <= castleRange() + camp_range ||
           std::ranges::any_of(_owner->getMineActorList(), [&](const Ptr<LogicMine>& mine) {
               return IntVector2::Distance(spot, mine->getCellPosition()) <=
                      mine->getRefData().domination_range.toInt() + camp_range;
           });
}

}  // namespace tarnhold
