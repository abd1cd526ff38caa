#pragma once

#include <memory>

namespace tarnhold::engine {

// What other threads bring and the scene sees: each frame takes it over at one moment, before any
// callback runs.
class Arriving {
public:
    virtual ~Arriving() = default;
    // Whether nothing more will come.
    virtual bool takeOver() = 0;
};

void watchArrivals(std::weak_ptr<Arriving> arriving);
void takeArrivals();

}  // namespace tarnhold::engine
