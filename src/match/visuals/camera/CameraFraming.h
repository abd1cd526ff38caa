#pragma once

#include <array>
#include <optional>
#include <span>

#include "core/math/Quaternion.h"
#include "match/visuals/Forward.h"

namespace tarnhold {

// Places the camera on its node so that a target fills the view, with margins, from a fixed angle.
class CameraPositionCalculate : public Component {
public:
    struct View {
        Float3 position;
        Quaternion rotation;
    };

    float Pitch = 60, Yaw = 180, Roll = 0;
    float PaddingUp = 1, PaddingDown = 1, PaddingLeft = 3, PaddingRight = 2;
    Ref<Node> saveTarget;
    FIELDS(CameraPositionCalculate, Pitch, Yaw, Roll, PaddingUp, PaddingDown, PaddingLeft, PaddingRight, saveTarget)

    void Play() { Play(saveTarget); }
    void Play(Ref<Node> target);
    // Returns none for a target that is hidden or shows nothing.
    std::optional<View> CalclationPosition(const Node& target, float fov, float aspect) const;
    View MultiTargetView(float fov, float aspect, std::span<const Float3> points) const;

private:
    static std::vector<Float3> MakeBounds(const Node& target);  // its corners
};

// For developers: outlines what the camera below it sees. Lines are all that can be drawn, so a filled volume shows
// as the edges of its triangles.
class FrustumGizmos : public Component {
public:
    Color color{0.5f, 0.5f, 0.5f, 0.5f};
    bool isLine = true, isFill = true;
    bool orthographic = false;
    FIELDS(FrustumGizmos, color, isLine, isFill, orthographic)

    bool IsReset = false;  // the filled volume must be made anew

    Ref<Camera> Cam();
    void CalcurationFrustum() { m_vertices = corners(); }
    const std::array<Float3, 8>& vertices() const { return m_vertices; }
    void onLateFrame() override;

private:
    std::array<Float3, 8> corners();

    Ref<Camera> m_camera;
    std::array<Float3, 8> m_vertices;
};

}  // namespace tarnhold
