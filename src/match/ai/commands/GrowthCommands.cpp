/*
 * Spends a bot's mana on mines, camps, new cards and town hall tiers, and picks co-op abilities.
 * The base doStep asks checkExecuteCondition first and calls execute only when it holds. execute
 * then looks up the card or slot again and hands the action to the maker, while an ability goes
 * out as a custom event of the owner.
 */
#include "match/ai/commands/GrowthCommands.h"

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/module/LogicAIModule.h"
#include "match/ai/module/LogicPlayEventMaker_AI.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

bool LogicAICommand_Build_Mine::checkExecuteCondition() const {
    // Relies on the deck holding a mine card.
    return checkMana(deck().FindCard(Const::ActorID_Mine)->getTrainingCost());
}

void LogicAICommand_Build_Mine::execute() {
    const auto mine = deck().FindCard(Const::ActorID_Mine);
    const IntVector2 cell = _param.p_value;
    // A cell that can't take the mine is passed over without an event, and the command still
    // counts as done.
    if (maker().canSpawn(*mine, cell.x, cell.y))
        maker().spawnActor(mine, _owner->getOwner().getDominationData().MakeCellPos(cell), cell, 0);
}

bool LogicAICommand_Build_Camp::checkExecuteCondition() const {
    return checkMana(_owner->getTrainingCost(Const::ActorID_Camp));
}

void LogicAICommand_Build_Camp::execute() {
    const auto camp = deck().FindCard(Const::ActorID_Camp);
    // Copied because the snap works on both the cell and the position, and _param should stay as
    // it was given.
    IntVector2 cell = _param.p_value;
    Vector2 position;
    if (maker().snapToSafeDomination(camp, cell, position)) maker().spawnActor(camp, position, cell, 0);
}

bool LogicAICommand_Unlock_Unit::isFullSlot(const LogicMatchCardDeck& deck) {
    return deck.getUnlockedCount() >= RefMatchConfig::GetValueInt(Const::MatchConfig_DeckCount);
}

bool LogicAICommand_Unlock_Unit::IsAlreadyUnit() const {
    return deck().FindCard(_param.i_value) != nullptr;
}

bool LogicAICommand_Unlock_Unit::checkExecuteCondition() const {
    return !isFullSlot(deck()) && checkMana(RefActor::GetActor(_param.i_value)->unlock_cost);
}

void LogicAICommand_Unlock_Unit::execute() {
    const auto item = _owner->getOwner().FindBattleCardItem(_param.i_value);
    const int slot = deck().FindFirstEmptyDeck();
    // Nothing is sent when the player doesn't own the card or no slot is empty (-1).
    if (item && slot != -1) maker().unlockCard(slot, item);
}

int LogicAICommand_Upgrade_TownHall::upgradeCost(int tier) {
    // The tier is the present one: 1 gives the cost of tier 2, 2 that of tier 3, and 3 gives 0.
    if (tier != 1 && tier != 2) return 0;
    return RefMatchConfig::GetValueInt(tier == 1 ? Const::MatchConfig_Upgrade_Tier2_Cost
                                                 : Const::MatchConfig_Upgrade_Tier3_Cost);
}

bool LogicAICommand_Upgrade_TownHall::doStep() {
    // At tier 3 the check below could not succeed any more, so the command reports itself done
    // instead of waiting for ever.
    return _owner->getTier() > 2 || LogicAICommand::doStep();
}

bool LogicAICommand_Upgrade_TownHall::checkExecuteCondition() const {
    return _owner->getTier() < 3 && _owner->checkUpgradeTownHall_UnlockCondition() &&
           !_owner->getTownHallActor()->isUpgrading() && _owner->getBuilderRemain() > 0 &&
           checkMana(upgradeCost(_owner->getTier()));
}

void LogicAICommand_Upgrade_TownHall::execute() {
    maker().upgradeTownHall();
}

void LogicAICommand_SelectAbility::execute() {
    using namespace GameConst::SyncEventCustom;
    _owner->getOwner().reqPlayEvent(SyncConst::Event_Custom,
                                    {makeParamIValue(Type::select_ability_end, _param.i_value)});
}

}  // namespace tarnhold
