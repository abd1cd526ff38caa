#pragma once

#include <span>
#include <vector>

#include "core/math/IntVector.h"

namespace tarnhold::HWNative {

// Closed paths, one behind the other in a single block.
class PathList {
public:
    int size() const { return static_cast<int>(_ends.size()); }
    std::span<const IntVector2> operator[](int path) const {
        const std::size_t begin = path == 0 ? 0 : _ends[path - 1];
        return std::span(_points).subspan(begin, _ends[path] - begin);
    }
    void add(IntVector2 point) { _points.push_back(point); }
    void endPath() { _ends.push_back(_points.size()); }
    void clear() {
        _points.clear();
        _ends.clear();
    }

private:
    std::vector<IntVector2> _points;
    std::vector<std::size_t> _ends;
};

// Twice the area; negative when the path runs clockwise.
std::int64_t doubleArea(std::span<const IntVector2> path);

}  // namespace tarnhold::HWNative
