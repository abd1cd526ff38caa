/*
 * Answers the lane with the highest score: makeCommand picks that lane, asks getSelectCard for one
 * card that counters its strongest kind of enemy, and may add the hero. getSelectCard chooses from
 * the list that counterCards filters for kind and price. cellAgainst then turns the first card's
 * range into one cell, which the whole squad shares. A null command means that there is nothing to
 * do.
 */
#include "match/ai/coop/LogicCoopAITactic_NormalDefense.h"

#include "match/actors/kinds/LogicTownHall.h"
#include "match/ai/tactics/army/Deployment.h"

namespace tarnhold {

LogicAITactic::Command LogicCoopAITactic_NormalDefense::makeCommand() {
    constexpr int whole_columns = AIConst::ProcessType::Coop_NormalOffense;
    LogicCoopAIFieldStatus& lanes = LogicCoopAIModule::of(*_owner).getCoopAIFieldStatus();
    const std::vector<ai::ByKind<int>> scores = lanes.scoreLanes(whole_columns);
    const auto worst = std::ranges::max_element(scores, {}, ai::totalOf);
    if (ai::totalOf(*worst) <= 0) return nullptr;
    // A lane is found by the index of its score, so cells() and scoreLanes() have to keep the same
    // order.
    const auto& lane = lanes.cells()[worst - scores.begin()];

    Cards cards;
    if (const Card counter = getSelectCard(lane.getTargetActors(whole_columns, opponents()), *worst))
        cards.push_back(counter);
    // The hero can go without a counter. Its own range then sets the position, since it becomes
    // the first card.
    if (isHeroWaiting(ai::fresh_hero_hp_ratio)) cards.push_back(hero());
    if (cards.empty()) return nullptr;
    const IntVector2 position = cornerOf(cellAgainst(*lane.getTargetActor(whole_columns, opponents()), *cards.front()));
    ParamList list;
    for (const Card& card : cards) list.push_back(Param::Create(card->getIndex(), position));
    return squadCommand(std::move(list));
}

// Those that can be paid now, up to the first gap in the hand.
LogicAITactic::Cards LogicCoopAITactic_NormalDefense::counterCards(int kind) const {
    Cards cards = deck().getViewCards();
    // Pads a short hand with empty cards. The erase below cuts at the first of them, so the filter
    // meets no empty card to dereference.
    cards.resize(deck().getUseSlotCount() + 1);
    cards.erase(std::ranges::find(cards, Card()), cards.end());
    return ai::allThat(cards, [&](const Card& card) {
        const auto& pick = card->getRefActor()->ref_ai_card_pick;
        return card->isCharacter() && !card->isLock() && _owner->canConsumeMana(card->getTrainingCost()) && pick &&
               ai::counters(*pick, kind);
    });
}

// A sturdy one; of frail ones, one that is out of reach of what fells swarms.
LogicAITactic::Card LogicCoopAITactic_NormalDefense::getSelectCard(const LogicActorList& targets,
                                                                   const ai::ByKind<int>& scores) const {
    // On a tie the first kind wins. A lone counter is taken below without a look at its grade or
    // the targets.
    const Cards cards = counterCards(static_cast<int>(std::ranges::max_element(scores) - scores.begin()));
    if (cards.size() == 1) return cards.front();
    const Cards sturdy = ai::allThat(
        cards, [](const Card& card) { return card->getRefActor()->ref_ai_card_pick->hp_grade >= ai::sturdy_grade; });
    if (!sturdy.empty()) return ai::anyOf(sturdy);
    return ai::anyOf(ai::allThat(cards, [&](const Card& card) {
        // A frail card is judged as a swarm of its own element. Targets without pick data rule
        // nothing out.
        const int own_kind = card->getRefActor()->is_air_unit ? ai::Kind::air_weenie : ai::Kind::ground_weenie;
        return std::ranges::none_of(targets, [&](const LogicActor* target) {
            const auto& pick = target->getRefData().ref_ai_card_pick;
            return pick && ai::counters(*pick, own_kind);
        });
    }));
}

// The card's range below the target, as far as the castle's ground allows.
IntVector2 LogicCoopAITactic_NormalDefense::cellAgainst(const LogicActor& target, const LogicMatchCard& card) const {
    const LogicTownHall& castle = *_owner->getTownHallActor();
    const IntVector2 home = ai::cellOf(castle), at = ai::cellOf(target);
    const int aside = (castle.getUnitSpawnRange() * IntFloat(0.7)).toInt();
    const int row = toInt32(std::max(1.0f, at.y - card.getRefActor()->attack_range.toFloat()));
    // With home.x 10 and aside 7, a target at x 20 gives 17, if the grid is that wide.
    return {std::min({std::max({at.x, home.x - aside, 0}), home.x + aside, Const::GridCountX - 1}),
            std::min({row, home.y + castle.getUnitSpawnRange().toInt(), Const::GridCountY - 1})};
}

}  // namespace tarnhold
