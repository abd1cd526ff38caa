/*
 * Keeps the order of a co-op deck through each card's view index, which is separate from the slot
 * it has in _cards. changeCardViewIndex sets that index and the mode lock together, so both swaps
 * in changeViewIndex go through it. getViewCards builds the hand anew from the indexes on each
 * call. Init has to run before getConfigSlotCount, which is capped by the deck size stored there.
 */
#include "match/sim/cards/LogicMatchCardDeck_Coop_Pve.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

namespace Config = GameConst::CoopPvE::Config;

void LogicMatchCardDeck_Coop_Pve::Init(LogicMatchBrain& brain) {
    LogicMatchCardDeck::Init(brain);
    _card_deck_max_count = static_cast<int>(brain.getDeckList().size());
}

int LogicMatchCardDeck_Coop_Pve::getUseSlotCount() const {
    return RefCoopPvEConfig::GetIntValue(Config::deck_use_slot_count);
}

int LogicMatchCardDeck_Coop_Pve::getConfigSlotCount() const {
    return std::min(RefCoopPvEConfig::GetIntValue(Config::deck_slot_count), _card_deck_max_count);
}

void LogicMatchCardDeck_Coop_Pve::CalcPopulationMax() {
    _population_max = _owner->getMaxPopulation();
}

// The buffs among the artifacts work through the abilities that bring them.
void LogicMatchCardDeck_Coop_Pve::spawnArtifact(const Shared<LogicMatchCard>& card) {
    const int id = card->getRefId();
    // Both ends of the id range belong to the buffs, so neither of them spawns.
    if (id < Const::ActorID_Coop_Artifact_Hero_Buff || id > Const::ActorID_Coop_Artifact_Tower_Buff)
        LogicMatchCardDeck::spawnArtifact(card);
}

// ---- the hand's order

Shared<LogicMatchCard> LogicMatchCardDeck_Coop_Pve::cardInSlot(int slot) const {
    return slot >= 0 && slot < static_cast<int>(_cards.size()) ? _cards[slot] : nullptr;
}

void LogicMatchCardDeck_Coop_Pve::changeCardViewIndex(int target_index, LogicMatchCard& card) {
    LogicMatchCardDeck::changeCardViewIndex(target_index, card);
    // Indexes start at 0: with a hand of 4, index 3 is unlocked and index 4 is locked.
    card.setModeLockCondition(target_index >= getUseSlotCount() ? 1 : 0);
}

void LogicMatchCardDeck_Coop_Pve::changeViewIndex(int change_index, int target_index, int set_target_view_index) {
    const Shared<LogicMatchCard> moved = cardInSlot(target_index);
    if (!moved) return;
    const Shared<LogicMatchCard> target = cardInSlot(change_index);
    if (set_target_view_index == -1) set_target_view_index = target ? target->getViewIndex() : change_index;
    // This has to come before the next call, which overwrites the view index read here. With moved
    // at 5 and target at 1, target goes to 5 and then moved to 1.
    if (target) changeCardViewIndex(moved->getViewIndex(), *target);
    changeCardViewIndex(set_target_view_index, *moved);
    addViewRevision();
}

const LogicMatchCardDeck::Cards& LogicMatchCardDeck_Coop_Pve::getViewCards() const {
    // Other teams get their raw slots, neither sorted nor padded.
    if (_owner->getTeamType() != 0) return _cards;
    const int hand = getUseSlotCount();
    // The list is a shared member, so the next call overwrites what an earlier one returned.
    _list_view_cards.clear();
    for (const auto& card : getCards(getConfigSlotCount()))
        if (card && card->getViewIndex() < hand) _list_view_cards.push_back(card);
    std::ranges::stable_sort(_list_view_cards, {}, [](const auto& card) { return card->getViewIndex(); });
    if (static_cast<int>(_list_view_cards.size()) < hand) _list_view_cards.resize(hand);
    return _list_view_cards;
}

}  // namespace tarnhold
