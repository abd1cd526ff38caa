/*
 * Plays timed subtitles and tells the caller how the intro ended. Play starts a routine that shows
 * and clears each line in turn; its last line and the skip button both lead to end.
 */
#include "ui/startup/UIIntro.h"

#include "core/codec/TableLoader.h"
#include "engine/loop/Clocks.h"
#include "engine/storage/Package.h"
#include "ui/framework/Kit.h"

namespace tarnhold {
namespace {

struct Subtitle {
    float start = 0, end = 0;  // seconds
    std::string key;
    FIELDS(Subtitle, start, end, key)
};

}  // namespace

void UIIntro::Play(std::function<void(bool skipped)> ended) {
    _ended = std::move(ended);
    txt_subtitle->text.clear();
    Show();
    start(this, tell());
}

Routine UIIntro::tell() {
    const double begun = engine::now();
    std::vector<Subtitle> lines;
    if (const auto text = engine::readPackageFile("intro.csv")) lines = TableLoader::LoadFromText<Subtitle>(*text);
    for (const Subtitle& line : lines) {
        // Measured from the common beginning, so delays do not add up: a line due at 5 seconds
        // waits 0.8 when 4.2 have passed.
        co_await Seconds{begun + line.start - engine::now()};
        txt_subtitle->text = uiText(line.key);
        co_await Seconds{begun + line.end - engine::now()};
        txt_subtitle->text.clear();
    }
    end(false);
}

void UIIntro::end(bool skipped) {
    // Taken out first, so that only the first ending reports to the caller.
    const auto ended = std::exchange(_ended, {});
    HideNLockAni();
    if (ended) ended(skipped);
}

}  // namespace tarnhold
