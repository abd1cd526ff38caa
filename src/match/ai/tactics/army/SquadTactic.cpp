/*
 * Chooses cards for a role within a mana limit and turns them into list entries. fill asks a
 * picker for a card and a builder to enter it, over and over, until the picker has none to offer
 * or a limit is met. Places are reckoned from _target_pos, which must be set before units or the
 * hero are added.
 */
#include "match/ai/tactics/army/SquadTactic.h"

namespace tarnhold {

// The given test runs last and so may rely on a card that is not null. Locked cards pass unless
// that test turns them away.
LogicAITactic::Cards SquadTactic::affordable(int mana_max, const CardTest& fits) const {
    return ai::allThat(deck().getCards(), [&](const Card& card) {
        return card && card->getRefActor()->tier <= tier() && card->getTrainingCost() <= mana_max && fits(*card);
    });
}

LogicAITactic::Card SquadTactic::pickHighest(int mana_max, const CardTest& fits) const {
    return ai::greatest(affordable(mana_max, [&](const LogicMatchCard& card) { return !card.isSpell() && fits(card); }),
                        [](const Card& card) { return card->getRefActor()->tier; });
}

LogicAITactic::Card SquadTactic::pickCheapest(int mana_max, const CardTest& fits) const {
    return ai::least(affordable(mana_max, [&](const LogicMatchCard& card) { return !card.isLock() && fits(card); }),
                     [](const Card& card) { return card->getTrainingCost(); });
}

LogicAITactic::Card SquadTactic::pickMultiDealer(int mana_max) const {
    return pickHighest(mana_max, [](const LogicMatchCard& card) {
        return !card.isLock() && card.getRefActor()->hit_effect_range != IntFloat::zero;
    });
}

// A tank is measured against its own blows, once the opponent has any card.
LogicAITactic::Card SquadTactic::PickTanker(int mana_max) const {
    const bool opposed =
        std::ranges::any_of(opponentDeck().getCards(), [](const Card& card) { return card != nullptr; });
    return pickHighest(mana_max, [&](const LogicMatchCard& card) {
        return !card.isLock() && isMelee(card) && (!opposed || endures(card, card));
    });
}

LogicAITactic::Card SquadTactic::PickRangeDealer(int mana_max) const {
    return pickHighest(mana_max, [](const LogicMatchCard& card) {
        return !card.isLock() && card.getRefActor()->attack_range != IntFloat::zero;
    });
}

bool SquadTactic::endures(const LogicMatchCard& card, const LogicMatchCard& attacker) {
    // A power of 30 every 1.5 seconds is 20 a second: 61 hit points endure, 60 do not, as they
    // last exactly 3. An attacker without damage is endured, which also avoids dividing by 0.
    const float damage = (attacker.CalcAttackPower() / attacker.getRefActor()->attack_cool_time).toFloat();
    return damage == 0 || card.CalcHp().toFloat() / damage > 3;
}

int SquadTactic::manaBesideHero() const {
    return mana() - (isHeroWaiting() ? hero()->getTrainingCost() : 0);
}

int SquadTactic::countWithin(int entries, int cost, int mana) const {
    // With limits of 5 a pick and 8 in total, 7 entries and 100 mana at a cost of 20, one unit may
    // follow. The result falls below 0 once the list exceeds the total, which addUnits takes as
    // none.
    return cost < 1 ? 0 : std::min({_max_unit_count, mana / cost, _max_unit_count_total - entries});
}

int SquadTactic::fill(ParamList& list, int mana_max, const CardPickerFunction& picker,
                      const std::function<int(const Card&, int)>& build) const {
    int spent = 0;
    while (const Card card = picker(mana_max - spent)) {
        const int cost = build(card, mana_max - spent);
        spent += cost;
        // After a build that spent nothing, the picker would be asked with the same mana again,
        // and the loop might not end.
        if (cost == 0 || std::ssize(list) >= _max_unit_count_total) break;
    }
    return spent;
}

IntVector2 SquadTactic::placeFor(const LogicMatchCard& card, IntFloat share_of_range) const {
    // A negative range counts as 0. With a range of 4, a share of half and a grid height of 40,
    // the place is 80 behind.
    const IntFloat range = std::max(card.getRefActor()->attack_range, IntFloat::zero);
    return _target_pos +
           IntVector2(0, (range * share_of_range * _owner->getField().getMeasurement().grid_size.y).toInt());
}

int SquadTactic::addUnits(ParamList& list, const LogicMatchCard& card, int count, IntFloat share_of_range) const {
    if (count < 1) return 0;
    list.insert(list.end(), count, Param::Create(card.getIndex(), placeFor(card, share_of_range)));
    return count * card.getTrainingCost();
}

void SquadTactic::addHero(ParamList& list, IntFloat share_of_range) const {
    if (isHeroWaiting(fit_hero_hp_ratio)) addUnits(list, *hero(), 1, share_of_range);
}

const LogicAITactic::FieldCell& SquadTactic::selectFlank(bool at_his_end) const {
    constexpr int left = 0, middle = 1, right = 2;
    std::vector<const FieldCell*> flanks;
    for (const FieldCell& cell : status().getCells())
        if (cell.getIndex().x != middle && !cell.getEnemyBuildings().empty()) flanks.push_back(&cell);
    if (flanks.empty()) return *status().getCell(Util::BoolRandom(0.5f) ? left : right, 0);
    // The row decides first, the number of buildings just between equal rows. For rows 1 and 3 the
    // bot's end compares -1 with -3 and so takes 3.
    return *ai::least(flanks, [&](const FieldCell* cell) {
        return std::pair(at_his_end ? cell->getIndex().y : -cell->getIndex().y, cell->getEnemyBuildings().size());
    });
}

}  // namespace tarnhold
