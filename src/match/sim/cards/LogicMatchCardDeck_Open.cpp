/*
 * Sizes the deck by the brain's deck list and derives the population limit from the number of
 * camps.
 */
#include "match/sim/cards/LogicMatchCardDeck_Open.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "match/sim/brain/LogicBattleRuneParam.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void LogicMatchCardDeck_Open::Init(LogicMatchBrain& brain) {
    LogicMatchCardDeck::Init(brain);
    _card_deck_max_count = static_cast<int>(brain.getDeckList().size());
}

void LogicMatchCardDeck_Open::CalcPopulationMax() {
    constexpr IntFloat start = IntFloat::fromInt(100000), limit = IntFloat::fromInt(1000000);
    const IntFloat camp = RefMatchConfig::GetValueIntFloat(Const::MatchConfig_Population_Camp) +
                          _owner->rune_param().camp_population_add();
    // With 50000 for each camp, 3 camps give 250000, and from 18 camps on the result stays at
    // 1000000.
    _population_max = std::min(start + camp * IntFloat::fromInt(_camp_count), limit);
}

}  // namespace tarnhold
