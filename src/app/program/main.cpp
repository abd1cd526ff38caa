/*
 * Starts the game from the command line: reads the options, chooses folders and servers, runs the
 * loop and plans the reminders after it. The steps before the window check what they can and throw
 * an Error whose text tells the player which option helps. These all end up in `run`, which prints
 * the text and makes the exit status 1.
 */
#include <malloc.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "app/bridges/LocalPush.h"
#include "core/base/Log.h"
#include "core/codec/JsonRecord.h"
#include "engine/loop/Loop.h"
#include "engine/network/Ping.h"
#include "engine/storage/Files.h"
#include "engine/storage/Store.h"
#include "net/config/NetSettings.h"
#include "ui/Game.h"

using namespace tarnhold;
namespace files = engine::files;

namespace {

constexpr const char* usage = R"(Usage: tarnhold [OPTION...]
  --home FOLDER      where this player's account, settings and downloads are kept; another one is another player
  --servers FILE     plays on the servers that this file names (see data/servers.json)
  --window WxH       the size of the window, like 540x960; as high as the screen allows unless given
  --package FOLDER   the game's data, `package` beside the program unless given
)";

struct Options {
    std::string home, servers, package;
    int width = 0, height = 0;
    bool help = false;
};

void readSize(const std::string& text, Options& options) {
    char rest = 0;
    // The %c catches what stands behind the height: "540x960" reads two values, "540x960p" three
    // and is refused. The shorter side must be at least 200, the longer at most 8000.
    const bool is_pair = std::sscanf(text.c_str(), "%5dx%5d%c", &options.width, &options.height, &rest) == 2;
    if (!is_pair || std::min(options.width, options.height) < 200 || std::max(options.width, options.height) > 8000)
        throw Error("--window wants a size like 540x960, not \"" + text + "\".");
}

Options readOptions(std::span<char*> words) {
    Options options;
    // Taken from the program's own path, so the default holds whatever folder it is started from.
    // --package replaces it below.
    options.package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "package";
    for (std::size_t at = 0; at < words.size(); ++at) {
        const std::string option = words[at];
        // Moves `at` on to the value, so that the loop goes on behind it and doesn't take it for
        // an option.
        const auto value = [&] {
            if (++at == words.size()) throw Error(option + " needs a value behind it.");
            return std::string(words[at]);
        };
        if (option == "--home")
            options.home = value();
        else if (option == "--servers")
            options.servers = value();
        else if (option == "--package")
            options.package = value();
        else if (option == "--window")
            readSize(value(), options);
        else if (option == "--help")
            options.help = true;
        else
            throw Error("There is no option \"" + option + "\"; --help lists them.");
    }
    return options;
}

std::string userFolder(const char* variable, const char* below_home) {
    // A variable that is set but empty counts as unset. With HOME=/home/me and no XDG_DATA_HOME
    // the data lies in /home/me/.local/share/tarnhold.
    if (const char* set = std::getenv(variable); set && *set) return std::string(set) + "/tarnhold";
    const char* home = std::getenv("HOME");
    if (!home) throw Error("There is no home folder; name one with --home.");
    return std::string(home) + below_home + "/tarnhold";
}

void chooseFolders(const Options& options) {
    const bool own_home = !options.home.empty();
    // With --home neither the XDG variables nor HOME are read, so it also works where there is no
    // home folder.
    const engine::Folders folders{own_home ? options.home + "/data" : userFolder("XDG_DATA_HOME", "/.local/share"),
                                  own_home ? options.home + "/cache" : userFolder("XDG_CACHE_HOME", "/.cache"),
                                  options.package};
    if (!files::exists(folders.package + "/scenes/main.json"))
        throw Error("The game's data isn't in " + folders.package + "; name its folder with --package.");
    for (const std::string& folder : {folders.persistent, folders.cache}) {
        try {
            // Trying a small file now shows a folder that can't be written before the game starts,
            // not when it first has something to save.
            files::write(folder + "/.probe", {});
            files::remove(folder + "/.probe");
        } catch (const engine::FileError&) {
            throw Error("Nothing can be written in " + folder + "; name another home with --home.");
        }
    }
    engine::setFolders(folders);
    try {
        // Opened here, once the folders are set, so that a failure reaches the player as a message
        // and not from the midst of the game.
        engine::store();
    } catch (const engine::FileError& error) {
        throw Error("The settings can't be opened now (" + messageOf(error) +
                    "); try again, or name another home with --home.");
    }
}

void chooseServers(const std::string& file) {
    if (!file.empty()) {
        // A file that can't be found is treated like an empty one and ends in the same message as
        // one without a server.
        const JsonObject json(files::read(file).value_or(""));
        NetSettings settings;
        if (json) readRecord(json, settings);
        if (settings.resource_server_url.empty()) throw Error(file + " names no servers; data/servers.json shows how.");
        setNetSettings(settings);
    }
    // The servers of this machine need no network.
    const std::string& address = netSettings().resource_server_url;
    if (address.find("://127.") != address.npos || address.find("://localhost") != address.npos)
        engine::setReachability(engine::Reachability::local);
}

// Pictures are made on many threads and outlive them. With a heap for each thread, and with large blocks that stay in a
// heap, what lies unused between them grows by some 30 MB within a few matches.
void shareHeaps() {
    // At most four heaps for all threads. Blocks from 512 KB on get a mapping of their own, which
    // goes back to the system when freed, and a heap gives back its free end once that exceeds 8
    // MB. Setting the thresholds also stops glibc from raising them by itself.
    mallopt(M_ARENA_MAX, 4);
    mallopt(M_MMAP_THRESHOLD, 512 << 10);
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
}

// A terminal shows a player only what went wrong; a log file has it all.
void quietTerminal() {
    // With the errors sent to a file or a pipe, the log stays as it is.
    if (!isatty(STDERR_FILENO)) return;
    setLogSink([](LogLevel level, std::string_view text) {
        if (level != LogLevel::info) std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    });
}

// The order matters: the log is set before anything can write to it, the folders before the store
// opens, the servers before the game starts. The reminders come last, when the loop has returned,
// but while the loop object and the player's data still exist.
void play(const Options& options) {
    quietTerminal();
    chooseFolders(options);
    chooseServers(options.servers);
    engine::Loop loop;
    loop.openWindow("Tarnhold", options.width, options.height);
    startGame();
    loop.run();
    LocalPush::planNotifications();
}

int run(std::span<char*> words) {
    try {
        const Options options = readOptions(words);
        // Set before the loop and the game come up, so that the limits hold from their first
        // threads on.
        shareHeaps();
        options.help ? void(std::fputs(usage, stdout)) : play(options);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", messageOf(error).c_str());
        return 1;
    }
}

}  // namespace

int main(int count, char** arguments) {
    // When the display goes away, its library calls exit() from within a frame. What there is to save has been saved with
    // the last one, but the game still stands, and statics would be destroyed below it.
    static bool stands = true;
    // _Exit ends the process at once, without further handlers or destructors. The flag is static,
    // so the handler can read it without a capture.
    std::atexit([] {
        if (stands) std::_Exit(1);
    });
    const int status = run({arguments + 1, arguments + count});
    // By now `run` has returned and the loop is gone, so the handler lets an ordinary end take its
    // normal course with the status that `run` gave.
    stands = false;
    return status;
}
