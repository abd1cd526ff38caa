/*
 * Tests how screens register, open, close and return, and how the screen lock and the blurred
 * backgrounds follow them. Many cases break off something that takes time, such as a closing
 * animation, a timeline or a lock held by a routine, and then check that its end is reported at
 * most once and that the screen still works. The fixture records the host's steps for entering the
 * lobby in a string, so that their order can be compared.
 */
#include "engine/animation/Timeline.h"
#include "ui/framework/FrameworkTest.h"

namespace tarnhold {
namespace {

struct Screens : FrameworkTest {
    std::string steps;
    void PrepareEnterJob(EnterReason) override { steps += "prepare "; }
    void StartEnterProcess() override { steps += "start "; }
};

TEST_F(Screens, TheyRegisterInTheOrderOfTheSceneAndTheLastIsTheInstance) {
    const auto outer = addScreen(true), second = addScreen(), inner = addScreen();
    // Moves the one made last below the first, so the order of creation and that of the scene
    // differ.
    inner->node()->setParent(outer->node());
    outer->node()->setActive(true);
    EXPECT_FALSE(PlainScreen::instance());
    EXPECT_FALSE(PlainScreen::isShown());

    UISingletonFactory::init();
    std::vector<Ref<UISingletonBase>> order;
    UISingletonFactory::forEach([&](UISingletonBase& screen) { order.push_back(&screen); });
    // A child comes before the next sibling of its parent, hence inner before second. Being
    // registered last makes second the instance.
    EXPECT_EQ(order, (std::vector<Ref<UISingletonBase>>{outer, inner, second}));
    EXPECT_EQ(PlainScreen::instance(), second);
    // Registering also closes a screen that the scene had left open, at once even though this one
    // has an animation.
    EXPECT_FALSE(outer->isOpen());

    second->Show();
    EXPECT_TRUE(PlainScreen::isShown());
    UISingletonFactory::hideAsAtStart();
    EXPECT_FALSE(PlainScreen::isShown());
}

TEST_F(Screens, ACloseEndsOnceAtTimeScaleZeroAndTakesNoTapsMeanwhile) {
    const auto screen = addScreen(true);
    TimeScaleControl::setScale(0, 0);
    screen->Show();
    // IsOpen of the animation is true only while the opening plays. After 0.4 seconds it is false
    // although the screen is open.
    EXPECT_TRUE(screen->popup_animation()->IsOpen());
    world.run(0.4);
    EXPECT_FALSE(screen->popup_animation()->IsOpen());
    screen->Hide();
    EXPECT_FALSE(takesTaps(screen));
    // A second call during the closing must neither end it early nor start it again, so
    // OnHideComplete runs once.
    screen->Hide();
    EXPECT_TRUE(screen->isOpen());
    world.run(0.4);
    EXPECT_FALSE(screen->isOpen());
    EXPECT_EQ(screen->hides, 1);
}

TEST_F(Screens, WhatInterruptsACloseLeavesAScreenThatWorks) {
    // What breaks off a close either cancels it, so the screen stays and reports nothing, or
    // finishes it, so the screen is closed and reports once.
    const struct {
        const char* name;
        void (*interrupt)(PlainScreen&);
        bool stays;
    } cases[]{
        {"shown again", [](PlainScreen& screen) { screen.Show(); }, true},
        {"forgotten", [](PlainScreen& screen) { screen.popup_animation()->ResetCloseTween(); }, true},
        {"hidden at once", [](PlainScreen& screen) { screen.HideNLockAni(); }, false},
        {"parent hidden", [](PlainScreen& screen) { screen.node()->parent()->setActive(false); }, false},
    };
    for (const auto& [name, interrupt, stays] : cases) {
        SCOPED_TRACE(name);
        const auto screen = addScreen(true);
        // Each case has its own parent, as one of them hides it.
        screen->node()->setParent(Node::make("parent"));
        screen->Show();
        world.run(0.4);
        screen->Hide();
        // Two short frames leave the closing animation in the middle.
        world.run(0.1, 0.05);
        interrupt(*screen);
        world.run(0.5);
        EXPECT_EQ(screen->isOpen(), stays);
        EXPECT_EQ(screen->hides, stays ? 0 : 1);

        screen->node()->parent()->setActive(true);
        screen->Show();
        world.run(0.4);
        EXPECT_TRUE(takesTaps(screen));
        // An animation that was broken off could leave the screen at a smaller scale.
        EXPECT_EQ(screen->node()->scale(), (Float3{1, 1, 1}));
    }
}

TEST_F(Screens, TheStackBringsBackTheLastOneThatLivesWithItsBackground) {
    const auto first = addScreen(), second = addScreen(), never_shown = addScreen();
    const auto background = addNode({}, {}, first->node())->add<UIBlurredBackground>();
    first->Show();
    background->SnapScreen();
    // Kept here because the background drops its texture when the screen goes on the stack.
    const auto without_itself = background->texture;
    first->PushTurnOn();
    EXPECT_FALSE(background->texture);
    // The first screen is hidden now, so an equal picture proves that it was not in its own
    // background.
    EXPECT_EQ(without_itself->pixels, engine::snapScreen(0.5f, 3)->pixels);
    second->Show();
    second->PushTurnOn();
    // A screen that is not open is not put on the stack, so this call leaves nothing to bring
    // back.
    never_shown->PushTurnOn();
    destroy(second->node());

    // The newest entry belongs to the destroyed screen and is passed over. The first one returns
    // with the very texture it had.
    TurnOnManager::Show_UI();
    EXPECT_TRUE(first->isOpen());
    EXPECT_EQ(background->texture, without_itself);
    // The stack is empty by now, so this opens nothing.
    TurnOnManager::Show_UI();
    EXPECT_FALSE(never_shown->isOpen());
}

TEST_F(Screens, TheVeilOfAWaitIsNotKeptBehindAWindow) {
    const auto background = addNode({}, {}, addScreen()->node())->add<UIBlurredBackground>();
    const Ref<Node> veil = addNode({}, {});
    putOnTop(*veil, TopOrder::lock);
    veil->add<engine::Image>();
    background->SnapScreen();
    // The plain picture of the scene has the veil in it, so it must differ from the background.
    // Once the veil is destroyed, a new background has to equal the earlier one.
    EXPECT_NE(background->texture->pixels, engine::snapScreen(0.5f, 3)->pixels);
    const auto without_it = background->texture;
    destroy(veil);
    background->SnapScreen();
    EXPECT_EQ(background->texture->pixels, without_it->pixels);
}

TEST_F(Screens, TheRestIsDimmedOnceHoweverManyWindowsLieOverIt) {
    const auto window = addScreen(), over_it = addScreen();
    const auto first = addNode({}, {}, window->node())->add<UIBlurredBackground>();
    const auto second = addNode({}, {}, over_it->node())->add<UIBlurredBackground>();
    window->Show();
    first->SnapScreen();
    // This picture already contains the dimmed background of the first window. Dimming it once
    // more would make the middle darker than in the first.
    second->SnapScreen();
    const auto middle = [](const engine::Texture& picture) { return picture.pixels.at(picture.pixels.size() / 2); };
    EXPECT_EQ(middle(*second->texture), middle(*first->texture));
}

TEST_F(Screens, ThePlainLockDoesNotCountAndAHoldOnlyReleasesItsOwn) {
    const auto screen = addScreen();
    screen->Show();
    UIScreenLock::Show();
    UIScreenLock::Show();
    EXPECT_FALSE(takesTaps(screen));
    // Lets taps through while the lock still counts as shown.
    UIScreenLock::PauseLock();
    EXPECT_TRUE(takesTaps(screen));
    EXPECT_TRUE(UIScreenLock::isShown());
    // One call undoes both calls of Show.
    UIScreenLock::Hide();
    EXPECT_FALSE(UIScreenLock::isShown());

    UIScreenLock::Hold stale;
    EXPECT_FALSE(takesTaps(screen)) << "the pause has ended with the lock";
    // Removes the lock that stale has set, so stale has nothing left to release, though it does
    // not know.
    UIScreenLock::Hide();
    start(screen, []() -> Routine {
        const UIScreenLock::Hold hold;
        co_await Seconds{100};
    });
    // The lock now belongs to the routine's hold, which this must leave alone. So must the counted
    // pair that follows.
    stale.release();
    UIScreenLock::ShowWithLockCounting();
    UIScreenLock::HideWithLockCounting();
    EXPECT_TRUE(UIScreenLock::isShown());
    // Closing the screen stops its routine, and the destroyed hold unlocks long before the 100
    // seconds are over.
    screen->Hide();
    EXPECT_FALSE(UIScreenLock::isShown());
}

TEST_F(Screens, EnteringTheLobbyUnlocksOnceHoweverItsTimelineEnds) {
    const auto timeline = Node::make("timeline")->add<Timeline>();
    const auto enter = [&](Ref<Timeline> with) {
        steps.clear();
        // The callback notes "locked" if it runs too early, so the expected "callback" also proves
        // that the lock was gone by then.
        UIScreenLock::PlayEnterLobbyTimelineWithScreenLock(
            with, EnterReason::Login, [&] { steps += UIScreenLock::isShown() ? "locked " : "callback "; });
    };
    enter(timeline);
    EXPECT_TRUE(UIScreenLock::isShown());
    world.run(1.5);
    // Playing the timeline again must not repeat the steps of an entry that is done.
    timeline->play();
    world.run(1.5);
    EXPECT_EQ(steps, "prepare callback start ");

    enter(timeline);
    // A reset drops the entry, so neither the callback nor the start follows.
    UISingletonFactory::reset();
    world.run(1.5);
    EXPECT_EQ(steps, "prepare ");

    enter(timeline);
    // Hiding the timeline ends the wait at once, with no time passing.
    timeline->node()->setActive(false);
    EXPECT_EQ(steps, "prepare callback start ");
    // The timeline is still hidden, and the other reference is empty. Neither can play, so the
    // steps have to run within the call instead of waiting for an end that never comes.
    for (const Ref<Timeline> unplayable : {timeline, Ref<Timeline>()}) {
        enter(unplayable);
        EXPECT_EQ(steps, "prepare callback start ");
    }
}

TEST_F(Screens, ALateAnswerIsDroppedWithItsScreen) {
    const auto screen = addScreen();
    int sum = 0;
    const std::function<void(int)> answer = whileAlive(screen, [&](int value) { sum += value; });
    answer(1);
    destroy(screen->node());
    // The wrapper checks whether the screen is alive, so this value is dropped and the sum stays 1
    // instead of 3.
    answer(2);
    EXPECT_EQ(sum, 1);
}

}  // namespace
}  // namespace tarnhold
