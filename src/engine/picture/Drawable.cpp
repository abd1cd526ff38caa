/*
 * Gives brushes a shared way to draw a textured rectangle: quad() cuts it into two triangles along
 * the diagonal from low to high and leaves clipping, tinting and filling to triangles().
 */
#include "engine/picture/Drawable.h"

namespace tarnhold::engine {

void Brush::quad(const Shared<Texture>& texture, const Rect& place, const Rect& area, Color color) {
    const Vertex corners[]{{place.low, area.low, color},
                           {{place.low.x, place.high.y}, {area.low.x, area.high.y}, color},
                           {place.high, area.high, color},
                           {{place.high.x, place.low.y}, {area.high.x, area.low.y}, color}};
    constexpr int indices[]{0, 1, 2, 0, 2, 3};
    triangles(texture, corners, indices);
}

}  // namespace tarnhold::engine
