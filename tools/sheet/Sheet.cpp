/*
 * Lays pictures out in a grid with their names below and saves the screen as a file. paintSheet
 * sizes the screen to the grid, builds a temporary page over the scene, fills it through put, and
 * after saving removes the page and restores the screen's size.
 */
#include "sheet/Sheet.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Canvas.h"
#include "engine/picture/Picture.h"
#include "engine/picture/Pictures.h"
#include "engine/picture/Screen.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

namespace tarnhold::sheet {
namespace {

using namespace engine;

constexpr int widest_sheet = 1600, narrowest_cell = 104, caption_height = 18, gap = 8;
constexpr Color paper = Color::fromBytes(77, 98, 131);

// Over everything else; a unit of it is a pixel, from the upper left.
Ref<Node> makePage(Float2 size) {
    const Ref<Node> page = Node::make("sheet");
    const float unit = 1 / pixelsPerUnit();
    page->setSize(size);
    page->setScale({unit, unit, 1});
    const Ref<Canvas> canvas = page->add<Canvas>();
    canvas->layer = Layer::TopLayer;
    canvas->order = 10000;
    page->add<Image>()->color = paper;
    return page;
}

// The middle is counted downwards from the page's upper left corner, whereas anchored positions
// grow upwards, hence the changed sign.
template <class T>
Ref<T> put(Ref<Node> page, Float2 middle, Float2 size) {
    const Ref<Node> node = Node::make("part", page);
    node->setAnchors({0, 1}, {0, 1});
    node->setSize(size);
    node->setAnchoredPosition({middle.x, -middle.y});
    return node->add<T>();
}

}  // namespace

void paintSheet(std::span<const std::string> names, const std::string& file, int pixels) {
    // At least one cell, so that an empty list still gives a valid sheet and clamp gets a proper
    // range.
    const int count = std::max(1, static_cast<int>(names.size()));
    const int width = std::max(pixels + gap, narrowest_cell), height = pixels + gap + caption_height;
    // At 96 pixels a cell is 104 by 122, and 1600 / 104 gives 15 columns; 20 names then need (20 +
    // 14) / 15 = 2 rows. A cell wider than the sheet gives 0 columns, raised to 1.
    const int columns = std::clamp(widest_sheet / width, 1, count), rows = (count + columns - 1) / columns;
    const Float2 before = screenSize(), cell{static_cast<float>(width), static_cast<float>(height)};
    setScreenSize(columns * width, rows * height);
    // The page takes its size from the screen, so the screen has to be resized first.
    const Ref<Node> page = makePage(screenSize());
    const auto side = static_cast<float>(pixels);
    int number = 0;
    for (const std::string& name : names) {
        // The middle of the cell's upper edge. With 15 columns, number 16 is in column 1 of row 1,
        // at (156, 122); its picture is centred 52 lower, leaving 4 pixels above and below, and
        // its caption fills the last 18.
        const Float2 top{(static_cast<float>(number % columns) + 0.5f) * cell.x,
                         static_cast<float>(number / columns) * cell.y};
        const Ref<Image> image = put<Image>(page, top + Float2{0, (side + gap) / 2}, {side, side});
        image->sprite = spriteNamed(name);
        image->keep_aspect = true;
        const Ref<Text> caption =
            put<Text>(page, top + Float2{0, cell.y - caption_height / 2.0f}, {cell.x - 4, caption_height});
        caption->text = name;
        caption->size = 12;
        caption->shrink = true;
        caption->wrap = false;
        ++number;
    }
    // The page must still exist while the picture is taken.
    savePicture(file);
    destroy(page);
    setScreenSize(static_cast<int>(before.x), static_cast<int>(before.y));
}

}  // namespace tarnhold::sheet
