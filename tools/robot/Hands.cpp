// What the robot sees and touches.

#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/picture/DrawList.h"
#include "engine/picture/Screen.h"
#include "robot/Robot.h"
#include "ui/framework/Kit.h"

namespace tarnhold::robot {
namespace {

// A node counts as lying in itself. The climb ends at null when outer is not among the parents,
// which gives false.
bool liesIn(Ref<Node> node, Ref<Node> outer) {
    while (node && node != outer) node = node->parent();
    return static_cast<bool>(node);
}

bool isOnScreen(Float2 point) {
    const Float2 size = engine::screenSize();
    return point.x >= 0 && point.y >= 0 && point.x < size.x && point.y < size.y;
}

// Shares run along the node's edges from corner 0, toward corner 3 for x and corner 1 for y, so
// {0.5, 0.5} is the middle even of a turned node.
Float2 screenPoint(Ref<Node> node, Float2 share = {0.5f, 0.5f}) {
    const auto corners = node->worldCorners();
    return engine::toScreen(corners[0] + (corners[3] - corners[0]) * share.x + (corners[1] - corners[0]) * share.y);
}

// A key without a translation is taken as the words themselves, so callers may pass either.
std::string wordsOf(std::string_view words_or_key) {
    const std::string translated = StringManager::FindUIString(hash31(words_or_key));
    return translated.empty() ? std::string(words_or_key) : translated;
}

std::vector<Ref<Text>> labelsInPicture() {
    std::vector<Ref<Text>> labels = engine::sceneTop().below<Text>(Inactive::skip);
    std::erase_if(labels,
                  [](Ref<Text> label) { return label->text.empty() || !isOnScreen(screenPoint(label->node())); });
    return labels;
}

}  // namespace

std::optional<Float2> reachablePoint(Ref<Node> node) {
    return reachablePoint(node, engine::drawList(engine::sceneTop()));
}

// Tries the middle first, then points nearer the edges, and returns the first where a tap would
// reach the node. Taking the picture as an argument lets one draw list serve several questions.
std::optional<Float2> reachablePoint(Ref<Node> node, const std::vector<engine::Drawn>& picture) {
    static constexpr Float2 shares[] = {{0.5f, 0.5f},   {0.5f, 0.8f},   {0.5f, 0.2f},  {0.2f, 0.5f}, {0.8f, 0.5f},
                                        {0.05f, 0.95f}, {0.95f, 0.05f}, {0.05f, 0.5f}, {0.5f, 0.02f}};
    const Ref<Node> own = engine::answering(node);
    for (const Float2 share : shares) {
        const Float2 point = screenPoint(node, share);
        const std::vector<engine::Hit> found =
            isOnScreen(point) ? engine::hitsIn(picture, point) : std::vector<engine::Hit>();
        if (found.empty()) continue;
        const Ref<Node> hit = found.front().node;
        // A node that answers touches itself must be the one answering the hit, so a button nested
        // in it doesn't count. For other nodes a hit inside them is enough, or one that goes to
        // the same answering node, as when a label's button is struck beside the letters.
        if (own == node ? engine::answering(hit) == own : liesIn(hit, node) || (own && engine::answering(hit) == own))
            return point;
    }
    return std::nullopt;
}

std::string pathOf(Ref<Node> node) {
    return node->parent() ? pathOf(node->parent()) + "/" + node->name() : node->name();
}

// ---- hands

void Robot::bringIntoView(Ref<Node> node) {
    // Each round measures again, as the content moves with each drag. The limit of 30 ends a chase
    // that gets nowhere, and node turns null if the scene drops it on the way.
    for (int drags = 0; drags < 30 && node && !reachablePoint(node); ++drags) {
        Ref<ScrollView> view = node->above<ScrollView>();
        Float2 way;
        // Climbs past views whose window already holds the node's middle, to the nearest one that
        // hides it. This way an outer list is scrolled when the inner one is fine.
        for (; view; view = view->node()->parent() ? view->node()->parent()->above<ScrollView>() : nullptr) {
            const engine::Rect window = view->node()->worldRect();
            way = window.center() - node->worldRect().center();
            // One drag goes 200 units at most, so a node 500 units off takes about three: 200, 200
            // and 100.
            way = {view->horizontal ? std::clamp(way.x, -200.0f, 200.0f) : 0,
                   view->vertical ? std::clamp(way.y, -200.0f, 200.0f) : 0};
            if (!contains(view->node(), screenPoint(node))) break;
        }
        if (!view || length(way) < 15) return;
        drag(view->node(), way);
    }
}

void Robot::tap(Ref<Node> node) {
    if (!node) fail("there is nothing to tap");
    // Taken before scrolling, because the node may be gone afterwards and the message still needs
    // its path.
    const std::string path = pathOf(node);
    if (!node->activeInScene()) fail(path + " is hidden");
    bringIntoView(node);
    if (!node || !reachablePoint(node)) {
        const auto found = node ? engine::hits(screenPoint(node)) : std::vector<engine::Hit>();
        fail(path + " can't be reached" + (found.empty() ? "" : ": a tap goes to " + pathOf(found.front().node)));
    }
    touch(node);
    settle();
}

// Makes no demands: an unreachable node is touched at its middle. Press and release each get a
// frame, so the game sees them one after the other.
void Robot::touch(Ref<Node> node) {
    const Float2 point = reachablePoint(node).value_or(screenPoint(node));
    for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended}) {
        engine::input().touch(0, point, phase);
        frame();
    }
}

void Robot::tapText(std::string_view words_or_key) {
    const std::string words = wordsOf(words_or_key);
    // A label that says exactly the words wins over one that merely contains them: "Battle" is not
    // lost to an earlier "Battles".
    for (const bool exactly : {true, false})
        for (const Ref<Text>& label : labelsInPicture()) {
            const bool fits = exactly ? label->text == words : label->text.find(words) != words.npos;
            if (fits && engine::answering(label->node()) && reachablePoint(label->node())) return tap(label->node());
        }
    fail("nothing to tap says \"" + words + "\"");
}

void Robot::drag(Ref<Node> node, Float2 way) {
    constexpr int moves = 8, rests = 4;  // a finger that has come to rest flings nothing
    const Float2 from = screenPoint(node), pixels = way * engine::pixelsPerUnit();
    engine::input().touch(0, from, engine::TouchPhase::began);
    frame();
    // The way is split evenly over the frames: 160 pixels become eight steps of 20.
    for (int move = 1; move <= moves; ++move) {
        engine::input().touch(0, from + pixels * (static_cast<float>(move) / moves), engine::TouchPhase::moved);
        frame();
    }
    for (int rest = 0; rest < rests; ++rest) frame();
    engine::input().touch(0, from + pixels, engine::TouchPhase::ended);
    settle();
}

void Robot::drag(Ref<Node> from, Ref<Node> to) {
    drag(from, to->worldRect().center() - from->worldRect().center());
}

void Robot::turnWheel(Ref<Node> node, int lines) {
    for (int line = 0; line < lines; ++line) {
        engine::input().wheel(screenPoint(node), {0, -1});
        frame();
    }
    settle();
}

void Robot::type(const std::string& text) {
    if (!engine::input().focus()) fail("nothing listens to the keyboard");
    engine::input().type(text);
    settle();
}

void Robot::press(const std::string& key) {
    engine::pressKey(key);
    settle();
}

void Robot::confirm() {
    if (!UIPopupRoot::newest()) fail("there is no box to confirm");
    tap(UIPopupRoot::newest()->buttons[2]);
}

void Robot::refuse() {
    if (!UIPopupRoot::newest()) fail("there is no box to refuse");
    tap(UIPopupRoot::newest()->buttons[1]);
}

// ---- eyes

std::vector<std::string> Robot::texts() const {
    std::vector<std::string> found;
    for (const Ref<Text>& label : labelsInPicture()) found.push_back(label->text);
    return found;
}

bool Robot::sees(std::string_view words_or_key) const {
    const std::string words = wordsOf(words_or_key);
    // The words must stand within a single label. A label covered by a box still counts, since
    // only its middle has to be on the screen.
    return std::ranges::any_of(texts(), [&](const std::string& text) { return text.find(words) != text.npos; });
}

}  // namespace tarnhold::robot
