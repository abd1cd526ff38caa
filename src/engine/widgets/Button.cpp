/*
 * Turns presses and drags into clicks, switched marks and slider values. On loading, each control
 * builds only the parts that the scene hasn't given it, then brings its picture in line with its
 * value. Toggle and Slider change through set(), which stores and shows the value by setSilently()
 * before it tells the listeners, so these find the new state in place; an unchanged value tells
 * nobody.
 */
#include "engine/widgets/Button.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Node.h"
#include "engine/picture/Screen.h"
#include "engine/sound/Sound.h"
#include "engine/widgets/Image.h"

namespace tarnhold::engine {
namespace {

constexpr float largest_shrinking = 430;  // what is wider or higher is a backdrop that takes taps
constexpr Color ink_color = Color::fromBytes(28, 27, 46);
constexpr Color button_color = Color::fromBytes(58, 110, 165), field_color = Color::fromBytes(52, 68, 90),
                accent_color = Color::fromBytes(255, 200, 90), knob_color = Color::fromBytes(240, 244, 250);

// A child over the whole node, less a border.
Ref<Node> cover(Ref<Node> node, std::string name, float border) {
    const Ref<Node> child = Node::make(std::move(name), node);
    child->setAnchors({0, 0}, {1, 1});
    child->setOffsets({border, border}, {-border, -border});
    return child;
}

Ref<Image> coverImage(Ref<Node> node, std::string name, float border, const char* frame, Color color, float round) {
    const Ref<Image> image = cover(node, std::move(name), border)->add<Image>();
    image->dress(frame, color, round);
    return image;
}

}  // namespace

void Button::onLoaded() {
    if (!target) target = backing("button", button_color, 8);
    // A button without words gets no text child. If both are given, the key wins over the label.
    if (label.empty() && key.empty()) return;
    if (!label_text) {
        label_text = cover(node(), "label", 4)->add<Text>();
        label_text->best_fit = true;
        label_text->largest = 16;
        label_text->font = 1;
        label_text->outline = true;
        label_text->outline_color = ink_color;
        label_text->shadow = 1;
    }
    if (key.empty())
        label_text->text = label;
    else
        label_text->setKey(key);
}

void Button::onDisabled() {
    Control::onDisabled();
    springBack();
}

void Button::pointerDown(const Pointer& pointer) {
    Control::pointerDown(pointer);
    const Float2 size = node()->size();
    // _rest_scale is also the sign that the button is down: a second press must not take the
    // shrunken scale for the resting one.
    if (_rest_scale || !pointer.interactable || !usable() || std::max(size.x, size.y) > largest_shrinking) return;
    _rest_scale = node()->scale();
    node()->setScale(*_rest_scale * press_scale);
}

void Button::pointerUp(const Pointer& pointer) {
    Control::pointerUp(pointer);
    springBack();
}

// A scale that somebody has set meanwhile stays.
void Button::springBack() {
    // Emptied first, so that being disabled after the release does nothing more. Comparing floats
    // exactly works because pointerDown set the very same product.
    const auto rest = std::exchange(_rest_scale, {});
    if (rest && node() && node()->scale() == *rest * press_scale) node()->setScale(*rest);
}

void Button::pointerClick(const Pointer& pointer) {
    if (!pointer.interactable || !usable()) return;
    // The sound is asked for after the handlers, so that one they have started can be noticed.
    click();
    // its handler may have played the same
    if (!engine::sound().playingGroup(sound)) engine::sound().playGroup(sound);
}

void Button::click() {
    clicks();
    callPresses({});
}

void Toggle::onLoaded() {
    if (!target) target = backing("checkbox", field_color, 6);
    if (!mark) mark = coverImage(node(), "mark", 4, "check", accent_color, 4);
    setSilently(on);
}

void Toggle::pointerClick(const Pointer& pointer) {
    if (pointer.interactable && usable()) set(!on);
}

void Toggle::set(bool value) {
    if (value == on) return;
    setSilently(value);
    changed(on);
    callPresses(on);
}

void Toggle::setSilently(bool value) {
    on = value;
    if (mark) mark->setEnabled(on);
}

void Slider::onLoaded() {
    if (!target) target = backing("well", field_color, 6);
    if (shows_only) target->touchable = false;
    if (!fill) {
        fill = coverImage(node(), "fill", 3, "gauge:gold", accent_color, 4)->node();
        fill->get<Image>()->touchable = false;
    }
    if (!handle && !shows_only) {
        handle = Node::make("handle", node());
        handle->setSize({18, node()->size().y + 4});
        const Ref<Image> knob = handle->add<Image>();
        knob->dress("button:cream", knob_color, 9);
        knob->touchable = false;
    }
    // Brings a loaded value into the range and places fill and handle, without telling the
    // listeners.
    setRange(min, max);
}

void Slider::setRange(float minimum, float maximum) {
    min = minimum;
    // std::clamp needs min <= max. A range given as 5 to 3 becomes 5 to 5, and share() is then 0.
    max = std::max(minimum, maximum);
    setSilently(value);
}

void Slider::set(float number) {
    const float before = value;
    setSilently(number);
    // Compared after rounding and clamping: with whole numbers, a drag from 3 to 3.4 is no change.
    if (value == before) return;
    changed(value);
    callPresses(value);
}

void Slider::setSilently(float number) {
    if (whole_numbers) number = std::round(number);
    // NaN would pass through the clamp, so it becomes min. Clamping comes after rounding: in a
    // range up to 2.5, 2.6 is rounded to 3 and ends at 2.5.
    value = std::clamp(std::isnan(number) ? min : number, min, max);
    show();
}

float Slider::share() const {
    return max > min ? (value - min) / (max - min) : 0;
}

void Slider::show() {
    const float at = share();
    if (fill) {
        fill->setAnchors({0, 0}, {at, 1});
        fill->setActive(at > 0);
    }
    if (!handle) return;
    // Anchor and pivot move together: at 0 the left edges of handle and slider meet, at 1 the
    // right ones.
    handle->setAnchors({at, 0.5f}, {at, 0.5f});
    handle->setPivot({at, 0.5f});  // it never leaves the slider
}

void Slider::pointerDown(const Pointer& pointer) {
    Control::pointerDown(pointer);
    // Kept before follow() changes the value, since a drag that turns out to scroll goes back to
    // it.
    _before = value;
    follow(pointer);
}

// A player who scrolls the list around it doesn't mean the slider.
void Slider::pointerDrag(const Pointer& pointer) {
    if (pointer.scrolls)
        set(_before);
    else
        follow(pointer);
}

bool Slider::takesDrag(Float2 direction) const {
    // Only a drag at least as wide as it is high belongs to the slider.
    return interactable && !shows_only && std::abs(direction.x) >= std::abs(direction.y);
}

void Slider::follow(const Pointer& pointer) {
    const Rect rect = node()->rect();
    // An empty width would divide by zero. With low.x at -50 and a width of 200, a pointer at 50
    // gives 0.5.
    if (pointer.interactable && usable() && !shows_only && rect.width() > 0)
        setShare((toLocal(node(), pointer.position).x - rect.low.x) / rect.width());
}

}  // namespace tarnhold::engine
