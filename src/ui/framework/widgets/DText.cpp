/*
 * Keeps texts up to date with the language and shortens those that are too long. DText compares
 * its own revision with the shared counter in each frame, while TruncateText compares its text and
 * size with those of its last cut.
 */
#include "ui/framework/widgets/DText.h"

#include <vector>

#include "engine/objects/Node.h"

namespace tarnhold {

void DText::SetUIString(std::string_view new_key) {
    setKey(std::string(new_key));
}

void DText::SetString(std::string written) {
    key.clear();
    text = std::move(written);
}

void DText::RefreshText() {
    translate();
}

void DText::onEnabled() {
    Text::onEnabled();
    onFrame();
}

void DText::onFrame() {
    // A text that was disabled during a change still holds the old number, so it catches up in
    // onEnabled.
    if (std::exchange(_revision, RefString_Revision) == RefString_Revision) return;
    RefreshText();
    on_change_language();
}

void TruncateText::OrginText(std::string whole) {
    _whole = std::move(whole);
    cut();
}

void TruncateText::onLateFrame() {
    // A text that differs from the last cut was written from outside, and becomes the new whole.
    if (text != _shown) return OrginText(text);
    if (node()->size() != _room) cut();
}

bool TruncateText::fits() const {
    return wrap ? preferredHeight() <= _room.y || preferredWidth() <= _room.x : preferredWidth() <= _room.x;
}

// The longest beginning that fits, in whole letters.
void TruncateText::cut() {
    _room = node()->size();
    text = _whole;
    if (!fits()) {
        std::vector<std::size_t> letters;
        // Bytes of the form 10xxxxxx continue a UTF-8 letter, so only the starts of letters become
        // possible ends.
        for (std::size_t at = 0; at < _whole.size(); ++at)
            if ((_whole[at] & 0xC0) != 0x80) letters.push_back(at);
        const auto write = [&](std::size_t end) { text = _whole.substr(0, end) + "…"; };
        // A binary search, which relies on longer beginnings not fitting once a shorter one
        // doesn't. Each probe writes the text in order to measure it.
        const auto too_long = std::partition_point(letters.begin(), letters.end(), [&](std::size_t end) {
            write(end);
            return fits();
        });
        // The last probe may have been one that was too long, so the best is written again. If not
        // even one letter fits, "…" stands alone.
        write(too_long == letters.begin() ? 0 : too_long[-1]);
    }
    _shown = text;
}

}  // namespace tarnhold
