/*
 * Holds weak references to registered sources, and takeArrivals() drops those that have died or
 * whose takeOver() answers that nothing more will come.
 */
#include "engine/loop/Arrivals.h"

#include <vector>

namespace tarnhold::engine {
namespace {
std::vector<std::weak_ptr<Arriving>> watched;
}

void watchArrivals(std::weak_ptr<Arriving> arriving) {
    watched.push_back(std::move(arriving));
}

void takeArrivals() {
    std::erase_if(watched, [](const std::weak_ptr<Arriving>& entry) {
        const auto arriving = entry.lock();
        return !arriving || arriving->takeOver();
    });
}

}  // namespace tarnhold::engine
