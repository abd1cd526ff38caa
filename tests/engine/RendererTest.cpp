/*
 * Draws small scenes into memory and checks single pixels, so that material values, masks, fog,
 * cameras and callbacks are judged by the picture they give. The fixture sets the screen to 450 by
 * 800, and the index arithmetic rests on that size. Many tests take the background colour first,
 * then change a component and look again. Each look through pixel() is a whole new picture, so it
 * calls the draw callbacks too. What belongs to a frame, such as a camera's target, a captured
 * file or particles, needs a step of the world.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "core/constants/PresentationConst.h"
#include "engine/animation/Particles.h"
#include "engine/objects/Node.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/DeveloperLines.h"
#include "engine/picture/Look.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Image.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

// Notes the draw callbacks in the order they come. The word is added before the hook runs, so it
// stands in heard even when the hook throws.
struct DrawWatcher : Component {
    std::function<void()> before, after;
    std::string heard;
    void onWillDraw() override {
        heard += "will ";
        if (before) before();
    }
    void onDrawn() override {
        heard += "drawn ";
        if (after) after();
    }
};

struct RendererTest : testing::Test {
    RendererTest() { setScreenSize(450, 800); }

    Ref<SpriteRenderer> square(Float2 at = {}) {
        const auto renderer = Node::make("square")->add<SpriteRenderer>();
        renderer->sprite = std::make_shared<Sprite>();
        renderer->sprite->size = {40, 40};
        renderer->node()->setPosition({at.x, at.y, 0});
        return renderer;
    }
    // In canvas units from the middle.
    static std::uint32_t pixel(float x, float y) {
        const auto picture = drawPicture();
        // Rows start at the bottom and hold 450 pixels, so (0, 0) is 400 * 450 + 225 = 180225. The
        // index isn't checked: x must stay within -225 to 224 and y within -400 to 399.
        return picture->pixels[static_cast<std::size_t>((400 + static_cast<int>(y)) * 450 + 225 + static_cast<int>(x))];
    }
    static constexpr std::uint32_t white = 0xFFFFFFFF;

    support::World world;
};

TEST_F(RendererTest, PropertiesChangeThePicture) {
    const auto renderer = square();
    const std::uint32_t nothing = pixel(100, 100);
    EXPECT_EQ(pixel(0, 0), white);
    EXPECT_EQ(renderer->worldBox(), (Rect{{-20, -20}, {20, 20}}));

    MaterialValues block = renderer->block();
    // A fill of 0.25 leaves the left quarter of the 40 units, from -20 to -10, so -15 is inside it
    // and 0 is not.
    block.floats[nameHash("_Gauge_Fill")] = 0.25f;
    renderer->setBlock(block);
    EXPECT_EQ(pixel(-15, 0), white);
    EXPECT_EQ(pixel(0, 0), nothing);

    block = {};
    block.floats[Const::Material_TeamColor_Hue] = 127;
    renderer->setBlock(block);
    EXPECT_GT(pixel(0, 0) & 0xFF, pixel(0, 0) >> 16 & 0xFF);  // red
    // The hue stays in the block but is switched off, which leaves the tint alone. Pure green is
    // 0xFF00FF00: alpha is the highest byte and red the lowest.
    block.floats[Const::Material_TeamColor_Hue_Enable] = 0;
    block.vectors[Const::Material_TintColor] = {0, 1, 0, 1};
    renderer->setBlock(block);
    EXPECT_EQ(pixel(0, 0), 0xFF00FF00);
}

TEST_F(RendererTest, ComponentsHearOfEachPictureOfTheirNode) {
    const auto camera = Node::make("camera")->add<Camera>();
    camera->target = std::make_shared<Texture>(2, 2);
    camera->half_height = 10;
    const auto renderer = square();
    renderer->node()->setParent(camera->node());
    const auto watcher = renderer->node()->add<DrawWatcher>(), bare = Node::make("bare")->add<DrawWatcher>();
    // The colour set here must already be in the picture that follows. If the hook came too late,
    // the next picture would still show the green from the other hook.
    watcher->before = [&] { renderer->color = {1, 0, 0, 1}; };
    watcher->after = [&] { renderer->color = {0, 1, 0, 1}; };
    world.step();
    EXPECT_EQ(camera->target->pixels[0], 0xFF0000FF);
    EXPECT_EQ(std::exchange(watcher->heard, {}), "will drawn ");
    camera->target = nullptr;
    EXPECT_EQ(pixel(0, 0), 0xFF0000FF);  // also a picture between the frames
    EXPECT_EQ(std::exchange(watcher->heard, {}), "will drawn ");

    // A call needs both an enabled renderer and an enabled watcher. Each is switched off in turn,
    // and neither step calls anything.
    renderer->setEnabled(false);
    world.step();
    renderer->setEnabled(true);
    watcher->setEnabled(false);
    world.step();
    EXPECT_EQ(watcher->heard + bare->heard, "");
    bare->node()->add<Image>();
    world.step();
    EXPECT_EQ(bare->heard, "will drawn ");
}

TEST_F(RendererTest, WhoHearsOfAPictureMayDoAnything) {
    const support::LogLines log;
    const std::uint32_t nothing = pixel(0, 0);
    const auto earlier = square({-100, 0})->node()->add<DrawWatcher>(), actor = square()->node()->add<DrawWatcher>(),
               later = square({100, 0})->node()->add<DrawWatcher>();
    // Neither hook may run, since actor destroys both nodes first: earlier would hear of the end
    // of the picture, later of its beginning.
    earlier->after = later->before = [] { ADD_FAILURE() << "it is destroyed"; };
    actor->before = [&] {
        destroy(earlier->node());
        destroy(later->node());
        square({0, 100});
        // This draws a picture while another is under way. The hook throws whenever it is entered,
        // so the single log line below shows that the nested picture doesn't enter it again.
        snapScreen(0.1f);
        throw Error("no");
    };
    actor->after = [&] { destroy(actor->node()); };
    // One picture serves all four looks, because pixel() would draw anew when actor is already
    // gone. The error doesn't keep actor out of the picture, and the square made in its hook is in
    // it as well.
    const auto picture = drawPicture();
    const auto at = [&](int x, int y) { return picture->pixels[static_cast<std::size_t>((400 + y) * 450 + 225 + x)]; };
    EXPECT_EQ((std::array{at(-100, 0), at(0, 0), at(100, 0), at(0, 100)}),
              (std::array{nothing, white, nothing, white}));
    EXPECT_EQ(log.count("DrawWatcher.onWillDraw"), 1);
    EXPECT_FALSE(actor);
    world.run(0.2);  // the memory is freed, and nobody looks at it
}

TEST_F(RendererTest, MasksLeaveRenderersWithoutInteractionWhole) {
    const auto mask = Node::make("mask")->add<Mask>();
    // The mask reaches 5 units from the middle, so x = 15 lies inside the square but outside the
    // mask.
    mask->node()->setSize({10, 10});
    const auto renderer = square();
    renderer->node()->setParent(mask->node());
    EXPECT_NE(pixel(15, 0), white);
    renderer->masked = false;
    EXPECT_EQ(pixel(15, 0), white);
}

TEST_F(RendererTest, GraphicsFollowTheirMaterialAndKeepTheirClipInACopy) {
    const std::uint32_t nothing = pixel(0, 0);
    const auto image = Node::make("gauge")->add<Image>();
    image->node()->setSize({40, 40});
    image->placeholder = true;  // no faint frame, since it has a fill
    image->fill = Fill::horizontal;
    image->material = std::make_shared<Material>();
    image->material->values.vectors[Const::Material_TintColor] = {0, 1, 0, 1};
    // The clip keeps the left half, x from -20 to 0. The original is destroyed before the gauge is
    // looked at, so both pixels come from the copy.
    image->clip = {{-20, -20}, {0, 20}};
    copy(image->node());
    destroy(image->node());
    EXPECT_EQ(pixel(-10, 0), 0xFF00FF00);
    EXPECT_EQ(pixel(10, 0), nothing);
}

TEST_F(RendererTest, FogHidesWhatItsMaskCovers) {
    const auto mask = std::make_shared<Texture>(2, 2);
    mask->pixels = {0xFF000000, 0, 0, 0};  // only the lower left quarter of the screen is seen
    MaterialValues block;
    block.textures[Const::Material_FogMask].texture = mask;
    block.vectors[Const::Material_FogTrans] = {0.5f, 0.5f, 0.5f, 0.5f};
    const auto seen = square({-100, -100}), hidden = square({100, 100});
    seen->setBlock(block);
    hidden->setBlock(block);
    EXPECT_EQ(lookOf(*seen).tint.a, 1);
    EXPECT_EQ(lookOf(*hidden).tint.a, 0);
    // An entry of 0 under this name lifts the fog, and the hidden square gets its full tint back.
    block.ints[Const::Material_NoFog] = 0;
    hidden->setBlock(block);
    EXPECT_EQ(lookOf(*hidden).tint.a, 1);
}

TEST_F(RendererTest, MaterialsAreSharedUntilOneIsChanged) {
    const auto first = square(), second = square();
    EXPECT_EQ(first->materials[0], second->materials[0]);
    // The first call gives this renderer a material of its own, and the next call returns the same
    // one. The keyword therefore greys first and leaves second alone.
    const auto own = first->ownMaterial();
    own->keywords.insert("BOOLEAN_PETRIFICATION_ON");
    EXPECT_EQ(first->ownMaterial(), own);
    EXPECT_EQ(lookOf(*first).grey, 1);
    EXPECT_EQ(lookOf(*second).grey, 0);
    EXPECT_EQ(first->ownMaterial(3), nullptr);
}

TEST_F(RendererTest, CamerasWithATargetDrawTheirOwnPart) {
    const auto camera = Node::make("camera")->add<Camera>();
    camera->node()->setPosition({50, 50, 0});
    camera->target = std::make_shared<Texture>(20, 10);
    const auto model = square();
    model->node()->setParent(camera->node());
    // Positions count from the parent, so the model stands where the camera does, at (50, 50) in
    // the scene.
    model->node()->setPosition({0, 0, 0});
    const std::uint32_t nothing = pixel(150, 150);
    world.step();
    EXPECT_EQ(camera->target->pixels[5 * 20 + 10], white);
    EXPECT_EQ(camera->target->pixels[5 * 20], 0u);  // transparent
    EXPECT_EQ(pixel(50, 50), nothing);
    camera->target = nullptr;
    EXPECT_EQ(pixel(50, 50), white);
    EXPECT_EQ(snapScreen(0.5f, 2)->width, 225);
}

TEST_F(RendererTest, WhatIsDrawnForOneFrame) {
    std::filesystem::create_directories(world.folder);
    const std::string file = world.folder + "/screen.png";
    const std::uint32_t nothing = pixel(0, 0);
    // The line shows in pictures taken before the next step and is gone after it. The capture
    // below is the reverse: it is only noted now, and that step writes the file.
    drawLine({-50, 0, 0}, {50, 0, 0}, {1, 0, 0, 1});
    EXPECT_EQ(pixel(0, 0), 0xFF0000FF);
    captureScreen(file);
    EXPECT_FALSE(std::filesystem::exists(file));
    world.step();
    EXPECT_TRUE(std::filesystem::exists(file));
    EXPECT_EQ(pixel(0, 0), nothing);
}

TEST_F(RendererTest, ParticlesPlayWheneverTheyAppear) {
    const auto particles = Node::make("sparks")->add<Particles>();
    // The last particle is born by 0.4 and lives for 0.5, so all is over by 0.9. The two runs
    // below add up to 1.1.
    particles->duration = 0.4;
    particles->lifetime = 0.5;
    world.run(0.3);
    EXPECT_GT(particles->count(), 5);
    EXPECT_NE(drawPicture()->pixels, std::vector<std::uint32_t>(450 * 800, drawPicture()->pixels[0]));
    world.run(0.8);
    EXPECT_FALSE(particles->playing());
    particles->node()->setActive(false);
    particles->node()->setActive(true);
    EXPECT_TRUE(particles->playing());
    world.run(0.2);
    particles->stop();
    EXPECT_TRUE(particles->playing());  // those that live finish
    particles->clear();
    EXPECT_FALSE(particles->playing());
}

}  // namespace
}  // namespace tarnhold::engine
