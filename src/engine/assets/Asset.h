#pragma once

#include <string>

namespace tarnhold::engine {

// What scene objects share and name: sprites, clips, materials, templates.
struct Asset {
    virtual ~Asset() = default;
    std::string name;
};

}  // namespace tarnhold::engine
