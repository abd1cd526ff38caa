#pragma once

#include <memory>
#include <string>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// The picture on a display, and what people do there.
class Window {
public:
    // Throws when there is no display.
    explicit Window(const std::string& title, int width = 540, int height = 960);
    ~Window();

    // Touches, keys, a new size; closing it ends the loop, minimising it pauses the game.
    void takeEvents();
    void draw();
    // The pixels of the last picture.
    Shared<Texture> read() const;

private:
    class Screen;
    std::unique_ptr<Screen> _screen;
};

}  // namespace tarnhold::engine
