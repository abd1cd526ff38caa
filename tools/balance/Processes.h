#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <type_traits>
#include <vector>

#include "core/base/Error.h"

namespace tarnhold::balance {

// The results of play(0) to play(count - 1), in any order. A match room belongs to the thread that set the geometry
// up, so the matches are shared out to processes.
template <class Play>
auto playInProcesses(int count, Play play) {
    constexpr int processes = 3;
    using Result = decltype(play(0));
    static_assert(std::is_trivially_copyable_v<Result>, "results come through a pipe");
    int pipe_ends[2];
    if (pipe(pipe_ends) != 0) throw Error("no pipe");
    std::fflush(stdout);
    for (int process = 0; process < processes; ++process) {
        if (fork() != 0) continue;
        for (int i = process; i < count; i += processes) {
            const Result result = play(i);
            if (write(pipe_ends[1], &result, sizeof result) != sizeof result) _exit(1);
        }
        _exit(0);
    }
    close(pipe_ends[1]);
    std::vector<Result> results;
    for (Result result; read(pipe_ends[0], &result, sizeof result) == sizeof result;) results.push_back(result);
    close(pipe_ends[0]);
    while (wait(nullptr) > 0) {
    }
    if (std::ssize(results) != count) throw Error("some matches were not played to their end");
    return results;
}

}  // namespace tarnhold::balance
