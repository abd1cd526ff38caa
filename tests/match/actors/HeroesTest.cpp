// Every hero has a skill of its own.

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/kinds/heroes/LogicHero_Elaine.h"
#include "match/actors/kinds/heroes/LogicHero_Nastica.h"
#include "match/actors/kinds/heroes/LogicHero_Rayha.h"
#include "match/actors/kinds/heroes/LogicHero_RoroTower.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/brain/RuntimeRuneOption.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "support/ActorsTest.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

// Gives member 0 a hero with chosen skill parameters and plays its skill in a small match. A test
// describes the hero with heroKind, adds a rune or changes the row if it needs to, and then calls
// startWithHero, which installs the tables, starts a fresh match and deploys the hero. From there
// it orders the skill and counts frames, charges and lost hit points. Rows, rune and field size
// have to be set before startWithHero, because it reads them. Ten frames make a second.
class HeroesTest : public support::ActorsTest {
protected:
    // Member 0's hero: 1000 hit points, 100 attack power. The parameters are those of its skill.
    RefActor& heroKind(int id, const char* logic_actor, std::initializer_list<float> skill_params) {
        // Remembered for startWithHero, which puts this hero into the deck.
        hero_id = id;
        RefActor& row = kind(id, logic_actor, Const::ActorType_Hero, {0});
        row.rarity = GameConst::RefActor::Rarity::hero;
        for (int tier = 1; tier <= 3; ++tier) {
            auto& life = tables.row<RefHero>();
            life.id = id;
            life.tier = tier;
        }
        RefHeroSkill& skill = tables.skill(id, Const::HeroSkillType_Active, 0);
        // Lets the list fill the parameters in order, and those beyond its end stay as they were.
        // The list may hold ten values at most, or the writes would run past this array.
        IntFloat* const params[] = {&skill.param1, &skill.param2, &skill.param3, &skill.param4, &skill.param5,
                                    &skill.param6, &skill.param7, &skill.param8, &skill.param9, &skill.param10};
        std::size_t at = 0;
        for (const float value : skill_params) *params[at++] = IntFloat(value);
        return row;
    }
    RefActor& shooter(RefActor& row) {
        row.attack_type = GameConst::AttackType::range;
        row.attack_range = IntFloat::fromInt(5);
        row.projectile_speed = IntFloat::fromInt(40);
        return row;
    }

    // May be called again within a test: it replaces the match, so references to actors of the
    // earlier one are no longer good. The cast at the end throws if the row made another class
    // than T.
    template <class T = LogicHero>
    T& startWithHero(float x, float y) {
        tables.install();
        // Takes the first place in the deck, and has to be there before the match starts and the
        // brain gets its cards.
        match.emplace().info->getMatchStartMember(0)->array_deck[0] = makeShared<BattleCardItem>(hero_id, 1, 0);
        match->setField(field.x, field.y);
        match->start();
        // The card exists once the match has started, and the rune has to be on it before the hero
        // is spawned. It keeps a pointer to the fixture's rune, not a copy; an option of 0 means
        // that there is none.
        if (rune.option_id != 0) match->brain(0).getHeroCard()->dependenced_skill_rune_option = &rune;
        hero = match->brain(0).SpawnHero(cells(x, y), IntFloat::fromInt(1000));
        hero->getSkillActive()->SetUse();
        match->step(3);  // deployed
        return dynamic_cast<T&>(*hero);
    }
    // The count falls when the skill takes effect, not when it is ordered, so tests use the drop
    // as the starting point for counting frames.
    int charges() const { return hero->getSkillActive()->getStackCount(); }
    void giveRune(float param1, float param2) {
        rune = RuntimeRuneOption(1);
        rune.sum_param1 = param1;
        rune.sum_param2 = param2;
    }

    IntVector2 field{1000, 1800};
    int hero_id = 0;
    RuntimeRuneOption rune;
    // This link alone can keep a hero that has left, so a test that watches the hero go has to
    // clear it.
    Ptr<LogicHero> hero;
};

TEST_F(HeroesTest, KeepsTheRatioOfHitPointsWhenTheCastleGrows) {
    heroKind(1003, "LogicHero_Rayha", {}).level_tiered = true;
    for (const int tier : {1, 2}) {
        auto& power = tables.row<RefActorBasePower>();
        power.id = 1003;
        power.tier = tier;
        power.level = 10;
        // 1000 hit points at tier 1 and 2000 at tier 2, so 400 of 1000 has to become 800 of 2000.
        power.hp = IntFloat::fromInt(1000 * tier);
    }
    auto& rayha = startWithHero(0, 0);
    rayha.setHP(IntFloat::fromInt(400));
    match->brain(0).SetCurrentTier(2);
    rayha.OnTownHallUpgraded();
    EXPECT_EQ(rayha.getHp(), IntFloat::fromInt(800));
    // The smallest amount above zero. A hero that is still alive comes out of the upgrade with at
    // least one whole hit point.
    rayha.setHP(IntFloat::fromRaw(1));
    rayha.OnTownHallUpgraded();
    EXPECT_EQ(rayha.getHp(), IntFloat::one);
}

TEST_F(HeroesTest, ElaineSpeedsUpUnitsAroundHer) {
    // Without speed she stays where she is, so the distances of 2 and 4 cells keep their sides of
    // the radius of 3.
    heroKind(1100, "LogicHero_Elaine", {3, 1, 0.5f, 0.25f}).move_speed = {};
    auto& elaine = startWithHero(0, 0);
    LogicActor& near = own(dummy, 2, 0);
    LogicActor& far = own(dummy, 4, 0);
    LogicActor& building = match->spawn(TinyTables::tower, 0, Vector2::fromInts(12, 21));
    elaine.UseActiveSkill({});
    match->step(2);
    EXPECT_EQ(near.GetBuffParam(Const::BuffType_AttackSpeed), IntFloat(1.25));
    EXPECT_EQ(near.GetBuffParam(Const::BuffType_MoveSpeed), IntFloat(1.5));
    // She is under her own aura too, but the tower next to her is not a unit and gets nothing.
    EXPECT_EQ(elaine.GetBuffCounts(Const::BuffType_MoveSpeed), 1);
    EXPECT_EQ(far.GetBuffCounts(Const::BuffType_MoveSpeed), 0);
    EXPECT_EQ(building.GetBuffCounts(Const::BuffType_AttackSpeed), 0);
    // 10 frames of aura, of which the last one only ends it, and 3 more of the last buff
    EXPECT_EQ(stepUntil([&] { return near.GetBuffCounts(Const::BuffType_MoveSpeed) == 0; }), 9);
}

TEST_F(HeroesTest, ElainesComboGrowsOnOneTarget) {
    heroKind(1100, "LogicHero_Elaine", {}).attack_cool_time = IntFloat::one;
    // Each further blow on the same target adds half of the attack power, at most three times:
    // 100, 150, 200, 250, and then 250 again.
    giveRune(0.5f, 3);
    startWithHero(0, 0);
    LogicActor& first = enemy(dummy, 0, 1);
    std::vector<int> blows;
    int before = 0;
    const auto watch = [&](LogicActor& victim, int frames) {
        // The step sits in the loop header, so it also runs when the body skips a frame without a
        // blow. The loss is read before each step.
        for (int frame = 0; frame < frames; ++frame, match->step()) {
            if (lost(victim) == before) continue;
            blows.push_back(lost(victim) - before);
            before = lost(victim);
        }
    };
    watch(first, 48);
    EXPECT_EQ(blows, (std::vector{100, 150, 200, 250}));
    blows = {};
    watch(first, 10);
    EXPECT_EQ(blows, std::vector{250});
    // The five blows made 950 of 1000, so the dummy was still alive to show the upper limit. This
    // kills it, and the next target has to start at 100.
    hit(first, *hero, 1000);
    LogicActor& second = enemy(dummy, 0, 1);
    blows = {};
    before = 0;
    watch(second, 15);
    // at() throws if no blow came, where [] would read past the end.
    EXPECT_EQ(blows.at(0), 100);
}

TEST_F(HeroesTest, ElaineLetsGoOfHerLastTargetWhenSheHasLeft) {
    heroKind(1100, "LogicHero_Elaine", {}).move_speed = {};
    giveRune(0.5f, 3);
    startWithHero(0, 0);
    // Spawned without a lasting link, so that nothing in the test itself holds the target.
    LogicActor& target = *match->spawnUnkept(dummy, 1, cells(0, 1));
    const std::weak_ptr<LogicMatchCard> card = target.getMatchCard();
    ASSERT_GE(stepUntil([&] { return lost(target) > 0; }), 0);
    hit(target, *hero, 1000);
    match->step(100);
    // Long after its death the target is still held, because her combo remembers whom she hit
    // last.
    EXPECT_FALSE(card.expired());
    // The fixture's link to her stays, so the target has to be released by her leaving the field
    // and not by her destruction.
    hero->getField()->despawnActor(*hero);
    match->step(2);
    EXPECT_TRUE(card.expired());
}

TEST_F(HeroesTest, NasticaIsKeptNeitherByHerAuraNorByItsLastPicks) {
    heroKind(1101, "LogicHero_Nastica", {3, 4, 1, 0.1f});
    startWithHero(0, 0).UseActiveSkill({});
    const Shared<LogicMatchCard> card = hero->getMatchCard();
    match->brain(0).OnReturnCompleted(*hero);
    hero->getField()->despawnActor(*hero);
    hero = nullptr;
    // The brain keeps the hero's card as well, so it can't expire here. A falling number of owners
    // shows that she is gone.
    const long with_her = card.use_count();
    // Ten frames, while the aura would run for four seconds: she has to be released before its
    // time is over.
    match->step(10);
    EXPECT_LT(card.use_count(), with_her);
}

TEST_F(HeroesTest, LeonhartHoldsHisGroundAndShieldsOthers) {
    heroKind(1002, "LogicHero_Leonhart", {3, 4, -0.5f, 0, 0, 0, 2});
    auto& leonhart = startWithHero(0, 0);
    LogicActor& shielded = own(dummy, 2, 0);
    LogicActor& victim = enemy(dummy, 0, 1);
    leonhart.UseActiveSkill({});
    match->step(3);
    hit(shielded, victim, 100);
    // The parameter of -0.5 halves the blow that an ally in reach takes.
    EXPECT_EQ(lost(shielded), 50);
    match->step(16);
    // In these 19 frames he doesn't strike, although the enemy stands right beside him. The last
    // parameter, two seconds, ends that after 20 frames, and then he must attack again by himself.
    EXPECT_EQ(lost(victim), 0);
    EXPECT_GE(stepUntil([&] { return lost(victim) > 0; }, 15), 0);
}

TEST_F(HeroesTest, NasticaHealsUntilSheIsStunned) {
    heroKind(1005, "LogicHero_Nastica", {3, 4, 1, 0.4f}).move_speed = {};
    // The second pass starts a new match with the rune; apart from the final amount both have to
    // go alike.
    for (const bool has_rune : {false, true}) {
        if (has_rune) giveRune(0.5f, 0);
        auto& nastica = startWithHero<LogicHero_Nastica>(0, 0);
        LogicActor& ally = own(dummy, 2, 0);
        LogicActor& foe = enemy(dummy, 8, 0);
        hit(ally, foe, 900);
        nastica.UseActiveSkill({});
        match->step(12);
        EXPECT_EQ(lost(ally), 700);  // two of four ticks, a tenth of her hit points each
        EXPECT_TRUE(nastica.isStunned());
        // While she heals she is stunned by her own skill, which has to be told apart from a stun
        // by somebody else: she may break off the first but not the second.
        EXPECT_FALSE(nastica.isNotOnlySelfStunned());
        EXPECT_TRUE(nastica.canCancelActiveSkill());

        nastica.AddBuffEffect(foe.getTeamType(), foe.getID(), Const::BuffID{7}, Const::BuffType_Stun, 2, IntFloat::one,
                              {});
        EXPECT_FALSE(nastica.canCancelActiveSkill());
        match->step(5);
        // The foe's short stun ends the healing, and her own stun has to go with it.
        EXPECT_FALSE(nastica.isStunned());
        match->step(40);
        // Two ticks of 100 were still to come. Without the rune they are lost; with its 0.5 half
        // of them, 100, is healed all the same.
        EXPECT_EQ(lost(ally), has_rune ? 600 : 700);
    }
}

TEST_F(HeroesTest, RayhaShootsHarderForAWhile) {
    shooter(heroKind(1003, "LogicHero_Rayha", {1, 0, 3})).attack_cool_time = IntFloat::two;
    giveRune(0.5f, 2);
    auto& rayha = startWithHero(0, 0);
    LogicActor& victim = enemy(dummy, 0, 3);
    EXPECT_GE(stepUntil([&] { return lost(victim) == 100; }), 0);
    rayha.UseActiveSkill({});
    match->step(2);
    // The row's 5 plus the 2 from the rune.
    EXPECT_EQ(rayha.getAttackDistance(), IntFloat::fromInt(7));
    // Her cool time is 20 frames, so a shot after six shows that the skill doesn't wait for it.
    EXPECT_EQ(stepUntil([&] { return lost(victim) > 100; }), 6);  // at once
    // The skill's 3 makes this shot 300 on top of the first 100. It lasts one second, so the shot
    // after the next cool time is back to 100.
    EXPECT_EQ(lost(victim), 400);
    EXPECT_GE(stepUntil([&] { return lost(victim) > 400; }), 0);
    EXPECT_EQ(lost(victim), 500);
}

// Her shots hit harder than they announce; a castle that they destroy is lost all the same.
TEST_F(HeroesTest, RayhaWinsAMatchWithHerSkill) {
    shooter(heroKind(1003, "LogicHero_Rayha", {60, 0, 6}));
    // Starts her far up the field, so that the enemy castle and not some unit becomes her target.
    auto& rayha = startWithHero(0, 14);
    rayha.UseActiveSkill({});
    ASSERT_GE(stepUntil([&] { return match->room().getMatchStatus() == LogicMatchConst::RoomStatus::end; }), 0);
    EXPECT_EQ(match->room().getWinnerTeamType(), 0);
}

TEST_F(HeroesTest, ModricWalksUpAndStuns) {
    heroKind(1004, "LogicHero_Modric", {3, 1, 5, 100, 2, 1, 1, 0, 2, 0.3f});
    auto& modric = startWithHero(0, 0);
    LogicActor& victim = enemy(dummy, 0, 7);
    LogicActor& building = match->spawn(TinyTables::tower, 1, Vector2::fromInts(13, 30));
    modric.StartCommand_Return(100);
    EXPECT_FALSE(modric.canUseActiveSkillAt(victim.getCurrentPos()));  // it would be paid for nothing
    modric.CancelCommand_Return();
    modric.UseActiveSkill(victim.getCurrentPos());
    match->step();
    EXPECT_TRUE(modric.isMovingForUseActiveSkill());
    // Walking to the place of the skill counts as using it, so she can't be sent home meanwhile.
    EXPECT_FALSE(modric.canReturn());
    modric.startCommand_Gather(victim.getCurrentPos(), 100);  // gives the skill up
    EXPECT_FALSE(modric.isMovingForUseActiveSkill());
    modric.UseActiveSkill(victim.getCurrentPos());
    EXPECT_TRUE(modric.isMovingForUseActiveSkill());
    // Neither the order that was given up nor the walk has cost a charge.
    EXPECT_EQ(charges(), 1);
    // More than ten frames pass on the way before the skill is paid for, which shows that it did
    // not start from where the order was given.
    ASSERT_GT(stepUntil([&] { return charges() == 0; }), 10);
    EXPECT_FALSE(modric.isMovingForUseActiveSkill());
    EXPECT_EQ(stepUntil([&] { return lost(victim) > 0; }), 4);
    EXPECT_EQ(lost(victim), 200);
    // The building takes the same 200 as the unit, but unlike the unit it can't be stunned.
    EXPECT_EQ(building.getHpMax() - building.getHp(), IntFloat::fromInt(200));
    match->step();
    EXPECT_TRUE(victim.isStunned());
    EXPECT_FALSE(building.isStunned());
}

TEST_F(HeroesTest, QhoredsMeteorsFallOneByOne) {
    shooter(heroKind(1001, "LogicHero_Qhored", {0.5f, 5, 0.5f, 1, 1, 3, 1, 10, 8})).range_hit_mass = 100;
    auto& qhored = startWithHero(0, 0);
    LogicActor& victim = enemy(dummy, 0, 7);
    LogicActor& outside = enemy(dummy, 6, 7);
    qhored.UseActiveSkill(victim.getCurrentPos());
    ASSERT_GE(stepUntil([&] { return charges() == 0; }), 0);
    std::vector<int> frames;
    // Counts from the frame in which the charge was spent. The five meteors each do half of the
    // attack power, and from the second on they are five frames apart.
    for (int frame = 1, before = 0; frame <= 25; ++frame) {
        match->step();
        if (lost(victim) == before) continue;
        EXPECT_EQ(lost(victim) - before, 50);
        before = lost(victim);
        frames.push_back(frame);
    }
    EXPECT_EQ(frames, (std::vector{2, 6, 11, 16, 21}));
    // Six cells to the side of the target, beyond the reach of the meteors.
    EXPECT_EQ(lost(outside), 0);
}

TEST_F(HeroesTest, RoroBuildsTowersWhereHeMay) {
    // The 13 is the id of the tower row below, so the two have to match.
    heroKind(1006, "LogicHero_Roro", {3, 2, 13});
    RefActor& row = tables.actor(13, "LogicHero_RoroTower", Const::ActorType_Building, 0, 100, 50);
    row.domination_type = Const::DominationType_SmallTower;
    row.training_time = IntFloat::one;
    auto& roro = startWithHero(6, 12);
    LogicDominationData& grid = match->room().getDominationData();
    const auto towers = [&] { return match->room().getField().getActorCountByRefID(Const::TeamType{0}, 13); };
    // Orders the skill and leaves 60 frames for the walk and the construction.
    const auto build = [&](IntVector2 cell) {
        roro.UseActiveSkill(grid.GetCell(cell.x, cell.y)->field_pos);
        match->step(60);
    };
    const auto refusal = [&](IntVector2 cell) {
        // Asks whether the order would be accepted without giving it, so it changes neither the
        // hero nor the charges.
        return match->brain(0).canControlHero(Const::HeroSkillType_Active, grid.GetCell(cell.x, cell.y)->field_pos, 0);
    };
    EXPECT_EQ(refusal({18, 36}), GameConst::CheckControlHeroResult::not_avaiable);  // a mine field
    EXPECT_EQ(refusal({20, 36}), GameConst::CheckControlHeroResult::ok);
    build({18, 36});
    // Even when the skill is ordered past that check, no tower appears on the forbidden cell and
    // the charge is kept.
    EXPECT_EQ(towers(), 0);
    EXPECT_EQ(charges(), 1);
    EXPECT_EQ(match->brain(0).getHeroCard()->skills()[Const::HeroSkillType_Return]->getStackCountMax(), 1);
    const IntVector2 near = grid.MakeCellPos(roro.getCurrentPos()) + IntVector2(2, 0);
    build(near);
    EXPECT_EQ(towers(), 1);
    EXPECT_EQ(charges(), 0);
    const auto tower = match->room().getField().FindActor_ActorRefID(Const::TeamType{0}, 13);
    EXPECT_TRUE(tower->isNonePopulation());
    LogicActor& foe = enemy(dummy, 0, 5);
    hit(*tower, foe, 100);
    EXPECT_EQ(tower->getActorState(), Const::ActorState_Dead);  // it falls like a character
    // The cell has to be free as soon as the tower falls, and the next site is placed on it.
    EXPECT_EQ(grid.GetCell(near.x, near.y)->weight, 0);

    const int builders = match->brain(0).getBuilderRemain();
    // Placed like an ordinary building, not by the skill, and struck down while still under
    // construction: the builder it occupies must come back.
    auto& site = match->spawn(13, 0, Vector2::fromInts(near.x, near.y));
    EXPECT_EQ(match->brain(0).getBuilderRemain(), builders - 1);
    hit(site, foe, 100);
    EXPECT_EQ(match->brain(0).getBuilderRemain(), builders);
}

TEST_F(HeroesTest, RoroWalksOutFromBetweenItsTowers) {
    heroKind(1006, "LogicHero_Roro", {3, 2, 13});
    tables.actor(13, "LogicHero_RoroTower", Const::ActorType_Building, 0, 100, 50).domination_type =
        Const::DominationType_SmallTower;
    field = {LogicMatchConst::field_width, LogicMatchConst::field_height};  // its cells are wider than high
    using Cells = std::vector<IntVector2>;
    // First the four direct neighbours, which leave the corners open, then all eight, which close
    // him in.
    const Cells beside{{1, 0}, {-1, 0}, {0, 1}, {0, -1}},
        ring{{1, 1}, {0, 1}, {-1, 1}, {1, 0}, {-1, 0}, {1, -1}, {0, -1}, {-1, -1}};
    for (const Cells& towers : {beside, ring}) {
        auto& roro = startWithHero(0, 0);
        const Vector2 from = roro.getCurrentPos();
        const IntVector2 cell = match->room().getDominationData().MakeCellPos(from);
        for (const IntVector2 way : towers) match->spawn(13, 0, Vector2::fromInts(cell.x + way.x, cell.y + way.y));
        match->step(50);
        // Passes when he has covered real ground in 50 frames, rather than just trembling between
        // the towers.
        EXPECT_GT((roro.getCurrentPos() - from).magnitude(), IntFloat::fromInt(100)) << towers.size();
    }
}

TEST_F(HeroesTest, ScaletChargesAShotThatPierces) {
    shooter(heroKind(1008, "LogicHero_Scalet", {2, 3, 1, 1, 10, 100, 0.2f, 1}));
    auto& scalet = startWithHero(0, 0);
    LogicActor& target = enemy(dummy, 0, 3);
    LogicActor& behind = enemy(dummy, 0, 9);
    LogicActor& beside = enemy(dummy, 3, 9);
    // Spends the charge from the start, so the test has to wait until she has earned a new one.
    scalet.getSkillActive()->UseSkill();
    ASSERT_GE(stepUntil([&] { return charges() == 1; }), 0);
    EXPECT_EQ(lost(target), 100);  // the second shot is in the air
    // Checked before the skill, so that the sight of it at the end is known to come from the
    // piercing shot.
    EXPECT_FALSE(behind.isFogRevealed(Const::TeamType{0}));

    scalet.UseActiveSkill({});
    // While the shot is being charged the skill can't be ordered a second time; it is open again
    // once the shot has hit.
    EXPECT_FALSE(scalet.canUseActiveSkillAt({}));
    EXPECT_EQ(stepUntil([&] { return lost(behind) > 0; }), 4);
    EXPECT_TRUE(scalet.canUseActiveSkillAt({}));
    EXPECT_EQ(lost(behind), 300);
    // Two ordinary shots of 100 and the piercing one of 300. The dummy behind has just the 300,
    // and the one three cells to the side is missed.
    EXPECT_EQ(lost(target), 500);
    EXPECT_EQ(lost(beside), 0);
    EXPECT_TRUE(behind.isFogRevealed(Const::TeamType{0}));
    EXPECT_EQ(charges(), 0);
}

}  // namespace
}  // namespace tarnhold
