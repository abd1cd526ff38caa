/*
 * Builds standard actor, hero, skill, power and range rows out of the challenge mode's own tables,
 * so that code written for the standard classes can use them unchanged. Each PostLink_Static
 * clears its static store, converts its rows through standardRow and files the results by key or
 * type. The getters then only compute a key and read the store, so they depend on linking having
 * run.
 */
#include "refdata/modes/RefChallengeActor.h"

#include "core/constants/Const.h"
#include "core/text/WhiteSpace.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

// A row of the standard class with this row's columns; the others keep their defaults.
template <class Standard, class Columns>
std::shared_ptr<Standard> standardRow(const Columns& row) {
    // Made here by hand, so its PostLink has to be called here as well. The columns are copied
    // first because PostLink may work from them.
    auto standard = std::make_shared<Standard>();
    // The cast limits the assignment to the shared column base; members that Standard adds are
    // untouched.
    static_cast<Columns&>(*standard) = row;
    standard->PostLink();
    return standard;
}

// Actors that aren't level_tiered have their power under tier 0, so the caller's tier is dropped
// for them.
int basePowerKey(const RefActor& actor, int tier, int growth_level) {
    return RefActorBasePower::MakeKey(actor.id, actor.level_tiered ? tier : 0, growth_level);
}

bool isReleasedSpell(const RefActor& actor) {
    return actor.type == Const::ActorType_Spell && actor.isUnlockable();
}

}  // namespace

void RefChallengeActor::PostLink() {
    // Changes the column in place, so it must run once for each row; a second run would put
    // "Sounds/" in front again.
    snd_data = "Sounds/" + std::string(trimmed(snd_data));
}

// Before PostLink, which the standard row has of its own.
void RefChallengeActor::PostLink_Static() {
    _list_spell.clear();
    _dic_make_actor.clear();
    for (const auto& [id, row] : allRows<RefChallengeActor>()) {
        // Rows in the table are read-only through allRows; linking gives the access needed to set
        // this one. The AI pick is looked up under the challenge actor's own id.
        linking(row)._ref_ai_card_pick = RefDataManager::GetRefData<RefAiCardPick>(id);
        const auto actor = standardRow<RefActor, RefActorColumns>(*row);
        // Set by hand, since the AI pick isn't among the columns that standardRow copies.
        actor->ref_ai_card_pick = row->_ref_ai_card_pick;
        _dic_make_actor.add(id, Row<RefActor>(actor));
        if (isReleasedSpell(*actor)) _list_spell.emplace_back(actor);
    }
}

Row<RefActor> RefChallengeActor::GetRefactor(int challenge_id) {
    return _dic_make_actor.get(challenge_id);
}

void RefChallengeActorBasePower::PostLink_Static() {
    _dic_make_base_power.clear();
    for (const auto& [key, row] : allRows<RefChallengeActorBasePower>())
        _dic_make_base_power.add(key, standardRow<RefActorBasePower, RefActorBasePowerColumns>(*row));
}

Row<RefActorBasePower> RefChallengeActorBasePower::GetBasePower(int key) {
    return _dic_make_base_power.get(key);
}
Row<RefActorBasePower> RefChallengeActorBasePower::Get(const RefActor& actor, int tier, int level) {
    // Uses the actor's own rarity; GetCustom lets the caller choose another.
    return GetCustom(actor, tier, actor.rarity, level);
}
Row<RefActorBasePower> RefChallengeActorBasePower::GetCustom(const RefActor& actor, int tier, int rarity, int level) {
    // Level 0 counts as 1. The card level is first turned into a growth level by rarity, as the
    // power rows are stored by growth level.
    const int growth_level = RefActorLevelConfig::GetCardGrowthLevel(rarity, level == 0 ? 1 : level);
    return GetBasePower(basePowerKey(actor, tier, growth_level));
}
Row<RefActorBasePower> RefChallengeActorBasePower::GetInGame(const RefActor& actor, int tier, int level) {
    // Here the level already is a growth level, so it goes into the key without conversion.
    return GetBasePower(basePowerKey(actor, tier, level == 0 ? 1 : level));
}

void RefChallengeHero::PostLink_Static() {
    _dic_hero.clear();
    for (const auto& [key, row] : allRows<RefChallengeHero>())
        _dic_hero.add(key, standardRow<RefHero, RefHeroColumns>(*row));
}
Row<RefHero> RefChallengeHero::GetHero(int key) {
    return _dic_hero.get(key);
}

void RefChallengeHeroSkill::PostLink_Static() {
    _dic_hero_skill.clear();
    for (const auto& [key, row] : allRows<RefChallengeHeroSkill>())
        _dic_hero_skill.add(key, standardRow<RefHeroSkill, RefHeroSkillColumns>(*row));
}
Row<RefHeroSkill> RefChallengeHeroSkill::GetData(int id, int type, int tier) {
    return _dic_hero_skill.get(MakeKey(id, type, tier));
}

void RefChallengeRangeHit::PostLink_Static() {
    range_map.clear();
    // Several rows share a type, so they are collected into one group for each type; the groups
    // are sorted together once all rows are in.
    for (const auto& [key, row] : allRows<RefChallengeRangeHit>())
        range_map[row->type].emplace_back(standardRow<RefRangeHit, RefRangeHitColumns>(*row));
    RefRangeHit::sortRings(range_map);
}
const RefRangeHit::Rings* RefChallengeRangeHit::GetRangeHit(int type) {
    return range_map.find(type == 0 ? 1 : type);
}

}  // namespace tarnhold
