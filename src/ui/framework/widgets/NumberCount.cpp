/*
 * Moves a number evenly from start to target and writes it into the text at each frame. A count
 * that runs out calls back, while one that is stopped or disabled jumps to its target silently.
 */
#include "ui/framework/widgets/NumberCount.h"

#include "engine/loop/Clocks.h"
#include "engine/widgets/Text.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

Ref<NumberCount> NumberCount::of(Ref<Text> text) {
    return text->node()->getOrAdd<NumberCount>();
}

void NumberCount::onLoaded() {
    node()->getOrAdd<Text>();
}

void NumberCount::begin(Count count) {
    if (!active()) return;
    _count = std::move(count);
    _counting = true;
    _began = engine::now();
    show(_count.start);
}

void NumberCount::onFrame() {
    if (!_counting) return;
    const double passed = engine::now() - _began;
    // The small margin lets a frame that falls just short by rounding finish the count. It also
    // sends a duration of 0 straight to the end, before the division.
    if (passed < duration - 1e-6) return show(_count.start + (_count.target - _count.start) * passed / duration);
    // Taken out first because StopCount clears it, and called last so that it can start another
    // count.
    const auto done = std::move(_count.done);
    StopCount();
    if (done) done();
}

void NumberCount::StopCount() {
    if (!std::exchange(_counting, false)) return;
    _count.done = nullptr;
    show(_count.target);
}

void NumberCount::show(double value) {
    // Whole counts drop the fraction: from 0 to 10 in one second, 3 is shown after 0.35 seconds.
    cur = _count.whole ? std::trunc(value) : value;
    const Ref<Text> text = node()->get<Text>();
    if (!text) return;
    const std::string number = _count.whole ? numberText(static_cast<std::int64_t>(cur), _count.number_format)
                                            : numberText(static_cast<float>(cur), _count.number_format);
    text->text = _count.text_format.empty() ? number : StringManager::format(_count.text_format, {number});
}

}  // namespace tarnhold
