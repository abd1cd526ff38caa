/*
 * Answers a Coop_Berserker on the opposing team with units that can outlast its blows. The boss's
 * attack power picks the cards, the units already fielded and the levels set the mana, and each
 * card's tier weight sets its share. Without such a boss there is no command.
 */
#include "match/ai/coop/LogicCoopAITactic_DefenseBerserk.h"

#include "match/actors/kinds/LogicTownHall.h"

namespace tarnhold {

LogicAITactic::Command LogicCoopAITactic_DefenseBerserk::makeCommand() {
    const Ptr<LogicActor> boss =
        _owner->getField().FindActor_ActorRefID(_owner->getOpponentTeamType(), Const::ActorID_Coop_Berserker);
    if (!boss) return nullptr;
    const IntFloat blow = boss->getRefBasePower()->attack_power;
    // Against a blow of 300, cards need more than 600 hit points; if none qualifies, more than 300
    // will do.
    Cards cards = getSpawnCards(IntFloat::two * blow);
    if (cards.empty()) cards = getSpawnCards(blow);
    // The order matters: buildSpawnCards rounds up for the first card, so that has to be the
    // cheapest.
    std::ranges::stable_sort(cards, {}, [](const Card& card) { return card->getTrainingCost(); });
    return squadCommand(buildSpawnCards(cards, calcUseMana(*boss)));
}

LogicAITactic::Cards LogicCoopAITactic_DefenseBerserk::getSpawnCards(IntFloat damage) const {
    const auto holds = [&](const Card& card) {
        const auto& pick = card->getRefActor()->ref_ai_card_pick;
        return pick && pick->anti_ground >= 1 && card->CalcHp() > damage;
    };
    Cards cards = ai::allThat(manager().getHandUnits(), holds);
    // The hero can qualify by its present hit points even if its card fails the test for units.
    if (hero()->state() != Const::HeroState_InField && hero()->can_spawn() && (hero()->hp() > damage || holds(hero())))
        cards.insert(cards.begin(), hero());
    return cards;
}

// What the team's units lack of 400, and a tenth more for each level that the boss is above the castles.
int LogicCoopAITactic_DefenseBerserk::calcUseMana(const LogicActor& boss) const {
    constexpr int enough = 400;
    const int fielded = ai::sumOf(ownActors(), [](const LogicActor* actor) {
        return actor->isCharacter() && !actor->isDead() && !actor->isReturning() ? actor->getRefData().training_cost
                                                                                 : 0;
    });
    const int castle_levels = _owner->getUserBrain()->getUserData()->castle_level + _owner->getUserData()->castle_level;
    // With 150 fielded, a boss of level 12 and castles of 9 and 11, this is (2 * 0.1 + 1) * 250 =
    // 300.
    return toInt32(((boss.getMatchCard()->getLevel() - castle_levels * 0.5f) * 0.1f + 1) * (enough - fielded));
}

LogicAITactic::ParamList LogicCoopAITactic_DefenseBerserk::buildSpawnCards(const Cards& cards, int total_mana) const {
    const IntVector2 home = ai::cellOf(*_owner->getTownHallActor());
    const Float2 start = pointOf(home + IntVector2(-6, 6)), end = pointOf(home + IntVector2(6, 6));
    const auto weightOf = [&](const Card& card) { return ai::tierWeight(*card->getRefActor(), tier()); };
    const float weights = ai::sumOf(cards, weightOf);

    ParamList list;
    for (const Card& card : cards) {
        const int mana = toInt32(ai::quotient(weightOf(card), weights) * total_mana);
        const float units = ai::quotient(mana, card->getTrainingCost());
        // For the first card 1.2 units become 2; for the others 1.4 become 1 and 2.5 become 2. The
        // hero is one, whatever its share.
        const int count = card->isHero() ? 1 : toInt32(card == cards.front() ? std::ceil(units) : roundHalfEven(units));
        for (int unit = 1; unit <= count; ++unit) {
            // A lone unit stands in the middle; several spread towards the right end and shift by
            // random rows.
            Float2 place = lerp(start, end, count == 1 ? 0.5f : ai::quotient(unit, count));
            if (count > 1) place.y += grid().size_y().toFloat() * Util::IntRandom(-1, 1);
            list.push_back(Param::Create(card->getIndex(), IntVector2(place)));
        }
    }
    return list;
}

}  // namespace tarnhold
