/*
 * Opens the wanted screens, each in a process of its own, and reports their faults, either
 * painting pictures with an index page or only timing how long the frames take. The options select
 * the entries, showGallery turns them into jobs, and runAll forks a child for each try. A child
 * hands its faults back through a file in the output folder, as it shares no memory with the
 * parent. The exit status is 0 without faults, 1 with faults, and 2 for wrong usage or an
 * exception.
 */
#include <fnmatch.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <deque>
#include <thread>

#include "engine/drawings/Drawing.h"
#include "engine/storage/Files.h"
#include "gallery/Gallery.h"
#include "refdata/text/StringManager.h"
#include "sheet/Sheet.h"

using namespace tarnhold;
namespace files = engine::files;

namespace {

constexpr const char* usage =
    "Usage: ./run gallery [--out FOLDER] [--jobs N] [--language ru] [--slower-than MS] [SCREEN...]\n"
    "Opens the screens, or those that are named ('UIGuild*'), writes their pictures and an index.html into the folder\n"
    "(build/gallery), and tells what is wrong with them. With --slower-than it only tells which of them need a longer\n"
    "frame than that each time they open; that is worth knowing of a release build, with --jobs 1.\n";
constexpr int openings_timed = 3;  // other programs may hold up one of them

struct Options {
    std::string folder = "build/gallery";
    unsigned jobs = std::max(1u, std::thread::hardware_concurrency());
    std::string language = "en";
    double slower_than = 0;  // milliseconds
    bool help = false;
    std::vector<std::string> patterns;

    // A plain name also takes in its variants after a dot: "StandInPanel" selects
    // "StandInPanel.store", but "UIAgreement" does not select "UIAgreementOption". Without
    // patterns every name is wanted.
    bool wants(const std::string& name) const {
        return patterns.empty() || std::ranges::any_of(patterns, [&](const std::string& pattern) {
                   return fnmatch(pattern.c_str(), name.c_str(), 0) == 0 || name.starts_with(pattern + ".");
               });
    }
};

// Returns nothing for an unknown option. An option that lacks its value ends there too: a final
// "--jobs" fails the size check, falls through to the test for a leading dash, and so brings up
// the usage text.
std::optional<Options> readOptions(std::span<char*> words) {
    Options options;
    for (std::size_t at = 0; at < words.size(); ++at) {
        const std::string word = words[at];
        if (word == "--out" && at + 1 < words.size())
            options.folder = words[++at];
        else if (word == "--jobs" && at + 1 < words.size())
            options.jobs = static_cast<unsigned>(std::max(1, std::atoi(words[++at])));
        else if (word == "--language" && at + 1 < words.size())
            options.language = words[++at];
        else if (word == "--slower-than" && at + 1 < words.size())
            options.slower_than = std::atof(words[++at]);
        else if (word == "--help")
            options.help = true;
        else if (word.starts_with('-'))
            return std::nullopt;
        else
            options.patterns.push_back(word);
    }
    return options;
}

// Work in a process of its own, since there is one game a process, and so that a crash is one fault among others.
struct Job {
    std::string name;
    std::function<std::vector<std::string>()> work;
    int tries = 1;  // one that ends well once has no faults
    std::vector<std::string> faults = {};
};

// Keeps up to options.jobs children running and waits for one to end whenever no more can be
// started. Only the parent changes the jobs, so the faults left in them afterwards are those of
// each job's last try.
void runAll(std::vector<Job>& jobs, const Options& options) {
    constexpr unsigned most_seconds = 300;
    const auto reportOf = [&](const Job& job) { return options.folder + "/" + job.name + ".faults"; };
    std::deque<Job*> waiting;
    for (Job& job : jobs) waiting.push_back(&job);
    std::map<pid_t, Job*> running;
    while (!waiting.empty() || !running.empty()) {
        if (!waiting.empty() && running.size() < options.jobs) {
            Job* const next = waiting.front();
            waiting.pop_front();
            const pid_t child = fork();
            if (child < 0) throw Error("no further process can be started");
            if (child == 0) {
                // A screen that hangs is killed by the alarm signal after 300 seconds, and the
                // parent then reports that signal as a fault.
                alarm(most_seconds);
                std::string report;
                // A zero byte ends each fault, so a fault may itself contain line breaks.
                for (const std::string& fault : next->work()) report += fault + '\0';
                files::write(reportOf(*next), report);
                // Leaves without running exit handlers or flushing output buffers that were copied
                // from the parent, which would otherwise be printed twice.
                _exit(0);
            }
            running[child] = next;
            continue;
        }
        int status = 0;
        // wait gives the id of whichever child ended first; extracting it from the map also frees
        // its place for the next job.
        Job& job = *running.extract(wait(&status)).mapped();
        // A child that crashed has written no report, so a missing file counts as an empty one. It
        // is removed at once, lest a later try that crashes be credited with these faults.
        const std::string report = files::read(reportOf(job)).value_or("");
        files::remove(reportOf(job));
        job.faults.clear();
        // Each zero byte ends one C string, and the next fault begins right after it. For "ab",
        // zero, "c", zero the steps start at 0 and 3, and 5 equals the size and ends the loop.
        for (std::size_t at = 0; at < report.size(); at = report.find('\0', at) + 1) job.faults.push_back(&report[at]);
        if (status != 0)
            job.faults.push_back(WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "it ended in an error");
        // Only a job that ended normally with faults is tried again; a crash counts at once. With
        // three tries, the first two faulty ones go back into the queue and the third one's faults
        // stand. One try without faults ends the matter.
        if (status == 0 && !job.faults.empty() && --job.tries > 0) {
            waiting.push_back(&job);
            continue;
        }
        for (const std::string& fault : job.faults) std::printf("%s: %s\n", job.name.c_str(), fault.c_str());
        std::fflush(stdout);
    }
}

// The game falls back to English by itself.
std::vector<std::string> inspectIn(const std::string& language, const gallery::Entry& entry,
                                   const std::string& folder) {
    std::vector<std::string> faults = inspect(entry, folder);
    if (StringManager::cur_language_postfix() != language) faults.push_back("the game isn't offered in " + language);
    return faults;
}

std::vector<std::string> timeOpening(const gallery::Entry& entry, double most) {
    const double longest = longestFrame(entry);
    // An empty list means that the opening was quick enough, which also spares the job its
    // remaining tries.
    if (longest <= most) return {};
    return {formatText("{0:!F1} ms", longest)};
}

std::vector<std::string> paintSheets(const std::string& file, std::vector<std::string> (*names_of)()) {
    constexpr std::size_t on_a_sheet = 120;
    const robot::Robot robot;
    const std::vector<std::string> names = names_of();
    // The last sheet takes what is left: 250 names make sheets 1 and 2 with 120 each and sheet 3
    // with 10.
    for (std::size_t at = 0; at < names.size(); at += on_a_sheet)
        sheet::paintSheet(std::span(names).subspan(at, std::min(on_a_sheet, names.size() - at)),
                          file + "." + std::to_string(at / on_a_sheet + 1) + ".png");
    return robot.faults();
}

// Lists every PNG found in the folder, so pictures that an earlier run left there appear as well.
// Cutting four characters removes ".png" from the caption.
void writeIndex(const std::string& folder) {
    std::string page =
        "<!doctype html><meta charset=utf-8><title>Tarnhold</title>\n"
        "<style>body{background:#1c1b2b;color:#fdf1d6;font:14px sans-serif}figure{display:inline-block;margin:8px}"
        "img{height:480px}</style>\n";
    for (const std::string& file : files::list(folder, "*.png"))
        page += "<figure><a href='" + file + "'><img loading=lazy src='" + file + "'></a><figcaption>" +
                file.substr(0, file.size() - 4) + "</figcaption></figure>\n";
    files::write(folder + "/index.html", page);
}

int showGallery(const Options& options) {
    files::createFolder(options.folder);
    // Has to be set before the jobs fork, as the children inherit it. For "ru" it becomes
    // "ru_US.UTF-8".
    setenv("LC_ALL", (options.language + "_US.UTF-8").c_str(), true);  // the device's language
    const gallery::Entries entries = gallery::allEntries();
    const bool paints = options.slower_than <= 0;
    std::vector<Job> jobs;
    // The jobs refer to these entries and to the options without copying them, so both must
    // outlive runAll.
    for (const gallery::Entry& entry : entries.all())
        if (options.wants(entry.name))
            jobs.push_back({entry.name,
                            [&] {
                                return paints ? inspectIn(options.language, entry, options.folder)
                                              : timeOpening(entry, options.slower_than);
                            },
                            paints ? 1 : openings_timed});
    // Taken before the sheets and the check for missing entries join the jobs, so that the total
    // names screens only.
    const std::size_t screens = jobs.size();
    // The name and the function are copied into the job, since this list is gone when the loop
    // ends.
    for (const auto& [sheets, names_of] :
         {std::pair("drawings", &engine::drawingNames), {"aliases", &engine::aliasNames}})
        if (paints && options.wants(sheets))
            jobs.push_back(
                {sheets, [&, sheets, names_of] { return paintSheets(options.folder + "/" + sheets, names_of); }});
    if (paints && options.wants("no-entry")) jobs.push_back({"no-entry", [&] { return screensWithoutEntry(entries); }});
    if (jobs.empty()) throw Error("No screen has such a name.");

    runAll(jobs, options);
    // Comes after runAll, when the children have written their pictures.
    if (paints) writeIndex(options.folder);
    std::size_t faults = 0;
    for (const Job& job : jobs) faults += job.faults.size();
    std::printf("%zu screens, %zu faults\n", screens, faults);
    return faults == 0 ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
    const std::optional<Options> options = readOptions({arguments + 1, arguments + count});
    if (!options) return std::fputs(usage, stderr), 2;
    if (options->help) return std::fputs(usage, stdout), 0;
    try {
        return showGallery(*options);
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "%s\n", error.what()), 2;
    }
}
