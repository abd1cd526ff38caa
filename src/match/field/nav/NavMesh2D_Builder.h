#pragma once

#include <array>
#include <vector>

#include "core/math/FloatVector.h"
#include "core/math/IntVector.h"
#include "core/math/Vector2.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/NavMesh2D_Obstacle.h"

namespace tarnhold {

struct NavMesh2D_BuildParam {
    // lower left, upper left, upper right, lower right, in whole units
    std::array<IntVector2, 4> field_corners;
    int field_corner_offset = 1;  // half the width of the strips along the border
    int obstacle_offset = 10;     // how far walkers stay away from obstacles
    Vector2 field_begin;
    Vector2 grid_size;  // of a cell
    int grid_count_x = 0, grid_count_y = 0;
    IntFloat timer_interval_ifloat;  // the length of a logic frame
    int nativeContextID = 0;

    // from a screen rectangle's local corners, which come in the same order
    void setFieldCorners(const std::array<Float3, 4>& local_corners);
};

// Makes the walkable mesh: the field without the obstacles, cut into triangles.
class NavMesh2D_Builder {
public:
    NavMesh2D_Builder() = default;
    NavMesh2D_Builder(const NavMesh2D_Builder&) = delete;
    NavMesh2D_Builder& operator=(const NavMesh2D_Builder&) = delete;
    ~NavMesh2D_Builder();

    // All three must live until OnComplete. A context of 0 is an error.
    void Setup(const NavMesh2D_BuildParam& build_param, const NavMesh2D_ObstacleList& obstacles, NavMesh2D& nav_mesh);
    void DoAsync();  // the whole build, at once
    void OnComplete();

private:
    void prepareNativeAPI(int context);
    void releaseNativeHandles();

    int buildNavMeshPolygon();
    int generateAllObstaclePaths();
    void addFieldOutlineObstaclePath();
    void addPath(std::span<const IntVector2> path);
    void buildNavMeshFromNative();
    void buildNavMeshGrid();

    const NavMesh2D_BuildParam* _build_param = nullptr;
    const NavMesh2D_ObstacleList* _obstacles = nullptr;
    NavMesh2D* _nav_mesh = nullptr;
    int _nativeContextID = 0;
    int _nativeClipper = 0;
    int _nativeClipperOffset = 0;
    std::vector<IntVector2> _path;
};

}  // namespace tarnhold
