/*
 * Builds small scenes and checks what drawList makes of them: the order of drawing, and the tint,
 * clip and touch flag that each entry inherits from the nodes above it. A further test follows a
 * rectangle whose anchors tie it to its parent's edges.
 */
#include <gtest/gtest.h>

#include "engine/objects/Node.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/DrawList.h"
#include "engine/widgets/Image.h"
#include "support/World.h"

namespace tarnhold::engine {
namespace {

struct PictureTest : testing::Test {
    support::World world;

    // Names come in drawing order, so what stands last covers the others.
    std::string order() {
        std::string names;
        for (const Drawn& drawn : drawList(sceneTop())) names += drawn.what->node()->name() + " ";
        return names;
    }
    Ref<Node> image(std::string name, Ref<Node> parent, float z = 0) {
        const Ref<Node> node = Node::make(std::move(name), parent);
        node->add<Image>();
        node->setPosition({0, 0, z});
        return node;
    }
    Ref<Canvas> canvas(Ref<Node> parent, Layer layer, int order, bool own = true) {
        const auto canvas = Node::make("canvas", parent)->add<Canvas>();
        canvas->layer = layer;
        canvas->order = order;
        canvas->overrideSorting = own;
        return canvas;
    }
};

// Draws nothing, because just its place in the list matters.
struct Dot : Renderer {
    void draw(Brush&) override {}
};

TEST_F(PictureTest, CanvasesAreBlocksAmongTheRenderers) {
    const auto ui = canvas({}, Layer::UI, 0);
    image("first", ui->node());
    image("far", ui->node(), 10);
    image("popup", canvas(ui->node(), Layer::UI, 5)->node(), 99);
    image("inner", canvas(ui->node(), Layer::TopLayer, 9, false)->node());
    const auto dot = Node::make("dot", ui->node())->add<Dot>();
    dot->layer = Layer::Effect;
    image("hidden", ui->node())->setActive(false);

    // Effect sorts before UI, so dot leads. Within the canvas the larger z is drawn first, which
    // puts far before first. The popup's canvas sorts by its own order 5 whatever its z, while
    // inner's canvas has no sorting of its own and stays in its parent's block.
    EXPECT_EQ(order(), "dot far first inner popup ");
    dot->layer = layerOf("UI");
    dot->order = 1;
    EXPECT_EQ(order(), "far first inner dot popup ");
}

TEST_F(PictureTest, GroupsAndMasksHoldForAllBelow) {
    const Ref<Node> outer = Node::make("outer");
    outer->add<CanvasGroup>()->alpha = 0.5f;
    outer->add<Mask>();
    outer->setSize({100, 50});
    outer->setPosition({10, 0, 0});
    outer->setScale({2, 2, 1});
    const Ref<Node> inner = Node::make("inner", outer);
    inner->add<CanvasGroup>()->alpha = 0.5f;
    inner->add<CanvasGroup>()->catches_touches = false;
    image("picture", inner);

    const Drawn drawn = drawList(sceneTop()).at(0);
    // Groups multiply: 0.5 * 0.5 = 0.25.
    EXPECT_FLOAT_EQ(drawn.tint.a, 0.25f);
    EXPECT_FALSE(drawn.touches);
    // The mask's 100 by 50 doubles to 200 by 100 around x = 10, hence -90 to 110 and -50 to 50.
    EXPECT_EQ(drawn.clip, (Rect{{-90, -50}, {110, 50}}));
}

TEST_F(PictureTest, RectanglesFollowTheirAnchors) {
    const Ref<Node> board = Node::make("board");
    board->setSize({200, 100});
    const Ref<Node> bar = Node::make("bar", board);
    bar->setAnchors({0, 1}, {1, 1});
    bar->setPivot({0.5f, 1});
    bar->setOffsets({10, -20}, {-10, 0});
    // The anchors span the board's upper edge, so the width is 200 - 10 - 10 = 180, and the height
    // is the 20 between the offsets.
    EXPECT_EQ(bar->size(), (Float2{180, 20}));
    EXPECT_EQ(bar->position(), (Float3{0, 50, 0}));

    board->setSize({400, 200});
    EXPECT_EQ(bar->worldRect(), (Rect{{-190, 80}, {190, 100}}));
    bar->setWidth(300);
    // A new width grows or shrinks around the pivot: 300 wide reaches from -150 to 150, and the
    // board's left edge is at -200, which leaves 50.
    EXPECT_EQ(bar->offsetMin(), (Float2{50, -20}));
    EXPECT_EQ(bar->anchoredPosition(), (Float2{0, 0}));
    EXPECT_EQ(bar->worldCorners()[2], (Float3{150, 100, 0}));
}

}  // namespace
}  // namespace tarnhold::engine
