/*
 * Holds the arithmetic for weighing a lane, turning mana into unit counts and placing units on a
 * curve. The mana shares of several cards become counts in place, so a CardShare changes its
 * meaning from mana to units on the way.
 */
#include "match/ai/tactics/army/Deployment.h"

namespace tarnhold::ai {

IntFloat reachOf(const LogicMatchCard& card) {
    return card.getRefId() == Const::ActorID_GoblinAssault ? card.getRefActorBasePower()->param1
                                                           : card.getRefActor()->attack_range;
}

ByKind<int> actionScores(const LogicAIModule& bot, const BotLane& lane) {
    const LogicField& field = bot.getField();
    ByKind<int> opponents{}, defenders{};
    bot.getAIManager().addOpponentsManaCost(opponents,
                                            lane.getTargetActors(field.getOpponentActorList(bot.getTeamType())));
    bot.getAIManager().addDefenderManaCost(defenders, lane.getDefenseActors(field.getActorList(bot.getTeamType())));
    return uncovered(opponents, defenders);
}

int roughCount(int mana, int cost) {
    return toInt32(roundHalfEven(quotient(Util::IntRandom(7, 13) * 0.1f * mana, cost)));
}

void countUnits(CardShares& shares, int least_count) {
    int left = sumOf(shares, [](const CardShare& share) { return share.amount; });
    for (CardShare& share : shares) {
        const int cost = share.card->getRefActor()->training_cost;
        // With 100 and 80 mana, both cards costing 20, a roll of 12 buys 6 of the first for 120;
        // the last gets 60 / 20 = 3. Only the last ignores least_count.
        share.amount = &share == &shares.back() ? toInt32(quotient(left, cost))
                                                : std::max(least_count, roughCount(share.amount, cost));
        left -= cost * share.amount;
    }
}

IntVector2 SpawnCurve::at(float t) const {
    // A cubic Bezier curve with both control points in the middle: t = 0.5 weighs start and end
    // 0.125 each, middle 0.75.
    const float u = 1 - t;
    return IntVector2(start * (u * u * u) + middle * (3 * u * u * t) + middle * (3 * u * t * t) + end * (t * t * t));
}

}  // namespace tarnhold::ai
