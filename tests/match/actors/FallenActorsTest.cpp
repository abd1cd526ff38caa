// How long an actor lasts once it has left the field.

#include <gtest/gtest.h>

#include <functional>

#include "match/actors/kinds/LogicMine.h"
#include "support/Battlefield.h"

namespace tarnhold::support {
namespace {

// The actor's card goes with it, when it was made for it alone.
std::weak_ptr<LogicMatchCard> watch(const LogicActor& actor) {
    // Returned as a weak pointer, so watching doesn't prolong anything: expired() turns true when
    // the last owner of the card is gone, and that is how these tests notice the end of an actor.
    return actor.getMatchCard();
}

TEST(FallenActors, LastWhileALinkHoldsThem) {
    Battlefield battle;
    Ptr<LogicActor> fighter = battle.spawnUnkept(0, TinyTables::fighter, 12, 14);
    const auto card = watch(*fighter);
    battle.field().despawnActor(*fighter);
    // A second link, of another type, is taken before the first one is dropped, so the actor is
    // held by a link without a break.
    Ptr<const LogicCharacter> other = dynamic_cast<LogicCharacter*>(fighter.get());
    fighter = nullptr;
    battle.step(100);
    // An assertion that stops the test, since the next line reads the actor through the link.
    ASSERT_FALSE(card.expired());
    EXPECT_TRUE(other->isDespawn());

    other = nullptr;
    EXPECT_FALSE(card.expired());  // references stay good for the rest of the frame
    battle.step();
    EXPECT_TRUE(card.expired());
}

TEST(FallenActors, LandTheirLastBlow) {
    Battlefield battle;
    LogicActor& victim = battle.spawn(1, TinyTables::fighter, 12, 30);
    // The link returned here is a temporary that ends with this statement. After that the field
    // keeps the attacker, and once it is despawned, just the reserved blow does.
    LogicActor& attacker = *battle.spawnUnkept(0, TinyTables::fighter, 12, 14);
    const auto card = watch(attacker);
    victim.ReserveDamage(attacker, IntFloat::one, 5, Const::DamageType_Melee);
    battle.field().despawnActor(attacker);
    battle.step(5);
    // The blow is due after five frames and needs its attacker until then. It lands in the last of
    // them, and one frame later the attacker may go.
    EXPECT_FALSE(card.expired());
    EXPECT_EQ(victim.getHp(), victim.getHpMax() - IntFloat::one);
    battle.step();
    EXPECT_TRUE(card.expired());
}

TEST(FallenActors, DoNotKeepEachOther) {
    using Tie = std::function<void(LogicActor&, LogicActor&)>;
    // Due in 99 frames, far later than the single frame that the test allows for the release, so
    // waiting for the blow to land would not help.
    const auto blow = [](LogicActor& a, LogicActor& b) { a.ReserveDamage(b, {}, 99, Const::DamageType_Reflect); };
    const auto buff = [](LogicActor& a, LogicActor&) {
        a.AddBuffEffect(Const::TeamType{0}, 0, Const::BuffID{1}, Const::BuffType_Heal, 99, {}, {});
    };
    const auto handler = [](LogicActor& a, LogicActor& b) {
        // The handler owns a link to the other actor, so it holds that actor for as long as it
        // stays registered.
        a.getEventBridge().register_(LogicEventConst::Actor::heal, [held = Ptr(&b)](const auto&) {});
    };
    const auto destroy = [](LogicActor& a, LogicActor& b) { a.startDead(b); };
    const struct {
        const char* name;
        int ref_id;
        Tie tie;
    } cases[] = {{"blows", TinyTables::fighter, blow},
                 {"buffs", TinyTables::fighter, buff},
                 {"handlers", TinyTables::fighter, handler},
                 {"destroyers", TinyTables::mine, destroy}};

    for (const auto& [name, ref_id, tie] : cases) {
        SCOPED_TRACE(name);
        Battlefield battle;
        Ptr<LogicActor> a = battle.spawnUnkept(0, ref_id, 12, 14), b = battle.spawnUnkept(1, ref_id, 12, 30);
        const auto card_a = watch(*a), card_b = watch(*b);
        battle.field().despawnActor(*a);
        battle.field().despawnActor(*b);
        battle.step(3);  // even ties that are made long after they left
        // Tied both ways, the two form a ring. Counting references alone would never free them, so
        // actors that have left must have their ties cut.
        tie(*a, *b);
        tie(*b, *a);
        a = b = nullptr;
        battle.step();
        EXPECT_TRUE(card_a.expired());
        EXPECT_TRUE(card_b.expired());
    }
}

// Neither who went home nor who was taken off with hit points left.
TEST(FallenActors, DieOnce) {
    // Two ways to leave with full hit points: going home, and being declared dead with itself as
    // the destroyer.
    const std::function<void(LogicCharacter&)> ways[] = {[](auto& unit) { unit.StartCommand_Return(1); },
                                                         [](auto& unit) { unit.startDead(unit); }};
    for (const auto& leave : ways) {
        Battlefield battle;
        LogicActor& enemy = battle.spawn(1, TinyTables::fighter, 12, 40);
        auto& unit = battle.spawn<LogicCharacter>(0, TinyTables::fighter, 12, 14);
        battle.step(5);
        leave(unit);
        battle.step();
        unit.cancelState();  // as in its last frame
        // The state that would mark the unit as leaving has been cancelled, so it must still be
        // known that it is gone. A blow worth its full hit points may not take anything.
        unit.AddDamage(enemy, unit.getHpMax(), Const::DamageType_Melee, false);
        EXPECT_EQ(unit.getHp(), unit.getHpMax());
    }
}

// Dying ends a fight; leaving the field alive doesn't.
TEST(FallenActors, DoNotKeepTheirLastTargets) {
    Battlefield battle;
    Ptr<LogicActor> a = battle.spawnUnkept(0, TinyTables::fighter, 12, 21);
    Ptr<LogicActor> b = battle.spawnUnkept(1, TinyTables::fighter, 12, 23);
    const auto card_a = watch(*a), card_b = watch(*b);
    // Waits until both have picked a target, for at most 100 frames. One target alone would not
    // make a ring.
    for (int frame = 0; frame < 100 && !(a->getAttackTarget() && b->getAttackTarget()); ++frame) battle.step();
    battle.field().despawnActor(*a);
    battle.field().despawnActor(*b);
    battle.step();
    // Confirms that the ring is still there after both have left; without it the checks below
    // would prove nothing.
    ASSERT_TRUE(a->getAttackTarget() == b && b->getAttackTarget() == a);
    a = b = nullptr;
    battle.step();
    EXPECT_TRUE(card_a.expired());
    EXPECT_TRUE(card_b.expired());
}

TEST(FallenActors, LinksReadAsNoneWhenTheRoomIsGone) {
    // Kept in an optional so that the whole battle can be destroyed while the link outside it
    // lives on.
    std::optional<Battlefield> battle(std::in_place);
    const Ptr<LogicActor> fighter = battle->spawnUnkept(0, TinyTables::fighter, 12, 14);
    const auto card = watch(*fighter);
    battle.reset();
    EXPECT_TRUE(card.expired());
    // The link must not dangle: it tests as empty, equals nullptr, and throws when it is followed.
    EXPECT_FALSE(fighter);
    EXPECT_TRUE(fighter == nullptr);
    EXPECT_THROW(fighter->getID(), NoObject);
}

}  // namespace
}  // namespace tarnhold::support
