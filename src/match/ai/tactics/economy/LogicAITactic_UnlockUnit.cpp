/*
 * Chooses the next card for a bot to unlock. Without a graph, analyze() first checks mana, free
 * slots and mines, then picks a card and rates how pressing it is by comparing both decks. A graph
 * may name a card through SetUnlockUnit() beforehand; analyzeCustom() keeps that target and looks
 * for one itself just when there is none. Both ways leave their choice in _unlock_target_unit,
 * from which the inherited makeCommand() builds the order.
 */
#include "match/ai/tactics/economy/LogicAITactic_UnlockUnit.h"

#include "match/ai/module/LogicAIReference.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void LogicAITactic_UnlockUnit::SetUnlockUnit(int ref_id, int actor_type) {
    _unlock_target_unit = ai::anyOf(broughtThat([&](const RefActor& card) {
        const bool is_meant = ref_id == 0 ? card.tier == tier() : card.id == ref_id;
        // Without a given type, spells are the one group that must be marked for bots; with a
        // given type, each card must be.
        const bool is_of_type = actor_type == any_type ? card.type != Const::ActorType_Spell || isForBots(card)
                                                       : card.type == actor_type && isForBots(card);
        return is_meant && is_of_type && card.tier != 0 && card.tier <= tier() && !isInDeck(card);
    }));
}

void LogicAITactic_UnlockUnit::analyze() {
    constexpr int least_mana = 40;
    reset();
    if (_custom_mode || isCoolingDown() || !hasNews()) return;
    if (mana() < least_mana || ai::unlockCount(deck()) >= LogicAIConst::deck_slots) return;
    // Mines come first: one at the first tier, three from the second on, except on the 3v3 map.
    if (!is3v3MapStyle() && status().getAllyMineCount() < (tier() == 1 ? 1 : 3)) return;
    _unlock_target_unit = ChooseUnlockUnit();
    // The price is known only once a card is chosen. If it is too high, no wish is made and no
    // cool-down starts.
    if (!_unlock_target_unit || mana() < _unlock_target_unit->unlock_cost) return;
    _desirity = desirityOfAnother();
    coolDown(1);
}

// It keeps up with the opponent, has one card at the first tier and three at the second, and one more when it is at ease.
int LogicAITactic_UnlockUnit::desirityOfAnother() const {
    using namespace LogicAIConst::Desirity;
    const int count = ai::unlockCount(deck());
    // From the third tier on the due number is the bot's own count, so just the opponent's lead or
    // being at ease can make the wish high.
    const int due = tier() == 1 ? 1 : tier() == 2 ? 3 : count;
    if (count < ai::unlockCount(opponentDeck()) || count < due) return high;
    if (count > due) return none;
    const bool at_ease = !status().isEnemyTargetOurBuilding() && status().getAllyMineCount() >= (tier() == 1 ? 2 : 3);
    return at_ease ? high : low;
}

bool LogicAITactic_UnlockUnit::analyzeCustom() {
    beginCustom();
    if (!_unlock_target_unit) _unlock_target_unit = ChooseUnlockUnit_CurrentTier();
    if (!_unlock_target_unit) coolDown(1);
    return want(_unlock_target_unit != nullptr);
}

bool LogicAITactic_UnlockUnit::isNewUnit(const RefActor& card) const {
    using namespace Const;
    constexpr int too_subtle[] = {ActorID_Bomber, ActorID_Trickster, ActorID_Rhinoceros, ActorID_CarrierShip,
                                  ActorID_GoblinPlunderer};
    return card.type == ActorType_Character && card.tier != 0 && card.tier <= tier() &&
           std::ranges::count(too_subtle, card.id) == 0 && !isInDeck(card);
}

Row<RefActor> LogicAITactic_UnlockUnit::ChooseUnlockUnit() const {
    // The opponent's deck must have a hero, as it is read without a test.
    const LogicMatchCard& rival = *opponentDeck().getHero();
    const bool fears_splash = ai::unlockCount(deck()) == 0 && rival.getRefActor()->hit_effect_range > IntFloat::zero;
    const Rows<RefActor> cards = broughtThat([&](const RefActor& card) {
        // At difficulty 0 the choice stays within the first tier.
        return isNewUnit(card) && (getDifficulty() != 0 || card.tier <= 1) &&
               !(fears_splash && rival.CalcAttackPower() > candidate(card).CalcHp());
    });
    if (ai::unlockCount(opponentDeck()) == 0) return ai::anyOf(cards);
    // A card counts by its best single match, not by the sum: ratios of 80 and 30 beat 60 and 60.
    return ai::greatest(cards, [&](const Row<RefActor>& card) {
        const LogicMatchCard answer = candidate(*card);
        int best = 0;
        for (const Card& theirs : opponentDeck().getCards())
            if (theirs && theirs->isCharacter())
                best = std::max(best, LogicAIReference::calcCounterRatio(*theirs, answer));
        return best;
    });
}

// One against which the opponent's newest card is of little use.
Row<RefActor> LogicAITactic_UnlockUnit::ChooseUnlockUnit_CurrentTier() const {
    const Rows<RefActor> cards =
        broughtThat([&](const RefActor& card) { return isNewUnit(card) && card.tier == tier(); });
    const auto newest = RefDataManager::GetRefData<RefActorCounter>(opponentDeck().GetLastAddedCard());
    if (!newest) return ai::anyOf(cards);
    const int answers[] = {newest->ineffective_actor_ref_id1, newest->ineffective_actor_ref_id2,
                           newest->ineffective_actor_ref_id3, newest->ineffective_actor_ref_id4,
                           newest->ineffective_actor_ref_id5};
    // The first match in the order of the brought cards wins, whatever its place among the five
    // answers. Null makes analyzeCustom() cool down.
    const auto found =
        std::ranges::find_if(cards, [&](const auto& card) { return std::ranges::count(answers, card->id) > 0; });
    return found == cards.end() ? nullptr : *found;
}

// As it would be in the deck.
LogicMatchCard LogicAITactic_UnlockUnit::candidate(const RefActor& card) const {
    // The index is -1 because the card has no slot yet; its values come from the owner's own item.
    return {&deck(), -1, _owner->getOwner().FindBattleCardItem(card.id)};
}

}  // namespace tarnhold
