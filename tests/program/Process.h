#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/base/Error.h"

namespace tarnhold::support {

// A program beside the test, without a display or a loudspeaker. It ends with this at the latest.
class Process {
public:
    explicit Process(std::vector<std::string> words) {
        int ends[2];
        if (pipe(ends) != 0) throw Error("no pipe");
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        setenv("LSAN_OPTIONS", "detect_leaks=0", 1);  // the graphics driver leaks, and is gone before it can be named
        if ((_id = fork()) == 0) {
            // A shell can't hear what it has inherited as ignored, such as SIGHUP below nohup.
            for (const int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, SIG_DFL);
            dup2(ends[1], STDOUT_FILENO);
            dup2(ends[1], STDERR_FILENO);
            execv(arguments[0], arguments.data());
            _exit(127);
        }
        close(ends[1]);
        _output = ends[0];
    }
    ~Process() {
        if (_id > 0) end(SIGKILL);
        close(_output);
    }

    // False when it ends, or falls silent for two minutes, without having said so.
    bool says(std::string_view text) {
        for (pollfd wanted{_output, POLLIN, 0}; said.find(text) == said.npos;) {
            char bytes[512];
            const ssize_t count = poll(&wanted, 1, 120'000) > 0 ? read(_output, bytes, sizeof bytes) : 0;
            if (count <= 0) return false;
            said.append(bytes, static_cast<std::size_t>(count));
        }
        return true;
    }
    // Its exit code; -1 when a signal has ended it.
    int end(int signal = 0) {
        if (signal != 0) kill(_id, signal);
        int status = 0;
        waitpid(std::exchange(_id, 0), &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    std::string said;

private:
    pid_t _id;
    int _output;
};

// Something that listens there: this, or the program that has the port already.
class TakenPort {
public:
    explicit TakenPort(int port) : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        // Ended connections that still linger there don't matter, nor another test that does the same.
        for (const int option : {SO_REUSEADDR, SO_REUSEPORT}) {
            const int yes = 1;
            setsockopt(_socket, SOL_SOCKET, option, &yes, sizeof yes);
        }
        const sockaddr_in address{AF_INET, htons(static_cast<std::uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
        if (bind(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) listen(_socket, 8);
    }
    ~TakenPort() { close(_socket); }

private:
    int _socket;
};

}  // namespace tarnhold::support
