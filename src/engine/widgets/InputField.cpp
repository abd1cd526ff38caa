/*
 * Holds the text that a person writes and draws it with caret, mark and placeholder. Whatever
 * changes the text ends in setSilently, which cleans and cuts it and shows it again; set also
 * tells the listeners. Typed letters pass through write and the validator first, while unfinished
 * ones wait in `_composed` and join the text only when written. The marked state lasts until the
 * next letter, deletion, second tap or end of writing.
 */
#include "engine/widgets/InputField.h"

#include <cmath>

#include "core/text/Text.h"
#include "engine/device/Device.h"
#include "engine/loop/Clocks.h"
#include "engine/objects/Node.h"
#include "engine/text/Translator.h"
#include "engine/widgets/Text.h"

namespace tarnhold::engine {

void InputField::onLoaded() {
    if (!target) target = backing("well", Color::fromBytes(52, 68, 90), 6);
    if (!shown) {
        const Ref<Node> node = Node::make("text", this->node());
        node->setAnchors({0, 0}, {1, 1});
        const float margin = several_lines ? 8 : 2;
        node->setOffsets({8, margin}, {-8, -margin});
        shown = node->add<Text>();
        shown->align = several_lines ? Align::upperLeft : Align::middleLeft;
        shown->wrap = several_lines;
        shown->font = 1;
        shown->size = 15;
        // What a person types must appear as typed, and not be read as markup.
        shown->markup = false;
    }
    // Text that came with the scene is cleaned and cut to the limit like any other.
    setSilently(text);
}

namespace {

// Half of a pair at the end is no letter.
std::string withoutHalf(std::u16string units) {
    if (!units.empty() && (units.back() & 0xFC00) == 0xD800) units.pop_back();
    return fromUtf16(units);
}

}  // namespace

// The typed units that may stand behind the text.
std::string InputField::accepted(const std::string& before, const std::string& typed) const {
    std::u16string units = toUtf16(before);
    for (char16_t unit : toUtf16(typed)) {
        // A pair may be split here: with a limit of 5 and 4 units present, its first half still
        // fits and the second doesn't. The half is then dropped at the end.
        if (limit > 0 && units.size() >= static_cast<std::size_t>(limit)) break;
        if ((unit == u'\n' || unit == u'\r') && !several_lines) continue;
        // The validator sees the text as it grows, with the units accepted so far.
        if (validator) unit = validator(fromUtf16(units), unit);
        if (unit != 0) units += unit;
    }
    return withoutHalf(std::move(units));
}

void InputField::set(const std::string& written) {
    const std::string before = text;
    setSilently(written);
    // Compared after cleaning and cutting, so a text that ends up the same tells nobody.
    if (text == before) return;
    changed(text);
    callPresses(text);
}

void InputField::setSilently(const std::string& written) {
    text = cleanUtf8(written);
    if (limit > 0 && utf16Length(text) > static_cast<std::size_t>(limit))
        text = withoutHalf(toUtf16(text).substr(0, static_cast<std::size_t>(limit)));
    show();
}

void InputField::select() {
    if (usable() && !read_only) input().setFocus(this);
}

void InputField::selectAll() {
    select();
    // Stays false when the focus was refused.
    _marked = _newly_marked = selected();
    show();
}

bool InputField::selected() const {
    return input().focus().get() == this;
}

void InputField::pointerClick(const Pointer& pointer) {
    if (!pointer.interactable) return;
    // The first tap after selectAll uses up `_newly_marked` and keeps the mark; the second finds
    // it false and clears the mark.
    _marked = std::exchange(_newly_marked, false);
    select();
}

void InputField::write(const std::string& typed) {
    _composed.clear();
    if (usable() && !read_only) set(accepted(takeMark() ? "" : text, typed));
}

void InputField::compose(const std::string& unfinished) {
    if (!usable() || read_only) return;
    _composed = unfinished;
    show();
}

void InputField::takeKeys() {
    if (keyPressed("Backspace") && !text.empty() && usable() && !read_only) {
        std::u16string units = toUtf16(text);
        const bool pair = units.size() > 1 && (units.back() & 0xFC00) == 0xDC00;
        // A marked text goes as a whole. Otherwise one letter goes, which is two units when it is
        // a pair.
        units.resize(takeMark() ? 0 : units.size() - (pair ? 2 : 1));
        set(fromUtf16(units));
    }
    if (!keyPressed("Return")) return;
    if (several_lines)
        write("\n");
    else
        input().setFocus(nullptr);
}

bool InputField::takeMark() {
    _newly_marked = false;
    return std::exchange(_marked, false);
}

void InputField::endWriting() {
    // The exchange hands over a string of its own: write clears `_composed` before it reads its
    // argument.
    if (!_composed.empty()) write(std::exchange(_composed, {}));  // as it stands, since nobody will finish it
    takeMark();
    show();
    ended(text);
}

void InputField::onLateFrame() {
    Control::onLateFrame();
    if (shown) shown->clip = shown->node()->rect();
    // Seen for the first 0.6 of each second. The text is built again only when this changes.
    const bool caret = selected() && std::fmod(realNow(), 1.0) < 0.6;
    if (caret == _caret) return;
    _caret = caret;
    show();
}

void InputField::show() {
    if (!shown) return;
    const bool empty = text.empty() && !selected();
    // Unfinished letters will replace a marked text, so it is hidden already.
    const std::string written = (_marked && !_composed.empty() ? "" : text) + _composed;
    std::string visible = written;
    if (secret) {
        visible.clear();
        for (std::size_t i = utf16Length(written); i > 0; --i) visible += "\xE2\x80\xA2";
    }
    shown->color = empty ? Color{0.6f, 0.65f, 0.7f, 1} : _marked ? Color{0.55f, 0.8f, 1, 1} : Color();
    shown->text =
        empty ? (placeholder_key.empty() ? placeholder : translated(placeholder_key)) : visible + (_caret ? "|" : "");
    if (!selected() || several_lines) return;
    // while writing, one sees the end of a long line
    while (!visible.empty() && shown->preferredWidth() > shown->node()->size().x) {
        // Takes one whole letter from the front, with the bytes that continue it. Only the visible
        // copy gets shorter.
        do visible.erase(0, 1);
        while (!visible.empty() && (visible[0] & 0xC0) == 0x80);
        shown->text = visible + (_caret ? "|" : "");
    }
}

}  // namespace tarnhold::engine
