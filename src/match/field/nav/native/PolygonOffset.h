/*
 * Takes paths one by one, lays an outline at the wanted distance around each and leaves it to the
 * clipper's union to drop what overlaps. The paths are kept until they are cleared, so one set can
 * be offset by several distances.
 */
#pragma once

#include "match/field/nav/native/PolygonClipper.h"

namespace tarnhold::HWNative {

// Grows closed polygons outwards, shrinks them by a negative amount, and gives lines a width.
class PolygonOffset {
public:
    void clear();
    void add(std::span<const IntVector2> path, clipper::JoinType join, clipper::EndType end);
    void execute(int delta, PathList& contours);

private:
    struct Kind {
        clipper::JoinType join;
        clipper::EndType end;
    };
    struct Direction {
        double x, y;
    };

    bool runsBackwards() const;
    void addOutline(std::span<const IntVector2> path, Kind kind, double delta);
    void addCorner(IntVector2 corner, Direction in, Direction out, clipper::JoinType join, double delta);
    void addArc(IntVector2 corner, Direction from, Direction to, double delta);
    void addPoint(IntVector2 corner, double x, double y);

    PathList _paths;
    // Runs parallel to _paths: entry i belongs to path i.
    std::vector<Kind> _kinds;
    std::vector<IntVector2> _line, _outline;
    PolygonClipper _clipper;
};

}  // namespace tarnhold::HWNative
