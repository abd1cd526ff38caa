#pragma once

#include <vector>

#include "core/math/IntVector.h"

namespace tarnhold::HWNative {

// The overlay over the fogged cells of a grid. It joins the cells' centres, so that its edge fades over the width
// of a cell, and reaches to the border of the grid. The grid's centre is the origin.
class FogMesh {
public:
    struct Point {
        IntVector2 position;
        bool clear = false;
    };

    void prepare(int count_x, int count_y, float size_x, float size_y);
    void setFogged(int cell, bool fogged);
    void build();

    std::vector<Point> points;
    std::vector<int> indices;  // three a triangle, counter-clockwise

private:
    void addQuad(int x, int y);
    int pointAt(int x, int y);
    bool isFogged(int x, int y) const;

    int _count_x = 0, _count_y = 0;
    float _size_x = 0, _size_y = 0;
    std::vector<bool> _fogged;
    std::vector<int> _point_at;
};

}  // namespace tarnhold::HWNative
