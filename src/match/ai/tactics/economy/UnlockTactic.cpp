/*
 * Holds the card that a bot means to unlock and turns it into an order. Derived tactics filter the
 * brought cards through broughtThat() and store their choice; reset() drops it.
 */
#include "match/ai/tactics/economy/UnlockTactic.h"

#include "match/ai/commands/GrowthCommands.h"

namespace tarnhold {

bool UnlockTactic::analyzeReserver() {
    return _unlock_target_unit && !LogicAICommand_Unlock_Unit::isFullSlot(deck()) && !isInDeck(*_unlock_target_unit);
}

LogicAITactic::Command UnlockTactic::makeCommand() {
    // Without a target there is no order, and no cool-down starts either.
    if (!_unlock_target_unit) return nullptr;
    coolDown(1);
    return command(LogicAIConst::CommandType::unlock_unit, Param::Create(_unlock_target_unit->id));
}

void UnlockTactic::reset() {
    LogicAITactic::reset();
    _unlock_target_unit = nullptr;
}

Rows<RefActor> UnlockTactic::broughtThat(const std::function<bool(const RefActor&)>& fits) const {
    Rows<RefActor> cards;
    for (const auto& item : _owner->getDeckList())
        if (item->isKnown() && fits(*item->ref_data())) cards.push_back(item->ref_data());
    return cards;
}

bool UnlockTactic::isForBots(const RefActor& card) {
    // A card without pick data, or with -1 there, is not meant for bots.
    return card.ref_ai_card_pick && card.ref_ai_card_pick->ai_unlock_card != -1;
}

void UnlockTactic::beginCustom() {
    _custom_mode = true;
    if (_unlock_target_unit && isInDeck(*_unlock_target_unit)) _unlock_target_unit = nullptr;
}

}  // namespace tarnhold
