/*
 * Checks single parts of the visuals without playing a match: the fog mask, spell effects and
 * their pool, the shake and the framing of the camera. The fog tests fill a small grid, run
 * DoAsync directly and read the mask from the pixels. The others build a few nodes, let the world
 * run for a given time and compare positions or scales with values worked out by hand.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneLoader.h"
#include "match/field/nav/native/HWNative.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/camera/CameraFraming.h"
#include "match/visuals/camera/Shake.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/fog/MatchClientFogRendererData.h"
#include "refdata/battle/RefMatchMap.h"
#include "support/ShownMatch.h"

namespace tarnhold {
namespace {

// 10 x 10 cells with a border of 4.
MatchClientFogRendererData foggedGrid(bool mirror, int obstacle_at = -1) {
    // Comes first, before any renderer data is built.
    HWNative::context::init();
    // With the border on both sides, 10 cells become 4 + 10 + 4 = 18.
    const auto grid = makeShared<FogGrid>(FogGrid{{4, 4}, {18, 18}, {10, 10}, {28, 21}, mirror, {}, {}});
    grid->terrain.resize(100);
    // Cells are numbered x + y * 10 without the border; -1 means no obstacle.
    if (obstacle_at >= 0) grid->terrain[static_cast<std::size_t>(obstacle_at)].obstacle = true;
    return MatchClientFogRendererData(grid);
}

unsigned maskAt(const MatchClientFogRendererData& data, int x, int y) {
    // A row of pixels is 32 wide, more than the 18 cells in use, and the mask is the top byte. An
    // index outside the picture throws.
    return data.pixels.at(static_cast<std::size_t>(x + y * 32)) >> 24;
}

TEST(FogMask, ARevealedCellClearsItsNeighboursALittleAndIsMirrored) {
    for (const bool mirror : {false, true}) {
        MatchClientFogRendererData data = foggedGrid(mirror);
        data.fog_data_source[2 + 1 * 10] = 0;
        data.DoAsync();
        // Cell (2, 1) lies at (6, 5) once the border of 4 is added. Mirrored, both are counted
        // from the other end of 0 to 17: 17 - 6 = 11 and 17 - 5 = 12.
        const int x = mirror ? 11 : 6, y = mirror ? 12 : 5;
        EXPECT_EQ(maskAt(data, x + 1, y - 1), 29u);
        EXPECT_EQ(maskAt(data, x + 2, y), 0u);
        EXPECT_FALSE(data.mesh_indices.empty());
    }
}

TEST(FogMask, SightReachesIntoTheBorderUnlessSomethingStandsBetween) {
    const auto border = [](bool check_visible) {
        MatchClientFogRendererData data = foggedGrid(false, 0 + 5 * 10);
        data.outbound_list.push_back({{-3, 1, 5, 9}, check_visible});
        data.DoAsync();
        // Pixel (2, 9) is cell (-2, 5), in the border just behind the obstacle at (0, 5).
        return maskAt(data, 2, 9);
    };
    EXPECT_EQ(border(false), 255u);
    EXPECT_LT(border(true), 64u);
}

TEST(FogMask, OfOneMapEveryWindowShowsTheSame) {
    HWNative::context::init();
    const auto shown = [](const Row<RefMatchMap>& map, int border, IntVector4 sight) {
        const int count = 10 + 2 * border;
        const auto grid =
            makeShared<FogGrid>(FogGrid{{border, border}, {count, count}, {10, 10}, {28, 21}, false, {}, map});
        grid->terrain.resize(100);
        grid->terrain[0 + 5 * 10].obstacle = true;
        MatchClientFogRendererData data(grid);
        data.outbound_list.push_back({sight, true});
        data.DoAsync();
        return data.pixels;
    };
    const auto map = makeShared<RefMatchMap>();
    // Runs the same map once with another border and another sight, so that anything remembered
    // for the map is already there.
    shown(map, 4, {-1, 1, 7, 9});
    const IntVector4 sight{-3, -1, 5, 7};
    // What was remembered from the window of border 4 must not leak into that of border 6: the
    // result has to equal one made with no map at all.
    EXPECT_EQ(shown(map, 6, sight), shown(nullptr, 6, sight));
}

TEST(SpellEffect, ScalesAndWaitsFromWhatWasAuthoredAndIsForgottenInThePool) {
    support::Stage stage;
    const Ref<ActorData> source = engine::findTemplate("effect_blackice_blue")->get<ActorData>();
    const auto effect = Effect_Single::Spawn<Effect_Spell>(source, {}, Node::make("root"));
    const HeldEffect<Effect_Spell> held = effect;
    // Both values are set twice. If the second call built on the first instead of on what was
    // authored, the results below would be off.
    for (const float range : {1.0f, 5.0f}) {
        effect->SetRange(range);
        effect->SetHitDelay(range);
    }
    EXPECT_FLOAT_EQ(effect->node()->scale().x, 2);
    EXPECT_NEAR(firstBelow<Particles>(effect->node())->start_delay, 5, 1e-4);

    stage.world.run(2);
    // The pool returns the same object, so the old holder's pointer would look valid. It has to be
    // empty all the same, since the effect now belongs to another.
    EXPECT_EQ(Effect_Single::Spawn<Effect_Spell>(source, {}, Node::make("root")), effect);
    EXPECT_FALSE(held.get());
}

TEST(ShakeTest, ASecondShakeBeginsWhereTheFieldLiesNow) {
    support::World world;
    const Ref<Node> parent = Node::make("parent"), field = Node::make("field", parent);
    // Moves the parent away so that local and world positions differ; a mix-up of the two would
    // show.
    parent->setPosition({100, 0, 0});
    const Ref<Shake> shake = field->add<Shake>();
    for (const float x : {5.0f, -40.0f}) {
        field->setPosition({x, 0, 0});
        shake->StartShake(0.5f, 30, 0.98f, 2, 0.2f, 20);
        // Stops at 0.33 of 0.5 seconds, in the middle of the shake, where the field is off its
        // place.
        world.run(0.33, 0.11);
        EXPECT_NE(field->position().x, x);
        shake->StartShake(0.2f, 30, 0.98f, 2, 0.2f, 20);
        world.run(1);
        // The second shake began from a displaced field and still has to end at x. The second
        // round, at -40, shows that the place is not kept from the first.
        EXPECT_NEAR(field->position().x, x, 1e-3);
    }
}

TEST(CameraFraming, ACubeJustFillsTheViewAndMarginsShiftIt) {
    std::vector<Float3> cube;
    // The three low bits of i choose the sign on each axis, which gives the eight corners.
    for (int i = 0; i < 8; ++i) cube.push_back({i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f});
    CameraPositionCalculate camera;
    camera.Pitch = camera.Yaw = 0;
    EXPECT_NEAR(camera.MultiTargetView(60, 1, cube).position.x, -0.5, 1e-4);
    camera.PaddingUp = camera.PaddingDown = camera.PaddingLeft = camera.PaddingRight = 0;
    // Half the angle is 30 degrees, and 0.5 / tan 30 = 0.866 is the distance at which the near
    // face fills the view. That face lies 0.5 before the centre, so the camera stands at -1.366.
    EXPECT_NEAR(camera.MultiTargetView(60, 1, cube).position.z, -1.366, 1e-3);
}

}  // namespace
}  // namespace tarnhold
