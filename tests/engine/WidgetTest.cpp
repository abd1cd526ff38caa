/*
 * Plays a user's fingers and keys against the widgets: buttons, sliders, input fields, scrolling
 * views and lists, layout groups, pages, the touch keyboard and the web view. A test builds its
 * widgets in a fresh world, sends touches through tap, drag or the input itself, and steps frames
 * so that they are handed out and motion comes to rest. It then reads the state of the widget or
 * what its listeners have noted. Positions are canvas units measured from the middle of the screen
 * unless toScreen has turned them into pixels. Settings shared by the process are put back by the
 * tests that change them.
 */
#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"
#include "engine/widgets/TouchKeyboard.h"
#include "engine/widgets/WebView.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct Row : Component {
    static inline int sent = 0;
    int index = -1;
    void ScrollCellIndex(int i) {
        index = i;
        ++sent;
        node()->setActive(i < hidden_from);
    }
    // Rows from this number on hide themselves. It is static so that a test can choose it before
    // the list has made any rows; the fixture for lists sets it back.
    static inline int hidden_from = 1 << 30;
    CALLS(Row, ScrollCellIndex)
};

// Writes down the messages it is sent, in their order, so that a test can compare a whole touch
// with a single string.
struct Listener : Component {
    std::string heard;
    void OnPointerDown() { heard += "down "; }
    void OnDrag() { heard += "drag "; }
    void OnPointerUp() { heard += "up "; }
    void OnClick() { heard += "click "; }
    void OnPick(int number) { heard += "pick" + std::to_string(number) + " "; }
    CALLS(Listener, OnPointerDown, OnDrag, OnPointerUp, OnClick)
    BUTTONS(Listener, OnPick)
};

struct WidgetTest : testing::Test {
    support::World world;

    template <class T>
    Ref<T> make(Float2 at = {}, Ref<Node> parent = {}, Float2 size = T::natural_size) {
        const Ref<Node> node = Node::make(std::string(className<T>()), parent);
        // The node stays inactive until it has its size, its place and its component and onLoaded
        // has run, so that the widget doesn't start half built.
        node->setActive(false);
        node->setSize(size);
        node->setAnchoredPosition(at);
        const Ref<T> made = node->add<T>();
        made->onLoaded();
        node->setActive(true);
        return made;
    }
    Ref<Node> picture(Ref<Node> parent, Float2 size, Float2 at = {}) {
        const Ref<Node> node = Node::make("picture", parent);
        node->setSize(size);
        node->setAnchoredPosition(at);
        node->add<Image>();
        return node;
    }
};

TEST_F(WidgetTest, ButtonsAreTappedUnlessSomethingForbidsIt) {
    const auto button = make<Button>();
    int clicks = 0;
    button->clicks.add({nullptr, 0, [&] { ++clicks; }});
    const auto listener = Node::make("listener")->add<Listener>();
    // Besides the functions in clicks, a button can call an operation of a component by name with
    // a number: here OnPick with 3.
    button->presses = {{listener, "OnPick", 3}};
    const auto taps = [&] {
        clicks = 0;
        world.tap(button->node());
        return clicks;
    };
    EXPECT_EQ(taps(), 1);
    EXPECT_EQ(listener->heard, "pick3 ");

    button->interactable = false;
    EXPECT_EQ(taps(), 0);
    EXPECT_LT(button->target->shade.a, 1);
    button->interactable = true;
    button->setEnabled(false);
    EXPECT_EQ(taps(), 0);
    button->setEnabled(true);

    const auto group = button->node()->add<CanvasGroup>();
    group->interactable = false;
    EXPECT_EQ(taps(), 0);
    group->interactable = true;
    // The cover is made later and therefore lies above the button, where it takes the touch. It
    // lets touches through as soon as its image isn't touchable.
    const Ref<Node> cover = picture({}, {500, 500});
    EXPECT_EQ(taps(), 0);
    cover->get<Image>()->touchable = false;
    EXPECT_EQ(taps(), 1);
}

TEST_F(WidgetTest, AButtonThatItsClickSwitchesOffDoesNotStayPressed) {
    const auto button = make<Button>();
    // The button is switched off in the middle of its own tap. It must still give back the shade
    // it took when pressed.
    button->clicks.add({nullptr, 0, [&] { button->setEnabled(false); }});
    world.tap(button->node());
    EXPECT_FALSE(button->enabled());
    EXPECT_EQ(button->target->shade, Color());
}

TEST_F(WidgetTest, TheSecondTapOfADoubleTapIsNotForWhatHasAppearedSince) {
    const auto list = make<ScrollView>();
    list->content->setHeight(1000);
    const auto below = make<Button>({0, 400}, list->content), above = make<Button>({}, {}, {600, 600});
    const Ref<Node> spot = below->node();
    const auto field = make<InputField>({0, -250});
    int opened = 0, second = 0, paid = 0;
    above->clicks.add({nullptr, 0, [&] {
                           second += pointer().second ? 1 : 0;
                           // The first tap leaves the panel open, as 1 < 2, and the second closes
                           // it. The other eighteen taps fall on the button beneath, which mustn't
                           // answer them yet.
                           above->node()->setActive(++opened < 2);
                           input().setFocus(field);
                       }});
    below->clicks.add({nullptr, 0, [&] { ++paid; }});
    for (int taps = 0; taps < 20; ++taps) world.tap(spot);
    EXPECT_EQ(opened, 2) << "who stays there gets both taps";
    EXPECT_EQ(second, 1) << "and can tell them apart";
    EXPECT_EQ(input().focus(), field) << "what was opened to write in can be written in";
    EXPECT_EQ(paid, 0) << "somebody who taps on and on hasn't seen it yet";
    const Float2 middle = spot->worldRect().center();
    // Even with frames of half a second, a tap that continues the series must not count.
    for (const auto phase : {TouchPhase::began, TouchPhase::ended}) {
        input().touch(0, toScreen({middle.x, middle.y, 0}), phase);
        world.step(0.5);  // the screen below takes its time
    }
    EXPECT_EQ(paid, 0);
    // The panel is opened once more and closed by the next tap, since the counter is past 2. This
    // repeats the situation for the drag, which, unlike a tap, takes effect without delay.
    above->node()->setActive(true);
    world.tap(spot);
    world.drag(spot, {0, 60});
    EXPECT_LT(list->verticalPosition(), 1) << "a list follows the finger at once";
    EXPECT_EQ(paid, 0);
    // After 3 s without a touch the button counts as seen. The list goes back to its top so that
    // the button is where it was.
    world.run(3);
    list->setVerticalPosition(1);
    world.tap(spot);
    EXPECT_EQ(paid, 1);
}

TEST_F(WidgetTest, TheNearestNodeThatListensHearsTheWholeTouch) {
    const auto outer = Node::make("outer")->add<Listener>();
    // The picture is what the finger hits, but it has no listener. The touch goes up to its
    // parent, which keeps it until the end.
    const Ref<Node> inner = picture(outer->node(), {100, 100});
    world.tap(inner);
    EXPECT_EQ(outer->heard, "down up click ");
    outer->heard.clear();
    // Two moves carry the finger 200 units away, out of the picture of 100. The release is still
    // heard, but it is no click.
    world.drag(inner, {200, 0}, 2);  // ends elsewhere
    EXPECT_EQ(outer->heard, "down drag drag up ");
    EXPECT_TRUE(touches().size() == 1 && touches()[0].phase == TouchPhase::ended);
    world.step();
    EXPECT_TRUE(touches().empty());

    outer->heard.clear();
    // Both phases arrive before a single frame has passed. The listener must nevertheless hear the
    // move between them, and no click, because the finger ended elsewhere.
    input().touch(0, toScreen({}), TouchPhase::began);
    input().touch(0, toScreen({200, 0, 0}), TouchPhase::ended);  // with no move in between
    world.run(0.2);
    EXPECT_EQ(outer->heard, "down drag up ");
}

TEST_F(WidgetTest, OnlyTheFirstFingerCountsWhenSeveralAreOff) {
    const auto events = picture({}, {400, 400})->add<PointerEvents>();
    int downs = 0;
    events->down.add({nullptr, 0, [&](const Pointer&) { ++downs; }});
    const auto twoFingers = [&] {
        downs = 0;
        input().touch(1, {200, 400}, TouchPhase::began);
        input().touch(2, {250, 400}, TouchPhase::began);
        input().touch(1, {200, 400}, TouchPhase::ended);  // shown a frame later: a tap lasts two frames
        input().touch(2, {250, 400}, TouchPhase::cancelled);
        world.step();
        // Counted after one step, while both phases of a tap are still being handed out. The two
        // steps that follow must leave no touch behind.
        const std::size_t count = touches().size();
        world.step();
        world.step();
        EXPECT_TRUE(touches().empty());
        return count;
    };
    EXPECT_EQ(twoFingers(), 2u);
    EXPECT_EQ(downs, 2);
    deviceSettings().multi_touch = false;
    EXPECT_EQ(twoFingers(), 1u);
    EXPECT_EQ(downs, 1);
    // The setting belongs to the device and not to this world, so it is put back for the tests
    // that follow.
    deviceSettings().multi_touch = true;
}

TEST_F(WidgetTest, ScreensOfAnyShapeHoldTheWholeCanvas) {
    setScreenSize(900, 2000);
    // The canvas keeps its width of 450, which makes two pixels to a unit, and grows in height to
    // 2000 / 2 = 1000. A button at 480 above the middle would lie outside a canvas of 800, whose
    // edge is at 400, but here it can be tapped.
    EXPECT_EQ(sceneTop().size(), (Float2{450, 1000}));
    EXPECT_EQ(toScreen({0, 0, 0}), (Float2{450, 1000}));
    const auto button = make<Button>({-200, 480});
    int clicks = 0;
    button->clicks.add({nullptr, 0, [&] { ++clicks; }});
    world.tap(button->node());
    EXPECT_EQ(clicks, 1);
}

TEST_F(WidgetTest, SlidersFollowTheFingerAndStayInTheirRange) {
    const auto slider = make<Slider>();
    slider->setRange(0, 10);
    std::vector<float> heard;
    slider->changed.add({nullptr, 0, [&](float value) { heard.push_back(value); }});
    // The touch in the middle sets 5 at once, and the move of 35 adds 2.5, so the whole range
    // corresponds to 140 units.
    world.drag(slider->node(), {35, 0}, 1);
    EXPECT_FLOAT_EQ(slider->get(), 7.5f);
    EXPECT_EQ(heard, (std::vector<float>{5, 7.5f}));
    // 99 is cut to 10 and heard as the third change. The silent -1 is cut to 0 and not heard, so
    // the count stays at 3.
    slider->set(99);
    EXPECT_EQ(slider->get(), 10);
    slider->setSilently(-1);
    EXPECT_EQ(slider->share(), 0);
    EXPECT_EQ(heard.size(), 3u);
}

TEST_F(WidgetTest, FieldsTakeWhatMayBeWritten) {
    const auto field = make<InputField>();
    field->limit = 5;
    // Returning a zero unit drops the character, here every x.
    field->validator = [](const std::string&, char16_t unit) { return unit == u'x' ? u'\0' : unit; };
    std::string ended;
    field->ended.add({nullptr, 0, [&](const std::string& text) { ended = text; }});
    world.type("lost");  // nobody listens
    world.tap(field->node());
    world.type("axb\n");
    input().compose("하");
    world.step();
    EXPECT_TRUE(field->shown->text.starts_with("ab하"));
    EXPECT_EQ(field->get(), "ab") << "what is still being put together is seen, and no part of the text";
    // The limit of 5 counts UTF-16 units. Two letters and two syllables make 4, and the last
    // character would need 2 more, so it is left out whole.
    world.type("한글\xF0\x9F\x98\x80");  // the last one takes two units: one too many
    EXPECT_EQ(field->get(), "ab한글");
    pressKey("Backspace");
    world.step();
    pressKey("Return");
    world.step();
    EXPECT_EQ(ended, "ab한");
    EXPECT_FALSE(field->selected());
    field->select();
    // What is still being composed becomes part of the text when a touch elsewhere ends the input.
    input().compose("글");
    world.step();
    input().touch(0, {1, 1}, TouchPhase::began);
    world.step();
    EXPECT_EQ(ended, "ab한글") << "who taps a button in the middle of a letter means what stands there";
    // Four letters and a character of two units make 6. Cutting at 5 would split that character,
    // so it goes entirely.
    field->set("abcd\xF0\x9F\x98\x80");
    EXPECT_EQ(field->get(), "abcd");  // never half a letter
    // A limit of 0 means none, and an unselected field shows all 63 characters. While it is being
    // written in, only as much is shown as fits its width, and that includes the end, where the
    // writing goes on.
    field->limit = 0;
    field->set(std::string(60, 'a') + "end");
    EXPECT_EQ(field->shown->text.size(), 63u);
    field->select();
    world.type("!");
    EXPECT_LE(field->shown->preferredWidth(), field->shown->node()->size().x);
    EXPECT_NE(field->shown->text.find("aend!"), std::string::npos);
    // Backspace must leave a field alone that is only for reading.
    field->read_only = true;
    pressKey("Backspace");
    world.step();
    EXPECT_TRUE(field->get().ends_with("end!"));
}

TEST_F(WidgetTest, AMarkedTextGivesWayToTheNextLetterUnlessItIsTappedTwice) {
    const auto field = make<InputField>();
    field->set("Player1001");
    field->selectAll();
    world.type("Ma");
    EXPECT_EQ(field->get(), "Ma");
    field->selectAll();
    // One tap on a marked text keeps the mark, so the next letter replaces everything. The two
    // taps further down remove it, and y is added to Ma.
    world.tap(field->node());
    world.type("Ma");
    EXPECT_EQ(field->get(), "Ma");
    field->selectAll();
    world.tap(field->node());
    world.tap(field->node());
    world.type("y");
    EXPECT_EQ(field->get(), "May");
}

TEST_F(WidgetTest, ScrollViewsFollowTheFingerAndSpringBack) {
    const auto view = make<ScrollView>();
    view->content->setHeight(1000);
    const auto button = make<Button>({0, 400}, view->content);
    int clicks = 0;
    button->clicks.add({nullptr, 0, [&] { ++clicks; }});
    // 1 is the top of the content and 0 its end.
    EXPECT_FLOAT_EQ(view->verticalPosition(), 1);
    const auto slider = make<Slider>({0, 300}, view->content);
    // The direction of the drag decides who gets it: upwards it scrolls the view and the slider
    // keeps its value, sideways it moves the slider.
    world.drag(slider->node(), {0, 60});
    EXPECT_EQ(slider->get(), 0);  // meant for the view
    world.drag(slider->node(), {60, 0});
    EXPECT_GT(slider->get(), 0.8f);
    world.run(3);
    view->setVerticalPosition(1);

    // The drag begins on the button, but once the view has taken it, letting go must not click.
    world.drag(button->node(), {0, 150});
    EXPECT_EQ(clicks, 0);
    EXPECT_LT(view->verticalPosition(), 0.9f);
    world.run(3);
    view->setVerticalPosition(1);
    // Pulling down at the top takes the content past its end, to more than 1. It springs back once
    // the finger is gone, within the 3 s given here.
    world.drag(view->node(), {0, -100});
    EXPECT_GT(view->verticalPosition(), 1.01f);  // pulled past its end
    world.run(3);
    EXPECT_NEAR(view->verticalPosition(), 1, 0.001f);
    world.tap(button->node());
    EXPECT_EQ(clicks, 1);
    view->setVerticalPosition(0);
    EXPECT_FLOAT_EQ(view->verticalPosition(), 0);
}

TEST_F(WidgetTest, ShortRowsStandInTheMiddleAtOnceAndLongOnesAtTheirStart) {
    const auto view = make<ScrollView>();
    view->horizontal = true;
    view->vertical = false;
    // The content is fixed to the left edge and takes its height from the view, so setWidth alone
    // decides how long the row is.
    view->content->setAnchors({0, 0}, {0, 1});
    view->content->setPivot({0, 0.5f});
    const auto left = [&] { return view->content->worldRect().low.x - view->viewport->worldRect().low.x; };
    const float width = view->viewport->rect().width();
    for (const float row : {100.0f, width + 200, 60.0f}) {
        view->content->setWidth(row);
        world.step();
        // A row shorter than the view has half of the free space on its left: for 100 units that
        // is (width - 100) / 2. For the long row this would be -100, and the maximum makes it 0.
        EXPECT_NEAR(left(), std::max(0.0f, (width - row) / 2), 0.1f);
    }
    // Even a row that fits follows the finger, and then returns to the middle and not to the left
    // edge.
    world.drag(view->node(), {40, 0});
    EXPECT_GT(left(), (width - 60) / 2 + 1);
    world.run(3);
    EXPECT_NEAR(left(), (width - 60) / 2, 0.1f);
}

TEST_F(WidgetTest, AListWithNothingToScrollLetsThePanelAroundItMove) {
    const auto outer = make<ScrollView>();
    outer->content->setHeight(1000);
    // The content of the inner view fits at first, so the drag is passed to the outer one. At a
    // height of 500 it has something to scroll and keeps the drag to itself, and the outer view
    // must not move.
    const auto inner = make<ScrollView>({0, 350}, outer->content);
    world.drag(inner->node(), {0, 100});
    EXPECT_LT(outer->verticalPosition(), 0.95f);
    world.run(3);
    outer->setVerticalPosition(1);
    inner->content->setHeight(500);
    world.drag(inner->node(), {0, 100});
    EXPECT_FLOAT_EQ(outer->verticalPosition(), 1);
    EXPECT_LT(inner->verticalPosition(), 0.9f);
}

struct LoopTest : WidgetTest {
    Ref<LoopScrollRect> list = make<LoopScrollRect>();

    LoopTest() {
        // Static, so an earlier test may have left a smaller number behind.
        Row::hidden_from = 1 << 30;
        list->source = picture({}, {400, 46});
        list->source->add<Row>();
        // The source is only the pattern for the rows and must not show itself.
        list->source->setActive(false);
        list->totalCount = 10000;
    }
    // The numbers of the rows in view, from the top.
    std::vector<int> seen() {
        std::vector<int> indexes;
        for (const auto& row : list->rows())
            if (row->active() && row->worldRect().overlaps(list->viewport->worldRect()))
                indexes.push_back(row->get<Row>()->index);
        return indexes;
    }
    // Both ends are included: range(0, 5) has six numbers.
    static std::vector<int> range(int from, int to) {
        std::vector<int> numbers;
        for (; from <= to; ++from) numbers.push_back(from);
        return numbers;
    }
};

TEST_F(LoopTest, OnlyTheRowsInViewExist) {
    EXPECT_EQ(list->verticalPosition(), 0.5f);
    list->RefillCells();
    EXPECT_EQ(seen(), range(0, 5));
    // This list counts the other way round from a ScrollView: 0 is at the first row and 1 at the
    // last. Before it is filled it reports 0.5.
    EXPECT_EQ(list->verticalPosition(), 0);

    // Without inertia the list stops with the finger. The 90 units push the first row, 46 high,
    // out of view and leave part of the second.
    list->inertia = false;
    world.drag(list->node(), {0, 90}, 4);
    EXPECT_EQ(seen().front(), 1);
    world.run(5, 0.02);
    list->RefillCells(5000);
    EXPECT_EQ(seen(), range(5000, 5005));
    EXPECT_NEAR(list->verticalPosition(), 0.5f, 0.01f);
    // For ten thousand entries there are only the rows in view and a few beside them.
    EXPECT_LT(list->rows().size(), 9u);

    // With the last row at the top, the rest of the view would be empty. The list moves back until
    // its six last rows fill it.
    list->RefillCells(9999);  // the view stays filled
    EXPECT_EQ(seen(), range(9994, 9999));
    EXPECT_EQ(list->verticalPosition(), 1);
    // The argument is how many rows to leave out at the end: 10000 - 10 = 9990, so the last one in
    // view is 9989.
    list->RefillCellsFromEnd(10);
    EXPECT_EQ(seen(), range(9984, 9989));
}

TEST_F(LoopTest, AListThatGrowsStaysFilled) {
    list->RefillCells();
    list->node()->setHeight(500);
    world.step();
    EXPECT_EQ(seen(), range(0, 9));

    const support::LogLines log;
    // A failure while one row is made costs only that row: number 3 takes the third place, and the
    // list can be filled again afterwards.
    list->m_check_function = [&](int index) { return index == 2 ? throw Error("no") : list->source; };
    list->RefillCells();
    EXPECT_EQ(seen().at(2), 3);
    list->RefillCells(100);
    EXPECT_EQ(seen().front(), 100);
}

TEST_F(LoopTest, ARowIsSoughtAtASpeedUntilTheEnd) {
    list->RefillCells();
    // Forty rows of 46 are at least 1840 units, so at 1000 units a second the way takes about two
    // seconds. It is still under way after 0.1 s and has ended after 3.1 s.
    list->SrollToCell(40, 1000);
    world.step(0.1);
    EXPECT_TRUE(list->scrolling());
    world.run(3, 0.05);
    EXPECT_FALSE(list->scrolling());
    EXPECT_EQ(seen().front(), 40);

    list->totalCount = 43;
    list->RefreshCells();
    world.run(1, 0.05);
    EXPECT_EQ(seen(), range(37, 42));
    // Row 41 can't come to the top, since only row 42 follows it. The search must end at the last
    // full view instead of going on forever.
    list->SrollToCell(41, 1000);
    world.run(1, 0.05);
    EXPECT_FALSE(list->scrolling());
    EXPECT_EQ(seen(), range(37, 42));
}

TEST_F(LoopTest, ACopyHasRowsOfItsOwn) {
    list->RefillCells();
    const auto other = copy(list->node())->get<LoopScrollRect>();
    // The rows of the original aren't copied. The copy makes its own when it is filled, and the
    // original stays at row 0.
    EXPECT_EQ(other->content->childCount(), 0);
    other->RefillCells(7);
    EXPECT_EQ(other->rows().at(1)->get<Row>()->index, 7);
    EXPECT_EQ(seen().front(), 0);
}

TEST_F(LoopTest, RowsMayBeMissingOrHideThemselves) {
    Row::hidden_from = 8;
    // Odd numbers get no row at all, and rows from 8 on are made but hide themselves. Four remain,
    // too few to fill the view, and neither filling nor dragging may lose the first of them.
    list->m_check_function = [&](int index) { return index % 2 ? Ref<Node>() : list->source; };
    list->totalCount = 40;
    list->RefillCells();
    EXPECT_EQ(seen(), (std::vector<int>{0, 2, 4, 6}));
    EXPECT_EQ(list->verticalPosition(), 0);
    world.drag(list->node(), {0, -60}, 3);
    EXPECT_EQ(seen().front(), 0);
}

TEST_F(WidgetTest, GroupsPlaceWhatIsShown) {
    const auto column = Node::make("column")->add<VerticalGroup>();
    column->spacing = {0, 10};
    column->margins = {5, 5, 5, 5};
    column->fit_width = column->fit_height = true;
    const Ref<Node> a = picture(column->node(), {100, 20}), b = picture(column->node(), {40, 20}),
                    c = picture(column->node(), {40, 30});
    world.step();
    // Across, the widest picture and both margins make 100 + 10 = 110. Upwards it is 20 + 20 + 30,
    // two gaps of 10 and two margins of 5, together 100.
    EXPECT_EQ(column->node()->size(), (Float2{110, 100}));
    // Measured from the middle of the column, the top is at 50: less the margin of 5 and half the
    // height of 20, that is 35.
    EXPECT_EQ(a->anchoredPosition(), (Float2{0, 35}));
    EXPECT_EQ(c->anchoredPosition(), (Float2{-30, -30}));

    a->setActive(false);
    // rebuild works at once and on an inactive column too. Without the hidden picture, 40 + 10 =
    // 50 and 20 + 10 + 30 + 10 = 70 remain.
    column->node()->setActive(false);
    rebuild(column->node());
    EXPECT_EQ(column->node()->size(), (Float2{50, 70}));
    column->node()->setActive(true);
    // An ignored element takes no room and no gap, so the height is that of the last picture with
    // its margins, 30 + 10 = 40.
    b->add<LayoutElement>()->ignored = true;
    world.step();
    EXPECT_EQ(column->node()->size(), (Float2{50, 40}));
}

TEST_F(WidgetTest, WhatDropsIntoItsPlaceDoesNotJoinTheFlow) {
    const auto tile = Node::make("tile")->add<FlowGroup>();
    const auto icon = Node::make("icon", tile->node());
    icon->setSize({20, 20});
    tile->node()->setSize({60, 60});
    // The icon is moved by code like something that falls, and ends at 0. Arranging the group
    // afterwards must leave it there.
    for (const float height : {50, 0}) icon->setPosition({0, height, 0});
    engine::rebuild(tile->node());
    EXPECT_EQ(icon->position(), Float3());
}

TEST_F(WidgetTest, PagesComeToRest) {
    const auto pager = make<ScrollSnap>();
    const Ref<Node> row = pager->scroll->content;
    for (int i = 0; i < 3; ++i) picture(row, {420, 300});
    std::vector<int> heard;
    pager->onPageChange.add({nullptr, 0, [&](int page) { heard.push_back(page); }});
    world.run(1);
    // 250 units are more than half a page of 420, so the pager goes on to the next page and brings
    // its middle to 0.
    world.drag(pager->node(), {-250, 0});
    world.run(2, 0.02);
    EXPECT_EQ(pager->page(), 1);
    EXPECT_NEAR(row->child(1)->worldPosition().x, 0, 0.6f);
    // Three pages are numbered 0 to 2, so there is no page 3. Both calls together are heard once,
    // as page 2.
    pager->ChangePage(3);
    pager->ChangePage(2);
    EXPECT_EQ(heard, (std::vector<int>{1, 2}));
}

TEST_F(WidgetTest, TheTouchKeyboardIsALineAtTheFootOfTheScreen) {
    // With a limit of 4, "Hi" has room for two more characters. The letter that isn't ASCII is
    // dropped, the blank and y are taken, and the rest is cut off.
    const auto first = TouchKeyboard::open({"Hi", 4, KeyboardKind::ascii, false, false, ""});
    world.step();
    world.type(" \xC3\xA4you");
    EXPECT_EQ(first->text, "Hi y");
    EXPECT_GT(first->height, 0);
    world.tap(sceneTop().find("TouchKeyboard/ok"));
    EXPECT_EQ(first->status, TouchKeyboard::Status::done);
    EXPECT_EQ(first->text, "Hi y");
    EXPECT_FALSE(sceneTop().find("TouchKeyboard"));

    // There is only one keyboard, so opening another cancels the one before it.
    const auto second = TouchKeyboard::open({}), third = TouchKeyboard::open({});
    EXPECT_EQ(second->status, TouchKeyboard::Status::cancelled);
    pressKey("Escape");
    world.run(0.1, 0.05);
    EXPECT_EQ(third->status, TouchKeyboard::Status::cancelled);
}

TEST_F(WidgetTest, AWebPageOpensInTheBrowserAndKeepsItsAddressSecret) {
    std::string opened, heard;
    setAddressOpener([&](const std::string& address) { opened = address; });
    const auto view = Node::make("view")->add<WebView>();
    view->loaded = [&](const std::string& host) { heard += "loaded " + host; };
    view->error = [&](const std::string&) { heard += "error "; };
    // An address without encryption is refused with an error; the https address after it loads,
    // and only its host is reported.
    view->load("http://help.example");
    view->setVisible(true);
    world.step();
    view->load("https://help.example/client?k=secret");
    view->setMargins(50, 100, 50, 100);
    world.step();
    EXPECT_EQ(heard, "error loaded help.example");
    const Ref<Node> panel = sceneTop().find("web page");
    // The margins are taken from a canvas of 450 by 800: 450 - 100 = 350 and 800 - 200 = 600.
    EXPECT_EQ(panel->size(), (Float2{350, 600}));
    // Hidden texts are searched too, so that the part of the address after the host can't stand in
    // any of them. The full address goes to the opener alone.
    for (const auto& text : panel->below<Text>(Inactive::count)) EXPECT_EQ(text->text, "help.example");
    world.tap(panel);
    EXPECT_EQ(opened, "https://help.example/client?k=secret");
    view->node()->setActive(false);
    // The panel hangs elsewhere in the scene and not below the view's node, so it has to follow
    // that node when it is hidden and when it is destroyed.
    EXPECT_FALSE(panel->active());
    destroy(view->node());
    EXPECT_FALSE(panel);
    setAddressOpener(nullptr);
}

}  // namespace
}  // namespace tarnhold::engine
