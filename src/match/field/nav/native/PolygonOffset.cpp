#include "match/field/nav/native/PolygonOffset.h"

#include <cmath>

namespace tarnhold::HWNative {
namespace {

// Only square roots, sums, products and quotients: these are the same on every device.
double lengthOf(double x, double y) {
    return std::sqrt(x * x + y * y);
}

}  // namespace

void PolygonOffset::clear() {
    _paths.clear();
    _kinds.clear();
}

void PolygonOffset::add(std::span<const IntVector2> path, clipper::JoinType join, clipper::EndType end) {
    _line.clear();
    for (const IntVector2 point : path)
        if (_line.empty() || !(point == _line.back())) _line.push_back(point);
    const bool closed = end == clipper::etClosedPolygon || end == clipper::etClosedLine;
    while (closed && _line.size() > 1 && _line.front() == _line.back()) _line.pop_back();
    if (_line.size() < (closed ? 3 : 2)) return;
    for (const IntVector2 point : _line) _paths.add(point);
    _paths.endPath();
    _kinds.push_back({join, end});
}

// Each path gets an outline at the wanted distance, which may cross itself where the path turns inwards. What
// the outlines wind around is the result.
void PolygonOffset::execute(int delta, PathList& contours) {
    _clipper.clear();
    const bool backwards = runsBackwards();
    for (int i = 0; i < _paths.size(); ++i) {
        const std::span<const IntVector2> path = _paths[i];
        const Kind kind = _kinds[i];
        _line.assign(path.begin(), path.end());
        switch (kind.end) {
            case clipper::etClosedPolygon:
                if (backwards) std::reverse(_line.begin(), _line.end());
                addOutline(_line, kind, delta);
                break;
            case clipper::etClosedLine:  // a ring: the outline outside and the one inside
                if (doubleArea(path) < 0) std::reverse(_line.begin(), _line.end());
                addOutline(_line, kind, std::abs(delta));
                std::reverse(_line.begin(), _line.end());
                addOutline(_line, kind, std::abs(delta));
                break;
            default:  // there and back
                _line.insert(_line.end(), path.rbegin() + 1, path.rend() - 1);
                addOutline(_line, kind, std::abs(delta));
        }
    }
    _clipper.execute(clipper::ctUnion, clipper::pftPositive, clipper::pftPositive, contours);
}

// Polygons may come in either direction, as long as holes run against their contour: the path with the
// leftmost point is an outer one.
bool PolygonOffset::runsBackwards() const {
    int outer = -1;
    IntVector2 leftmost;
    for (int i = 0; i < _paths.size(); ++i) {
        if (_kinds[i].end != clipper::etClosedPolygon) continue;
        const std::span<const IntVector2> path = _paths[i];
        const IntVector2 first = *std::min_element(path.begin(), path.end(), before);
        if (outer >= 0 && !before(first, leftmost)) continue;
        outer = i;
        leftmost = first;
    }
    return outer >= 0 && doubleArea(_paths[outer]) < 0;
}

void PolygonOffset::addOutline(std::span<const IntVector2> path, Kind kind, double delta) {
    _outline.clear();
    const auto direction = [&](std::size_t i) {
        const IntVector2 from = path[i], to = path[(i + 1) % path.size()];
        const double x = double(to.x) - from.x, y = double(to.y) - from.y, length = lengthOf(x, y);
        return Direction{x / length, y / length};
    };
    const bool open = kind.end >= clipper::etOpenButt;
    const std::size_t far_end = path.size() / 2;
    Direction in = direction(path.size() - 1);
    for (std::size_t i = 0; i < path.size(); ++i) {
        const Direction out = direction(i);
        if (open && (i == 0 || i == far_end)) {
            if (kind.end == clipper::etOpenButt) {
                addPoint(path[i], in.y * delta, -in.x * delta);
                addPoint(path[i], out.y * delta, -out.x * delta);
            } else {
                addCorner(path[i], in, out, kind.end == clipper::etOpenRoun ? clipper::jtRound : clipper::jtSquare,
                          delta);
            }
        } else {
            addCorner(path[i], in, out, kind.join, delta);
        }
        in = out;
    }
    _clipper.add(_outline, clipper::ptSubject);
}

// The outline runs on the right of the path, at the distance delta.
void PolygonOffset::addCorner(IntVector2 corner, Direction in, Direction out, clipper::JoinType join, double delta) {
    const double turn = in.x * out.y - in.y * out.x;
    const double straight = in.x * out.x + in.y * out.y;
    if (turn * delta < 0) {
        // Inwards: by way of the corner itself, so that what is wound around wrongly counts as outside.
        addPoint(corner, in.y * delta, -in.x * delta);
        addPoint(corner, 0, 0);
        addPoint(corner, out.y * delta, -out.x * delta);
        return;
    }
    if (join == clipper::jtMiter && straight >= -0.5) {  // at most twice as far as the sides
        const double scale = delta / (1 + straight);
        addPoint(corner, (in.y + out.y) * scale, -(in.x + out.x) * scale);
        return;
    }
    if (join == clipper::jtRound) {
        addPoint(corner, in.y * delta, -in.x * delta);
        addArc(corner, in, out, delta);
        addPoint(corner, out.y * delta, -out.x * delta);
        return;
    }
    // Square: cut off at the distance delta from the corner. The sides go on for delta times the tangent of a
    // quarter of the turn.
    const double half_cos = std::sqrt(std::max(0.0, (1 + straight) / 2));
    const double half_sin = std::sqrt(std::max(0.0, (1 - straight) / 2));
    const double on = std::abs(delta) * half_sin / (1 + half_cos);
    addPoint(corner, in.y * delta + in.x * on, -in.x * delta + in.y * on);
    addPoint(corner, out.y * delta - out.x * on, -out.x * delta - out.y * on);
}

// The points between two directions, so many that the arc is a quarter of a unit off at most.
void PolygonOffset::addArc(IntVector2 corner, Direction from, Direction to, double delta) {
    const double x = from.x + to.x, y = from.y + to.y, length = lengthOf(x, y);
    const double sign = delta < 0 ? -1 : 1;
    const Direction middle = length > 1e-9 ? Direction{x / length, y / length}  // half a turn: a quarter on
                                           : Direction{-from.y * sign, from.x * sign};
    const double cos = from.x * middle.x + from.y * middle.y;
    if (std::abs(delta) * (1 - cos) <= 0.25) return;
    addArc(corner, from, middle, delta);
    addPoint(corner, middle.y * delta, -middle.x * delta);
    addArc(corner, middle, to, delta);
}

void PolygonOffset::addPoint(IntVector2 corner, double x, double y) {
    const auto place = [](double v) { return toInt32(std::clamp<double>(roundHalfEven(v), -farthest, farthest)); };
    const IntVector2 point(place(corner.x + x), place(corner.y + y));
    if (_outline.empty() || !(point == _outline.back())) _outline.push_back(point);
}

}  // namespace tarnhold::HWNative
