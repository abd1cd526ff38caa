/*
 * Gives each listed actor class a design row and lets all of them fight at once, so that a change
 * in the behaviour of one shows in a hash. The tables number the classes by their place in the
 * lists, and the battle uses the same places to spawn them. For each hero hash() makes a fresh
 * match with begin(), runs it with fight() and adds its final state. The tables have to be
 * installed before the first match, which the constructor of the battle sees to.
 */
#pragma once

#include "core/constants/Const.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "support/TinyMatch.h"

namespace tarnhold::support {

// The tiny match's tables and one row for each class that a card can put on the field.
class KindsTables : public TinyTables {
public:
    struct Kind {
        const char* logic_actor;
        int type;
    };
    static constexpr int first_id = 300, first_hero = 1001;

    KindsTables() {
        int id = first_id;
        for (const Kind& made : kinds) {
            // The id also varies the rows. Kind 301 gets a hit effect range of 1 and, being odd,
            // attacks from a distance of 4; kind 300 gets 0 and keeps the default attack.
            RefActor& row = addKind(id, made.logic_actor, made.type, {1, 1, 1, 1, 1});
            row.domination_type = Const::DominationType_SmallTower;
            row.training_time = {};
            row.range_hit_max = 5;
            row.range_hit_mass = 10;
            row.hit_effect_range = IntFloat::fromInt(id % 3);
            if (id % 2 != 0) {
                row.attack_type = GameConst::AttackType::range;
                row.attack_range = IntFloat::fromInt(4);
            }
            ++id;
        }
        // Id 13 lies outside the two runs of ids from 300 and from 1001. The class also has a row
        // among the kinds, at 310, which is the one spawn() uses.
        addKind(13, "LogicHero_RoroTower", Const::ActorType_Building, {}).domination_type =
            Const::DominationType_SmallTower;  // what Roro builds
        id = first_hero;
        for (const char* logic_actor : heroes) {
            addKind(id, logic_actor, Const::ActorType_Hero, {1, 1, 1, 1, 1}).rarity = GameConst::RefActor::Rarity::hero;
            // One row for each of the tiers 1 to 3, all under the hero's own id.
            for (int tier = 1; tier <= 3; ++tier) {
                auto& life = row<RefHero>();
                life.id = id;
                life.tier = tier;
            }
            // fight() uses the active skill of whichever hero plays, so each hero gets one.
            skill(id, Const::HeroSkillType_Active, 1, 1, 1, 1);
            ++id;
        }
    }

    // The place in this list decides the id, the cell and the attack variant. An entry put in the
    // middle shifts all that follow and so changes the hash; one added at the end leaves the
    // others where they are.
    static constexpr Kind kinds[] = {
        {"LogicTownHall", 1},
        {"LogicTownHall_3v3_Main", 1},
        {"LogicTownHall_3v3_Sub", 1},
        {"LogicTownHall_3v3_Sub_NoTeam", 1},
        {"LogicMine", 1},
        {"LogicCamp", 1},
        {"LogicCamp_3v3", 1},
        {"LogicDefenseTower", 1},
        {"LogicArcaneTower", 1},
        {"LogicTowerOfDoom", 1},
        {"LogicHero_RoroTower", 1},
        {"LogicCharacter", 2},
        {"LogicArtillery", 2},
        {"LogicBat", 2},
        {"LogicBoomerangThrower", 2},
        {"LogicCarrierShip", 2},
        {"LogicElephant", 2},
        {"LogicFlyingMouse", 2},
        {"LogicFrostEnchantress", 2},
        {"LogicGolem", 2},
        {"LogicIceGolem", 2},
        {"LogicIntercepter", 2},
        {"LogicLegendGorilla", 2},
        {"LogicLich", 2},
        {"LogicLightCavalry", 2},
        {"LogicMagicCat", 2},
        {"LogicMartyr", 2},
        {"LogicMinion", 2},
        {"LogicPaladin", 2},
        {"LogicRevivalKnight", 2},
        {"LogicSalamander", 2},
        {"LogicShieldPenguin", 2},
        {"LogicSniper", 2},
        {"LogicSuccubus", 2},
        {"LogicTransport", 2},
        {"LogicWolfBerserker", 2},
        {"LogicWolfRider", 2},
        {"LogicCoopBoss", 2},
        {"LogicBerserker", 2},
        {"LogicBomberMan", 2},
        {"LogicChallengeBoss", 2},
        {"LogicMedusa", 2},
        {"LogicSpell_RangeHit", 4},
        {"LogicSpell_MagicBullet", 4},
        {"LogicSpell_Frost", 4},
        {"LogicSpell_Thunderbolt", 4},
        {"LogicSpell_Plague", 4},
        {"LogicSpell_Challenge_Plague", 4},
        {"LogicSpell_Heal", 4},
        {"LogicSpell_Immune", 4},
        {"LogicSpell_Seer", 4},
        {"LogicSpell_Summon", 4},
        {"LogicSpell_Berserk", 4},
        {"LogicSpell_DarkFog", 4},
        {"LogicSpell_Confusion", 4},
        {"LogicSpell_SirenSong", 4},
        {"LogicBlessOfForest", 6},
        {"LogicMiracleHammer", 6},
        {"LogicAbilityBuff", 6},
        {"LogicArousalHero", 6},
    };
    // Numbered from first_hero in this order, so the sixth, LogicHero_Roro, is 1006.
    static constexpr const char* heroes[] = {"LogicHero_Qhored", "LogicHero_Leonhart", "LogicHero_Rayha",
                                             "LogicHero_Modric", "LogicHero_Nastica",  "LogicHero_Roro",
                                             "LogicHero_Elaine", "LogicHero_Scalet"};

private:
    // The values become the parameters of the row. An empty list is allowed, as for the tower with
    // id 13.
    RefActor& addKind(int id, const char* logic_actor, int type, std::initializer_list<float> values) {
        RefActor& row = actor(id, logic_actor, type, 0, 1000, 100);
        row.can_attack_air_unit = true;
        params(id, values);
        return row;
    }
};

// Everything that a card can put on the field, of both members, against each other.
class KindsBattle {
public:
    KindsBattle() { tables.install(); }

    // The state after each battle, one for each hero.
    std::uint64_t hash() {
        StateHash hash;
        for (int hero = 0; hero < static_cast<int>(std::size(tables.heroes)); ++hero) {
            const auto match = begin(tables.first_hero + hero);
            fight(*match);
            // Each match adds to the same running hash, so the result depends on all the battles
            // and on the order of the heroes.
            hash.add(match->hash());
        }
        return hash.value();
    }

    // All of them stand on the field.
    std::unique_ptr<TinyMatch> begin(int hero_id) {
        auto made = std::make_unique<TinyMatch>();
        TinyMatch& match = *made;
        // Both members play the same hero. The card must be in the deck before the start, as the
        // hero is spawned from the started match's hero card.
        for (const int member : {0, 1})
            match.info->getMatchStartMember(member)->array_deck[0] = makeShared<BattleCardItem>(hero_id, 1, 0);
        match.start();
        for (const int member : {0, 1}) {
            LogicMatchBrain& brain = match.brain(member);
            // By the conversion in spawn() these are cells (12, 20) and (12, 24), two rows in
            // front of the foremost kinds at 18 and 26.
            brain.SpawnHero(Vector2::fromInts(0, member == 0 ? -80 : 80), brain.getHeroCard()->hp());
            for (std::size_t at = 0; at < std::size(tables.kinds); ++at) spawn(match, member, static_cast<int>(at));
        }
        return made;
    }

    static void fight(TinyMatch& match) {
        for (int frame = 0; frame < 300; ++frame, match.step())
            for (const int member : {0, 1})
                if (const auto hero = match.brain(member).getHeroActor(); hero && frame % 50 == 20)
                    hero->UseActiveSkill({});
    }

private:
    // In rows of twelve, the first ones in front. Buildings are placed by cell.
    static void spawn(TinyMatch& match, int member, int at) {
        // Every second column is used, from 1 to 23. Kind 13 gets column 3 and row 17 or 27; as it
        // is no building, member 0's stands at ((3 - 12) * 40, (17 - 22) * 40) = (-360, -200).
        const IntVector2 cell(1 + at % 12 * 2, member == 0 ? 18 - at / 12 : 26 + at / 12);
        const bool is_building = KindsTables::kinds[at].type == Const::ActorType_Building;
        match.spawnUnkept(KindsTables::first_id + at, member,
                          is_building ? Vector2::fromInts(cell.x, cell.y)
                                      : Vector2::fromInts((cell.x - 12) * 40, (cell.y - 22) * 40));
    }

    KindsTables tables;
};

}  // namespace tarnhold::support
