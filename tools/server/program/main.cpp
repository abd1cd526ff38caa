#include <csignal>
#include <cstdio>

#include "server/LocalServers.h"

// Serves until it is interrupted.
int main() {
    sigset_t stop;
    sigemptyset(&stop);
    sigaddset(&stop, SIGINT);
    sigaddset(&stop, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &stop, nullptr);  // also for the threads that begin from here on

    tarnhold::server::LocalServers::Settings settings;
    settings.battle.port = 5100;
    const tarnhold::server::LocalServers servers(settings);
    for (const auto& role : servers.roles()) std::printf("%-12s 127.0.0.1:%d\n", role->name().c_str(), role->port());
    std::fflush(stdout);

    int signal = 0;
    sigwait(&stop, &signal);
}
