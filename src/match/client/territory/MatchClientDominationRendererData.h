#pragma once

#include <array>
#include <functional>
#include <vector>

#include "core/services/AsyncJobManager.h"
#include "engine/picture/Rect.h"
#include "match/client/Forward.h"

namespace tarnhold {

namespace engine {
class Mesh;
}

// The job that builds an outline: the circles around the player's buildings, united and cut to the field. The worker
// sees plain values only, so the job may outlive its field. All points are those of the field as it is shown.
class MatchClientDominationRendererData : public AsyncJob {
public:
    MatchClientDominationRendererData(const MatchClientField& field, int render_type, engine::Rect sprite_uv,
                                      std::function<void()> on_complete);
    ~MatchClientDominationRendererData() override;

    // Takes the circles, before each build.
    void Start(const MatchClientField& field);
    void DoAsync() override;
    void OnComplete() override { _on_complete(); }
    bool IsDone() const override { return true; }
    bool IsSuccess() const override { return true; }

    bool isValid() const { return !_verts.empty() && !_indices.empty(); }
    void moveInto(engine::Mesh& mesh);

private:
    struct CircleData {
        Float2 position;
        float radius = 0;  // across; it is flatter up and down, like the cells
    };

    void addCirclesToOffset();
    int fieldPath() const;
    int circlePath(const CircleData& circle) const;
    std::vector<Float2> readPath(int result, int path) const;
    void addRibbon(const std::vector<Float2>& points);

    const int _render_type;
    const engine::Rect _sprite_uv;
    const std::array<Float3, 4> _field_corners;
    const float _axis_aspect;
    const std::function<void()> _on_complete;
    std::vector<CircleData> _circle_list;

    int _nativeContextID = 0;
    int _nativeClipper = 0, _nativeClipperOffset = 0;

    std::vector<Float3> _verts;
    std::vector<Float2> _uvs;
    std::vector<int> _indices;
};

}  // namespace tarnhold
