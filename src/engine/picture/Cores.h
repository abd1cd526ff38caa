#pragma once

#include <algorithm>
#include <future>
#include <thread>
#include <vector>

namespace tarnhold::engine {

// Runs it on so many cores at once, if there are as many, and waits for all. It shares out its work by itself.
template <class Work>
void onCores(int wanted, const Work& work) {
    static const int cores = static_cast<int>(std::thread::hardware_concurrency());
    std::vector<std::future<void>> helpers;
    for (int i = 1; i < std::min(wanted, cores); ++i)
        helpers.push_back(std::async(std::launch::async, [&work] { work(); }));
    work();
    for (auto& helper : helpers) helper.get();
}

}  // namespace tarnhold::engine
