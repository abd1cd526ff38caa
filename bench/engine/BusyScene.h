/*
 * Builds a repeatable scene of moving pieces as a load for measuring. fill() makes the nodes
 * through add(), which records each with its home in _pieces, and onFrame() places them around
 * those homes. Positions are computed anew from the clock and never added up, so pieces don't
 * drift away.
 */
#pragma once

#include <cmath>
#include <random>
#include <string>
#include <vector>

#include "engine/loop/Clocks.h"
#include "engine/objects/Node.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Pictures.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"

namespace tarnhold::engine {

// More than a battle ever shows: a backdrop, translucent panels that clip their content, and on them sprites of mixed
// sizes, gauges, round plates and outlined texts. All of it moves in each frame.
class BusyScene : public Component {
public:
    // The count includes the backdrop and the four panels, so 2,000 gives 1,995 small pieces.
    // Those five are made even for a smaller count.
    void fill(int count) {
        const Shared<Sprite> sprites[]{spriteNamed("Knight"), spriteNamed("Archer"), spriteNamed("Castle"),
                                       spriteNamed("Fire_Ball"), spriteNamed("Hero_Falcon")};
        const auto ground = add(node(), {}, {480, 830})->add<Image>();
        // A copy of its own, because the change of area below would otherwise reach whoever shares
        // the castle sprite.
        ground->sprite = std::make_shared<Sprite>(*sprites[2]);
        ground->sprite->area = {{0.25f, 0.25f}, {0.75f, 0.75f}};
        ground->color = {0.4f, 0.5f, 0.4f, 1};

        Ref<Node> panels[4];
        for (int i = 0; i < 4; ++i) {
            // Homes at -294, -98, 98 and 294: steps of 196 for a height of 186 leave a gap of 10
            // between panels.
            panels[i] = add(node(), {0, static_cast<float>(i) * 196 - 294}, {430, 186});
            const auto glass = panels[i]->add<Image>();
            glass->color = {0.1f, 0.15f, 0.3f, 0.6f};
            glass->round = 12;
            panels[i]->add<Mask>();
        }
        // The fixed seed gives the same places in each run: x from -200 to 200, y from -80 to 80
        // around the panel.
        std::mt19937 random(1);
        for (int i = 5; i < count; ++i) {
            // Ten numbers in a row share a panel: 10 to 19 go to panel 1, 40 to 49 to panel 0
            // again.
            const Ref<Node> panel = panels[i / 10 % 4];
            const Float2 at{static_cast<float>(random() % 401) - 200, static_cast<float>(random() % 161) - 80};
            // The last digit picks the kind: 0 to 5 a sprite, 6 and 7 a text, 8 and 9 a gauge or
            // plate.
            if (i % 10 < 6) {
                // Sides run from 12 to 40, with one of 96 in each hundred. For i = 12 it is 12 +
                // 156 % 29 = 23.
                const auto side = static_cast<float>(i % 100 == 1 ? 96 : 12 + i * 13 % 29);
                const auto image = add(panel, at, {side, side}, i % 10 < 2)->add<Image>();
                image->sprite = sprites[i / 3 % 5];
                if (i % 10 == 2) image->color = {1, 0.7f, 0.7f, 0.8f};
            } else if (i % 10 < 8) {
                const auto text = add(panel, at, {60, 24})->add<Text>();
                text->text = std::to_string(i);
                text->size = 10 + i % 7;
                text->outline = true;
                text->lower = {1, 0.8f, 0.3f, 1};
            } else {
                const bool plate = i % 20 == 9;
                const auto bar = add(panel, at, plate ? Float2{40, 16} : Float2{30, 4})->add<Image>();
                bar->color = plate ? Color{0.2f, 0.3f, 0.6f, 0.9f} : Color{0.3f, 0.9f, 0.3f, 1};
                bar->round = plate ? 5 : 0;
            }
        }
    }

    void onFrame() override {
        auto phase = static_cast<float>(now());
        for (const auto& [node, home, spins] : _pieces) {
            // Each piece runs 0.37 ahead of the one before it, so they don't swing in step. Each
            // follows an ellipse 8 wide and 4 high to either side of its home.
            phase += 0.37f;
            const float wave = std::sin(phase);
            node->setPosition({home.x + 8 * wave, home.y + 4 * std::cos(phase), 0});
            if (!spins) continue;
            node->setRotation(Quaternion::Euler({0, 0, phase * 60}));
            node->setScale({1 + 0.3f * wave, 1 + 0.3f * wave, 1});
        }
    }

private:
    struct Piece {
        Ref<Node> node;
        Float2 home;
        bool spins;
    };

    // Only records the home; the node gets its position in the first onFrame().
    Ref<Node> add(Ref<Node> parent, Float2 at, Float2 size, bool spins = false) {
        const Ref<Node> made = Node::make("piece", parent);
        made->setSize(size);
        _pieces.push_back({made, at, spins});
        return made;
    }

    std::vector<Piece> _pieces;
};

}  // namespace tarnhold::engine
