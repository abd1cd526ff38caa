/*
 * Drives animators, timelines and tweens with a hand-moved clock and compares the events and
 * values they yield. Small components record what reaches them, and most nodes are built from JSON
 * templates that carry the clips. A component's type is registered before a template names it.
 * Where no clip exists, the cues declared by the component stand in for it, so flows that wait for
 * an event still go on.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/animation/Timeline.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/objects/Node.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Pictures.h"
#include "engine/picture/Renderers.h"
#include "engine/scene/SceneBuilder.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/SceneObjectCache.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// Waits for the steps of its animations, as the screens do.
struct Opening : Component {
    Ref<Animator> animator, animator_lid;
    Ref<Timeline> timeline_up;
    // Events are appended in order of arrival, so one comparison checks their number, order and
    // arguments.
    std::string heard;
    void OnAnimationProcess(int step) { heard += std::to_string(step) + " "; }
    void OnHideComplete() { heard += "hidden "; }
    void OnTimelineEvent() { heard += "up "; }
    // FIELDS names the members that a template can fill, CALLS the methods that a cue can reach.
    // CUES says what each trigger raises when there is no clip: "rotate" gives OnAnimationProcess
    // 1 and then 3.
    FIELDS(Opening, animator, animator_lid, timeline_up)
    CALLS(Opening, OnAnimationProcess, OnHideComplete, OnTimelineEvent)
    CUES("rotate: 1 3; close: OnHideComplete; timeline_up: OnTimelineEvent")
};

// Looks for its animator by itself.
struct Seeker : Component {
    Ref<Animator> found;
    int heard = 0;
    // It throws if there is no animator below. The member isn't in FIELDS, so events have to find
    // this component without a declared reference.
    void onCreated() override { found = node()->below<Animator>(Inactive::count).at(0); }
    void OnAnimationProcess(int step) { heard += step; }
    FIELDS(Seeker)
    CALLS(Seeker, OnAnimationProcess)
    CUES("roll: 3")
};

// Starts its effects anew, once.
struct Blinker : Component {
    int blinks = 0;
    // Just the first call hides and shows the node. A second one would still raise the count,
    // which is how the test notices a cue that should have been dropped.
    void OnBlink() {
        if (blinks++ > 0) return;
        node()->setActive(false);
        node()->setActive(true);
    }
    CALLS(Blinker, OnBlink)
};

struct AnimationTest : testing::Test {
    support::World world;

    Ref<Opening> opening() {
        registerType<Opening>();
        return makeScreen("Opening").as<Opening>();
    }
    // The text must hold a JSON object, otherwise std::get throws. The node is switched on last,
    // when all its components exist.
    Ref<Node> fromText(const std::string& text) {
        const auto members = std::get<Shared<JsonValue::Map>>(readCommentedJson(text).content);
        const Ref<Node> node = buildTemplate("test", *members, {});
        node->setActive(true);
        return node;
    }
};

TEST_F(AnimationTest, EventsThatAFlowWaitsForComeWithoutClips) {
    const auto screen = opening();
    screen->animator_lid->setTrigger("rotate");
    // The two steps of "rotate" make up 0.3 s without a clip: the first is heard within 0.2 s, the
    // second within 0.4 s.
    EXPECT_FLOAT_EQ(screen->animator_lid->nextLength(), 0.3f);
    world.run(0.2, 0.05);
    EXPECT_EQ(screen->heard, "1 ");
    world.run(0.2, 0.05);
    fire(screen->animator, "close");
    // Firing at an empty reference is allowed and does nothing that the screen hears.
    fire(Ref<Animator>(), "close");
    world.run(0.4);
    screen->timeline_up->play();
    bool stopped = false;
    screen->timeline_up->stopped.add(screen, 0, [&] { stopped = true; });
    world.run(1.1);
    EXPECT_EQ(screen->heard, "1 3 hidden up ");
    EXPECT_TRUE(stopped);
    // A trigger known from CUES counts as present, even without a clip.
    EXPECT_TRUE(screen->animator->has("rotate"));
    EXPECT_FALSE(screen->animator->has("jump"));
}

TEST_F(AnimationTest, ClipsMoveNodesAndSendTheirCues) {
    registerType<Opening>();
    const auto node = fromText(R"({"Opening": {}, "@more": [{"@name": "lid", "@rect": [5, 0, 10, 10]}],
        "Animator": {"default": {"length": 1},
                     "open": {"length": 1, "next": "rest", "keys": {"lid@x": "0:0 1:100", "@alpha": "0.5:0 1:1"},
                              "cues": "0.5 OnAnimationProcess 7; 1 OnHideComplete"},
                     "rest": {"loop": true, "length": 0.2, "cues": "0.1 OnAnimationProcess 9"}}})");
    ASSERT_EQ(sceneFaults(), std::vector<std::string>());
    const auto animator = node->get<Animator>();
    const auto& heard = node->get<Opening>()->heard;
    const Ref<Node> lid = node->find("lid");
    // A trigger without a state must not disturb the one that follows it.
    animator->setTrigger("unknown");
    animator->setTrigger("open");
    world.run(0.7);
    // After 0.7 s the lid is at 70 of 100. Its alpha starts at 0.5 s, so it has done 0.2 of 0.5 s,
    // which is 0.4.
    EXPECT_NEAR(lid->position().x, 70, 0.01);
    EXPECT_NEAR(node->get<CanvasGroup>()->alpha, 0.4f, 0.01);
    world.run(0.7);  // 0.4 s of it in the state that follows
    // The loop of 0.2 s raises its cue at 0.1 s, so 0.4 s in it give two nines.
    EXPECT_EQ(heard, "7 hidden 9 9 ");

    animator->play("open", 0, 0.8f);  // what lies before isn't sent
    world.step(0.1);
    // Started at 0.8 s and moved by 0.1 s, the clip is at 0.9 s and x at 90; the cue at 0.5 s
    // stays unsent.
    EXPECT_NEAR(lid->position().x, 90, 0.01);
    animator->play("open");  // begins at 0, where it mustn't join the flow of its neighbours
    world.step(0);
    EXPECT_FALSE(lid->flows());
    EXPECT_EQ(heard, "7 hidden 9 9 ");
    node->setActive(false);
    // Hiding gives back the x of the rect, not the value that the clip showed last.
    EXPECT_NEAR(lid->position().x, 5, 0.01);  // as it was
    animator->setTrigger("open");
    node->setActive(true);
    EXPECT_FLOAT_EQ(animator->nextLength(), 1);
}

TEST_F(AnimationTest, WhatAClipShowsIsNeverSeenAtRest) {
    const auto node = fromText(R"({"Animator": {"default": {"keys": {"lid@active": "0:0 0.1:1"}}},
        "@more": [{"@name": "lid", "@rect": [5, 0, 10, 10], "Animator": {"default": {"keys": {"@x": "0:80 1:5"}}}}]})");
    const Ref<Node> lid = node->find("lid");
    world.step(0.05);
    EXPECT_FALSE(lid->active());
    world.step(0.05);
    EXPECT_TRUE(lid->active());
    // The lid's own clip begins in the very step that shows it. Had it run since the start, x
    // would already be below 80; had it not been applied yet, x would be the 5 of the rect.
    EXPECT_FLOAT_EQ(lid->position().x, 80);
}

TEST_F(AnimationTest, ClipsColourRenderersAndChangeTheirSprites) {
    // Clips find sprites by name through this source, so it has to be set before the template is
    // built.
    setAssetSource<Sprite>(spriteNamed);
    const auto node = fromText(R"({"SpriteRenderer": {}, "@more": [{"@name": "body", "MeshRenderer": {}}],
        "Animator": {"default": {"length": 1, "keys": {"@color": "0:#ff0000", "@sprite": "0:Idle 0.1:Hit",
                                                       "body@color": "0:#0000ff", "body@sprite": "0:Walk"}}}})");
    const auto sprite = node->get<SpriteRenderer>();
    const auto mesh = node->find("body")->get<MeshRenderer>();
    // Sprites change at their key and aren't blended: 0.2 s lies behind the key at 0.1 s, so "Hit"
    // is shown.
    world.run(0.2);
    EXPECT_EQ(sprite->color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(sprite->sprite, spriteNamed("Hit"));
    EXPECT_EQ(mesh->color, (Color{0, 0, 1, 1}));
    EXPECT_EQ(mesh->sprite, spriteNamed("Walk"));
    node->setActive(false);
    EXPECT_EQ(sprite->color, Color());
}

TEST_F(AnimationTest, EachActivationBeginsWithTheDefaultState) {
    registerType<Blinker>();
    const auto node = fromText(R"({"Blinker": {}, "Animator": {"default": {"length": 5, "keys": {"@x": "0:0 5:50"}},
        "open": {"length": 1, "cues": "0.1 OnBlink; 0.1 OnBlink"}}})");
    const auto animator = node->get<Animator>();
    animator->setTrigger("open");
    world.step(0.2);  // a cue hides and shows it
    // Both cues are due at 0.1 s, but the first restarts the animator, and the second belongs to a
    // state that was left.
    EXPECT_EQ(node->get<Blinker>()->blinks, 1);
    EXPECT_EQ(animator->nextLength(), 5);
    // The rest of the step isn't spent on the fresh default state, so x is still that of its first
    // key.
    EXPECT_EQ(node->position().x, 0);

    animator->play("open");
    animator->setFloat("direction_x", 1);
    animator->setEnabled(false);  // hiding rebinds it all the same
    node->setActive(false);
    // A change made while the node is hidden must not keep the default state from starting when it
    // is shown.
    animator->setLayerWeight(0, 1);
    node->setActive(true);
    animator->setEnabled(true);
    EXPECT_EQ(animator->nextLength(), 5);
    EXPECT_EQ(animator->getFloat("direction_x"), 0);
}

TEST_F(AnimationTest, AMutedTrackKeepsUpWithItsTimeline) {
    registerType<Opening>();
    const auto node = fromText(R"({"Opening": {}, "Timeline": {"auto": true, "tracks": {
        "voice": {"length": 1, "cues": "0.2 OnAnimationProcess 1; 0.9 OnAnimationProcess 2"}}}})");
    // The track runs on in silence: the cue at 0.2 s is lost, and the one at 0.9 s comes 0.4 s
    // after the sound is back. A track that had stood still would be heard with 1 instead.
    node->get<Timeline>()->mute("voice");
    world.run(0.5);
    node->get<Timeline>()->mute("voice", false);
    world.run(0.6);
    EXPECT_EQ(node->get<Opening>()->heard, "2 ");
}

TEST_F(AnimationTest, CuesReachOtherScreensByName) {
    const auto screen = opening();
    // The part before the dot names the type that receives the cue. A name that nobody bears is
    // passed over, and the cue beside it still arrives.
    fromText(R"({"Animator": {"default": {"cues": "0.1 Opening.OnAnimationProcess 4; 0.1 Nobody.OnShown"}}})");
    world.run(0.2);
    EXPECT_EQ(screen->heard, "4 ");
}

TEST_F(AnimationTest, EventsReachTheScreenThatUsesAnAnimatorElsewhere) {
    registerType<Opening>();
    // The lid must exist before the template is built, because "/lid" is looked up from the top of
    // the scene. It is no child of the screen, so its events can arrive through the reference
    // alone.
    const Ref<Node> lid = Node::make("lid");
    lid->add<Animator>();
    const auto node = fromText(R"({"Opening": {"animator_lid": "/lid"}})");
    node->get<Opening>()->animator_lid->setTrigger("rotate");
    world.run(0.4);
    EXPECT_EQ(node->get<Opening>()->heard, "1 3 ");

    registerType<Seeker>();
    // Here the animator lies below the component, which fetched it itself when it was created.
    const auto seeker = fromText(R"({"Seeker": {}, "@more": [{"Animator": {}}]})")->get<Seeker>();
    seeker->found->setTrigger("roll");
    world.run(0.4);
    EXPECT_EQ(seeker->heard, 3);
}

TEST_F(AnimationTest, MistakesInClipsAreNamed) {
    const support::LogLines log;
    fromText(
        R"({"Animator": {"open": {"length": 0.4, "keys": {"lid@size": "0:1"}}, "shut": {"cues": "soon OnShut"}}})");
    registerType<Opening>();
    // CUES promises 1 and 3 for "rotate", but the clip sends just 1. A screen waiting for 3 would
    // hang, so this counts as a fault.
    fromText(R"({"Opening": {}, "Animator": {"rotate": {"cues": "0.2 OnAnimationProcess 1"}}})");
    // Faults are kept in the order of building. The count is asserted first, since the lines below
    // index the list.
    ASSERT_EQ(sceneFaults().size(), 3u);
    EXPECT_EQ(sceneFaults()[0], "test: Animator.open: keys: no property \"size\" can be moved");
    EXPECT_EQ(sceneFaults()[1], "test: Animator.shut: cues: \"soon\" is no number");
    EXPECT_EQ(sceneFaults()[2], "test: Animator: rotate: it never raises OnAnimationProcess");
}

TEST_F(AnimationTest, SkippingATimelineSendsItsCues) {
    registerType<Opening>();
    const auto node = fromText(R"({"Opening": {}, "Timeline": {"auto": true, "tracks": {
        "title": {"length": 2, "cues": "1 OnAnimationProcess 1; 2 OnTimelineEvent"},
        "voice": {"length": 1, "cues": "1 OnAnimationProcess 5"}}}})");
    const auto timeline = node->get<Timeline>();
    EXPECT_TRUE(timeline->playing());
    timeline->mute("voice");
    // Skipping must send the cues even when time stands still for the timeline. The muted track
    // adds nothing, so 5 isn't heard.
    timeline->speed = 0;
    timeline->skipToEnd();
    EXPECT_FALSE(timeline->playing());
    EXPECT_EQ(node->get<Opening>()->heard, "1 up ");
}

TEST_F(AnimationTest, TweensEndExactlyAndWithTheirNode) {
    const Ref<Node> node = Node::make("node");
    std::vector<float> seen;
    int done = 0;
    const auto step = [&](float value) { seen.push_back(value); };
    tween(node, 1.0f, 2.0f, 0.25, Ease::linear, step, [&] { ++done; });
    node->setActive(false);
    world.run(0.5);
    // The first step gives the starting value, and later ones add 0.1 s each: 0.1 of 0.25 s is
    // 1.4, 0.2 is 1.8, and 0.3 is cut to the exact end. Hiding the node doesn't stop it.
    EXPECT_EQ(seen, (std::vector<float>{1, 1.4f, 1.8f, 2}));
    EXPECT_EQ(done, 1);

    // The tween is cancelled from within its own step, and its end is then not reported.
    Tween held = tween(node, 0.0f, 1.0f, 0.1, Ease::backOut, [&](float) { cancelTweens(node); }, [&] { ++done; });
    world.run(0.5);
    EXPECT_FALSE(held.running());
    {
        const support::LogLines log;
        tween(node, 0.0f, 1.0f, 0, Ease::linear, [](float) { throw Error("no"); }, [&] { ++done; });
        world.step();
    }
    // One end came from the first tween and one from the tween whose step threw; the cancelled one
    // added none. The count is put back to 1 for what follows.
    EXPECT_EQ(std::exchange(done, 1), 2);  // what waits for its end goes on
    held = tween(node, 0.0f, 1.0f, 0.2, Ease::quadIn, step, [&] { ++done; });
    held.pause();
    world.run(0.5);
    held.resume();
    // Still four values: a paused tween sends nothing, not even its starting value.
    EXPECT_EQ(seen.size(), 4u);
    world.step();
    destroy(node);
    world.run(0.5);
    // One step after resuming gave the fifth value. The node is destroyed after it, so neither
    // further values nor the end arrive.
    EXPECT_EQ(seen.size(), 5u);
    EXPECT_EQ(done, 1);
}

}  // namespace
}  // namespace tarnhold::engine
