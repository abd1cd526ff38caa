/*
 * Opens a window and brings the scene into it, either through an SDL renderer or by painting into
 * the window's own pixels. Display::open chooses: where a card seems possible it tries CardDisplay
 * in a hidden window, and it falls back to PaintedDisplay if the renderer is missing or emulated.
 * Both take the same draw list and the same backdrop, and both return what they show as a texture
 * with its rows from the bottom. The base class holds the connection and the window, so these are
 * there before a subclass makes anything and go after it.
 */
#include "engine/window/Display.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <bit>
#include <filesystem>
#include <string_view>
#include <unordered_map>
#include <utility>

#include "core/base/Error.h"
#include "engine/device/Device.h"
#include "engine/objects/Node.h"
#include "engine/picture/Pictures.h"
#include "engine/picture/PixelPainter.h"

namespace tarnhold::engine {
namespace {

// Has to directly enclose the SDL call, since SDL_GetError tells of the latest failure. With void
// and a null pointer it serves as a plain throw.
template <class T>
T* checked(T* made) {
    if (!made) throw Error(std::string("The window can't be shown: ") + SDL_GetError());
    return made;
}

// Relies on packed putting its four bytes into memory in the order r, g, b, a, as SDL_Color has
// them.
SDL_Color bytesOf(Color color) {
    return std::bit_cast<SDL_Color>(packed(color));
}

// Displays count their rows from the top, textures from the bottom.
void turnOver(Texture& picture) {
    const auto row = [&](int number) { return picture.pixels.begin() + std::ptrdiff_t{number} * picture.width; };
    // Swaps from both ends towards the middle: of 5 rows, 0 goes with 4 and 1 with 3, while 2
    // stays. A picture without rows is left alone, since high starts at -1.
    for (int low = 0, high = picture.height - 1; low < high; ++low, --high)
        std::swap_ranges(row(low), row(low + 1), row(high));
}

// The picture "window_icon", where the package has one.
void setIcon(SDL_Window* window) {
    constexpr float side = 128;
    const Shared<Sprite> sprite = findSprite("window_icon");
    if (!sprite) return;
    // A copy, because turning it over in place would also turn the sprite's own texture. A sprite
    // 64 high is asked for at scale 2, one 256 high at 0.5.
    Texture icon = *sprite->textureFor(side / sprite->size.y);
    turnOver(icon);
    // The surface only borrows the pixels, so icon has to outlive it. SDL_SetWindowIcon makes a
    // copy of its own, after which both may go.
    SDL_Surface* const surface = checked(SDL_CreateRGBSurfaceWithFormatFrom(
        icon.pixels.data(), icon.width, icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32));
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

// Without a card the processor would play one, whose libraries and threads take 70 MB for as long as the program runs.
bool mayHaveCard() {
    namespace fs = std::filesystem;
    // Whoever names a driver gets the trial, whatever devices there are.
    const char* const wanted = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
    if (wanted && *wanted) return true;
    // With an error code a missing directory gives an empty loop instead of an exception.
    std::error_code none;
    for (const auto& device : fs::directory_iterator("/dev/dri", none))
        if (device.path().filename().string().starts_with("render")) return true;
    return fs::exists("/dev/nvidiactl", none) || fs::exists("/dev/dxg", none);
}

// Whether the processor only plays a graphics card, which is slower than painting for ourselves.
bool isEmulated(const SDL_RendererInfo& renderer) {
    // Covers the drivers for OpenGL and OpenGL ES, whose names both start like this. Others can't
    // be asked by glGetString and count as real.
    if (!std::string_view(renderer.name).starts_with("opengl")) return false;
    constexpr unsigned name_of_card = 0x1F01;  // GL_RENDERER
    // Fetched through SDL, so the program needn't link to OpenGL. The answer needs a current
    // context, which the renderer has just made.
    const auto ask = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* const card = ask ? ask(name_of_card) : nullptr;
    for (const char* const emulation : {"llvmpipe", "softpipe", "SwiftShader", "Software R"})
        if (card && SDL_strstr(card, emulation)) return true;
    return false;
}

// Triangles with the same texture and clip go to the graphics card together.
class CardDisplay : public Display, private Painter {
public:
    CardDisplay(const std::string& title, int width, int height) : Display(title, width, height) {
        // SDL reads this hint when a texture is created, so it has to stand before the first
        // upload.
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        const std::uint32_t sync = _sync ? SDL_RENDERER_PRESENTVSYNC : 0;
        _renderer = SDL_CreateRenderer(window(), -1, SDL_RENDERER_ACCELERATED | sync);
        // For triangles without a texture; those with one take the blend mode that uploaded gives
        // it. A missing renderer is no error here, as isWorthUsing reports it.
        if (_renderer) SDL_SetRenderDrawBlendMode(_renderer, SDL_BLENDMODE_BLEND);
    }
    ~CardDisplay() override {
        if (_renderer) SDL_DestroyRenderer(_renderer);  // with its textures
    }

    // A renderer that is named in SDL_RENDER_DRIVER is used, whatever it is.
    bool isWorthUsing() const {
        SDL_RendererInfo info;
        if (!_renderer || SDL_GetRendererInfo(_renderer, &info) != 0) return false;
        const char* const wanted = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
        return (wanted && SDL_strcasecmp(wanted, info.name) == 0) || !isEmulated(info);
    }

    Float2 pixels() const override {
        int width = 0, height = 0;
        SDL_GetRendererOutputSize(_renderer, &width, &height);
        return {static_cast<float>(width), static_cast<float>(height)};
    }

    void draw() override {
        // SDL is told only when the setting differs from the one used last.
        if (const bool sync = deviceSettings().vertical_sync; std::exchange(_sync, sync) != sync)
            SDL_RenderSetVSync(_renderer, sync);
        // Done while no triangles are waiting, so no batch can refer to a texture that goes here.
        forgetTextures();
        const SDL_Color behind = bytesOf(backdrop);
        const auto list = drawList(sceneTop());
        drawWithAll([&] {
            SDL_RenderSetClipRect(_renderer, nullptr);
            SDL_SetRenderDrawColor(_renderer, behind.r, behind.g, behind.b, behind.a);
            SDL_RenderClear(_renderer);
            paint(list);
            // fill sends a batch only when the next one differs, so the last would otherwise stay
            // behind.
            flush();
        });
        SDL_RenderPresent(_renderer);
    }

    Shared<Texture> read() const override {
        const Float2 size = pixels();
        const auto picture = std::make_shared<Texture>(static_cast<int>(size.x), static_cast<int>(size.y));
        SDL_RenderSetClipRect(_renderer, nullptr);
        SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture->pixels.data(), picture->width * 4);
        turnOver(*picture);
        return picture;
    }

private:
    // The map's key is a bare address, which a new texture may get after an old one has gone. The
    // weak pointer tells the two apart, and the revision tells whether the pixels have changed
    // since the upload.
    struct Copy {
        std::weak_ptr<Texture> of;
        SDL_Texture* pixels;
        int revision, width, height;
    };

    // Only neighbours in the list are joined, which keeps the order of painting: a change of
    // texture or clip first sends what has been gathered.
    void fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
              const Rect& clip) override {
        SDL_Texture* const pixels = texture ? uploaded(texture) : nullptr;
        if (pixels != _texture || clip.low.x != _clip.low.x || clip.low.y != _clip.low.y ||
            clip.high.x != _clip.high.x || clip.high.y != _clip.high.y) {
            flush();
            _texture = pixels;
            _clip = clip;
        }
        // The indices of each call count from 0, but the batch has one list of vertices: with 4
        // waiting, index 2 becomes 6.
        const int first = static_cast<int>(_vertices.size());
        for (const auto& [at, uv, color] : vertices) _vertices.push_back({{at.x, at.y}, bytesOf(color), {uv.x, uv.y}});
        for (const int index : indices) _indices.push_back(first + index);
    }

    void flush() {
        if (_indices.empty()) return;
        // Fractions are cut off, so a clip that starts at 10.6 and is 20.9 wide starts at 10 and
        // is 20 wide.
        const SDL_Rect clip{static_cast<int>(_clip.low.x), static_cast<int>(_clip.low.y),
                            static_cast<int>(_clip.width()), static_cast<int>(_clip.height())};
        SDL_RenderSetClipRect(_renderer, &clip);
        SDL_RenderGeometry(_renderer, _texture, _vertices.data(), static_cast<int>(_vertices.size()), _indices.data(),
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

    SDL_Texture* uploaded(const Shared<Texture>& texture) {
        // A new entry starts with a null pointer for its pixels, which pixelsAreWaiting answers
        // with false.
        const auto [found, is_new] = _copies.try_emplace(texture.get());
        Copy& copy = found->second;
        if (!is_new && copy.of.lock() == texture && copy.revision == texture->revision) return copy.pixels;
        // The waiting triangles were meant for the old pixels, so they have to be drawn before
        // these are overwritten or destroyed.
        if (pixelsAreWaiting(copy.pixels)) flush();
        // A change of the content alone keeps the SDL texture and overwrites it. Another size or
        // another owner of the address needs a new one.
        if (is_new || copy.of.lock() != texture || copy.width != texture->width || copy.height != texture->height) {
            if (!is_new) SDL_DestroyTexture(copy.pixels);
            copy.of = texture;
            copy.width = texture->width;
            copy.height = texture->height;
            copy.pixels = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, texture->width,
                                            texture->height);
            SDL_SetTextureBlendMode(copy.pixels, SDL_BLENDMODE_BLEND);
        }
        copy.revision = texture->revision;
        SDL_UpdateTexture(copy.pixels, nullptr, texture->pixels.data(), texture->width * 4);
        return copy.pixels;
    }
    bool pixelsAreWaiting(const SDL_Texture* pixels) const { return pixels && pixels == _texture; }

    bool _sync = deviceSettings().vertical_sync;
    SDL_Renderer* _renderer = nullptr;
    std::unordered_map<const Texture*, Copy> _copies;
    // The batch since the last flush: the texture and the clip hold for all its triangles.
    SDL_Texture* _texture = nullptr;
    Rect _clip;
    std::vector<SDL_Vertex> _vertices;
    std::vector<int> _indices;
};

// The processor paints into the window's own pixels.
class PaintedDisplay : public Display {
public:
    // The driver has a name only once the base class has connected to SDL, and the hint has to
    // stand before the window's surface is first asked for.
    PaintedDisplay(const std::string& title, int width, int height) : Display(title, width, height) {
        // X11 takes pixels as they are; SDL would send them through the emulated card
        if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }

    Float2 pixels() const override { return {static_cast<float>(surface().w), static_cast<float>(surface().h)}; }

    void draw() override {
        SDL_Surface& shown = surface();
        const std::uint32_t format = shown.format->format;
        if (format == SDL_PIXELFORMAT_XRGB8888 || format == SDL_PIXELFORMAT_ARGB8888) {
            // SDL counts the pitch in bytes and the painter in pixels, so 2560 becomes 640. It may
            // exceed the width, as rows can have padding.
            paint({static_cast<std::uint32_t*>(shown.pixels), shown.pitch / 4, shown.w, shown.h, true});
        } else {
            // Kept between frames, so it allocates only when the window outgrows it.
            _unconverted.resize(static_cast<std::size_t>(shown.w * shown.h));
            paint({_unconverted.data(), shown.w, shown.w, shown.h});
            SDL_ConvertPixels(shown.w, shown.h, SDL_PIXELFORMAT_RGBA32, _unconverted.data(), shown.w * 4, format,
                              shown.pixels, shown.pitch);
        }
        SDL_UpdateWindowSurface(window());
    }

    Shared<Texture> read() const override {
        const SDL_Surface& shown = surface();
        const auto picture = std::make_shared<Texture>(shown.w, shown.h);
        SDL_ConvertPixels(shown.w, shown.h, shown.format->format, shown.pixels, shown.pitch, SDL_PIXELFORMAT_RGBA32,
                          picture->pixels.data(), shown.w * 4);
        turnOver(*picture);
        return picture;
    }

private:
    // Another one after each change of the size.
    SDL_Surface& surface() const { return *checked(SDL_GetWindowSurface(window())); }
    void paint(const PixelPainter::Target& target) { _painter.paintInto(target, backdrop, drawList(sceneTop())); }

    PixelPainter _painter;
    std::vector<std::uint32_t> _unconverted;  // for a display with an unusual kind of pixels
};

}  // namespace

// A trial that fails takes its hidden window with it. Errors in opening a window aren't caught
// here: they reach the caller.
std::unique_ptr<Display> Display::open(const std::string& title, int width, int height) {
    if (mayHaveCard()) {
        const Connection kept;  // some displays start anew when their last client leaves
        if (auto card = std::make_unique<CardDisplay>(title, width, height); card->isWorthUsing()) return card;
    }
    return std::make_unique<PaintedDisplay>(title, width, height);
}

// Hidden, since it may only be a trial.
Display::Display(const std::string& title, int width, int height) {
    // These numbers stay where SDL can't tell the bounds.
    SDL_Rect free{0, 0, 600, 1067};  // without the desktop's panels
    SDL_GetDisplayUsableBounds(0, &free);
    if (height == 0) {
        // A height of 0 replaces the given width as well. From 1067 free rows come a height of 960
        // and a width of 540, unless the desktop is narrower.
        height = free.h * 9 / 10;  // the window's frame needs some, too
        width = std::min(height * 9 / 16, free.w);
    }
    // Centred: 540 of 600 columns start at 30. A window larger than the desktop starts at its edge
    // instead of outside it.
    const int left = free.x + std::max(free.w - width, 0) / 2, top = free.y + std::max(free.h - height, 0) / 2;
    _window = checked(SDL_CreateWindow(title.c_str(), left, top, width, height,
                                       SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    setIcon(_window);
}

// The subclass has already destroyed its renderer, and the connection, being a member, goes after
// this body. The window needs that order on both sides.
Display::~Display() {
    SDL_DestroyWindow(_window);
}

// SDL counts these calls, so several connections can exist at once and the last to go ends the
// video part.
Display::Connection::Connection() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");  // else SDL plays into memory, where nobody sees it
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) checked<void>(nullptr);
}

Display::Connection::~Connection() {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}  // namespace tarnhold::engine
