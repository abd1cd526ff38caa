/*
 * Turns a grid of fogged cells into triangles whose corners are the cells' centres. After prepare
 * sets the size and clears the fog, setFogged marks cells and build makes the whole mesh anew from
 * them. It walks the squares between neighbouring centres, including a ring beyond the grid, and
 * shares each point among the triangles that touch it.
 */
#include "match/field/nav/native/FogMesh.h"

#include <algorithm>
#include <array>

#include "core/base/Error.h"

namespace tarnhold::HWNative {
namespace {

// The centre of a cell, or the grid's border for one beyond it.
std::int32_t place(int cell, int count, float size) {
    // With 4 cells of size 10, cells -1, 0, 3 and 4 land at -20, -15, 15 and 20.
    const float at = std::clamp(cell + 0.5f, 0.0f, static_cast<float>(count));
    return toInt32(roundHalfEven((at - count * 0.5f) * size));
}

}  // namespace

void FogMesh::prepare(int count_x, int count_y, float size_x, float size_y) {
    // Keeps the number of cells and points well within an int.
    constexpr int most = 4096;
    if (count_x < 0 || count_y < 0 || count_x > most || count_y > most)
        throw ArgumentError("fog grid : " + std::to_string(count_x) + " x " + std::to_string(count_y));
    _count_x = count_x;
    _count_y = count_y;
    _size_x = size_x;
    _size_y = size_y;
    _fogged.assign(static_cast<std::size_t>(count_x) * count_y, false);
}

// Cells are numbered row by row: x + y * count_x.
void FogMesh::setFogged(int cell, bool fogged) {
    if (cell < 0 || cell >= static_cast<int>(_fogged.size()))
        throw ArgumentError("no such fog cell : " + std::to_string(cell));
    _fogged[cell] = fogged;
}

void FogMesh::build() {
    points.clear();
    indices.clear();
    // Without cells the clamps in isFogged would have an upper bound of -1.
    if (_fogged.empty()) return;
    _point_at.assign(static_cast<std::size_t>(_count_x + 2) * (_count_y + 2), -1);
    for (int y = -1; y < _count_y; ++y)
        for (int x = -1; x < _count_x; ++x) addQuad(x, y);
}

// The square between four cells. It is parted so that a cell unlike its two neighbours has a triangle of its own.
void FogMesh::addQuad(int x, int y) {
    const std::array<IntVector2, 4> corners{{{x, y}, {x + 1, y}, {x + 1, y + 1}, {x, y + 1}}};
    std::array<bool, 4> fogged{};
    for (int i = 0; i < 4; ++i) fogged[i] = isFogged(corners[i].x, corners[i].y);
    const auto stands_out = [&](int i) { return fogged[i] != fogged[(i + 1) % 4] && fogged[i] != fogged[(i + 3) % 4]; };
    // If only corner 0 is fogged, the cut runs from 1 to 3: triangle 0, 1, 3 is kept and 2, 3, 1
    // is left out as clear. If only corner 1 is, the cut runs from 0 to 2.
    const int first = stands_out(0) || stands_out(2) ? 0 : 1;
    for (const int tip : {first, first + 2}) {
        const std::array<int, 3> triangle{tip, (tip + 1) % 4, (tip + 3) % 4};
        if (std::none_of(triangle.begin(), triangle.end(), [&](int i) { return fogged[i]; })) continue;
        for (const int i : triangle) indices.push_back(pointAt(corners[i].x, corners[i].y));
    }
}

int FogMesh::pointAt(int x, int y) {
    // Shifted by one because the ring starts at -1. A negative entry means that the point has not
    // been made yet.
    int& index = _point_at[(x + 1) + static_cast<std::size_t>(y + 1) * (_count_x + 2)];
    if (index < 0) {
        index = static_cast<int>(points.size());
        points.push_back({{place(x, _count_x, _size_x), place(y, _count_y, _size_y)}, !isFogged(x, y)});
    }
    return index;
}

// Beyond the grid it goes on as at its border.
bool FogMesh::isFogged(int x, int y) const {
    return _fogged[std::clamp(x, 0, _count_x - 1) + std::size_t(std::clamp(y, 0, _count_y - 1)) * _count_x];
}

}  // namespace tarnhold::HWNative
