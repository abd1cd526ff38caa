#pragma once

#include <functional>
#include <string>

#include "engine/Names.h"
#include "ui/framework/Forward.h"

namespace tarnhold {

// The place of one hero's model. A model that comes after another was asked for goes straight back to the pool.
class ModelSlot {
public:
    // Gives the present one back. `arrived` isn't called for a model that fails to load.
    void load(const std::string& name, Ref<Node> parent, std::function<void(Item_Skin&)> arrived = {});
    void clear();
    Ref<Item_Skin> get() const { return _held->model; }

private:
    struct Held {
        Ref<Item_Skin> model;
        int request = 0;
    };
    std::shared_ptr<Held> _held = std::make_shared<Held>();
};

}  // namespace tarnhold
