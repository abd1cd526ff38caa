/*
 * Joins a window of the system to the game loop: it shows the scene through a Display and turns
 * SDL's events into touches, keys, text and pauses. Each call of takeEvents empties the queue and
 * hands on positions in pixels from the lower left corner, which Screen works out from SDL's own.
 * Fingers and InputMethod keep what has to last from one event to the next. Screen owns them and
 * the Display, and its constructor sets the hints before the window opens.
 */
#include "engine/window/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/device/Device.h"
#include "engine/loop/Loop.h"
#include "engine/objects/Node.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/InputField.h"
#include "engine/window/Display.h"

namespace tarnhold::engine {
namespace {

// Fingers get the smallest free number, for as long as they stay.
class Fingers {
public:
    // With 0 and 1 down, lifting 0 leaves a gap that the next finger fills, while the other one
    // stays 1.
    int down(SDL_FingerID finger) {
        const auto free = std::find(_numbers.begin(), _numbers.end(), std::nullopt);
        // Worked out before the list grows, because growing makes the iterators invalid.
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
    // The place is emptied, not removed, or the fingers behind it would change their numbers.
    void up(int number) { _numbers[static_cast<std::size_t>(number)].reset(); }

private:
    std::vector<std::optional<SDL_FingerID>> _numbers;
};

// Puts letters together that a keyboard has no keys for, such as Korean and Japanese ones.
class InputMethod {
public:
    void compose(bool unfinished) { _unfinished = unfinished; }
    // What is unfinished when nobody writes any more would go on in the next field.
    void forget() {
        // Acts once for each unfinished text, so it can be called whenever there is no focus.
        if (!std::exchange(_unfinished, false)) return;
        SDL_StopTextInput();
        SDL_StartTextInput();
        _forgot = SDL_GetTicks();
    }
    // Some still write what they were told to forget.
    bool hasJustForgotten() const { return _forgot && SDL_GetTicks() - *_forgot < 100; }

private:
    bool _unfinished = false;
    // When that was, in SDL's milliseconds; empty until the first time. After 5000, text is
    // refused up to 5099.
    std::optional<std::uint32_t> _forgot;
};

// Gives the back key and the number pad's Enter the names that the widgets ask for, so they
// needn't know these keys.
std::string keyName(SDL_Keycode key) {
    if (key == SDLK_AC_BACK) return "Escape";
    if (key == SDLK_KP_ENTER) return "Return";
    return SDL_GetKeyName(key);
}

// Ctrl with a letter. Ctrl alone isn't one: with it an input method hands over what it was putting together.
bool isShortcut(const SDL_Keysym& key) {
    // Keys without a character, such as Ctrl itself or the arrows, carry the scancode bit and drop
    // out. So does Ctrl with Alt, which writes characters on some layouts.
    return (key.mod & KMOD_CTRL) && !(key.mod & KMOD_ALT) && !(key.sym & SDLK_SCANCODE_MASK);
}

// Where a keyboard writes another alphabet, the key counts that has the V on a Latin one.
bool asksToPaste(const SDL_Keysym& key) {
    // On a Russian layout that key gives 0x43C, which is above 0x7F, so its place decides. On a
    // Latin layout the letter decides, wherever its key is.
    const bool is_v = key.sym == SDLK_v || (key.sym > 0x7F && key.scancode == SDL_SCANCODE_V);
    return (is_v && isShortcut(key)) || (key.sym == SDLK_INSERT && (key.mod & KMOD_SHIFT));
}

std::string clipboardText() {
    // SDL hands over memory that has to go back through SDL_free. A null pointer becomes an empty
    // text.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

}  // namespace

class Window::Screen {
public:
    Screen(const std::string& title, int width, int height) {
        // Without these two, SDL would also report a touch as a mouse and a mouse as a touch, and
        // takeEvents, which handles both, would count one press twice.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        // With this, a long composition comes whole as SDL_TEXTEDITING_EXT.
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
        display = Display::open(title, width, height);
        SDL_SetWindowMinimumSize(display->window(), 225, 400);
        // The display opens hidden, so this is the first that anyone sees of it.
        SDL_ShowWindow(display->window());
        resize();
        setClipboard([](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
        SDL_StartTextInput();
    }
    // The function that was set calls SDL, so it is withdrawn before the display goes.
    ~Screen() { setClipboard(nullptr); }

    void resize() {
        _pixels = display->pixels();
        device().screen_width = static_cast<int>(_pixels.x);
        device().screen_height = static_cast<int>(_pixels.y);
        setScreenSize(device().screen_width, device().screen_height);
    }
    // Of a point in the window, whose units may be larger than pixels.
    Float2 pixelAt(int x, int y) const {
        // In a window of 800 by 600 units with 1600 by 1200 pixels, the point 200, 150 is a
        // quarter of the way along both sides and becomes the pixel 400, 900. The ones keep the
        // division from meeting a zero.
        int window_width = 1, window_height = 1;
        SDL_GetWindowSize(display->window(), &window_width, &window_height);
        return fromShare(static_cast<float>(x) / static_cast<float>(std::max(1, window_width)),
                         static_cast<float>(y) / static_cast<float>(std::max(1, window_height)));
    }
    // SDL counts shares from the top, the scene from the bottom, hence 1 - y.
    Float2 fromShare(float x, float y) const { return {x * _pixels.x, (1 - y) * _pixels.y}; }
    // There an input method lists what can be chosen.
    void showChoicesBeside(const Node& field) const {
        // Serves twice: first it holds the window's size, then the field's rectangle.
        SDL_Rect place;
        SDL_GetWindowSize(display->window(), &place.w, &place.h);
        const Rect world = field.worldRect();
        const Float2 unit{static_cast<float>(place.w) / _pixels.x, static_cast<float>(place.h) / _pixels.y};
        const Float2 low = toScreen({world.low.x, world.low.y, 0}), high = toScreen({world.high.x, world.high.y, 0});
        // Back to window units from the top. With 1200 rows of pixels shown in 600 units, an upper
        // edge at pixel 300 comes to 450.
        place = {static_cast<int>(low.x * unit.x), static_cast<int>((_pixels.y - high.y) * unit.y),
                 static_cast<int>((high.x - low.x) * unit.x), static_cast<int>((high.y - low.y) * unit.y)};
        SDL_SetTextInputRect(&place);
    }

    std::unique_ptr<Display> display;
    Fingers fingers;
    InputMethod input_method;

private:
    Float2 _pixels;
};

Window::Window(const std::string& title, int width, int height)
    : _screen(std::make_unique<Screen>(title, width, height)) {}
Window::~Window() = default;

void Window::draw() {
    // Set for each picture, so a change of the setting counts from the next one. The value -1
    // keeps the screen awake.
    deviceSettings().screen_sleep == -1 ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    _screen->display->draw();
}

Shared<Texture> Window::read() const {
    return _screen->display->read();
}

void Window::takeEvents() {
    Screen& screen = *_screen;
    Loop& loop = Loop::current();
    const auto mouse = [&](int x, int y, TouchPhase phase) { loop.input.touch(0, screen.pixelAt(x, y), phase, true); };
    const auto finger = [&](int number, const SDL_TouchFingerEvent& event, TouchPhase phase) {
        // Fingers already come as shares of the window, not in its units. Those without a number
        // are passed over.
        if (number >= 0) loop.input.touch(number, screen.fromShare(event.x, event.y), phase);
    };
    const auto compose = [&](const char* text) {
        loop.input.compose(text);
        // An empty text means that the composition has ended.
        screen.input_method.compose(*text != '\0');
        if (const auto field = loop.input.focus()) screen.showChoicesBeside(*field->node());
    };
    // Stands before the loop, so that text which the input method still sends is already refused
    // below.
    if (!loop.input.focus()) screen.input_method.forget();
    bool writes = true;  // some alphabets come as text also while Ctrl is held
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
                // Without the button held, a mouse that moves is no touch.
                if (event.motion.state & SDL_BUTTON_LMASK) mouse(event.motion.x, event.motion.y, TouchPhase::moved);
                break;
            case SDL_MOUSEBUTTONUP:
                if (event.button.button == SDL_BUTTON_LEFT) mouse(event.button.x, event.button.y, TouchPhase::ended);
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                // The wheel's event is used for its amounts only, so the place is asked for
                // separately.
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
                // The touch ends under its number before that number is free for another finger.
                finger(number, event.tfinger, TouchPhase::ended);
                if (number >= 0) screen.fingers.up(number);
                break;
            }
            case SDL_KEYDOWN:
                // held keys only repeat where text is written
                if (event.key.repeat == 0 || event.key.keysym.sym == SDLK_BACKSPACE)
                    pressKey(keyName(event.key.keysym.sym));
                // Holds for the text events that follow, up to the next key. Ctrl+V thus pastes
                // without also writing a v.
                writes = !isShortcut(event.key.keysym);
                if (asksToPaste(event.key.keysym)) loop.input.type(clipboardText());
                break;
            case SDL_TEXTINPUT:
                if (writes && !screen.input_method.hasJustForgotten()) loop.input.type(event.text.text);
                break;
            case SDL_TEXTEDITING:
                compose(event.edit.text);
                break;
            case SDL_TEXTEDITING_EXT:  // a long one
                compose(event.editExt.text);
                // SDL leaves the long text to whoever takes the event, so it is freed here, once
                // compose has used it.
                SDL_free(event.editExt.text);
                break;
            default:
                break;
        }
    }
}

}  // namespace tarnhold::engine
