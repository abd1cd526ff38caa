/*
 * Draws small pictures written by the fixture, and the game's own, and compares single pixels,
 * sizes and cache contents. A name leads through aliases and recolouring to a sprite, the sprite
 * makes a texture for the wanted scale, and a cache keeps such rasters by scale and colour.
 * Several tests read the whole screen through the fixture; others ask for a texture directly.
 * Pixel rows count from the bottom, so row 0 is the lowest one.
 */
#include <gtest/gtest.h>

#include "engine/drawings/Drawing.h"
#include "engine/drawings/RasterCache.h"
#include "engine/loop/Loop.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Pictures.h"
#include "engine/picture/PixelPainter.h"
#include "engine/picture/Renderers.h"
#include "engine/picture/Screen.h"
#include "engine/storage/Files.h"
#include "engine/storage/PackageIndex.h"
#include "engine/widgets/Image.h"
#include "support/SourceFolder.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct DrawingTest : testing::Test {
    // Pixels hold alpha in the highest byte, then blue, green and red, which is the reverse of the
    // order in an SVG colour.
    static constexpr std::uint32_t blue = 0xFFFF0000, red = 0xFF0000FF, white = 0xFFFFFFFF, yellow = 0xFF00FFFF;
    support::World world;

    DrawingTest() {
        setScreenSize(450, 800);
        // Both colours have three shades, so "flag:red" can exchange each blue for its red
        // counterpart.
        file("palette.json",
             R"({"blue": ["#8888ff", "#0000ff", "#000088"], "red": ["#ff8888", "#ff0000", "#880000"]})");
        // left blue, right white
        file("pictures/units/flag.svg", R"(<svg width="20" height="10" viewBox="0 0 2 1" data-foot="0.1" fill="#0000FF">
            <rect width="1" height="1"/><rect x="1" width="1" height="1" fill="#ffffff"/></svg>)");
        // A yellow rim 3 wide around a blue middle; data-border keeps the outer 5 from being
        // stretched.
        file("pictures/frame.svg", R"(<svg width="12" height="12" data-border="5">
            <rect width="12" height="12" fill="#ffff00"/><rect x="3" y="3" width="6" height="6" fill="#0000ff"/></svg>)");
        // "lost" leads to a picture that doesn't exist and "ring" to itself. "half" crops from 10
        // left of the flag, so its left half is empty and shows the frame beneath.
        file("pictures/more/names.json", R"({ "enemy": "flag:red", "lost": "nothing", "ring": "ring",
            "half": { "of": "enemy", "crop": [-10, 0, 20, 10], "size": [40, 40], "on": "frame" } })");
    }
    static void file(const std::string& name, const std::string& text) {
        files::write(folders().package + "/" + name, text);
    }
    static Ref<Image> show(const std::string& name, Float2 size) {
        const Ref<Image> image = Node::make(name)->add<Image>();
        image->node()->setSize(size);
        image->sprite = findSprite(name);
        return image;
    }
    // Coordinates count from the middle of the 450 by 800 screen: (-3, 0) is index 400 * 450 +
    // 222. The scene is drawn anew at each call, so changes made in between are seen.
    static std::uint32_t pixelAt(int x, int y) {
        return drawPicture()->pixels.at(static_cast<std::size_t>((400 + y) * 450 + 225 + x));
    }
};

TEST_F(DrawingTest, StaysSharpAtAnySize) {
    const Ref<Image> flag = show("flag", {400, 200});
    EXPECT_EQ(flag->sprite->size, (Float2{20, 10}));
    EXPECT_FLOAT_EQ(flag->sprite->pivot.y, 0.1f);
    // The flag is shown twenty times its size. Enlarged pixels would blur the edge at 0 far beyond
    // these two places; a drawing made for this size doesn't.
    EXPECT_EQ(pixelAt(-3, 0), blue);
    EXPECT_EQ(pixelAt(2, 0), white);
}

TEST_F(DrawingTest, TheStripsOfALargeOneLieInOrder) {
    file("pictures/rows.svg", R"(<svg width="4" height="4"><rect width="4" height="1" fill="#0000ff"/>
        <rect y="1" width="4" height="1" fill="#ff0000"/><rect y="2" width="4" height="1" fill="#ffffff"/>
        <rect y="3" width="4" height="1" fill="#ffff00"/></svg>)");
    // Scale 200 makes 4 units at least 800 rows, enough for the drawing to be made in strips.
    const auto texture = findSprite("rows")->textureFor(200);
    ASSERT_GE(texture->height, 800);
    for (int row = 0; row < texture->height; ++row) {
        // Four times the distance from the last colour edge. With 800 rows, row 201 gives 4 and is
        // skipped, while row 202 gives 8 and is checked.
        const int place = row * 4 % texture->height;
        if (place < 8 || place > texture->height - 8) continue;  // two colours meet
        // The last rect of the SVG is the lowest, so it comes first here.
        const std::uint32_t expected = std::array{yellow, white, red, blue}[row * 4 / texture->height];
        ASSERT_EQ(texture->pixels[static_cast<std::size_t>(row * texture->width)], expected) << row;
    }
}

TEST_F(DrawingTest, NinePartsKeepTheirBorder) {
    show("frame", {300, 100});
    // The left edge is at -150, and the rim stays 3 wide, so -149 is yellow and -145 blue.
    // Stretched as a whole, the rim would be 75 wide.
    EXPECT_EQ(pixelAt(-149, 0), yellow);
    EXPECT_EQ(pixelAt(-145, 0), blue);
    EXPECT_EQ(pixelAt(0, 48), yellow);
}

TEST_F(DrawingTest, AnAliasRecoloursCropsAndLiesOnAnother) {
    EXPECT_EQ(show("half", {40, 40})->sprite->size, (Float2{40, 40}));
    // The right half shows the flag's left part, which "enemy" has turned red; left of the middle
    // the frame is seen through the empty crop.
    EXPECT_EQ(pixelAt(10, 0), red);
    EXPECT_EQ(pixelAt(-5, 0), blue);
    EXPECT_EQ(pixelAt(-17, 0), yellow);
}

TEST_F(DrawingTest, ATeamRecoloursOnlyTheBlue) {
    const auto figure = Node::make("figure")->add<MeshRenderer>();
    figure->node()->setSize({200, 100});
    figure->sprite = findSprite("flag");
    MaterialValues team;
    team.floats[nameHash("_TeamColor_Hue")] = 127;
    figure->setBlock(team);
    EXPECT_EQ(pixelAt(-50, 0), red);
    // The white half has no blue to replace, so the team leaves it as it was.
    EXPECT_EQ(pixelAt(50, 0), white);
}

TEST_F(DrawingTest, ARimOfLightLiesJustOutsideOfTheOutline) {
    const auto figure = Node::make("figure")->add<MeshRenderer>();
    figure->node()->setSize({200, 100});
    figure->sprite = findSprite("flag");
    // Both are read before the keyword is set. The figure ends at -100, so the rim has to reach 2
    // pixels out but not 10.
    const std::uint32_t beside = pixelAt(-102, 0), inside = pixelAt(-50, 0);
    figure->ownMaterial()->keywords.insert("BOOLEAN_RIMLIGHT_ON");
    EXPECT_NE(pixelAt(-102, 0), beside);
    EXPECT_EQ(pixelAt(-110, 0), beside);
    EXPECT_EQ(pixelAt(-50, 0), inside);
}

TEST_F(DrawingTest, ATrailShowsTheWayForAWhileAndIsClearedBeforeAJump) {
    const auto trail = Node::make("shot")->add<TrailRenderer>();
    // The bare background, to compare with once the trail is gone.
    const std::uint32_t ground = pixelAt(-50, 0);
    const auto moveTo = [&](float x) {
        trail->node()->setPosition({x, 0, 0});
        Loop::current().step(0.05);
    };
    for (const float x : {-100.0f, -50.0f, 0.0f}) moveTo(x);
    // The node is at 0 by now, so what is seen at -50 is the trail it left.
    EXPECT_NE(pixelAt(-50, 0), ground);
    trail->clear();
    EXPECT_EQ(pixelAt(-50, 0), ground);
    for (const float x : {-100.0f, -50.0f, 0.0f}) moveTo(x);
    // Six frames of 0.05 s at rest are 0.3 s, long enough for the trail to fade without being
    // cleared.
    for (int frames = 0; frames < 6; ++frames) moveTo(0);
    EXPECT_EQ(pixelAt(-50, 0), ground);
}

TEST_F(DrawingTest, MissingPicturesAreLoud) {
    const support::LogLines log;
    // An unknown name or an unknown colour gives no sprite, while a broken alias throws, because
    // its file is wrong. spriteNamed returns something to show and logs the name.
    EXPECT_FALSE(findSprite("flagg"));
    EXPECT_FALSE(findSprite("flag:pink"));
    EXPECT_THROW(findSprite("lost"), FormatError);
    EXPECT_THROW(findSprite("ring"), FormatError);
    EXPECT_TRUE(spriteNamed("flagg"));
    EXPECT_EQ(log.count("There is no picture flagg"), 1);
}

TEST_F(DrawingTest, EveryPictureOfTheGameShowsSomething) {
    const support::LogLines log;
    // Pictures now come from the game's data; the other two folders stay those of the test.
    setFolders({folders().persistent, folders().cache, support::sourceFile("data")});
    for (const auto& names : {drawingNames(), aliasNames()}) {
        EXPECT_GT(names.size(), 100u);
        for (const std::string& name : names) {
            const auto sprite = findSprite(name);
            // The shorter side becomes 24 pixels: a sprite of 48 by 12 gets scale 2. A picture
            // passes with at least five pixels that aren't fully transparent.
            const auto texture = sprite->textureFor(24 / std::min(sprite->size.x, sprite->size.y));
            EXPECT_GT(std::ranges::count_if(texture->pixels, [](std::uint32_t pixel) { return pixel >> 24 != 0; }), 4)
                << name;
        }
    }
    EXPECT_EQ(log.all(), std::vector<std::string>());
}

// There two wings meet at its middle, the right one mirrored.
TEST_F(DrawingTest, TheCountryGoesOnAboveAndBelowAField) {
    using Row = std::vector<std::uint32_t>;
    setFolders({folders().persistent, folders().cache, support::sourceFile("data")});
    // The row must exist in the picture, since the iterators aren't checked.
    const auto rowOf = [](const Texture& picture, int row) {
        const auto end = picture.pixels.begin() + std::ptrdiff_t{row + 1} * picture.width;
        return Row(end - picture.width, end);
    };
    // Joins the last 250 pixels of a row with their mirror image to 500. The wing must be at least
    // 250 wide, and the ground exactly 500, because the rows are compared pixel by pixel.
    const auto wingsAt = [&](const Texture& wing, int row) {
        const Row whole = rowOf(wing, row);
        Row both(whole.end() - 250, whole.end());
        both.insert(both.end(), whole.rbegin(), whole.rbegin() + 250);
        return both;
    };
    // Counts the columns whose three channels differ by more than 0.3 in sum: 0.2 in each makes
    // 0.6 and counts. Alpha is ignored.
    const auto changes = [](const Row& above, const Row& below) {
        int count = 0;
        for (std::size_t x = 0; x < above.size(); ++x) {
            const Color from = unpacked(above[x]), to = unpacked(below.at(x));
            count += std::abs(from.r - to.r) + std::abs(from.g - to.g) + std::abs(from.b - to.b) > 0.3f;
        }
        return count;
    };
    for (const std::string& name : drawingNames()) {
        if (!name.starts_with("field_") || !name.ends_with("_wing")) continue;
        const std::string field = name.substr(0, name.size() - 5);
        const auto wing = findSprite(name)->textureFor(0.5f);
        const int top = wing->height - 1;
        // Two neighbouring rows within the wing show how much change is normal for this drawing; a
        // seam may have 50 columns more.
        const int usual = changes(wingsAt(*wing, top), wingsAt(*wing, top - 1));
        for (const std::string& seat : {field, field + "_turned"}) {
            const auto ground = findSprite(seat)->textureFor(0.5f);
            EXPECT_LE(changes(rowOf(*ground, 0), wingsAt(*wing, top)), usual + 50) << "below " << seat;
            // The row number comes from the wing, so the ground has to be equally tall for this to
            // be its top row.
            EXPECT_LE(changes(wingsAt(*wing, 0), rowOf(*ground, top)), usual + 50) << "above " << seat;
        }
    }
}

TEST_F(DrawingTest, WhatLiesOnACardIsCutToItsCornersAndFramed) {
    file("pictures/card.svg", R"(<svg width="20" height="20" data-rounding="6"><rect width="20" height="20"/></svg>)");
    file("pictures/faces.json", R"({ "face": { "of": "flag", "size": [20, 20], "on": "card" } })");
    const auto face = findSprite("face")->textureFor(1);
    const auto at = [&](int x, int y) { return face->pixels.at(static_cast<std::size_t>(x + y * 20)); };
    // The flag alone would fill these corners; the rounding of the card cuts them away.
    for (const int corner : {0, 19}) EXPECT_EQ(at(corner, corner) >> 24, 0u);
    EXPECT_EQ(at(4, 10), blue);
    // The outermost column shows the frame of the card instead of the flag's blue.
    EXPECT_EQ(at(0, 10), 0xFF2E1B1C);
}

TEST_F(DrawingTest, ATeamsFigureHasARimOfItsColour) {
    file("pictures/dot.svg",
         R"(<svg width="20" height="20"><rect x="8" y="8" width="4" height="4" fill="#fff"/></svg>)");
    const auto beside = [](std::string_view team) {
        // The square begins at x = 8, so column 6 of row 10 lies two pixels outside of it and is
        // coloured by the rim alone.
        return findSprite("dot")->textureFor(1, team, 2)->pixels.at(6 + 10 * 20);
    };
    EXPECT_EQ(beside("red"), 0xFF4444FF);
    EXPECT_EQ(beside("") >> 24, 0u);
}

TEST_F(DrawingTest, TheCacheForgetsWhatWasShownLongestAgo) {
    const auto flag = findSprite("flag")->drawing;
    // Room for two rasters of 20 by 10 at 4 bytes a pixel, which is 1600 bytes.
    RasterCache cache(2 * 20 * 10 * 4);
    const auto plain = cache.get(flag, 1), enemy = cache.get(flag, 1, {"red"});
    // A slightly smaller scale gets the same raster, and asking for it makes it the more recently
    // used of the two.
    EXPECT_EQ(cache.get(flag, 0.95f), plain);
    // A third raster exceeds the limit, so the red one, now unused for longest, has to go. Asking
    // for it again makes a new one.
    cache.get(flag, 0.5f);
    EXPECT_LE(cache.bytes(), 2u * 20 * 10 * 4);
    EXPECT_EQ(cache.get(flag, 1), plain);
    EXPECT_NE(cache.get(flag, 1, {"red"}), enemy);
}

TEST_F(DrawingTest, WhatGrowsKeepsItsPixelsUntilTheRightOnesAreMade) {
    const Ref<Image> flag = show("flag", {20, 10});
    PixelPainter window;
    Texture shown(450, 800);
    // The same painter is used for every frame, as in a window, where old pixels may serve until
    // better ones are ready.
    const auto draw = [&] { window.paintInto(PixelPainter::Target::of(shown), backdrop, drawList(sceneTop())); };
    auto& cache = ofPackage<RasterCache>();
    // If the larger raster never came, the loop below would end after a minute and the expectation
    // fail, rather than the test hang.
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);

    draw();
    const std::size_t small = cache.bytes();
    flag->node()->setSize({30, 15});
    draw();
    // The first frame after growing still shows the old raster and adds nothing to the cache.
    EXPECT_EQ(cache.bytes(), small);
    while (cache.bytes() == small && std::chrono::steady_clock::now() < deadline) draw();
    // The raster for the new size needs at least 30 * 15 * 4 = 1800 bytes.
    EXPECT_GE(cache.bytes(), small + 30 * 15 * 4);

    const std::size_t grown = cache.bytes();
    // Another node has no earlier pixels to stretch, so its raster is made within the same frame.
    show("flag", {40, 20});  // somebody else's is right at once
    draw();
    EXPECT_GE(cache.bytes(), grown + 40 * 20 * 4);
}

TEST_F(DrawingTest, WhatIsSoftNeedsFewPixels) {
    file("pictures/glow.svg", R"(<svg width="8" height="8" data-detail="2"><circle cx="4" cy="4" r="4"/></svg>)");
    file("pictures/glows.json", R"({ "large": { "of": "glow", "size": [64, 64] } })");
    // Detail 2 caps the width at 8 * 2 = 16, where scale 100 would ask for 800. The larger alias
    // shares the cap, and scale 1 stays below it with 8.
    EXPECT_EQ(findSprite("glow")->textureFor(100)->width, 16);
    EXPECT_EQ(findSprite("large")->textureFor(100)->width, 16);
    EXPECT_EQ(findSprite("glow")->textureFor(1)->width, 8);
}

TEST_F(DrawingTest, WhatAHiddenNodeWillShowIsMadeAhead) {
    const Ref<Node> hidden = Node::make("hidden");
    hidden->setActive(false);
    // The scale of the hidden parent has to count: the flag of 20 by 10 will be shown at 60 by 30,
    // which needs 7200 bytes.
    hidden->setScale({3, 3, 3});
    const Ref<Node> below = Node::make("field", hidden);
    below->add<SpriteRenderer>()->sprite = findSprite("flag");
    drawAhead(*below);

    auto& cache = ofPackage<RasterCache>();
    const auto flag = findSprite("flag")->drawing;
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (cache.bytes() == 0 && std::chrono::steady_clock::now() < deadline) cache.drawWithAll([] {});
    const std::size_t made = cache.bytes();
    EXPECT_GE(made, 60u * 30 * 4);
    hidden->setActive(true);
    drawPicture();
    // Showing the node adds nothing, so the raster made ahead had the right scale.
    EXPECT_EQ(cache.bytes(), made);

    cache.drawAhead([&] { cache.get(flag, 8, {"red"}); });
    // A raster made ahead must equal, pixel by pixel, one that a fresh cache makes on request.
    EXPECT_EQ(cache.get(flag, 8, {"red"})->pixels, RasterCache().get(flag, 8, {"red"})->pixels);
}

}  // namespace
}  // namespace tarnhold::engine
