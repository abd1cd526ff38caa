/*
 * Computes where a camera must stand to show a target, and draws the volume that a camera sees.
 * Play takes the corners of the target's bounds, turns them into the camera's axes, solves each
 * axis for the distance it needs and moves the node there. FrustumGizmos works out eight corners
 * in camera space and draws them in onLateFrame, as box edges and as the edges of triangles.
 */
#include "match/visuals/camera/CameraFraming.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Camera.h"
#include "engine/picture/DeveloperLines.h"
#include "match/visuals/VisualTools.h"

namespace tarnhold {

namespace {

constexpr float radians_of_degree = 0.017453292f;

}  // namespace

void CameraPositionCalculate::Play(Ref<Node> target) {
    const Ref<Camera> camera = node()->get<Camera>();
    const auto view =
        camera && target ? CalclationPosition(*target, camera->field_of_view, camera->aspect) : std::nullopt;
    // With no camera, no target or nothing to see, the node stays where it is and saveTarget keeps
    // its old value.
    if (!view) return;
    node()->setWorldPosition(view->position);
    node()->setWorldRotation(view->rotation);
    saveTarget = target;
}

std::optional<CameraPositionCalculate::View> CameraPositionCalculate::CalclationPosition(const Node& target, float fov,
                                                                                         float aspect) const {
    const std::vector<Float3> corners = MakeBounds(target);
    if (corners.empty()) return {};
    return MultiTargetView(fov, aspect, corners);
}

// There must be at least one point, since the largest of none is undefined; CalclationPosition
// checks this first.
CameraPositionCalculate::View CameraPositionCalculate::MultiTargetView(float fov, float aspect,
                                                                       std::span<const Float3> points) const {
    const Quaternion rotation = Quaternion::Euler(Pitch, Yaw, Roll);
    std::vector<Float3> seen;
    for (const Float3 point : points) seen.push_back(rotation.inverse() * point);
    // The plane lies 3 units behind the farthest point, so each point is in front of it.
    const float plane = std::ranges::max(seen, {}, &Float3::z).z + 3;

    // the middle of what an axis must show on that plane, and how far from the plane that fits
    const auto fit = [&](float Float3::* axis, float slope, float below, float above) {
        float low = INFINITY, high = -INFINITY;
        for (const Float3& point : seen) {
            // Carries each point's view cone back to the plane. With slope 0.5, a point at 0 that
            // is 10 before the plane, and margins 3 and 2, low is -8 and high is 7: the middle is
            // -0.5 and the distance 7.5 / 0.5 = 15.
            const float spread = (plane - point.z) * slope;
            low = std::min(low, point.*axis - spread - below);
            high = std::max(high, point.*axis + spread + above);
        }
        return std::pair((low + high) / 2, (high - low) / 2 / slope);
    };
    const float slope = std::tan(fov * radians_of_degree * 0.5f);
    const auto [x, across] = fit(&Float3::x, slope * aspect, PaddingLeft, PaddingRight);
    const auto [y, upright] = fit(&Float3::y, slope, PaddingDown, PaddingUp);
    // The larger distance wins, so the tighter axis fits exactly and the other has room to spare.
    return {rotation * Float3{x, y, plane - std::max(across, upright)}, rotation};
}

std::vector<Float3> CameraPositionCalculate::MakeBounds(const Node& target) {
    const auto renderers = target.below<Renderer>(Inactive::skip);
    if (renderers.empty()) return {};
    engine::Rect box = renderers.front()->worldBox();
    float near = INFINITY, far = -INFINITY;
    for (const Ref<Renderer>& renderer : renderers) {
        box.include(renderer->worldBox().low);
        box.include(renderer->worldBox().high);
        // Depth comes from the positions of the nodes, not from their boxes, unlike width and
        // height.
        near = std::min(near, renderer->node()->worldPosition().z);
        far = std::max(far, renderer->node()->worldPosition().z);
    }
    std::vector<Float3> corners;
    for (const float x : {box.low.x, box.high.x})
        for (const float y : {box.low.y, box.high.y})
            for (const float z : {near, far}) corners.push_back({x, y, z});
    return corners;
}

Ref<Camera> FrustumGizmos::Cam() {
    if (m_camera) return m_camera;
    // A newly found camera makes the stored triangle corners out of date. If none is found, the
    // next call searches again.
    IsReset = true;
    return m_camera = firstBelow<Camera>(node());
}

// A corner's number says: 1 far, 2 right, 4 below.
std::array<Float3, 8> FrustumGizmos::corners() {
    const Camera& camera = *Cam();
    std::array<Float3, 8> corners;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const float z = i & 1 ? camera.far : camera.near;
        const float half =
            orthographic ? camera.half_height : std::tan(camera.field_of_view * 0.5f * radians_of_degree) * z;
        // Corner 5 is 1 + 4, so it is far, left and below.
        corners[i] = {(i & 2 ? half : -half) * camera.aspect, i & 4 ? -half : half, z};
    }
    return corners;
}

void FrustumGizmos::onLateFrame() {
    constexpr std::size_t m_triangles[][3]{{4, 0, 2}, {2, 6, 4}, {1, 5, 7}, {7, 3, 1}, {0, 1, 3}, {3, 2, 0},
                                           {6, 7, 5}, {5, 4, 6}, {6, 2, 3}, {3, 7, 6}, {5, 1, 0}, {0, 4, 5}};
    // Cam() also fills m_camera, which the line helper below reads without a check.
    if ((!isLine && !isFill) || !Cam()) return;
    const auto line = [&](Float3 from, Float3 to) {
        const auto world = [&](Float3 point) {
            return node()->worldPosition() + node()->worldRotation() * (point + Float3{0, 0, m_camera->near});
        };
        engine::drawLine(world(from), world(to), color);
    };
    const std::array<Float3, 8> now = corners();
    for (std::size_t i = 0; isLine && i < now.size(); ++i)
        for (const std::size_t step : {1u, 2u, 4u})
            if (!(i & step)) line(now[i], now[i | step]);
    if (!isFill) return;
    // A perspective volume is kept until IsReset asks for a new one; an orthographic one is made
    // anew each frame.
    if (std::exchange(IsReset, false) || orthographic) CalcurationFrustum();
    for (const auto& triangle : m_triangles)
        for (std::size_t i = 0; i < 3; ++i) line(m_vertices[triangle[i]], m_vertices[triangle[(i + 1) % 3]]);
}

}  // namespace tarnhold
