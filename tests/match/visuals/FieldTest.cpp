/*
 * Plays matches with their visuals attached and checks what is drawn against what the logic holds.
 * A test spawns logic actors, advances the match, and then looks up the visual of an actor to
 * examine its nodes, sprites, colours or effects. Visuals and fog may be ready later than the
 * logic, so tests call settle or waitForFog before they look at such things. All matches of one
 * test share one stage, which lets a test see what a finished match leaves to the next. Errors
 * that are logged on the way fail the test at its end unless the test takes them out itself.
 */
#include <gtest/gtest.h>
#include <malloc.h>

#include <cstdlib>
#include <numeric>

#include "core/base/Log.h"
#include "engine/picture/Look.h"
#include "engine/picture/Picture.h"
#include "engine/widgets/Text.h"
#include "match/actors/combat/LogicProjectile.h"
#include "match/actors/kinds/LogicHero.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicFieldBushManager.h"
#include "match/field/fog/LogicMatchFog.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/buildings/MatchClientTownHall.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/effects/Gauges.h"
#include "match/visuals/effects/SmallEffects.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientBush.h"
#include "match/visuals/projectiles/MatchClientProjectile.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/store/RefDataManager.h"
#include "support/ShownMatch.h"

namespace tarnhold {
namespace {

using support::ShownMatch;

// A match is a local of the test body and is gone before TearDown runs, so errors logged while it
// is taken down are counted as well.
struct FieldTest : testing::Test {
    void SetUp() override {
        setLogSink([this](LogLevel level, std::string_view line) {
            // Lower levels are dropped; only errors decide about a test.
            if (level == LogLevel::error) errors.emplace_back(line);
        });
    }
    void TearDown() override {
        // The sink holds a pointer to this fixture and must be gone before the fixture is, or a
        // later log line would write into a dead object.
        setLogSink({});
        EXPECT_EQ(errors, std::vector<std::string>());
    }

    // For people: with TARNHOLD_PICTURES set to a folder.
    static void savePicture(ShownMatch& match, const std::string& name) {
        const char* const folder = std::getenv("TARNHOLD_PICTURES");
        // Without the variable nothing is drawn and the fog is not waited for, so an ordinary run
        // loses no time here.
        if (!folder) return;
        match.waitForFog();
        engine::savePicture(std::string(folder) + "/" + name + ".png");
    }

    static engine::Look lookOf(Ref<MatchClientActor> visual) {
        // The look is read from the renderer at the link "gait"; for a visual without that link
        // this cannot be used.
        return engine::lookOf(*visual->getActorData()->FindLinkFromSceneObject<MeshRenderer>("gait"));
    }

    support::Stage stage;
    std::vector<std::string> errors;
};

TEST_F(FieldTest, TheFightIsTheSameWithVisualsWithoutThemAndWithOneThatThrows) {
    // "sound" means intact here and has nothing to do with audio.
    enum Visuals { none, sound, broken };
    // Plays the same fight each time and returns the hash of the match, so any influence of the
    // visuals on the logic shows as a different number.
    const auto play = [&](Visuals visuals) {
        ShownMatch match(stage, {.shown = visuals != none});
        match.letBothPlay();
        const Ptr<LogicActor> victim = match.spawn(101, 0, 0, -200);
        match.spawn(101, 1, 0, -170);
        for (int step = 0; step < 1200; ++step) {
            // Comes at steps 50, 150 and so on up to 1150, twelve times in all, for team 0 and
            // team 1 in turn.
            if (step % 100 == 50) match.spawn(809, step / 100 % 2, 0, 0);  // its visual asks the field whom it hits
            match.step(1, 1);
            // without its data a visual throws when it attacks
            if (visuals == broken && step == 10) destroy(match.visualOf(victim)->getActorData());
        }
        return match.hash();
    };
    const std::uint64_t plain = play(none);
    EXPECT_EQ(play(sound), plain);
    // Has to be asked before the broken run, which fills the list on purpose.
    EXPECT_TRUE(errors.empty());
    EXPECT_EQ(play(broken), plain);
    // Proves that the visual really did throw, without which the equal hash would say nothing. The
    // exchange also empties the list, so that TearDown does not fail over errors that were wanted.
    EXPECT_FALSE(std::exchange(errors, {}).empty());
}

TEST_F(FieldTest, EachSeatSeesItselfBelowInBlueAndNoEnemyInTheFog) {
    for (const int seat : {0, 1}) {
        ShownMatch match(stage, {.seat = seat});
        // Turns the whole setup round for seat 1. Its own unit stands at (-30, 250) in the logic,
        // that of seat 0 at (30, -250), and both must be drawn near (30, -250).
        const int home = seat == 0 ? -1 : 1;
        const Ptr<LogicActor> own = match.spawn(101, seat, -30 * home, 250 * home);
        const Ptr<LogicActor> near = match.spawn(101, 1 - seat, 30 * home, 220 * home);
        // On the far side, 510 units up the field from the own unit, while the near enemy is only
        // 30 away in that direction.
        const Ptr<LogicActor> far = match.spawn(101, 1 - seat, 0, -260 * home);
        match.step(5);
        match.waitForFog();

        EXPECT_NEAR(match.visualOf(own)->node()->position().x, 30, 3);
        EXPECT_NEAR(match.visualOf(own)->node()->position().y, -250, 3);
        EXPECT_EQ(lookOf(match.visualOf(own)).team, "blue");
        EXPECT_EQ(lookOf(match.visualOf(near)).team, "red");
        EXPECT_EQ(lookOf(match.visualOf(near)).tint.a, 1);
        // An enemy in the fog keeps its visual; it is hidden by an alpha of zero.
        EXPECT_EQ(lookOf(match.visualOf(far)).tint.a, 0);

        // Lifts the fog for the enemy that was hidden, to show that fog alone had hidden him.
        match.field().forceUpdateFog(true);
        match.waitForFog();
        EXPECT_EQ(lookOf(match.visualOf(far)).tint.a, 1);
    }
}

TEST_F(FieldTest, WhoStandsCloseIsDrawnALittleApart) {
    ShownMatch match(stage, {});
    const Ptr<LogicActor> one = match.spawn(101, 0, -5, -200), other = match.spawn(101, 0, 5, -200);
    // The visuals drift apart over time, so they get three seconds for it.
    match.step(30);
    const auto drawnAt = [&](const Ptr<LogicActor>& actor) { return match.visualOf(actor)->getPosition(); };
    const auto standsAt = [&](const Ptr<LogicActor>& actor) {
        return match.field().toVisualPosition(actor->getCurrentPos());
    };
    // The logic leaves them about 10 apart. The drawn distance must exceed the real one by more
    // than 5, while the next check keeps each within 30 of where it truly stands.
    EXPECT_GT(length(drawnAt(one) - drawnAt(other)), length(standsAt(one) - standsAt(other)) + 5);
    EXPECT_LT(length(drawnAt(one) - standsAt(one)), 30);
}

// Takes each actor row through a whole life: it is spawned for both sides, fights, is killed, and
// must leave no visual behind. A new match for each row keeps one actor from disturbing the next.
TEST_F(FieldTest, EveryActorAppearsActsAndGoes) {
    for (const auto& [id, row] : RefDataManager::GetRefDataDic<RefActor>()) {
        const bool has_fixed_place = row->logic_actor.find("TownHall") != std::string::npos;
        // Negative ids and town halls are left out; a town hall has its fixed place and is not
        // spawned by hand.
        if (id < 0 || has_fixed_place) continue;
        SCOPED_TRACE(row->name);
        ShownMatch::Setup setup;
        // A hero comes from the card in his deck, so he has to be in both decks before the match
        // is built.
        if (row->type == Const::ActorType_Hero) setup.deck0[0] = setup.deck1[0] = id;
        ShownMatch match(stage, setup);

        std::vector<Ptr<LogicActor>> actors;
        for (const int member : {0, 1}) {
            // The two sides stand 60 apart, close enough to fight.
            const int y = member == 0 ? -230 : -170;
            LogicMatchBrain& brain = match.room().getBrain(member);
            if (row->type == Const::ActorType_Hero) {
                brain.SpawnHero(Vector2::fromInts(0, y), brain.getHeroCard()->hp());
                actors.push_back(brain.getHeroActor());
            } else {
                // Buildings are placed by cell, at columns 10 and 15 of row 12; everything else
                // goes by position.
                const bool by_cell = row->type == Const::ActorType_Building;
                actors.push_back(by_cell ? match.spawn(id, member, 10 + member * 5, 12)
                                         : match.spawn(id, member, 0, y));
            }
            match.spawn(101, member, 40, y);
            match.spawn(303, member, -40, y);
        }
        match.stepRoom();
        // Visuals may still be loading after the room has stepped, and visualOf is asked right
        // below.
        support::InstalledGame::settle();
        for (const Ptr<LogicActor>& actor : actors) {
            const Ref<MatchClientActor> visual = match.visualOf(actor);
            // A visual may be missing only if the actor has already left the field, as one that is
            // over at once does.
            EXPECT_TRUE(visual || std::ranges::count(match.room().getField().getActors(), actor.get()) == 0);
            EXPECT_TRUE(!visual || visual->getSoundAbleMask() != 0);
        }

        for (int step = 1; step < 160; ++step) {
            // The actors lie in the order of the members, so step 20 takes the hero of member 0
            // and step 21 that of member 1. For anything but a hero the cast gives null and the
            // skill is skipped.
            const auto hero = dynamic_cast<LogicHero*>(actors[step % 2].get());
            if (hero && !hero->isDead() && (step == 20 || step == 21)) hero->UseActiveSkill(Vector2::fromInts(0, -200));
            match.step();
            if (step == (row->type == Const::ActorType_Spell ? 10 : 27)) savePicture(match, "actor_" + row->name);
        }
        if (row->type == Const::ActorType_Artifact) continue;
        // Damage is repeated on each step until the actor is dead. Spells are left to end by
        // themselves, and the town hall of the other team stands in as the attacker.
        for (int step = 0; step < 120; ++step) {
            for (const Ptr<LogicActor>& actor : actors)
                if (!actor->isSpell() && !actor->isDead() && match.visualOf(actor))
                    actor->AddDamage(*match.room().getTeamTownHall(1 - actor->getTeamType()), IntFloat::fromInt(99999),
                                     Const::DamageType_Melee, false);
            match.step(1, 1);
        }
        // As many visuals as logic actors: none was left standing and none is missing.
        EXPECT_EQ(match.field().getActorList().size(), match.room().getField().getActors().size());
        // Emptied for each row, so that an error is reported under the name of the actor that
        // caused it and not once more for the rows after it.
        EXPECT_EQ(std::exchange(errors, {}), std::vector<std::string>());
    }
}

TEST_F(FieldTest, AUnitWalksStrikesFlinchesAndFalls) {
    ShownMatch match(stage, {});
    const Ptr<LogicActor> victim = match.spawn(101, 1, -60, -120);
    match.spawn(304, 0, 0, -220);
    match.step(3);
    const Ref<MatchClientActor> visual = match.visualOf(victim);
    const Ref<Node> act = visual->getActorData()->FindLink("act"), gait = visual->getActorData()->FindLink("gait");
    // The angle in degrees between the node's own x axis and the horizontal: 0 for a figure that
    // stands straight, near 90 for one that lies.
    const auto lean = [](Ref<Node> node) { return std::abs(degreesOf(inPlane(node->rotation() * Float3{1, 0, 0}))); };

    bool walked = false, struck = false, flinched = false, fell = false;
    // Each pose lasts only a short while, so a flag stays set once its pose has been seen. The
    // loop ends when the visual is gone, which is how the fall is known to be over.
    for (int step = 0; step < 600 && match.visualOf(victim); ++step, match.step()) {
        walked = walked || lean(gait) > 2;
        struck = struck || act->position().x > 8;
        flinched = flinched || gait->get<MeshRenderer>()->color.g < 0.9f;
        fell = fell || lean(act) > 80;
    }
    // The four flags are printed on failure, so the output tells which pose was not seen.
    EXPECT_TRUE(walked && struck && flinched && fell) << walked << struck << flinched << fell;
    EXPECT_FALSE(match.visualOf(victim));

    // the same visual serves the next, as good as new
    const Ptr<LogicActor> next = match.spawn(101, 0, 100, -300);
    match.step(20);
    // The pool must hand out the very same object, or the checks below would look at a fresh one.
    // The fallen unit was red and lay on its side; the next has to be blue and upright.
    ASSERT_EQ(match.visualOf(next), visual);
    EXPECT_LT(lean(act), 1);
    EXPECT_EQ(lookOf(visual).team, "blue");
}

TEST_F(FieldTest, ABlowGoesTowardsItsTargetAndWhoFallsInItLiesInHisPlace) {
    ShownMatch match(stage, {});
    // The target is straight below the striker, so a true blow has no part to the side.
    const Ptr<LogicActor> striker = match.spawn(101, 1, 0, -120), target = match.spawn(304, 0, 0, -220);
    match.step(3);
    ActorData& parts = *match.visualOf(striker)->getActorData();
    const Ref<Node> act = parts.FindLink("act"), figure = parts.FindLink("figure");
    // Kept from before the blow, as the place the figure has to return to.
    const Float3 place = figure->position();

    for (int step = 0; step < 300 && act->position().x < 8; ++step) match.step(1, 4);
    ASSERT_GT(act->position().x, 8);
    // The position of "act" is brought into the space in which the figure itself is placed; less
    // the resting place, what remains is the way the blow has gone.
    const Float2 blow = inPlane(figure->parent()->toLocal(act->worldPosition()) - place);
    EXPECT_LT(blow.y, -5);
    EXPECT_NEAR(blow.x, 0, 0.1);

    // He is killed in the middle of the blow, when the figure is off its place. It must be back
    // exactly, or the body would lie beside the spot.
    striker->startDead(*target);
    match.step(3);
    EXPECT_EQ(figure->position(), place);
}

TEST_F(FieldTest, AnArrowReachesATargetThatWalksOn) {
    ShownMatch match(stage, {});
    match.spawn(102, 0, 0, -100);
    const Ptr<LogicActor> runner = match.spawn(106, 1, 100, 60);
    match.step(3);
    // Keyed by the flight itself, which the map keeps alive, so a later arrow cannot take over the
    // entry of an earlier one.
    std::map<Shared<LogicProjectile>, float> misses;
    float farthest = 0;
    for (int frame = 0; frame < 1500; ++frame, match.frame(0.01)) {
        // The room moves every tenth frame of 0.01 seconds, the pictures on each frame, so arrows
        // are also seen between two steps of the logic.
        if (frame % 10 == 0) match.stepRoom();
        const MatchClientActor& target = *match.visualOf(runner);
        for (const Ref<MatchClientProjectile>& arrow : match.field().getProjectileList()) {
            const Shared<LogicProjectile> flight = arrow->getLogicProjectile();
            const Float2 end = match.field().toVisualPosition(flight->GetContext().end);
            // How far the target has moved from the end the logic gave the flight.
            farthest = std::max(farthest, length(target.getPosition() - end));
            // Overwritten on each frame, so what stays is the distance when the arrow was last
            // seen, which is its miss.
            misses[flight] = length(target.getPosition() + target.getHitOffset() - inPlane(arrow->node()->position()));
        }
    }
    // Without a target that has really walked off, an arrow that ignores its movement would pass
    // as well.
    ASSERT_GT(farthest, 20);
    for (const auto& [arrow, miss] : misses) EXPECT_LT(miss, 10);
}

TEST_F(FieldTest, ABatBeatsItsWingsUntilItLands) {
    ShownMatch match(stage, {});
    const Ptr<LogicActor> bat = match.spawn(107, 0, 0, -200);
    match.step(3);
    ActorData& parts = *match.visualOf(bat)->getActorData();
    // Counts the different sprites shown in ten steps, which is one second. Repeats fall together
    // in the set, so a wing beat gives its number of drawings and a still picture gives 1.
    const auto drawingsOfASecond = [&] {
        std::set<Shared<Sprite>> drawings;
        for (int step = 0; step < 10; ++step, match.step(1, 4))
            drawings.insert(parts.FindLinkFromSceneObject<MeshRenderer>("gait")->sprite);
        return drawings.size();
    };
    EXPECT_EQ(drawingsOfASecond(), 3u);
    parts.animator->setTrigger("skill_end");
    match.step(2);
    EXPECT_EQ(drawingsOfASecond(), 1u);
}

TEST_F(FieldTest, ASpellShowsItsRangeForAsLongAsItWorks) {
    constexpr int lasting_spells_longer = 63;  // by three tenths
    ShownMatch match(stage, {});
    match.room().getBrain(0).addAbility(lasting_spells_longer);
    const RefActor& row = match.spawn(406, 0, 50, -100)->getRefData();
    match.step(5);
    const Ref<Effect_Spell> area = firstBelow<Effect_Spell>(match.field().actor_root);
    const engine::Rect box = area->getActorData()->FindLinkFromSceneObject<SpriteRenderer>("ring")->worldBox();
    // The range is a radius, hence the factor 2 for the width of the ring.
    EXPECT_NEAR(box.width(), row.hit_effect_range.toFloat() * 2 * 28 * 0.58, 1);

    // The lifetime in steps, with the ability's 1.3 on the duration. With a hit time of 1 and a
    // duration of 2 it would be about 36 steps. Five have passed already, so 28 more lead to step
    // 33, just before the end, and the 15 below lead to step 48, well after it.
    match.step(((row.hit_time + row.attack_duration * IntFloat(1.3)) * IntFloat::fromInt(10)).toInt() - 8);
    EXPECT_TRUE(area->node()->activeInScene());
    match.step(15);
    // The reference is still good after the end: the effect is switched off and not destroyed.
    EXPECT_FALSE(area->node()->activeInScene());
}

TEST_F(FieldTest, ABuffShowsOnItsBearerUntilItEnds) {
    ShownMatch match(stage, {});
    const Ptr<LogicActor> frozen = match.spawn(301, 1, 0, 0);
    match.step(15);
    match.spawn(405, 0, 0, 0);
    match.step(8);
    const Ref<Node> bearer = match.visualOf(frozen)->node();
    // The effect hangs below the node of its bearer, so it is looked for there and not in the
    // whole field.
    EXPECT_TRUE(firstBelow<Effect_Buff>(bearer));
    match.step(90);
    EXPECT_FALSE(firstBelow<Effect_Buff>(bearer));
}

TEST_F(FieldTest, ABeamGlowsMoreAndMoreAtBothEnds) {
    ShownMatch match(stage, {});
    const Ptr<LogicActor> weaver = match.spawn(203, 0, 0, -230);
    match.spawn(304, 1, 0, -150);
    match.step(1);
    support::InstalledGame::settle();
    std::string seen;
    // Notes each state when it differs from the last one noted, so 1, 1, 2, 3, 3, 1 becomes
    // "1231". Steps without a beam add nothing.
    for (int step = 0; step < 80 && match.visualOf(weaver); ++step, match.step())
        for (const char state : {'1', '2', '3'}) {
            const auto shows = [&](const std::string& link) {
                return match.visualOf(weaver)->getActorData()->FindLink(link + state + "_blue")->active();
            };
            // Both ends have to be in the same state, or both dark, on every step.
            EXPECT_EQ(shows("state_attack_"), shows("burn_target_"));
            if (shows("state_attack_") && !seen.ends_with(state)) seen += state;
        }
    EXPECT_TRUE(seen.starts_with("123")) << seen;
}

TEST_F(FieldTest, AMarkShowsWhereAChargedShotWillGo) {
    ShownMatch::Setup setup;
    // The hero is called through his card, so he has to be in the deck before the match is built.
    setup.deck0[0] = Const::ActorID_Hero_Scalet;
    ShownMatch match(stage, setup);
    LogicMatchBrain& brain = match.room().getBrain(0);
    brain.SpawnHero(Vector2::fromInts(0, -200), brain.getHeroCard()->hp());
    match.spawn(301, 1, 0, -130);
    match.step(1);
    support::InstalledGame::settle();
    const auto hero = dynamic_cast<LogicHero*>(brain.getHeroActor().get());
    const Ref<Node> mark = match.visualOf(hero)->getActorData()->FindLink("skill_dir_blue");
    // Until the skill can be used the mark must stay dark on each step; the limit only keeps the
    // loop from running on.
    for (int step = 0; step < 150 && !hero->getSkillActive()->CanUse(); ++step, match.step())
        EXPECT_FALSE(mark->active());
    // The visual needs one more step to take up what the logic has just allowed.
    match.step();
    EXPECT_TRUE(mark->active());
}

// Requests a ghost from each template and crosses its name off once something of it can be seen. A
// name that remains belongs to a template that did not load or that shows nothing.
TEST_F(FieldTest, EveryTemplateCanBeAGhost) {
    ShownMatch match(stage, {});
    MatchClientActorFactory factory(stage.fog_cache);
    std::vector<std::string> unseen;
    const auto haunt = [&](const std::string& name, const Row<RefActor>& row) {
        // Entered before the request, so a callback that never comes is noticed too.
        unseen.push_back(name);
        // The callback may run after haunt has returned, which is why name and row are copied into
        // it. The list is taken by reference and must outlive the loading.
        factory.createActor<MatchClientActor>(name, match.field().actor_root,
                                              [&, name, row](Ref<MatchClientActor> ghost) {
                                                  ghost->initDragDeploy(row);
                                                  ghost->setDragDeployState_CannotSpawn();
                                                  // Rows can share a template; erase removes all equal
                                                  // names, so one good ghost clears them together.
                                                  if (!ghost->node()->below<MeshRenderer>(Inactive::skip).empty())
                                                      std::erase(unseen, name);
                                                  // Without any gains to announce, no visible text may
                                                  // keep what the template was authored with.
                                                  ghost->initWaitSpawn({});
                                                  for (const auto& gain : ghost->node()->below<Text>(Inactive::skip))
                                                      EXPECT_EQ(gain->text, "") << name;
                                                  MatchClientActorFactory::removeActor(ghost);
                                              });
    };
    for (const auto& [id, row] : RefDataManager::GetRefDataDic<RefActor>())
        if (id > 0) haunt(row->actor_data, row);
    haunt("TownHall_Orc", RefActor::GetActor(Const::ActorID_TownHall));
    // The callbacks must all have run before the list is judged.
    support::InstalledGame::settle();
    EXPECT_EQ(unseen, std::vector<std::string>());
}

TEST_F(FieldTest, ACastleLandsGrowsBurnsAndFalls) {
    ShownMatch match(stage, {});
    match.step(3);
    const Ptr<LogicTownHall> actor = match.room().getTeamTownHall(0);
    const auto castle = match.visualOf(actor).as<MatchClientTownHall>();
    ActorData& parts = *castle->getActorData();

    const Ref<Animator> entry = match.field().node()->get<Animator>();
    // The entry is played by the animator of the field, not of the castle, and it has to switch
    // itself off when it is done.
    entry->setEnabled(true);
    entry->setTrigger("match_start");
    match.step(2);
    // Early in the entry the body is still in the air; twelve steps later it has come down.
    EXPECT_GT(parts.FindLink("body")->position().y, 0);
    match.step(12);
    EXPECT_LT(parts.FindLink("body")->position().y, 0);
    EXPECT_FALSE(entry->enabled());

    actor->startCommandUpgrade(20, 2);
    // Takes three quarters of the present health, enough to set the castle on fire without felling
    // it.
    actor->AddDamage(*match.room().getTeamTownHall(1), actor->getHp() * IntFloat(0.75f), Const::DamageType_Melee,
                     false);
    match.step(12);
    EXPECT_TRUE(parts.FindLink("tier_2")->active() && !parts.FindLink("tier_1")->active());
    EXPECT_GT(firstBelow<Particles>(firstBelow<Effect_TownHallBurning>(match.field().node())->node())->count(), 0);
    savePicture(match, "castle_grows");

    castle->ShowDestroyEffect(1, 0.5f, 0.3f);
    match.step(13);
    // The fall slows time to 0.3, the last argument above, and must give it back. The scale is
    // shared by everything, so one left behind would slow the matches after this one.
    EXPECT_NEAR(TimeScaleControl::product(), 0.3, 1e-6);
    savePicture(match, "castle_falls");
    match.step(20);
    EXPECT_EQ(TimeScaleControl::product(), 1);
    EXPECT_TRUE(parts.FindLink("tier_destroyed")->active());
}

TEST_F(FieldTest, EveryMapHasItsGroundItsBushesAndRangesThatFitItsCells) {
    for (const auto& [id, map] : RefDataManager::GetRefDataDic<RefMatchMap>()) {
        ShownMatch match(stage, {.map_id = id});
        match.spawn(403, 0, 0, -200);
        match.step(5);
        savePicture(match, map->map_data);
        const auto area = firstBelow<Effect_Spell>(match.field().actor_root);
        // Effects are authored for 25 cells across. A map with 50 would have to show them at half
        // the scale.
        EXPECT_NEAR(area->node()->scale().x, 25.0 / match.room().getMatchFog().getGridCountX(), 0.03) << id;
        const auto pictures = match.field().background_root->below<MeshRenderer>(Inactive::skip);
        const auto isGround = [](const auto& picture) { return picture->node()->name().starts_with("ground"); };
        EXPECT_EQ(std::ranges::count_if(pictures, isGround), 1) << id;
        // Only active bushes count, so one left over from the map before does not add to the
        // number.
        EXPECT_EQ(match.field().bush_root->below<MatchClientBush>(Inactive::skip).size(),
                  match.room().getField().getBushManager().getBushMap().size());
    }
}

TEST_F(FieldTest, ABuildingThatStandsWhenItIsFirstShownDoesNotRiseAgain) {
    ShownMatch match(stage, {});
    const Ptr<LogicActor> camp = match.spawn(5, 0, 10, 12);
    // Completed before the first step, so the visual meets a finished building and has to show it
    // at full size at once.
    dynamic_cast<LogicBuilding&>(*camp).setCompleteActivateFrame();
    match.step(2);
    EXPECT_EQ(match.visualOf(camp)->getActorData()->FindLink("body")->scale().x, 1);
}

TEST_F(FieldTest, AGaugeThatStillRunsIsNotHandedToTheNextActor) {
    // The first match ends while its gauge is still running. In the second round the new building
    // must have exactly one, not a second that was returned too early; inactive ones are counted
    // as well.
    for (int round = 0; round < 2; ++round) {
        ShownMatch match(stage, {});
        const Ptr<LogicActor> mine = match.spawn(3, 0, 10, 12);
        match.step(3);
        EXPECT_EQ(match.visualOf(mine)->node()->below<Effect_DeployDelay>(Inactive::count).size(), 1u);
    }
}

TEST_F(FieldTest, AfterTenMatchesPoolsAndMemoryAreAsAfterTheThird) {
    std::vector<std::size_t> components;
    std::vector<std::int64_t> bytes;
    // The braces in the loop end the match before anything is measured, so only what it leaves
    // behind is counted.
    for (int round = 0; round < 10; ++round) {
        {
            ShownMatch match(stage, {});
            match.letBothPlay();
            match.step(900, 1);
            match.waitForFog();
        }
        stage.world.run(20);  // what was to be given back later
        // Includes the inactive ones, since that is what pooled objects are.
        components.push_back(engine::sceneTop().below<Component>(Inactive::count).size());
        bytes.push_back(static_cast<std::int64_t>(mallinfo2().uordblks));
    }
    // Compares the tenth round with the third, when the pools have reached their size.
    EXPECT_EQ(components[9], components[2]);
    // Lists and caches find their size in the first few, on a busy machine a little later. A leak grows with each match.
    std::adjacent_difference(bytes.begin(), bytes.end(), bytes.begin());
    // The differences turn totals such as 900, 950, 950 into 900, 50, 0, where the first is no
    // growth but the whole. Sorted, the fifth smallest of ten tells what half of the rounds stay
    // within, and single large jumps do not matter.
    std::ranges::sort(bytes);
    EXPECT_LT(bytes[4], 16 * 1024);  // what half of the matches leave behind
}

TEST_F(FieldTest, AWholeMatchIsShownFromBothSeats) {
    for (const int seat : {0, 1}) {
        ShownMatch match(stage, {.seat = seat, .map_id = 11});
        match.letBothPlay();
        // Six parts of 300 steps make three minutes of play, with a picture after each.
        for (int part = 1; part <= 6; ++part) {
            match.step(300, 1);
            savePicture(match, "seat" + std::to_string(seat) + "_" + std::to_string(part));
        }
        // The map and the list are two records of the same arrows; if they differ, a projectile
        // was forgotten in one of them.
        EXPECT_EQ(match.field().getLogicProjectileMap().size(), match.field().getProjectileList().size());
        EXPECT_LT(match.field().getProjectileList().size(), 20u);
    }
}

}  // namespace
}  // namespace tarnhold
