/*
 * Turns part of the bot's mana into a squad against one lane. makeCommand picks the lane, settles
 * the budget and the rows of own territory to start from, then converts the lane's scores into
 * cards and unit counts and spreads the units along a row. Air and ground units get separate
 * spans, as their columns may differ. The offense field status must exist by then, which
 * analyzeCustom asks for.
 */
#include "match/ai/tactics/army/LogicAITactic_NewOffense.h"

#include "match/ai/graph/LogicAINodeLogic.h"

namespace tarnhold {
namespace {

LogicActorList territoryBuildings(const LogicActorList& actors) {
    return ai::allThat(actors, [](const LogicActor* actor) {
        return actor->isBuilding() && actor->getRefData().domination_range > IntFloat::one;
    });
}

}  // namespace

LogicAITactic::Command LogicAITactic_NewOffense::makeCommand() {
    const LogicAIFieldStatus_Offense& lanes = *_owner->getAIFieldStatusOffense();
    const auto lane = lanes.GetCell(selectTargetCell());
    const int use_mana = calcUseMana(*_logic_owner);
    const auto rows = getTargetHeights();
    if (!lane || use_mana <= 0 || !rows) return nullptr;
    const ai::CardShares units = calcUseCards(ai::actionScores(*_owner, *lane), use_mana);

    const RefAIDistrictForAttack& district = *lanes.getRefDist(lane->index());
    const int first = district.deploy_air_begin_x, last = district.deploy_air_end_x - 1;
    // The dragon card is made just to ask where an air unit may spawn, hence the index -1. The
    // hero's card asks for the ground units, whose columns are clipped to the air district.
    const Span air = widestSpan(LogicMatchCard(&deck(), -1, Const::ActorID_Dragon), *rows, first, last);
    const Span ground = widestSpan(*hero(), *rows, std::max(first, district.deploy_ground_begin_x),
                                   std::min(last, district.deploy_ground_end_x));
    ParamList list;
    for (const ai::CardShare& share : units)
        buildSpawnCards(list, share, share.card->getRefActor()->is_air_unit ? air : ground);
    return squadCommand(std::move(list));
}

// Where a building is attacked. Else that of the nearest building, and three times in ten that of the nearest one
// elsewhere.
int LogicAITactic_NewOffense::selectTargetCell() const {
    const auto laneOf = [&](const LogicActor* actor) {
        return actor ? _owner->getAIFieldStatusOffense()->makeCellIndex(*actor) : -1;
    };
    const auto isBesieger = [](const LogicActor* actor) { return !actor->isBuilding() && ai::attacksBuilding(*actor); };
    if (const int besieged = laneOf(ai::greatest(ai::allThat(opponents(), isBesieger), ai::heightOf)); besieged != -1)
        return besieged;
    LogicActorList buildings = territoryBuildings(opponents());
    const int nearest = laneOf(ai::greatest(buildings, ai::heightOf));
    // An empty list now means that there is no other lane to turn to, and nearest is answered
    // without a draw. It is -1 when there were no buildings at all.
    std::erase_if(buildings, [&](const LogicActor* building) { return laneOf(building) == nearest; });
    return buildings.empty() || Util::BoolRandom(0.7f) ? nearest : laneOf(ai::greatest(buildings, ai::heightOf));
}

int LogicAITactic_NewOffense::calcUseMana(const LogicAINodeLogic& logic) {
    using namespace AIConst::GameStateValue;
    const LogicAIModule& bot = logic.getOwnerModule();
    const float lag = logic.GetGameStateValue(User_Unit_ManaCost_With_Hero_AIMana) +
                      logic.GetGameStateValue(User_Tower_ManaCost) -
                      logic.GetGameStateValue(AI_Unit_ManaCost_With_Hero);
    // With a base of 3, a multiplier of 0.5 and a lag of 4 the wish is 5, cut to 4 if the bot has
    // 4 mana. A lag of -10 gives -2, which becomes 0 and makes makeCommand give up.
    const float wanted = bot.getAIManager().getManaSpendAttack(bot.getTier()) +
                         bot.getAIManager().getManaSpendAttackMultiplier(bot.getTier()) * lag;
    return std::min(toInt32(bot.getMana().toFloat()), std::max(toInt32(wanted), 0));
}

// The dearest first, and the hero last.
ai::CardShares LogicAITactic_NewOffense::calcUseCards(const ai::ByKind<int>& scores, int use_mana) const {
    const Cards cards = manager().getViewCards();
    if (cards.empty()) return {};
    const auto weightOf = [&](const Card& card) { return ai::tierWeight(*card->getRefActor(), tier()); };
    const float total_weight = ai::sumOf(cards, weightOf);
    const int total_score = std::max(ai::totalOf(scores), 1);
    const ai::ByKind<float> best = manager().getVaildCompareValue(tier());

    ai::CardShares shares;
    for (const Card& card : cards) {
        // Mana beyond the lane's scores is split by weight alone: 90 to use against a total of 50
        // leaves 40, of which a card with a quarter of the weight gets 10. Where the scores exceed
        // the mana, this part is 0.
        int sum = std::max(0, toInt32(ai::quotient(weightOf(card) * (use_mana - total_score), total_weight)));
        for (int kind = 0; kind < ai::Kind::count; ++kind) {
            if (manager().getVaildValueByCard(*card, tier(), kind) < best[kind]) continue;
            // Scores that the mana cannot match are scaled down: 30 and 20 with 25 mana count as
            // 15 and 10.
            const float against_kind =
                std::min<float>(scores[kind], ai::quotient(scores[kind] * use_mana, total_score));
            sum += toInt32(weightOf(card) * against_kind / manager().getAIWeightSumByAIType(kind, tier()));
        }
        if (sum >= 1 && sum <= mana()) shares.push_back({card, sum});
    }
    // The amounts are mana up to here and units from here on, so the hero, whose 1 is a unit, must
    // join afterwards.
    ai::countUnits(shares, 0);
    if (isHeroWaiting(ai::fresh_hero_hp_ratio)) shares.push_back({hero(), 1});
    return shares;
}

std::optional<std::pair<int, int>> LogicAITactic_NewOffense::getTargetHeights() const {
    const LogicActorList buildings = territoryBuildings(ownActors());
    if (buildings.empty()) return {};
    const int back = ai::greatest(buildings, ai::heightOf)->getCellPosition().y;
    if (buildings.size() > 1) return std::pair(ai::least(buildings, ai::heightOf)->getCellPosition().y, back);
    // A lone building gives the rows in front of it as far as its range: at row 20 with a range of
    // 6, rows 14 to 20; at row 4, rows 0 to 4.
    return std::pair(std::max(0, back - buildings.front()->getRefData().domination_range.toInt()), back);
}

LogicAITactic_NewOffense::Span LogicAITactic_NewOffense::widestSpan(const LogicMatchCard& probe,
                                                                    std::pair<int, int> rows, int first_column,
                                                                    int last_column) const {
    Span widest;
    for (int row = rows.first; row <= rows.second; ++row) {
        Span span{row};
        for (int column = first_column; column <= last_column; ++column) {
            if (!maker().canSpawn(probe, column, row)) continue;
            if (span.count++ == 0) span.first = column;
            span.last = column;
        }
        // A tie keeps the earlier row. The count holds just the free cells, while first and last
        // may enclose blocked ones: with 2, 3 and 6 free it is 3, from 2 to 6.
        if (span.count > widest.count) widest = span;
    }
    return widest;
}

// Evenly from right to left, each up to half a cell off; a single one in the middle, up to a whole cell.
void LogicAITactic_NewOffense::buildSpawnCards(ParamList& list, const ai::CardShare& units, const Span& span) const {
    const Float2 left = pointOf({span.first, span.row}), right = pointOf({span.last, span.row});
    const bool single = units.amount == 1;
    const Float2 jitter = static_cast<Float2>(grid().size()) * (single ? 1 : 0.5f);
    for (int unit = units.amount - 1; unit >= 0; --unit) {
        // Three units between columns 2 and 6 are aimed at 6, 4 and 2. A single unit would divide
        // 0 by 0 here, hence the fixed middle.
        const Float2 place = lerp(left, right, single ? 0.5f : ai::quotient(unit, units.amount - 1));
        const Float2 off{jitter.x * Util::IntRandom(-1, 1), jitter.y * Util::IntRandom(-1, 1)};
        list.push_back(Param::Create(units.card->getIndex(), IntVector2(place + off)));
    }
}

}  // namespace tarnhold
