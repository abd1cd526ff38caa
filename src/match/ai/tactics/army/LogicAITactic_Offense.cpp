/*
 * Rates and builds an attack on one flank. analyze rates it by mines and army power; analyzeCustom
 * skips those tests and turns on _custom_mode, which makes the squad follow card weights and frees
 * countOf from the unit limits. makeCommand settles _target_pos before it fills the list, as the
 * units' places are reckoned from it.
 */
#include "match/ai/tactics/army/LogicAITactic_Offense.h"

namespace tarnhold {

void LogicAITactic_Offense::init(LogicAIModule& owner) {
    namespace Easy = Const::MatchConfig_AI::Difficulty_0::Offense;
    namespace Fair = Const::MatchConfig_AI::Difficulty_1::Offense;
    namespace Hard = Const::MatchConfig_AI::Difficulty_2::Offense;
    static constexpr Temper tempers[] = {
        {Easy::cool_time, Easy::max_unit_count, Easy::max_unit_count_total, 120, 50, 2, 3},
        {Fair::cool_time, Fair::max_unit_count, Fair::max_unit_count_total, 5, 80, no_limit, no_limit},
        {Hard::cool_time, Hard::max_unit_count, Hard::max_unit_count_total, 3, 100, no_limit, no_limit},
    };
    LogicAITactic::init(owner);
    _max_unit_count = _max_unit_count_total = 0;
    // Another difficulty leaves both limits at 0, and countWithin then grants no units.
    if (getDifficulty() < 0 || getDifficulty() > 2) return;
    adopt(tempers[getDifficulty()]);
    attack_min_mana_tier1 = 50;
    attack_min_mana = 100;
}

void LogicAITactic_Offense::analyze() {
    reset();
    if (isCoolingDown() || status().getAllyMineCount() < 2) return;
    const int least_power = _owner->getUserBrain()->getTier() == 1 ? attack_min_mana_tier1 : attack_min_mana;
    // A power of 70 rates high against an opponent of tier 1 and low against one of another tier.
    // The cooldown starts with either rating, whether or not an attack follows.
    _desirity =
        _owner->calcPower_From_Build() < least_power ? LogicAIConst::Desirity::low : LogicAIConst::Desirity::high;
    _cool_down_frame = frame() + _cool_time_frames;
}

bool LogicAITactic_Offense::analyzeCustom() {
    _custom_mode = true;
    return want(true);
}

LogicAITactic::Command LogicAITactic_Offense::makeCommand() {
    const FieldCell& cell = selectFlank(Util::BoolRandom(0.6f));
    _target_pos = IntVector2(cell.getPos());
    if (_custom_mode) _target_pos.x += Util::IntRandom(-80, 80);
    const Vector2 aim = Vector2::fromInts(_target_pos.x, _target_pos.y);
    const auto landing = findLanding(cell, aim);
    if (!landing) return nullptr;
    // If the landing was asked for at another point than the aim, the squad gathers at what was
    // found there; otherwise the aim stays.
    if (landing->asked != aim) _target_pos = IntVector2(landing->found);

    ParamList list;
    BuildOffenseSquard(list);
    if (!list.empty() && (getDifficulty() >= 1 || Util::BoolRandom(0.5f))) addHero(list, IntFloat::half);
    return batchCommand(std::move(list));
}

void LogicAITactic_Offense::BuildOffenseSquard(ParamList& list) {
    // Untuned, with 200 mana, a waiting hero of 50 and a ratio of 80, the squad gets 150 * 80 /
    // 100 = 120.
    const int mana = _owner->isTuned()
                         ? budget(manager().mana_spend_for_attack_tier, manager().mana_spend_for_attack_multiplier_tier,
                                  opponentDeck().getPopulationLatent())
                         : manaBesideHero() * _mana_ratio / 100;
    if (mana >= 1) _custom_mode ? buildByWeights(list, mana) : buildByRoles(list, mana);
}

// Tanks, sometimes splash, then ranged units, and the cheapest for what is left.
void LogicAITactic_Offense::buildByRoles(ParamList& list, int mana) const {
    using Self = LogicAITactic_Offense;
    // The percentage is of what earlier calls left, and unspent mana passes on. From 100, a 20 per
    // cent step that spends 20 leaves 80, so the next one at 50 may spend 40.
    const auto spend = [&](int per_cent, Card (Self::*picker)(int) const) {
        mana -= fill(list, mana * per_cent / 100, std::bind_front(picker, this), [&](const Card& card, int share) {
            return addUnits(list, *card, countOf(list, *card, share), IntFloat::half);
        });
    };
    if (Util::BoolRandom(0.5f)) {
        spend(50, &Self::PickTanker);
    } else if (Util::BoolRandom(0.5f)) {
        spend(80, &Self::PickTanker);
    } else {
        spend(20, &Self::PickTanker);
        spend(50, &Self::pickMultiDealer);
    }
    spend(100, &Self::PickRangeDealer);
    spend(100, &Self::PickAny);
}

// Each card gets about its weight's share of what the dearer ones have left, and the cheapest the rest.
void LogicAITactic_Offense::buildByWeights(ParamList& list, int mana) {
    Cards cards = ai::allThat(deck().getCards(), [](const Card& card) {
        return card && !card->isLock() && !card->isSpell() && !card->isBuilding() &&
               card->getRefActor()->ref_ai_card_pick;
    });
    // The cheapest must come last, as it takes the remainder and can use up smaller sums than the
    // others.
    std::ranges::stable_sort(cards, std::greater(), [](const Card& card) { return card->getTrainingCost(); });
    const auto weightOf = [&](const Card& card) { return ai::tierWeight(*card->getRefActor(), tier()); };
    float weights = ai::sumOf(cards, weightOf);
    for (const Card& card : cards) {
        // Both the mana and the weights shrink as cards are served. With weights 2, 1 and 1 and
        // 100 mana, the first has a fair share of 50; if it spends 40, the next has half of 60, or
        // 30.
        const float fair_share = ai::quotient(weightOf(card), weights) * mana;
        const int share = card == cards.back() ? mana : toInt32(Util::RangeRandom(0.7f, 1.3f) * fair_share);
        weights -= weightOf(card);
        mana -= Pick_n_BuildDragSpawn(
            list, share, [&](int mana_max) { return card->getTrainingCost() <= mana_max ? card : nullptr; });
    }
}

LogicAITactic::Card LogicAITactic_Offense::PickAny(int mana_max) const {
    return pickCheapest(mana_max, [](const LogicMatchCard& card) { return !card.isSpell(); });
}

// A graph's squads know no limit but the mana.
int LogicAITactic_Offense::countOf(const ParamList& list, const LogicMatchCard& card, int mana) const {
    // A cost of 0 goes to countWithin, which answers 0, and so never reaches the division. In
    // custom mode 95 mana at a cost of 30 make 3 units.
    const int cost = card.getTrainingCost();
    return _custom_mode && cost > 0 ? mana / cost : countWithin(static_cast<int>(list.size()), cost, mana);
}

int LogicAITactic_Offense::BuildDragSpawn(ParamList& list, const LogicMatchCard& card, int mana,
                                          int total_spawn_count) {
    return addSpread(list, card, countOf(list, card, mana), total_spawn_count, IntFloat::half);
}

}  // namespace tarnhold
