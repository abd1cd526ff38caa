/*
 * Turns what the lanes leave open into spawn commands. Each lane's scores become a budget by kind,
 * the budget is shared among the cards that counter those kinds, the shares become whole units,
 * and the units are placed along a curve below the lane's foremost target. A state other than the
 * default must be set before the command is made, since both the scores and the target depend on
 * it.
 */
#include "match/ai/coop/LogicCoopAITactic_CoopDefense.h"

namespace tarnhold {

LogicAITactic::Command LogicCoopAITactic_CoopDefense::makeCommand() {
    LogicCoopAIFieldStatus& lanes = partner().getCoopAIFieldStatus();
    const std::vector<ai::ByKind<int>> scores = lanes.scoreLanes(_state);
    const int total_score = ai::sumOf(scores, ai::totalOf);
    if (!hasMana() || total_score <= 0) return nullptr;

    ParamList list;
    bool is_hero_planned = false;
    for (const auto& lane : lanes.cells()) {
        const ai::ByKind<int> budget = budgetFor(scores[lane.index()], total_score);
        Plan plan;
        for (const Card& card : candidates()) {
            // The hero goes to the first lane in need, whatever it counters.
            const bool is_due = card->isHero() && !is_hero_planned && ai::totalOf(scores[lane.index()]) > 0;
            is_hero_planned |= is_due;
            if (const int mana = manaFor(*card, budget); is_due || mana > 0)
                plan.emplace_back(lane.index(), mana, card);
        }
        buildSpawnCards(list, lane, getRealSpawnCardList(std::move(plan), ai::totalOf(budget)));
    }
    return squadCommand(std::move(list));
}

LogicAITactic::Cards LogicCoopAITactic_CoopDefense::candidates() const {
    Cards cards;
    // The hero is listed without a look at what it counters, since a lane in need takes it anyway.
    if (hero()->hp_ratio() >= manager().ai_can_deploy_hero_hp_ratio && hero()->state() != Const::HeroState_InField &&
        hero()->getRefActor()->ref_ai_card_pick)
        cards.push_back(hero());
    for (const Card& card : manager().getHandUnits())
        if (const auto& pick = card->getRefActor()->ref_ai_card_pick; pick && ai::firstCounteredKind(*pick) != -1)
            cards.push_back(card);
    return cards;
}

ai::ByKind<int> LogicCoopAITactic_CoopDefense::budgetFor(ai::ByKind<int> scores, int total_score) const {
    constexpr int most_mana = 10000;  // whatever a configuration says: each unit becomes an entry of a list
    const LogicCoopAIManager& tuning = partner().getCoopAIManager();
    // With 100 mana, a total of 400 and a multiplier of 0.5, the lesser is 0.25; a correction of
    // 1.5 makes it 0.375, so a score of 200 gets 75. The correction comes after the minimum, so
    // budgets can add up to more than the mana at hand.
    const float factor =
        tuning.level_correction * std::min(tuning.mana_spend_defense_multiplier, ai::quotient(mana(), total_score));
    for (int& score : scores) score = std::clamp(toInt32(factor * score), 0, most_mana);
    return scores;
}

int LogicCoopAITactic_CoopDefense::manaFor(const LogicMatchCard& card, const ai::ByKind<int>& budget) const {
    const RefAiCardPick& pick = *card.getRefActor()->ref_ai_card_pick;
    int mana = 0;
    // The kinds that a card counters add up: from a budget of 80, a weight of 1 in a sum of 4
    // earns 20.
    for (int kind = 0; kind < ai::Kind::count; ++kind)
        if (ai::counters(pick, kind))
            mana +=
                toInt32(budget[kind] * (pick.GetTierWeight(tier()) / manager().getAIWeightSumByAIType(kind, tier())));
    return mana;
}

// The cheapest cards first, until the lane's budget is spent.
ai::CardShares LogicCoopAITactic_CoopDefense::getRealSpawnCardList(Plan plan, int budget) {
    if (plan.size() == 1) return {{plan[0].matchCard, toInt32(ai::quotient(plan[0].totalCost, plan[0].trainingCost))}};
    std::ranges::stable_sort(plan, {}, &SpawnCardData::trainingCost);
    ai::CardShares units;
    for (const SpawnCardData& entry : plan) {
        const int count = ai::roughCount(entry.totalCost, entry.trainingCost);
        // From a budget of 100, two units at 30 leave 40; one at 50 no longer fits, gets 40 / 50 =
        // 0 and ends the list.
        const bool is_last = budget < entry.trainingCost * count;
        units.push_back({entry.matchCard, is_last ? budget / entry.trainingCost : count});
        if (is_last) break;
        budget -= entry.trainingCost * count;
    }
    // The order by cost has served its purpose; from here on the units go by card id.
    std::ranges::stable_sort(units, {}, [](const ai::CardShare& share) { return share.card->getRefId(); });
    return units;
}

void LogicCoopAITactic_CoopDefense::buildSpawnCards(ParamList& list, const LogicCoopAIFieldStatus_Cell& lane,
                                                    const ai::CardShares& units) const {
    const Ptr<LogicActor> target = lane.getTargetActor(_state, opponents());
    for (const auto& [card, count] : units) {
        if (!target || count < 1) continue;
        const ai::SpawnCurve curve = getSpawnPosition(*target, *card);
        // Three units stand at 1/3, 2/3 and 1 of the curve, so the last is at its end.
        for (int unit = 1; unit <= count; ++unit)
            list.push_back(Param::Create(card->getIndex(), curve.at(ai::quotient(unit, count))));
    }
}

// Across the free cells of the two rows that lie the card's range below the target, or farther.
ai::SpawnCurve LogicCoopAITactic_CoopDefense::getSpawnPosition(const LogicActor& target,
                                                               const LogicMatchCard& card) const {
    const IntVector2 at = ai::cellOf(target);
    IntVector2 start = at, end;
    int range = card.getRefActor()->attack_range.toInt();
    // For a target at (12, 20) and a range of 5, the first pass looks at columns 7 to 17 of rows
    // 15 and 16. If all are free, start is (7, 15) and end (17, 16). While start is still the
    // target's own cell, the next pass looks 2 cells farther down and to each side.
    for (int pass = 0; pass < 10 && (start == at || end == at); ++pass, range += 2) {
        const int row = std::max(at.y - range, 0);
        for (int x = std::max(at.x - range, 0); x <= std::min(at.x + range, Const::GridCountX - 1); ++x) {
            for (int y = row; y <= std::min(row + 1, Const::GridCountY - 1); ++y) {
                if (!maker().canSpawn(card, x, y)) continue;
                if (x + y < start.x + start.y) start = {x, y};
                if (x + y > end.x + end.y) end = {x, y};
            }
        }
    }
    return {pointOf(start), pointOf({end.x, start.y}), pointOf(end)};
}

}  // namespace tarnhold
