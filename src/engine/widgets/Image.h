#pragma once

#include "engine/picture/Drawable.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {

enum class Fill : int { none, horizontal, vertical, radial };

// A sprite or texture over the rectangle of the node; without one a plain rectangle of its colour.
class Image : public Graphic {
public:
    static constexpr Float2 natural_size{40, 40};

    Shared<Sprite> sprite;
    Shared<Texture> texture;  // when there is no sprite
    Fill fill = Fill::none;
    float fill_amount = 1;
    bool keep_aspect = false;
    // Made without a picture: until it gets one, it shows a faint frame only.
    bool placeholder = false;
    float round = 0;  // radius of its corners, when it has no picture

    // For built-in widgets: that drawing, or a round rectangle in a package without it.
    void dress(const std::string& frame, Color plain, float radius);

    int sprite_requests =
        0;  // counted by the code that loads its sprite, so that a late one can be told from the newest

    void draw(Brush& brush) override;

    FIELDS(Image, sprite, texture, fill, fill_amount, keep_aspect, placeholder, round)
};

}  // namespace tarnhold::engine
