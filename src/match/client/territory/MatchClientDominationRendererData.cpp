/*
 * Turns the ranges of the player's actors into a ribbon mesh. Start gathers circles from the live
 * field; DoAsync then unites them, cuts them to the field, widens the result a little and lays a
 * strip of triangles along each outline. For spells the circles are skipped and the field's own
 * rectangle is used. The result stays in the job's arrays until moveInto hands it over, so Start,
 * DoAsync and moveInto must not overlap.
 */
#include "match/client/territory/MatchClientDominationRendererData.h"

#include <numbers>

#include "core/constants/Const.h"
#include "engine/picture/Renderers.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/field/LogicField.h"
#include "match/field/nav/native/HWNative.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

using namespace HWNative::api;
using namespace HWNative::clipper;

namespace {

// A step of 360 / 50 = 7.2 degrees.
constexpr int _segment = 50;      // of a circle
constexpr float _thickness = 15;  // of the ribbon, to each side
constexpr int outline_offset = 5;
constexpr float least_point_distance = 10;
// Counted after close points have been merged, so tiny leftovers of the cut get no ribbon.
constexpr std::size_t least_island_points = 8;

// In cells; none for an actor that gives no such territory.
std::optional<IntFloat> territoryRange(const LogicActor& actor, int render_type) {
    // The order of the tests matters: an activating building gives nothing for any type, the camp
    // type then accepts other actors by their sight, and the remaining types accept buildings
    // only.
    const auto* building = actor.isBuilding() ? dynamic_cast<const LogicBuilding*>(&actor) : nullptr;
    if (building && building->isActivating()) return {};
    if (render_type == Const::DominationRenderType_Camp) return actor.getSightRange();
    if (!building) return {};
    return render_type == Const::DominationRenderType_Unit ? actor.getUnitSpawnRange() : actor.getDominationRange();
}

}  // namespace

// Corners, aspect and sprite area are copied once here, so later changes to them do not reach the
// outline.
MatchClientDominationRendererData::MatchClientDominationRendererData(const MatchClientField& field, int render_type,
                                                                     engine::Rect sprite_uv,
                                                                     std::function<void()> on_complete)
    : _render_type(render_type),
      _sprite_uv(sprite_uv),
      _field_corners(field.field_rt->localCorners()),
      _axis_aspect(field.getLogicField().getMeasurement().axis_aspect.toFloat()),
      _on_complete(std::move(on_complete)) {}

// The handles are still 0 if no build has run, and then there is nothing to release.
MatchClientDominationRendererData::~MatchClientDominationRendererData() {
    if (_nativeClipper != 0) clipper_releaseClipper(_nativeContextID, _nativeClipper);
    if (_nativeClipperOffset != 0) clipper_releaseClipperOffset(_nativeContextID, _nativeClipperOffset);
}

void MatchClientDominationRendererData::Start(const MatchClientField& field) {
    _circle_list.clear();
    // The list stays empty for spells, as DoAsync takes the whole field for them.
    if (_render_type == Const::DominationRenderType_Spell) return;
    const IntFloat cell_width = field.getLogicField().getMeasurement().grid_size.x;
    for (const LogicActor* actor : field.getLogicField().getActorList(field.getPlayerTeamType()))
        if (const auto range = territoryRange(*actor, _render_type); range && *range > IntFloat::zero)
            _circle_list.push_back({field.toVisualPosition(actor->getPosition()),
                                    (*range * cell_width).toFloat() - cell_width.toFloat() / 2});
}

void MatchClientDominationRendererData::DoAsync() {
    // After moveInto these arrays hold the mesh's former contents, so they must be emptied before
    // a build.
    _verts.clear();
    _uvs.clear();
    _indices.clear();
    // Context 0 marks the first build. The native objects are made then, in the job's own context,
    // and kept for later builds.
    if (_nativeContextID == 0) {
        _nativeContextID = HWNative::context::async_job_2;
        _nativeClipper = clipper_creaateClipper(_nativeContextID);
        _nativeClipperOffset = clipper_createClipperOffset(_nativeContextID);
    }

    const bool is_whole_field = _render_type == Const::DominationRenderType_Spell;
    // The offset object is reused, so the paths of the last build have to go first.
    clipper_clearOffset(_nativeContextID, _nativeClipperOffset);
    if (is_whole_field)
        clipper_endAddPathOffset(_nativeContextID, _nativeClipperOffset, fieldPath(), jtMiter, etClosedPolygon);
    else
        addCirclesToOffset();

    const int outlines = clipper_executeOffsetToPath(_nativeContextID, _nativeClipperOffset, outline_offset);
    for (int path = 0; path < clipper_getPathResultPathCount(_nativeContextID, outlines); ++path)
        if (const auto points = readPath(outlines, path); is_whole_field || points.size() >= least_island_points)
            addRibbon(points);
    clipper_releasePathResult(_nativeContextID, outlines);
}

// Leaves in the offset object the part of the united circles that lies inside the field. The union
// makes overlapping circles share one boundary, so no lines run through the middle of the
// territory.
void MatchClientDominationRendererData::addCirclesToOffset() {
    const int ctx = _nativeContextID;
    clipper_clear(ctx, _nativeClipper);
    for (const CircleData& circle : _circle_list)
        clipper_endAddPath(ctx, _nativeClipper, circlePath(circle), ptSubject);
    const int united = clipper_executeToPath(ctx, _nativeClipper, ctUnion, pftNonZero, pftNonZero);

    // The clipper still holds the single circles; they must go before the united shape becomes the
    // new subject.
    clipper_clear(ctx, _nativeClipper);
    clipper_addPathFromResult(ctx, _nativeClipper, united, ptSubject);
    clipper_endAddPath(ctx, _nativeClipper, fieldPath(), ptClip);
    const int inside = clipper_executeToPath(ctx, _nativeClipper, ctIntersection, pftNonZero, pftNonZero);

    clipper_addPathOffsetFromResult(ctx, _nativeClipperOffset, inside, jtMiter, etClosedPolygon);
    // Path results are native and are not freed by themselves, so both are released once their
    // points have been passed on.
    clipper_releasePathResult(ctx, united);
    clipper_releasePathResult(ctx, inside);
}

// Returns the handle of an open native path, which the caller must close with one of the endAdd
// calls. Native points are whole numbers, so the corners lose their fractions.
int MatchClientDominationRendererData::fieldPath() const {
    const int path = clipper_beginAddPath(_nativeContextID);
    for (const Float3 corner : _field_corners)
        clipper_addPathPoint(_nativeContextID, path, toInt32(corner.x), toInt32(corner.y));
    return path;
}

int MatchClientDominationRendererData::circlePath(const CircleData& circle) const {
    const int path = clipper_beginAddPath(_nativeContextID);
    // Step 50 comes back to the angle of step 0 and closes the circle.
    for (int j = 0; j <= _segment; ++j) {
        const float angle = static_cast<float>(j) * 2 * std::numbers::pi_v<float> / _segment;
        clipper_addPathPoint(_nativeContextID, path, toInt32(circle.position.x + circle.radius * std::sin(angle)),
                             toInt32(circle.position.y + circle.radius * std::cos(angle) / _axis_aspect));
    }
    return path;
}

// Points that lie close together become one, or the ribbon would fold.
std::vector<Float2> MatchClientDominationRendererData::readPath(int result, int path) const {
    std::vector<Float2> points;
    for (int i = 0; i < clipper_getPathResultPathPointCount(_nativeContextID, result, path); ++i) {
        const Float2 point(IntVector2(clipper_getPathResultPathPointX(_nativeContextID, result, path, i),
                                      clipper_getPathResultPathPOintY(_nativeContextID, result, path, i)));
        // The distance is measured from the merged point, which moves as points join it. With x at
        // 0, 8, 12 and 30, the first two become 4, the third makes it 8, and 30 is 22 away and
        // starts a new point.
        if (!points.empty() && length(point - points.back()) <= least_point_distance)
            points.back() = (points.back() + point) * 0.5f;
        else
            points.push_back(point);
    }
    return points;
}

// Each point gives two vertices, one to each side of the outline, and each pair is joined to the
// next pair by two triangles. Indices start at base because several outlines share the same
// arrays.
void MatchClientDominationRendererData::addRibbon(const std::vector<Float2>& points) {
    const auto rightOf = [](Float2 way) { return normalized(Float2{way.y, -way.x}); };
    const int count = static_cast<int>(points.size()), base = static_cast<int>(_verts.size());
    for (int i = 0; i < count; ++i) {
        // The modulo closes the ring: with 8 points, point 0 has 7 before it and point 7 has 0
        // after it.
        const int before = (i + count - 1) % count, next = (i + 1) % count;
        // The sum of the two unit normals is halved by the factor. On a straight run it is 2 * 7.5
        // = 15 to each side; at a right angle it is about 1.41 * 7.5 = 10.6, so the ribbon narrows
        // at corners.
        const Float2 side =
            (rightOf(points[i] - points[before]) + rightOf(points[next] - points[i])) * (_thickness / 2);
        for (const Float2 vertex : {points[i] + side, points[i] - side}) _verts.push_back({vertex.x, vertex.y, 0});
        // Must follow the order of the vertices above: the right-hand one gets the sprite's left
        // edge, the other its right edge, both at half height.
        _uvs.insert(_uvs.end(), {_sprite_uv.at({0, 0.5f}), _sprite_uv.at({1, 0.5f})});
        // For base 0 and 8 points, the last pair starts at 14 and joins the first at 0, giving the
        // triangles 1, 0, 14 and 1, 14, 15.
        const int here = base + 2 * i, there = base + 2 * next;
        _indices.insert(_indices.end(), {there + 1, there, here, there + 1, here, here + 1});
    }
}

// Swapping avoids a copy and leaves the mesh's old arrays here, where the next build clears and
// refills them.
void MatchClientDominationRendererData::moveInto(engine::Mesh& mesh) {
    mesh.vertices.swap(_verts);
    mesh.uvs.swap(_uvs);
    mesh.triangles.swap(_indices);
}

}  // namespace tarnhold
