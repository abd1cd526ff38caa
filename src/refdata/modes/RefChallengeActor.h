/*
 * Declares the challenge mode's counterparts of the standard actor, power, hero, skill and range
 * tables. Each type inherits only the standard columns and not the standard class, so its rows are
 * read like standard ones but kept apart. Callers use the static getters and receive standard
 * types; the challenge rows serve as raw material during linking.
 */
#pragma once

#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefRangeHit.h"

namespace tarnhold {

// The challenge mode's own balance. Its tables hand out rows of the standard classes, made from their
// own rows while they are linked.

struct RefChallengeActor : RefActorColumns {
    FIELDS_OF(RefChallengeActor, RefActorColumns)

    void PostLink() override;
    void PostLink_Static() override;

    static Row<RefActor> GetRefactor(int challenge_id);
    // A reference to the shared list, which linking clears and fills again, so it shouldn't be
    // walked across a new linking.
    static const Rows<RefActor>& getSpellList() { return _list_spell; }

    // Found during PostLink_Static and passed on to the standard row; it isn't a column.
    Row<RefAiCardPick> _ref_ai_card_pick;

    // Holds the same row objects as _dic_make_actor, limited to spells that are unlockable.
    static inline Rows<RefActor> _list_spell;
    static inline OrderedMap<int, Row<RefActor>> _dic_make_actor;
    LINKED(_list_spell, _dic_make_actor)
};

struct RefChallengeActorBasePower : RefActorBasePowerColumns {
    FIELDS_OF(RefChallengeActorBasePower, RefActorBasePowerColumns)

    void PostLink_Static() override;

    static Row<RefActorBasePower> GetBasePower(int key);
    // Takes a card level and converts it by rarity, unlike GetInGame, which expects a growth
    // level.
    static Row<RefActorBasePower> Get(const RefActor& actor, int tier, int level);
    static Row<RefActorBasePower> GetCustom(const RefActor& actor, int tier, int rarity, int level);
    // by growth level
    static Row<RefActorBasePower> GetInGame(const RefActor& actor, int tier, int level);

    static inline OrderedMap<int, Row<RefActorBasePower>> _dic_make_base_power;
    LINKED(_dic_make_base_power)
};

struct RefChallengeHero : RefHeroColumns {
    FIELDS_OF(RefChallengeHero, RefHeroColumns)

    void PostLink_Static() override;

    static Row<RefHero> GetHero(int key);

    static inline OrderedMap<int, Row<RefHero>> _dic_hero;
    LINKED(_dic_hero)
};

struct RefChallengeHeroSkill : RefHeroSkillColumns {
    FIELDS_OF(RefChallengeHeroSkill, RefHeroSkillColumns)

    void PostLink_Static() override;

    static Row<RefHeroSkill> GetData(int id, int type, int tier);

    static inline OrderedMap<int, Row<RefHeroSkill>> _dic_hero_skill;
    LINKED(_dic_hero_skill)
};

struct RefChallengeRangeHit : RefRangeHitColumns {
    FIELDS_OF(RefChallengeRangeHit, RefRangeHitColumns)

    void PostLink_Static() override;

    // or null; type 0 counts as 1
    static const RefRangeHit::Rings* GetRangeHit(int type);

    static inline OrderedMap<int, RefRangeHit::Rings> range_map;
    LINKED(range_map)
};

}  // namespace tarnhold
