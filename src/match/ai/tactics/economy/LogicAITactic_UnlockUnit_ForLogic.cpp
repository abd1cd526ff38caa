/*
 * Finds a card to unlock for a graph in three attempts: a plain fighter while the opponent has
 * nothing, then a counter for the kind of enemy the deck handles worst, then a card of the highest
 * tier available. analyzeCustom() keeps the choice from call to call while the bot saves mana, and
 * makeCommand() drops it once the order is made, so that the next call chooses afresh.
 */
#include "match/ai/tactics/economy/LogicAITactic_UnlockUnit_ForLogic.h"

namespace tarnhold {
namespace {

constexpr float no_pressure = 999;

}  // namespace

bool LogicAITactic_UnlockUnit_ForLogic::analyzeCustom() {
    beginCustom();
    if (!_unlock_target_unit) _unlock_target_unit = ChooseUnlockUnit();
    // The wish depends on the target alone, and mana just on the result. The order of the two
    // tests also keeps a null target from being read.
    return want(_unlock_target_unit != nullptr) && mana() >= _unlock_target_unit->unlock_cost;
}

LogicAITactic::Command LogicAITactic_UnlockUnit_ForLogic::makeCommand() {
    // The order takes its id from the target, so it must be built before the target is cleared.
    const Command unlock = UnlockTactic::makeCommand();
    _unlock_target_unit = nullptr;
    return unlock;
}

Row<RefActor> LogicAITactic_UnlockUnit_ForLogic::ChooseUnlockUnit() const {
    if (Row<RefActor> first = SelectFirstCard()) return first;
    if (Row<RefActor> counter = selectCounter()) return counter;
    return SelectOthersCard();
}

// Any plain fighter, while the opponent has no card at all.
Row<RefActor> LogicAITactic_UnlockUnit_ForLogic::SelectFirstCard() const {
    constexpr int attacks_anything = 1;
    if (opponentDeck().GetLastAddedCard() != -1) return {};
    return ai::anyOf(broughtThat([](const RefActor& card) {
        return isForBots(card) && card.tier == 1 && card.type == Const::ActorType_Character &&
               card.ai_type == attacks_anything;
    }));
}

ai::ByKind<float> LogicAITactic_UnlockUnit_ForLogic::CalcMyActionScroe(const LogicAIModule& bot) {
    // The order must be that of the kinds 0 to 3, since the kind is the index here.
    static constexpr std::array actionScore{
        &RefAiCardPick::GetGroundWeenieActionScore, &RefAiCardPick::GetGroundNotWeenieActionScore,
        &RefAiCardPick::GetAirWeenieActionScore, &RefAiCardPick::GetAirNotWeenieActionScore};
    Rows<RefAiCardPick> picks;
    for (const Card& card : bot.getCardDeck().getCards())
        if (card && card->getIndex() < LogicAIConst::deck_slots && card->getRefActor()->ref_ai_card_pick)
            picks.push_back(card->getRefActor()->ref_ai_card_pick);
    const float weights = ai::sumOf(picks, [&](const auto& pick) { return pick->GetTierWeight(bot.getTier()); });

    ai::ByKind<float> scores{};
    // If the weights add up to 0, as with no rated card in the deck, all scores stay 0. The stable
    // sort in selectCounter() then begins with kinds 0 and 1.
    for (int kind = 0; kind < ai::Kind::count && weights > 0; ++kind) {
        const float pressure = bot.getAIManager().calcPlayerWeightSum(kind);
        for (const auto& pick : picks) scores[kind] += (*pick.*actionScore[kind])(bot.getTier(), weights, pressure);
        // Parts of 300 and 900 make 1200, which is cut to 999 and so reads as no pressure.
        scores[kind] = std::min(scores[kind], no_pressure);
    }
    return scores;
}

// Against the weakest kind, or else against the second weakest.
Row<RefActor> LogicAITactic_UnlockUnit_ForLogic::selectCounter() const {
    const ai::ByKind<float> scores = CalcMyActionScroe(*_owner);
    ai::ByKind<int> kinds{0, 1, 2, 3};
    std::ranges::stable_sort(kinds, {}, [&](int kind) { return scores[kind]; });
    for (const int kind : {kinds[0], kinds[1]}) {
        // The kinds are sorted upwards, so once one is at the cap the next is too.
        if (scores[kind] >= no_pressure) break;
        const Rows<RefActor> cards = broughtThat([&](const RefActor& card) {
            // isForBots() has to come first: it makes sure that ref_ai_card_pick, read below, is
            // there.
            return isForBots(card) && card.type != Const::ActorType_Spell && card.tier == tier() && !isInDeck(card) &&
                   ai::counterProduct(*card.ref_ai_card_pick, kind) > 0;
        });
        if (cards.empty()) continue;
        return ai::greatest(cards, [&](const Row<RefActor>& card) {
            const RefAiCardPick& pick = *card->ref_ai_card_pick;
            // Two decimals count in the comparison: 1.251 and 1.254 both become 125, a tie.
            return toInt32((ai::isWeenie(kind) ? pick.anti_weenie : pick.anti_non_weenie) * 100);
        });
    }
    return {};
}

// The first of the highest tier, even if the deck has it.
Row<RefActor> LogicAITactic_UnlockUnit_ForLogic::SelectOthersCard() const {
    return ai::greatest(broughtThat([&](const RefActor& card) {
                            return isForBots(card) && card.type != Const::ActorType_Spell && card.tier <= tier();
                        }),
                        [](const Row<RefActor>& card) { return card->tier; });
}

}  // namespace tarnhold
