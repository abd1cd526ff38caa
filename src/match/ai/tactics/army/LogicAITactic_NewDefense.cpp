/*
 * Defends all lanes in one command. Each lane is scored by the enemy mana its defenders leave
 * open, split by kind; the scores are scaled to the mana at hand, turned into cards and counts,
 * and laid along a curve near the lane's target. The lane status must be updated before scoring.
 */
#include "match/ai/tactics/army/LogicAITactic_NewDefense.h"

namespace tarnhold {

LogicAITactic::Command LogicAITactic_NewDefense::makeCommand() {
    if (!hasMana()) return nullptr;
    LogicAIFieldStatus_Defense& lanes = *_owner->getAIFieldStatusDefense();
    lanes.updateFieldStatus();
    std::vector<ai::ByKind<int>> scores;
    // Scores are stored in the order of the lanes and read back by lane.index(), so the two must
    // agree.
    for (const auto& lane : lanes.cells()) scores.push_back(ai::actionScores(*_owner, lane));
    const int total_score = ai::sumOf(scores, ai::totalOf);
    // With nothing left open there is nothing to do, and calcUseMana would divide by zero.
    if (total_score < 1) return nullptr;

    // Of equal lanes the first one counts as worst.
    const auto worst_lane = std::ranges::max_element(scores, {}, ai::totalOf) - scores.begin();
    ParamList list;
    for (const auto& lane : lanes.cells()) {
        ai::CardShares units = calcUseCards(calcUseMana(scores[lane.index()], total_score));
        // The hero is added after the mana is shared out, so no unit loses its share to him.
        if (lane.index() == worst_lane && isHeroWaiting(ai::fresh_hero_hp_ratio)) units.push_back({hero(), 1});
        buildSpawnCards(list, lane, units);
    }
    SortToParamList(list);
    return squadCommand(std::move(list));
}

ai::ByKind<int> LogicAITactic_NewDefense::calcUseMana(ai::ByKind<int> scores, int total_score) const {
    // The cap keeps all lanes together within the mana: 100 mana for a total of 200 cuts a
    // multiplier of 1.5 to 0.5, and a score of 60 gets 30.
    const float factor = std::clamp(manager().getManaSpendMultiplier(tier()), 0.0f, ai::quotient(mana(), total_score));
    for (int& score : scores) score = toInt32(score * factor);
    return scores;
}

// The mana against a kind goes to the hand's best counters, by their weights.
ai::CardShares LogicAITactic_NewDefense::calcUseCards(const ai::ByKind<int>& mana) const {
    const ai::ByKind<float> best = manager().getVaildCompareValue(tier());
    ai::CardShares shares;
    for (const Card& card : manager().getVaildCardByAIType()) {
        int sum = 0;
        // A card that counters several kinds collects a share from each. With a weight of 1 in a
        // sum of 4 it gets 20 of 80 mana.
        for (int kind = 0; kind < ai::Kind::count; ++kind)
            if (manager().getVaildValueByCard(*card, tier(), kind) >= best[kind])
                sum += toInt32(ai::tierWeight(*card->getRefActor(), tier()) /
                               manager().getAIWeightSumByAIType(kind, tier()) * mana[kind]);
        if (sum >= 1) shares.push_back({card, sum});
    }
    // A lone card is rounded up, so 50 mana at a cost of 30 makes 2 units. An empty hand passes
    // through countUnits unchanged.
    if (shares.size() != 1)
        ai::countUnits(shares, 1);
    else
        shares[0].amount =
            toInt32(std::ceil(ai::quotient(shares[0].amount, shares[0].card->getRefActor()->training_cost)));
    return shares;
}

void LogicAITactic_NewDefense::buildSpawnCards(ParamList& list, const ai::BotLane& lane,
                                               const ai::CardShares& units) const {
    const Ptr<LogicActor> target = lane.getTargetActor(opponents());
    for (const auto& [card, count] : units) {
        if (!target || count < 1) continue;
        const ai::SpawnCurve curve = getSpawnPosition(*target, *card);
        // A single unit stands at the middle of the curve; four stand at 0.25, 0.5, 0.75 and 1.
        for (int unit = 1; unit <= count; ++unit)
            list.push_back(Param::Create(card->getIndex(), curve.at(count == 1 ? 0.5f : ai::quotient(unit, count))));
    }
}

// Across the free cells between the target and the castle, as far from it as the card can shoot.
ai::SpawnCurve LogicAITactic_NewDefense::getSpawnPosition(const LogicActor& target,
                                                          const LogicMatchCard& attacker) const {
    const IntVector2 at = ai::cellOf(target);
    IntVector2 far = at, near = at;
    int range = ai::reachOf(attacker).toInt();
    if (range > 0) range += 2;
    // Each pass looks two cells wider, ten times at most. At range 0 the first pass covers no
    // rows. If no free cell turns up, all three points stay on the target's own cell.
    for (int pass = 0; pass < 10 && (far == at || near == IntVector2::zero); ++pass, range += 2) {
        for (int x = std::min(at.x + range, Const::GridCountX - 1); x > std::max(at.x - range, 0); --x) {
            for (int y = std::min(at.y + range, Const::GridCountY - 1); y > at.y; --y) {
                // Far and near go by the sum of column and row, and canSpawn is asked only for a
                // cell that would improve one of them.
                const bool is_farther = x + y > far.x + far.y, is_nearer = x + y < near.x + near.y;
                if ((is_farther || is_nearer) && maker().canSpawn(attacker, x, y)) (is_farther ? far : near) = {x, y};
            }
        }
    }
    // The middle takes its column from near and its row from far: (12, 9) and (6, 7) bend towards
    // (6, 9).
    return {pointOf(far), pointOf({near.x, far.y}), pointOf(near)};
}

// The hero, then the dearest.
void LogicAITactic_NewDefense::SortToParamList(ParamList& list) const {
    // The sort is stable, so units of equal cost keep their order along the curve.
    std::ranges::stable_sort(list, std::greater(), [&](const Param& entry) {
        return entry.i_value == hero()->getIndex() ? INT32_MAX
                                                   : deck().getCards().at(entry.i_value)->getRefActor()->training_cost;
    });
}

}  // namespace tarnhold
