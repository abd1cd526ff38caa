/*
 * Opens screens of the game with a robot and finds out what is wrong with them. inspect() lets an
 * entry open its screen, clears passing banners away, takes a picture and tests labels and buttons
 * at three screen sizes. Faults are collected as texts, and an exception on the way becomes one
 * more of them instead of reaching the caller. longestFrame() opens an entry while a routine times
 * the frames, and screensWithoutEntry() compares the launched scene with what the entries cover.
 */
#include "gallery/Gallery.h"

#include <time.h>

#include <chrono>

#include "engine/loop/Routine.h"
#include "engine/objects/Scene.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/PixelPainter.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Files.h"
#include "ui/battle/result/UINewMatchOver.h"
#include "ui/framework/Kit.h"
#include "ui/framework/widgets/FlowText.h"
#include "ui/shared/UINewNotiBanner.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold::gallery {
namespace {

using Faults = std::vector<std::string>;

// "UIMailBox.empty" gives "UIMailBox"; a name without a dot is taken whole, as substr() then runs
// to the end. The view points into the name passed in.
std::string_view classOf(std::string_view entry_name) {
    return entry_name.substr(0, entry_name.find('.'));
}

// Answers the first active component whose type has this name, or an empty reference.
Ref<Node> activeScreen(std::string_view class_name) {
    for (const Ref<Component>& component : engine::sceneTop().below<Component>(Inactive::skip))
        if (component->type().name == class_name) return component->node();
    return {};
}

// An ancestor that is transparent or has no width hides what is below it, so the walk goes up to
// the root.
bool isFadedOut(Ref<Node> node) {
    for (; node; node = node->parent()) {
        const Ref<CanvasGroup> group = node->get<CanvasGroup>();
        if ((group && group->alpha <= 0) || node->scale().x == 0) return true;
    }
    return false;
}

// "Round {0}" is reported, "{name}" isn't. The cast matters because isdigit() must not get a
// negative char, which a byte of UTF-8 can be.
bool hasUnfilledFormat(std::string_view text) {
    for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
        if (at + 1 < text.size() && std::isdigit(static_cast<unsigned char>(text[at + 1]))) return true;
    return false;
}

void checkLabels(Ref<Node> screen, Faults& faults) {
    for (const Ref<Text>& label : screen->below<Text>(Inactive::skip)) {
        if (label->text.empty() || isFadedOut(label->node())) continue;
        const std::string which = robot::pathOf(label->node()) + " \"" + label->text + "\"";
        if (hasUnfilledFormat(label->text)) faults.push_back(which + " has an unfilled format");
        if (label->overflows() && !label->node()->get<FlowText>()) faults.push_back(which + " is cut off");
    }
}

// A dialogue of the screen itself may cover its other buttons.
bool liesUnderBacking(Ref<Node> button) {
    const Float2 middle = button->worldRect().center();
    const auto found = engine::hits(engine::toScreen({middle.x, middle.y, 0}));
    // Looks at the hits listed before the button for one as wide as the least canvas and at least
    // 0.8 of its height. The count is needed as well: if the button isn't among the hits, find()
    // gives the end, and a large node anywhere in the list would pass for a backing.
    return std::ranges::any_of(found.begin(), std::ranges::find(found, button, &engine::Hit::node),
                               [](const auto& hit) {
                                   const Float2 size = hit.node->size();
                                   return size.x >= engine::least_canvas.x && size.y >= engine::least_canvas.y * 0.8f;
                               }) &&
           std::ranges::count(found, button, &engine::Hit::node) > 0;
}

bool isScrolledOut(Ref<Node> node) {
    const Float2 middle = node->worldRect().center();
    // A row outside the window of its list can't be hit until someone scrolls, which is no fault.
    // One such view among the ancestors is enough.
    for (Ref<Node> outer = node->parent(); outer; outer = outer->parent())
        if (outer->get<ScrollView>() && !outer->worldRect().contains(middle)) return true;
    return false;
}

// A lock on a button answers in its place.
bool isLocked(Ref<Node> button) {
    const Float2 middle = button->worldRect().center();
    const auto found = engine::hits(engine::toScreen({middle.x, middle.y, 0}));
    const Ref<Node> answers = found.empty() ? nullptr : engine::answering(found.front().node);
    // The lock has to be a direct child of the button, and the foremost hit has to lead to it.
    return answers && answers->parent() == button;
}

void checkButtons(Ref<Node> screen, Faults& faults) {
    for (const Ref<Button>& button : screen->below<Button>(Inactive::skip)) {
        const Ref<Node> node = button->node();
        if (!button->enabled() || !button->usable() || isFadedOut(node) || isScrolledOut(node)) continue;
        if (!robot::reachablePoint(node) && !liesUnderBacking(node) && !isLocked(node))
            faults.push_back(robot::pathOf(node) + " is off the screen or can't be hit");
    }
}

// News of quests that a match has moved on lie over the titles for some seconds. Only a result leaves room for them.
void removePassingNews(const Entry& entry) {
    if (classOf(entry.name) == "UINewNotiBanner" || UINewMatchOver::isShown()) return;
    for (const Ref<UINewNotiBanner>& news : engine::sceneTop().below<UINewNotiBanner>(Inactive::skip))
        destroy(news->node());
}

void checkLayouts(Robot& robot, const Entry& entry, const std::string& folder, Faults& faults) {
    constexpr std::pair<int, int> sizes[] = {{540, 960}, {540, 1260}, {1280, 720}};
    const Ref<Node> screen = activeScreen(classOf(entry.name));
    // Taken before the search is judged, so there is a picture of what was there instead if the
    // screen is missing.
    robot.picture(folder + "/" + entry.name + ".png");
    if (!screen) return faults.push_back("it isn't shown");
    for (const std::string& class_name : entry.also_shown)
        if (!activeScreen(class_name)) faults.push_back(class_name + " isn't shown");
    for (const auto& [width, height] : sizes) {
        engine::setScreenSize(width, height);
        for (int frames = 0; frames < 2; ++frames) robot.frame(0);
        // The reference was filled before the loop, so it is empty here if the node has been
        // destroyed since.
        if (!screen) return faults.push_back("it is gone after a change of size");
        if (std::getenv("TARNHOLD_ALL_SIZES"))
            robot.picture(formatText("{0}/{1}@{2}x{3}.png", folder, entry.name, width, height));
        Faults found;
        checkLabels(screen, found);
        checkButtons(screen, found);
        // A stored fault carries its size at the end, as in " at 540 x 960". The same fault at
        // 1280 x 720 is the beginning of that known text, so it is listed once, with the first
        // size that showed it.
        for (const std::string& fault : found)
            if (std::ranges::none_of(faults, [&](const std::string& known) { return known.starts_with(fault); }))
                faults.push_back(formatText("{0} at {1} x {2}", fault, width, height));
    }
}

// Of this thread, in milliseconds: the servers share the process, and other programs the machine.
double processorTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Painting is shared among threads, so there the clock on the wall counts. Like a window it keeps its pixels.
double paintingTime() {
    using Clock = std::chrono::steady_clock;
    // Both are made before the clock starts, so setting them up isn't measured.
    static engine::PixelPainter painter;
    static engine::Texture picture(540, 960);
    const Clock::time_point begin = Clock::now();
    engine::scene().draw([] {
        painter.paintInto(engine::PixelPainter::Target::of(picture), engine::backdrop, drawList(engine::sceneTop()));
    });
    return std::chrono::duration<double, std::milli>(Clock::now() - begin).count();
}

// Writes through the reference, so the caller's variable must live as long as frames run.
engine::Routine watchFrames(double& longest) {
    paintingTime();  // what is there already has been seen
    for (;;) {
        const double begin = processorTime();
        co_await engine::EndOfFrame{};
        // Read before paintingTime() is called, or the painting done on this thread would count
        // twice.
        const double frame = processorTime() - begin;
        longest = std::max(longest, frame + paintingTime());
    }
}

}  // namespace

bool Entries::shows(std::string_view class_name) const {
    // Any state of a class covers it: an entry "UIMailBox.empty" is enough for UIMailBox.
    return std::ranges::count(_never_shown, class_name) > 0 || std::ranges::any_of(_all, [&](const Entry& entry) {
               return classOf(entry.name) == class_name || std::ranges::count(entry.also_shown, class_name) > 0;
           });
}

void takeEmoticons() {
    // Slot 0 gets 1, slot 5 gets 6.
    for (int slot = 0; slot < 6; ++slot) EmoticonManager_Client::instance()->UpdateDeckSlot(slot, slot + 1);
}

Entries allEntries() {
    Entries entries;
    for (const auto add : {addStartup, addLobby, addCollection, addModes, addHand, addBattle, addShop, addGuild,
                           addLeague, addEvents, addTutorial})
        add(entries);
    return entries;
}

std::vector<std::string> inspect(const Entry& entry, const std::string& folder) {
    Robot robot;
    Faults faults;
    try {
        if (entry.from == Entry::From::lobby) {
            robot.enterLobby(entry.account);
            if (entry.account == Account::advanced) takeEmoticons();
        }
        entry.open(robot);
        robot.wait(0.4);  // what opens has done so
        removePassingNews(entry);
        checkLayouts(robot, entry, folder, faults);
    } catch (const std::exception& error) {
        // Has the file name that checkLayouts() uses, so after a failure there the earlier picture
        // is replaced.
        robot.picture(folder + "/" + entry.name + ".png");
        faults.push_back(messageOf(error));
    }
    for (const std::string& fault : robot.faults()) faults.push_back(fault);
    return faults;
}

double longestFrame(const Entry& entry) {
    Robot robot;
    double longest = 0;
    // An entry that launches the game itself isn't opened and gets 0.
    if (entry.from != Entry::From::lobby) return longest;
    robot.enterLobby(entry.account);
    // Started after the lobby is entered, so that loading it doesn't count. The node is there to
    // carry the routine.
    engine::start(Node::make("clock")->add<CanvasGroup>(), watchFrames(longest));
    entry.open(robot);
    robot.wait(0.4);
    return longest;
}

std::vector<std::string> screensWithoutEntry(const Entries& entries) {
    Robot robot;
    robot.launch();
    // The set drops repeated types and sorts the answer.
    std::set<std::string> lacking;
    // Inactive screens are counted too, so one that is closed after the launch can still be found
    // lacking.
    for (const Ref<UISingletonBase>& screen : engine::sceneTop().below<UISingletonBase>(Inactive::count))
        if (!entries.shows(screen->type().name)) lacking.emplace(screen->type().name);
    return {lacking.begin(), lacking.end()};
}

}  // namespace tarnhold::gallery
