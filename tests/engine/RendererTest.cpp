#include <gtest/gtest.h>

#include <filesystem>

#include "core/PresentationConst.h"
#include "engine/Node.h"
#include "engine/animation/Particles.h"
#include "engine/picture/Camera.h"
#include "engine/picture/DeveloperLines.h"
#include "engine/picture/Look.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Image.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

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
    block.floats[nameHash("_Gauge_Fill")] = 0.25f;
    renderer->setBlock(block);
    EXPECT_EQ(pixel(-15, 0), white);
    EXPECT_EQ(pixel(0, 0), nothing);

    block = {};
    block.floats[Const::Material_TeamColor_Hue] = 127;
    renderer->setBlock(block);
    EXPECT_GT(pixel(0, 0) & 0xFF, pixel(0, 0) >> 16 & 0xFF);  // red
    block.floats[Const::Material_TeamColor_Hue_Enable] = 0;
    block.vectors[Const::Material_TintColor] = {0, 1, 0, 1};
    renderer->setBlock(block);
    EXPECT_EQ(pixel(0, 0), 0xFF00FF00);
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
    block.ints[Const::Material_NoFog] = 0;
    hidden->setBlock(block);
    EXPECT_EQ(lookOf(*hidden).tint.a, 1);
}

TEST_F(RendererTest, MaterialsAreSharedUntilOneIsChanged) {
    const auto first = square(), second = square();
    EXPECT_EQ(first->materials[0], second->materials[0]);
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
