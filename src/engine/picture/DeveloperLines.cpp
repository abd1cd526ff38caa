/*
 * Collects lines during a frame and draws each as two triangles over the picture. The first
 * drawLine makes the node and component that hold them. Lines count only for the frame they were
 * added in: add empties an older list, and draw passes over one.
 */
#include "engine/picture/DeveloperLines.h"

#include <vector>

#include "engine/loop/Clocks.h"
#include "engine/objects/Node.h"
#include "engine/picture/Drawable.h"

namespace tarnhold::engine {
namespace {

struct Line {
    Float2 from, to;
    Color color;
};

class DeveloperLines : public Renderer {
public:
    DeveloperLines() { layer = Layer::TopLayer; }

    void add(const Line& line) {
        if (_frame != frameCount()) lines.clear();
        _frame = frameCount();
        lines.push_back(line);
    }
    void draw(Brush& brush) override {
        if (_frame != frameCount()) return;
        for (const auto& [from, to, color] : lines) {
            // Lines are 1.5 units wide: one along x has corners 0.75 above and below it.
            const Float2 way = normalized(to - from) * 0.75f, side{-way.y, way.x};
            const Vertex corners[]{
                {from - side, {}, color}, {from + side, {}, color}, {to + side, {}, color}, {to - side, {}, color}};
            constexpr int indices[]{0, 1, 2, 0, 2, 3};
            brush.triangles(nullptr, corners, indices);
        }
    }

    std::vector<Line> lines;

private:
    int _frame = -1;
};

Ref<DeveloperLines> drawn;

}  // namespace

void drawLine(Float3 from, Float3 to, Color color) {
    // True at first and again if the node was destroyed.
    if (!drawn) {
        drawn = Node::make("Lines")->add<DeveloperLines>();
        drawn->node()->survives_scenes = true;
    }
    drawn->add({{from.x, from.y}, {to.x, to.y}, color});
}

}  // namespace tarnhold::engine
