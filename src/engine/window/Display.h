#pragma once

#include <memory>
#include <string>

#include "engine/picture/Texture.h"

struct SDL_Window;

namespace tarnhold::engine {

// A window of the system, and the way in which the picture gets into it.
class Display {
public:
    // With the graphics card where there is one, else with the painter of the picture files. Without a size it is as
    // high as the desktop allows. Throws when there is no display.
    static std::unique_ptr<Display> open(const std::string& title, int width, int height);
    virtual ~Display();

    SDL_Window* window() const { return _window; }
    virtual Float2 pixels() const = 0;
    // Shows the scene as it is now.
    virtual void draw() = 0;
    virtual Shared<Texture> read() const = 0;

protected:
    Display(const std::string& title, int width, int height);

private:
    // The connection to the displays of the system, for as long as there is one of these.
    struct Connection {
        Connection();
        Connection(const Connection&) = delete;
        ~Connection();
    };

    Connection _connection;
    SDL_Window* _window;
};

}  // namespace tarnhold::engine
