#include "engine/window/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <unordered_map>

#include "core/Error.h"
#include "engine/Loop.h"
#include "engine/device/Device.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Screen.h"

namespace tarnhold::engine {
namespace {

template <class T>
T* checked(T* made) {
    if (!made) throw Error(std::string("The window can't be opened: ") + SDL_GetError());
    return made;
}

// Fingers get the smallest free number, for as long as they stay.
class Fingers {
public:
    int down(SDL_FingerID finger) {
        const auto free = std::find(_numbers.begin(), _numbers.end(), std::nullopt);
        const auto number = free - _numbers.begin();
        if (free == _numbers.end()) _numbers.emplace_back();
        _numbers[static_cast<std::size_t>(number)] = finger;
        return static_cast<int>(number);
    }
    // -1 for one that never came down
    int find(SDL_FingerID finger) const {
        const auto found = std::find(_numbers.begin(), _numbers.end(), std::optional(finger));
        return found == _numbers.end() ? -1 : static_cast<int>(found - _numbers.begin());
    }
    void up(int number) { _numbers[static_cast<std::size_t>(number)].reset(); }

private:
    std::vector<std::optional<SDL_FingerID>> _numbers;
};

std::string keyName(SDL_Keycode key) {
    if (key == SDLK_AC_BACK) return "Escape";
    if (key == SDLK_KP_ENTER) return "Return";
    return SDL_GetKeyName(key);
}

}  // namespace

// Triangles with the same texture and clip go to the display together.
class Window::Screen : public Painter {
public:
    Screen(const std::string& title, int width, int height) {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) checked<void>(nullptr);
        window = checked(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                          SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
        const std::uint32_t sync = deviceSettings().vertical_sync ? SDL_RENDERER_PRESENTVSYNC : 0;
        renderer = SDL_CreateRenderer(window, -1, sync);
        if (!renderer) renderer = checked(SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE));
        SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
        SDL_SetWindowMinimumSize(window, 225, 400);
        if (deviceSettings().screen_sleep == -1) SDL_DisableScreenSaver();
        setClipboard([](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
        SDL_StartTextInput();
        resize();
    }
    ~Screen() override {
        setClipboard(nullptr);
        for (const auto& [texture, copy] : _copies) SDL_DestroyTexture(copy.pixels);
        if (renderer) SDL_DestroyRenderer(renderer);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void resize() {
        SDL_GetRendererOutputSize(renderer, &width, &height);
        setScreenSize(width, height);
    }
    // Of a point in the window, whose units may be larger than pixels.
    Float2 pixelAt(int x, int y) const {
        int window_width = 1, window_height = 1;
        SDL_GetWindowSize(window, &window_width, &window_height);
        return fromShare(static_cast<float>(x) / static_cast<float>(std::max(1, window_width)),
                         static_cast<float>(y) / static_cast<float>(std::max(1, window_height)));
    }
    Float2 fromShare(float x, float y) const {
        return {x * static_cast<float>(width), (1 - y) * static_cast<float>(height)};
    }

    void flush() {
        if (_indices.empty()) return;
        const SDL_Rect clip{static_cast<int>(_clip.low.x), static_cast<int>(_clip.low.y),
                            static_cast<int>(_clip.width()), static_cast<int>(_clip.height())};
        SDL_RenderSetClipRect(renderer, &clip);
        SDL_RenderGeometry(renderer, _texture, _vertices.data(), static_cast<int>(_vertices.size()), _indices.data(),
                           static_cast<int>(_indices.size()));
        _vertices.clear();
        _indices.clear();
    }
    void forgetTextures() {
        std::erase_if(_copies, [](const auto& entry) {
            if (!entry.second.of.expired()) return false;
            SDL_DestroyTexture(entry.second.pixels);
            return true;
        });
    }

    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    int width = 0, height = 0;
    Fingers fingers;

private:
    struct Copy {
        std::weak_ptr<Texture> of;
        SDL_Texture* pixels;
        int revision;
    };

    void fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
              const Rect& clip) override {
        SDL_Texture* const pixels = texture ? uploaded(texture) : nullptr;
        if (pixels != _texture || clip.low.x != _clip.low.x || clip.low.y != _clip.low.y ||
            clip.high.x != _clip.high.x || clip.high.y != _clip.high.y) {
            flush();
            _texture = pixels;
            _clip = clip;
        }
        const int first = static_cast<int>(_vertices.size());
        const auto byte = [](float part) { return static_cast<std::uint8_t>(part * 255 + 0.5f); };
        for (const auto& [at, uv, color] : vertices)
            _vertices.push_back(
                {{at.x, at.y}, {byte(color.r), byte(color.g), byte(color.b), byte(color.a)}, {uv.x, uv.y}});
        for (const int index : indices) _indices.push_back(first + index);
    }

    SDL_Texture* uploaded(const Shared<Texture>& texture) {
        const auto [found, is_new] = _copies.try_emplace(texture.get());
        Copy& copy = found->second;
        if (!is_new && copy.of.lock() == texture && copy.revision == texture->revision) return copy.pixels;
        if (pixelsAreWaiting(copy.pixels)) flush();
        if (is_new || copy.of.lock() != texture) {
            if (!is_new) SDL_DestroyTexture(copy.pixels);
            copy.of = texture;
            copy.pixels = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, texture->width,
                                            texture->height);
            SDL_SetTextureBlendMode(copy.pixels, SDL_BLENDMODE_BLEND);
        }
        copy.revision = texture->revision;
        SDL_UpdateTexture(copy.pixels, nullptr, texture->pixels.data(), texture->width * 4);
        return copy.pixels;
    }
    bool pixelsAreWaiting(const SDL_Texture* pixels) const { return pixels && pixels == _texture; }

    std::unordered_map<const Texture*, Copy> _copies;
    SDL_Texture* _texture = nullptr;
    Rect _clip;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
};

Window::Window(const std::string& title, int width, int height)
    : _screen(std::make_unique<Screen>(title, width, height)) {}
Window::~Window() = default;

void Window::draw() {
    Screen& screen = *_screen;
    screen.forgetTextures();
    const auto byte = [](float part) { return static_cast<std::uint8_t>(part * 255 + 0.5f); };
    SDL_RenderSetClipRect(screen.renderer, nullptr);
    SDL_SetRenderDrawColor(screen.renderer, byte(backdrop.r), byte(backdrop.g), byte(backdrop.b), 255);
    SDL_RenderClear(screen.renderer);
    screen.paint(drawList(sceneTop()));
    screen.flush();
    SDL_RenderPresent(screen.renderer);
}

Shared<Texture> Window::read() const {
    const Screen& screen = *_screen;
    const auto picture = std::make_shared<Texture>(screen.width, screen.height);
    SDL_RenderSetClipRect(screen.renderer, nullptr);
    SDL_RenderReadPixels(screen.renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture->pixels.data(), screen.width * 4);
    for (int low = 0, high = screen.height - 1; low < high; ++low, --high)
        std::swap_ranges(picture->pixels.begin() + std::ptrdiff_t{low} * screen.width,
                         picture->pixels.begin() + std::ptrdiff_t{low + 1} * screen.width,
                         picture->pixels.begin() + std::ptrdiff_t{high} * screen.width);
    return picture;
}

void Window::takeEvents() {
    Screen& screen = *_screen;
    Loop& loop = Loop::current();
    const auto mouse = [&](int x, int y, TouchPhase phase) { loop.input.touch(0, screen.pixelAt(x, y), phase, true); };
    const auto finger = [&](int number, const SDL_TouchFingerEvent& event, TouchPhase phase) {
        if (number >= 0) loop.input.touch(number, screen.fromShare(event.x, event.y), phase);
    };
    for (SDL_Event event; SDL_PollEvent(&event) != 0;) {
        switch (event.type) {
            case SDL_QUIT:
                loop.quit();
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) screen.resize();
                if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) loop.setPaused(true);
                if (event.window.event == SDL_WINDOWEVENT_RESTORED) loop.setPaused(false);
                break;
            case SDL_APP_DIDENTERBACKGROUND:
                loop.setPaused(true);
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                loop.setPaused(false);
                break;
            case SDL_MOUSEBUTTONDOWN:
                if (event.button.button == SDL_BUTTON_LEFT) mouse(event.button.x, event.button.y, TouchPhase::began);
                break;
            case SDL_MOUSEMOTION:
                if (event.motion.state & SDL_BUTTON_LMASK) mouse(event.motion.x, event.motion.y, TouchPhase::moved);
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) mouse(event.button.x, event.button.y, TouchPhase::ended);
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                SDL_GetMouseState(&x, &y);
                loop.input.wheel(screen.pixelAt(x, y), {event.wheel.preciseX, event.wheel.preciseY});
                break;
            }
            case SDL_FINGERDOWN:
                finger(screen.fingers.down(event.tfinger.fingerId), event.tfinger, TouchPhase::began);
                break;
            case SDL_FINGERMOTION:
                finger(screen.fingers.find(event.tfinger.fingerId), event.tfinger, TouchPhase::moved);
                break;
            case SDL_FINGERUP: {
                const int number = screen.fingers.find(event.tfinger.fingerId);
                finger(number, event.tfinger, TouchPhase::ended);
                if (number >= 0) screen.fingers.up(number);
                break;
            }
            case SDL_KEYDOWN:
                // held keys only repeat where text is written
                if (event.key.repeat == 0 || event.key.keysym.sym == SDLK_BACKSPACE)
                    pressKey(keyName(event.key.keysym.sym));
                break;
            case SDL_TEXTINPUT:
                loop.input.type(event.text.text);
                break;
            default:
                break;
        }
    }
}

}  // namespace tarnhold::engine
