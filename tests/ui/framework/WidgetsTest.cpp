/*
 * Exercises single widgets on bare nodes, with no lobby around them. A test builds a small tree
 * with addNode, adds the component and compares text, geometry or what callbacks have recorded,
 * mostly after moving time on through world. The lengths of time matter, since several checks
 * catch a widget in the middle of its motion. Some tests also change state beyond their nodes,
 * such as the text revision, the screen size and the singletons.
 */
#include "engine/widgets/LoopScrollRect.h"
#include "ui/framework/FrameworkTest.h"
#include "ui/framework/widgets/FitsList.h"
#include "ui/framework/widgets/FlowText.h"
#include "ui/framework/widgets/GaugeFocusSpliter.h"
#include "ui/framework/widgets/NumberCount.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/framework/widgets/Transitions.h"
#include "ui/framework/widgets/UIMoveToObj.h"
#include "ui/framework/widgets/UITouchManager.h"

namespace tarnhold {
namespace {

using Widgets = FrameworkTest;

// Joins what it hears into one string, so that a single comparison checks both the number and the
// order of the calls. The flying icon is given OnLanded as text, so a new name has to be changed
// there too.
struct MessageLog : Component {
    std::string heard;
    void OnTouchEvent(int bit) { heard += std::to_string(bit); }
    void OnLanded() { heard += "landed "; }
    CALLS(MessageLog, OnTouchEvent, OnLanded)
};

TEST_F(Widgets, ATextHearsOfANewLanguageOnceItIsActiveAndALiteralStays) {
    const auto text = addNode({})->add<DText>();
    int changes = 0;
    text->on_change_language.add(text, 0, [&] { ++changes; });
    text->SetUIString("QUIT_TITLE");
    EXPECT_EQ(text->text, "Quit");
    text->SetString("Aldith");
    text->node()->setActive(false);
    // Raised while the node is inactive: the next step must stay silent, and activation must make
    // up for it with exactly one call.
    ++DText::RefString_Revision;
    world.step();
    EXPECT_EQ(changes, 0);
    text->node()->setActive(true);
    world.run(0.3);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(text->text, "Aldith");
}

TEST_F(Widgets, ATruncatedTextIsCutBetweenLettersAndFollowsItsRoom) {
    const auto text = addNode({}, {90, 20})->add<TruncateText>();
    // The letters ö, ß and Ü take two bytes each in UTF-8, so a cut made by counting bytes could
    // end inside one of them.
    const std::string whole = "Größenwahnsinnige Überfälle";
    text->OrginText(whole);
    EXPECT_TRUE(text->text.starts_with("Größen") && text->text.ends_with("…")) << text->text;
    EXPECT_LE(text->preferredWidth(), 90);
    text->node()->setWidth(400);
    world.step();
    EXPECT_EQ(text->text, whole);
}

TEST_F(Widgets, AFlowingTextShowsItsBeginningThenItsEnd) {
    // The outer node spans 0 to 100 in world x. The beginning is in view when the line's centre
    // less half the text's width is 0, the end when the centre plus that half is 100.
    const auto line = addNode({}, {100, 20}, addNode({50, 0}, {100, 20}));
    const auto text = line->add<Text>();
    const auto flow = line->add<FlowText>();
    text->text = "The Wardens of the Longmere";
    flow->CheckText();
    const float half = text->preferredWidth() / 2;
    world.run(0.5);
    EXPECT_NEAR(line->worldPosition().x - half, 0, 0.1);
    world.run(1 + (2 * half - 100) / flow->speed);
    EXPECT_NEAR(line->worldPosition().x + half, 100, 0.1);
    text->text = "Moss";
    flow->CheckText();
    world.run(2);
    EXPECT_NEAR(line->anchoredPosition().x, 0, 0.01);
}

TEST_F(Widgets, AWindowIsAsHighAsWhatItsListHolds) {
    const auto screen = addNode({});
    const auto part = [&](float y, float height) { return addNode({0, y}, {400, height}, screen); };
    const auto window = part(0, 600), head = part(270, 30), button = part(-270, 50);
    const auto list = part(0, 500)->add<ScrollView>();
    list->onLoaded();
    const auto fits = screen->add<FitsList>();
    fits->list = list;
    fits->window = window;
    // The window loses as much height as the list. For 200 of content, 300 are gone: the window is
    // 300 high, the head drops from 270 to 120 and the button rises from -270 to -120. The last
    // round, 900, must bring back the first layout.
    for (const float rows : {200.0f, 40.0f, 900.0f}) {
        list->content->setHeight(rows);
        world.step();
        const float shown = std::clamp(rows, fits->least, 500.0f), gone = 500 - shown;
        EXPECT_FLOAT_EQ(list->node()->size().y, shown);
        EXPECT_FLOAT_EQ(window->size().y, 600 - gone);
        EXPECT_FLOAT_EQ(head->anchoredPosition().y, 270 - gone / 2);
        EXPECT_FLOAT_EQ(button->anchoredPosition().y, gone / 2 - 270);
    }
}

TEST_F(Widgets, AWindowGrowsAgainWithTheRowsOfALongList) {
    const auto screen = addNode({});
    const auto fits = screen->add<FitsList>();
    fits->window = addNode({}, {400, 600}, screen);
    const auto list = addNode({}, {400, 500}, screen)->add<engine::LoopScrollRect>();
    list->onLoaded();
    list->source = addNode({}, {400, 46});
    list->source->setActive(false);
    fits->list = list;
    for (const auto& [rows, height] : {std::pair(4, 200.0f), {60, 500.0f}, {1, fits->least}}) {
        list->totalCount = rows;
        list->RefillCells();
        world.run(0.3);
        EXPECT_FLOAT_EQ(list->node()->size().y, height);
        EXPECT_FLOAT_EQ(fits->window->size().y, height + 100);
    }
}

TEST_F(Widgets, ACountCallsBackOnlyWhenItHasRunToItsEnd) {
    const auto text = addNode({})->add<Text>();
    const auto count = NumberCount::of(text);
    int ends = 0;
    count->StartCount(0, 50, "", "", [&] { ends += 100; });
    // Replaces the count above, whose callback would add 100 to ends. The target lies beyond 32
    // bits, and the value halfway, 1,000 plus half of 5,000,000,000, can't be held exactly by a
    // float.
    count->StartCount(1000, std::int64_t{5'000'001'000}, "{0} gold", "N0", [&] { ++ends; });
    world.run(0.5);
    EXPECT_EQ(text->text, "2,500,001,000 gold");
    world.run(2);
    EXPECT_EQ(text->text, "5,000,001,000 gold");

    count->StartCount(1.0f, 2.5f, "{0}", "F1", [&] { ++ends; });
    world.step();
    // Cuts the count short: the text must stand at the end value of 2.5 without a callback, and
    // the count from 7 to 9 asked for meanwhile must leave no trace.
    count->setEnabled(false);
    count->StartCount(7, 9);
    count->setEnabled(true);
    world.run(2);
    EXPECT_EQ(text->text, "2.5");
    EXPECT_EQ(ends, 1);
}

TEST_F(Widgets, AFlyingIconFollowsItsCurveAndLandsOnceAlsoOnAHiddenScreen) {
    const auto screen = addNode({10, 10});
    const auto base = addNode({0, 0}, {40, 40}, screen), goal = addNode({110, 210}, {20, 20});
    const auto receiver = screen->add<MessageLog>();
    EXPECT_FALSE(UIMoveToObj::MovetoParam{.obj_base = base}.CreateMoveFader());
    const UIMoveToObj::MovetoParam param{base, goal, screen, "OnLanded", 1, 0.5f, 0.25f, 0.3f, false, 0, 0.5f};
    const auto icon = param.CreateMoveFader();
    EXPECT_EQ(icon->force, (Float3{50, -50, 0}));
    icon->StartMove();
    world.run(0.75, 0.25);
    // Seen from the screen at (10, 10), the goal lies at (100, 200). Halfway along a quadratic
    // curve from (0, 0) with the control point (50, -50), x is 25 + 25 = 50 and y is -25 + 50 =
    // 25.
    EXPECT_EQ(icon->node()->position(), (Float3{50, 25, 0}));
    screen->setActive(false);
    world.run(0.5, 0.25);
    EXPECT_EQ(icon->node()->worldRect(), goal->worldRect());
    world.run(1);
    EXPECT_FALSE(icon);

    const auto lost = param.CreateMoveFader();
    lost->StartMove();
    UISingletonFactory::reset();
    world.run(2);
    EXPECT_FALSE(lost);
    EXPECT_EQ(receiver->heard, "landed ");
}

TEST_F(Widgets, TouchesAreToldByTheirBitsToActiveNodes) {
    const auto all = addNode({})->add<MessageLog>(), ups = addNode({})->add<MessageLog>(),
               hidden = addNode({})->add<MessageLog>();
    // The mask 7 asks for the bits 1, 2 and 4. The first listener is added twice but must hear
    // each touch once, and taking 5 from 7 leaves ups with 2.
    for (const auto& listener : {all, all, ups, hidden}) UITouchManager::AddObject(7, listener->node());
    UITouchManager::RemoveObject(5, ups->node());
    hidden->node()->setActive(false);
    world.drag(all->node(), {30, 0}, 2);
    EXPECT_EQ(all->heard, "1442");
    EXPECT_EQ(ups->heard, "2");
    EXPECT_EQ(hidden->heard, "");
    EXPECT_EQ(UITouchManager::cur_sc_pos(), engine::toScreen({30, 0, 0}));
}

TEST_F(Widgets, TheKeyboardLiftsItsTargetAndAnswersUnlessCancelled) {
    const auto target = addNode({0, -380});
    std::string heard;
    const auto open = [&](std::string name) {
        ScreenKeyboardManager::Show([&heard, name](const std::string& text) { heard += name + ":" + text + " "; }, {},
                                    target, [&](const std::string& text) { heard += text + " "; });
        world.step();
    };
    open("first");
    // Asked for while the first keyboard is still open, and must be ignored: the answer that
    // arrives belongs to first.
    open("second");
    EXPECT_GT(target->worldRect().low.y, -360);
    world.type("hi");
    engine::pressKey("Return");
    world.run(0.2);
    open("third");
    pressEscape();
    world.run(0.2);
    EXPECT_EQ(heard, "hi first:hi ");
    EXPECT_EQ(target->anchoredPosition(), (Float2{0, -380}));
}

TEST_F(Widgets, OnlyTheNewestWebImageCountsAndNoFileIsRead) {
    const auto image = addNode({})->add<DWebImage>();
    const auto serve = [&](const std::string& address, int width) {
        // The width tells the two pictures apart later, 30 or 40. Both addresses end in the same
        // file name, so a store that went by that name alone would mix them up.
        engine::setScreenSize(width, 80);
        engine::savePicture(world.folder + "/picture.png");
        world.http->on(address, 200, *engine::files::read(world.folder + "/picture.png"));
    };
    serve("https://pictures.example/a/flag.png", 30);
    serve("https://pictures.example/b/flag.png", 40);
    image->Setup("https://pictures.example/b/flag.png");
    ASSERT_TRUE(world.waitFor([&] { return image->texture != nullptr; }));
    // What is kept comes sooner than what was asked before it.
    image->Setup("https://pictures.example/a/flag.png");
    image->Setup("https://pictures.example/b/flag.png");
    const auto later = addNode({})->add<DWebImage>();
    later->Setup("https://pictures.example/a/flag.png");
    ASSERT_TRUE(world.waitFor([&] { return image->texture && later->texture; }));
    world.run(3);
    EXPECT_EQ(image->texture->width, 40);
    image->Setup("https://pictures.example/a/flag.png");
    ASSERT_TRUE(world.waitFor([&] { return image->texture != nullptr; }));
    EXPECT_EQ(image->texture->width, 30);
    // The file exists, so a missing texture shows that the address was turned down, not that
    // nothing was found.
    image->Setup("file://" + world.folder + "/picture.png");
    world.run(3);
    EXPECT_FALSE(image->texture);
    engine::setScreenSize(450, 800);
}

TEST_F(Widgets, AGaugeIsSplitAnewAndItsHandleStaysOnIt) {
    const auto gauge = addNode({}, {200, 16})->add<GaugeFocusSpliter>();
    gauge->source_divider = addNode({}, {2, 16})->add<Image>();
    gauge->focus_handle = addNode({}, {8, 20}, gauge->node())->add<Image>();
    gauge->MakeEqualitySplit(10);
    gauge->MakeEqualitySplit(4);
    gauge->ActivateFocus(9);
    std::vector<float> places;
    for (const auto& mark : gauge->node()->children()) places.push_back(mark->worldPosition().x);
    // Four parts of a gauge from -100 to 100 meet at -50, 0 and 50. The handle, held at the end,
    // became a child first but is expected last.
    EXPECT_EQ(places, (std::vector<float>{-50, 0, 50, 100}));
}

TEST_F(Widgets, ASlideThatIsCutShortEndsWhereTheSceneHasPutIt) {
    const auto panel = addNode({5, 7});
    const auto slide = panel->add<ShowAnimation>();
    world.run(0.15, 0.05);
    EXPECT_NE(panel->anchoredPosition().y, 7);
    // Cuts the slide short. The panel must go back to 7, or the next start would take the place
    // where it stopped for its home.
    panel->setActive(false);
    slide->startDelay = 0.5f;
    panel->setActive(true);
    world.run(0.4);
    EXPECT_NEAR(panel->anchoredPosition().y, 7 + slide->offset.y, 0.01);
    world.run(1);
    EXPECT_NEAR(panel->anchoredPosition().y, 7, 0.01);
}

}  // namespace
}  // namespace tarnhold
