#pragma once

#include <algorithm>
#include <future>
#include <thread>
#include <vector>

namespace tarnhold::engine {

inline int coreCount() {
    static const int count = std::max(1, static_cast<int>(std::thread::hardware_concurrency()));
    return count;
}

// Runs it on so many cores at once, if there are as many, and waits for all. It shares out its work by itself.
template <class Work>
void onCores(int wanted, const Work& work) {
    std::vector<std::future<void>> helpers;
    for (int i = 1; i < std::min(wanted, coreCount()); ++i)
        helpers.push_back(std::async(std::launch::async, [&work] { work(); }));
    work();
    for (auto& helper : helpers) helper.get();
}

}  // namespace tarnhold::engine
