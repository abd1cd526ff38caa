// Towers, artifacts and castles with rules of their own.

#include "core/constants/Const.h"
#include "match/actors/kinds/castles/LogicTownHall_3v3.h"
#include "match/actors/kinds/towers/LogicArcaneTower.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "refdata/modes/RefCoopPvE.h"
#include "support/ActorsTest.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

// Checks buildings, artifacts and side castles whose rules differ from the ordinary ones. A test
// first writes its table rows, then starts the match, then spawns actors; the rows have to be
// complete before the start. Blows are dealt by hand with hit, or by the actor under test while
// the match is stepped, and lost tells how many hit points they cost. Ten frames make a second,
// which links the times in the rows to the numbers of steps.
constexpr int building = 240, artifact = 250;
constexpr IntVector2 center{12, 22};  // its cell

class BuildingsTest : public support::ActorsTest {
protected:
    // It stands as soon as it is placed.
    RefActor& buildingKind(const char* logic_actor, std::initializer_list<float> params, int id = building) {
        RefActor& row = kind(id, logic_actor, Const::ActorType_Building, params);
        row.domination_type = Const::DominationType_DefenseTower;
        // An empty time skips construction. A test that needs a building site sets the time again
        // afterwards, as the one for the tower of doom does.
        row.training_time = {};
        return row;
    }
    template <class T = LogicActor>
    T& build(int id, int member_id, IntVector2 cell) {
        // Takes a cell of the field itself, while own and enemy take offsets from its middle.
        return match->spawn<T>(id, member_id, Vector2::fromInts(cell.x, cell.y));
    }
};

// Towers

TEST_F(BuildingsTest, ArcaneTowerHitsHarderAndHarder) {
    // The first three parameters show in the damage: with 100 attack power the blows do 1, 2 and 3
    // times 100.
    RefActor& row = buildingKind("LogicArcaneTower", {1, 2, 3, 1, 2});
    row.attack_range = IntFloat::fromInt(5);
    row.attack_duration = IntFloat::half;
    start();
    auto& tower = build<LogicArcaneTower>(building, 0, center);
    LogicActor& victim = enemy(dummy, 0, 4);
    std::vector<int> hits;
    // Records just the frames in which the loss grew. At one blow every five frames, 28 frames
    // hold two blows of the first strength, two of the second and the first of the third.
    for (int frame = 0, before = 0; frame < 28; ++frame) {
        match->step();
        if (lost(victim) == before) continue;
        hits.push_back(lost(victim) - before);
        before = lost(victim);
    }
    EXPECT_EQ(hits, (std::vector{100, 100, 200, 200, 300}));
    EXPECT_TRUE(tower.isAttackingTarget());
    // Levels count from 0, so 2 is the one that hits for 300.
    EXPECT_EQ(tower.getAmplifiedLevel(), 2);

    // The victim has already lost 900 of its 1000 hit points, so this kills it and makes the tower
    // look for a new target.
    hit(victim, tower, 1000);
    LogicActor& second = enemy(dummy, 0, 4);
    EXPECT_GE(stepUntil([&] { return lost(second) > 0; }), 10);  // after a rest
    // The strength belongs to the target that was being hit, so a new one starts at 100 again.
    EXPECT_EQ(lost(second), 100);
    tower.brokenTargetShield();
    // In steady fire the next blow would follow after five frames; breaking a shield makes the
    // tower wait 20.
    EXPECT_EQ(stepUntil([&] { return lost(second) > 100; }), 20);
}

TEST_F(BuildingsTest, TowerOfDoomDropsMeteorsAndIsSeenWhileItIsBuilt) {
    RefActor& row = buildingKind("LogicTowerOfDoom", {0.3f});
    row.attack_type = GameConst::AttackType::range;
    row.attack_range = IntFloat::fromInt(5);
    row.training_time = IntFloat::two;
    start();
    LogicActor& tower = build(building, 0, center);
    LogicActor& victim = enemy(dummy, 0, 4);
    victim.SetLookDir({});
    match->step(3);
    // With the frame of placement counted, four of 20 frames have passed. A start at 0.3 gives 0.3
    // + 0.7 * 4 / 20 = 0.44, while the usual start at a tenth would give 0.28 and fail here.
    EXPECT_GT(tower.getHpRatio(), IntFloat(0.3));
    EXPECT_LT(tower.getHpRatio(), IntFloat::half);
    LogicActor& far = build(building, 0, {4, 12});
    match->step(3);
    EXPECT_TRUE(far.isFogRevealed(Const::TeamType{1}));
    // Now 28 frames have passed since this tower was placed, more than the 20 it takes to build,
    // so the other team must have lost sight of it.
    match->step(25);
    EXPECT_FALSE(far.isFogRevealed(Const::TeamType{1}));
    EXPECT_GE(stepUntil([&] { return lost(victim) > 0; }, 30), 0);
    EXPECT_EQ(lost(victim), 100);
}

// Artifacts

TEST_F(BuildingsTest, ArtifactsHealAndHardenBuildings) {
    buildingKind("LogicDefenseTower", {});
    kind(artifact, "LogicBlessOfForest", Const::ActorType_Artifact, {50});
    kind(artifact + 1, "LogicMiracleHammer", Const::ActorType_Artifact, {50});
    start();
    for (const int id : {artifact, artifact + 1}) {
        // The column is 5 in the first pass and 6 in the second, because the buildings of the
        // first pass are still standing.
        LogicActor& early = build(building, 0, {id - artifact + 5, 15});
        LogicActor& foe = enemy(dummy, 8, 0);
        LogicActor& gift = match->spawn(id, 0, cells(0, 0));
        EXPECT_FALSE(gift.canPick());
        // Far more damage than the others take here, yet the artifact has to go on working in the
        // steps that follow.
        hit(gift, foe, 5000);
        match->step();
        LogicActor& late = build(building, 0, {id - artifact + 5, 20});
        hit(early, foe, 100);
        hit(late, foe, 100);
        const bool hardens = id != artifact;
        // The hammer lets 20 of 100 through, but just for the building that stood when it arrived.
        // The late one takes the full blow in both passes.
        EXPECT_EQ(lost(early), hardens ? 20 : 100);
        EXPECT_EQ(lost(late), 100);
        match->step(10);
        // Both artifacts heal: 50 of the 100 lost hit points are back within ten frames.
        EXPECT_EQ(lost(late), 50);
        gift.getMatchCard()->setUnlockRemainFrame(5);  // a locked card does nothing
        match->step(20);
        EXPECT_EQ(lost(late), 50);
        // Takes the artifact off the field, so the second pass measures the hammer alone.
        gift.getField()->despawnActor(gift);
    }
}

TEST_F(BuildingsTest, AbilityStrengthensUnits) {
    kind(artifact, "LogicAbilityBuff", Const::ActorType_Artifact,
         {GameConst::MatchAbility::Type::artifact_buff_unit, Const::ActorType_Character});
    for (int level = 1; level <= 2; ++level) {
        auto& ability = tables.row<RefCoopPvEAbility>();
        ability.id = level;
        ability.type = GameConst::MatchAbility::Type::artifact_buff_unit;
        // Level 1 adds half of the base value, level 2 the whole of it.
        ability.param1 = IntFloat(0.5f * static_cast<float>(level));
    }
    start();
    match->spawn(artifact, 0, cells(0, 0));
    LogicActor& early = own(dummy, 3, 0);
    match->step(2);
    EXPECT_EQ(early.getHpMax(), IntFloat::fromInt(1000));
    match->brain(0).addAbility(1);
    match->step(2);
    EXPECT_EQ(early.getHpMax(), IntFloat::fromInt(1500));
    // The current hit points rise with the maximum, so an unhurt unit stays unhurt.
    EXPECT_EQ(early.getHp(), IntFloat::fromInt(1500));
    LogicActor& late = own(TinyTables::fighter, 5, 0);
    match->step(2);
    EXPECT_EQ(late.getAttackPower().toInt(), 22);
    match->brain(0).addAbility(2);
    match->step(2);
    // The stronger ability replaces the weaker one: 1000 * (1 + 1) = 2000. If both counted, it
    // would be 2500.
    EXPECT_EQ(early.getHpMax(), IntFloat::fromInt(2000));
    // The artifact names characters as its actor type, so the castle keeps its hit points.
    EXPECT_EQ(castle(0).getHpMax(), IntFloat::fromInt(1000));
}

// It stays on the field for a moment, but a stronger ability doesn't bring it back.
TEST_F(BuildingsTest, AbilityLeavesAFallenMineDown) {
    kind(artifact, "LogicAbilityBuff", Const::ActorType_Artifact,
         {GameConst::MatchAbility::Type::artifact_buff_unit, Const::ActorType_Building});
    auto& ability = tables.row<RefCoopPvEAbility>();
    ability.id = 1;
    ability.type = GameConst::MatchAbility::Type::artifact_buff_unit;
    ability.param1 = IntFloat::half;
    start();
    match->spawn(artifact, 0, cells(0, 0));
    LogicActor& mine = build(TinyTables::mine, 0, {5, 15});
    hit(mine, enemy(dummy, 0, 8), 100000);
    EXPECT_TRUE(mine.isDead());
    match->brain(0).addAbility(1);
    match->step(2);
    // Guards the next check: the mine has to be still on the field, or the ability would have had
    // nothing to bring back.
    EXPECT_GT(mine.getField()->getActorCountByRefID(Const::TeamType{0}, TinyTables::mine), 0);
    EXPECT_TRUE(mine.isDead());
}

TEST_F(BuildingsTest, AwakenedHeroIsHealedByDealingDamage) {
    kind(artifact, "LogicArousalHero", Const::ActorType_Artifact, {100, 0.5f});
    start();
    LogicHero& hero = *match->brain(0).SpawnHero(cells(0, 0), IntFloat::fromInt(75));
    match->step();  // the card follows the hero
    LogicActor& gift = match->spawn(artifact, 0, cells(0, 0));
    EXPECT_EQ(match->brain(0).getHeroCard()->max_hp(), IntFloat::fromInt(250));
    // The hero had 75 hit points, half of 150. The artifact adds 100 to the maximum, and the half
    // is kept, which gives 125 of 250.
    EXPECT_EQ(hero.getHpMax(), IntFloat::fromInt(250));
    EXPECT_EQ(hero.getHp(), IntFloat::fromInt(125));  // half, as before
    LogicActor& foe = enemy(dummy, 0, 8);
    hit(foe, hero, 40);
    // Half of the 40 damage dealt comes back as 20 hit points.
    EXPECT_EQ(hero.getHp(), IntFloat::fromInt(145));
    gift.getMatchCard()->setUnlockRemainFrame(5);
    hit(foe, hero, 40);
    EXPECT_EQ(hero.getHp(), IntFloat::fromInt(145));
}

// Castles that change hands

class SideCastlesTest : public BuildingsTest {
protected:
    SideCastlesTest() {
        buildingKind("LogicTownHall_3v3_Sub", {}, Const::ActorID_1v1_TownHall_Sub).unit_spawn_range = IntFloat::two;
        buildingKind("LogicTownHall_3v3_Sub_NoTeam", {}, Const::ActorID_3v3_TownHall_NoTeam);
        auto& place = tables.row<RefMatchCastlePos>();
        place.map_id = TinyTables::map;
        place.castle_id = 1;
        place.role_type = Const::CastlePos_RoleType_AdvanceBase;
        place.pos_x = 5;
        place.pos_y = 15;
        // These two seconds are the 20 frames in which a captured castle belongs to its new team
        // but can't be hurt.
        tables.config("1v1_3v3.rule.sub_townhall_occupy_cool_time", 2);
        tables.config("1v1_3v3.rule.sub_townhall_occupy_hp_ratio", 0.4f);
        tables.config("1v1_3v3.rule.spawn.minion.first.time", 299);
        tables.config("1v1_3v3.rule.spawn.minion.next.add.time", 3);
        tables.config("1v1_3v3.rule.spawn.minion.tier_1.actor", TinyTables::fighter);
        tables.config("1v1_3v3.rule.spawn.minion.tier_1.count", 2);
    }
    bool canDeployAt(int team, IntVector2 cell) {
        // Each call moves the match on by three frames, so calls count towards any waiting time
        // that a test measures.
        match->step(3);  // the fog follows every third frame
        return match->room().getMatchFog().isRevealed(Const::TeamType{team},
                                                      LogicMatchConst::FogLayer::domination_for_unit, cell.x, cell.y);
    }
    int minions(int team) {
        // Counts fighters, which works because these tests place just dummies by hand and leave
        // fighters to the minion waves.
        return match->room().getField().getActorCountByRefID(Const::TeamType{team}, TinyTables::fighter);
    }
};

TEST_F(SideCastlesTest, FallToWhoBeatsThemAndSendMinions) {
    start();
    const LogicField& field = match->room().getField();
    auto& side = dynamic_cast<LogicTownHall_3v3_Sub&>(
        *field.FindActor_ActorRefID(Const::TeamType{0}, Const::ActorID_1v1_TownHall_Sub));
    EXPECT_EQ(side.getCellPosition(), IntVector2(5, 15));
    match->step(12);
    EXPECT_EQ(minions(0), 2);

    LogicActor& foe = enemy(dummy, 8, 8);
    hit(side, foe, 1000);
    side.addPredictedDamage(IntFloat::fromInt(5000), &foe, Const::DamageType_Range);  // a shot that still flies
    // The blow alone doesn't change the team; that happens in the next frame.
    EXPECT_EQ(side.getTeamType(), 0);
    match->step();
    // Damage announced against the old owner must not follow the castle to the new one.
    EXPECT_EQ(side.getPredictedDamage(), IntFloat::zero);
    EXPECT_EQ(side.getTeamType(), 1);
    // The configured ratio of 0.4 applied to 1000 hit points.
    EXPECT_EQ(side.getHp(), IntFloat::fromInt(400));
    EXPECT_TRUE(side.IsChangingTeam());
    LogicActor& avenger = own(dummy, 8, 8);
    hit(side, avenger, 100);
    EXPECT_EQ(side.getHp(), IntFloat::fromInt(400));
    // The row gives a range of two, but nobody may spawn units at the castle while it is changing
    // hands.
    EXPECT_EQ(side.getUnitSpawnRange(), IntFloat::zero);
    match->step(21);
    EXPECT_FALSE(side.IsChangingTeam());
    hit(side, avenger, 100);
    EXPECT_EQ(side.getHp(), IntFloat::fromInt(300));
    EXPECT_EQ(minions(1), 0);
    // Waves are three seconds apart. The first came within 12 frames, so the second is due by
    // frame 42: it is missing at frame 34, and at frame 44 it has arrived for the new owner.
    match->step(10);
    EXPECT_EQ(minions(1), 2);
}

TEST_F(SideCastlesTest, TakeTheirGroundAlong) {
    start();
    auto& side = *match->room().getField().FindActor_ActorRefID(Const::TeamType{0}, Const::ActorID_1v1_TownHall_Sub);
    const IntVector2 cell = side.getCellPosition();
    EXPECT_TRUE(canDeployAt(0, cell));
    EXPECT_FALSE(canDeployAt(1, cell));
    hit(side, enemy(dummy, 8, 8), 1000);
    EXPECT_FALSE(canDeployAt(0, cell));
    EXPECT_FALSE(canDeployAt(1, cell));  // not yet
    // Together with the two checks above this makes 26 frames, enough to pass the 20 of the
    // change.
    match->step(20);
    EXPECT_FALSE(canDeployAt(0, cell));
    EXPECT_TRUE(canDeployAt(1, cell));
}

TEST_F(SideCastlesTest, NeutralOneHasHitPointsForEachTeam) {
    start();
    LogicMatchBrain& brain = match->brain(0);
    // The castle belongs to no member, so its card is made by hand and the actor comes straight
    // from the factory with the neutral team.
    const auto card = makeShared<LogicMatchCard>(&brain.getCardDeck(), -1, Const::ActorID_3v3_TownHall_NoTeam);
    auto& side = dynamic_cast<LogicTownHall_3v3_Sub_NoTeam&>(
        match->room().getActorFactory().createActor(card, GameConst::TeamType::neutral, brain.GenerateActorID()));
    match->room().getField().spawnActor(side, cells(0, 0), center);
    LogicActor& first = own(dummy, 8, 8);
    LogicActor& second = enemy(dummy, 8, 8);
    hit(side, first, 900);
    hit(side, second, 600);
    // The blows add up to 1500, more than its 1000 hit points. It stands because each team wears
    // down a count of its own, leaving 100 for team 0 and 400 for team 1.
    EXPECT_FALSE(side.isDead());
    EXPECT_EQ(side.GetHpRatio(0), 0.1f);
    EXPECT_EQ(side.GetHpRatio(1), 0.4f);
    hit(side, second, 400);
    match->step();
    EXPECT_EQ(side.getTeamType(), 1);
}

}  // namespace
}  // namespace tarnhold
