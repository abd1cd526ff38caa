/*
 * Lets the random player run in a forked child while the parent waits, so that a crash of the
 * player still ends in a report. The command line becomes Options; an Outcome in shared memory
 * takes the trail and the counts from the child, and the parent reads them once waitpid has
 * returned. The exit code is 0 without faults, 1 with some, and 2 when the options can't be read
 * or the setup fails.
 */
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <charconv>
#include <cstdio>
#include <cstring>

#include "monkey/Monkey.h"

using namespace tarnhold;
using monkey::Settings;

namespace {

constexpr const char* usage =
    "Usage: ./run monkey [--seed N] [--actions N] [--account new|advanced] [--faults] [--out FOLDER] [--screens]\n"
    "Taps, drags and types at random, and tells what breaks, with the last actions and a picture (in build/monkey).\n"
    "  --faults    requests also fail, stall or lose their answer, sessions end, and the battle link is cut\n"
    "  --screens   lists the screens that were reached, and those that could have been\n";

struct Options : Settings {
    bool lists_screens = false, help = false;
};

// The number must fill the whole word: for "12x" from_chars stops at the x, short of the end, and
// the word is refused.
bool readNumber(std::string_view text, int& number) {
    return !text.empty() && std::from_chars(text.begin(), text.end(), number).ptr == text.end();
}

std::optional<Options> readOptions(std::span<char*> words) {
    Options options;
    for (std::size_t at = 0; at < words.size(); ++at) {
        const std::string_view word = words[at];
        if (word == "--faults" || word == "--screens" || word == "--help") {
            (word == "--faults" ? options.faults : word == "--screens" ? options.lists_screens : options.help) = true;
            continue;
        }
        // A missing value reads as an empty one, which no branch below accepts, so "--seed" as the
        // last word gives nullopt.
        const std::string_view value = ++at < words.size() ? words[at] : "";
        if (word == "--account" && (value == "new" || value == "advanced"))
            options.account = value == "new" ? robot::Account::first_start : robot::Account::advanced;
        else if (word == "--out" && !value.empty())
            options.folder = value;
        else if (!(word == "--seed" && readNumber(value, options.seed)) &&
                 !(word == "--actions" && readNumber(value, options.actions)))
            return std::nullopt;
    }
    return options;
}

// What the playing process leaves for the one that watches it.
struct Outcome {
    // Keeps its texts in arrays of its own, not behind pointers, so the parent can read what the
    // child wrote.
    monkey::Trail trail;
    std::size_t screens = 0, faults = 0;
};

void play(const Options& options, Outcome& outcome) {
    monkey::Monkey monkey(options, outcome.trail);
    monkey.on_fault = [&](const std::string& report) {
        outcome.faults = monkey.faults().size();
        std::printf("FAULT %s", report.c_str());
        // Text still in the buffer would be lost if the player crashed later.
        std::fflush(stdout);
    };
    monkey.play();
    // Set once play has returned, so after a crash the summary tells 0 screens.
    outcome.screens = monkey.screens().size();
    if (!options.lists_screens) return;
    for (const std::string& screen : monkey.screens()) std::printf("reached %s\n", screen.c_str());
    for (const std::string& screen : monkey.missedScreens()) std::printf("missed %s\n", screen.c_str());
}

}  // namespace

int main(int count, char** arguments) {
    const std::optional<Options> options = readOptions({arguments + 1, arguments + count});
    if (!options) return std::fputs(usage, stderr), 2;
    if (options->help) return std::fputs(usage, stdout), 0;

    void* shared = mmap(nullptr, sizeof(Outcome), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    // The Outcome must be built before the fork: both processes then use the one object in the
    // shared pages.
    const pid_t player = shared == MAP_FAILED ? -1 : (new (shared) Outcome, fork());
    if (player < 0) return std::perror("monkey"), 2;
    Outcome& outcome = *static_cast<Outcome*>(shared);
    if (player == 0) return play(*options, outcome), 0;

    int status = 0;
    waitpid(player, &status, 0);
    // Anything but an exit with 0 adds one fault to those that on_fault counted in the child.
    if (status != 0) {
        ++outcome.faults;
        std::printf("FAULT a crash: %s\n%s", WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "see above",
                    outcome.trail.text().c_str());
    }
    std::printf("%d actions, %zu screens reached, %zu faults\n", outcome.trail.count, outcome.screens, outcome.faults);
    return outcome.faults == 0 ? 0 : 1;
}
