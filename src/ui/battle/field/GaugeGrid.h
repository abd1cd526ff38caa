/*
 * Keeps the divider lines of one gauge as scene objects made through SceneObjectCache. lay
 * replaces the whole set, paint only recolours it, and divides tells whether a new set is needed.
 */
#pragma once

#include <vector>

#include "engine/scene/SceneObjectCache.h"
#include "engine/widgets/Image.h"

namespace tarnhold {

// The lines that divide a gauge into equal blocks.
class GaugeGrid {
public:
    // Blocks need one line fewer than their number; 1, 0 or a negative number needs none.
    bool divides(int blocks) const { return std::ssize(_lines) == std::max(blocks - 1, 0); }

    void lay(engine::Ref<engine::Image> source, engine::Ref<engine::Node> gauge, int blocks, Color color) {
        clear();
        const Float2 size = gauge->size();
        for (int i = 1; i < blocks; ++i) {
            const auto line = _lines.emplace_back(SceneObjectCache::Make(source, gauge));
            line->color = color;
            line->node()->setAnchors({0, 0.5f}, {0, 0.5f});
            line->node()->setSize({1, size.y});
            // A gauge 120 wide with 4 blocks gets lines at 30, 60 and 90 from its left edge.
            line->node()->setAnchoredPosition({size.x / static_cast<float>(blocks) * static_cast<float>(i), 0});
        }
    }

    void paint(Color color) {
        for (const auto& line : _lines) line->color = color;
    }

    void clear() {
        // The list is emptied before the nodes are deleted, and references that are already empty
        // are skipped.
        for (const auto& line : std::exchange(_lines, {}))
            if (line) SceneObjectCache::Delete(line->node());
    }

private:
    std::vector<engine::Ref<engine::Image>> _lines;
};

}  // namespace tarnhold
