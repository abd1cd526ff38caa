/*
 * Works out what one more level gives a card, and what a new castle level gives the castle, its
 * outbuildings and the heroes. UpgradeInfo::of() reads the power rows of the card's level and of
 * the next one, and keeps starting values with their gains. UpgradCastleInfo is filled in two
 * steps, SetPreInfo() and then SetAfterInfo(), which looks up the stats to compare only if the
 * level has risen. gainedExp() needs both steps to have been made.
 */
#include "ui/collection/cards/UpgradeInfo.h"

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchConfig.h"
#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

namespace {

// These cards fight by rules of their own.
constexpr int strikes_twice = 1001, scan_card = 407;

// Splits a card's own values into two groups. Everything that card 410 has and any steal rate go
// to the duration, whether or not they are times; the rest goes to the parameter.
bool isShownAsDuration(const CardOwnValue& own) {
    return own.card_id == 410 || own.stat_type == CardStat::Stat_HPStealRate;
}

// The first value of the wanted group wins, and the result is empty when the card has none.
std::optional<CardOwnValue> findOwnValue(int card_id, bool duration) {
    for (const CardOwnValue& own : CardStatBuilder::ownValuesOf(card_id))
        if (isShownAsDuration(own) == duration) return own;
    return {};
}

// A parameter and its gain. One that counts against the opponent's level also gains what a level is worth there.
std::pair<float, float> growthOf(int param, const RefActorBasePower& now, const RefActorBasePower& next) {
    const IntFloat value = now.GetParam(param);
    const auto relative = RefActorRelativePower::Get(now.id, param);
    // The coefficient is added even when both rows are the same, so the gain isn't 0 by itself at
    // the highest level. A parameter going from 2 to 2.5 with a coefficient of 0.1 gains 0.6.
    return {value.toFloat(), (next.GetParam(param) - value).toFloat() + (relative ? relative->coefficient : 0)};
}

int attackOf(const RefActor& actor, const RefActorBasePower& power) {
    if (actor.id == Const::ActorID_Spell_Random) return 0;  // another spell's each time
    // Made a whole number before it is doubled, so the card that strikes twice always gets an even
    // result.
    return CardStatBuilder::damageRange(actor, power).first.toInt() * (actor.id == strikes_twice ? 2 : 1);
}

// 0 when it always strikes alike.
int highestAttackOf(const RefActor& actor, const RefActorBasePower& power) {
    const auto [least, most] = CardStatBuilder::damageRange(actor, power);
    return least == most ? 0 : most.toInt();
}

}  // namespace

UpgradeInfo UpgradeInfo::of(const CardItem& card) {
    const Row<RefActor> actor = card.ref_data();
    // The card's present level must have a row, since it is read without a check; the next level
    // may lack one.
    const auto now = RefActorBasePower::Get(*actor, 1, card.level, false),
               found = RefActorBasePower::Get(*actor, 1, card.level + 1, false);
    // At the highest level the present row stands in for the next, which makes the plain
    // differences below 0. after_level is still one more than pre_level then.
    const auto next = found ? found : now;
    UpgradeInfo info{.pre_hp = now->hp.toInt(),
                     .add_hp = next->hp.toInt() - now->hp.toInt(),
                     .pre_attack = attackOf(*actor, *now),
                     .add_attack = attackOf(*actor, *next) - attackOf(*actor, *now),
                     .pre_attack_max = highestAttackOf(*actor, *now),
                     .add_attack_max = highestAttackOf(*actor, *next) - highestAttackOf(*actor, *now),
                     .pre_level = card.card_growth_level(),
                     .after_level = card.card_growth_level() + 1,
                     .pre_card_count = card.count};

    // An own value names the parameter to read. The scan card is let through without one and then
    // uses parameter 1.
    if (const auto own = durationOf(actor->id); own || actor->id == scan_card)
        std::tie(info.pre_duration, info.add_duration) = growthOf(own ? own->param : 1, *now, *next);
    if (const auto own = paramOf(actor->id))
        std::tie(info.pre_param_value, info.add_param_value) = growthOf(own->param, *now, *next);
    // Removes the coefficient that growthOf() adds even between equal rows.
    if (!found) info.add_duration = info.add_param_value = 0;
    return info;
}

std::optional<CardOwnValue> UpgradeInfo::durationOf(int card_id) {
    return findOwnValue(card_id, true);
}

std::optional<CardOwnValue> UpgradeInfo::paramOf(int card_id) {
    return findOwnValue(card_id, false);
}

void UpgradCastleInfo::SetAfterInfo(int level, int exp) {
    after_level = level;
    after_exp = exp;
    // Without a rise the compared stats keep what they held, which is zeros in a fresh object.
    if (is_levelup()) BuildDiffInfo();
}

void UpgradCastleInfo::BuildDiffInfo() {
    // One ratio against level 1 serves both attack and health of the heroes.
    pre_hero_attack_power = pre_hero_hp = RefActorBasePower::GetHeroHpRatioByLevel(pre_level, 1);
    after_hero_attack_power = after_hero_hp = RefActorBasePower::GetHeroHpRatioByLevel(after_level, 1);
    std::tie(pre_castle_attack_power, pre_castle_hp) = RefActorBasePower::GetActorLeveledPowerHp(castle_id, pre_level);
    std::tie(after_castle_attack_power, after_castle_hp) =
        RefActorBasePower::GetActorLeveledPowerHp(castle_id, after_level);
    std::tie(pre_camp_hp, after_camp_hp) = RefActorBasePower::GetLeveledHpForCompare(camp_id, pre_level, after_level);
    std::tie(pre_mine_hp, after_mine_hp) = RefActorBasePower::GetLeveledHpForCompare(mine_id, pre_level, after_level);
}

// Exp starts again at each level, so the rows of the levels reached are added to the difference.
// From level 3 with 80 to level 5 with 10, where rows 4 and 5 hold 100 and 150, the gain is 10 -
// 80 + 100 + 150 = 180. Each level passed must have a row.
int UpgradCastleInfo::gainedExp() const {
    int gain = after_exp - pre_exp;
    for (int level = pre_level + 1; level <= after_level; ++level)
        gain += RefDataManager::GetRefData<RefCastleLevel>(level)->exp;
    return gain;
}

}  // namespace tarnhold
