/*
 * Turns reports of fingers, mouse and keys into calls to the components they are meant for. touch,
 * type and compose only store what comes in, and frame works it off; wheel acts at once. A finger
 * that goes down becomes a Press, which remembers the node that answers and, once the finger has
 * moved far enough, the scroll view that follows it, until release ends it and perhaps clicks.
 * _pointer is set before the components are called, so that pointer() tells them of the finger at
 * hand. Those calls may change nodes and lists, hence the copies and repeated checks.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Device.h"
#include "engine/loop/Guard.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/ScrollView.h"

namespace tarnhold::engine {
namespace {

// A finger that moves further than this, in canvas units, drags; it no longer clicks what lies in a scroll view.
constexpr float click_range = 10;
// A turn of 2 lines asks the view to scroll by 120, with the sign reversed.
constexpr float wheel_line = 60;
constexpr double double_tap_seconds = 0.3, tapping_seconds = 1;
constexpr float double_tap_range = 20;  // in canvas units

// Event is the index into both arrays, so the three lists must keep the same order.
constexpr std::string_view pointer_events[]{"OnPointerDown", "OnDrag", "OnPointerUp", "OnClick"};
constexpr void (PointerTarget::* pointer_calls[])(const Pointer&){
    &PointerTarget::pointerDown, &PointerTarget::pointerDrag, &PointerTarget::pointerUp, &PointerTarget::pointerClick};
enum Event { down, dragged, up, clicked };

bool isOver(const Touch& touch) {
    return touch.phase == TouchPhase::ended || touch.phase == TouchPhase::cancelled;
}

// Either way of listening counts: the PointerTarget interface, or an operation of the type under
// one of the event names.
bool answers(const Component& component) {
    if (!component.active()) return false;
    if (dynamic_cast<const PointerTarget*>(&component)) return true;
    return std::any_of(std::begin(pointer_events), std::end(pointer_events),
                       [&](std::string_view event) { return component.type().findCall(event) != nullptr; });
}

// To all components of the node, in their order.
void tell(Ref<Node> node, Event event, const Pointer& pointer) {
    if (!node) return;
    for (const auto& component : node->components()) {
        if (!component || !component->active()) continue;
        const std::string_view name = pointer_events[event];
        guard(*component, name, [&] {
            if (auto* target = dynamic_cast<PointerTarget*>(component.get())) (target->*pointer_calls[event])(pointer);
            // Checked again, since the call before may have removed the component.
            const Operation* call = component ? component->type().findCall(name) : nullptr;
            if (call) call->call(*component, {});
        });
    }
}

bool takesDrag(Ref<Node> node, Float2 way) {
    if (!node) return false;
    for (const auto& component : node->components()) {
        const auto* target = dynamic_cast<const PointerTarget*>(component.get());
        if (target && component->active() && target->takesDrag(way)) return true;
    }
    return false;
}

// Searches from the node upwards, so the innermost active view that scrolls along this way wins.
Ref<ScrollView> scrollViewAbove(Ref<Node> node, Float2 way) {
    for (; node; node = node->parent())
        for (const auto& component : node->components())
            if (const auto view = component.as<ScrollView>(); view && view->active() && view->scrollsAlong(way))
                return view;
    return {};
}

}  // namespace

void Input::touch(int id, Float2 position, TouchPhase phase, bool is_mouse) {
    _reports.push_back({id, position, phase, is_mouse});
}

void Input::type(std::string text) {
    _typed.push_back(std::move(text));
}

void Input::compose(std::string text) {
    // Replaces what was composed before in this frame, while typed texts queue up.
    _composed = std::move(text);
}

void Input::wheel(Float2 position, Float2 lines) {
    const auto under = hits(position);
    if (under.empty()) return;
    // one that is at its end leaves it to the next around it
    auto view = scrollViewAbove(under.front().node, lines);
    while (view && !view->scrollBy(lines * -wheel_line)) view = scrollViewAbove(view->node()->parent(), lines);
}

// Touches come first, since they may move the focus, and the text then goes to the field that has
// it afterwards. Text without a focused field is dropped.
void Input::frame() {
    takeReports();
    if (_focus && !_focus->active()) setFocus(nullptr);
    // The list is emptied before the writing, and the focus checked for each text, since a write
    // may change it.
    for (const std::string& text : std::exchange(_typed, {}))
        if (_focus) guard(*_focus, "write", [&] { _focus->write(text); });
    if (const auto composed = std::exchange(_composed, {}); composed && _focus) _focus->compose(*composed);
    if (_focus) guard(*_focus, "keys", [&] { _focus->takeKeys(); });
}

// One beginning or end a finger and frame, so that nobody misses a short tap.
void Input::takeReports() {
    // A touch that ended stays listed until the next frame, so that whoever asks for touches sees
    // its end.
    std::erase_if(_touches, isOver);
    for (Touch& touch : _touches) touch.phase = TouchPhase::stationary;
    _mouse.pressed = _mouse.released = false;

    std::vector<int> changed;
    std::deque<Report> later;
    for (const Report& report : std::exchange(_reports, {})) {
        // If a finger goes down and up within one frame, the end waits for the next. Moves don't
        // hold back what follows, so two moves and an end are taken together.
        const bool waits = std::find(changed.begin(), changed.end(), report.id) != changed.end();
        if (waits) {
            later.push_back(report);
            continue;
        }
        if (report.phase != TouchPhase::moved) changed.push_back(report.id);
        takeReport(report);
    }
    // In front of what came in meanwhile, so that the reports of a finger keep their order.
    _reports.insert(_reports.begin(), later.begin(), later.end());
}

void Input::takeReport(const Report& report) {
    if (report.is_mouse) {
        _mouse.position = report.position;
        if (report.phase == TouchPhase::began) _mouse.pressed = _mouse.held = true;
        if (report.phase == TouchPhase::ended || report.phase == TouchPhase::cancelled) {
            _mouse.released = true;
            _mouse.held = false;
        }
    }
    const auto at = std::find_if(_touches.begin(), _touches.end(), [&](const Touch& t) { return t.id == report.id; });
    if (report.phase == TouchPhase::began) {
        const bool is_down = std::any_of(_touches.begin(), _touches.end(), [](const Touch& t) { return !isOver(t); });
        // A finger turned away here gets no Touch, so its later moves and its end are dropped
        // below as well.
        if (at != _touches.end() || (is_down && !deviceSettings().multi_touch)) return;
        _touches.push_back({report.id, report.position, report.phase});
        press(_touches.back());
        return;
    }
    if (at == _touches.end()) return;  // a mouse that moves without its button, or a finger that doesn't count
    // A move to the same place leaves the touch stationary.
    if (report.phase != TouchPhase::moved || !(at->position == report.position)) at->phase = report.phase;
    at->position = report.position;

    const auto pressed = std::find_if(_presses.begin(), _presses.end(),
                                      [&](const Press& press) { return press.pointer.touch == report.id; });
    if (pressed == _presses.end()) return;
    if (report.phase == TouchPhase::moved) {
        drag(*pressed, report.position);
    } else {
        // a swift finger leaves the glass elsewhere than it was last seen
        if (report.phase == TouchPhase::ended && !(report.position == pressed->pointer.position))
            drag(*pressed, report.position);
        const Press press = *pressed;
        // Gone from the list before release calls components, which work with the copy.
        _presses.erase(pressed);
        release(press, report.phase == TouchPhase::cancelled);
    }
}

void Input::press(const Touch& touch) {
    const std::vector<Hit> under = hits(touch.position);
    Press press;
    // With nothing under the finger, the pointer counts as interactable.
    press.pointer = {touch.id, touch.position, touch.position, {}, under.empty() || under.front().interactable};
    if (!under.empty()) press.hit = under.front().node;
    // For a label in a button, hit is the label; node is the button if the label itself doesn't
    // answer.
    press.node = answering(press.hit);
    press.pointer.second = followsClick(touch.position);
    // A double tap is meant for what took its first tap. What has appeared there since doesn't get the second one, nor
    // those that still follow where somebody taps on and on; a list follows the finger.
    const bool is_stray = press.pointer.second && press.node != _last_click.node;
    if (is_stray) {
        press.node = nullptr;
        // Each stray tap extends the wait, though not beyond tapping_seconds after the click:
        // after a click at 0, taps at 0.2, 0.4, 0.6 and 0.8 are all stray, and one at 1.1 counts
        // again.
        _last_click.last_tap = realNow();
    }
    press.inside = press.hit ? press.hit->above<ScrollView>() : nullptr;
    // Even for a stray tap, a touch halts the list under it.
    if (press.inside) press.inside->stop();
    // A press elsewhere ends the writing, but a stray one leaves the focus alone.
    if (_focus && !is_stray && press.node != _focus->node()) setFocus(nullptr);
    _pointer = press.pointer;
    _presses.push_back(press);
    tell(press.node, down, press.pointer);
}

void Input::drag(Press& press, Float2 position) {
    // Positions are in pixels and `moved` in canvas units: at 2 pixels per unit, 30 pixels are 15.
    press.pointer.moved = (position - press.pointer.position) * (1 / pixelsPerUnit());
    press.pointer.position = position;
    if (!press.decided) decide(press);
    press.pointer.scrolls = press.scrolls != nullptr;
    _pointer = press.pointer;
    const Press now = press;  // the list of presses may change below
    if (now.scrolls) guard(*now.scrolls, "drag", [&] { now.scrolls->drag(now.pointer.moved); });
    tell(now.node, dragged, now.pointer);
}

// Once the finger has clearly moved: the nearest scroll view of that direction follows it.
void Input::decide(Press& press) {
    const Float2 way = (press.pointer.position - press.pointer.start) * (1 / pixelsPerUnit());
    if (length(way) < click_range) return;
    // Settled once for the whole press, so a later turn of the finger doesn't switch to another
    // view.
    press.decided = true;
    if (!press.hit || takesDrag(press.node, way)) return;
    // Stays the choice if the content of every view on the way up fits.
    press.scrolls = scrollViewAbove(press.hit, way);
    // one with nothing to scroll leaves it to the next around it
    for (auto view = press.scrolls; view; view = scrollViewAbove(view->node()->parent(), way)) {
        if (view->fits(way)) continue;
        press.scrolls = view;
        break;
    }
    if (!press.scrolls) return;
    // The whole way so far, so that the view catches up with the finger: after three moves of 4
    // units, the first drag is by 12.
    press.pointer.moved = way;
    const auto view = press.scrolls;
    guard(*view, "beginDrag", [&] { view->beginDrag(); });
}

void Input::release(Press press, bool cancelled) {
    _pointer = press.pointer;
    if (press.scrolls) guard(*press.scrolls, "endDrag", [&] { press.scrolls->endDrag(); });
    tell(press.node, up, press.pointer);
    // Within a scroll view, a finger that went beyond click_range doesn't click, even if it came
    // back. Elsewhere it may wander, as long as it ends on the same node.
    if (cancelled || !press.node || (press.inside && press.decided)) return;
    // Looked up anew, since the finger may have left and the calls above may have changed what
    // lies there.
    const std::vector<Hit> under = hits(press.pointer.position);
    if (under.empty() || answering(under.front().node) != press.node) return;
    press.pointer.interactable = under.front().interactable;
    _pointer = press.pointer;
    // Noted before the call, so that a screen opened by this click is already guarded from a
    // second tap.
    _last_click = {press.node, press.pointer.position, realNow(), realNow()};
    tell(press.node, clicked, press.pointer);
    _pointer.second = false;  // what is called later isn't by this tap
}

// The click may have come early in a slow frame, as one that opens a screen.
bool Input::followsClick(Float2 position) const {
    // Counts from the start of the last frame: if that took 0.5 seconds, a tap seen 0.5 after the
    // click still follows it.
    const double time = realNow() - realDelta();
    return time < _last_click.last_tap + double_tap_seconds && time < _last_click.time + tapping_seconds &&
           length(position - _last_click.position) < double_tap_range * pixelsPerUnit();
}

Ref<InputField> Input::focus() const {
    return _focus;
}

void Input::setFocus(Ref<InputField> field) {
    if (field == _focus) return;
    // Switched before the old field hears of it, so that focus() already gives the new one during
    // endWriting.
    const Ref<InputField> before = std::exchange(_focus, field);
    if (before) guard(*before, "end", [&] { before->endWriting(); });
}

// The node itself comes first, then its parents; an empty Ref means that nobody on the way
// answers.
Ref<Node> answering(Ref<Node> node) {
    for (; node; node = node->parent())
        for (const auto& component : node->components())
            if (answers(*component)) return node;
    return {};
}

// Belongs to the current Loop, and so does what the functions below return by reference: it
// changes with later frames.
Input& input() {
    return Loop::current().input;
}
const std::vector<Touch>& touches() {
    return input()._touches;
}
const Mouse& mouse() {
    return input()._mouse;
}
const Pointer& pointer() {
    return input()._pointer;
}

}  // namespace tarnhold::engine
