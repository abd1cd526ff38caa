/*
 * Drives a real window through SDL's dummy video driver and checks what it shows and what input it
 * takes in. Input tests push an SDL event into the queue, let the window take it and step the
 * world, then look at the engine's state. Picture tests compare the window's pixels with those of
 * the engine's own painter, or look at single pixels and shares of colour. The environment
 * variables outlive a test, so the fixture sets the drivers again whenever it opens a window.
 */
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "engine/ExampleScreen.h"
#include "engine/device/Device.h"
#include "engine/objects/Node.h"
#include "engine/picture/Painter.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Pictures.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/picture/Screen.h"
#include "engine/scene/SceneLoader.h"
#include "engine/storage/Files.h"
#include "engine/window/Window.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// A window in memory: no display is needed.
struct WindowTest : testing::Test {
    WindowTest() { open(); }
    // With a renderer's name the triangles go to SDL, as they do to a graphics card.
    void open(const char* renderer = "") {
        // SDL looks at these names when it starts its video and makes a renderer, so they must be
        // set before the window is built.
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        setenv("SDL_RENDER_DRIVER", renderer, 1);
        // The old window has to go first: an assignment alone would build the new one while the
        // old one still stood.
        window.reset();
        window = std::make_unique<Window>("Test", 450, 800);
    }
    // Adds a gauge filled to 0.7 of a turn to the loaded scene, so that slanted edges are compared
    // too.
    void showShop() {
        example::shipShop();
        loadScene("main");
        world.step();
        const auto gauge = Node::make("gauge")->add<Image>();
        gauge->sprite = spriteNamed("Hero_Falcon");
        gauge->fill = Fill::radial;
        gauge->fill_amount = 0.7f;
        window->draw();
    }
    void mouse(std::uint32_t type, Float2 screen) {
        SDL_Event event{};
        event.type = type;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = static_cast<int>(screen.x);
        // SDL counts rows from the top and the engine from the bottom: in a window 800 high, y =
        // 500 becomes 300.
        event.button.y = static_cast<int>(screenSize().y - screen.y);
        SDL_PushEvent(&event);
        window->takeEvents();
        world.step();
    }

    // Declared before the window, so it is destroyed after it.
    support::World world;
    std::unique_ptr<Window> window;
};

TEST_F(WindowTest, FollowsTheDeviceAndItsSettings) {
    // -1 keeps the screen awake and -2 leaves the screen saver to the system; the change is looked
    // for after a draw.
    for (const int sleep : {-1, -2}) {
        deviceSettings().screen_sleep = sleep;
        window->draw();
        EXPECT_EQ(SDL_IsScreenSaverEnabled() == SDL_TRUE, sleep == -2);
    }
    window.reset();
    window = std::make_unique<Window>("Test", 500, 600);
    EXPECT_EQ(device().screen_width, 500);
    EXPECT_EQ(device().screen_height, 600);
    open();
}

TEST_F(WindowTest, ShowsExactlyWhatThePictureFileShows) {
    // The picture makes the round trip through a PNG file, which loses nothing, so the pixels can
    // be compared exactly.
    const auto saved = [&] {
        std::filesystem::create_directories(world.folder);
        savePicture(world.folder + "/shop.png");
        return readTexture(files::read(world.folder + "/shop.png").value());
    };
    showShop();
    // Two empty pictures would be equal as well, so fewer than 180000 of the 360000 pixels may be
    // backdrop.
    EXPECT_LT(std::ranges::count(saved()->pixels, packed(backdrop)), 450 * 800 / 2);
    EXPECT_TRUE(window->read()->pixels == saved()->pixels);

    SDL_Event event{};  // tells which window it is
    // Peeking leaves the event in the queue, so the window still gets it from takeEvents.
    ASSERT_GT(SDL_PeepEvents(&event, 1, SDL_PEEKEVENT, SDL_WINDOWEVENT, SDL_WINDOWEVENT), 0);
    SDL_SetWindowSize(SDL_GetWindowFromID(event.window.windowID), 701, 903);
    // The new size arrives as an event, so it must be taken before the step and the draw that are
    // to use it.
    window->takeEvents();
    world.step();
    window->draw();
    EXPECT_EQ(window->read()->width, 701);
    EXPECT_TRUE(window->read()->pixels == saved()->pixels);
}

TEST_F(WindowTest, ARendererShowsNearlyTheSame) {
    open("software");
    showShop();
    const auto shown = window->read(), drawn = drawPicture();
    ASSERT_EQ(shown->pixels.size(), drawn->pixels.size());
    EXPECT_FALSE(shown->pixels == drawn->pixels) << "the renderer wasn't used";
    // The edges of shapes and letters are rounded differently, which evens out within a square.
    constexpr int side = 25, most = 10;
    // Differences are summed with their signs, so +5 at one pixel cancels -5 at another in the
    // same square.
    std::map<std::array<int, 3>, int> differences;  // by column, row and colour
    // In a picture 450 wide, pixel 11300 is at column 50 of row 25, which is square 2, 1. The
    // shifts 0, 8 and 16 leave out the alpha in the top byte.
    for (int i = 0; i < static_cast<int>(shown->pixels.size()); ++i)
        for (int shift = 0; shift < 24; shift += 8)
            differences[{i % shown->width / side, i / shown->width / side, shift}] +=
                static_cast<int>(shown->pixels[i] >> shift & 0xFF) - static_cast<int>(drawn->pixels[i] >> shift & 0xFF);
    // The limit is 10 * 25 * 25 = 6250, an average of 10 levels for each pixel of a square.
    for (const auto& [square, difference] : differences)
        EXPECT_LT(std::abs(difference), most * side * side) << "in column " << square[0] << ", row " << square[1];
}

TEST_F(WindowTest, ARendererFollowsATextureThatChangesItsSize) {
    open("software");
    const auto image = Node::make("image")->add<Image>();
    image->node()->setSize({100, 100});
    image->texture = std::make_shared<Texture>();
    // The same texture object first grows and then shrinks, so a renderer that kept its first size
    // would show the wrong pixels.
    for (const int side : {8, 64, 4}) {
        image->texture->width = image->texture->height = side;
        image->texture->pixels = std::vector<std::uint32_t>(side * side, 0xFF0000FF);
        // The first half of the pixels is the upper half of the rows: with side 8, 32 green pixels
        // fill rows 0 to 3 and the rest stay red.
        std::fill_n(image->texture->pixels.begin(), side * side / 2, 0xFF00FF00);
        image->texture->upload();
        window->draw();
        // The image covers rows 350 to 449 around the middle, so row 355 lies in its green half
        // and row 445 in its red one.
        EXPECT_EQ(window->read()->pixels.at(355 * 450 + 225), 0xFF00FF00) << side;
        EXPECT_EQ(window->read()->pixels.at(445 * 450 + 225), 0xFF0000FF) << side;
    }
}

TEST_F(WindowTest, TakesTheMouseAndKeysAndItsSize) {
    const auto button = Node::make("button")->add<Button>();
    button->node()->setSize(Button::natural_size);
    button->onLoaded();
    button->node()->setPosition({50, 100, 0});
    int clicks = 0;
    button->clicks.add(button, 0, [&] { ++clicks; });
    world.step();
    const Float2 at = toScreen({50, 100, 0});
    mouse(SDL_MOUSEBUTTONDOWN, at);
    // The namespace is needed because the fixture's own mouse() hides the engine's.
    EXPECT_TRUE(engine::mouse().held);
    mouse(SDL_MOUSEBUTTONUP, at);
    EXPECT_EQ(clicks, 1);

    SDL_Event key{};
    key.type = SDL_KEYDOWN;
    key.key.keysym.sym = SDLK_ESCAPE;
    SDL_PushEvent(&key);
    window->takeEvents();
    world.step();
    EXPECT_TRUE(keyPressed("Escape"));
    EXPECT_EQ(screenSize(), (Float2{450, 800}));
}

TEST_F(WindowTest, FitsOnTheDesktopUnlessToldASize) {
    window.reset();
    window = std::make_unique<Window>("Test");
    SDL_Rect free;
    ASSERT_EQ(SDL_GetDisplayUsableBounds(0, &free), 0);
    // Without a size, the window picks a portrait one: on a desktop with 800 free rows, its height
    // must be from 601 to 799.
    EXPECT_LT(device().screen_height, free.h);
    EXPECT_GT(device().screen_height, free.h * 3 / 4);
    EXPECT_LT(device().screen_width, device().screen_height);
}

TEST_F(WindowTest, SaysThatNoDisplayAnswers) {
    window.reset();
    // Without the dummy driver SDL looks for a real display, and the next two names lead to none.
    unsetenv("SDL_VIDEODRIVER");
    setenv("DISPLAY", ":999", 1);
    setenv("WAYLAND_DISPLAY", "none", 1);
    EXPECT_THROW(Window("Test"), Error);
    // Puts the dummy driver back for the tests that follow in this process.
    open();
}

TEST_F(WindowTest, PastesIntoTheFieldThatIsWritten) {
    const auto field = Node::make("code")->add<InputField>();
    field->onLoaded();
    // The line break is dropped and doesn't count towards the limit, so AB12, a break and CD34
    // become AB12CD.
    field->limit = 6;
    field->select();
    writeClipboard("AB12\nCD34");
    // The key's letter and the modifiers held with it, the text that follows the key, or null for
    // none, and what the field must then hold.
    struct Case {
        int letter, held;
        const char* text;
        std::string written;
    };
    constexpr int cyrillic_em = 0x43C;  // where others have the V
    // with Ctrl alone, an input method hands over the letter that it was putting together
    for (const auto& [letter, held, text, written] : std::vector<Case>{{SDLK_v, 0, "v", "v"},
                                                                       {SDLK_v, KMOD_LCTRL, nullptr, "AB12CD"},
                                                                       {cyrillic_em, 0, "м", "м"},
                                                                       {cyrillic_em, KMOD_LCTRL, "м", "AB12CD"},
                                                                       {SDLK_LCTRL, KMOD_LCTRL, "한", "한"}}) {
        field->set("");
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        // The Cyrillic letter keeps the scancode of V, so pasting has to work by the key's place
        // and not only by its letter.
        event.key.keysym = {letter == SDLK_LCTRL ? SDL_SCANCODE_LCTRL : SDL_SCANCODE_V, letter,
                            static_cast<std::uint16_t>(held), 0};
        SDL_PushEvent(&event);
        if (text) {
            event = {};
            event.type = SDL_TEXTINPUT;
            SDL_strlcpy(event.text.text, text, sizeof event.text.text);
            SDL_PushEvent(&event);
        }
        window->takeEvents();
        world.step();
        EXPECT_EQ(field->get(), written);
    }
}

TEST_F(WindowTest, AnUnfinishedLetterStaysInItsField) {
    Ref<InputField> fields[2];
    for (Ref<InputField>& field : fields) {
        field = Node::make("field")->add<InputField>();
        field->onLoaded();
    }
    const auto take = [&](std::uint32_t type, const char* text) {
        SDL_Event event{};
        event.type = type;
        // The two kinds of event keep their text in different members, with arrays of the same
        // length.
        SDL_strlcpy(type == SDL_TEXTEDITING ? event.edit.text : event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
        window->takeEvents();
        world.step();
    };
    fields[0]->select();
    take(SDL_TEXTEDITING, "한");
    input().setFocus(nullptr);
    // Lets the window notice that the focus has gone before the other field gets it; the first
    // field keeps its unfinished letter.
    window->takeEvents();
    fields[1]->select();
    take(SDL_TEXTINPUT, "한");  // some input methods write what they are told to forget
    EXPECT_EQ(fields[0]->get(), "한");
    EXPECT_EQ(fields[1]->get(), "");
}

TEST_F(WindowTest, FingersGetTheSmallestFreeNumber) {
    // SDL gives fractions of the window from the top left, so 0.5, 0.25 becomes 225, 600 in pixels
    // from the bottom left. Ended touches are left out of the result.
    const auto finger = [&](std::uint32_t type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
        window->takeEvents();
        world.step();
        std::map<int, Float2> down;
        for (const Touch& touch : touches())
            if (touch.phase != TouchPhase::ended) down[touch.id] = touch.position;
        return down;
    };
    using Down = std::map<int, Float2>;
    EXPECT_EQ(finger(SDL_FINGERDOWN, 70, 0.5f, 0.25f), (Down{{0, {225, 600}}}));
    finger(SDL_FINGERDOWN, 71, 0, 0);
    EXPECT_EQ(finger(SDL_FINGERMOTION, 71, 1, 0.5f), (Down{{0, {225, 600}}, {1, {450, 400}}}));
    finger(SDL_FINGERUP, 70, 0.5f, 0.25f);
    // Finger 70 has freed number 0, which 72 takes, while 71 keeps its 1.
    EXPECT_EQ(finger(SDL_FINGERDOWN, 72, 0, 1), (Down{{0, {0, 0}}, {1, {450, 400}}}));
}

TEST_F(WindowTest, GreyMaterialsTakeTheColourAway) {
    Const::Init();
    const auto image = Node::make("image")->add<Image>();
    image->node()->setSize({100, 100});
    image->color = {1, 0, 0, 1};
    const auto middle = [] {
        const auto picture = drawPicture();
        return picture->pixels[static_cast<std::size_t>(400 * 450 + 225)];
    };
    EXPECT_EQ(middle(), 0xFF0000FF);
    image->material = Const::Material_Grayscale;
    // Red lies in the lowest byte. Full red becomes 0x4D, which is 77 or about three tenths of
    // 255, in each channel.
    EXPECT_EQ(middle(), 0xFF4D4D4D);
    image->texture = std::make_shared<Texture>(1, 1);
    image->texture->pixels[0] = 0xFF0000FF;
    image->color = Color();
    // Red from the texture must give the same grey as red from the image's colour.
    EXPECT_EQ(middle(), 0xFF4D4D4D);
    image->material = Const::Material_Grayscale_Bright;
    EXPECT_EQ(middle(), 0xFFA6A6A6);
}

TEST_F(WindowTest, RewardsLetSomeIconsFly) {
    // The values fit one icon each up to five, then one more for every three, and 25 at most: 8
    // gives 5 + 1, and 65 gives 5 + 20.
    for (const auto& [amount, icons] : {std::pair{-3, -3}, {5, 5}, {6, 5}, {8, 6}, {65, 25}, {1000, 25}})
        EXPECT_EQ(Const::MoveObjAmount(amount), icons);
}

TEST_F(WindowTest, GaugesShowTheirShare) {
    const auto image = Node::make("gauge")->add<Image>();
    image->node()->setSize({100, 100});
    const auto share = [&](Fill fill, float amount) {
        image->fill = fill;
        image->fill_amount = amount;
        const auto picture = drawPicture();
        const auto white = std::count(picture->pixels.begin(), picture->pixels.end(), 0xFFFFFFFF);
        // The image covers 100 * 100 pixels, so the tolerance of 0.02 allows 200 pixels for
        // rounded edges.
        return static_cast<double>(white) / 10000;
    };
    // Without a fill the amount is ignored and the whole image shows.
    EXPECT_NEAR(share(Fill::none, 0.2f), 1, 0.02);
    EXPECT_NEAR(share(Fill::horizontal, 0.3f), 0.3, 0.02);
    EXPECT_NEAR(share(Fill::vertical, 0.6f), 0.6, 0.02);
    EXPECT_NEAR(share(Fill::radial, 0.25f), 0.25, 0.02);
    EXPECT_NEAR(share(Fill::radial, 0.875f), 0.875, 0.02);
    EXPECT_EQ(share(Fill::radial, 0), 0);
}

}  // namespace
}  // namespace tarnhold::engine
