/*
 * Reads the command line into settings, starts the local servers and keeps them running until a
 * signal asks the process to end. The path runs from readOptions through serve, which takes the
 * keys from DATA/servers.json, builds LocalServers, announces the ports and then alternates
 * between waiting and saving. The stop signals have to be blocked before the servers are built,
 * and the keys have to be in the settings by then. Failures travel as exceptions to main, which
 * turns them into a message and an exit code.
 */
#include <signal.h>

#include <cstdio>
#include <span>

#include "core/base/Log.h"
#include "core/codec/JsonRecord.h"
#include "engine/storage/Files.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"

using namespace tarnhold;
using server::LocalServers;

namespace {

constexpr const char* usage =
    "Usage: tarnhold_server DATA CONTENT [--state FOLDER] [--skip-tutorial] [--any-ports FILE]\n"
    "Serves the game on this machine until it is interrupted. Clients find it by DATA/servers.json.\n"
    "  --state FOLDER     keeps players, guilds and matches there\n"
    "  --skip-tutorial    lets clients skip the tutorial's match, and shows them the developers' aids\n"
    "  --any-ports FILE   takes free ports, and writes them into a file for a client's --servers\n";

struct Options {
    LocalServers::Settings settings;
    std::string ports_file;
};

// Takes the words after the program's name: two fixed ones, then options in free order. An unknown
// word gives nullopt, and so does an option without its value: a final "--state" fails its own
// test and falls through to the last branch.
std::optional<Options> readOptions(std::span<char*> words) {
    if (words.size() < 2) return std::nullopt;
    Options options;
    server::WebSettings& web = options.settings.web.emplace();
    web.data_folder = words[0];
    web.content_folder = words[1];
    web.residents = web.notices = true;
    for (std::size_t at = 2; at < words.size(); ++at) {
        const std::string_view word = words[at];
        if (word == "--skip-tutorial")
            web.skip_tutorial = true;
        else if (word == "--state" && at + 1 < words.size())
            web.state_folder = words[++at];
        else if (word == "--any-ports" && at + 1 < words.size())
            options.ports_file = words[++at];
        else
            return std::nullopt;
    }
    // Only without a ports file are the fixed numbers set; otherwise the ports keep the settings'
    // defaults, and tellPorts reports what the servers really got.
    if (options.ports_file.empty()) {
        web.resource_port = 5070;
        web.content_port = 5080;
        web.game_port = 5090;
        options.settings.battle.port = 5100;
    }
    return options;
}

// The keys that the servers share with their clients.
void readKeys(server::WebSettings& web) {
    const std::string& data_folder = web.data_folder;
    const JsonObject clients(engine::files::read(data_folder + "/servers.json").value_or(""));
    if (!clients) throw Error(data_folder + "/servers.json can't be read.");
    web.handshake_key = clients.getString("handshake_key");
    web.ai_data_key = clients.getString("ai_data_key");
}

// Writes the file before it prints "ready", so whoever waits for that line can read the file at
// once.
void tellPorts(const LocalServers& servers, const std::string& ports_file) {
    const NetSettings found = servers.settings();
    if (!ports_file.empty())
        engine::files::replace(ports_file, server::rowOf({{"resource_server_url", found.resource_server_url},
                                                          {"handshake_key", found.handshake_key},
                                                          {"ai_data_key", found.ai_data_key},
                                                          {"url_global_static", found.url_global_static},
                                                          {"url_global_download", found.url_global_download}})
                                               .encode());
    for (const auto& role : servers.roles()) std::printf("%-12s 127.0.0.1:%d\n", role->name().c_str(), role->port());
    std::puts("ready");
    // Output into a pipe is buffered in blocks; without the flush a waiting reader would not see
    // "ready" while the servers run.
    std::fflush(stdout);
}

// Has its own copy of the options, since readKeys writes the keys into it. The web settings are
// present because readOptions emplaces them.
void serve(Options options) {
    sigset_t stop;
    sigemptyset(&stop);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&stop, signal);
    // A blocked signal stays pending until sigtimedwait collects it. One thread that left it
    // unblocked could receive it, and the default action would end the process before the last
    // save is begun.
    pthread_sigmask(SIG_BLOCK, &stop, nullptr);  // also for the threads that begin from here on

    readKeys(*options.settings.web);
    LocalServers servers(options.settings);
    tellPorts(servers, options.ports_file);
    const timespec between_saves{2, 0};
    for (bool stopped = false; !stopped;) {
        // Gives the signal's number, or -1 once two seconds have passed. The save follows in both
        // cases, so one more is begun after the signal and before the loop ends.
        stopped = sigtimedwait(&stop, nullptr, &between_saves) > 0;
        guarded("saving", [&] { servers.run([&] { servers.game().beginSaving(); }); });
    }
}

}  // namespace

int main(int count, char** arguments) {
    const std::optional<Options> options = readOptions({arguments + 1, arguments + count});
    if (!options) return std::fputs(usage, stderr), 2;
    try {
        serve(*options);
    } catch (const std::exception& error) {
        // The cast gives null for other kinds of exception, and those print their own text.
        const auto* system = dynamic_cast<const std::system_error*>(&error);
        const bool is_taken = system && system->code().value() == EADDRINUSE;
        std::fprintf(stderr, "%s\n",
                     is_taken ? "Another program has one of the servers' ports (5070, 5080, 5090, 5100); it may be "
                                "another user's game."
                              : error.what());
        return 1;
    }
}
