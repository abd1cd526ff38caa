#pragma once

#include <string>
#include <vector>

#include "engine/Names.h"

namespace tarnhold {

// Icons that are put together from several images.
class UIMultipleIconItem : public Component {
public:
    struct Piece {
        std::string sprite;
        Float2 position, size{48, 48};
        float rotation = 0;
        FIELDS(Piece, sprite, position, size, rotation)
    };

    Ref<Image> source_image;
    std::vector<std::vector<Piece>> presets;

    // From the pool, to which the caller gives them back. Empty for an index that it doesn't have.
    std::vector<Ref<Image>> GetItem(int index, Ref<Node> parent) const;

    FIELDS(UIMultipleIconItem, source_image, presets)
};

}  // namespace tarnhold
