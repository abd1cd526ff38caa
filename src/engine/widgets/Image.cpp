#include "engine/widgets/Image.h"

#include "engine/Node.h"

namespace tarnhold::engine {

void Image::draw(Brush& brush) {
    const Rect whole = node()->rect();
    if (sprite)
        brush.quad(sprite->texture, whole, sprite->area, color);
    else
        brush.quad(texture, whole, {{0, 0}, {1, 1}}, color);
}

}  // namespace tarnhold::engine
