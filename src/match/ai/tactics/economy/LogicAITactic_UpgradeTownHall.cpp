/*
 * Decides when a bot raises its castle to the next tier. analyze() rates the wish by the mana left
 * after paying, a graph asks through analyzeCustom(), and both lead to the same order.
 */
#include "match/ai/tactics/economy/LogicAITactic_UpgradeTownHall.h"

#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/commands/GrowthCommands.h"

namespace tarnhold {
namespace {

constexpr auto costOfUpgrade = LogicAICommand_Upgrade_TownHall::upgradeCost;

}  // namespace

void LogicAITactic_UpgradeTownHall::analyze() {
    reset();
    // Costs of 0 for both steps mean that this match has no upgrades.
    const bool has_tiers = !is3v3MapStyle() && (costOfUpgrade(1) != 0 || costOfUpgrade(2) != 0);
    if (_custom_mode || !has_tiers || tier() >= 3 || !_owner->checkUpgradeTownHall_UnlockCondition() || isCoolingDown())
        return;
    if (const auto castle = _owner->getTownHallActor(); castle && castle->isUpgrading()) {
        // Nothing can be ordered until the running upgrade ends, so the tactic sleeps exactly that
        // long.
        _cool_down_frame = frame() + castle->getUpgradeRemainFrame();
        return;
    }
    // At the first tier with a cost of 100, 99 mana gives no wish, 100 to 130 a low one and 131 a
    // high one.
    const int spare = mana() - costOfUpgrade(tier()), margin = tier() == 1 ? 30 : 50;
    if (spare >= 0) _desirity = spare > margin ? LogicAIConst::Desirity::high : LogicAIConst::Desirity::low;
}

bool LogicAITactic_UpgradeTownHall::analyzeCustom() {
    if (mana() < costOfUpgrade(tier())) return false;
    return _custom_mode = true;
}

bool LogicAITactic_UpgradeTownHall::analyzeReserver() {
    return tier() < 3 && !_owner->getTownHallActor()->isUpgrading();
}

LogicAITactic::Command LogicAITactic_UpgradeTownHall::makeCommand() {
    coolDown(1.5f);
    return command(LogicAIConst::CommandType::upgrade_townhall);
}

}  // namespace tarnhold
