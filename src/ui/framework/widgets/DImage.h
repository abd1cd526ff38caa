#pragma once

#include <string>

#include "engine/widgets/Image.h"

namespace tarnhold {

// An image that loads the sprite of its name at each activation.
class DImage : public engine::Image {
public:
    std::string sprite_name;
    bool Holding = false;  // it keeps what code has put there

    void onEnabled() override;

    FIELDS(DImage, sprite_name, Holding)
};

// A picture from the web, kept in memory and on disk. It shows nothing until that has come.
class DWebImage : public engine::Image {
public:
    // Only the newest request counts.
    void Setup(const std::string& url);

    void draw(engine::Brush& brush) override;

private:
    int _request = 0;
};

// Marks a glow: where its owner turns grey, it is hidden instead.
class UIAdditiveEffect : public engine::Component {
public:
    static constexpr Float2 natural_size{40, 40};
};

}  // namespace tarnhold
