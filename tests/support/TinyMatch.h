/*
 * Fills design tables with just enough rows for a match and runs a match room on them. TinyTables
 * adds its rows in the constructor; a test changes them and then installs them. TinyMatch makes
 * the create info at once but the room only on first use, so the field, the members and the sync
 * worker can be changed until then. Starting, spawning, stepping and hashing all go through that
 * one room.
 */
#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "core/constants/Const.h"
#include "match/MatchServices.h"
#include "match/StateHash.h"
#include "match/actors/core/LogicActorFactory.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/field/nav/native/HWNative.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomCreateInfo.h"
#include "match/sim/LogicPlatform.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "net/wire/TcpMapPacket.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/battle/RefRangeHit.h"
#include "support/TestTables.h"

namespace tarnhold::support {

// The tables of the smallest honest match: a castle, a mine, a camp, a tower, two units, a flyer, a hero and its
// skills, and the numbers of a ranked match. Change rows before install().
class TinyTables : public TestTables {
public:
    // TinyMatch puts each of these actors into its members' decks and names the map in its start
    // packet, so an id used there needs its rows here.
    static constexpr int castle = 1, mine = 3, camp = 5, tower = 10, fighter = 100, archer = 102, flyer = 105,
                         hero = 1000, map = 1;

    TinyTables() {
        config("match_time", 300);
        config("match_time.sudden_death", 60);
        config("mana.startup", 20);
        config("mana.max", 50);
        config("mana.refill.time", 2);
        config("mana.refill.amount", 3);
        config("mana.refill.mine", 1);
        config("match.builder_max", 2);
        config("match.deck.count", 6);
        config("population.startup", 10);
        config("population.max", 30);
        config("population.camp", 5);
        config("match.upgrade.tier2.cost", 10);
        config("match.upgrade.tier2.time", 5);
        config("match.upgrade.tier2.mana_max", 80);
        config("match.upgrade.tier2.population_bonus", 4);
        config("match.building.startup_hp_ratio", 0.1f);
        config("match.building.reveal_fog_at_activating", 1);
        config("match.return_unit_to_mana.cost_ratio", 0.5f);
        config("mine.dead_delay_time", 1);

        row<RefMatchMap>().id = map;
        // The four strips lie one cell outside a field whose cells run from 0 to 24 and from 0 to
        // 44, so they close it in without taking any of its cells.
        outline(-1, -1, -1, 45);
        outline(25, -1, 25, 45);
        outline(-1, -1, 25, -1);
        outline(-1, 45, 25, 45);
        // The four mines mirror each other through the middle cell 12, 22: the one at 6, 8 has its
        // partner at 18, 36, so neither side is nearer to one.
        for (const int x : {6, 18}) {
            for (const int y : {8, 36}) {
                auto& field = row<RefMatchMine>();
                field.map_id = map;
                field.x = x;
                field.y = y;
            }
        }

        auto& levels = row<RefActorLevelConfig>();
        levels.id = hash31("card_max_level");
        // The same level as that of the power rows which actor() makes; change both together.
        levels.value1 = 10;

        auto& town_hall = actor(castle, "LogicTownHall", Const::ActorType_Building, 0, 1000, 10);
        town_hall.domination_type = Const::DominationType_TownHall;
        // The castle is the one building here without the two seconds of training that actor()
        // gives.
        town_hall.training_time = IntFloat::zero;
        auto& mine_row = actor(mine, "LogicMine", Const::ActorType_Building, 5, 100, 0);
        mine_row.domination_type = Const::DominationType_Mine;
        auto& camp_row = actor(camp, "LogicCamp", Const::ActorType_Building, 5, 100, 0);
        camp_row.domination_type = Const::DominationType_Camp;
        auto& tower_row = actor(tower, "LogicDefenseTower", Const::ActorType_Building, 8, 200, 10);
        tower_row.domination_type = Const::DominationType_DefenseTower;
        actor(fighter, "LogicCharacter", Const::ActorType_Character, 4, 60, 15);
        auto& archer_row = actor(archer, "LogicCharacter", Const::ActorType_Character, 6, 40, 10);
        // actor() makes melee fighters that hit ground units only, so a ranged unit has to change
        // all three of these.
        archer_row.attack_type = GameConst::AttackType::range;
        archer_row.attack_range = IntFloat::fromInt(4);
        archer_row.can_attack_air_unit = true;
        actor(flyer, "LogicCharacter", Const::ActorType_Character, 5, 30, 5).is_air_unit = true;
        auto& hero_row = actor(hero, "LogicHero", Const::ActorType_Hero, 0, 150, 20);
        hero_row.rarity = GameConst::RefActor::Rarity::hero;
        // One row for each tier, all with the same values, so a change meant for every tier has to
        // be made in three rows.
        for (int tier = 1; tier <= 3; ++tier) {
            auto& life = row<RefHero>();
            life.id = hero;
            life.tier = tier;
            life.revive_time = 10;
            life.revive_hp_ratio = IntFloat::half;
            life.refill_hp_ratio_on_deck = IntFloat(0.1);
            life.refill_time_on_deck = 1;
            life.refill_hp_ratio_at_return = IntFloat::half;
        }
        skill(0, Const::HeroSkillType_Return, 3, 0.5f, 1, 2);
        skill(0, Const::HeroSkillType_Gather, 3);
        skill(0, Const::HeroSkillType_CancelReturn, 0);
        skill(hero, Const::HeroSkillType_Active, 0);

        auto& range = row<RefRangeHit>();
        // The type that actor() writes into range_hit_type, so each actor made there refers to
        // this row.
        range.type = 1;
        range.range_ratio = IntFloat::minus_one;
        range.damage_ratio = IntFloat::one;
    }

    // A later value replaces an earlier one.
    void config(std::string_view name, float value) {
        // The map gives a reference to its entry, which is null for a new name and is then filled
        // with a new row. A second config("mana.max", 80) finds that row and overwrites its 50, so
        // no name gets two rows.
        RefMatchConfig*& entry = _config[hash31(name)];
        if (!entry) entry = &row<RefMatchConfig>();
        entry->id = hash31(name);
        entry->value = value;
    }

    // Makes two rows with the same id, one for the power and one for the actor, and returns the
    // actor's so that the caller can change the defaults. The reference stays valid as tables
    // grow. A second call with the same id adds two more rows instead of replacing the first ones.
    RefActor& actor(int id, const char* logic_actor, int type, int cost, int hp, int attack_power) {
        auto& power = row<RefActorBasePower>();
        // Remembered for params(), which would otherwise have no way to the power row.
        _powers.set(id, &power);
        power.id = id;
        power.level = 10;
        power.hp = IntFloat::fromInt(hp);
        power.attack_power = IntFloat::fromInt(attack_power);
        power.param1 = IntFloat::one;

        auto& made = row<RefActor>();
        made.id = id;
        made.type = type;
        made.logic_actor = logic_actor;
        made.training_cost = cost;
        made.tier = 1;
        made.unlock_league_ref_id = 1;
        made.rarity = 1;
        made.radius = IntFloat(0.4);
        made.mass = 1;
        made.attack_type = GameConst::AttackType::melee;
        made.attack_duration = IntFloat::one;
        made.attack_cool_time = IntFloat::half;
        made.hit_time = IntFloat::half;
        made.projectile_speed = IntFloat::fromInt(10);
        made.can_attack_ground_unit = true;
        made.sight_range = IntFloat::fromInt(6);
        made.domination_range = IntFloat::fromInt(6);
        made.unit_spawn_range = IntFloat::fromInt(6);
        made.move_speed = IntFloat::two;
        made.training_count = 1;
        // Only characters take up population, two each; buildings, heroes and spells take none.
        made.population = type == Const::ActorType_Character ? IntFloat::two : IntFloat::zero;
        made.training_time = IntFloat::two;
        made.range_hit_type = 1;
        made.ai_type = Const::AIType_Normal;
        return made;
    }

    // The parameters of an actor's power row, from the first on.
    void params(int id, std::initializer_list<float> values) {
        // The id must have been given to actor() before, since the result of the search is used
        // unchecked.
        RefActorBasePower& power = **_powers.find(id);
        IntFloat* const params[] = {&power.param1, &power.param2, &power.param3, &power.param4, &power.param5};
        std::size_t at = 0;
        // Takes five values at most. Those left out keep what they had: {3, 4} sets param1 and
        // param2 and leaves param3 to param5 alone.
        for (const float value : values) *params[at++] = IntFloat(value);
    }

    // Adds a row at each call. Parameters that are left out are written as 0, and both cool times
    // are one until the caller changes them.
    RefHeroSkill& skill(int hero_id, int type, float param1, float param2 = 0, float param3 = 0, float param4 = 0) {
        auto& made = row<RefHeroSkill>();
        made.id = hero_id;
        made.type = type;
        made.cool_time = IntFloat::one;
        made.startup_cool_time = IntFloat::one;
        made.param1 = IntFloat(param1);
        made.param2 = IntFloat(param2);
        made.param3 = IntFloat(param3);
        made.param4 = IntFloat(param4);
        return made;
    }

private:
    void outline(int begin_x, int begin_y, int end_x, int end_y) {
        auto& strip = row<RefMatchObstacle>();
        // Counts up from 1, so the constructor's strips take 1 to 4 and no two share an id.
        strip.id = ++_outlines;
        strip.begin_x = begin_x;
        strip.begin_y = begin_y;
        strip.end_x = end_x;
        strip.end_y = end_y;
    }

    int _outlines = 0;
    OrderedMap<int, RefMatchConfig*> _config;
    OrderedMap<int, RefActorBasePower*> _powers;
};

// A match played on the device; of clients 1 (member 0) and 2 (member 1) unless others are named.
class TinyMatch {
public:
    using Members = std::vector<Shared<MatchStartMember>>;

    // Members other than the default ones must be given here, as they go into the start packet
    // from which the info is made.
    explicit TinyMatch(int match_type = GameConst::MatchType::ranked, std::int64_t match_id = 1000,
                       Members members = {member(0, 1), member(1, 2)})
        : info(LogicPlatform::getSingleton().getMatchInfoFactory().createMatchInfo(match_id, match_type,
                                                                                   startPacket(std::move(members)))) {
        HWNative::context::init();
        info->setClientID(1);
        info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::singleplay);
        // The 25 x 45 cells of the tables at 40 units each.
        setField(1000, 1800);
    }

    // Change info and the field before the first use of the room.
    void setField(int width, int height) {
        // Use even sizes, as the halves are cut to whole numbers: a width of 1001 would give
        // corners at -500 and 500, 1000 apart, beside a field size of 1001.
        const int x = width / 2, y = height / 2;
        info->setFieldCorners({{-x, -y}, {-x, y}, {x, y}, {x, -y}});
        info->setFieldSize(Vector2::fromInts(width, height));
        info->setFieldPosition(Vector2::fromInts(-x, -y));
    }
    LogicMatchRoom& room() {
        // Made on first use from the info as it is then.
        if (!_room) {
            _room = LogicPlatform::getSingleton().getMatchRoomFactory().createMatchRoom(info);
            // Registered before anyone gets the room, because the hero's row names this class and
            // the factory has to know it when the hero is made.
            _room->getActorFactory().register_("LogicHero", LogicActorFactory::make<LogicHero>);
        }
        return *_room;
    }
    LogicMatchBrain& brain(int member_id) { return room().getBrain(member_id); }
    TinyMatch& start() {
        room().startGame();
        return *this;
    }
    // An actor of that row, at no cost. For buildings the position is a cell. It is kept, so that a test can still
    // look at it when it has left the field.
    template <class T = LogicActor>
    T& spawn(int ref_id, int member_id, Vector2 position) {
        // Throws std::bad_cast if the row's class isn't a T. The reference is to the actor itself,
        // so it stays valid when the list of kept ones grows.
        return dynamic_cast<T&>(keep(spawnUnkept(ref_id, member_id, position)));
    }
    // Makes a card for this call alone instead of taking one from the deck, so the deck stays as
    // it was. The caller decides how long the actor is held.
    Ptr<LogicActor> spawnUnkept(int ref_id, int member_id, Vector2 position) {
        LogicMatchBrain& owner = brain(member_id);
        const auto card = makeShared<LogicMatchCard>(&owner.getCardDeck(), -1, ref_id);
        return owner.SpawnCard(card, position);
    }
    // Needs a real actor, since the pointer is followed at once.
    LogicActor& keep(Ptr<LogicActor> actor) { return *_kept.emplace_back(std::move(actor)); }
    void step(int frames = 1) {
        for (int i = 0; i < frames; ++i) room().doStep();
    }
    std::uint64_t hash() {
        // A new hash each time, so the value depends on the room's present state and not on
        // earlier calls.
        StateHash hash;
        room().hashState(hash);
        return hash.value();
    }

    static Shared<MatchStartMember> member(int member_id, int client_id) {
        auto made = makeShared<MatchStartMember>();
        made->client_id = client_id;
        made->user_data = makeShared<BattleUserData>();
        made->user_data->member_id = member_id;
        // The member's number is also the team, which makes members 0 and 1 opponents.
        made->user_data->team_type = member_id;
        // Eight cards, six without the hero and the castle.
        for (const int id : {TinyTables::hero, TinyTables::castle, TinyTables::mine, TinyTables::camp,
                             TinyTables::tower, TinyTables::fighter, TinyTables::archer, TinyTables::flyer})
            made->array_deck.push_back(makeShared<BattleCardItem>(id, 1, 0));
        return made;
    }

    Shared<LogicMatchRoomCreateInfo> info;

private:
    static TcpMapPacket startPacket(Members members) {
        TcpMapPacket packet;
        packet.put("map_id", TinyTables::map);
        packet.put("array_member", Value::of(std::move(members)));
        return packet;
    }

    Shared<LogicMatchRoom> _room;
    // Declared after the room, so the actors are let go before it.
    std::vector<Ptr<LogicActor>> _kept;
};

}  // namespace tarnhold::support
