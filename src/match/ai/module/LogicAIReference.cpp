/*
 * Scores how well one card fights another, and what an actor on the field is worth.
 * calcCounterRatio makes a Duelist of each card, settles the pairs that need no fight, and leaves
 * the others to duelRatio, which picks a rule by attack range and splash.
 */
#include "match/ai/module/LogicAIReference.h"

#include <optional>

#include "match/actors/core/LogicActor.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {
namespace {

struct Duelist {
    explicit Duelist(const LogicMatchCard& card)
        : row(*card.getRefActor()), hp(card.CalcHp()), power(card.CalcAttackPower()) {}
    bool isRanged() const { return row.attack_range > IntFloat::zero; }
    bool splashes() const { return row.hit_effect_range > IntFloat::zero; }

    const RefActor& row;
    IntFloat hp, power;
};

bool isNoAnswer(const RefActor& defender, const RefActor& attacker) {
    constexpr int ignores_units = 2;
    const bool misses =
        attacker.can_attack_air_unit ? attacker.is_air_unit && !attacker.can_attack_ground_unit : defender.is_air_unit;
    return misses || attacker.ai_type == ignores_units || attacker.transport_actor_id != 0;
}

// Returns none when the attacker has no chance.
std::optional<int> duelRatio(const Duelist& defender, const Duelist& attacker) {
    const bool falls_at_once = attacker.hp < IntFloat::two * defender.power;
    if (defender.isRanged()) {
        if (!defender.splashes() && attacker.row.attack_range >= defender.row.attack_range) return 150;
        if (falls_at_once) return {};
        // At least two hits' worth of health is left here, so the least result is 130; 1000 health
        // against a power of 200 gives 5 * 5 + 120 = 145.
        return (attacker.hp / defender.power).toInt() * 5 + 120;
    }
    if (defender.row.attack_range < IntFloat::zero) return 100;
    if (attacker.splashes()) return IntFloat::two * attacker.power >= defender.hp ? std::optional(150) : std::nullopt;
    if (attacker.isRanged())
        return defender.hp < IntFloat::fromInt(4) * attacker.power ? std::optional(115) : std::nullopt;
    if (falls_at_once) return {};
    const IntFloat attacker_needs = defender.hp / (attacker.power * attacker.row.attack_cool_time);
    const IntFloat defender_needs = attacker.hp / (defender.power * defender.row.attack_cool_time);
    // Needs of 3 for the attacker and 5 for the defender give 112, the reverse gives 88, and equal
    // needs give 90.
    return attacker_needs < defender_needs ? (defender_needs - attacker_needs).toInt() + 110
                                           : 90 - (attacker_needs - defender_needs).toInt();
}

}  // namespace

int LogicAIReference::getUnitScore(const LogicActor& actor) {
    if (actor.isHero()) return 50;
    return actor.getMatchCard() ? actor.getMatchCard()->getTrainingCost() : 0;
}

int LogicAIReference::calcCounterRatio(const LogicMatchCard& defender_card, const LogicMatchCard& attacker_card) {
    const Duelist defender(defender_card), attacker(attacker_card);
    // Comes before isNoAnswer, so a card that could not even hit its own kind is still even with
    // itself.
    if (&defender.row == &attacker.row) return 100;
    if (isNoAnswer(defender.row, attacker.row)) return 0;
    const std::optional<int> ratio = duelRatio(defender, attacker);
    // A flying attacker that the defender can't hit back gains 30, such as 115 to 145, but the
    // bonus doesn't rescue a missing ratio.
    const bool out_of_reach =
        !defender.row.can_attack_air_unit && attacker.row.is_air_unit && attacker.row.can_attack_ground_unit;
    return ratio ? *ratio + (out_of_reach ? 30 : 0) : 0;
}

}  // namespace tarnhold
