#pragma once

#include <memory>
#include <string>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {

// The picture on a display, and what people do there.
class Window {
public:
    // Without a size it is as high as the desktop allows. Throws when there is no display.
    explicit Window(const std::string& title, int width = 0, int height = 0);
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
