// What each spell does to friend and foe, and when.

#include "match/actors/kinds/LogicCharacter.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchOpponentDeckWatcher.h"
#include "match/sim/LogicMatchTeam.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "support/ActorsTest.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

constexpr int spell = 230, half_ring = 5;

class SpellsTest : public support::ActorsTest {
protected:
    // The row of range type 5 halves the damage, which is why the bullet and the thunderbolt in
    // StrikesOnce expect 50 instead of 100.
    SpellsTest() {
        auto& range = tables.row<RefRangeHit>();
        range.type = half_ring;
        range.range_ratio = IntFloat::minus_one;
        range.damage_ratio = IntFloat::half;
    }

    // Adds a spell's row with common values and returns it, so that a test can change single
    // fields. The tests do that before start() or install().
    RefActor& spellKind(const char* logic_actor, std::initializer_list<float> params, int id = spell) {
        RefActor& row = kind(id, logic_actor, Const::ActorType_Spell, params);
        row.hit_effect_range = IntFloat::two;
        row.range_hit_max = 10;
        row.range_hit_mass = 100;
        row.attack_duration = IntFloat::three;
        return row;
    }
    bool isOnField(int id) { return match->room().getField().getActorCountByRefID(Const::TeamType{0}, id) > 0; }
    static int stunOf(LogicActor& actor) {
        // Takes the first entry of the first stun found, so it suits an actor stunned from one
        // source; 0 means no stun.
        for (const auto& entry : actor.getBuffManager().getEffectMap())
            if (entry.value->getType() == Const::BuffType_Stun) return entry.value->getListBuffInfo()[0].remain_frame;
        return 0;
    }
};

TEST_F(SpellsTest, StrikesOnce) {
    struct Case {
        const char* logic_actor;
        float hit_time;
        int range_hit_type;
        int hit_frame, damage, stun, gone_frame;
    };
    // The last four columns are the frame of the hit, the damage, the frames of stun and the frame
    // in which the spell is gone. At ten frames a second, a hit time of 0.5 is frame 5.
    const Case cases[] = {
        {"LogicSpell_RangeHit", 0.5f, 1, 5, 100, 0, 5},
        {"LogicSpell_RangeHit", 0.3f, 1, 4, 100, 0, 4},  // 0.3f is more than three frames
        {"LogicSpell_MagicBullet", 0.5f, half_ring, 5, 50, 0, 5},
        {"LogicSpell_Frost", 0.5f, half_ring, 5, 0, 15, 7},
        {"LogicSpell_Thunderbolt", 0.5f, half_ring, 5, 50, 30, 35},
    };
    // Cases get their rows from 300 upwards in order. The second loop counts the same way again,
    // so both have to walk the cases alike.
    int id = 300;
    for (const Case& c : cases) {
        RefActor& row = spellKind(c.logic_actor, {3}, id++);
        row.hit_time = IntFloat(c.hit_time);
        row.range_hit_type = c.range_hit_type;
    }
    tables.install();
    id = 300;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.logic_actor);
        match.emplace().start();
        LogicActor& foe = enemy(dummy, 0, 1);
        LogicActor& ally = own(dummy, 1, 0);
        LogicActor& outside = enemy(dummy, 0, 4);
        const LogicActor& cast = own(id++, 0, 0);
        // Stops one frame short of the hit, so that a spell that strikes early is caught; the next
        // single step must bring the effect.
        match->step(c.hit_frame - 1);
        EXPECT_EQ(lost(foe) + stunOf(foe), 0);
        match->step();
        EXPECT_EQ(lost(foe), c.damage);
        EXPECT_EQ(stunOf(foe), c.stun);
        // The ally stands as near as the foe and is spared for its side; the outsider is 4 cells
        // off, beyond the hit range of 2.
        EXPECT_EQ(lost(ally) + lost(outside) + stunOf(ally) + stunOf(outside), 0);
        // stepUntil gives the number of further steps: 5 + 30 = 35 for the thunderbolt, 5 + 0 for
        // a spell that goes in the frame of its hit.
        EXPECT_EQ(c.hit_frame + stepUntil([&] { return cast.isDespawn(); }), c.gone_frame);
    }
}

// Played from a card: it lasts from the frame in which the command takes effect.
TEST_F(SpellsTest, PlagueTicks) {
    spellKind("LogicSpell_Plague", {1});
    spellKind("LogicSpell_Challenge_Plague", {1}, spell + 1);
    tables.install();
    for (const int id : {spell, spell + 1}) {
        SCOPED_TRACE(id);
        match.emplace().info->getMatchStartMember(0)->array_deck.push_back(makeShared<BattleCardItem>(id, 1, 0));
        match->start();
        LogicMatchBrain& caster = match->brain(0);
        LogicActor& foe = enemy(dummy, 0, 1);
        caster.UnlockCardNow(0, id);
        caster.getPlayEventMaker().spawnActor(caster.getCardDeck().FindCard(id), cells(0, 0), {}, 0);
        // The command needs some frames to act, so ticks are counted from the first frame that has
        // the spell on the field, not from the moment of play.
        ASSERT_GE(stepUntil([&] { return isOnField(id); }, 5), 0);
        const int begin = match->room().getFrame();
        std::vector<int> frames;
        // The step sits in the loop header, so continue still advances the match. A frame is noted
        // only when the foe's total loss has changed, which gives one entry per tick.
        for (int before = 0; isOnField(id); match->step()) {
            if (lost(foe) == before) continue;
            before = lost(foe);
            frames.push_back(match->room().getFrame() - begin);
        }
        EXPECT_EQ(frames, (std::vector{5, 15, 25}));
        EXPECT_EQ(lost(foe), 100);
        EXPECT_EQ(match->room().getFrame() - begin, 54);  // it fades for two seconds
    }
}

// Barkhan throws damage back at its attackers, not at a spell.
TEST_F(SpellsTest, NothingEndsAPlagueEarly) {
    spellKind("LogicSpell_Plague", {1});
    // Without speed the boss can't walk out of the plague and miss a tick.
    kind(Const::ActorID_Coop_Barkhan, "LogicChallengeBoss", Const::ActorType_Character, {1, 1, 1, 20}).move_speed = {};
    start();
    LogicActor& boss = enemy(Const::ActorID_Coop_Barkhan, 0, 1);
    match->step();
    match->spawn(spell, 0, cells(0, 0));
    match->step(30);
    // 100 is the whole damage of an undisturbed plague, as in PlagueTicks, where the last tick
    // falls in frame 25; an early end would leave less.
    EXPECT_EQ(lost(boss), 100);
}

TEST_F(SpellsTest, HealsTheOwnSide) {
    spellKind("LogicSpell_Heal", {1, 300});
    start();
    LogicActor& ally = own(dummy, 1, 0);
    LogicActor& foe = enemy(dummy, 0, 1);
    hit(ally, foe, 500);
    hit(foe, ally, 500);
    own(spell, 0, 0);
    match->step(6);
    EXPECT_EQ(lost(ally), 400);
    match->step(50);
    // The second parameter is the whole amount healed: 100 of it by frame 6 and 300 by frame 56,
    // so 500 - 300 = 200 is still missing.
    EXPECT_EQ(lost(ally), 200);
    EXPECT_EQ(lost(foe), 500);
}

TEST_F(SpellsTest, MakesAKindOfActorsImmune) {
    spellKind("LogicSpell_Immune", {2, Const::ActorType_Character, 0});
    start();
    LogicActor& foe = enemy(dummy, 0, 1);
    // One character stands far from the cast and the other joins five frames after it, yet both
    // are covered. The castle, a building, is not.
    LogicActor& first = own(dummy, 9, 9);
    own(spell, 0, 0);
    match->step(5);
    LogicActor& late = own(dummy, -9, 9);
    match->step(3);
    for (LogicActor* actor : {&first, &late, &castle(0)}) hit(*actor, foe, 100);
    EXPECT_EQ(lost(first) + lost(late), 0);
    EXPECT_EQ(lost(castle(0)), 100);
    // By frame 23 the immunity has run out for both, also for the one that came late.
    match->step(15);
    hit(first, foe, 100);
    hit(late, foe, 100);
    EXPECT_EQ(lost(first) + lost(late), 200);
}

TEST_F(SpellsTest, SeerShowsCardsOfACastle) {
    spellKind("LogicSpell_Seer", {2, 2});
    start();
    LogicMatchCardDeck& deck = match->brain(1).getCardDeck();
    // Fills four slots, so that there are more cards than the two that the spell shows.
    for (int slot = 0; slot < 4; ++slot)
        match->brain(1).UnlockCardNow(slot, match->brain(1).getDeckList()[4 + slot]->ref_id);
    const auto revealed = [&] {
        int count = 0;
        for (const auto& card : deck.getCards())
            count += card && match->room().getTeam(1).getDeckWatcher().isRevealed(1, card->getRefId());
        return count;
    };
    own(spell, 0, 0);
    match->step(30);
    EXPECT_EQ(revealed(), 0);
    const Vector2 castle_pos = castle(1).getCurrentPos();
    match->spawn(spell, 0, castle_pos);
    match->step(10);
    EXPECT_EQ(revealed(), 2);
    // Still two after 50 frames: no further card is added, and the shown ones stay shown.
    match->step(40);
    EXPECT_EQ(revealed(), 2);
}

TEST_F(SpellsTest, SummonsBuildingsAndUnits) {
    spellKind("LogicSpell_Summon", {TinyTables::tower});
    spellKind("LogicSpell_Summon", {dummy}, spell + 1);
    spellKind("LogicSpell_Summon", {9999}, spell + 2);
    start();
    own(spell, 3, 3);
    own(spell + 1, -3, 3);
    own(spell + 2, 0, 3);
    const LogicField& field = match->room().getField();
    const auto tower = field.FindActor_ActorRefID(Const::TeamType{0}, TinyTables::tower);
    // A building is moved to the grid position that the domination data gives for the spot, while
    // the unit below appears exactly where the spell was cast.
    EXPECT_EQ(tower->getCellPosition(), match->room().getDominationData().MakeCellPos(cells(3, 3)));
    EXPECT_TRUE(tower->isNonePopulation());
    EXPECT_EQ(field.FindActor_ActorRefID(Const::TeamType{0}, dummy)->getCurrentPos(), cells(-3, 3));
}

// Auras

TEST_F(SpellsTest, BerserkAndDarkFog) {
    spellKind("LogicSpell_Berserk", {0.5f, 0.25f, 1, 2});
    spellKind("LogicSpell_DarkFog", {0.5f, 2, 2}, spell + 1);
    start();
    LogicActor& ally = own(dummy, 1, 0);
    LogicActor& archer = enemy(TinyTables::archer, 0, 1);
    LogicActor& fighter = enemy(dummy, 1, 1);
    own(spell, 0, 0);
    match->step(5);
    EXPECT_EQ(ally.GetBuffCounts(Const::BuffType_MoveSpeed), 0);
    match->step(3);
    // The spell's parameters come back as factors: 1 + 1 = 2 for moving, 1 + 0.25 = 1.25 for
    // attacking.
    EXPECT_EQ(ally.GetBuffParam(Const::BuffType_MoveSpeed), IntFloat::two);
    EXPECT_EQ(ally.GetBuffParam(Const::BuffType_AttackSpeed), IntFloat(1.25));
    EXPECT_EQ(fighter.GetBuffCounts(Const::BuffType_MoveSpeed), 0);

    own(spell + 1, 0, 0);
    match->step(8);
    EXPECT_EQ(lost(fighter), 100);
    // The fog's damage may already have killed the archer, so either outcome will do.
    EXPECT_TRUE(archer.isDead() || archer.getAttackDistance() == IntFloat::two);
    // The fog's 2 is a limit and not a value for everyone: the fighter ends at 0.
    EXPECT_EQ(fighter.getAttackDistance(), IntFloat::zero);
}

TEST_F(SpellsTest, WhoComesLateToBerserkHasTheRestOfIt) {
    spellKind("LogicSpell_Berserk", {5, 0.25f, 1, 5});
    start();
    own(spell, 0, 0);
    match->step(20);
    // Fifty frames of its own, counted from its arrival at frame 20, would last until 70. The buff
    // is gone at 65, so it had only what was left.
    LogicActor& late = own(dummy, 1, 0);
    match->step(15);
    EXPECT_EQ(late.GetBuffCounts(Const::BuffType_MoveSpeed), 1);
    match->step(30);  // and a second
    EXPECT_EQ(late.GetBuffCounts(Const::BuffType_MoveSpeed), 0);
}

TEST_F(SpellsTest, ConfusionAndSirenSongCommandTheEnemy) {
    spellKind("LogicSpell_Confusion", {1});
    spellKind("LogicSpell_SirenSong", {3, 0.5f, 0}, spell + 1);
    start();
    auto& unit = dynamic_cast<LogicCharacter&>(enemy(TinyTables::fighter, 0, 1));
    own(spell, 0, 0);
    match->step(8);
    EXPECT_TRUE(unit.isReturning());
    EXPECT_FALSE(unit.canCancelReturn());
    EXPECT_GE(stepUntil([&] { return !unit.isReturning(); }), 10);
    EXPECT_EQ(unit.getCurrentCommand()->type, Const::CommandType::AttackMove);

    const Vector2 center = unit.getCurrentPos() + cells(1.5f, 0);
    match->spawn(spell + 1, 0, center);
    match->step(8);
    EXPECT_EQ(unit.getDestinationPos(), center);
    // The song leads the unit without a command, so one has to be given back when the song ends,
    // as checked below.
    EXPECT_FALSE(unit.getCurrentCommand());
    match->step(20);
    EXPECT_LT((unit.getCurrentPos() - center).magnitude(), IntFloat::fromInt(10));
    match->step(20);
    EXPECT_EQ(unit.getCurrentCommand()->type, Const::CommandType::AttackMove);
}

TEST_F(SpellsTest, WhoWasCalledHomeWalksOnAfterTheEnemysSpells) {
    spellKind("LogicSpell_Confusion", {0.5f});
    spellKind("LogicSpell_SirenSong", {1, 0.5f, 0}, spell + 1);
    start();
    auto& called_before = match->spawn<LogicCharacter>(TinyTables::fighter, 1, cells(0, 1));
    auto& called_during = match->spawn<LogicCharacter>(TinyTables::fighter, 1, cells(8, 1));
    auto& called_before_the_song = match->spawn<LogicCharacter>(TinyTables::fighter, 1, cells(8, 2));
    match->step(3);
    // 500 is long enough for the returns to be still under way when the test ends, well after both
    // spells.
    called_before.StartCommand_Return(500);
    called_before_the_song.StartCommand_Return(500);
    own(spell, 0, 1);
    own(spell + 1, 8, 1);
    // Waits for the song to take hold, so that this call home comes in the middle of it.
    ASSERT_GE(stepUntil([&] { return called_during.GetBuffCounts(Const::BuffType_SirenSong) > 0; }), 0);
    called_during.StartCommand_Return(500);
    match->step(40);
    EXPECT_TRUE(called_before.isReturning());
    EXPECT_TRUE(called_before_the_song.isReturning());
    EXPECT_TRUE(called_during.isReturning());
}

// Shots that would have killed it don't always arrive.
TEST_F(SpellsTest, WhoWasDoomedAsTheSongEndedFightsOn) {
    spellKind("LogicSpell_SirenSong", {0.6f, 1, 0}).hit_time = IntFloat(0.1);
    start();
    LogicActor& unit = enemy(TinyTables::fighter, 0, 1);
    match->step(3);
    own(spell, 0, 0);
    ASSERT_GE(stepUntil([&] { return unit.GetBuffCounts(Const::BuffType_SirenSong) > 0; }), 0);
    // A prediction of the full health dooms the unit while it is charmed; taking it back after the
    // song stands for a shot that never arrived. If the end of the song passed over doomed units,
    // this one would be left without a command.
    unit.addPredictedDamage(unit.getHpMax(), nullptr, Const::DamageType_Range);
    ASSERT_GE(stepUntil([&] { return unit.GetBuffCounts(Const::BuffType_SirenSong) == 0; }), 0);
    unit.subtractPredictedDamage(unit.getHpMax(), nullptr, Const::DamageType_Range);
    EXPECT_TRUE(unit.getCurrentCommand());
}

// An elephant can't be called back from its attack, but it doesn't stand about when a spell has ended that.
TEST_F(SpellsTest, ConfusionTurnsAnElephantInItsAttack) {
    spellKind("LogicSpell_Confusion", {1});
    kind(spell + 1, "LogicElephant", Const::ActorType_Character, {}).attack_duration = IntFloat::fromInt(2);
    start();
    auto& elephant = dynamic_cast<LogicCharacter&>(enemy(spell + 1, 0, 1));
    own(dummy, 0, 0);
    // The spell must meet a running attack, so the cast waits for that state; an attack of two
    // seconds leaves it time to act.
    ASSERT_GE(stepUntil([&] { return elephant.getActorState() == Const::ActorState_Attack; }), 0);
    own(spell, 0, 0);
    match->step(8);
    EXPECT_TRUE(elephant.isReturning());
    ASSERT_GE(stepUntil([&] { return !elephant.isReturning(); }), 0);
    EXPECT_TRUE(elephant.getCurrentCommand());
}

// A charmed unit whose player calls it back stays in the castle that it has reached.
TEST_F(SpellsTest, WhoReachedTheCastleIsNotSentOutAgain) {
    spellKind("LogicSpell_SirenSong", {0.6f, 1, 0}).hit_time = IntFloat(0.1);
    start();
    auto& unit = match->spawn<LogicCharacter>(TinyTables::fighter, 1, castle(1).getCurrentPos() - cells(0, 3.2f));
    match->step(3);
    match->spawn(spell, 0, unit.getCurrentPos());
    match->step(8);
    ASSERT_EQ(unit.GetBuffCounts(Const::BuffType_SirenSong), 1);
    unit.StartCommand_Return(3);
    match->step(4);
    // The unit is already vanishing when the song ends within the next 30 steps. A new command at
    // that point would send it out again instead of letting it despawn.
    ASSERT_TRUE(unit.isStateDisappear());
    match->step(30);
    EXPECT_TRUE(unit.isDespawn());
}

}  // namespace
}  // namespace tarnhold
