/*
 * Answers the enemy cell that scores highest in danger. The analysis picks that cell, sums up what
 * its enemies can do in _enemy_squard, and decides whether to act; makeCommand finds a landing
 * place near the cell, buys units by role and adds the hero. makeCommand relies on the target cell
 * left by the analysis, so it must not run after a bare reset. A custom run is marked in
 * _custom_mode, which loosens the choice of tankers and makes the hero's part certain to be tried.
 */
#include "match/ai/tactics/army/LogicAITactic_Defense.h"

#include "match/ai/tactics/army/Deployment.h"

namespace tarnhold {

void LogicAITactic_Defense::init(LogicAIModule& owner) {
    namespace Easy = Const::MatchConfig_AI::Difficulty_0::Defense;
    namespace Fair = Const::MatchConfig_AI::Difficulty_1::Defense;
    namespace Hard = Const::MatchConfig_AI::Difficulty_2::Defense;
    // After the keys come the cool time, the mana ratio and the two unit limits. The easiest row
    // waits 30, spends 50 per cent and stops at 2 and 3 units.
    static constexpr Temper tempers[] = {
        {Easy::cool_time, Easy::max_unit_count, Easy::max_unit_count_total, 30, 50, 2, 3},
        {Fair::cool_time, Fair::max_unit_count, Fair::max_unit_count_total, 4, 80, no_limit, no_limit},
        {Hard::cool_time, Hard::max_unit_count, Hard::max_unit_count_total, 3, 100, no_limit, no_limit},
    };
    LogicAITactic::init(owner);
    // A tuned bot takes the last row whatever its difficulty, as does any difficulty other than 0
    // and 1.
    const bool is_gentle = !owner.isTuned() && (getDifficulty() == 0 || getDifficulty() == 1);
    adopt(tempers[is_gentle ? getDifficulty() : 2]);
}

void LogicAITactic_Defense::reset() {
    LogicAITactic::reset();
    _defense_target_cell = nullptr;
}

void LogicAITactic_Defense::analyze() {
    constexpr int siege_bonus = 30, mana_for_units = 30;
    reset();
    if (isCoolingDown() || !hasNews()) return;
    if (!status().isEnemyUnitInField() && !status().isEnemyDefenseBuildingInField()) return;
    // The bonus only ranks cells: one of danger 50 whose enemies go for a building counts 80 and
    // beats one of 70.
    _defense_target_cell = ai::greatest(status().getEnemyUnitCellList(), [](const FieldCell* cell) {
        return cell->getDangerScore() + (cell->isEnemyTargetOurBuilding() ? siege_bonus : 0);
    });
    // Tests the bare danger without the bonus, so a siege alone does not make a harmless cell a
    // target worth units.
    if (!_defense_target_cell || _defense_target_cell->getDangerScore() < 1) return;
    analyzeEnemySquard();
    // Above 30 mana an attack on a building decides. At 30 or less there is only the hero to send,
    // who must be waiting with more than 0.4 of its health.
    want(mana() > mana_for_units ? status().isEnemyTargetOurBuilding() : isHeroWaiting() && hero()->hp_ratio() > 0.4f);
    // A short pause between analyses; makeCommand replaces it with the full cool time once it
    // deploys something.
    _cool_down_frame = frame() + 5;
}

bool LogicAITactic_Defense::analyzeCustom() {
    _custom_mode = true;
    // The field status is brought up to date first, since analyze reads its cells.
    status().process();
    analyze();
    // Tells whether there is a target cell, not whether the tactic is wanted.
    return static_cast<bool>(_defense_target_cell);
}

void LogicAITactic_Defense::analyzeEnemySquard() {
    _enemy_squard = {};
    const Card dealer = pickMultiDealer(mana());
    int beatable = 0;
    for (const auto& [row, actors] : _defense_target_cell->getEnemyUnitTypes()) {
        // One actor stands for its whole type, so each list must hold at least one.
        const Card& card = actors.front()->getMatchCard();
        // Comes before the card check, so that enemies without a card still count as a threat to
        // flyers.
        if (row->can_attack_air_unit) _enemy_squard.cannot_attack_air = false;
        if (!card) continue;
        const int worth = static_cast<int>(actors.size()) * _owner->getTrainingCost(card->getRefActor());
        if (row->is_air_unit && row->can_attack_ground_unit) {
            _enemy_squard.air_unit = true;
            _enemy_squard.air_unit_score += worth;
        }
        // An enemy counts as beatable when one and a half hits would kill it: an attack power of
        // 100 covers up to 150 health.
        if (dealer && dealer->CalcAttackPower() * IntFloat(1.5) >= card->CalcHp()) beatable += worth;
    }
    // Beatable worth must exceed half the danger: at a danger of 100, 51 is enough and 50 is not.
    // The easiest difficulty never answers with splash.
    _enemy_squard.range_attacker_effective =
        beatable > _defense_target_cell->getDangerScore() / 2 && getDifficulty() != 0;
}

LogicAITactic::Command LogicAITactic_Defense::makeCommand() {
    const auto landing = findLanding(*_defense_target_cell, _defense_target_cell->getPos());
    if (!landing) return nullptr;
    // Has to be set before the squad is built, because the units' places are worked out from it.
    _target_pos = IntVector2(landing->found);
    ParamList list;
    buildDefeneSquard(list);
    // On the easiest difficulty a coin toss decides whether the hero comes along, except in a
    // custom run.
    if (_custom_mode || getDifficulty() != 0 || !Util::BoolRandom(0.5f)) addHero(list, IntFloat::one);
    // An empty squad leaves the short pause in place, so the tactic can try again soon.
    if (!list.empty()) _cool_down_frame = frame() + _cool_time_frames;
    return batchCommand(std::move(list));
}

void LogicAITactic_Defense::buildDefeneSquard(ParamList& list) {
    // Without a battle configuration the temper's ratio applies: 90 mana at 50 per cent gives 45.
    const int mana = _owner->getBattleAIConfig() ? budget(manager().mana_spend_for_defence_tier,
                                                          manager().mana_spend_for_defence_multiplier_tier,
                                                          opponentDeck().getPopulationAddHero())
                                                 : manaBesideHero() * _mana_ratio / 100;
    if (mana >= 1) buildByRoles(list, mana);
}

// First enough against flyers, whatever the budget; then one role for a share of the rest, and another behind it.
void LogicAITactic_Defense::buildByRoles(ParamList& list, int mana) {
    using Self = LogicAITactic_Defense;
    using Picker = Card (Self::*)(int) const;
    const auto spend = [&](int amount, Picker picker) {
        // Only what was really spent is taken off, so the second role of a mix also gets what the
        // first left. Of 100 mana at 80 per cent, a first role that spends 60 leaves 40 for the
        // second.
        mana -= Pick_n_BuildDragSpawn(list, amount, std::bind_front(picker, this));
    };
    const auto mix = [&](Picker first, int per_cent, Picker second) {
        spend(mana * per_cent / 100, first);
        spend(mana, second);
    };
    // Looks for an unlocked unit of the kind, whatever it costs. Only a custom run gets to ask; if
    // its deck has neither kind, this last choice buys nothing.
    const auto hasUnit = [&](bool melee) {
        return std::ranges::any_of(deck().getCards(), [&](const Card& card) {
            return card && !card->isLock() && !card->isSpell() && !card->isBuilding() && isMelee(*card) == melee;
        });
    };

    const bool can_fly = pickAirUnit(mana) != nullptr;
    if (_enemy_squard.air_unit) spend(_enemy_squard.air_unit_score, &Self::pickAirAttacker);
    // The order matters: flyers come first when nothing in the cell can hit them, then splash, and
    // the plain mix is the fallback.
    if (can_fly && _enemy_squard.cannot_attack_air)
        mix(&Self::pickAirUnit, 80, &Self::pickTanker);
    else if (_enemy_squard.range_attacker_effective)
        mix(&Self::pickMultiDealer, 50, &Self::pickTanker);
    else if (!_custom_mode || (hasUnit(true) && hasUnit(false)))
        mix(&Self::pickTanker, 50, &Self::pickRangeDealer);
    else if (hasUnit(false))
        spend(mana, &Self::pickRangeDealer);
    else if (hasUnit(true))
        spend(mana, &Self::pickTanker);
}

LogicAITactic::Card LogicAITactic_Defense::pickTanker(int mana_max) const {
    const auto survives = [&](const LogicMatchCard& card) {
        // One enemy type that the card can't endure rules it out; types without a card are passed
        // over.
        for (const auto& [row, actors] : _defense_target_cell->getEnemyUnitTypes())
            if (const Card& enemy = actors.front()->getMatchCard(); enemy && !endures(card, *enemy)) return false;
        return true;
    };
    const Card tank = pickHighest(mana_max, [&](const LogicMatchCard& card) {
        return !card.isLock() && isMelee(card) && (_custom_mode || survives(card));
    });
    // In a custom run from tier 2 on, a tier 1 tank is refused and the role stays empty, which
    // leaves its mana to the next pick.
    const bool outgrown = _custom_mode && tank && tier() >= 2 && tank->getRefActor()->tier == 1;
    return outgrown ? nullptr : tank;
}

// These two also take cards that are still unlocking.
LogicAITactic::Card LogicAITactic_Defense::pickRangeDealer(int mana_max) const {
    return pickHighest(mana_max,
                       [](const LogicMatchCard& card) { return card.getRefActor()->attack_range != IntFloat::zero; });
}

LogicAITactic::Card LogicAITactic_Defense::pickAirUnit(int mana_max) const {
    return pickHighest(mana_max, [](const LogicMatchCard& card) { return card.getRefActor()->is_air_unit; });
}

LogicAITactic::Card LogicAITactic_Defense::pickAirAttacker(int mana_max) const {
    return pickHighest(
        mana_max, [](const LogicMatchCard& card) { return !card.isLock() && card.getRefActor()->can_attack_air_unit; });
}

int LogicAITactic_Defense::BuildDragSpawn(ParamList& list, const LogicMatchCard& card, int mana,
                                          int total_spawn_count) {
    // Counts against the list as it stands now, so units of earlier picks are included.
    const int count = countWithin(static_cast<int>(list.size()), card.getTrainingCost(), mana);
    return addSpread(list, card, count, total_spawn_count, IntFloat::one);
}

int LogicAITactic_Defense::CalcSpawnHeight(const LogicMatchCard& card, int spawn_index, int total_spawn_count) {
    // The draw's seed index depends on both unit and total: unit 1 of 3 uses 1 << 3 = 8.
    const float offset = drawHeight(spawn_index << (total_spawn_count & 31));
    return toInt32(ai::reachOf(card).toFloat() + _target_pos.y + manager().defend_height_modifer +
                   CalcDeviationRand(spawn_index, offset));
}

LogicAITactic::Card LogicAITactic_Defense::decideHeroSpawn(const Card& normal_best_unit) const {
    // Without a target cell there is no cover, and the hero is offered only when no unit was
    // found.
    const bool is_covered = _defense_target_cell && _defense_target_cell->getAllyUnits().size() >= 3;
    if (isHeroWaiting(fit_hero_hp_ratio) && (!normal_best_unit || is_covered)) return hero();
    return normal_best_unit;
}

int LogicAITactic_Defense::pickNBuildSpawn(ParamList& list, int mana_max, const CardPickerFunction& picker) const {
    // Goes past Pick_n_BuildDragSpawn, so these units never mark the batch as dragged.
    return fill(list, mana_max, picker, [&](const Card& card, int mana) {
        const int count = countWithin(static_cast<int>(list.size()), card->getTrainingCost(), mana);
        return addUnits(list, *card, count, IntFloat::one);
    });
}

bool LogicAITactic_Defense::findBestSpawnPosition(const LogicMatchCard& unit, IntVector2& spawn_pos) const {
    if (!_defense_target_cell || _defense_target_cell->getEnemyUnits().empty()) return false;
    const FieldCell::Actors& enemies = _defense_target_cell->getEnemyUnits();
    const auto xOf = [](const Ptr<LogicActor>& enemy) { return enemy->getPosition().x; };
    const auto yOf = [](const Ptr<LogicActor>& enemy) { return enemy->getPosition().y; };
    const IntFloat range = std::max(unit.getRefActor()->attack_range, IntFloat::zero);
    // Aims at the middle between the outermost enemies, however they crowd: x of 100 and 300 gives
    // 200. The greatest y is moved on by the range in cells: 500 with range 3 and cells 100 high
    // gives 800. A negative range counts as 0.
    const Vector2 aim{(xOf(ai::least(enemies, xOf)) + xOf(ai::greatest(enemies, xOf))) * IntFloat::half,
                      yOf(ai::greatest(enemies, yOf)) + range * _owner->getField().getMeasurement().grid_size.y};
    const auto landing = findLanding(*_defense_target_cell, aim);
    // On failure spawn_pos keeps the caller's value.
    if (landing) spawn_pos = IntVector2(landing->found);
    return landing.has_value();
}

}  // namespace tarnhold
