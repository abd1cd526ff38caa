/*
 * Builds the deck and draws the deploy positions that scripted opponents share; makeDeck levels
 * its hero through makeItem, which turns a growth level into a card level by rarity.
 */
#include "match/sim/modes/OrcArmy.h"

#include "core/constants/Const.h"
#include "core/util/Util.h"
#include "match/field/domination/LogicDominationData.h"
#include "net/wire/BattleRecords.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold::OrcArmy {

std::vector<Shared<BattleCardItem>> makeDeck(int growth_level) {
    // Only the hero's level is converted by rarity: the castle takes the growth level as it is,
    // and mine and camp stay at level 1.
    return {makeItem(Const::ActorID_Hero_Jaenne, GameConst::RefActor::Rarity::hero, growth_level),
            makeShared<BattleCardItem>(Const::ActorID_TownHall, growth_level, 0),
            makeShared<BattleCardItem>(Const::ActorID_Mine, 1, 0),
            makeShared<BattleCardItem>(Const::ActorID_Camp, 1, 0)};
}

Shared<BattleCardItem> makeItem(int ref_id, int rarity, int growth_level) {
    return makeShared<BattleCardItem>(ref_id, RefActorLevelConfig::GetCardLevelFromGrowthLevel(rarity, growth_level),
                                      0);
}

Vector2 drawDeployPosition(const LogicDominationData& grid) {
    const int x = Util::IntRandom(-5, 5), y = Util::IntRandom(-5, 5);
    return grid.MakeCellPos(12, 36) + Vector2::fromInts(x, y);
}

}  // namespace tarnhold::OrcArmy
