/*
 * Checks text from the single glyph to the finished picture. Glyphs are compared by the pixels
 * they occupy on their page, line breaks and tags by the layout, and alignment by drawing the
 * screen and measuring what differs from the background. The expected positions are in pixels and
 * come from sizes in canvas units, with two pixels to a unit on the 900 by 1600 screen. Widths and
 * counts depend on the fonts in use, which is why many comparisons have a tolerance.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "engine/ExampleScreen.h"
#include "engine/objects/Node.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Screen.h"
#include "engine/scene/SceneLoader.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct TextTest : testing::Test {
    support::World world;

    Ref<Text> text(std::string words, Float2 size = {400, 40}) {
        const auto made = Node::make("text")->add<Text>();
        made->text = std::move(words);
        made->node()->setSize(size);
        return made;
    }
    // What the picture shows besides its background, in pixels from the lower left.
    static Rect inked() {
        const auto picture = drawPicture();
        // The box starts inside out, so the first pixel that is included sets all four sides. The
        // first pixel of the picture serves as the background, so nothing may be drawn in that
        // corner.
        Rect box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
        for (int y = 0; y < picture->height; ++y)
            for (int x = 0; x < picture->width; ++x)
                if (picture->pixels[static_cast<std::size_t>(y * picture->width + x)] != picture->pixels[0])
                    box.include({static_cast<float>(x), static_cast<float>(y)});
        return box;
    }
    static std::string lines(std::string_view words, float width) {
        // The result has one number for each line, the count of its letters. A width of 0 sets no
        // limit, so only line feeds break.
        const TextLayout layout = layOutText(words, {}, true, width);
        std::string lengths;
        for (const auto& line : layout.lines) lengths += std::to_string(line.to - line.from) + " ";
        return lengths;
    }
};

std::vector<std::uint32_t> pixelsOf(const Glyph& glyph) {
    const Glyph::Picture& picture = glyph.picture(32, false);
    std::vector<std::uint32_t> pixels;
    // A glyph without a page has nothing to draw; the empty result is what the caller tests for.
    if (!picture.page) return pixels;
    const Texture& page = *picture.page;
    // The area is given in shares of the page. The width is used for rows as well, which presumes
    // square pages, and the added half rounds to the nearest pixel.
    const auto whole = [&](float share) { return static_cast<int>(share * static_cast<float>(page.width) + 0.5f); };
    for (int y = whole(picture.area.low.y); y < whole(picture.area.high.y); ++y)
        for (int x = whole(picture.area.low.x); x < whole(picture.area.high.x); ++x)
            pixels.push_back(page.pixels[static_cast<std::size_t>(y * page.width + x)]);
    return pixels;
}

TEST_F(TextTest, HasTheLettersOfEveryLanguage) {
    for (const char* letter : {"A", "ß", "Ж", "한", "か", "戦", "战", "ที่", "ญ"})
        for (const Weight weight : {Weight::regular, Weight::bold, Weight::display}) {
            // A letter that the fonts lack could still be drawn, as a sign for missing ones.
            // Having pixels is therefore not enough: they must also differ from those of a
            // character that is surely missing.
            const auto pixels = pixelsOf(findGlyph(letter, weight));
            EXPECT_FALSE(pixels.empty()) << letter;
            EXPECT_NE(pixels, pixelsOf(findGlyph("\xF4\x8F\xBF\xBD", weight))) << letter;  // one that no font has
        }
}

TEST_F(TextTest, OutlinesSurroundTheirLetters) {
    for (const char* letter : {"H", "j", "戦", "ที่"}) {
        const Glyph& glyph = findGlyph(letter, Weight::bold);
        // The outline must widen the glyph by the same border on all four sides, give or take one
        // pixel of rounding.
        const Rect plain = glyph.picture(56, false).place, around = glyph.picture(56, true).place;
        const auto border = static_cast<float>(outlinePixels(56));
        EXPECT_NEAR(plain.low.x - around.low.x, border, 1) << letter;
        EXPECT_NEAR(plain.low.y - around.low.y, border, 1) << letter;
        EXPECT_NEAR(around.high.x - plain.high.x, border, 1) << letter;
        EXPECT_NEAR(around.high.y - plain.high.y, border, 1) << letter;
    }
}

TEST_F(TextTest, BreaksLinesWhereEachLanguageAllowsIt) {
    // The line feed ends the first line and belongs to neither count.
    EXPECT_EQ(lines("one two\nthree", 0), "7 5 ");
    EXPECT_EQ(lines("one two three", 65), "8 5 ");       // the blank stays behind
    EXPECT_EQ(lines("Donaudampfschiff", 70), "7 8 1 ");  // longer than a line
    EXPECT_EQ(lines("新しい戦い。始まる", 81), "4 5 ");  // no line begins with a full stop
    // Eight characters make six letters here, because the two marks above a consonant count as one
    // letter with it. The break falls between the words, after the second letter.
    EXPECT_EQ(lines("ไปเที่ยว", 35), "2 4 ");
    EXPECT_EQ(lines("", 50), "0 ");
    EXPECT_EQ(lines("Пойдём в горы", 90), "7 6 ");     // a word of one letter stays with the next,
    EXPECT_EQ(lines("Осталось 5 с боя", 90), "9 7 ");  // a unit with its number,
    EXPECT_EQ(lines("Иди 5 с боем", 60), "8 4 ");
    EXPECT_EQ(lines("Это мой дом – он", 107), "8 8 ");  // and a dash with what precedes it,
    EXPECT_EQ(lines("в Тарнхольд", 85), "2 9 ");        // unless a word would be torn
}

TEST_F(TextTest, TagsChangeWhatTheyHold) {
    const auto layout = layOutText("a<COLOR=#ff000080>b<size=30>c</size></color><b>d</b><x>", {}, true, 0);
    // The seven are a, b, c, d and the three characters of <x>. Tag names are read without regard
    // to case, and inner tags keep what the outer ones set: c is tinted and of size 30.
    ASSERT_EQ(layout.letters.size(), 7u);  // an unknown tag is printed
    EXPECT_FALSE(layout.letters[0].style.tinted);
    EXPECT_EQ(layout.letters[1].style.color, Color::fromBytes(255, 0, 0, 128));
    EXPECT_EQ(layout.letters[2].style.size, 30);
    EXPECT_TRUE(layout.letters[2].style.tinted);
    EXPECT_TRUE(layout.letters[3].style.bold);
    // Two ways to print a tag as it is written: mark the text with literal, or lay it out with
    // tags switched off.
    EXPECT_EQ(layOutText(literal("<b>x"), {}, true, 0).letters.size(), 4u);
    EXPECT_EQ(layOutText("<b>x", {}, false, 0).letters.size(), 4u);
}

TEST_F(TextTest, StandsWhereItIsAligned) {
    setScreenSize(900, 1600);
    // In pixels the box is 600 by 200 in the middle of the screen: from 150 to 750 across and from
    // 700 to 900 upwards. The corners expected below follow from that.
    const auto shown = text("Hit", {300, 100});
    shown->size = 20;
    shown->align = Align::upperLeft;
    world.step();
    const Rect upper = inked();
    EXPECT_NEAR(upper.low.x, 150, 6);
    EXPECT_NEAR(upper.high.y, 900, 15);
    EXPECT_NEAR(upper.width(), shown->preferredWidth() * 2, 8);

    shown->align = Align::lowerRight;
    EXPECT_NEAR(inked().high.x, 750, 6);
    EXPECT_NEAR(inked().low.y, 700, 15);

    shown->text = "Hit them";
    // A width of 50 forces the two words onto two lines. With wrapping off they need one, half the
    // height.
    shown->node()->setWidth(50);
    const float two_lines = shown->preferredHeight();
    shown->wrap = false;
    EXPECT_FLOAT_EQ(shown->preferredHeight(), two_lines / 2);
    shown->text = "Hit";
    shown->node()->setWidth(300);

    // The box is 200 pixels high, so letters that grow to fill it must show more than 90 and less
    // than 200.
    shown->best_fit = true;
    shown->largest = 200;
    EXPECT_GT(inked().height(), 90);  // as high as there is room for
    EXPECT_LT(inked().height(), 200);
}

TEST_F(TextTest, CentredLinesAreAboutEquallyLong) {
    setScreenSize(900, 1600);
    const auto shown = text("one two three four five six", {300, 100});
    shown->size = 20;
    // Filling the first line would leave "six" alone on the second and the first over 80 % as wide
    // as the whole text. Centred text is divided evenly, so that both lines stay under 65 %; text
    // on the left is filled.
    shown->node()->setWidth(shown->preferredWidth() - 5);  // "six" has no room on the first line
    world.step();
    EXPECT_LT(inked().width(), shown->preferredWidth() * 2 * 0.65f);
    shown->align = Align::upperLeft;
    EXPECT_GT(inked().width(), shown->preferredWidth() * 2 * 0.8f);
}

TEST_F(TextTest, AScreenGoesIntoAFile) {
    setScreenSize(450, 800);
    example::shipShop();
    loadScene("main");
    world.step();
    std::filesystem::create_directories(world.folder);
    const std::string file = world.folder + "/shop.png";
    savePicture(file);
    EXPECT_GT(std::filesystem::file_size(file), 5000u);
    // The folder none doesn't exist, and a picture that can't be written has to throw.
    EXPECT_THROW(savePicture(world.folder + "/none/shop.png"), std::exception);
}

}  // namespace
}  // namespace tarnhold::engine
