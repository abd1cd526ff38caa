#include <csignal>
#include <cstdio>
#include <exception>

#include "core/codec/JsonRecord.h"
#include "engine/storage/Files.h"
#include "server/LocalServers.h"

using tarnhold::server::LocalServers;

// tarnhold_server DATA [CONTENT]: serves until it is interrupted. The clients of this machine find the servers by
// DATA/servers.json.
int main(int count, char** arguments) {
    if (count != 2 && count != 3) {
        std::fprintf(stderr, "usage: tarnhold_server DATA_FOLDER [CONTENT_FOLDER]\n");
        return 2;
    }
    sigset_t stop;
    sigemptyset(&stop);
    sigaddset(&stop, SIGINT);
    sigaddset(&stop, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stop, nullptr);  // also for the threads that begin from here on

    try {
        const std::string data = arguments[1];
        tarnhold::NetSettings clients;
        readRecord(tarnhold::JsonObject(tarnhold::engine::files::read(data + "/servers.json").value_or("")), clients);

        LocalServers::Settings settings;
        settings.battle.port = 5100;
        settings.web = tarnhold::server::WebSettings{data, clients.handshake_key, 40000, 5080, 5090};
        if (count == 3) settings.web->content_folder = arguments[2];
        const LocalServers servers(settings);
        for (const auto& role : servers.roles())
            std::printf("%-12s 127.0.0.1:%d\n", role->name().c_str(), role->port());
        std::fflush(stdout);

        int signal = 0;
        sigwait(&stop, &signal);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
